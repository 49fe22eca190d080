#pragma once
// Describes the next or current battle. Whoever starts a battle fills it in; the object is reused.

#include <map>
#include <vector>

#include "battle/flow/BattleGameTypes.h"
#include "engine/reactive/ReactiveProperty.h"
#include "scene/core/SceneTypes.h"

class ItemPresenterInfo;

class BattleMapPreparationData : public Counted {
public:
    BattleMapPreparationData();

    // ---- the battle ----
    EnumRTSClimbAttack_Type ClimbAttackType = EnumRTSClimbAttack_Type::None;
    EnumRTSGameType GameType = EnumRTSGameType::None;
    int32_t Id = 0, Pos = 0;   // of the level; for a world boss, Id is the boss's
    int32_t PveRoomIndex = 0;  // the place on the campaign's map, 1 to 54, or FIRSTTRY_ID; it decides the ground
    std::string CrazyrobotID;  // empty: no robot takes part
    int32_t MoraleAddByPersonalBoss = 0;    // what he gains every ten seconds of a fight against a personal boss
    RefList<ItemPresenterInfo> RewardList;  // announced by a personal boss; nobody reads it
    bool UseMapDataBackGroundName = false;  // used once; otherwise the kind of battle decides the ground
    EnumRtsBackgroundName BackgroundName = EnumRtsBackgroundName::ShaFa;

    // ---- while it runs ----
    ReactiveProperty<float> BossLifeMaxValue{1}, BossLifeCurValue{0};
    std::map<int32_t, std::string> DamageValueCache;  // the floating numbers as texts; nothing uses it yet
    bool IsJumpHpItem = true;                         // changes of life show such numbers
    bool ManagerAvailable = true;                     // the dragged unit can be placed there

    // ---- the one before ----
    SceneType PreSceneType = SceneType::Login;            // set, but nothing reads it yet
    EnumRTSGameType PreGameType = EnumRTSGameType::None;  // back in the campaign, the page of its event opens again
    bool LastWin = false;
    bool ResWin = false;                // he has won a resource level
    bool RTSPLugLastWin = false;        // he won the last level of a chapter
    bool AutoOpenActivityBoss = false;  // after this battle the world boss's event opens again
};
