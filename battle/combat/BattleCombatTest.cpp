/*
 * Exercises the battle's combat rules by putting units on a field, triggering shots, effects or
 * skills by hand, letting time pass with Run and then reading life, states and pools. The fixture
 * keeps the layer and one unit list for each side, which Put fills and hands to the units as
 * friends and enemies. A skill test puts its soldiers first, gives them to a Hero, who registers
 * the skill, and then calls Cast. Expected numbers come from the loaded config, so a change of
 * balance there can require new numbers here.
 */
#include "battle/combat/BattleBuffContainer.h"
#include "battle/combat/BattleContainers.h"
#include "battle/combat/BattleEffectContainer.h"
#include "battle/combat/ParticleContainer.h"
#include "battle/combat/ProjectileContainer.h"
#include "battle/combat/RTSCfgContainers.h"
#include "battle/combat/SkillContainer.h"
#include "battle/combat/UnitContainers.h"
#include "battle/combat/effects/RTSEffect.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSMorale.h"
#include "battle/flow/RTSReferee.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "battle/units/properties/AbilityProperty.h"
#include "battle/units/properties/BattleMapProperty.h"
#include "battle/units/properties/EffectProperty.h"
#include "battle/units/properties/SkillDescriptionProperty.h"
#include "battle/units/properties/WeaponProperty.h"
#include "config/types/SkillClassType.h"
#include "devserver/PlayTest.h"
#include "engine/core/Random.h"
#include "engine/world/MeshRenderer.h"
#include "foundation/basic/Agent.h"
#include "heroes/core/HeroListMgr.h"
#include "scene/core/SceneContext.h"

using testing::ElementsAre;

namespace {

using State = BattleEntityStateType;
using Unit = Ref<RTSActiveEntity>;

// The shipped config on a small field, in the battle's layer but without the flow of a battle.
class BattleCombatTest : public PlayTest {
protected:
    // The layer is cleared before the map and the morale are set up, so that each test starts from
    // an emptied one. The high morale lets skills be cast without regard to their cost, and the
    // fixed seed makes random scatter the same in each run.
    void SetUp() override {
        PlayTest::SetUp();
        mAttackers = Make<UnitList>();
        mDefenders = Make<UnitList>();
        mLayer = Scenes().Layer<RTSBattleLayer>();
        mLayer->ClearContainer();
        mLayer->BattleMapArrangement->BattleMap->OnInitialize();
        mLayer->BattleMapArrangement->Morale->SetMorlaeSecNum(1000);
        Random::Seed(7);
    }
    // The config is loaded again because one test replaces it with a tiny one of its own, and
    // later tests need the real units and skills.
    void TearDown() override {
        mAttackers = mDefenders = nullptr;
        mLayer->ClearContainer();
        RTSCfgContainers::Get().LoadFromAssets();
        PlayTest::TearDown();
    }

    // Builds a unit step by step: its config and data come before the state and the position, and
    // only then does it join its side. The force decides on the entity type, the start action and
    // which list holds its enemies. As it is Watched, a test must trigger each of its attacks.
    Unit Put(int32_t type, EnumUnitForce force, float x, float z) {
        Unit unit = mLayer->EntityMgr().CreateEntity<RTSActiveEntity>();
        Ref<BattleUnitConfig> config = Make<BattleUnitConfig>();
        config->UnitForce = force;
        config->ConfigID = type;
        unit->SelfData().SetUnitCfg(config, RTSCfgContainers::Get().GetUnit(type), 1);
        unit->SelfData().InitializeDynamicDataFinally();
        unit->VerifyProjectileName();
        const bool defends = force == EnumUnitForce::Defender;
        unit->SelfData().ShootingRelaseTime.SetOriginalValue(-10);  // loaded
        unit->EntityState->AddState(State::Watched);                // it does nothing by itself
        unit->SetBattleEntityType(defends ? BattleEntityType::ConfigUnit : BattleEntityType::BattleSoldier);
        unit->SetStartState(defends ? StateActionType::OnInitializeByConfig
                                    : StateActionType::OnInitializeBattleSoldier);
        unit->SetPosition(Vector3(x, 0, z));
        (defends ? *mDefenders : *mAttackers).Units.push_back(unit);
        unit->InteractionData.SetAllEnemies(defends ? mAttackers : mDefenders);
        unit->InteractionData.SetAllFriendly(defends ? mDefenders : mAttackers);
        // The referee has a list of defenders of his own, which has to be filled besides the
        // fixture's.
        if (defends) mLayer->BattleMapArrangement->Referee->AllDefenders->Units.push_back(unit);
        return unit;
    }
    Unit Defender(float x, float z) {
        return Put(1204, EnumUnitForce::Defender, x, z);
    }  // a storehouse, which does nothing
    // A hero with his troop, who has that skill.
    Ref<RTSVirtualHeroEntity> Hero(int32_t skillId, const RefList<RTSActiveEntity>& troop) {
        // The soldiers must exist already, because each is told here that this hero is his
        // superior. Effects meant for a hero's own troop depend on that link, as the shield test
        // shows with a soldier who lacks it.
        Ref<RTSVirtualHeroEntity> hero = mLayer->EntityMgr().CreateEntity<RTSVirtualHeroEntity>();
        hero->LoadClusterConfig(OwnHeroes().GetAllHero().front());  // for what it costs
        hero->SkillId = skillId;
        hero->Troops = troop;
        for (const Unit& unit : troop) unit->InteractionData.SetSuperset(hero);
        // The move order belongs to no hero. With both registered, Cast works for an order as well
        // as for the skill.
        mLayer->Skills->AddSkill(SkillContainer::RTS_MOVE_SKILL, 0, nullptr);
        mLayer->Skills->AddSkill(skillId, 1, hero);
        return hero;
    }
    // Releasing acts on the skill selected just before, so the order of the two calls matters. The
    // null target means that the skill is aimed at a place. No time passes here; a test has to
    // call Run to see later effects.
    void Cast(int32_t skillId, const Vector3& place) {
        mLayer->Skills->OnSelectedSkill(skillId);
        mLayer->Skills->ReleaseSkill(nullptr, place);
    }
    static float Life(const Unit& unit) { return unit->SelfData().UnitHp.Value(); }
    // Measured from the greatest life, so the losses of several hits in one test add up.
    static float Lost(const Unit& unit) { return unit->SelfData().UnitHp.MaxValue() - Life(unit); }

