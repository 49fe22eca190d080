#pragma once
// The lord's two trees of talents. A tree is a row of medals that open with his level; each has big talents, of which
// one is chosen, and small ones that are raised with points.

#include <optional>

#include "config/ConfigEnums.h"
#include "config/types/GameEffect.h"
#include "engine/reactive/ReactiveProperty.h"

class LordTalentEffectProvider;
class LordTalentMedal;
struct Information;
struct Lord_TalentConfigLine;
struct Lord_Talent_BigConfigLine;
struct Lord_Talent_MedalConfigLine;
struct Lord_Talent_SmallConfigLine;

enum class EnumWorldResourceType : int32_t;

LordTalentEffectProvider& LordTalents();
EnumWorldResourceType TalentPointsOf(EnumLordTalentType tree);  // in which all of its small talents are paid

enum class EnumUpTalentCostType {
    NormalItem = 0,  // one of the item whose id the value is
    TalentBuildPoint = 1,
    TalentCrusadePoint = 2
};

class Talent : public Counted {
public:
    Talent(int32_t id, LordTalentMedal& medal) : Id(id), ParentTalentMedal(medal) {}

    const int32_t Id;
    LordTalentMedal& ParentTalentMedal;
    GameEffect GameEffectId{};
    int32_t GameEffectValue = 0;
    EnumUpTalentCostType CostType{};
    int32_t CostValue = 0;

    virtual std::string Name() const = 0;
    virtual std::string Desc() const = 0;
    virtual std::string Icon() const = 0;
    virtual bool IsUnlock() = 0;
    virtual bool IsActivied() const = 0;
    EnumWorldResourceType PointsOfCost() const;  // for a talent that is paid in points
    bool HasEnoughItem2UpgardeOrActivied() const;

protected:
    void TakeCost(const std::vector<int32_t>& cost);      // an empty one keeps what was
    void TakeEffect(const std::vector<int32_t>& effect);  // an empty one gives nothing
};

class BigTalent : public Talent {
public:
    BigTalent(int32_t id, LordTalentMedal& medal);

    std::string Name() const override;
    std::string Desc() const override;
    std::string Icon() const override;
    bool IsUnlock() override;
    bool IsActivied() const override { return mIsActive; }
    void SetActivied(bool isActivied);  // the others of its medal no longer are

private:
    const Lord_Talent_BigConfigLine& mConfig;
    bool mIsActive = false;
};

// Reached when that small talent has this level. Tables write both as the id of the level's row: 110122 is level 2 of
// 110120.
struct UnlockCondition {
    int32_t TalentId, UnlockLv;
    explicit UnlockCondition(int32_t talentAndLevel)
        : TalentId(talentAndLevel / 10 * 10), UnlockLv(talentAndLevel % 10) {}
    bool IsUnlocked() const;
};

// Its cost and effect are those of its level.
class SmallTalent : public Talent {
public:
    SmallTalent(int32_t id, LordTalentMedal& medal);

    ReactiveProperty<int32_t> Level;  // for SetLevel to change
    const int32_t MaxLevel;

    std::string Name() const override;
    std::string Desc() const override;
    std::string Icon() const override;
    bool IsUnlock() override;
    bool IsActivied() const override { return Level.Value() > 0; }

    void SetLevel(int32_t level);
    bool HasNext() const { return Level.Value() < MaxLevel; }
    bool CanUpgrade() { return HasNext() && IsUnlock(); }
    int32_t GetNextEffectValue() const;
    const std::vector<int32_t>& NextTalentIds() const;
    const Information& GetUpgradeMoreInfos() const;

    struct Conditions {
        std::vector<UnlockCondition> Must, Option;  // it takes all of Must, and one of Option
    };
    const Conditions& UnlockConditions();
    bool IsUnlockMust();
    bool IsUnlockOption();

private:
    const Lord_Talent_SmallConfigLine& mConfig;
    std::optional<Conditions> mConditions;
};

class LordTalentMedal : public Counted {
public:
    LordTalentMedal(int32_t id, LordTalentEffectProvider& provider);

    RefList<BigTalent> BigTalentList;
    RefList<SmallTalent> SmallTalentList;

    int32_t Id() const;
    std::string Name() const;
    std::string Icon() const;
    int32_t MedalIndex() const;  // of its layout, from 1
    int32_t UlockLevel() const;
    bool IsUnlock() const;
    bool HasBigTalent() const { return !BigTalentList.empty(); }
    Ptr<BigTalent> GetActiviedBigTalent() const;
    bool CanFreeChooseBigTalent() const;
    bool IsFirstFreeChooseBigTalent() const { return IsUnlock() && !GetActiviedBigTalent(); }  // none is chosen yet
    bool CanShowLordTalentRedTip() const;

private:
    const Lord_Talent_MedalConfigLine& mConfig;
};

class LordTalentTree : public Counted {
public:
    LordTalentTree(const Lord_TalentConfigLine& config, LordTalentEffectProvider& provider);

    const int32_t Id;
    const EnumLordTalentType Type;
    const std::string Name;
    RefList<LordTalentMedal> TalentList;
};
