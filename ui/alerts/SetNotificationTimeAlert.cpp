/*
 * Edits a start and an end time in four fields. Each Part joins a field to its upper limit and to
 * the last number accepted from it. Changes pass through OnTyped into these numbers, and OnConfirm
 * hands over the numbers, not the texts.
 */
#include "ui/alerts/SetNotificationTimeAlert.h"

#include <algorithm>

#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/ui/text/InputField.h"

namespace {

std::string TwoDigits(int32_t value) { return NumberText(value, "00"); }
}  // namespace

void SetNotificationTimeAlert::OnBind(Binder& node) {
    node("TransNode/CenterNode/TimeNode/StartHour", mStartHour.field);
    node("TransNode/CenterNode/TimeNode/StartMinutes", mStartMinute.field);
    node("TransNode/CenterNode/TimeNode/EndHour", mEndHour.field);
    node("TransNode/CenterNode/TimeNode/EndMinutes", mEndMinute.field);
    node("TransNode/BottomNode/mBtnConfirm", &SetNotificationTimeAlert::OnConfirm);
}

void SetNotificationTimeAlert::OnInitializeComponent() {
    // The lambda copies the pointer, since the loop variable ends with each round. It points to a
    // member, which lives as long as the alert.
    for (Part* part : {&mStartHour, &mStartMinute, &mEndHour, &mEndMinute})
        part->field->onValueChanged.AddListener({this, [this, part] { OnTyped(*part); }});
}

void SetNotificationTimeAlert::ShowView(int32_t startTime, int32_t endTime,
                                        Callback<int32_t, int32_t, int32_t, int32_t> callBack) {
    mOnChosen = std::move(callBack);
    // The fields report each change, and OnTyped keeps the values.
    mStartHour.field->SetText(TwoDigits(startTime / 100));
    // 705 gives 705 / 100 = 7 and 705 % 100 = 5, shown as "07" and "05".
    mStartMinute.field->SetText(TwoDigits(startTime % 100));
    mEndHour.field->SetText(TwoDigits(endTime / 100));
    mEndMinute.field->SetText(TwoDigits(endTime % 100));
}

void SetNotificationTimeAlert::OnTyped(Part& part) {
    // A minute of 75 becomes 59, and a text that yields no number becomes 0.
    part.value = std::clamp(NumberOrZero(part.field->GetText()), 0, part.maxValue);
    part.field->SetText(TwoDigits(part.value));
}

void SetNotificationTimeAlert::OnConfirm() {
    // Start and end aren't compared, so a span across midnight, such as 22:30 to 07:00, passes as
    // it is.
    mOnChosen(mStartHour.value, mStartMinute.value, mEndHour.value, mEndMinute.value);
    CloseContainer();
}
