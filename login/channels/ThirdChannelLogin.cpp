/*
 * Signs the player in with his store account and keeps the outcome where the game's login can read
 * it. BeginLogin calls the store's code on the phone; the reply comes back later as JSON through
 * OnCallThirdChannelSDKBlock, which writes the shared state and then hands the reply to the
 * channel's login object. That object fills in the account, retries a failed start or begins the
 * game's login anew. A failed login leads to buttons from which the player starts the store again.
 * The channel id must be set before ChannelLogin is first called, since the object made then is
 * kept.
 */
#include "login/channels/ThirdChannelLogin.h"

#include "app/KelGame.h"
#include "app/localization/Lang.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/device/PhoneBridge.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "login/LoginSystem.h"
#include "login/channels/QH360SDKHelper.h"
#include "login/session/DeviceInfoSystem.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

using namespace PublishChannelConstant;

namespace {

// Shared by the login objects and the helper functions. When an answer arrives, status and
// donotCheckAuth are written before the login object hears of it, so what the object sets there
// itself stands.
struct State {
    Ref<IThirdChannelLogin> login;
    ChannelLoginInfo info;
    ChannelLoginStatus status = ChannelLoginStatus::InitError;  // until the store answers
    // Starts as true on the global Huawei build. An answer that reaches the login object sets it
    // to false, and OnLetIn sets it to true.
    bool donotCheckAuth = PublishHelper::IsKEL_Android_HUAWEI_GLOBAEL();
    bool showsButtons = false;
};
Slot<State> state;

constexpr int32_t maxRetries = 5;  // of starting the store's code

// The new account may play on another server.
void ReloginOnAnyServer(const char* reason) {
    Systems().Login()->Session.ServerInfo->Reset();
    LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, reason);
}

// Goes before a call that opens the store's screens: the game comes back from them with a resume,
// and that one must not reload it in the middle of the login.
void LeaveForStore() { KelGame::IgnoreNextResumeWithReload("ChannelLogin"); }

// ---- the stores' code on the phone ----

// Which time a store is told as that of the role's creation: none, the caller's, or that of the player's registration.
enum class Created { Untold, ByCaller, Registered };

// StoreLogin::Call skips a null method, so a store without a report or a logout needs no class of
// its own for that.
struct StoreCalls {
    const char* channel;
    const char* javaClass;
    const char *init, *login, *report, *logout;  // none: nothing is called
    Created created = Created::Untold;
};
// StoreLogin keeps a reference to its row, so the table has to outlive the login objects; as a
// constant of the namespace it does.
constexpr StoreCalls stores[] = {
    // On the phone, the Chinese build has the same class as the global one.
    {PUBLISH_KEL_HUAWEI, "com.petrel.sdk.GlobalHuaWeiSdkLoader", "InitHuaWeiSDK", "HuaWeiLoginIn", nullptr, nullptr},
    {PUBLISH_KEL_VIVO, "com.petrel.sdk.VivoSdkLoader", "InitVivoSDK", "LoginVivoAccount", "DoSaveVivoPlayerInfo",
     "DoVivoExitGame"},
    {PUBLISH_KEL_OPPO, "com.petrel.sdk.OppoSdkLoader", "InitOppoSDK", "LoginOppoAccount", "DoSaveOppoPlayerInfo",
     "DoOppoExitGame"},
    {PUBLISH_KEL_UC, "com.petrel.sdk.UCSdkLoader", "InitUCSDK", "LoginUCAccount", "DoSaveUCPlayerInfo", "DoUCExitGame",
     Created::ByCaller},
    {PUBLISH_KEL_TENCENT, "com.petrel.sdk.YYBSdkLoader", "InitYYBSDK", "LoginYYBAccount", "DoSaveYYBPlayerInfo",
     "DoYYBExitGame", Created::Registered},
    {PUBLISH_KEL_BAIDU, "com.petrel.sdk.BaiDuSdkLoader", "InitBaiDuSDK", "BaiDuLoginIn", nullptr, "DoBaiduExitGame"},
    {PUBLISH_KEL_XiaoMi, "com.petrel.sdk.XiaoMiSdkLoader", "InitXiaoMiSDK", "XiaoMiLoginIn", "DoSaveXiaoMiPlayerInfo",
     "DoXiaoMiExitGame"},
    {PUBLISH_KEL_TT, "com.petrel.sdk.TTLoader", "InitTTSDK", "TTLoginIn", "DoSaveTTPlayerInfo", "DoTTExitGame"},
    {PUBLISH_KEL_GLOBAL_HUAWEI, "com.petrel.sdk.GlobalHuaWeiSdkLoader", "InitHuaWeiSDK", "HuaWeiLoginIn", nullptr,
     nullptr},
    {PUBLISH_KEL_BiLiBiLi, "com.petrel.sdk.BiLiSdkLoader", "InitBiLiSDK", "LoginBiLiAccount", "DoSaveBiLiPlayerInfo",
     "DoBiLiExitGame", Created::ByCaller},
};

