/*
 * Plays the city through the running game against a dev server. The tests start from the small
 * city that the fixture prepares before the login, act by taps, server messages or direct calls,
 * let frames pass, and then read models, scene layers and the camera. The waits are part of the
 * checks, because display states, camera moves and scene changes need frames to take effect. Tests
 * that go back and forth between scenes also compare the counts of live objects after an early and
 * a late round, to find what a scene change leaves behind.
 */
#include "app/localization/LocalizationService.h"
#include "city/buildings/VisitBuildingController.h"
#include "city/buildings/control/BuildingDataParser.h"
#include "devserver/PlayTest.h"
#include "devserver/features/city/DecorationHandlers.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/world/TextMesh.h"
#include "login/LoginSystem.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/effects/RenderEffectLayer.h"
#include "scene/ground/GroundLayer.h"
#include "scene/home/HomeLayer.h"
#include "scene/home/VisitLayer.h"
#include "ui/core/UIManager.h"

namespace {

class HomeCityTest : public PlayTest {
protected:
    // A young city: twelve buildings, and seats that are still closed.
    void BeforeLogin() override {
        // The counter goes up with each element visited, so the first twelve buildings in the
        // server's order stay and the rest go. Several tests rely on this number, and on the
        // levels that the next lines lower.
        int32_t count = 0;
        Player()["building"].RemoveIf([&](const DevValue&) { return ++count > 12; });
        for (DevValue& building : Player()["building"]) building["level"] -= 11;
        Player()["user"]["openedPos"] = "";
    }

    static BuildingSystem& Buildings() { return *Systems().Building(); }
    // The layer also holds entities for seats without a building, so its plain entity count would
    // be too high. This counts just those whose kind is Building.
    static int32_t VisitedBuildings() {
        int32_t built = 0;
        Scenes().Layer<VisitLayer>()->EntityMgr().Foreach(
            [&](BuildingLogic& logic) { built += logic.HomeThingType == EnumHomeThingType::Building; });
        return built;
    }
    // Compares a chosen list of types, not everything alive. The maps are not const because
    // operator[] adds a zero for a type that has no entry, which makes a missing type equal to a
    // count of 0.
    static void ExpectSame(std::map<std::string, int64_t>& before, std::map<std::string, int64_t>& now) {
        for (const char* type : {"Node", "HomeLayer", "BuildingSystem", "BuildingLogic", "BuildingModel",
                                 "AssetBundleInstance", "Material", "Tween"})
            EXPECT_EQ(before[type], now[type]) << type;
    }
    // A selected building is recognised by its material: one renderer below the body whose shader
    // name ends in "Flicker" is enough.
    static bool Shines(BuildingEntity& building) {
        for (const Ref<WorldRenderer>& part : building.BuildingRenderer()->Body->GetAllBelow<WorldRenderer>())
            if (part->SharedMaterial()->Shader().ends_with("Flicker")) return true;
        return false;
    }
};

TEST_F(HomeCityTest, BuildingsStandOnTheirSeats) {
    Picture("home");
    int32_t built = 0;
    Scenes().Layer<HomeLayer>()->EntityMgr().Foreach([&](BuildingLogic& logic) {
        // A failing ASSERT leaves just the lambda, not the test. The loop goes on, and a building
        // that wasn't ready is missing from the count below.
        ASSERT_TRUE(logic.ReadyToRender()) << logic.EntityID();
        EXPECT_TRUE(logic.BuildingRenderer() != nullptr && logic.BuildingRenderer()->Root) << logic.EntityID();
        built += logic.HomeThingType == EnumHomeThingType::Building;
    });
    EXPECT_EQ(built, 12);
    EXPECT_EQ(Buildings().BaseLevel(), 5);
    EXPECT_TRUE(BuildingConfig::GetDataById(426000)->IsUnlock());
    EXPECT_FALSE(BuildingConfig::GetDataById(437000)->IsUnlock());
    // Two closed seats of different kinds: 54 is merely unopened, while 57 is still locked. A
    // later test opens 54 by a server message.
    EXPECT_EQ(Buildings().DataProvider().GetPosModel(54)->State(), EnumPosState::Unopened);
    EXPECT_EQ(Buildings().DataProvider().GetPosModel(57)->State(), EnumPosState::Locked);
}

TEST_F(HomeCityTest, ATapSelectsWhatIsUnderIt) {
    Ptr<BuildingLogic> main = Buildings().LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::MAIN);
    // The point is taken once and used for both taps, so the second tap also relies on the camera
    // standing in the same place after the scene change below.
    Vector2 point = OnScreen(main->BuildingRenderer()->Center->Position());
    EXPECT_NEAR(point.x, Screen::Width() / 2, Screen::Width() / 8);  // the camera looks at it
    TapAt(point);
    EXPECT_EQ(Buildings().InputMgr().SelectedBuilding(), main);
    EXPECT_TRUE(Shines(*main));
    Picture("selected");

