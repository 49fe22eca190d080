/*
 * Plays the event's missions, choices and stores through its pages, and compares what he sees with
 * the record that the test server keeps. State() is that record, and tests both read it and write
 * to it; after a write, a relogin or a newly opened page lets the client meet the change. The last
 * two tests work the other way round: they shift the times in the client's own objects and count
 * the requests that follow.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/lightdark/ActivityLightDark.h"
#include "worldmap/seasonal/FestivalTest.h"

namespace {

class LightDarkTest : public FestivalTest {
protected:
    LightDarkTest() : FestivalTest(57139) { mJoins = false; }

    // Returns a reference into the kept record, so that assignments through it change what the
    // server knows. The key has to match the id given to the constructor.
    DevValue& State() { return Player().Kept["activities"]["57139"]; }
    // Looks up the mission in state 1, so call it while one is active. The place is computed anew
    // at each call and follows the record.
    RapidVector2Int Place() {
        return WorldMapSpec::LocationIdToLogicPosition(State()["items"].Get("state", 1)["point"].Long());
    }
    void Activate(const char* item) {
        OpenEvent();
        Tap("mSprMission", item);
        Press("Activate");
        Run(2);
    }
};

TEST_F(LightDarkTest, AMonsterHasSomethingToTell) {
    OpenEvent();
    Look("lightdark");
    CloseWindows();
    Activate("Lantern");
    EXPECT_TRUE(Sees("A Word with the Strays"));
    Look("lightdark-mission");
    Press("Go");
    Arrive(SceneType::BigMap);
    WaitUntil([] { return bool(Sees("would like a word with you.")); });
    Run(1);
    Look("lightdark-monster");
    Tap("mBtnGo");
    Run(2);
    Look("lightdark-march");
    WaitUntil([&] { return State()["items"].Find("state", 3); }, 600);

    OpenEvent();
    Look("lightdark-choice");
    Press("Tap here to take this reward");
    // Read after the choice but before the claim, so that the difference of 50 belongs to the
    // claim alone.
    const int64_t gold = Player().Gold();
    Press("Claim");
    Run(2);
    EXPECT_EQ(Player().Gold(), gold + 50);
    EXPECT_EQ(State()["light"].Int(), 30);

    Press("Stores");
    Run(1);
    Tap("mBtnTab2");
    Look("lightdark-store");
    Relogin();
    OpenEvent();
    EXPECT_FALSE(Sees("Lantern"));
}

TEST_F(LightDarkTest, WhatIsFinishedAtOnceMayBringTheNextThing) {
    Activate("Mask");
    Press("Finish at once");
    Run(1);
    Press("Or tap here to take this in its place");
    Press("Claim");
    Run(1);
    EXPECT_TRUE(Sees("Raven Seal"));
    // Here he took the other reward of the two, and the dark score hasn't moved; in the test
    // above, the choice for the light raised its score to 30.
    EXPECT_EQ(State()["dark"].Int(), 0);
}

TEST_F(LightDarkTest, TroopsStayForTheMissionsTime) {
    for (const auto& [item, name] : {std::pair{212149, "Sun Stone"}, {212150, "Raven Seal"}}) {
        // Fixes which mission is offered and forgets the previous round. An entry left over in
        // state 2 would end the second round's wait for state 2 at once.
        State().Merge({{"begin", DevValue::List({item})}})["items"] = DevValue::List();
        Relogin();
        Activate(name);
        SendTroopsTo(Place(), EnumMarchMethodType::MethodBattle);
        // Time is skipped only once "since" is set, as the mission's time has to have begun for
        // the skip to use it up.
        WaitUntil([&] { return State()["items"].Get("state", 1)["since"].Long() > 0; });
        Run(1);
        Look(Format("lightdark-{0}", item));
        Skip(600);
        WaitUntil([&] { return State()["items"].Find("state", 2); });
        Run(1);
        EXPECT_TRUE(Sees("Tap here to take your reward"));
        EXPECT_FALSE(GetActivity<LightDark::ActivityLightDark>()->BoolNotify().Value()) << "he sees it already";
        CloseWindows();
    }
}

// Others hunt here, too.
TEST_F(LightDarkTest, ABeatenMonstersMissionLeadsToAnother) {
    Activate("Lantern");
    // Kept as a copy, since Place() gives another point as soon as the mission has moved on.
    const RapidVector2Int before = Place();
    DevWorld(Player()).Remove(DevWorld::PointOf(before));
    CloseWindows();
    OpenEvent();
    EXPECT_NE(Place(), before);
    EXPECT_EQ(DevWorld(Player()).TileAt(DevWorld::PointOf(Place()))["t"], EnumTileType::FieldMonster);
}

TEST_F(LightDarkTest, WhatHeHasNotTakenComesByMailAtTheEnd) {
    Activate("Mask");
    Press("Finish at once");
    // Ends the event with the reward finished but unclaimed; after the relogin, a mail has to hold
    // both records.
    Player()["activity"].Get("id", 57139)["endTime"] = Player().Now();
    Relogin();
    const DevValue* mail = std::as_const(Player().Kept)["mails"].Find("contents", "event_left_mail");
    ASSERT_TRUE(mail);
    EXPECT_EQ(FromRecords((*mail)["ra"]).size(), 2u);
}

TEST_F(LightDarkTest, ANewDayFillsTheStoresThoughHeStaysLoggedIn) {
    State()["today"] = {{"until", Player().NextMidnight()}, {"d1", 5}};
    OpenEvent();
    Press("Stores");
    Run(1);
    EXPECT_TRUE(Sees("Limit: 5/5"));
    CloseWindows();
    // The count of five bought goods now belongs to a day that is over. He doesn't log in again,
    // so opening the page has to be enough to drop it.
    State()["today"]["until"] = Player().Now();
    OpenEvent();
    Press("Stores");
    Run(1);
    EXPECT_FALSE(Sees("Limit: 5/5"));
}

// The end of a mission's time is told a second early: he asks again, but not all the time.
TEST_F(LightDarkTest, AMissionThatIsOverIsAskedForOnceInAWhile) {
    Activate("Lantern");
    State()["items"].Get("state", 1)["until"] = Player().Now() + 1'000'000;
    auto& item = *GetActivity<LightDark::ActivityLightDark>()->ActiveItemInfo;
    // Leaves one second of the mission on the client: with a Period of 10, it began 599 seconds
    // ago. The server's "until" lies 1000 seconds ahead, so its answers don't end the mission, and
    // the client has a reason to ask again.
    item.ActiveTime = TimeHelper::GetWorldTimestampInSec() - item.Period * 60 + 1;
    GetActivity<LightDark::ActivityLightDark>()->MissionsChanged.OnNext();
    const size_t before = AllSent("light.dark.item.info").size();
    Run(5);
    EXPECT_LE(AllSent("light.dark.item.info").size(), before + 3);
}

// The server would refuse each question, and he would read that the event has ended, again and again.
TEST_F(LightDarkTest, AMissionThatOutlivesTheEventAsksForNothing) {
    Activate("Lantern");
    LightDark::ActivityLightDark& event = *GetActivity<LightDark::ActivityLightDark>();
    event.ActiveItemInfo->ActiveTime = TimeHelper::GetWorldTimestampInSec() - event.ActiveItemInfo->Period * 60 + 2;
    // Mission and event now end at the same moment, two seconds from now. The run of 15 goes well
    // past it, and the number of requests must stay exactly the same.
    event.Info.EndTime = event.ActiveItemInfo->EndTime();
    event.MissionsChanged.OnNext();
    const size_t before = AllSent("light.dark.item.info").size();
    Run(15);
    EXPECT_EQ(AllSent("light.dark.item.info").size(), before);
}

}  // namespace
