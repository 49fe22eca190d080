/*
 * Logs a missing thing when the set of told texts takes its kind and name as new.
 */
#include "engine/core/Missing.h"

#include <set>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"

namespace {

Slot<std::set<std::string>> toldMissing;

}  // namespace

void TellMissing(std::string_view kind, std::string_view name) {
    const std::string what = Format("{0} {1}", kind, name);
    if (toldMissing->insert(what).second) Log::Error("there is no {0}", what);
}
