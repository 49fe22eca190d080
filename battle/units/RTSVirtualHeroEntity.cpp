/*
 * Leads the player's group in a battle: brings it to the map, strengthens its units and passes on
 * the orders of skills. A deployment sends fliers in from outside and others by helicopter, or
 * puts the group down at once. Orders then go through the state of each unit, where a flag keeps a
 * unit from taking a second one until it is removed. The death of the last unit is reported under
 * the hero's id. The helicopter has two models that change places, and the animator must be bound
 * to the one in use.
 */
#include "battle/units/RTSVirtualHeroEntity.h"

#include "app/KelSystemManager.h"
#include "battle/combat/BattleContainers.h"
#include "battle/combat/ParticleContainer.h"
#include "battle/combat/RTSCfgContainers.h"
#include "battle/combat/SkillContainer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RoutineWaitfor.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "battle/views/RTSBattleView.h"
#include "config/combat/BattleMapTables.h"
#include "engine/time/Clock.h"
#include "foundation/basic/Agent.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroListMgr.h"

namespace {

constexpr int32_t Helicopter_Landing_Dust = 2;  // the common effect

// An exact diagonal counts as running along z.
bool RunsAlongX(const Vector3& forward) { return std::abs(forward.z) < std::abs(forward.x); }

}  // namespace

// ---- who the hero is ----

void RTSVirtualHeroEntity::LoadClusterConfig() {
    LoadClusterConfig(OwnHeroes().GetHeroByUUID(ClusterConfig->CfgHeroUid));
}

void RTSVirtualHeroEntity::ActiveSkillEntity() {
    // Without a skill of the hero the move skill isn't added either.
    if (SkillId < 1) return;
    SkillContainer& skills = *BattleLayer()->Skills;
    skills.AddSkill(SkillContainer::RTS_MOVE_SKILL, 0, nullptr);
    skills.AddSkill(SkillId, SkillValue(), this);
}

void RTSVirtualHeroEntity::CreateHorizontalRenderRoot(const std::string& name) {
    HorizontalHelicopter =
        Make<RenderNodesProperty>(name, EnumRTSRenderNodeAttachment::Max, EnumRTSRenderNodeBody::Max);
}
void RTSVirtualHeroEntity::OnInitializeAnimator() {
    // Binds the animator to the body of the present mRender, so it has to be called again when the
    // models are swapped.
    Animator->OnInitialize(mRender->GetBodyNode(EnumRTSRenderNodeBody::Base));
}

void RTSVirtualHeroEntity::Clear() {
    VirtualCommander::Clear();
    // This is whichever of the two models isn't mRender at the moment.
    if (HorizontalHelicopter) HorizontalHelicopter->DestroyTarget();
}

void RTSVirtualHeroEntity::Trace(const std::string& step, bool isError) const {
    CriticalEvent::Trace(isError ? CriticalEventType::Error : CriticalEventType::BattleState, step);
}

// ---- the group ----

VirtualCommander::Formation RTSVirtualHeroEntity::FormationOf(int32_t troopId) const {
    constexpr Formation usual{.line = 1, .man = 1, .zigzag = 0.1f, .perLine = 6};
    return troopId == RTSUnitClusterConfig::Commandos ? FormationOfCommandos : usual;
}

bool RTSVirtualHeroEntity::IsFoe(const RTSActiveEntity& unit) const {
    return unit.GetUnitData().IsOnSide(EnumUnitForce::Defender);
}

void RTSVirtualHeroEntity::AddAdditions(UnitData& data) const {
    const PassiveSkillAdditionContainer& passive = *BattleLayer()->PassiveSkillAddition;
    const CrazyRobotSkillAdditionContainer& robot = *BattleLayer()->CrazyRobotSkillAddition;
    const std::string& hero = data.UnitConfig->HeroUuid;
    if (hero.empty()) return;
    data.AttackAddition += passive.AttackAdd.TryGetValue(hero) + robot.AttackAdd;
    data.HpAddition += passive.HpAdd.TryGetValue(hero) + robot.HpAdd;
}

