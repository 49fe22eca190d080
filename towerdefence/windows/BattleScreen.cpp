#include "towerdefence/windows/BattleScreen.h"

#include "city/buildings/BuildingModel.h"
#include "engine/data/Settings.h"
#include "engine/reactive/MessageBroker.h"
#include "progression/tutorial/TowerLessons.h"
#include "scene/core/SceneSystem.h"
#include "towerdefence/game/core/MoneyManager.h"
#include "towerdefence/system/TDHangUpDataProvider.h"
#include "towerdefence/views/TDHangUpAlertView.h"
#include "towerdefence/windows/WindowParts.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/cells/FlyCell.h"

namespace TD {
namespace {

// By type, as battle_main_wnd::mSkills.
constexpr struct {
    EnumBattleSkillType type;
    const char* icon;
} timedSkills[] = {
    {EnumBattleSkillType::DoubleSpeed, "speed"},
    {EnumBattleSkillType::DoubleMoney, "money"},
    {EnumBattleSkillType::AutoTower, "auto_tower"},
};
constexpr int32_t doubleSpeedBuilding = 101200, doubleMoneyBuilding = 101100;
constexpr int32_t skillRunsTip = 1900035, skillCoolsTip = 1900036;
constexpr int32_t refreshMs = 500, hintMs = 5000, boxFallsMs = 2000;

// The longer form of a skill's time, which our template hides.
std::string LongTimeOf(EnumBattleSkillType type, int32_t runs, int32_t cools) {
    if (runs > 0) return Format("<color=#ffffff>{0}</color>", Tool::ConvertHMSTime(runs));
    if (type == EnumBattleSkillType::AutoTower && cools > 0) return Tool::ConvertHMSTime(cools);
    return "--:--:--";
}

// Where he could sell a tower to make room. None while another seat is free.
Ptr<PlacementArea> BackSeatIfOthersAreTaken() {
    const Ptr<IBattle> battle = BattleManager::GetBattle();
    if (!battle) return nullptr;
    const PlacementManager& seats = *battle->GetPlacementManager();
    const auto isFree = [](const Ref<PlacementArea>& seat) { return seat->IsFree(); };
    const bool hasRoom = std::ranges::any_of(seats.GetPlacementAreas(PlacementType::IdleArea), isFree);
    return hasRoom ? nullptr : seats.GetBackArea();
}

// From the middle of the screen. Each reply's gains fly once: what he has spent on a page since then would look like a
// new gain when the next battle opens this window again.
void FlyHangUpRewards() {
    constexpr float middle = 21.4f;  // the maps stand at 21
    TDHangUpDataProvider& idle = *Systems().TDSys()->TdHangUpDataProvider;
    float x = 0.3f;
    for (const Ref<ItemPresenterInfo>& reward : std::exchange(idle.HangUpInfoModel->Rewards, {})) {
        idle.HandleOnLineReward(reward, {x, 0, middle}, /*delayTime=*/0, /*addRes=*/false);
        x += 0.1f;  // side by side
    }
}

}  // namespace

void battle_main_wnd::AddBar(Ptr<Node> bar) {
    Ptr<UIAbstract> screen = GameLogic::s_ProcScene()->m_BattleMainWnd;
    if (screen && screen->IsObjLoaded()) bar->SetParent(screen->GetWindowObj());
}

void battle_main_wnd::OnInitComponent() {
    mView.InitComponent(GetWindowObj());
    ShrinkOnTablets({mView.m_speed, mView.m_gold, mView.m_auto});
    const Ref<Node> skillNodes[] = {mView.m_speed, mView.m_gold, mView.m_auto};
    for (size_t i = 0; i < std::size(skillNodes); ++i) {
        mSkills[i].InitComponent(skillNodes[i]);
        OnClick(mSkills[i].m_btn, [this, type = timedSkills[i].type] { StartSkill(type); });
    }
    // The ring around the boss's box, and the hand that points at it. Elsewhere he can drag his towers meanwhile.
    for (const Ref<Button>& claim : {mView.m_btnGetAward, mView.m_btnGetAward2})
        OnClick(claim, [this] {
            mView.m_imgMask->SetActive(false);
            if (const Ref<BattleAward> box = BattleManager::GetBattle()->GetBattleAward()) box->OnClickAwardBox();
        });
    Pulse(mView.m_eff_double_speed_click);
    Pulse(mView.m_move_remove);
    Pulse(mView.m_btnGetAward->GetNode());

    mCooldownTime = Global::Int(Global::SkillCooldown) * 1000;
    // Without the centre there is no such skill yet, but it may be built while this window is open. The skill then
    // lasts as long as its cooldown until the window opens again. A new level of the centre counts from then on, too.
    Ptr<BuildingModel> centre = HighestBuilding(EnumBuildingType::AUTOMATION_CENTER);
    mAutoTowerTotalTime = centre ? NumberOrZero(centre->Para1) * 1000 : mCooldownTime;

    mBottomBar = UIManager::OpenWindowEX<ui_common_bottom>();
    ShowIdleGains();
}

void battle_main_wnd::OnOpen() {
    // Opens the banner, unless the guide has just begun to lead him to the next map.
    if (!GuideManager::GetInstance().IsInGuide()) UserData<Callback<>>(0)();
    RenderEvent& battle = RenderAPI::GRenderEvent();
    Listen(battle.OnShowBattleAwardBox, {this, &battle_main_wnd::ShowBattleAwardBox});
    Listen(battle.OnGainCoin, {this, &battle_main_wnd::OnGainCoin});
    EventHF& windows = GameLogic::s_Dispatcher();
    Listen(windows.OnFuncOpen, {this, &battle_main_wnd::ShowOpenFunctions});
    Listen(windows.OnBattleStart, {this, &battle_main_wnd::OnGameStart});
    Listen(windows.OnTipsDoubleSpeed, {this, &battle_main_wnd::OnTipsDoubleSpeed});
    Every(refreshMs, &battle_main_wnd::RefreshSkillsAndHint);

    for (const Ref<Node>& part : {mView.m_imgMask, mView.m_eff_double_speed_click, mView.m_move_remove})
        part->SetActive(false);
    if (mBottomBar->IsObjLoaded()) mBottomBar->ShowBuildTowerMenu();
    ShowOpenFunctions();
    RefreshSkillsAndHint();
}

void battle_main_wnd::OnDestroy() { UIManager::CloseWindow(mBottomBar); }

// ---- skills ----

void battle_main_wnd::ShowOpenFunctions() {
    const bool isNormal = BattleManager::IsNormal();
    mView.m_auto->SetActive(isNormal && HighestBuilding(EnumBuildingType::AUTOMATION_CENTER));
    mView.m_gold->SetActive(isNormal && func_open_wnd::IsOpenFunc(FuncId::DoubleMoney));
    mView.m_speed->SetActive(isNormal && func_open_wnd::IsOpenFunc(FuncId::DoubleSpeed));
}

void battle_main_wnd::StartSkill(EnumBattleSkillType type) {
    using enum EnumBattleSkillType;
    if (type == AutoTower) BattleManager::Play();  // the lesson that points at it has paused the battle
    Save_BattleSkillData& skill = SaveManager::GetBattleData().Skill(type);
    if (skill.SkillLeftTime > 0) return RenderAPI::ShowTip(skillRunsTip);
    if (skill.SkillCDLeftTime > 0) return RenderAPI::ShowTip(skillCoolsTip);

    skill.SkillCDLeftTime = mCooldownTime;
    switch (type) {
        case AutoTower: Tower::SetAutoTowerTimeLeft(mAutoTowerTotalTime); break;
        case DoubleMoney: skill.SkillLeftTime = HomeTool::GetBuildDuration(doubleMoneyBuilding) * 1000; break;
        case DoubleSpeed:
            skill.SkillLeftTime = HomeTool::GetBuildDuration(doubleSpeedBuilding) * 1000;
            mView.m_eff_double_speed_click->SetActive(false);
            Tower::OnDoubleSpeed();
    }
    UpdateSkill(type);
    // It turns grey for a moment: the next refresh lights it again.
    if (type != AutoTower) ShowSkillIcon(type, /*isBusy=*/true);
}

void battle_main_wnd::RefreshSkillsAndHint() {
    UpdateBackAreaHint();
    for (const auto& skill : timedSkills) UpdateSkill(skill.type);
}

void battle_main_wnd::UpdateSkill(EnumBattleSkillType type) {
    const Save_BattleSkillData& skill = SaveManager::GetBattleData().Skill(type);
    const int32_t runs = skill.SkillLeftTime / 1000, cools = skill.SkillCDLeftTime / 1000;
    const v_skill& view = mSkills[static_cast<size_t>(type)];

    ShowSkillIcon(type, /*isBusy=*/skill.SkillLeftTime < 1 && skill.SkillCDLeftTime > 0);
    view.m_txtActive->SetText(runs > 0 ? std::to_string(runs) : "");
    view.m_txtCooldown->SetText(runs < 1 && cools > 0 ? std::to_string(cools) : "");
    view.m_proCooldown->SetValue(1 - static_cast<double>(skill.SkillCDLeftTime) / std::max(mCooldownTime, 1));
    view.m_txtTime->SetText(LongTimeOf(type, runs, cools));
}

void battle_main_wnd::ShowSkillIcon(EnumBattleSkillType type, bool isBusy) {
    const auto index = static_cast<size_t>(type);
    SetImage(mSkills[index].m_btn->Get<Image>(), Format("{0}_{1}", timedSkills[index].icon, isBusy ? "busy" : "idle"));
}

void battle_main_wnd::OnTipsDoubleSpeed(bool show) {
    const Save_BattleSkillData& skill = SaveManager::GetBattleData().Skill(EnumBattleSkillType::DoubleSpeed);
    if (skill.SkillLeftTime < 1 && skill.SkillCDLeftTime < 1 && func_open_wnd::IsOpenFunc(FuncId::DoubleSpeed))
        mView.m_eff_double_speed_click->SetActive(show);
}

// Once, when no seat is left and no lesson tells him something else.
void battle_main_wnd::UpdateBackAreaHint() {
    const Ref<Node>& hint = mView.m_move_remove;
    if (Settings::Has(TowerMover::BackAreaKey) || GuideManager::GetInstance().IsInGuide())
        return hint->SetActive(false);
    const Ptr<PlacementArea> backSeat = hint->IsActive() ? nullptr : BackSeatIfOthersAreTaken();
    if (!backSeat) return;
    hint->SetActive(true);
    PlaceOver(hint, backSeat->Position());
    After(hintMs, [] { Settings::SetInt(TowerMover::BackAreaKey, 1); });
}

// ---- gains ----

void battle_main_wnd::ShowBattleAwardBox(const Vector3& pos) {
    const auto offer = [this](bool show) {
        mView.m_btnGetAward->SetActive(show);
        mView.m_btnGetAward2->SetActive(show);
    };
    const Ptr<Node> ring = mView.m_btnGetAward->GetNode();
    PlaceOver(ring, pos + Vector3{0, 0.74f, 0});  // round the chest, which stands on the place
    const Vector2 room = (mView.m_imgMask->Size() - ring->Size()) / 2, position = ring->AnchoredPosition();
    ring->SetAnchoredPosition({std::clamp(position.x, -room.x, room.x), std::clamp(position.y, -room.y, room.y)});
    mView.m_imgMask->SetActive(true);
    offer(false);
    After(boxFallsMs, [offer] { offer(true); });
}

void battle_main_wnd::OnGainCoin(EnumWorldResourceType type, const Vector3& worldPos, int64_t count,
                                 const Callback<>& call) {
    // What an elite battle earns is spent in it, and never reaches the bar.
    const bool canFly = BattleManager::IsNormal() && BattleManager::GetPlayState() == PlayState::Play &&
                        !PageOverBattle() && ::UIManager::ActionBarViewMgr().GetCurGameUI_ResBarItem() != nullptr;
    if (!canFly) return call();
    for (int32_t i = 0; i < std::clamp<int64_t>(count / 10, 1, 10); ++i)
        FlyCell::TDFlyResource(TowerMover::GetCamera(), worldPos, type, i, i == 0 ? call : Callback<>());
    FlyCell::FlyOutputTextOnBar(type, count, 0);
}

void battle_main_wnd::ShowIdleGains() {
    TDSystem& system = *Systems().TDSys();
    const Ref<TDHangUpInfoModel> model = system.TdHangUpDataProvider->HangUpInfoModel;
    MessageBroker::Receive<GetHangUpResources_Message>(&FlyHangUpRewards).AddTo(Disposables());

    if (!std::exchange(system.ShowHangUpAlert, false) || IsBeingTaught() || !model->ShowAlert)
        return MessageBroker::Publish(GetHangUpResources_Message());
    BattleManager::Pause();
    TDHangUpAlertView::Open(*model, {this, [] {
                                         MessageBroker::Publish(GetHangUpResources_Message());
                                         BattleManager::Play();
                                     }});
}

}  // namespace TD
