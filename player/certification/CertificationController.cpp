/*
 * Enforces the play-time rules for players of the Chinese builds who haven't certified their names
 * or are minors. ParsePushInit() takes status and limits from the server and turns the seconds
 * played into end times; TickSeconds() then measures against these and opens the notices that
 * warn, ask for certification or end the game. Status steers the choice, and changes with the
 * push, with a certification reply, or when guest time runs out. New certification players have a
 * guest time of their own, while others get reminders in their first hour and then the daily
 * limit.
 */
#include "player/certification/CertificationController.h"

#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Format.h"
#include "engine/time/DateTime.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "net/Command.h"
#include "player/certification/CertificationView.h"
#include "scene/core/SceneContext.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/core/UIManager.h"
#include "ui/windows/UITimeWithDesAlert.h"

namespace {

using Status = EnumIDIdentifyStatus;

// A newcomer is reminded during his first 3600 seconds, at each step of 900, and the daily limit
// is announced 1800 seconds before its end.
constexpr int32_t newcomersTime = 3600, warningBeforeTheEnd = 1800, quarterOfAnHour = 900;  // seconds

// Links "0" and "1" of a notice lead to the legal pages.
#define PAGE_LINK(color, name) "[color=" color "][u][link bg=ffffff00 bg_click=00000000]" name "[/link][/u][/color]"

// Blanks that stay at the start of a line.
#define INDENT "\u00A0\u00A0\u00A0\u00A0\u00A0\u00A0\u00A0\u00A0"

// What is said to children under 14, who can't play; to minors; and to players who haven't given their names. "Plays"
// tells how long he has played today, "stops" that today's time is over.
constexpr const char* underFourteen =
    "很遗憾，我们的实名认证审查结果显示您为14周岁以下（“儿童”）。我们要求使用我们服务的用户的最低年龄为14周岁。更多请参"
    "见" PAGE_LINK("ff9dff98", "儿童隐私保护指引") "。\n感谢您对Brasswick游戏的喜爱";
constexpr const char* minorBegins =
    "亲爱的长官：由于您是未满18周岁未成年人，根据法律法规的相关要求，您的账号已经被纳入防沉迷系统。请您在监护人的陪同下"
    "仔细阅读" PAGE_LINK("ff9dff98", "用户协议") "及" PAGE_LINK(
        "ff93d2d0", "隐私政策") "，并特别注意未成年人使用条款，并在监护人同意的前提下使用本服务。";
// {0} and {1} are the hours and minutes played today, {2} the day's limit in hours, which may have
// a fraction.
constexpr const char* minorPlays =
    "您本日已累计在线：{0}小时{1}分，累计游戏时间达到{2}"
    "小时，本日您将无法再登录游戏。请合理安排游戏时间，享受健康生活。";
constexpr const char* minorStops =
    "您本日累计游戏时间已达到{0}小时，本日您将无法再登录游戏。请合理安排游戏时间，享受健康生活。";
constexpr const char* unknownPlays =
    "亲爱的长官：\n" INDENT
    "您的游戏账号尚未进行实名认证，根据法律法规的相关要求，您的账号已经被纳入防沉迷系统。\n" INDENT
    "您本日已累计在线：{0}小时{1}分，累计时间游戏达到{2}小时，您将无法再登录游戏。请合理安排游戏时间，享受健康生活。";
constexpr const char* unknownStops =
    "亲爱的长官您好：根据法律法规的相关要求，您的账号已经被纳入防沉迷系统。您本日累计游戏时间已达到{0}"
    "小时，本日您将无法再登录游戏。请合理安排游戏时间，享受健康生活。";
constexpr const char* toCertification = "前往认证";  // "Certify"

bool IsIn(std::initializer_list<SceneType> scenes) {
    return std::ranges::count(scenes, Scenes().CurrentSceneType()) > 0;
}
// In other scenes a notice is dropped, not queued, so it appears only if someone asks again, as
// the tick does.
bool CurSceneCanShowAlert() { return IsIn({SceneType::Login, SceneType::Home, SceneType::BigMap}); }
// The fields aren't emptied when an alert closes, so a set reference alone doesn't mean that it is
// on screen.
bool IsOpen(const Ref<UIAlertView>& alert) { return alert && alert->IsAlive(); }
std::string HoursMinutesSeconds(int64_t seconds) {
    return TimeHelper::GetGameSampleTimeHMSString(static_cast<double>(seconds));
}
double Hours(int32_t seconds) { return seconds / 3600.0; }

}  // namespace

// ---- what the server says ----

