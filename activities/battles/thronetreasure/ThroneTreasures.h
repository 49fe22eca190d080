#pragma once
// The throne's treasure for other features. Without its event or a plan, there is nothing to find or show.

#include <cstdint>
#include <optional>

namespace ThroneTreasure {

// The chest is visible from ShowTime (world seconds) on. After WaitTime it can be claimed, for RewardTime.
struct Window {
    int64_t ShowTime = 0;
    int32_t WaitTime = 0, RewardTime = 0;

    int64_t Opens() const { return ShowTime + WaitTime; }
    int64_t Closes() const { return Opens() + RewardTime; }
};

bool HasPlan();                            // the server has sent a plan
bool IsUnlocked();                         // his Command Centre is high enough for the main screen's button
std::optional<Window> GetCurrentReward();  // of the chest that is visible now; none: there is none
std::optional<Window> GetNextReward();     // of the one after that
bool ShouldShowEnter();                    // the chest can be looked into now
void ShowView();                           // what the main screen's button opens
void ShowChest();                          // only while it can be looked into
void ShowRewards();                        // of its plan, in a list

}  // namespace ThroneTreasure