void RTSVirtualHeroEntity::Strengthen(RTSActiveEntity& unit) {
    // Before the dynamic data is initialized, so that the health takes the bonus into account.
    AddAdditions(unit.SelfData());
    unit.SelfData().InitializeDynamicDataFinally();
}

// The hero's own unit gets the bonuses twice, except for its health, which has been set before.
void RTSVirtualHeroEntity::OnCreated(RTSActiveEntity& unit, bool isHero) {
    unit.InteractionData.SetSuperset(Ptr(this));
    if (isHero) AddAdditions(unit.SelfData());
}

void RTSVirtualHeroEntity::OnSoliderDead() {
    VirtualCommander::OnSoliderDead();
    // The count is read after the base class has dealt with the death.
    if (mAliveUnitCount <= 0 && ClusterConfig)
        BattleLayer()->BattleMapArrangement->OnHeroGroupWiped.Invoke(ClusterConfig->CfgHeroUid);
}

// A group that hasn't been deployed doesn't count as dead, unlike the enemy's.
bool RTSVirtualHeroEntity::IsAllDead() const { return mIsDeployed && !FindAliveHeroOrSoldier(); }

// ---- orders ----

// Units that are carrying out a skill's order ignore this.
void RTSVirtualHeroEntity::NotifyMove(EnumEntityStateOutsideCall call) {
    for (const Ref<RTSActiveEntity>& unit : Group()) {
        BattleEntityStateProperty& state = *unit->EntityState;
        if (unit->IsDead() || state.HasState(BattleEntityStateType::SkillState_Flag)) continue;
        // From now on further orders pass this unit by, until RemoveSoldierSkillStateFlag is
        // called.
        state.AddState(BattleEntityStateType::SkillState_Flag);
        // A unit that was searching changes to attacking on the way before it gets the order; the
        // others keep their states.
        if (state.HasState(BattleEntityStateType::SearchingTarget)) {
            state.RemoveState(BattleEntityStateType::SearchingTarget);
            state.AddState(BattleEntityStateType::MoveAndTryAttack);
        }
        state.CallAction(StateActionType::OnMovingAndTryAttack, call);
    }
}

void RTSVirtualHeroEntity::RemoveSoldierSkillStateFlag() {
    for (const Ref<RTSActiveEntity>& unit : Group())
        unit->EntityState->RemoveState(BattleEntityStateType::SkillState_Flag);
}

void RTSVirtualHeroEntity::ChangeSoldierState(BattleEntityStateType state, UnitDataType dataType, float rate,
                                              float duration) {
    VirtualCommander::ChangeSoldierState(state, dataType, rate);
    // With a rate of 0 or less the state is changed but no clock appears.
    if (rate > 0) ShowClock(duration);
}

// Over the hero's own unit. If that has fallen, over one soldier, from the middle of the list.
void RTSVirtualHeroEntity::ShowClock(float duration) const {
    RefList<RTSActiveEntity> living;
    for (const Ref<RTSActiveEntity>& soldier : Troops)
        if (soldier && !soldier->IsKilled()) living.push_back(soldier);
    const bool heroLives = Hero && !Hero->IsKilled();
    // Also guards the access below, as an empty list has no middle. Of five living soldiers the
    // one with index 2 is taken, of a single one index 0.
    if (!heroLives && living.empty()) return;
    const Ref<RTSActiveEntity>& unit = heroLives ? Hero : living[living.size() / 2];
    if (!unit->Render()) return;
    // The entity's id in the name keeps the clocks of different units apart.
    if (Ptr<Node> foot = unit->Render()->GetAttachmentNode(EnumRTSRenderNodeAttachment::Foot))
        RTSBattleView::CreateSkillClock(foot, duration, Format("follow_clock_{0}", unit->EntityID()));
}

// ---- how they come ----

