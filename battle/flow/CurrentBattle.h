#pragma once
// Access to the battle for other scenes and the tutorial, without its layer. Questions can always be asked: if there is
// no layer, they are answered as for a battle that hasn't begun.

#include "battle/flow/BattleGameTypes.h"
#include "engine/core/Callback.h"
#include "engine/math/Vector.h"
#include "engine/object/Node.h"

class HeroCardInfo;
class SFSObject;
enum class EnumUnitForce;

struct RTSNamedEntity {
    Ref<Node> Object;
    Callback<> OnClick;
};

namespace CurrentBattle {

constexpr int32_t FIRSTTRY_ID = 9998;  // the level of the first try, with a hero that is lent

bool Exists();  // whether the battle's layer is there
int32_t Id();   // the level's id, from the preparation data
EnumRTSGameType GameType();
bool IsWin();
float MaxCameraFov();  // how far the camera can zoom out over this battle's ground
bool GetCameraOffset(Vector2& offset);
RTSNamedEntity FindEntity(const Function<bool, std::string>& hasName);

// ---- the beginner's battle: the server only gets its result ----
void SilentDownloadRtsAsset_EndGuide();
void SetLifeShieldEffectRatio(EnumUnitForce force, float ratio);  // of all on that side
void LaunchVictoryView(const SFSObject& params);
void SendClimbTowerResult(int32_t id, int32_t pos, bool win);

// ---- the same, but these throw if there is no layer: ask Exists() first ----
void AnimationStartBattle();
// Handles `data` like the reply to an attack in the campaign, but opens no window to choose troops.
void OnResponseClimbAttack(const SFSObject& data, int32_t id, int32_t pos);
void SetOnlyAttacker(Ptr<HeroCardInfo> hero);
void PrepareMap();

}  // namespace CurrentBattle
