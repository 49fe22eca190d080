// What the player sees around a login, from the start to his city.

#include "devserver/ServerTest.h"
#include "engine/device/Screen.h"
#include "login/SessionSystem.h"
#include "scene/core/SceneSystem.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/core/UITest.h"
#include "ui/loading/LoadingWindow.h"

namespace {

class LoginWindowsTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        Screen::SetSize(640, 1280);
    }
    static bool IsHome() {
        SceneObjectContext& scenes = Systems().Scene()->Context();
        return scenes.CurrentSceneType() == SceneType::Home && !scenes.Layers.InSwitching();
    }
    static void RunHome() {
        for (int i = 0; i < 1000 && !IsHome(); ++i) Frame();
        ASSERT_TRUE(IsHome());
        Run(1);
    }
};

TEST_F(LoginWindowsTest, QueuedViewsOpenAtHomeAlsoAfterARelogin) {
    std::string opened;
    auto queue = [&](char name) {
        UIManager::Instance().AutoPopManager().AddPop(
            {EnumPopType::GameNotice, OnEnterHome, [&opened, name] { opened += name; }});
    };
    queue('a');
    KelGame::Instance()->EnterGame();
    Frames(2);
    EXPECT_EQ(opened, "");
    RunHome();
    Picture("home");
    EXPECT_EQ(opened, "a");
    EXPECT_EQ(LoadingWindow::PresentedProgress().Value(), 1);
    EXPECT_FALSE(Agent::windows()->FindDeep("loadingwindow").WasSet());

    LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "test");
    for (int i = 0; i < 200 && IsHome(); ++i) Frame();
    queue('b');
    RunHome();
    EXPECT_EQ(opened, "ab");
}

}  // namespace
