/*
 * Plays the alliance's features against a development server in the same process. A test joins the
 * player to an alliance, then presses through the screens or calls the controllers, lets game time
 * pass, and compares the client's models with what the server keeps. The server is steered from
 * here as well: its values are written directly, and prepared answers make a reply come late or
 * refuse a request once. Several tests log in again near the end, as what is still there then
 * comes from the server and not from the client's memory. The last test needs no game and checks
 * plain arithmetic.
 */
#include "alliance/cooperation/AllianceResourceTrade.h"
#include "alliance/cooperation/tasks/AllianceTaskInfoViewII.h"
#include "alliance/core/AllianceCommon.h"
#include "alliance/views/AllianceFunCell.h"
#include "app/test/ImpatientFinger.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/items/ShopSaleConfig.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/queues/QueueSystem.h"
#include "devserver/PlayTest.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "social/chat/ChatStickyController.h"
#include "social/chat/ChatSystem.h"
#include "ui/core/UIManager.h"
#include "ui/tools/Sight.h"

namespace {

using Alliances::Mine, Alliances::System;

class CooperationTest : public PlayTest {
protected:
    // A reference into the server's own data: what a test writes here changes the alliance at
    // once, but the client learns of it only by a push, a request or a new login. "a1" has to
    // exist, as the result is dereferenced unchecked.
    DevValue& Oaks() { return *DevAlliances::Find(*Server, "a1"); }

