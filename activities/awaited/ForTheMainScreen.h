#pragma once
// What the main screen, bubbles and ring menus ask of events. Without its event, each answers nothing.

#include <optional>
#include <string>

#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"

class SFSObject;

// TimeRwdOperation; times are world seconds.
namespace TimeRwd {
inline std::optional<int64_t> NextRewardTime() { return Unbuilt(), std::nullopt; }
inline bool ShouldShowEnter() { return Unbuilt(); }
inline void ShortCutClick() { Unbuilt(); }
inline void ParseData(const SFSObject& data) { Unbuilt(); }
}  // namespace TimeRwd

// ThroneTreasureOperation: a treasure is announced, and after a wait can be claimed for a while.
namespace ThroneTreasure {
struct Window {
    int64_t ShowTime = 0;
    int32_t WaitTime = 0, RewardTime = 0;
};
inline std::optional<Window> GetCurrentReward() { return Unbuilt(), std::nullopt; }
inline bool ShouldShowEnter() { return Unbuilt(); }
inline void ShowView() { Unbuilt(); }
}  // namespace ThroneTreasure

// Its advertisements of the type RANDOM_RWD. The callbacks run when the server has answered.
namespace RewardAdvertisement {
inline bool ShowEntranceInUIMain() { return false; }
inline int64_t UIMainCdTime() { return Unbuilt(); }
inline int32_t UIMainAdCount() { return Unbuilt(); }
inline bool NeedShowRewardAdConfirmDialog() { return Unbuilt(); }
inline void ShowRewardAdConfirmDialog(Callback<> playAd) { Unbuilt(); }
inline void ActivateRewardAd(Callback<> callback) { Unbuilt(); }
inline void GetAdRwd(Callback<> callback) { Unbuilt(); }
}  // namespace RewardAdvertisement

namespace CityEvents {
inline int32_t SignInLotteryCount() { return Unbuilt(); }
inline bool HasOpenedBusinessmenView() { return Unbuilt(); }
inline int64_t BusinessmenEndTime() { return Unbuilt(); }
inline void ShowBusinessmenView() { Unbuilt(); }
inline void ShowCentralizedStoreView() { Unbuilt(); }
inline bool HalloweenDisplayBubble() { return Unbuilt(); }
inline void ShowVoteView(const std::string& articleId) { Unbuilt(); }
}  // namespace CityEvents
