#pragma once
// A handful of preferences that have names.

#include <cstdint>

namespace PlayerPrefsHelper {

// Nobody uses these two.
int32_t UnpackBox();
void SetUnpackBox(int32_t value);

int32_t LeagueRankTomorrow();  // world time until which the league's guide isn't shown, whoever plays on this device
void SetLeagueRankTomorrow(int32_t worldTime);
bool GetLeagueRankGuide();  // whether he has seen the league's guide
void SetLeagueRankGuide(bool isGuided);
// Whether the player is reminded of a gift in the exchange; true at first.
bool GetChristmasPveRecharge(int32_t id);
bool ChangeChristmasPveRecharge(int32_t id);  // answers the new value

}  // namespace PlayerPrefsHelper