// Level and server go as JSON numbers, for example "roleLevel":9. The time of creation is missing
// here because the stores differ in it; DoChannelSDKReportPlayerInfo adds it.
JsonValue PlayerReport(const PlayerModel& player) {
    return JsonValue()
        .Set("roleId", player.Uid)
        .Set("roleName", player.Name.Value())
        .Set("roleLevel", player.Level.Value())
        .Set("serverId", player.ServerId)
        .Set("serverName", Lang::GetString(Lang::Kingdom, Format("TRX-S{0}", player.ServerId)));
}

class StoreLogin : public IThirdChannelLogin {
public:
    explicit StoreLogin(const StoreCalls& calls) : mCalls(calls) {}

    void DoChannelSDKInit() override { Call(mCalls.init); }
    void DoChannelSDKLogin() override { Call(mCalls.login); }
    void DoChannelSDKLogout() override { Call(mCalls.logout); }

    // The phone gets the report as a single argument, a JSON text. A store without a report method
    // returns before the player's data is read, and so does a call made while there is no
    // PlayerSystem.
    void DoChannelSDKReportPlayerInfo(const std::vector<std::string>& values) override {
        Ptr<PlayerSystem> player = Systems().Player();
        if (!mCalls.report || player == nullptr) return;
        JsonValue report = PlayerReport(player->PlayerInfo);
        // UC and BiLiBiLi are told "1000" for the values {"1000"}, and "-1" for an empty list.
        if (mCalls.created == Created::ByCaller) report.Set("roleCTime", values.empty() ? "-1" : values[0]);
        if (mCalls.created == Created::Registered) report.Set("roleCTime", std::to_string(User().RegisterTimeInSec));
        Call(mCalls.report, {report.Text()});
    }

    // Waits a second longer before each retry; after the last one the player decides.
    void OnChannelSDKInitError() override {
        // Errors one to five start the store's code again after 1, 2, 3, 4 and 5 seconds. The
        // sixth replaces the InitError just stored with LoginFailed, on which
        // CheckChannelLoginStatus shows the buttons, and the count begins again at 0.
        ++mFailedInits;
        if (mFailedInits > maxRetries) {
            mFailedInits = 0;
            state->status = ChannelLoginStatus::LoginFailed;
        } else {
            mRetry = Timer::After(mFailedInits, {this, &StoreLogin::DoChannelSDKInit});
        }
    }
    // Nothing is left to do: the status is LoginFailed by now, and CheckChannelLoginStatus acts on
    // that.
    void OnChannelSDKLoginFailed() override {}
    void OnChannelSDKLoginSuccessed(const JsonValue& answer) override { state->info.SetChannelLoginInfo(answer); }

protected:
    JsonValue Call(const char* method, const BridgeArguments& arguments = {}) const {
        return method ? PhoneBridge::Call(mCalls.javaClass, method, arguments) : JsonValue();
    }

private:
    const StoreCalls& mCalls;
    Disposable mRetry;
    int32_t mFailedInits = 0;
};

