/*
 * Takes a login from the choice of server to the moment the player is let in, and starts it over
 * when needed. SelectLogin is the hub: it either requests the server list, whose arrival calls it
 * again, or sends the login. A success passes two checks, which may ask the player something, and
 * ends in LetIn; failures go to the handlers in LoginErrors.cpp. A relogin runs through Relogin,
 * BeginRelogin and DoRelogin, one after the other, and keeps its settings outside the object
 * because systems are dismissed on the way. Nothing is sent before Login or LoginForTest has moved
 * LoginStatus away from None.
 */
#include "login/LoginSystem.h"

#include "activities/framework/ActivitySystem.h"
#include "app/KelGame.h"
#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/GMTracker.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "engine/core/Slot.h"
#include "engine/device/PhoneBridge.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "login/LoginAlert.h"
#include "login/LoginController.h"
#include "login/LoginTestPanel.h"
#include "login/PreLoginChecks.h"
#include "login/PushInitData.h"
#include "login/ServerList.h"
#include "login/channels/ThirdChannelLogin.h"
#include "login/legal/JpLawSystem.h"
#include "login/legal/JpLawViews.h"
#include "login/session/DeviceInfoSystem.h"
#include "login/session/SessionSystem.h"
#include "net/NetSystem.h"
#include "net/line/NetTiming.h"
#include "player/PlayerSystem.h"
#include "progression/tutorial/story/ComicSystem.h"
#include "scene/core/SceneSystem.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindHandler.h"
#include "settings/account/GlacierImplV2.h"
#include "social/chat/ChatSystem.h"
#include "ui/core/UIManager.h"
#include "ui/loading/LoadingWindow.h"
#include "ui/loading/StopServingView.h"

namespace {

// After 2 seconds without an answer the server's status is asked for while the login goes on. The
// 20 seconds serve both the feedback button and the loading report.
constexpr double secondsUntilStatus = 2, secondsUntilFeedback = 20;

// What must outlive a LoginSystem: a relogin writes it before the switch to the login scene, and
// the static accessors below read it.
struct Lasting {
    int32_t behaviors = LoginSystem::DefaultBehaviors;
    EnumLoginJumpTarget jumpTarget = EnumLoginJumpTarget::Home;
    Callback<> jumpCallback;
    std::string reason;
    Disposable relogin;  // requested, and begins at the frame's end
    // Set when the law view is first shown, so that a later ShowPreLoading goes straight to
    // ShowLoading.
    bool showedLawView = false;
};
Slot<Lasting> lasting;

}  // namespace

int32_t& LoginSystem::LoginBehaviors() { return lasting->behaviors; }
EnumLoginJumpTarget& LoginSystem::AfterLoginJumpTarget() { return lasting->jumpTarget; }
Callback<>& LoginSystem::AfterLoginJumpCallBack() { return lasting->jumpCallback; }
std::string& LoginSystem::LoginReason() { return lasting->reason; }

void LoginSystem::ResetBehaviorsAndJumpTarget() {
    lasting->behaviors = DefaultBehaviors;
    lasting->reason.clear();
    lasting->jumpCallback = nullptr;
}

// The controllers must exist before their events can be listened to. List and status errors share
// one handler, and a server list that has come leads back into SelectLogin, which then goes on to
// the login itself.
LoginSystem::LoginSystem(KelSystemManager& manager) : KelBaseSystem(manager) {
    mLoginController = AddController<LoginController>(this);
    mGetServerListController = AddController<GetServerListController>(this);
    mGetServerStatusController = AddController<GetServerStatusController>(this);
    mPushInitDataHandler = AddController<PushInitDataHandler>(this);
    mPreLoginChecker = AddController<PreLoginCheckerController>(this);
    mLoginController->OnLoginError.AddListener({this, &LoginSystem::OnLoginError});
    mLoginController->OnLoginSucess.AddListener({this, &LoginSystem::OnLoginSucess});
    mGetServerListController->OnError.AddListener({this, &LoginSystem::OnGetServerStatusError});
    mGetServerListController->OnGetServerInfo.AddListener({this, &LoginSystem::SelectLogin});
    mGetServerStatusController->OnError.AddListener({this, &LoginSystem::OnGetServerStatusError});
    ReloadUserDefault();
}

