#pragma once
// The battles that play by themselves, one after the other, in the short campaign. The attackers continue from each
// battle to the next.

#include "app/KelBaseSystem.h"
#include "battle/flow/BattleGameTypes.h"
#include "engine/time/Routine.h"
#include "heroes/core/HeroCardInfo.h"

class BattleUnitConfig;
class RTSPlugSystem;
class RTSUnitClusterConfig;

class RTSPlugAnimationContainer : public KelSystemController<RTSPlugSystem> {
public:
    using KelSystemController::KelSystemController;

    void ParseFrom(const SFSObject& data);

    // ---- for who fights there. Without the system they do nothing and answer none ----
    static Ref<RTSUnitClusterConfig> GetBattleEnemyConfig(const std::string& heroUuid);
    static Ref<HeroCardInfo> GetHeroCardInfo(const std::string& heroUuid);
    static void ResetAnimationIndex();
    static void ReloadAnimation(float delay);  // starts the next battle after a delay in seconds
    static void StopAnimation();               // he begins a battle of his own: no further one starts
    static void CreateAttackFromImmediately();

private:
    void OnUnloaded() override { mRunning.Stop(); }
    static Ptr<RTSPlugAnimationContainer> Current();
    void ParseLevel(const std::string& json);
    static void FocusBattleCenter();
    Routine StartNextAnimation(float delay);

    std::vector<RefList<BattleUnitConfig>> mDefenders;  // those of each battle
    RefList<BattleUnitConfig> mAttackers;               // the same ones in all battles
    HeroCards mHeroes;
    RefList<RTSUnitClusterConfig> mTroops;  // of all heroes, on both sides
    size_t mCurrentAnimation = 0;
    bool mHasLoadedAttackers = false;
    Routine mRunning;
};
