#pragma once
// The rules behind a battle's controls: the order of heroes and skills, which skills count, how much morale he begins
// with and how it grows, and which rewards are announced.

#include "engine/core/Disposable.h"
#include "ui/items/ItemPresenterInfo.h"

class RTSBattleLayer;

class RTSBattleUIController : public Counted {
public:
    static constexpr int32_t MAX_TROOPNUM = 8, MAX_SLOTNUM = 9;  // buttons: a skill for each troop, and the move skill
    static constexpr int32_t Passive_Skill_Morale_GrowUp_Interval = 10;    // seconds
    static constexpr int32_t Passive_Skill_Morale_GrowUp_Value_Max = 150;  // in one battle

    explicit RTSBattleUIController(RTSBattleLayer& layer) : mLayer(layer) {}

    int32_t MovePower = 0;                            // 0: there is no move skill; all other values do the same
    std::vector<std::string> ActiveSkillHeroUidList;  // the strongest for each kind of skill

    void InitTroop();     // sorts the attackers: vehicles, commandos, helicopters, others
    void InitRtsSkill();  // sorts them by their skills, for the whole battle
    void HandleBuffs();
    ItemPresenterInfoList GetPreviewRewards() const;
    void Clear();

private:
    void GrowMorale();

    RTSBattleLayer& mLayer;
    DisposableGroup mDisposables;
    int32_t mGrownMorale = 0;
};