    TapAt(OnScreen({-75, 0, -75}));  // a crossing
    EXPECT_TRUE(Buildings().InputMgr().SelectedBuilding() == nullptr);
    EXPECT_FALSE(Shines(*main));

    // Asking for the scene that is already shown must not break the touch input: the same tap has
    // to select the building again.
    Systems().Scene()->TrySwitchScene(SceneType::Home);  // where he is already
    ComeHome();
    TapAt(point);
    EXPECT_EQ(Buildings().InputMgr().SelectedBuilding(), main);
}

TEST_F(HomeCityTest, ADragOrAnotherScreenEndsTheSelection) {
    Ptr<BuildingLogic> main = Buildings().LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::MAIN);
    const Vector2 point = OnScreen(main->BuildingRenderer()->Center->Position());
    TapAt(point);
    ASSERT_EQ(Buildings().InputMgr().SelectedBuilding(), main);
    // The message alone must end the selection, without a touch. The building is then selected
    // afresh, so that the drag below has something to end.
    MessageBroker::Publish(UIMgrMsg{UIMgrMsg::MSG_ActionBarViewCreated});
    EXPECT_TRUE(Buildings().InputMgr().SelectedBuilding() == nullptr);

    TapAt(point);
    ASSERT_EQ(Buildings().InputMgr().SelectedBuilding(), main);
    Input::FingerDown(point);
    // The press gets a frame of its own before the finger moves, so that the game sees a touch
    // that starts on the building and then turns into a drag of 60 pixels.
    Frames(1);
    Input::FingerMove(point + Vector2(60, 0));
    Frames(1);
    EXPECT_TRUE(Buildings().InputMgr().SelectedBuilding() == nullptr);
}

TEST_F(HomeCityTest, ALevelBoardTellsHowFarABuildingIs) {
    Ptr<BuildingLogic> main = Buildings().LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::MAIN);
    // Boards are found by name, which ends in the entity's id, so this lookup depends on how the
    // boards are named when they are created.
    Ptr<Node> board =
        Scenes().Layer<HomeLayer>()->LevelBoardParent->Find("LevelBoard_" + std::to_string(main->EntityID()));
    ASSERT_TRUE(board != nullptr);
    // Sets the level and reads the board at once, without a frame in between, so the board has to
    // follow the level directly. Activity is checked first, because a hidden board may still carry
    // old words.
    auto shown = [&](int32_t level) -> std::string {
        main->SetBuildingLevel(level);
        if (!board->IsActive()) return "nothing";
        return board->Find("Txt")->Get<TextMesh>()->Words + (board->Find("ExpandBuild")->IsActive() ? " rebuilt" : "");
    };
    EXPECT_EQ(shown(5), "5");
    // The number stops at 30 and starts again after 40: level 40 reads "30", while 41 reads "1"
    // with the "ExpandBuild" mark switched on. A level of -1 hides the whole board.
    EXPECT_EQ(shown(40), "30");
    EXPECT_EQ(shown(41), "1 rebuilt");
    EXPECT_EQ(shown(-1), "nothing");
}

