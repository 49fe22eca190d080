#include "settings/account/AccountBindHandler.h"

#include "app/KelGame.h"
#include "app/localization/Lang.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/SmallSpecs.h"
#include "engine/core/Log.h"
#include "engine/device/PhoneBridge.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/time/Timer.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/LoginSystem.h"
#include "login/session/DeviceInfoSystem.h"
#include "login/session/SessionSystem.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "player/models/PlayerModel.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/core/SceneSystem.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindDataProvider.h"
#include "settings/account/GlacierImplV2.h"
#include "settings/account/dialogs/GlacierImpl.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"

namespace {

using Platform = EnumBindPlatform;
using Operation = EnumAccountOperationType;

constexpr const char* cancelledKey = "is_cancel_bind";  // nothing binds by itself any more on this device
constexpr int32_t bannedStatus = 4, refusedStatus = 3;

bool IsStoreAccount(Platform platform) { return platform == Platform::GooglePlay || platform == Platform::AppStore; }

void StopBindingByItself(Platform platform) {
    if (!IsStoreAccount(platform)) return;
    UserDefaultSecured::SetBoolForKey(cancelledKey, true);
    UserDefaultSecured::Flush();
}

// A question that only its buttons answer.
Ref<UIYesNoAlert> Ask(const std::string& text, const Callback<>& confirm) {
    const auto alert = UIManager::CreateCustomConfirmAndCancelAlert(text, confirm);
    alert->SetClickBGClose(false);
    return alert->Content;
}

void ShowFailure(const std::string& text) { UIManager::CreateCustomConfirmAlert(text)->SetClickBGClose(false); }

void ReloginHome(int32_t behaviors, const char* reason) {
    LoginSystem::Relogin(behaviors | ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, reason);
}

Command BindRequest(const AccountBindData& account, Operation operation) {
    const std::string id = account.PlatformUserId.Value();
    const BindPlatformSpec& spec = BindAccountSpec::SpecOf(account.Platform);
    Command command("user.bind");
    command.PutInt("optType", static_cast<int32_t>(operation));
    if (account.Platform == Platform::FaceBook) {
        command.PutUtfString("facebook", id)
            .PutUtfString("facebookAccountName", account.PlatformUserName)
            .PutUtfString("bindToken", account.PlatformToken);
    } else if (IsStoreAccount(account.Platform)) {  // Game Center's accounts have the keys of Google Play, too
        if (account.Platform == Platform::AppStore) command.PutUtfString("pf", "AppStore");
        command.PutUtfString("googlePlay", id).PutUtfString("googleAccountName", account.PlatformUserName);
    } else {
        // The phone's answer may not have named the platform.
        if (account.Platform != Platform::NonePlatform) command.PutUtfString("bindPf", spec.ServerKey);
        if (account.Platform == Platform::AppleAccount) command.PutUtfString("token", account.PlatformToken);
        command.PutUtfString("bindId", id).PutUtfString("bindName", account.PlatformUserName);
    }
    return command;
}

std::string DescribeFoundCity(const SFSObject& reply) {
    const std::string found = Lang::GetString(105296);      // "There is a city with this account."
    const std::string commander = Lang::GetString(105297);  // "Commander: "
    const std::string level = Lang::GetString(105298);      // "Commander level "
    const std::string question = Lang::GetString(105286);   // "Go to this city?"
    return Format("{0}\n  {1}{2}\n{3}{4}\n{5}", found, commander, AsTyped(reply.EnsureGetUtfString("gameUserName")),
                  level, reply.EnsureGetInt("gameUserLevel"), question);
}

std::string WhatANewGameMeans() {
    // "No account is bound: this city will be lost for good."
    if (!BoundAccounts().IsBoundAccount())
        return Lang::GetString(PublishHelper::IsKEL_CN_Channel() ? "Wechat_CN_1" : "105265");
    // "This was the last new game of this device."
    if (BoundAccounts().GetRemainCreateAccountNum() < 1) return Lang::GetString(137441);
    return Lang::GetString(105236);  // "Your city stays with its account. A new one..."
}

}  // namespace

