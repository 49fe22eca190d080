// A week of the settled player. The rota brings its events and takes them away, while he plays and while he is away.

#include "activities/framework/ActivityTypes.h"
#include "app/test/NumbersTest.h"
#include "ui/core/UIManager.h"

namespace {

// Runs against a server that follows the rota. The helpers open event pages, sleep through a
// stretch of time, watch a midnight pass, and compare two sets of events.
class WeekTest : public NumbersTest {
protected:
    using Events = std::set<EnumActivityEventType>;

    void BeforeLogin() override { Server->FollowsRota = true; }

    // Opens the pages one after another and closes them together at the end. A page still waiting
    // for an answer after half a second fails the test under its event's name.
    static void LookAt(const Events& events) {
        for (const EnumActivityEventType event : events) {
            Systems().Activity()->ShowActivityView(event);
            Run(0.5);
            EXPECT_FALSE(UIManager::IsWaitingInterfaceVisible()) << EnumText(event);
        }
        CloseWindows();
    }
    void SleepUntil(double secondsFromNow) {
        Suspend(secondsFromNow);
        WaitUntil([] { return !IsHome(); });
        ComeHome();
        Run(20);  // the login's late questions
    }
    // He only watches: each thing is asked for once, and once more for the new day.
    void WatchMidnightPass() {
        Server->Received.clear();
        // Ends 60 seconds after midnight, so the requests of the new day are in the count too.
        Skip(UntilMidnight() + 60);
        std::map<std::string, int32_t> asked;
        for (const SFSFrame& frame : Server->Received)
            if (frame.Name != "client.heartbeat" && frame.Name != "client.debug")
                EXPECT_LE(++asked[frame.Name], 2) << frame.Name;
    }
    static Events Without(const Events& events, const Events& others) {
        Events rest;
        std::ranges::set_difference(events, others, std::inserter(rest, rest.end()));
        return rest;
    }
};

TEST_F(WeekTest, ADotSaysAtTheLoginWhatItsPageSays) {
    AllEvents::Run(*Server);
    Relogin();
    Run(10);
    // Taken after the login but before any page is opened, so a number that changes only once its
    // page is seen shows up below.
    const Numbers before = WhatHeHas();
    LookAt(AllEvents::Open());
    ExpectTheSameAtTheNextLogin();
    Run(10);
    for (const auto& [name, number] : WhatHeHas())
        if (const auto earlier = before.find(name); earlier != before.end()) EXPECT_EQ(number, earlier->second) << name;
}

// Every other midnight finds him at his city.
TEST_F(WeekTest, NothingIsLostOrAskedForTwice) {
    // Indexed by isThere: [0] counts the midnights he is away, [1] those he is at his city.
    size_t begun[2] = {}, ended[2] = {};
    Events known = AllEvents::Open();
    for (int day = 1; day <= 7; ++day) {
        SCOPED_TRACE(Format("day {0}", day));
        const bool isThere = day % 2 == 1;
        // Odd days wake him 180 seconds before midnight, which WatchMidnightPass then crosses.
        // Even days wake him an hour after it. Either way the events are read on the new day.
        SleepUntil(isThere ? UntilMidnight() - 180 : UntilMidnight() + 3600);
        if (isThere) WatchMidnightPass();
        const Events now = AllEvents::Open(), fresh = Without(now, known);
        begun[isThere] += fresh.size();
        ended[isThere] += Without(known, now).size();
        known = now;
        LookAt(fresh);
        ExpectTheSameAtTheNextLogin();
    }
    for (const bool isThere : {false, true}) {
        EXPECT_GT(begun[isThere], 5u) << isThere;
        EXPECT_GT(ended[isThere], 5u) << isThere;
    }
    EXPECT_TRUE(std::ranges::any_of(std::as_const(Player().Kept)["mails"], [](const DevValue& mail) {
        return mail["contents"].Text().starts_with("event_rank_mail");
    }));
}

}  // namespace
