/*
 * Links slots through older into a list, which ClearAll empties from the newest on.
 */
#include "engine/core/Slot.h"

#include <stdexcept>

namespace {
SlotBase* newest = nullptr;
bool clearing = false;
}  // namespace

void SlotBase::Enlist() {
    if (clearing) throw std::logic_error("process-wide state was asked for during shutdown");
    if (std::exchange(listed, true)) return;
    older = newest;
    newest = this;
}

void SlotBase::ClearAll() {
    clearing = true;
    while (newest) {
        SlotBase* slot = newest;
        newest = slot->older;
        // Lets the slot enlist again when it is filled after a restart.
        slot->listed = false;
        slot->Empty();
    }
    clearing = false;
}
