// LoginSystem's part for errors: what the player sees when a login fails, and how it goes on by itself.

#include "app/StartProgress.h"
#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "engine/time/Timer.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/LoginAlert.h"
#include "login/LoginSystem.h"
#include "login/ServerList.h"
#include "net/NetSystem.h"
#include "net/NetworkHelper.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/core/UIManager.h"
#include "ui/loading/LoadingWindow.h"

namespace {

using Style = EnumErrorAlertStyle;
using Code = EnumSFSErrorCode;

constexpr double statusTimeOutSeconds = 5;
constexpr int32_t longestRepairSeconds = 600;
constexpr int32_t maxRenewals = 3;  // of the server list, before the player is asked
constexpr const char* repairEndKey = "Server_Repair_predictEndTime";

// If `part` is anywhere in the server's text, the account may not play here, whatever else the error says.
struct Refusal {
    const char* part;
    bool (*isOfBuild)();  // none: of all
    const char* tips;     // a key, or the text itself
    const char* tag;
};
constexpr Refusal refusals[] = {
    // The Chinese text: the login failed, quit the game and sign in again.
    {"3005", &PublishHelper::IsKEL_ThirdChannel_Android_CN, "登录失败, 请退出游戏后重新登录", "ban"},
    {"3006", &PublishHelper::IsKEL_Android_HUAWEI_GLOBAEL, "global_huawei_login_failed", "ban"},
    {"register:", nullptr, "area_cannot_register", "banbyreg"},
};

enum class Match { Text, Code };

// The first matching row decides the alert. Without `tips` it shows the server's text.
struct ErrorRow {
    Match match;
    const char* text;  // the server's error
    Code code;
    const char* tips;  // a key
    Style style;
    const char* tag;  // for support
};
// clang-format off: a table
constexpr ErrorRow errors[] = {
    {Match::Text, "4", {}, "E100090", Style::QuitAndFeedBack, "ban"},  // "This account is blocked."
    {Match::Code, "", Code::USER_IS_BANNED, "E100090", Style::QuitAndFeedBack, "ban"},
    {Match::Text, "110093", {}, "", Style::Confirm, ""},  // "This server is full. Please try again later."
    {Match::Code, "", Code::ZONE_IS_FULL, "", Style::Confirm, ""},
    {Match::Code, "", Code::SERVER_IS_FULL, "", Style::Confirm, ""},
    {Match::Code, "", Code::ZONE_IS_FULL_CANT_ADD_ROOMS_ANYMORE, "", Style::Confirm, ""},
    {Match::Text, "E100094", {}, "E100094", Style::QuitAndFeedBack, "bad_emulator"},  // "The game can't be played..."
    {Match::Text, "E100500", {}, "E100500", Style::Quit, ""},  // "The server doesn't accept players at the moment."
    {Match::Text, "E005", {}, "114141", Style::QuitAndFeedBack, "login_e005"},  // "Your player data couldn't be..."
    {Match::Code, "", Code::USER_IS_ALREADY_LOGGED, "E100083", Style::QuitAndFeedBack, "login_is_alread_logged"},
    {Match::Code, "", Code::GENERIC_ERROR, "E100088", Style::QuitAndFeedBack, "login_sfs_error_28"},  // "Signing in..."
};
// clang-format on

const Refusal* RefusalIn(const std::string& text) {
    for (const Refusal& refusal : refusals)
        if (text.find(refusal.part) != std::string::npos && (!refusal.isOfBuild || refusal.isOfBuild()))
            return &refusal;
    return nullptr;
}

const ErrorRow* RowOfError(const KELLoginError& error) {
    for (const ErrorRow& row : errors) {
        const bool matches = row.match == Match::Text ? error.KELErrorCode == row.text : error.SFSErrorCode == row.code;
        if (matches) return &row;
    }
    return nullptr;
}

// The server doesn't know this account: the server list must be requested again.
bool NeedsServerList(const KELLoginError& error) {
    const std::string& text = error.KELErrorCode;
    return text == "E001" || text == "E002" || text == "E006" || error.SFSErrorCode == Code::LOGIN_BAD_ZONENAME;
}

// What the server said, which may be the key of a text.
std::string WordsOf(const std::string& said) {
    const std::string text = Lang::Find(said);
    if (!text.empty()) return text;
    return said.empty() ? Lang::GetString("E100088") : said;  // "Signing in failed. Please try again later."
}

Callback<> ActOf(const LoginAnswer& answer, const Callback<>& askAgain) {
    if (!answer.leaves) return answer.act;
    return [act = answer.act, askAgain] {
        act();
        askAgain();
    };
}

bool IsAlertOpen() { return UIManager::AlertViewManager().PeakTop() != nullptr; }

// The server doesn't say when it opens again: he is told ten minutes, and at later attempts what is left of them.
int32_t SecondsOfRepairLeft() {
    const int32_t now = TimeHelper::GetWorldTimestampInSec(),
                  repairEndTime = UserDefaultSecured::GetIntForKey(repairEndKey);
    const bool isClockSetBack = repairEndTime > now + longestRepairSeconds;
    if (repairEndTime > now && !isClockSetBack) return repairEndTime - now;
    UserDefaultSecured::SetIntForKey(repairEndKey, now + longestRepairSeconds);
    UserDefaultSecured::Flush();
    return longestRepairSeconds;
}

}  // namespace

