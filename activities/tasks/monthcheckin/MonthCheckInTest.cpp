/*
 * Plays both sign-ins against the development server, through the same taps and presses that a
 * player makes. The tests change the server's record, drop answers or keys from them, and move an
 * event's end, then wait for the count, the nodes or the red dot to follow. Steps build on each
 * other within a test, so their order matters.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/tasks/monthcheckin/MonthCheckInActivity.h"
#include "devserver/PlayTest.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"

namespace {

using enum EnumActivityEventType;

class MonthCheckInTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {1003, 57062}; }
    static int32_t Signed() { return GetActivity<MonthCheckIn::MonthCheckInActivity>()->Model->CurrentDay; }
    // Waits for a day's cell, since the board may first have to come from the server and a tap
    // before that would find no button.
    static void OpenPage() {
        OpenEvent(kEventTypeMonthSignIn);
        WaitUntil([] { return SeesNode("monthcheckincell"); });
        Run(1);
    }
};

TEST_F(MonthCheckInTest, HeSignsOnceADayAndOpensABoxUntilTheMonthEnds) {
    WaitUntil([] { return HasDot(kEventTypeMonthSignIn); });
    // With two days on record, the next sign-in makes three and so reaches the box of day 3. The
    // client learns of the change by the new login.
    Player().Kept["signIn"]["days"] = 2;
    Relogin();
    WaitUntil([] { return Signed() == 2; });
    OpenPage();
    Look("sign-in");
    Tap("mSign");
    WaitUntil([] { return Signed() == 3; });
    Run(2);
    EXPECT_FALSE(SeesNode("mSign"));
    const int64_t gold = Player().Gold();
    Tap("mBox", "Day 3");
    WaitUntil([&] { return Player().Gold() == gold + 50; });
    Run(2);
    Look("sign-in-box");
    EXPECT_FALSE(HasDot(kEventTypeMonthSignIn));

    BeginNextDay();
    EXPECT_TRUE(SeesNode("mSign"));
    EXPECT_EQ(Signed(), 3);
    // Without "day" in the reply the client can't know the new count, so it has to ask for the
    // whole board to get from 3 to 4.
    Server->Answer("signIn.reward", {.without = {"day"}});
    Tap("mSign");
    WaitUntil([] { return Signed() == 4; });

    Player().Kept["signIn"].Merge({{"until", 0}, {"days", 7}});  // another month
    // 1 is long past but not 0: BeginMonthIfOver takes 0 for the first call and would then leave
    // the old board in place.
    GetActivityInfoByType(kEventTypeMonthSignIn)->EndTime = 1;
    WaitUntil([] { return Signed() == 0 && SeesNode("mSign"); });
    DevValue* mail = Player().Kept["mails"].Find("contents", "event_left_mail");
    ASSERT_TRUE(mail) << "the box of the seventh day, which he hasn't opened";
    EXPECT_EQ((*mail)["ra"].At(0)["value"], 100);

    CloseWindows();
    OpenPage();
    WaitUntil([] { return !HasDot(kEventTypeMonthSignIn); });
    CloseWindows();
    // The month now ends together with the day. The page is closed, so no new board is asked for,
    // and the dot must light up while the board is empty.
    GetActivityInfoByType(kEventTypeMonthSignIn)->EndTime = Player().NextMidnight() / 1000;
    Skip((Player().NextMidnight() - Player().Now()) / 1000.0 + 2);
    WaitUntil([] { return HasDot(kEventTypeMonthSignIn); });  // also before he has seen the new month's board
}

TEST_F(MonthCheckInTest, ASignInWithoutAnAnswerCountsWhenThePageOpensAgain) {
    OpenPage();
    // The sign-in is sent but never answered. The activity marked its board as outdated before
    // sending, which makes the page ask again on opening.
    Server->Answer("signIn.reward", {.times = 0});
    Tap("mSign");
    Run(20);
    CloseWindows();
    OpenPage();
    EXPECT_FALSE(SeesNode("mSign"));
}

TEST_F(MonthCheckInTest, APurchaseOpensTheOtherBoard) {
    OpenPage();
    Press("Deluxe");
    Run(1);
    Look("sign-in-deluxe");
    Press("Buy", "Day 1");
    Run(1);
    EXPECT_TRUE(SeesNode("iapshopview"));
    Press("Free", "Daily Gift");
    Run(3);
    Look("sign-in-free");
    CloseWindows();
    OpenPage();
    Press("Deluxe");
    EXPECT_TRUE(Sees("Locked")) << "what is free opens nothing";
    IAPShopHandler::PaymentRequest(Systems().IAP()->DataProvider.GetGoldExchangeItem("gold_pack_2"));
    Press("Use vouchers");
    Run(2);
    CloseWindows();
    OpenPage();
    Press("Deluxe");
    WaitUntil([] { return Sees("Claim"); });
    const int64_t gold = Player().Gold();
    Press("Claim", "Day 1");
    WaitUntil([&] { return Player().Gold() == gold + 100; });
    Run(2);
    EXPECT_TRUE(Sees("Claimed") && Sees("Tomorrow") && Sees("Locked"));
    // The space after "Claim" keeps "Claimed" from matching.
    const auto offersNone = [] { return TextOf("mInfoList").find("Claim ") == std::string::npos; };
    EXPECT_TRUE(offersNone()) << "only the first day was his";
    BeginNextDay();
    EXPECT_FALSE(offersNone());
    // The claim must disappear from the list even if the reply lacks this key.
    Server->Answer("pay.sign.in.reward", {.without = {"refresh"}});
    Press("Claim", "Day 2");
    WaitUntil(offersNone);
}

TEST_F(MonthCheckInTest, TheOtherBoardsRedDotGoesOutWhenItEnds) {
    OpenPage();
    WaitUntil([] { return !HasDot(kEventTypeMonthSignIn); });
    EXPECT_FALSE(SeesNode("RedPoint"));
    Player().Push("push.pay.sign.in", {{"bulb", true}});
    WaitUntil([] { return HasDot(kEventTypeMonthSignIn); });
    EXPECT_TRUE(SeesNode("RedPoint")) << "on the other board's tab";
    CloseWindows();
    // No push has put the red tip out, so the dot can go only because the event is over.
    GetActivityInfoByType(kEventDeluxeCheckIn)->EndTime = 1;
    WaitUntil([] { return !HasDot(kEventTypeMonthSignIn); });
}

}  // namespace
