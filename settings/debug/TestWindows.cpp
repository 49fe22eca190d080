/*
 * Draws the windows in which a developer tries out battles, server orders, test commands and parts
 * of the interface. The OnRender methods work in ImGui's immediate style: a call draws a button
 * and tells at once whether it was clicked, so the action runs in the middle of the frame. The
 * battle window changes the running battle and its save data, the order window sends one Command a
 * click, and the console leaves its work to a TestSystem that it owns. The example windows are
 * driven by tables that pair a label with a function.
 */
#include "settings/debug/TestWindows.h"

#include <imgui/imgui.h>

#include "app/KelSystemManager.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/text/Parse.h"
#include "engine/ui/ToolGui.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/stock/HeroStockCards.h"
#include "heroes/recruit/HeroRecruitAnimation.h"
#include "net/Command.h"
#include "settings/debug/DebugTools.h"
#include "settings/debug/TestSystem.h"
#include "towerdefence/game/core/Events.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/game/monsters/DamageCal.h"
#include "towerdefence/game/monsters/Monster.h"
#include "towerdefence/game/towers/Tower.h"
#include "towerdefence/game/ui/RenderAPI.h"
#include "towerdefence/tables/BattleBeans.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/core/UIManager.h"
#include "ui/examples/ExampleViews.h"
#include "ui/windows/ActionBarPreviews.h"
#include "ui/windows/AlertTemplates.h"

// ---- the towers ----

namespace {

// Hits the monsters through DamageCal with the largest int32_t, 2147483647, instead of removing
// them itself. The loop runs over its own list of references, so a monster that leaves the field
// on being hit neither upsets the iteration nor is freed during it.
void KillAllMonsters() {
    constexpr double hit = INT32_MAX;
    for (const Ref<TD::Monster>& monster : RefList<TD::Monster>(TD::Monster::GetMonsters()))
        TD::DamageCal::Cal(hit, monster, /*attackType=*/0, /*isBJ=*/true);
}

// The level goes to the towers that stand on the field, the star to the save data, where it
// outlasts the tower. Towers with the same bean id write the same card, and one without a card
// there gets only the level.
void SetTowers(int32_t level, int32_t star) {
    auto& cards = TD::SaveManager::GetSaveData().m_CardData.m_TowerLevelInfo;
    for (const Ref<TD::Tower>& tower : RefList<TD::Tower>(TD::Tower::GetTowers())) {
        tower->SetLevel(level);
        if (!TD::BattleManager::IsNormal()) continue;  // elite battles settle the stars themselves
        if (Save_TowerLevelInfo* card = cards.Find(tower->GetActorBeanId())) card->m_Star = star;
    }
}

// Jumps to a typed stage and writes it into the save data before anything is started. A stage
// without a row in the table is refused before the save is touched.
void PlayStage(const std::string& typed) {
    const auto stage = ParseNumber<int32_t>(typed);
    const Ptr<const TD::t_mapBean> row = TD::t_mapBean::GetConfig(stage.value_or(0));
    // Text that is no number looks up row 0 above, so stage has to be tested as well: otherwise a
    // row 0, if there is one, would let it through.
    if (!stage || !row) return Log::Error("there is no stage {0}", typed);
    Save_BattleData& save = TD::SaveManager::GetBattleData();
    // The old row must be fetched before m_Stage is overwritten. Afterwards the new stage would be
    // compared with itself, and the map would never be changed.
    const Ptr<const TD::t_mapBean> now = TD::t_mapBean::GetConfig(save.m_Stage);
    save.m_Stage = *stage;
    // This follows downwards too: typing 5 in a save that stood at 80 leaves both numbers at 5.
    save.m_MaxStage = *stage;
    // On the same ground, the map needn't be loaded again.
    if (now && now->t_abname == row->t_abname) return TD::BattleManager::GetBattle()->FightBossAgain(/*click=*/true);
    TD::RenderAPI::GRenderEvent().OnWaitChangeMap.Invoke(true);
}

}  // namespace

