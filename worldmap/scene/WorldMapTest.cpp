/*
 * Plays the world map against a test server and checks from outside where the camera, the scene,
 * the clouds and the requests end up. A test enters by EnterWorldWithCheck, a relogin or a scene
 * switch, lets frames or seconds pass, then reads the result from the layer, the navigation
 * controller or the list of sent commands. A prepared answer has to be set before the step that
 * sends its command. Systems, layers and UIManager are reached through shared accessors, so tile
 * listeners that refer to a test's locals are cleared before the test ends.
 */
#include "app/SystemRegistration.h"
#include "devserver/PlayTest.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/ui/Image.h"
#include "login/LoginSystem.h"
#include "login/session/SessionSystem.h"
#include "net/SFSCommand.h"
#include "player/PlayerSystem.h"
#include "player/models/WorldInfoDataProvider.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/TaughtTest.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/kingdom/WorldMapServerListController.h"
#include "worldmap/scene/BigMapLayer.h"

namespace {

// The helpers look their layer up again at each call, so no test depends on a reference from
// before a scene change or a relogin. Map() is used at home as well: the layer is still there when
// its map has been unloaded, and IsLoaded() tells the difference.
class WorldMapTest : public PlayTest {
protected:
    static BigMapLayer& Map() { return *Scenes().Layer<BigMapLayer>(); }
    static CameraProperty& Eye() { return *Scenes().Layer<CameraLayer>()->CurrentCamera()->GetCamera(); }
    // Waits for the scene, but doesn't check that the server agreed. Tests with a refused, silent
    // or damaged world.enter use it too and look at IsEnterBigMap or the clouds themselves.
    static void EnterAt(int32_t x, int32_t y) {
        Systems().WorldMap()->EnterWorldWithCheck(x, y);
        Arrive(SceneType::BigMap);
        Frames(2);
    }
    static void GoHome() {
        Systems().Scene()->TrySwitchScene(SceneType::Home);
        Arrive(SceneType::Home);
    }
    static Vector2 Middle() { return Part(0.5f, 0.5f); }
    // This one-argument form hides the inherited Drag, so a drag that starts elsewhere has to be
    // written as PlayTest::Drag.
    static void Drag(Vector2 way) { PlayTest::Drag(Middle(), way); }
};

TEST_F(WorldMapTest, ThePlayerEntersLooksAroundAndGoesHome) {
    std::vector<int64_t> nodes;  // at home
    // Only the first and the last count are compared, so one node left behind per round would show
    // as a difference of three. The counts between them appear in the message of a failure.
    for (int round = 0; round < 4; ++round) {
        Systems().WorldMap()->EnterWorldWithCheck();
        Arrive(SceneType::BigMap);
        Frames(10);
        EXPECT_TRUE(Map().IsEnterBigMap);
        const RapidVector2Int city = Map().CurrentViewportCenterLogicPos;
        // A squared distance of 2 allows one cell of rounding on each axis: (1, 1) gives 2, while
        // (2, 0) gives 4 and fails.
        EXPECT_LE((city - RapidVector2Int{563, 655}).sqrMagnitude(), 2);
        EXPECT_EQ(Scenes().Layer<UIViewLayer>()->DataManager.WorldMapNavigatorCoord.Value(), city);
        if (round == 0) Picture("map_city");
        GoHome();
        EXPECT_FALSE(Map().IsLoaded());
        EXPECT_FALSE(Systems().WorldMap()->TargetLayer);
        Run(3);  // until every building has shown its bubbles and effects
        nodes.push_back(LiveObjects::Count()["Node"]);
    }
    // One departure for each of the four rounds; a missing or doubled one fails here.
    EXPECT_EQ(AllSent("world.leave.new").size(), 4u);
    EXPECT_EQ(nodes.front(), nodes.back()) << testing::PrintToString(nodes);
}

TEST_F(WorldMapTest, ADragThatBeginsOnTheArrowHomeMovesTheMap) {
    EnterAt(600, 600);
    Run(1);
    const Vector3 before = Eye().Position();
    const Vector2 arrow = NodeNamed("BgRoot")->Position().XY();
    // The way is the difference of the two points, so the finger is lifted in the middle of the
    // screen.
    PlayTest::Drag(arrow, Middle() - arrow);
    EXPECT_GT(Distance(Eye().Position(), before), 5);
    // From (600, 600) the city at (563, 655) is 37 and 55 cells away, 4394 when squared. A press
    // on the arrow would bring the view there and the value close to 0, so more than 100 proves
    // that the gesture counted as a drag.
    EXPECT_GT((Map().CurrentViewportCenterLogicPos - RapidVector2Int{563, 655}).sqrMagnitude(), 100) << "no press";
}

TEST_F(WorldMapTest, WhoWasAwayForAMomentSeesWhatHasChanged) {
    // The same absence is played twice, as the return may ask for the map only while he looks at
    // it.
    Suspend(20);
    Frames(2);
    EXPECT_TRUE(AllSent("world.get").empty()) << "at home";
    EnterAt(600, 600);
    Suspend(20);
    Frames(2);
    const SFSObject request = Sent("world.get");
    EXPECT_EQ(request.EnsureGetUtfString("reason"), "resume");
    EXPECT_EQ(request.EnsureGetInt("x"), 600);
    // A request after a move names the previous centre in "lp", as TheServerIsAskedForWhatIsSeen
    // checks. The one after an absence must come without it.
    EXPECT_FALSE(request.ContainsKey("lp"));
}

TEST_F(WorldMapTest, TheViewStaysOverTheWorld) {
    EnterAt(600, 600);
    Picture("map_middle");
    for (Vector2 way : {Vector2{150, 200}, Vector2{-150, -250}}) {
        const RapidVector2Int before = Map().CurrentViewportCenterLogicPos;
        Drag(way);
        // More than 9 means that the centre has gone further than three cells, so a drag that
        // hardly moves the view fails.
        EXPECT_GT((Map().CurrentViewportCenterLogicPos - before).sqrMagnitude(), 9);
        EXPECT_TRUE(Map().IsLogicPositionInViewport(Map().CurrentViewportCenterLogicPos));
    }
    struct {
        const char* name;
        int32_t x, y;
        Vector2 outwards;
    } const corners[] = {{"map_top_left", 2, 2, {0, -500}}, {"map_bottom_right", 1198, 1198, {0, 500}}};
    // With a neighbour in the list, pulling past the edge could start a journey to its world, as
    // in BeyondTheEdgeLiesTheNeighbour, and the corners would be measured on another map.
    Systems().WorldMap()->ServerListController().ServerListInfos.Clear();  // no neighbour beyond the edge
    for (const auto& corner : corners) {
        Map().NavigateToLogicPosition(corner.x, corner.y);
        // Eight drags in the same direction ask for far more than the two cells left before the
        // edge, so it is the border that has to stop the camera.
        for (int i = 0; i < 8; ++i) Drag(corner.outwards);
        Picture(corner.name);
        EXPECT_TRUE(Eye().Probe()->InBorders(*Eye().Target(), 1, false));
        EXPECT_LT(std::abs(Map().CurrentViewportCenterLogicPos.x - corner.x), 20);
    }
}

TEST_F(WorldMapTest, TilesAreToldAndTapped) {
    EnterAt(700, 500);
    // A set, so a cell that is told twice counts once. Cells from the entry at (700, 500) were
    // told before anyone listened; erasing them when they leave does nothing.
    std::set<std::pair<int32_t, int32_t>> seen;
    // No cell of the map has this position, so a comparison can't succeed before a tap has been
    // told.
    RapidVector2Int tapped{-1, -1};
    Ref<BigMapLayer> map = &Map();
    map->TileInViewport.AddListener({map, [&](RapidVector2Int logic) { seen.insert({logic.x, logic.y}); }});
    map->TileOffViewport.AddListener({map, [&](RapidVector2Int logic) { seen.erase({logic.x, logic.y}); }});
    map->TileClicked.AddListener({map, [&](RapidVector2Int logic) { tapped = logic; }});
    // The jump goes 400 cells along x, so the old and the new view share no cell. A shared one
    // wouldn't be told again and would be missing from the count.
    map->NavigateToLogicPosition(300, 300);
    Frames(6);
    EXPECT_EQ(seen.size(), 728u);  // the cells of a TileMapUpdateContext
    Run(0.6);                      // until he has seen the map

    // One cell off the centre on each axis, so the check can't pass by a tap that merely reports
    // the middle of the view.
    const Vector3 place = map->GetTileCenterInWorld({301, 299}, 1, 0);
    const Vector2 finger = Eye().Target()->WorldToScreen(place).XY();
    Input::FingerDown(finger);
    Frames(2);
    Input::FingerUp(finger);
    Frames(2);
    EXPECT_EQ(tapped, (RapidVector2Int{301, 299}));

    Run(0.3);
    UIManager::BackToUIMain();                                  // the pop-up of that ground
    Systems().WorldMap()->EnterWorldWithCheck(400, 300, true);  // already there, he only looks elsewhere
    EXPECT_EQ(Scenes().CurrentSceneType(), SceneType::BigMap);
    // With true as last argument the place is tapped after arrival. The two checks enclose the
    // moment: not yet after 0.9 seconds, done after 1.1.
    Run(0.9);
    EXPECT_NE(tapped, (RapidVector2Int{400, 300}));
    Run(0.2);
    EXPECT_EQ(tapped, (RapidVector2Int{400, 300}));
    Systems().WorldMap()->EnterWorldWithCheck(500, 300, true);
    // The second call comes before the tap of the first and doesn't ask for one itself. After 1.2
    // seconds, longer than a tap needs, the last tapped cell must still be (400, 300).
    Systems().WorldMap()->EnterWorldWithCheck(500, 400);
    Run(1.2);
    EXPECT_EQ(tapped, (RapidVector2Int{400, 300})) << "he has gone on before the tap";

    UIManager::BackToUIMain();
    // The order matters: the round in which he goes on leaves no tap on (600, 600). Were it
    // second, the tap of the other round would still be in "tapped" and the check before the
    // answer would fail.
    for (const bool goesOn : {true, false}) {
        Server->Answer("world.get", {.delay = 3});
        Systems().WorldMap()->EnterWorldWithCheck(600, 600, true);
        Run(2);
        EXPECT_NE(tapped, (RapidVector2Int{600, 600})) << "what stands there isn't known yet";
        if (goesOn) map->NavigateToLogicPosition(500, 300);
        // Together with the 2 seconds above this makes 3.5, past the answer's delay of 3. By then
        // the tap must have followed if he stayed, and must have been dropped if he went on.
        Run(1.5);
        EXPECT_EQ(tapped == (RapidVector2Int{600, 600}), !goesOn);
    }
    // The listeners hold references to "seen" and "tapped", which end with this test, while the
    // layer doesn't belong to it.
    map->TileInViewport.Clear();
    map->TileOffViewport.Clear();
    map->TileClicked.Clear();
}

TEST_F(WorldMapTest, TheServerIsAskedForWhatIsSeen) {
    EnterAt(100, 100);
    const SFSObject enter = Sent("world.enter");
    EXPECT_EQ(enter.GetInt("x"), 100);
    EXPECT_EQ(enter.GetInt("serverId"), 1);
    WorldMapDataController& data = Systems().WorldMap()->DataController();
    struct {
        Vector2 center;
        bool asks;
    } const moves[] = {{{103, 103}, false}, {{104, 104}, false}, {{102, 97}, false}, {{105, 104}, true}};
    // Four cells away on both axes still asks for nothing; five on x does.
    for (const auto& move : moves) {
        Map().NavigateToLogicPosition(100, 100);
        // Puts the reference centre back to (100, 100), so each move is measured from there and
        // not from the one before. The count is taken afterwards, which keeps requests of this
        // reset out of the comparison.
        data.ProcessLogicCenterChanged({100, 100}, true);
        Frames(3);
        const size_t before = AllSent("world.get").size();
        data.ProcessLogicCenterChanged(move.center, false);
        Frames(1);
        EXPECT_EQ(AllSent("world.get").size() > before, move.asks) << move.center.x;
        if (move.asks) {
            // Requests are listed in the order they were sent, so the old count is the index of
            // the first new one. It carries the new centre in x and the previous centre, as a
            // location id, in "lp".
            const SFSObject ask = AllSent("world.get")[before];
            EXPECT_EQ(ask.GetInt("x"), 105);
            EXPECT_EQ(ask.GetLong("lp"), WorldMapSpec::LogicPositionToLocationId({100, 100}));
        }
    }
}

TEST_F(WorldMapTest, AfterAShortLossOfTheLineHeStillHearsOfTheMap) {
    EnterAt(100, 100);
    Server->Drop("unknown");
    Run(5);
    // Exactly one: zero would mean that the new connection hears nothing of the map, two that he
    // was entered twice.
    EXPECT_EQ(Player().Kept["watches"].Int(), 1);
    // Set before the line is lost, so that the refusal is waiting when the client enters again by
    // itself.
    Server->Answer("world.enter", {.errorCode = "E1"});
    Server->Drop("unknown");
    Run(5);
    EXPECT_TRUE(UIManager::AlertViewManager().IsEmpty()) << "he has pressed nothing";
}

TEST_F(WorldMapTest, ASilentServerLeavesThePlayerOnTheMap) {
    ExpectError("WorldEnter");
    EnterAt(300, 200);
    // The clouds open once it took too long, or was refused without a reason.
    for (const DevAnswer& answer : {DevAnswer{.times = 0}, DevAnswer{.errorCode = SFSCommand::IgnoreErrorCode}}) {
        // Back to the same place on purpose: if the data remembered its last centre across the
        // visit at home, no new world.get would follow. The count is taken at home, before the
        // entry.
        GoHome();
        const size_t asked = AllSent("world.get").size();
        Server->Answer("world.enter", answer);
        EnterAt(300, 200);
        EXPECT_TRUE(Map().IsEnterBigMap);
        EXPECT_LE((Map().CurrentViewportCenterLogicPos - RapidVector2Int{300, 200}).sqrMagnitude(), 2);
        EXPECT_GT(AllSent("world.get").size(), asked) << "he was here before, but the map has been emptied since";
    }
}

TEST_F(WorldMapTest, ALateAnswerMovesNobody) {
    Server->Answer("world.enter", {.delay = 3});
    Systems().WorldMap()->EnterWorldWithCheck(300, 200);
    // He has to leave before the answer, which takes 3 seconds, so the loop waits for the loaded
    // map instead of a finished entry. The limit of 100 frames keeps a map that doesn't load from
    // blocking the test.
    for (int frame = 0; frame < 100 && !Map().IsLoaded(); ++frame) Frames(1);
    Frames(2);
    GoHome();
    const Vector3 before = Eye().Position();
    // Outlasts the delay, so the answer arrives while he is at home. It must neither move the
    // camera nor mark the map as entered.
    Run(4);
    EXPECT_EQ(Eye().Position(), before);
    EXPECT_FALSE(Map().IsEnterBigMap);
    // A new entry must end at its own target, not at the (300, 200) of the late answer.
    EnterAt(400, 400);
    EXPECT_LE((Map().CurrentViewportCenterLogicPos - RapidVector2Int{400, 400}).sqrMagnitude(), 2);
}

TEST_F(WorldMapTest, ADamagedAnswerLeavesNobodyBehindTheClouds) {
    ExpectError("WorldEnter");
    ExpectError("entering the world");
    // Both commands get a reply that has nothing but a world number. world.assign is included
    // because a failed entry can lead to it, as the next test shows, and must not strand him there
    // either.
    for (const char* command : {"world.enter", "world.assign"})
        Server->Handle(command, [](DevPlayer&, const SFSObject&) { return DevValue{{"world", int64_t{7}}}; });
    EnterAt(300, 200);
    Run(3);
    EXPECT_FALSE(UIManager::IsInTransaction());
}

TEST_F(WorldMapTest, AnotherServersWorldLiesBehindClouds) {
    ExpectError("WorldEnter");
    EnterAt(300, 200);
    WorldMapNavigateController& navigation = Systems().WorldMap()->NavigateController();
    bool arrived = false;
    // The clouds and the navigation flag are expected right after the call, before a frame has
    // passed; the callback must have run by the time he arrives.
    Systems().WorldMap()->EnterWorldWithCheck(2, 500, 600, false, [&] { arrived = true; });
    EXPECT_TRUE(navigation.IsNavigating());
    EXPECT_TRUE(UIManager::IsInTransaction());
    Arrive(SceneType::BigMap);
    EXPECT_TRUE(arrived);
    EXPECT_EQ(navigation.CurrentLookAtBattleFieldId, 2);
    EXPECT_EQ(Sent("world.enter").GetInt("serverId"), 2);

    Server->Answer("world.enter", {.errorCode = "E1"});  // he returns to where he was
    Server->Answer("world.assign", {.delay = 3});
    Systems().WorldMap()->EnterWorldWithCheck(3, 10, 10);
    // Works because this test has sent no world.assign before: the first one marks the start of
    // the way back. The 1.5 seconds that follow are half of its delay, so the clouds are examined
    // while the answer is still out.
    WaitUntil([this] { return !AllSent("world.assign").empty(); });
    Run(1.5);
    EXPECT_TRUE(UIManager::IsInTransaction()) << "the clouds stay closed until he is back";
    EXPECT_TRUE(navigation.IsNavigating());
    EXPECT_FALSE(Map().IsEnterBigMap);
    Arrive(SceneType::BigMap);
    Run(1);
    EXPECT_EQ(navigation.CurrentLookAtBattleFieldId, 2);
    // World 3 refused him, so he must be in world 2 again at his former place. A squared distance
    // of 8 allows two cells on each axis.
    EXPECT_LE((Map().CurrentViewportCenterLogicPos - RapidVector2Int{500, 600}).sqrMagnitude(), 8);
    EXPECT_FALSE(navigation.IsNavigating());
}

TEST_F(WorldMapTest, BeyondTheEdgeLiesTheNeighbour) {
    EnterAt(3, 600);
    WorldMapNavigateController& navigation = Systems().WorldMap()->NavigateController();
    WaitUntil([] { return Systems().WorldMap()->ServerListController().CheckServerIdValid(3); });
    Systems().WorldMap()->ServerListController().ServerListInfos.Remove(2);
    // One cell beyond the left edge is too little and the upper edge has no neighbour, so neither
    // starts a journey. Two cells beyond the left edge do.
    navigation.DetectBattleFieldJump(-1, 600);
    navigation.DetectBattleFieldJump(600, -2);  // nobody there
    EXPECT_FALSE(navigation.IsNavigating());
    navigation.DetectBattleFieldJump(-2, 600);
    Arrive(SceneType::BigMap);
    EXPECT_EQ(navigation.CurrentLookAtBattleFieldId, 3);
    // He comes in at the opposite side: -2 on a map 1200 wide becomes 1198, and y stays at 600.
    EXPECT_LE((Map().CurrentViewportCenterLogicPos - RapidVector2Int{1198, 600}).sqrMagnitude(), 2);
}

TEST_F(WorldMapTest, WithoutAMapThePlayerGoesHome) {
    ExpectError("the world map can't be shown");
    Run(1);  // the login's last replies need it
    // This reference keeps the system alive while its slot is empty, so the same one can be put
    // back at the end.
    Ref<WorldMapSystem> world = Systems().WorldMap();
    SystemSlot<WorldMapSystem>::Of(Systems()) = nullptr;
    Systems().Scene()->TrySwitchScene(SceneType::BigMap);
    // The switch begins even without the system; the fallback to home comes while the scene is
    // being entered.
    EXPECT_EQ(Scenes().CurrentSceneType(), SceneType::BigMap);
    Arrive(SceneType::Home);
    SystemSlot<WorldMapSystem>::Of(Systems()) = world;
}

TEST_F(WorldMapTest, OnlyTheTutorialPointsBelowAWindow) {
    EnterAt(300, 300);
    int taps = 0;
    Map().TileClicked.AddListener({&Map(), [&] { ++taps; }});
    const Vector3 place = Map().GetTileCenterInWorld({300, 300}, 1, 0);
    UIManager::CreateConfirmAlert("");
    // Calls the handler directly with the same place both times, so the open window and the lesson
    // alone decide whether listeners are told.
    Map().OnTileClicked(place);
    EXPECT_EQ(taps, 0);
    const Ref<GuideSystem> guide = Make<GuideSystem>(Systems());
    SystemSlot<GuideSystem>::Of(Systems()) = guide;
    PutInLesson(*guide);
    Map().OnTileClicked(place);
    EXPECT_EQ(taps, 1);
    // The slot is emptied again, or the lesson would stay active for whatever runs after this
    // check.
    SystemSlot<GuideSystem>::Of(Systems()) = nullptr;
    Map().TileClicked.Clear();
}

TEST_F(WorldMapTest, AGainThatFliesLeavesTapsAndTheBackKeyToTheMap) {
    EnterAt(300, 300);
    Run(1);
    int taps = 0;
    Map().TileClicked.AddListener({&Map(), [&] { ++taps; }});
    UIManager::CreateFlyPowerAlert(100, /*moveToPowerNode=*/true);
    UIManager::CreateFlyExpAlert(5);
    Frames(2);
    TapAt(Part(0.5f, 0.4f));
    EXPECT_EQ(taps, 1);
    Map().TileClicked.Clear();
    // Removes the first gains, so that the back key meets a fresh one. The key has to take him
    // home while that gain is still showing.
    UIManager::BackToUIMain();
    UIManager::CreateFlyPowerAlert(100, /*moveToPowerNode=*/true);
    Input::Press({Key::Back, ""});
    Frames(2);
    EXPECT_TRUE(UIManager::IsShowingPopupView()) << "lessons still wait for its end";
    Arrive(SceneType::Home);
}

// In some wars the map is all that there is: the login leads straight to it, and it is another one.
TEST_F(WorldMapTest, TheLoginLeadsToTheMapOfAWar) {
    // Set in the server's record before the login, which asks for Home and must lead to the map
    // all the same.
    Server->Player()["user"].Merge({{"src_server_id", 1},
                                    {"cross_server_status", UserSession::EnumCrossServerState::SinglePVP},
                                    {"planetId", 12}});
    LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "test");
    Arrive(SceneType::BigMap);
    Run(1);
    Picture("map_of_a_war");
    EXPECT_EQ(TileMapBridge::sWorldMax(), (RapidVector2Int{400, 400}));
    EXPECT_TRUE(Map().IsEnterBigMap);

