#pragma once
// "Hero Training": a page with up to three tabs. Its own tab raises a hero's level; the others belong to the events
// "Rising Stars" and "Hero Rebirth". While these are its tabs, they run when it does and aren't listed separately.

#include "activities/heroes/herotraining/HeroTrainings.h"

namespace HeroExchange {
class ActivityHeroUpgradeQualityActivity;
}

namespace HeroTraining {

class ActivityHeroSpecialTrainCom : public ActivityInfo {
public:
    bool StarUpOpen = false, QualityUpOpen = false, LevelUpOpen = false;  // its tabs
    void ParseFrom(const SFSObject& data) override;
};

class HeroSpecialTrainActivity : public GameActivity<ActivityHeroSpecialTrainCom>, public HeroRaising {
public:
    using GameActivity::GameActivity;
    // Whether it has the tab, and hasn't ended: HasTab(&ActivityHeroSpecialTrainCom::StarUpOpen). HasTabForGood: the
    // tab has no end.
    static bool HasTab(bool ActivityHeroSpecialTrainCom::* tab);
    static bool HasTabForGood(bool ActivityHeroSpecialTrainCom::* tab);

    HeroLevelUpInfoModel LevelUpInfo;

    bool IsOnSchedule() const { return Info.StartTime != 0 || Info.EndTime != 0; }  // else it runs forever
    void SendGetHeroSpecialTrainLevelInfoCommand(bool isPageWaiting = true);
    void SendHeroSpecialTrainLevelUpCommand(const std::string& uuid);

    void OnParseActivityInfoData(const SFSObject& data) override;
    void OnRenewInfoData(const SFSObject& element, const SFSObject& data) override;
    void OnAllSystemInitEnd() override;
    bool CanShow() override;
    std::string GetTipStr() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }

protected:
    EnumActivityState GetCustomizedState() override;

private:
    void RefreshModel(const SFSObject& data);
    void RefreshRedPoint();

    bool mCanLevelUp = false;
    Ref<HeroExchange::ActivityHeroUpgradeQualityActivity> mHeroUpgradeQualityActivity;  // "Hero Rebirth", if a tab
    Ref<ActivityHeroEvolveActivity> mHeroEvolveActivity;                                // "Rising Stars", likewise
};

}  // namespace HeroTraining