    // Joins on the server's side, past the client's own way in, and then logs in again so that the
    // client reads its membership afresh. Windows that are open after the login would cover what
    // the test wants to press.
    void Join(int32_t rank = 1) {
        // An alliance has one leader. Before the player takes that rank, the member who holds it
        // is moved to 4, or two would have it.
        if (rank == AllianceLeaderRank) Oaks()["members"].Get("rank", rank)["rank"] = 4;
        DevAlliances::Join(Player(), Oaks(), rank);
        Run(1);
        Relogin();
        CloseWindows();
    }
};

TEST_F(CooperationTest, MembersShortenEachOthersQueues) {
    Join();
    // The help requests of others come in as time passes, so the test waits for three of them
    // before it adds its own.
    WaitUntil([] { return Mine().Helpcount.Value() == 3; }, 60);
    const BuildingModel& farm = *Systems().Building()->LogicCtrl().GetBuildingLogicByPos(50)->BModel();
    Systems().Building()->BuildController().TryUpgrade(farm.UUID, BuildCommandType::NORMAL, 0);
    Run(1);
    System().AllianceMgr.CallHelp(Queues().TryGetQueueByBuildingUuid(farm.UUID));
    Run(10);  // the first has helped, and the toasts go
    Tap("uiallianceitem");
    Press("Alliance Help");
    Run(1);
    Look("alliance-helps");
    EXPECT_TRUE(Sees("Help 1/6"));
    EXPECT_TRUE(Sees(Format("Upgrade Farm to level {0}", farm.Level + 1)));
    // Three requests of others and the one that CallHelp has just made for the farm.
    EXPECT_EQ(System().HelpCtrl.HelpsModelList.Count(), 4);
    // With the answer held back for two seconds, the second tap falls into the time when the first
    // help is still under way. Both have to count.
    Server->Answer("al.renderhelp", {.delay = 2});
    for (const char* member : {"Carla", "Mira"})  // the second before the answer to the first
        TapAt(*Sight().AimAtNode("m_helpBtn", member).point);
    Look("alliance-helping");
    Run(3);
    // 3 - 2 = 1: neither tap was lost, and none was counted twice.
    EXPECT_EQ(Mine().Helpcount.Value(), 1);
    Press("Help everybody");
    EXPECT_EQ(Mine().Helpcount.Value(), 0);
    EXPECT_EQ(System().HelpCtrl.HelpsModelList.Count(), 1) << "his own";
    // Three helps have brought 30 honor, two by single taps and one by the button for all.
    EXPECT_EQ(Mine().AllianceHonorPoint, 30);
    PressBack();
    EXPECT_EQ(TextOf("mLblAllianceHonorNum"), "30");

    Relogin();
    EXPECT_EQ(Mine().Helpcount.Value(), 0);
    EXPECT_EQ(Mine().AllianceHonorPoint, 30);
    // Leaving has to empty what the controllers hold of the alliance. Data left behind would show
    // up again in the next one.
    System().AllianceMgr.DoLeaveAlliance();
    Run(1);
    EXPECT_TRUE(System().HelpCtrl.HelpsModelList.IsEmpty());
    EXPECT_TRUE(System().AllianceTaskController.AllTasks.IsEmpty());
    EXPECT_TRUE(System().ScienceDataProvider.AllianceSciences.empty());
    EXPECT_EQ(System().AllianceGiftController.PresentCount.Value(), 0);
}

TEST_F(CooperationTest, HisNewPowerCountsInTheAlliancesAtOnce) {
    Join();
    const int64_t before = Mine().Fightpower;
    // Give changes the player on the server. The alliance's total has to grow by the same 500
    // without a new login.
    Player().Give({{EnumRewardType::R_POWER, 500}});
    System().HelpCtrl.RequestHelpsListData();  // any request
    WaitUntil([&] { return Mine().Fightpower == before + 500; });
}

TEST_F(CooperationTest, GiftsRaiseTheAlliancesLevel) {
    Join();
    WaitUntil([] { return System().AllianceGiftController.PresentCount.Value() == 3; }, 60);
    Run(8);
    const int32_t speedUps = Owned(200201);
    Tap("uiallianceitem");
    // The list itself is refused first: the alert is closed, the page left, and the number of
    // gifts must still be 3 before the second try.
    Server->Answer("al.member.item.ls", {.errorCode = "alliance_error_gift"});
    Press("Alliance Gifts");
    Press("OK");
    PressBack();
    EXPECT_EQ(System().AllianceGiftController.PresentCount.Value(), 3);
    Press("Alliance Gifts");
    Look("alliance-gifts");
    Server->Answer("al.member.item.pick", {.errorCode = "alliance_error_gift"});
    Tap("mBtnOpen", "5-Minute Speed-up");
    Press("OK");
    // The same button again, after a refusal. The gift must have stayed closed and its button
    // usable, and the check below allows for one speed-up, not two.
    Tap("mBtnOpen", "5-Minute Speed-up");
    EXPECT_EQ(Owned(200201), speedUps + 1);
    EXPECT_TRUE(Sees("30/100"));
    Run(1);
    Tap("mBtnOpen");
    // Long enough for the floating "+30" to go. One that stayed would still be seen below.
    Run(8);
    EXPECT_FALSE(Sees("+30"));
    Look("alliance-gift-opened");
    Player().Push("al.item.send", {{"item", "200201;1"}});  // the open page doesn't list it yet
    Run(8);
    Tap("mBtnRemove");
    // 3 gifts, less the two opened, plus the one pushed, make 2. Removing the row of an opened
    // gift takes nothing from the number.
    EXPECT_EQ(System().AllianceGiftController.PresentCount.Value(), 2);
    Press("Open all and clear");
    Look("alliance-gifts-all");
    Press("OK");
    EXPECT_TRUE(Sees("No gifts now."));
    EXPECT_FALSE(Sees("Open all and clear"));
    Relogin();
    EXPECT_EQ(System().AllianceGiftController.PresentCount.Value(), 0);
}

TEST_F(CooperationTest, LeavingAndComingBackBringsNoMoreGifts) {
    // Asks the server's record and not the client's count, so that the result doesn't depend on a
    // push having arrived.
    const auto hasThree = [this] { return Player().Kept["allianceGifts"].Size() == 3; };
    Join();
    WaitUntil(hasThree, 60);
    System().AllianceMgr.DoLeaveAlliance();
    Run(1);
    Join();
    WaitUntil(hasThree, 60);
    // 870 seconds are 14 minutes and 30 seconds, so half a minute is left until the next gift. If
    // the first stay's schedule still ran, there would be a fourth by now.
    Skip(870);  // the next one is due in 15 minutes; that of his first stay was due earlier
    Run(1);
    EXPECT_TRUE(hasThree());
}

TEST_F(CooperationTest, MembersWhoDoMuchMakeTheirAllianceLively) {
    JoinAlliance("a3");
    Player()["a_threshold"] = {{"p", 5000}, {"n", 1}};  // points in a week, and how many members need them
    const auto earn = [this](int64_t honor) { Player().Give({{EnumRewardType::R_HONOR, honor}}); };
    // 4980 + 10 = 4990 is just short of the 5000. The next two bring 4990 + 10 + 10 = 5010, so the
    // flag must also hold when the limit is passed between two looks at it.
    earn(4980);
    earn(10);
    Run(1);
    EXPECT_FALSE(Mine().LivnessFlag);
    earn(10);
    earn(10);
    Run(1);
    EXPECT_TRUE(Mine().LivnessFlag);
}

TEST_F(CooperationTest, ATaskBringsHonorForTheShop) {
    // Raised before Join, on purpose: the deed belongs to the player and must count for the tasks
    // that he meets in the alliance later.
    Player().Raise("deed", {{"kind", "monster"}, {"count", 1}});
    Join();
    WaitUntil([] { return Mine().Helpcount.Value() == 3; }, 60);
    System().HelpCtrl.HellAll();
    WaitUntil([] { return Sees("Help members 3 times (3/3)"); });
    Run(8);
    const int64_t supplies = Mine().Suppily;
    System().ShowAllianceTaskView();
    Run(1);
    Look("alliance-tasks");
    EXPECT_TRUE(Sees("20%")) << "of five monsters, the one that he beat before he joined";
    Tap("dailyquestviewiirewarditem");
    Look("alliance-task-box");
    Press("OK");
    Press("Help members 3 times");
    auto& tasks = System().AllianceTaskController;
    const int32_t claimable = tasks.GetCanGetRewardTimes();
    // The reply puts new models into the list while the open alert still holds the old one. The
    // claim has to mark the new one, or the reward would seem to be there still.
    tasks.SendGetAllianceTaskDataCommand();  // renews the list behind it
    Run(1);
    Look("alliance-task");
    // The reply comes after the alert has been closed, so handling it must not need the page.
    Server->Answer("get.al.user.task.reward.new", {.delay = 2});
    Press("Claim");
    PressBack();  // he doesn't wait for it
    Run(3);
    // 30 for the three helps and 60 for the task.
    EXPECT_EQ(Mine().AllianceHonorPoint, 90) << "of the task and of his helps";
    EXPECT_EQ(Mine().Suppily, supplies + 700) << "of the task and of the first box";
    EXPECT_TRUE(Sees("20/100P"));
    EXPECT_EQ(tasks.GetCanGetRewardTimes(), claimable - 1);
    PressBack();

    const int32_t speedUps = Owned(200201);
    Run(8);
    Tap("uiallianceitem");
    Press("Alliance Shop");
    Look("alliance-shop");
    Tap("mImageBtnBuy", "5-Minute Speed-up");
    Run(1);
    Look("alliance-shop-buy");
    // The purchase is refused once. The second tap on the same button has to go through, and honor
    // is paid for that one alone.
    Server->Answer("al.shop.buy.usr", {.errorCode = "E100002"});
    Tap("BuyCustomButton");
    Press("OK");
    Tap("BuyCustomButton");  // works again at once
    EXPECT_EQ(Owned(200201), speedUps + 1);
    // 90 - 60 = 30: one purchase was paid for.
    EXPECT_EQ(Mine().AllianceHonorPoint, 30);
    Relogin();
    EXPECT_EQ(Mine().AllianceHonorPoint, 30);
    EXPECT_EQ(Owned(200201), speedUps + 1);
}

TEST_F(CooperationTest, ALockedTaskCountsOnceTheAllianceHasItsLevel) {
    Join();
    Oaks()["present_level"] = 2;
    // The gifts are opened while the task is still locked. The progress has to be kept, as nothing
    // more is done for the task before the level rises.
    Player().Raise("deed", {{"kind", "giftOpened"}, {"count", 2}});
    // Asks for the list anew each time, because a task's lock is worked out when the reply is read
    // and doesn't follow the level by itself.
    const auto claimable = [] {
        System().AllianceTaskController.SendGetAllianceTaskDataCommand();
        Run(1);
        return System().AllianceTaskController.GetCanGetRewardTimes();
    };
    EXPECT_EQ(claimable(), 0);
    Oaks()["present_level"] = 3;
    EXPECT_EQ(claimable(), 1);
}

TEST_F(CooperationTest, OnlyGatheringOnAllianceGroundCounts) {
    Join();
    // Counts one gathering at the place on the server, and gives the client a second to show the
    // toast.
    const auto gathers = [this](RapidVector2Int place) {
        DevTerritory::CountGathering(Player(), DevWorld::PointOf(place));
        Run(1);
    };
    gathers({566, 667});
    EXPECT_FALSE(Sees("on alliance ground"));
    gathers({630, 645});  // there an older fortress claims it, too
    EXPECT_FALSE(Sees("on alliance ground"));
    gathers({625, 645});
    // The count stands at 1 and not at 3, so the two gatherings before were left out of the
    // progress and not merely of the toasts.
    EXPECT_TRUE(Sees("Gather 3 times on alliance ground (1/3)"));
}

TEST_F(CooperationTest, ATaskForAllIsClaimedOnceByEach) {
    Join();
    Player().Raise("deed", {{"kind", "allianceBoss"}, {"count", 1}});
    System().ShowAllianceTaskView();
    WaitUntil([] { return System().AllianceTaskController.GetCanGetRewardTimes() > 0; });
    Press("Attack the alliance boss");
    Press("Claim");
    EXPECT_EQ(Mine().AllianceHonorPoint, 150);
    Relogin();
    // This reply builds new models. That the task is rewarded then comes from the server, not from
    // the mark that the claim set in the client.
    System().AllianceTaskController.SendGetAllianceTaskDataCommand();
    Run(1);
    EXPECT_TRUE(System().AllianceTaskController.TryGetAllianceBossTask()->IsRewarded());
    EXPECT_EQ(System().AllianceTaskController.GetCanGetRewardTimes(), 0);
}

TEST_F(CooperationTest, ResourcesReachAMember) {
    Join();
    Tap("uiallianceitem");
    Tap("memberBtn");
    Press("Officer");
    Press("Ada");
    Press("Trade");
    Run(1);
    // The line break ends the input, as the Enter key would.
    Type("1000\n", "wood/Slider");
    Look("alliance-trade");
    EXPECT_TRUE(Sees("720")) << "after tax";
    // The receiver is looked at on the server, since the client knows only its own player's
    // resources. Her wood is read before the trade, so that the check needs just the difference.
    DevPlayer& ada = Server->Player("200002");
    const int64_t wood = ada["resource"]["wood"].Long();
    Tap("m_btnTrade");
    Arrive(SceneType::BigMap);
    Run(3);
    Look("alliance-trade-march");
    // The wood travels with the march and is credited when it arrives. Of the 1000 sent, the tax
    // keeps 280.
    Skip(30000);
    Run(1);
    EXPECT_EQ(ada["resource"]["wood"].Long(), wood + 720);
}

TEST_F(CooperationTest, ResearchSpeedsUpGatheringOnTheTerritory) {
    Join(AllianceLeaderRank);
    System().ShowAllianceScienceView();
    Run(1);
    Look("alliance-research");
    Press("Super Weapons");
    Look("alliance-weapons");
    Tap("science_icon");
    Look("alliance-weapon");
    PressBack();
    Press("Research");
    // Reads the effect as the rest of the game would ask for it, not from the research page, which
    // shows a level's value even where it doesn't apply.
    const auto gathering = [] {
        return System().ScienceDataProvider.GetEffectValue(GameEffect::COLLECT_SPEED, nullptr).DoubleValue;
    };
    Tap("science_icon", "Skilled Gathering");
    Look("alliance-science");
    EXPECT_TRUE(Sees("gather 0% faster")) << "nobody has researched it";
    Tap("Top/help");
    Look("alliance-science-levels");
    PressBack();
    Run(1);
    // Two quick presses at the same point: the second can come before the answer to the first, and
    // must not buy a level.
    ImpatientFinger::Press(*Sight().AimAtNode("mBtnResearch").point, 2, 14);
    Run(1);
    EXPECT_TRUE(Sees("1/5")) << "the second press pays for no further level";
    EXPECT_TRUE(Sees("gather 5% faster"));
    EXPECT_EQ(Mine().Suppily, 41000);
    Oaks()["levels"]["810100"] = 2;
    // The level above was written past the client. This push brings it to the page that is already
    // open.
    DevAlliances::PushUpdate(*Server, Oaks());
    Run(1);
    EXPECT_TRUE(Sees("2/5")) << "another officer has researched it";
    EXPECT_EQ(gathering(), 0) << "without territory";
    Player().Push("push.territory.effect", {{"territory_positive_effect", 1}});
    Run(1);
    // Level 2 at 5% a level gives 10. The level alone gave 0 just before, as the effect needs
    // territory too.
    EXPECT_EQ(gathering(), 10);
    CloseWindows();
    Relogin();
    const Ref<AllianceScienceModel> science = System().ScienceDataProvider.GetAllianceScienceModelByID(810100);
    EXPECT_EQ(science->Level, 2);
    science->NextPara2.clear();  // as a server may do at the highest level
    EXPECT_TRUE(System().ScienceDataProvider.GetAllianceScienceUpViewData(810100));
}

TEST_F(CooperationTest, ResearchMakesRoomForMembersAndStrengthensTheirTroops) {
    Join();
    const auto effects = [this] {
        return std::pair(EffectOn(Player(), GameEffect::ATK_PERCENT),
                         EffectOn(Player(), GameEffect::ALLIANCE_SCIENCE_STRUGGLINGLY));
    };
    // Set before the first measurement, so that the differences below come from the research
    // levels and not from the territory.
    Player()["territory_positive_effect"] = 1;
    const auto [attack, defence] = effects();
    Oaks()["levels"].Merge({{"810400", 2}, {"810500", 1}, {"810600", 3}});
    DevAlliances::PushUpdate(*Server, Oaks());
    Run(1);
    EXPECT_EQ(Mine().MaxMember, 56);
    // Compared with the values from before, so whatever else strengthens the player doesn't
    // disturb the result.
    EXPECT_EQ(effects(), std::pair(attack + 4, defence + 5));
}

TEST_F(CooperationTest, SciencePartsThatDontFitAreLost) {
    Join();
    Player().Give({{EnumRewardType::R_AllianceScienceParts, 20000}});
    DevAlliances::PushUpdate(*Server, Oaks());
    Run(1);
    // The parts have to end exactly at the maximum: neither above it, nor refused as a whole
    // because they don't all fit.
    EXPECT_EQ(Mine().ScienceParts, Mine().SciencePartsMax);
}

TEST_F(CooperationTest, AChestIsCarriedHomeHelpedAndOpened) {
    Join();
    System().TreasureChestCtrl.RequestTreasureBoxTipsData();
    Run(45);  // others ask, too
    System().ShowAllianceTreasureList(E_TreasureBoxType::enBoxList);
    Run(1);
    Look("alliance-chests");
    // The number of golden chests on offer. It tells below whether paying has really brought
    // another selection.
    const auto golden = [] {
        return std::ranges::count_if(System().TreasureChestCtrl.Chestlist.Items(),
                                     [](const auto& chest) { return chest->ConfigLine->Quality == 3; });
    };
    const auto found = golden();
    const int64_t gold = Player().Gold(), renewal = System().TreasureChestCtrl.AutoRefreshLeftTime.Value();
    Press("Try again");
    EXPECT_EQ(Player().Gold(), gold - 20);
    EXPECT_NE(golden(), found);
    EXPECT_LE(System().TreasureChestCtrl.AutoRefreshLeftTime.Value(), renewal) << "new ones come no later";
    Press("Carry", "Golden Chest");
    Press("Mine");
    Look("alliance-chests-own");
    // A reference to the chat's live list, so the later checks see calls come and go without
    // fetching it again.
    const auto& calls = Systems().Chat()->Sticky.AllianceSticky;
    const auto callsForHis = [&calls] {
        return std::ranges::any_of(calls.Items(), [](const auto& call) { return call->Uid() == Me().Uid; });
    };
    Press("Get help");
    EXPECT_TRUE(callsForHis());
    Run(25);  // somebody helps him
    // Longer than the helper needs, so the chest can be claimed from here on. His call must have
    // gone from the chat by then.
    Skip(6000);
    Press("Found");
    Press("Mine");
    Run(3);
    EXPECT_FALSE(callsForHis());
    EXPECT_EQ(System().TreasureChestCtrl.MyChestCanRewardCount.Value(), 1);
    Press("Others");
    Run(6);
    Look("alliance-chests-help");
    // Taken just before the tap: a call of somebody else that came in between would upset the
    // comparison.
    const size_t open = calls.Count();
    Tap("Row/Btn");
    EXPECT_TRUE(System().TreasureChestCtrl.IsHelping());
    EXPECT_EQ(calls.Count(), open - 1) << "the chat calls for help no longer";
    Run(1);
    Look("alliance-chests-helping");
    Skip(6000);
    Run(1);
    EXPECT_FALSE(System().TreasureChestCtrl.IsHelping());
    // Once the first help is over, another can begin without the page being opened again.
    Press("Help");
    EXPECT_TRUE(System().TreasureChestCtrl.IsHelping()) << "with the next one, on the same page";
    Press("Mine");
    const int32_t before = Owned(200204);
    Press("Claim");
    EXPECT_EQ(Owned(200204), before + 3);
    EXPECT_TRUE(Sees("You have no chests."));
    Relogin();
    EXPECT_TRUE(System().TreasureChestCtrl.MyChestlist.IsEmpty());
}

TEST_F(CooperationTest, MidnightBeginsANewDayForMembers) {
    constexpr int32_t speedUp = 200203;
    Join();
    const auto knowsChests = [] { return !System().TreasureChestCtrl.Chestlist.IsEmpty(); };
    WaitUntil(knowsChests);
    // The day's carries and, in the next line, the shop's stock of this item are used up on the
    // server. The login after it brings both to the client.
    Player().Kept["allianceChests"]["lt"] = 0;
    Player()["store_info"]["alliance_store_limit"].Get("item_id", speedUp)["limit"] = 0;
    Relogin();
    const auto carries = [] { return System().TreasureChestCtrl.TodayLeftCount.Value(); };
    const auto forSale = [] { return Bag().EnsureGetItemById(speedUp)->SaleConfig()->AllianceShopCurLimit.Value(); };
    WaitUntil(knowsChests);
    EXPECT_EQ(std::pair(carries(), forSale()), std::pair(0, 0));
    Run(45);
    Oaks()["chests"] = DevValue::List();  // he has helped with all
    System().ShowAllianceTreasureList(E_TreasureBoxType::enBoxList);
    // Two seconds past midnight, so that the change of day lies surely behind.
    Skip(TimeHelper::GetTomorrowTimeInSec() - TimeHelper::GetWorldTimestampInSec() + 2);
    EXPECT_EQ(forSale(), 5);
    Run(3);
    EXPECT_EQ(carries(), 3) << "on the open page, too";
    // Goes on to the moment when the chests are renewed. A time left that is above 0 afterwards
    // shows that a new round has begun.
    Skip(static_cast<double>(System().TreasureChestCtrl.AutoRefreshLeftTime.Value()));
    Run(5);
    EXPECT_GT(System().TreasureChestCtrl.AutoRefreshLeftTime.Value(), 0) << "new chests are there";
    Press("Others");
    Run(1);
    EXPECT_FALSE(System().TreasureChestCtrl.HelpChestlist.IsEmpty()) << "others need help again";
}

TEST_F(CooperationTest, YesterdaysBossDoesntCloseItsAlert) {
    Join();
    // These values are those of a boss that died long ago. The alert must not take them for the
    // present one's death and close itself.
    System().BossCtrl.IsKilled.SetValue(true);
    System().BossCtrl.RefreshTime.SetValue(1);
    AllianceTaskInfoViewII::Open(System().BossCtrl.BossList.front());
    EXPECT_TRUE(Sees("Epic"));
}

TEST_F(CooperationTest, Gallery) {
    Join(AllianceLeaderRank);
    Gallery({
        {"alliance-honor", [] { System().ShopCtrl.ShowInfiniteAllianceHonorView(); }, "Invite"},
        {"alliance-boss", [] { AllianceTaskInfoViewII::Open(System().BossCtrl.BossList.front()); }, "Epic"},
    });
}

TEST(AllianceTradeTest, ALoadStaysWithinItsLimit) {
    struct Row {
        int32_t wanted;
        int64_t others;
        int32_t weight, limit, corrected;
    };
    // The others' load is taken from the limit, and the rest is divided by the weight, rounded
    // down: (100 - 90) / 3 = 3, and (100 - 98) / 3 = 0. Weight 0 leaves the wanted amount as it is
    // instead of dividing by it, and a load that is already over the limit gives 0, not a negative
    // amount.
    for (const Row& row : {Row{600, 600, 1, 1000, 400},
                           {1, 98, 3, 100, 0},
                           {33, 90, 3, 100, 3},
                           {50, 0, 0, 100, 50},
                           {5, 200, 1, 100, 0}})
        EXPECT_EQ(AllianceResourceTrade::CorrectAmount(row.wanted, row.others, row.weight, row.limit), row.corrected);
}

}  // namespace
