// The player's whole road, with his fingers: each stop is saved as a picture, and every text that he sees is one.

#include <gmock/gmock.h>
#include <sanitizer/allocator_interface.h>

#include <random>

#include "assets/download/DownloadService.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/VisitBuildingController.h"
#include "devserver/PlayTest.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "login/LoginSystem.h"
#include "login/session/SessionSystem.h"
#include "net/NetConfig.h"
#include "net/NetSystem.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "ui/core/UIManager.h"
#include "ui/tools/Sight.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {

// A form of screen that the tests of the road are repeated on. The name ends up in the names of
// the pictures and of the tests, the size is width before height.
struct Shape {
    const char* name;
    Vector2 size;
};

// What the tests of this file share: short ways to the systems, and a start before home. With
// BeginsAtHome off, a test sees the loading window first and calls ComeHome itself when it needs
// the city.
class Road : public PlayTest {
protected:
    Road() {
        BeginsAtHome = false;
        Downloads = true;
    }

    static SceneObjectContext& Scene() { return Systems().Scene()->SceneContext(); }
    static SFSClientAgent& SFS() { return Systems().Net()->SFS(); }
    // Looked up at each call, so after a change of scene it is the camera that is current then.
    // Don't keep the result across such a change.
    static Ref<CameraProperty> Eye() { return Scene().Layer<CameraLayer>()->CurrentCamera()->GetCamera(); }
    // Both are needed: the city alone doesn't tell whether the line to the server still stands.
    static bool IsPlaying() { return IsHome() && SFS().IsConnected(); }
    static void ComeHome() {
        PlayTest::ComeHome();
        Run(1);  // until his things move
    }
    static bool IsMainSelected() {
        return Systems().Building()->InputMgr().SelectedBuilding() ==
               Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::MAIN);
    }
};

class RoadTest : public Road, public testing::WithParamInterface<Shape> {
protected:
    // Set in the constructor, as the fixture's SetUp runs after it.
    RoadTest() { ScreenSize = GetParam().size; }
    // Adds the shape to the name, so that the pictures of one stop on different screens don't
    // replace each other. The place is passed on, since a default taken in here would be this line
    // and not the test's.
    static void Look(const std::string& stop, Here here = Here::current()) {
        Road::Look(stop + "-" + GetParam().name, {}, here);
    }
};

TEST_P(RoadTest, FromTheLoadingWindowAndBackHomeWhateverHappens) {
    Frames(2);
    Look("01-loading");
    ComeHome();
    Look("02-home");

    TapBuilding(EnumBuildingType::MAIN);
    EXPECT_TRUE(IsMainSelected());
    Look("03-building");

    // A copy from before the drag, to measure how far the camera went.
    const Vector3 before = Eye()->Position();
    Drag(Part(0.5f, 0.5f), Part(0.3f, 0.1f));
    EXPECT_GT(Distance(before, Eye()->Position()), 1);
    Look("04-dragged");
    // A smaller field of view means nearer: spreading the fingers from 0.2 to 0.6 has to lower it.
    // This value from before the pinch serves for the wheel below, too, which must therefore undo
    // the pinch and go beyond it.
    const float zoom = Eye()->FOV();
    Pinch(0.2f, 0.6f);
    EXPECT_LT(Eye()->FOV(), zoom);
    Look("05-near");
    for (int turn = 0; turn < 20; ++turn) {
        Input::Wheel({0, -1});
        Frames(2);
    }
    Run(1);
    EXPECT_GT(Eye()->FOV(), zoom);
    Look("06-far");

    // The first press asks whether to leave and the second one takes the question back. The third
    // asks again, so that Cancel is tried as the other way out.
    PressBack();
    ASSERT_TRUE(Sees("leave the game"));
    Look("07-leave");
    PressBack();
    EXPECT_FALSE(Sees("leave the game"));
    PressBack();
    Press("Cancel");
    EXPECT_FALSE(Sees("leave the game"));
    EXPECT_FALSE(Engine::IsQuitting());
    // Looked at here, before the line is broken on purpose; the rest of the road isn't held to it.
    EXPECT_THAT(Warnings(), testing::IsEmpty());

    // The line breaks, and the server can't be reached for a while.
    Server->Reach = DevReach::Refused;
    // The server refuses before the line drops, so that no attempt to reconnect can succeed in the
    // minute that follows. It opens again only right before the tap on the button.
    Server->Drop("unknown");
    Run(60);
    Look("08-lost");
    Server->Reach = DevReach::Open;
    Press("Try again");
    ComeHome();
    Look("09-home-again");

    Suspend(90);
    Frames(5);
    Look("10-after-a-minute-away");
    ComeHome();
    Look("11-home-after-a-minute-away");
}

