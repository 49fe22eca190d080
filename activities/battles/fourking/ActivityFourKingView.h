#pragma once
// The pages of the War of the Camps: before the war the best players of the last one, and then the map of camps, the
// buildings, and the rankings.

#include "net/data/SFSObject.h"
#include "ui/core/UIObject.h"

namespace FourKings {

class FourKingActivity;

class ActivityFourKingView : public UIItem {
public:
    ActivityFourKingView();

private:
    enum Tab { Camps, Buildings, Ranking, TabCount };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab();

    const Ref<FourKingActivity> mActivity;
    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledTabView> mTabs;
    RefList<Node> mPages;
};

// The page before the war.
class ActivityFourKingReadyView : public UIItem {
public:
    ActivityFourKingReadyView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnLastWinners(const SFSObject& reply);
    static void OnBegun();

    const Ref<FourKingActivity> mActivity;
    Ref<CountdownLabel> mTimeToStart;
    Ref<StyledText> mHint;
    RefList<UIPlayerHead> mHeads;
    RefList<StyledText> mNames;
};

}  // namespace FourKings
