/*
 * Checks how an attribute's original value becomes its final one through the effects that players,
 * heroes, offices, buildings and the world give. Most tests use one fixture, whose computation
 * system asks a single fake provider for the amounts and a settable clock for the time. An
 * attribute has an ordered list of effects, so a test sets amounts by position in that list and
 * compares the result of the general formula or of the attribute's own. Other tests feed server
 * data as JSON to the provider of general effects, move the clock and read the values again. The
 * last test does the same in a whole game that is connected to a test server.
 */
#include <functional>

#include "app/KelSystemManager.h"
#include "app/SystemRegistration.h"
#include "app/localization/LocalizationService.h"
#include "app/notifications/NotificationSystem.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/effects/BuildEffectProvider.h"
#include "config/combat/PlaneTables.h"
#include "config/test/TestTables.h"
#include "config/types/ResourceType.h"
#include "devserver/ServerTest.h"
#include "effects/AttributeWatchers.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "effects/GameEffectSpec.h"
#include "effects/HeroMarchEffectMap.h"
#include "effects/status/BuffSystem.h"
#include "effects/status/KingdomManagerBuffInfo.h"
#include "engine/core/Random.h"
#include "engine/device/PhoneBridge.h"
#include "engine/test/EngineTest.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/data/SFSObject.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/models/WorldInfoDataProvider.h"
#include "player/weather/WeatherDataProvider.h"
#include "worldmap/MarchMethodType.h"

namespace {

// Time stands still until a test changes now. Server data carry milliseconds while now counts
// seconds, so an end of 1500000 falls in second 1500 of this clock.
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
                  IBuildLevelEffectProviderInterface,
                  IFunBuildEffectProviderInterface,
                  IHeroMarchEffectProviderInterface {
    // The category belongs to the key because the kinds of effect are separate enums, whose
    // numbers may coincide.
    std::map<std::pair<EffectCategory, int32_t>, double> values;
    // Runs before the lookup, so a test can record the parameter, start a request inside a
    // request, or throw in the midst of one.
    std::function<void(const AbsBuffParam*)> onAsked;

    // An effect that has no entry gives 0, so a test names only the amounts that matter to it.
    template <class Effect>
    EffectValue Answer(EffectCategory category, Effect effect, const AbsBuffParam* param) {
        if (onAsked) onAsked(param);
        auto found = values.find({category, static_cast<int32_t>(effect)});
        return EffectValue(found == values.end() ? 0 : found->second);
    }
    std::string Name() const override { return "test"; }
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override {
        return Answer(EffectCategory::kGameEffect, effect, param);
    }
    EffectValue GetEffectValue(OfficeEffect effect, const AbsBuffParam* param) override {
        return Answer(EffectCategory::kOfficeEffect, effect, param);
    }
    // The garrison area is left out of the key, so a skill gives the same amount for whichever
    // area is asked.
    EffectValue GetEffectValue(EnumHeroGuradArea, SkillAddType effect, const AbsBuffParam* param) override {
        return Answer(EffectCategory::kGarrisonEffect, effect, param);
    }
    EffectValue GetEffectValue(BuildLevelEffect effect, const AbsBuffParam* param) override {
        return Answer(EffectCategory::kBuildLevelEffect, effect, param);
    }
    EffectValue GetEffectValue(FunBuildEffect effect, const AbsBuffParam* param) override {
        return Answer(EffectCategory::kFunBuildEffect, effect, param);
    }
    EffectValue GetEffectValue(HeroMarchEffect effect, const AbsBuffParam* param) override {
        return Answer(EffectCategory::kHeroMarchEffect, effect, param);
    }
};

// Holds one computation system with the fake provider in every seat that it fills below, so an
// amount set in the provider reaches the formula whatever category the effect has.
class EffectsTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        mManager = Make<KelSystemManager>(std::vector{
            RegisterSystem<BuildingSystem>(100), RegisterSystem<BuffSystem>(100), RegisterSystem<PlayerSystem>(100)});
        // The systems are installed before the computation system is made from this manager,
        // because the tests reach buildings, buffs and the player through it.
        for (int32_t i = 0; i < mManager->GetSupportedSystemCount(); ++i) mManager->InstallSystemByIndex(i);
        mSystem = Make<BuffComputationSystem>(*mManager);
        mProvider = Make<Provider>();
        // Game effects come from providers registered by type, and the VIP seat serves for them
        // here. The registration is tied to the disposables of the system and ends with them.
        mSystem->RegisterSystemEffectProvider(SystemEffectType::VIPEffect, mProvider).AddTo(mSystem->Disposables());
        mSystem->OfficerProvider = mProvider;
        mSystem->HeroProvider = mProvider;
        mSystem->BuildLevelProvider = mProvider;
        mSystem->FunBuildProvider = mProvider;
        mSystem->HeroMarchProvider = mProvider;
        mClock = Make<WorldClock>();
        // The clock is set for the whole process, so code that asks TimeHelper sees the same
        // second as the test.
        TimeHelper::SetWorldClock(mClock);
    }
    void TearDown() override {
        // The system is let go before the manager that it was made from, and both before the
        // engine's own teardown.
        mSystem = nullptr, mManager = nullptr, mProvider = nullptr, mClock = nullptr;
        EngineTest::TearDown();
    }
    GameEffectGeneralProvider& General() { return mSystem->GetGameEffectGeneralProvider(); }
    // Gives the n-th effect of an attribute an amount, as its provider would tell it.
    void Set(AttributeType type, size_t index, double value) {
        // The attribute must be in the table, since the mapper gives null for others, and an index
        // past the end of its list throws.
        const EffectContainer& c = mSystem->Mapper().GetEffectContainerByAttrType(type)->at(index);
        // The category's number picks the id, so this order must follow the EffectCategory enum,
        // with nothing at 0. If the enum is reordered, amounts land under wrong keys and read as
        // 0.
        const int32_t ids[] = {0,
                               static_cast<int32_t>(c.gameEffect),
                               static_cast<int32_t>(c.officeEffect),
                               static_cast<int32_t>(c.heroSkillEffect),
                               static_cast<int32_t>(c.buildLevelEffect),
                               static_cast<int32_t>(c.funBuildEffect),
                               static_cast<int32_t>(c.heroMarchEffect)};
        mProvider->values[{c.category, ids[static_cast<size_t>(c.category)]}] = value;
    }
    // Forgets the amounts set earlier, by this or by Set, so that one case can't leak into the
    // next. A test that needs an amount to last must set it after its final call of this.
    double Value(AttributeType type, double original, std::map<size_t, double> effects,
                 const AbsBuffParam* param = nullptr) {
        mProvider->values.clear();
        for (auto [index, value] : effects) Set(type, index, value);
        return mSystem->GetAttributeValue(type, original, param);
    }
    Ref<KelSystemManager> mManager;
    Ref<BuffComputationSystem> mSystem;
    Ref<Provider> mProvider;
    Ref<WorldClock> mClock;
};

