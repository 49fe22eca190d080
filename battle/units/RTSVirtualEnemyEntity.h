#pragma once
// The commander of a computer-controlled hero. The group is on the map from the beginning, and attacks the player's
// troops when they arrive.

#include "battle/units/VirtualCommander.h"

class RTSVirtualEnemyEntity final : public VirtualCommander {
public:
    void LoadClusterConfig(Ptr<HeroCardInfo> card) override;
    void OnDeployForce(const Vector3& position, float altitude, const Vector3& forward);

    bool IsAllDead() const override;  // also before there is anybody
    void RemoveStateForTroopsAndHero(BattleEntityStateType state) override;

private:
    Formation FormationOf(int32_t troopId) const override;
    EnumUnitForce Force() const override { return EnumUnitForce::Defender; }
    ::BattleEntityType SoldierType() const override { return ::BattleEntityType::BattleEnemy; }
    StateActionType TargetFinder() const override { return StateActionType::OnEnemyFindAttackTarget; }
    bool IsFoe(const RTSActiveEntity& unit) const override;
    bool KeepsInMap(bool isHero) const override { return isHero; }
    void Strengthen(RTSActiveEntity& unit) override;
    void OnCreated(RTSActiveEntity& unit, bool isHero) override;
    void OnDeployed() override;

    ::Routine FindTargetAction();
};
