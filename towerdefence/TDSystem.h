#pragma once
// The tower defence, as far as the rest of the game hangs on it: whoever has come far enough there may enter his city.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class TDSystem : public KelBaseSystem {
public:
    static constexpr int32_t UNLOCK_HOME_STAGE = 20;

    explicit TDSystem(KelSystemManager& manager) : KelBaseSystem(manager) {}

    struct {
        int32_t CurStage = 1, MaxStage = 0;  // the one to play next, and the highest one that was won
    } BattleDataManager;
    bool IsUnlockHome() const { return BattleDataManager.MaxStage >= UNLOCK_HOME_STAGE; }
    int32_t GetUnlockHomeStage() const { return UNLOCK_HOME_STAGE; }

    void UpdateUnLockTowerLevelInfo(const std::string& config) { Unbuilt(); }
    void EnterTowerGame(bool showHangUpAlert);
    bool ShowHangUpAlert = false;  // for the game's main window: what was earned meanwhile

    bool OnInitialize(const SFSObject* data) override;

private:
    void SynStage(const SFSObject& data);
};
