#pragma once
// The military ranks for other features.

#include <string>

#include "engine/reactive/ReactiveProperty.h"

namespace MilitaryRank {

bool IsInActivity();             // the event exists, and runs; false before the login
ReactiveProperty<bool>& Bulb();  // its red dot; only while it runs
std::string GetMilitaryRankName(int32_t rank);
std::string GetMilitaryRankIcon(int32_t rank);  // a downloaded picture
void RefreshRewardTips();                       // asks the server whether something can be claimed, if it runs
void ShowView();                                // only while it runs

}  // namespace MilitaryRank
