/*
 * Creates a hero's group, draws it up and passes orders on to it. LoadClusterConfig takes troop,
 * number and skill from the hero's card; Deployment then builds soldiers and hero hidden, usually
 * one per frame, and AppearTogether shows them in one go. Orders run through Group, which contains
 * only units that have appeared. The derived class decides on formation, side, foes and bonuses
 * through its overrides.
 */
#include "battle/units/VirtualCommander.h"

#include "battle/combat/RTSCfgContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "battle/units/properties/BattleMapProperty.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/rules/HeroPowerSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/core/skills/Skills.h"

// Elsewhere the list is only emptied and refilled, never replaced, because each soldier is handed
// a reference to this one.
VirtualCommander::VirtualCommander() : mAllEnemies(Make<UnitList>()) {}

void VirtualCommander::LoadClusterConfig(Ptr<HeroCardInfo> card) {
    // Without a card the values of the last hero stay.
    if (!card) return;
    mIsHeroKnown = true;
    mArmyType = card->RtsAttr().ArmType;
    HeroUnitId = card->RtsAttr().RTSUnitId;
    // A hero without skills leads nobody: the id -1 finds no troop, and the count is 0.
    TroopId = card->Skill ? card->Skill->GetHeroRTSTroopId() : -1;
    TroopCount = card->Skill ? card->Skill->GetHeroRTSTroopLeadership() : 0;
    mSkill = card->Skill ? card->Skill->GetFirstRTSSkill() : nullptr;
    SkillId = mSkill ? mSkill->Id : -1;
    mSkillCost = mSkill ? mSkill->GetMoraleCost() : 0;
    mSkillCostStep = mSkill ? mSkill->GetMoraleCostStep() : 0;
}

void VirtualCommander::UseSkillConsume() {
    // Each use makes the next one dearer: a cost of 10 with a step of 5 goes 10, 15, 20. Read the
    // cost before this call if you want what the current use takes.
    mSkillCost += mSkillCostStep;
    if (mSkill) mSkill->UseSkill();
}
float VirtualCommander::SkillValue() const { return mSkill ? mSkill->SkillValue().fValue : 0; }

void VirtualCommander::Clear() {
    BattleEntity::Clear();
    mHiddenTroops.clear();
    Troops.clear();
    Hero = mHiddenHero = nullptr;
    mAllEnemies->Units.clear();
    mAliveUnitCount = 0;
    ClusterConfig = nullptr;
    // The skill belongs to the hero's card and can outlive this group, so its uses are reset
    // before the reference is dropped.
    if (mSkill) mSkill->ClearSkillUseTime();
    mSkill = nullptr;
    for (const Ref<AssetBundleRenderProperty>& each : std::exchange(mIndicators, {})) each->DestroyTarget();
}

// ---- the group ----

RefList<RTSActiveEntity> VirtualCommander::Group() const {
    // A copy, so that a loop over it isn't disturbed when an order changes Troops. The hero comes
    // first, which also makes him the first choice of FindAliveHeroOrSoldier.
    RefList<RTSActiveEntity> group = Troops;
    if (Hero) group.insert(group.begin(), Hero);
    return group;
}

Ref<RTSActiveEntity> VirtualCommander::FindAliveHeroOrSoldier() const {
    for (const Ref<RTSActiveEntity>& unit : Group())
        if (!unit->IsKilled()) return unit;
    return nullptr;
}

void VirtualCommander::StopAllSoldiers() {
    for (const Ref<RTSActiveEntity>& unit : Group()) unit->OnBattleOver();
}

void VirtualCommander::ChangeSoldierState(BattleEntityStateType state, UnitDataType dataType, float rate) {
    for (const Ref<RTSActiveEntity>& unit : Group()) {
        // A type that has no float value is skipped, but the state below is still changed.
        if (Ptr<ValueProperty<float>> value = unit->SelfData().GetValueProperty<float>(dataType)) value->SetValue(rate);
        // The rate also switches the state: 0.2 sets the value and adds the state, 0 resets the
        // value and removes it.
        if (rate > 0)
            unit->EntityState->AddState(state);
        else
            unit->EntityState->RemoveState(state);
    }
}

void VirtualCommander::AddStateForTroopsAndHero(BattleEntityStateType state) {
    for (const Ref<RTSActiveEntity>& unit : Group())
        if (!unit->IsDead()) unit->EntityState->AddState(state);
}

bool VirtualCommander::IsStateForTroopsAndHero(BattleEntityStateType state) const {
    auto has = [state](const Ref<RTSActiveEntity>& unit) {
        // The null check is for Hero, who is absent if he was dead or unknown at deployment.
        return unit && !unit->IsDead() && unit->InEntityState(state);
    };
    return std::any_of(Troops.begin(), Troops.end(), has) || has(Hero);
}

