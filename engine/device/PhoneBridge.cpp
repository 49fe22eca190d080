#include "engine/device/PhoneBridge.h"

#include <map>

#include "engine/core/Slot.h"

namespace {
Slot<std::map<std::pair<std::string, std::string>, BridgeHandler>> answers;
}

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
