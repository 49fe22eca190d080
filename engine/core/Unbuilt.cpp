#include "engine/core/Unbuilt.h"

#include <unordered_set>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"

// By the place of their names, which the linker keeps once: some are called thousands of times in a frame.
static Slot<std::unordered_set<const char*>> toldUnbuilt;

Unbuilt::Unbuilt(std::source_location where) {
    if (toldUnbuilt->insert(where.function_name()).second) Log::Info("Not built yet: {0}", where.function_name());
}
