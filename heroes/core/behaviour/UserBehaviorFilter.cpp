/*
 * Holds the skills and specialized directions that count for one use of heroes, and judges heroes
 * by them. The lists keep the order of adding, while the maps hold the sort places and answer the
 * lookups. One matching skill or direction is enough to make a hero suitable. IsFilterByBehavior
 * stores its answer by UUID, so fill the filter before asking.
 */
#include "heroes/core/behaviour/UserBehaviorFilter.h"

#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/skills/HeroSkill.h"

void UserBehaviorFilter::Clear() {
    BehaviorType = EnumBehaviorType::BehaviorType_Null;
    mSkills.clear();
    mDirections.clear();
    mSkillOrder.clear();
    mDirectionOrder.clear();
}

void UserBehaviorFilter::AddBaseSkill(SkillAddType skillAddType, int32_t skillSort) {
    // IgnoreSKillList is only looked at here, so it must be set before skills are added.
    if (!std::ranges::count(IgnoreSKillList, skillAddType) && mSkillOrder.try_emplace(skillAddType, skillSort).second)
        mSkills.push_back(skillAddType);
}

void UserBehaviorFilter::AddSpecSkills(const std::vector<int32_t>& directionIds) {
    for (int32_t id : directionIds) {
        // The list takes every id, but only named directions get a place, counted from 1. Two
        // named ones get 1 and 2; adding the first again moves it to 3.
        mDirections.push_back(id);
        const auto direction = static_cast<EnumSpecializedSkillDirectiion>(id);
        if (!IsNamed(direction)) continue;
        ++mDirectionCount;
        mDirectionOrder[direction] = mDirectionCount;
    }
}

int32_t UserBehaviorFilter::GetSkillSort(SkillAddType type) const {
    return ContainsSkill(type) ? mSkillOrder.at(type) : -1;
}

int32_t UserBehaviorFilter::GetSpecializedSkillSort(EnumSpecializedSkillDirectiion direction) const {
    return ContainsSpecializedSkill(direction) ? mDirectionOrder.at(direction) : -1;
}

bool UserBehaviorFilter::IsFilterHeroSkill(const HeroCardInfo& hero) const {
    if (!hero.Skill) return false;
    const auto counts = [&](const auto& skill) { return skill->CanUsing() && ContainsSkill(skill->Type); };
    // Real-time battles look only at real-time skills, AllSkill at both kinds, and the other types
    // only at normal ones. An active direction counts in all of them.
    const bool isBattle = BehaviorType == EnumBehaviorType::BehaviorType_Rebellion_Crusade;
    if (!isBattle && std::ranges::any_of(hero.Skill->GetNormalSkill(), counts)) return true;
    if ((isBattle || BehaviorType == EnumBehaviorType::BehaviorType_AllSkill) &&
        std::ranges::any_of(hero.Skill->GetRTSSkill(), counts))
        return true;
    return hero.Skill->IsActiviedSpecSkillDirection() &&
           ContainsSpecializedSkill(hero.Skill->CurrentSpecSkillDirection);
}

bool UserBehaviorFilter::IsFilterByBehavior(Ptr<HeroCardInfo> hero) const {
    // Cards without a UUID are turned away before the lookup; otherwise they would all share one
    // stored answer.
    if (!hero || hero->UUID.empty()) return false;
    const auto [answer, isNew] = mSuitsByUuid.try_emplace(hero->UUID);
    if (isNew) answer->second = IsFilterHeroSkill(*hero);
    return answer->second;
}