void VirtualCommander::FindAssaultableEnemies() {
    // A snapshot: units that enter the battle later are missing until this runs again.
    mAllEnemies->Units.clear();
    BattleLayer()->EntityMgr().ForeachInSubset<RTSActiveEntity>([this](RTSActiveEntity& unit) {
        if (unit.GetUnitData().UnitConfig && !unit.IsDead() && IsFoe(unit)) mAllEnemies->Units.push_back(&unit);
    });
}

// ---- how it is drawn up ----

bool VirtualCommander::HasCluster(DeployStep step) const {
    // The step in the message tells how far the deployment had come.
    if (!ClusterConfig) Trace(std::to_string(step) + " HeroClusterConfig is null", /*isError=*/true);
    return bool(ClusterConfig);
}

// Lines are placed alternately on both sides of the middle.
Vector2 VirtualCommander::Formation::PlaceOf(int32_t index, int32_t count, const Vector2& middle,
                                             const Vector3& forward, float sidestep) const {
    const float forwardX = std::abs(forward.x), forwardZ = std::abs(forward.z);
    const int32_t lineIndex = index / perLine, menInLine = std::min(perLine, count - lineIndex * perLine);
    // Whole-number division centres the line: 4 men stand at -2, -1, 0, 1, and 3 men at -1, 0, 1.
    const float offsetInLine = static_cast<float>(index % perLine - menInLine / 2);
    const float halfGap = line * (lineIndex % 2 ? -0.5f : 0.5f), depth = halfGap * static_cast<float>(lineIndex);
    if (Approximately(forwardZ, forwardX))  // here soldiers are as far apart as lines, and step out along x only
        return {middle.x + 0.75f * (depth - halfGap * offsetInLine) + sidestep,
                middle.y + 0.75f * (depth + halfGap * offsetInLine)};
    // Facing along z, the men of a line spread along x and the lines follow each other along z.
    // Otherwise the axes are swapped.
    if (forwardZ > forwardX) return {middle.x + man * offsetInLine, middle.y + depth + sidestep};
    return {middle.x + depth + sidestep, middle.y + man * offsetInLine};
}

// Soldiers who died in an earlier fight leave a gap.
::Routine VirtualCommander::Deployment(float x, float z, float altitude, Vector3 forward, bool atOnce) {
    // Must come before the first soldier is created, since each of them is given this list.
    FindAssaultableEnemies();
    mHiddenTroops.clear();
    if (!HasCluster(Start)) co_return;
    Trace("Deploy step1", /*isError=*/false);
    const CfgRecord<RTSCfgUnit> unitCfg = RTSCfgContainers::Get().GetUnit(TroopId);
    // An unknown troop counts as no soldiers, but the hero can still come.
    const int32_t count = unitCfg ? std::max(TroopCount, 0) : 0;
    const Formation formation = FormationOf(TroopId);
    float sidestep = formation.zigzag;
    for (int32_t index = 0; index < count; ++index) {
        // Checked again for each soldier, because Clear can drop the config while this routine
        // waits for a frame. The position in the line only selects the step to report.
        if (!HasCluster(index % formation.perLine == 0 ? FirstOfLine : NextInLine)) co_return;
        // The records count from 1, the places from 0.
        const RTSAttackTroopData record = ClusterConfig->GetTroopDataById(index + 1);
        if (record.Death) continue;
        const Vector2 place = formation.PlaceOf(index, count, {x, z}, forward, sidestep);
        // Turned only for soldiers who are really placed: with a zigzag of 0.3 the living get 0.3,
        // -0.3, 0.3, whatever gaps lie between them.
        sidestep = -sidestep;
        mHiddenTroops.push_back(
            CreateSoldier(MakeConfig(record, TroopId, index, place), unitCfg, altitude, /*isHero=*/false));
        if (!atOnce) co_await Wait::Frame{};
    }
    if (!HasCluster(HeroComes)) co_return;
    Trace("Deploy step2", /*isError=*/false);
    // Rounded up: 10 men with 4 per line make (10 + 3) / 4 = 3 lines, which puts the hero 1.5
    // beside the middle.
    const int32_t lines = (count + formation.perLine - 1) / formation.perLine;
    // The hero is always placed beside them along x, whatever their direction.
    if (DeployHero({x + static_cast<float>(lines) * 0.5f, z}, altitude) && !atOnce) co_await Wait::Frame{};
    if (!HasCluster(AllAppear)) co_return;
    Trace("Deploy step3", /*isError=*/false);
    AppearTogether();
}

void VirtualCommander::AppearTogether() {
    // Taking the units out of the hidden members hands them over exactly once; from here on Group
    // includes them.
    Hero = std::exchange(mHiddenHero, nullptr);
    const RefList<RTSActiveEntity> soldiers = std::exchange(mHiddenTroops, {});
    Troops.insert(Troops.end(), soldiers.begin(), soldiers.end());
    mIsDeployed = true;
    SetSoldierState(Hero);
    for (const Ref<RTSActiveEntity>& soldier : soldiers) SetSoldierState(soldier);
    OnDeployed();
}

