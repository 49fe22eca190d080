#include "city/buildings/BuildingSystem.h"
#include "city/buildings/VisitBuildingController.h"
#include "city/buildings/control/BuildController.h"
#include "city/queues/QueueSystem.h"
#include "devserver/PlayTest.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "scene/core/SceneSystem.h"
#include "social/chat/ChatContext.h"
#include "ui/ViewParts.h"
#include "ui/main/UIMainTD.h"
#include "ui/main/entries/ChatNodeMini.h"
#include "ui/main/entries/UIBuffItem.h"

namespace {

class MainScreenTest : public PlayTest {
protected:
    static UIMainTD& Main() { return *UIManager::Instance().ActionBarViewMgr().GetActionBarView<UIMainTD>(); }
    static CurrentPlayerModel& Me() { return Systems().Player()->PlayerInfo; }
};

TEST_F(MainScreenTest, EachSceneHasItsPieces) {
    Skip(11);
    Run(3);
    Look("main-home");
    EXPECT_TRUE(SeesNode("TaskEnter"));
    EXPECT_FALSE(SeesNode("MonsterFindRect"));
    Press("World");
    Arrive(SceneType::BigMap);
    Look("main-world");
    EXPECT_TRUE(SeesNode("TDMenuBG1"));
    EXPECT_TRUE(SeesNode("MonsterFindRect"));
    EXPECT_FALSE(SeesNode("BuildQueue"));
    Press("Home");
    Arrive(SceneType::Home);
    EXPECT_TRUE(SeesNode("TDMenuBG2"));
    EXPECT_FALSE(SeesNode("TDMenuBG1"));
}

TEST_F(MainScreenTest, AVisitEndsOnTheMap) {
    Press("World");
    Arrive(SceneType::BigMap);
    Systems().Building()->GetVisitBuildingController().SendVisitInHomeCommand("200002");
    Arrive(SceneType::Visit);
    Look("main-visit");
    EXPECT_FALSE(Sees("Alliance"));
    Tap("GO_BACK");
    Arrive(SceneType::BigMap);
    EXPECT_TRUE(Sees("Alliance"));
}

TEST_F(MainScreenTest, MoreListsWhatBelongsThereAndClosesWithAnEntry) {
    Press("More");
    Look("main-more");
    EXPECT_TRUE(Sees("Settings"));
    EXPECT_FALSE(Sees("Kingdom"));
    Press("Bag");
    PressBack();
    EXPECT_FALSE(Sees("Settings"));
    EXPECT_TRUE(Sees("World"));
}

TEST_F(MainScreenTest, PowerCountsAndItsRowsLeadToWhereItIsRaised) {
    const int64_t power = Me().PowerModel.TotalPower.Value();
    Me().PowerModel.QuestPower.Add(1000);
    Run(0.3);
    EXPECT_EQ(TextOf("mPowerNumberText"), std::to_string(power));
    Run(1.5);
    EXPECT_EQ(TextOf("mPowerNumberText"), std::to_string(power + 1000));

    Tap("mSprPowerBG");
    Press("Troop power");
    Look("main-power");
    Press("Building power");
    EXPECT_FALSE(Sees("Train troops"));
    Press("Upgrade buildings");
    WaitUntil([] { return SeesNode("UpgradeMenuEntry/guidehand"); }, 5);
    Look("main-jump");
    TapAt(Part(0.5f, 0.82f));
    EXPECT_FALSE(SeesNode("guidehand"));
}

TEST_F(MainScreenTest, TheQueuesSlideOutAndFinishAJobForFree) {
    const Ref<BuildingModel> farm = Systems().Building()->DataProvider().GetBuildModelByPos(50);
    const int32_t level = farm->Level;
    Tap("ProgressBarQueues");
    Run(0.5);
    EXPECT_EQ(TextOf("Cell1"), "Idle Go");
    Systems().Building()->BuildController().TryUpgrade(farm->UUID, BuildCommandType::NORMAL, 0);
    WaitUntil([] { return TextOf("Cell1").ends_with("Speed Up"); }, 5);
    Look("main-queues");
    Skip(static_cast<double>(Systems().Queue()->Controller().GetQueue(farm->QueueUUid)->LeftTimeSeconds.Value() - 30));
    Press("Free");
    WaitUntil([&] { return farm->Level == level + 1; }, 5);
    Run(1);
    EXPECT_FALSE(Sees("Idle"));  // they have slid away
}

TEST_F(MainScreenTest, TheFireIsShownWhileItLasts) {
    Systems().Player()->WorldInfoDataProvider.WorldInfo.CityFireStamp = TimeHelper::GetWorldTimestampInSec() + 3;
    Run(1.5);
    EXPECT_TRUE(SeesNode("BurningButton"));
    Run(4);
    EXPECT_FALSE(SeesNode("BurningButton"));
}

TEST_F(MainScreenTest, TheChatShowsItsLastTwoLinesAndAReportPopsUp) {
    const auto line = [](const char* name, const char* tag, int32_t vip, std::string text) {
        auto msg = Make<Chat::IMMsgItem>();
        std::tie(msg->Name, msg->Asn, msg->Vip, msg->RealUsePureMsg) = std::tuple(name, tag, vip, text);
        return msg;
    };
    Main()
        .GetItemByType<ChatNodeMini>(EnumUIMainFragment::ChatMini)
        ->ShowMessageForMiniNode({line("Old", "", 0, "gone"), line("Ann", "ABC", 3, "Rally at noon"),
                                  line("Bob", "", 0, std::string(37, 'i'))});
    Main()
        .ItemsOf<BattleReportBubbleNode>(NodeNamed("BelowMenu/More"))
        .at(0)
        ->ShowBubbleContent("Victory", "You attacked Bob", true);
    Run(0.5);
    EXPECT_EQ(TextOf("MsgNode1"), "VIP3 (ABC)Ann:Rally at noon");
    EXPECT_EQ(TextOf("MsgNode2"), "Bob:" + std::string(36, 'i') + "...");
    EXPECT_TRUE(Sees("Victory"));
    Look("main-chat");
    Run(2);
    EXPECT_FALSE(Sees("Victory"));
}

TEST_F(MainScreenTest, TheBuffEntranceCountsTheShieldDown) {
    Main().AddSubitemToNode<UIBuffItem>();
    Run(1);
    EXPECT_TRUE(Sees("2d 23:59:"));
    Skip(3 * 86400);
    Run(6);
    EXPECT_TRUE(SeesNode("mSprBuff"));
    EXPECT_FALSE(SeesNode("mLayerBuffCD"));
}

}  // namespace
