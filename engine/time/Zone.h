#pragma once
// The device's time zone. Each moment has an offset of its own: daylight saving comes and goes.

#include <cstdint>

namespace Zone {

int OffsetAt(int64_t utcSeconds);          // from UTC, in seconds, with daylight saving
int StandardOffsetAt(int64_t utcSeconds);  // without it
bool IsDaylightAt(int64_t utcSeconds);

// For tests: "CET-1CEST,M3.5.0,M10.5.0/3", or none for the device's own.
void Set(const char* rule);

}  // namespace Zone
