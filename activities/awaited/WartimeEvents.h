#pragma once
// What the hospital needs of the four kingdoms.

#include <optional>

#include "engine/core/OrderedMap.h"
#include "engine/core/Unbuilt.h"

namespace FourKing {
struct HospitalTerms {
    int64_t FourKingScore = 0;
    OrderedMap<std::string, int32_t> VirtualHospitalScoreDic;  // the price of a soldier, by his level
    int32_t WoundedAutoCureReduce = 0;                         // percent
};
inline std::optional<HospitalTerms> CurrentHospitalTerms() {
    Unbuilt();
    return {};
}
}  // namespace FourKing
