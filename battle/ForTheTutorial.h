#pragma once
// What the tutorial needs of the battles, their campaign map and their events.

#include "engine/core/SafeAction.h"
#include "engine/core/Unbuilt.h"
#include "engine/object/Node.h"

class HeroCardInfo;
class ITouchable;
class SFSObject;
class UIView;

struct RTSPlugLoadAnimationOver {};  // at the end of AnimationStartBattle
struct RTSGuideShowBottomAttack {};  // the opening movie is over
struct RTSFirstRechargeAni {};

struct RTSNamedEntity {
    Ref<Node> Object;
    Callback<> OnClick;  // none for what takes no taps
};

namespace CurrentBattle {

enum class EnumUnitForce { Attacker = 0, Defender = 1 };
constexpr int32_t FIRSTTRY_ID = 9998;

inline bool Exists() { return Unbuilt(); }  // its layer
inline int32_t Id() { return Unbuilt(); }   // of the preparation data
inline bool IsWin() { return Unbuilt(); }
inline RTSNamedEntity FindEntity(const Function<bool, std::string>& hasName) { return Unbuilt(), RTSNamedEntity(); }
inline void SetLifeShieldEffectRatio(EnumUnitForce force, float ratio) { Unbuilt(); }  // of each such unit
inline void AnimationStartBattle() { Unbuilt(); }
inline void SilentDownloadRtsAsset_EndGuide() { Unbuilt(); }
// As the reply to an RTSClimbAttackCmd of RTS_CLIMBTOWER; the climb's attack type is None before it, and Attack after.
inline void OnResponseClimbAttack(const SFSObject& data, int32_t id, int32_t pos) { Unbuilt(); }
inline void SetOnlyAttacker(Ptr<HeroCardInfo> hero) { Unbuilt(); }  // AttackerConfigs and the formation's record
inline void PrepareMap() { Unbuilt(); }
// RTSBattleResultVictoryView with what ParseBattleOverData finds; no tap beside it closes it.
inline void LaunchVictoryView(int32_t levelId, const SFSObject& params) { Unbuilt(); }
inline void SendClimbTowerResult(int32_t id, int32_t pos, bool win) { Unbuilt(); }  // RTSFightResultCmd_ClimbTower

}  // namespace CurrentBattle

namespace RTSZone {
inline bool Exists() { return Unbuilt(); }  // its layer
inline bool IsPassLvBuGameLevel() { return Unbuilt(); }
inline int64_t RefreshBossCDTime() { return Unbuilt(); }
inline RTSNamedEntity FindNodeEntity(std::string_view name) { return Unbuilt(), RTSNamedEntity(); }
}  // namespace RTSZone

namespace RTSPlug {
inline bool Switch() { return Unbuilt(); }
inline void CreateAttackFromImmediately() { Unbuilt(); }
}  // namespace RTSPlug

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