TEST_F(HomeCityTest, TheCameraTurnsToABuildingAndBack) {
    HomeLayer& home = *Scenes().Layer<HomeLayer>();
    Ref<CameraProperty> camera = Scenes().Layer<CameraLayer>()->CurrentCamera()->GetCamera();
    // The usual zoom, against which the later steps are measured. A smaller field of view means
    // that the camera is closer.
    const float before = camera->FOV();
    Run(1);  // its speed follows the frames of the last second
    Ptr<BuildingLogic> gate = Buildings().LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::WALL);
    // Viewport coordinates run from 0 to 1, so 0.5 is the middle. Height gets ten times the
    // tolerance of width, as the camera may aim a little above or below the target.
    auto expectInTheMiddle = [&] {
        Vector2 part = camera->WorldToScreenPoint(gate->Render()->Target()->Position());
        EXPECT_NEAR(part.x, 0.5f, 0.01f);
        EXPECT_NEAR(part.y, 0.5f, 0.1f);
    };
    home.FocusBuilding(*gate, true);
    Run(1);
    expectInTheMiddle();

    // With true as the last argument the zoom belongs to the returned handle: it lasts while the
    // handle is held, and disposing of it brings the old field of view back.
    Disposable held = gate->DoCameraFocus(CameraFocusType::BuildingInfo, true, true);
    Run(1);
    EXPECT_LT(camera->FOV(), before - 1);
    held.Dispose();
    Run(1);
    EXPECT_NEAR(camera->FOV(), before, 0.01f);

    // With false as the last argument, disposing of the handle at once doesn't undo the zoom. It
    // stays until ReleaseFocusBuilding, which restores the field of view but leaves the building
    // in the middle.
    gate->DoCameraFocus(CameraFocusType::BuildingInfo, true, false).Dispose();
    Run(1);
    EXPECT_LT(camera->FOV(), before - 1);
    home.ReleaseFocusBuilding(*gate);
    Run(1);
    EXPECT_NEAR(camera->FOV(), before, 0.01f);
    expectInTheMiddle();
    home.FocusBuilding(*gate, false);
    Run(1);
    EXPECT_NEAR(camera->FOV(), before, 0.01f);  // it doesn't return to where it was released

    // For its menu a building needn't be in the middle, but not far from it either.
    Ptr<BuildingLogic> main = Buildings().LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::MAIN);
    // The larger of the two distances from the middle of the viewport, so 0 is the exact middle
    // and 0.5 is the edge of the screen.
    auto away = [&] {
        Vector2 part = camera->WorldToScreenPoint(main->Render()->Target()->Position()) - Vector2(0.5f, 0.5f);
        return std::max(std::abs(part.x), std::abs(part.y));
    };
    gate->DoCameraFocus(CameraFocusType::BuildingInfo, false, false).Dispose();
    // Makes sure that the main building starts far from the middle. Otherwise the adjustment that
    // follows could pass without moving anything.
    ASSERT_GT(away(), 0.3f);
    main->DoCameraFocus(CameraFocusType::MenuAdjust, false, false).Dispose();
    // The camera moves just far enough: the building ends between 0.13 and 0.27 from the middle,
    // not at 0.
    EXPECT_NEAR(away(), 0.2f, 0.07f);
    home.FocusBuilding(*main, false);
    const Vector3 onMain = camera->Position();
    main->DoCameraFocus(CameraFocusType::MenuAdjust, false, false).Dispose();
    // Once the building is in the middle there is nothing to adjust, so the position has to be
    // exactly the same, without any tolerance.
    EXPECT_EQ(camera->Position(), onMain);
}

TEST_F(HomeCityTest, ASeatShowsWhatHappensToItsBuilding) {
    using Display = EnumBuildingDisplayState;
    Ptr<BuildingLogic> store = Buildings().LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::CELLAR);
    // This reference keeps the model alive while it is detached from its seat below, so that the
    // same one can be attached again.
    Ref<BuildingModel> model = store->BModel();
    auto shown = [&] {
        Run(1.1);  // it looks once a second
        return store->BuildingDisplayState();
    };
    model->OperationType = EnumServerOpType::PACKING;
    EXPECT_EQ(shown(), Display::Packing);
    model->OperationType = EnumServerOpType::NORMAL;
    store->DetachModel();
    EXPECT_EQ(shown(), Display::UnlockedBlank);
    store->AttachModel(model);
    EXPECT_EQ(shown(), Display::Normal);
}

