#pragma once
// Spreads the work of many units over the frames: limits how many search for a target or a place in each frame, and
// lets buildings start one after the other.

#include <cstdint>

namespace FrequencyProperty {

// Whether one more unit may search in this frame. Each call that returns true uses up a turn.
bool GetToken_SoldierFindTarget();
bool GetToken_SoldierFindPlot();

int32_t TakeMapUnitToken();  // from 0
void ClearMapUnitToken();    // call it before a battle's defenders are created

}  // namespace FrequencyProperty
