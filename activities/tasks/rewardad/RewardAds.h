#pragma once
// What others ask of the event that pays for watched videos. A place that offers them asks `ShowEntrance` first.

#include <string>

#include "engine/core/Callback.h"

namespace RewardAds {

enum class EnumAdType : int32_t { RANDOM_RWD = 0, BUILD_UPGRADE_QUEUE = 1, HERO_LOTTERY = 2, SIGN_IN_LOTTERY = 3 };

struct Offer {
    int32_t Count = 0;   // videos left
    int32_t CdTime = 0;  // world seconds of the next one
};

constexpr bool ShowEntrance(EnumAdType) { return false; }  // no place offers videos
Offer GetOffer(EnumAdType adType);
int32_t MinSpeedUpTime();  // what a video takes off a queue
int32_t MaxSpeedUpTime();

// One video takes these four calls, in this order. `uid` is the queue's.
bool NeedShowRewardAdConfirmDialog();
void ShowRewardAdConfirmDialog(Callback<> play);
void ActivateRewardAd(EnumAdType adType, const std::string& uid, Callback<> onReply);
void GetAdRwd(EnumAdType adType, const std::string& uid, Callback<> onReply);  // once it was watched

// What advertising may know of the player. 1: it may be made for him, 2: not.
int32_t GetCustomAdSetting();
void UpdateCustomAdSetting(bool showCustomAd);

}  // namespace RewardAds
