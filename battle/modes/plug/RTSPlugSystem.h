#pragma once
// The short campaign, with its chapters and a room of its own: there a battle plays by itself endlessly, and rewards
// accumulate over time.

#include "app/KelBaseSystem.h"
#include "battle/flow/BattleGameTypes.h"
#include "battle/modes/plug/RTSPlugAnimationContainer.h"
#include "battle/modes/plug/RTSPlugContainers.h"
#include "battle/modes/plug/RTSPlugRewardContainer.h"

struct RTSDynamicGameLevelData;

class RTSPlugSystem : public KelBaseSystem {
public:
    explicit RTSPlugSystem(KelSystemManager& manager);

    RTSPlugGameContainer& GameContainer;
    RTSPlugAnimationContainer& AnimationContainer;
    RTSPlugRewardContainer& RewardContainer;
    RTSPlugMapContainer& MapContainer;

    void SwitchPlugScene(Callback<> callback = nullptr);  // into the room
    void StartRTSBattle(Ptr<RTSDynamicGameLevelData> level, EnumRTSClimbAttack_Type attackType);
    static bool CheckAnimationScene();  // he is in the room

    // Each once he has won that level of the first chapter.
    bool IsShowHeroNode() const { return IsBeyond(2); }
    bool IsShowFirstRecharge() const { return IsBeyond(3); }
    bool IsShowReward() const { return IsBeyond(5); }
    // The next one is fought with a lent hero.
    bool IsFirstRechargeGameLevel() const;

    bool OnInitialize(const SFSObject* data) override;

private:
    bool IsBeyond(int32_t pos) const;  // he has won that level of the first chapter
};
