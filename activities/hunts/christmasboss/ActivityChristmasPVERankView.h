/*
 * Declares a window that keeps two ranking lists side by side and shows one at a time. The nodes
 * are the places from the layout, and the views are created inside them when the window is set up.
 */
#pragma once
// The window with the rankings of the Christmas boss.

#include "ui/bars/UIActionBarBaseView.h"

class ActivityRankRewardAllianceView;
class ActivityRankRewardPlayerView;

namespace ChristmasPve {

class ChristmasPveActivity;

class ActivityChristmasPVERankView : public UIActionBarBaseView {
public:
    ActivityChristmasPVERankView();
    static void Open();

private:
    // The values are tab indexes, so their order must match the titles given to InitTabs: 0 for
    // alliances, 1 for players.
    enum Tab { OfAlliances, OfPlayers };

    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<ChristmasPveActivity> mActivity;
    Ref<StyledTabView> mRankTabs;
    Ref<StyledText> mTitle;
    // Hiding one of these hides the ranking view inside it.
    Ref<Node> mAllianceRank, mDamageRank;
    Ref<ActivityRankRewardAllianceView> mAllianceRankView;
    Ref<ActivityRankRewardPlayerView> mDamageRankView;
};

}  // namespace ChristmasPve
