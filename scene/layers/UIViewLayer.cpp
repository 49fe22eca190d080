#include "scene/layers/UIViewLayer.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "battle/BattleMessages.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/device/Input.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/ui/Canvas.h"
#include "foundation/basic/Agent.h"
#include "login/channels/ThirdChannelLogin.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/TowerLessons.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/input/SceneDrag.h"
#include "towerdefence/windows/UIManager.h"
#include "ui/controls/BackKeyButton.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

using Bar = MainUIActionBarType;

namespace {

struct TouchRules {
    SceneType type;
    float zMoveScale;  // of a drag up or down where no ground is under the finger
    bool hasBorder;    // a press that begins at the screen's edge is a gesture of its own, and no click
};
constexpr TouchRules touchRules[] = {
    {SceneType::Home, 2, true},       {SceneType::BigMap, 0.165f, true}, {SceneType::RTSZone, 1, false},
    {SceneType::RTSBattle, 1, false}, {SceneType::Inspection, 2, false}, {SceneType::Visit, 2, true},
};

// None for scenes that take no finger.
const TouchRules* TouchRulesOf(SceneType type) {
    for (const TouchRules& rules : touchRules)
        if (rules.type == type) return &rules;
    return nullptr;
}

void Hide(Ptr<UIObject> view) {
    if (view) view->Hide();
}

}  // namespace

void UIViewLayer::InputTick() {
    SceneType type = SceneContext.CurrentSceneType();
    // The tower defence has touches of its own: without a camera the filter only counts the presses there.
    if (TouchRulesOf(type) || type == SceneType::TDBattle) inputFilter->InputTrigger();
}

void UIViewLayer::UpdateHud() {
    for (const Ref<::HudView>& hud : {hudView, coverLayerHudView})
        if (hud) hud->UpdateHudView();
}

void UIViewLayer::OnPending() {
    UpdateHud();
    InputTick();
}

void UIViewLayer::OnUpdate() {
    if (!Input::IsBackPressed() || OnBackKey()) InputTick();
}

void UIViewLayer::HideHud() {
    if (Ptr<BuildingSystem> buildings = Systems().Building(); buildings != nullptr) buildings->InputMgr().OnUnSelect();
}

// ---- bars ----

Ptr<UIActionBarBaseView> UIViewLayer::GetMainUIActionBar(Bar kind) const {
    const Ref<UIActionBarBaseView>* bar = bars.Find(kind);
    return bar && *bar ? Ptr<UIActionBarBaseView>(*bar) : nullptr;
}

void UIViewLayer::CreateHidden(Bar kind) {
    if (auto* open = barClasses.Find(kind); open && !GetMainUIActionBar(kind)) SetMainUIActionBar(kind, (*open)());
    Hide(GetMainUIActionBar(kind));
}

void UIViewLayer::CreateAnew(Bar kind) {
    UIManager::LockAutoResume();  // what lies below the old bar mustn't come up in between
    if (Ref<UIActionBarBaseView> old = GetMainUIActionBar(kind)) old->Close();
    UIManager::UnlockAutoResume();
    if (auto* open = barClasses.Find(kind)) SetMainUIActionBar(kind, (*open)());
}

// ---- what follows the scene's objects ----

void UIViewLayer::CreateHudView() {
    const auto create = [](Ref<::HudView>& hud, ViewLayer layer) {
        if (!hud) {
            hud = UIManager::CreateView<::HudView>(layer);
            hud->Root()->Add<SceneDrag>();
        }
        Hide(hud);
    };
    create(hudView, ViewLayer::Hud);
    create(coverLayerHudView, ViewLayer::Cover);
}

void UIViewLayer::CloseHudView() {
    for (Ref<::HudView>* hud : {&hudView, &coverLayerHudView})
        if (Ref<::HudView> old = std::exchange(*hud, nullptr)) old->Close();
}

// ---- a switch ----

Routine UIViewLayer::OnPreSwitch(SceneType from, SceneType to) {
    const bool leaves = from != SceneType::None && from != SceneType::Login && from != to;
    if (leaves) CloseHudView();
    if (leaves && to != SceneType::RTSBattle) UIManager::BackToUIMain();
    for (Ptr<UIObject> view : {Ptr<UIObject>(MainUI()), Ptr<UIObject>(hudView), Ptr<UIObject>(coverLayerHudView)})
        Hide(view);
    if (to != SceneType::RTSBattle) UIManager::ActionBarViewMgr().SetActionBarVisible(false);
    return {};
}

Routine UIViewLayer::OnSwitching(SceneType, SceneType) {
    inputFilter->Clear();
    return {};
}