class BaiduChannelLogin : public StoreLogin {
public:
    using StoreLogin::StoreLogin;
    void OnChannelSDKLoginSuccessed(const JsonValue& answer) override {
        StoreLogin::OnChannelSDKLoginSuccessed(answer);
        // The account is stored before the relogin, so that the new login finds it. Without this
        // flag the login under way simply goes on.
        if (answer["reLoadingGame"].ToBool()) ReloginOnAnyServer("KelGame.OnBaiduAccountChanged");
    }
};

class GlobalHuaWeiChannelLogin : public StoreLogin {
public:
    using StoreLogin::StoreLogin;
    void DoChannelSDKLogin() override {
        // Emptied before the store is asked, so a login that the player breaks off leaves no
        // former account behind.
        state->info = {};
        StoreLogin::DoChannelSDKLogin();
    }
    // The table has no logout method for this store, so signing out means forgetting the account
    // here.
    void DoChannelSDKLogout() override { state->info = {}; }
    void OnChannelSDKLoginFailed() override {
        state->info = {};
        ToastOf("TC0004");  // "That failed. Please try again."
    }
    void OnChannelSDKLoginSuccessed(const JsonValue& answer) override {
        StoreLogin::OnChannelSDKLoginSuccessed(answer);
        // Each success starts the game's login anew with the account already in place, whereas
        // Baidu does so when the answer asks for it.
        ReloginOnAnyServer("KelGame.OnGlobalHuaWeiSwitchAccount");
    }
};

class XiaoMiChannelLogin : public StoreLogin {
public:
    using StoreLogin::StoreLogin;
    void DoAcceptUserRule() { Call("DoAcceptUserRule"); }
};

class YYBChannelLogin : public StoreLogin {
public:
    using StoreLogin::StoreLogin;

    // The platform is kept, so a later DoChannelSDKLogin signs in with the same kind of account.
    // WX, for example, reaches the phone as LoginYYBAccount with "2".
    void DoChannelSDKLoginWithParmas(EPlatform plat) {
        mPlatform = plat;
        DoChannelSDKLogin();
    }
    void DoChannelSDKLogin() override {
        if (mPlatform != EPlatform::None) Call("LoginYYBAccount", {std::to_string(static_cast<int32_t>(mPlatform))});
    }
    // Where an account is known already, the store signs it in by itself.
    void SetYYBAutoLoginCallBack() {
        // The phone isn't asked when the check can be skipped. If it knows an account, the status
        // stays as it is and the result comes as a usual answer; if not, LoginFailed brings up the
        // two buttons.
        if (!state->donotCheckAuth && !Call("GetAutoLoginPlatformInfo").ToBool())
            state->status = ChannelLoginStatus::LoginFailed;
    }
    void OnChannelSDKLoginFailed() override {
        // True after he has signed out. A login that merely failed is offered again by CheckChannelLoginStatus.
        if (!Call("GetVisitorLogout").ToBool()) return;
        Systems().Login()->SetSDKLoginBtnStatus(true);
        ThirdChannelLoginHelper::ChannelReLogin();
    }
    void OnChannelSDKLoginSuccessed(const JsonValue& answer) override {
        Systems().Login()->SetSDKLoginBtnStatus(false);
        if (!state->donotCheckAuth) UIManager::CreateToast("登录成功");  // signed in
        StoreLogin::OnChannelSDKLoginSuccessed(answer);
    }

private:
    EPlatform mPlatform = EPlatform::None;
};

// The launcher on a desktop has signed the player in already.
class QH360ChannelLogin : public IThirdChannelLogin {
public:
    // There is no answer to wait for: the status is settled when this returns. Uid 123 on the
    // channel kel_win_qh360 gives the device id 123_kel_win_qh360. Without a uid the login counts
    // as failed and the device id stays.
    void DoChannelSDKLogin() override {
        const std::string uid = QH360SDKHelper::GetQHCommandModel().Uid;
        state->status = uid.empty() ? ChannelLoginStatus::LoginFailed : ChannelLoginStatus::LoginSuccessed;
        if (!uid.empty()) Systems().DeviceInfo()->SetDeviceId(uid + "_" + PublishHelper::ChannelId());
    }
    void DoChannelSDKInit() override {}
    void DoChannelSDKReportPlayerInfo(const std::vector<std::string>&) override {}
    void DoChannelSDKLogout() override {}
    void OnChannelSDKInitError() override {}
    void OnChannelSDKLoginFailed() override {}
    void OnChannelSDKLoginSuccessed(const JsonValue&) override {}
};

