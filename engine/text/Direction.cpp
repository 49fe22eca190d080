/*
 * Keeps the one text direction that its callers share, left to right until it is set.
 */
#include "engine/text/Direction.h"

#include "engine/core/Slot.h"

namespace {
struct Direction {
    bool rightToLeft = false;
};
Slot<Direction> direction;
}  // namespace

bool TextDirection::IsRightToLeft() { return direction->rightToLeft; }
void TextDirection::SetRightToLeft(bool rightToLeft) { direction->rightToLeft = rightToLeft; }
