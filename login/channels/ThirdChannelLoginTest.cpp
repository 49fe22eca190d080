/*
 * Plays store logins from the start of the game until the player is home, with the phone's code
 * replaced by scripted answers. A test scripts the methods first, since the game may call them as
 * soon as Start runs, then taps the buttons of the loading window and compares the recorded calls
 * or the login command that the server received. A script can be replaced in the middle of a test,
 * so the same button can fail once and succeed later.
 */
#include "login/channels/ThirdChannelLogin.h"

#include "app/SystemRegistration.h"
#include "app/platform/PublishHelper.h"
#include "devserver/ServerTest.h"
#include "engine/device/Device.h"
#include "engine/device/PhoneBridge.h"
#include "engine/device/Screen.h"
#include "login/channels/QH360SDKHelper.h"
#include "login/session/DeviceInfoSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "scene/core/SceneSystem.h"
#include "settings/PrivateRules.h"
#include "ui/core/UITest.h"

namespace {

class StoreLoginTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        Screen::SetSize(640, 1280);
    }
    static void Start(const std::string& channel) {
        PublishHelper::SetChannelId(channel);
        KelGame::Instance()->EnterGame();
        Run(1);
    }
    // What the store's code does when the game calls it.
    void Script(const char* javaClass, const char* method, const std::string& answer) {
        // Records the method with its first argument, for example "LoginYYBAccount:2 ", and tells
        // the answer before the game's call returns. With an empty answer the store stays silent.
        // The method is captured as a pointer, so it should be a literal that outlives the script.
        PhoneBridge::Answer(javaClass, method, [this, method, answer](const BridgeArguments& arguments) {
            mCalls += std::string(method) + (arguments.empty() ? "" : ":" + arguments[0].ToText()) + " ";
            if (!answer.empty()) PhoneBridge::Tell("OnCallThirdChannelSDKBlock", answer);
            return JsonValue();
        });
    }
    static void Tap(const std::string& path) {
        Ptr<Node> window = Agent::windows()->FindDeep("loadingwindow");
        UITest::Tap(window->Find(path));
    }
    // Gives the first login command of the test, whatever relogins follow, or an empty object if
    // none was sent.
    SFSObject LoginBody() const {
        for (const SFSFrame& frame : Server->Received)
            if (frame.Name == "login") return frame.Data;
        return {};
    }

    std::string mCalls;
};

TEST_F(StoreLoginTest, AFailedStoreLoginIsTriedAgainByTheButton) {
    constexpr const char* store = "com.petrel.sdk.VivoSdkLoader";
    Script(store, "LoginVivoAccount", R"({"code": 1})");
    Start("kel_cn_vivo");
    EXPECT_EQ(mCalls, "LoginVivoAccount ");
    EXPECT_EQ(Systems().Login()->LoginStatus, EnumLoginStatus::None);
    Picture("store_button");
    // The JSON text a\\/b parses to a\/b, and the game sends a/b. Channel 3 makes it send the
    // fixed name of the store as ad_src_ext.
    Script(store, "LoginVivoAccount",
           R"({"code": 2, "deviceId": "D", "playerId": "7", "playerLevel": 9, "gameAuthSign": "a\\/b", "channel": 3})");
    Tap("ThirdChannelLoginObj/thirdChannelLoginBtn");
    ComeHome();
    EXPECT_EQ(Systems().DeviceInfo()->DeviceID(), "D");
    const SFSObject body = LoginBody();
    EXPECT_EQ(body.EnsureGetUtfString("playerId"), "7");
    EXPECT_EQ(body.EnsureGetUtfString("playerLevel"), "9");
    EXPECT_EQ(body.EnsureGetUtfString("playerSSign"), "a/b");
    EXPECT_EQ(body.EnsureGetUtfString("ad_src_ext"), "android_cn_vivo");
    EXPECT_FALSE(body.EnsureGetBool("china_login_already_check"));
    EXPECT_TRUE(ThirdChannelLoginHelper::DonotCheckAuth());

    // The store has signed him out, and he cancels its screen at the next login.
    Script(store, "LoginVivoAccount", R"({"code": 1})");
    // This answer withdraws the check made at the first login. Without it the relogin would skip
    // the store and need no button.
    PhoneBridge::Tell("OnCallThirdChannelSDKBlock", R"({"code": 1})");
    LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "test");
    Run(3);
    EXPECT_FALSE(IsHome());
    Script(store, "LoginVivoAccount", R"({"code": 2})");
    Tap("ThirdChannelLoginObj/thirdChannelLoginBtn");
    ComeHome();
}