    Ptr<RTSBattleLayer> mLayer;
    Ref<UnitList> mAttackers, mDefenders;
};

// ---- the config ----

TEST_F(BattleCombatTest, AllThatTheConfigNamesIsThere) {
    // Follows each id in the config to the record it names, and each bundle to its prefab. The
    // checks don't stop at the first failure, so one run lists all names that lead nowhere.
    const RTSCfgContainers& configs = RTSCfgContainers::Get();
    const RTSCfgFile& file = configs.CfgFile();
    const auto effects = [&](const std::string& owner, const std::vector<std::string>& ids) {
        for (const std::string& id : ids) EXPECT_TRUE(configs.GetEffect(id)) << owner << " names " << id;
    };
    const auto asset = [&](const std::string& owner, const std::string& bundle, const std::string& name) {
        // Without a bundle the record shows nothing, which is allowed.
        if (bundle.empty()) return;
        auto loaded = AssetBundleLoader::LoadPrefabAsDisposable(EnumLoaderType::Scene,
                                                                AssetBundleLocator::CreateWithFix(bundle), name);
        EXPECT_TRUE(loaded.LoomEngineAsset()) << owner << " shows " << bundle << " " << name;
    };
    for (const RTSCfgUnit& unit : file.units) {
        for (const std::string& id : unit.weapons) EXPECT_TRUE(configs.GetUnitWeapon(id)) << unit.id;
        for (const std::string& id : unit.abilities) EXPECT_TRUE(configs.GetPassiveAbility(id)) << unit.id;
        // The config gives a number, from which the id is built: 7 would become common_effect_7.
        // Zero or less stands for no effect.
        if (unit.deadEffectId > 0) EXPECT_TRUE(configs.GetEffect(Format("common_effect_{0}", unit.deadEffectId)));
        asset(unit.id, unit.bundleName, unit.assetName);
        // What follows concerns projectiles alone. The names of their flare and hit particles
        // aren't in the config but derived from the asset's name, so a renamed prefab would go
        // unnoticed without this.
        if (unit.UnitType != RTS_UNIT_TYPE::RTS_UNIT_PROJECTILE) continue;
        ProjectileNameProperty names;
        names.Verify(unit.assetName, AssetBundleLocator::CreateWithFix(unit.bundleName));
        asset(unit.id, names.FlareParticleBoundle.AssetBundleName(), names.FlareParticle);
        asset(unit.id, names.HitParticleBoundle.AssetBundleName(), names.HitParticle);
    }
    for (const RTSCfgWeapon& weapon : file.weapons) {
        effects(weapon.id, weapon.effects);
        if (!weapon.projectileId.empty()) EXPECT_TRUE(configs.GetUnit(weapon.projectileId)) << weapon.id;
        for (int32_t id : {weapon.indicatorId, weapon.indicatorIdOnDrag, weapon.prepareAnimationId})
            if (id > 0) EXPECT_TRUE(configs.GetEffect(Format("common_effect_{0}", id))) << weapon.id;
    }
    for (const RTSCfgEffect& effect : file.effects) asset(effect.id, effect.bundleName, effect.assetName);
    for (const RTSCfgPassiveAbility& ability : file.passive) effects(ability.id, ability.effects);
    for (const RTSCfgUpgrade& upgrade : file.upgrades) effects(upgrade.id, {upgrade.UpgradeId});
}

// Loads three effects that refer to each other in a circle, to show that building the tree ends
// and how values are read by level.
TEST_F(BattleCombatTest, EffectsKnowTheirChildrenAndValues) {
    RTSCfgFile file;
    const auto effect = [&](const char* id, std::vector<std::string> params, RTS_EFFECT_TYPE type = {}) {
        RTSCfgEffect& made = file.effects.emplace_back();
        made.id = id;
        made.params = std::move(params);
        made.type = type;
    };
    // Of these four params just "middle" becomes a child: the first names no effect, the second is
    // empty and the last is the effect itself.
    effect("top", {"nothing", "", "middle", "top"});
    effect("middle", {"low_damage", "top"});
    effect("low_damage", {}, RTS_EFFECT_TYPE::SECTOR);
    file.effects[0].amounts = {10, 3.9f};
    // Damage has a table for two levels and no step, life one value and a step of 20. The checks
    // below read inside, beyond and far beyond such tables.
    file.effects[0].upgrades.valueList = {{RTS_PROPERTY_TYPE::DAMAGE, {-5, -15}}, {RTS_PROPERTY_TYPE::LIFE, {100}, 20}};
    file.upgrades = {{"12_skill_weapon_upgrade", "top", RTS_PROPERTY_TYPE::DAMAGE}};
    RTSCfgContainers& configs = RTSCfgContainers::Get();
    // Taken before the config is replaced, to check at the end that a record in use outlives the
    // replacement.
    const CfgRecord<RTSCfgEffect> kept = configs.GetEffect("10001_skill_damage");
    configs.OnInitialize(file);

    const Ref<RTSEffect> top = Make<RTSEffect>(configs.GetEffect("top"), configs);
    ASSERT_EQ(top->ChildEffect.size(), 1u);
    EXPECT_EQ(top->ChildEffect[0]->ChildEffect.size(), 1u) << "one that names an effect above it ends there";
    EXPECT_TRUE(top->HasSectorEffect());
    EXPECT_FALSE(top->HasDamageEffect) << "that of a grandchild isn't its own";
    EXPECT_TRUE(top->ChildEffect[0]->HasDamageEffect);
    EXPECT_EQ(top->Effect->GetTriggerTarget(), EnumEffectTriggerTarget::Target);
    // Levels count from 1, so level 2 reads the second value.
    EXPECT_EQ(top->GetAmountValueByLevel(0, 2, RTS_PROPERTY_TYPE::DAMAGE), -15);
    // Beyond the table and without a step, the effect's own amount of 10 counts.
    EXPECT_EQ(top->GetAmountValueByLevel(0, 3, RTS_PROPERTY_TYPE::DAMAGE), 10) << "its table ends";
    // Here the step continues the table: 100 for level 1 and three more steps of 20 make 160.
    EXPECT_EQ(top->GetAmountValueByLevel(0, 4, RTS_PROPERTY_TYPE::LIFE), 160);
    EXPECT_EQ(top->GetAmountValue(-1), 0);
    // The upgrade's id begins with the skill's, and it names the damage of "top". Its -15 at level
    // 2 comes out as 15, so the sign is dropped.
    EXPECT_EQ(configs.GetSkillValueByLevel("12", 2), 15);
    EXPECT_EQ(configs.GetSkillValueByLevel("12", 0), 0);
    EXPECT_EQ(kept->id, "10001_skill_damage") << "who fights keeps what was loaded before";
}

// ---- shooting ----

TEST_F(BattleCombatTest, AShotFliesAndHits) {
    const Unit target = Defender(24, 20);
    // Four kinds of soldiers fire one after the other at the same target, so its life is noted
    // anew before each shot.
    for (int32_t type : {207000, 207100, 207200, 207300}) {
        const Unit soldier = Put(type, EnumUnitForce::Attacker, 20, 20);
        const float life = Life(target);
        soldier->InteractionData.SetTarget(target);
        Ref<AbilityProperty> attack = soldier->AbilityContainer->TryGetAbility(AbilityType::Attack);
        attack->TryRelease(nullptr);
        // Were this second call to fire as well, the loss would be twice the damage and the check
        // below would fail.
        attack->TryRelease(nullptr);  // it hasn't loaded again
        EXPECT_EQ(Life(target), life) << "a shot takes its time";
        Run(2);
        // The config holds damage as a negative amount, hence the minus sign.
        const float damage = -RTSCfgContainers::Get().GetEffect(std::to_string(type) + "_damage")->GetAmountValue(0);
        EXPECT_NEAR(life - Life(target), damage, 1) << type;
        EXPECT_EQ(mLayer->Projectiles->Pool().InUseCount(), 0u) << "all projectiles are back";
    }
    EXPECT_EQ(mLayer->Projectiles->Pool().IdleCount(ProjectileType::SingleProjectile), 1u) << "one flew four times";
}

// Losses add up from shot to shot. The far soldier goes from 60 by 80 to 140 and by the boss's 70
// to 210; the near one has 70 from the boss, and the mine's 150 make it 220.
TEST_F(BattleCombatTest, TowersMinesAndTheBossHurt) {
    const Unit far = Put(207000, EnumUnitForce::Attacker, 25, 20), near = Put(207001, EnumUnitForce::Attacker, 21, 20);
    // Earlier shooters stay on the same spot, but as Watched units they don't fire again. Thus
    // each call adds the damage of the new one alone.
    const auto shoot = [&](int32_t type, const Unit& target) {
        const Unit unit = Put(type, EnumUnitForce::Defender, 20, 20);
        unit->InteractionData.SetTarget(target);
        unit->AbilityContainer->TryGetAbility(AbilityType::Attack)->TryRelease(nullptr);
        Run(2);
        return unit;
    };
    shoot(1201, far);
    EXPECT_EQ(Lost(far), 60) << "two shots of the gun tower";
    shoot(1202, far);
    EXPECT_EQ(Lost(far), 140);
    EXPECT_EQ(Lost(near), 0);
    shoot(1103, near);
    EXPECT_EQ(Lost(near), 70) << "the boss's flames reach all round him";
    EXPECT_EQ(Lost(far), 210);
    // Put there after the boss has fired, so that whatever he loses comes from the mine.
    const Unit beside = Put(207000, EnumUnitForce::Attacker, 21, 21);
    const Unit mine = shoot(1203, near);
    EXPECT_TRUE(mine->IsDead());
    EXPECT_EQ(Lost(near), 220);
    EXPECT_GT(Lost(beside), 0) << "its blast spreads";
}

TEST_F(BattleCombatTest, OnlyTheDisarmedAndTheSlowWait) {
    const Unit target = Defender(23, 20), soldier = Put(207000, EnumUnitForce::Attacker, 20, 20);
    soldier->InteractionData.SetTarget(target);
    // Asks for a shot every tenth of a second, far more often than the weapon can reload, and
    // works out the number of hits from the life lost at 26 a shot.
    const auto shots = [&](double seconds) {
        const float life = Life(target);
        for (double passed = 0; passed < seconds; passed += 0.1) {
            soldier->AbilityContainer->TryGetAbility(AbilityType::Attack)->TryRelease(nullptr);
            Run(0.1);
        }
        // Gives the last projectile time to land, since it would otherwise be missing from the
        // count.
        Run(1);
        return std::lround((life - Life(target)) / 26);
    };
    EXPECT_EQ(shots(2.4), 2);
    // A ratio of 1 adds the whole speed once more, so the same 2.4 seconds give four shots instead
    // of two.
    soldier->SelfData().AttackSpeedChangeRatio.SetValue(1);
    EXPECT_EQ(shots(2.4), 4);
    soldier->EntityState->AddState(State::DisArmed);
    EXPECT_EQ(shots(2.4), 0);
}

// ---- effects ----

struct LifeCase {
    // The value, ratio and type fill the amounts of an effect, and change is the expected
    // difference in life. Enemy chooses the side of the target, skill the id of the effect.
    const char* what;
    float value, ratio;
    int32_t type;
    bool enemy, skill;
    float change;
};

TEST_F(BattleCombatTest, LifeChangesByForceRatioAndLauncher) {
    const LifeCase cases[] = {
        {"damage grows with its launcher", -100, 0, 0, true, false, -132},
        {"that of a skill doesn't", -100, 0, 0, true, true, -100},
        {"friends aren't hurt", -100, 0, 0, false, false, 0},
        {"a ratio is one of the most life", 0, -0.1f, 3, true, false, -140},
        {"friends are healed", 50, 0, 0, false, false, 50},
        {"enemies aren't", 50, 0, 0, true, false, 0},
    };
    const Unit soldier = Put(207000, EnumUnitForce::Attacker, 20, 20);
    for (const LifeCase& each : cases) {
        RTSCfgEffect config;
        // The id is all that tells a skill's effect from another here, and it alone decides
        // whether the launcher's ratios count.
        config.id = each.skill ? "test_skill" : "test";
        config.type = RTS_EFFECT_TYPE::LIFE;
        // The places in this list matter: the value is first, the ratio third and its type fourth.
        // The second isn't used by these cases.
        config.amounts = {each.value, 0, each.ratio, static_cast<float>(each.type)};
        const Unit target = Put(1204, each.enemy ? EnumUnitForce::Defender : EnumUnitForce::Attacker, 24, 20);
        // Below the greatest life, so that healing has room to show.
        target->SelfData().UnitHp.SetValue(700);
        soldier->SelfData().AttackDamageChangeRatio.SetValue(0.2f);
        soldier->SelfData().BuffDamageChangeRatio.SetValue(0.1f);
        // Takes the place of the weapon's own effects, so that TakeEffect applies just the one
        // under test.
        soldier->SelfData().UnitWeaponEffects = {
            Make<RTSEffect>(std::make_shared<const RTSCfgEffect>(config), RTSCfgContainers::Get())};
        mLayer->Effects->TakeEffect(soldier, target, nullptr, nullptr);
        EXPECT_NEAR(Life(target) - 700, each.change, 0.5f) << each.what;
    }
    EXPECT_EQ(mLayer->Effects->Pool().InUseCount(), 0u);
    // Six cases leave a single idle object, so each effect was returned before the next one needed
    // it.
    EXPECT_EQ(mLayer->Effects->Pool().IdleCount(AbilityEffectType::ChangeLife), 1u);
}

// Three storehouses in a row, at the centre, two units and ten units away from it. With 100 damage
// and a reach of 4, the middle one loses 75 and the far one nothing.
TEST_F(BattleCombatTest, ASplashFallsOffToItsRim) {
    const Unit soldier = Put(207300, EnumUnitForce::Attacker, 10, 20);
    const Unit hit = Defender(20, 20), middle = Defender(22, 20), far = Defender(30, 20);
    const Vector3 place = hit->SelfData().Position.Value();
    mLayer->Effects->TakeChangeMultipleLifeEffect(soldier, hit, place, -100, 4, 0, 0, true, nullptr, nullptr);
    EXPECT_EQ(Lost(hit), 0) << "the hit itself is another effect";
    EXPECT_EQ(Lost(middle), 75);
    EXPECT_EQ(Lost(far), 0);
}

TEST_F(BattleCombatTest, LifeOverTimeIsProlongedAndNeverRunsInPlace) {
    const Unit soldier = Put(207000, EnumUnitForce::Attacker, 20, 20), target = Defender(24, 20);
    const CfgRecord<RTSCfgEffect> config = RTSCfgContainers::Get().GetEffect("10003_skill_state");
    const Ref<RTSEffect> effect = Make<RTSEffect>(config, RTSCfgContainers::Get());
    // Each call stands for one more hit with the same effect; whether it prolongs the running one
    // or starts another is what the test is about.
    const auto burn = [&](float duration, float interval) {
        mLayer->Effects->TakeChangeHpContinuously(soldier, target, duration, -10, interval, effect, nullptr);
    };
    burn(3, 1);
    // The first tick comes at once, so those at 0, 1 and 2 seconds have taken 10 each.
    Run(2.5);
    EXPECT_EQ(Lost(target), 30);
    burn(3, 1);
    burn(3, 1);
    // Ticks follow at three and four seconds, 20 in all. If the two new hits ran beside the old
    // one, the loss would be greater.
    Run(5);
    EXPECT_EQ(Lost(target), 50) << "it ran until five seconds, however often it was hit since the last tick";
    EXPECT_EQ(target->ExclusiveEffects.Count(), 0u);
    // An interval of 0 must not mean a tick in each frame or a loop without end. About six ticks
    // fit into 0.3 seconds, which the wide bounds below allow for.
    burn(0.3f, 0);
    Run(1);
    EXPECT_GT(Lost(target), 70);
    EXPECT_LT(Lost(target), 150) << "a tick each twentieth of a second at most";

    // Long enough that nothing but the target's death can end it within the test.
    burn(60, 1);
    target->SelfData().UnitHp.SetValue(0);
    EXPECT_EQ(target->ExclusiveEffects.Count(), 0u) << "the dead bear nothing";
    EXPECT_EQ(mLayer->Effects->Pool().InUseCount(), 0u);
}

TEST_F(BattleCombatTest, BlocksEndWithTheLongestOrWithTheirReceiver) {
    const Unit soldier = Put(207000, EnumUnitForce::Attacker, 20, 20),
               target = Put(1300, EnumUnitForce::Defender, 22, 20);
    // Source and receiver differ in the last part alone. It is the guard standing nearby who is
    // blocked, not the receiver.
    const auto block = [&](float duration, EnumBlockEffectType type, const Unit& receiver) {
        mLayer->Effects->TakeBlockEffect(soldier, receiver, duration, 5, type, nullptr, nullptr);
    };
    block(2, EnumBlockEffectType::BlockMove, soldier);
    // Overlaps the two seconds asked for before. After three seconds the move is still blocked by
    // this one, while the attack, blocked for two, is free again.
    block(5, EnumBlockEffectType::BlockMove, soldier);
    block(2, EnumBlockEffectType::BlockAttack, soldier);
    EXPECT_TRUE(target->InEntityState(State::Rooted) && target->InEntityState(State::DisArmed));
    Run(3);
    EXPECT_TRUE(target->InEntityState(State::Rooted));
    EXPECT_FALSE(target->InEntityState(State::DisArmed));
    Run(3);
    EXPECT_FALSE(target->InEntityState(State::Rooted));

    const Unit receiver = Put(207001, EnumUnitForce::Attacker, 20, 21);
    // With a minute to go, the release checked below can only come from the receiver's death. No
    // time passes in between, so it has to happen at once.
    block(60, EnumBlockEffectType::BlockMove, receiver);
    receiver->SelfData().UnitHp.SetValue(0);
    EXPECT_FALSE(target->InEntityState(State::Rooted)) << "nobody is held for ever";
}

// ---- skills ----

TEST_F(BattleCombatTest, RocketsRainWhereHeTaps) {
    // One target stands where the rockets will fall and another far from it, to show that both the
    // flash and the damage stay near the place.
    const Unit target = Defender(24, 20), far = Defender(36, 36);
    Hero(10001, {Put(207000, EnumUnitForce::Attacker, 5, 5)});
    const float morale = mLayer->BattleMapArrangement->Morale->MorlaeSecNum();
    // The flash needs this material, so it has to be there before the cast.
    mLayer->Materials->LoadChangeColorMaterial();
    // While a unit flashes, its renderer has a second material besides its own.
    const auto flashes = [](const Unit& unit) {
        return unit->Render()->Target()->GetBelow<MeshRenderer>()->SharedMaterials().size() == 2;
    };
    // The flash and the price in morale are checked without a Run between, so both must come with
    // the cast itself.
    Cast(10001, {24, 0, 20});
    EXPECT_TRUE(flashes(target) && !flashes(far));
    EXPECT_LT(mLayer->BattleMapArrangement->Morale->MorlaeSecNum(), morale);
    Run(1);
    Picture("rockets");
    Run(4);
    // Just a lower bound, as rockets scatter and not each of them has to hit.
    EXPECT_GT(Lost(target), 100);
    EXPECT_EQ(Lost(far), 0);
    EXPECT_EQ(mLayer->BattleMapArrangement->Referee->SkillCount, 1);
    EXPECT_EQ(mLayer->Projectiles->Pool().InUseCount(), 0u);
}

TEST_F(BattleCombatTest, ABeamSpringsToOthers) {
    // The second storehouse is four units from the first, the third far off in a corner. The beam
    // is aimed at the first, so what the second loses comes from the spring.
    const Unit target = Defender(24, 20), near = Defender(28, 20), far = Defender(44, 44);
    Hero(10002, {Put(207000, EnumUnitForce::Attacker, 5, 5)});
    Cast(10002, {24, 0, 20});
    Run(5);
    EXPECT_GT(Lost(target), 220);
    EXPECT_EQ(Lost(near), 60);
    EXPECT_EQ(Lost(far), 0);
}

TEST_F(BattleCombatTest, AShieldHoldsForItsTimeAndADummyDrawsTheFire) {
    // Both soldiers stand close to the place of the cast, but just the first is given to the hero.
    const Unit mine = Put(207000, EnumUnitForce::Attacker, 20, 20),
               other = Put(207001, EnumUnitForce::Attacker, 20, 22);
    const Unit guard = Put(1300, EnumUnitForce::Defender, 24, 20);
    Hero(10003, {mine});
    Cast(10003, {22, 0, 20});
    Run(1);
    EXPECT_TRUE(mine->InEntityState(State::Life_Shield));
    EXPECT_FALSE(other->InEntityState(State::Life_Shield)) << "he serves another hero";
    EXPECT_NEAR(mine->SelfData().LifeShieldEffectRatio.Value(), 0.3f, 0.001f);
    // Applied directly, without a launcher. The shield's 0.3 takes 30 of the 100, which leaves 70.
    mine->OnLifeChange(-100, EnumEffectType::Normal);
    EXPECT_EQ(Lost(mine), 70);
    // The skill also sets up a unit that draws the guard's fire. It is found through the guard,
    // and its config id shows that it isn't one of the soldiers.
    const Unit dummy = guard->InteractionData.ProvocativeTarget();
    ASSERT_TRUE(dummy);
    EXPECT_EQ(dummy->SelfData().UnitCfg->id, "2601");
    // Ten seconds after the cast, both the shield and the dummy have to be gone, and the ratio has
    // to be back at exactly 0.
    Run(9);
    EXPECT_FALSE(mine->InEntityState(State::Life_Shield));
    EXPECT_EQ(mine->SelfData().LifeShieldEffectRatio.Value(), 0);
    EXPECT_FALSE(guard->InteractionData.ProvocativeTarget());
}

// One bonus of a skill: the state that shows it, the ratio that holds its strength, the expected
// rate and how long it lasts. A skill with two bonuses has two rows.
struct TroopSkillCase {
    int32_t skill;
    State state;
    UnitDataType ratio;
    float rate, seconds;
};

TEST_F(BattleCombatTest, SkillsMakeTheTroopStrongerForAWhile) {
    const TroopSkillCase cases[] = {
        {10007, State::AttackDamageChange, UnitDataType::AttackDamageChangeRatio, 0.3f, 8},
        {10007, State::AttackRangeChange, UnitDataType::AttackRangeChangeRatio, 0.25f, 8},
        {10016, State::AttackSpeedChange, UnitDataType::AttackChangeRatio, 0.5f, 8},
        {10048, State::LifeSteal, UnitDataType::LifeStealRatio, 0.3f, 8},
        {10060, State::MoveSpeedChange, UnitDataType::MoveSpeedChangeRatio, 0.5f, 8},
        {10064, State::Life_Shield, UnitDataType::LifeShieldEffectRatio, 1, 3},
    };
    for (const TroopSkillCase& each : cases) {
        // Removes the skill of the case before, so that each case has one hero and one skill
        // registered.
        mLayer->Skills->ClearOnExiting();
        const Unit mine = Put(207000, EnumUnitForce::Attacker, 20, 20);
        const Ref<RTSVirtualHeroEntity> hero = Hero(each.skill, {mine});
        Cast(each.skill, {22, 0, 20});
        Run(1);
        // Fetched once and read twice, during the bonus and after it, so both checks look at the
        // same property.
        const Ptr<ValueProperty<float>> ratio = mine->SelfData().GetValueProperty<float>(each.ratio);
        EXPECT_TRUE(mine->InEntityState(each.state)) << each.skill;
        EXPECT_NEAR(ratio->Value(), each.rate, 1e-4) << each.skill;
        Picture(Format("troop-skill-{0}", each.skill));
        // One second has passed already, so for a bonus of 8 seconds the check comes after 9.5.
        Run(each.seconds + 0.5);
        EXPECT_FALSE(mine->InEntityState(each.state)) << each.skill;
        EXPECT_EQ(ratio->Value(), 0) << each.skill;
        hero->Troops.clear();
    }
}

TEST_F(BattleCombatTest, ASkillCastOnAnEnemyOutlivesHim) {
    const Unit mine = Put(207000, EnumUnitForce::Attacker, 20, 20), target = Defender(24, 20);
    Hero(10007, {mine});
    mLayer->Skills->OnSelectedSkill(10007);
    // Aimed at a unit instead of a place, unlike Cast, because the test is about what happens when
    // that unit dies.
    mLayer->Skills->ReleaseSkill(target, {});
    Run(1);
    EXPECT_TRUE(mine->InEntityState(State::AttackDamageChange));
    // The bonus belongs to the hero's own troop. It must not end with the enemy who merely marked
    // where to cast.
    target->SelfData().UnitHp.SetValue(0);
    Run(1);
    EXPECT_TRUE(mine->InEntityState(State::AttackDamageChange));
}

TEST_F(BattleCombatTest, GlueHoldsAndElectricityDisarms) {
    // Both guards are of the same kind, so nothing but the distance can explain that the far one
    // stays free.
    const Unit guard = Put(1300, EnumUnitForce::Defender, 22, 20), far = Put(1300, EnumUnitForce::Defender, 40, 40);
    // The same two guards serve for both skills, so the first block must have ended before the
    // second is checked.
    for (const auto& [skill, state] : {std::pair(10005, State::Rooted), {10006, State::DisArmed}}) {
        mLayer->Skills->ClearOnExiting();
        Hero(skill, {Put(207000, EnumUnitForce::Attacker, 5, 5)});
        Cast(skill, {22, 0, 20});
        Run(1.5);
        Picture(Format("blocked-{0}", skill));
        EXPECT_TRUE(guard->InEntityState(state)) << skill;
        EXPECT_FALSE(far->InEntityState(state)) << skill;
        Run(7);
        EXPECT_FALSE(guard->InEntityState(state)) << skill;
    }
    // The sum of what both skills took from him, as he isn't healed in between.
    EXPECT_EQ(Lost(guard), 70);
}

// He has the skill's weapon meanwhile, and his own again.
TEST_F(BattleCombatTest, AHeroFiresHisSkillHimself) {
    const Unit mine = Put(207000, EnumUnitForce::Attacker, 20, 20);
    const Unit first = Defender(30, 20), second = Defender(32, 24), far = Defender(44, 44);
    // Set directly rather than collected from a robot. As a fraction, 1 means that another whole
    // is added to the skill's damage.
    mLayer->Buffs->DefenderBuffs.Set(EnumBattleBuffType::RTSBUFFType_Robot_Buff_For_LianFa, 1);
    Hero(10040, {mine});
    // The place lies between the two targets, so both are within reach of the fire and the far one
    // isn't.
    Cast(10040, {31, 0, 21});
    Run(1);
    EXPECT_EQ(mine->GetUnitData().UnitWeapon->id, "10040_skill_weapon");
    Picture("running-fire");
    Run(8);
    EXPECT_EQ(mine->GetUnitData().UnitWeapon->id, "207000");
    EXPECT_TRUE(mine->InEntityState(State::SearchingTarget));
    // 45 is the plain damage of a hit and 2 the robot's doubling, so at least seven hits make 630
    // for both targets together.
    EXPECT_GE(Lost(first) + Lost(second), 7 * 2 * 45) << "his robot doubles the damage";
    EXPECT_GT(Lost(first), 45);
    EXPECT_GT(Lost(second), 45) << "each has his share";
    EXPECT_EQ(Lost(far), 0);
    EXPECT_EQ(mLayer->Projectiles->Pool().InUseCount(), 0u);
}

TEST_F(BattleCombatTest, FirstAidHealsAgainAndAgain) {
    const Unit mine = Put(207000, EnumUnitForce::Attacker, 20, 20), enemy = Defender(22, 20);
    // Well below full life, so that healing isn't cut off, and equal for both, so that the enemy's
    // unchanged 100 proves that he was left out.
    for (const Unit& unit : {mine, enemy}) unit->SelfData().UnitHp.SetValue(100);
    Hero(10004, {mine});
    Cast(10004, {20, 0, 20});
    Run(1);
    // One second shows a single heal of 20. Six of them make the 220 below.
    EXPECT_EQ(Life(mine), 120);
    Run(8);
    EXPECT_EQ(Life(mine), 220) << "six times";
    EXPECT_EQ(Life(enemy), 100);
}

TEST_F(BattleCombatTest, AnOrderEndsSoThatTheNextCanCome) {
    const Unit mine = Put(207000, EnumUnitForce::Attacker, 20, 20);
    Hero(10001, {mine});
    // The price before the first order. It is read again after each one, since giving orders
    // raises it.
    EXPECT_EQ(SkillContainer::GetMoveCost(), 10);
    for (int i = 0; i < 2; ++i) {
        Cast(SkillContainer::RTS_MOVE_SKILL, {30, 0, 30});
        Run(1);
        // The flag marks a soldier who is carrying out an order. If it stayed on, he would not be
        // free for the next one.
        EXPECT_TRUE(mine->InEntityState(State::SkillState_Flag)) << i;
        Run(6);
        EXPECT_FALSE(mine->InEntityState(State::SkillState_Flag)) << i;
        EXPECT_EQ(SkillContainer::GetMoveCost(), 15 + 5 * i) << "each order makes the next one dearer";
    }
    // The second order comes after three seconds, when the first is still under way, and sends him
    // back the other way. Its own time counts from then, so he is free after seven seconds and not
    // before.
    for (float place : {30.0f, 10.0f}) {
        Cast(SkillContainer::RTS_MOVE_SKILL, {place, 0, place});
        Run(3);
    }
    EXPECT_TRUE(mine->InEntityState(State::SkillState_Flag)) << "a new order replaces one that is still carried out";
    Run(4);
    EXPECT_FALSE(mine->InEntityState(State::SkillState_Flag));
    mLayer->Skills->ClearOnExiting();
    // Clearing the skills must also reset the price, or the next battle would begin with dear
    // orders.
    EXPECT_EQ(SkillContainer::GetMoveCost(), 10);
}

TEST_F(BattleCombatTest, ASkillNeedsMoraleAndAHeroWhoLives) {
    const Unit mine = Put(207000, EnumUnitForce::Attacker, 20, 20), target = Defender(24, 20);
    Hero(10004, {mine});
    // First the morale is missing while the hero's soldier lives; his life of 100 shows that no
    // healing came.
    mLayer->BattleMapArrangement->Morale->SetMorlaeSecNum(0);
    mine->SelfData().UnitHp.SetValue(100);
    Cast(10004, {20, 0, 20});
    Run(2);
    EXPECT_EQ(Life(mine), 100);
    // Morale is restored before the soldier dies, so that his death is the only thing left to
    // prevent the second cast.
    mLayer->BattleMapArrangement->Morale->SetMorlaeSecNum(1000);
    mine->SelfData().UnitHp.SetValue(0);
    Cast(10004, {20, 0, 20});
    Run(2);
    EXPECT_EQ(mLayer->BattleMapArrangement->Referee->SkillCount, 0);
    // A refused cast must not cost anything either.
    EXPECT_EQ(mLayer->BattleMapArrangement->Morale->MorlaeSecNum(), 1000);
}

TEST_F(BattleCombatTest, ATapOnAPlaceForTroopsCastsOnce) {
    const Vector3 edge{44.8f, 0, 30};  // there such a place lies over the map
    Hero(10001, {Put(207000, EnumUnitForce::Attacker, 5, 5)});
    // One tap can reach the skill by three ways, which are called here in turn. The first to act
    // must use up the selection, or the skill would be cast and paid for again.
    mLayer->Skills->OnSelectedSkill(10001);
    mLayer->Skills->OnAnyClick(edge);
    mLayer->Skills->ReleaseSkill(nullptr, edge);  // by the place
    mLayer->Skills->OnPostClick(edge);
    EXPECT_EQ(mLayer->BattleMapArrangement->Referee->SkillCount, 1);
}

// ---- what the layer keeps ----

TEST_F(BattleCombatTest, BuffsCountOnceHoweverOftenTheyAreApplied) {
    // Makes an entry for a hero with the UUID "hero", under which the sums are read below.
    const auto percent = [](SkillAddType type, float value) {
        return RTSBuffData{"hero", static_cast<int32_t>(type), value};
    };
    using enum SkillAddType;
    const BattleBuffContainer::Buffs buffs{
        {EnumRTSBuffSourceType::PASSIVE_SKILL_TYPE,
         {percent(Type_RTS_Attack_Add, 10), percent(Type_RTS_Attack_Add, 15), percent(Type_RTS_AttackHp_Add, 50)}},
        {EnumRTSBuffSourceType::CRAZY_ROBOT_TYPE,
         {percent(Type_Robot_Attack, 20), percent(Type_Robot_Buff_For_LianFa, 30)}}};
    mLayer->Buffs->SetBuffValuesToBattle(buffs);
    // Applied a second time on purpose: without the clearing at its start, all sums would be twice
    // as high.
    mLayer->Buffs->SetBuffValuesToBattle(buffs);
    // 10, 15 and the combined 50 make 75 percent of attack. Health gets the 50 alone.
    EXPECT_FLOAT_EQ(mLayer->PassiveSkillAddition->AttackAdd.TryGetValue("hero"), 0.75f);
    EXPECT_FLOAT_EQ(mLayer->PassiveSkillAddition->HpAdd.TryGetValue("hero"), 0.5f);
    EXPECT_FLOAT_EQ(mLayer->CrazyRobotSkillAddition->AttackAdd, 0.2f);
    EXPECT_FLOAT_EQ(mLayer->Buffs->DefenderBuffs.TryGetValue(EnumBattleBuffType::RTSBUFFType_Robot_Buff_For_LianFa),
                    0.3f);
    // The robot's 20 percent are included here, 75 + 20 = 95, while the battle keeps them apart in
    // the robot's container.
    EXPECT_FLOAT_EQ(BattleBuffContainer::GenerateBuffBuffValues(buffs)[Type_RTS_Attack_Add], 0.95f);
}

TEST_F(BattleCombatTest, HelicoptersLandBesideEachOther) {
    RTSTroopGridContainer& grid = *mLayer->TroopGridContainer;
    using Way = RTSTroopGridContainer::Direction;
    // A single field, so that places inside and outside it can be compared.
    grid.RangePoint = {{10, 10, 10, 10}};
    const Vector2 place{12, 15};
    // The same place is asked for four times, and each answer is taken from then on. The next ones
    // go two to one side, two to the other, then four to the first: 12, 14, 10, 16.
    EXPECT_EQ(grid.ApplyTroopGrid(place, Way::Right), place);
    EXPECT_EQ(grid.ApplyTroopGrid(place, Way::Right), Vector2(14, 15));
    EXPECT_EQ(grid.ApplyTroopGrid(place, Way::Right), Vector2(10, 15));
    EXPECT_EQ(grid.ApplyTroopGrid(place, Way::Right), Vector2(16, 15));
    EXPECT_EQ(grid.ApplyTroopGrid({40, 40}, Way::Right), Vector2(40, 40)) << "outside all fields";
}

TEST_F(BattleCombatTest, ParticlesOfOneKindFollowEachOther) {
    ParticleContainer& particles = *mLayer->Particles;
    const AssetBundleLocator bundle = AssetBundleLocator::CreateWithFix("effect_rts/prefab/rts_shell_hit");
    // Counts what really stands in the scene, by name, rather than asking the container.
    const auto shown = [&] {
        size_t count = 0;
        for (size_t i = 0; i < Agent::sceneEntities()->ChildCount(); ++i)
            count += Agent::sceneEntities()->Child(i)->Name() == "rts_shell_hit";
        return count;
    };
    // Three requests in the same moment show one particle at once. The others wait their turn and
    // are there after 0.3 seconds.
    for (int i = 0; i < 3; ++i) particles.PlayParticle(bundle, "rts_shell_hit", {.duration = 1});
    EXPECT_EQ(shown(), 1u);
    Run(0.3);
    EXPECT_EQ(shown(), 3u);
    particles.PlayParticleAndRemoveLast(bundle, "rts_shell_hit", {.duration = 1});
    EXPECT_EQ(shown(), 3u) << "in place of the last one";
    Run(2);
    EXPECT_EQ(shown(), 0u);
    // With a minute to last, it can only have vanished because the container was cleared.
    particles.PlayParticle(bundle, "rts_shell_hit", {.duration = 60});
    particles.ClearOnExiting();
    EXPECT_EQ(shown(), 0u);
}

}  // namespace
