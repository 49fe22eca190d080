#include "devserver/DevMood.h"

#include "engine/core/Slot.h"

namespace {

Slot<DevMood> mood;

}  // namespace

DevMood& DevMood::Current() { return *mood; }