void AccountBindHandler::OnLoaded() {
    constexpr double delaySeconds = 5;
    const auto onHome = [this] {
        if (mHasBeenHome) return;
        mHasBeenHome = true;
        Timer::After(delaySeconds, {this, &AccountBindHandler::BindByItself}).AddTo(Disposables());
    };
    Systems().Scene()->AddSceneStateAction(SceneType::Home, SceneStateType::PostEnter, {this, onHome});
}

void AccountBindHandler::BindByItself() {
    const bool isBeingTaught =
        GuideProvider::IsInTutorial() || GuideProvider::IsInNewer() || GuideProvider::IsNewerBegin();
    if (isBeingTaught || IsDoBinding || UserDefaultSecured::GetBoolForKey(cancelledKey) ||
        !PlatformHelper::IsSupportGameServices())
        return;
    if (PublishHelper::CanBindGooglePlay() && !BoundAccounts().IsBound(Platform::GooglePlay))
        LoginPlatform(Platform::GooglePlay, Operation::BindAccount);
}

// ---- the platform's side ----

void AccountBindHandler::LoginPlatform(EnumBindPlatform platform, EnumAccountOperationType operationType) {
    constexpr double delaySeconds = 0.5;  // a logout may be under way
    KelGame::IgnoreNextResumeWithReload("SwitchAccount");
    CurrentOperationType = operationType;
    if (IsLogined(platform)) LogoutPlatform(platform);
    mDelay = Timer::After(delaySeconds, {this, [this, platform] { Login(platform); }});
}

// The phone keeps Facebook's session, also one from an earlier run.
bool AccountBindHandler::IsLogined(EnumBindPlatform platform) const {
    const BindPlatformSpec& spec = BindAccountSpec::SpecOf(platform);
    return mLoggedIn.contains(platform) ||
           (platform == Platform::FaceBook && PhoneBridge::Call(spec.PhoneClass, spec.CheckMethod).ToBool());
}

void AccountBindHandler::Login(EnumBindPlatform platform) {
    const BindPlatformSpec& spec = BindAccountSpec::SpecOf(platform);
    if (!spec.LoginMethod) return;  // only the phone begins a sign-in with Game Center or Apple, and tells us
    if (!spec.CheckMethod || PhoneBridge::Call(spec.PhoneClass, spec.CheckMethod).ToBool()) {
        PhoneBridge::Call(spec.PhoneClass, spec.LoginMethod);
        return;
    }
    IsDoBinding = false;
    if (spec.MissingText) ToastOf(spec.MissingText, BindAccountSpec::GetBindPlatformName(platform));
}

void AccountBindHandler::LogoutPlatform(EnumBindPlatform platform) {
    mLoggedIn.erase(platform);
    if (const BindPlatformSpec& spec = BindAccountSpec::SpecOf(platform); spec.LogoutMethod)
        PhoneBridge::Call(spec.PhoneClass, spec.LogoutMethod);
}

// The answer may hold a token: so only its outcome is reported.
void AccountBindHandler::OnResponsedBindPlatform(const std::string& jsonStr) {
    UIManager::HideWaitInterface();
    const JsonValue answer = JsonValue::Parse(jsonStr);
    const auto platform = static_cast<Platform>(answer["platform"].ToInt());
    const std::string userId = answer["userId"].ToText();
    auto code = static_cast<EnumLoginCode>(answer["LoginCode"].ToInt());
    if (code == EnumLoginCode::LoginSucesss && userId.empty()) code = EnumLoginCode::LoginFailed;
    Systems().Net()->SendClientDebugCommand(
        "OnResponsedBindPlatform", Format("{0}:{1}", static_cast<int32_t>(platform), static_cast<int32_t>(code)));
    const bool isByItself = platform == Platform::GooglePlay && !IsDoBinding;
    // "The account couldn't be bound."
    if (code != EnumLoginCode::LoginSucesss && CurrentOperationType == Operation::BindAccount && !isByItself)
        ToastOf(105291);
    OnResponsedBindPlatform(
        code, Make<AccountBindData>(platform, userId, answer["userName"].ToText(), answer["token"].ToText()));
}