    // The other two fields stay as they are: this one alone decides that the login leads home
    // again.
    Server->Player()["user"]["src_server_id"] = 0;  // it is over
    LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "test");
    Arrive(SceneType::Home);
    // The place lies outside the 400 by 400 cells of the war, so it can be entered only if the
    // size has gone back to 1200.
    EnterAt(1000, 1000);
    EXPECT_EQ(TileMapBridge::sWorldMax(), (RapidVector2Int{1200, 1200}));
}

TEST_F(WorldMapTest, ALoginThatLeadsToTheMapShowsHisPlaceBeforeItsAnswer) {
    Server->Answer("world.enter", {.delay = 2});
    LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::WorldMap, "test");
    // Arrive isn't used, since the entry is to be seen unfinished: the scene has changed, but the
    // answer is still 2 seconds away.
    WaitUntil([] { return Scenes().CurrentSceneType() == SceneType::BigMap; });
    Frames(2);
    EXPECT_FALSE(Map().IsEnterBigMap);
    EXPECT_LE((Map().CurrentViewportCenterLogicPos - RapidVector2Int{563, 655}).sqrMagnitude(), 2);
    EXPECT_FALSE(Sent("world.get")) << "he isn't there yet";
}

TEST_F(WorldMapTest, AJourneysLastPictureStaysUntilItsMapIsThere) {
    Server->Answer("world.enter", {.delay = 2});
    LoginSystem::Relogin(ReloadServerConfig, EnumLoginJumpTarget::WorldMap, "test");
    UIManager::ShowEnterTransactionSnapshotView();
    const Ptr<Texture> picture = NodeNamed("ImgRenderTexture")->Get<Image>()->GetSprite()->GetTexture();
    // The pixel in the middle stands for the whole picture; a black one would have no green.
    EXPECT_GT(picture->Pixel(picture->Width() / 2, picture->Height() / 2).g, 0) << "his city, not a black screen";
    WaitUntil([] { return Scenes().CurrentSceneType() == SceneType::BigMap; });
    Frames(2);
    // The scene has changed but the entry waits for its answer, so the picture must still cover
    // the map. It may go once IsEnterBigMap is set.
    EXPECT_TRUE(SeesNode("ImgRenderTexture"));
    WaitUntil([] { return Map().IsEnterBigMap; });
    Frames(2);
    EXPECT_FALSE(SeesNode("ImgRenderTexture"));
}

TEST_F(WorldMapTest, ACityWithoutAPlaceGetsOne) {
    Ptr<PlayerSystem> player = Systems().Player();
    // A negative point stands for a city without a place. Entering must then send one world.assign
    // and take over the place from its answer, both in the stored info and in the home position.
    player->WorldInfoDataProvider.WorldInfo.ParseFrom(SFSObject::FromJson(R"({"point": -100})"));
    Systems().WorldMap()->EnterWorldWithCheck();
    Arrive(SceneType::BigMap);
    const CurPlayerWorldInfo& info = player->WorldInfoDataProvider.WorldInfo;
    EXPECT_EQ(AllSent("world.assign").size(), 1u);
    EXPECT_EQ(info.WorldMapCityState, CurPlayerWorldInfo::EnumPlayerWorldMapCityState::Normal);
    EXPECT_EQ(WorldMapSpec::LocationIdToLogicPosition(info.SelfLocationId), (RapidVector2Int{563, 655}));
    EXPECT_EQ(Systems().WorldMap()->GetHomePosition(), (RapidVector2Int{563, 655}));
}

}  // namespace
