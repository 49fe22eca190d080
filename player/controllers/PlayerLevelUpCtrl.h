#pragma once
// Each level of the lord has a reward on the server, which is claimed one level at a time.

#include "app/KelBaseSystem.h"
#include "scene/core/SceneTypes.h"

class PlayerSystem;

// What is shown of one level.
struct PlayerLevelUpgradeModel {
    int32_t Level = 0;  // as told; the window shows the one after LordInfo::LevelUp
    std::string Name, LevelItem, LevelNum, UnlockTalent, TalentRes;
    int64_t UpdateAddPower = 0, Power = 0;   // what the level adds, and the total that is shown
    int32_t GoldValue = 0, SilverValue = 0;  // points for talents
};

class PlayerLevelUpCtrl : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    PlayerLevelUpgradeModel UpgradeModel;

    bool IsAutoPopup() const;    // a level isn't claimed yet
    void StartGameLevelCheck();  // opens the window if a level isn't claimed
    // isDecreasePower: the level's power is part of the player's total already.
    void ReceiveLevelUp(const SFSObject& data, bool isDecreasePower);
    void SendRewardCommand();  // claims the next level

private:
    void StartFromLord();
    void RefreshData();
    void DecreasePower() { UpgradeModel.Power -= UpgradeModel.UpdateAddPower; }
    void QueueWindow();
    void OnSceneEntered(SceneType lastScene, SceneType currentScene);
    void OnClaimed(const SFSObject& reply);

    bool mWaitsForBattle = false;  // the window comes after the battle that is being fought
};