TEST_P(RoadTest, ALoginThatFailsSaysWhy) {
    struct Refusal {
        const char *stop, *request;
        DevAnswer answer;
        const char *says, *offers;
    };
    // Each row names the picture, the request that fails and its answer, then the words that must
    // explain it and the button that must go with them.
    const Refusal refusals[] = {
        {"21-banned", "login", {.errorCode = "4"}, "This account is blocked.", "Contact support"},
        {"22-data", "login", {.errorCode = "E005"}, "Your player data", "Contact support"},
        {"23-unknown", "login", {.errorCode = "nonsense"}, "Signing in failed", "Contact support"},
        {"24-full", "login", {.errorCode = "110093"}, "This server is full.", "Try again"},
        {"25-maintenance", "gss", {.errorCode = "1"}, "The server is being maintained.", "Try again"},
    };
    for (const Refusal& each : refusals) {
        Server->Answer(each.request, each.answer);
        // When another request than login is to fail, login is answered zero times, so that what
        // he reads comes from the failure under test.
        if (std::string_view(each.request) != "login") Server->Answer("login", {.times = 0});
        LoginSystem::Relogin(ShowLoadingView, EnumLoginJumpTarget::Home, "test");
        Run(8);
        Look(each.stop);
        EXPECT_TRUE(Sees(each.says)) << each.stop;
        EXPECT_TRUE(Sees(each.offers)) << each.stop;
        // Three rows in a row offer the same button: a window left open would let the next row
        // find the words of this one.
        UIManager::Instance().CloseAllView();
    }
}

TEST_P(RoadTest, AServerThatDoesntAnswerIsNoSilentWait) {
    // Unlike a refusal, silence gives the client no event to react to, so its own patience has to
    // run out.
    Server->Reach = DevReach::Silent;
    Run(30);
    Look("31-half-a-minute");
    EXPECT_TRUE(Sees("longer than usual"));
    // Waits second by second, at most 300 of them, and goes on as soon as the button is there. The
    // exact time a client waits is thus not fixed by this test.
    for (int second = 0; second < 300 && !Sees("Try again"); ++second) Run(1);
    Look("32-no-server");
    Server->Reach = DevReach::Open;
    Press("Try again");
    ComeHome();

    Server->Push("push.user.off", {});
    Run(3);
    Look("33-elsewhere");
    EXPECT_TRUE(Sees("another device"));
    // One window and not two: the message about the other device must not be joined by another
    // alert.
    EXPECT_EQ(UIManager::Instance().AlertViewManager().Count(), 1);
}

