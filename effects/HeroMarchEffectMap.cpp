#include "effects/HeroMarchEffectMap.h"

#include <map>

namespace {

// One row a value of the troops. The marked places take the skill of the troops' own kind: foot, ride, bow, car.
struct Stat {
    HeroMarchEffect first;  // of the four kinds
    int32_t improve[4];     // stands at the place -1
    std::vector<int32_t> skills;
};
constexpr int32_t master[4] = {46, 47, 48, 49};  // stands at the place -2

const std::vector<Stat>& Stats() {
    static const std::vector<Stat> stats = {
        {HeroMarchEffect::Mass_FootArmyAtk,
         {34, 37, 40, 43},
         {91, -1, 72, 106, 75, 217, -2, 103, 227, 116, 222, 261, 262, 302, 300, 301, 309, 312, 255}},
        {HeroMarchEffect::Mass_FootArmyDef,
         {35, 38, 41, 44},
         {105, -1, 73, 106, 75, -2, 227, 119, 223, 303, 310, 313, 250, 255}},
        {HeroMarchEffect::Mass_FootArmyHp,
         {36, 39, 42, 45},
         {121, -1, 74, 106, 75, -2, 227, 120, 224, 304, 311, 314, 255}},
    };
    return stats;
}

std::map<HeroMarchEffect, std::vector<SkillAddType>> BuildMap() {
    std::map<HeroMarchEffect, std::vector<SkillAddType>> map;
    for (const Stat& stat : Stats())
        for (int32_t kind = 0; kind < 4; ++kind)
            for (int32_t skill : stat.skills) {
                int32_t id = skill == -1 ? stat.improve[kind] : skill == -2 ? master[kind] : skill;
                auto effect = static_cast<HeroMarchEffect>(static_cast<int32_t>(stat.first) + kind);
                map[effect].push_back(static_cast<SkillAddType>(id));
            }
    map[HeroMarchEffect::MarchNum_Add] = {static_cast<SkillAddType>(254)};
    return map;
}

}  // namespace

const std::vector<SkillAddType>& HeroMarchEffectMapConfig::GetSkillList(HeroMarchEffect effect) {
    static const auto map = BuildMap();
    static const std::vector<SkillAddType> none;
    auto found = map.find(effect);
    return found == map.end() ? none : found->second;
}
