/*
 * Tests the maze on two levels. The way tests run FindPath alone on tiny maps written as text. The
 * MazeTest cases play through the real pages against a test server: one wins a battle, takes its
 * chest and logs in again to see what was kept, the other starts from a prepared state and breaks
 * the last statues. Both walk with Walk, which waits until he stands still before anything is
 * checked.
 */
#include "activities/battles/maze/MazeMapController.h"
#include "activities/battles/maze/RTSMazeActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "battle/campaign/CampaignWalkTest.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/test/TestTables.h"

namespace {

using namespace Maze;

// The places on the way, each as y * 1000 + x.
std::vector<int32_t> WayThrough(const std::string& ground, std::pair<int32_t, int32_t> from,
                                std::pair<int32_t, int32_t> to) {
    // Commas part the cells of a row and bars the rows; the numbers are those of
    // EnumMazeMapRoadType. Both ends must be roads, since their models are dereferenced.
    UseTables({{"Rts_Maze_MapConfig", R"([{"Id": 1, "Map_Info": ")" + ground + "\"}]"}});
    MazeMapModel maze;
    maze.Init(1);
    return maze.FindPath(*maze.TryGetRoadModel(from.first, from.second), *maze.TryGetRoadModel(to.first, to.second));
}

TEST(MazeWayTest, IsAShortestOneAndTakesTheFirstDirection) {
    using Way = std::vector<int32_t>;
    // The ways by 1000, which is x 0, y 1, and by 1002, x 2, y 1, are equally long, so the order
    // of directions decides.
    EXPECT_EQ(WayThrough("0,1,0|1,0,1|0,1,0", {1, 0}, {1, 2}), Way({1, 1000, 2001}));  // left down comes first
    EXPECT_EQ(WayThrough("0,1,0|1,0,1|0,1,0", {1, 2}, {1, 0}), Way({2001, 1002, 1}));  // right up before left up
    EXPECT_EQ(WayThrough("0,1,0|3,0,1|0,1,0", {1, 0}, {1, 2}), Way({1, 1002, 2001}));  // that road leads elsewhere
    // The first road leads left down to the second, but the second has no exit right up. Two roads
    // are linked only when both lead to each other.
    EXPECT_EQ(WayThrough("0,2,0|3,0,0", {1, 0}, {0, 1}), Way());
    EXPECT_EQ(WayThrough("1", {0, 0}, {0, 0}), Way({0}));

    std::string crossings;  // with hundreds of millions of ways between two corners
    for (int32_t y = 0; y < 13; ++y)
        crossings +=
            std::string(y > 0 ? "|" : "") + (y % 2 ? "0,1,0,1,0,1,0,1,0,1,0,1,0" : "1,0,1,0,1,0,1,0,1,0,1,0,1");
    // Each step changes x and y by one, so the shortest way takes 12 steps, and with the start
    // that makes 13 places. A search that tried the ways one by one would not end in reasonable
    // time.
    EXPECT_EQ(WayThrough(crossings, {0, 0}, {12, 12}).size(), 13u);
}

class MazeTest : public CampaignWalk {
protected:
    MazeTest() { Downloads = true; }
    // State() finds the event's kept data under the same number.
    void BeforeLogin() override { Server->Activities = {57249}; }
    void SetUp() override {
        CampaignWalk::SetUp();
        AwaitDownloads();
        Run(2);
    }
    static RTSMazeActivity& Event() { return *GetActivity<RTSMazeActivity>(); }
    static MazeMapController& TheMaze() { return *Event().MapController; }
    DevValue& State() { return Player().Kept["activities"]["57249"]; }
    void OpenPage() {
        OpenEvent();
        // The model is none until the first reply, and the page has nothing to show before.
        WaitUntil([] { return Event().RefreshModel.Value() != nullptr; });
        Run(0.5);
    }
    static void Walk(int32_t x, int32_t y) {
        TheMaze().MoveToRoad(*TheMaze().MapModel.TryGetRoadModel(x, y));
        // He may stop short of x, y when a building stands in his way, so tests check where he is
        // by CurrentRoadModel.
        WaitUntil([] { return !TheMaze().IsMoving(); });
        Run(0.5);
    }
};