void CertificationController::ParsePushInit(const SFSObject& data) {
    data.Take("is_new", IsNewCertificationPlayer)
        .Take("no_identify_sec_15", mGuestTimeLimit)
        .Take("s", Status)
        .Take("ra", mRewards)
        .Take("low_18_sec", mMinorTimeLimit)
        .Take("no_identify_sec", mUnidentifiedTimeLimit);
    if (data.ContainsKey("on_line_sec")) OnLineSec.SetValue(data.EnsureGetInt("on_line_sec"));
    // Guest time is kept only for new certification players: a limit of 900 with 300 played leaves
    // 600.
    if (IsNewCertificationPlayer) {
        data.Take("on_line_sec_15", mGuestTimePlayed);
        RemaindSec15.SetValue(mGuestTimeLimit - mGuestTimePlayed);
    }
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // Both ends are points on the world clock. With 600 seconds played, the first hour ends 3000
    // seconds from now, and a daily limit of 5400 ends in 4800.
    NewerCertificationEndTime = now + newcomersTime - OnLineSec.Value();
    AntiAddictionEndTime = now + GetAntiAddictionTimeLimit() - OnLineSec.Value();
    // Zero means that no tick has measured yet, so the jump to the new end times isn't taken for a
    // crossed mark.
    mLeftToCertify = mLeftToPlay = 0;
    CertificationSwitch = (PublishHelper::IsIOSCN_AndUnConnect_IOSGlobal() || PublishHelper::IsKEL_Android_CN()) &&
                          LocalizationService::Instance().IsSimpleChinese();
    // A separate copy, because confirming an imposed notice switches CertificationSwitch off while
    // the tick must go on enforcing.
    mHasLimits = CertificationSwitch;
}

RefList<ItemPresenterInfo> CertificationController::ListRewards() const {
    return RewardItemFactory::Parse2RewardList(mRewards);
}

// ---- questions ----

int32_t CertificationController::GetAntiAddictionTimeLimit() const {
    switch (Status) {
        case Status::NO_VALIDATION: return mUnidentifiedTimeLimit;
        case Status::VALIDATION_LOW_18:
        case Status::DEVICE_BAN:
        case Status::VALIDATION_LOW_14: return mMinorTimeLimit;
        default: return 0;
    }
}

bool CertificationController::CanShowEnter() const { return CertificationSwitch && Status != Status::VALIDATION; }

bool CertificationController::CanShowAntiAddictionAlert() const {
    // CanShowEnter() rules out VALIDATION, whose limit of 0 would otherwise count as reached at
    // once. A DEVICE_BAN needs no time at all.
    return CanShowEnter() && (Status == Status::DEVICE_BAN || OnLineSec.Value() >= GetAntiAddictionTimeLimit());
}

bool CertificationController::CheckShowCertification() const {
    // The day of registration bounds the reminders too, even if the first hour reaches past
    // midnight.
    return Status == Status::NO_VALIDATION && TimeHelper::GetWorldTimestampInSec() < NewerCertificationEndTime &&
           TimeHelper::IsTheSameDay_WorldTime(User().RegisterTimeInSec);
}

// True means that the player may not go on, whether or not the scene could show the alert.
bool CertificationController::NewCheckGuestFreeTime() {
    if (!CertificationSwitch) return false;
    if (Status == Status::VALIDATION_LOW_14) {
        ShowQuitGameAlert(underFourteen);
        return true;
    }
    if (Status == Status::DEVICE_BAN) {
        ShowGuestTimeOut();
        return true;
    }
    return false;
}

// ---- each second. Limits hold in the city and on the map, whether their entry is seen or not ----

void CertificationController::OnLoaded() {
    Timer::Every(1, {this, &CertificationController::TickSeconds}).AddTo(Disposables());
}

// The order matters: the second is added, then guest time may turn Status into DEVICE_BAN, and
// only then are the rules applied, so a change takes effect within the same tick.
void CertificationController::TickSeconds() {
    OnLineSec.SetValue(OnLineSec.Value() + 1);
    CountGuestTime();
    if (mHasLimits && Status != Status::VALIDATION && IsIn({SceneType::Home, SceneType::BigMap})) EnforcePlayTime();
    if (IsOpen(mGuestAlert)) mGuestAlert->Content->SetContentText(GuestText());
    if (IsOpen(mMinorAlert)) mMinorAlert->Content->SetContentText(MinorText());
}

