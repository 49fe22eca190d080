#pragma once
// What may be typed as an account of the publisher, and how one is shown to others.

#include <string>

namespace AccountChecks {

bool CheckIsPhoneNumberFormat(const std::string& text);  // of China
bool CheckIsMailFormat(const std::string& text);         // it contains an address
// Passwords have 6 to 14 characters, letters and digits. Returns the text key of what is wrong: none for a valid
// password, "" for an empty one.
const char* WrongWithPassWord(const std::string& passWord);
std::string ChangeAccountName(const std::string& account);  // masked; "Bound" for a short one

}  // namespace AccountChecks
