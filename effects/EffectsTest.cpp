#include "app/KelSystemManager.h"
#include "app/SystemRegistration.h"
#include "app/localization/LocalizationService.h"
#include "app/notifications/NotificationSystem.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "effects/GameEffectSpec.h"
#include "effects/HeroMarchEffectMap.h"
#include "engine/device/PhoneBridge.h"
#include "engine/test/EngineTest.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/SFSObject.h"

namespace {

struct WorldClock : Counted, IWorldClock {
    int32_t now = 1000;
    int32_t GetWorldTimeInSec() override { return now; }
    int64_t GetWorldTimestampInMilliSec() override { return now * 1000ll; }
    int32_t GetTomorrowTimeInSec() override { return 0; }
};

// Answers each effect with what a test gives it, whatever kind the effect is.
struct Provider : Counted,
                  ISystemEffectProviderInterface,
                  IOfficerEffectProviderInterface,
                  IHeroEffectProviderInterface,
                  IFunBuildEffectProviderInterface {
    std::map<std::pair<EffectCategory, int32_t>, double> values;
    EffectValue Answer(EffectCategory category, int32_t id) {
        auto found = values.find({category, id});
        return EffectValue(found == values.end() ? 0 : found->second);
    }
    std::string Name() const override { return "test"; }
    EffectValue GetEffectValue(GameEffect e, const AbsBuffParam*) override {
        return Answer(EffectCategory::kGameEffect, static_cast<int32_t>(e));
    }
    EffectValue GetEffectValue(OfficeEffect e, const AbsBuffParam*) override {
        return Answer(EffectCategory::kOfficeEffect, static_cast<int32_t>(e));
    }
    EffectValue GetEffectValue(EnumHeroGuradArea, SkillClassType e, const AbsBuffParam*) override {
        return Answer(EffectCategory::kGarrisonEffect, static_cast<int32_t>(e));
    }
    EffectValue GetEffectValue(FunBuildEffect e, const AbsBuffParam*) override {
        return Answer(EffectCategory::kFunBuildEffect, static_cast<int32_t>(e));
    }
};

class EffectsTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        manager = Make<KelSystemManager>(std::vector<SystemRegistration>());
        system = Make<BuffComputationSystem>(*manager);
        provider = Make<Provider>();
        system->RegisterSystemEffectProvider(SystemEffectType::VIPEffect, provider);
        system->OfficerProvider = provider;
        system->HeroProvider = provider;
        system->FunBuildProvider = provider;
        clock = Make<WorldClock>();
        TimeHelper::SetWorldClock(clock);
    }
    void TearDown() override {
        system = nullptr, manager = nullptr, provider = nullptr, clock = nullptr;
        EngineTest::TearDown();
    }
    // Gives the n-th effect of an attribute an amount, as its provider would tell it.
    void Set(AttributeType type, size_t index, double value) {
        const EffectContainer& container = system->Mapper().GetEffectContainerByAttrType(type)->at(index);
        provider->values[{container.category, container.effect}] = value;
    }
    double Value(AttributeType type, double original, std::map<size_t, double> effects,
                 const AbsBuffParam* param = nullptr) {
        provider->values.clear();
        for (auto [index, value] : effects) Set(type, index, value);
        return system->GetAttributeValue(type, original, param);
    }
    Ref<KelSystemManager> manager;
    Ref<BuffComputationSystem> system;
    Ref<Provider> provider;
    Ref<WorldClock> clock;
};

using enum AttributeType;

TEST_F(EffectsTest, TheTableHoldsEachAttributeAndItsOrder) {
    size_t containers = 0, formulas = 0;
    for (AttributeType type : EnumValues<AttributeType>()) {
        if (const auto* list = system->Mapper().GetEffectContainerByAttrType(type)) containers += list->size();
        if (system->Mapper().TryGetCustomizedFormula(type)) ++formulas;
    }
    EXPECT_EQ(system->Mapper().AttributeCount(), 258u);
    EXPECT_EQ(containers, 869u);
    EXPECT_EQ(formulas, 85u);
    const EffectContainer& logistics = system->Mapper().GetEffectContainerByAttrType(FootArmyTrainCost)->at(3);
    EXPECT_EQ(logistics.category, EffectCategory::kGarrisonEffect);
    EXPECT_EQ(logistics.effect, 17);
    EXPECT_EQ(logistics.garrisonArea, 9904);
    EXPECT_EQ(system->Mapper().GetEffectContainerByAttrType(TRAINING_ARC_IRON_REDUCE)->at(7).effect, 2361);
    EXPECT_EQ(HeroMarchEffectMapConfig::GetSkillList(HeroMarchEffect::Mass_CarArmyAtk).size(), 19u);
}

