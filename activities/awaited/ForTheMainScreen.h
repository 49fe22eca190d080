#pragma once
// What the main screen, bubbles and ring menus ask of events. Without its event, each answers nothing.

#include <optional>
#include <string>

#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"

// ThroneTreasureOperation: a treasure is announced, and after a wait can be claimed for a while.
namespace ThroneTreasure {
struct Window {
    int64_t ShowTime = 0;
    int32_t WaitTime = 0, RewardTime = 0;
};
inline bool IsThere() { return Unbuilt(); }
inline std::optional<Window> GetCurrentReward() { return Unbuilt(), std::nullopt; }
inline std::optional<Window> GetNextReward() { return Unbuilt(), std::nullopt; }
inline bool ShouldShowEnter() { return Unbuilt(); }
inline void ShowView() { Unbuilt(); }
inline void ShowRewards() { Unbuilt(); }  // of its plan, in a list
}  // namespace ThroneTreasure

namespace CityEvents {
inline bool HasOpenedBusinessmenView() { return Unbuilt(); }
inline int64_t BusinessmenEndTime() { return Unbuilt(); }
inline void ShowBusinessmenView() { Unbuilt(); }
inline void ShowCentralizedStoreView() { Unbuilt(); }
inline void ShowVoteView(const std::string& articleId) { Unbuilt(); }
}  // namespace CityEvents
