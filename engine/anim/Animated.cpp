/*
 * Keeps a list of the enabled components that move with game time and advances them once a frame,
 * each by the time since its own last advance.
 */
#include "engine/anim/Animated.h"

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/time/Clock.h"

namespace {
struct Running {
    std::vector<Animated*> all;  // none: switched off since the last frame
};
Slot<Running> running;
}  // namespace

void Animated::OnEnable() {
    lastAdvance = Clock::GameTime();
    running->all.push_back(this);
}

void Animated::OnDisable() {
    // Only blanks the entry: AdvanceAll may be walking the list by index, and erasing would shift
    // the rest.
    for (Animated*& each : running->all)
        if (each == this) each = nullptr;
}

void Animated::AdvanceAll() {
    double now = Clock::GameTime();
    // What is enabled during this loop lies beyond count and waits for the next frame.
    for (size_t i = 0, count = running->all.size(); i < count; ++i) {
        Ref<Animated> each = running->all[i];
        if (each == nullptr) continue;
        double passed = now - std::exchange(each->lastAdvance, now);
        Guard("an animation", [&] { each->Advance(passed); });
    }
    std::erase(running->all, nullptr);
}