TEST_P(RoadTest, TheServerTellsWhatComes) {
    ComeHome();
    // Reach stays as it is, so the client can reconnect by itself; no button is pressed before the
    // check.
    Server->Drop("unknown");
    Run(5);
    EXPECT_TRUE(IsPlaying()) << "a short loss mends itself";
    Look("41-line-back");

    SFSObject stop;
    stop.PutLong("time", Server->Now() + 300'000);
    Server->Push("push.server.tostop", stop);
    Run(1);
    Look("42-server-will-stop");
    EXPECT_TRUE(Sees("minute"));
    Run(20);
    Server->Push("push.server.stop", {});
    Run(1);
    Look("43-server-stops");
    EXPECT_TRUE(Sees("maintained"));
}

using LoginAgainTest = Road;

// The alias gives this test a suite name of its own without a shape as parameter, so it runs once
// and not for each screen.
TEST_F(LoginAgainTest, DownloadsStillFindTheirServer) {
    // A reference, while url below is a copy: after the new login the last line compares the
    // address as it is then with the one from before.
    const CDNConfig& cdn = NetConfig::Instance().CDN.CurrentCDN;
    const std::string url = cdn.AssertsUrl();
    LoginSystem::Relogin(ShowLoadingView, EnumLoginJumpTarget::Home, "test");
    Frames(3);
    EXPECT_EQ(cdn.AssertsUrl(), url);
}

// ---- an evening in the game ----

class SoakTest : public Road {
protected:
    // Comes home at once, as PlayAMinute starts from the city and ends there.
    void SetUp() override {
        Road::SetUp();
        ComeHome();
    }

    // A minute that ends as it began.
    void PlayAMinute(int minute) {
        // The end is fixed before anything is played, so the waiting at the bottom fills up what
        // the steps leave of the 60 seconds. If they take longer, it is skipped.
        const double end = Clock::RealTime() + 60;
        // A grid of five columns and eight rows: place 7 is column 2 and row 1, at 0.5 of the
        // width and 0.2 of the height. The last one, 39, is at 0.9 and 0.8.
        for (int place = 0; place < 40; ++place) {
            TapAt(Part(0.1f + 0.2f * static_cast<float>(place % 5), 0.1f + 0.1f * static_cast<float>(place / 5)));
            // Whatever the tap opened is closed again, so that the next tap doesn't land in it.
            UIManager::Instance().BackToUIMain();
        }
        Drag(Part(0.5f, 0.5f), Part(0.3f, 0.1f));
        Pinch(0.2f, 0.6f);
        Pinch(0.6f, 0.2f);
        PressBack();
        Press("Cancel");
        Travel();
        // Minute 0 is divisible by 5 and by 7, so it contains the new login and the suspension as
        // well. That makes it the fullest minute, fit to be played before both measurements.
        if (minute % 5 == 0) {
            LoginSystem::Relogin(ShowLoadingView, EnumLoginJumpTarget::Home, "test");
            Frames(3);
            ComeHome();
        }
        if (minute % 7 == 0) {
            Suspend(20);
            Frames(3);
        }
        while (Clock::RealTime() < end) Frames(1);
        // The list of requests belongs to the test server and would otherwise grow from minute to
        // minute, which would count as memory left behind.
        Server->Received.clear();
    }

    // To the world map, to another city, and home.
    static void Travel() {
        // Each leg waits for its scene before the next one starts; trips that overlap are left to
        // StormTest.
        Systems().WorldMap()->EnterWorldWithCheck(300, 400);
        Arrive(SceneType::BigMap);
        Drag(Part(0.5f, 0.5f), Part(0.3f, 0.1f));
        Systems().Building()->GetVisitBuildingController().SendVisitInHomeCommand("200002");
        Arrive(SceneType::Visit);
        Systems().Scene()->TrySwitchScene(SceneType::Home);
        Arrive(SceneType::Home);
    }

    // Bytes that are allocated and not yet freed, as the sanitizer's allocator counts them. The
    // program has to be built with a sanitizer that provides this function.
    static size_t Memory() { return __sanitizer_get_current_allocated_bytes(); }
};

// KEL_SOAK_MINUTES plays longer.
TEST_F(SoakTest, TimeLeavesNothingBehind) {
    const char* wanted = std::getenv("KEL_SOAK_MINUTES");
    const int minutes = wanted ? std::atoi(wanted) : 10;
    for (int login = 0; login < 2; ++login) PlayAMinute(0);  // the first one of a program has more to do
    // Downloads that still run hold objects and memory, which would make the first measurement too
    // high.
    RunUntil([] { return DownloadService::GetProgresses().empty(); });
    const std::map<std::string, int64_t> before = LiveObjects::Count();
    const size_t memory = Memory();
    for (int minute = 1; minute <= minutes; ++minute) {
        PlayAMinute(minute);
        // std::clock counts processor time since the program began, so the second number shows the
        // work done and not the time that was played.
        if (wanted)
            std::printf("minute %d: %zu KB, %ld ms\n", minute, Memory() / 1024, std::clock() / (CLOCKS_PER_SEC / 1000));
    }
    // The same minute as before the first measurement, so that both are taken in the same
    // situation.
    PlayAMinute(0);
    for (const auto& [type, count] : LiveObjects::Count()) {
        if (type == "SFSBytes") continue;  // the server's, who remembers his last answers
        const auto earlier = before.find(type);
        // Equality in both directions: fewer objects than before fail as well. A type that had no
        // entry in the first count must be back at none.
        EXPECT_EQ(count, earlier == before.end() ? 0 : earlier->second) << type;
    }
    // One percent is allowed: from 100 MB, the end must stay below 101 MB.
    EXPECT_LT(Memory(), memory + memory / 100);
    EXPECT_THAT(Warnings(), testing::IsEmpty());
}

// ---- whatever goes wrong, in any order ----

// KEL_STORMS plays more of them.
int Storms() {
    const char* wanted = std::getenv("KEL_STORMS");
    return wanted ? std::atoi(wanted) : 8;
}

// Each parameter is the seed of one storm: steps of random trouble, then a repaired server, then
// the proof that the game can be played. All choices come from one generator, so a draw that is
// added or removed anywhere changes the later course of each seed.
class StormTest : public Road, public testing::WithParamInterface<int> {
protected:
    // From 0 to count - 1; count must be above 0, as it is the divisor. Chance(20) is thus true
    // for 0 to 19 out of 0 to 99.
    int Any(int count) { return static_cast<int>(chance() % static_cast<unsigned>(count)); }
    bool Chance(int part) { return Any(100) < part; }
    // In steps of a fortieth, below the given number: Seconds(1) lies between 0 and 0.975.
    double Seconds(int most) { return static_cast<double>(Any(most * 40)) / 40; }
    // The size of the list is deduced, so entries can be added without a count. With a braced list
    // the result refers into a temporary and has to be used within the same statement.
    template <class T, size_t N>
    const T& AnyOf(const T (&list)[N]) {
        return list[Any(N)];
    }

    void AnythingHappens() {
        // Each kind of trouble is drawn for itself, so several may meet in one step. An entry that
        // is listed repeatedly is drawn more often: Open has three chances in five.
        if (Chance(20)) Server->Drop(AnyOf<const char*>({"unknown", "idle", "manual"}));
        if (Chance(20))
            Server->Reach =
                AnyOf({DevReach::Open, DevReach::Open, DevReach::Open, DevReach::Silent, DevReach::Refused});
        if (Chance(5)) Server->Answer("gss", {.errorCode = Chance(50) ? "1" : "10"});
        if (Chance(5)) Server->Answer("gsl", {.cut = true});
        if (Chance(5)) TheServerAsksFirst();
        if (Chance(5)) SFS().OnDisconnected.Invoke();  // as when the server takes the player out of a room
        if (Chance(10)) Suspend(Seconds(100));
        if (Chance(8)) LogInAgain();
        if (Chance(10)) Input::Press({Key::Back, ""});
        if (Chance(15)) Screen::SetSize(AnyOf({720, 540, 960, 1600, 300, 1}), AnyOf({1280, 720, 1}));
        if (Chance(20)) Answer();
        if (Chance(40)) AnAnswerGoesWrong();
        if (Chance(40)) TheServerPushes();
        for (int moves = Any(8); moves > 0; --moves) AFingerMoves();
        for (int ways = Any(4); ways > 0; --ways) GoSomewhere();
        Run(Chance(50) ? Seconds(1) : Seconds(10));
        // A press on back followed by a tap on Quit may end the program; the storm then goes on
        // with a new start.
        if (Engine::IsQuitting()) StartAgain();
    }

    // From now on, at each login.
    void TheServerAsksFirst() {
        const char* reply =
            AnyOf<const char*>({"{}", R"({"downloadurl": "", "updateType": 1})", R"({"migrate_status": 1})",
                                R"({"server_stop": {"msg": "Back soon", "et:long": 0}})"});
        // Stays in force until another handler replaces it, which ComeHomeAtLast does with an
        // empty reply. Only the pointer is captured, which is enough for a string literal.
        Server->Handle("login", [reply](DevPlayer&, const SFSObject&) { return SFSObject::FromJson(reply); });
    }

    void AnAnswerGoesWrong() {
        const DevAnswer answers[] = {
            {.delay = Seconds(20)}, {.times = 0},        {.errorCode = "E001"}, {.errorCode = "4"},
            {.cut = true},          {.drop = "unknown"}, {.times = 2}};
        // Login has three of the eleven entries and world.enter two, so these are disturbed more
        // often than the others.
        Server->Answer(AnyOf<const char*>({"login", "login", "login", "world.enter", "world.enter", "world.assign",
                                           "world.get", "world.leave.new", "get.user.visit.info", "client.heartbeat",
                                           "cross.loading.complete.success"}),
                       AnyOf(answers));
    }

    void TheServerPushes() {
        // Well-formed messages stand beside ones with wrong types, such as a text for a number or
        // a number for an object, and one with an unknown name. None of them may keep him from
        // playing in the end.
        const std::pair<const char*, const char*> pushes[] = {
            {"army.info", R"({"soldiers": [{"id": "107000", "free": 4000}, {"id": "107200", "free": 0}]})"},
            {"army.info", R"({"soldiers": [{"id": "x", "free": "many"}, 7], "fort": "none"})"},
            {"push.building.buff", R"({"uuid": "b8", "effectTime:long": 99})"},
            {"push.building.buff", R"({"uuid": 5})"},
            {"status.push", R"({"effect": {"50": 20}, "effectState": {"500009": "1"}})"},
            {"push.change.status", R"({"state_effect_times": {"1": 2}})"},
            {"push.common.notice", R"({"msgId": "105324", "para": "5"})"},
            {"push.carousel.notice", R"({"msgId": 7})"},
            {"push.merge.cmd", R"({"a": [{"c": "army.info", "i": {"soldiers": []}}, {"c": 5}, 6]})"},
            {"push.server.stop", "{}"},
            {"what.nobody.knows", "{}"},
        };
        const auto& [name, data] = AnyOf(pushes);
        Server->Push(name, SFSObject::FromJson(data));
    }

    void AFingerMoves() {
        const int finger = Any(3);
        // 101 values, so that both edges, 0 and 1, are hit too.
        const Vector2 place = Part(static_cast<float>(Any(101)) / 100, static_cast<float>(Any(101)) / 100);
        // The events aren't paired: a finger may rise that was never down, or go down twice.
        // Frames(0) is possible below, so several events can fall into one frame.
        switch (Any(8)) {
            case 0: Input::Wheel({0, Chance(50) ? 1.0f : -1.0f}); break;
            case 1: Input::CancelFingers(); break;
            case 2:
            case 3: Input::FingerUp(place, finger); break;
            case 4:
            case 5: Input::FingerDown(place, finger); break;
            default: Input::FingerMove(place, finger); break;
        }
        Frames(Any(4));
    }

    // Also while he is on his way elsewhere.
    void GoSomewhere() {
        const Ptr<WorldMapSystem> world = Systems().WorldMap();
        const Ptr<BuildingSystem> buildings = Systems().Building();
        // Before the city is there, as during a login, there is nowhere to go. This returns before
        // any further draw.
        if (!world || !buildings || Scene().CurrentSceneType() == SceneType::Login) return;
        const int x = Any(1200), y = Any(1200);
        switch (Any(8)) {
            case 0:
            case 1: Systems().Scene()->TrySwitchScene(SceneType::Home); break;
            case 2: Systems().Scene()->TrySwitchScene(SceneType::Inspection); break;
            case 3: buildings->GetVisitBuildingController().SendVisitInHomeCommand("200002"); break;
            case 4: world->EnterWorldWithCheck(7 + Any(3), x, y, Chance(50)); break;
            case 5: world->NavigateController().DetectBattleFieldJump(-2, y); break;
            default: world->EnterWorldWithCheck(x, y, Chance(50)); break;
        }
        Frames(Any(60));
    }

    // Sometimes he finds himself in a war, on another map.
    void LogInAgain() {
        // The server's record is changed before the login, so that the login finds the new state.
        if (Chance(30)) TakePart(static_cast<UserSession::EnumCrossServerState>(Any(8)));
        LoginSystem::Relogin(ShowLoadingView | (Chance(30) ? QuickCrossingServer : 0),
                             Chance(50) ? EnumLoginJumpTarget::Home : EnumLoginJumpTarget::WorldMap, "test");
    }
    void TakePart(UserSession::EnumCrossServerState war) {
        // A reference into the server's record of the player, so the assignments below change it
        // directly. Both fields change together: without a war the source server is 0, otherwise
        // 1.
        DevValue& user = Server->Player()["user"];
        user["src_server_id"] = war == UserSession::EnumCrossServerState::None ? 0 : 1;
        user["cross_server_status"] = war;
    }

    // What a player taps who wants to go on.
    bool Answer() {
        // Collects the place of each of these words that he can see and taps one at random, which
        // may be Quit. The result tells whether there was one, and ComeHomeAtLast goes on as long
        // as there is.
        std::vector<Vector2> offered;
        const Sight sight;
        for (const char* words : {"Try again", "Cancel", "Play on", "Contact support", "Quit", "OK"})
            if (const Sight::Aim aim = sight.AimAtWords(words); aim.point) offered.push_back(*aim.point);
        if (!offered.empty()) {
            TapAt(offered[Any(static_cast<int>(offered.size()))]);
            Run(0.5);
        }
        return !offered.empty();
    }

    // He has closed the program, and opens it once more.
    void StartAgain() { PlayAs(PlayerKind); }

    void ComeHomeAtLast() {
        // Takes back what the storm may have left in force: the server's reach, its answers, the
        // login handler, fingers still down, the screen's size and the war. The answers must be
        // repaired before the waiting, or new faults would follow the late ones.
        Server->Reach = DevReach::Open;
        Server->AnswerWell();
        Server->Handle("login", [](DevPlayer&, const SFSObject&) { return SFSObject(); });
        Input::CancelFingers();
        Screen::SetSize(720, 1280);
        TakePart(UserSession::EnumCrossServerState::None);
        // Delayed answers take just under 20 seconds at most, so those already under way arrive in
        // this time.
        Run(20);                                        // late answers come
        if (Systems().Session()->User().IsSinglePVP())  // there is no other way out of it
            LoginSystem::Relogin(ShowLoadingView, EnumLoginJumpTarget::Home, "test");
        Run(30);  // late answers may still lead him elsewhere
        // Answer stands first, so a window is dealt with even if he is already playing. The loop
        // ends with the first round that finds no button while he plays, or after 600 rounds.
        for (int second = 0; second < 600 && (Answer() || !IsPlaying()); ++second) {
            if (Scene().CurrentSceneType() == SceneType::Inspection) Systems().Scene()->TrySwitchScene(SceneType::Home);
            // In rounds 19, 39 and so on, for windows without one of the known buttons. Not during
            // a change of scene.
            if (second % 20 == 19 && !Scene().LayerManager.InSwitching()) PressBack();
            if (Engine::IsQuitting()) StartAgain();
            Run(1);
        }
        Run(30);
        Answer();
    }

    void ExpectToPlay() {
        EXPECT_TRUE(IsPlaying()) << WhatHeSees();
        // Any of these left over from an interrupted action would mean that the game still waits
        // for something.
        EXPECT_FALSE(UIManager::IsInTransaction());
        EXPECT_FALSE(UIManager::IsWaitingInterfaceVisible());
        EXPECT_FALSE(Systems().Login()->NeedReportProgress());
        // The flags alone don't prove that his touch arrives, so the camera has to follow a drag
        // and a building a tap.
        const Vector3 before = Eye()->Position();
        Drag(Part(0.5f, 0.5f), Part(0.3f, 0.1f));
        EXPECT_GT(Distance(before, Eye()->Position()), 1) << WhatHeSees();
        TapBuilding(EnumBuildingType::MAIN);
        EXPECT_TRUE(IsMainSelected());
    }

    // Seeded from the parameter, which googletest sets before it constructs the fixture.
    std::mt19937 chance{static_cast<unsigned>(GetParam())};
};

TEST_P(StormTest, ThePlayerComesHome) {
    for (int step = 0; step < 30; ++step) AnythingHappens();
    ComeHomeAtLast();
    // Taken before ExpectToPlay, so that errors which arise during those last checks are not taken
    // along with them.
    TakeErrors();  // the storm's own
    Look("storm-" + std::to_string(GetParam()));
    ExpectToPlay();
}
// The end of the range is not included: by default the seeds are 0 to 7. As they start at 0, the
// number at the end of a test's name is its seed, and a failed storm can be repeated by that name.
INSTANTIATE_TEST_SUITE_P(Seeds, StormTest, testing::Range(0, Storms()));

// Runs each test of RoadTest once per shape. The names are part of the test names, where
// googletest allows only letters, digits and underscores, hence 16to9 without a colon.
INSTANTIATE_TEST_SUITE_P(Shapes, RoadTest,
                         testing::Values(Shape{"16to9", {720, 1280}}, Shape{"20to9", {720, 1600}},
                                         Shape{"4to3", {960, 1280}}),
                         [](const auto& each) { return std::string(each.param.name); });

}  // namespace
