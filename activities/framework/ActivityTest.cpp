/*
 * Plays the events from the outside: a test changes the records of a development server, logs in
 * again so that the client reads them, lets time run and then checks what is on the screen, what
 * was sent and what state the client's objects have. The order matters, since a changed record
 * means nothing to the client before it is sent. Some tests skip the server and write to the
 * client's objects directly, to reach a moment such as the end of an event quickly. Those declared
 * with TEST instead of TEST_F check parsing and arithmetic without the fixture.
 */
#include <set>

#include "activities/common/ActivityReadyPreView.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/common/stores/ActivityStoreModelHelper.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/ActivityUIControl.h"
#include "activities/framework/ShortcutManager.h"
#include "activities/framework/demo/DemoActivity.h"
#include "activities/framework/views/ActivityFinishView.h"
#include "activities/framework/views/FragmentActivityViewBase.h"
#include "activities/framework/views/MainShowActivityPanel.h"
#include "activities/framework/views/NoticeView.h"
#include "activities/framework/views/SelectItemDialog.h"
#include "app/test/AllEvents.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/EventTables.h"
#include "devserver/DevMood.h"
#include "devserver/PlayTest.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/LoginSystem.h"
#include "login/session/SessionSystem.h"
#include "net/NetSystem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "scene/core/SceneTypes.h"
#include "ui/core/UIManager.h"
#include "ui/lists/TableView.h"

namespace {

using enum EnumActivityEventType;

// Events(), Bounties() and Icons() reach the client's own state, while BountyElement() is the
// server's record. Code that changes only one of them leaves the two apart until the next login or
// push.
class ActivityTest : public PlayTest {
protected:
    static ActivityDataProvider& Events() { return Systems().Activity()->DataProvider(); }
    // Dereferenced without a check, so a test that uses it needs the bounty event among the
    // player's events.
    static IGameActivity& Bounties() { return *Events().TryGetGameActivity(kEventTypeBountyTask); }
    static ShortcutManager& Icons() { return Systems().Activity()->GetShortcutManager(); }
    static RefList<CommonShortcut> Entries() {
        // A copy, so that the filter below doesn't take icons away from the manager's own group.
        RefList<CommonShortcut> entries = Icons().EnsureGetShortcutsByGroup(EnumShortcutGroup::Permanent).Items();
        std::erase_if(entries, [](const auto& each) { return !Cast<ActivityMainEntryShortcut>(each); });
        return entries;
    }
    DevValue& BountyElement() { return Player()["activity"].Get("id", 57116); }