bool LoginSystem::OnInitialize(const SFSObject*) {
    // A second call must not add the OnLogined listener again, or OnLineLoggedIn would run twice
    // for one login.
    if (IsInitialized()) return true;
    mPushInitDataHandler->Initialize();
    Systems().Net()->SFS().OnLogined.AddListener({this, &LoginSystem::OnLineLoggedIn});
    return true;
}

void LoginSystem::OnUnloaded() {
    // The connection would otherwise go on calling a handler of an unloaded system. The net system
    // may already be gone, hence the check.
    if (Ptr<NetSystem> net = Systems().Net()) net->SFS().OnLogined.RemoveListenersOf(this);
    for (Disposable* each : {&mLoginTimer, &mFeedbackTimer, &mReportTimer, &mRetryTimer}) each->Dispose();
    CloseLoadingWindow();
}

// ---- the steps of a login ----

void LoginSystem::Login() {
    // SelectLogin returns at once while the status is None, so this has to come first.
    LoginStatus = EnumLoginStatus::Begin;
    SelectLogin();
}

void LoginSystem::SelectLogin() {
    // Each new attempt takes back the earlier success; only LetIn sets it again.
    LoginSucessReady = false;
    if (LoginStatus == EnumLoginStatus::None) return;  // nobody has asked for one
    // An automatic retry still waiting, as after a maintenance alert, would start another login on
    // top of this one.
    mRetryTimer.Dispose();
    // RenewServerList resets ServerInfo before it calls here, so that a list is requested instead
    // of trying the old server again.
    if (Session.ServerInfo->NeedRenewServerList()) {
        LoadingEvent::Trace("SelectLogin.ReqGsl");
        LoginStatus = EnumLoginStatus::RequestGsl;
        if (PublishHelper::IsKEL_ThirdChannel_Android_CN()) {  // the store's account may be another one now
            PublishHelper::RevertKEL_ThirdChannel_CN_2Global();
            Session.ServerInfo->Reset();
        }
        NetTiming::Start(EnumNetTimingType::GetServerList);
        mGetServerListController->RequestGetServerList();
    } else {
        LoadingEvent::Trace("SelectLogin.Login");
        NetTiming::Clear(EnumNetTimingType::GetServerList);
        // LoginController::OnLoggedIn ends this measurement.
        NetTiming::Start(EnumNetTimingType::Login);
        LoginStatus = EnumLoginStatus::SendedLogin;
        // Started before DoLogin, so that an answer arriving within that call already finds a
        // timer to dispose.
        mLoginTimer = Timer::After(secondsUntilStatus, {this, &LoginSystem::OnLoginTimeOut});
        mLoginController->DoLogin();
    }
    StartSlowLoginTimers();
}

void LoginSystem::Logout() { mLoginController->DoLogout(); }

// The login goes on. The server's status may tell why it takes so long.
void LoginSystem::OnLoginTimeOut() {
    LoadingEvent::Trace("LoginSystem.OnLoginTimeOut");
    // OnGetServerStatusError ignores NORMAL, and ignores everything once the connection is up.
    // Other results end the wait with an alert or a new server list.
    mGetServerStatusController->RequestGetServerStatus();
}

// Both branches of SelectLogin end here, so a slow server list is covered as well as a slow login.
void LoginSystem::StartSlowLoginTimers() {
    const auto onTimeout = [this] {
        if (mLoadingWindow) mLoadingWindow->ShowFeedback();
    };
    mFeedbackTimer = Timer::After(secondsUntilFeedback, {this, onTimeout});
    // Only ClearWhenLeave ends this one: after the login, loading may still hang.
    mReportTimer = Timer::After(secondsUntilFeedback, &GMTrackerUtils::TrackLoadingLog);
}

// ---- the server's answer to the login ----

void LoginSystem::OnLoginSucess() {
    LoadingEvent::Trace("LoginSystem.OnLoginSucess");
    for (Disposable* each : {&mLoginTimer, &mFeedbackTimer, &mRetryTimer}) each->Dispose();
    // RenewServerList gives up after three renewals in a row; a success starts that count from
    // zero.
    mServerListRenewals = 0;
    // Has to precede the two checks below, whose questions are alerts too and would be closed with
    // the old ones.
    UIManager::AlertViewManager().CloseAllView();  // alerts about earlier failures
    // Begins before any question is asked, since the first data may come while the player is still
    // reading it.
    mPushInitDataHandler->StartMonitorPushInit();
    const LoginSession& session = Systems().Session()->LoginSessioner();
    // When the migration check has asked something, the update check is skipped. Where an answer
    // allows playing on, it calls LetIn itself.
    if (PassesMigration(session) && PassesAppUpdate(session)) LetIn();
}