using enum AttributeType;

// Positions in these lists carry meaning: they are the P numbers of the written formulas and the
// indices that Set takes. Inserting an effect in the middle of a list shifts those behind it.
TEST_F(EffectsTest, TheTableHoldsEachAttributeAndItsOrder) {
    const AttributeEffectMapper& mapper = mSystem->Mapper();
    size_t attributes = 0, containers = 0, formulas = 0;
    for (AttributeType type : EnumValues<AttributeType>()) {
        if (const auto* list = mapper.GetEffectContainerByAttrType(type)) ++attributes, containers += list->size();
        if (mapper.TryGetCustomizedFormula(type)) ++formulas;
    }
    // The totals cover the whole table, so adding or removing an attribute, an effect or a formula
    // must change them too.
    EXPECT_EQ(attributes, 258u);
    EXPECT_EQ(containers, 869u);
    EXPECT_EQ(formulas, 85u);
    const EffectContainer& logistics = mapper.GetEffectContainerByAttrType(FootArmyTrainCost)->at(3);
    EXPECT_EQ(logistics.category, EffectCategory::kGarrisonEffect);
    EXPECT_EQ(logistics.heroSkillEffect, SkillAddType::Type_Logistics);
    EXPECT_EQ(logistics.garrisonArea, EnumHeroGuradArea::AREA_ATTACK);
    EXPECT_EQ(mapper.GetEffectContainerByAttrType(TRAINING_ARC_IRON_REDUCE)->at(7).gameEffect,
              GameEffect::TRAINING_ARC_IRON_REDUCE);
    using enum SkillAddType;
    EXPECT_EQ(
        HeroMarchEffectMapConfig::GetSkillList(HeroMarchEffect::Mass_BowArmyDef),
        (std::vector{Type_DefenceDeclare, Type_ArcDefenceImprove, Type_AllDefenceImprove, Type_AllImproveDeclare,
                     Type_AllImprove, Type_ArcMaster, Type_CrosskingFightImprove, Type_CrosskingDefImproveOnAttack,
                     Type_ReduceSoldierImproveDefOnAtt, Type_DefImproveSpecialLevelInf, Type_DefCavalrySpecialLevelInf,
                     Type_DefArcSpecialLevelInf, Type_DefenseTogether, Type_AllImproveSpecialCav}));
}

TEST_F(EffectsTest, TheGeneralFormulaRoundsAsSinglesDo) {
    // With no effects the general formula still rounds up, from 10.2 to 11.
    EXPECT_EQ(Value(SprayPaintCollectSpeed, 10.2, {}), 11);
    // 2^24 + 1 is the first whole number that a single can't hold. It becomes 2^24, which shows
    // that the value passes through single precision.
    EXPECT_EQ(mSystem->GetAttributeValue(SprayPaintCollectSpeed, (int64_t{1} << 24) + 1), 1 << 24);
    // 20 percent more and 5 on top: singles make 126 of it.
    Coefficient coefficient;
    coefficient.multiplyValue = 0.2;
    coefficient.addValue = 5;
    // The single nearest to 1.2 lies slightly above it, so 100 * 1.2 + 5 comes out just over 125
    // and is rounded up to 126. Doubles throughout would change prices and times by one.
    EXPECT_EQ(coefficient.Apply(100), 126);
    coefficient.multiplyValue = 0.5;
    // 1.5 is exact in binary, so 100 * 1.5 + 5 stays at 155.
    EXPECT_EQ(coefficient.Apply(100), 155);
    EXPECT_EQ((Coefficient{0, 0, 0.1, 0, 0, 5}.Apply(10)), 17);
    EXPECT_EQ((Coefficient{7, 2, 0, 0, 1.5, 0}.Apply(100)), 5);
    // Offices answer fractions, game effects percentages.
    EXPECT_EQ(Value(BuildSpeed, 1000, {{2, 0.25}}), 800);
    EXPECT_EQ(Value(BuildSpeed, 1000, {{0, 25}}), 800);
    // 2.7 is cut to 2 before it is added. Added as it is, it would make 4.7, and rounding up would
    // give 5.
    EXPECT_EQ(Value(MarchQueue, 2, {{0, 2.7}}), 4) << "what is added is whole";
    // Every second skin strengthens.
    UseTables({{"IndividuationConfig", R"([{"Id": 3000, "Type": 2}, {"Id": 3001, "Type": 2}, {"Id": 3002, "Type": 2},
                                           {"Id": 3003, "Type": 2}, {"Id": 3004, "Type": 2}])"}});
    mProvider->values[{EffectCategory::kGameEffect, 2150}] = 7;
    mManager->Player()->OwnPersonalDecoProvider.ParseInitData(SFSObject::FromJson(R"({"all_borders": [
        {"id": "3000", "type": 2, "due": 9223372036854775807}, {"id": "3001", "type": 2, "due": 9223372036854775807},
        {"id": "3002", "type": 2, "due": 9223372036854775807}, {"id": "3003", "type": 2, "due": 1700000000999}]})"));
    // The three skins whose due is the largest 64-bit number count. Skin 3003 has an ordinary due
    // and doesn't, although the clock here is far from reaching it.
    EXPECT_EQ(mManager->Player()->OwnPersonalDecoProvider.GetSkinCount(true), 3);
    // Three skins make one full pair, so the 7 counts once.
    EXPECT_EQ(mSystem->SumAllGameEffect(GameEffect::SKIN_STRENGTHEN_ATTACK).DoubleValue, 7);
}

