#pragma once
// Finds the emoji of a text, also those that are made of several characters.

#include <string>

#include "engine/core/Callback.h"

class PlaceMap;

namespace EmojiDataChecker {

// The text with the answer in place of each emoji; without a callback they go.
std::string FindAndReplaceEmojiString(const std::string& inputString,
                                      const Function<std::string, std::string>& onReplaceEmoji,
                                      PlaceMap* places = nullptr);

}  // namespace EmojiDataChecker
