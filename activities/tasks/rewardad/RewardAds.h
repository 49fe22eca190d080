#pragma once
// Rewards for watching videos, for other features. They check `ShowEntrance` before they offer a video.

#include <string>

#include "engine/core/Callback.h"

namespace RewardAds {

// The server's numbers. No feature offers a video for the last two.
enum class EnumAdType : int32_t { RANDOM_RWD = 0, BUILD_UPGRADE_QUEUE = 1, HERO_LOTTERY = 2, SIGN_IN_LOTTERY = 3 };

struct Offer {
    int32_t Count = 0;   // videos left
    int32_t CdTime = 0;  // world seconds: when the next one is available
};

constexpr bool ShowEntrance(EnumAdType) { return false; }  // videos are switched off everywhere
Offer GetOffer(EnumAdType adType);
int32_t MinSpeedUpTime();  // minutes that a video saves in a queue
int32_t MaxSpeedUpTime();

// Asks for his consent if it must, plays a video, and claims its reward, even if the window that offered it has closed
// meanwhile. `uid` is the queue's.
void PlayAd(EnumAdType adType, const std::string& uid, Callback<> onPaid);

// ---- its steps, in this order ----
bool NeedShowRewardAdConfirmDialog();
void ShowRewardAdConfirmDialog(Callback<> play);
// Tells the server that a video begins.
void ActivateRewardAd(EnumAdType adType, const std::string& uid, Callback<> onReply);
void GetAdRwd(EnumAdType adType, const std::string& uid, Callback<> onReply);  // after the video

// Whether the player allows personalized advertising. 1: yes, 2: no.
int32_t GetCustomAdSetting();
void UpdateCustomAdSetting(bool showCustomAd);

}  // namespace RewardAds