// A player who has given his name meanwhile is no guest any more.
void CertificationController::CountGuestTime() {
    if (!IsNewCertificationPlayer) return;
    // With 1 second left, this tick sets 0 and the next one turns the status into DEVICE_BAN.
    if (RemaindSec15.Value() > 0)
        RemaindSec15.SetValue(RemaindSec15.Value() - 1);
    else if (Status == Status::NO_VALIDATION)
        Status = Status::DEVICE_BAN;
}

void CertificationController::EnforcePlayTime() {
    const bool isGuest = Status == Status::NO_VALIDATION || Status == Status::DEVICE_BAN;
    // Such a guest is bound by his guest time alone and gets neither the reminders nor the daily
    // limit.
    if (IsNewCertificationPlayer && isGuest) {
        if (RemaindSec15.Value() < 1) ShowGuestTimeOut();
    } else if (CheckShowCertification()) {
        AskNewcomer();
    } else {
        EnforceDailyLimit();
    }
}

// At the end of each quarter of an hour.
void CertificationController::AskNewcomer() {
    // Rounds up, so the number drops just when a quarter is over: 2701 seconds count as 4
    // quarters, 2700 as 3.
    const auto quarters = [](int64_t seconds) { return (seconds + quarterOfAnHour - 1) / quarterOfAnHour; };
    const int64_t left = NewerCertificationEndTime - TimeHelper::GetWorldTimestampInSec();
    const int64_t before = std::exchange(mLeftToCertify, left);
    // Comparing with the last tick catches a quarter even if the clock skips its exact second, as
    // from 2703 to 2698. The first tick has nothing to compare with and asks only on an exact
    // mark, such as 2700.
    const bool hasQuarterEnded = before == 0 ? left % quarterOfAnHour == 0 : quarters(left) < quarters(before);
    if (hasQuarterEnded) ShowCertificationView();
}

void CertificationController::EnforceDailyLimit() {
    if (IsRefusedByCurfew()) return;
    const int64_t left = AntiAddictionEndTime - TimeHelper::GetWorldTimestampInSec();
    // Stands before the return below because it has to record the time left on each tick that gets
    // here.
    WarnBeforeTheEnd(left);
    // Past this line the time is used up, and each further tick comes here again. A forced notice
    // would close and reopen itself every second, so it is asked for only while neither it nor the
    // certification window is open.
    if (left >= 0) return;
    // "You are a minor and have played {0} hours today..."
    if (IsNewCertificationPlayer)
        ShowQuitGameAlert(
            Format("\n长官阁下，由于您是未成年人且今日累计游戏时间已达{0}"
                   "小时，您今日将无法登录游戏。请您合理控制游戏时间，享受健康生活。",
                   Hours(GetAntiAddictionTimeLimit())));
    else if (!IsOpen(mNoticeAlert) && !IsOpen(mCertificationView))
        ShowAntiAddictionAlert(/*isImposed=*/true, /*force=*/true);
}

void CertificationController::WarnBeforeTheEnd(int64_t left) {
    const int64_t before = std::exchange(mLeftToPlay, left);
    // Due on the tick that reaches or passes 1800: a step from 1803 to 1799 counts, one from 1799
    // to 1798 doesn't. Someone who comes in with less time left isn't warned, since a first tick
    // must hit 1800 exactly.
    const bool isDue =
        before == 0 ? left == warningBeforeTheEnd : before > warningBeforeTheEnd && left <= warningBeforeTheEnd;
    if (!isDue) return;
    // "Minors can't play any more from {0} on..."
    UIManager::CreateCustomConfirmAlert(
        Format("\n长官阁下，未成年人宵禁模式将于{0}开始，届时您将无法登陆游戏，离线前可使用和平守卫保护指挥部。",
               HoursMinutesSeconds(warningBeforeTheEnd)));
}

// Minors don't play at night: from ten in the evening until eight, in China.
bool CertificationController::IsRefusedByCurfew() {
    // 14:00 UTC is 22:00 in China and 24:00 UTC is 08:00 there, so the night lies within one UTC
    // day and needs no wrap at midnight.
    constexpr int32_t begin = 14, end = 24;  // UTC
    const int32_t hour = DateTime::FromSeconds(TimeHelper::GetWorldTimestampInSec()).Hour;
    if (Status != Status::VALIDATION_LOW_18 || hour < begin || hour >= end) return false;
    // "You are a minor, and can't play between 22:00 and 08:00..."
    ShowQuitGameAlert(
        "\n长官阁下，由于您是未成年人，根据有关规定，每日22:00-次日08:"
        "00无法登录游戏。请您合理控制游戏时间，享受健康生活。");
    return true;
}

