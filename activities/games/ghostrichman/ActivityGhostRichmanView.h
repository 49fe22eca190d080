/*
 * Declares the page that owns the time display, the tab control and one view for each tab. The
 * views are bound once and stay members; changing tabs only activates or deactivates them.
 */
#pragma once
// The dice board's page, with its three tabs.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace GhostRichman {

class ActivityGhostRichman;
class ActivityGhostRichmanExchangeView;
class ActivityGhostRichmanGameView;
class ActivityGhostRichmanRewardView;

class ActivityGhostRichmanView : public UIItem {
public:
    ActivityGhostRichmanView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChanged(int32_t index);

    // Fetched in the constructor and const, so the page keeps to one event object for its whole
    // life.
    const Ref<ActivityGhostRichman> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<ActivityGhostRichmanGameView> mGameView;
    Ref<ActivityGhostRichmanExchangeView> mExchangeView;
    Ref<ActivityGhostRichmanRewardView> mRewardView;
};

}  // namespace GhostRichman
