/*
 * Plays the greetings event through the game's own windows against a test server. It sends a
 * snowball and a card from a city on the map, then opens the page, the history and the rankings.
 * Two shorter tests cover the price a player agreed to and the request at midnight.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/games/newyearinteract/NewYearInteractActivity.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "worldmap/core/MapTest.h"

namespace {

class NewYearInteractTest : public MapTest {
protected:
    static constexpr RapidVector2Int carla{575, 664};

    // The list of running events has to be set before login for the test to find this one.
    void BeforeLogin() override { Server->Activities = {57233}; }
    static NewYearInteract::NewYearInteractModel& Model() {
        return GetActivity<NewYearInteract::NewYearInteractActivity>()->Model;
    }
};

TEST_F(NewYearInteractTest, SnowballsAndCardsAreAnswered) {
    Enter();
    EXPECT_TRUE(AllSent("new.year.interaction.panel").empty()) << "only midnight asks by itself";
    TapTile(carla);
    Look("greetings-city");
    Tap("NewYearInteract/SnowBall");
    EXPECT_TRUE(Sees("3 free greetings left"));
    Press("OK");
    Run(0.5);
    EXPECT_EQ(Model().LeftFreeTimes, 2);

    TapTile(carla);
    Tap("NewYearInteract/Card");
    Type("For <b>you</b>", "mTitle");
    Look("greetings-card");
    Press("Send");
    Press("OK");
    Run(0.5);
    EXPECT_EQ(Sent("new.year.interaction.send.gift").GetUtfString("title"), "For <b>you</b>");
    // The card's text field is gone, so a sent card has closed itself.
    EXPECT_FALSE(SeesNode("mContent"));

    Skip(30);
    Relogin();
    OpenEvent();
    // Three free greetings less one snowball and one card leave 1, and the count must survive a
    // new login.
    EXPECT_EQ(Model().LeftFreeTimes, 1);
    Look("greetings-page");
    Tap("mBtnGet", "1/1");
    Run(1);
    EXPECT_EQ(Sent("new.year.interaction.task.reward").GetUtfString("id"), "1");
    CloseWindows();
    OpenEvent();
    Press("History");
    Run(0.5);
    Look("greetings-history");
    Tap("mLbl", "a card");
    Look("greetings-read");
    CloseWindows();
    OpenEvent();
    Press("Ranking");
    Run(0.5);
    Look("greetings-ranking");
    Press("Cards");
    Look("greetings-ranking-cards");
}

TEST_F(NewYearInteractTest, WhatIsAskedIsWhatIsPaid) {
    const int64_t gold = Player().Gold();
    Model().LeftFreeTimes = 0;
    NewYearInteract::SendNewYearInteractGiftParams gift{"200004", "Carla"};
    GetActivity<NewYearInteract::NewYearInteractActivity>()->SendGift(gift, nullptr);
    EXPECT_TRUE(Sees("for 20 gold?"));
    // The question named 20 gold, so 20 is paid and all 3 new free greetings stay.
    Model().LeftFreeTimes = 3;  // midnight passes while he thinks
    Press("OK");
    Run(0.5);
    EXPECT_EQ(Player().Gold(), gold - 20);
    EXPECT_EQ(Me().Gold.Value(), gold - 20);
    EXPECT_EQ(Model().LeftFreeTimes, 3);
}

TEST_F(NewYearInteractTest, EachMidnightAsksOnceForFreeGreetings) {
    // The line is dropped first, so that a second timer left by reconnecting would show as a
    // second request.
    Server->Drop("unknown");
    Run(5);  // the line is back
    Skip(TimeHelper::GetTomorrowTimeInSec() - TimeHelper::GetWorldTimestampInSec());
    Run(62);
    EXPECT_EQ(AllSent("new.year.interaction.panel").size(), 1u);
}

}  // namespace
