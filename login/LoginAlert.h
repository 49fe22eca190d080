#pragma once
// Questions of the login. They stay until they are answered.

#include <string>

#include "engine/core/Callback.h"

struct LoginAnswer {
    std::string textKey;  // empty: the usual text
    Callback<> act;
};
void LoginAlert(const std::string& content, const LoginAnswer& first);
void LoginAlert(const std::string& content, const LoginAnswer& first, const LoginAnswer& second);
