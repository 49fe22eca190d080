#include "effects/status/views/AppointmentProtectViews.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "effects/status/StatusParts.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

constexpr int32_t shieldSeconds = AppointmentProtectData::AppointmentProtectTime * TimeHelper::ONE_HOUR;

AppointmentProtectData& Booking() { return *Buffs::Statuses().AppointmentProtectData; }

std::string ClockText(int64_t localTime) {
    return TimeHelper::GetGameSampleTimeHMString(static_cast<double>(localTime));
}
std::string Captioned(int32_t key, int64_t localTime) { return Lang::GetString(key) + ": " + ClockText(localTime); }

}  // namespace

// ---- the panel ----

void AppointmentProtectNode::OnBind(Binder& node) {
    node("Times/mLblStartTime", mStartTime);
    node("Times/mLblEndTime", mEndTime);
    node("Head/mImageBtnSwitch", mSwitch, &AppointmentProtectNode::OnClickSwitch);
    node("Times/mBtnChange", &AppointmentProtectNode::OnClickChange);
}

void AppointmentProtectNode::OnInitializeComponent() {
    Booking().Changed.Subscribe({this, &AppointmentProtectNode::ShowBooking}).AddTo(Disposables());
    if (Booking().AutoSet) Booking().BookDefaultTime();
    ShowBooking();
}

void AppointmentProtectNode::ShowBooking() {
    mStartTime->SetText(Captioned(164621, Booking().LocalAppointmentTime));                // "Starts"
    mEndTime->SetText(Captioned(164622, Booking().LocalAppointmentTime + shieldSeconds));  // "Ends"
    mSwitch->SetSprite(SpriteCollectionManager::GetSprite(Booking().CurStatus ? "switch_on" : "switch_off"));
}

void AppointmentProtectNode::OnClickSwitch() {
    // "Turn off the daily shield? Your city can then be attacked at that..."
    if (Booking().CurStatus)
        UIManager::CreateConfirmAlert(Lang::GetString(164635), {this, &AppointmentProtectNode::SwitchShield});
    else
        SwitchShield();
}

void AppointmentProtectNode::SwitchShield() {
    constexpr int32_t pauseSeconds = 3;
    const int64_t now = TimeHelper::GetLocalTimestampInSec();
    if (now - mLastSwitchTime <= pauseSeconds) return ToastOf(Lang::WaitAMoment);
    mLastSwitchTime = now;
    Booking().Switch(!Booking().CurStatus);
}

void AppointmentProtectNode::OnClickChange() {
    // "The time can be changed once in 12 hours."
    if (TimeHelper::GetWorldTimestampInSec() < Booking().LimitTime) return ToastOf(164633);
    OpenAlert<AppointmentProtectSetTimeDialog>();
}

// ---- the dialog ----

void AppointmentProtectSetTimeDialog::OnBind(Binder& node) {
    node("NodeTime/Hour/mLblStartHourNum", mHourText);
    node("NodeTime/Hour/mImageBtnAdd1", [this] { Turn(1, 0); });
    node("NodeTime/Hour/mImageBtnSub1", [this] { Turn(-1, 0); });
    node("NodeTime/Minute/mLblStartMinuteNum", mMinuteText);
    node("NodeTime/Minute/mImageBtnAdd2", [this] { Turn(0, 1); });
    node("NodeTime/Minute/mImageBtnSub2", [this] { Turn(0, -1); });
    node("mLblEndTime", mEndTime);
    node("Bottom/mBtnOk", &AppointmentProtectSetTimeDialog::OnClickOk);
    node("Bottom/mBtnCancel", [this] { CloseAlert(); });
}

void AppointmentProtectSetTimeDialog::Turn(int32_t hours, int32_t minutes) {
    mStartHour = (mStartHour + hours + 24) % 24;
    mStartMinute = (mStartMinute + minutes + 60) % 60;
    mHourText->SetText(std::to_string(mStartHour));
    mMinuteText->SetText(std::to_string(mStartMinute));
    mEndTime->SetText(Captioned(164622, ChosenMinute() * 60 + shieldSeconds));  // "Ends"
}

void AppointmentProtectSetTimeDialog::OnClickOk() {
    if (ChosenMinute() == 0) return CloseAlert();  // 00:00 means that he has chosen no time
    // "Raise the shield each day at {0}? You can't change this for 12 hours."
    UIManager::CreateConfirmAlert(Lang::GetString(164636, ClockText(ChosenMinute() * 60)),
                                  {this, &AppointmentProtectSetTimeDialog::BookChosenTime});
}

// Books the next moment at which his clock shows the chosen time.
void AppointmentProtectSetTimeDialog::BookChosenTime() {
    constexpr int32_t minutesADay = 24 * 60;
    // If the device's clock is wrong, only the date is: the shield begins each day at the time that he has chosen.
    const int64_t now = TimeHelper::GetLocalTimestampInSec();
    const int64_t shownMinute = TimeHelper::Utc2LocalTimeByDaylightOffset(now) / 60 % minutesADay;
    const int64_t wait = (ChosenMinute() - shownMinute + minutesADay) % minutesADay;
    const auto onBooked = [this] {
        ToastOf("system_protect_reserve_succes_2");  // "Your daily shield is booked."
        CloseAlert();
    };
    Booking().BookTime((now / 60 + wait) * 60, {this, onBooked});
}
