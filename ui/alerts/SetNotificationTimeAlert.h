#pragma once
// The hours in which no notification comes, as two times of day.

#include "ui/core/UIObject.h"

class InputField;

class SetNotificationTimeAlert : public UIItem {
public:
    // Times as numbers of four digits: 2230 is 22:30. The callback gets start hour and minute, end hour and minute.
    void ShowView(int32_t startTime, int32_t endTime, Callback<int32_t, int32_t, int32_t, int32_t> callBack);

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    struct Part {
        int32_t maxValue;
        Ref<InputField> field = nullptr;
        int32_t value = 0;
    };
    void OnTyped(Part& part);
    void OnConfirm();

    Part mStartHour{23}, mStartMinute{59}, mEndHour{23}, mEndMinute{59};
    Callback<int32_t, int32_t, int32_t, int32_t> mOnChosen;
};