// The system keeps the parameter of the running request as a context. A request made by a provider
// in the midst of another must not leave its own parameter behind, and neither must one that
// throws.
TEST_F(EffectsTest, EachRequestSeesItsOwnParameter) {
    std::vector<const AbsBuffParam*> seen;
    const MarchTroopLoadParam outer;
    mProvider->onAsked = [&](const AbsBuffParam* param) {
        seen.push_back(param);
        // The first question starts an inner request without a parameter, which asks once and
        // records null. The outer request then puts its second question and must show its own
        // parameter again. The size check keeps the inner request from starting another.
        if (seen.size() == 1) mSystem->GetAttributeValue(HeroSpace, 0);
        // The fourth question is the first of the second outer request, so the fault strikes while
        // a parameter is set.
        if (seen.size() == 4) throw std::runtime_error("a provider's fault");
    };
    mSystem->GetAttributeValue(RTroopMarchSpeed, 0, &outer);
    EXPECT_EQ(seen, (std::vector<const AbsBuffParam*>{&outer, nullptr, &outer}));
    EXPECT_THROW(mSystem->GetAttributeValue(RTroopMarchSpeed, 0, &outer), std::runtime_error);
    // The context is cleared although the request was left by an exception.
    EXPECT_EQ(mSystem->BuffParamContext(), nullptr);
}

// Covers attributes that leave the general formula. They differ in whether they round up, cut or
// keep fractions, and in whether an effect multiplies, divides or makes the result zero.
TEST_F(EffectsTest, FormulasOfTheirOwn) {
    struct Case {
        AttributeType type;
        double original;
        std::map<size_t, double> effects;
        double result;
    };
    // Some cases traced: TechFreeTime is 0.5 + 2 * 60 + 30 = 150.5. Both science points start from
    // 10 / 1.5 = 6.67, but one becomes 7 and the other is cut to 6. The TD amounts are
    // ten-thousandths, so 2500 means 0.25. For FootArmyTrainCost effect 1 divides, 250 / (1 + 1),
    // effect 5 takes off its share, 250 * (1 - 0.5), and an effect 0 that isn't zero makes it
    // free. In the last case -100 percent makes the divisor 0, and the largest int32 is 2147483648
    // as a single.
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

    // The limit grows with the number of barracks: 100 + 3 * 10 = 130, and 50 percent on top makes
    // 195.
    for (int32_t key : {1, 2, 3})
        mManager->Building()->DataProvider().AllBuildingModel[key] = Make<BuildingModel>(EnumBuildingType::BARRACK);
    EXPECT_EQ(Value(FootArmyTrainLimit, 100, {{1, 10}}), 130);
    EXPECT_EQ(Value(FootArmyTrainLimit, 100, {{1, 10}, {6, 50}}), 195);
    // The parameter says which resource is being paid, and so which effects count. Effect 9 makes
    // the food free, while for stone 60 and 40 percent add up to 300 / (1 + 1) = 150.
    ArmyTrainResReduce_BuffParam food(EnumWorldResourceType::Food), stone(EnumWorldResourceType::Stone);
    EXPECT_EQ(Value(TRAINING_INF_FOOD_REDUCE, 100, {{9, 1}}, &food), 0);
    EXPECT_EQ(Value(TRAINING_INF_STONE_REDUCE, 300, {{7, 60}, {8, 40}}, &stone), 150);
}

// A sale amount is the percentage that remains to be paid, so several of them multiply instead of
// adding up: 100 * 0.8 * 0.5 * 0.5 = 20.
TEST_F(EffectsTest, DiscountsMultiply) {
    auto price = [&](float original) { return mSystem->GetAttributeValue(BuyGoodsGoldCost, original); };
    EXPECT_EQ(price(99.2f), 100);
    General().AddEffectValue(GameEffect::EFFECT_SALE, 80, GESourceType::None);
    EXPECT_EQ(price(100), 80);
    // A state is an amount bound to a status, and counts only while that status runs. Here it is
    // known before its status has an end, so the price stays.
    General().AddEffectState({50, static_cast<int32_t>(GameEffect::EFFECT_SALE), 501000});
    EXPECT_EQ(price(100), 80) << "its status doesn't run";
    // The status ends one second from now, which is enough for its 50 percent to count at the
    // present second.
    General().AddOrUpdateStatus(501000, mClock->now + 1);
    EXPECT_EQ(price(100), 40);
    mProvider->values[{EffectCategory::kGameEffect, static_cast<int32_t>(GameEffect::EFFECT_SALE)}] = 50;
    EXPECT_EQ(price(100), 20) << "the player's privileges";
}

