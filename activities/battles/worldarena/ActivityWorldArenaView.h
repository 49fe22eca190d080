/*
 * Declares a page with tabs that holds one sub-view at a time and gets its data from the activity.
 */
#pragma once
// The world arena's page: his teams, and the rewards.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace WorldArena {

class ActivityWorldArena;

class ActivityWorldArenaView : public UIItem {
public:
    ActivityWorldArenaView();

private:
    // The values are tab indices, in the order of the labels given to InitTabs.
    enum Tab { TeamsTab, RewardsTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t tab);
    void ShowTeams();
    void ShowRedPoints();

    const Ref<ActivityWorldArena> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mContent;
    // Null from the choice of the teams tab until the teams have arrived.
    Ref<UIItem> mShown;
};

}  // namespace WorldArena
