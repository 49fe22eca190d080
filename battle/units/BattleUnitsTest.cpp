/*
 * Plays short battles on a small field with a handful of units defined here, and checks how they
 * fight, walk, choose targets, take damage and obey their commander. The fixture puts its own
 * configs in place of the game's, empties the field and seeds the random numbers, so that each
 * test starts from the same state. Units come either one by one from Unit or as a group from a
 * commander, who puts nobody on the field until he is deployed. Time passes only through Run, in
 * seconds, or Frames. The expected numbers follow from the values in Config, so a change there
 * must be carried through the tests.
 */
#include "battle/combat/BattleBuffContainer.h"
#include "battle/combat/BattleContainers.h"
#include "battle/combat/BattleEffectContainer.h"
#include "battle/combat/RTSCfgContainers.h"
#include "battle/combat/UnitContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/RTSVirtualEnemyEntity.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/actions/EntityStateAction.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "battle/units/properties/BattleMapProperty.h"
#include "battle/units/properties/EffectProperty.h"
#include "battle/units/properties/FrequencyProperty.h"
#include "battle/units/properties/WeaponProperty.h"
#include "devserver/PlayTest.h"
#include "engine/core/LiveObjects.h"
#include "engine/core/Random.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/rules/HeroPowerSpec.h"
#include "scene/core/SceneContext.h"

using testing::ElementsAre;

namespace {

using State = BattleEntityStateType;

// Config turns these ids into the text ids of its units and weapons, and Unit looks a unit up by
// the same number, so each must stay unique.
constexpr int32_t soldier = 1, hero = 2, tower = 3, archer = 4, hut = 5, guard = 6;
// Sight, speed and weapon ranges are multiplied by it, while positions on the field aren't: a
// weapon range of 3 is stored as 204 and reaches 3 units of the field.
constexpr uint32_t oneUnit = 68;  // in the config's measure

// A small field in the battle's layer, without the flow of a battle.
class BattleUnitsTest : public PlayTest {
protected:
    void SetUp() override {
        PlayTest::SetUp();
        Enter();
    }
    // Apart from SetUp, a test calls this after it has changed the player, because the layer must
    // then be fetched again. The configs go in before a unit is made, since Unit reads them.
    void Enter() {
        mLayer = Scenes().Layer<RTSBattleLayer>();
        RTSCfgContainers::Get().OnInitialize(Config());
        NewField();
    }
    // The field is emptied while the test's configs are still in place. Then the game's own
    // configs are loaded again, because the container is shared and would otherwise hand these few
    // units to whatever runs next.
    void TearDown() override {
        mLayer->ClearContainer();
        RTSCfgContainers::Get().LoadFromAssets();
        PlayTest::TearDown();
    }
    // Resets what one fight could hand on to the next: the units, the map's occupied places, the
    // frequency tokens and the random sequence. Two fights can only be compared step by step if
    // both begin here, with the same seed.
    void NewField() {
        mLayer->ClearContainer();
        mLayer->EntityMgr().ClearOnExiting();
        mLayer->BattleMapArrangement->BattleMap->OnInitialize();
        FrequencyProperty::ClearMapUnitToken();
        Random::Seed(7);
    }

