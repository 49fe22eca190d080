/*
 * Takes the X server's time stamp of a mouse press from the current monotonic time, both in
 * milliseconds.
 */
#include "engine/draw/x11/PressAge.h"

#include <SDL_syswm.h>

#include <chrono>

std::optional<double> SecondsSincePress(const SDL_Event& message) {
    if (message.type != SDL_SYSWMEVENT || message.syswm.msg->subsystem != SDL_SYSWM_X11) return {};
    const XEvent& event = message.syswm.msg->msg.x11.event;
    if (event.type != ButtonPress) return {};
    using std::chrono::milliseconds, std::chrono::steady_clock;  // which is X11's clock, too
    const auto now = std::chrono::duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count();
    // With the clock at 2^32 + 50 and a press stamped 20, the cast leaves 30 ms, which gives 0.03.
    return static_cast<uint32_t>(now - static_cast<int64_t>(event.xbutton.time)) / 1000.0;  // it begins anew at 2^32
}
