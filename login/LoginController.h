/*
 * DoLogin subscribes to the connection before it sends, and the private handlers turn the
 * connection's events into the two public actions, to which LoginSystem listens from its
 * constructor.
 */
#pragma once
// Sends the login, and tells how it went.

#include "app/KelBaseSystem.h"
#include "engine/core/SafeAction.h"
#include "login/LoginError.h"

class LoginSystem;

class LoginController : public KelSystemController<LoginSystem> {
public:
    using KelSystemController::KelSystemController;

    SafeAction<> OnLoginSucess;
    SafeAction<KELLoginError> OnLoginError;

    void DoLogin();
    void DoLogout();

protected:
    void OnUnloaded() override;

private:
    void OnLoggedIn();
    void OnLoginFailed();
    void OnDisconnected();
    void OnLoggedOut();
};