    // Item ids repeat after five while the counts go on rising: the sixth reward has the first
    // one's id, 200200, but a count of 6. Tests may therefore tell rewards apart by count, not by
    // id.
    static ItemPresenterInfoList SomeRewards(int32_t count) {
        ItemPresenterInfoList rewards;
        for (int32_t i = 0; i < count; ++i)
            rewards.push_back(RewardItemFactory::CreateRewardItem(200200 + i % 5, i + 1));
        return rewards;
    }
    // On an empty page of the frame.
    template <class ITEM, class... Args>
    static Ref<ITEM> OnPage(Args... args) {
        const auto frame = UIManager::CreateActionBarView<FragmentActivityViewBase>();
        const Ref<ITEM> item = Make<ITEM>(args...);
        frame->AddSubItemInstanceToNode(item, frame->Root()->Find("Center"));
        return item;
    }
};

// He sees each before its first reply and after it. It may end while he looks at it. Then he isn't stuck, and nothing
// is asked for over and over.
TEST_F(ActivityTest, EveryEventHasAPage) {
    // Each reply takes this many seconds. The first look comes after 0.5, before the reply, and
    // the second 2.5 seconds later, about two seconds after it.
    constexpr double late = 1;
    AllEvents::Run(*Server);
    Relogin();
    CloseWindows();
    int32_t pages = 0;
    for (DevValue& element : Player()["activity"]) {
        const auto row = Activity_PanelConfig::GetDataById(element["id"].Int());
        ASSERT_TRUE(row) << element.ToJson();
        if (row->Group == 0 || !Events().IsActivityOpen(row->Id)) continue;
        // Holds for each command, whatever its name, and is taken back below before the event is
        // made to end.
        DevMood::Current().Answer = [](const std::string&) { return DevAnswer{.delay = late}; };
        EXPECT_TRUE(Systems().Activity()->UIControl().ShowActivityView(row->Id)) << row->Id;
        Run(late / 2);
        Look(Format("event-{0}-first", row->Type));
        DevMood::Current().Answer = nullptr;
        Run(late / 2 + 2);
        Look(Format("event-{0}", row->Type));
        // Records name their end in one of two ways. It is counted in milliseconds here and in
        // seconds in the client's info, so both ends now lie one second ahead; moving just one
        // would let server and client disagree about whether the event runs.
        element[element.Has("et") ? "et" : "endTime"] = Player().Now() + 1000;
        Events().TryGetGameActivity(row->ActivityType())->GetInfo().EndTime = TimeHelper::GetWorldTimestampInSec() + 1;
        // Forgets what the page asked for while it opened, so that only requests around the end
        // are counted.
        Server->Received.clear();
        Run(2.5);
        EXPECT_FALSE(UIManager::IsWaitingInterfaceVisible()) << row->Id;
        std::map<std::string, int32_t> asked;
        // Counted by command name, and raised before it is compared: a second request of the same
        // name still passes, a third within the 2.5 seconds fails.
        for (const SFSFrame& frame : Server->Received)
            EXPECT_LE(++asked[frame.Name], 2) << row->Id << " " << frame.Name;
        CloseWindows();
        ++pages;
    }
    // Without this the test would pass even if each event had been skipped above.
    EXPECT_GT(pages, 0);
}

// After its end the server would refuse, each time with an alert.
TEST_F(ActivityTest, NoPageAsksForADayAfterTheLast) {
    AllEvents::Run(*Server);
    JoinAlliance();
    Relogin();
    CloseWindows();
    for (DevValue& element : Player()["activity"]) {
        const auto row = Activity_PanelConfig::GetDataById(element["id"].Int());
        const char* end = element.Has("et") ? "et" : "endTime";
        if (row->Group == 0 || !element.Has(end) || !Events().IsActivityOpen(row->Id)) continue;
        IGameActivity& event = *Events().TryGetGameActivity(row->ActivityType());
        // These events show an alert of their own at the end, which the check below would take for
        // a refusal by the server.
        if (event.PageAtEnd() == EnumPageAtEnd::TellsAndClosesAll) continue;
        // The event's end and the change of day are put on the same second. A page that fetches
        // anew for the next day would do so just when its event is over.
        const int32_t midnight = TimeHelper::GetWorldTimestampInSec() + 3;
        Player()["tomorrow"] = midnight;
        User().ParseOnInit(DevValue{{"tomorrow", midnight}}.ToObject());
        // Widened to 64 bits before it is multiplied, as a present-day timestamp in milliseconds
        // doesn't fit into 32.
        element[end] = midnight * int64_t{1000};
        event.GetInfo().EndTime = midnight;
        Systems().Activity()->UIControl().ShowActivityView(row->Id);
        // Three seconds until midnight and seven after it, in which a refused request would have
        // brought up its alert.
        Run(10);
        EXPECT_FALSE(SeesNode("UIYesNoAlert")) << row->Id;
        CloseWindows();
    }
}

TEST_F(ActivityTest, APageThatOnlyFetchesLetsHimGoAndOneThatGotNothingOpensAnew) {
    // The refusal is used up by the first request, so "Try again" below gets a proper reply.
    Server->Answer("consume.act.info.get", {.errorCode = "E100002"});
    OpenEvent(kEventTypeBountyTask);
    Press("OK");
    EXPECT_TRUE(Sees("could not be loaded"));
    Look("event-failed");
    Press("Try again");
    EXPECT_FALSE(Sees("could not be loaded"));

    // Long enough that the reply is still out when he goes back; the tap has to get through
    // although the page shows that it is waiting.
    Server->Answer("consume.act.self.rank", {.delay = 8});
    Press("Ranking");
    EXPECT_TRUE(SeesNode("BusyIndicator"));
    Look("event-waiting");
    Tap("LeftItemAnchor/GO_BACK");
    EXPECT_FALSE(SeesNode("fragmentactivityviewbase"));
}

TEST_F(ActivityTest, APageThatGotNothingIsShownOnceTheLateAnswerIsThere) {
    Server->Answer("consume.act.info.get", {.delay = 20});
    OpenEvent(kEventTypeBountyTask);
    // At 17 seconds the page has given up though the reply is still on its way. The 4 seconds
    // below lead to 21, past the delay of 20, and the page has to recover without a press on "Try
    // again".
    Run(17);
    EXPECT_TRUE(Sees("could not be loaded"));
    Run(4);
    EXPECT_FALSE(Sees("could not be loaded"));
    EXPECT_TRUE(SeesNode("bountytaskview"));
    Look("event-late");
}

TEST_F(ActivityTest, WhatAPageAsksByItselfCoversNoWindow) {
    OpenEvent(kEventTypeBountyTask);
    // Sends the page's request with a reply that takes 2 seconds and looks after 0.5, in the
    // middle of the wait. The 3 seconds that follow let the reply arrive, so that it can't disturb
    // the next check.
    const auto isCovered = [this] {
        Server->Answer("consume.act.info.get", {.delay = 2});
        Bounties().Request("consume.act.info.get").Loading().Send([](const SFSObject&) {});
        Run(0.5);
        const bool isWaiting = bool(SeesNode("BusyIndicator"));
        Run(3);
        return isWaiting;
    };
    EXPECT_FALSE(isCovered());
    // The same request again, now with a window lying over the page.
    ActivityCommonRewardView::Open("Rewards", "", EnumActivityRewardViewSize::Small, SomeRewards(2));
    Run(1);
    EXPECT_FALSE(isCovered());
}

TEST_F(ActivityTest, AStoresTabSaysThatItLoads) {
    // The title of the tab to press and the command whose reply it waits for.
    struct Tab {
        EnumActivityEventType event;
        const char *title, *command;
    };
    constexpr Tab tabs[] = {{kEventTypeWorldBoss, "Store", "co.store.info"},
                            {kEventServiceCenter, "Store", "get.consumption.store.info"},
                            {kEventTypeChristmasPVE, "Exchange", "christmas.boss.shop.open"}};
    Server->Activities = {57019, 57063, 57110};
    Relogin();
    CloseWindows();
    Run(3);
    for (const Tab& tab : tabs) {
        OpenEvent(tab.event);
        // Set after the event is open and before the tab is pressed, so the delay falls on the
        // store. The checks then come at 0.5 seconds, before the reply, and at 2.5, after it.
        Server->Answer(tab.command, {.delay = 2});
        Press(tab.title);
        Run(0.5);
        EXPECT_TRUE(SeesNode("BusyIndicator")) << tab.command;
        Run(2);
        EXPECT_FALSE(SeesNode("BusyIndicator")) << tab.command;
        CloseWindows();
    }
}

TEST_F(ActivityTest, ATabAtTheEdgeMovesInAsItIsPressed) {
    // Counted from zero, so this is the sixth tab. Once it is pressed the eighth, at index 7, must
    // have a cell too, which shows that the row has moved on.
    constexpr int atTheEdge = 5;
    AllEvents::Run(*Server);
    Relogin();
    CloseWindows();
    Systems().Activity()->UIControl().ShowDefaultView(EnumActivityDisplayGroup::Activity);
    Run(1);
    EXPECT_TRUE(!SeesNode("mEarlierTabs") && SeesNode("mLaterTabs"));
    const Ref<TableView> tabs = NodeNamed("Top/mTabs")->Get<TableView>();
    Tap(tabs->GetCellByIndex(atTheEdge));
    Run(1);
    EXPECT_TRUE(SeesNode("mEarlierTabs") && SeesNode("mLaterTabs"));
    EXPECT_TRUE(tabs->GetCellByIndex(atTheEdge + 2)) << "he sees the next ones";
}

TEST_F(ActivityTest, AMessageThatHeHasReadStaysBehindWithItsEvent) {
    OpenEvent(kEventTypeBountyTask);
    UIManager::CreateToast("Claimed.");
    Run(2.2);
    // Makes sure that the message was still up when he changes to another event; otherwise its
    // absence afterwards would prove nothing.
    EXPECT_TRUE(Sees("Claimed."));
    Press("Monthly Supplies");
    Run(0.2);
    EXPECT_FALSE(Sees("Claimed."));
}

TEST_F(ActivityTest, TheStateFollowsScheduleAndTimes) {
    using enum EnumActivityState;
    using Schedule = EnumActivitySchedule;
    struct Case {
        EnumActivitySchedule schedule;
        bool parsed;
        int64_t now;
        EnumActivityState state;
        int64_t left;
    };
    IGameActivity& event = Bounties();
    ActivityInfo& info = event.GetInfo();
    // Times come in milliseconds and are cut down to seconds: 1000999 becomes 1000, so the event
    // is open at 1000 already. Rounded up to 1001, it would still be pending then.
    info.ParseFrom(SFSObject::FromJson(R"({"startTime": 1000999, "endTime": 2000000})"));
    // With a schedule the times decide: one second is left at 999 until the start and at 1999
    // until the end, and at 2000 the event is over, as the end itself no longer counts. Long-term
    // events are open at 5000 even without data; those of the server without a schedule are open
    // just when data came. Neither runs out, so the seconds left stay at 1.
    for (const Case& each : {Case{Schedule::ServerWithSchedule, true, 999, PendingStart, 1},
                             {Schedule::ServerWithSchedule, true, 1000, Open, 1000},
                             {Schedule::ServerWithSchedule, true, 1999, Open, 1},
                             {Schedule::ClientLongTerm, false, 5000, Open, 1},
                             {Schedule::ServerWithoutSchedule, true, 5000, Open, 1},
                             {Schedule::ServerWithoutSchedule, false, 5000, End, 0},
                             {Schedule::ServerWithSchedule, true, 2000, End, 0},
                             {Schedule::None, true, 1500, None, 0}}) {
        // The cases share one info, so both fields are set anew for each while the times from
        // above stay.
        info.ScheduleType = each.schedule;
        info.IsParsedWithInit = each.parsed;
        event.OnTick(each.now);
        EXPECT_EQ(event.State(), each.state) << each.now;
        EXPECT_EQ(event.LeftSecondsTillNextState.Value(), each.left) << each.now;
    }
}

TEST_F(ActivityTest, InfosTakeWhatCameAndOnlyTheTimesOfAnotherId) {
    ActivityInfo& info = Bounties().GetInfo();
    // Read twice to show that the rewards are replaced and not added to: one after the first time
    // and still one after the second. The text under "reward" isn't a list and does no harm beside
    // "ra".
    for (int time = 0; time < 2; ++time) {
        info.ParseFrom(
            SFSObject::FromJson(R"({"id": "57116", "reward": "none", "ra": [{"type": 0, "value": 5}], "popup": 1})"));
        EXPECT_EQ(info.Reward().size(), 1u);
    }
    // Without an id the data count as this event's own. A popup of 7 leaves the earlier value in
    // place, and the group is read although it comes as text.
    info.ParseFrom(SFSObject::FromJson(R"({"popup": 7, "client_group": "2"})"));
    EXPECT_EQ(info.Popup, EnumActivityAutoPopup::Popup);
    EXPECT_EQ(info.DisplayGroup, EnumActivityDisplayGroup::Welfare);

    // Has to be announced before the call that causes it. Id 5 isn't this event's, so only the
    // time is taken, 61999 cut down to 61, while the level of 9 is dropped and stays 0.
    ExpectError("Wrong activity data");
    info.ParseFrom(SFSObject::FromJson(R"({"id": 5, "rt": 61999, "mlv": 9})"));
    EXPECT_EQ(info.ReadyTime, 61);
    EXPECT_EQ(info.UnlockMainCityLv, 0);
}

TEST_F(ActivityTest, TheIconsDotGoesOutWithItsEventAndPushesReachWhoListens) {
    // Puts out the dots that the server gives, so that the one still seen on the icon comes from
    // the bounty event itself.
    for (DevValue& element : Player()["activity"]) element["bulb"] = false;
    // Ten minutes in milliseconds; Skip(600) below goes over the same span in seconds.
    BountyElement()["endTime"] = Player().Now() + 600'000;
    Relogin();
    ASSERT_EQ(Entries().size(), 1u);
    EXPECT_TRUE(Entries()[0]->BoolNotify().Value());
    const int32_t withDot = Events().GetActivityOrderValue(Bounties().GetInfo());
    // Worked out: 15,728,640 for the dot and 9,980 for the place in the table make 15,738,620. An
    // event without a dot can't get near that by its place alone.
    EXPECT_EQ(withDot, 0xF00000 + 10000 - 20);  // the dot comes before all; then the lower "Sort" of the table, here 20

    // Three cases in one push: an event that ignores it, one that takes it, and the id 99, which
    // belongs to no event here and must not keep the others from being handled.
    Player().Push("push.bulb", {{"57116", false}, {"57039", true}, {"99", true}});
    Run(1);
    EXPECT_TRUE(Bounties().BoolNotify().Value());  // it has a push of its own
    EXPECT_TRUE(Events().TryGetGameActivity(kEventType7DaysSigninReward)->BoolNotify().Value());

    OpenEvent(kEventTypeBountyTask);
    Skip(600);
    Run(2);
    EXPECT_TRUE(Sees("This event has ended."));
    EXPECT_FALSE(Entries()[0]->BoolNotify().Value());
}

TEST_F(ActivityTest, AnEventOpensWithTheMainBuildingsLevel) {
    BountyElement()["mlv"] = 17;
    Relogin();
    EXPECT_FALSE(IsActivityOpen(kEventTypeBountyTask));
    // Raises the level on the client alone, without a login, so the event has to notice the change
    // by itself. A little over a second is left for that.
    City().BaseLevel.SetValue(17);
    Run(1.1);
    Systems().Activity()->UIControl().ShowDefaultView(EnumActivityDisplayGroup::Activity);
    Run(0.5);
    EXPECT_TRUE(Sees("Bounties"));
}

TEST_F(ActivityTest, TheLevelThatUnlocksAnEventBringsItsRedDot) {
    // The main building starts at 4, one level short, and both events are to open at 5.
    constexpr int32_t christmasBoss = 57110, superRewards = 57082, card = 211291, unlockLevel = 5;
    Server->Activities = {christmasBoss, superRewards};
    DevValue& main = Player()["building"].Get("itemId", "400000");
    main["level"] = unlockLevel - 1;
    Player().Item(card)["count"] = 50;
    Relogin();
    // The deed happens while the events are still locked. Nothing more is done after the level
    // rises, so the dots have to come from what was gathered before.
    Player().Raise("deed", {{"kind", "monster"}, {"count", 3}});
    Run(4);
    const EnumActivityEventType events[] = {kEventTypeChristmasPVE, kEventTypeNewThanksgivingCharge};
    for (const EnumActivityEventType event : events) EXPECT_FALSE(IsActivityOpen(event));
    // The server's building is raised first, so that whatever the client asks for on reaching the
    // level is answered for level 5 and not for 4.
    main["level"] = unlockLevel;
    City().BaseLevel.SetValue(unlockLevel);
    Run(5);
    for (const EnumActivityEventType event : events)
        EXPECT_TRUE(Events().TryGetGameActivity(event)->BoolNotify().Value()) << EnumText(event);
}

TEST_F(ActivityTest, EventsOfReturnedPlayersHaveAWayOfTheirOwn) {
    // With the usual events this entrance is missing; it appears once the bounty event is put into
    // group 7 and read by a login.
    EXPECT_FALSE(SeesNode("LeftDown/Reflux"));
    BountyElement()["client_group"] = "7";
    Relogin();
    Run(1);
    EXPECT_TRUE(SeesNode("Reflux/flowbackenter/RedPointDigital"));
    Look("event-returned");
    Tap("Reflux/flowbackenter");
    EXPECT_TRUE(Sees("Welcome Back") && Sees("Bounties"));
}

TEST_F(ActivityTest, ABuildingThatLeadsToAnEventIsFoundByItsType) {
    const auto merchants = [] {
        return Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::BusinessMen);
    };
    // Shows that the building is missing at first, so that the one found later is the one added to
    // the server's records.
    EXPECT_FALSE(merchants());
    Player()["building"].Add({{"uuid", "merchants"}, {"itemId", "9990022"}, {"pos", 0}, {"level", 1}});
    Relogin();
    ASSERT_TRUE(merchants());
    SpeBuildJumper(EnumBuildingType::BusinessMen).Goto();
    Run(2);
    Look("event-building");
}

