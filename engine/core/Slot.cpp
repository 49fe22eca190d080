#include "engine/core/Slot.h"

#include <stdexcept>

namespace {
SlotBase* newest = nullptr;
bool clearing = false;
}  // namespace

void SlotBase::Enlist() {
    if (clearing) throw std::logic_error("process-wide state was asked for during shutdown");
    older = newest;
    newest = this;
}

void SlotBase::ClearAll() {
    clearing = true;
    while (newest) {
        SlotBase* slot = newest;
        newest = slot->older;
        slot->Empty();
    }
    clearing = false;
}