void HoldLogin(UIAlertView& window, const std::string& why) {
    StartProgress::Stop(why);
    UIManager::CloseSnapshotView();
    window.SetClickBGClose(false);
    window.OffSpecialCloseType(CloseTypeEsc);
}

void LoginAlert(const std::string& content, const LoginAnswer& first) {
    const auto act = ActOf(first, [=] { LoginAlert(content, first); });
    auto alert = UIManager::CreateCustomConfirmAlert(
        content, act, first.textKey.empty() ? "" : Lang::GetString(first.textKey), AlertPlace{ViewLayer::Notice});
    HoldLogin(*alert, content);
}

Ref<UIAlertView> LoginAlert(const std::string& content, const LoginAnswer& first, const LoginAnswer& second) {
    const Callback<> again = [=] { LoginAlert(content, first, second); };
    auto alert = UIManager::CreateCustomConfirmAndCancelAlert(
        content, ActOf(first, again), ActOf(second, again), Lang::GetString(first.textKey),
        Lang::GetString(second.textKey), AlertPlace{ViewLayer::Notice});
    HoldLogin(*alert, content);
    return alert;
}

// Also when the line has come back by itself: the login needs no other try.
void LoginSystem::OnLineLoggedIn() {
    for (Disposable* each : {&mLoginTimer, &mRetryTimer}) each->Dispose();
    if (const Ref<UIAlertView> question = mRetryAlert.Lock()) question->Close();
}

void LoginSystem::OnLoginError(const KELLoginError& error) {
    if (mHadLoginError && mLoadingWindow) mLoadingWindow->ShowFeedback();
    mHadLoginError = true;
    mLoginTimer.Dispose();
    mFeedbackTimer.Dispose();
    if (const Refusal* refusal = RefusalIn(error.KELErrorCode))
        return ShowLoginErrorTips(Lang::TextOrKey(refusal->tips), Style::QuitAndFeedBack, refusal->tag);
    // The client has logged out itself: by the test panel, or because he was kicked, and he has been told that.
    if (error.SFSErrorCode == Code::USER_IS_ALREADY_LOGOUT) return;
    if (error.SFSErrorCode == Code::USER_IS_ALREADY_KICKED) return ShowKicked();
    if (NeedsServerList(error)) return RenewServerList(error.KELErrorCode);
    if (const ErrorRow* row = RowOfError(error)) {
        const std::string tips = *row->tips ? Lang::GetString(row->tips) : WordsOf(error.KELErrorCode);
        return ShowLoginErrorTips(tips, row->style, row->tag);
    }
    if (error.SFSErrorCode == Code::NET_WORK_ERROR) return HandleNetWorkError();  // and the line gave no reason
    ShowLoginErrorTips(WordsOf(error.KELErrorCode), Style::Confirm);
}