TEST_F(ActivityTest, PanelsFollowTheIconsAlsoToAnotherServer) {
    const auto partOf = [](const char* column, const char* part) {
        return NodeNamed("righttoppanel")->Find(Format("{0}/activityentrancepanel/Body/{1}", column, part));
    };
    // Counts only cells that are active, since the list may hold others that he doesn't see.
    const auto shownIn = [&](const char* column) {
        return std::ranges::count_if(partOf(column, "mList")->Children(),
                                     [](const auto& cell) { return cell->IsActiveInTree(); });
    };
    // Taken before other systems' icons are cleared, as the column has to be back at this number
    // after the move to the other server.
    const auto usual = shownIn("Hot");
    Icons().ClearShortcuts(ShortcutOfOther);
    int32_t clicked = 0;
    int64_t left = 90000;
    for (int32_t i = 1; i <= 4; ++i) {
        const auto icon = Make<CountDownShortcut>();
        icon->DisplayIcon = "ui_black_friday_entrance";
        icon->DisplayName = Format("Sale {0}", i);
        icon->Group = i == 1 ? EnumShortcutGroup::Special : EnumShortcutGroup::Hot;
        icon->SortValue = i;
        // The number is captured by value because it changes with the loop. The variables clicked
        // and left are captured by reference, so they have to live as long as the icons may call
        // these functions.
        icon->OnClick = [&clicked, i] { clicked = i; };
        // Only "Sale 3" depends on the variable, which starts at 25 hours; the others stay at 60
        // seconds however long the test runs.
        icon->OnCountDown = [&left, i] { return i == 3 ? left : 60; };
        icon->Tick();
        Icons().RegisterShortcut(icon);
    }
    Run(0.5);
    Look("event-icons");
    Press("Sale 2");
    EXPECT_EQ(clicked, 2);
    Tap(partOf("Hot", "mBtnArrow"));
    EXPECT_TRUE(Sees("Sale 3") && !Sees("Sale 2"));
    // Read through the reference at the icon's next tick, so "Sale 3" runs out while the others go
    // on. The 1.1 seconds leave room for one tick.
    left = 0;
    Run(1.1);
    Tap(partOf("Hot", "mBtnArrow"));
    EXPECT_EQ(shownIn("Hot"), 3);

    const size_t asked = AllSent("signIn.info").size();
    Server->Reach = DevReach::Refused;  // at first
    LoginSystem::Relogin(ShowLoadingView | QuickCrossingServer, EnumLoginJumpTarget::Home, "moved");
    // The server must stay closed until a connection is really being tried, and for a second more;
    // opened earlier, it might never refuse one.
    WaitUntil([] { return Systems().Net()->SFS().NetworkClient().IsConnecting(); });
    Run(1);
    Server->Reach = DevReach::Open;
    ComeHome();
    Run(1);
    // Exactly one more, so the failed attempts to connect must not lead to repeated requests.
    EXPECT_EQ(AllSent("signIn.info").size(), asked + 1) << "for its red dot";
    EXPECT_EQ(shownIn("Hot"), usual);
    EXPECT_EQ(shownIn("Permanent"), 2) << "of the events and of the shop";
    Tap(partOf("Permanent", "mList")->Child(0));
    EXPECT_TRUE(Sees("Bounties"));
}

