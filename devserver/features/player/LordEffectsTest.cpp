/*
 * Checks that the server arrives at the same bonuses as the client, and that they change marches,
 * training and fights as promised. The tests write a player's data directly, then call Relogin
 * where the client has to take it over, and compare the client's BuffComputationSystem with
 * EffectOn or PercentOn. The later ones send real marches instead and compare damage or wounded
 * before and after a bonus. Steps within a test build on each other, as earlier bonuses stay
 * unless they are reset.
 */
#include "config/general/PresentationTables.h"
#include "devserver/PlayTest.h"
#include "devserver/features/city/StatusHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "devserver/features/player/LordEffects.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "devserver/features/worldmap/KingdomHandlers.h"
#include "effects/BuffComputationSystem.h"
#include "heroes/core/HeroDefines.h"
#include "progression/vip/VipDataProvider.h"
#include "progression/vip/VipSpec.h"

namespace {

using LordEffectsTest = PlayTest;

// Else times, costs and amounts on his pages would differ from what he gets.
TEST_F(LordEffectsTest, TheServerCountsAllThatHisClientCounts) {
    // Fills as many sources as possible at once, then compares each effect below this number.
    constexpr int32_t economy = 1000;  // those behind it are for battles
    Player()["user"]["officer"] = "216001";
    Player()["talent"]["ta"] = DevValue::List({{{"item_id", "110110"}, {"lv", 3}}, {{"item_id", "110120"}, {"lv", 2}}});
    Player()["train_gift"]["bb"] = false;
    constexpr int32_t forBuilders = 101, forOneResearcher = 102;
    const int64_t later = Player().Now() + 3'600'000;
    // Two grants that run equally long. The second one carries another player's uid, so it must
    // not count for this player, as the last check shows.
    Player().Kingdom()["granted"] =
        DevValue::List({{{"buff_id", forBuilders}, {"end_time", later}},
                        {{"buff_id", forOneResearcher}, {"end_time", later}, {"uid", "x"}}});
    Player()["vip"].Merge({{"score", int64_t{10'000}}, {"vipEndTime", Player().Now() + 3'600'000}});
    // With four stars on every tower, the rows of OfTowers that ask for up to four are met
    // wherever a base has enough towers.
    for (DevValue& base : Player()["building_ability"])
        for (DevValue& tower : base["abilities"]) tower["star"] = 4;
    Player()["profession"].Merge(
        {{"up", 1},
         {"pa",
          DevValue::List(
              {{{"s_id", "25009"}, {"sl", 2}, {"ea", DevValue::List({{{"buff_id", 60}, {"buff_val", 4.0f}}})}}})}});
    constexpr int32_t ofSkills = 2188;  // strengthens those of this profession
    // Strengthens the skill above by 10 percent, so effect 60 gets 4.4 from it instead of 4.
    Player()["pr_gem"]["ea"] = DevValue::List({{{"e", std::to_string(ofSkills)}, {"v", 10.0f}}});
    // The client reads what was written above when it logs in; without this it would still count
    // the old data.
    Relogin();
    int32_t counted = 0;
    for (int32_t id = 1; id < economy; ++id) {
        const double shown = Systems().BuffComputation()->SumAllGameEffect(GameEffect{id}).GetSumValue_Double();
        EXPECT_NEAR(EffectOn(Player(), GameEffect{id}), shown, 0.001) << id;
        counted += shown > 0;
    }
    // Two sides that both count nothing would agree as well. This makes sure that the comparison
    // had something to compare.
    EXPECT_GT(counted, 8);
    EXPECT_EQ(DevKingdom::EffectOfKing(Player(), GameEffect::BUILDING_SPD), 10);
    EXPECT_EQ(DevKingdom::EffectOfKing(Player(), GameEffect::SCIENCE_RESEARCH), 0) << "another one has got it";
}

TEST_F(LordEffectsTest, VipRaisesTheSizeOfMarchesByThePercentOnItsPage) {
    // Asks the client for the size of a march whose base is 10'000 soldiers.
    const auto size = [] {
        MarchSoldierCount_BuffParam march;
        march.Factor = 1;
        return Systems().BuffComputation()->GetAttributeValue(AttributeType::WorldMarchMaxSoldier, 10'000, &march);
    };
    Player()["vip"].Merge({{"score", int64_t{1'000'000}}, {"vipEndTime", Player().Now() + 3'600'000}});
    Relogin();
    // The row follows from the level that the client derived from the score, so it can be read
    // only after the login. `raised` is taken here, while VIP still runs.
    const int32_t row = VipConfigPack::FirstId + VipData().VipLevel.Value() - 1,
                  promised = VipSpec::GetVipItemValue(row, "maxpower"), raised = size();
    // An end in the past switches VIP off but leaves the score, so the difference in size is due
    // to VIP alone.
    Player()["vip"]["vipEndTime"] = int64_t{0};
    Relogin();
    EXPECT_GT(promised, 0);
    // One percent of 10'000 is 100 soldiers: a promised 5 would have to add 500.
    EXPECT_NEAR(raised - size(), 100 * promised, 1);
}

TEST_F(LordEffectsTest, WorkAndFightsCountWhatHisClientCountsForThem) {
    using enum AttributeType;
    // Puts a hero on guard in an area with a single awake skill, which is what OfGuards looks for.
    const auto post = [&](const char* uuid, EnumHeroGuradArea area, int32_t awakeSkill) {
        DevHeroes::Hero(Player(), uuid)
            .Merge({{"status", EnumHeroStatus::Station},
                    {"stationId", std::to_string(static_cast<int32_t>(area))},
                    {"awake_skills_info", DevValue::List({{{"a_s_l", awakeSkill}}})}});
    };
    post("hero-1", EnumHeroGuradArea::AREA_TECHNOLOGY, 120'003);  // for research
    post("hero-3", EnumHeroGuradArea::AREA_ATTACK, 105'002);      // for training
    post("hero-4", EnumHeroGuradArea::AREA_ECONOMICS, 102'005);   // for food
    post("hero-6", EnumHeroGuradArea::AREA_DEFENSE, 123'004);     // for the city's defenders
    DevHeroes::Hero(Player(), "hero-5")["officer"] = EnumOfficer::CREATE;
    // These and the weapons raise the attributes below. He doesn't carry the third weapon.
    Player()["effect"].Merge({{"67", 2}, {"121", 7}, {"1013", 6}, {"1017", 10}, {"1723", 8}, {"1828", 5}});
    Player()["effect"].Merge({{"1835", 2}, {"1913", 3}, {"1934", 4}, {"1991", 9}});
    // The third weapon differs in its status of 0. Its "attr" has the same key as the first one's,
    // so counting it would show in the comparison.
    Player()["troop_design_equip"] = DevValue::List(
        {{{"uuid", "w1"}, {"specId", "560101"}, {"level", 9}, {"color", 2}, {"status", 1}, {"attr", {{"12", 1.2}}}},
         {{"uuid", "w2"}, {"specId", "560102"}, {"level", 12}, {"color", 1}, {"status", 1}, {"attr", {{"22", 2.0}}}},
         {{"uuid", "w3"}, {"specId", "560103"}, {"level", 5}, {"color", 1}, {"status", 0}, {"attr", {{"12", 1.0}}}}});
    Relogin();
    BuffComputationSystem& client = *Systems().BuffComputation();
    for (const AttributeType attribute :
         {BuildSpeed, TechResearchSpeed, CureSoldierTime, TrapTrainTime, FootArmyTrainTime, CarArmyTrainTime,
          WoodOutPut, FoodOutPut, SprayPaintOutPut, BowArmyFoodCost, FootArmyAtk, FootArmyDefense, FootArmyHP,
          RideArmyAtk, BowArmyDefense, CarArmyAtk, CarArmyHP, DefenderDefense}) {
        double shown = 0;
        // Rebuilds the client's percentage entry by entry. Values of type Add are percentages
        // already, the others are fractions: 0.05 counts as 5.
        for (const EffectContainer& each : *client.Mapper().GetEffectContainerByAttrType(attribute)) {
            if (each.category == EffectCategory::kFunBuildEffect)
                continue;  // the camps' levels are a factor of their own
            const double value = client.CalculateSingle(each, nullptr, /*isForCustomize=*/false).GetSumValue_Double();
            shown += each.calculationType == CalculationType::Add ? value : value * 100;
        }
        // Each attribute must get something from the setup above, or its comparison would prove
        // nothing.
        EXPECT_GT(shown, 0) << EnumText(attribute);
        EXPECT_NEAR(PercentOn(Player(), attribute), shown, 0.01) << EnumText(attribute);
    }
}

TEST_F(LordEffectsTest, BoostsForAllTroopsAndForTheirClassMakeThemHitHarder) {
    constexpr int32_t attackBoost = 500100;
    const int64_t giant = DevWorld::PointOf({560, 652});
    // Sends the same 200 soldiers each time and measures what the giant loses. Stamina is filled
    // up first, so that repeated marches don't fail for lack of it.
    const auto damage = [&](std::optional<int32_t> plane = {}) {
        Player()["world"]["stamina"] = 100;
        const int64_t before = DevWorld(Player()).TileAt(giant)["mchp"].Long();
        DevMarches::Send(Player(), {.Point = giant, .Soldiers = {{107000, 200}}, .Plane = plane, .IsAtOnce = true});
        Run(2);
        return static_cast<double>(before - DevWorld(Player()).TileAt(giant)["mchp"].Long());
    };
    const double usual = damage();
    EXPECT_GT(usual, 100);
    EXPECT_GT(damage(/*plane=*/0), usual * 1.01) << "its points and its radar strengthen them";
    const auto shown = [] {
        return Systems().BuffComputation()->SumAllEffect(AttributeType::FootArmyAtk).FloatValue();
    };
    const float before = shown();
    Player().Push("status.push", BeginStatus(Player(), *StatusConfig::GetDataById(attackBoost)));
    Run(1);
    // The client shows fractions, so the boost of 10 percent appears as 0.1.
    EXPECT_NEAR(shown(), before + 0.1, 0.001) << "his own page counts it, too";
    const double boosted = damage();
    EXPECT_NEAR(boosted, usual * 1.1, 1);
    Player()["effect"]["1013"] = 50;  // for commandos
    // The soldiers sent aren't commandos, so a bonus for that class must not change their damage
    // at all.
    EXPECT_EQ(damage(), boosted);
    Player()["effect"]["1011"] = 20;  // for vehicles
    // The bonuses add up before they multiply: 10 and 20 percent make 1.3, not 1.1 * 1.2 = 1.32.
    // As the usual damage is above 100, the two differ by more than the tolerance of 1.
    EXPECT_NEAR(damage(), usual * 1.3, 1);
}

TEST_F(LordEffectsTest, ABoostEndsOnlyThoseOfItsKind) {
    constexpr int32_t trainingBoost = 500106, ofGiftCard = 502858, ofThrone[] = {502901, 502902, 502903};
    std::vector<int32_t> boosts(std::begin(ofThrone), std::end(ofThrone));
    boosts.insert(boosts.end(), {trainingBoost, ofGiftCard});
    for (int32_t id : boosts) BeginStatus(Player(), *StatusConfig::GetDataById(id));
    // Looked at after the last one has begun, so a boost that ended an earlier one would be
    // noticed.
    for (int32_t id : boosts) EXPECT_GT(Player()["effectState"][std::to_string(id)].Long(), Player().Now()) << id;

    constexpr int32_t shortShield = 500004, longShield = 500001;
    // Both shields are of one kind. The long one begins second and has to remove the short one's
    // entry.
    for (int32_t id : {shortShield, longShield}) BeginStatus(Player(), *StatusConfig::GetDataById(id));
    EXPECT_FALSE(Player()["effectState"].Has(std::to_string(shortShield)));
}

TEST_F(LordEffectsTest, ReformsFlagsAndStrengthenedDefendersDecideHowManyAreWounded) {
    constexpr int32_t ofAssault = 1;
    DevPlayer& neighbour = Server->Player("200003");
    // Fights the same battle anew: both armies are refilled and the hospital emptied, so the
    // number returned comes from this battle alone. It waits until none of his marches is left on
    // the map.
    const auto wounded = [&](int32_t enemiesOfAKind = 200) {
        for (DevValue& kind : neighbour["army"]) kind["free"] = enemiesOfAKind;
        Player()["army"].Get("id", "107000")["free"] = 1400;
        Player()["hospital"].Ensure("id", "107000")["dead"] = 0;
        DevMarches::Send(Player(), {.Point = PointOfCity(neighbour), .Soldiers = {{107000, 1400}}, .IsAtOnce = true});
        WaitUntil([&] { return !GroundOf(Player())["marches"].Find("ouid", Player().GameUid); }, 120);
        return Player()["hospital"].Get("id", "107000")["dead"].Int();
    };
    const int32_t usual = wounded();
    EXPECT_GT(usual, 50);
    const char* reforms[] = {"2601", "2604", "2607", "2610"};  // enemies of each class lose attack
    for (const char* reform : reforms) Player()["effect"][reform] = 20;
    EXPECT_LT(wounded(), usual * 0.84);
    // Takes the reforms back, so that the flag below has to reach the same bound by itself.
    for (const char* reform : reforms) Player()["effect"][reform] = 0;
    Player().Kept["flag"] = {{"cur_flag", ofAssault}, {"et", Player().Now() + 3'600'000}};
    EXPECT_LT(wounded(), usual * 0.84) << "enemies are 17% weaker, and have lost some traps";

    // Measured anew, since there are now half as many enemies and the flag still flies. The two
    // counts compared here differ only by the defenders' effect.
    const int32_t byFew = wounded(100);
    neighbour["effect"]["1857"] = 30;  // for soldiers who defend their city
    EXPECT_GT(wounded(100), byFew * 1.1);
}

}  // namespace