void LoginSystem::RenewServerList(const std::string& errorCode) {
    ++mServerListRenewals;
    if (mServerListRenewals > maxRenewals) {
        mServerListRenewals = 0;
        return ShowLoginWithRetry(Lang::GetString("E100088"), errorCode);  // "Signing in failed..."
    }
    ResetServer("need_gsl");
    // A Chinese build that he moved to the global servers goes back to its own. Our game server never asks for it.
    if (errorCode == "E006") PublishHelper::Revert2KEL_IOS_CN_FixedAccount();
    SelectLogin();
}

void LoginSystem::ResetServer(const char* disconnectReason) {
    Systems().Net()->SFS().disconnect(disconnectReason);
    Session.ServerInfo->Reset();
}

void LoginSystem::HandleNetWorkError() {
    // "There is no network. Please check your connection."
    if (!NetworkHelper::IsReachable()) return ShowLoginWithRetry(Lang::GetString("E100048"), "E100048");
    if (!IsAlertOpen()) mGetServerStatusController->RequestGetServerStatus();
    mLoginTimer = Timer::Every(statusTimeOutSeconds, {this, &LoginSystem::TellOfLostLine});
}

// Waits until an open alert is answered, then offers a retry: nothing works without a connection.
void LoginSystem::TellOfLostLine() {
    const bool isBack = Systems().Net()->SFS().IsConnected();
    if (!isBack && IsAlertOpen()) return;
    mLoginTimer.Dispose();
    if (!isBack) ShowLoginWithRetry(Lang::GetString("E100085"), "E100085");  // "The server can't be reached. Please..."
}

void LoginSystem::OnGetServerStatusError(const ServerStatusError& error) {
    using Status = EnumServerStatusCode;
    LoadingEvent::Trace(Format("OnGetServerStatusError:{0}", static_cast<int32_t>(error.ServerStatusCode)));
    if (error.ServerStatusCode == Status::NORMAL) return;
    if (Systems().Net()->SFS().IsConnected()) return;  // the player got in while it was asked
    mLoginTimer.Dispose();
    switch (error.ServerStatusCode) {
        case Status::Server_Is_Maintenance: return ShowMaintenanceCountdown();
        case Status::ZONE_IS_BAD_OR_MERGED:
            ResetServer("gss_zone_is_bad_or_merged");
            return mGetServerListController->RequestGetServerList();
        case Status::OnlineTestFinished: return ShowLoginErrorTips(Lang::GetString("test_over_tips"), Style::Confirm);
        case Status::OnlineTestFinished_NeedUpgrade:
            return ShowLoginErrorTips(Lang::GetString("del_test_over1"), Style::Confirm);  // "This test has ended..."
        case Status::OnlineTestNotStartYet:
            return ShowLoginErrorTips(Lang::GetString("del_test_not_start"), Style::Confirm);
        case Status::OnlineFirstTestNotStartYet:
            return ShowLoginErrorTips(Lang::GetString("first_ver_not_start"), Style::Confirm);
        case Status::NetError: {
            // "The server can't be reached. Please try again.", "There is no network. Please check your connection."
            const char* key = NetworkHelper::IsReachable() ? "E100085" : "E100048";
            return ShowLoginWithRetry(Lang::GetString(key), key);
        }
        // "The server can't be reached. Please try again."
        case Status::GslRecvError:
            return ShowLoginErrorTips(Lang::GetString("E100085"), Style::QuitAndFeedBack, "GslRecvError");
        case Status::GssRecvError:
            return ShowLoginErrorTips(Lang::GetString("E100085"), Style::QuitAndFeedBack, "GssRecvError");
        default: break;  // a status that this version doesn't know: the server's message explains it
    }
    const std::string tips = WordsOf(error.ErrorMessage);
    ShowLoginWithRetry(tips, tips);
}

