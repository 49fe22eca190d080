// The two bars of BattleScreen.h.
#include "alliance/core/AllianceSystem.h"
#include "app/specs/ResourceSpec.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/ItemSystem.h"
#include "city/resources/ResourceSystem.h"
#include "login/session/AwayRefusals.h"
#include "net/NetSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/config/UnlockDataProvider.h"
#include "progression/tutorial/QuestJumperController.h"
#include "social/mail/MailSystem.h"
#include "towerdefence/game/battle/EliteBattle.h"
#include "towerdefence/game/core/MoneyManager.h"
#include "towerdefence/system/TDBuildingDataProvider.h"
#include "towerdefence/system/TDShopCtrl.h"
#include "towerdefence/windows/BattleScreen.h"
#include "towerdefence/windows/WindowParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/cells/ResourceBar.h"
#include "ui/main/entries/MainEntries.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSystem.h"

namespace TD {
namespace {

constexpr int32_t stageThatOpensMore = 3;

bool IsMoreOpen() { return SaveManager::GetBattleData().m_MaxStage >= stageThatOpensMore; }
// The flag goes straight to the unlock check. Refreshes leave it off; the tap on the alliance
// button sets it, as nothing else there answers a refusal.
bool AreAlliancesOpen(bool tellsWhen = false) {
    return Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::LM, tellsWhen);
}
// "Win stage {0} to open this."
void TellStageToWin(int32_t stage) { ::UIManager::CreateToast(RenderAPI::GetTextByLanId(1900022, stage)); }
// The target is "1" for the world map and "2" for home.
void LogExit(const char* target) { Systems().Net()->SendClientLogToGmCommand("ExitTowerScene", target); }

// It begins with the first fight, and only if he has no tower yet: it points at the button a moment later.
bool IsFirstLessonNear() {
    const GuideManager& guide = GuideManager::GetInstance();
    const Ptr<IBattle> battle = BattleManager::GetBattle();
    // Every part must hold. In stage 2, or in stage 1 with one tower placed, the result is false
    // and the button buys as usual.
    return guide.IsEnable() && guide.IsGuideIdInGroup(GuideId::GetFirstTower) && BattleManager::IsNormal() &&
           battle->GetCurStage() == 1 && !battle->IsStarted() && Tower::GetTowers().empty();
}

}  // namespace

// ---- the bottom bar ----

void ui_common_bottom::OnInitComponent() {
    // Binds the members of mView, so it comes before all that uses them.
    mView.InitComponent(GetWindowObj());
    SetWindowCacheTime(0);  // it closes with the screen that it hangs in
    OnClick(mView.m_btnWorld, &ui_common_bottom::OnWorld);
    OnClick(mView.m_btnHome, &ui_common_bottom::OnHome);
    OnClick(mView.m_btnGetTower, &ui_common_bottom::OnGetTowerBtnClick);
    OnClick(mView.m_btnAlliance, &ui_common_bottom::OnAlliance);
    OnClick(mView.m_btnMore, &ui_common_bottom::OnMore);
    ShrinkOnTablets(Content()->Children());
    // A new bar starts with the buy button marked. World and home move the mark when they lead
    // away, and the next tap on the buy button brings it back.
    SelectButton(TDBottomBtnType::CreateTower);
    WatchStatus();
    // Outside elite battles the price is shown in food, so a change of food may change its colour.
    if (Ptr<ResourceSystem> resources = Systems().Resource())
        resources->Model.GetResPropertyByType(EnumWorldResourceType::Food)
            .Subscribe({this, &ui_common_bottom::ColorPrice})
            .AddTo(Disposables());
    battle_main_wnd::AddBar(GetWindowObj());
}

void ui_common_bottom::OnOpen() {
    // Drawn once here, because the listeners below report only later changes.
    ShowBuildTowerMenu();
    Listen(RenderAPI::GRenderEvent().OnMoneyChanged, {this, &ui_common_bottom::ShowBuildTowerMenu});
    // A new highest stage can open home or the More menu, so their locks are worked out again. The
    // stage itself is not needed: ShowHomeStatus reads the saved one.
    Listen(RenderAPI::GRenderEvent().OnMaxStageChange, {this, [this](int32_t) { ShowHomeStatus(); }});
}

// Goes through all five highlights, so that one is lit and the others go dark. The enum counts
// from 0 and the nodes from 1: CreateTower is 2 and lights m_TDMenuBG3.
void ui_common_bottom::SelectButton(TDBottomBtnType selected) {
    for (int32_t i = 0; i <= static_cast<int32_t>(TDBottomBtnType::More); ++i)
        Content()->FindDeep(Format("m_TDMenuBG{0}", i + 1))->SetActive(i == static_cast<int32_t>(selected));
}