// The text names effects by position and leaves the placeholder, such as {1}, where no amount was
// put in.
TEST_F(EffectsTest, FormulasAreWrittenForReaders) {
    EXPECT_EQ(mSystem->GetCustomizedFormulaString(FootArmyAtk), "");
    EXPECT_EQ(mSystem->GetCustomizedFormulaString(TrapTrainCost), "");
    EXPECT_EQ(mSystem->GetCustomizedFormulaString(TrapTrainTime),
              "(originalValue / (1 + P0:{0} / (1 + P1:{1} + P2:{2} + P3:{3}))");
    EXPECT_EQ(mSystem->GetCustomizedFormulaString(AllianceTradeMax), "1000");
    ArmyTrainResReduce_BuffParam wood(EnumWorldResourceType::Wood);
    // Effect 7 belongs to the wood parameter. Its 25 percent is written as the number 0.25 in the
    // divisor instead of as a placeholder.
    Set(FootArmyTrainCost, 7, 25);
    EXPECT_EQ(mSystem->GetCustomizedFormulaString(FootArmyTrainCost, &wood),
              "(int)(originalValue / (1 + P1:{1} + P2:{2} + P3:{3} + P4:{4} + 0.25) * (1 - P5:{5}))");
    // Fields of the parameter are written with their names and present values, and for a rally the
    // text takes effects 0 and 2 but not 1.
    WorldMarchTime_BuffParam march;
    march.Speed = 2, march.SlowDown = 1, march.EffectAdd = 0.5;
    march.MarchMethod = EnumMarchMethodType::MethodRally;
    EXPECT_EQ(
        mSystem->GetCustomizedFormulaString(WorldMarchTime, &march),
        "1000 * param.SlowDown:1 * originalValue / (param.Speed:2 * (1.0 + P0:{0} + param.EffectAdd:0.5 + P2:{2}))");
}

TEST_F(EffectsTest, MarchesKnowTheirCircumstances) {
    WorldMarchTime_BuffParam march;
    march.Speed = 2;
    march.SlowDown = 1;
    march.IsOriginal = true;
    // 100.6 / 2 is 50.3 and is cut to 50, not rounded up as in the general formula.
    EXPECT_EQ(Value(WorldMarchTime, 100.6, {}, &march), 50);
    march.IsOriginal = false;
    march.Speed = 1;
    // -50 percent halves the speed: 100 / (1 - 0.5) = 200.
    EXPECT_EQ(Value(WorldMarchTime, 100, {{0, -50}}, &march), 200);
    march.MarchMethod = EnumMarchMethodType::MethodDeal;
    march.Speed = 5;
    // For this method the speed of 5 has no say, else the time would be 20.
    EXPECT_EQ(Value(WorldMarchTime, 100, {}, &march), 100);
    // The formula needs its march parameter and refuses to run without one.
    EXPECT_THROW(Value(WorldMarchTime, 100, {}), std::invalid_argument);
}

TEST_F(EffectsTest, StatusesAndStatesFollowTheServer) {
    GameEffectGeneralProvider& general = General();
    // Effect 60 is 50 of its own plus 10 from status 501000, which ends at second 2000. The 7 in
    // the status list isn't an object and is passed over.
    general.InitBuff(SFSObject::FromJson(R"({"effect": {"60": 50, "1739": 80}, "effectState": {"501000": 2000000},
        "status": [{"effVal": 10, "effNum": 60, "stateId": 501000}, 7]})"));
    auto value = [&](int32_t effect) { return general.GetEffectValue(static_cast<GameEffect>(effect)).DoubleValue; };
    EXPECT_EQ(value(60), 60);
    EXPECT_NEAR(value(1739), 0.8, 1e-6);
    // A further sale amount multiplies the one from the login, 0.8 * 0.9 = 0.72, where other
    // effects would be added.
    general.AddEffectValue(GameEffect::EFFECT_SALE, 90, GESourceType::VIP);
    EXPECT_NEAR(value(1739), 0.72, 1e-6);
    mClock->now = 2000;
    EXPECT_EQ(value(60), 50) << "it ends in the second that it names";
    // The key "effect" decides: without it the old values stay, while an object that has it, even
    // empty, replaces them.
    general.InitBuff(SFSObject());
    EXPECT_EQ(value(60), 50) << "data without our part change nothing";

    general.AddOrUpdateStatus(500000, 2500);
    general.AddOrUpdateStatus(500003, 2900);
    // Of several protecting statuses the latest end counts.
    EXPECT_EQ(general.GetProtectedStateEndTime(), 2900);
    // The arguments are the old ids and amounts, then the new ones, parted by bars and matched by
    // position. Only differences are applied: effect 1 gains 15 - 10 = 5, effect 3 is new with 5,
    // and 125 gains 30, which goes to the city's defence value.
    general.HandleScienceUpgrade("1|2|125", "10|20|100", "1|3|125", "15|5|130");
    EXPECT_EQ(value(1), 5);
    EXPECT_EQ(value(3), 5);
    EXPECT_EQ(mManager->Player()->WorldInfoDataProvider.WorldInfo.CityDefValue.Value(), 30);

    mManager->Buff()->DataController().InitEffectTimeToolStatus(
        SFSObject::FromJson(R"({"state_effect_times": {"501000": 3}})"));
    // The times given for a status show only while it runs. Afterwards the answer is the 3 from
    // the server, not the 1000 seconds up to the end.
    EXPECT_EQ(general.GetEffectLeftTime(GameEffect::WORLD_MARCH_SPEED), 0);
    general.AddOrUpdateStatus(501000, 3000);
    EXPECT_EQ(general.GetEffectLeftTime(GameEffect::WORLD_MARCH_SPEED), 3);
}