void TDWindow::OnRender() {
    RenderWindow::OnRender();
    const Ptr<TD::IBattle> battle = TD::BattleManager::GetBattle();
    // "Win", "Lose"
    const bool won = ToolGui::Button("战斗胜利", {-1, 0}), lost = ToolGui::Button("战斗失败", {-1, 0});
    // Comes after the first two buttons, so they are visible without a battle, but a click on them
    // then does nothing.
    if (!battle || !battle->IsStarted()) return;
    // One call serves both buttons, as won is false when only "Lose" was clicked. The return skips
    // the rest of this frame, so nothing below works on a battle that has just been ended.
    if (won || lost) return battle->BattleResult(won);
    if (ToolGui::Button("杀死所有怪物", {-1, 0})) KillAllMonsters();      // "Kill all monsters"
    if (ToolGui::Button("增加所有塔攻击力", {-1, 0})) SetTowers(100, 5);  // "Strengthen all towers"
    if (ToolGui::Button("减少所有塔攻击力", {-1, 0})) SetTowers(1, 1);    // "Weaken all towers"
    ToolGui::Field("stage", mStage, {100, 0});
    ImGui::SameLine();
    if (ToolGui::Button("强行打关卡")) PlayStage(mStage);  // "Play this stage"
}

// ---- orders ----

void CommandDebugWindow::OnRender() {
    RenderWindow::OnRender();
    ToolGui::Label("指令:");  // "Order"
    ToolGui::Field("cmd", mCommand);
    ToolGui::Label("json格式参数:");  // "Parameters, as JSON"
    ToolGui::Field("params", mParameters, {-1, 100});
    // The button has to stand left of the ||: the other way round it wouldn't be drawn while the
    // command is empty.
    if (!ToolGui::Button("发送指令") || mCommand.empty()) return;  // "Send"
    // What was typed isn't the command's own name but travels inside "debug.request". The
    // parameters go as plain text, not checked here for being JSON, and are left out when empty.
    Command order("debug.request");
    order.PutUtfString("cmd", mCommand);
    if (!mParameters.empty()) order.PutUtfString("params", mParameters);
    order.Send();
}

// ---- test commands ----

void TestConsoleWindow::OnInitialized() {
    // The window makes and loads this system itself, and must do so before the first OnRender,
    // which uses mTestSystem unchecked.
    mTestSystem = Make<TestSystem>(Systems());
    mTestSystem->Load();
}

void TestConsoleWindow::OnRender() {
    RenderWindow::OnRender();
    mTestSystem->DrawTeseWindow();
}

// ---- what the interface is made of ----

