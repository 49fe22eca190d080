#pragma once
// The kinds of skills that a hero has. Each can be shown on a card; none knows its hero.

#include <span>

#include "config/combat/HeroSkillTables.h"
#include "heroes/core/skills/SkillValues.h"
#include "ui/items/ItemPresenterInfo.h"

class HeroCardInfo;
class SFSObject;
struct Hero_TalentConfigLine;
struct RtsskillstestConfigLine;

enum class EnumSkillCategory { Normal, RTS, SpecialDirection, Special, CrazyRobotRTS, AwakeSkill };

class AbsSkill : public ItemPresenterInfo {
public:
    static constexpr int32_t NO_LIMIT_USING_COUNT = -1;

    EnumSkillCategory SkillCategory;
    int32_t HeroStar = 1, UnLockStarLevel = 1;

    virtual bool IsLocked() const { return HeroStar < UnLockStarLevel; }
    bool IsNewSkillWithStar() const { return HeroStar == UnLockStarLevel; }
    virtual int32_t GetFreeSpeed() const { return NO_LIMIT_USING_COUNT; }  // the uses that are left today
    virtual void OnDataChanaged(const HeroCardInfo& hero) {}

protected:
    AbsSkill(EnumSkillCategory category, int32_t id);
};

// A skill with a value that grows.
class BaseSkill : public AbsSkill {
public:
    SkillAddType Type;
    int32_t SkillRarity = 0;
    float RankEffect = 0;  // the multiplier at the hero's rank; of an awake skill, its whole effect

    std::string Name() const override;
    std::string Desc() const override;
    virtual std::string SkillRarityImg() const { return ""; }
    virtual HeroOneSkillValue SkillValue() const;
    virtual SkillEffectType EffectType() const;
    virtual Ref<BaseSkill> Copy() const = 0;  // as it is now
    void OnDataChanaged(const HeroCardInfo& hero) override;

    bool IsDoubleCrossServer() const;                     // it counts twice on another server
    virtual bool IsSkillWork(SkillAddType target) const;  // it adds to that
    bool IsSkillWorkForAny(std::span<const SkillAddType> targets) const;

    // ---- a few skills have a limited number of uses per day; the others ignore these calls ----
    int32_t GetSkillUsingCountFromConfig() const;
    bool IsLimited() const { return GetSkillUsingCountFromConfig() != NO_LIMIT_USING_COUNT; }
    int32_t GetFreeSpeed() const override;
    void SetFreeSpeed(int32_t count);
    void SetFreeSpeedTime(int64_t time);  // of the last use, in seconds
    bool CanUsing() const { return !IsLocked() && (!IsLimited() || GetFreeSpeed() > 0); }

protected:
    BaseSkill(EnumSkillCategory category, int32_t heroSpecId, int32_t skillId);
    Ref<BaseSkill> WithMyState(const Ref<BaseSkill>& copy) const;

private:
    int32_t mFreeSpeedCount = -1;  // uses left, or made already (GetFreeSpeed knows which); -1: none made
};

// Works in the city, on marches and in their battles. Its row must exist.
class NormalSkill : public BaseSkill {
public:
    NormalSkill(int32_t heroSpecId, int32_t id);

    const Ptr<const Skill_BaseConfigLine> Config;

    std::string SkillRarityImg() const override;
    Ref<BaseSkill> Copy() const override { return WithMyState(Make<NormalSkill>(0, Id)); }
    bool IsSkillWork(SkillAddType target) const override;
};

// Is used in real-time battles, for morale. Its row must exist.
class RTSSkill : public BaseSkill {
public:
    RTSSkill(int32_t heroSpecId, int32_t id);

    const Ptr<const RtsskillstestConfigLine> Config;

    std::string SkillRarityImg() const override;
    Ref<BaseSkill> Copy() const override;
    bool IsLocked() const override;
    void SetCrazyRobotData(int32_t unlockLevel, bool active);  // makes it a robot's

    int32_t GetMoraleCost() const;
    int32_t GetMoraleCostStep() const;
    int32_t GetMoraleCostTotal() const { return GetMoraleCost() + GetMoraleCostStep() * mUses; }  // of the next use
    void UseSkill() { ++mUses; }
    void ClearSkillUseTime() { mUses = 0; }

private:
    int32_t mUses = 0;
    bool mIsRobotSkillActive = false;
};

