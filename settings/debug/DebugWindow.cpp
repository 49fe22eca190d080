#include "settings/debug/DebugWindow.h"

#include <imgui/imgui.h>

#include <stdexcept>
#include <thread>

#include "activities/framework/ActivityDataProvider.h"
#include "activities/framework/ActivitySystem.h"
#include "app/localization/Lang.h"
#include "app/notifications/NotificationSystem.h"
#include "app/platform/DeviceExtension.h"
#include "app/platform/DisplayModeHelper.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PlatformShareHelper.h"
#include "city/items/bag/BagItemMgr.h"
#include "effects/status/BuffSystem.h"
#include "engine/core/Slot.h"
#include "engine/device/Device.h"
#include "engine/io/Files.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "engine/ui/ToolGui.h"
#include "foundation/basic/Agent.h"
#include "foundation/toolkit/LightmapDataController.h"
#include "foundation/toolkit/ProjectedShadows.h"
#include "foundation/utils/behaviours/SceneBehaviours.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/GameServerInfo.h"
#include "login/LoginCommand.h"
#include "login/LoginSystem.h"
#include "net/NetSystem.h"
#include "scene/core/SceneContext.h"
#include "scene/layers/UIViewLayer.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindHandler.h"
#include "settings/debug/DebugTools.h"
#include "social/chat/ChannelManager.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/ChatTestController.h"
#include "social/chat/views/ChatPageFragment.h"
#include "ui/richtext/UIRichText.h"