// A scene's bar is there, hidden, while the scene is entered, for whoever asks for it meanwhile. The battle's and the
// campaign's are made anew in OnPostEnter, when everything is loaded. A visit's is made only there: until then there is
// the main screen's.
Routine UIViewLayer::OnPreEnter(SceneType, SceneType to) {
    switch (to) {
        case SceneType::Home:
        case SceneType::BigMap:
        case SceneType::Visit: CreateHidden(Bar::UIMainTD); break;
        case SceneType::RTSZone: CreateHidden(Bar::RTSZoneView); break;
        case SceneType::RTSBattle: CreateHidden(Bar::RTSBattleView); break;
        case SceneType::TDBattle: break;  // its windows are its own, and the HUD stays hidden
        default: return {};
    }
    CreateHudView();
    return {};
}

Routine UIViewLayer::OnEntering(SceneType, SceneType to) {
    if (to == SceneType::RTSBattle) UIManager::BackToUIMain();
    Ptr<CameraLayer> cameras = SceneContext.Layer<CameraLayer>();
    for (const Ref<::HudView>& hud : {hudView, coverLayerHudView})
        if (hud && cameras != nullptr) hud->GameCamera = cameras->CurrentCamera();
    return {};
}

Routine UIViewLayer::OnPostEnter(SceneType, SceneType to) {
    UIActionBarViewManager& top = UIManager::ActionBarViewMgr();
    top.SetActionBarVisible(true);
    DataManager.SceneType.SetValue(to);
    top.OutTdMainUI();
    switch (to) {
        case SceneType::Home:
        case SceneType::BigMap:
            if (Ptr<UIActionBarBaseView> main = MainUI()) main->Show();
            break;
        case SceneType::RTSZone: CreateAnew(Bar::RTSZoneView); break;
        case SceneType::RTSBattle: CreateAnew(Bar::RTSBattleView); break;
        case SceneType::Visit: CreateAnew(Bar::VisitBuildingUIMain); break;
        case SceneType::TDBattle: top.EnterTdMainUI(); break;
        default: break;
    }
    if (to != SceneType::Home && to != SceneType::BigMap) Hide(MainUI());
    if (hudView && to != SceneType::TDBattle) hudView->Show();
    if (coverLayerHudView && to == SceneType::BigMap) coverLayerHudView->Show();
    WireInput(to);
    return {};
}

void UIViewLayer::WireInput(SceneType type) {
    const TouchRules* rules = TouchRulesOf(type);
    Ptr<CameraLayer> cameras = SceneContext.Layer<CameraLayer>();
    if (!rules || cameras == nullptr || !cameras->CurrentCamera()) return;
    Ref<CameraProperty> camera = cameras->CurrentCamera()->GetCamera();
    camera->SetZMoveScale(rules->zMoveScale);
    inputFilter->SetCamera(camera);
    SingleTouchInputHandlerProperty& press = *inputFilter->PressInputProperty;
    if (rules->hasBorder) press.BorderEvent.SetSceneInfo(&SceneContext.BasicInfo);
    if (Ptr<ILayerInterface> layer = SceneContext.LayerManager.TryGetLayer(type); layer != nullptr)
        layer->ListenToTouch(press);
}

void UIViewLayer::OnPreLeave() {
    inputFilter->Clear();
    CloseHudView();
    UIManager::LockAutoResume();
    for (const Ref<UIActionBarBaseView>& bar : std::exchange(bars, {}).Values()) bar->Close();
    UIManager::UnlockAutoResume();
}

// ---- the back key. A view takes it first, then a menu. Without one he goes home, and from there out of the game ----

// The menu beside a building or a march, the list of work, or a window of the towers. False: none is open.
bool UIViewLayer::CloseMenu() {
    if (SceneContext.CurrentSceneType() == SceneType::TDBattle) return TD::UIManager::PressClose();
    if (Ptr<WorldMapSystem> world = Systems().WorldMap(); world != nullptr)
        if (world->MarchController().MarchLineManager.CancelFocusMarch()) return true;
    if (SceneContext.CurrentSceneType() == SceneType::Home && DataManager.ShowBuildQueueCellList.Value()) {
        DataManager.ShowBuildQueueCellList.SetValue(false);
        return true;
    }
    const Ptr<BuildingSystem> buildings = Systems().Building();
    const bool isOpen = buildings != nullptr && buildings->InputMgr().SelectedBuilding() != nullptr;
    HideHud();
    return isOpen;
}