// ---- notices ----

struct CertificationController::Notice {
    std::string Text;
    bool Quits = false;
    // Seconds until he can sign in again; with 0 the line about it is left out.
    int32_t Countdown = 0;
};

CertificationController::Notice CertificationController::NoticeOfToday() const {
    const int32_t limit = GetAntiAddictionTimeLimit(), played = OnLineSec.Value();
    const int32_t hours = played / 3600;
    // 3718 seconds give 1 hour and 3720 / 60 - 60 = 2 minutes, where plain division would give 1.
    const int32_t minutes = (played + 2) / 60 - 60 * hours;  // a minute's last two seconds count as the next one
    const bool isOver = played >= limit;
    switch (Status) {
        case Status::VALIDATION_LOW_14: return {underFourteen, true};
        case Status::VALIDATION_LOW_18:
            return {minorBegins +
                        (isOver ? Format(minorStops, Hours(limit)) : Format(minorPlays, hours, minutes, Hours(limit))),
                    isOver};
        case Status::NO_VALIDATION: {
            if (!isOver) return {Format(unknownPlays, hours, minutes, limit / 3600)};  // this text has whole hours
            const int64_t untilTomorrow = TimeHelper::GetTomorrowTimeInSec() - TimeHelper::GetWorldTimestampInSec();
            return {Format(unknownStops, Hours(limit)), true,
                    static_cast<int32_t>(std::max<int64_t>(untilTomorrow, 0))};
        }
        default: return {"", isOver};  // only guests are left: ShowGuestTimeOut() tells them
    }
}

// An imposed notice comes up by itself and not by a tap on the entry. With force it replaces an
// open notice; without, it gives way to an open notice or certification window.
void CertificationController::ShowAntiAddictionAlert(bool isImposed, bool force) {
    if (Status == Status::VALIDATION || !CurSceneCanShowAlert()) return;
    if (!force && (IsOpen(mNoticeAlert) || IsOpen(mCertificationView))) return;
    if (IsOpen(mNoticeAlert)) mNoticeAlert->Close();
    OpenNotice(NoticeOfToday(), isImposed);
}

void CertificationController::OpenNotice(const Notice& notice, bool isImposed) {
    // The flag is copied because the notice is a temporary of the caller and is gone when the
    // button is pressed.
    const Callback<> confirm(this, [this, isImposed, quits = notice.Quits] {
        if (isImposed) CertificationSwitch = false;  // until the next login; the limits stay
        if (quits) PlatformHelper::Quit();
    });
    const Callback<> certify(this, [this, isImposed] { ShowCertificationView(isImposed); });
    // In English: he can sign in again after this time; OK.
    const auto alert = UIManager::CreateCustomTimeAlert(
        notice.Text, notice.Countdown > 0 ? "倒计时结束后，可再次登录\n" : "", notice.Countdown, confirm,
        Status == Status::NO_VALIDATION ? certify : nullptr, "确定", toCertification,
        {.Layer = isImposed ? ViewLayer::Notice : ViewLayer::Popup});
    alert->Content->SetContentTextAnchor(TextAnchor::UpperLeft);
    // An imposed notice has to be answered by a button; one that he opened himself also closes by
    // a tap beside it.
    alert->SetClickBGClose(!isImposed);
    alert->SetKeyBackEnable(false);
    mNoticeAlert = alert;
}

void CertificationController::ShowGuestTimeOut() {
    if (!CurSceneCanShowAlert() || IsOpen(mGuestTimeOutAlert)) return;
    // In English: his time as a guest is over, and he should certify his name to play on. E100089: "Quit".
    const auto alert = UIManager::CreateCustomConfirmAndCancelAlert(
        "\n您的游客体验已到期，无法继续游戏。为了您获得更完善的游戏体验，建议您完成实名认证。", &PlatformHelper::Quit,
        {this, [this] { ShowCertificationView(/*isImposed=*/true); }}, Lang::GetString("E100089"), toCertification,
        {.Layer = ViewLayer::Cover});
    alert->SetClickBGClose(false);
    alert->SetKeyBackEnable(false);
    mGuestTimeOutAlert = alert;
}

void CertificationController::ShowQuitGameAlert(const std::string& text) {
    // The tick can come here every second, so a second alert must not be stacked on the first.
    if (mQuitAlert || !CurSceneCanShowAlert()) return;
    // "Quit"
    const auto alert = UIManager::CreateCustomTimeAlert(text, "", 0, &PlatformHelper::Quit, nullptr,
                                                        Lang::GetString("E100089"), "", {.Layer = ViewLayer::Cover});
    alert->SetClickBGClose(false);
    alert->SetKeyBackEnable(false);
    mQuitAlert = alert;
}