void AccountBindHandler::OnResponsedBindPlatform(EnumLoginCode loginCode, const Ref<AccountBindData>& account) {
    Log::Info(Format("AccountBind {0}: {1}", BindAccountSpec::SpecOf(account->Platform).Key,
                     static_cast<int32_t>(loginCode)));
    if (loginCode != EnumLoginCode::LoginSucesss) {
        IsDoBinding = false;
        return;
    }
    mLoggedIn.insert(account->Platform);
    if (CurrentOperationType == Operation::BindAccount)
        Bind(account);
    else
        Lookup(account);
}

void AccountBindHandler::TestingLoginSucess(EnumBindPlatform platform, EnumAccountOperationType operationType,
                                            const std::string& platformUid) {
    if (operationType != Operation::RetrieveAccount && operationType != Operation::SwitchAccount) return;
    OnResponsedBindPlatform(JsonValue()
                                .Set("LoginCode", 0)
                                .Set("platform", static_cast<int32_t>(platform))
                                .Set("userName", "Tester.GP")
                                .Set("userId", platformUid)
                                .Text());
}

// ---- binding ----

void AccountBindHandler::Bind(const Ref<AccountBindData>& account) {
    const auto onError = [](const std::string&) { ToastOf(105291); };  // "The account couldn't be bound."
    const auto onReply = [this, account](const SFSObject& reply) { OnBound(*account, reply); };
    BindRequest(*account, Operation::BindAccount)
        .Waiting()
        .OnError({this, onError})
        .Finally({this, [this] { IsDoBinding = false; }})
        .Send({this, onReply});
}

void AccountBindHandler::OnBound(const AccountBindData& account, const SFSObject& reply) {
    // His own: it was bound before, and he hasn't heard of it.
    const std::string owner = reply.EnsureGetUtfString("gameUid");
    if (!owner.empty() && owner != Systems().Login()->Session.ServerInfo->GameUid) {
        UIManager::CreateConfirmAlert(BindAccountSpec::GetBindPlatformFailedMsg(account.Platform), nullptr, "",
                                      {ViewLayer::Notice});
        return StopBindingByItself(account.Platform);
    }
    const int32_t status = reply.EnsureGetInt("status");
    // "{0} has bound this account already."
    if (status == refusedStatus) return ToastOf(164762, AsTyped(reply.EnsureGetUtfString("merge_user")));
    if (status != 0) return ToastOf(105291);  // "The account couldn't be bound."
    BoundAccounts().UpdateBindData(account);
    if (account.Platform == Platform::Glacier || account.Platform == Platform::WeiXin ||
        account.Platform == Platform::AppleAccount)
        Systems().Login()->SDKLoginFinished = false;  // a first login in China waits for this: see WeiXinLoginChecker
    if (account.Platform == Platform::Glacier) {
        MessageBroker::Publish(GlacierAccountMessage_BindSuccess());
        mParentSystem.Glacier->InformationLog(/*forceLog=*/true);
    }
    ToastOf(105290);  // "The account is bound."
}

void AccountBindHandler::DoUnBindAccount(const Ref<AccountBindData>& account, const Callback<bool>& onResponse) {
    // "Without this account your city can't be found..."
    Ask(Lang::GetString(105250), {this, [this, account, onResponse] { Unbind(account, onResponse); }});
}

void AccountBindHandler::Unbind(const Ref<AccountBindData>& account, const Callback<bool>& onResponse) {
    const auto onReply = [this, account, onResponse] {
        account->PlatformUserId.SetValue("");
        LogoutPlatform(account->Platform);
        StopBindingByItself(account->Platform);
        ToastOf(105293);  // "The account is unbound."
        onResponse(true);
    };
    Command("bind.cancel")
        .PutUtfString("type", std::to_string(static_cast<int32_t>(account->Platform)))  // the server reads a text
        .Waiting()
        .OnError(ToastErrorThen(onResponse))
        .Send({this, onReply});
}

// ---- going to the game of another account ----