// Is learnt from a book, and has levels of its own.
class AwakeSkill : public BaseSkill {
public:
    AwakeSkill(int32_t heroSpecId, int32_t id, int32_t level);
    static Ref<AwakeSkill> CreateEmptySkill();  // for a free slot

    const Ptr<const AwakeskillConfigLine> AwakeskillCfg;  // none in a free slot
    int32_t Level = 0, Exp = 0;

    void ParseFromServerData(const SFSObject& data);
    void CalculateEffectValue();  // after a change of Level

    std::string Name() const override;
    std::string Desc() const override;
    HeroOneSkillValue SkillValue() const override;
    Ref<BaseSkill> Copy() const override { return WithMyState(Make<AwakeSkill>(0, Id, Level)); }
    bool IsLocked() const override { return false; }
    void OnDataChanaged(const HeroCardInfo& hero) override {}
};

// One level of an awake skill.
struct AwakeSkillUpgradeInfo {
    int32_t Lv = 0, Exp = 0;
    float EffectValue = 0;
};

// One of the skills of a direction. Its row must exist.
class SpecializedSkill : public AbsSkill {
public:
    SpecializedSkill(int32_t id, int32_t heroRank, Ptr<const Specialized_Skills_QualityConfigLine> quality);

    const Ptr<const Specialized_SkillsConfigLine> Config;
    const Ptr<const Specialized_Skills_QualityConfigLine> QualityConfig;
    int32_t HeroRank;

    int32_t SkillLv() const { return mLevel; }  // 0: not learnt
    void SetSkillLv(int32_t level);             // ignores an impossible level
    int32_t MaxLevel() const { return QualityConfig ? QualityConfig->Max_Level : 0; }
    bool IsActived() const { return mLevel > 0; }
    bool IsUnlock() const;
    float CurrentEffectValue() const { return GetEffectValueWithLevel(mLevel); }
    float GetEffectValueWithLevel(int32_t level) const;
    std::string GetValueStrByValue(float value) const;
    std::string GetEffectStrByLevel(int32_t level) const { return GetValueStrByValue(GetEffectValueWithLevel(level)); }

    std::string Name() const override;
    std::string Desc() const override;
    void OnDataChanaged(const HeroCardInfo& hero) override;

private:
    int32_t mLevel = 0;
};

// A direction in which heroes specialise.
class SpecializedSkillDirection : public AbsSkill {
public:
    explicit SpecializedSkillDirection(const Specialized_Skills_DirectionConfigLine& config);
    // Shown on the card of a hero without a direction; shows the talent, if there is one.
    static Ref<SpecializedSkillDirection> CreateEmptySkillDirection(int32_t talentId, int32_t star);
    // The same for a hero with too few stars. Its name has a place for their number, which the card fills.
    static Ref<SpecializedSkillDirection> CreateLockedSkillDirection(int32_t talentId);
    // The direction that was chosen for the hero.
    static Ref<SpecializedSkillDirection> CreateActiviedSkillDirection(int32_t talentId,
                                                                       EnumSpecializedSkillDirectiion direction);

    const Specialized_Skills_DirectionConfigLine Config;
    int32_t TalentId = 0;

    void AddSkill(int32_t skillId) { mSkillIds.push_back(skillId); }
    const std::vector<int32_t>& GetSkillIds() const { return mSkillIds; }
    std::string Name() const override;
    std::string Desc() const override;

private:
    std::vector<int32_t> mSkillIds;
};

// A talent of the player, which works for a time or a number of uses.
struct HeroTalentSkillInfoModel : Counted {
    explicit HeroTalentSkillInfoModel(const Hero_TalentConfigLine& config);

    const Hero_TalentConfigLine& Config;
    int32_t Id, Cd = 0;
    std::string SpecId, Uuid;
    int32_t EEndTime = 0, ELeftNum = 0;  // world seconds; uses left. -1: no limit of that kind (never both)
    int32_t CdEndTime = 0;               // world seconds: when it can be used again
    bool Unlock = false;

    void ParseFrom(const SFSObject& data);
    bool IsTakingEffect() const;
    float GetEffectValue() const;
    std::string GetTalentDesc() const { return Describe(Config); }
    static std::string Describe(const Hero_TalentConfigLine& talent);
};
