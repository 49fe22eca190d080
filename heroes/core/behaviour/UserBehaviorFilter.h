#pragma once
// Which skills count for one use of heroes, and so which heroes are suitable.

#include <map>
#include <unordered_map>

#include "config/ConfigEnums.h"
#include "config/types/SkillClassType.h"
#include "engine/core/Ref.h"

class HeroCardInfo;

// BehaviorType_Rebellion_Crusade: real-time battles. BehaviorType_AllSkill: teams that may be used for anything.
// BehaviorType_Null and BehaviorType_Explore: nothing uses them.
NAMED_ENUM(EnumBehaviorType, BehaviorType_Null = -1, BehaviorType_Guard, BehaviorType_Collect, BehaviorType_Monster,
           BehaviorType_PVP, BehaviorType_Explore, BehaviorType_Hero_Coming_Monster, BehaviorType_Rebellion_Crusade,
           BehaviorType_World_Boss, BehaviorType_AlienDefend, BehaviorType_NPCComing, BehaviorType_Christmas,
           BehaviorType_AllSkill)

class UserBehaviorFilter : public Counted {
public:
    explicit UserBehaviorFilter(EnumBehaviorType type = EnumBehaviorType::BehaviorType_Guard) : BehaviorType(type) {}

    EnumBehaviorType BehaviorType;
    std::vector<SkillAddType> IgnoreSKillList;  // these are never added

    void Clear();                                                     // IgnoreSKillList stays
    void AddBaseSkill(SkillAddType skillAddType, int32_t skillSort);  // one that is there keeps its place
    void AddSpecSkills(const std::vector<int32_t>& directionIds);     // directions; one that is there gets a new place

    const std::vector<SkillAddType>& GetUsableBaseSkillList() const { return mSkills; }
    const std::vector<int32_t>& GetUsableSpecSkillList() const { return mDirections; }
    bool HasBaseSkillFilter() const { return !mSkills.empty(); }
    bool HasSpecializedSkillFilter() const { return !mDirections.empty(); }
    bool ContainsSkill(SkillAddType type) const { return mSkillOrder.contains(type); }
    bool ContainsSpecializedSkill(EnumSpecializedSkillDirectiion direction) const {
        return mDirectionOrder.contains(direction);
    }
    int32_t GetSkillSort(SkillAddType type) const;                                    // -1 for what doesn't count
    int32_t GetSpecializedSkillSort(EnumSpecializedSkillDirectiion direction) const;  // nobody calls it

    bool IsFilterHeroSkill(const HeroCardInfo& hero) const;  // the hero is suitable: a skill counts
    bool IsFilterByBehavior(Ptr<HeroCardInfo> hero) const;   // the same, judged once for each hero

private:
    std::vector<SkillAddType> mSkills;
    std::vector<int32_t> mDirections;
    std::map<SkillAddType, int32_t> mSkillOrder;
    std::map<EnumSpecializedSkillDirectiion, int32_t> mDirectionOrder;
    int32_t mDirectionCount = 0;
    mutable std::unordered_map<std::string, bool> mSuitsByUuid;
};
