/*
 * Plays whole logins against the test server and checks what the player gets to see: the loading
 * bar, the message about missing data, and the scene in which he arrives. Listeners and changed
 * server answers are set up before the login step they are meant for. EnterGame begins the first
 * login of a test and Relogin a further one.
 */
#include "app/SystemRegistration.h"
#include "app/audio/AudioSystem.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "devserver/DevMood.h"
#include "devserver/ServerTest.h"
#include "engine/device/Input.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/LoadingProgress.h"
#include "login/session/SessionSystem.h"
#include "ui/loading/LoadingWindow.h"

namespace {

using Segment = EnumLoadingProgressSegment;

class LoginLayerTest : public ServerTest {
protected:
    // What the bar shows, from now on until the player is home.
    std::vector<float> Shown() {
        std::vector<float> values;
        // Declared after the values it writes to, so the subscription ends before they are gone.
        Disposable watch = LoadingWindow::PresentedProgress().Subscribe([&](float value) { values.push_back(value); });
        ComeHome();
        return values;
    }
    // Both bounds are excluded, so the steps that set the bar to the exact end of a segment don't
    // count.
    static size_t Within(const std::vector<float>& values, Segment segment) {
        return static_cast<size_t>(std::count_if(values.begin(), values.end(), [&](float value) {
            return value > LoadingProgressHelper::Start(segment) && value < LoadingProgressHelper::End(segment);
        }));
    }
};

TEST_F(LoginLayerTest, TheBarRisesWithTheWork) {
    // Systems that take long to load leave a frame to the window, each of them.
    const Callback<SystemStatus> slow = [](SystemStatus status) {
        // More than the 0.15 seconds after which InstallSystems shows its progress and waits a
        // frame, so each slow system adds one value, two in all.
        if (status == SystemStatus::OnLoaded) Clock::Spend(0.2);
    };
    Systems().ObserveSystemStatus<AudioSystem>().AddListener(slow);
    Systems().ObserveSystemStatus<BuildingSystem>().AddListener(slow);
    KelGame::Instance()->EnterGame();
    std::vector<float> values = Shown();
    EXPECT_EQ(Within(values, Segment::Systems), 2u);
    EXPECT_GE(Within(values, Segment::LoginCommand), 2u);
    EXPECT_TRUE(std::is_sorted(values.begin(), values.end()));
    EXPECT_EQ(values.back(), 1);
}

TEST_F(LoginLayerTest, ALoginWithoutAWindowShowsNoBar) {
    KelGame::Instance()->EnterGame();
    ComeHome();
    // With neither ShowLoadingView nor ReloadServerConfig the login layer skips its steps of
    // progress, and DoLogin sets the bar straight to 1.
    LoginSystem::Relogin(WithoutTestUi, EnumLoginJumpTarget::Home, "test");
    Frames(2);
    const std::vector<float> values = Shown();
    EXPECT_GE(*std::min_element(values.begin(), values.end()), LoadingProgressHelper::End(Segment::LoginCommand));
}

TEST_F(LoginLayerTest, WhoseDataDontComeIsToldSoUntilTheyDoAndCanTryAgain) {
    // Only the city is taken out of the first data. The login itself succeeds, but the building
    // system isn't initialized, and the login layer keeps waiting for it.
    const auto forgetTheCity = [](const std::string& name, SFSObject data) {
        if (name == "init") data.RemoveElement("building");
        return data;
    };
    DevMood::Current().Change = forgetTheCity;
    KelGame::Instance()->EnterGame();
    WaitUntil([] { return Systems().Login()->LoginSucessReady; });
    const std::string told = Lang::GetString("114141");
    // The login layer counts its 30 seconds from the moment the login is ready: after 25 it is
    // still silent, after 35 it has told the player.
    Run(25);
    EXPECT_FALSE(Sees(told));
    Run(10);
    EXPECT_TRUE(Sees(told));
    Picture("login-without-data");
    DevMood::Current() = {};
    // The complete data come late, over the same connection. The wait ends with them and closes
    // the message.
    Server->Push("init", Server->Player().Data);
    ComeHome();
    EXPECT_FALSE(Sees(told));

    DevMood::Current().Change = forgetTheCity;
    LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "test");
    // The limit has to be longer than those 30 seconds.
    WaitUntil([&] { return bool(Sees(told)); }, 50);
    // The server must answer in full again before the press, or the new try would lack the city
    // too.
    DevMood::Current() = {};
    Press("Try again");
    ComeHome();
}

TEST_F(LoginLayerTest, AServerHearsThatAPlayerFromAnotherOneHasArrived) {
    const auto isMoving = [] { return UserDefaultSecured::GetBoolForKeyWithUserId("CrossKingdom"); };
    KelGame::Instance()->EnterGame();
    // The state is set once the login is through and before the scene is left, because the layer
    // sends the command in OnPostExit.
    Systems().Scene()->AddSceneStateAction(SceneType::Login, SceneStateType::PostEnter, [&](SceneType) {
        User().CrossServerState = UserSession::EnumCrossServerState::CrossFight;
        UserDefaultSecured::SetBoolForKeyWithUserId("CrossKingdom", true);
    });
    ComeHome();
    Frames(3);
    EXPECT_TRUE(std::any_of(Server->Received.begin(), Server->Received.end(),
                            [](const SFSFrame& frame) { return frame.Name == "cross.loading.complete.success"; }));
    EXPECT_FALSE(isMoving());
}

TEST_F(LoginLayerTest, WhoWasInTheWorldComesBackThere) {
    KelGame::Instance()->EnterGame();
    ComeHome();
    LoginSystem::Relogin(ShowLoadingView, EnumLoginJumpTarget::WorldMap, "test");
    int arrived = 0;
    Frames(2);
    // It has to be set before the login ends: EnterGame takes the callback and hands it to the
    // world map, which should call it just once.
    LoginSystem::AfterLoginJumpCallBack() = [&] { ++arrived; };
    Run(10);
    EXPECT_EQ(Scenes().CurrentSceneType(), SceneType::BigMap);
    EXPECT_EQ(arrived, 1);

    Input::Press({Key::Back, ""});
    Run(5);
    EXPECT_TRUE(IsHome());
}

}  // namespace
