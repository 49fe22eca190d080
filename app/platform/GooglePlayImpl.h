#pragma once
// Google Play's achievements and leaderboards. Nothing happens on a device without its game services. The phone's code
// signs the player in first, if need be. Nobody calls the last three yet.

#include <cstdint>
#include <string>

namespace GooglePlayImpl {

bool IsSupported();  // by this device

void ShowAchievementsUI();
void ShowLeaderboardUI();
void UnloclAchievement(const std::string& achievementID);
void SubmitScore(int64_t score, const std::string& board);

}  // namespace GooglePlayImpl
