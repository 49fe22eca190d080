#pragma once
// What battle comes, or runs: whoever starts one writes it here, and the record stays for the next.

#include <map>
#include <vector>

#include "battle/flow/BattleGameTypes.h"
#include "engine/reactive/ReactiveProperty.h"
#include "scene/core/SceneTypes.h"

class ItemPresenterInfo;

class BattleMapPreparationData : public Counted {
public:
    BattleMapPreparationData();
    ~BattleMapPreparationData() override;

    // ---- the battle ----
    EnumRTSClimbAttack_Type ClimbAttackType = EnumRTSClimbAttack_Type::None;
    EnumRTSGameType GameType = EnumRTSGameType::None;
    int32_t Id = 0, Pos = 0;   // its level; for a world boss his id
    int32_t PveRoomIndex = 0;  // the campaign's level from which it was started, 1 to 54: it has a ground of its own
    std::string CrazyrobotID;  // empty: no robot takes part
    int32_t MoraleAddByPersonalBoss = 0;
    RefList<ItemPresenterInfo> RewardList;  // announced by a personal boss
    bool UseMapDataBackGroundName = false;  // for one entry; else the kind of battle chooses
    EnumRtsBackgroundName BackgroundName = EnumRtsBackgroundName::ShaFa;

    // ---- while it runs ----
    ReactiveProperty<float> BossLifeMaxValue{1}, BossLifeCurValue{0};
    std::map<int32_t, std::string> DamageValueCache;  // the floating numbers as texts
    bool IsJumpHpItem = true;                         // changes of life show such numbers
    bool ManagerAvailable = true;                     // what is dragged may stand there

    // ---- the one before ----
    SceneType PreSceneType = SceneType::Login;
    EnumRTSGameType PreGameType = EnumRTSGameType::None;
    bool LastWin = false;
    bool ResWin = false;          // that of a resource level
    bool RTSPLugLastWin = false;  // that was the last place of its chapter
    bool AutoOpenActivityBoss = false;
};
