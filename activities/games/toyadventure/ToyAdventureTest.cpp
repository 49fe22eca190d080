/*
 * Plays the event through its pages: it presses what is visible, lets time run, and checks the
 * client's models, the commands sent and the texts on screen. Most tests start with OpenPage or
 * BeginAdventure and go on from there. Where play alone would not bring a case about, they change
 * the player's saved data, prepare an answer of the server or push a message.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/games/toyadventure/ActivityToyAdventure.h"
#include "devserver/PlayTest.h"
#include "social/chat/ChatSystem.h"

namespace {

using namespace ToyAdventure;

class ToyAdventureTest : public PlayTest {
protected:
    // The tests find the event's saved data under the same number, 57209. The alliance is needed
    // because the buttons to create or join a team only show an alert without one.
    void BeforeLogin() override {
        Server->Activities = {57209};
        JoinAlliance();
    }
    static ActivityToyAdventure& Event() { return *GetActivity<ActivityToyAdventure>(); }
    static EnumToyAdventureMonsterCellState StateOf(int32_t cell) {
        return Event().MonsterDataProvider.GetMonsterModel(cell)->GetState();
    }
    void OpenPage() {
        OpenEvent();
        WaitUntil([] { return SeesNode("toyadventuremainview"); });
        Run(1);
    }
    // Waits for the third member, since the start button refuses an incomplete team. Cell 102
    // turning Occupied shows that the map's data has arrived.
    void BeginAdventure() {
        OpenPage();
        Press("Create a team");
        WaitUntil([] { return Sees("Members: 3/3"); });
        Run(1);
        Look("toy-adventure-team");
        Press("Start");
        WaitUntil([] { return StateOf(102) == EnumToyAdventureMonsterCellState::Occupied; });
        Run(1);
    }
};

TEST_F(ToyAdventureTest, ThreeAlliesClimbATowerOfCells) {
    OpenPage();
    Look("toy-adventure");
    CloseWindows();
    BeginAdventure();
    Look("toy-adventure-map");

    Press("1-1");
    Press("Scout (free: 3)");
    Run(3);
    Press("1-1");
    Look("toy-adventure-cell");
    Press("Attack");
    Run(1);
    Look("toy-adventure-soldiers");
    Press("Attack");
    Run(1);
    EXPECT_EQ(Sent("adventure.fight").GetInt("id"), 101);
    EXPECT_EQ(StateOf(101), EnumToyAdventureMonsterCellState::UnderOccupation);
    Run(70);
    EXPECT_EQ(StateOf(101), EnumToyAdventureMonsterCellState::Occupied);
    EXPECT_TRUE(SeesNode("ReportBtn/RedPoint"));
    EXPECT_TRUE(SeesNode("RewardBtn/RedPoint"));

    Tap("BottomNode/ReportBtn");
    Run(1);
    Look("toy-adventure-reports");
    PressBack();
    EXPECT_FALSE(SeesNode("ReportBtn/RedPoint"));

    Tap("BottomNode/EnergyBtn");
    Run(1);
    Look("toy-adventure-level");
    Press("Upgrade");
    Run(2);
    EXPECT_EQ(Event().DataProvider.Level, 2);
    PressBack();

    Tap("BottomNode/RewardBtn");
    Run(1);
    Look("toy-adventure-tasks");
    // The button for the stage's reward is enabled only when all tasks are received, so the three
    // are claimed first. Each claim opens something that has to be closed before the next.
    for (int task = 0; task < 3; ++task) {
        Press("Claim");
        Run(2);
        PressBack();
    }
    Press("Claim the stage's reward");
    Run(2);
    EXPECT_EQ(Event().TaskViewModel.CurLv, 2);
    CloseWindows();

    // He holds two cells, so he has to leave one.
    OpenPage();
    Press("2-2");
    EXPECT_TRUE(Sees("You can't hold more cells"));
    Run(3);
    Press("1-1");
    Press("Give up");
    Run(70);
    EXPECT_EQ(StateOf(101), EnumToyAdventureMonsterCellState::Unlock);

    // Changes the saved run and logs in again, so the checks below see what is loaded anew: the
    // energy is 0, while level, quality and cell 102 have lasted.
    Player().Kept["activities"]["57209"]["run"].Merge({{"energy", 0}, {"at", Player().Now()}});
    Relogin();
    OpenPage();
    EXPECT_TRUE(Sees("0 / 2000"));
    EXPECT_EQ(StateOf(102), EnumToyAdventureMonsterCellState::Occupied);
    EXPECT_EQ(Event().DataProvider.Level, 2);
    EXPECT_EQ(Event().DataProvider.Quality, 2);
    Look("toy-adventure-later");
}

TEST_F(ToyAdventureTest, TheWoundedAreHealedAndSoldiersChangeTheirKind) {
    BeginAdventure();
    Player().Kept["activities"]["57209"]["run"]["hurt"]["1"] = 40;
    Tap("BottomNode/ArmyBtn");
    Run(1);
    Press("Wounded");
    Run(1);
    Look("toy-adventure-wounded");
    Press("Speed up");
    Run(1);
    Type("2");
    Look("toy-adventure-heal");
    Tap("Bottom/SpeedUpBtn");
    Run(1);
    // Typing 2 heals 20 of the 40 wounded.
    EXPECT_EQ(Event().SoliderDataProvider.SoliderModels[1].WoundSolider, 20);
    Player().Kept["activities"]["57209"]["run"]["hurt"]["1"] = 0;
    // Leaves the tab and comes back, so that the wounded are shown afresh after the saved number
    // was set to 0.
    Press("Toy Soldiers");
    Run(1);
    Press("Wounded");
    Run(1);
    Press("Speed up");
    Run(0.5);
    EXPECT_TRUE(Sees("No troops are wounded."));
    Press("Toy Soldiers");
    Run(1);
    Type("0", "Slider/InputField");
    Press("OK");
    EXPECT_TRUE(Sees("Choose a kind for each of your soldiers first."));
    CloseWindows();
    OpenPage();
    Player().Kept["activities"]["57209"]["run"]["events"].Add({{"id", 2}, {"p", 50}, {"t", 1700000000}});
    Tap("Top/Buff");
    Run(1);
    EXPECT_TRUE(Sees("You found 50 energy."));
    Look("toy-adventure-events");
}

TEST_F(ToyAdventureTest, WhoCannotSetOutGetsBackToHisTeam) {
    OpenPage();
    Press("Create a team");
    WaitUntil([] { return Sees("Members: 3/3"); });
    // The client still counts three members and lets him start, so the refusal comes from the
    // server. That Start can be pressed again proves he is back with his team. The second refusal
    // is the silent one, and the third try goes through because a prepared answer serves one
    // request.
    Server->Answer("get.adventure.map.data", {.errorCode = "toyadventure12"});  // a member has just left
    Press("Start");
    EXPECT_TRUE(Sees("Your team isn't complete"));
    PressBack();
    Server->Answer("get.adventure.map.data", {.errorCode = SFSCommand::IgnoreErrorCode});
    Press("Start");
    Run(1);
    Press("Start");
    WaitUntil([] { return StateOf(102) == EnumToyAdventureMonsterCellState::Occupied; });

    Server->Answer("get.adventure.map.data", {.errorCode = SFSCommand::IgnoreErrorCode});
    Event().SendGetAdventureMapDataCmd();
    Run(1);
    EXPECT_TRUE(SeesNode("toyadventuremonsterview")) << "he is on his way";
}

TEST_F(ToyAdventureTest, ARefusedMapLeavesTheLeaderInNoTeamThatIsOver) {
    BeginAdventure();
    // The refusal is held back for a second, and the push ends the adventure meanwhile. When it
    // arrives, it must not bring the finished team back.
    Server->Answer("get.adventure.map.data", {.delay = 1, .errorCode = "E000003"});
    Event().SendGetAdventureMapDataCmd();
    Player().Push("push.adventure.reward", DevValue::Object());
    Run(2);
    CloseWindows();
    OpenPage();
    EXPECT_TRUE(Sees("Create a team"));
}

TEST_F(ToyAdventureTest, WhoCompletesATeamSetsOutWithIt) {
    OpenPage();
    Press("Join a team");
    Look("toy-adventure-teams");
    Press("Join");
    Run(1);
    EXPECT_TRUE(Sees("Members: 3/3"));
    Look("toy-adventure-member");
    // Start is not pressed here: by joining as the last member he sets out with the others.
    WaitUntil([] { return StateOf(102) == EnumToyAdventureMonsterCellState::Occupied; });
    Run(120);
    EXPECT_EQ(StateOf(204), EnumToyAdventureMonsterCellState::Occupied) << "his companions climb, too";
    Look("toy-adventure-companions");
}

TEST_F(ToyAdventureTest, AnAllysCallInTheChatLeadsIntoHisTeam) {
    Run(32);  // the ally calls half a minute after the login
    Systems().Chat()->ShowChatView(Chat::EnumChatTab::Alliance);
    Run(1);
    Tap("mMsgTouchNode", "Our team for the toy adventure has room for one more. Who wants to come along?");
    Run(1);
    EXPECT_TRUE(Sees("Members: 3/3"));
}

TEST_F(ToyAdventureTest, ACellThatIsTakenWhileItsMonsterRecoversIsHis) {
    BeginAdventure();
    const auto fight = [](int32_t soldiers) {
        SFSObject some;
        some.PutInt("t", 0);
        some.PutInt("n", soldiers);
        SFSArray army;
        army.AddSFSObject(some);
        Event().SendAdventureFightCmd(101, army);
        Run(1);
    };
    // One soldier doesn't take the cell and leaves it Attacking. The 50 sent right after do,
    // without waiting for the monster to recover.
    fight(1);
    EXPECT_EQ(StateOf(101), EnumToyAdventureMonsterCellState::Attacking);
    fight(50);
    EXPECT_EQ(StateOf(101), EnumToyAdventureMonsterCellState::UnderOccupation);
}

TEST_F(ToyAdventureTest, ACellTouchesTwoBelowTwoBesideAndTwoAboveIt) {
    using Map = ToyAdventureMonsterDataProvider;
    // A cell's number is its row times 100 plus its place, and the expected order counts. For 302
    // the offsets are -100, -99, -1, +1, +99 and +100. Those that hit no cell drop out: 101 has no
    // row below, 1001 is alone at the top, and 7 belongs to no row.
    EXPECT_EQ(Map::GetNeighorList(302), (std::vector<int32_t>{202, 203, 301, 303, 401, 402}));
    EXPECT_EQ(Map::GetNeighorList(101), (std::vector<int32_t>{102, 201}));
    EXPECT_EQ(Map::GetNeighorList(1001), (std::vector<int32_t>{901, 902}));
    EXPECT_EQ(Map::GetNeighorList(7), std::vector<int32_t>());
}

}  // namespace
