// Strengthening troops. Levels are kept in "heighten"; what they bring is part of the player's "effect".
#include "config/combat/ArmsViewTables.h"
#include "devserver/DevServer.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "engine/text/Format.h"
#include "engine/text/Join.h"

namespace {
namespace Strength {

using Step = Strengthmodelrelationships_Line;
// A step at its highest level thus brings 5 * 2 = 10 percent to each of its effects.
constexpr int32_t maxLevel = 5, percentPerLevel = 2;
constexpr int32_t reformPlans = 210613, workshopNotes = 210614;

Relationshiptype_Enum KindOf(const Step& step) { return step.Strengthmodelrelationships_Relationshiptype_Mask; }
// The const view can't add an entry for a step that is only asked about. A step that was never
// strengthened has to read as level 0, from which LevelUp starts.
int32_t LevelOf(DevPlayer& player, int32_t id) {
    return std::as_const(player.Kept)["heighten"][std::to_string(id)].Int();
}
// The ids of a building's other steps are reckoned as offsets from this one, so the table's order
// within a group matters.
int32_t FirstOf(const Step& step) { return Strengthmodelrelationships::GetLineGroupData_Buildid(step.Buildid)[0]->Id; }

// Gives the keys under which "effect" holds what the step raises. Describe, LevelUp and the texts
// for the client all take them from here, and so agree on their order.
std::vector<int32_t> EffectsOf(const Step& step) {
    // In this order the table has a building's effects: on its troops, and what the enemy loses.
    enum Place { Attack, Defence, Health, Speed, Load, Upkeep, EnemyAttack, EnemyDefence, EnemyHealth };
    // Turns places into effect keys. Each building needs all nine rows, in the order of the enum,
    // since the place is used as an index unchecked.
    auto listed = [&](std::initializer_list<int32_t> places) {
        std::vector<int32_t> effects;
        for (int32_t place : places)
            effects.push_back(
                static_cast<int32_t>(Strengtheffects::GetLineGroupData_Buildtype(step.Buildid)[place]->Effectkey));
        return effects;
    };
    // The ways lie 100 ids apart, so offsets 0, 100 and 200 give 0, 1 and 2. Way 1 then brings
    // Attack + 1, which is Defence, and Speed + 1, which is Load. The other kinds don't use it.
    const int32_t way = (step.Id - FirstOf(step)) / 100;  // of the three
    switch (KindOf(step)) {
        case Relationshiptype_Enum::Normal: return listed({Attack + way, Speed + way});
        case Relationshiptype_Enum::Attack: return listed({Attack});
        case Relationshiptype_Enum::Defense: return listed({Defence});
        case Relationshiptype_Enum::Items2: return listed({Health});
        default: return listed({EnemyAttack, EnemyDefence, EnemyHealth});
    }
}

// Calls value for each effect in turn and joins the numbers with "|". Lists made for the same step
// therefore match place by place: a way at level 3 has two keys in "para1" and "6|6" in "para2".
std::string ForEachEffect(const Step& step, const std::function<int32_t(int32_t effect)>& value) {
    std::string list;
    for (int32_t effect : EffectsOf(step)) list += (list.empty() ? "" : "|") + std::to_string(value(effect));
    return list;
}

// What the level after this one needs.
struct Needs {
    // An item of 0 means that none is needed.
    int32_t crystals = 0, barracksLevel = 0, item = 0;
    std::vector<int32_t> steps;  // id plus level
};

// Takes the level reached so far. From level 2 the next one needs 300 crystals and barracks of
// level 12, unless it is the first level of Reform.
Needs NeedsOf(const Step& step, int32_t level) {
    using enum Relationshiptype_Enum;
    const int32_t first = FirstOf(step);
    Needs needs{100 * (level + 1), 10 + level};
    // The first level of Reform costs neither crystals nor barracks, but one item and all three
    // ways at level 5. Its later levels follow the common rule.
    if (KindOf(step) == Reform && level == 0)
        return {0, 0, reformPlans, {first + maxLevel, first + 100 + maxLevel, first + 200 + maxLevel}};
    if (KindOf(step) == Items2) needs.item = workshopNotes;
    // Attack leans on the first way and Defense on the second, 100 ids further. The way must be
    // one level ahead of the step: to go from 1 to 2, the way has to be at 2 already.
    if (KindOf(step) == Attack || KindOf(step) == Defense)
        needs.steps = {first + (KindOf(step) == Defense ? 100 : 0) + level + 1};
    return needs;
}

DevValue Describe(DevPlayer& player, const Step& step) {
    const int32_t level = LevelOf(player, step.Id);
    DevValue record{{"itemId", std::to_string(step.Id)},
                    {"level", level},
                    {"max_lv", std::to_string(maxLevel)},
                    {"para1", ForEachEffect(step, std::identity())},
                    {"para2", ForEachEffect(step, [=](int32_t) { return level * percentPerLevel; })}};
    // At the highest level there is nothing to buy, so the fields about the next one are left out.
    if (level == maxLevel) return record;
    const Needs needs = NeedsOf(step, level);
    record["nextPara2"] = ForEachEffect(step, [=](int32_t) { return (level + 1) * percentPerLevel; });
    record["research_need"] = Format("18;{0}", needs.crystals);  // 18: army crystals
    // Building id and level in one number, as in the codes of "equip_condition".
    record["building_condition"] = std::to_string(step.Buildid + needs.barracksLevel);
    if (needs.item) record["item"] = Format("{0};1", needs.item);
    record["equip_condition"] = Join(needs.steps, "|");
    return record;
}

// The three ways come last: the client shows an effect by the last step that names it.
DevValue TellSteps(DevPlayer& player, const SFSObject&) {
    DevValue steps = DevValue::List();
    for (const bool isWay : {false, true})
        for (const Step& step : Strengthmodelrelationships::DataList())
            if ((KindOf(step) == Relationshiptype_Enum::Normal) == isWay) steps.Add(Describe(player, step));
    return {{"heighten", steps}, {"armyCrystal", static_cast<int32_t>(player.Count(EnumRewardType::R_ArmyCrystal))}};
}

// Checks everything first, then takes the price, then raises level and effects together. The reply
// tells all the steps again, because one new level can change what is open to others.
DevValue LevelUp(DevPlayer& player, const SFSObject& body) {
    const auto step = Strengthmodelrelationships::GetLineData(body.EnsureGetInt("itemId"));
    if (!step) throw DevError("server_no_such_thing");
    const int32_t level = LevelOf(player, step->Id);
    const Needs needs = NeedsOf(*step, level);
    // Null if he hasn't built it, so the condition below tests the pointer before it reads the
    // level.
    const DevValue* barracks = player["building"].Find("itemId", step->Buildid);
    if (level == maxLevel || !barracks || (*barracks)["level"].Int() < needs.barracksLevel ||
        std::ranges::any_of(
            needs.steps, [&](int32_t code) { return LevelOf(player, NeededLevel(code).Id) < NeededLevel(code).Level; }))
        throw DevError("server_strength_locked");
    DevRewards price{{EnumRewardType::R_ArmyCrystal, needs.crystals}};
    if (needs.item) price.push_back(DevReward::Goods(needs.item, 1));
    // Paid before anything is raised, so that a throw here leaves level and effects as they were.
    player.Take(price);
    player.Kept["heighten"][std::to_string(step->Id)] = level + 1;
    // Added and not set, because steps share effects: the first way and the Attack step both raise
    // Attack.
    for (const int32_t effect : EffectsOf(*step)) player["effect"][std::to_string(effect)] += percentPerLevel;
    // The player's totals, not this step's share as in Describe. With the first way at 3 and the
    // Attack step at 2, those two alone make 10 for Attack, while the way's own record says 6.
    const std::string totals =
        ForEachEffect(*step, [&](int32_t effect) { return player["effect"][std::to_string(effect)].Int(); });
    // Raised last, so that listeners find the new level and effects in place.
    player.Raise("troops.strengthened", {{"itemId", step->Id}, {"level", level + 1}});
    return TellSteps(player, body).With({{"para1", ForEachEffect(*step, std::identity())}, {"para2", totals}});
}

}  // namespace Strength
}  // namespace

void AddStrengthHandlers(DevServer& server) {
    server.Handle("get.heighten.info", Strength::TellSteps);
    server.Handle("heighten.levelup", Strength::LevelUp);
}