// Puts the real building provider to work on a small table and three buildings, first asked
// directly and then through the formula for food.
TEST_F(EffectsTest, BuildingsGiveWhatTheirLevelsAndNumbersSay) {
    UseTables({{"Building_Level_EffectConfig",
                R"([{"Id": 410000, "Level": [1, 5, 9], "Effect": [55, 55, 1824], "Effect_Value": [10, 10, 50]},
                    {"Id": 415000, "Level": [1], "Effect": [1824], "Effect_Value": [70]}])"}});
    BuildingDataProvider& buildings = mManager->Building()->DataProvider();
    BuildEffectProvider& effects = mManager->Building()->EffectProvider();
    auto build = [&](EnumBuildingType type, int32_t pos, int32_t level, const char* para1) {
        auto model = Make<BuildingModel>(type);
        model->Level = level;
        // The key comes from type and position, so the two barracks need different positions to
        // stand side by side.
        model->BuildingKey = BuildingModel::GetBuildingKey(type, pos);
        model->Para1 = para1;
        buildings.AddBuildingModel(model);
        return model;
    };
    build(EnumBuildingType::BARRACK, 60, 4, "20");
    build(EnumBuildingType::BARRACK, 61, 5, "30");
    Ref<BuildingModel> farm = build(EnumBuildingType::FOOD, 62, 1, "400");
    EXPECT_EQ(effects.GetEffectValue(BuildLevelEffect::MARCH_QUEUE_COUNT, nullptr).FloatValue(), 2);
    // The table's 70 is read in thousandths. The 50 that needs level 9 isn't in it, since no
    // building here is above level 5.
    EXPECT_EQ(effects.GetEffectValue(BuildLevelEffect::ARMY_ADH, nullptr).FloatValue(), 0.07f);
    // The amounts come from the Para1 texts and are added over both barracks, 20 + 30.
    EXPECT_EQ(effects.GetEffectValue(FunBuildEffect::BARRACK_TRAIN_COUNT, nullptr).DoubleValue, 50);
    EXPECT_TRUE(effects.GetEffectValue(FunBuildEffect::ALLIANCETRADE_MAX_EFFECT, nullptr).IsZero());
    EXPECT_THROW(effects.GetEffectValue(FunBuildEffect::MAX, nullptr), std::out_of_range);

    mManager->Player()->DataConfig.BuildingBase.K7 = 25;
    // From here on the real provider answers in place of the fake one, so the formula sees these
    // buildings.
    mSystem->FunBuildProvider = Ref(&effects);
    ResOutput_BuffParam output(farm->BuildingKey, true);
    EXPECT_EQ(mSystem->GetAttributeValue(FoodOutPut, 400, &output), 400);
    // While the farm's own boost lasts, K7 adds its 25 percent: 400 * 1.25 = 500. Before, with no
    // end set, it gave the plain 400.
    farm->EffectEndTimestamp = mClock->now + 1;
    EXPECT_EQ(mSystem->GetAttributeValue(FoodOutPut, 400, &output), 500);
    const MarchTroopLoadParam march;
    // A parameter of another kind is refused, just as a missing one is for marches.
    EXPECT_THROW(mSystem->GetAttributeValue(FoodOutPut, 400, &march), std::invalid_argument);
}

TEST_F(EffectsTest, BuffsOfTheWorldHoldForSomeLevelsAndForAWhile) {
    UseTables({{"World_Buff_ScheduleConfig", R"([{"Id": 502900}])"}});
    GameEffectGeneralProvider& general = General();
    // Times are in milliseconds. "il" and "al" bound the levels at which a world buff holds, and a
    // pair of zeros sets no bound. The stray "x" and 3 in the king's buffs add nothing.
    general.InitBuff(SFSObject::FromJson(R"({"effect": {}, "wholeWorldBuff": {"502800": 1500000, "king_buff": [
            {"buff_id": 101, "end_time": 1400000, "effect": [{"60": 4}]},
            {"buff_id": 102, "end_time": 1300000, "effect": [{"60": 5, "x": 1}, 3]}]},
        "world_buff_info": [{"buff_id": 502900, "buff_val": 9, "et": 1600000, "il": 5, "al": 10},
                            {"buff_id": 502900, "buff_val": 7, "et": 1600000, "il": 0, "al": 0}],
        "weather": {"e": [{"t": 1, "st": 900000, "et": 1200000, "buff_id": 60, "buff_val": 20},
                          {"t": 3, "st": 800000, "et": 1100000, "buff_id": 60, "buff_val": 30}],
                    "s": [{"t": 2, "startTime": 1000000, "endTime": 1100000}]}})"));
    EXPECT_EQ(general.GetWorldBuffCount(), 2);
    EXPECT_EQ(general.GetWorldBuffId(1), 502900);
    EXPECT_EQ(general.GetWorldBuffId(2), -1);
    // The base is still below level 5, so the record for levels 5 to 10 doesn't hold and the
    // unbounded one gives 7.
    EXPECT_EQ(general.GetWorldBuffValue(502900), 7);
    mManager->Building()->DataProvider().BaseLevel.SetValue(6);
    EXPECT_EQ(general.GetWorldBuffValue(502900), 9);
    EXPECT_EQ(general.GetWorldBuffMaxLevel(502900), 10);
    // At level 6 both records hold. The effect adds them, 9 + 7, whereas GetWorldBuffValue answers
    // 9 alone.
    EXPECT_EQ(general.GetEffectValue(static_cast<GameEffect>(502900)).DoubleValue, 16);

    WeatherDataProvider& weather = general.GetWeatherDataProvider();
    EXPECT_EQ(weather.GetWeatherEffectModelType(), EnumWeatherType::Weather_None) << "it begins after its first second";
    // Loading registers the weather as a source of effects, without which the sums below would
    // lack it. Unload takes it away again.
    mSystem->Load();
    auto marchSpeed = [&] { return mSystem->SumAllGameEffect(GameEffect::WORLD_MARCH_SPEED).DoubleValue; };
    // Two weathers overlap, and the one from second 800 wins with 30. The king's buffs add 4 + 5.
    EXPECT_EQ(marchSpeed(), 39) << "the weather that began first, and the kingdom";
    mClock->now = 1100;
    // The first weather is over at 1100, so the other gives its 20: 20 + 9 = 29.
    EXPECT_EQ(marchSpeed(), 29);
    mClock->now = 1300;
    // The second weather ended at 1200 and buff 102 ends in this very second, which leaves the 4
    // of buff 101.
    EXPECT_EQ(marchSpeed(), 4);
    mClock->now = 1550;
    // Ended world buffs leave the list at this update: 502800 was over at 1500, while 502900 runs
    // until 1600.
    general.UpdateWorldBuff(0);
    EXPECT_EQ(general.GetWorldBuffCount(), 1);
    EXPECT_EQ(general.GetKingdomManagerBuffInfo()->GetEndTimeById(101), 1400);
    general.InitBuff(SFSObject::FromJson(R"({"effect": {}})"));
    EXPECT_EQ(general.GetKingdomManagerBuffInfo()->GetEndTimeById(101), 0) << "it was another kingdom's";
    mSystem->Unload();
    EXPECT_TRUE(mSystem->GetSystemEffectProvider(SystemEffectType::WeatherEffect) == nullptr);
}

