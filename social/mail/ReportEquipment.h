#pragma once
// Plane equipment in reports.

#include "heroes/core/behaviour/UserBehaviorFilter.h"
#include "social/reports/ReportEffects.h"

class AirplaneEquipInfo;

namespace Mail {

RefList<AirplaneEquipInfo> ReadReportEquipment(const SFSArray& pieces);
// What one piece gives: its own effects, those that it rolled and, if it counts, all that its series can give.
void AddEquipmentEffects(EffectValues& sum, const AirplaneEquipInfo& piece, bool withSeries);
void AddSeriesEffects(EffectValues& sum, const AirplaneEquipInfo& piece, int32_t count);  // of so many pieces of it
// Those that work where the report comes from.
EffectValues EffectsThatWorkOn(EnumBehaviorType behavior, const EffectValues& effects);

}  // namespace Mail
