#pragma once

#include "config/general/PlayerTables.h"

namespace LorddetailsConfigSpec {
// The first line of the lord's page that shows this effect and explains it.
inline Ptr<const LorddetailsConfigLine> GetLorddetail(int32_t effectId) {
    for (const LorddetailsConfigLine& row : LorddetailsConfig::DataList())
        if (!row.Detail.empty() && std::ranges::count(row.Effect, std::to_string(effectId))) return &row;
    return nullptr;
}
}  // namespace LorddetailsConfigSpec