TEST_F(ActivityTest, IconsAreTheSameAfterAShortLossOfTheLine) {
    Server->Activities = {57078, 57142, 58024};  // first recharge, a sale, heroes in packs
    Relogin();
    CloseWindows();
    Systems().IAP()->DataProvider.SendGetData();  // offers have icons from the first change of the catalogue on
    Run(2);
    // A multiset, so an icon that appears twice after the loss is noticed, while a different order
    // is not.
    const auto icons = [] {
        std::multiset<std::string> shown;
        for (const EnumShortcutGroup group : {EnumShortcutGroup::Permanent, EnumShortcutGroup::Hot})
            for (const Ref<CommonShortcut>& each : Icons().EnsureGetShortcutsByGroup(group))
                shown.insert(each->DisplayIcon);
        return shown;
    };
    const std::multiset<std::string> before = icons();
    // Makes sure that the offers' icons are there before the line is lost; if they were missing
    // both before and after, the comparison would pass for nothing.
    EXPECT_TRUE(before.contains("hero_shop_entrance"));
    const char* sentAtEachLogin = "get.dynamic.task.info";
    const size_t logins = AllSent(sentAtEachLogin).size();
    IGameActivity& firstRecharge = *Events().TryGetGameActivity(kEventTypeFirstRecharge);
    // Set on the client alone. The data that come with the new connection have to put it out
    // again, which is the renewing branch of ActivitySystem::OnInitialize.
    firstRecharge.BoolNotify().SetValue(true);  // as if the push that puts it out were lost with the line
    Server->Drop("unknown");
    // Waits for one more of a command sent at each login. Without it the icons might be compared
    // before the connection was even back.
    WaitUntil([&] { return AllSent(sentAtEachLogin).size() > logins; });
    Run(1.5);
    EXPECT_EQ(icons(), before);
    EXPECT_FALSE(firstRecharge.BoolNotify().Value());
}

