#pragma once
// "Rising Stars" and "Skill Drill": events that raise a hero's stars or the rank of his skills, for items and a limited
// number of times. HeroSpecialTrain.h raises the level. The page of all three is RaiseHeroPage.

#include "activities/framework/GameActivity.h"
#include "city/items/views/ItemPriceButton.h"
#include "heroes/core/HeroDefines.h"

namespace HeroTraining {

// The price, and how often he may train. Parsing keeps values that the data lack.
struct HeroLevelUpInfoModel {
    void ParseFrom(const SFSObject& data);
    bool IsUsedUp() const { return CurNum < 1 && MaxNum > 0; }

    int32_t ItemId = 0, Cost = 0;
    int32_t CurNum = 0, MaxNum = 0;  // trainings left, and their maximum; below 1: no limit
    int32_t TotalExp = 0;            // the experience that a training of the level brings
};

// The changes that a page follows.
struct HeroRaising {
    Subject<> Changed;
    Subject<Ref<HeroCardInfo>> Raised;

protected:
    void TakeRaised(const SFSObject& reply);
};

// ---- his star ----

class ActivityHeroEvolveCom : public ActivityInfo {
public:
    int32_t ItemCost = 0, ItemId = 0, CurNum = 0;  // the price of a star, and how many he may still raise
    void ParseFrom(const SFSObject& data) override;
};

class ActivityHeroEvolveActivity : public GameActivity<ActivityHeroEvolveCom>, public HeroRaising {
public:
    using GameActivity::GameActivity;

    HeroLevelUpInfoModel Provider;  // from the last reply

    void SendEvolveInfoCmd();
    void SendEvolveUpstarCmd(const std::string& uuid);
    bool IsShowTips() const;  // he can pay for a star

    void OnRenewInfoData(const SFSObject& element, const SFSObject&) override {
        element.Take("evolveCurNum", Info.CurNum);
    }
    void OnAllSystemInitEnd() override;
    bool CanShow() override;  // not listed while it is a tab of "Hero Training"
    std::string GetTipStr() override;

private:
    void TakeReply(const SFSObject& reply);
};

// ---- the rank of his skills: it may fail, and then another hero comforts him ----

struct ActivitySkillTrainingPanelModel {
    struct SpecHeroData {
        int32_t SpecHeroId = 0;
        std::string PieceHeroId;
    };
    struct UpgradeData {
        int32_t Level = 0;  // the rank to reach
        int32_t ConsumeCount = 0, Probability = 0;
    };

    void ParseFrom(const SFSObject& data);
    Ptr<const UpgradeData> GetCountUpgrade(const HeroCardInfo& hero) const;  // for the hero's next rank
    bool IsUsedUp() const { return MaxTimes != -1 && Times >= MaxTimes; }

    int32_t Times = 0, MaxTimes = 0;  // trainings done, and their maximum; -1: no limit
    int32_t ConsumeItem = 0;
    std::vector<SpecHeroData> SpecHeroList;  // the kinds that may be trained
    std::vector<UpgradeData> UpgradeDatas;
};

class ActivitySkillTraining : public GameActivity<DefaultActivityInfo>, public HeroRaising {
public:
    using GameActivity::GameActivity;

    ActivitySkillTrainingPanelModel PanelModel;
    Subject<Ref<HeroCardInfo>, Ref<HeroCardInfo>> Failed;  // the trained hero, and the consolation; either may be none

    void CmdGetPanelData();
    void CmdUpgrade(const HeroCardInfo& hero);

    std::string GetTipStr() override;

private:
    void OnTrained(const SFSObject& reply);
};

}  // namespace HeroTraining
