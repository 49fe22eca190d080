#pragma once
// The daily shield: when it stands, its switch, and the dialog that chooses its time.

#include "ui/alerts/UIAlertBody.h"

class AppointmentProtectNode : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowBooking();
    void OnClickSwitch();
    void SwitchShield();
    void OnClickChange();

    Ref<StyledText> mStartTime, mEndTime;
    Ref<AdvancedImage> mSwitch;
    int64_t mLastSwitchTime = 0;  // of the device, in seconds
};

class AppointmentProtectSetTimeDialog : public UIAlertBody {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override { Turn(0, 0); }
    void Turn(int32_t hours, int32_t minutes);
    int32_t ChosenMinute() const { return mStartHour * 60 + mStartMinute; }  // of the day
    void OnClickOk();
    void BookChosenTime();

    Ref<StyledText> mHourText, mMinuteText, mEndTime;
    int32_t mStartHour = 0, mStartMinute = 0;
};
