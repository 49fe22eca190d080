#include "config/general/PresentationTables.h"
#include "devserver/PlayTest.h"
#include "devserver/features/city/StatusHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "effects/BuffComputationSystem.h"

namespace {

using LordEffectsTest = PlayTest;

// Else times, costs and amounts on his pages would differ from what he gets.
TEST_F(LordEffectsTest, TheServerCountsAllThatHisClientCounts) {
    constexpr int32_t economy = 1000;  // those behind it are for battles
    Player()["user"]["officer"] = "216001";
    Player()["talent"]["ta"] = DevValue::List({{{"item_id", "110110"}, {"lv", 3}}, {{"item_id", "110120"}, {"lv", 2}}});
    Player()["train_gift"]["bb"] = false;
    Player()["vip"].Merge({{"score", int64_t{10'000}}, {"vipEndTime", Player().Now() + 3'600'000}});
    for (DevValue& base : Player()["building_ability"])
        for (DevValue& tower : base["abilities"]) tower["star"] = 4;
    Player()["profession"].Merge(
        {{"up", 1},
         {"pa",
          DevValue::List(
              {{{"s_id", "25009"}, {"sl", 2}, {"ea", DevValue::List({{{"buff_id", 60}, {"buff_val", 4.0f}}})}}})}});
    Relogin();
    int32_t counted = 0;
    for (int32_t id = 1; id < economy; ++id) {
        const double shown = Systems().BuffComputation()->SumAllGameEffect(GameEffect{id}).GetSumValue_Double();
        EXPECT_NEAR(EffectOn(Player(), GameEffect{id}), shown, 0.001) << id;
        counted += shown > 0;
    }
    EXPECT_GT(counted, 8);
}

TEST_F(LordEffectsTest, HisTroopsHitHarderWhileABoostRuns) {
    constexpr int32_t attackBoost = 500100;
    const int64_t giant = DevWorld::PointOf({560, 652});
    const auto damage = [&] {
        const int64_t before = DevWorld(Player()).TileAt(giant)["mchp"].Long();
        DevMarches::Send(Player(), {.Point = giant, .Soldiers = {{107000, 200}}, .IsAtOnce = true});
        Run(2);
        return static_cast<double>(before - DevWorld(Player()).TileAt(giant)["mchp"].Long());
    };
    const double usual = damage();
    EXPECT_GT(usual, 100);
    BeginStatus(Player(), *StatusConfig::GetDataById(attackBoost));
    EXPECT_NEAR(damage(), usual * 1.1, 1);
}

TEST_F(LordEffectsTest, WhoHasRaisedTheFlagOfAssaultLosesFewer) {
    constexpr int32_t ofAssault = 1;
    DevPlayer& neighbour = Server->Player("200003");
    const auto wounded = [&] {
        for (DevValue& kind : neighbour["army"]) kind["free"] = 200;
        Player()["army"].Get("id", "107000")["free"] = 1400;
        const int32_t before = Player()["hospital"].Ensure("id", "107000")["dead"].Int();
        DevMarches::Send(Player(),
                         {.Point = neighbour["world"]["point"].Long(), .Soldiers = {{107000, 1400}}, .IsAtOnce = true});
        WaitUntil([&] { return !GroundOf(Player())["marches"].Find("ouid", Player().GameUid); }, 120);
        return Player()["hospital"].Get("id", "107000")["dead"].Int() - before;
    };
    const int32_t usual = wounded();
    EXPECT_GT(usual, 50);
    Player().Kept["flag"] = {{"cur_flag", ofAssault}, {"et", Player().Now() + 3'600'000}};
    EXPECT_LT(wounded(), usual * 0.84) << "enemies are 17% weaker, and have lost some traps";
}

}  // namespace
