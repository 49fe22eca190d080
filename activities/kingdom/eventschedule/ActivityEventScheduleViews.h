#pragma once
// The calendar's button on the bar of the events' frame, and its page with a tab for the day and one for the week.

#include "ui/bars/UIActionBarBaseView.h"

namespace EventSchedule {

class ActivityEventSchedule;

class ActivityEventScheduleEntry : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<Node> mRedDot;
};

class ActivityEventScheduleView : public UIActionBarBaseView {
public:
    ActivityEventScheduleView();
    static void Open();

private:
    enum Tab { Today, ThisWeek };

    void OnCreateProvider() override;
    void OnCLickedHelpItem() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnSecond();
    void ShowTab(int32_t index);
    void RefreshDayView();
    void RefreshWeekView();
    void ShowDayTime();

    const Ref<ActivityEventSchedule> mActivity;
    int64_t mToday = 0;  // the midnight with which the shown day began, in milliseconds
    Ref<StyledTabView> mTabs;
    Ref<Node> mDayPart, mWeekPart, mNowLine, mNowLabel, mWeekTop;
    Ref<StyledText> mDayTitle, mNowText;
    Ref<TableView> mDayEvents, mWeekEvents;
};

}  // namespace EventSchedule