void RTSVirtualHeroEntity::OnDeployForce(const Vector3& position, float altitude, const Vector3& forward) {
    if (!mIsHeroKnown) return;
    // The soldiers' type decides for the whole group, the hero included. An unknown type comes by
    // helicopter.
    const CfgRecord<RTSCfgUnit> soldier = RTSCfgContainers::Get().GetUnit(TroopId);
    Process().StopProcess();
    if (soldier && soldier->isFlyUnit)
        RunProcess("flyunitdeploy", DeployFlyUnit(position.x, position.z, altitude, forward));
    else
        RunProcess("defaultdeploy", HelicopterTransport(position.x, position.z, altitude, forward));
}

void RTSVirtualHeroEntity::OnDeployForceImmediately(const Vector3& position, float altitude, const Vector3& forward) {
    // Runs outside the named processes and doesn't stop one that is under way.
    Deployment(position.x, position.z, altitude, forward, /*atOnce=*/true).Start();
}

// The troops arrive by helicopter, in the direction of the arrow at the place where the player deploys them. There is
// one helicopter model for each direction.
::Routine RTSVirtualHeroEntity::HelicopterTransport(float x, float z, float altitude, Vector3 forward) {
    using Direction = RTSTroopGridContainer::Direction;
    constexpr double shortestStay = 2;
    if (RunsAlongX(forward)) {
        std::swap(mRender, HorizontalHelicopter);
        // The animator would otherwise go on driving the model that was swapped out.
        OnInitializeAnimator();
    }
    // The grid may give another spot than the one asked for, and all that follows uses that spot.
    // It is a flat vector, whose y is the map's z.
    const Vector2 spot = BattleLayer()->TroopGridContainer->ApplyTroopGrid(
        {x, z}, RunsAlongX(forward) ? Direction::Left : Direction::Right);
    const Vector3 landing{spot.x, altitude, spot.y};
    mRender->SetPosition(landing);
    co_await Wait::Frame{};
    mRender->SetActive(true);
    Animator->ReceiveCall(RTSAnimationState::Stand, EnumAnimatorTriggerType::Move);
    co_await RoutineWaitfor::OneAndHalfSecond;
    // Dust rises a second and a half after the helicopter appears, and the troops get out half a
    // second later.
    UnitData::PlayConfigEffect(Helicopter_Landing_Dust, *BattleLayer()->Particles, landing, /*duration=*/3);
    co_await RoutineWaitfor::HalfSecond;
    // The stay is measured from here. If the deployment takes 0.7 seconds, the helicopter waits
    // about 1.3 more; if it takes over 2, it leaves at once.
    const double start = Clock::RealTime();
    co_await Deployment(landing.x, landing.z, altitude, forward, /*atOnce=*/false);
    while (Clock::RealTime() - start < shortestStay) co_await RoutineWaitfor::TinyTime;
    mRender->SetActive(false);
}

::Routine RTSVirtualHeroEntity::Helicopter(float x, float z, float altitude, Vector3 forward) {
    constexpr double shortestStay = 2.5;
    // At the speed of MoveTo, 8 a second, the approach takes about 0.6 seconds and the exit about
    // 6.
    const Vector3 target{x, altitude, z}, approach = target + Vector3(5, 0, 0), exit = target + Vector3(50, 0, 0);
    // MoveTo takes its arguments by value, so its routine can outlive the local direction in here.
    const auto fly = [&](const Vector3& from, const Vector3& to) {
        Animator->ReceiveCall(RTSAnimationState::Move, EnumAnimatorTriggerType::Move);
        const Vector3 direction = (to - from).Normalized();
        mRender->SetForward(direction);
        return MoveTo(from, direction, (to - from).Length());
    };
    mRender->SetPosition(approach);
    mRender->SetActive(true);
    co_await fly(approach, target);
    // The flight may end a tiny bit short, so the helicopter is set exactly on its place.
    mRender->SetPosition(target);
    Animator->ReceiveCall(RTSAnimationState::Stand, EnumAnimatorTriggerType::Move);
    const double start = Clock::RealTime();
    co_await Deployment(x, z, altitude, forward, /*atOnce=*/false);
    while (Clock::RealTime() - start < shortestStay) co_await RoutineWaitfor::TinyTime;
    co_await fly(target, exit);
    mRender->SetActive(false);
}

