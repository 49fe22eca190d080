#pragma once
// "Rising Stars" and "Skill Drill", events that raise one of his heroes, for items and so often: his star, and the rank
// of his skills. Raising his level is in HeroSpecialTrain.h. The page of all three is RaiseHeroPage.

#include "activities/framework/GameActivity.h"
#include "city/items/views/ItemPriceButton.h"
#include "heroes/core/HeroDefines.h"

namespace HeroTraining {

// What it takes, and how often he may. Keeps what isn't told.
struct HeroLevelUpInfoModel {
    void ParseFrom(const SFSObject& data);
    bool IsUsedUp() const { return CurNum < 1 && MaxNum > 0; }

    int32_t ItemId = 0, Cost = 0;
    int32_t CurNum = 0, MaxNum = 0;  // left, of so many; a maximum below 1 is none
    int32_t TotalExp = 0;            // what a training of the level brings
};

// What a page follows.
struct HeroRaising {
    Subject<> Changed;
    Subject<Ref<HeroCardInfo>> Raised;
};

// ---- his star ----

class ActivityHeroEvolveCom : public ActivityInfo {
public:
    int32_t ItemCost = 0, ItemId = 0, CurNum = 0;
    void ParseFrom(const SFSObject& data) override;
};

class ActivityHeroEvolveActivity : public GameActivity<ActivityHeroEvolveCom>, public HeroRaising {
public:
    using GameActivity::GameActivity;

    HeroLevelUpInfoModel Provider;  // as the last reply has it

    void SendEvolveInfoCmd();
    void SendEvolveUpstarCmd(const std::string& uuid);
    bool IsShowTips() const;  // he can pay for one

    void OnAllSystemInitEnd() override;
    bool CanShow() override;  // not while the special training has it as a tab
    std::string GetTipStr() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;

private:
    void TakeReply(const SFSObject& reply);
};

// ---- the rank of his skills: it may fail, and then another hero comforts him ----

struct ActivitySkillTrainingPanelModel {
    struct UpgradeData {
        int32_t Level = 0;  // the rank that it leads to
        int32_t ConsumeCount = 0, Probability = 0;
    };

    void ParseFrom(const SFSObject& data);
    Ptr<const UpgradeData> GetCountUpgrade(const HeroCardInfo& hero) const;  // of his next rank
    bool IsUsedUp() const { return MaxTimes != -1 && Times >= MaxTimes; }

    int32_t Times = 0, MaxTimes = 0;  // used, of so many; -1: as many as he likes
    int32_t ConsumeItem = 0;
    std::vector<int32_t> SpecHeroList;  // the kinds that may be trained
    std::vector<UpgradeData> UpgradeDatas;
};

class ActivitySkillTraining : public GameActivity<DefaultActivityInfo>, public HeroRaising {
public:
    using GameActivity::GameActivity;

    ActivitySkillTrainingPanelModel PanelModel;
    Subject<Ref<HeroCardInfo>, Ref<HeroCardInfo>> Failed;  // who was trained, and who comes instead; either may be none

    void CmdGetPanelData();
    void CmdUpgrade(const HeroCardInfo& hero);

    std::string GetTipStr() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;

private:
    void OnTrained(const SFSObject& reply);
};

}  // namespace HeroTraining
