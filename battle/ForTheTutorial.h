#pragma once
// What the tutorial needs of the battles, their campaign map and their events.

#include "battle/BattleMessages.h"
#include "battle/campaign/RTSZone.h"
#include "battle/flow/CurrentBattle.h"

struct RTSGuideShowBottomAttack {};  // the opening movie is over
struct RTSFirstRechargeAni {};

namespace RTSPlug {
constexpr bool Switch() { return false; }  // newcomers begin in the room of the short campaign
}  // namespace RTSPlug

// Films aren't played: the engine can't decode any. None is ever ready, and each is over at once, so whoever waits for one
// goes on.
class VideoPlayerController : public Counted {
public:
    explicit VideoPlayerController(std::string videoName) : VideoName(std::move(videoName)) {}

    const std::string VideoName;
    static constexpr bool PrepareCompleted = false;
    void PlayVideo(const Callback<>& completeAction) { completeAction(); }
    void StopVideo() {}
};
