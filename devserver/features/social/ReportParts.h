#pragma once
// What several kinds of reports contain.

#include "devserver/features/worldmap/DevMarches.h"

namespace DevReports {

inline int32_t AsInt32(int64_t number) { return static_cast<int32_t>(number); }  // as the client reads counts

DevValue PersonRecord(DevPlayer& lord);
// Where a march has acted. With the kingdom, so that a tap on the place leads there from any other one.
DevValue PlaceOf(DevPlayer& lord, const DevValue& march);
DevValue HeroRecords(DevPlayer& lord, const DevValue& uuids);
DevValue EquipmentOf(DevPlayer& lord, const DevValue& plane);
DevValue EquipmentOnMarch(DevPlayer& lord, const DevValue& march);  // that of its plane; none: it has none
DevValue AmountRecords(const DevRewards& rewards, int32_t sign = 1);

}  // namespace DevReports