// True means nothing was asked. False means an alert is open and the login rests until it is
// answered: while migrating he may install or play on, once migrated he may install or quit, and
// with HadMigrated he can only quit.
bool LoginSystem::PassesMigration(const LoginSession& session) {
    const std::string url = session.DownloadUrl;
    // The callback holds its own copy of the address, because the press comes later. As the answer
    // leaves the game, LoginAlert asks again afterwards, so he finds the question on his return.
    LoginAnswer install{"install_new_app", [url] { PlatformHelper::OpenURL(url); }, /*leaves=*/true};
    LoginAnswer quit{"E100089", &PlatformHelper::Quit};  // "Quit"
    switch (session.MigrateStatus) {
        case MigrateStatusCode::Migrating:
            LoginAlert(Lang::GetString("NEED_NEWAPP_JAPAN"), install,
                       {"continue_game_text", {this, &LoginSystem::LetIn}});
            return false;
        case MigrateStatusCode::Migrated:
            LoginAlert(Lang::GetString("LOCK_ACCOUNT_JAPAN", session.MigrateCode), install, quit);
            return false;
        case MigrateStatusCode::HadMigrated: LoginAlert(Lang::GetString("ACCOUNT_MIGRATED_JAPAN"), quit); return false;
        default: return true;
    }
}

// Returns like PassesMigration: false once a question is open.
bool LoginSystem::PassesAppUpdate(const LoginSession& session) {
    if (session.AppUpdateCode == EnumAppUpdateCode::DONT_UPGRADE) return true;
    bool isForced = session.AppUpdateCode == EnumAppUpdateCode::FORCE_VERSION;
    const std::string store = PublishHelper::ChannelName();
    // The store's name decides the text and also fills its %1$s; without a name the _cn text is
    // taken.
    std::string tips =
        Lang::GetString(store.empty() ? "login_error_client_ver_must_cn" : "login_error_client_ver_must");
    tips = Replaced(tips, "%1$s", store);

    const std::string url = session.DownloadUrl;
    LoginAnswer secondAnswer{"E100089", &PlatformHelper::Quit};  // "Quit"
    // A forced update leaves Quit as the second answer, an optional one lets him play on.
    if (!isForced) secondAnswer = {"continue_game_text", {this, &LoginSystem::LetIn}};
    // Without an address there is nothing to open, so the update button is left out: a forced
    // update then shows Quit alone, an optional one only the button to play on.
    if (url.empty())
        LoginAlert(tips, secondAnswer);
    else
        LoginAlert(tips, {"102999", [url] { PlatformHelper::OpenURL(url); }, /*leaves=*/true},  // "Update"
                   secondAnswer);
    return false;
}

void LoginSystem::LetIn() {
    // "Play on" in one of the questions above doesn't open a server that has been stopped.
    const LoginSession& session = Systems().Session()->LoginSessioner();
    // A stopped server ends the login here: LoginSucessReady stays false and AfterLogin isn't
    // raised.
    if (session.ServerStop) return ShowServerStop(session);
    LoginSucessReady = true;
    // While he answered such a question, the first data may have come: then the status is further on.
    if (LoginStatus < EnumLoginStatus::LoginSucess) LoginStatus = EnumLoginStatus::LoginSucess;
    // Comes after the flag and the status, so that listeners see the login as finished.
    AfterLogin.InvokeGuarded("after the login");
    ThirdChannelLoginHelper::OnLetIn();
}

void LoginSystem::ShowServerStop(const LoginSession& session) {
    const std::string msg = session.ServerStopMsg.empty()
                                ? Lang::GetString("163302")  // "The server is being maintained."
                                : session.ServerStopMsg;
    auto alert = UIManager::CreateCustomAlert<StopServingView>(ViewLayer::Notice);
    // Stops the loading progress and keeps a click beside the alert or Esc from closing it.
    HoldLogin(*alert, msg);
    alert->Content->SetView(msg, session.ServerStopEndTime);
    alert->Content->OnRelogin = [] {
        Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "KelGame.ServerStop");
    };
}

