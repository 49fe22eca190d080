/*
 * Plays the event through against the development server: the fight, the rankings, the store, the
 * payment at the end and the boss's successor. The tests compare what the client holds, through
 * Event() and the texts on screen, with what the server keeps, through Player() and DevWorld.
 * Steps build on one another within a test, so their order matters.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/worldboss/WorldBossActivity.h"
#include "city/items/bag/BagItemMgr.h"
#include "worldmap/seasonal/FestivalTest.h"

namespace {

// The number given to the base is the event's id, which the tests also use as a key in the
// server's data.
class WorldBossTest : public FestivalTest {
protected:
    WorldBossTest() : FestivalTest(57019) {}

    static constexpr RapidVector2Int boss{565, 664};
    static WorldBosses::WorldBossActivity& Event() { return *GetActivity<WorldBosses::WorldBossActivity>(); }
    static int32_t SpeedUps() { return Owned(200203); }
};

TEST_F(WorldBossTest, HisBlowsClimbTheLadderAndRankHimAndHeBuysWithItsDebris) {
    OpenEvent();
    EXPECT_TRUE(Sees("Lv.1") && Sees("(565,664)"));
    const DevValue struck = DevWorld(Player()).TileAt(DevWorld::PointOf(boss));
    int64_t dealt = 0;
    // Rows without a holder are skipped. The scores of the others must add up to exactly the
    // health that the boss lacks on the map.
    for (const Ref<PlayerRankRewardModel>& row : Event().DetailModel.LordRanks.FinalRankRewards.Items())
        if (row->Holder()) dealt += row->Holder()->Score;
    EXPECT_GT(dealt, 0) << "the others fight him, too";
    EXPECT_EQ(dealt, struck["mmhp"].Long() - struck["mchp"].Long()) << "he has lost what all have dealt";
    EXPECT_TRUE(Sees(Format("{0:F1}%", struck["mchp"].Double() * 100 / struck["mmhp"].Double())));
    Look("worldboss-page");
    Press("Attack");
    Arrive(SceneType::BigMap);
    // The distance is squared: below 9 means that the view is centred less than 3 tiles from the
    // boss.
    EXPECT_LT((World().TargetLayer->CurrentViewportCenterLogicPos - boss).sqrMagnitude(), 9);
    // Counted before the attack, because a boss that survives must not count as a defeated
    // monster.
    const int32_t defeated = Player().Kept["quests"]["deeds"]["monster"].Int();
    SendTroopsTo(boss, EnumMarchMethodType::MethodWorldBoss);
    CloseWindows();
    EXPECT_EQ(Player().Kept["quests"]["deeds"]["monster"].Int(), defeated) << "it lives";
    DevValue& report = *std::prev(Player().Kept["mails"].end());
    EXPECT_TRUE(report["full"]["rateReward"].Find("type", EnumRewardType::R_COCOIN)) << "its report lists the debris";

    Relogin();
    OpenEvent();
    const int64_t damage = Event().DetailModel.Score;
    EXPECT_GT(damage, 0);
    // The push sets the score to 0, and the open page requests the details, which bring the damage
    // back.
    Push("push.world.boss.update", {{"worldBossScore", Player()["activity"].Get("id", 57019)}});
    WaitUntil([&] { return Event().DetailModel.Score == damage; });  // as the open page asks
    Press("Rank");
    EXPECT_EQ(Event().DetailModel.LordRanks.SelfModel->Holder()->Score, damage);
    Look("worldboss-ranks");
    Press("Alliance");
    // Greater than his own damage, so other members must have contributed to the alliance's total.
    EXPECT_GT(Event().DetailModel.AlRanks.SelfModel->Holder()->Score, damage);
    Press("History");
    Look("worldboss-history");
    PressBack();

    Press("Store");
    const int64_t debris = Event().StoreModel->CoCoin.Value();
    EXPECT_GT(debris, 0);
    Press("30");
    EXPECT_TRUE(Sees("You don't have enough Boss Debris."));
    // The purchase at 30 has just failed. With 40 more it succeeds and leaves 10 more than at the
    // start: debris + 40 - 30.
    Player().Give({{EnumRewardType::R_COCOIN, 40}});
    // Leaving the store and coming back requests it again, which brings the new balance.
    Press("Points");
    Press("Store");
    Look("worldboss-store");
    ScrollTo("80");
    Press("80");
    EXPECT_TRUE(Sees("Not open yet"));
    const int32_t before = SpeedUps();
    ScrollTo("30");
    Press("30");
    Look("worldboss-buy");
    Tap("BuyCustomButton");
    Run(1);
    EXPECT_EQ(SpeedUps(), before + 1);
    EXPECT_EQ(Event().StoreModel->CoCoin.Value(), debris + 10);
    EXPECT_TRUE(Sees("Left: 4"));
}

TEST_F(WorldBossTest, ItsEndSaysHowFarHeCameAndPays) {
    Player().Kept["activities"]["57019"]["score"] = int64_t{2'400'000};
    // The end is moved to the present before the server is told that the event has ended.
    Player()["activity"].Get("id", 57019)["endTime"] = Player().Now();
    const int32_t before = SpeedUps();
    Player().Raise("worldBoss.ended");
    Run(2);
    EXPECT_TRUE(Sees("World Boss") && Sees("You reached the second stage!")) << WhatHeSees();
    Look("worldboss-summary");
    EXPECT_EQ(SpeedUps(), before);
    EXPECT_EQ(Player().Item(200202)["count"].Int(), Bag().GetItemCount(200202));
}

TEST_F(WorldBossTest, AFallenBossIsFollowedByAStrongerOneAndOpensMoreOfTheStore) {
    DevWorld world(Player());
    // With 1 point of health left, a single attack fells him. The next boss has level 2, which
    // unlocks the second row of goods but not the third.
    world.Put(world.TileAt(DevWorld::PointOf(boss)).With({{"mchp", 1}}));
    SendTroopsTo(boss, EnumMarchMethodType::MethodWorldBoss);
    OpenEvent();
    EXPECT_TRUE(Sees("Lv.2"));
    Press("Store");
    EXPECT_TRUE(Event().StoreModel->StoreInfos.at(1)->Rewards.front()->IsUnlock);
    EXPECT_FALSE(Event().StoreModel->StoreInfos.at(2)->Rewards.front()->IsUnlock);
}

}  // namespace