namespace {

// ---- the game ----

void AddOneOfEach() {
    BagItemMgr& bag = Bag();
    for (const auto& item : bag.GetBagItemsByGroup(BagItemGroup::All)) bag.AddItemCount(item->Id, 1);
}

void TestSignIn(EnumBindPlatform platform, EnumAccountOperationType operation, const char* uid) {
    Systems().Setting()->AccountBindHandler.TestingLoginSucess(platform, operation, uid);
}

// The scene's system leaves its scene as it unloads.
void CloseSystems() { Systems().DismissNonPermanentSystems(/*thenRecreate=*/false, nullptr); }

void LoseLineAndRetry() {
    Systems().Net()->SFS().disconnect("Test.NetError1");
    Systems().Login()->ShowLoginWithRetry(Lang::GetString("E100048"), "Test.NetError1");  // "There is no network..."
}

void LoseLineAndReturn() {
    Systems().Net()->SFS().disconnect("Test.NetError2");
    static Slot<SerialDisposable> login;
    *login = Timer::After(1, [] { Make<LoginCommand>(NetSystem::GameServer()->GameUid)->Send(); });
}

void ShowRichField() {
    UIRichText::EmojiEnabled() = true;
    Chat::ChatInputFieldTest::Open();
}

// ---- what stands in the scene ----

// The nodes below, not the root itself.
void VisitBelow(Ptr<Node> root, const std::function<void(Node&)>& visit) {
    if (!root) return;
    for (const Ref<Node>& child : root->Children()) {
        visit(*child);
        VisitBelow(child, visit);
    }
}

void HideKinds(std::initializer_list<LogicObejctBindingType> kinds) {
    VisitBelow(Agent::sceneResources(), [&](Node& node) {
        const Ptr<LogicObjectBindingComponent> binding = node.Get<LogicObjectBindingComponent>();
        if (binding && std::ranges::find(kinds, binding->mLogicObejctBindingType) != kinds.end()) node.SetActive(false);
    });
}

void HideShadows() {
    VisitBelow(Agent::sceneResources(), [](Node& node) {
        if (const Ptr<ShadowGenerator> shadows = node.Get<ShadowGenerator>()) shadows->SetEnabled(false);
    });
}

void HideOutskirts() {
    const Ptr<Node> resources = Agent::sceneResources();
    const Ptr<LightmapDataController> light =
        resources ? resources->GetBelow<LightmapDataController>(/*inactiveToo=*/true) : nullptr;
    const Ptr<Node> scene = light ? light->GetNode()->Parent() : nullptr;
    if (!scene) return;
    for (const char* part : {"Static", "Other", "Cover"})
        if (const Ptr<Node> found = scene->Find(part)) found->SetActive(false);
}

Ptr<HudView> Huds() { return Scenes().Layer<UIViewLayer>()->HudView(); }

void HideHudTexts() {
    for (const Ref<Text>& text : Huds()->Root()->GetAllBelow<Text>()) text->SetActive(false);
}

// One that shows in ten seconds, and one that the phone repeats until it is cancelled: so a second press does nothing.
void TestReminders() {
    static Slot<bool> hasRun;
    if (*hasRun) return;
    *hasRun = true;
    LocalNotification::PushNotification(/*noticeID=*/4, /*delaySeconds=*/10, Device::Facts().productName,
                                        "notification test...");
    LocalNotification::RepeatNotification(/*noticeID=*/5, /*delaySeconds=*/15, /*intervalSeconds=*/5,
                                          "repeat notification test...", "");
}

constexpr ToolButton gameButtons[] = {
    // "Go to the last chat message"
    {"定位到聊天最后一条", [] { MessageBroker::Publish(Chat::ChatPageFragment::LocateMsg()); }},
    {"模拟物品更新", &AddOneOfEach},  // "One more of each item"
    {"模拟绑定GameCenter帐号",        // "Bind a Game Center account": does nothing, as the test knows no binding
     [] { TestSignIn(EnumBindPlatform::AppStore, EnumAccountOperationType::BindAccount, "G:1234567890"); }},
    {"模拟切换Google帐号",  // "Switch the Google account"
     [] {
         TestSignIn(EnumBindPlatform::GooglePlay, EnumAccountOperationType::SwitchAccount, "100000000000000000001");
     }},
    {"模拟切换Facebook帐号",  // "Switch the Facebook account"
     [] { TestSignIn(EnumBindPlatform::FaceBook, EnumAccountOperationType::SwitchAccount, "100000000000001"); }},
    {"RichInputField测试", &ShowRichField},  // "Test the rich input field"
    {"关闭所有System", &CloseSystems},       // "Close all systems"
    {"模拟重新登陆到主城",                   // "Log in again, to the city"
     [] { LoginSystem::Relogin(/*behaviors=*/0, EnumLoginJumpTarget::Home, "DebugWindow.Relogin.Home"); }},
    {"模拟重新登陆到大地图",  // "Log in again, to the map"
     [] { LoginSystem::Relogin(/*behaviors=*/0, EnumLoginJumpTarget::WorldMap, "DebugWindow.Relogin.WorldMap"); }},
    {"模拟断网重新登陆", &LoseLineAndRetry},                 // "Lose the line, and log in again"
    {"模拟静默重连", &LoseLineAndReturn},                    // "Lose the line, and reconnect unseen"
    {"模拟空指针崩溃2", [] { throw NoneError("a test"); }},  // "Use a null pointer"
    {"模拟2秒卡顿", [] { std::this_thread::sleep_for(std::chrono::seconds(2)); }},  // "Freeze for two seconds"
    {"模拟推送", &TestReminders},                                                   // "Test notifications"
    {"打开应用文件夹", [] { OpenLocal(Files::DataFolder()); }},                     // "Open the game's folder"
    {"删除所有的PlayerPrefs数据", &UserDefaultSecured::DeleteAll},                  // "Delete all stored preferences"
    {"关闭阴影", &HideShadows},                                                     // "Hide shadows"
    {"隐藏特效", [] { Agent::effects()->SetActive(false); }},                       // "Hide effects"
    // "Hide grass"
    {"隐藏草", [] { HideKinds({LogicObejctBindingType::Shelter, LogicObejctBindingType::GrassDark}); }},
    {"隐藏盒子",  // "Hide boxes"
     [] { HideKinds({LogicObejctBindingType::WoodBox, LogicObejctBindingType::Wall1, LogicObejctBindingType::Wall}); }},
    {"隐藏外围", &HideOutskirts},                                    // "Hide the outskirts"
    {"隐藏HUD", [] { Huds()->Hide(); }},                             // "Hide names and bars"
    {"隐藏HUD文字", &HideHudTexts},                                  // "Hide their texts"
    {"隐藏角色", [] { Agent::sceneEntities()->SetActive(false); }},  // "Hide characters"
    {"bugly测试2", [] { throw std::out_of_range("a test"); }},       // "Crash report"
};

}  // namespace