TEST_F(HomeCityTest, EveryEffectOfABuildingIsDrawn) {
    std::vector<Ref<BuildingLogic>> buildings;
    Scenes().Layer<HomeLayer>()->EntityMgr().Foreach([&](BuildingLogic& logic) {
        if (logic.HomeThingType == EnumHomeThingType::Building) buildings.push_back(&logic);
    });
    size_t next = 0;
    for (auto type : EnumValues<EnumBuildingEffectType>()) {
        if (type == EnumBuildingEffectType::None || type == EnumBuildingEffectType::Max) continue;
        // The counter is raised before use, so each effect gets a building of its own and the
        // first building gets none. The indexes aren't checked: with twelve buildings the last is
        // 11, and three more are taken after this loop, which leaves room for eight types of
        // effects.
        Ref<RenderEffectEntity> effect = buildings[++next]->PlayEffect(type);
        ASSERT_TRUE(effect != nullptr) << EnumText(type);
        EXPECT_TRUE(effect->IsLoaded()) << EnumText(type);
    }
    for (auto state : {EnumBuildingDisplayState::Upgrading, EnumBuildingDisplayState::Creating})
        EXPECT_TRUE(buildings[++next]->SwitchDisplayState(state));
    buildings[++next]->SetUpgradeArrowVisibility(true);
    // Two pictures a second apart, because the effects move and one moment may not show each of
    // them.
    Run(0.9);
    Picture("effects");
    Run(1);
    Picture("effects2");
}

