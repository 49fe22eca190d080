#pragma once
// Finds the emoji of a text, also those that are made of several characters.

#include <string>

#include "engine/core/Callback.h"

class PlaceMap;

namespace EmojiDataChecker {

// Replaces each emoji with the callback's result. Without a callback, emoji are removed. `places` learns where the
// characters have moved.
std::string FindAndReplaceEmojiString(const std::string& inputString,
                                      const Function<std::string, std::string>& onReplaceEmoji,
                                      PlaceMap* places = nullptr);

}  // namespace EmojiDataChecker