// What the game server knows of a player: it tells all of it at a login, and afterwards only what changes.
struct ServerSide {
    std::map<int32_t, int32_t> direct, ends;                // by effect; by status, in seconds
    std::map<std::pair<int32_t, int32_t>, int32_t> states;  // by effect and status

    static std::string Object(const std::map<int32_t, int32_t>& map, const char* form) {
        std::string text;
        for (auto [key, value] : map) text += (text.empty() ? "" : ",") + Format(form, key, value);
        return "{" + text + "}";
    }
    // The pair must be in the map, since at throws otherwise. Doubled braces are literal ones for
    // Format.
    std::string State(std::pair<int32_t, int32_t> key) const {
        return Format(R"({{"effNum": {0}, "stateId": {1}, "effVal": {2}}})", key.first, key.second, states.at(key));
    }
    SFSObject Login() const {
        std::string list;
        for (const auto& [key, value] : states) list += (list.empty() ? "" : ",") + State(key);
        // The form writes three zeros behind the seconds, so an end at 1050 is sent as 1050000
        // milliseconds.
        return SFSObject::FromJson(R"({"effect": )" + Object(direct, "\"{0}\": {1}") + R"(, "effectState": )" +
                                   Object(ends, "\"{0}\": {1}000") + R"(, "status": [)" + list + "]}");
    }
};

// Plays random events on one provider and, after each step, logs a second one in with all that the
// server knows. Both must agree, so whatever a push, item or expiry does in small steps has to
// match what a full login builds at once.
TEST_F(EffectsTest, AnyOrderOfEventsEndsWhereAFreshLoginWould) {
    constexpr int32_t effects[] = {60, 68, 1739}, statuses[] = {500002, 501000, 501001, 501002};
    // The second system shares the manager and the clock but has its own general provider, which
    // nothing but the logins below touches.
    Ref<BuffComputationSystem> other = Make<BuffComputationSystem>(*mManager);
    GameEffectGeneralProvider &general = General(), &fresh = other->GetGameEffectGeneralProvider();
    ServerSide server;
    // The index comes straight from Range, so this relies on its upper end being left out.
    auto pick = [](auto& list) -> auto& { return list[Random::Range(0, static_cast<int32_t>(std::size(list)))]; };
    auto changeState = [&] {
        std::pair<int32_t, int32_t> key(pick(effects), pick(statuses));
        server.states[key] = Random::Range(1, 100);
        // The end belongs to the status, so it moves for every effect that is bound to it, not
        // just for the one drawn.
        server.ends[key.second] = mClock->now + Random::Range(1, 50);
        return key;
    };
    const std::vector<std::pair<const char*, std::function<void()>>> events = {
        {"a login", [&] { general.InitBuff(server.Login()); }},
        {"a login on another server",
         [&] {
             // Forgets all of the old server first. The login must therefore also wipe what the
             // provider still holds from there.
             server = {};
             server.direct = {{60, Random::Range(1, 100)}, {1739, Random::Range(1, 100)}};
             changeState();
             general.InitBuff(server.Login());
         }},
        {"a push",
         [&] {
             auto key = changeState();
             general.OnRecieveStatusPush(
                 SFSObject::FromJson(Format(R"({{"effectState": {{"{0}": {1}000}}, "status": [{2}]}})", key.second,
                                            server.ends[key.second], server.State(key))));
         }},
        {"a used item",
         [&] {
             // The state brings its own end along as "et", in milliseconds, instead of in a
             // separate list of ends.
             auto key = changeState();
             SFSObject state = SFSObject::FromJson(server.State(key));
             state.PutLong("et", server.ends[key.second] * 1000ll);
             general.AddEffectState(state);
         }},
        {"a swapped decoration",
         [&] {
             const int32_t gone = pick(statuses);
             // The old states go before the new one is drawn. The draw may hit the same status
             // again, and then the new state must survive the removal.
             std::erase_if(server.states, [&](auto& each) { return each.first.second == gone; });
             auto key = changeState();
             // Announces the removal before the push arrives, as the push itself says nothing of
             // the states that are gone.
             general.AddReadyRemoveStateIds({gone});
             general.OnRecieveStatusPush(
                 SFSObject::FromJson(Format(R"({{"effectState": {{"{0}": {1}000}}, "status": [{2}]}})", key.second,
                                            server.ends[key.second], server.State(key))));
         }},
        {"research",
         [&] {
             // The old and new amounts differ by 1 wherever they start, so the server's total
             // grows by 1. Taking the new amount as a whole would soon fail here.
             const int32_t now = Random::Range(0, 9), next = now + 1;
             server.direct[68] += 1;
             general.HandleScienceUpgrade("68", std::to_string(now), "68", std::to_string(next));
         }},
        {"an early end",
         [&] {
             const int32_t status = pick(statuses);
             // The states stay known on the server, but without an end they don't count. The drawn
             // status may not be running at all, and then nothing may change.
             server.ends.erase(status);
             general.FinishStatus(status);
         }},
        {"time", [&] { mClock->now += Random::Range(1, 30); }},
    };
    std::string story;
    for (int step = 0; step < 1000 && !HasFailure(); ++step) {
        const auto& [name, happen] = pick(events);
        happen();
        // The story starts afresh at every tenth step, which keeps a failure's message short
        // enough to read.
        story = (step % 10 ? story + ", " : "") + name;
        fresh.InitBuff(server.Login());
        // The two sides add and multiply in different orders, so the last digits may differ.
        for (int32_t effect : effects)
            EXPECT_NEAR(general.GetEffectValue(static_cast<GameEffect>(effect)).DoubleValue,
                        fresh.GetEffectValue(static_cast<GameEffect>(effect)).DoubleValue, 1e-4)
                << effect << " after " << story;
        for (int32_t status : statuses)
            EXPECT_EQ(general.GetStatusEndTime(status), fresh.GetStatusEndTime(status)) << status << " after " << story;
    }
}

