#pragma once
// The requests of the windows to the publisher's account service. A refusal is shown to the player here; the answer
// only says that there was one. Answers for a closed window are dropped, but the game always hears that an account is
// kept.

#include "engine/core/Callback.h"
#include "engine/data/JsonValue.h"
#include "settings/account/glacier/AccountManager.h"

namespace GlacierAccount {

// What a code is for. The pages ask only for the first two kinds.
enum class VerificationTypeEnum : int32_t {
    CreateAccount = 0,
    ChangePassword = 1,
    LoginAccount = 2,
    LogoutAccount = 3
};

namespace AccountMessageHelper {

using Answer = Callback<bool, std::string>;  // whether it went well; the service's code

// Codes of the service.
constexpr const char *succeeded = "0001", *tooManyErrors = "0010";
constexpr const char* codeIsOnItsWay = "0007";  // a verification code was sent a short time ago, and still counts

// ---- signing in. The account is then that of SettingInfo ----
void SendCreateAccount(const std::string& account, const std::string& password, const std::string& verification,
                       bool msgSwitch, const Answer& onCreateAccount);
// By the password or, without one, by the code. No page uses a code here yet.
void SendLoginAccount(const std::string& account, const std::string& password, const std::string& verification,
                      const Answer& onLoginAccount);
void SendChangePassword(const std::string& account, const std::string& password, const std::string& verification,
                        const Answer& onChanged);
void SendGetVerification(const std::string& account, VerificationTypeEnum type, const Answer& onGetVerification);

// ---- of the account in SettingInfo ----
void SendGetVerificationByUUid(const Answer& onGetVerification);
void SendGetAccountBindInfo(const Answer& onGetAccountBindInfo);                 // into TempData
void SendReceiveNews(int32_t gameType, bool isOn, const Answer& onReceiveNews);  // of one game
void SendReceiveNewsSwitch(bool msgSwitch, const Answer& onReceiveNewsSwitch);   // whether it wants any at all
// Deletes nothing yet: the service checks code and password. The next one deletes the account.
void SendDeleteAccount(const std::string& verification, const std::string& password, const Answer& onChecked);
void SendConfirmDeleteAccount(const std::string& verification, const std::string& password, const Answer& onDeleted);
void SendCancelDeleteAccount(const Answer& onCanceled);

void LogInformation(const std::string& hostUrl, const AccountLogInformation& information);

std::string ErrorText(const std::string& code, const std::string& serviceText);

// Sends one signed request, for code with windows of its own. The answer is the service's, or empty.
void SendRequest(const std::string& hostUrl, const char* path, const JsonValue& params,
                 const Callback<JsonValue>& onReply);

}  // namespace AccountMessageHelper

}  // namespace GlacierAccount
