#include "login/LoginController.h"

#include "foundation/basic/logging/CriticalEvent.h"
#include "login/LoginCommand.h"
#include "login/LoginSystem.h"
#include "login/session/SessionSystem.h"
#include "net/NetSystem.h"
#include "net/line/NetTiming.h"

void LoginController::DoLogin() {
    SFSClientAgent& sfs = Systems().Net()->SFS();
    sfs.OnLogined.AddListener({this, &LoginController::OnLoggedIn});
    sfs.OnLoginError.AddListener({this, &LoginController::OnLoginFailed});
    sfs.OnDisconnected.AddListener({this, &LoginController::OnDisconnected});
    Make<LoginCommand>(mParentSystem.Session.ServerInfo->GameUid)->Send();
    LoadingEvent::Trace("SendLoginCommand");
}

void LoginController::OnLoggedIn() {
    LoadingEvent::Trace("LoginCtrl.OnLoginSucess");
    Systems().Net()->SFS().OnLogined.RemoveListener({this, &LoginController::OnLoggedIn});
    NetTiming::End(EnumNetTimingType::Login);
    OnLoginSucess.Invoke();
}

void LoginController::OnLoginFailed() {
    KELLoginError error = Systems().Session()->LoginSessioner().LoginError;
    LoadingEvent::Trace(Format("OnLoginError:{0} {1}", error.KELErrorCode, static_cast<int32_t>(error.SFSErrorCode)));
    OnLoginError.Invoke(error);
}

// Also told when the server takes the player out of a room.
void LoginController::OnDisconnected() {
    if (!Systems().Net()->SFS().IsConnected()) OnLoginFailed();
}

// For the test panel. The connection tells of a logout as of a login that failed, so after a login OnLoginError is
// raised twice; LoginSystem does nothing about either.
void LoginController::DoLogout() {
    LoadingEvent::Trace("DoLogout");
    Systems().Net()->SFS().OnLoginError.AddListener({this, &LoginController::OnLoggedOut});
    Systems().Net()->Logout();
}

void LoginController::OnLoggedOut() {
    Systems().Net()->SFS().OnLoginError.RemoveListener({this, &LoginController::OnLoggedOut});
    OnLoginError.Invoke({EnumSFSErrorCode::USER_IS_ALREADY_LOGOUT, "manual"});
}

void LoginController::OnUnloaded() {
    if (Ptr<NetSystem> net = Systems().Net(); net != nullptr)
        for (auto* event : {&net->SFS().OnLogined, &net->SFS().OnLoginError, &net->SFS().OnDisconnected})
            event->RemoveListenersOf(this);
}
