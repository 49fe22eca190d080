#include "devserver/DevLine.h"

#include <algorithm>

#include "devserver/DevValue.h"
#include "engine/core/Slot.h"

namespace {

Slot<DevLine> line;

}  // namespace

DevLine& DevLine::Current() { return *line; }

SFSObject DevLine::AsSent(const SFSObject& data) const {
    return SendsOtherLists ? DevValue(data).WithOtherLists().ToObject() : data;
}

double DevLine::DelayLeft(const DevAnswer& how) const { return std::max(0.0, how.delay - Lateness); }