TEST_F(ActivityTest, NoticesComeOneAfterTheOtherUntilHeHasHadEnough) {
    // Three forms of contents: a list of titled parts, the text "FAQ", which brings a button, and
    // a place on the map, which can be pressed. The mail with uid 7 doesn't exist, hence the
    // message below.
    Player().Data.Merge(SFSObject::FromJson(R"({"list": [
        {"title": "New season", "picName": "x", "mailUid": "7",
         "contents": [{"title": "What is new", "content": "Bounties are back."}, {"title": "Mended", "content": "Much."}]},
        {"title": "Need help?", "contents": "FAQ"},
        {"title": "A gathering", "contents": "[563:657]"}]})"));
    Relogin();
    WaitUntil([] { return Sees("Bounties are back."); });
    Look("notice");
    Press("Read the mail");
    EXPECT_TRUE(Sees("This mail no longer exists."));
    Press("Continue");
    EXPECT_TRUE(SeesNode("mBtnFaq") && !Sees("What is new"));
    Press("Continue");
    // Chosen on the last notice but meant for all of them: after the login below the first one
    // must not come back.
    Press("again today");
    Server->Answer("world.enter", {.delay = 3});  // he sees the map before what lies there
    Press("563:657");
    Arrive(SceneType::BigMap);
    WaitUntil([] { return bool(Sees("Stray Bandits Lv.1")); });  // who camp there

    Relogin();
    Run(2);
    EXPECT_FALSE(Sees("New season"));
}

