#include "ui/alerts/SetNotificationTimeAlert.h"

#include <algorithm>

#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/ui/text/InputField.h"

namespace {
constexpr int32_t mostHours = 23, mostMinutes = 59;
std::string TwoDigits(int32_t value) { return NumberText(value, "00"); }
}  // namespace

void SetNotificationTimeAlert::OnBind(Binder& node) {
    node("TransNode/CenterNode/TimeNode/StartHour", startHour.field);
    node("TransNode/CenterNode/TimeNode/StartMinutes", startMinute.field);
    node("TransNode/CenterNode/TimeNode/EndHour", endHour.field);
    node("TransNode/CenterNode/TimeNode/EndMinutes", endMinute.field);
    node("TransNode/BottomNode/mBtnConfirm", &SetNotificationTimeAlert::OnClickBtnConfirm);
}

void SetNotificationTimeAlert::OnInitializeComponent() {
    for (Part* part : {&startHour, &startMinute, &endHour, &endMinute}) {
        int32_t most = part == &startHour || part == &endHour ? mostHours : mostMinutes;
        part->field->onValueChanged.AddListener({this, [this, part, most] { OnTyped(*part, most); }});
    }
}

void SetNotificationTimeAlert::ShowView(int32_t startTime, int32_t endTime,
                                        Callback<int32_t, int32_t, int32_t, int32_t> callBack) {
    mCallBack = std::move(callBack);
    // The fields report each change, and OnTyped keeps the values.
    startHour.field->SetText(TwoDigits(startTime / 100));
    startMinute.field->SetText(TwoDigits(startTime % 100));
    endHour.field->SetText(TwoDigits(endTime / 100));
    endMinute.field->SetText(TwoDigits(endTime % 100));
}

void SetNotificationTimeAlert::OnTyped(Part& part, int32_t most) {
    part.value = std::clamp(NumberOrZero(part.field->GetText()), 0, most);
    part.field->SetText(TwoDigits(part.value));
}

void SetNotificationTimeAlert::OnClickBtnConfirm() {
    mCallBack(startHour.value, startMinute.value, endHour.value, endMinute.value);
    CloseContainer();
}