// Windows comes first because it has no row in the table. For the rest the row follows from the
// channel id and the class from the questions about the build; stores without special behaviour
// share plain StoreLogin. A channel with no row gets null.
Ref<IThirdChannelLogin> MakeChannelLogin(const std::string& channel) {
    if (channel == PUBLISH_KEL_WINDOWS_QH360) return Make<QH360ChannelLogin>();
    const auto store = std::ranges::find_if(stores, [&](const StoreCalls& each) { return channel == each.channel; });
    if (store == std::end(stores)) return nullptr;
    if (PublishHelper::IsKEL_Android_BaiDu_CN()) return Make<BaiduChannelLogin>(*store);
    if (PublishHelper::IsKEL_Android_HUAWEI_GLOBAEL()) return Make<GlobalHuaWeiChannelLogin>(*store);
    if (PublishHelper::IsKEL_Android_XiaoMi_CN()) return Make<XiaoMiChannelLogin>(*store);
    if (PublishHelper::IsKEL_Android_YYB_CN()) return Make<YYBChannelLogin>(*store);
    return Make<StoreLogin>(*store);
}

// The id under which the store knows the device.
void TakeDeviceId(const std::string& id) {
    // An answer without an id leaves the present one in force.
    if (id.empty()) return;
    DeviceInfoSystem& device = *Systems().DeviceInfo();
    device.SetDeviceId(id);
    device.DeviceIdChangeLog += "set9:" + id + ";";
    // This entry holds the id as read back from the system, so it must come after SetDeviceId.
    DeviceInfoSystem::AddDeviceIdChangeLogInUserDefault("set102:" + device.DeviceID() + ";");
}

}  // namespace

// The level goes from the number 9 to the text "9", and a signature that arrives as a\/b becomes
// a/b. channel, adId and platformInfo are written just for the stores asked about below and
// otherwise keep their values.
void ChannelLoginInfo::SetChannelLoginInfo(const JsonValue& answer) {
    playerId = answer["playerId"].ToText();
    playerLevel = std::to_string(answer["playerLevel"].ToInt());
    // Its slashes may be escaped once more than JSON wants.
    playerSSign = Replaced(answer["gameAuthSign"].ToText(), "\\/", "/");
    ts = answer["ts"].ToText();
    const bool isOppo = PublishHelper::IsKEL_Android_OPPO_CN();
    if (isOppo || PublishHelper::IsKEL_Android_VIVO_CN()) {
        channel = answer["channel"].ToInt();
        adId = answer["adId"].ToText();
        // With channel 3 a fixed name takes the place of the adId from the answer, so on the Vivo
        // build "android_cn_vivo" is sent whatever the store said.
        if (channel == ChannelWithAdId) adId = isOppo ? "android_cn_oppo" : "android_cn_vivo";
    }
    if (PublishHelper::IsKEL_Android_YYB_CN()) platformInfo = answer["platformInfo"];
}

