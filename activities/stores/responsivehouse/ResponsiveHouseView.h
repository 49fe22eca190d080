/*
 * Declares a page that holds one activity for its whole life, sends his clicks to it and redraws
 * itself when it reports a change. The nodes are filled in by OnBind, before the other methods can
 * use them.
 */
#pragma once
// The page of "House of Offers": its packs, and its tasks.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityTaskList;

namespace ResponsiveHouse {

class ResponsiveHouseActivity;

class ResponsiveHouseView : public UIItem {
public:
    ResponsiveHouseView();

    void SelectTabBtn(int32_t index);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t index);
    void RefreshView();
    void ShowRefreshes();
    void ShowItem();
    void OnClickRefresh();

    const Ref<ResponsiveHouseActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mPacksTab;
    Ref<StyledText> mItemCount, mRefreshesLeft;
    Ref<UIHotImage> mItemIcon;
    Ref<TableView> mPacks;
    Ref<ActivityTaskList> mTasks;
    Ref<IconNumberButton> mRefreshButton;
    Ref<StyledButton> mFreeRefreshButton;
    // Holds the subscription to the count of one item; a new one replaces the old.
    SerialDisposable mWatchingItem;
};

}  // namespace ResponsiveHouse