TEST_F(HomeCityTest, TheServerTellsWhatStandsAndWhatIsOpen) {
    // Has to come before the parsing, which reports the entry with the empty itemId. That entry is
    // announced here as an expected error.
    ExpectError("a building without a kind");
    BuildingDataProvider& data = Buildings().DataProvider();
    const size_t standing = data.AllBuildingModel.Count();
    EXPECT_TRUE(Buildings().DataParser().ParsePushInit(SFSObject::FromJson(R"({
        "building": [{"uuid": "s", "itemId": "411000", "pos": 1000, "level": 7},
                     {"uuid": "p1", "itemId": "411000", "pos": 1001, "level": 9},
                     {"uuid": "p2", "itemId": "411000", "pos": -1},
                     {"uuid": "p3", "itemId": "411000", "pos": 5, "opType": 5},
                     {"uuid": "bad", "itemId": ""}],
        "user": {"openedPos": "1,,99,x", "openedBuyPos": "66"},
        "init_build": {"411000": "0;12", "412000": "4"}})")));
    // Of the five entries just "s" adds a standing building. "p1", "p2" and "p3" count as packed,
    // by position 1001, position -1 and operation type 5, and "bad" is dropped.
    EXPECT_EQ(data.AllBuildingModel.Count(), standing + 1);
    EXPECT_EQ(data.NumberOfPackedBuilding(EnumBuildingType::HOSPITAL), 3);
    // Packed buildings don't count for the highest level: "p1" has level 9, but the standing "s"
    // has 7.
    EXPECT_EQ(data.GetMaxLvOfBuildByType(EnumBuildingType::HOSPITAL), 7);
    // The useful part of openedPos takes effect although the list also holds an empty entry and
    // one that isn't a number. Seat 66 is opened by the separate list of bought seats, and 67,
    // which isn't in it, remains to be bought.
    EXPECT_EQ(data.GetPosModel(54)->State(), EnumPosState::Opened);
    EXPECT_EQ(data.GetPosModel(66)->State(), EnumPosState::Opened);
    EXPECT_EQ(data.GetPosModel(67)->State(), EnumPosState::UnBuy);
    Ptr<BuildingModel> hospital = data.TryGetModelWithUuid("s");
    // The second number of "0;12" is the level that unlocks the building. This city's base level
    // is 5, so the hospital stays locked although one already stands.
    EXPECT_EQ(hospital->UnlockLevel(), 12);
    EXPECT_FALSE(hospital->IsUnlock());
    Run(1.1);
    EXPECT_EQ(Buildings().LogicCtrl().GetBuildingLogicByPos(54)->BuildingDisplayState(),
              EnumBuildingDisplayState::UnlockedBlank);

    SFSObject boost;
    boost.PutUtfString("uuid", "s");
    // The end time is in milliseconds, five seconds ahead. The buff must be active after one
    // second and gone after six, without another message from the server.
    boost.PutLong("effectTime", Server->Now() + 5000);
    Server->Push("push.building.buff", boost);
    Run(1);
    EXPECT_TRUE(hospital->IsEffectActive());
    Run(5);
    EXPECT_FALSE(hospital->IsEffectActive());
}

TEST_F(HomeCityTest, TheCameraStaysOverTheCity) {
    Ref<CameraProperty> camera = Scenes().Layer<CameraLayer>()->CurrentCamera()->GetCamera();
    Vector3 before = camera->Position();
    Vector2 middle{static_cast<float>(Screen::Width()) / 2, static_cast<float>(Screen::Height()) / 2};
    // Each drag starts in the middle again and covers 200 by 150 pixels in five steps, so thirty
    // of them push the camera far towards one side. The thirty frames after the release leave time
    // for it to settle.
    for (int drag = 0; drag < 30; ++drag) {
        Input::FingerDown(middle);
        for (int step = 1; step <= 5; ++step) {
            Input::FingerMove(middle + Vector2(40, 30) * static_cast<float>(step));
            Frames(1);
        }
        Input::FingerUp(middle + Vector2(200, 150));
        Frames(30);
    }
    // Without this check a camera that ignores the finger would pass too, since it would stay
    // within the borders.
    EXPECT_GT(Distance(before, camera->Position()), 10);
    EXPECT_TRUE(camera->Probe()->InBorders(*camera->Target(), 1, false));
}

TEST_F(HomeCityTest, TheTrainFollowsItsMoods) {
    TrainEntity& train = *Scenes().Layer<HomeLayer>()->Train;
    // Counts time in frames, forty to a second, and cuts off fractions.
    auto seconds = [](double time) { Frames(static_cast<int>(time * 40)); };
    struct {
        TRAIN_STATE from, next;
        double after;  // seconds
    } const cases[] = {{TRAIN_STATE_ACCELERATING, TRAIN_STATE_FULL_SPEED, 0.4},
                       {TRAIN_STATE_FULL_SPEED, TRAIN_STATE_NORMAL, 5.1},
                       {TRAIN_STATE_SLOWING_DOWN, TRAIN_STATE_STOPPED, 0.4},
                       {TRAIN_STATE_STOPPED, TRAIN_STATE_ACCELERATING, 5.1},
                       {TRAIN_STATE_NORMAL_WITH_WARNING, TRAIN_STATE_NORMAL_WITH_WARNING, 20}};
    for (const auto& each : cases) {
        // Each case starts from the normal state, so that it doesn't depend on where the one
        // before it ended.
        train.SetState(TRAIN_STATE_NORMAL);
        train.SetState(each.from);
        seconds(each.after / 2);
        EXPECT_EQ(train.State(), each.from);
        // Halfway the state must still hold, and shortly after its time the next one must have
        // come. For 0.4 seconds that means a look after 8 frames and another after 18. The warning
        // has itself as its next state, so it must last through the whole 20 seconds.
        seconds(each.after / 2 + 0.05);
        EXPECT_EQ(train.State(), each.next) << static_cast<int>(each.from);
    }
    seconds(4);
    Picture("train");
}

TEST_F(HomeCityTest, AnotherCityIsVisitedAndLeftAgain) {
    VisitBuildingController& visit = Buildings().GetVisitBuildingController();
    std::map<std::string, int64_t> first, last;  // what lives in the city at home
    // The first round may load things that are kept for later, so its count is the base. The later
    // rounds overwrite "last", and a leak of one object per visit would show as a difference of
    // three.
    for (int round = 0; round < 4; ++round) {
        visit.SendVisitInHomeCommand("200002");
        Arrive(SceneType::Visit);
        int32_t shown = 0;
        Scenes().Layer<VisitLayer>()->EntityMgr().Foreach([&](BuildingLogic& logic) {
            shown += logic.ReadyToRender();
            EXPECT_FALSE(logic.Huds.HasHud(HomeBuildingHudType::Body_Unlock));
        });
        EXPECT_EQ(VisitedBuildings(), 20);
        // Seats without a building can be ready as well, so the number shown may exceed the twenty
        // buildings.
        EXPECT_GE(shown, 20);
        if (round == 0) Picture("visit");
        Systems().Scene()->TrySwitchScene(SceneType::Home);
        Arrive(SceneType::Home);
        // Leaving must empty both the scene layer and the data of the visited city, or the next
        // visit would start with the buildings of the last host.
        EXPECT_EQ(Scenes().Layer<VisitLayer>()->EntityMgr().Count(), 0u);
        EXPECT_EQ(visit.AllBuildingModel.Count(), 0u);
        Run(3);  // until every building has shown its bubbles and effects
        (round == 0 ? first : last) = LiveObjects::Count();
    }
    ExpectSame(first, last);
    // A visit that the server refuses must leave the player at home and take the waiting screen
    // away again, or he couldn't go on playing.
    Server->Answer("get.user.visit.info", {.errorCode = "E17003"});
    visit.SendVisitInHomeCommand("200002");
    Run(1);
    EXPECT_TRUE(IsHome());
    EXPECT_FALSE(UIManager::IsWaitingInterfaceVisible());
}

TEST_F(HomeCityTest, AChineseGuestReadsTheNamesOfBuildingsThatHeCantHaveYet) {
    LocalizationService& languages = LocalizationService::Instance();
    const std::string before = languages.CurrentLanguageAbbr();
    // The language belongs to a shared service, so it is changed before the visited city is built
    // and put back at the end, for the sake of the tests that follow.
    languages.SetCurrentLanguageAbbr("zh_CN");
    Buildings().GetVisitBuildingController().SendVisitInHomeCommand("200002");
    Arrive(SceneType::Visit);
    Scenes().Layer<VisitLayer>()->EntityMgr().Foreach([](BuildingLogic& logic) {
        if (logic.HomeThingType == EnumHomeThingType::Building)
            EXPECT_TRUE(logic.Huds.HasHud(HomeBuildingHudType::Foot_Name)) << EnumText(logic.BuildingType);
    });
    languages.SetCurrentLanguageAbbr(before);
}

TEST_F(HomeCityTest, OneVisitLeadsToTheNext) {
    VisitBuildingController& visit = Buildings().GetVisitBuildingController();
    constexpr int32_t train = 8100, ground = PersonalDecoProvider::DEFAULT_Home_ID;
    // The host wears both decorations on the server before the visit is requested, because the
    // answer to that request is what brings them to the guest.
    for (int32_t worn : {train, ground}) GiveDecoration(*Server->FindPlayer("200002"), worn, /*isWorn=*/true);
    visit.SendVisitInHomeCommand("200002");
    Arrive(SceneType::Visit);
    EXPECT_EQ(visit.SkinHome, ground);
    EXPECT_EQ(Systems().Player()->PersonalDecoProvider().GetDefaultInfo(EnumPersonalCategory::Train)->Id, train);
    const Ref<BuildingLogic> host = Scenes().Layer<VisitLayer>()->EntityMgr().TryGetEntity(
        [](BuildingLogic& logic) { return logic.BuildingType == EnumBuildingType::MAIN; });
    EXPECT_EQ(host->BuildingLevel(), Server->FindPlayer("200002")->MainLevel());
    // From here on the server answers with a tiny city of two buildings, whose birthday period
    // spans the present. It differs from the first city in number, level and decoration, so that
    // leftovers would be noticed.
    Server->Handle("get.user.visit.info", [](DevPlayer&, const SFSObject&) {
        return SFSObject::FromJson(R"({"building": [{"uuid": "n1", "itemId": "400000", "pos": 0, "level": 3},
                                                    {"uuid": "n2", "itemId": "415000", "pos": 51, "level": 2}],
                                       "birthday_info": {"st": "1", "et": "9999999999999"}})");
    });
    visit.SendVisitInHomeCommand("200003");
    // The game is already in a visit, so it gets a few frames to begin the change before the test
    // waits for the same kind of scene again.
    Frames(3);
    Arrive(SceneType::Visit);
    // Exactly two: none of the first host's twenty buildings may remain.
    EXPECT_EQ(VisitedBuildings(), 2);
    const Ref<BuildingLogic> main = Scenes().Layer<VisitLayer>()->EntityMgr().TryGetEntity(
        [](BuildingLogic& logic) { return logic.BuildingType == EnumBuildingType::MAIN; });
    EXPECT_EQ(main->BuildingLevel(), 3);
    EXPECT_TRUE(main->ReadyToRender());
    EXPECT_NEAR(OnScreen(main->Render()->Target()->Position()).x, Screen::Width() / 2, 5);
    EXPECT_TRUE(Scenes().Layer<GroundLayer>()->CurrentGround()->ScenceDecoration()->FindDeep("dangao")->IsActive());
}