TEST_F(EffectsTest, TheGeneralFormulaRoundsAsSinglesDo) {
    EXPECT_EQ(Value(SprayPaintCollectSpeed, 10.2, {}), 11);
    EXPECT_EQ(system->GetAttributeValue(SprayPaintCollectSpeed, (int64_t{1} << 24) + 1), 1 << 24);
    // 20 percent more and 5 on top: singles make 126 of it.
    EXPECT_EQ(Value(TrapTrainCost, 8, {}), 8);
    Coefficient coefficient;
    coefficient.multiplyValue = 0.2;
    coefficient.addValue = 5;
    EXPECT_EQ(coefficient.Apply(100), 126);
    coefficient.multiplyValue = 0.5;
    EXPECT_EQ(coefficient.Apply(100), 155);
    EXPECT_EQ((Coefficient{0, 0, 0.1, 0, 0, 5}.Apply(10)), 17);
    EXPECT_EQ((Coefficient{7, 2, 0, 0, 1.5, 0}.Apply(100)), 5);
}

TEST_F(EffectsTest, FormulasOfTheirOwn) {
    struct Case {
        AttributeType type;
        double original;
        std::map<size_t, double> effects;
        double result;
    };
    for (const Case& c : std::vector<Case>{
             {AllianceTradeMax, 5, {}, 1000},
             {AllianceTradeRate, 5, {}, 22},
             {CityDefenseFireSpeed, 7.5, {}, 7.5},
             {TechFreeTime, 0.5, {{0, 2}, {1, 30}}, 150.5},
             {StaminaCostWorldBoss, 10.9, {}, 10},
             {SCIENCE_NEED_POINT_BUILDING, 10, {{0, 50}}, 7},
             {SCIENCE_NEED_POINT_FIGHT, 10, {{0, 50}}, 6},
             {OFFICE_REDUCE_CD_PLANE_2, 100, {{0, 0.25}}, 80},
             {OFFICE_ADD_EFFECT_PLANE_2, 100, {{0, 0.25}}, 125},
             {TD_ADD_ATK, 1, {{0, 2500}}, 1.25},
             {TD_BOSS_BLOOD_LOSS, 1, {{0, 2500}}, 0.75},
             {FootArmyTrainCost, 250, {}, 250},
             {FootArmyTrainCost, 250, {{5, 50}}, 125},
             {FootArmyTrainCost, 250, {{1, 100}}, 125},
             {FootArmyTrainCost, 250, {{0, 0.5}}, 0},
             {FootArmyTrainTime, 60, {{0, 100}}, 30},
             {FootArmyTrainTime, 60, {{2, 1}}, 30},
             {FootArmyTrainTime, 60, {{4, 100}}, 30},
             {TrapTrainCost, 10, {{1, 25}}, 8},
             {MarchSpeed, 4'000'000, {{0, 0.25}}, 3'000'000},
             {StaminaCostWorldBoss, 10, {{0, -100}}, 2147483648.0},  // held to the end of the range
         })
        EXPECT_EQ(Value(c.type, c.original, c.effects), c.result) << EnumText(c.type);

    system->Neighbours.NumberOfBuildings = [](int32_t) { return 3; };
    EXPECT_EQ(Value(FootArmyTrainLimit, 100, {{1, 10}}), 130);
    EXPECT_EQ(Value(FootArmyTrainLimit, 100, {{1, 10}, {6, 50}}), 195);
    ArmyTrainResReduce_BuffParam food(3), stone(1);
    EXPECT_EQ(Value(TRAINING_INF_FOOD_REDUCE, 100, {{9, 1}}, &food), 0);
    EXPECT_EQ(Value(TRAINING_INF_STONE_REDUCE, 300, {{7, 60}, {8, 40}}, &stone), 150);
}

