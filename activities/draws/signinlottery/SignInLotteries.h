#pragma once
// What others ask of the daily wheel.

#include <cstdint>

namespace SignInLottery {

int32_t LotteryCount();  // draws that he has left
void ShowView();

}  // namespace SignInLottery