void ui_common_bottom::WatchStatus() {
    const auto showWhatIsOpen = [this] {
        ShowLocked(mView.m_imgWorld, !Systems().WorldMap()->DataRef().IsSelfPassGoToWorldMapLimit());
        ShowLocked(mView.m_imgAlliance, !AreAlliancesOpen());
    };
    // Both locks are checked again whenever the base level changes.
    City().BaseLevel.Subscribe({this, showWhatIsOpen}).AddTo(Disposables());
    ShowHomeStatus();
    // Hides the badge first, so that it is also right when there is no mail system to subscribe
    // to.
    ShowUnreadMails(0);
    if (Ptr<MailSystem> mail = Systems().Mail())
        mail->DataProvider.MailCount.UnReadCountAll.Subscribe({this, &ui_common_bottom::ShowUnreadMails})
            .AddTo(Disposables());
}

void ui_common_bottom::ShowHomeStatus() {
    const TDSystem& system = *Systems().TDSys();
    ShowLocked(mView.m_imgHome, !system.IsUnlockHome());
    ShowLocked(mView.m_imgMore, !IsMoreOpen());
    // While home is locked the dot stays off, whatever waits there. Once it is open, one of the
    // three is enough: a tower upgrade, a centre upgrade or a free draw.
    mView.m_btnHomeRedPoint->SetActive(system.IsUnlockHome() &&
                                       (system.BuildingDataProvider->CanAnyTowerItemUpgrade() ||
                                        system.BuildingDataProvider->CanTowerCenterUpgrade() ||
                                        system.TDShopCtrl->CanFreeLottery()));
}

// Zero hides the dot and empties its label; 3 shows the dot with "3".
void ui_common_bottom::ShowUnreadMails(int32_t unread) {
    mView.m_btnMoreRedPoint->SetActive(unread != 0);
    mView.m_btnMoreRPLb->SetText(unread != 0 ? std::to_string(unread) : "");
}

void ui_common_bottom::ColorPrice() {
    // The food subscription can call this at a time without a battle. The price then keeps its
    // colour.
    if (!BattleManager::GetBattle()) return;
    const Color lacking{1, 0, 0, 1}, enough{249 / 255.0f, 240 / 255.0f, 208 / 255.0f, 1};
    mView.m_txtCost->SetColor(MoneyManager::HasEnoughCopperToGetTower() ? enough : lacking);
}

void ui_common_bottom::ShowBuildTowerMenu() {
    // An elite battle has its own tower level and coin. Otherwise the level comes from the saved
    // research and the icon is food. The cost is asked for in the same way for both.
    Ptr<EliteBattle> elite = Cast<EliteBattle>(BattleManager::GetBattle());
    mView.m_txtLevel->SetText(Format(
        "LV.{0}", elite ? elite->GetTowerLevel() : SaveManager::GetSaveData().m_TowerResearch.m_TowerBuildLevel));
    SetImage(mView.m_imgMoney, elite ? "td_elite_coin" : "ui_food");
    mView.m_txtCost->SetText(NumberExtension::ToLargeNum(Tower::GetCost()));
    // A new price can change whether he can pay, so the colour follows the text.
    ColorPrice();
}

void ui_common_bottom::OnWorld() {
    if (IsRefusedInSinglePVP()) return;
    if (!Systems().WorldMap()->DataRef().IsSelfPassGoToWorldMapLimit())
        // "The world map opens at Command Centre level {0}."
        return ToastOf("qn_unlock_text9", WorldMapDataRefController::FirstLevelWithWorld);
    // Reached only past both checks, so a refused tap leaves the mark, the quest event and the log
    // alone.
    WorldMapJumper().Goto();
    QuestJumperController::Report(QuestJumperPlayerEvent::UIMain_World);
    SelectButton(TDBottomBtnType::World);
    LogExit(/*target=*/"1");
}

void ui_common_bottom::OnHome() {
    // The toast names the stage that the system itself asks for, so it agrees with the lock on the
    // icon.
    if (const TDSystem& system = *Systems().TDSys(); !system.IsUnlockHome())
        return TellStageToWin(system.GetUnlockHomeStage());
    CGamePro_Scene::GameHome();
    SelectButton(TDBottomBtnType::Home);
    LogExit(/*target=*/"2");
}