TEST_F(ActivityTest, AMailThatANoticeOpensIsRead) {
    // Taken from a mail that the server really keeps, unlike the uid in the test before, so that
    // reading it sends a request.
    const std::string uid = Player().Kept["mails"].At(0)["uid"].Text();
    Player().Data.Merge(
        {{"list", DevValue::List({{{"title", "News"}, {"contents", "More by mail"}, {"mailUid", uid}}})}});
    Relogin();
    WaitUntil([] { return Sees("More by mail"); });
    Press("Read the mail");
    EXPECT_EQ(Sent("mail.read.status").GetUtfString("uid"), uid);
}

TEST(ActivityFinishViewTest, TheBarPlacesTheScoreBetweenItsMarks) {
    // Each mark takes an equal share of the bar, whatever the distance in points. 250 has passed
    // two of three marks and is halfway to the next, which gives 2.5 / 3. Reaching the last mark
    // fills the bar even if one before it is higher, as with 300 and 900. No marks, or a score
    // below zero, give 0.
    const std::tuple<int64_t, std::vector<int64_t>, double> cases[] = {{250, {100, 200, 300}, 2.5 / 3},
                                                                       {50, {100, 200, 300}, 0.5 / 3},
                                                                       {300, {100, 900, 300}, 1},
                                                                       {5, {}, 0},
                                                                       {-1, {0, 0}, 0},
                                                                       {50, {100}, 0.5}};
    for (const auto& [score, thresholds, value] : cases)
        EXPECT_DOUBLE_EQ(ActivityFinishView::BarValue(score, thresholds), value) << score;
}

