#pragma once
// Plane equipment in reports.

#include "heroes/core/behaviour/UserBehaviorFilter.h"
#include "social/reports/ReportEffects.h"

class AirplaneEquipInfo;

namespace Mail {

RefList<AirplaneEquipInfo> ReadReportEquipment(const SFSArray& pieces);
// Adds a piece's own effects, its random ones and, if withSeries is set, all effects of its series.
void AddEquipmentEffects(EffectValues& sum, const AirplaneEquipInfo& piece, bool withSeries);
void AddSeriesEffects(EffectValues& sum, const AirplaneEquipInfo& piece, int32_t count);  // count: pieces of the series
// The effects that apply to this kind of action.
EffectValues EffectsThatWorkOn(EnumBehaviorType behavior, const EffectValues& effects);

}  // namespace Mail