void AccountBindHandler::Lookup(const Ref<AccountBindData>& account) {
    const auto onError = [account](const std::string& code) {
        // "The server doesn't accept players at the moment.", "Switching with {0} failed. Try again later."
        ShowFailure(code == "E100500"
                        ? Lang::GetString(code)
                        : Lang::GetString(105275, BindAccountSpec::GetBindPlatformName(account->Platform)));
    };
    const bool retrieves = CurrentOperationType == Operation::RetrieveAccount;
    const auto onReply = [this, account, retrieves](const SFSObject& reply) {
        if (retrieves) return OnRetrieveReply(reply);
        OnSwitchReply(account, reply);
        if (account->Platform == Platform::Glacier) MessageBroker::Publish(GlacierAccountMessage_SwitchSuccess());
    };
    BindRequest(*account, CurrentOperationType)
        .LeadsOn()
        .OnError({this, onError})
        .Finally({this, [this] { IsDoBinding = false; }})
        .Send({this, onReply});
}

void AccountBindHandler::WarnOfNoWayBack(const Callback<>& goOn) {
    // "No account is bound: there will be no way back to this city."
    Ask(Lang::GetString(Lang::Careful) + " " + Lang::GetString(105277), goOn);
}

void AccountBindHandler::OnSwitchReply(const Ref<AccountBindData>& account, const SFSObject& reply) {
    const Ref<GameServerInfo> target = Make<GameServerInfo>();
    target->GameUid = reply.EnsureGetUtfString("gameUid");
    if (target->GameUid.empty()) {
        UIManager::CreateConfirmAlert(Lang::GetString(105299));  // "No city belongs to this account."
        return;
    }
    if (target->GameUid == Systems().Login()->Session.ServerInfo->GameUid) return ToastOf("no_need_to_switch_account");
    reply.Take("ip", target->Ip).Take("port", target->Port).Take("zone", target->Zone).Take("uuid", target->Uuid);
    reply.Take("id", target->ServerId).Take("pub_ip", target->Pub_ip);
    const auto confirm = [this, account, target, status = reply.EnsureGetInt("status")] {
        ConfirmSwitch(status, account, target);
    };
    Ask(DescribeFoundCity(reply), {this, confirm});
}

void AccountBindHandler::ConfirmSwitch(int32_t status, const Ref<AccountBindData>& account,
                                       const Ref<GameServerInfo>& target) {
    if (status == bannedStatus) {
        // "This account is banned.", "Contact support"
        UIManager::CreateConfirmAlert(
            Lang::GetString("E000010"), [] { GameHelpSpec::ShowConversationWithLogin("ban"); },
            Lang::GetString("E100075"));
        return;
    }
    const auto confirm = [this, account, target] {
        account->SavePlatformUserName2Local();  // the game server doesn't tell it
        Switch(*target);
    };
    Ask(Lang::GetString(105294), {this, confirm});  // "You leave this city and go on..."
}

void AccountBindHandler::Switch(const GameServerInfo& target) {
    constexpr double delaySeconds = 0.5;
    LoadingEvent::Trace("SwitchAccount:" + target.ToString());
    NetSystem::GameServer()->SetServerInfo(target);
    Systems().Net()->SFS().disconnect("switchAccount");
    mDelay = Timer::After(delaySeconds,
                          [] { ReloginHome(/*behaviors=*/0, "AccountBindHandler.OnConfirmAgainSwitchAccount"); });
}

void AccountBindHandler::OnRetrieveReply(const SFSObject& reply) {
    const std::string deviceId = reply.EnsureGetUtfString("device_id");
    // "There is no other city to be found."
    if (!reply.EnsureGetBool("is_inter") || deviceId.empty()) return ToastOf("CN_ZhaoHuiZhangHao_3");
    // "Your city was found. Go on with it on this device?"
    Ask(Lang::GetString("CN_ZhaoHuiZhangHao_4"), {this, [this, deviceId] { Retrieve(deviceId); }});
}

