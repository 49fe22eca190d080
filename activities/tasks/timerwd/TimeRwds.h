#pragma once
// The rewards for being online, for other features. Times are world seconds.

#include <cstdint>
#include <optional>

class SFSObject;

namespace TimeRwd {

std::optional<int64_t> NextRewardTime();  // none without the event
bool ShouldShowEnter();                   // his headquarters are high enough
void ShortCutClick();                     // called by the main screen's button
void ParseData(const SFSObject& data);    // rewards that the game assistant has collected

}  // namespace TimeRwd
