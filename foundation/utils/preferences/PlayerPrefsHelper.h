#pragma once
// A handful of preferences that have names.

#include <cstdint>

namespace PlayerPrefsHelper {

int32_t UnpackBox();
void SetUnpackBox(int32_t value);
int32_t LeagueRankTomorrow();  // the league's guide rests until then
void SetLeagueRankTomorrow(int32_t worldTime);
bool GetLeagueRankGuide();
void SetLeagueRankGuide(bool isGuided);
// Whether a gift of the exchange still reminds the player; at first it does.
bool GetChristmasPveRecharge(int32_t id);
bool ChangeChristmasPveRecharge(int32_t id);  // answers the new value

}  // namespace PlayerPrefsHelper