namespace ThirdChannelLoginHelper {

::ChannelLoginInfo& GetChannelLoginInfo() { return state->info; }
ChannelLoginStatus CurChannelLoginStatus() { return state->status; }
bool DonotCheckAuth() { return state->donotCheckAuth; }

Ptr<IThirdChannelLogin> ChannelLogin() {
    if (!state->login) state->login = MakeChannelLogin(PublishHelper::ChannelId());
    return state->login;
}

void BeginLogin(bool ruleAccepted) {
    // Exactly one of the two calls gets past this line. XiaoMi needs the rule accepted first, so
    // false is turned away and true goes on; for the other Chinese stores it is the reverse. That
    // way no store is asked to sign in twice.
    if (!PublishHelper::IsKEL_ThirdChannel_Android_CN() || ruleAccepted != PublishHelper::IsKEL_Android_XiaoMi_CN())
        return;
    // If it stayed true from the previous login, HandleChannelLoginFailed would return early and
    // the new window would have no buttons.
    state->showsButtons = false;  // each login has a loading window of its own
    if (Ptr<YYBChannelLogin> login = Cast<YYBChannelLogin>(ChannelLogin())) return login->SetYYBAutoLoginCallBack();
    // An account checked earlier in this run needs no second visit to the store. YYB is handled
    // above because it makes this test itself.
    if (state->donotCheckAuth) return;
    LeaveForStore();
    ChannelLogin()->DoChannelSDKLogin();
}

void AcceptUserRule() {
    if (Ptr<XiaoMiChannelLogin> login = Cast<XiaoMiChannelLogin>(ChannelLogin())) login->DoAcceptUserRule();
}

void CheckChannelLoginStatus() {
    if (state->status == ChannelLoginStatus::LoginFailed) HandleChannelLoginFailed();
}

void HandleChannelLoginFailed() {
    // CheckChannelLoginStatus may call this again and again while the status is LoginFailed, but
    // the buttons are wanted once. The exchange reads the old flag and sets it in one step.
    if (std::exchange(state->showsButtons, true)) return;
    LoginSystem& login = *Systems().Login();
    if (PublishHelper::IsKEL_Android_YYB_CN())
        return login.ShowYYBSDKLoginUI([] { CallYYBLoginAction(EPlatform::QQ); },
                                       [] { CallYYBLoginAction(EPlatform::WX); });
    login.ShowThirdChannelLoginUI([] {
        LeaveForStore();
        // Set before the call: an answer that arrives during it would otherwise be overwritten
        // with Logining.
        state->status = ChannelLoginStatus::Logining;
        if (Ptr<IThirdChannelLogin> store = ChannelLogin()) store->DoChannelSDKLogin();
    });
}

void CallYYBLoginAction(EPlatform platform) {
    LeaveForStore();
    state->status = ChannelLoginStatus::Logining;
    if (Ptr<YYBChannelLogin> login = Cast<YYBChannelLogin>(ChannelLogin()))
        login->DoChannelSDKLoginWithParmas(platform);
}

// The state is set before the relogin, so that the login which begins there finds LoginFailed and
// no account, and can offer the buttons.
void ChannelReLogin() {
    state->showsButtons = false;
    state->status = ChannelLoginStatus::LoginFailed;
    state->info = {};
    ReloginOnAnyServer("KelGame.OnYYBSwitchAccount");
}

// Later logins in this run then skip the store, until another answer from the phone demands a new
// check.
void OnLetIn() { state->donotCheckAuth = true; }

void OnCallThirdChannelSDKBlock(const std::string& jsonStr) {
    if (!PublishHelper::IsKEL_ThirdChannel_Android_CN() && !PublishHelper::IsKEL_Android_HUAWEI_GLOBAEL()) return;
    const JsonValue answer = JsonValue::Parse(jsonStr);
    const int32_t code = answer["code"].ToInt();
    // The enum has int32_t beneath it, so casting an unknown code such as 77 is well defined and
    // the range can be tested afterwards. Damaged text fails the test of the kind. In both cases
    // the state stays untouched.
    const auto status = static_cast<ChannelLoginStatus>(code);
    if (answer.GetKind() != JsonValue::Kind::Object || code < 0 || status > ChannelLoginStatus::LogoutSueessed)
        return Log::Error("the store's answer has no known code");
    if (status == ChannelLoginStatus::LogoutSueessed) return PlatformHelper::Quit();
    TakeDeviceId(answer["deviceId"].ToText());
    // Written before the handlers run, because they may replace it, as the sixth InitError does
    // with LoginFailed. The branches below look at the local copy, which such a change doesn't
    // touch.
    state->status = status;
    state->donotCheckAuth = false;
    Ptr<IThirdChannelLogin> login = ChannelLogin();
    if (!login) return;
    if (status == ChannelLoginStatus::LoginSuccessed) login->OnChannelSDKLoginSuccessed(answer);
    if (status == ChannelLoginStatus::LoginFailed) login->OnChannelSDKLoginFailed();
    if (status == ChannelLoginStatus::InitError) login->OnChannelSDKInitError();
}

}  // namespace ThirdChannelLoginHelper