Ref<BattleUnitConfig> VirtualCommander::MakeConfig(const RTSAttackTroopData& record, int32_t unitId, int32_t number,
                                                   const Vector2& place) const {
    Ref<BattleUnitConfig> config = Make<BattleUnitConfig>();
    config->ServerId = record.id;
    config->CurHp = record.curHp;
    config->UnitForce = Force();
    config->HeroUuid = ClusterConfig->CfgHeroUid;
    config->ConfigID = unitId;
    // Commander 7 gives his soldiers 700, 701 and so on; with 10 troops the hero is 711. Numbers
    // must stay below 100, or they run into those of the next commander.
    config->ID = EntityID() * 100 + number;  // soldiers count from 0
    config->FPosX = place.x;
    config->FPosZ = place.y;
    return config;
}

// False if the hero is dead or unknown: then there is no model to wait for.
bool VirtualCommander::DeployHero(const Vector2& place, float altitude) {
    const CfgRecord<RTSCfgUnit> unitCfg = RTSCfgContainers::Get().GetUnit(HeroUnitId);
    // Taken from the config by reference, so the config has to stay in place until the hero is
    // created.
    const RTSAttackTroopData& record = ClusterConfig->TroopsData.HeroData;
    if (!unitCfg || record.Death) return false;
    mHiddenHero = CreateSoldier(MakeConfig(record, HeroUnitId, TroopCount + 1, place), unitCfg, altitude,
                                /*isHero=*/true);
    return true;
}

Ref<RTSActiveEntity> VirtualCommander::CreateSoldier(const Ref<BattleUnitConfig>& config,
                                                     const CfgRecord<RTSCfgUnit>& unitCfg, float altitude,
                                                     bool isHero) {
    const Ref<RTSActiveEntity> unit = BattleLayer()->EntityMgr().CreateEntity<RTSActiveEntity>();
    // The place is corrected before the unit receives its config. Flying groups may also stand
    // outside the map.
    if (KeepsInMap(isHero) && ClusterConfig->ArmType != ArmyType::ARM_ARCHER && unit->BattleMap)  // who can't fly
        config->ValidatePosition(unit->BattleMap->BattleMapSize);
    UnitData& data = unit->SelfData();
    // Soldiers have no level of their own: they and the hero all use the hero's level.
    data.SetUnitCfg(config, unitCfg, ClusterConfig->CfgHeroLevel);
    // Follows SetUnitCfg, so that a derived class finds the records of the unit it strengthens.
    Strengthen(*unit);
    unit->VerifyProjectileName();
    unit->DelayLoadProjectile(Force() == EnumUnitForce::Defender);
    SetSoldierWeaponSound(data);
    unit->SetBattleEntityType(SoldierType());
    unit->SetStartState(StateActionType::OnInitializeBattleSoldier);
    unit->SetFloatPosition(altitude);
    unit->AddDeadCall({unit, &RTSActiveEntity::CallDisappear});
    unit->AddDeadCall({this, &VirtualCommander::OnSoliderDead});
    unit->ShowModifiers();
    unit->EntityFlag = isHero ? EnumEntityFlag::Hero : EnumEntityFlag::Soldier;
    // Hidden until SetSoldierState, so the group doesn't appear man by man while it is being
    // built.
    unit->Render()->SetActive(false);
    unit->InteractionData.SetAllEnemies(mAllEnemies);
    OnCreated(*unit, isHero);
    // Units count as alive from here on, even while they are still hidden.
    ++mAliveUnitCount;
    return unit;
}

void VirtualCommander::SetSoldierState(const Ref<RTSActiveEntity>& unit) {
    if (!unit) return;
    if (unit->Render()) unit->Render()->SetActive(true);
    // The battle may have ended while the group was being built. Such a unit is shown but gets no
    // order to search or move.
    if (EntityState->HasState(BattleEntityStateType::Shutdown)) return unit->OnBattleOver();  // it has come too late
    unit->EntityState->AddState(BattleEntityStateType::SearchingTarget);
    unit->EntityState->TryAction(TargetFinder());
    unit->EntityState->TryAction(StateActionType::OnMovingAndTryAttack);
}

namespace {
// The types' names are misleading: ARM_INFANTRY are the tanks, for example.
const char* WeaponSoundOf(ArmyType type) {
    switch (type) {
        case ArmyType::ARM_INFANTRY: return "tank";
        case ArmyType::ARM_CAVALRY: return "infantry";
        case ArmyType::ARM_ARCHER: return "chopper";
        case ArmyType::ARM_BATTERING: return "artillery";
        default: return nullptr;
    }
}
}  // namespace

void VirtualCommander::SetSoldierWeaponSound(UnitData& data) const {
    constexpr int32_t variants = 3;
    const char* sound = WeaponSoundOf(mArmyType);
    if (!sound) return;
    // Tanks get rts_tank_attack1 to rts_tank_attack3. The names are appended, so call this once
    // per unit, and after the hero's card has set the army type.
    for (int32_t i = 1; i <= variants; ++i) data.WeaponSoundList.push_back(Format("rts_{0}_attack{1}", sound, i));
}
