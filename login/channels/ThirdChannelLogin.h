#pragma once
// On the builds for Chinese app stores the player signs in with his store account before the game's own login. The
// store's code on the phone does it, and answers later:
//
//   DoChannelSDKLogin -> ... the store's screens ... -> OnCallThirdChannelSDKBlock({"code": 2, "playerId": "7", ...})
//
// The login's scene waits until CurChannelLoginStatus is LoginSuccessed.

#include <string>

#include "engine/core/Ref.h"
#include "engine/data/JsonValue.h"

// Also the "code" of the phone's answers.
enum class ChannelLoginStatus : int32_t {
    InitError = 0,
    LoginFailed = 1,
    LoginSuccessed = 2,
    Logining = 3,
    LogoutSueessed = 4
};

enum class EPlatform : int32_t { None = 0, QQ = 1, WX = 2 };  // accounts of the YYB store

// The store account, as the login command sends it.
struct ChannelLoginInfo {
    std::string playerId, playerLevel, playerSSign, ts;  // playerSSign: the store's signature; ts: its time
    static constexpr int32_t ChannelWithAdId = 3;        // with any other the adId isn't sent
    int32_t channel = 1;                                 // as the store says
    std::string adId;
    JsonValue platformInfo{JsonValue::Kind::Object};

    void SetChannelLoginInfo(const JsonValue& answer);
};

class IThirdChannelLogin : public Counted {
public:
    virtual void DoChannelSDKInit() = 0;  // only after InitError: at first the store's code starts by itself
    virtual void DoChannelSDKLogin() = 0;
    // `values`: the time of his registration if it is his first login, else none. Only two stores want it.
    virtual void DoChannelSDKReportPlayerInfo(const std::vector<std::string>& values) = 0;
    virtual void DoChannelSDKLogout() = 0;  // the store's own question before the game ends
    virtual void OnChannelSDKInitError() = 0;
    virtual void OnChannelSDKLoginFailed() = 0;
    virtual void OnChannelSDKLoginSuccessed(const JsonValue& answer) = 0;
};

namespace ThirdChannelLoginHelper {

Ptr<IThirdChannelLogin> ChannelLogin();  // none on other builds
::ChannelLoginInfo& GetChannelLoginInfo();
ChannelLoginStatus CurChannelLoginStatus();
bool DonotCheckAuth();  // the server has checked the account in this run, or needn't

void BeginLogin(bool ruleAccepted);  // called twice by the login's scene: before and after a store's own rule
void AcceptUserRule();               // of that store
void CheckChannelLoginStatus();      // shows the buttons once the login has failed
void HandleChannelLoginFailed();
void CallYYBLoginAction(EPlatform platform);
void ChannelReLogin();  // forgets the account
void OnLetIn();         // after the game's own login: the server has checked the account

void OnCallThirdChannelSDKBlock(const std::string& jsonStr);  // the phone's answer

}  // namespace ThirdChannelLoginHelper
