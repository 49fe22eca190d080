#pragma once
// Amounts of bytes, and how a player reads them: "1.5KB".

#include <cstdint>
#include <string>
#include <string_view>

namespace SizeSpec {

// Both overflow from 2 GB (2048 MB) on, as they return only 32 bits.
constexpr int32_t FromKiloByte(int32_t count) { return count << 10; }
constexpr int32_t FromMegaByte(int32_t count) { return count << 20; }
constexpr int64_t ToKiloByte(int64_t bytes) { return bytes >> 10; }
constexpr int64_t ToMegaByte(int64_t bytes) { return bytes >> 20; }
constexpr float ToKiloByteAsFloat(int64_t bytes) { return static_cast<float>(bytes) / 1024; }
constexpr float ToMegaByteAsFloat(int64_t bytes) { return ToKiloByteAsFloat(bytes) / 1024; }

// A unit's index is its power of 1024: 0 for bytes, 1 for KB, 2 for MB and so on.
int32_t GetByteUnitIndex(int64_t bytes);
double CalcSizeByIndex(int64_t bytes, int32_t unitIndex);
std::string GetAbbrForUnitIndex(int32_t unitIndex);
// Uses the largest unit that gives at least 1. The number format is one like "f1".
std::string GetSizeDesc(int64_t bytes, std::string_view format);

}  // namespace SizeSpec