::Routine RTSVirtualHeroEntity::MoveTo(Vector3 from, Vector3 moveForward, float distance) {
    constexpr float speed = 8;
    while (distance > 0.001f) {
        // A frame of 0.05 seconds gives a step of 0.4, and the last step is cut to the distance
        // left. The direction must have length 1, or the way flown wouldn't match the distance
        // counted.
        const float step = std::min(distance, static_cast<float>(Clock::FrameTime()) * speed);
        from += moveForward * step;
        distance -= step;
        mRender->SetPosition(from);
        co_await Wait::Frame{};
    }
}

// They begin further away from the map, and fly in to their places.
::Routine RTSVirtualHeroEntity::DeployFlyUnit(float x, float z, float altitude, Vector3 forward) {
    constexpr float distance = 8;
    const Vector3 startOffset = RunsAlongX(forward) ? Vector3(distance, 0, 0) : Vector3(0, 0, distance);
    // Awaited, so that the units are there when they are sent off. For a deployment at x = 10
    // along x the group is set around 18, and FlyIn takes the same 8 off each unit's own position,
    // which keeps the formation.
    co_await Deployment(x + startOffset.x, z + startOffset.z, altitude, forward, /*atOnce=*/false);
    for (const Ref<RTSActiveEntity>& unit : Group()) FlyIn(*unit, startOffset);
}

// It sets off as soon as it has found a target.
void RTSVirtualHeroEntity::FlyIn(RTSActiveEntity& unit, const Vector3& offset) {
    UnitData& data = unit.SelfData();
    const Vector3 landing = data.Position.Value() - offset;
    data.MovePointSet.SetValue(landing);
    // Before the order is given, because the marker hangs on the unit's entering MoveToPoint,
    // which could otherwise be missed.
    MarkLanding(unit, landing);
    // Added to the factor of 1, so without other changes it flies at 2.5 times its speed.
    data.MoveSpeedChangeRatioEx.SetValue(1.5f);
    unit.EntityState->CallAction(StateActionType::OnMovingAndTryAttack, EnumEntityStateOutsideCall::MovetoPoint);
}

// Shown until the unit has landed or died, and then destroyed: a unit flies in only once.
void RTSVirtualHeroEntity::MarkLanding(RTSActiveEntity& unit, const Vector3& position) {
    const Common_Assets_Line* asset =
        Common_Assets::FirstBy<&Common_Assets_Line::Common_Assets_Common_Asset_Index_Mask>(
            Common_Asset_Index_Enum::Rts_Moveto_Point_Indicator)
            .Raw();
    // Without the asset there is no marker, but the unit flies all the same.
    if (!asset) return;
    const Ref<AssetBundleRenderProperty> indicator = Make<AssetBundleRenderProperty>("indicator");
    // This list keeps the marker alive. The callbacks hold it weakly, so they can't prolong its
    // life after it has been removed.
    mIndicators.push_back(indicator);
    // The model is loaded only when the unit sets off, and not if the marker has been removed by
    // then.
    const Callback<> enter(this, [asset, weak = Weak(indicator), position] {
        const Ref<AssetBundleRenderProperty> shown = weak.Lock();
        if (!shown) return;
        shown->ReloadSelfManagedAsset(EnumLoaderType::Scene, AssetBundleLocator::CreateWithFix(asset->Bundle_Name),
                                      std::string(asset->Asset_Name));
        shown->SetParent(Agent::sceneEntities(), /*keepWorldPlace=*/true);
        shown->SetPosition(position + Vector3(0, 0.1f, 0));
    });
    // Registered for the landing and for the death, so it may run twice. The second time the weak
    // reference gives null, nothing is destroyed, and erasing null from the list removes nothing,
    // as no null is put into it.
    const Callback<> leave(this, [this, weak = Weak(indicator)] {
        const Ref<AssetBundleRenderProperty> removed = weak.Lock();
        if (removed) removed->DestroyTarget();
        std::erase(mIndicators, removed);
    });
    unit.EntityState->RegisterStateOnChange(BattleEntityStateType::MoveToPoint, enter, leave);
    unit.AddDeadCall(leave);
}
