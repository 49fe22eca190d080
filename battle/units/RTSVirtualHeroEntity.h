#pragma once
// The commander of one of the player's heroes. The group arrives by helicopter, or flies in by itself. The hero's skill
// is cast through it.

#include "battle/units/VirtualCommander.h"
#include "scene/properties/looks/AnimatorProperty.h"

class RTSVirtualHeroEntity final : public VirtualCommander {
public:
    const Ref<AnimatorProperty> Animator = Make<AnimatorProperty>();  // of the helicopter
    Ref<RenderNodesProperty> HorizontalHelicopter;                    // for flights along the x axis

    void LoadClusterConfig();  // from the player's own heroes
    using VirtualCommander::LoadClusterConfig;
    void ActiveSkillEntity();

    void OnDeployForce(const Vector3& position, float altitude, const Vector3& forward);
    void OnDeployForceImmediately(const Vector3& position, float altitude, const Vector3& forward);
    // Brings the troops like OnDeployForce, but the helicopter also flies in, and away again. Nobody calls it yet.
    ::Routine Helicopter(float x, float z, float altitude, Vector3 forward);

    bool IsAllDead() const override;

    // ---- orders: to whom or where they go stands in the battle's values ----
    void NotifySoldierMoveToEntity() { NotifyMove(EnumEntityStateOutsideCall::AssemblyToEntity); }
    void NotifySoldierMoveToPosition() { NotifyMove(EnumEntityStateOutsideCall::AssemblyToPosition); }
    void RemoveSoldierSkillStateFlag();
    // Also shows a clock above the group, for `duration` seconds.
    void ChangeSoldierState(BattleEntityStateType state, UnitDataType dataType, float rate, float duration);

    // ---- for the start action ----
    void CreateHorizontalRenderRoot(const std::string& name);
    void OnInitializeAnimator();

    void Clear() override;

private:
    Formation FormationOf(int32_t troopId) const override;
    EnumUnitForce Force() const override { return EnumUnitForce::Attacker; }
    ::BattleEntityType SoldierType() const override { return ::BattleEntityType::BattleSoldier; }
    StateActionType TargetFinder() const override { return StateActionType::OnFindAttackTarget; }
    bool IsFoe(const RTSActiveEntity& unit) const override;
    bool KeepsInMap(bool isHero) const override { return true; }
    void Strengthen(RTSActiveEntity& unit) override;
    void OnCreated(RTSActiveEntity& unit, bool isHero) override;
    void OnSoliderDead() override;
    void Trace(const std::string& step, bool isError) const override;

    void AddAdditions(UnitData& data) const;
    void NotifyMove(EnumEntityStateOutsideCall call);
    void ShowClock(float duration) const;
    ::Routine MoveTo(Vector3 from, Vector3 moveForward, float distance);
    ::Routine HelicopterTransport(float x, float z, float altitude, Vector3 forward);
    ::Routine DeployFlyUnit(float x, float z, float altitude, Vector3 forward);
    void FlyIn(RTSActiveEntity& unit, const Vector3& offset);
    void MarkLanding(RTSActiveEntity& unit, const Vector3& position);
};
