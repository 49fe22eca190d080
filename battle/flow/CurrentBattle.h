#pragma once
// For the scenes around a battle and for the tutorial, which ask without its layer at hand. Without one, they hear what a
// battle answers that hasn't begun.

#include "battle/flow/BattleGameTypes.h"
#include "engine/core/Callback.h"
#include "engine/math/Vector.h"
#include "engine/object/Node.h"

class HeroCardInfo;
class SFSObject;
enum class EnumUnitForce;

struct RTSNamedEntity {
    Ref<Node> Object;
    Callback<> OnClick;  // none for what takes no taps
};

namespace CurrentBattle {

constexpr int32_t FIRSTTRY_ID = 9998;

bool Exists();  // its layer
int32_t Id();   // of the preparation data
EnumRTSGameType GameType();
bool IsWin();
float MaxCameraFov();  // by its ground
bool GetCameraOffset(Vector2& offset);
RTSNamedEntity FindEntity(const Function<bool, std::string>& hasName);

// ---- the beginner's battle, which no server knows ----
void AnimationStartBattle();
void SilentDownloadRtsAsset_EndGuide();
void SetLifeShieldEffectRatio(EnumUnitForce force, float ratio);  // of each such unit
// As the reply to a climb attack on the campaign; its type is none before it, and an attack after.
void OnResponseClimbAttack(const SFSObject& data, int32_t id, int32_t pos);
void SetOnlyAttacker(Ptr<HeroCardInfo> hero);
void PrepareMap();
void LaunchVictoryView(int32_t levelId, const SFSObject& params);
void SendClimbTowerResult(int32_t id, int32_t pos, bool win);

}  // namespace CurrentBattle
