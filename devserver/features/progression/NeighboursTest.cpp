/*
 * Checks the turns of neighbours against the server's clock: Spend moves the time on, and Update
 * then runs what has become due. Steps of 61 seconds are just longer than the interval of 60, so
 * each brings one turn at most. A second test checks that a neighbour who marches no longer seems
 * to have been away.
 */
#include "devserver/ServerTest.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "devserver/features/worldmap/DevMarches.h"

namespace {

constexpr int32_t someEvent = 57116;

using NeighboursTest = ServerTest;

TEST_F(NeighboursTest, AnotherOneActsEachTimeUntilTheEventEnds) {
    std::vector<std::string> who;
    Server->On("test.offers", [&](DevPlayer&, const DevValue& data) { who.push_back(data["by"].Text()); });
    // The second round stands for another login. If it started a second chain, the counts below
    // would grow by two at each step.
    for (int32_t login = 0; login < 2; ++login) {
        Player().Raise("login");
        DevNeighbours::KeepBusy(Player(), someEvent, "test.offers", 60);
    }
    for (size_t times : {1u, 2u}) {
        Spend(61);
        Server->Update();
        EXPECT_EQ(who.size(), times);
    }
    EXPECT_NE(who.at(0), who.at(1));
    EXPECT_NE(who.at(0), Player().GameUid);

    // Leaves him alone in his kingdom for one turn. That the count rises again after his return
    // shows that the chain went on meanwhile.
    constexpr int32_t emptyField = 9008;
    const DevValue home = std::exchange(Player()["user"]["serverId"], emptyField);
    Spend(61);
    Server->Update();
    EXPECT_EQ(who.size(), 2u);
    Player()["user"]["serverId"] = home;
    Spend(61);
    Server->Update();
    EXPECT_EQ(who.size(), 3u);

    RunningActivity(Player(), someEvent)["endTime"] = Player().Now();
    Spend(61);
    Server->Update();
    EXPECT_EQ(who.size(), 3u);
}

TEST_F(NeighboursTest, WhoSendsTroopsWasThereJustNow) {
    DevPlayer& bruno = Server->Player("200003");
    const auto minutesSince = [&] { return (Server->Now() - PublicInfo(bruno)["offLineTime"].Long()) / 60'000; };
    // Makes sure that he was away for a minute or more, else the zero at the end would prove
    // nothing.
    ASSERT_GT(minutesSince(), 0);
    ASSERT_TRUE(DevMarches::SendNeighbour(bruno, {.Point = DevWorld::PointOf({565, 657})}));
    EXPECT_EQ(minutesSince(), 0);
}

}  // namespace