TEST_F(MazeTest, ABattleIsWonAndItsChestMakesTheTroopsStronger) {
    EnterMap();
    OpenPage();
    Look("maze-page");
    Press("Begin the exploration");
    Run(1);
    Look("maze");
    WaitUntil([] { return bool(Sees("The Overgrown Garden")); });  // a notice lies over it at first

    Walk(3, 19);
    // He was sent to 19003 and stands at x 2, y 20, one step before it: the enemies keep him off
    // their place.
    EXPECT_EQ(TheMaze().CurrentRoadModel->Index, 20002);
    EXPECT_TRUE(Sees("Enemies ahead"));
    Look("maze-enemies");
    Press("Attack");
    Run(2);
    Tap("m_btnTroops");
    Arrive(SceneType::RTSBattle);
    Run(1);
    EXPECT_TRUE(SeesNode("mNodeHero")) << "the card of a hero whom he attacks";
    Fight();
    Look("maze-won");
    Tap("mLabelContinue");
    Arrive(SceneType::RTSZone);
    WaitUntil([] { return TheMaze().CurrentRoadModel != nullptr; });
    Run(1);
    Look("maze-chest");

    // The same place again: now the chest of the battle he won stands there.
    Walk(3, 19);
    EXPECT_TRUE(Sees("Choose one"));
    Look("maze-buffs");
    Press("Sturdy");
    Press("OK");
    EXPECT_EQ(TheMaze().Rts->BuffDatas.size(), 1u);
    EXPECT_FALSE(TheMaze().MapModel.TryGetRoadModel(3, 19)->BuildMode->HasBuild());
    const auto wounded = TheMaze().Rts->TroopData.GetAllHeroTroopData();
    EXPECT_TRUE(std::ranges::any_of(wounded, [](const auto& hero) { return hero.hp < 1; }));
    Press("Strengths");
    Look("maze-strengths");
    PressBack();
    Press("Heroes");
    Look("maze-heroes");
    PressBack();

    // After a new login the buff, the emptied place and the number of wounded have to come from
    // the server, so the checks below show that it kept them.
    Relogin();
    EnterMap();
    OpenPage();
    Press("Tasks");
    EXPECT_TRUE(Sees("1/5"));
    Look("maze-tasks");
    // Counted before the claim, so that the test does not depend on what the bag holds already.
    const int32_t speedUps = Bag().GetItemCount(200201);
    Tap("mBtnGet", "Battles to win in the maze: 1");
    EXPECT_EQ(Bag().GetItemCount(200201), speedUps + 5);
    Press("The maze");
    Press("Continue");
    Run(1);
    EXPECT_EQ(TheMaze().Rts->BuffDatas.size(), 1u);
    EXPECT_FALSE(TheMaze().MapModel.TryGetRoadModel(3, 19)->BuildMode->HasBuild());
    EXPECT_EQ(TheMaze().Rts->TroopData.GetAllHeroTroopData().size(), wounded.size());
}

TEST_F(MazeTest, TheLastStatueEndsItAndASwitchTurnsTheTeleporter) {
    // He starts at index 6004, which is x 4, y 6. The state has to be complete before the page
    // asks for it.
    State().Merge({{"level", 10}, {"index", 6004}});
    // The place at 3, 5 lies between his start and the statue at 2, 4; a battle there would stop
    // him.
    for (const auto& [x, y] : {std::pair(3, 5), {5, 5}, {7, 3}}) {  // the battles there are won, and the chests taken
        const int32_t index = MazeMapModel::CoodToIndex(x, y);
        State()["won"].Add(index);
        State()["builds"].Add({{"type", 1}, {"index", index}, {"s", 1}, {"t", 1}});
    }
    OpenPage();
    Press("Continue");
    Run(1);
    // The server refuses the first try. The statue must then still stand, and a second walk to it
    // must work.
    Server->Answer("maze.map.build.status", {.errorCode = "code_without_text"});
    Walk(2, 4);
    EXPECT_TRUE(Sees("code_without_text"));
    PressBack();
    EXPECT_TRUE(TheMaze().MapModel.TryGetRoadModel(2, 4)->BuildMode->HasBuild());
    Walk(2, 4);
    EXPECT_TRUE(Sees("You have broken the stone guardian."));
    Walk(6, 4);

    // The same for the switch: after a refusal it can be used again.
    Server->Answer("maze.map.build.status", {.errorCode = "code_without_text"});
    Walk(8, 6);
    EXPECT_TRUE(Sees("code_without_text"));
    PressBack();
    Walk(8, 6);
    EXPECT_TRUE(Sees("a teleporter leads elsewhere now"));
    Walk(4, 6);  // by itself he would meet a battle
    Walk(0, 6);
    // He walked to x 0, y 6 and is now at x 8, y 4, where the teleporter took him.
    EXPECT_EQ(TheMaze().CurrentRoadModel->Index, 4008);
    Look("maze-island");
    Walk(7, 5);
    EXPECT_EQ(TheMaze().CurrentRoadModel->Index, 6004) << "another teleporter leads back, to what he has left there";
    Walk(0, 6);
    Walk(6, 2);
    EXPECT_TRUE(Sees("This maze is done!"));
    Look("maze-done");
    Press("OK");
    Run(1);
    // A finished maze is no longer a started one, so the page offers to begin instead of to
    // continue.
    EXPECT_FALSE(Event().RefreshModel.Value()->IsStartMap);
    EXPECT_TRUE(Sees("Begin the exploration"));
}

}  // namespace