namespace {

// What covers the windows without being one of them: a picture, clouds, the waiting screen. The key presses its button,
// and does nothing if it has none.
bool PressCover() {
    using enum ViewLayer;
    const Ref<UIView> alert = UIManager::AlertViewManager().VisibleTop();
    for (ViewLayer layer : {Max, Notice, Tips, HurtWarning, Cover}) {
        if (alert && alert->Layer() >= layer) return false;
        if (BackKeyButton::PressIn(UIManager::GetRectTransformOfLayer(layer))) return true;
    }
    return false;
}

// Closes what the back key closes before the front window: first an open list, then a page within the window or a
// picture over it.
bool LeaveInnerPage() {
    if (BackKeyButton::PressIn(Canvas::Of(Agent::windows())->Root()->GetNode()->Find("Dropdown List"))) return true;
    if (const Ref<UIView> alert = UIManager::AlertViewManager().VisibleTop())
        return alert->CanSpecialClose(CloseTypeEsc) && BackKeyButton::PressIn(alert->Root());
    const Ptr<UIView> page = UIManager::ActionBarViewMgr().GetTopView();
    return BackKeyButton::PressIn(UIManager::GetRectTransformOfLayer(ViewLayer::Popup)) ||
           (page && BackKeyButton::PressIn(page->Root()));
}

}  // namespace

// Whether the scene still gets the fingers of this frame.
bool UIViewLayer::OnBackKey() {
    if (IsBeingTaught() || GuideProvider::IsInNewer() || GuideProvider::IsNewerBegin()) return false;
    if (UIManager::GetRectTransformOfLayer(ViewLayer::Account)->ChildCount() > 0)
        return false;  // its windows take the key
    if (PressCover()) return true;
    const bool switching = SceneContext.LayerManager.InSwitching();
    const SceneType scene = SceneContext.CurrentSceneType();
    if (scene == SceneType::RTSZone || scene == SceneType::RTSBattle) MessageBroker::Publish(RTSBattleKeyBackMessage());
    if (!switching && LeaveInnerPage()) return true;
    switch (scene) {
        case SceneType::RTSZone:
        case SceneType::RTSBattle:
        case SceneType::Visit:  // who looks at another city isn't asked to leave the game
        case SceneType::BigMap:
            if (!switching) GoBackFrom(scene);
            return true;
        default: return UIManager::OnKeyBack() || CloseMenu() || AskToQuit();
    }
}

void UIViewLayer::GoBackFrom(SceneType scene) {
    if (scene == SceneType::RTSZone) return GoHomeFromZone();
    if (scene == SceneType::RTSBattle) return LeaveBattle();
    if (!UIManager::OnKeyBack() && !CloseMenu()) SceneContext.SceneSystem.TrySwitchScene(SceneType::Home);
}

void UIViewLayer::GoHomeFromZone() {
    const bool hasAlert = UIManager::AlertViewManager().VisibleTop() != nullptr;
    if (!hasAlert && ZoneView() != nullptr && UIManager::GetTopActionBarView() == ZoneView())
        SceneContext.SceneSystem.TrySwitchScene(SceneType::Home);
    else
        UIManager::OnKeyBack();
}

void UIViewLayer::LeaveBattle() {
    const bool hasAlert = UIManager::AlertViewManager().VisibleTop() != nullptr;
    const bool hasView =
        UIManager::ActionBarViewMgr().PeakTop() != nullptr && UIManager::GetTopActionBarView() != BattleView();
    if (!hasAlert && !hasView)
        MessageBroker::Publish(RTSBattleUiBackMessage());
    else
        UIManager::OnKeyBack();
}

// Some stores want to ask the player themselves.
bool UIViewLayer::AskToQuit() {
    const bool asksStore = PublishHelper::IsKEL_Android_OPPO_CN() || PublishHelper::IsKEL_Android_UC_CN() ||
                           PublishHelper::IsKEL_Android_YYB_CN() || PublishHelper::IsKEL_Android_BaiDu_CN() ||
                           PublishHelper::IsKEL_Android_XiaoMi_CN() || PublishHelper::IsKEL_Android_TT_CN() ||
                           PublishHelper::IsKEL_Android_VIVO_CN() || PublishHelper::IsKEL_Android_BiLiBiLi_CN();
    if (asksStore)
        ThirdChannelLoginHelper::ChannelLogin()->DoChannelSDKLogout();
    else
        UIManager::CreateConfirmAndCancelAlert(Lang::GetString("dialog_message_exit_confirm"), &PlatformHelper::Quit);
    return !asksStore;  // while a store asks, the scene doesn't get this frame's fingers
}
