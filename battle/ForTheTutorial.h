#pragma once
// What the tutorial needs of the battles, their campaign map and their events.

#include "battle/BattleMessages.h"
#include "battle/campaign/RTSZone.h"
#include "battle/flow/CurrentBattle.h"
#include "engine/core/Unbuilt.h"

class UIView;

struct RTSGuideShowBottomAttack {};  // the opening movie is over
struct RTSFirstRechargeAni {};

namespace RTSPlug {
constexpr bool Switch() { return false; }  // newcomers begin in the room of the short campaign
}

// Each an IGuideView (progression/tutorial/views/GuideOverlays.h), opened by ShowCustomEvtStepView.
namespace RTSGuideViews {
inline Ref<UIView> ShowRTSStrikeBackGuideView(int32_t step, Callback<int32_t> action) { return Unbuilt(), nullptr; }
inline Ref<UIView> ShowActivityPersonalBossGuide(int32_t step, Callback<int32_t> action) { return Unbuilt(), nullptr; }
inline Ref<UIView> ShowNewYearRtsGuide(int32_t step, Callback<int32_t> action) { return Unbuilt(), nullptr; }
}  // namespace RTSGuideViews

class VideoPlayerController : public Counted {
public:
    explicit VideoPlayerController(const std::string& videoName) { Unbuilt(); }

    bool PrepareCompleted = false;
    void PlayVideo(Callback<> completeAction) { Unbuilt(); }
    void StopVideo() { Unbuilt(); }
};