void AccountBindHandler::Retrieve(const std::string& deviceId) {
    DeviceInfoSystem& device = *Systems().DeviceInfo();
    device.SetDeviceId(deviceId);
    // Each place that changes the id has numbers of its own in these logs.
    device.DeviceIdChangeLog += "set10:" + deviceId + ";";
    DeviceInfoSystem::AddDeviceIdChangeLogInUserDefault("set103:" + device.DeviceID() + ";");
    if (PublishHelper::IsKEL_IOS_CN()) Systems().Net()->SendClientDebugCommand("RetrieveAccount", "Click_Confirm_Btn");
    PublishHelper::CovertKEL_IOS_CN2Global();
    Systems().Login()->Session.ServerInfo->Reset();
    ReloginHome(RetrieveAccount, "RetrieveAccount");
}

// ---- a new game ----

void AccountBindHandler::DoStartWithNewAccount() {
    if (User().IsCrossingArena()) return ToastOf("restargame_error");
    constexpr int32_t few = 2;  // from here on he is told how many are left
    const int32_t left = BoundAccounts().GetRemainCreateAccountNum();
    if (left > few) return WarnOfNewAccount(/*isLast=*/false);
    const std::string server = ServerSpec::Label(User().SelfServerId);
    // "Kingdom {0}: no more games can be begun on...", "Kingdom {0}: {1} {1:game was|games were} begun on this..."
    const std::string text = left < 1 ? Lang::GetString(137438, server)
                                      : Lang::GetString(137436, server, BoundAccounts().NowGameAccountCount, left);
    Ask(Lang::GetString(Lang::Careful) + " " + text, {this, [this] { WarnOfNewAccount(/*isLast=*/false); }});
}

// Asks twice if he has bound no account, because then he can't return to his game.
void AccountBindHandler::WarnOfNewAccount(bool isLast) {
    const bool isEnough = isLast || BoundAccounts().IsBoundAccount();
    const auto goOn = [this, isEnough] {
        if (isEnough) return CreateNewAccount();
        WarnOfNewAccount(/*isLast=*/true);
    };
    // "This can't be undone!"
    Ask(Lang::GetString(isLast ? 105262 : Lang::Careful) + " " + WhatANewGameMeans(), {this, goOn})
        ->SetButtonStyle(ButtonStyleEnum::LargeButtonNormalRed, ButtonStyleEnum::LargeButtonNormalBlue);
}

void AccountBindHandler::CreateNewAccount() {
    const auto onReply = [](const SFSObject&) {
        DeviceInfoSystem::SetRegisterDeviceId("");  // for other versions that share this store: nothing here reads it
        NetSystem::GameServer()->Reset();
        ReloginHome(/*behaviors=*/0, "AccountBindHandler.OnCreateNewAccountSucess");
    };
    const auto isLate = std::make_shared<bool>(false);
    const auto onError = [this, isLate](const std::string& code) {
        ToastError(code);
        if (!*isLate) WarnOfNewAccount(/*isLast=*/true);  // he may try again
    };
    Command("new_account")
        .PutInt("confirm", 1)
        .Waiting()
        .OnError({this, onError})
        .OnNoReply([isLate] { *isLate = true; })
        .Send({this, onReply});
}

// ---- codes with which a game moves to another device ----

void AccountBindHandler::DoAccountMigrate(const std::string& code) {
    const auto onReply = [](const SFSObject& reply) {
        if (!reply.ContainsKey("status")) return;
        if (reply.EnsureGetInt("status") != 0) {
            UIManager::CreateConfirmAlert(Lang::GetString("migrate_code_err"));
            return;
        }
        NetSystem::GameServer()->Reset();
        ReloginHome(/*behaviors=*/0, "AccountBindHandler.OnAccountMigrate");
    };
    Command("account.move.code.use").PutUtfString("code", code).Waiting().Send({this, onReply});
}

void AccountBindHandler::GetMigrateCode(Callback<std::string> onDone) {
    const auto onReply = [onDone](const SFSObject& reply) { onDone(reply.EnsureGetUtfString("code")); };
    Command("account.move.code.create").Waiting().Send({this, onReply});
}