TEST_F(StoreLoginTest, OneStoreHasTwoKindsOfAccounts) {
    constexpr const char* store = "com.petrel.sdk.YYBSdkLoader";
    // With nothing scripted as an answer the call returns an empty value, which counts as no known
    // account, so the game offers the two buttons.
    Script(store, "GetAutoLoginPlatformInfo", "");
    Script(store, "LoginYYBAccount", R"({"code": 2, "playerId": "7"})");
    Start("kel_cn_tencent");
    Picture("store_accounts");
    Tap("SdkLoginObj/LoginNode/wxBtn");
    ComeHome();
    EXPECT_EQ(mCalls, "GetAutoLoginPlatformInfo LoginYYBAccount:2 ");
}

TEST_F(StoreLoginTest, OneStoreWantsItsRuleAcceptedFirst) {
    constexpr const char* store = "com.petrel.sdk.XiaoMiSdkLoader";
    Script(store, "DoAcceptUserRule", "");
    Script(store, "XiaoMiLoginIn", R"({"code": 2})");
    Start("kel_cn_mi");
    EXPECT_EQ(mCalls, "");
    Picture("store_rule");
    auto alert = UIManager::TryGetTopViewAsType<UICustomAlert<PrivateRuleConfirmDialogCN>>();
    ASSERT_TRUE(alert != nullptr);
    UITest::Tap(alert->Content->Root()->Find("mBtnConfirm"));
    ComeHome();
    // With their spaces the two names have 17 and 14 characters, so the last 31 hold both calls in
    // their order.
    EXPECT_EQ(mCalls.substr(mCalls.size() - 31), "DoAcceptUserRule XiaoMiLoginIn ");
}

TEST_F(StoreLoginTest, AStoreThatCannotStartIsAskedLessAndLess) {
    Script("com.petrel.sdk.TTLoader", "TTLoginIn", "");
    Script("com.petrel.sdk.TTLoader", "InitTTSDK", R"({"code": 0})");
    Start("kel_cn_tt");
    // Neither an unknown code nor damaged JSON may start a retry, so the recorded calls are the
    // same after the wait.
    PhoneBridge::Tell("OnCallThirdChannelSDKBlock", R"({"code": 77})");
    PhoneBridge::Tell("OnCallThirdChannelSDKBlock", "{damaged");
    Run(60);
    EXPECT_EQ(mCalls, "TTLoginIn ");
    PhoneBridge::Tell("OnCallThirdChannelSDKBlock", R"({"code": 0})");
    Run(60);
    // The error told above leads to the first start, and each start answers with another error.
    // The waits are 1, 2, 3, 4 and 5 seconds; the answer to the fifth start is the sixth error, on
    // which the game gives up.
    EXPECT_EQ(mCalls, "TTLoginIn InitTTSDK InitTTSDK InitTTSDK InitTTSDK InitTTSDK ");
    EXPECT_EQ(ThirdChannelLoginHelper::CurChannelLoginStatus(), ChannelLoginStatus::LoginFailed);
}

TEST_F(StoreLoginTest, StoresHearOfThePlayer) {
    Ref<PlayerSystem> player = Make<PlayerSystem>(Systems());
    // The system is put in place by hand, so the report can be tested without a login.
    SystemSlot<PlayerSystem>::Of(Systems()) = player;
    player->PlayerInfo.Uid = "7";
    player->PlayerInfo.Name.SetValue("Ann \"A\"");
    player->PlayerInfo.Level.SetValue(9);
    player->PlayerInfo.ServerId = 12;
    Script("com.petrel.sdk.UCSdkLoader", "DoSaveUCPlayerInfo", "");
    PublishHelper::SetChannelId("kel_cn_uc");
    // Quotes in the name are escaped, while level and server stay bare numbers. The text breaks
    // off before the last value because the two reports differ there: 1000 as given, and -1 for an
    // empty list.
    const std::string report =
        R"(DoSaveUCPlayerInfo:{"roleId":"7","roleName":"Ann \"A\"","roleLevel":9,"serverId":12,"serverName":"","roleCTime":")";
    ThirdChannelLoginHelper::ChannelLogin()->DoChannelSDKReportPlayerInfo({"1000"});
    ThirdChannelLoginHelper::ChannelLogin()->DoChannelSDKReportPlayerInfo({});
    EXPECT_EQ(mCalls, report + "1000\"} " + report + "-1\"} ");
}

TEST_F(StoreLoginTest, ALauncherTellsTheAccountOnTheCommandLine) {
    // The later uid wins over the first one. Of extraInfo:a:b just the a is kept, and the path is
    // split at its colon too, which leaves \game as other info.
    Device::Facts().arguments = {"game.exe", "uid:1", "auth_key:k", "extraInfo:a:b", "C:\\game", "uid:123"};
    const QHCommandModel model = QH360SDKHelper::GetQHCommandModel();
    EXPECT_EQ(model.AuthKey + " " + model.ExtraInfo + " " + model.OtherInfo, "k a \\game");
    Start("kel_win_qh360");
    ComeHome();
    EXPECT_EQ(Systems().DeviceInfo()->DeviceID(), "123_kel_win_qh360");
    EXPECT_TRUE(LoginBody().EnsureGetBool("china_login_already_check"));
}

}  // namespace
