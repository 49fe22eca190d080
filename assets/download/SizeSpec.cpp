/*
 * Picks the largest fitting unit for an amount of bytes, scales the amount to it and appends the
 * unit's name.
 */
#include "assets/download/SizeSpec.h"

#include <bit>
#include <cmath>
#include <iterator>

#include "engine/text/Format.h"

namespace {
constexpr const char* units[] = {"Bytes", "KB", "MB", "GB", "TB", "PB", "EB", "ZB"};
}

int32_t SizeSpec::GetByteUnitIndex(int64_t bytes) {
    // 1536 has 11 bits, so (11 - 1) / 10 gives 1, KB; 1023 has 10 bits and stays at 0. Zero and
    // negative amounts count as bytes.
    return bytes > 0 ? (std::bit_width(static_cast<uint64_t>(bytes)) - 1) / 10 : 0;
}

double SizeSpec::CalcSizeByIndex(int64_t bytes, int32_t unitIndex) {
    return std::ldexp(static_cast<double>(bytes), -10 * unitIndex);
}

std::string SizeSpec::GetAbbrForUnitIndex(int32_t unitIndex) {
    return unitIndex >= 0 && unitIndex < std::ssize(units) ? units[unitIndex] : "";
}

std::string SizeSpec::GetSizeDesc(int64_t bytes, std::string_view format) {
    if (bytes <= 0) return "0" + GetAbbrForUnitIndex(0);
    const int32_t unit = GetByteUnitIndex(bytes);
    return NumberText(CalcSizeByIndex(bytes, unit), format) + GetAbbrForUnitIndex(unit);
}