void LoginSystem::ShowLoginErrorTips(const std::string& tips, EnumErrorAlertStyle style, const std::string& tag) {
    LoadingEvent::Trace("ShowLoginErrorTips:" + tips);
    // The alert with a retry reports itself.
    if (style != Style::Confirm) AnalyticsHelper::Instance().TriggerEventCannotLogin();
    const LoginAnswer quit{"E100089", &PlatformHelper::Quit};  // "Quit"
    const auto support = [](const std::string& about) {
        // "Contact support"
        return LoginAnswer{"E100075", [about] { GameHelpSpec::ShowConversationWithLogin(about); }, /*leaves=*/true};
    };
    switch (style) {
        case Style::Confirm: return ShowLoginWithRetry(tips, tips);  // with a retry, else he would be stuck
        case Style::Quit: return LoginAlert(tips, quit);
        case Style::FeedBack: {  // with support alone he would be stuck before the game
            const auto restart = [] {
                Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "LoginErrorTips.Retry");
            };
            return void(LoginAlert(tips, {"try_again", restart}, support("Login")));
        }
        case Style::QuitAndFeedBack: return void(LoginAlert(tips, quit, support(tag)));
    }
}

void LoginSystem::ShowLoginWithRetry(const std::string& tips, const std::string& reasonKey) {
    LoadingEvent::Trace("ShowLoginWithRetry:" + tips);
    AnalyticsHelper::Instance().TriggerEventCannotLogin();
    constexpr double secondsUntilRetry = 0.2;
    auto retry = [this, reasonKey] {
        mLoginTimer = Timer::After(secondsUntilRetry, {this, [this, reasonKey] { DelayReLogin(reasonKey); }});
        GuideProvider::StopTutorial();  // its step may need a window that a relogin closes
    };
    mRetryAlert = LoginAlert(tips, {"try_again", {this, retry}}, {"E100089", &PlatformHelper::Quit});  // "Quit"
}

void LoginSystem::ShowKicked() {
    // "You can't play here now: this account is signed in on another..."
    if (!std::exchange(mToldOfKick, true)) LoginAlert(Lang::GetString("E100083"), {"", &PlatformHelper::Quit});
}
// "You were signed out. Please start the game again."
void LoginSystem::ShowForceQuit() { ShowLoginErrorTips(Lang::GetString("E100120"), Style::Quit); }
// "The server is being maintained. Please come back later."
void LoginSystem::ShowServerMaintenance() { ShowLoginErrorTips(Lang::GetString("E100069"), Style::Quit); }
void LoginSystem::OnLowVersion() {
    // "This version is too old. Please update the game.", "Update"
    LoginAlert(Lang::GetString("138124"), {"102999", &PlatformHelper::DownLoadFromMarket, /*leaves=*/true},
               {"E100089", &PlatformHelper::Quit});  // "Quit"
}
void LoginSystem::OnInitError() {
    UIManager::CloseAllView();
    ShowLoginErrorTips(Lang::GetString("114141"), Style::FeedBack);  // "Your player data couldn't be loaded. Please..."
}

// The alert counts down, and the login is retried each minute.
void LoginSystem::ShowMaintenanceCountdown() {
    constexpr int32_t maxWaitSeconds = 60, secondsUntilRetry = 1;
    UIManager::AlertViewManager().CloseAllView();
    const int32_t left = SecondsOfRepairLeft();
    auto retry = [this] {
        mLoginTimer.Dispose();  // it may wait for this alert to close, to tell of the lost line
        mRetryTimer = Timer::After(secondsUntilRetry, {this, [this] { DelayReLogin("ServerMaintenance.RetryLogin"); }});
    };
    const std::string tips = Lang::GetString("163302");  // "The server is being maintained."
    // "It is expected to open again in"
    auto alert = UIManager::CreateCustomTimeAlert(tips, Lang::GetString("163303") + " ", left, {this, retry},
                                                  &PlatformHelper::Quit, Lang::GetString(Lang::TryAgain),
                                                  Lang::GetString("E100089"), AlertPlace{ViewLayer::Notice});  // "Quit"
    HoldLogin(*alert, tips);
    mRetryAlert = Ref<UIAlertView>(alert);
    const int32_t wait = std::min(left, maxWaitSeconds);
    const auto retryByItself = [this, reason = Format("ServerMaintenance.{0}s.AutoRetryLogin", wait)] {
        const bool isLineBack = Systems().Net()->SFS().IsConnected();
        if (!isLineBack) DelayReLogin(reason);
    };
    mRetryTimer = Timer::After(wait, {this, retryByItself});
}
