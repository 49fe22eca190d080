/*
 * Connects the game with the phone's code in both directions. Calls are answered at once, by a
 * handler set with Answer or else by the desktop's table, while messages go through the timer to
 * one listener per operation.
 */
#include "engine/device/PhoneBridge.h"

#include <map>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/time/Timer.h"

namespace {
Slot<std::map<std::pair<std::string, std::string>, BridgeHandler>> answers;
Slot<std::map<std::string, Callback<std::string>>> listeners;
}  // namespace

JsonValue PhoneBridge::Call(const std::string& className, const std::string& method, const BridgeArguments& arguments) {
    const auto found = answers->find({className, method});
    if (found != answers->end()) return BridgeHandler(found->second)(arguments);  // a copy: it may replace itself
    for (const BridgeAnswer& each : DesktopAnswers())
        if (className == each.className && method == each.method) return each.handler(arguments);
    throw BridgeError("the device has no " + className + "." + method);
}

void PhoneBridge::Answer(const std::string& className, const std::string& method, BridgeHandler handler) {
    (*answers)[{className, method}] = std::move(handler);
}

void PhoneBridge::Tell(const std::string& operation, const std::string& text) {
    // The texts are copied, as the caller's may be gone by then. The listener is looked up on
    // delivery, so one that registers after Tell can still hear it.
    Timer::Post([operation, text] {
        const auto found = listeners->find(operation);
        if (found == listeners->end()) return Log::Error("nobody hears {0} of the phone", operation);
        // A copy, since the listener may replace itself through Hear.
        Callback<std::string>(found->second)(text);
    });
}

void PhoneBridge::Hear(const std::string& operation, Callback<std::string> call) {
    (*listeners)[operation] = std::move(call);
}
