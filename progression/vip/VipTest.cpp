/*
 * Plays through the VIP windows against a test server and checks what the player sees, what is
 * sent and what he owns afterwards. Most cases write the player's record first and then log in
 * again, because the client takes its VIP state from the login. The cases cover points and VIP
 * time, gifts and boxes in both forms of the main window, the points of a new day, and at the end
 * the plain rules of VipSpec without a window.
 */
#include "city/buildings/BuildingDataProvider.h"
#include "city/queues/QueueModel.h"
#include "devserver/PlayTest.h"
#include "effects/BuffComputationSystem.h"
#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroSystem.h"
#include "progression/vip/VipBoxInfo.h"
#include "progression/vip/VipSpec.h"
#include "progression/vip/VipSystem.h"

namespace {

class VipTest : public PlayTest {
protected:
    static VipSystem& System() { return *Systems().Vip(); }
    static VipDataProvider& Vip() { return System().DataProvider; }
    static int32_t FreeSeconds() { return City().GetBuildFreeTime(); }
    static int32_t RoomForHeroes() { return Systems().Hero()->HeroDataHandler.BagData.HeroSpace(); }
    // The base of 1000 is fixed, so a difference between two calls comes from the buffs alone.
    static int64_t WoodOutput() {
        return Systems().BuffComputation()->GetAttributeValue(AttributeType::WoodOutPut, int64_t{1000});
    }
};

TEST_F(VipTest, PointsRaiseTheLevelAndTimeMakesItCount) {
    // Taken before VIP runs, these three are the measure for the checks while it runs and after it
    // has ended.
    const int32_t freeSeconds = FreeSeconds(), room = RoomForHeroes();
    const int64_t wood = WoodOutput();
    System().ShowVIPMainView();
    EXPECT_TRUE(Sees("What VIP 4 grants"));
    EXPECT_TRUE(Sees("VIP isn't active"));
    Run(1);
    Look("vip");
    Press("Get VIP points");
    EXPECT_TRUE(Sees("VIP points: 3,200"));
    Press("Use", "1,000 VIP Points");
    // 3,200 points and 1,000 from the item make 4,200, which is enough for level 5.
    EXPECT_EQ(Vip().VipLevel.Value(), 5);
    EXPECT_TRUE(Sees("Free construction time"));
    EXPECT_TRUE(Sees("works only while VIP is active"));
    Look("vip-level-up");
    Run(5);
    EXPECT_FALSE(Sees("Free construction time"));
    // The level has risen, but no VIP time runs yet, so the free time must be as before.
    EXPECT_EQ(FreeSeconds(), freeSeconds);
    PressBack();

    Press("Activate VIP");
    Press("Use", "1 Day of VIP");
    EXPECT_TRUE(Sees("Time left: "));
    Look("vip-active");
    PressBack();
    Look("vip-runs");
    // In seconds: VIP 5 gives nine minutes, 540, once its time runs.
    EXPECT_EQ(FreeSeconds(), 9 * 60);
    EXPECT_GT(WoodOutput(), wood);
    EXPECT_GT(RoomForHeroes(), room);  // as the offer of more room says
    // 86,400 seconds are exactly the one day that the item gave, so VIP ends here and its effects
    // must go with it.
    Skip(86'400);
    EXPECT_FALSE(Vip().IsVipActive());
    EXPECT_EQ(FreeSeconds(), freeSeconds);
    EXPECT_EQ(WoodOutput(), wood);
    Relogin();
    // The time is used up, but the level stays, also across a login.
    EXPECT_EQ(Vip().VipLevel.Value(), 5);
}

TEST_F(VipTest, EachLevelHasAGiftOrABox) {
    // The record counts in milliseconds: 3,600,000 is one hour from now. The time must run, or the
    // click on the gift ends in an alert instead of a request.
    Player()["vip"]["vipEndTime"] = Player().Now() + 3'600'000;
    Relogin();
    EXPECT_TRUE(Vip().VipBoxRedPoint.Value());
    System().ShowVIPMainView(4);
    constexpr int32_t hourSpeedUp = 200203;
    const int64_t speedUps = Owned(hourSpeedUp);
    // First the server refuses the claim. The player must see why, and the number of his items
    // must not change.
    Server->Answer("super.vip.reward", {.errorCode = "101278"});
    Tap("SuperBtnConfirm");
    WaitUntil([] { return Sees("claimed this already"); });
    Press("OK");
    EXPECT_EQ(Owned(hourSpeedUp), speedUps);
    Server->Answer("super.vip.reward", {.delay = 2, .times = 2});
    Tap("SuperBtnConfirm");
    EXPECT_EQ(Sent("super.vip.reward").GetInt("level"), 4);
    // The gift of level 4 holds four of these items, so the count shows that it was granted once.
    WaitUntil([=] { return Owned(hourSpeedUp) == speedUps + 4; });
    Look("vip-gift");
    PressBack();
    EXPECT_TRUE(Sees("Taken"));

    const int64_t gold = Gold();
    Press("VIP 4 Box");
    Look("vip-box");
    Press("450");
    WaitUntil([=] { return Gold() == gold - 450; });
    Run(1);
    PressBack();
    Press("VIP 4 Box");
    // A bought box opens without its button to buy.
    EXPECT_FALSE(SeesNode("m_vipBtn"));
    PressBack();
    Tap("NextPage");
    Press("VIP 5 Box");
    // Level 5 is above his own, so its box is locked and offers the way to more points instead of
    // a price.
    EXPECT_TRUE(Sees("Get VIP points"));
    CloseWindows();

    Relogin();
    // Index 3 is level 4. After the login both marks must come back from the server's data, and
    // the gold must have been taken only once.
    EXPECT_TRUE(Vip().VipBoxInfoList()[3]->IsBought.Value());
    EXPECT_TRUE(Vip().VipBoxInfoList()[3]->IsGetSuperReward.Value());
    EXPECT_EQ(Gold(), gold - 450);
}

TEST_F(VipTest, TheFirstFormHasAllLevelsInAGrid) {
    // 500 points short of level 22, which begins at 6,500,000: one item of 1,000 points crosses
    // the border.
    Player()["vip"]["score"] = int64_t{6'499'500};
    // With this switch at 0 the old table holds, and with it the main window that has a grid
    // instead of pages.
    Player()["item_switch"]["vip_new_switch"] = 0;
    Relogin();
    System().ShowVIPMainView();
    Run(1);
    Look("vip-grid");
    Tap("SprBG", "10");
    EXPECT_TRUE(Sees("VIP10"));
    Look("vip-grid-page");
    Tap("BtnClose");
    ScrollTo("24");
    Tap("SprBG", "24");
    EXPECT_TRUE(Sees("VIP 24 Gift"));
    // Level 24 needs 11,000,000 points: 6,499,500 and the missing 4,500,500.
    EXPECT_TRUE(Sees("4,500,500 more VIP points"));
    Look("vip-grid-super");
    Press("Get more");
    Press("Use", "1,000 VIP Points");
    EXPECT_EQ(Vip().VipLevel.Value(), 22);
    // The window for super levels names both ends of the rise, the last level and the new one.
    EXPECT_TRUE(Sees("VIP21~VIP22"));
    Look("vip-grid-level-up");
}

TEST_F(VipTest, TheGridsLevelsHaveGiftsAndBoxes) {
    constexpr int32_t hourSpeedUp = 200203, shortSpeedUp = 200202;
    // Exactly the points at which level 22 begins, and an hour of VIP, so its gift can be claimed
    // at once.
    Player()["vip"].Merge({{"score", int64_t{6'500'000}}, {"vipEndTime", Player().Now() + 3'600'000}});
    Player()["item_switch"]["vip_new_switch"] = 0;
    Relogin();
    System().ShowVIPMainView();
    const int64_t speedUps = Owned(hourSpeedUp);
    Run(1);
    // The last levels lie below the visible part of the grid, so it's dragged up before the tap on
    // 22.
    Drag(Part(0.5f, 0.3f), {0, 300});
    Run(1);
    Look("vip-grid-end");
    Tap("SprBG", "22");
    EXPECT_TRUE(Sees("VIP 22 Gift"));
    Look("vip-grid-gift");
    Server->Answer("super.vip.reward", {.delay = 2, .times = 2});
    Tap("SuperBtnConfirm");
    EXPECT_EQ(Sent("super.vip.reward").GetInt("level"), 22);
    WaitUntil([=] { return Owned(hourSpeedUp) == speedUps + 22; });
    PressBack();
    EXPECT_TRUE(Sees("Taken"));
    Look("vip-grid-gift-taken");
    Tap("BtnClose");

    const int64_t gold = Gold(), shorts = Owned(shortSpeedUp);
    Tap("Box", "3");
    EXPECT_TRUE(Sees("VIP 3 Box"));
    Press("300");
    // The box of level 3 brings five of the short items for 300 gold. The hour items are counted
    // again at the end, to show that the box left them alone.
    WaitUntil([=] { return Owned(shortSpeedUp) == shorts + 5; });
    Run(1);
    CloseWindows();
    EXPECT_EQ(Gold(), gold - 300);
    System().ShowVIPMainView();
    Run(1);
    Look("vip-grid-box-bought");
    Tap("Box", "3");
    EXPECT_FALSE(SeesNode("m_vipBtn"));
    EXPECT_EQ(Owned(hourSpeedUp), speedUps + 22);
}

TEST_F(VipTest, ANewDayBringsPoints) {
    Player()["vip"]["score"] = int64_t{3990};
    // The day must pass before the login, since it's the first login of a new day that brings
    // points: 20 here, from 3990 to 4010. That is enough for the next level, so its window opens
    // without a click.
    Skip(86'400);
    Relogin();
    EXPECT_EQ(Vip().VipPoints.Value(), 4010);
    WaitUntil([] { return Sees("Free construction time"); });
    Run(5);
    EXPECT_FALSE(Sees("Free construction time"));  // it came once
    Server->Drop("unknown");
    Run(5);
    EXPECT_FALSE(Sees("Free construction time")) << "a short loss of the line brings no new level";
}

TEST_F(VipTest, ALevelThatALoginBringsOpensTheSecondBuilder) {
    // Three days in milliseconds. One of them is skipped below, so VIP still runs when the login
    // lifts 1490 points over the border of the next level.
    const int64_t end = Player().Now() + 3 * 86'400'000LL;
    Player()["vip"].Merge({{"score", int64_t{1490}}, {"vipEndTime", end}});
    Skip(86'400);
    Relogin();
    // The second builder stays as long as VIP does: the end of its queue is the end of the VIP
    // time.
    EXPECT_EQ(Player().Queue(EnumQueueType::BUILDING, 2)["endTime"].Long(), end);
}

TEST_F(VipTest, Rules) {
    EXPECT_EQ(VipSpec::GetFirstUpper("tech_speedup"), "Tech_Speedup");
    // Each part between underscores gets a capital first letter and small ones after it, so the
    // inner S falls. A part that is all capitals, as HERO below, stays as it is.
    EXPECT_EQ(VipSpec::GetFirstUpper("lightningStrike1"), "Lightningstrike1");
    EXPECT_EQ(VipSpec::GetFirstUpper("HERO_bag"), "HERO_Bag");
    // The key decides how a number reads. A store discount of 85 is the share that is still paid,
    // so it shows as 85 - 100 = -15%.
    const std::tuple<const char*, int32_t, const char*> texts[] = {
        {"troop", 5, "+5"},     {"speedup", 30, "30min"},       {"gift", 1, "Yes"},
        {"quickrank", 0, "No"}, {"store_discount", 85, "-15%"}, {"wood", 10, "+10%"},
    };
    for (const auto& [key, value, text] : texts) EXPECT_EQ(VipSpec::GetVipItemValueStr(key, value), text);
    EXPECT_EQ(VipSpec::GetVipLevel(99), 1);
    // The border belongs to the higher level: 99 points are level 1, 100 are level 2.
    EXPECT_EQ(VipSpec::GetVipLevel(100), 2);
    // Far more points than the table asks for, and more than 32 bits hold: the result stays at the
    // last level, 24.
    EXPECT_EQ(VipSpec::GetVipLevel(int64_t{1} << 40), 24);
    // The last level is its own next one.
    EXPECT_EQ(VipSpec::GetVipNextLevel(24), 24);
    // Index -1 is asked for when the page of level 1 looks for the level below it; the empty
    // answer makes all its privileges new.
    EXPECT_TRUE(VipSpec::GetVipActiveInfoDict(-1).IsEmpty());
    EXPECT_TRUE(VipSpec::GetVipActiveInfoDict(3).Has("building_queue"));
}

}  // namespace
