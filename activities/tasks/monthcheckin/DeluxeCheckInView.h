/*
 * Declares the view that turns the activity's board into a table of days, a tip with the price and
 * countdown, and the event's remaining time.
 */
#pragma once
// The tab of the paid sign-in.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace MonthCheckIn {

class DeluxeCheckInActivity;

class DeluxeCheckInView : public UIItem {
public:
    DeluxeCheckInView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<DeluxeCheckInActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<CountdownLabel> mTip;
    Ref<TableView> mDays;
};

}  // namespace MonthCheckIn