// ---- relogin ----

void LoginSystem::Relogin(int32_t behaviors, EnumLoginJumpTarget jumpTarget, const std::string& reason) {
    // Only prepares the relogin; the dismissal follows at the frame's end. Quick crossing keeps
    // most systems and is possible only from a settled scene other than the login.
    CriticalEvent::Trace(CriticalEventType::SFSClient,
                         Format("Relogin to {0}({1}):{2}", static_cast<int32_t>(jumpTarget), behaviors, reason));
    const SceneObjectContext& scenes = Scenes();
    if (scenes.CurrentSceneType() == SceneType::Login || scenes.LayerManager.InSwitching())
        behaviors &= ~QuickCrossingServer;  // there is no scene yet that could be kept
    // Read after the mask above: in the login scene, ShowLoadingView | QuickCrossingServer has
    // become ShowLoadingView alone, and the full way is taken.
    const bool isQuick = behaviors & QuickCrossingServer;
    UIManager::ResetWhenLogin(isQuick);
    lasting->reason = reason;
    if (!LocalizationService::Instance().IsLoaded()) behaviors |= LoadLanguage;
    KelSystemManager& systems = Systems();
    systems.PauseAll(true);
    systems.IsMinUpadte_CriticalData = isQuick;
    if (!isQuick) systems.AboutToDismissNonPermanentSystems();
    // Put off because the caller may belong to what gets dismissed: DelayReLogin, for one, runs in
    // a LoginSystem. The callback therefore captures values and no object.
    lasting->relogin = Timer::AfterFrames(0, [=] { BeginRelogin(behaviors, jumpTarget, reason); });
}

// If a change of scene has begun since the request, a quick relogin goes back to Relogin, which
// drops QuickCrossingServer while the switch runs. The next pass then takes the full way and isn't
// held up by the switch.
void LoginSystem::BeginRelogin(int32_t behaviors, EnumLoginJumpTarget jumpTarget, const std::string& reason) {
    const auto goOn = [=] { DoRelogin(behaviors, jumpTarget); };
    const bool isQuick = behaviors & QuickCrossingServer;
    if (!isQuick) {
        UIManager::CloseAllView();  // also what has opened since it was asked for
        // DoRelogin is handed over as a callback, to follow the dismissal and not run beside it.
        return Systems().DismissNonPermanentSystems(/*thenRecreate=*/true, goOn);
    }
    // A change of scene that began in the meantime would take the place of the one to the login.
    if (Scenes().LayerManager.InSwitching()) return Relogin(behaviors, jumpTarget, reason);
    // Stands after the check for a running switch, so a relogin that is sent back there doesn't
    // hang up here.
    Systems().Net()->SFS().disconnect("CrossingServer");
    // The other kingdom has events and chats of its own; the systems that stay only take its data.
    Systems().QuickDismissNonPermanentSomeSystems(goOn,
                                                  {typeid(LoginSystem), typeid(ActivitySystem), typeid(ChatSystem)});
}

void LoginSystem::DoRelogin(int32_t behaviors, EnumLoginJumpTarget jumpTarget) {
    LoadingEvent::Trace("DoRelogin");
    // Stored before the switch, so that the settings are in place for whatever the login scene
    // reads through the accessors.
    lasting->behaviors = behaviors;
    lasting->jumpTarget = jumpTarget;
    Systems().Scene()->TrySwitchScene(SceneType::Login);
}

// In the login scene a retry only needs another SelectLogin; from elsewhere it takes a full
// relogin.
void LoginSystem::DelayReLogin(const std::string& reasonKey) {
    LoadingEvent::Trace("DoDelayReLogin:" + reasonKey);
    // Either timer may still be waiting, and would start a second attempt after this one.
    mLoginTimer.Dispose();
    mRetryTimer.Dispose();
    SceneType scene = Scenes().CurrentSceneType();
    if (scene == SceneType::Login) {
        SFSClientAgent& sfs = Systems().Net()->SFS();  // after an unanswered login it accepts no new one
        if (sfs.NetworkClient().LoginState() == UserLoginState::LoginPending) sfs.disconnect(reasonKey);
        return SelectLogin();
    }
    // He returns to where he was: from BigMap to the world map, from other scenes to Home.
    Relogin(ShowLoadingView | WithoutTestUi,
            scene == SceneType::BigMap ? EnumLoginJumpTarget::WorldMap : EnumLoginJumpTarget::Home, reasonKey);
}