TEST_F(EffectsTest, MarchesKnowTheirCircumstances) {
    WorldMarchTime_BuffParam march;
    march.Speed = 2;
    march.SlowDown = 1;
    march.IsOriginal = true;
    EXPECT_EQ(Value(WorldMarchTime, 100.6, {}, &march), 50);
    march.IsOriginal = false;
    march.Speed = 1;
    EXPECT_EQ(Value(WorldMarchTime, 100, {{0, -50}}, &march), 200);
    march.MarchMethod = static_cast<EnumMarchMethodType>(3);
    march.Speed = 5;
    EXPECT_EQ(Value(WorldMarchTime, 100, {}, &march), 100);
    EXPECT_THROW(Value(WorldMarchTime, 100, {}), std::invalid_argument);

    WorldMarchViewTime_BuffParam planned;
    double road = 0;
    system->Neighbours.MarchTime = [&](const WorldMarchViewTime_BuffParam&, float) { return road; };
    for (auto [sum, effects, result] : std::vector<std::tuple<double, std::map<size_t, double>, double>>{
             {5, {}, 5}, {0, {}, 1}, {100, {{8, 30}}, 30}}) {
        road = sum;
        EXPECT_EQ(Value(HeroMarchViewTime, 0, effects, &planned), result);
    }
}

// Login, pushes, and time in any order end where a fresh login would.
TEST_F(EffectsTest, StatusesAndStatesFollowTheServer) {
    GameEffectGeneralProvider& general = system->General();
    general.InitBuff(SFSObject::FromJson(R"({"effect": {"60": 50, "1739": 80}, "effectState": {"501000": 2000000},
        "status": [{"effVal": 10, "effNum": 60, "stateId": 501000}, 7]})"));
    auto value = [&](int32_t effect) { return general.GetEffectValue(static_cast<GameEffect>(effect)).DoubleValue; };
    EXPECT_EQ(value(60), 60);
    EXPECT_NEAR(value(1739), 0.8, 1e-6);
    general.AddEffectValue(GameEffect::EFFECT_SALE, 90, GESourceType::VIP);
    EXPECT_NEAR(value(1739), 0.72, 1e-6);
    clock->now = 2000;
    EXPECT_EQ(value(60), 50) << "it ends in the second that it names";
    SFSObject push = SFSObject::FromJson(R"({"effectState": {"501000": 3000000},
        "status": [{"effVal": 15, "effNum": 60, "stateId": 501000}]})");
    general.OnRecieveStatusPush(push);
    general.OnRecieveStatusPush(push);
    EXPECT_EQ(value(60), 65) << "a state that comes again replaces the old one";
    general.InitBuff(SFSObject());
    EXPECT_EQ(value(60), 65) << "data without our part change nothing";

    general.AddOrUpdateStatus(500000, 2500);
    general.AddOrUpdateStatus(500003, 2900);
    EXPECT_EQ(general.GetProtectedStateEndTime(), 2900);
    general.HandleScienceUpgrade("1|2", "10|20", "1|3", "15|5");
    EXPECT_EQ(value(1), 5);
    EXPECT_EQ(value(3), 5);
}

TEST_F(EffectsTest, ThePhoneWarnsBeforeTheLastShieldEnds) {
    Ref<KelSystemManager> systems = Make<KelSystemManager>(std::vector{RegisterSystem<NotificationSystem>(100)});
    systems->InstallSystemByIndex(0);
    Ref<BuffComputationSystem> effects = Make<BuffComputationSystem>(*systems);
    std::vector<int32_t> delays;
    PhoneBridge::Answer("com.petrel.notifylib.GameActivity", "PushNotification", [&](const BridgeArguments& arguments) {
        delays.push_back(arguments.at(1).ToInt());
        return JsonValue();
    });
    const int32_t now = 1000;
    effects->General().AddOrUpdateStatus(500001, now + 300);
    effects->General().AddOrUpdateStatus(500002, now + 1000);
    effects->General().AddOrUpdateStatus(500000, now + 200);
    EXPECT_EQ(delays, (std::vector{300, 400, 400}));
    effects->General().FinishStatus_AllPlayerProtected();
    EXPECT_EQ(delays, (std::vector{300, 400, 400, 400, 400}));
}

TEST_F(EffectsTest, ValuesAreWrittenByTheirKind) {
    LocalizationService::Instance().SetText("102455", "slower by {0}");
    struct {
        GameEffect effect;
        float value;
        const char* text;
    } const cases[] = {{GameEffect::WORLD_MARCH_NUM, 3, "3"},
                       {GameEffect::ALL_ADD_ATK, 2.5f, "2.5"},
                       {GameEffect::ROBOT_SIDE_LOWER_SPEED, 7.9f, "slower by 7"},
                       {GameEffect::ATK_PERCENT, 12.5f, "12.5%"}};
    for (const auto& each : cases) EXPECT_EQ(GameEffectSpec::EffectValueFormat(each.effect, each.value), each.text);
}

}  // namespace
