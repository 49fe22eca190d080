#pragma once
// Calls to the phone's own code: a static method of a named class. Each call goes to a handler in a table. The game's
// table holds what a desktop answers truthfully; tests put handlers of their own before it.
//
//   PhoneBridge::Call("org.petrel.utils.DeveiceUtil", "getCountry").ToText()

#include <functional>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/data/JsonValue.h"

// There is no such class or method.
struct BridgeError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

using BridgeArguments = std::vector<JsonValue>;  // numbers, truths and texts; bytes are a text
using BridgeHandler = std::function<JsonValue(const BridgeArguments&)>;

struct BridgeAnswer {
    const char* className;
    const char* method;
    JsonValue (*handler)(const BridgeArguments&);
};
std::span<const BridgeAnswer> DesktopAnswers();  // the game's table

namespace PhoneBridge {

JsonValue Call(const std::string& className, const std::string& method, const BridgeArguments& arguments = {});
void Answer(const std::string& className, const std::string& method, BridgeHandler handler);

// A message from the phone's code to the game: an operation and a text. It is delivered in the next frame.
void Tell(const std::string& operation, const std::string& text = {});
void Hear(const std::string& operation, Callback<std::string> call);

}  // namespace PhoneBridge
