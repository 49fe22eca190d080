#include "login/LoginController.h"

#include "foundation/basic/logging/CriticalEvent.h"
#include "login/LoginCommand.h"
#include "login/LoginSystem.h"
#include "login/session/SessionSystem.h"
#include "net/NetSystem.h"
#include "net/line/NetTiming.h"

void LoginController::DoLogin() {
    SFSClientAgent& sfs = Systems().Net()->SFS();
    sfs.OnLogined.AddListener({this, &LoginController::On_SFSLogined_Event});
    sfs.OnLoginError.AddListener({this, &LoginController::On_SFSLoginError_Event});
    sfs.OnDisconnected.AddListener({this, &LoginController::On_SFSDisconnected_Event});
    Make<LoginCommand>(mParentSystem.Session.ServerInfo->GameUid)->Send();
    LoadingEvent::Trace("SendLoginCommand");
}

void LoginController::On_SFSLogined_Event() {
    LoadingEvent::Trace("LoginCtrl.OnLoginSucess");
    Systems().Net()->SFS().OnLogined.RemoveListener({this, &LoginController::On_SFSLogined_Event});
    NetTiming::End(EnumNetTimingType::Login);
    OnLoginSucess.Invoke();
}

void LoginController::On_SFSLoginError_Event() {
    KELLoginError error = Systems().Session()->LoginSessioner().LoginError;
    LoadingEvent::Trace(Format("OnLoginError:{0} {1}", error.KELErrorCode, static_cast<int32_t>(error.SFSErrorCode)));
    OnLoginError.Invoke(error);
}

// Also told when the server takes the player out of a room.
void LoginController::On_SFSDisconnected_Event() {
    if (!Systems().Net()->SFS().IsConnected()) On_SFSLoginError_Event();
}

// For the test panel. The connection tells of a logout as of a login that failed, so after a login OnLoginError is
// raised twice; LoginSystem does nothing about either.
void LoginController::DoLogout() {
    LoadingEvent::Trace("DoLogout");
    Systems().Net()->SFS().OnLoginError.AddListener({this, &LoginController::On_SFSLoginOut_Event});
    Systems().Net()->Logout();
}

void LoginController::On_SFSLoginOut_Event() {
    Systems().Net()->SFS().OnLoginError.RemoveListener({this, &LoginController::On_SFSLoginOut_Event});
    OnLoginError.Invoke({EnumSFSErrorCode::USER_IS_ALREADY_LOGOUT, "manual"});
}

void LoginController::OnUnloaded() {
    if (Ptr<NetSystem> net = Systems().Net(); net != nullptr)
        for (auto* event : {&net->SFS().OnLogined, &net->SFS().OnLoginError, &net->SFS().OnDisconnected})
            event->RemoveListenersOf(this);
}
