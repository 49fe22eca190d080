/*
 * Checks on which days of the four-week rota events are listed, run and end for a player, and what
 * he keeps from one run to the next. A test sets the clock, makes a server at that moment and,
 * where it needs one, raises the login, then asks for his elements and states. Some use the three
 * small events of the fixture, the others the server's own data. The clock is static, so each test
 * sets it before it makes its server.
 */
#include "devserver/ServerTest.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/time/Clock.h"

namespace {

// In milliseconds. A multiple of 28 days, so that firstDay + 12 * day is the midnight at which day
// 12 of a rota begins.
constexpr int64_t day = 86'400'000, firstDay = 700 * 28 * day;  // of a rota

class ActivityRotaTest : public ServerTest {
protected:
    // As at another start of the program, on a day of the rota.
    void StartOn(double rotaDay, const std::string& kind = "settled", bool followsRota = true) {
        // What he has reached must be saved before the server goes: later starts in the same test
        // expect it. The old server is gone before the clock moves, so it never runs at the new
        // time.
        if (Server) Server->Save();
        Server = nullptr;
        Clock::SetUtcMs(firstDay + static_cast<int64_t>(rotaDay * day));
        Server = Make<DevServer>(kind, mData);
        Server->FollowsRota = followsRota;
        Server->Remember();
    }
    // Those that he is told of at his login.
    std::vector<std::string> Listed() {
        // This is a login and no mere look, so tests also call it just to log in, and drop the
        // result.
        Server->Player().Raise("login");
        std::vector<std::string> ids;
        for (const DevValue& element : Server->Player()["activity"]) ids.push_back(element["id"].Text());
        return ids;
    }
    using Ids = std::vector<std::string>;

