/*
 * Checks, on the real windows, that the panel acts on a developer's choices: a changed dropdown
 * switches the target server at once, a tap on the test button makes the typed text the device id,
 * and showing the loading window again removes the panel.
 */
#include "devserver/ServerTest.h"
#include "engine/device/Screen.h"
#include "engine/ui/text/InputField.h"
#include "login/LoginSystem.h"
#include "login/session/DeviceInfoSystem.h"
#include "net/NetConfig.h"
#include "ui/controls/input/Dropdown.h"
#include "ui/core/UITest.h"

namespace {

TEST_F(ServerTest, ADeveloperSaysWhereAndAsWhomHeLogsIn) {
    Screen::SetSize(640, 1280);
    LoginSystem& login = *Systems().Login();
    login.ShowLoading();
    login.LoginForTest(true);
    Frames(3);
    Picture("login_test");
    Ptr<Node> panel = Agent::windows()->FindDeep("logintestpanel");
    ASSERT_TRUE(panel != nullptr);
    Ptr<Dropdown> server = panel->Find("DropDownServerTypeSelection")->Get<Dropdown>();
    // Index 2 is Product and index 0 is Dev in the panel's serverTypes table.
    server->SetValue(2);
    EXPECT_EQ(NetConfig::Instance().TargetServer(), EnumTargetServer::Product);
    server->SetValue(0);
    EXPECT_EQ(NetConfig::Instance().TargetServer(), EnumTargetServer::Dev);
    panel->Find("inp_userAccount")->Get<InputField>()->SetText("tester");
    UITest::Tap(panel->Find("ButtonTest"));
    EXPECT_EQ(Systems().DeviceInfo()->DeviceID(), "tester");
    login.ShowLoading();
    EXPECT_TRUE(Agent::windows()->FindDeep("logintestpanel") == nullptr);
}

}  // namespace
