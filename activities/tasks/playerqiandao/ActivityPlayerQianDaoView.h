/*
 * Declares the view that lists the gifts by day and redraws them when the activity's model
 * changes; the rows are the reward models themselves, seen through the list's task type.
 */
#pragma once
// The page of the new player's sign-in.

#include "activities/framework/views/ActivityRewardItem.h"

namespace PlayerQianDao {

class PlayerQianDaoActivity;

class ActivityPlayerQianDaoView : public UIItem {
public:
    ActivityPlayerQianDaoView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowGifts();
    void OnClickRow(const ActivityTaskList::Task& row);

    const Ref<PlayerQianDaoActivity> mActivity;
    Ref<UIHotImage> mPoster;
    Ref<StyledText> mDaysClaimed;
    Ref<ActivityTaskList> mDays;
};

}  // namespace PlayerQianDao
