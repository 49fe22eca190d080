#pragma once
// What the speed-up window asks of the event that pays for watched videos.

#include <string>

#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"

enum class EnumAdType : int32_t { BUILD_UPGRADE_QUEUE = 1 };

namespace RewardAdvertisement {

struct QueueOffer {
    int32_t mQueueSpdUpCdTime = 0;  // world seconds of the next video
    int32_t mQueueSpdUpCount = 0;   // videos left
    int32_t MinSpeedUpTime = 0, MaxSpeedUpTime = 0;
};
inline QueueOffer GetQueueOffer() { return Unbuilt(); }
inline bool ShowEntranceInBuildingSpdUp(const std::string& queueUuid) { return Unbuilt(); }
inline bool NeedShowRewardAdConfirmDialog() { return Unbuilt(); }
inline void ShowRewardAdConfirmDialog(Callback<> play) { Unbuilt(); }
inline void ActivateRewardAd(EnumAdType adType, const std::string& uid, Callback<> onReply) { Unbuilt(); }
// What advertising may know of the player. 1: it may be made for him, 2: not.
inline int32_t GetCustomAdSetting() { return Unbuilt(); }
inline void UpdateCustomAdSetting(bool showCustomAd) { Unbuilt(); }
inline void GetAdRwd(EnumAdType adType, const std::string& uid, Callback<> onReply) { Unbuilt(); }

}  // namespace RewardAdvertisement
