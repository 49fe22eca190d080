// What the player sees around a login, from the start to his city.

#include <set>

#include "app/platform/PublishHelper.h"
#include "city/buildings/BuildingSystem.h"
#include "devserver/DevMood.h"
#include "devserver/ServerTest.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "login/legal/LegalCheckers.h"
#include "login/session/SessionSystem.h"
#include "progression/tutorial/GuideSystem.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/core/UITest.h"
#include "ui/loading/LoadingWindow.h"

namespace {

// Gives each test a screen of 640 by 1280. Tests that touch the city at fixed points depend on
// this size.
class LoginWindowsTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        Screen::SetSize(640, 1280);
    }
    // The extra second lets what opens on arrival appear before a test looks for it.
    static void RunHome() {
        ComeHome();
        Run(1);
    }
};

TEST_F(LoginWindowsTest, QueuedViewsOpenAtHomeAlsoAfterARelogin) {
    std::string opened;
    auto queue = [&](char name) {
        // The name is captured by value because the callback runs long after queue has returned;
        // opened outlives both.
        UIManager::AutoPopManager().AddPop({EnumPopType::GameNotice, OnEnterHome, [&opened, name] { opened += name; }});
    };
    queue('a');
    KelGame::Instance()->EnterGame();
    Frames(2);
    // The login is only beginning here, so a view queued for home must still be waiting.
    EXPECT_EQ(opened, "");
    RunHome();
    Picture("home");
    EXPECT_EQ(opened, "a");
    EXPECT_EQ(LoadingWindow::PresentedProgress().Value(), 1);
    EXPECT_TRUE(Agent::windows()->FindDeep("loadingwindow") == nullptr);

    LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "test");
    // The relogin takes some frames to leave the city. Queued earlier, 'b' could open in the home
    // that is about to go. The limit of 200 frames ends the wait if home is never left.
    for (int i = 0; i < 200 && IsHome(); ++i) Frame();
    queue('b');
    RunHome();
    // "ab" also shows that 'a', which had its turn before the relogin, doesn't open a second time.
    EXPECT_EQ(opened, "ab");
}

TEST_F(LoginWindowsTest, AChineseBuildAsksHowANewPlayerSignsIn) {
    PublishHelper::SetChannelId(PublishChannelConstant::PUBLISH_KEL_Android_CN);
    Server->Player()["first_login_weixin"] = true;
    KelGame::Instance()->EnterGame();
    Frames(2);
    Systems().Login()->PreLoginChecker().RegisterChecker(Make<WeiXinLoginChecker>());
    Run(15);
    // Fifteen seconds without a choice: the login has to wait for the player rather than go on
    // without him.
    EXPECT_FALSE(IsHome());
    Picture("sign_in");
    UITest::Tap(Agent::windows()->FindDeep("loadingwindow")->Find("SdkLoginObj/LoginNode/ykBtn"));  // as a guest
    RunHome();
}

// Two seconds without an answer: the server's status is asked, which says that it is being maintained.
TEST_F(LoginWindowsTest, ASlowLoginThatSucceedsStays) {
    // The login is answered after three seconds, the status question asked at two seconds gets its
    // answer first. So the notice of maintenance comes up before the login succeeds, and the
    // success has to take it away.
    Server->Answer("login", {.delay = 3});
    Server->Answer("gss", {.errorCode = "1"});
    KelGame::Instance()->EnterGame();
    RunHome();
    EXPECT_TRUE(UIManager::AlertViewManager().IsEmpty());
    // Watched second by second for over a minute, so that a timer left over from the slow login is
    // caught, and the message tells when it struck.
    for (int second = 0; second < 65; ++second) {
        Run(1);
        ASSERT_TRUE(IsHome()) << second;
    }

    // Its answer, here that his server was merged with another, may come after the login's.
    LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "test");
    Server->Answer("login", {.delay = 3});
    // Asked at about two seconds and answered five later, the status arrives near the seventh
    // second, while the login's answer came at the third. The ten seconds run at home below cover
    // that moment.
    Server->Answer("gss", {.delay = 5, .errorCode = "10"});
    Run(3);
    RunHome();
    Run(10);
    EXPECT_TRUE(IsHome());
    EXPECT_TRUE(SFS().IsConnected());
}

