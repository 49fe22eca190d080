// The player's whole road, with his fingers: each stop is saved as a picture, and every text that he sees is one.

#include "app/test/RoadTest.h"

#include <gmock/gmock.h>

#include "engine/device/Input.h"
#include "net/NetConfig.h"
#include "ui/core/UIManager.h"

namespace {

struct Shape {
    const char* name;
    Vector2 size;
};

class RoadTest : public Road, public testing::WithParamInterface<Shape> {
protected:
    // Set in the constructor, so that it is in place before the fixture's SetUp runs.
    RoadTest() { ScreenSize = GetParam().size; }
    // Hides Road::Look and appends the shape: 02-home becomes 02-home-16to9, so the runs on
    // different screens don't overwrite each other's pictures.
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

    const Vector3 before = Eye()->Position();
    Drag(Part(0.5f, 0.5f), Part(0.3f, 0.1f));
    EXPECT_GT(Distance(before, Eye()->Position()), 1);
    Look("04-dragged");
    const float zoom = Eye()->FOV();
    Pinch(0.2f, 0.6f);
    // A narrower field of view shows less of the city, but larger. The wheel below must then take
    // it out beyond the zoom he began with.
    EXPECT_LT(Eye()->FOV(), zoom);
    Look("05-near");
    for (int turn = 0; turn < 20; ++turn) {
        Input::Wheel({0, -1});
        Frames(2);
    }
    Run(1);
    EXPECT_GT(Eye()->FOV(), zoom);
    Look("06-far");

    PressBack();
    ASSERT_TRUE(Sees("leave the game"));
    Look("07-leave");
    PressBack();
    EXPECT_FALSE(Sees("leave the game"));
    // One Back opened the question and the next closed it. It is opened once more here, to show
    // that Cancel closes it too.
    PressBack();
    Press("Cancel");
    EXPECT_FALSE(Sees("leave the game"));
    EXPECT_FALSE(Engine::IsQuitting());
    EXPECT_THAT(Warnings(), testing::IsEmpty());

    // The line breaks, and the server can't be reached for a while.
    Server->Reach = DevReach::Refused;
    Server->Drop("unknown");
    // Long enough for the client to stop trying by itself and offer the button that is pressed
    // below.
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
    const Refusal refusals[] = {
        {"21-banned", "login", {.errorCode = "4"}, "This account is blocked.", "Contact support"},
        {"22-data", "login", {.errorCode = "E005"}, "Your player data", "Contact support"},
        {"23-unknown", "login", {.errorCode = "nonsense"}, "Signing in failed", "Contact support"},
        {"24-full", "login", {.errorCode = "110093"}, "This server is full.", "Try again"},
        {"25-maintenance", "gss", {.errorCode = "1"}, "The server is being maintained.", "Try again"},
    };
    for (const Refusal& each : refusals) {
        Server->Answer(each.request, each.answer);
        // The server's status is only asked for when the login gets no answer.
        if (std::string_view(each.request) != "login") Server->Answer("login", {.times = 0});
        LoginSystem::Relogin(ShowLoadingView, EnumLoginJumpTarget::Home, "test");
        Run(8);
        Look(each.stop);
        EXPECT_TRUE(Sees(each.says)) << each.stop;
        EXPECT_TRUE(Sees(each.offers)) << each.stop;
        // Texts left from this refusal, such as "Contact support", could otherwise satisfy the
        // checks of the next one.
        UIManager::CloseAllView();
    }
}

TEST_P(RoadTest, AServerThatDoesntAnswerIsNoSilentWait) {
    Server->Reach = DevReach::Silent;
    Run(30);
    Look("31-half-a-minute");
    EXPECT_TRUE(Sees("longer than usual"));
    // Waits up to 300 seconds more, one at a time, and stops as soon as the button is offered.
    for (int second = 0; second < 300 && !Sees("Try again"); ++second) Run(1);
    Look("32-no-server");
    Server->Reach = DevReach::Open;
    Press("Try again");
    ComeHome();

    Server->Push("push.user.off", {});
    Run(3);
    Look("33-elsewhere");
    EXPECT_TRUE(Sees("another device"));
    // The notice must stand alone, with no second alert over or under it.
    EXPECT_EQ(UIManager::AlertViewManager().Count(), 1);
}

TEST_P(RoadTest, TheServerTellsWhatComes) {
    ComeHome();
    Server->Drop("unknown");
    // Nothing is pressed here, unlike after the long loss in the first test: the client must find
    // its way back by itself within 5 seconds.
    Run(5);
    EXPECT_TRUE(IsPlaying()) << "a short loss mends itself";
    Look("41-line-back");

    SFSObject stop;
    // Five minutes ahead in milliseconds, by the server's clock and not the client's.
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

TEST_F(LoginAgainTest, DownloadsStillFindTheirServer) {
    const CDNConfig& cdn = NetConfig::Instance().CDN.CurrentCDN;
    // Copied before the login starts, since cdn is a reference: both reads go to the same object,
    // and the second would show it if the new login had emptied or changed the address.
    const std::string url = cdn.AssertsUrl();
    LoginSystem::Relogin(ShowLoadingView, EnumLoginJumpTarget::Home, "test");
    Frames(3);
    EXPECT_EQ(cdn.AssertsUrl(), url);
}

// The last argument names each run after its shape. A test's name can't hold a colon, hence 16to9.
INSTANTIATE_TEST_SUITE_P(Shapes, RoadTest,
                         testing::Values(Shape{"16to9", {720, 1280}}, Shape{"20to9", {720, 1600}},
                                         Shape{"4to3", {960, 1280}}),
                         [](const auto& each) { return std::string(each.param.name); });

}  // namespace