TEST(RankRewardModelsTest, ScoresAreNumbersOfAnyWidth) {
    for (const auto& [json, score] : {std::pair{R"({"score": 7})", 7},
                                      {R"({"score:long": 8})", 8},
                                      {R"({"score": 1234.9})", 1234},
                                      {R"({"score": "5"})", -1},
                                      {"{}", -1}}) {
        // Starts at -1 so that a score left alone can be told from one read as 0. Text isn't taken
        // for a number, and a fraction is cut off: 1234.9 becomes 1234.
        UserInfoModel user{.Score = -1};
        AinfoModel alliance{.Score = -1};
        user.ParseFrom(SFSObject::FromJson(json));
        alliance.ParseFrom(SFSObject::FromJson(json));
        EXPECT_EQ(user.Score, score) << json;
        EXPECT_EQ(alliance.Score, score) << json;
    }
}

TEST(ActivityStoreModelTest, ObjectsBecomeModelsOfTheirEvent) {
    struct Cell : IActivityStoreModel {
        void ParseFrom(const SFSObject&, EnumActivityEventType type) override { ActivityType = type; }
    };
    // The 5 isn't an object and is left out, so three entries make two models.
    const SFSObject data = SFSObject::FromJson(R"({"cells": [{}, 5, {}], "none": []})");
    RefList<Cell> cells;
    // The cases share one list and depend on their order: the missing key leaves the two models
    // from before in place, while the empty array clears them.
    for (const auto& [key, count] : {std::pair{"cells", 2u}, {"missing", 2u}, {"none", 0u}}) {
        ActivityStoreModelHelper::AssignStoreModelArray(data, key, kEventTypeWorldBoss, cells);
        EXPECT_EQ(cells.size(), count) << key;
        for (const Ref<Cell>& cell : cells) EXPECT_EQ(cell->ActivityType, kEventTypeWorldBoss);
    }
}

TEST_F(ActivityTest, AChoiceBeyondTheMostDropsTheOldest) {
    SelectItemDialog::Choices choices;
    // The keys are ten times the counts, 10 to 60, so the second card is 20 and the third is 30.
    for (const auto& reward : SomeRewards(6)) choices.emplace_back(reward->Count.Value() * 10, reward);
    SelectItemDialog::Keys chosen;
    // Opens with 10 already chosen. Tapping 20 makes two, the most allowed; tapping 30 then pushes
    // out 10, the oldest, and leaves 20 and 30.
    SelectItemDialog::Open(choices, [&](const SelectItemDialog::Keys& keys) { chosen = keys; }, {10}, 2, 2);
    Run(0.5);
    Tap(NodeNamed("mCards")->Child(1));
    Tap(NodeNamed("mCards")->Child(2));
    Look("event-choice");
    Press("OK");
    EXPECT_EQ(chosen, (SelectItemDialog::Keys{20, 30}));
}

