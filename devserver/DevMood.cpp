#include "devserver/DevMood.h"

#include <algorithm>

#include "devserver/DevValue.h"
#include "engine/core/Slot.h"

namespace {

Slot<DevMood> mood;
Slot<DevLine> lateLine;

}  // namespace

DevMood& DevMood::Now() { return *mood; }

DevLine& DevLine::Now() { return *lateLine; }

SFSObject DevLine::AsSent(const SFSObject& data) const {
    return SendsOtherLists ? DevValue(data).WithOtherLists().ToObject() : data;
}

double DevLine::DelayLeft(const DevAnswer& how) const { return std::max(0.0, how.delay - Lateness); }
