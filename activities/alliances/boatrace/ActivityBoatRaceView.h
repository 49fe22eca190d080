#pragma once
// The boat race's page: his own boat, the alliance's, and who needs help, or how the alliances rank.

#include "ui/core/UIObject.h"

class ActivityRankRewardAllianceView;

namespace BoatRace {

class ActivityBoatRaceActivity;
class BoatRaceAllianceTab;
class BoatRaceOwnTab;

class ActivityBoatRaceView : public UIItem {
public:
    ActivityBoatRaceView();

private:
    enum Tab { OwnBoat, AllianceBoat, Others };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t tab);
    void AskForTab();
    void RefreshView();
    void ShowTime();
    void ShowRequesters();
    void ShowRanks();
    void OnClickTip();

    const Ref<ActivityBoatRaceActivity> mActivity;
    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledTabView> mTabs;
    Ref<UIHotImage> mBackground;  // of the third tab; the others have their own
    Ref<Node> mContent, mHelpPage, mNoHelpRequests, mRankPage;
    Ref<BoatRaceOwnTab> mOwnBoat;
    Ref<BoatRaceAllianceTab> mAllianceBoat;
    Ref<TableView> mHelpRequests;
    Ref<ActivityRankRewardAllianceView> mAllianceRankView;
};

}  // namespace BoatRace
