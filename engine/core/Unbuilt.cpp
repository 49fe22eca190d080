#include "engine/core/Unbuilt.h"

#include <set>
#include <string_view>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"

static Slot<std::set<std::string_view>> toldUnbuilt;

Unbuilt::Unbuilt(std::source_location where) {
    if (toldUnbuilt->insert(where.function_name()).second) Log::Info("Not built yet: {0}", where.function_name());
}
