#pragma once
// Spreads the work of many units over the frames: so many searches for a target and for a place in each, and buildings that
// begin one after the other.

#include <cstdint>

namespace FrequencyProperty {

bool GetToken_SoldierFindTarget();
bool GetToken_SoldierFindPlot();

int32_t TakeMapUnitToken();  // from 0
void ClearMapUnitToken();    // a battle's defenders are about to be made

}  // namespace FrequencyProperty