TEST_F(EffectsTest, ThePhoneWarnsBeforeTheLastShieldEnds) {
    // Notifications need their own system, which the fixture's manager lacks, so this test builds
    // a manager and a computation system of its own.
    Ref<KelSystemManager> systems = Make<KelSystemManager>(std::vector{RegisterSystem<NotificationSystem>(100)});
    systems->InstallSystemByIndex(0);
    Ref<BuffComputationSystem> effects = Make<BuffComputationSystem>(*systems);
    GameEffectGeneralProvider& general = effects->GetGameEffectGeneralProvider();
    std::map<int32_t, int32_t> warnings;  // seconds by notification
    const char* phone = "com.petrel.notifylib.GameActivity";
    // The fake phone keeps what would be pending: a push with a known id replaces the old one, and
    // a cancel removes it.
    PhoneBridge::Answer(phone, "PushNotification", [&](const BridgeArguments& arguments) {
        warnings[arguments.at(0).ToInt()] = arguments.at(1).ToInt();
        return JsonValue();
    });
    PhoneBridge::Answer(phone, "CancelNotification", [&](const BridgeArguments& arguments) {
        warnings.erase(arguments.at(0).ToInt());
        return JsonValue();
    });
    const int32_t now = 1000;
    // The notification's id is the status id plus 5000000. With 300 seconds left the warning comes
    // at the end itself.
    general.AddOrUpdateStatus(500001, now + 300);
    EXPECT_EQ(warnings, (std::map<int32_t, int32_t>{{5500001, 300}}));
    general.AddOrUpdateStatus(500002, now + 1000);
    general.AddOrUpdateStatus(500000, now + 200);
    general.AddOrUpdateStatus(500009, now + 9000);
    // The shield that ends last is the one warned of, 600 seconds ahead: 1000 - 600 = 400. The
    // earlier warning is withdrawn, and 500009 ends later still but doesn't count as a shield.
    EXPECT_EQ(warnings, (std::map<int32_t, int32_t>{{5500002, 400}}));
    general.FinishStatus(500002);
    // With the longest shield gone the warning falls back to the next, which ends at 300 and not
    // at 200.
    EXPECT_EQ(warnings, (std::map<int32_t, int32_t>{{5500001, 300}}));
    general.InitBuff(SFSObject::FromJson(R"({"effect": {}})"));
    EXPECT_TRUE(warnings.empty());
}

TEST_F(EffectsTest, ViewsHearWhenAWatchedValueChanges) {
    BuffAttributeTypeObservableController& observables = mSystem->AttributeTypeObservableController();
    EXPECT_TRUE(observables.GetAttributeType(BuildSpeed) == nullptr);
    int32_t told = 0;
    // The handle must be kept, as the subscription lasts no longer than it does.
    Disposable listening = observables.GetAttributeType(BuildReduceCostWood)->Subscribe(Callback<>([&] { ++told; }));
    mSystem->OnAllSystemsInitialized();
    Run(2.5);
    EXPECT_EQ(told, 1) << "the first value is new";
    Set(BuildReduceCostWood, 0, 0.1);
    Run(2);
    EXPECT_EQ(told, 2);
    // Stops the watching. The amount changes right after this, yet the listener hears nothing
    // more.
    mSystem->OnAboutToDismissNonPermanentSystems();
    mProvider->values.clear();
    Run(2);
    EXPECT_EQ(told, 2);
}

TEST_F(EffectsTest, SourcesTellWhereAValueCameFrom) {
    // "e_a" splits the 12 of effect 68 by origin: origin 2 gave 5 + 3 = 8 and origin 4 gave 4,
    // which are the first two entries below.
    General().InitBuff(SFSObject::FromJson(
        R"({"effect": {"68": 12}, "e_a": [{"68": [{"ca": 2, "v": 5.0}, {"ca": 4, "v": 4.0}, {"ca": 2, "v": 3.0}]}]})"));
    Set(BuildSpeed, 0, 6);
    Set(BuildSpeed, 2, 0.25);
    EXPECT_TRUE(mSystem->SumAllEffect(BuildSpeed).GetEffectSource().empty());
    // Sources are gathered only while this flag is on. It is static and outlives the test, so it
    // has to be switched off again at the end.
    BuffComputationSystem::IsShowBuffResource = true;
    // The office's fraction of 0.25 is shown as 25, so that all amounts read as percentages.
    EXPECT_EQ(mSystem->SumAllEffectAsJson(BuildSpeed),
              R"-({"BuildSpeed":[{"n":"科技_BUILDING_SPD(68)","v":8},{"n":"VIp_BUILDING_SPD(68)","v":4},)-"
              R"-({"n":"test_68","v":6},{"n":"指挥_BUILDING_SPD(5)","v":25}]})-");
    EffectValue twice = mSystem->SumAllEffect(BuildSpeed), once = twice;
    twice = twice + once;
    // Subtracting a value takes its sources away too, otherwise the list would grow with every sum
    // and difference.
    EXPECT_EQ((twice - once).GetEffectSource().size(), once.GetEffectSource().size());
    BuffComputationSystem::IsShowBuffResource = false;
}

