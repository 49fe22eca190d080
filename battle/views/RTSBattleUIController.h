#pragma once
// Decides for the controls of a battle: in which order heroes and their skills stand, which skills count, what morale
// he begins with and how it grows, and which rewards are announced.

#include "engine/core/Disposable.h"
#include "ui/items/ItemPresenterInfo.h"

class RTSBattleLayer;

class RTSBattleUIController : public Counted {
public:
    static constexpr int32_t MAX_TROOPNUM = 8, MAX_SLOTNUM = 9;
    static constexpr int32_t Passive_Skill_Morale_GrowUp_Interval = 10;    // seconds
    static constexpr int32_t Passive_Skill_Morale_GrowUp_Value_Max = 150;  // in one battle

    explicit RTSBattleUIController(RTSBattleLayer& layer) : mBattle(layer) {}

    int32_t MovePower = 0;                            // with none there is no skill of moving
    std::vector<std::string> ActiveSkillHeroUidList;  // of each kind of skill the strongest

    void InitTroop();     // sorts who attacks: infantry, tanks, helicopters, and the others
    void InitRtsSkill();  // sorts them by their skills, and so they stay
    void HandleBuffs();
    ItemPresenterInfoList GetPreviewRewards() const;
    void Clear();

private:
    void ScheduleMoraleGrowUp();

    RTSBattleLayer& mBattle;
    DisposableGroup mDisposables;
    int32_t mPassive_Skill_Morale_GrowUp_Value_Current = 0;
};