// ---- loading window ----

void LoginSystem::ShowPreLoading() {
    Ptr<JpLawSystem> law = Systems().JpLaw();
    // The order matters: the flag is set only if the view is really needed, so a pass without need
    // doesn't use up its one showing.
    if (law == nullptr || !law->NeedShowJpLawView() || std::exchange(lasting->showedLawView, true))
        return ShowLoading();
    mLawView = UIManager::CreateView<JpLawView>(ViewLayer::Cover, /*isFullScreen=*/true);
    DBConfigLoader::PreLoadInSplashInNextFrame();
}

void LoginSystem::ShowLoading() {
    // The member is emptied before Close, so a call that comes back here during closing finds no
    // view to close again.
    if (Ref<JpLawView> notice = std::exchange(mLawView, nullptr)) notice->Close();
    // Holds back SelectLogin, even for a server list that arrives late, until a login is asked for
    // again.
    LoginStatus = EnumLoginStatus::None;
    if (!mLoadingWindow) mLoadingWindow = UIManager::CreateView<LoadingWindow>(ViewLayer::Cover);
    if (!mLoadingWindow) return;
    mLoadingWindow->DestroyAllItem();  // the panel for tests
    mLoadingWindow->SetVersion(Systems().DeviceInfo()->AppVersion);
}

void LoginSystem::LoginForTest(bool showLogin) {
    LoginStatus = EnumLoginStatus::Begin;
    // Without a window the panel has no place to stand, so the login starts directly.
    if (!showLogin || !mLoadingWindow) return SelectLogin();
    mLoadingWindow->DestroyAllItem();
    mLoadingWindow->AddSubitemToNode<LoginTestPanel>();
}

// May be called repeatedly, as by ClearWhenLeave and then OnUnloaded: the second call finds no
// window.
void LoginSystem::CloseLoadingWindow() {
    if (Ref<LoadingWindow> window = std::exchange(mLoadingWindow, nullptr)) window->Close();
}

void LoginSystem::SetSDKLoginBtnStatus(bool enable) {
    if (mLoadingWindow && PublishHelper::IsKEL_Android_YYB_CN())
        mLoadingWindow->DisableQQAndWXBtn(enable);  // true enables them
}
void LoginSystem::ShowThirdChannelLoginUI(Callback<> startGame) {
    if (mLoadingWindow) mLoadingWindow->ShowThirdChannelLoginUI(startGame);
}
void LoginSystem::ShowYYBSDKLoginUI(Callback<> onQQ, Callback<> onWX) {
    if (mLoadingWindow) mLoadingWindow->ShowYYBSDKLoginUI(onQQ, onWX);
}

// The three callbacks capture nothing and look up their systems when pressed, so they don't depend
// on this object.
void LoginSystem::ShowSDKLoginUI() {
    const auto onWeChat = [] {
        if (PhoneBridge::Call("com.petrel.sdk.WechatSdkLoader", "IsWXAppInstalled").ToBool())
            Systems().Setting()->AccountBindHandler.LoginPlatform(EnumBindPlatform::WeiXin,
                                                                  EnumAccountOperationType::BindAccount);
        else
            UIManager::CreateToast("请先安装微信客户端");  // install WeChat first
    };
    const auto onGuest = [] { Systems().Player()->First_Login_Weixin = false; };
    const auto onPublisher = [] { Systems().Setting()->Glacier->ShowAccountView(EnumGAOpenOperation::LoginAccount); };
    if (mLoadingWindow) mLoadingWindow->ShowSDKLoginUI(onWeChat, onGuest, onPublisher);
}

void LoginSystem::ClearWhenLeave() {
    mReportTimer.Dispose();
    // Fills the progress before the window closes.
    LoadingWindow::PresentedProgress().SetValue(1);
    CloseLoadingWindow();
    mPushInitDataHandler->DelayHanldePushInitExt();
    if (Ptr<ComicSystem> comic = Systems().Comic()) comic->ClearComic();
}
