/*
 * Plays the boat race through the client against a test server, from the first call for help to
 * the mails after the event. The tests press what the page shows and jump ahead with Skip, then
 * give the game time with Run or WaitUntil before they look. They check the screen, the commands
 * sent, the client's provider or what the server keeps for the player, so a failure can lie on
 * either side.
 */
#include "activities/alliances/boatrace/ActivityBoatRaceActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "devserver/PlayTest.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/ChatTypes.h"

namespace {

class BoatRaceTest : public PlayTest {
protected:
    // The event and the alliance must be there before the login, so that each test starts with
    // both.
    void BeforeLogin() override {
        Server->Activities = {57128};
        JoinAlliance();
    }
};

TEST_F(BoatRaceTest, AlliesHelpWithHisBoatAndItBringsWhatTheAlliancesNeeds) {
    OpenEvent();
    EXPECT_TRUE(Sees("Phase 1/3"));
    Look("boat-own");
    Press("Call for help");
    Run(1);
    EXPECT_TRUE(Sees("My boat can't sail alone."));
    Skip(1770);
    // Asks the activity itself instead of pressing the button. The notice says 0 minutes because
    // less than a whole minute of the wait is left.
    GetActivity<BoatRace::ActivityBoatRaceActivity>()->CallForHelp();
    EXPECT_TRUE(Sees("Call again in 0 minutes."));
    Run(5);  // the notice leaves
    OpenEvent();
    WaitUntil([] { return Sees("Set out"); }, 60);
    Press("Set out");
    EXPECT_TRUE(Sees("Choose at least one hero."));
    Tap("mStackPanelHero/itempresenter");
    Run(1);
    Press("24");
    Look("boat-crew");
    Press("OK");
    Press("Dinghy");
    Look("boat-ready");
    Press("Set out");
    // With one hero of four, the first press only brings this warning. The second press sends the
    // boat off, which the next check proves by the command.
    EXPECT_TRUE(Sees("Only 1 of 4"));
    Press("Set out");
    EXPECT_EQ(Sent("go.user.boat.race").GetUtfString("spec_id"), "1");
    EXPECT_TRUE(Sees("At sea"));
    Look("boat-at-sea");

    // After a new login the client has only what the server tells it, so the voyage must be kept
    // there.
    Relogin();
    OpenEvent();
    EXPECT_TRUE(Sees("At sea"));
    Skip(1800);
    WaitUntil([] { return Sees("Claim"); });
    Press("Claim");
    Run(3);
    EXPECT_TRUE(Sees("Call for help"));
    Press("Cutter");
    CloseWindows();
    OpenEvent();
    EXPECT_EQ(GetActivity<BoatRace::ActivityBoatRaceActivity>()->Provider.SelectBoat, 2) << "for the next voyage";

    Press("Alliance boat");
    EXPECT_TRUE(Sees("Left: 3"));
    EXPECT_TRUE(Sees("7200"));
    Look("boat-alliance");
    // One gift of batteries raises 7200 to 7800, so it is worth 600, and it uses up one of the
    // three gifts left.
    Press("Give", "Batteries");
    EXPECT_TRUE(Sees("7800"));
    EXPECT_TRUE(Sees("Left: 2"));
    Tap("mBtnRank");
    Run(1);
    Look("boat-resources");
    PressBack();

    Press("Who needs help");
    Run(1);
    Look("boat-requests");
    Press("Help");
    Run(1);
    EXPECT_EQ(AllSent("help.user.boat.race").size(), 1u);
    Look("boat-helped");
}

// A call made before he has a name stays out of the chat. Once the flag is set and the windows are
// closed, the same call is in the alliance's chat without a second press.
TEST_F(BoatRaceTest, WhoHasNoNameYetIsHeardToo) {
    Me().IsModifyNickName = false;
    User().RegClientVersion = "2.17.0";
    OpenEvent();
    Press("Call for help");
    Run(1);
    EXPECT_FALSE(Sees("My boat can't sail alone.")) << "first he chooses a name";
    Me().IsModifyNickName = true;
    CloseWindows();
    Systems().Chat()->ShowChatView(Chat::EnumChatTab::Alliance);
    Run(1);
    EXPECT_TRUE(Sees("My boat can't sail alone."));
}

TEST_F(BoatRaceTest, AlliesWhoAreCalledGiveTheAlliancesBoatAllThatDrivesIt) {
    OpenEvent();
    Press("Alliance boat");
    Run(1);
    for (int ally = 0; ally < 3; ++ally) Player().Raise("boat.helped");
    // Waits for the number in the provider. The page may draw it later, hence the Run before the
    // screen is read.
    WaitUntil([] {
        return GetActivity<BoatRace::ActivityBoatRaceActivity>()->Provider.AllianceResModels.at(2).Count == 4;  // luck
    });
    Run(1);
    EXPECT_TRUE(Sees("7800") && Sees("13 kn"));
}

TEST_F(BoatRaceTest, TheAlliancesBoatSailsAsLongAsItsBatteryLasts) {
    Skip(80'000);
    OpenEvent();
    EXPECT_TRUE(Sees("Phase 2/3"));
    Press("Alliance boat");
    Run(1);
    const int32_t battery = GetActivity<BoatRace::ActivityBoatRaceActivity>()->Provider.BatteryLeft();
    Run(10);
    EXPECT_NEAR(GetActivity<BoatRace::ActivityBoatRaceActivity>()->Provider.BatteryLeft(), battery - 10, 1);
    Look("boat-sails");
    // Ten seconds have passed since battery was read, so this skip ends about ten seconds after
    // the battery is empty.
    Skip(battery);
    Run(6);
    EXPECT_TRUE(Sees("minutes at sea"));
    Look("boat-lies");
    const DevValue festive{{"165193_1", DevValue::List({"600", "-"})}};  // it has no text
    auto& provider = GetActivity<BoatRace::ActivityBoatRaceActivity>()->Provider;
    provider.ParseFrom(DevValue{{"m_list", DevValue::List({festive})}}.ToObject());
    // The record without a text must not break the log or push out the line that was there before.
    EXPECT_NE(provider.AllianceInfo.find("minutes at sea"), std::string::npos);
    Press("Ranking");
    Run(1);
    Look("boat-ranking");
    // Places that nobody holds are left out. The order of the rows is kept, so the later
    // comparison also notices two alliances that change places.
    const auto distances = [] {
        std::vector<int64_t> all;
        for (const auto& row : GetActivity<BoatRace::ActivityBoatRaceActivity>()->Provider.AlRanks.FinalRankRewards)
            if (row->Holder()) all.push_back(row->Holder()->Score);
        return all;
    };
    const std::vector<int64_t> atSea = distances();
    EXPECT_GT(atSea.size(), 1u);
    Skip(86'400);
    WaitUntil([] { return Sees("Phase 3/3"); });
    Run(1);
    EXPECT_EQ(distances(), atSea) << "these places are paid";
    EXPECT_EQ(GetActivity<BoatRace::ActivityBoatRaceActivity>()->Provider.BatteryLeft(), 0);
    const DevRewards finds = FromRecords(Player().Kept["mails"].Get("title", "boat_race_mail")["ra"]);
    EXPECT_EQ(finds.at(0).Count, 3);  // three finds of one
    // Three finds of 2 make 6, and the one that luck doubles adds 2 more, which gives 8.
    EXPECT_EQ(finds.at(1).Count, 3 * 2 + 2) << "luck doubles a find";
}

TEST_F(BoatRaceTest, ItsFindsAreKeptForWhoComesBackAfterTheEvent) {
    constexpr int64_t threeDays = 3 * 86'400'000;
    // Times are in milliseconds here. The event began three days ago and ends now, and the page is
    // never opened, so the mail can't depend on it.
    Player()["activity"]
        .Get("id", 57128)
        .Merge({{"startTime", Player().Now() - threeDays}, {"endTime", Player().Now()}});
    Player().Raise("boat.race.over");
    EXPECT_TRUE(Player().Kept["mails"].Find("title", "boat_race_mail"));
}

TEST_F(BoatRaceTest, WhatHisOwnBoatBroughtComesByMailIfHeHasNotClaimedIt) {
    // Boat 2 came in one second ago and nobody has claimed its cargo when the event ends.
    ActivityState(Player(), 57128).Merge({{"boat", "2"}, {"arrival", Player().Now() - 1000}});
    Player().Raise("activity.over", {{"id", 57128}});
    const DevRewards cargo = FromRecords(Player().Kept["mails"].Get("title", ActivityName(57128))["ra"]);
    ASSERT_EQ(cargo.size(), 1u) << "without batteries and luck";
    EXPECT_EQ(cargo[0].Count, 4);
}

}  // namespace
