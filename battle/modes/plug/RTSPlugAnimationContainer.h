#pragma once
// The battles that play by themselves in the short campaign's room, one after the other. The attackers go on from one to the
// next.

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
    static void ReloadAnimation(float delay);  // the next battle, so many seconds from now
    static void CreateAttackFromImmediately();

private:
    void OnUnloaded() override { mRunning.Stop(); }
    static Ptr<RTSPlugAnimationContainer> Current();
    void ParseLevel(const std::string& json);
    static void FocusBattleCenter();
    Routine StartNextAnimation(float delay);

    std::vector<RefList<BattleUnitConfig>> mAnimationConfigs;  // the defenders of each
    RefList<BattleUnitConfig> mAnimationConfigsHeroes;         // who attacks them all
    HeroCards mHeroCardInfos;
    RefList<RTSUnitClusterConfig> mEnemyList;
    size_t mCurrentAnimation = 0;
    bool mHasLoadAttackUnit = false;
    Routine mRunning;
};
