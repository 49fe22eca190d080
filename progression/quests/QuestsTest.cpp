/*
 * Plays through the quests as a player would, with a development server on the other side. A test
 * changes the player's data there and logs in again, or raises an event, then presses what is on
 * the screen and compares the screen, the commands sent and the models. Replies that are to be
 * late, refused or lost are arranged with Server->Answer before the press that asks for them. The
 * test of the road at the end needs no game, only numbers.
 */
#include "alliance/cooperation/tasks/AllianceTaskModel.h"
#include "battle/modes/RTSPlugProgress.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/items/ItemSystem.h"
#include "city/items/shop/ApproachOfAchieving.h"
#include "devserver/PlayTest.h"
#include "progression/quests/QuestSystem.h"
#include "progression/quests/jumps/ActivityTaskTypes.h"
#include "progression/quests/jumps/QuestGoSpec.h"
#include "progression/quests/views/DailyQuestRoad.h"
#include "progression/tutorial/QuestJumperController.h"
#include "towerdefence/tables/BattleBeans.h"
#include "ui/tools/Sight.h"

namespace {

class QuestsTest : public PlayTest {
protected:
    static QuestSystem& System() { return *Systems().Quest(); }
    // Needs a running jump. It returns a copy, so the next jump doesn't change what a test has
    // already read.
    static IJumpData Jump() { return QuestJumperController::Current()->RunningJumper.value().JumpData; }
    // Reports a deed on the server's side, not through the client, then gives the resulting push
    // half a second to arrive before the test goes on.
    void Do(const char* kind, int32_t count) {
        Player().Raise("deed", {{"kind", kind}, {"count", count}});
        Run(0.5);
    }
    // The day's quests are asked for only a second after the login, so the page is opened once
    // they are there. Without a tab, the page stays on the one it opens with.
    static void OpenQuests(std::string_view tab = "") {
        WaitUntil([] { return !System().DailyQuestDataController.AllDailyQuestModels.IsEmpty(); });
        Tap("m_targetBG");
        if (!tab.empty()) Press(tab);
    }
    // The first tap may show the chapter's picture instead of its tasks. In that case the picture
    // has to be pressed away and the bar tapped again.
    static void OpenChapter() {
        Tap("touchNode");
        if (!Sees("Tap to continue")) return;
        Press("Tap to continue");
        Tap("touchNode");
    }
};

// Goes through a whole chapter: picture, jump to the building, upgrade, claim of the task, claim
// of the chapter and start of the next. The main building is put back to level 1 so that just one
// of the three tasks is open.
TEST_F(QuestsTest, TheFirstChapterLeadsToAnUpgradeAndItsReward) {
    Player().Kept["quests"]["chapter"] = 1;
    Player()["building"].Get("uuid", "b1")["level"] = 1;
    Relogin();
    Press("[Chapter 1] The City Wakes (2/3)");
    Look("quests-intro");
    PressBack();
    EXPECT_FALSE(Sees("Tap to continue") || Sees("leave the game")) << "the key turns the picture over, like a press";
    OpenChapter();
    Look("quests-chapter");
    Press("Go", "Command Centre");
    WaitUntil([] { return Sees("Upgrade"); });
    EXPECT_EQ(Jump().BuildingType, EnumBuildingType::MAIN);

    // Upgrades through the controller, since the test is about the quest and not the upgrade
    // window. The skipped 600 seconds cover the time of building.
    Systems().Building()->BuildController().TryUpgrade("b1", BuildCommandType::NORMAL, 0);
    Run(1);
    Skip(600);
    WaitUntil([] { return Sees("(3/3)"); });
    Run(3);
    CloseWindows();
    OpenChapter();
    Press("Claim", "Command Centre");
    EXPECT_EQ(Sent("task.reward.get").GetUtfString("id"), "600001");
    EXPECT_TRUE(SeesNode("mSprDuiGou"));
    // A second login shows that the server has kept the claim, and that the mark isn't only a
    // state of the client.
    Relogin();
    OpenChapter();
    EXPECT_TRUE(SeesNode("mSprDuiGou"));

    // Read after the single task was claimed, so that the 50 gold below come from the chapter
    // alone.
    const int64_t gold = Gold();
    Press("Claim all");
    EXPECT_EQ(Sent("task.chapter.reward").GetInt("ncid"), 2);
    EXPECT_TRUE(Sees("Chapter 1 complete"));
    EXPECT_EQ(Gold(), gold + 50);
    Look("quests-chapter-reward");
    Press("OK");
    EXPECT_TRUE(Sees("Smoke on the horizon"));
    // The opening text of the new chapter has to go by itself: nothing is pressed in these ten
    // seconds.
    Run(10);
    EXPECT_FALSE(Sees("Smoke on the horizon"));
    EXPECT_TRUE(Sees("[Chapter 2]"));
}

// Logs in while the only lumber mill is being raised from level 1. The task that it fulfils must
// count as done before, and still after the login, when the data come afresh from the server.
TEST_F(QuestsTest, ABuildingStillCountsDuringItsFirstUpgrade) {
    Player().Kept["quests"]["chapter"] = 1;
    Player()["building"].Get("uuid", "b9")["level"] = 1;  // his only lumber mill
    Relogin();
    EXPECT_TRUE(Sees("(3/3)"));
    Systems().Building()->BuildController().TryUpgrade("b9", BuildCommandType::NORMAL, 0);
    Run(1);
    Relogin();
    // Shows that the upgrade is still running; otherwise the last check might only see a finished
    // building.
    EXPECT_EQ(Player()["building"].Get("uuid", "b9")["opType"].Int(), 1);
    EXPECT_TRUE(Sees("(3/3)"));
}

// Between two chapters the bar first gives the level that the next one needs. Once that has been
// read, it shows the recommended quest, which a press either claims or jumps to, depending on its
// state.
TEST_F(QuestsTest, AChapterThatWaitsForALevelLeavesTheBarToTheRecommendedQuest) {
    OpenChapter();
    Press("Claim all");
    Press("OK");
    EXPECT_FALSE(Sees("Tap to continue"));
    Look("quests-unlock-hint");
    Press("The next chapter begins at Command Centre level 17");
    Look("quests-chapter-locked");
    PressBack();
    EXPECT_FALSE(Sees("The next chapter begins")) << "he has read it";
    const Ref<QuestModel> recommended = System().QuestDataController.GetRecommendQuestModel();
    // Only the client's model is changed, so the press sends a claim, which the server is told to
    // refuse after three seconds. Until then the bar shows that it is busy, and afterwards it must
    // be usable again.
    recommended->State = QuestState::COMPLETE;
    Server->Answer("task.reward.get", {.delay = 3, .errorCode = "quest_not_complete"});
    Press(recommended->GetName());
    EXPECT_FALSE(Sight().Named("touchNode/busyIndicator").empty());
    Run(3);
    PressBack();
    EXPECT_FALSE(SeesNode("touchNode/busyIndicator"));
    // The same press now has to jump. CanClaim also holds when CurValue has reached MaxValue, so
    // this works only with a quest whose goal is still ahead.
    recommended->State = QuestState::ACCEPT;
    Press(recommended->GetName());
    EXPECT_EQ(recommended->State, QuestState::ACCEPT);
    EXPECT_EQ(Jump().BuildingType, EnumBuildingType::WOOD);
}

// Claims one quest in the list and another on its own page. A refused claim must leave the button
// usable, and a second tap during a slow claim must send nothing.
TEST_F(QuestsTest, QuestsAreClaimedInTheListAndOnTheirPage) {
    Player().Kept["quests"]["taken"].RemoveIf([](const DevValue& id) { return id.Int() == 601049; });
    Relogin();  // that one didn't exist when he took the next one's reward, and isn't offered now
    OpenQuests();
    Look("quests-main");
    EXPECT_EQ(System().RedDotInfo->NormalRedDotNumber.Value(), 2);
    Server->Answer("task.reward.get", {.errorCode = "quest_not_complete"});
    Tap("mBtnReward", "Wall to level 10");
    PressBack();
    EXPECT_FALSE(SeesNode("busyIndicator"));
    Server->Answer("task.reward.get", {.delay = 3});
    Tap("mBtnReward", "Wall to level 10");
    Tap("mBtnReward", "Wall to level 10");
    Run(6);
    // One command was refused and one was granted; the double tap has added no third.
    EXPECT_EQ(AllSent("task.reward.get").size(), 2u);
    EXPECT_FALSE(Sees("Wall to level 10"));

    Tap("touchArea", "stage 25");
    Look("quests-detail");
    Tap("mBtnReward");
    Run(3);
    EXPECT_TRUE(Sees("Recommended"));
    EXPECT_EQ(System().RedDotInfo->NormalRedDotNumber.Value(), 1);
    // After a new login the number comes from the server's data, so an equal number shows that
    // both sides agree.
    Relogin();
    EXPECT_EQ(System().RedDotInfo->NormalRedDotNumber.Value(), 1);
}

// Marks each main quest of the kingdom as claimed before the login, so the bar has none to
// recommend and the list is empty. Both must say so rather than show a blank.
TEST_F(QuestsTest, WhoHasDoneAllQuestsIsToldSo) {
    DevValue& taken = Player().Kept["quests"]["taken"];
    for (const DevValue& quest : Player().Kingdom()["quests"]["main"]) taken.Add(quest["id"]);
    Player().Kept["quests"]["chapter"] = 6;
    Relogin();
    WaitUntil([] { return Sees("All main quests are done"); });
    OpenQuests();
    EXPECT_TRUE(SeesNode("mEmpty"));
    Look("quests-none");
}

// Follows quests of different kinds to their goals, then checks that jumps made one after another
// don't get in each other's way.
TEST_F(QuestsTest, GoLeadsToASeatABarracksTheMapAndTheTowers) {
    // The list is scrolled first, as the quest may lie outside the visible part. Two seconds then
    // leave time for the view to close and the camera to turn.
    const auto go = [](std::string_view quest) {
        OpenQuests();
        ScrollTo(quest);
        Tap("mBtnGo", quest);
        Run(2);
    };
    go("Sawmill");
    // A quest for a building that he lacks leads to an empty seat, and its jump ends when he
    // builds there.
    EXPECT_EQ(QuestJumperController::Current()->RunningJumper->ListeningEvent,
              QuestJumperPlayerEvent::HomeBuilding_CreateBuild);
    // Opens the menu of another building first, so that the jump to the seat has one to close.
    TapBuilding(EnumBuildingType::WATCH_TOWER);
    OpenTileJumper().Goto();
    Run(2);
    EXPECT_TRUE(SeesNode("guidehand"));
    EXPECT_FALSE(SeesNode("UpgradeMenuEntry")) << "the menu would lie over the seat";
    go("Train 20");
    EXPECT_EQ(Jump().BuildingType, EnumBuildingType::BARRACK1);
    EXPECT_EQ(Jump().Para2, 20000);
    go("Hunt ");
    EXPECT_GE(Sight().Named("Image_shouzhi").at(0)->whole.y, 0) << "the lower edge cuts it off";
    // Points at the button a second time. The children of its parent are counted to show that the
    // new hand replaces the old one instead of joining it.
    IndicateClickWorld(/*showHandOnFindBtn=*/true).Goto();
    Run(0.1);
    const std::vector<Ref<Node>> onTheButton = NodeNamed("guidehand")->Parent()->Children();
    EXPECT_EQ(std::ranges::count_if(onTheButton, [](auto& node) { return node->Name() == "guidehand"; }), 1);
    const QuestJumper toTheTowers = QuestGoSpec::GetQuestJumper(*QuestConfig::GetDataById(601052));
    // Counted beforehand, so that only the commands of the two jumps below matter. The first
    // enters the battle; the second starts inside it and must not enter again.
    const size_t before = AllSent("td.enter").size();
    toTheTowers.Goto();
    Arrive(SceneType::TDBattle);
    Run(2);
    toTheTowers.Goto();
    Run(2);
    EXPECT_EQ(AllSent("td.enter").size(), before + 1) << "the battle would lose its save";
}

// A hand that points at a button must vanish when that button is pressed, in the city as well as
// on the world map.
TEST_F(QuestsTest, AHandGoesOnceItsButtonIsPressed) {
    constexpr int32_t monsters = 2, ofAnyKind = -1;
    UseResToolJumper().Goto();
    Run(0.5);
    EXPECT_TRUE(SeesNode("m_foodIcon/guidehand"));
    Tap("m_foodBarNode");
    PressBack();
    EXPECT_FALSE(SeesNode("m_foodIcon/guidehand"));
    HeroViewJumper().Goto();
    EXPECT_FALSE(QuestJumperController::Current()->RunningJumper) << "the heroes are open already";
    CloseWindows();

    Press("World");
    Arrive(SceneType::BigMap);
    // With no jump left running, the hand seen below can come only from GotoJump.
    QuestJumperController::Current()->RunningJumper.reset();
    Systems().Item()->GetApproachOfAchievingController().GotoJump(monsters, ofAnyKind);
    Run(0.5);
    EXPECT_TRUE(SeesNode("guidehand"));
    Tap("MonsterRewardCloseButton");
    PressBack();
    EXPECT_FALSE(SeesNode("guidehand"));
}

// After the jump, a tap on the empty seat must offer the building that the quest wants, not just
// the first in the list.
TEST_F(QuestsTest, TheSeatToWhichAQuestLeadsOffersWhatItAsksFor) {
    BuildController& builder = Systems().Building()->BuildController();
    builder.TryUnlock(3);
    // The seats appear only when the server has answered the unlocking, and begin() below needs at
    // least one.
    WaitUntil([&] { return !builder.GetOpenTiles(EnumBuildingType::WOOD).empty(); });
    OpenQuests();
    ScrollTo("Sawmill");
    Tap("mBtnGo", "Sawmill");
    Run(3);
    const int32_t pos = *builder.GetOpenTiles(EnumBuildingType::WOOD).begin();
    const auto seat = Systems().Building()->LogicCtrl().GetBuildingLogicByPos(pos);
    // The seat's place on the screen is worked out only now, after the camera has come to rest; an
    // earlier one would miss it.
    TapAt(OnScreen(seat->BuildingRenderer()->Center->Position()));
    Run(1);
    EXPECT_EQ(TextOf("m_nameLabel"), "Sawmill");
}

// Follows one box from too few points to its claim, then passes midnight twice: once after the
// claim, and once with a box that was full but left closed.
TEST_F(QuestsTest, ADailyQuestOpensABoxAndTheNextDayAllIsNew) {
    const DailyQuestDataController& daily = System().DailyQuestDataController;
    DailyTaskJumper().Goto();
    OpenQuests();
    // The figure's place before any points, to show later that it has moved along the road.
    const float start = NodeNamed("mSprPlayer")->LocalPosition().x;
    Tap("RewardNode1");
    EXPECT_TRUE(Sees("Not yet"));
    Do("train", 100);
    EXPECT_TRUE(Sees("Train soldiers (100/200)"));
    EXPECT_FALSE(Sees("Not yet")) << "he got the points while the box was on the screen";
    PressBack();
    EXPECT_GT(NodeNamed("mSprPlayer")->LocalPosition().x, start);
    Do("research", 1);
    Run(6);
    Look("quests-daily");
    Press("Train soldiers");
    // Half of the 200 soldiers bring half of the quest's 30 points.
    EXPECT_TRUE(Sees("Points: 15/30"));
    Look("quests-daily-quest");
    PressBack();

    EXPECT_EQ(System().RedDotInfo->DailyRedDotNumber.Value(), 1);
    Tap("RewardNode1");
    Look("quests-daily-box");
    Press("Claim");
    EXPECT_EQ(Sent("get.daily.task.batch.reward").GetUtfString("id"), "720001");
    EXPECT_EQ(daily.AllDailyQuestBoxModels[0]->State, BoxQuestState::BOX_QUEST_GET_REWARD);
    EXPECT_EQ(System().RedDotInfo->DailyRedDotNumber.Value(), 0);

    Skip(86400);
    WaitUntil([] { return Sees("Points: 0"); });
    EXPECT_EQ(daily.AllDailyQuestBoxModels[0]->State, BoxQuestState::BOX_QUEST_UN_COMPLETE);
    Run(3);
    // One request belongs to the login and one to the new day; more would mean that the page keeps
    // asking.
    EXPECT_EQ(AllSent("get.daily.task").size(), 2u);

    CloseWindows();
    Do("train", 100);
    Do("research", 1);
    EXPECT_EQ(System().RedDotInfo->DailyRedDotNumber.Value(), 1);
    Skip(86400);
    // Checked right after midnight without waiting for new data, because the change of day itself
    // makes the badges count again.
    EXPECT_EQ(System().RedDotInfo->DailyRedDotNumber.Value(), 0) << "a box that he left closed is gone";
    // A push keeps the greater count and never takes HasComplete back, so yesterday's models would
    // still be complete if the new day hadn't replaced them.
    Do("train", 1);
    Run(1);
    EXPECT_EQ(std::ranges::count_if(daily.GetSortedDailyQeusts(), [](auto& quest) { return quest->HasComplete; }), 0)
        << "what he did yesterday doesn't count";
}

// The reply that comes around midnight still holds the old day's quests. The open page must show
// no points all the same.
TEST_F(QuestsTest, AnOpenPageDoesNotTakeYesterdaysQuestsForThoseOfTheNewDay) {
    OpenQuests("Daily");
    Do("research", 1);
    // Without points before midnight, the last check would pass even if nothing were reset.
    WaitUntil([] { return !Sees("Points: 0"); });
    Server->Answer("get.daily.task", {.delay = 1.2});  // at midnight, still with yesterday's
    BeginNextDay();
    EXPECT_TRUE(Sees("Points: 0"));
}

// The reply to the claim is lost along with the connection. The list is asked for again after the
// reconnect, and only that can tell the client that the box has been claimed.
TEST_F(QuestsTest, ABoxWhoseRewardALostLineTookIsOpenOnceItIsBack) {
    DailyQuestDataController& daily = System().DailyQuestDataController;
    WaitUntil([&] { return !daily.AllDailyQuestModels.IsEmpty(); });
    Do("train", 100);
    Do("research", 1);
    WaitUntil([&] { return daily.AllDailyQuestBoxModels[0]->State == BoxQuestState::BOX_QUEST_COMPLETE; });
    Server->Answer("get.daily.task.batch.reward", {.drop = "unknown"});
    daily.GetBoxReward(*daily.AllDailyQuestBoxModels[0]);
    WaitUntil([&] { return daily.AllDailyQuestBoxModels[0]->State == BoxQuestState::BOX_QUEST_GET_REWARD; });
    EXPECT_EQ(System().RedDotInfo->DailyRedDotNumber.Value(), 0);
}

// As with the box, the list read after the reconnect has to make up for the lost reply, here by
// showing the step that follows.
TEST_F(QuestsTest, AnAchievementWhoseRewardALostLineTookGoesOnToItsNextStep) {
    AchievementDataController& achievements = System().AchievementDataController;
    WaitUntil([&] { return !achievements.AllAchievementModels.IsEmpty(); });
    const Ref<AchievementModel> founder = achievements.AllAchievementModels[1];
    ASSERT_TRUE(founder->CanClaim());
    Server->Answer("achieve.reward", {.drop = "unknown"});
    achievements.SendAchieveGetRewardCommand(founder);
    // This compares two objects: the list must hold a new model, while founder keeps the old step.
    // If the old model were changed in place, the levels would stay equal and the wait would never
    // end.
    WaitUntil([&] { return achievements.AllAchievementModels[1]->Config->Level == founder->Config->Level + 1; });
}

// The list is asked for just before the claim, so its reply replaces the model that the claim
// still holds. Neither the old nor the new one may be claimable afterwards, or the reward could be
// asked for twice.
TEST_F(QuestsTest, TheLastStepCanBeClaimedOnceThoughTheListIsReadMeanwhile) {
    AchievementDataController& achievements = System().AchievementDataController;
    WaitUntil([&] { return !achievements.AllAchievementModels.IsEmpty(); });
    const Ref<AchievementModel> founder = achievements.AllAchievementModels[1];
    achievements.SendAchieveGetCommand();  // as after a short loss of the line
    // A reply without "next" is how the server says that the series has no further step.
    Server->Answer("achieve.reward", {.without = {"next"}});
    achievements.SendAchieveGetRewardCommand(founder);
    WaitUntil([&] { return !founder->CanClaim(); });
    EXPECT_NE(achievements.AllAchievementModels[1], founder);
    EXPECT_FALSE(achievements.AllAchievementModels[1]->CanClaim());
}

// The list is emptied so that the step in the push is the only one that can be counted. It comes
// without a start or an end, and IsVisible hides a step only if its start is still to come.
TEST_F(QuestsTest, AnAchievementWithoutAnEndIsListed) {
    AchievementDataController& achievements = System().AchievementDataController;
    WaitUntil([&] { return !achievements.AllAchievementModels.IsEmpty(); });
    const std::string step = std::to_string(achievements.AllAchievementModels[1]->CurrentItemId);
    achievements.AllAchievementModels.Clear();
    Player().Push("push.achieve.complete", {{"achieve", DevValue::List({DevValue{{"id", step}, {"num", 0}}})}});
    WaitUntil([&] { return achievements.GetVisibleAchievements().size() == 1; });
}

// The deed happens while its quest is still locked, so it brings no points yet. When the main
// building reaches level 18 the quest opens with the deed counted, which gives the 10 points.
TEST_F(QuestsTest, ADailyQuestCountsWhatWasDoneBeforeItsLevel) {
    Do("buy", 1);
    OpenQuests("Daily");
    EXPECT_TRUE(Sees("Points: 0"));
    DevValue& main = Player()["building"].Get("uuid", "b1");
    main["level"] = 18;
    Player().Raise("building.done", main);
    WaitUntil([] { return Sees("Points: 10"); });
}

// Sets the last stage won to two and then to one before the end. With 30 stages that would be 28,
// where the quest is offered, and 29, where it has to be gone.
TEST_F(QuestsTest, TheDayAsksForNewStagesOnlyWhileEnoughAreLeft) {
    constexpr int32_t newStages = 700007;
    const auto& quests = System().DailyQuestDataController.AllDailyQuestModels;
    WaitUntil([&] { return !quests.IsEmpty(); });
    const auto stages = static_cast<int32_t>(TD::t_mapBean::GetKeys().size());
    for (int32_t left : {2, 1}) {
        Player()["td_info"]["m_l"] = stages - left;
        Player().Raise("building.done", Player()["building"].Get("uuid", "b1"));  // which sends the day's quests
        Run(0.5);
        EXPECT_EQ(quests.Has(newStages), left == 2) << "the quest asks for two";
    }
}

// Claims steps of two series. Each makes way for its next step, while the series keep their places
// in the list and their counts go on.
TEST_F(QuestsTest, AClaimedAchievementShowsItsNextStep) {
    const int64_t gold = Gold();
    OpenQuests("Achievements");
    Look("quests-achievements");
    Server->Answer("achieve.reward", {.delay = 5});
    Press("Claim", "Founder, rank 3");
    EXPECT_TRUE(SeesNode("busyIndicator"));
    Look("quests-achievement-claimed");
    WaitUntil([&] { return Gold() == gold + 225; });
    EXPECT_FALSE(SeesNode("busyIndicator"));
    Do("train", 39'500);
    Run(6);
    Press("Claim", "Warlord, rank 4");
    EXPECT_EQ(System().AchievementDataController.AllAchievementModels[1]->Config->Level, 4);
    // The claim of rank 4 doesn't start the count again: the 39,500 soldiers are added to the
    // 10,600 from before, and the next step shows them all.
    EXPECT_EQ(System().AchievementDataController.AllAchievementModels[2]->CurrentNum, 50'100);
}

// A fresh player has hardly any buildings, so this tries the jumps and texts that must cope with a
// missing one.
TEST_F(QuestsTest, TheNewPlayerBeginsWithTheFirstChapterAndHisMainBuilding) {
    PlayAs("new");
    const ChapterQuestController& chapter = System().ChapterQuestController;
    ASSERT_TRUE(chapter.IsChapterOpen());
    EXPECT_EQ(chapter.QuestModels().at(0)->GetName(), "Upgrade the Command Centre to level 2");
    EXPECT_FALSE(chapter.IsChapterAllComplete());
    // No purpose is given, yet the jump to the recommended building has to carry one, so that its
    // menu knows where to point.
    EXPECT_EQ(QuestGoSpec::GetRecommendBuildJumper(EnumQuestType2::None).JumpData.QuestType2, EnumQuestType2::UPGRADE);
    // Instead of a jump he gets a message, which the next line looks for.
    EXPECT_FALSE(QuestGoSpec::GetQuestJumper(16, 0)) << "he has no such barracks";
    EXPECT_TRUE(Sees("You don't have this building yet."));
    EXPECT_EQ(QuestGoSpec::GetQusetDes("breaking_limits_building", 44, {"18", "425000"}, ""),
              "Upgrade Helicopter Base to level 18");
}

// Events and alliance tasks name their goals by numbers and texts of their own. Each has to end at
// the right building, or at no jump when the goal can't be found.
TEST_F(QuestsTest, TasksOfEventsAndAlliancesFindTheirBuildingsAndWords) {
    using enum ActivitySevendayTrainGotoType;
    using enum EnumBuildingType;
    const Ref<AllianceTaskModel> task = Make<AllianceTaskModel>();
    task->ID = 6100010, task->GoType = 1, task->Go = 424000;
    const std::pair<QuestGoSpec::Jump, EnumBuildingType> jumps[] = {
        {QuestGoSpec::DoJump(LEVEL_UP_BUILDING, {"423000|5"}), BARRACK1},
        {QuestGoSpec::DoJump(CURE_ARMY, {""}), HOSPITAL},
        {QuestGoSpec::DoJump(TRAIN_BOW_SOLDIER), BARRACK3},
        {QuestGoSpec::GetQuestJumper(18, 0), BARRACK4},
        {QuestGoSpec::GetAllianceTaskQuestJumper(*task), BARRACK2}};
    // Here value() fails the test if a goal gave no jump at all.
    for (const auto& [jumper, building] : jumps) EXPECT_EQ(jumper.value().JumpData.BuildingType, building);
    EXPECT_FALSE(QuestGoSpec::DoJump(LEVEL_UP_BUILDING));
    EXPECT_FALSE(QuestGoSpec::GetQuestJumper(52, 0));
    // The same pattern under three kinds: 15 turns the second parameter into the name of a
    // resource, 0 leaves the places unfilled, and 45 puts the parameters in as they are.
    EXPECT_EQ(QuestGoSpec::GetQusetDes("163917", 15, {"7", "0"}, ""), "Chapter 7 of Wood");
    EXPECT_EQ(QuestGoSpec::GetQusetDes("163917", 0, {"1", "2", "3"}, ""), "Chapter {0} of {1}");
    EXPECT_EQ(QuestGoSpec::GetQusetDes("163917", 45, {"1", "2"}, ""), "Chapter 1 of 2");
}

// The goal lies five places ahead of where the player stands, but the server's count of 99 says
// that it is done. GetName changes CurValue, so a second call works on the result of the first and
// must not fall back to the player's position.
TEST_F(QuestsTest, ACampaignQuestThatIsDoneStaysSoWhenItIsShownAgain) {
    // Declared before the quest, which keeps the row's address and not a copy.
    QuestConfigLine row;
    row.Name = "163917";  // "Chapter {0} of {1}"
    row.Type2 = EnumQuestType2::RTS_X_CHAPTER_X_WIN;
    SFSObject task;
    task.PutInt("num", 99);
    task.PutUtfString("p1",
                      Format("{0}-{1}", RTSPlugProgress::CurrentChapter(), RTSPlugProgress::CurrentPosition() + 5));
    const Ref<QuestModel> quest = Make<QuestModel>();
    quest->ParseFromClient(row);
    quest->ParseFromServer(task);
    for (int showing = 0; showing < 2; ++showing) {
        quest->GetName();
        EXPECT_EQ(quest->CurValue, RTSPlugProgress::CurrentPosition() + 5);
    }
}

// The figure moves in proportion to the points along the road between two boxes, round a bend
// where there is one. From 40 to 60 points the way is 20 long, by (30, 0): 45 points are 5 along
// it, at (25, 0), and 55 are 15 along it, at (30, 5).
TEST(DailyQuestRoadTest, TheSoldierWalksRoundTheBends) {
    const DailyQuestRoad road{{0, 0, 0},
                              {{10, 0, 0}, {20, 0, 0}, {30, 10, 0}, {20, 20, 0}, {10, 20, 0}, {0, 30, 0}},
                              {{30, 0, 0}, {30, 20, 0}, {0, 20, 0}}};
    // With five boxes the third place stays unused. From 40 to 80 points the way is then 40 long
    // and passes two bends, so 60 points lie halfway, at (30, 10).
    const std::vector<int32_t> six{20, 40, 60, 80, 100, 120}, five{20, 40, 80, 100, 120};
    const std::tuple<int32_t, std::vector<int32_t>, float, float> cases[] = {
        {0, six, 0, 0}, {45, six, 25, 0}, {55, six, 30, 5}, {999, six, 0, 30}, {60, five, 30, 10}, {80, five, 20, 20}};
    for (const auto& [points, boxes, x, y] : cases) {
        EXPECT_FLOAT_EQ(road.PlaceOf(points, boxes)->x, x) << points;
        EXPECT_FLOAT_EQ(road.PlaceOf(points, boxes)->y, y) << points;
    }
    // The road has no layout for four boxes, so it gives no place instead of a wrong one.
    EXPECT_FALSE(road.PlaceOf(10, {20, 40, 60, 80}));
}

}  // namespace
