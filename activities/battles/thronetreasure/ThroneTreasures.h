#pragma once
// What others ask of the throne's treasure. Without its event, or a plan, each answers nothing.

#include <cstdint>
#include <optional>

namespace ThroneTreasure {

// It is seen from its show time on, and can be claimed once the wait is over, for a while. World seconds.
struct Window {
    int64_t ShowTime = 0;
    int32_t WaitTime = 0, RewardTime = 0;

    int64_t Opens() const { return ShowTime + WaitTime; }
    int64_t Closes() const { return Opens() + RewardTime; }
};

bool IsThere();     // the server has told a plan
bool IsUnlocked();  // his headquarters are high enough for the main screen's button
std::optional<Window> GetCurrentReward();
std::optional<Window> GetNextReward();
bool ShouldShowEnter();  // the chest can be looked into now
void ShowView();         // the main screen's button
void ShowChest();
void ShowRewards();  // of its plan, in a list

}  // namespace ThroneTreasure
