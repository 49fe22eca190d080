#pragma once
// The skills of one hero: the normal ones of all stars, locked or not, those of battle for this star and the next,
// and the specialisation. The hero's card owns them and tells them of its changes.

#include "config/types/ArmyType.h"
#include "heroes/core/skills/Skills.h"

struct Hero_SkillConfigLine;

class HeroSkill : public Counted {
public:
    explicit HeroSkill(HeroCardInfo& hero,
                       EnumSpecializedSkillDirectiion direction = EnumSpecializedSkillDirectiion::None);
    void OnMade() override;

    Ptr<const Hero_SkillConfigLine> Config;  // of the hero's star
    Ptr<const Specialized_Skills_QualityConfigLine> SpecSkillQualityConfig;
    EnumSkillDirectiionGroup SpecSkillDirectionGroup = EnumSkillDirectiionGroup::BuildDirection;
    EnumSpecializedSkillDirectiion CurrentSpecSkillDirection;
    bool HasAptitude_SpecialSkill = false;  // with enough stars the hero can specialise

    void PareSkillFromServer(const SFSObject& data);
    void LoadSpecSkill();                                // after a change of the direction
    void CopySpecialSkill(Ptr<const HeroSkill> source);  // takes its levels
    void OnStarChanaged();
    void OnDataChanaged();

    const RefList<NormalSkill>& GetNormalSkill() const { return mNormalSkills; }
    const RefList<RTSSkill>& GetRTSSkill() const { return mRtsSkills; }
    const RefList<SpecializedSkill>& GetSpecialSkill() const { return mSpecialSkills; }
    RefList<BaseSkill> GetBaseSkill() const;  // normal ones, then those of battle
    const RefList<SpecializedSkillDirection>& GetSpecialSkillDirection()
        const {  // the hero's own, or those to choose from
        return mDirections;
    }
    Ptr<NormalSkill> GetNormalSkill(SkillClassType skillClass) const;
    Ptr<RTSSkill> GetRTSSkill(SkillClassType skillClass) const;
    Ptr<RTSSkill> GetFirstRTSSkill() const { return mRtsSkills.empty() ? nullptr : mRtsSkills.front().Raw(); }
    std::vector<int32_t> GetRTSSkillId() const;
    Ptr<BaseSkill> GetBaseSkillById(int32_t skillId) const;
    Ptr<SpecializedSkill> GetSpecialSkillById(int32_t specSkillId) const;
    bool HasSkill(SkillAddType type) const;  // nobody calls it
    bool HasActiviedSkill(SkillAddType type) const;

    static bool CanUnlockSpecSkill(int32_t star);
    bool IsUnlockedSpecSkill() const;
    bool IsActiviedSpecSkillDirection() const {
        return CurrentSpecSkillDirection != EnumSpecializedSkillDirectiion::None;
    }

    bool HasLimitUsingCount() const { return bool(mLimitedSkill); }
    void SetFreeSpeed(int32_t count);
    void SetFreeSpeedTime(int64_t time);

    ArmyType GetHeroRTSTroopType() const;
    int32_t GetHeroRTSTroopTypeSpriteId() const;
    int32_t GetHeroRTSTroopId() const;
    int32_t GetHeroRTSTroopLeadership() const;

    int32_t GetHeroTalentId() const;
    Ptr<const Hero_TalentConfigLine> GetHeroTalentConfig() const;
    std::string GetHeroTalentDesc() const;
    float GetArmbandExtraEffectValue(const BaseSkill& skill) const;  // a fraction

private:
    Ref<HeroCardInfo> Hero() const { return mParentHero.Lock(); }
    void LoadNormalSkill(const Hero_SkillConfigLine& row);
    void LoadAllRTSSkill();
    void AddRTSSkills(const Hero_SkillConfigLine& row);

    Weak<HeroCardInfo> mParentHero;
    RefList<NormalSkill> mNormalSkills;  // one of each class
    RefList<RTSSkill> mRtsSkills;
    RefList<SpecializedSkill> mSpecialSkills;
    RefList<SpecializedSkillDirection> mDirections;
    Ref<BaseSkill> mLimitedSkill;
};
