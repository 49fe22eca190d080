/*
 * Plays the main screen as a player would, against a development server: buttons are pressed,
 * scenes change, and texts and nodes are looked up by what can be seen. State is altered either in
 * the client's models, which the screen should follow by itself, or in the server's player data,
 * which reaches the client by a push or a new login. Because transitions, counters and bubbles
 * take time, the tests run for a while or wait for a condition before they look. CrowdedScreenTest
 * repeats this with all events running.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ShortcutManager.h"
#include "app/test/AllEvents.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/VisitBuildingController.h"
#include "city/buildings/control/BuildController.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/queues/QueueSystem.h"
#include "devserver/PlayTest.h"
#include "devserver/features/social/MailHandlers.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/text/Format.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/PressMemory.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "progression/quests/QuestSystem.h"
#include "social/chat/ChatContext.h"
#include "ui/ViewParts.h"
#include "ui/main/UIMainTD.h"
#include "ui/main/entries/BattleReportBubbleNode.h"
#include "ui/main/entries/BuildQueueBtnNew.h"
#include "ui/main/entries/ChatNodeMini.h"
#include "ui/main/entries/UIBuffItem.h"
#include "ui/tools/Sight.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/march_views/watchtower/EnemyModel.h"
#include "worldmap/march_views/watchtower/WorldMapEnemyController.h"

namespace {

class MainScreenTest : public PlayTest {
protected:
    static UIMainTD& Main() { return *UIManager::ActionBarViewMgr().GetActionBarView<UIMainTD>(); }
};

TEST_F(MainScreenTest, EachSceneHasItsPieces) {
    Skip(11);
    Run(3);
    Look("main-home");
    EXPECT_TRUE(SeesNode("BuildQueue"));
    EXPECT_TRUE(SeesNode("TaskEnter"));
    EXPECT_TRUE(SeesNode("AllianceBtn"));
    EXPECT_FALSE(SeesNode("MonsterFindRect"));
    Press("World");
    Arrive(SceneType::BigMap);
    Look("main-world");
    // The same button serves both scenes: at home it leads to the map, and on the map it opens the
    // kingdoms, so the second press below has another result.
    EXPECT_TRUE(SeesNode("WorldBtn/TDMenuBG"));
    EXPECT_TRUE(SeesNode("MonsterFindRect"));
    EXPECT_FALSE(SeesNode("BuildQueue"));
    Press("World");
    EXPECT_TRUE(Sees("Northmarch"));  // from the map, on to all kingdoms
    PressBack();
    Press("City");
    Arrive(SceneType::Home);
    EXPECT_TRUE(SeesNode("HomeBtn/TDMenuBG"));
    EXPECT_FALSE(SeesNode("WorldBtn/TDMenuBG"));
}

TEST_F(MainScreenTest, WhatWaitsToBeToldIsToldInTheNextScene) {
    // The scene is left right after ten toasts are asked for, so the last of them still has to
    // come up on the map.
    for (int i = 0; i < 10; ++i) UIManager::CreateToast(Format("Iron x{0}", i));
    Press("World");
    Arrive(SceneType::BigMap);
    WaitUntil([] { return Sees("Iron x9"); });
    EXPECT_TRUE(Sees("Iron x8")) << "the number makes it another one";
}

TEST_F(MainScreenTest, ItsButtonsTakePressesSoonAfterTheCloudsHaveGone) {
    Press("World");
    Arrive(SceneType::BigMap);
    Press("City");
    WaitUntil([] { return !UIManager::IsInTransaction(); });
    // The short wait is the limit under test: the buttons have to take presses 0.15 seconds after
    // the transition has ended.
    Run(0.15);
    const auto width = static_cast<float>(Screen::Width()), height = static_cast<float>(Screen::Height());
    // The point is given in shares of the screen, to hold for any size. On 1000 by 2000 it is
    // (900, 110).
    EXPECT_TRUE(PressMemory::Counts({width * 0.9f, height * 0.055f})) << "\"More\"";
}

TEST_F(MainScreenTest, NewsRunsAboveTheChatAndANoticeHidesATitleWhole) {
    CloseWindows();
    UIManager::CreateAnnounceToast("The fight for the stronghold begins soon.");
    Run(4);
    Look("news-over-city");
    Press("World");
    Arrive(SceneType::BigMap);
    Run(4);
    Look("news-over-map");
    Systems().Quest()->ShowTaskEntranceView();
    UIManager::CreateToast("Saved.");
    Run(1);
    Look("notice-on-title");
    // The notice's background has to be wide enough to cover the title beneath it, whatever the
    // length of its short text.
    EXPECT_GT(NodeNamed("toastitem/BgImage")->Size().x, 400);
}

class CrowdedScreenTest : public MainScreenTest {
protected:
    // The events are set up before the login, so that the main screen finds them when it is first
    // built.
    void BeforeLogin() override { AllEvents::Run(*Server); }
};

TEST_F(CrowdedScreenTest, NoPressFallsThroughItsPanels) {
    CloseWindows();
    const Sight sight;
    for (const char* panel : {"activityentrancepanel/Body", "mChatNode", "SprBottomMenuBG"}) {
        // Without this check a panel that isn't found would pass, as the loop below would have
        // nothing to probe.
        EXPECT_FALSE(sight.Named(panel).empty()) << panel;
        // Probes the vertical centre line of the panel every two pixels, leaving out its edges.
        // From 100 to 110 that is 102, 104, 106 and 108. Each point must hit some graphic, or a
        // press there would reach what lies behind.
        for (const Sight::Thing* each : sight.Named(panel))
            for (float y = each->whole.Min().y + 2; y < each->whole.Max().y; y += 2)
                EXPECT_FALSE(Canvas::GraphicsAt({each->whole.Center().x, y}).empty()) << panel << " at " << y;
    }
}

TEST_F(CrowdedScreenTest, TheIconsOfAllEventsHaveRoom) {
    CloseWindows();
    Run(3);
    Look("main-all-events");

    Screen::SetSize(768, 1024);
    Run(1);
    Look("main-all-events-tablet");
    const Ptr<Node> offers = NodeNamed("righttoppanel/Hot");
    EXPECT_GE(offers->LocalScale().y, 0.8f);
    // On this low screen the offers are folded. Their height is the measure for the steps below:
    // more room has to raise it, and the old size has to bring back exactly this value.
    const float folded = offers->Size().y;
    Screen::SetSize(768, 2400);
    Run(1);
    EXPECT_GT(offers->Size().y, folded);
    Screen::SetSize(768, 1024);
    Run(1);
    EXPECT_EQ(offers->Size().y, folded);
    Tap("Hot/activityentrancepanel/Body/mBtnArrow");
    Run(1);
    // The screen still has the low shape here, so only the tap on the arrow can have made the
    // panel higher.
    EXPECT_GT(offers->Size().y, folded) << "he may unfold them all the same";
}

TEST_F(CrowdedScreenTest, OffersUnfoldOnceEnoughOfThemHaveEnded) {
    CloseWindows();
    Screen::SetSize(768, 1024);
    Run(1);
    const Ptr<Node> offers = NodeNamed("righttoppanel/Hot");
    const float folded = offers->Size().y;
    // Takes offers off the front until three are left; of five, two would go. The screen isn't
    // resized, so the panel can only grow because fewer offers need room.
    auto running = Systems().Activity()->GetShortcutManager().EnsureGetShortcutsByGroup(EnumShortcutGroup::Hot);
    while (running.Count() > 3) running.RemoveAt(0);
    Run(1);
    EXPECT_GT(offers->Size().y, folded);
    EXPECT_GE(offers->LocalScale().y, 0.8f);
}

TEST_F(MainScreenTest, AVisitEndsOnTheMap) {
    Press("World");
    Arrive(SceneType::BigMap);
    Systems().Building()->GetVisitBuildingController().SendVisitInHomeCommand("200002");
    Arrive(SceneType::Visit);
    Look("main-visit");
    // "Towers" stands for the map here: it has to be gone during the visit and back after it.
    EXPECT_FALSE(Sees("Towers"));
    Tap("GO_BACK");
    Arrive(SceneType::BigMap);
    EXPECT_TRUE(Sees("Towers"));
}

TEST_F(MainScreenTest, MoreListsWhatBelongsThereAndClosesWithAnEntry) {
    Press("More");
    Look("main-more");
    EXPECT_TRUE(Sees("Settings"));
    EXPECT_FALSE(Sees("Kingdom"));
    EXPECT_TRUE(Sees("Mail"));
    Press("Bag");
    // One step back has to be enough. The More window should have closed when its entry was
    // pressed, so only the bag is left to close.
    PressBack();
    EXPECT_FALSE(Sees("Settings"));
    EXPECT_TRUE(Sees("World"));
    Press("More");
    Press("Heroes");
    EXPECT_TRUE(Sees("Recruit"));
    PressBack();
    Press("More");
    Press("Skills");
    EXPECT_TRUE(Sees("Active skills"));
}

TEST_F(MainScreenTest, PowerCountsAndItsRowsLeadToWhereItIsRaised) {
    const int64_t power = Me().PowerModel.TotalPower.Value();
    Me().PowerModel.QuestPower.Add(1000);
    // The number doesn't jump. It still shows the old power after 0.3 seconds and has to reach the
    // sum by 1.8 seconds.
    Run(0.3);
    EXPECT_EQ(TextOf("mPowerNumberText"), NumberText(power, "N0"));
    Run(1.5);
    EXPECT_EQ(TextOf("mPowerNumberText"), NumberText(power + 1000, "N0"));

    Tap("mSprPowerBG");
    Press("Troop power");
    Look("main-power");
    Press("Building power");
    EXPECT_FALSE(Sees("Train troops"));
    // A running quest that wants something built would come first.
    Systems().Quest()->QuestDataController.GetRecommendQuestModel()->State = QuestState::COMPLETE;
    Press("Upgrade buildings");
    WaitUntil([] { return SeesNode("UpgradeMenuEntry/guidehand"); }, 5);
    Look("main-jump");
    // A tap beside the button is enough to take the guide hand away.
    TapAt(Part(0.5f, 0.82f));
    EXPECT_FALSE(SeesNode("guidehand"));
}

TEST_F(MainScreenTest, TheQueuesSlideOutAndFinishAJobForFree) {
    const Ref<BuildingModel> farm = City().GetBuildModelByPos(50);
    const int32_t level = farm->Level;
    Tap("ProgressBarQueues");
    Run(0.5);
    EXPECT_EQ(TextOf("Cell1"), "Idle Go");
    Systems().Building()->BuildController().TryUpgrade(farm->UUID, BuildCommandType::NORMAL, 0);
    WaitUntil([] { return SeesNode("GoldSpeedUp"); }, 5);  // the farm's menu, which stands alone
    EXPECT_FALSE(Sees("Idle"));
    // While the building's menu is open, the bars around the city are hidden. Dropping the
    // selection brings the queues back, so that their cells can be read.
    Systems().Building()->InputMgr().OnUnSelect();
    WaitUntil([] { return TextOf("Cell1").ends_with("Speed up"); }, 5);
    Look("main-queues");
    // Leaves 30 seconds on the job, when the cell offers to finish it for free. With 300 seconds
    // to go, 270 are skipped.
    Skip(static_cast<double>(Queues().GetQueue(farm->QueueUUid)->LeftTimeSeconds.Value() - 30));
    Press("Free");
    WaitUntil([&] { return farm->Level == level + 1; }, 5);
    Run(1);
    EXPECT_FALSE(Sees("Idle"));  // they have slid away
}

TEST_F(MainScreenTest, TheTrainingCellShowsTheJobThatEndsFirst) {
    Tap("ProgressBarQueues");
    Run(0.5);
    EXPECT_EQ(TextOf("Cell3"), "Idle Go");
    // The job that ends later comes first in the list, so a cell that merely took the first one
    // would fail. The three hours of the other are 10,800,000 milliseconds, and soon after the
    // login the cell reads 02:59 and some seconds.
    for (auto [type, hours] : {std::pair(EnumQueueType::RIDE_SOLDIER, 5), {EnumQueueType::BOW_SOLDIER, 3}}) {
        DevValue& queue = Player().Queue(type, 1);
        queue["startTime"] = Player().Now();
        queue["updateTime"] = Player().Now() + hours * 3'600'000;
    }
    // The queues were changed in the server's data only, and the new login brings them to the
    // client.
    Relogin();
    Tap("ProgressBarQueues");
    Run(0.5);
    Look("main-training");
    EXPECT_TRUE(TextOf("Cell3").starts_with("02:59:")) << TextOf("Cell3");
}

TEST_F(MainScreenTest, TheSecondQueueIsLockedOnceItsTimeIsOver) {
    Tuning().Switch.ItemSwitch.TowerDefence_HideSecondBuildingQueueSwitch = false;
    // The piece that is already there is hidden and a new one is made after the switch was
    // changed, so that it starts with the new value.
    Main().GetItemByType(EnumUIMainFragment::BuildQueue)->Hide();
    Main().AddSubitemToNode<BuildQueueBtnNew>(NodeNamed("FuncIconList/BuildQueue"));
    DevValue& second = Player().Queue(EnumQueueType::BUILDING, 2);
    // The end lies one second in the past, so the queue arrives already expired.
    second["endTime"] = Player().Now() - 1000;
    Player().PushQueue(second);
    Tap("ProgressBarQueues");
    Run(0.5);
    Look("main-queue-locked");
    EXPECT_TRUE(TextOf("Cell2").starts_with(Lang::GetString(161042))) << TextOf("Cell2");
}

TEST_F(MainScreenTest, ATabletHasSmallerPieces) {
    // Taken before anything changes, because the test has to hold on whatever device it runs. The
    // layout must come back to this value at the end.
    const float own = NodeNamed("BelowMenu/More")->LocalScale().x;  // on the screen that it runs on
    Device::Facts().isTablet = true;
    // The new login covers a screen that is built on a tablet. Further down the fact changes
    // without a login, which leaves it to the check in each frame to notice.
    Relogin();
    Look("main-tablet");
    EXPECT_FLOAT_EQ(NodeNamed("BelowMenu/More")->LocalScale().x, 0.811f);
    Press("More");
    EXPECT_TRUE(Sees("Bag"));
    CloseWindows();

    Device::Facts().isTablet = false;
    Run(0.5);
    Look("main-again");
    EXPECT_FLOAT_EQ(NodeNamed("BelowMenu/More")->LocalScale().x, own);
}

TEST_F(MainScreenTest, TheWatchtowerWarnsWhileEnemiesMarch) {
    auto& enemies = Systems().WorldMap()->EnemyController().Enemies;
    const auto enemy = Make<EnemyModel>();
    // An arrival that is out of reach keeps the enemy marching for the whole test, so only Clear
    // can end the warning. That has to work at once, without another frame.
    enemy->ArrivalTime = INT64_MAX;
    enemies.Add(enemy);
    Run(0.2);
    Look("main-alarm");
    EXPECT_EQ(TextOf("WatchTowerButton"), "1");
    enemies.Clear();
    EXPECT_FALSE(SeesNode("WatchTowerButton"));
}

TEST_F(MainScreenTest, TheFireIsShownWhileItLasts) {
    // The stamp is three seconds ahead. The first look comes after 1.5 seconds and the second
    // after 5.5, one on either side of it.
    Systems().Player()->WorldInfoDataProvider.WorldInfo.CityFireStamp = TimeHelper::GetWorldTimestampInSec() + 3;
    Run(1.5);
    EXPECT_TRUE(SeesNode("BurningButton"));
    Run(4);
    EXPECT_FALSE(SeesNode("BurningButton"));
}

TEST_F(MainScreenTest, TheChatShowsItsLastTwoLinesAndAReportPopsUp) {
    const auto line = [](const char* name, const char* tag, int32_t vip, std::string text) {
        auto msg = Make<Chat::IMMsgItem>();
        std::tie(msg->Name, msg->Asn, msg->Vip, msg->Msg) = std::tuple(name, tag, vip, text);
        return msg;
    };
    ChatNodeMini& chat = *Main().GetItemByType<ChatNodeMini>(EnumUIMainFragment::ChatMini);
    chat.Host->SetActive(true);
    Run(0.5);
    EXPECT_TRUE(TextOf("MsgNode2").find(": ") != std::string::npos) << "once the lines have a width";
    // Three messages are given for two lines, so the oldest has to drop out. Ann has a VIP level
    // and a tag, which are put before her name; Bob has neither and shows his name alone.
    chat.ShowMessageForMiniNode(
        {line("Old", "", 0, "gone"), line("Ann", "ABC", 3, "Rally at noon"), line("Bob", "", 0, std::string(37, 'i'))});
    Main()
        .ItemsOf<BattleReportBubbleNode>(NodeNamed("BelowMenu/More"))
        .at(0)
        ->ShowBubbleContent("Victory", "You attacked Bob", true);
    Run(0.5);
    EXPECT_EQ(TextOf("MsgNode1"), "VIP3 (ABC)Ann: Rally at noon");
    // The narrow letters would fit, so this is the limit by count: of 37 characters 35 are kept.
    // The wide letters further down run out of room before that and are cut by width.
    EXPECT_EQ(TextOf("MsgNode2"), "Bob: " + std::string(35, 'i') + "...");
    EXPECT_TRUE(Sees("Victory"));
    Look("main-chat");
    // The bubble was still there after half a second and has to be gone two seconds later.
    Run(2);
    EXPECT_FALSE(Sees("Victory"));

    chat.ShowMessageForMiniNode(
        {line("Wanda", "WWW", 10, std::string(60, 'W')), line("Eve", "", 0, "[link]a[/link] <i>b</i> [/image]")});
    Look("main-chat-typed");
    // Markup that a player typed has to appear as plain characters. If it were interpreted, this
    // piece of a tag couldn't be seen.
    EXPECT_TRUE(Sees("/link]"));
    EXPECT_TRUE(TextOf("MsgNode1").ends_with("W...")) << "as much as has room";
}

TEST_F(MainScreenTest, TheBubbleTellsWhenAMonsterWasGone) {
    UIManager::CreateConfirmAlert("A question");
    // The first report of a kind makes its mail; each later one is announced.
    for (int32_t place : {1, 2})
        DevMails::Deliver(Player(), Mail::EnumMailType::MAIL_ATTACK_MONSTER, {},
                          {{"xy", place}, {"level", 1}, {"stat", 0}});
    // The alert is still open, so the bubble has to be held back for these three seconds and come
    // only once the alert is closed.
    Run(3);
    EXPECT_FALSE(Sees("Target lost")) << "it would be over before the window is closed";
    PressBack();
    WaitUntil([] { return Sees("Target lost"); }, 3);
}

TEST_F(MainScreenTest, TheBuffEntranceCountsTheShieldDown) {
    Main().AddSubitemToNode<UIBuffItem>();
    Run(1);
    EXPECT_TRUE(Sees("2d 23:59:"));
    // The shield gets 60 seconds from now. Skipping 60 and running 6 more takes it past its end,
    // after which the icon stays and only the countdown goes.
    Player()["effectState"]["500009"] = Player().Now() + 60'000;
    Relogin();
    // The login builds a new main screen, so the entrance has to be added again.
    Main().AddSubitemToNode<UIBuffItem>();
    Skip(60);
    Run(6);
    EXPECT_TRUE(SeesNode("mSprBuff"));
    EXPECT_FALSE(SeesNode("mLayerBuffCD"));

    constexpr int32_t shield = 200408;
    ItemSystem& items = *Systems().Item();
    items.GetItemUseHandlerAgent().DoUseItem(items.BagItemManager().EnsureGetItemById(shield), "");
    WaitUntil([] { return bool(SeesNode("mLayerBuffCD")); });

    // The server ends the shield early, and the countdown has to go without waiting for its time.
    Player().Push("push.shield.break", DevValue::Object());
    WaitUntil([] { return !SeesNode("mLayerBuffCD"); });
}

}  // namespace
