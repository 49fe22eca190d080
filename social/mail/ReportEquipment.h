#pragma once
// Plane equipment in reports.

#include "airforce/core/AirforceTypes.h"

class AirplaneEquipInfo;
class SFSArray;

namespace Mail {

RefList<AirplaneEquipInfo> ReadReportEquipment(const SFSArray& pieces);
// What one piece gives: its own effects, those that it rolled and, if it counts, all that its series can give.
void AddEquipmentEffects(AfEffects& sum, const AirplaneEquipInfo& piece, bool withSeries);
// Those that work where the report comes from.
AfEffects EffectsThatWorkOn(EnumBehaviorType behavior, const AfEffects& effects);

}  // namespace Mail