TEST_F(HomeCityTest, AReloginFromAnywhereLeavesNothingBehind) {
    std::map<std::string, int64_t> first, last;
    // Each round logs in again from a visited city and from the big map, since both have to take
    // down a scene other than home. As above, the first round is the base for the comparison.
    for (int round = 0; round < 3; ++round) {
        Buildings().GetVisitBuildingController().SendVisitInHomeCommand("200002");
        Arrive(SceneType::Visit);
        LoginSystem::Relogin(ShowLoadingView, EnumLoginJumpTarget::Home, "test");
        Frames(3);
        ComeHome();
        Systems().Scene()->TrySwitchScene(SceneType::BigMap);
        Arrive(SceneType::BigMap);
        LoginSystem::Relogin(ShowLoadingView, EnumLoginJumpTarget::Home, "test");
        Frames(3);
        ComeHome();
        Run(1);
        (round == 0 ? first : last) = LiveObjects::Count();
    }
    ExpectSame(first, last);
}

TEST_F(HomeCityTest, AReloginBringsThePlayerHomeAgain) {
    // Counts buildings and empty seats alike. The number has to be the same after each login, so
    // nothing may be missing or created twice.
    const size_t places = Scenes().Layer<HomeLayer>()->EntityMgr().Count();
    for (int32_t behaviors : {int32_t(ShowLoadingView), int32_t(ShowLoadingView | QuickCrossingServer)}) {
        LoginSystem::Relogin(behaviors, EnumLoginJumpTarget::Home, "test");
        Frames(3);
        // Proves that the relogin has really left the city. Otherwise ComeHome could be content
        // with the old one.
        EXPECT_FALSE(IsHome());
        ComeHome();
        EXPECT_TRUE(Buildings().LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::MAIN)->ReadyToRender());
        EXPECT_EQ(Scenes().Layer<HomeLayer>()->EntityMgr().Count(), places);
        const auto barracks = Buildings().LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::BARRACK1);
        EXPECT_EQ(barracks->BModel()->QueueUUid, "") << "idle ones rest";
    }
    // Two scene changes compete here. The visit asked for right after the relogin must not win:
    // the player ends up at home, with a working connection.
    LoginSystem::Relogin(ShowLoadingView | QuickCrossingServer, EnumLoginJumpTarget::Home, "test");
    Systems().Scene()->TrySwitchScene(SceneType::Visit);  // in the same frame
    Frames(3);
    ComeHome();
    EXPECT_TRUE(Systems().Net()->SFS().IsConnected());
}

}  // namespace