    // The element's times are in seconds. The first event has no rota and runs for two minutes
    // around its moment. The second starts a day before its moment, so with the rota's day 12 that
    // moment is day 13, and it ends on day 15. The third lasts four days, from day 5 to 9 and from
    // day 26 to day 2 of the next rota.
    const DevData mData{{JsonValue::Parse(R"({
        "init": {"user": {"serverId": 1}, "tomorrow:s": 60}, "kingdoms": {"1": {}},
        "activities": {
            "1": {"element": {"startTime:ms": -60, "endTime:ms": 60}},
            "2": {"rota": 12, "element": {"startTime:ms": -86400, "endTime:ms": 172800, "late:ms": 0},
                  "kept": {"n": 5, "taken": []}, "lasting": ["taken"], "building": 9990022},
            "3": {"rota": [5, 26], "alone": true, "element": {"st:ms": 0, "et:ms": 345600}}}})")}};
};

TEST_F(ActivityRotaTest, EachComesRoundOnItsDaysAndBeginsAnew) {
    // The second event is still 1.1 days away. At 11.5 it is half a day away, so it is listed
    // though it doesn't run yet.
    StartOn(10.9);
    EXPECT_EQ(Listed(), Ids{"1"});
    StartOn(11.5);
    EXPECT_EQ(Listed(), (Ids{"1", "2"}));
    EXPECT_FALSE(IsActivityRunning(Server->Player(), 2));
    StartOn(12);
    EXPECT_EQ(Listed(), (Ids{"1", "2"}));
    const DevValue element = RunningActivity(Server->Player(), 2);
    EXPECT_EQ(element["startTime"].Long(), firstDay + 12 * day);
    EXPECT_EQ(element["late"].Long(), firstDay + 13 * day);
    EXPECT_EQ(element["endTime"].Long(), firstDay + 15 * day);
    EXPECT_TRUE(Server->Player()["building"].Find("itemId", 9990022));
    ActivityState(Server->Player(), 2)["n"] += 1;
    ActivityState(Server->Player(), 2)["taken"].Add("star");
    // Shortly before the end the run is still the same, so "n" is 5 + 1. At 15 sharp it is over,
    // and its building has left the city.
    StartOn(14.9);
    Listed();
    EXPECT_EQ(ActivityState(Server->Player(), 2)["n"].Int(), 6);
    StartOn(15);
    EXPECT_EQ(Listed(), Ids{"1"});
    EXPECT_FALSE(Server->Player()["building"].Find("itemId", 9990022));
    StartOn(28 + 1);  // the third runs across the rota's end
    EXPECT_EQ(Listed(), (Ids{"1", "3"}));
    // The next run begins with a fresh "kept", so "n" is 5 again, but "taken" is among the
    // "lasting" and still has the star.
    StartOn(28 + 12);
    Listed();
    EXPECT_EQ(ActivityState(Server->Player(), 2)["n"].Int(), 5);
    EXPECT_TRUE(ActivityState(Server->Player(), 2)["taken"].Contains("star"));
}

TEST_F(ActivityRotaTest, WhateverRunsOrBeginsTomorrowEverybodyCanLogIn) {
    for (const char* kind : {"new", "settled", "veteran"})
        for (int today = 0; today < 28; ++today) {
            Clock::SetUtcMs(firstDay + today * day + day / 2);
            Server = Make<DevServer>(kind);
            Server->FollowsRota = true;
            EXPECT_NO_THROW(Server->Player().Raise("login")) << kind << " on day " << today;
            Server = nullptr;
        }
}

// He logs in at noon of day 12, which counts as a whole day: seven days end when day 19 begins,
// six when day 18 does.
TEST_F(ActivityRotaTest, WhoComesLateStillHasAsManyDaysAsItsRewardsTake) {
    constexpr int32_t crates = 57039, topUps = 57091;
    Clock::SetUtcMs(firstDay + 12 * day + day / 2);
    Server = Make<DevServer>("new");
    Server->FollowsRota = true;
    DevPlayer& player = Server->Player();
    player.Raise("login");
    EXPECT_EQ(player["activity"].Get("id", crates)["signInActivityInfo"]["rewardInfo"].Size(), 7);
    EXPECT_EQ(player["activity"].Get("id", crates)["endTime"].Long(), firstDay + (13 + 6) * day);
    EXPECT_EQ(player["activity"].Get("id", topUps)["endTime"].Long(), firstDay + (13 + 5) * day);
    // A mark in the state. If the second login began a new run instead of going on with his own,
    // it would be reset.
    ActivityState(player, topUps)["days"] = 1;
    Clock::SetUtcMs(firstDay + 15 * day);  // both are over by the rota
    player.Raise("login");
    EXPECT_TRUE(IsActivityRunning(player, crates));
    EXPECT_EQ(ActivityState(player, topUps)["days"].Int(), 1);
}

// There is only one login, at 13.5. The clock then jumps to day 20 without another, as a new run
// would reach him only by a login.
TEST_F(ActivityRotaTest, WhatNeverEndsGoesOnForWhoStaysOnline) {
    Clock::SetUtcMs(firstDay + 13 * day + day / 2);
    Server = Make<DevServer>("settled");
    Server->FollowsRota = true;
    Server->Player().Raise("login");
    Clock::SetUtcMs(firstDay + 20 * day);
    for (const int32_t event : {1003, 57076, 57078, 57173, 58020, 58021, 58025, 59187})
        EXPECT_TRUE(IsActivityRunning(Server->Player(), event)) << event;
}

TEST_F(ActivityRotaTest, WhatAlwaysRunsBeginsAnewAtItsEndAlsoForWhoIsOnline) {
    StartOn(0);
    Listed();
    // One second after the end of the run that began with his login. Nobody logs in again, so the
    // next run has to come from the server's update.
    Clock::SetUtcMs(firstDay + 61'000);
    Server->Update();
    EXPECT_TRUE(IsActivityRunning(Server->Player(), 1));
}

TEST_F(ActivityRotaTest, WhoIsOnlineWhenItBeginsHasWhatOnlyTheLoginTells) {
    struct Told {
        int32_t event, firstDay;
        const char* key;
    };
    // The second field is bound as `begin`, so that firstDay below is still the start of the rota
    // and not the field.
    for (const auto& [event, begin, key] : {Told{57039, 4, "signInActivityInfo"},
                                            {57045, 6, "fragment_reward"},
                                            {57211, 8, "rwd"},
                                            {57230, 25, "c_a"},
                                            {57205, 22, "ra"},
                                            {57233, 15, "price"},
                                            {57248, 11, "year"}}) {
        // Half a day before the start he already gets the element. Its data must be complete then,
        // since at the start itself he is sent only the red dot.
        Clock::SetUtcMs(firstDay + begin * day - day / 2);
        Server = Make<DevServer>("settled");
        Server->FollowsRota = true;
        DevPlayer& player = Server->Player();
        player.Raise("login");
        EXPECT_FALSE(IsActivityRunning(player, event)) << event;
        EXPECT_TRUE(player["activity"].Get("id", event).Has(key)) << event;
    }
}

TEST_F(ActivityRotaTest, WhoHasClaimedHisFirstRechargesHasNoneUntilTheNextRun) {
    constexpr int32_t firstRecharge = 57102, claimed = 2;
    Clock::SetUtcMs(firstDay + 8 * day + day / 2);
    Server = Make<DevServer>("settled");
    Server->FollowsRota = true;
    DevPlayer& player = Server->Player();
    player.Raise("login");
    for (DevValue& tier : ActivityState(player, firstRecharge)["tiers"]) tier["rs"] = claimed;
    // Day 21 still belongs to the time without the event. Day 22 must bring it back, which shows
    // that claimed tiers hide it for one run and not for good.
    for (const int today : {9, 10, 11, 21, 22}) {
        Clock::SetUtcMs(firstDay + today * day);
        player.Raise("login");
        EXPECT_EQ(IsActivityRunning(player, firstRecharge), today == 22) << "on day " << today;
    }
}

TEST_F(ActivityRotaTest, AMembershipCanBeRenewedAsSoonAsItEnds) {
    constexpr int32_t members = 57138;
    for (const int begin : {13, 20}) {  // the first and the last day of its run
        Clock::SetUtcMs(firstDay + begin * day + day / 2);
        Server = Make<DevServer>("settled");
        Server->FollowsRota = true;
        DevPlayer& player = Server->Player();
        player.Raise("login");
        player.Raise("bought", {{"id", "member_pack"}, {"purchases", 1}});
        // The end is read from his record, so the test holds for a membership of any length. It
        // must lie ahead, or the jump below would go back in time and prove nothing.
        const int64_t end = player.Kept["membership"]["et"].Long();
        EXPECT_GT(end, player.Now());
        Clock::SetUtcMs(end + 1000);
        EXPECT_TRUE(IsActivityRunning(player, members)) << "bought on day " << begin;
    }
}

TEST_F(ActivityRotaTest, NeighboursTakePartFromTheBeginningOn) {
    constexpr int32_t exchange = 57194;
    // Ten seconds before day 3 begins. The neighbours must not have taken part yet, but must have
    // soon after the start, while he stays logged in.
    Clock::SetUtcMs(firstDay + 3 * day - 10'000);
    Server = Make<DevServer>("settled");
    Server->FollowsRota = true;
    Server->ServeThisProgram();
    LogIn();
    const auto isBusy = [&] { return !std::as_const(ActivityRecord(Server->Player(), exchange))["busy"].IsNone(); };
    EXPECT_FALSE(isBusy());
    Spend(11);
    Frames(3);
    EXPECT_TRUE(isBusy());
}

TEST_F(ActivityRotaTest, ADailyPackComesBackAtMidnight) {
    Clock::SetUtcMs(firstDay + day / 3);
    Server = Make<DevServer>("new");
    Server->FollowsRota = true;
    const DevValue& pack = Server->Player()["exchange"].Get("id", "free_daily");
    // "time" is in hours. With 24 the end must be a multiple of 86,400,000 ms, a midnight. He
    // starts at 8 o'clock, so an end counted from then would leave a remainder of 8 hours.
    EXPECT_EQ(pack["end"].Long() % (pack["time"].Long() * 3'600'000), 0);
}

TEST_F(ActivityRotaTest, ABlackBoxIsOnSaleForThreeDaysOfAWeek) {
    int32_t days = 0;
    // Seven days in a row have each weekday once, so the sum doesn't depend on the weekday of
    // firstDay.
    for (int today = 0; today < 7; ++today) {
        Clock::SetUtcMs(firstDay + today * day + day / 2);
        Server = Make<DevServer>("settled");
        Server->FollowsRota = true;
        DevPlayer& player = Server->Player();
        player.Raise("login");
        const DevValue& pack = player["exchange"].Get("id", "black_box");
        days += pack["start"].Long() <= player.Now() && player.Now() < pack["end"].Long();
    }
    EXPECT_EQ(days, 3);
}

TEST_F(ActivityRotaTest, AVeteranHasAllThatRunSideBySideAndATestOnlyItsOwn) {
    // By the rota the second event would be over since day 15, but a veteran has it anyway. The
    // third is "alone", so he gets it only from day 26 on.
    StartOn(20, "veteran");
    EXPECT_EQ(Listed(), (Ids{"1", "2"}));
    StartOn(27, "veteran");
    EXPECT_EQ(Listed(), (Ids{"1", "2", "3"}));
    for (const char* kind : {"settled", "veteran"}) {
        // On day 13 the second event would run by the rota. Without the rota only the first is
        // left, for a veteran too, until the test asks for another and logs in again.
        StartOn(13, kind, false);
        EXPECT_EQ(Listed(), Ids{"1"}) << kind;
        Server->Activities = {3};
        EXPECT_EQ(Listed(), (Ids{"1", "3"})) << kind;
        EXPECT_TRUE(IsActivityRunning(Server->Player(), 3));
    }
}

}  // namespace