void DebugWindow::OnRender() {
    RenderWindow::OnRender();
    if (ToolGui::Button("显示设备信息", {-1, 0})) mShowsDeviceInfo = true;  // "Device"
    if (mShowsDeviceInfo) ShowDeviceInfo();
    if (ToolGui::Button("活动测试", {-1, 0})) mShowsActivityTest = true;  // "Test events"
    if (mShowsActivityTest) ShowActivityTest();
    if (ToolGui::Button("聊天测试", {-1, 0})) {  // "Test the chat"
        mShowsChatTest = true;
        Systems().Chat()->Test.PrepareTest();
    }
    if (mShowsChatTest) ShowChatTest();
    if (ToolGui::Button("Buff测试", {-1, 0})) {  // "Test buffs"
        Systems().Buff()->ShowDebugBuffView();
        Hide();
    }
    // "Navigation bar"
    if (Device::Facts().platform == RuntimePlatform::Android && ToolGui::Button("Toggle导航条", {-1, 0}))
        DisplayModeHelper::SetNavigationBarVisible(!DisplayModeHelper::NavigationBarVisible());
    ShowLinkTests();
    ShowToolButtons(gameButtons);
}

void DebugWindow::ShowLinkTests() {
    ToolGui::Field("share", mShareEnding, {200, 0});
    ImGui::SameLine();
    if (ToolGui::Button("FB Share Test"))
        PlatformShareHelper::Instance()
            .GetSharePlatform(EnumSharePlatform::Facebook)
            ->ShareContentWithUrl("分享标题", "分享内容", "https://example.com/tos_test.php?lang=" + mShareEnding, "",
                                  nullptr);
    ToolGui::Field("url", mUrl, {200, 0});
    ImGui::SameLine();
    if (ToolGui::Button("Open URL Test")) PlatformHelper::OpenURL(mUrl);
}

void DebugWindow::ShowDeviceInfo() {
    ImGui::PushID("device");
    if (ToolGui::Button("返回")) mShowsDeviceInfo = false;  // "Back"
    for (const auto& [key, value] : DeviceExtension::GetDeviceInfo()) ToolGui::Row(key, value, 160);
    ImGui::PopID();
}

void DebugWindow::ShowActivityTest() {
    ImGui::PushID("events");
    if (ToolGui::Button("返回")) mShowsActivityTest = false;  // "Back"
    ToolGui::Label("活动ID(不是枚举值):");                    // "The event's id, not its type"
    ToolGui::Field("id", mActivityId);
    const auto id = ParseNumber<int32_t>(mActivityId);
    if (ToolGui::Button("我的活动为什么没显示？") && id) {  // "Why isn't my event shown?"
        Systems().Activity()->DataProvider().ShowActivityNotOpenReason(*id);
        Hide();
    }
    ImGui::PopID();
}

void DebugWindow::ShowChatTest() {
    Chat::ChatTestController& test = Systems().Chat()->Test;
    ImGui::PushID("chat");
    if (ToolGui::Button("返回")) {  // "Back"
        mShowsChatTest = false;
        test.StopTest();
    }
    if (ToolGui::Button("测试指令")) Systems().Chat()->Channel.StartChatWithGM(nullptr);  // "Test orders"
    // "Get players for the test"
    if (ToolGui::Button(Format("获取测试用户(样本 {0})###players", test.GetTestUserCount()))) test.PrepareSomePlayers();
    if (ToolGui::Button("聊天测试（创建大量测试聊天室）")) test.CreateManyChatRooms();  // "Many chat rooms"
    if (ToolGui::Button("聊天测试（插入大量聊天数据）")) test.CreateManyChats();        // "Many messages"
    if (ToolGui::Button("停止")) test.StopTest();                                       // "Stop"
    ImGui::PopID();
}
