#pragma once
// One hero: of the player, of another, of the handbook or of a preview. Its Id is that of its kind.
//
// The player's own cards stay the same objects: each update fills them again and replaces their Skill. Views keep the
// card, subscribe to SubjectRefresh and then read it again.

#include <map>

#include "heroes/core/HeroDefines.h"
#include "heroes/core/rules/HeroModeConfig.h"

class AwakeSkill;
class HeroArmband;
class HeroCapture;
class HeroRTSAttr;
class HeroSkill;
class SFSArray;
class SFSObject;

class HeroCardInfo : public ItemPresenterInfo {
public:
    HeroCardInfo();                                               // no hero
    HeroCardInfo(int32_t specId, EnumHeroDataSource dataSource);  // at the first star, level and rank
    void OnMade() override;

    static Ref<HeroCardInfo> CreateEmpty() { return Make<HeroCardInfo>(); }
    static Ref<HeroCardInfo> Parse(const SFSObject& data, EnumHeroDataSource dataSource);
    // These two follow the hero's star, level and rank. They never take a post or an office.
    static Ref<HeroCardInfo> CreateCopy(HeroCardInfo& hero, EnumHeroDataSource dataSource);
    static Ref<HeroCardInfo> CreatePreviewHero(HeroCardInfo& hero);
    static bool IsHero(int32_t itemId) {
        return itemId >= HeroConst::MIN_HERO_SPEC_ID && itemId <= HeroConst::MAX_HERO_SPEC_ID;
    }

    std::string UUID;  // empty in the handbook and in previews
    EnumHeroDataSource HeroDataSource = EnumHeroDataSource::MySelf;
    HeroModeConfig Config;
    Ref<HeroSkill> Skill;                            // none for the unknown hero
    std::map<int32_t, Ref<AwakeSkill>> AwakeSkills;  // by slot, from 0; a slot may hold none
    Ref<HeroCapture> CaptureData;                    // none unless the hero was ever captured
    Ref<HeroArmband> ArmbandData;                    // none until it is activated
    Subject<bool> SubjectRefresh;                    // something of the hero has changed; always true

    EnumHeroStatus Status = EnumHeroStatus::Idle;
    EnumHeroGuradArea StationId = EnumHeroGuradArea::AREA_None;
    int32_t StationIndex = 0;
    bool IsLockedByUser = false;  // against being consumed
    bool HeroTalentUnlock = false;
    int32_t FreeSkillTime = 0;  // how many upgrades of the specialisation are free
    int64_t HelpEndTime = 0;    // milliseconds: until then the hero is lent for strike-backs
    bool IsUsing = false, IsSelected = false, IsCanUsed = false, IsDefaultHeroIcon = false;  // as the player's head

    // ---- what follows from star, level and rank ----
    int32_t Power = 0, LeaderShip = 0;  // LeaderShip: how many soldiers the hero can lead
    int32_t ToExp = 0, NextLvExp = 0;   // experience that it gives as material; experience for the next level
    // The highest levels with this star, the next and the previous one, by their rows. What really limits a hero is
    // Config.GetMaxLevelWithCurStar().
    int32_t MaxLvStar = 0, NextMaxLvStar = 0, PrevMaxLvStar = 0;
    int32_t CdTime = 0;  // from the star's row; nothing reads it
    std::string Icon3D;

    int32_t Star() const { return mStar; }
    int32_t Level() const { return mLevel; }
    int32_t CurExp() const { return mExp; }  // within the level
    int32_t RankLevel() const { return mRankLevel; }
    int32_t RankExp() const { return mRankExp; }
    int32_t RankStage() const { return mRankStage; }
    int32_t RankSmallStage() const;  // within the rank level, from 1; 0 at the highest
    EnumOfficer Officer() const { return mOfficer; }
    void SetStar(int32_t star);  // no more than the hero can have
    void SetLevel(int32_t level);
    void SetCurExp(int32_t exp);
    void SetRankLevel(int32_t rankLevel);
    void SetRankExp(int32_t rankExp);
    void SetRankStage(int32_t rankStage);
    void SetOfficer(EnumOfficer officer);  // an own hero changes to another office
    // The card becomes that of another hero, as in an exchange; UUID and progress stay.
    void SetSpecId_Force(int32_t newSpecId, bool isMyself = true);
    void SynCalculatePower();  // sets Power

    // ---- from the server ----
    void ParseOnInit(const SFSObject& data);
    void UpdateSkillFreeSpeed(const SFSObject& data);  // how often a limited skill can still be used today
    void UpdateAwakeSkills(const SFSArray& slots);
    void UpdateAwakeSkill(int32_t slot, const SFSObject& data);
    // skillAndLevel: skill * 1000 + level; 0 empties the slot. A new skill doesn't change the power yet.
    void UpdateAwakeSkill(int32_t slot, int32_t skillAndLevel);
    void ForgetAwakeSkill(int32_t slot);
    void ForgetAwakeSkills();