TEST_F(LoginWindowsTest, ALoginThatIsNeverAnsweredIsSentAgain) {
    // With times at 0 the login gets no answer at all, so only a login sent again can reach the
    // handler set further down.
    Server->Answer("login", {.times = 0});
    Server->Answer("gss", {.errorCode = "1"});
    KelGame::Instance()->EnterGame();
    Run(6);
    Picture("maintenance");
    EXPECT_FALSE(UIManager::AlertViewManager().IsEmpty());
    // This answer brings a question of its own. If the notice of maintenance stayed open beside
    // it, the count below would be 2.
    Server->Handle("login", [](DevPlayer&, const SFSObject&) {
        return SFSObject::FromJson(R"({"downloadurl": "", "updateType": 1})");
    });
    Run(60);
    ASSERT_EQ(UIManager::AlertViewManager().Count(), 1) << "only what the server asks now";
    UITest::Tap(Agent::windows()->FindDeep("ConfirmBtn"));
    RunHome();
}

TEST_F(LoginWindowsTest, WhoIsRefusedMayAskForHelpAndStillLeave) {
    Server->Answer("login", {.errorCode = "4"});
    KelGame::Instance()->EnterGame();
    Run(6);
    Picture("banned");
    UITest::Tap(Agent::windows()->FindDeep("CancleBtn"));
    // Asking for help must leave the alert open, since its other button is the player's way out.
    ASSERT_EQ(UIManager::AlertViewManager().Count(), 1);
    UITest::Tap(Agent::windows()->FindDeep("ConfirmBtn"));
    EXPECT_TRUE(Engine::IsQuitting());
}

TEST_F(LoginWindowsTest, ALostLineIsToldAfterTheAlertThatIsOpen) {
    KelGame::Instance()->EnterGame();
    RunHome();
    auto open = UIManager::CreateCustomConfirmAlert("Something else");
    // Refused before the line is dropped, so that the client can't simply connect again and have
    // nothing to tell.
    Server->Reach = DevReach::Refused;
    Server->Drop("unknown");
    Run(60);
    // The one alert is still "Something else": the news of the lost line waits and doesn't open
    // over it. Once that is closed, the count of 1 can only be the news itself.
    EXPECT_EQ(UIManager::AlertViewManager().Count(), 1);
    open->Close();
    Run(6);
    EXPECT_EQ(UIManager::AlertViewManager().Count(), 1);
}

// In a room the client hears at once that the line is gone, while it connects anew.
TEST_F(LoginWindowsTest, WhoIsBackByHimselfPlaysOn) {
    KelGame::Instance()->EnterGame();
    RunHome();
    // Both rounds run in the same game, first outside the tutorial and then within one of its
    // sections. The second relies on the first having left no alert behind.
    for (const bool isTaught : {false, true}) {
        SCOPED_TRACE(isTaught);
        if (isTaught)
            Systems().Guide()->GuideExecutive.StartSpecificSection(Section_Index_Enum::Section_Td_Newer_Maincity);
        SFS().NetworkClient().joinRoom();
        Server->Answer("gss", {.errorCode = "1"});
        Server->Drop("unknown");
        Run(1);
        EXPECT_EQ(UIManager::AlertViewManager().Count(), 1);
        for (int second = 0; second < 65; ++second) {
            Run(1);
            ASSERT_TRUE(IsHome()) << second;
        }
        EXPECT_TRUE(UIManager::AlertViewManager().IsEmpty());
        // Coming back must neither break off the section being taught nor start one for a player
        // who had none.
        EXPECT_EQ(Systems().Guide()->IsInGuideProcess(), isTaught);
    }
}

TEST_F(LoginWindowsTest, ALineThatComesBackWhileTheGameLoadsNeedsNoOtherTry) {
    KelGame::Instance()->EnterGame();
    while (!Systems().Login()->LoginSucessReady) Frames(1);
    // The player is let in but not yet home, so the line is lost while the game is still loading.
    SFS().NetworkClient().joinRoom();
    Server->Answer("gss", {.errorCode = "1"});
    Server->Drop("unknown");
    RunHome();
    EXPECT_EQ(UIManager::AlertViewManager().Count(), 1);
    // Reaching home doesn't close the alert; it goes when the client is logged in again, hence the
    // wait for that state.
    WaitUntil([] { return SFS().NetworkClient().LoginState() == UserLoginState::Logined; });
    Run(1);
    EXPECT_TRUE(UIManager::AlertViewManager().IsEmpty());
}

