/*
 * Sends requests for achievements and leaderboards to the phone's "GooglePlay" service. A request
 * first asks whether the device supports that service and is silently dropped if it doesn't, so
 * callers need no check of their own.
 */
#include "app/platform/GooglePlayImpl.h"

#include "engine/device/PhoneBridge.h"

namespace {

void TellGooglePlay(const char* method, const BridgeArguments& arguments = {}) {
    if (GooglePlayImpl::IsSupported()) PhoneBridge::Call("GooglePlay", method, arguments);
}

}  // namespace

bool GooglePlayImpl::IsSupported() { return PhoneBridge::Call("GooglePlay", "isSupported").ToBool(); }

void GooglePlayImpl::ShowAchievementsUI() { TellGooglePlay("showAchievements"); }
void GooglePlayImpl::ShowLeaderboardUI() { TellGooglePlay("showLeaderboard"); }

void GooglePlayImpl::UnloclAchievement(const std::string& achievementID) {
    TellGooglePlay("unlockAchievement", {achievementID});
}

void GooglePlayImpl::SubmitScore(int64_t score, const std::string& board) {
    TellGooglePlay("submitScore", {score, board});
}
