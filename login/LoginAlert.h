#pragma once
// Questions of the login. They stay until they are answered.

#include <string>

#include "engine/core/Callback.h"

class UIAlertView;

struct LoginAnswer {
    std::string textKey;  // empty: the usual text
    Callback<> act;
    bool leaves = false;  // for another program: the question is still there when he comes back
};
void LoginAlert(const std::string& content, const LoginAnswer& first);
Ref<UIAlertView> LoginAlert(const std::string& content, const LoginAnswer& first, const LoginAnswer& second);

// For windows of other kinds that keep the player out: nothing covers them, and only their own buttons close them.
void HoldLogin(UIAlertView& window, const std::string& why);