TEST_F(ActivityTest, APageEndsWithItsEventAsTheEventSays) {
    AllEvents::Run(*Server);
    Relogin();
    CloseWindows();
    // The first flag tells whether the page is still there after the end, the second whether that
    // is only because an alert waits for "OK". Once it is pressed, that page must go as well.
    for (const auto& [type, staysOpen, isTold] : {std::tuple{kEventTypeBountyTask, true, false},
                                                  {kEventTypeKillNian, false, false},
                                                  {kEventTypePullPayGem, false, false},
                                                  {kEventTypeOptionalStore, false, false},
                                                  {kEventQixiPuzzle, true, true}}) {
        IGameActivity& event = *Events().TryGetGameActivity(type);
        OpenEvent(type);
        ASSERT_TRUE(event.Page()) << EnumText(type);
        // Only the client's end is moved, so what happens to the page follows from the event
        // itself. The wait of 2.5 seconds reaches well past it.
        event.GetInfo().EndTime = TimeHelper::GetWorldTimestampInSec() + 1;
        Run(2.5);
        EXPECT_EQ(bool(event.Page()), staysOpen) << EnumText(type);
        if (isTold) Press("OK");
        if (isTold) EXPECT_FALSE(event.Page()) << EnumText(type);
        CloseWindows();
    }
}

TEST_F(ActivityTest, Gallery) {
    // With stages at each 100,000 points, a score of 350,000 has passed the third and not the
    // fourth, which is why the picture is known by "third stage".
    ActivityFinishViewAdapter summary{
        ActivityFinishData(SFSObject::FromJson(R"({"user_score": 350000, "phase": [2, 3, 99]})")), "Super Lord"};
    for (int32_t i = 1; i <= 12; ++i) {
        summary.Rewards.emplace_back(Make<RewardModel>())->Score = std::to_string(i * 100000);
        summary.Rewards.back()->Rewards = SomeRewards(3);
    }
    const auto ranking = [] {
        ActivityRankRewardPlayerView::Ranks ranks;
        for (int32_t rank = 1; rank <= 5; ++rank) {
            // The first four ranks have a holder, with 90000, 45000, 30000 and 22500 points. The
            // fifth is a row without one, so its inner model is checked before use.
            const auto row = rank < 5 ? PlayerRankRewardModel::OfSelf(90000 / rank) : Make<PlayerRankRewardModel>();
            if (row->RankRewardModel) row->RankRewardModel->UserInfo.IsSelf = rank == 2;
            row->Rank = rank;
            row->RankMinScore = 3000;
            row->Rewards = SomeRewards(6 - rank);
            ranks.Add(row);
        }
        const auto view = OnPage<ActivityRankRewardPlayerView>();
        view->SetTitleVisible(true);
        // Index 1 is rank 2, the row marked as his own above.
        view->ShowView(ranks[1], ranks, "", true, true);
    };
    const auto preview = [] {
        const auto info = Make<DefaultActivityInfo>();
        info->ActivityType = kEventTypeHell;
        // Two hours and thirty seconds ahead. The spare half minute keeps the countdown at
        // "02:00:" while the page opens and is looked at.
        info->ParseFrom(DevValue{{"startTime", TimeHelper::GetWorldTimestampInMilliSec() + 7'230'000},
                                 {"reward", AsRecords(DevRewards(7, DevReward::Goods(200201, 2)))}}
                            .ToObject());
        const auto view = OnPage<ActivityReadyPreView>();
        view->SetData(*info);
        view->SetTitleStr("Inferno", "Round 2");
        view->SetDetailText("Score points in each round to earn its rewards.");
    };
    const auto stage = [] {
        ItemPresenterInfoList rewards = SomeRewards(3);
        rewards.push_back(RewardItemFactory::CreateRewardItem(EnumRewardType::R_WORTH_GOLD, 900, ""));
        ActivityCommonRewardView::Open("Rewards", "Stage 2", EnumActivityRewardViewSize::Large, rewards)
            ->ShowBottomBtn("Claim");
    };
    // Made from the bounty event's context and held here, outside the function that shows it, so
    // that it lives through the whole gallery.
    const auto demo = Make<Demo::DemoActivity>(Bounties().Context);
    // The functions refer to the summary and the demo by reference, so both have to exist until
    // the last picture is taken.
    Gallery({
        {"event-finish", [&] { ActivityFinishView::Open(summary); }, "third stage"},
        {"event-finish-plain", [&] { ActivityFinishView::OpenWithoutBar(summary); }, "15-Minute"},
        {"event-ranking", ranking, "3,000 points or more"},
        {"event-preview", preview, "02:00:"},
        {"event-rewards", stage, "Worth 900"},
        {"event-demo", [&] { OnPage<Demo::ActivityTestDemoView>(demo); }},
        {"event-none", [] { Systems().Activity()->UIControl().ShowDefaultView(EnumActivityDisplayGroup::Spring2021); },
         "No event is running now."},
    });
}

}  // namespace
