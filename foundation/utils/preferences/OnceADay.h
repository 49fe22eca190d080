#pragma once
// What happens once a day, such as a pop-up or a red dot: the device keeps when it last did. Days begin at midnight in
// UTC.
//
//   if (WasToday(key)) return;
//   KeepAsToday(key);
//
// UserDefaultSecured::KeyForUserId makes the key one of the player's own.

#include <string>

bool WasToday(const std::string& key);
void KeepAsToday(const std::string& key);
