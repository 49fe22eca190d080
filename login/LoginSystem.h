#pragma once
// Brings the player into the game: finds his server, connects, logs in, and hands the server's data to every system. A
// relogin takes all that down and begins anew:
//
//   LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "why");

#include "app/KelSystemManager.h"
#include "engine/core/SafeAction.h"
#include "login/GameServerInfo.h"
#include "login/LoginError.h"

class GetServerListController;
class GetServerStatusController;
class JpLawView;
class LoadingWindow;
class LoginController;
class PreLoginCheckerController;
class PushInitDataHandler;
class UIAlertView;
struct LoginSession;

// Nothing reads LoadControlStyles, ShowLawView and RetrieveAccount: a relogin with only these shows no loading window.
enum EnumLoginBehavior : int32_t {
    LoadControlStyles = 1,
    LoadLanguage = 2,
    ReloadServerConfig = 8,
    ShowLoadingView = 16,
    WithoutTestUi = 32,
    ShowLawView = 64,
    RetrieveAccount = 128,
    QuickCrossingServer = 256  // most systems stay
};

// Nobody asks for the comic today. RTSEditor and TdScence lead where Home does.
enum class EnumLoginJumpTarget { Home = 0, WorldMap = 1, Comic = 2, RTSEditor = 3, TdScence = 4 };

enum class EnumLoginStatus {
    None = 0,
    Begin = 1,
    RequestGsl = 2,
    SendedLogin = 3,
    LoginSucess = 4,
    PushInit = 5,
    PushInitExt = 6,
    End = 7
};

enum class EnumErrorAlertStyle { Confirm = 0, Quit = 1, FeedBack = 2, QuitAndFeedBack = 3 };

struct SessionData {
    Ref<GameServerInfo> ServerInfo = Make<GameServerInfo>();  // the selected server
};

class LoginSystem : public KelBaseSystem {
public:
    explicit LoginSystem(KelSystemManager& manager);

    // ---- what outlives a relogin ----
    static constexpr int32_t DefaultBehaviors = ShowLawView | ShowLoadingView | LoadLanguage | LoadControlStyles;
    static int32_t& LoginBehaviors();
    static EnumLoginJumpTarget& AfterLoginJumpTarget();
    static Callback<>& AfterLoginJumpCallBack();
    static std::string& LoginReason();          // sent with the next login
    static void ResetBehaviorsAndJumpTarget();  // despite its name the target stays: each relogin sets its own
    static void Relogin(int32_t behaviors, EnumLoginJumpTarget jumpTarget, const std::string& reason);
    void DelayReLogin(const std::string& reasonKey);  // from a login that failed

    // ---- this login ----
    SessionData Session;
    SafeAction<> AfterLogin;  // once, when it has succeeded
    EnumLoginStatus LoginStatus{};
    bool LoginPassed() const { return LoginStatus > EnumLoginStatus::SendedLogin; }
    bool LoginSucessReady = false;  // he is let in: no question about an update is open

    void Login();        // begins
    void SelectLogin();  // its next step: the server list, or the login itself
    void Logout();
    void ReloadUserDefault() { Session.ServerInfo->LoadFromUserDefault(); }
    PreLoginCheckerController& PreLoginChecker() { return *mPreLoginChecker; }

    // ---- loading window ----
    void ShowPreLoading();  // after the notice that the law wants first in some places
    bool IsShowingLawView() const { return bool(mLawView); }
    void ShowLoading();
    void CloseLoadingWindow();
    bool NeedReportProgress() const { return mLoadingWindow != nullptr; }
    void LoginForTest(bool showLogin);  // a developer first chooses the server and the account
    void ClearWhenLeave();              // the login's scene is left
    // The loading window's buttons for store accounts.
    void SetSDKLoginBtnStatus(bool enable);
    void ShowThirdChannelLoginUI(Callback<> startGame);
    void ShowYYBSDKLoginUI(Callback<> onQQ, Callback<> onWX);
    void ShowSDKLoginUI();
    bool SDKLoginFinished = true;  // despite its name, false once an account was bound there

    // ---- what goes wrong ----
    void OnLoginError(const KELLoginError& error);
    void OnGetServerStatusError(const ServerStatusError& error);
    void ShowLoginErrorTips(const std::string& tips, EnumErrorAlertStyle style, const std::string& helpShiftTag = "");
    void ShowLoginWithRetry(const std::string& tips, const std::string& reasonKey);
    void ShowForceQuit();          // nobody calls it yet
    void ShowKicked();             // the account plays elsewhere; told once
    void ShowServerMaintenance();  // it was stopped while the player was in the game
    void OnLowVersion();
    void OnInitError();

    void OnAllSystemsLoaded() override { Initialize(nullptr); }
    bool OnInitialize(const SFSObject* data) override;
    void OnUnloaded() override;

private:
    static void BeginRelogin(int32_t behaviors, EnumLoginJumpTarget jumpTarget, const std::string& reason);
    static void DoRelogin(int32_t behaviors, EnumLoginJumpTarget jumpTarget);

    void OnLoginTimeOut();
    void StartSlowLoginTimers();
    void OnLoginSucess();
    // If he is to move to another app or to update this one, these tell him, and return whether the login goes on.
    bool PassesMigration(const LoginSession& session);
    bool PassesAppUpdate(const LoginSession& session);
    void ShowServerStop(const LoginSession& session);
    void LetIn();
    void RenewServerList(const std::string& errorCode);  // the server doesn't know this account
    void ResetServer(const char* disconnectReason);
    void HandleNetWorkError();
    void TellOfLostLine();
    void ShowMaintenanceCountdown();
    void OnLineLoggedIn();

    Ref<LoginController> mLoginController;
    Ref<GetServerListController> mGetServerListController;
    Ref<GetServerStatusController> mGetServerStatusController;
    Ref<PushInitDataHandler> mPushInitDataHandler;
    Ref<PreLoginCheckerController> mPreLoginChecker;
    Ref<LoadingWindow> mLoadingWindow;
    Ref<JpLawView> mLawView;
    Disposable mLoginTimer, mFeedbackTimer, mReportTimer, mRetryTimer;
    Weak<UIAlertView> mRetryAlert;  // offers another try
    bool mHadLoginError = false, mToldOfKick = false;
    int32_t mServerListRenewals = 0;  // since the last login that succeeded
};
