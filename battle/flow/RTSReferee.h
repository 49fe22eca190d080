#pragma once
// Decides when and how a battle ends: by time, by losses, or because the player gives up.

#include "engine/reactive/ReactiveProperty.h"
#include "scene/properties/processes/ProcessProperty.h"

class RTSActiveEntity;
class RTSBattleLayer;
class RTSFightResultCmd;
struct UnitList;

class RTSReferee : public Counted {
public:
    static constexpr int32_t BATTLE_LEFT_TIME = 300;  // seconds that a battle lasts

    RTSReferee();

    const Ref<UnitList> AllDefenders;                  // who lived when the battle began
    Ref<UnitList> FindAllAttackers() const;            // who lives now
    ReactiveProperty<int32_t> BattleRemainingTime{0};  // seconds
    int32_t SkillCount = 0;                            // of released skills
    int32_t SkillFlag = 0;                             // always 0; the server's result has a place for it

    void SetBattleLayer(RTSBattleLayer* layer) { mBattleLayer = layer; }
    void SetDefenderBase(Ptr<RTSActiveEntity> base);
    void PrepareAllDefenders();
    void StartBattle();
    bool InBattle() const { return mIsRunning; }
    void AddSkillCount() { ++SkillCount; }

    void OnNormalBuidingDead();  // weakens the base
    void OnBaseStationDead();    // he has won
    void OnBattleFailed();       // in some battles he wins even so: BattleGame::isAlwaysWon
    bool bAttackResult() const { return mHasWon; }
    void SetAttackResult(bool won);  // ends a running battle; the caller must continue with RTSBattleOver
    int32_t BattleStarNum() const;   // also tells who shows the stars
    void ParseAttackResult(RTSFightResultCmd& command);  // writes what the server hears of every battle into it

    void ClearOnExiting();
    void ClearOnLeave();

private:
    Routine Countdown();
    bool AllHeroesDead() const;
    bool AllEnemiesDead() const;
    bool IsRestRazed() const;
    void DecideDecreaseHpValue();
    void EndBattle(bool won);
    void StopUnits();

    RTSBattleLayer* mBattleLayer = nullptr;
    Ref<ProcessWithKeyProperty> mProcess = Make<ProcessWithKeyProperty>();
    Weak<RTSActiveEntity> mDefenderBase;
    int32_t mDefenderCountWithoutTrap = 0;
    float mDecreaseHpOnBuildingDead = 0;
    bool mIsRunning = false, mHasWon = false;
};
