#pragma once
// What others ask of the reward for being online. Times are world seconds.

#include <cstdint>
#include <optional>

class SFSObject;

namespace TimeRwd {

std::optional<int64_t> NextRewardTime();  // none without the event
bool ShouldShowEnter();                   // his headquarters are high enough
void ShortCutClick();                     // the main screen's button
void ParseData(const SFSObject& data);    // what the game assistant has collected

}  // namespace TimeRwd