    // Gives each unit at most one weapon with one effect, tied together by ids: unit "1" has
    // weapon "1", whose effect is "1_damage". Some tests change entries by their index, so the
    // order of the add calls counts: the soldier must stay first in units and effects.
    static RTSCfgFile Config() {
        RTSCfgFile file;
        auto add = [&file](int32_t id, const char* model, RTS_UNIT_STATIC_ATTRIBUTES kind, int32_t life, float speed,
                           uint32_t range, float damage) {
            const std::string name = std::to_string(id);
            RTSCfgUnit& unit = file.units.emplace_back();
            unit.id = name;
            unit.attributes = static_cast<uint32_t>(kind);
            unit.sight = static_cast<int32_t>(60 * oneUnit);
            unit.mover.speed = speed * static_cast<float>(oneUnit);
            unit.life.lifeMax = life;
            unit.bundleName = std::string("rtsunit/prefab/") + model;
            unit.assetName = model;
            // A range of 0 means unarmed. The hut gets neither weapon nor effect, so from there on
            // the indices differ: the guard is the sixth unit but has the fifth effect.
            if (range == 0) return;
            unit.weapons = {name};
            RTSCfgWeapon& weapon = file.weapons.emplace_back();
            weapon.id = name;
            weapon.maxRange = range * oneUnit;
            weapon.rate = 1;
            weapon.projectileCount = 1;
            weapon.effects = {name + "_damage"};
            RTSCfgEffect& effect = file.effects.emplace_back();
            effect.id = name + "_damage";
            effect.type = RTS_EFFECT_TYPE::LIFE;
            // Effects state a change of life, so damage is negative here, and so is its growth by
            // level in a test's upgrades.
            effect.amounts = {-damage};
        };
        using enum RTS_UNIT_STATIC_ATTRIBUTES;
        add(soldier, "infantry", BIOLOGICAL, 100, 2, 3, 20);
        add(hero, "heroman", BIOLOGICAL, 300, 2, 4, 30);
        add(tower, "guntower", STRUCTURE, 3000, 0, 8, 60);
        add(archer, "infantry", BIOLOGICAL, 100, 2, 6, 10);
        add(hut, "storehouse", STRUCTURE, 200, 0, 0, 0);
        add(guard, "guard", BIOLOGICAL, 150, 3, 2, 15);
        return file;
    }
    // The weapon is shared with the configs, so it is copied before a test changes it; otherwise
    // every unit of the type would change too. A further call copies the copy: earlier changes
    // stay, but a reference from the earlier call should no longer be used.
    RTSCfgWeapon& WeaponOf(const Ref<RTSActiveEntity>& unit) {  // one of its own
        const std::shared_ptr<RTSCfgWeapon> weapon = std::make_shared<RTSCfgWeapon>(*unit->SelfData().UnitWeapon);
        unit->SelfData().UnitWeapon = weapon;
        return *weapon;
    }

    // Builds a unit without a commander. The config with force and place has to be set before the
    // dynamic data is initialized and before SetPosition, which gets only a height, so that x and
    // z come from the config. The last two arguments decide what the unit does by itself once time
    // passes.
    Ref<RTSActiveEntity> Unit(int32_t type, EnumUnitForce force, int32_t x, int32_t z, BattleEntityType kind,
                              StateActionType start) {
        Ref<RTSActiveEntity> unit = mLayer->EntityMgr().CreateEntity<RTSActiveEntity>();
        Ref<BattleUnitConfig> config = Make<BattleUnitConfig>();
        config->UnitForce = force;
        config->ConfigID = type;
        config->PosX = x;
        config->PosZ = z;
        unit->SelfData().SetUnitCfg(config, RTSCfgContainers::Get().GetUnit(type), 1);
        unit->SelfData().InitializeDynamicDataFinally();
        unit->SetBattleEntityType(kind);
        unit->SetStartState(start);
        unit->SetPosition(0.0f);
        return unit;
    }
    Ref<RTSActiveEntity> Defender(int32_t type, int32_t x, int32_t z) {
        return Unit(type, EnumUnitForce::Defender, x, z, BattleEntityType::ConfigUnit,
                    StateActionType::OnInitializeByConfig);
    }
    Ref<RTSActiveEntity> Soldier(int32_t x, int32_t z, int32_t type = soldier) {  // does nothing by himself
        return Unit(type, EnumUnitForce::Attacker, x, z, BattleEntityType::BattleSoldier,
                    StateActionType::OnInitializeBattleSoldier);
    }
    // Only fills in what the group will consist of. The troops and the hero come into being when
    // the test deploys it, so changes to the cluster config must be made before that. The count
    // leaves out the hero: 13 gives 13 troops and him.
    template <class T>
    Ref<T> Commander(int32_t count) {
        Ref<T> commander = mLayer->EntityMgr().CreateEntity<T>();
        commander->SetClusterConfig(Make<RTSUnitClusterConfig>());
        commander->TroopId = soldier;
        commander->TroopCount = count;
        commander->HeroUnitId = hero;
        return commander;
    }
    static float LifeOf(const Ref<RTSActiveEntity>& unit) { return unit->SelfData().UnitHp.Value(); }
    // Takes damage as a positive number and passes it on as a loss. With ratio it is a share of
    // the full life, not of what is left: 0.1 costs a hut with 200 life 20, before its shield.
    static void Hit(const Ref<RTSActiveEntity>& unit, float damage, bool ratio = false) {
        unit->OnLifeChange(-damage, EnumEffectType::Normal, ratio);
    }