void CertificationController::ShowCertificationView(bool isImposed) {
    if (!CurSceneCanShowAlert()) return;
    if (IsOpen(mCertificationView)) mCertificationView->Close();
    mCertificationView = CertificationView::Open(isImposed);
}

// ---- the entry ----

// "You play as a guest, for another {0}. Please certify your name..."
std::string CertificationController::GuestText() const {
    return Format(
        "\n尊敬的长官，您当前处于游客模式，将在{0}"
        "后结束体验，15天内同一设备不可再次体验游客模式。游戏数据也会在删除游戏、更换设备后清空，为了保障您的虚拟财产安"
        "全，以及让您获得更完善的游戏体验，建议您完成实名认证。",
        HoursMinutesSeconds(RemaindSec15.Value()));
}

// "You are a minor, and can play {0} hours today. {1} are left..."
std::string CertificationController::MinorText() const {
    // The alert can stay open past the end, where this turns negative and is shown as 0.
    const int64_t left = AntiAddictionEndTime - TimeHelper::GetWorldTimestampInSec();
    return Format(
        "\n长官阁下，由于您是未成年人，根据有关规定，游戏内您今日仅可在线{0}小时，{1}"
        "后您将无法继续游戏。请您合理控制游戏时间，享受健康生活。",
        Hours(GetAntiAddictionTimeLimit()), HoursMinutesSeconds(std::max<int64_t>(left, 0)));
}

void CertificationController::OnClickEnter() {
    // Other players get the first-hour reminder or the notice of the day; new ones get an alert
    // whose text TickSeconds() keeps current.
    if (!IsNewCertificationPlayer) {
        if (CheckShowCertification()) return ShowCertificationView();
        return ShowAntiAddictionAlert(/*isImposed=*/false, /*force=*/true);
    }
    if (Status == Status::NO_VALIDATION) {
        mGuestAlert = UIManager::CreateCustomConfirmAndCancelAlert(
            GuestText(), nullptr, {this, [this] { ShowCertificationView(); }}, "", toCertification);
    } else {
        mMinorAlert = UIManager::CreateCustomConfirmAlert(MinorText());
        mMinorAlert->Content->SetConentAlignment(TextAnchor::UpperLeft);
    }
}

// ---- his name and number ----

void CertificationController::SendDeviceNoIdentifyCommand() { Command("device.no.identify").Send(); }

// onDone runs after success or after the last failed try; while tries are left, a failure only
// shows a toast.
void CertificationController::SendCertificationCommand(const std::string& name, const std::string& id,
                                                       Callback<> onDone) {
    Command("user.real.name")
        .PutUtfString("name", name)
        .PutUtfString("id", id)
        .Waiting()
        .Send({this, [this, onDone](const SFSObject& reply) { OnReply(reply, onDone); }});
}

void CertificationController::OnReply(const SFSObject& reply, const Callback<>& onDone) {
    if (reply.EnsureGetInt("status") != 0) {
        const int32_t left = reply.EnsureGetInt("lt");
        // "That failed. Tries left: {0}"
        if (left > 0) return UIManager::CreateToast(Format("认证失败，您还有{0}次认证机会", left));
        Status = Status::NO_VALIDATION;
        onDone();
        // "No tries are left today. Please try again tomorrow."
        return UIManager::CreateToast("已达本日认证次数上限，请明日再进行实名认证");
    }
    reply.Take("vs", Status);
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // The new status can bring another limit, so the end is reckoned anew from the seconds already
    // played: a limit of 5400 with 4000 played leaves 1400.
    AntiAddictionEndTime = now + GetAntiAddictionTimeLimit() - OnLineSec.Value();
    // Returns at once for VALIDATION, so only players who are still limited see the notice; Status
    // must be set before.
    ShowAntiAddictionAlert(/*isImposed=*/true, /*force=*/true);
    if (reply.ContainsKey("rewards")) {
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("rewards"),
                                                                     EnumRewardAlertType::FlyAnimation);
        UIManager::CreateToast("认证成功，奖励已发放至您的物品栏。");  // "Certified. Your reward is in the bag."
    }
    // Certification has ended his time as a guest, and this alert could still quit the game if it
    // stayed open.
    if (IsOpen(mGuestTimeOutAlert)) mGuestTimeOutAlert->Close();
    onDone();
}