    // ---- questions ----
    std::string Name() const override { return Config.GetName(); }
    std::string ToString() const;
    bool IsIdle() const { return Status == EnumHeroStatus::Idle; }
    bool IsStation() const { return Status == EnumHeroStatus::Station; }
    bool IsMarching() const { return Status == EnumHeroStatus::Expeditions; }
    bool IsCaptured() const { return Status >= EnumHeroStatus::Captured_Not_Death && Status <= EnumHeroStatus::Death; }
    bool IsOfficer() const { return mOfficer != EnumOfficer::IDLE; }
    bool IsMyHero() const { return HeroDataSource == EnumHeroDataSource::MySelf; }
    bool IsActiveArmBand() const { return ArmbandData != nullptr; }
    // Whether this is a custom hero, whom rank cards don't raise.
    bool IsKelCustom() const { return Config.MainConfig && Config.MainConfig->Use_Rank_Card == 0; }
    bool IsInHelpTime() const;
    bool Include5Star() const { return mStar >= 5; }
    int32_t GetMaxStar() const;
    bool IsMaxStar() const { return mStar == GetMaxStar(); }
    bool IsMaxRankLevel() const { return mRankLevel >= HeroConst::MaxRankLevel; }
    EnumHeroGradeLevel GetGradeLevel() const;  // nobody calls it
    bool HasAwakeSkill() const;
    bool HasAwakeSkill(int32_t skillId) const;
    int32_t GetRTSUnitId() const { return Config.IsUnknow ? -1 : Config.MainConfig->Rts_Mapping; }
    HeroRTSAttr& RtsAttr();
    Ptr<const Hero_TalentConfigLine> GetHeroTalentConfig() const;
    static Ref<HeroArmband> GetMaxHeroArmband();

    // ---- the photo and the model ----
    bool Has3DPhoto() const { return !Icon3D.empty(); }
    bool IsUsingBaseConfig_5Star() const;
    Vector2 GetHeroImgRect() const;  // the photo's size
    Vector3 GetHeadRect() const;     // the head in it: from the left, from the top, and its side
    Vector3 Get5StarHeadRect() const;
    int32_t GetHeadAnchorX() const;  // what a card centres; 0: the middle
    std::string GetHero3DModelName() const;

    // ---- experience ----
    struct Upgrade {
        int32_t Levels = 0;  // gained
        // The experience at which the last level that it touches begins and ends. The present one begins at 0.
        int32_t MinNeedExp = 0, TotalNeedExp = 0;
    };
    // limitCurStar: no further than the hero's present star allows.
    Upgrade GetMaxUpgradeLevelWithAddExp(int32_t addExp, bool limitCurStar) const;
    int32_t GetNeedExpToLevel(int32_t level) const;
    int32_t GetNeedExpToMaxLevel() const { return GetNeedExpToLevel(Config.GetMaxLevelWithCurStar()); }
    int32_t GetMaxUpgradeRankLvWithAddExp(int32_t addRankExp) const;  // ranks gained; RankExp isn't counted
    int32_t GetTotalNeedRankExpToUpgarde(int32_t targetRankLevel) const;
    int32_t GetNeedRankExpToMaxRankLv() const;
    // The rank experience that consuming the hero gives; getOriginValue: without effects.
    float GetRankExpValue(bool getOriginValue = false) const;

    void Dispose() override;

private:
    void CopyGrades(const HeroCardInfo& hero);
    void ParsePost(const SFSObject& data);
    void FindRows();
    void OnKindOrStarChanged();
    void TakeStarValues();
    void TakeLevelValues();
    void OnDataChanged();
    void SetHeroIcon();

    int32_t mStar = 0, mLevel = 0, mExp = 0, mRankLevel = 0, mRankExp = 0, mRankStage = 0;
    EnumOfficer mOfficer = EnumOfficer::IDLE;
    Ref<HeroRTSAttr> mRtsAttr;
};

// A hero on trial.
class LimitHeroCardInfo : public HeroCardInfo {
public:
    using HeroCardInfo::HeroCardInfo;
    static Ref<LimitHeroCardInfo> Parse(const SFSObject& data);

    int32_t Qulity = 0;  // among heroes on trial; an offer of less can't replace one
    void SetLimitTime(int64_t end) { mEndTime = end; }
    int64_t GetLimitTime() const { return mEndTime; }  // milliseconds; 0: no end
    bool CanUse() const;

private:
    int64_t mEndTime = 0;
};