TEST_F(LoginWindowsTest, AServerThatNeverKnowsTheAccountIsNotAskedForever) {
    // Far more refusals than the client should use up, so that it is the client that stops and not
    // the supply of errors.
    for (int i = 0; i < 100; ++i) Server->Answer("login", {.errorCode = "E001"});
    KelGame::Instance()->EnterGame();
    Run(10);
    EXPECT_EQ(UIManager::AlertViewManager().Count(), 1);
    EXPECT_EQ(Server->Received.size(), 4);  // a login, and one after each of the three new server lists
}

// What the server's answer to the login can put before the game.
TEST_F(LoginWindowsTest, AnAnswerCanKeepThePlayerOut) {
    struct {
        const char *name, *reply;
        bool leads;  // somewhere else; the question is still there when he comes back
        bool letsIn;
    } const cases[] = {
        {"update", R"({"downloadurl": "https://x/app", "updateType": 1})", true, true},
        {"update_nowhere", R"({"downloadurl": "", "updateType": 1})", false, true},
        {"update_forced", R"({"downloadurl": "https://x/app", "updateType": 2})", true, false},
        {"migrating", R"({"downloadurl": "https://x/app", "migrate_status": 1})", true, true},
        {"migrated", R"({"downloadurl": "https://x/app", "migrate_status": 2, "migrate_code": "M7"})", true, false},
        {"had_migrated", R"({"migrate_status": 3})", false, false},
        {"stopped", R"({"server_stop": {"msg": "We are building something new.", "et:long": 1700003600000}})", false,
         false},
    };
    std::string visited;
    // Records the address instead of opening it, and returns true as if that had worked.
    Device::Facts().openAddress = [&](const std::string& address) {
        visited = address;
        return true;
    };
    KelGame::Instance()->EnterGame();
    RunHome();
    // For "update", ConfirmBtn visits the address and leaves the question open, then CancleBtn
    // lets the player in. "update_nowhere" has no address, so ConfirmBtn itself lets him in. For
    // "stopped" neither happens: the alert just has to stay.
    for (const auto& each : cases) {
        visited.clear();
        Server->Handle("login", [&](DevPlayer&, const SFSObject&) { return SFSObject::FromJson(each.reply); });
        LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "test");
        Run(3);
        Picture(std::string("gate_") + each.name);
        // The back key must not get the player past the question, which the count checks next.
        UIManager::OnKeyBack();
        ASSERT_EQ(UIManager::AlertViewManager().Count(), 1) << each.name;
        EXPECT_FALSE(IsHome());
        const auto tap = [](const char* button) {
            UITest::Tap(Agent::windows()->FindDeep(button));
            Run(1);
        };
        if (each.leads) tap("ConfirmBtn");
        EXPECT_EQ(visited, each.leads ? "https://x/app" : "") << each.name;
        EXPECT_EQ(UIManager::AlertViewManager().Count(), 1) << each.name;
        // The question stays open here, and the next case's relogin has to clear it: an alert left
        // over would make that case's count 2.
        if (!each.letsIn) continue;
        tap(each.leads ? "CancleBtn" : "ConfirmBtn");
        RunHome();
    }
}

TEST_F(LoginWindowsTest, WhoPutsOffAnUpdateStillWaitsForAStoppedServer) {
    Server->Handle("login", [](DevPlayer&, const SFSObject&) {
        return SFSObject::FromJson(
            R"({"downloadurl": "", "updateType": 1, "server_stop": {"msg": "Back soon", "et:long": 1700003600000}})");
    });
    KelGame::Instance()->EnterGame();
    Run(6);
    // Puts off the update. The same answer also holds a stop, which has to be told next instead of
    // being forgotten.
    UITest::Tap(Agent::windows()->FindDeep("ConfirmBtn"));
    Run(1);
    EXPECT_EQ(UIManager::AlertViewManager().Count(), 1);
    EXPECT_FALSE(Systems().Login()->LoginSucessReady);
}

TEST_F(LoginWindowsTest, WhoPlaysElsewhereCanOnlyLeave) {
    KelGame::Instance()->EnterGame();
    RunHome();
    // Touches a point as a finger would, with frames between down and up for the input to be
    // handled, and returns the building that is selected afterwards.
    const auto select = [](Vector2 point) {
        Input::FingerDown(point);
        Frames(2);
        Input::FingerUp(point);
        Frames(2);
        return Systems().Building()->InputMgr().SelectedBuilding();
    };
    const Ptr<BuildingLogic> one = select({330, 430}), other = select({140, 200});
    // The two points must hit different buildings, or the later touch, which expects the selection
    // to stay on the second, would prove nothing.
    EXPECT_NE(one, other);
    Server->Push("push.user.off", {});
    Run(1);
    Picture("kicked");
    EXPECT_EQ(select({330, 430}), other) << "the city behind the question can't be touched";
    // The push has already told the player. The drop that follows must neither add a second alert
    // nor make the client connect again.
    Server->Drop("kick");
    Run(2);
    EXPECT_FALSE(SFS().IsConnected());
    UIManager::OnKeyBack();
    ASSERT_EQ(UIManager::AlertViewManager().Count(), 1);
    UITest::Tap(Agent::windows()->FindDeep("ConfirmBtn"));
    EXPECT_TRUE(Engine::IsQuitting());
}

TEST_F(LoginWindowsTest, AServerThatThrowsThePlayerOutWithoutAWordIsNoDeadGame) {
    KelGame::Instance()->EnterGame();
    RunHome();
    // No push comes before this drop, so the drop alone has to bring up the alert.
    Server->Drop("kick");
    Run(2);
    EXPECT_EQ(UIManager::AlertViewManager().Count(), 1);
}

// As after a move of the city: most of what the client knows stays, and the map of the new server opens.
TEST_F(LoginWindowsTest, ThePlayerCrossesToAnotherServer) {
    KelGame::Instance()->EnterGame();
    RunHome();
    // Kept to compare after each crossing: the same object means that the system stayed and wasn't
    // built anew.
    const Ptr<BuildingSystem> city = Systems().Building();
    // There and back, so the second crossing starts from a game that has already crossed once.
    for (const char* zone : {"ZQV7", "ZQV1"}) {
        // Emptied so that the login found below is this round's and not an earlier one.
        Server->Received.clear();
        // Has to be set before the relogin, which logs in to the server that the session holds.
        Systems().Login()->Session.ServerInfo->SetServerEndPoint("127.0.0.1", "127.0.0.1", zone);
        LoginSystem::Relogin(ReloadServerConfig | QuickCrossingServer, EnumLoginJumpTarget::WorldMap, "cross");
        int arrived = 0;
        LoginSystem::AfterLoginJumpCallBack() = [&] { ++arrived; };
        Run(5);
        Picture(std::string("crossed_") + zone);
        const auto sent = std::ranges::find(Server->Received, "login", &SFSFrame::Name);
        ASSERT_TRUE(sent != Server->Received.end());
        const SFSObject login = sent->Data;
        // Skips the first three characters of the zone: "ZQV7" gives the id "7".
        EXPECT_EQ(login.EnsureGetUtfString("serverId"), zone + 3);
        EXPECT_EQ(login.EnsureGetUtfString("loginReason"), "cross");
        EXPECT_EQ(Scenes().CurrentSceneType(), SceneType::BigMap);
        EXPECT_EQ(arrived, 1);
        EXPECT_EQ(Systems().Building(), city);
        EXPECT_TRUE(city->IsRunning());
    }
}

TEST_F(LoginWindowsTest, AnAnswerThatNamesNoServerIsNoSilentWait) {
    Server->Answer("gsl", {.errorCode = "0"});
    KelGame::Instance()->EnterGame();
    // Within six seconds something must tell the player, though there is no server to log in to.
    Run(6);
    EXPECT_FALSE(UIManager::AlertViewManager().IsEmpty());
}

TEST_F(LoginWindowsTest, WrongValuesInTheFirstDataCostOnlyThemselves) {
    // Collects names and not pointers, because a full relogin may replace the systems themselves.
    const auto started = [] {
        std::set<std::string> names;
        Systems().ForeachSystemRoutine("asking", [&](const KelBaseSystem& system) {
            if (system.IsInitialized()) names.insert(system.SystemName());
        });
        return names;
    };
    KelGame::Instance()->EnterGame();
    RunHome();
    const std::set<std::string> all = started();

    // Puts the number 7 under these keys in "init" alone; other messages pass unchanged.
    DevMood::Current().Change = [](const std::string& name, SFSObject data) {
        if (name == "init")
            for (const char* key : {"lord", "status", "pushSetting", "items", "activity", "qcRewardTask", "exchange",
                                    "vip", "officer_info", "hospital"})
                data.PutInt(key, 7);
        return data;
    };
    LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "test");
    // Time to leave the old home first; otherwise RunHome could take it for the new one.
    Run(3);
    RunHome();
    // Equal sets mean that no system failed to start over a wrong value, neither its own nor
    // another's.
    EXPECT_EQ(started(), all);
}

}  // namespace
