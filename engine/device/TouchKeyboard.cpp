/*
 * Opens keyboards through a replaceable maker, whose presence decides whether they are supported.
 */
#include "engine/device/TouchKeyboard.h"

#include "engine/core/Slot.h"

namespace {
Slot<Function<Ref<TouchKeyboard>, KeyboardRequest>> maker;
}

bool TouchKeyboard::IsSupported() { return static_cast<bool>(maker.Get()); }
// Ask IsSupported first: without a maker, there is nothing to call.
Ref<TouchKeyboard> TouchKeyboard::Open(const KeyboardRequest& request) { return maker.Get()(request); }
void TouchKeyboard::SetMaker(Function<Ref<TouchKeyboard>, KeyboardRequest> newMaker) {
    maker.Get() = std::move(newMaker);
}
