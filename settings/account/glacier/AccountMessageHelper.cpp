#include "settings/account/glacier/AccountMessageHelper.h"

#include <functional>

#include "app/localization/Lang.h"
#include "engine/device/Device.h"
#include "engine/io/Md5.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/NetConfig.h"
#include "net/NetworkHelper.h"
#include "settings/account/AccountChecks.h"
#include "settings/account/glacier/InternalManager.h"
#include "settings/account/glacier/LogoutViews.h"

namespace GlacierAccount {

namespace {

struct ServiceRequest {
    const char *Name, *Path;
    int32_t TimeoutSeconds = 15;
};

// A late answer still counts, though the waiting screen ends after 15 seconds.
constexpr int32_t longTimeoutSeconds = 60;
constexpr ServiceRequest create{"account_create", "/glacier/account/create", longTimeoutSeconds},
    loginByPassword{"account_login", "/glacier/account/loginByPassword", longTimeoutSeconds},
    loginByCode{"account_login", "/glacier/account/loginByVerifyCode", longTimeoutSeconds},
    changePassword{"account_change_password", "/glacier/account/modify", longTimeoutSeconds},
    verify{"account_get_verify", "/glacier/account/verify", longTimeoutSeconds},
    verifyByUuid{"account_get_verify_uuid", "/glacier/account/verifyByUuid", longTimeoutSeconds},
    bindInfo{"account_bindinfo", "/game/account/getInfo"},
    receiveNews{"account_receive", "/glacier/account/receiveMessage"},
    receiveNewsSwitch{"account_receive", "/glacier/account/receiveMessageSwitch"},
    deleteAccount{"account_delete", "/glacier/account/deleteAccountLogin"},
    confirmDelete{"account_delete_confirm", "/glacier/account/deleteAccountConfirm"},
    cancelDelete{"cancel_account_delete", "/glacier/account/cancelDeleteAccount"},
    record{"account_info", "/game/account/record"};

struct Reply {
    bool IsGood = false;
    std::string Code;
    JsonValue Data;
};

// The parameters become a part of the address. As a password's digest may be among them, it must not be logged.
void Post(const ServiceRequest& request, const std::string& hostUrl, JsonValue params,
          const NetworkHelper::Handler& handler) {
    const std::string timestamp = std::to_string(TimeHelper::GetLocalTimestampInMilliSec());
    params.Set("timestamp", timestamp).Set("sign", Md5Text(NetConfig::Instance().Secrets.ACCOUNT_SIGN_KEY + timestamp));
    NetworkHelper::SendHttpRequestGlacierAccount(
        request.Name,
        [&](Net::HttpRequest& web) {
            web.httpMethod = Net::HttpMethod::POST;
            web.Timeout = request.TimeoutSeconds;
            web.Endpoint = hostUrl + request.Path;
            web.Params = params;
            // The service expects it so: on all devices, and with this blank.
            web.UserAgent =
                Format("GlacierAccount Client/{0}(Loom; U; Editor )Version/{0}", Device::Facts().appVersion);
        },
        handler);
}

bool IsRefused(const std::string& code, const std::string& serviceText) {
    if (code == AccountMessageHelper::succeeded) return false;
    if (code == AccountMessageHelper::tooManyErrors) TempData().InputMushError = true;
    Ui().CreateAlertView(AccountMessageHelper::ErrorText(code, serviceText));
    return true;
}

// No answer, or one without a code, is a failure, too. If all windows are closed by then, only ifClosed hears of it.
void Send(const ServiceRequest& request, const JsonValue& params, const std::function<void(const Reply&)>& onReply,
          const std::function<void(bool isGood)>& ifClosed = nullptr) {
    const auto onResponse = [onReply](const Net::HttpResponse& response) {
        Ui().HideWaitInterface();
        const JsonValue& body = response.Data;
        Reply reply{.Code = body["code"].ToText(), .Data = body["data"]};
        if (reply.Code.empty())
            Ui().CreateToast(Lang::GetString("E100085"));  // "The server can't be reached. Please try again."
        else
            reply.IsGood = !IsRefused(reply.Code, body["msg"].ToText());
        onReply(reply);
    };
    const NetworkHelper::Handler handler(&Account(), onResponse);
    Post(request, SettingInfo().HostUrl, params, [handler, ifClosed](const Net::HttpResponse& response) {
        if (handler.IsLive())
            handler(response);
        else if (ifClosed)
            ifClosed(response.Data["code"].ToText() == AccountMessageHelper::succeeded);
    });
    Ui().ShowWaitInterface();
}

void SetIfAny(JsonValue& params, const char* key, const std::string& value) {
    if (!value.empty()) params.Set(key, value);
}
void SetPassword(JsonValue& params, const std::string& password) {
    if (!password.empty()) params.Set("password", Md5Text(password));
}
JsonValue OfThisAccount() { return JsonValue().Set("uuid", SettingInfo().AccountUuid); }

// All windows share the account that this sets, so callers first check that their page is still open.
bool TakeAccount(const Reply& reply, bool hidesName) {
    const std::string uuid = reply.Data["uuid"].ToText(), name = reply.Data["name"].ToText();
    if (!reply.IsGood || uuid.empty()) return false;
    SettingInfo().AccountUuid = uuid;
    SettingInfo().AccountName = hidesName ? AccountChecks::ChangeAccountName(name) : name;
    return true;
}

// Only the beta itself lists the beta. An entry that isn't a game comes last, and there is at most one.
void UpdateHasBindInfo(const JsonValue& data) {
    const bool isBeta = Device::Facts().packageId == "com.qor.kel.beta";
    std::vector<AccountHasBindInfo> games, others;
    for (const JsonValue& each : data["list"].Items()) {
        const AccountHasBindInfo info{.GameType = each["type"].ToInt(-1),
                                      .Name = each["name"].ToText(),
                                      .PicUrl = each["pic_url"].ToText(),
                                      .StoreUrl = each["store_url"].ToText(),
                                      .StoreUrlIOS = each["store_url_ios"].ToText(),
                                      .HasBind = each["bind"].ToBool(),
                                      .MsgReceive = each["msg_rcv"].ToBool()};
        if (!info.IsGame())
            others = {info};
        else if (isBeta || info.GameType != static_cast<int32_t>(EnumGlacierGame::KEL_PTR))
            games.push_back(info);
    }
    games.insert(games.end(), others.begin(), others.end());
    TempData().AccountHasBindInfos = games;
}

using Notification = void (AccountListener::*)(bool, const std::string&, const std::string&);

// For requests of whose results the game hears, too, after the window.
std::function<void(const Reply&)> AnswerAndNotify(const AccountMessageHelper::Answer& answer, Notification notify,
                                                  std::string name) {
    return [=](const Reply& reply) {
        const Ref<AccountListener> listener = Account().Listener;  // the answer may close all windows
        answer(reply.IsGood, reply.Code);
        (listener.Raw()->*notify)(reply.IsGood, "", name);
    };
}

void SendDeletion(const ServiceRequest& request, const std::string& verification, const std::string& password,
                  const std::function<void(const Reply&)>& onReply) {
    Send(request, OfThisAccount().Set("verify", verification).Set("password", Md5Text(password)), onReply);
}

}  // namespace

std::string AccountMessageHelper::ErrorText(const std::string& code, const std::string& serviceText) {
    const std::string text = Lang::Find("glacier_acccount_error_" + code);
    if (!text.empty()) return text;
    return serviceText.empty() ? Lang::GetString("glacier_account_trouble") : serviceText;  // "Something went wrong..."
}

void AccountMessageHelper::SendCreateAccount(const std::string& account, const std::string& password,
                                             const std::string& verification, bool msgSwitch,
                                             const Answer& onCreateAccount) {
    JsonValue params;
    params.Set("name", account).Set("verify", verification).Set("msgSwitch", msgSwitch ? 1 : 0);
    SetPassword(params, password);
    Send(create, params, [=](const Reply& reply) {
        if (onCreateAccount.IsLive()) onCreateAccount(TakeAccount(reply, /*hidesName=*/true), reply.Code);
    });
}

void AccountMessageHelper::SendLoginAccount(const std::string& account, const std::string& password,
                                            const std::string& verification, const Answer& onLoginAccount) {
    JsonValue params;
    params.Set("name", account);
    SetIfAny(params, "verify", verification);
    SetPassword(params, password);
    Send(password.empty() ? loginByCode : loginByPassword, params, [=](const Reply& reply) {
        const bool hasTypedAnother = account != TempData().AccountStr;  // this answer is late
        if (!onLoginAccount.IsLive() || hasTypedAnother) return;
        // Unlike after signing up, a mail address stays whole.
        const bool isIn = TakeAccount(reply, /*hidesName=*/SettingInfo().ShowCnTelephone);
        if (isIn && reply.Data["status"].ToInt() != 0)
            Ui().CreatePopupView<GALogoutPopupTipsView>();  // the account is being deleted
        else
            onLoginAccount(isIn, reply.Code);
    });
}

void AccountMessageHelper::SendChangePassword(const std::string& account, const std::string& password,
                                              const std::string& verification, const Answer& onChanged) {
    JsonValue params;
    params.Set("name", account).Set("verify", verification);
    SetPassword(params, password);
    const auto answer =
        AnswerAndNotify(onChanged, &AccountListener::OnChangePassword, AccountChecks::ChangeAccountName(account));
    Send(changePassword, params, [answer](const Reply& reply) {
        if (reply.IsGood) Ui().ShowAlert("glacier_account_1");  // "Your password was changed."
        answer(reply);
    });
}

void AccountMessageHelper::SendGetVerification(const std::string& account, VerificationTypeEnum type,
                                               const Answer& onGetVerification) {
    Send(verify, JsonValue().Set("name", account).Set("type", static_cast<int32_t>(type)),
         AnswerAndNotify(onGetVerification, &AccountListener::OnGetVerification,
                         AccountChecks::ChangeAccountName(account)));
}

void AccountMessageHelper::SendGetVerificationByUUid(const Answer& onGetVerification) {
    // This request's own types: to a phone, or by mail.
    Send(verifyByUuid, OfThisAccount().Set("type", SettingInfo().ShowCnTelephone ? 0 : 1),
         AnswerAndNotify(onGetVerification, &AccountListener::OnGetVerification, SettingInfo().AccountName));
}

void AccountMessageHelper::SendGetAccountBindInfo(const Answer& onGetAccountBindInfo) {
    Send(bindInfo, OfThisAccount(), [=](const Reply& reply) {
        if (reply.IsGood) {
            if (reply.Data.Has("msgSwitch")) TempData().NewsSwitchToggle = reply.Data["msgSwitch"].ToInt() == 1;
            UpdateHasBindInfo(reply.Data);
        }
        onGetAccountBindInfo(reply.IsGood, reply.Code);
    });
}

void AccountMessageHelper::SendReceiveNews(int32_t gameType, bool isOn, const Answer& onReceiveNews) {
    Send(receiveNews, OfThisAccount().Set("type", gameType).Set("on", isOn ? 1 : 0), [=](const Reply& reply) {
        if (reply.IsGood) UpdateHasBindInfo(reply.Data);
        onReceiveNews(reply.IsGood, reply.Code);
    });
}

void AccountMessageHelper::SendReceiveNewsSwitch(bool msgSwitch, const Answer& onReceiveNewsSwitch) {
    Send(receiveNewsSwitch, OfThisAccount().Set("msgSwitch", msgSwitch ? 1 : 0),
         [=](const Reply& reply) { onReceiveNewsSwitch(reply.IsGood, reply.Code); });
}

void AccountMessageHelper::SendDeleteAccount(const std::string& verification, const std::string& password,
                                             const Answer& onChecked) {
    SendDeletion(deleteAccount, verification, password,
                 [=](const Reply& reply) { onChecked(reply.IsGood, reply.Code); });
}

void AccountMessageHelper::SendConfirmDeleteAccount(const std::string& verification, const std::string& password,
                                                    const Answer& onDeleted) {
    SendDeletion(confirmDelete, verification, password,
                 AnswerAndNotify(onDeleted, &AccountListener::OnDeleteAccount, SettingInfo().AccountName));
}

void AccountMessageHelper::SendCancelDeleteAccount(const Answer& onCanceled) {
    const std::string name = SettingInfo().AccountName;
    const auto notifyOnly = [listener = Account().Listener, name](bool isGood) {
        listener->OnCancelDeleteAccount(isGood, "", name);
    };
    Send(cancelDelete, OfThisAccount(), AnswerAndNotify(onCanceled, &AccountListener::OnCancelDeleteAccount, name),
         notifyOnly);
}

void AccountMessageHelper::LogInformation(const std::string& hostUrl, const AccountLogInformation& information) {
    Post(record, hostUrl,
         JsonValue()
             .Set("uuid", information.AccountUuid)
             .Set("type", static_cast<int32_t>(information.Game))
             .Set("uid", information.GameUid)
             .Set("name", information.GameName)
             .Set("pic", information.HeadPic)
             .Set("picVer", information.HeadPicVer)
             .Set("country", information.Country)
             .Set("lang", information.Language)
             .Set("deviceId", information.DevicedId)
             .Set("model", information.DeviceModel)
             .Set("os", information.OperatingSystem)
             .Set("pf", information.ChannelId)
             .Set("totalPay", information.TotalPay)
             .Set("regTime", information.RegTime),
         [](const Net::HttpResponse&) {});
}

void AccountMessageHelper::SendRequest(const std::string& hostUrl, const char* path, const JsonValue& params,
                                       const Callback<JsonValue>& onReply) {
    Post({"account_request", path}, hostUrl, params, [onReply](const Net::HttpResponse& response) {
        if (onReply.IsLive()) onReply(response.Data);
    });
}

}  // namespace GlacierAccount