TEST_F(EffectsTest, ValuesAreWrittenByTheirKind) {
    UseTables({{"Game_EffectConfig",
                R"([{"Id": 6, "Icon": "sword", "Name": "name", "Name_With_Value": "more", "Show": 2},
                    {"Id": 56, "Name": "name", "Desc": "about", "Short": "short", "Show": 1}])"}});
    LocalizationService& texts = LocalizationService::Instance();
    texts.SetText("102455", "slower by {0}");
    texts.SetText("name", "March");
    texts.SetText("more", "Attack +{0}%%");
    texts.SetText("short", "M");
    texts.SetText("about", "{0} more in {1}");
    struct {
        GameEffect effect;
        float value;
        const char* text;
    } const cases[] = {{GameEffect::WORLD_MARCH_NUM, 3, "3"},
                       {GameEffect::ALL_ADD_ATK, 2.5f, "2.5"},
                       {GameEffect::ROBOT_SIDE_LOWER_SPEED, 7.9f, "slower by 7"},
                       {GameEffect::ATK_PERCENT, 12.5f, "12.5%"}};
    // The kind of effect decides the form: 7.9 is cut to 7 inside a localized sentence, while
    // percentages keep their decimals.
    for (const auto& each : cases) EXPECT_EQ(GameEffectSpec::EffectValueFormat(each.effect, each.value), each.text);

    const GameEffectGeneralProvider& general = General();
    const GameEffect attack = GameEffect::ATK_PERCENT, soldiers = GameEffect::WORLD_MARCH_SOLDIER;
    EXPECT_EQ(general.GetGameEffectIcon(attack), "sword");
    // The value brings its own percent sign, and the two in the text stay as they are, which makes
    // three.
    EXPECT_EQ(general.GetGameEffectNameWithValue(attack, 2.25f), "Attack +2.3%%%");
    EXPECT_EQ(general.GetGameEffectNameWithoutValue(attack), "Attack +");
    EXPECT_EQ(general.GetGameEffectNameAndValue(soldiers, 2), "March2.0%");
    EXPECT_EQ(general.GetGameEffectShortName(soldiers), "M");
    // This row has no short name, so the full name steps in.
    EXPECT_EQ(general.GetGameEffectShortName(attack), "March");
    EXPECT_EQ(general.GetGameEffectDesc(soldiers, 5, "town"), "5 more in town");
    EXPECT_EQ(general.GetGameEffectDesc(soldiers), "{0} more in {1}");
    // The row with Show 2 gives a percentage with two decimals. The one with Show 1 gives a whole
    // number, 2.5 becoming 3, and an empty text for zero.
    EXPECT_EQ(general.GetEffectDisplayValue(attack, 2.5f), "2.50%");
    EXPECT_EQ(general.GetEffectDisplayValue(soldiers, 2.5f), "3");
    EXPECT_EQ(general.GetEffectDisplayValue(soldiers, 0), "");
    EXPECT_EQ(general.GetGameEffectName(GameEffect::DEF_PERCENT), "");

    Tetris_MaterialConfigLine component;
    EXPECT_EQ(component.GetEffectDesc(), "");
    // The lines follow the order in which effects were put in, not their ids, since 56 comes
    // before 6 here.
    component.EffectDict[soldiers] = 5;
    component.EffectDict[attack] = -2.5f;
    EXPECT_EQ(component.GetEffectDesc(), "March+5.00%\nMarch-2.50%");
}

using EffectsInGameTest = ServerTest;

// Runs the real providers on the test server's player, so the numbers depend on his login data.
// They are 1000 / 1.05 = 952.4 and 1000 / 1.13 = 884.96, both rounded up.
TEST_F(EffectsInGameTest, ThePlayersEffectsComeAtTheLoginAndChangeWithPushes) {
    KelGame::Instance()->EnterGame();
    ComeHome();
    BuffComputationSystem& effects = *Systems().BuffComputation();
    const GameEffectGeneralProvider& general = effects.GetGameEffectGeneralProvider();
    EXPECT_EQ(effects.GetAttributeValue(BuildSpeed, 1000), 953) << "the five percent of his VIP level";
    EXPECT_EQ(effects.GetAttributeValue(WoodCollectSpeed, 100), 110) << "it rains";
    EXPECT_EQ(effects.GetAttributeValue(TechResearchSpeed, 1000), 885) << "the laboratory's thirteen levels";
    EXPECT_EQ(general.GetGameEffectNameWithValue(GameEffect::BUILDING_SPD, 5), "Construction speed +5.0%");
    EXPECT_GT(general.GetProtectedStateEndTime(), TimeHelper::GetWorldTimestampInSec());

    effects.GetGameEffectGeneralProvider().UpdateEffectValue(GameEffect::EFFECT_SALE, 20, GESourceType::VIP);
    // Asks twice for the same reduced price, so that the count below can show that the server
    // isn't told again.
    for (int32_t i = 0; i < 2; ++i) EXPECT_EQ(effects.GetAttributeValue(BuyGoodsGoldCost, 100), 20);
    Frames(3);
    EXPECT_EQ(std::count_if(Server->Received.begin(), Server->Received.end(),
                            [](const SFSFrame& frame) { return frame.Data.ContainsKey("BuyGoodsGoldCost_Formula"); }),
              1)
        << "an odd price is told once";

    // The state adds 20 percent to the 5 of the VIP level, so 1250 / 1.25 = 1000. It lasts 60
    // seconds of server time.
    Server->Push(
        "status.push",
        SFSObject::FromJson(Format(
            R"({{"effectState": {{"501000": {0}}}, "status": [{{"effVal": 20, "effNum": 68, "stateId": 501000}}]}})",
            Server->Now() + 60'000)));
    Frames(3);
    EXPECT_EQ(effects.GetAttributeValue(BuildSpeed, 1250), 1000);
    // One second more than the status lasts, after which the value is back without a further push.
    Run(61);
    EXPECT_EQ(effects.GetAttributeValue(BuildSpeed, 1000), 953);
}

}  // namespace
