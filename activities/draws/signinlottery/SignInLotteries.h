#pragma once
// The daily wheel for other features.

#include <cstdint>

namespace SignInLottery {

int32_t LotteryCount();  // draws that he has left
void ShowView();

}  // namespace SignInLottery