void ui_common_bottom::OnGetTowerBtnClick() {
    // The tap is dropped while the lesson is about to point here. A tower bought now would come
    // before it, and the field would no longer be empty.
    if (IsFirstLessonNear()) return;
    SelectButton(TDBottomBtnType::CreateTower);
    if (!MoneyManager::HasEnoughCopperToGetTower()) return RenderAPI::ShowTip(CantPayForTowerTip);
    // He pays only after the tower has been made, so a failed attempt costs nothing.
    if (!Tower::CreateRandom()) return;
    MoneyManager::PayForTower();
    // Shows the price of the next tower.
    ShowBuildTowerMenu();
}

void ui_common_bottom::OnAlliance() {
    // The system is checked first: without it the unlock check is not run, and so gives no hint.
    if (Ptr<AllianceSystem> alliance = Systems().Alliance(); alliance && AreAlliancesOpen(/*tellsWhen=*/true))
        alliance->ShowAllianceListIfNoAlliance(/*needGuide=*/false);
}

void ui_common_bottom::OnMore() {
    // The same test draws the lock. With a highest stage of 2 he is told to win stage 3.
    if (!IsMoreOpen()) return TellStageToWin(stageThatOpensMore);
    OpenMoreMenu();
}

// ---- the header ----

ui_common_header::ui_common_header() : UIAbstract(WindowLayer::TDLayer1) {}

void ui_common_header::OnInitComponent() {
    using enum EnumWorldResourceType;
    mView.InitComponent(GetWindowObj());
    ShowResource(mView.m_m_tuliaoNode, mView.m_tuliaoLb, Wood, EnumResItemType::ResItem_Wood);
    ShowResource(mView.m_m_suliaoNode, mView.m_suliaoLb, Food, EnumResItemType::ResItem_Food);
    ShowResource(mView.m_m_dianchiNode, mView.m_dianchiLb, Iron, EnumResItemType::ResItem_Iron);
    ShowResource(mView.m_m_jinshuNode, mView.m_jinshuLb, Stone, EnumResItemType::ResItem_Stone);
    // Iron's bar appears from base level K3 and stone's from K4. Wood and food are not switched
    // here.
    const auto showWhatHeNeeds = [this](int32_t level) {
        const BuildingBaseModel& levels = Tuning().BuildingBase;
        mView.m_m_dianchiNode->SetActive(level >= levels.K3);
        mView.m_m_jinshuNode->SetActive(level >= levels.K4);
    };
    City().BaseLevel.Subscribe({this, showWhatHeNeeds}).AddTo(Disposables());
    battle_main_wnd::AddBar(GetWindowObj());
}

void ui_common_header::ShowResource(Ptr<Button> bar, Ptr<Text> amount, EnumWorldResourceType type,
                                    EnumResItemType items) {
    // Type and items are copied into the handler, which outlives this call.
    OnClick(bar, [type, items] {
        Systems().Item()->ShowUseResToolView(items);
        if (type == EnumWorldResourceType::Food) QuestJumperController::Report(QuestJumperPlayerEvent::UIMain_ResFood);
    });
    // The formatter takes a double, which holds whole counts exactly up to 2^53.
    const auto show = [amount](int64_t count) {
        amount->SetText(ResourcePresentSpec::GetFormattedResourceString(static_cast<double>(count)));
    };
    // The callback is bound to the label, not to the window. Without a resource system the label
    // keeps the text it has.
    if (Ptr<ResourceSystem> resources = Systems().Resource())
        resources->Model.GetResPropertyByType(type).Subscribe({amount.Raw(), show}).AddTo(Disposables());
}

// Each opening makes a new gold item and OnClose destroys it, so the two must stay a pair.
void ui_common_header::OnOpen() { CreateGoldItem(); }

void ui_common_header::CreateGoldItem() {
    const auto gold = ::UIManager::CreateView<UICustomAlert<GoldNewNode>>(GetWindowObj());
    gold->SetBgIsBlack(false);
    gold->SetBGAction(false);
    Ptr<Node> corner = gold->Content->Root();
    // Pivot and both anchors at (1, 1) pin the item's top right corner to that of the window, and
    // the zero offset below leaves no gap, whatever the screen's size.
    corner->SetPivot({1, 1});
    corner->SetAnchors({1, 1}, {1, 1});
    corner->SetAnchoredPosition({});
    mGold = gold;
}

void ui_common_header::OnClose() {
    // Empties mGold before destroying the item, so a second close, or one without an opening,
    // finds null and does nothing.
    if (const Ref<UIView> gold = std::exchange(mGold, nullptr)) gold->Destroy();
}

}  // namespace TD
