#include "settings/account/dialogs/GlacierImpl.h"

#include <functional>

#include "app/localization/Lang.h"
#include "app/platform/PublishHelper.h"
#include "engine/data/JsonValue.h"
#include "engine/io/Md5.h"
#include "engine/reactive/MessageBroker.h"
#include "player/PlayerSystem.h"
#include "player/models/GlacierAccountUrlModel.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindHandler.h"
#include "settings/account/AccountChecks.h"
#include "settings/account/glacier/AccountMessageHelper.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

using GlacierImpl::VerificationTypeEnum;
namespace AccountMessageHelper = GlacierAccount::AccountMessageHelper;

bool IsRefused(const JsonValue& reply) {
    const std::string code = reply["code"].ToText();
    if (code == AccountMessageHelper::succeeded) return false;
    if (code == AccountMessageHelper::tooManyErrors) MessageBroker::Publish(GlacierAccountMessage_PassWordErrorMuch());
    UIManager::CreateToast(AccountMessageHelper::ErrorText(code, reply["msg"].ToText()));
    return true;
}

void Ask(const char* path, const JsonValue& params, const std::function<void(const JsonValue& data)>& onGood) {
    const auto onReply = [onGood](const JsonValue& reply) {
        UIManager::HideWaitInterface();
        if (!IsRefused(reply)) onGood(reply["data"]);
    };
    UIManager::ShowWaitInterface();
    AccountMessageHelper::SendRequest(Systems().Player()->GlacierAccountUrlModel.HostUrl, path, params,
                                      {&Systems().Setting()->AccountBindHandler, onReply});
}

void OnSignedIn(const JsonValue& data) {
    const std::string name = AccountChecks::ChangeAccountName(data["name"].ToText());
    Systems().Setting()->AccountBindHandler.OnResponsedBindPlatform(
        AccountBindHandler::EnumLoginCode::LoginSucesss,
        Make<AccountBindData>(EnumBindPlatform::Glacier, data["uuid"].ToText(), name));
}

JsonValue Named(const std::string& account) { return JsonValue().Set("name", account); }

void SendCode(const std::string& account, VerificationTypeEnum type, const std::function<void()>& onSent) {
    Ask("/glacier/account/verify", Named(account).Set("type", static_cast<int32_t>(type)),
        [onSent](const JsonValue&) { onSent(); });
}

}  // namespace

bool GlacierImpl::IsShowCn() {
    return PublishHelper::ChannelId() == PublishChannelConstant::PUBLISH_KEL_DeveloperTest ||
           PublishHelper::IsKEL_CN_Channel();
}

bool GlacierImpl::CheckUserAccount(const std::string& text) {
    return IsShowCn() ? AccountChecks::CheckIsPhoneNumberFormat(text) : AccountChecks::CheckIsMailFormat(text);
}

bool GlacierImpl::CheckPassWord(const std::string& passWord) {
    const char* wrong = AccountChecks::WrongWithPassWord(passWord);
    if (wrong && *wrong) ToastOf(wrong);
    return !wrong;
}

void GlacierImpl::LoginGlacierAccount(const std::string& account, const std::string& passWord) {
    Ask("/glacier/account/loginByPassword", Named(account).Set("password", Md5Text(passWord)), &OnSignedIn);
}

void GlacierImpl::CreateGlacierAccount(const std::string& account, const std::string& passWord,
                                       const std::string& verification) {
    Ask("/glacier/account/create", Named(account).Set("verify", verification).Set("password", Md5Text(passWord)),
        &OnSignedIn);
}

void GlacierImpl::ChangeGlacierPassword(const std::string& account, const std::string& passWord,
                                        const std::string& verification) {
    Ask("/glacier/account/modify", Named(account).Set("verify", verification).Set("password", Md5Text(passWord)),
        [](const JsonValue&) { MessageBroker::Publish(GlacierAccountMessage_ChangeSuccess()); });
}

void GlacierImpl::VerificationGlacierAccount(const std::string& account, VerificationTypeEnum type) {
    SendCode(account, type, [] { MessageBroker::Publish(GlacierAccountMessage_VerifySuccess()); });
}

// Sends the code together with a new password.
void GlacierImpl::ForgetGlacierAccount(const std::string& account) {
    SendCode(account, VerificationTypeEnum::ChangePassWord,
             [] { MessageBroker::Publish(GlacierAccountMessage_ForgetSuccess()); });
}

void GlacierImpl::BindInfoGlacierAccount(const std::string& uuid) {
    Ask("/game/account/getInfo", JsonValue().Set("uuid", uuid), [](const JsonValue& data) {
        GlacierAccountMessage_BindInfo told;
        for (const JsonValue& each : data["list"].Items())
            told.BindInfos.push_back({.HasBind = each["bind"].ToBool(),
                                      .Type = static_cast<GlacierGameEnum>(each["type"].ToInt(-1)),
                                      .Name = each["name"].ToText(),
                                      .PicUrl = each["pic_url"].ToText(),
                                      .StoreUrl = each["store_url"].ToText(),
                                      .StoreUrlIOS = each["store_url_ios"].ToText()});
        MessageBroker::Publish(told);
    });
}
