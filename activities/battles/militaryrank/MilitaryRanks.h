#pragma once
// The military ranks for other features. Each function may be called before the login, too.

#include <string>

#include "engine/reactive/ReactiveProperty.h"

namespace MilitaryRank {

bool IsInActivity();                            // the event exists, and runs
ReactiveProperty<bool>& Bulb();                 // its red dot; only while it runs
std::string GetMilitaryRankIcon(int32_t rank);  // a downloaded picture
void RefreshRewardTips();                       // asks the server whether something can be claimed
void ShowView();

}  // namespace MilitaryRank