namespace {

// Each instantiation is an ordinary function without parameters, so its address can stand in the
// table of buttons below.
template <class VIEW>
void ShowExample() {
    UIManager::CreateView<VIEW>(ViewLayer::Max, /*isFullScreen=*/true);
}

// What a draw of four heroes and parts of six looks like.
void ShowRecruits() {
    // Kept between clicks, so the controller outlives this call and is used again for the next
    // draw. It is tested each time because a shutdown empties slots.
    static Slot<Ref<HeroRecruitAnimationController>> ctrl;
    ItemPresenterInfoList drawn;
    for (int i = 0; i < 4; ++i) drawn.push_back(HeroCardInfo::CreateEmpty());
    for (int i = 0; i < 6; ++i) drawn.push_back(Make<HeroPieceCardInfo>());
    if (!*ctrl) *ctrl = Make<HeroRecruitAnimationController>();
    (*ctrl)->PlayAnimation(drawn);
}

void ShowTopBar() {
    UIManager::CreateActionBarView<UIActionBarViewTest>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
    RenderWindowMgr::Instance().Hide(UITestingWindow::Id);
}

void ShowAlerts() {
    // "UI test"
    const auto alerts = RenderWindowMgr::Instance().RegisterWindow<UIAlertViewExampleWindow>(40, "UI测试", 400, 600);
    alerts->GoBackId = UITestingWindow::Id;
    alerts->Show();
    RenderWindowMgr::Instance().Hide(UITestingWindow::Id);
}

// Being constexpr, the table takes functions and lambdas without captures; an example that needs
// state must keep it elsewhere, as ShowRecruits does. A new example needs only a new line here.
constexpr ToolButton examples[] = {
    {"抽奖测试", &ShowRecruits},                                       // "Test a draw"
    {"控件一览", &ShowExample<ControlExamplePreview>},                 // "Controls"
    {"StyledText一览", &ShowExample<TextStylesExamplePreview>},        // "Text styles"
    {"StyledButton一览", &ShowExample<ButtonStylesExamplePreview>},    // "Button styles"
    {"TableView预览", &ShowExample<TableViewExamplePreview>},          // "Lists"
    {"TabView预览", &ShowExample<ToggleViewExamplePreview>},           // "Tabs"
    {"CustomControl测试", &ShowExample<CustomControlExamplePreview>},  // "Test custom controls"
    {"ItemPrensenter",
     [] { UIManager::CreateActionBarView<ItemPrensenterTestView>(ViewLayer::Max, /*isFullScreen=*/true); }},
    {"UIActionBarView例子", &ShowTopBar},                             // "A page with a top bar"
    {"UIAlertView例子", &ShowAlerts},                                 // "Alerts"
    {"RichText一览", &ShowExample<RichTextExamplePreview>},           // "Rich texts"
    {"Toast预览", [] { UIManager::CreateToast("Test Toast !!!"); }},  // "Toast"
    // "Toast of an announcement"
    {"Toast Announce预览", [] { UIManager::CreateAnnounceToast("Test Toast Announce !!!"); }},
    {"Toast Activity预览", [] { UIManager::CreateActivityToast("Test Toast Announce !!!"); }},  // "Toast of an event"
};

void SayConfirmed() {
    UIManager::CreateToast("Test AlertView ShowYesNoDlg True");
    UIManager::BackToUIMain();
}

// Returns the alert so that the caller can go on setting it up, for instance switch off its
// buttons or listen to clicks.
Ref<UIYesNoAlert> ShowText(const char* text) {
    const Ref<UIYesNoAlert> alert = UIManager::CreateAlert();
    alert->SetContentText(text);
    return alert;
}

constexpr ToolButton alertExamples[] = {
    {"普通",  // "Usual"
     [] {
         UIManager::CreateConfirmAndCancelAlert(
             "Test AlertView 普通", [] { UIManager::CreateToast("UIAlertViewExampleWindow 普通 yesFunc"); },
             [] { UIManager::CreateToast("UIAlertViewExampleWindow 普通 noFunc"); });
     }},
    // "With a price"
    {"金币按钮", [] { UIManager::CreateCurrencyConfirmAlert("Test AlertView 金币按钮", "购买", 50, &SayConfirmed); }},
    // "Notice"
    {"文字通知", [] { ShowText("Test AlertView 文字通知")->SetButtonEnable(UIYesNoAlert::AlertButton::None, false); }},
    {"标题",  // "Title"
     [] {
         // The callback is told which button was clicked, so it must pick out the positive one
         // itself; with others it does nothing.
         ShowText("Test AlertView 标题")->SetClickedCallBack([](UIYesNoAlert::AlertButton button) {
             if (button == UIYesNoAlert::AlertButton::Positive) SayConfirmed();
         });
     }},
    {"Notice", [] { UIManager::ShowNoticeAlert("鹅鹅鹅\n曲项向天歌\n白毛浮绿水\n红掌拨清波"); }},
};

}  // namespace

void UITestingWindow::OnRender() {
    RenderWindow::OnRender();
    ShowToolButtons(examples);
}

void UIAlertViewExampleWindow::OnRender() {
    RenderWindow::OnRender();
    // Hide doesn't end the method, so the three map buttons are still drawn in this frame. They
    // themselves leave the window open.
    if (ShowToolButtons(alertExamples)) Hide();
    if (ToolGui::Button("大地图1", {-1, 32})) OpenAlert<AlertViewContentTemplate1>({.IsFullScreen = true});  // "Map 1"
    if (ToolGui::Button("大地图2", {-1, 32})) OpenAlert<AlertViewContentTemplate2>({.IsFullScreen = true});  // "Map 2"
    if (ToolGui::Button("大地图3", {-1, 32})) OpenAlert<AlertViewContentTemplate3>({.IsFullScreen = true});  // "Map 3"
}
