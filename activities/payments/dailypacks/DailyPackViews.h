/*
 * Declares two views built alike: the constructor fetches the activity, OnBind connects nodes to
 * members, OnInitializeComponent subscribes and sends a request, and RefreshView redraws when the
 * activity has new data.
 */
#pragma once
// The pages of the daily packs and of the daily special.

#include "activities/framework/views/ActivityRewardItem.h"

class ActivityCommonTimeNode;
class DiscountIcon;

namespace DailyPacks {

class DailyGiftActivity;
class DailySpecialActivity;

class ActivityDailyGiftView : public UIItem {
public:
    ActivityDailyGiftView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnClickRow(const ActivityTaskList::Task& row);

    const Ref<DailyGiftActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<DiscountIcon> mDiscountIcon;
    Ref<ActivityTaskList> mGifts;
    Ref<CountdownLabel> mRefreshTimeLeft;
};

class ActivityDailySpecialView : public UIItem {
public:
    ActivityDailySpecialView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<DailySpecialActivity> mActivity;
    Ref<UIButton> mRewardBoxButton;
    Ref<StyledText> mRewardState;
    Ref<Node> mRedDot;
    Ref<TableView> mPacks;
    Ref<CountdownLabel> mRefreshTimeLeft;
};

}  // namespace DailyPacks