    // Set by Enter, and used by all the helpers that make units or clear the field.
    Ptr<RTSBattleLayer> mLayer;
};

// ---- a fight ----

TEST_F(BattleUnitsTest, AFightEndsTheSameTwice) {
    // Returns the whole course of the fight as text, one line for each second with every life and
    // the hero's place. Comparing two such texts also shows the second in which they part, which
    // the mere outcome wouldn't.
    auto fight = [this] {
        const RefList<RTSActiveEntity> defenders{Defender(tower, 30, 22), Defender(hut, 30, 27),
                                                 Defender(guard, 27, 20)};
        const Ref<RTSVirtualHeroEntity> commander = Commander<RTSVirtualHeroEntity>(13);
        commander->OnDeployForceImmediately({8, 0, 22}, 0, {1, 0, 0});
        EXPECT_EQ(commander->Troops.size(), 13u);
        std::string story;
        for (int second = 1; second <= 60; ++second) {
            Run(1);
            for (const Ref<RTSActiveEntity>& unit : commander->Troops) story += Format("{0} ", LifeOf(unit));
            for (const Ref<RTSActiveEntity>& unit : defenders) story += Format("{0} ", LifeOf(unit));
            const Vector3 place = commander->Hero->GetColliderPosition();
            story += Format("{0},{1}\n", place.x, place.z);
            EXPECT_EQ(commander->Hero->SelfData().Position.Value().y, 0)
                << "towers are higher than he, but he can't fly";
        }
        for (const Ref<RTSActiveEntity>& unit : defenders) EXPECT_TRUE(unit->IsDead());
        EXPECT_FALSE(commander->IsAllDead());
        // At least two soldiers must have fallen: a fight without losses would hardly test that
        // both runs agree.
        EXPECT_GT(std::ranges::count_if(commander->Troops, &RTSActiveEntity::IsDead, &Ref<RTSActiveEntity>::Raw), 1);
        return story;
    };
    const std::string first = fight();
    // The old layer is cleared before the player changes, as mLayer is replaced in Enter. Enter
    // also seeds again, so the second fight starts like the first although the player's state
    // differs.
    mLayer->ClearContainer();
    PlayAs("settled");
    Enter();
    EXPECT_EQ(fight(), first);
}

// Life 100 and damage 20, with 10 and 2 more for each level: at level 6 his heroes' skills make 225 and 45 of 150
// and 30.
TEST_F(BattleUnitsTest, ASoldierFightsWithWhatHisHeroesAdd) {
    RTSCfgFile file = Config();
    // Level 6 is five steps above the first: 100 + 5 * 10 = 150 life, and 20 + 5 * 2 = 30 damage.
    // Only the soldier's entries grow; the hero keeps 300 and 30 at any level.
    file.units[0].upgrades.valueList = {{RTS_PROPERTY_TYPE::LIFE, {100}, 10}};
    file.effects[0].upgrades.valueList = {{RTS_PROPERTY_TYPE::DAMAGE, {-20}, -2}};
    RTSCfgContainers::Get().OnInitialize(std::move(file));
    // The additions from both sources are summed before they multiply: life by 1 + 0.4 + 0.1, so
    // 150 becomes 225 and the hero's 300 becomes 450. Damage is multiplied by 1 + 0.3 + 0.2, so 30
    // becomes 45.
    mLayer->PassiveSkillAddition->HpAdd.Set("lubu", 0.4f);
    mLayer->PassiveSkillAddition->AttackAdd.Set("lubu", 0.3f);
    mLayer->CrazyRobotSkillAddition->HpAdd = 0.1f;
    mLayer->CrazyRobotSkillAddition->AttackAdd = 0.2f;
    const Ref<RTSActiveEntity> target = Defender(tower, 22, 20);
    const Ref<RTSVirtualHeroEntity> commander = Commander<RTSVirtualHeroEntity>(1);
    commander->ClusterConfig->CfgHeroUid = "lubu";
    commander->ClusterConfig->CfgHeroLevel = 6;
    // The first number names the soldier, counted from 1, and the last is the share of his full
    // life that he has left: 0.4 * 225 = 90.
    commander->ClusterConfig->TroopsData.SoldierDatas = {{1, false, 0.4f}};
    commander->OnDeployForceImmediately({20, 0, 20}, 0, {1, 0, 0});

    const Ref<RTSActiveEntity> man = commander->Troops.front(), leader = commander->Hero;
    EXPECT_EQ(man->SelfData().UnitHp.MaxValue(), 225);
    EXPECT_EQ(LifeOf(man), 90) << "an earlier fight has left so much";
    EXPECT_EQ(LifeOf(leader), 450);
    // Applies the effect directly, without a shot, so neither range nor cooldown plays a part, and
    // measures what the tower lost.
    const auto hit = [&](const Ref<RTSActiveEntity>& by) {
        const float life = LifeOf(target);
        mLayer->Effects->TakeEffect(by, target, nullptr, nullptr);
        return life - LifeOf(target);
    };
    EXPECT_EQ(hit(man), 45);
    // The hero's 30 is raised by 0.5 twice, as a sum: 30 * (1 + 0.5 + 0.5) = 60, not 30 * 1.5 *
    // 1.5.
    EXPECT_EQ(hit(leader), 60) << "what is added counts twice for a hero";
    // A shield of 0.3 lets 0.7 of the damage through, and the fraction of a point that remains is
    // dropped.
    target->SelfData().LifeShieldEffectRatio.SetValue(0.3f);
    EXPECT_EQ(hit(man), 31) << "of 31.5";
}

// Who sees a foe alerts his whole group.
TEST_F(BattleUnitsTest, HeroesFightEachOther) {
    mLayer->PreparationData().GameType = EnumRTSGameType::RTS_Enemy_Battle;
    const Ref<HeroCardInfo> card = OwnHeroes().GetAllHero().front();
    const Ref<RTSVirtualEnemyEntity> enemy = Commander<RTSVirtualEnemyEntity>(0);
    // With no troops to send, this commander counts as beaten even before he is deployed.
    EXPECT_TRUE(enemy->IsAllDead());
    enemy->OnDeployForce({30, 0, 22}, 0, {});
    EXPECT_FALSE(enemy->Hero) << "nobody knows him";
    enemy->LoadClusterConfig(card);
    EXPECT_EQ(enemy->HeroUnitId, card->RtsAttr().RTSUnitId + RTSUnitClusterConfig::EnemyId_Offset_Hero);
    // The card's unit ids belong to the game's configs, which aren't loaded here, so ids from
    // Config replace them before the next deployment.
    enemy->TroopId = soldier;
    enemy->TroopCount = 5;
    enemy->HeroUnitId = hero;
    // These buffs are factors, while the unit keeps the part above 1: 1.5 makes 450 of the hero's
    // 300 life, and 1.2 becomes a damage ratio of 0.2. They have to be set before the group is
    // deployed.
    mLayer->Buffs->DefenderBuffs.Set(EnumBattleBuffType::RTSBUFFType_Defender_HP, 1.5f);
    mLayer->Buffs->DefenderBuffs.Set(EnumBattleBuffType::RTSBUFFType_Defender_Attack, 1.2f);
    enemy->OnDeployForce({32, 0, 22}, 0, {});
    ASSERT_EQ(enemy->Troops.size(), 5u);
    EXPECT_EQ(LifeOf(enemy->Hero), 450);
    EXPECT_NEAR(enemy->Hero->SelfData().BuffDamageChangeRatio.Value(), 0.2f, 1e-5);

    const Ref<RTSVirtualHeroEntity> player = Commander<RTSVirtualHeroEntity>(5);
    player->OnDeployForceImmediately({8, 0, 22}, 0, {1, 0, 0});
    // Ends as soon as one side is beaten, after 60 seconds at the latest. The check below then
    // wants exactly one loser, so it fails both on a fight without an end and when both sides are
    // gone.
    for (int i = 0; i < 600 && !player->IsAllDead() && !enemy->IsAllDead(); ++i) Run(0.1);
    EXPECT_NE(player->IsAllDead(), enemy->IsAllDead());
}

// ---- going ----

TEST_F(BattleUnitsTest, ASoldierWalksAtHisSpeedAndRoundWhatIsInHisWay) {
    const Ref<RTSActiveEntity> unit = Soldier(10, 20);
    auto go = [&](const Vector3& to) {
        unit->PrepareMoveTo(to, unit->SelfData().Position.Value());
        unit->StartMove(false);
    };
    go({14, 0, 20});
    // The test moves the man itself. Twenty frames are half a second, so at speed 2 he gets from
    // 10 to 11.
    for (int i = 0; i < 20; ++i) Frames(1), unit->Move();
    const float half = unit->SelfData().Position.Value().x;
    EXPECT_NEAR(half, 11, 0.06f);
    // The ratio is added to 1, so a value of 1 doubles his speed: the next half second brings him
    // 2 further.
    unit->SelfData().MoveSpeedChangeRatio.SetValue(1);
    for (int i = 0; i < 20; ++i) Frames(1), unit->Move();
    EXPECT_NEAR(unit->SelfData().Position.Value().x, half + 2, 0.06f);
    unit->EntityState->AddState(State::Rooted);
    Frames(1);
    EXPECT_FALSE(unit->Move());
    unit->EntityState->RemoveState(State::Rooted);
    // Only about 1 unit is left, far less than forty frames allow, so he must stop exactly at the
    // target instead of overshooting. From then on Move answers false.
    for (int i = 0; i < 40; ++i) Frames(1), unit->Move();
    EXPECT_NEAR(Distance(unit->SelfData().Position.Value(), {14, 0, 20}), 0, 1e-4);
    EXPECT_FALSE(unit->Move());
    unit->StopMove();

    // A house stands in the straight way.
    Defender(hut, 20, 20);
    go({27, 0, 20});
    bool refused = false;
    // Move is called in the condition, and its false ends the walk, except in the first round. The
    // doubled speed still holds: the 13 units straight ahead would take about 130 frames, so 400
    // leave room for the detour.
    for (int i = 0; i < 400 && (unit->Move() || i == 0); ++i) {
        Frames(1);
        if (!unit->InEntityState(State::PrepareFindPath)) continue;
        refused = true;
        // A refused step only raises this state. Whoever drives the unit has to clear it, set the
        // target again and ask for a path, which is what this loop does in place of the unit's own
        // behaviour.
        unit->EntityState->RemoveState(State::PrepareFindPath);
        unit->SetMoveTarget({27, 0, 20});
        unit->StartFindPath();
    }
    EXPECT_TRUE(refused);
    EXPECT_NEAR(Distance(unit->SelfData().Position.Value(), {27, 0, 20}), 0, 0.6f);
}

// ... and so does a guard who follows somebody, again and again.
TEST_F(BattleUnitsTest, AGuardFindsHisWayRoundABuilding) {
    Defender(hut, 20, 24);
    Defender(guard, 20, 20);
    const Ref<RTSActiveEntity> man = Soldier(20, 21, hero);
    Commander<RTSVirtualHeroEntity>(0)->Troops = {man};
    // At 28 the hut at 24 stands between the two, and the guard's range of 2 doesn't reach across,
    // so he has to walk round it. Coming back to 20 and going to 28 again shows that he can take
    // up the pursuit more than once.
    for (float z : {21.0f, 28.0f, 20.0f, 28.0f}) {
        man->SetPosition(Vector3(20, 0, z));
        const float life = LifeOf(man);
        // Waits for the first loss of life, for 20 seconds at most. The hero's 300 life outlasts
        // the few hits of 15 that this takes.
        for (int i = 0; i < 200 && LifeOf(man) == life; ++i) Run(0.1);
        EXPECT_LT(LifeOf(man), life) << z;
    }
}

// ---- choosing ----

TEST_F(BattleUnitsTest, ATargetIsChosenAsItsWeaponPrefers) {
    const Ref<RTSActiveEntity> unit = Soldier(10, 20);
    const Ref<UnitList> foes = Make<UnitList>();
    // Seen from the man at (10, 20), the huts are 10, 4, 16 and about 5.7 away. The fourth stands
    // at z 24, so it shares its x with the second without sharing its place.
    for (int32_t x : {20, 14, 26, 14})
        foes->Units.push_back(Defender(hut, x, x == 14 && foes->Units.size() == 3 ? 24 : 20));
    const float lives[] = {50, 120, 50, 120};
    for (size_t i = 0; i < 4; ++i) foes->Units[i]->SelfData().UnitHp.SetValue(lives[i]);
    unit->InteractionData.SetAllEnemies(foes);
    auto order = [&](RTS_TARGET_PRIORITY_OPTIONS option) {
        WeaponOf(unit).targetSortOption = option;
        unit->InteractionData.ClearTargetState();
        std::vector<int> found;
        // Lists the targets in the order of choice by calling each one unreachable, which makes
        // the next search pass it over. Until that answer is given a search returns nothing, as
        // the check inside expects.
        while (Ref<RTSActiveEntity> target = unit->InteractionData.FindAttackTarget()) {
            found.push_back(
                static_cast<int>(std::find(foes->Units.begin(), foes->Units.end(), target) - foes->Units.begin()));
            EXPECT_FALSE(unit->InteractionData.FindAttackTarget())
                << "he hasn't said yet whether he can reach that one";
            unit->InteractionData.SetTargetUnReachable();
        }
        return found;
    };
    // Equal lives are decided by distance: of the two with 120 the nearer, 1, comes before 3, and
    // of those with 50, 0 comes before 2. The order for low life is the exact reverse, so there
    // the farther one comes first.
    EXPECT_THAT(order(RTS_TARGET_PRIORITY_OPTIONS::LIFE_HIGH), ElementsAre(1, 3, 0, 2));
    EXPECT_THAT(order(RTS_TARGET_PRIORITY_OPTIONS::LIFE_LOW), ElementsAre(2, 0, 3, 1));
    // By distance only the nearest is offered. Once it can't be reached, the search gives up
    // instead of going on to the next.
    EXPECT_THAT(order(RTS_TARGET_PRIORITY_OPTIONS::DISTANCE), ElementsAre(1));

    BattleInteractionProperty& targeting = unit->InteractionData;
    // A provoked unit has to take the one who provoked it, here the farthest hut, although its
    // weapon still prefers the nearest.
    targeting.StartProvocativeTarget(foes->Units[2], 1e9);
    EXPECT_EQ(targeting.FindAttackTarget(), foes->Units[2]);
    targeting.TryEndProvocativeTarget(*foes->Units[2]);
    // The minimum of 8 rules out the huts at 4 and 5.7, and the one at 10 is the nearest that
    // remains. The preference for distance still holds from the last order call.
    WeaponOf(unit).minRange = 8 * oneUnit;
    targeting.ClearTargetState();
    EXPECT_EQ(targeting.FindAttackTarget(), foes->Units[0]) << "the nearer ones are too near";
    WeaponOf(unit).targetStaticAttributeExcludedFilter = static_cast<uint32_t>(RTS_UNIT_STATIC_ATTRIBUTES::STRUCTURE);
    targeting.ClearTargetState();
    EXPECT_FALSE(targeting.FindAttackTarget());

    RefList<RTSActiveEntity> found;
    // The 60 degrees are the whole width, 30 to each side: hut 3 is near enough but lies 45
    // degrees off, and hut 2 at 16 is outside the radius of 12. The weapon still excludes
    // structures and near targets, yet this search finds both.
    targeting.FindAllTargetsInCircle({10, 0, 20}, {1, 0, 0}, 12, 60, nullptr, found, true, false);
    EXPECT_THAT(found, ElementsAre(foes->Units[0], foes->Units[1]));
    foes->Units.clear();  // then whoever stands on the ground counts
    // The list is filled anew: one hut is found where two were before. Hut 3 is 4 away from this
    // centre, outside the radius of 2.
    targeting.FindAllTargetsInCircle({14, 0, 20}, {}, 2, 0, nullptr, found, true, false);
    EXPECT_EQ(found.size(), 1u);
}

// ---- being hit ----

TEST_F(BattleUnitsTest, AUnitDiesOnce) {
    const Ref<RTSActiveEntity> unit = Defender(hut, 20, 20);
    int deaths = 0;
    unit->AddDeadCall(Callback<>([&] { ++deaths; }));
    // Only whole points are taken: 0.9 costs nothing, and 7.8 costs 7.
    Hit(unit, 0.9f);
    EXPECT_EQ(LifeOf(unit), 200);
    Hit(unit, 7.8f);
    EXPECT_EQ(LifeOf(unit), 193);
    // Half of the damage gets through: a tenth of the full 200 is 20, so 10 are lost, although the
    // life stood at 193.
    unit->SelfData().LifeShieldEffectRatio.SetValue(0.5f);
    Hit(unit, 0.1f, true);
    EXPECT_EQ(LifeOf(unit), 183);

    // What a skill lends it changes neither its life nor its shield, nor its place.
    const Ref<UnitData> skill = Make<UnitData>();
    unit->SetUsingData(skill);
    Hit(unit, 0.1f, true);
    EXPECT_EQ(LifeOf(unit), 173);
    const Vector3 place = unit->GetColliderPosition(), step{1, 0, 0};
    unit->SetPosition(unit->SelfData().Position.Value() + step);
    EXPECT_EQ(unit->GetColliderPosition(), place + step);
    unit->SetUsingData(nullptr);

    // The state and the ratio are both set before the hit. The shield leaves 50 of 100, so 173
    // falls to 123, and 0.2 of those 50 come back a moment later, which is why the 10 points show
    // only after Run.
    unit->EntityState->AddState(State::LifeSteal);
    unit->SelfData().LifeStealRatio.SetValue(0.2f);
    Hit(unit, 100);
    EXPECT_EQ(LifeOf(unit), 123);
    Run(0.2);
    EXPECT_EQ(LifeOf(unit), 133);

    Hit(unit, 5000);
    // The second blow falls on a dead unit and mustn't call the listeners again. The place on the
    // map has to be free after death, or others would go on walking round it.
    Hit(unit, 5000);
    EXPECT_EQ(deaths, 1);
    EXPECT_TRUE(unit->IsDead());
    EXPECT_TRUE(unit->StandingGrids.empty());
    EXPECT_TRUE(mLayer->BattleMapArrangement->BattleMap->IsNodeAvailable(20, 20));
}

// ---- a group ----

TEST_F(BattleUnitsTest, AGroupIsDrawnUpInLines) {
    struct {
        Vector3 forward, first, seventh, last;
    } const cases[] = {
        {{1, 0, 0}, {20.1f, 0, 17}, {19.6f, 0, 17}, {21.1f, 0, 20}},
        {{0, 0, 1}, {17, 0, 20.1f}, {17, 0, 19.6f}, {20, 0, 21.1f}},
    };
    // Both cases describe the same formation, turned with the direction in which the group looks.
    // A line has six places: the seventh stands 0.5 behind the first. The field is renewed each
    // time, so the first group can't occupy the places of the second.
    for (const auto& each : cases) {
        NewField();
        const Ref<RTSVirtualHeroEntity> commander = Commander<RTSVirtualHeroEntity>(13);
        // Number 2 has fallen and is left out, but his place stays empty and the others keep
        // theirs. So from number 3 on, a soldier's index in Troops is his number less 2: number 3,
        // with half his life, is Troops[1], and the seventh is Troops[5].
        commander->ClusterConfig->TroopsData.SoldierDatas = {{2, true, 0}, {3, false, 0.5f}};
        commander->OnDeployForceImmediately({20, 0, 20}, 0, each.forward);
        ASSERT_EQ(commander->Troops.size(), 12u) << "one has fallen before";
        auto place = [&](size_t i) { return commander->Troops[i]->SelfData().Position.Value(); };
        EXPECT_NEAR(Distance(place(0), each.first), 0, 1e-4);
        EXPECT_NEAR(Distance(place(5), each.seventh), 0, 0.21f);
        EXPECT_NEAR(Distance(place(11), each.last), 0, 0.21f);
        EXPECT_EQ(LifeOf(commander->Troops[1]), 50);
        // The hero's place is the same for both directions.
        EXPECT_NEAR(Distance(commander->Hero->SelfData().Position.Value(), {21.5f, 0, 20}), 0, 1e-4);
        EXPECT_EQ(commander->Hero->EntityFlag, EnumEntityFlag::Hero);
    }
}

TEST_F(BattleUnitsTest, ACommanderSpeaksToAllOfHisGroup) {
    Defender(hut, 40, 40);
    const Ref<RTSVirtualHeroEntity> commander = Commander<RTSVirtualHeroEntity>(3);
    std::string wiped;
    commander->ClusterConfig->CfgHeroUid = "lubu";
    // The ids are appended, so a second report of the same defeat would show as a doubled text in
    // the last check.
    mLayer->BattleMapArrangement->OnHeroGroupWiped.AddListener(
        Callback<std::string>([&](const std::string& uuid) { wiped += uuid; }));
    EXPECT_FALSE(commander->IsAllDead()) << "he hasn't been sent";
    commander->OnDeployForceImmediately({8, 0, 8}, 0, {1, 0, 0});
    Run(1);
    const Ref<RTSActiveEntity> man = commander->Troops.front();

    commander->ChangeSoldierState(State::MoveSpeedChange, UnitDataType::MoveSpeedChangeRatio, 0.5f, 3);
    EXPECT_TRUE(man->InEntityState(State::MoveSpeedChange));
    EXPECT_EQ(man->SelfData().MoveSpeedChangeRatio.Value(), 0.5f);
    // A ratio of 0 ends the change: the state is taken from the whole group, the hero included.
    commander->ChangeSoldierState(State::MoveSpeedChange, UnitDataType::MoveSpeedChangeRatio, 0, 3);
    EXPECT_FALSE(commander->Hero->InEntityState(State::MoveSpeedChange));

    // An order takes them away from the fight, until it is taken back.
    mLayer->BattleValue.SetValue<Vector3>(EnumBattleValue::AssemblyToPosition, {8, 0, 30});
    commander->NotifySoldierMoveToPosition();
    float farthest = 100;
    // Measures the soldier who is farthest from the place, so one straggler is enough to go on
    // waiting. The 22 units take about 11 seconds at speed 2; 25 are allowed.
    for (int i = 0; i < 250 && farthest > 4; ++i) {
        Run(0.1);
        farthest = 0;
        for (const Ref<RTSActiveEntity>& unit : commander->Troops)
            farthest = std::max(farthest, Distance(unit->GetColliderPosition(), {8, 0, 30}));
    }
    EXPECT_LE(farthest, 4);
    commander->RemoveSoldierSkillStateFlag();

    // Troops doesn't contain the hero, so he survives this loop. The group counts as beaten, and
    // is reported, only when he falls too.
    for (const Ref<RTSActiveEntity>& unit : commander->Troops) Hit(unit, 1000);
    EXPECT_EQ(commander->FindAliveHeroOrSoldier(), commander->Hero);
    EXPECT_FALSE(commander->IsAllDead());
    Hit(commander->Hero, 1000);
    EXPECT_TRUE(commander->IsAllDead());
    EXPECT_EQ(wiped, "lubu");
}

// ---- what a battle leaves ----

// A soldier who arrives when his target dies must not go on walking on the spot.
TEST_F(BattleUnitsTest, ABehaviourThatChangesItsMindStillEndsWhatItDid) {
    // A bare behaviour with two actions that count how often they are ended, so the selector can
    // be tested without a unit.
    struct Behaviour : Counted {
        ActionStateSelectorProperty selector;
        Ref<ActionStateProperty> walk, shoot;
        int32_t walksEnded = 0, shotsEnded = 0;

        void OnMade() override {
            walk = Make<ActionStateProperty>(this, &Behaviour::Begin, &Behaviour::ChangeTwice, &Behaviour::EndWalk);
            shoot = Make<ActionStateProperty>(this, &Behaviour::Begin, &Behaviour::Begin, &Behaviour::EndShots);
            selector.SetCurrentActionState(walk);
        }
        void Begin() {}
        // Runs as the walk's own step and changes the choice twice within it. The second change
        // overwrites the first before the shooting has begun, so the selector must still end the
        // walk, and must not end the shooting.
        void ChangeTwice() {
            selector.SetCurrentActionState(shoot);
            selector.SetCurrentActionState(nullptr);
        }
        void EndWalk() { ++walksEnded; }
        void EndShots() { ++shotsEnded; }
    };
    const Ref<Behaviour> behaviour = Make<Behaviour>();
    for (int step = 0; step < 4; ++step) behaviour->selector.Run();
    EXPECT_EQ(behaviour->walksEnded, 1);
    EXPECT_EQ(behaviour->shotsEnded, 0);
}

// The moments range from before the first step to well into the fight, so units are removed while
// they are still starting, walking or shooting.
TEST_F(BattleUnitsTest, ABattleThatIsLeftAtAnyMomentLeavesNothing) {
    auto battle = [this](double seconds) {
        NewField();
        Defender(tower, 20, 22);
        Defender(guard, 22, 20);
        const Ref<RTSVirtualHeroEntity> commander = Commander<RTSVirtualHeroEntity>(6);
        commander->OnDeployForceImmediately({10, 0, 22}, 0, {1, 0, 0});
        Run(seconds);
        mLayer->ClearContainer();
        mLayer->EntityMgr().ClearOnExiting();
        // A few frames pass before the objects are counted. The commander is still held here by a
        // local reference, which is why the count is taken after this function has returned.
        Frames(3);
    };
    // One whole battle comes before the first count, so that whatever is made once and then kept
    // is already included and doesn't look like a leftover.
    battle(8);
    auto before = LiveObjects::Count();
    for (double seconds : {0.0, 0.1, 3.3, 8.0}) battle(seconds);
    auto after = LiveObjects::Count();
    for (const char* type : {"RTSActiveEntity", "RTSVirtualHeroEntity", "UnitData", "BattleEntityStateProperty",
                             "EffectProperty", "Node", "UnitList"})
        EXPECT_EQ(after[type], before[type]) << type;
}

}  // namespace
