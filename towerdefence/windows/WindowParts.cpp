/*
 * Gives the windows their shared helpers: small animations, placing over the map, scaling on
 * tablets, the layer for notices and the guide's errands. NoticeLayer depends on whether a page of
 * the main game is open, which is why ClosePopUps goes through both possible layers. CheckGuide
 * picks an errand for a stage and goes through SendHome to PauseForStep, which pauses the battle
 * once the guide has taken the step.
 */
#include "towerdefence/windows/WindowParts.h"

#include "app/platform/PlatformHelper.h"
#include "city/buildings/BuildingModel.h"
#include "engine/device/Screen.h"
#include "progression/tutorial/TowerLessons.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/system/TDShopCtrl.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/style/TabletScale.h"

namespace TD {
namespace {

// Keeps its height over the screen's lower edge.
class TabletPart : public Component {
public:
    void OnWake() override {
        // Every later change is worked out from this first place, so repeated changes of the
        // screen don't add up.
        mPlace = GetNode()->AnchoredPosition();
        OnUpdate();
    }
    void OnUpdate() override {
        // The starting value 0 is no real aspect, so the first call always goes through;
        // afterwards work is done only when the screen changes.
        if (mAspect == Screen::Aspect()) return;
        mAspect = Screen::Aspect();
        const float scale = PlatformHelper::IsTablet() ? TabletScale : 1;
        GetNode()->SetLocalScale({scale, scale, 1});
        // Only x shrinks with the part: at a scale of 0.8, an x of 100 becomes 80 while y stays.
        GetNode()->SetAnchoredPosition({mPlace.x * scale, mPlace.y});
    }

private:
    Vector2 mPlace;
    float mAspect = 0;
};

}  // namespace

void PopIn(Ptr<Node> node) {
    node->SetLocalScale(Vector3::One * 0.6f);
    // OutBack runs a little past full size before it settles.
    Tween::Scale(node, Vector3::One, 0.25)->SetEase(Ease::OutBack);
}

void ShrinkOnTablets(const std::vector<Ref<Node>>& parts) {
    for (const Ref<Node>& part : parts) part->Add<TabletPart>();
}

void Pulse(Ptr<Node> node) {
    Tween::Scale(node, Vector3::One * 1.15f, 0.5)->SetEase(Ease::InOutSine)->SetLoops(Tween::Endless, /*yoyo=*/true);
}

void PlaceOver(Ptr<Node> node, const Vector3& placeOnMap) {
    // Converted for the parent, because an anchored position is measured within it.
    node->SetAnchoredPosition(Tool::WorldToUGUIPoint(node->Parent(), placeOnMap, TowerMover::GetCamera()));
}

void DropTowerInHand() {
    if (Ptr<IBattle> battle = BattleManager::GetBattle()) battle->GetTowerMover()->OnFocusChanged(false);
}

Ptr<UIActionBarBaseView> PageOverBattle() {
    Ptr<UIViewLayer> views = LayerFinderProperty<UIViewLayer>::TryFindLayer();
    Ptr<UIActionBarBaseView> top = ::UIManager::GetTopActionBarView();
    // The main screen itself can be the top view and doesn't count as a page. Without a view layer
    // there is nothing to compare, and the top view is returned as it is.
    return views && top == views->MainUI() ? nullptr : top;
}

bool IsAwayFromField() {
    return ::UIManager::IsShowingPopupView() || BattleManager::GetPlayState() == PlayState::Pause;
}

WindowLayer NoticeLayer() { return PageOverBattle() ? WindowLayer::TDLayer2 : WindowLayer::Hold; }

void ClosePopUps() {
    for (const WindowLayer layer : {WindowLayer::TDLayer2, WindowLayer::Hold})
        for (const Ref<UIAbstract>& window : UIManager::GetWindows(layer)) window->Close();
}

bool PauseForStep(int32_t guideId, const Callback<GuideStep&>& setUp, bool update) {
    GuideManager& guide = GuideManager::GetInstance();
    // A refused step leaves the battle running, as nothing would come to resume it.
    if (!guide.AddStep(guideId, setUp, update)) return false;
    BattleManager::Pause();
    guide.StartSteps();
    return true;
}

bool SendHome(int32_t guideId) {
    Systems().TDSys()->TDShopCtrl->GetViewData();  // the lesson there may need a free crate
    return PauseForStep(guideId, [](GuideStep& step) { step.StepFinishCall = [] { CGamePro_Scene::GameHome(); }; });
}

bool CheckGuide(int32_t stage) {
    using enum EnumBuildingType;
    // The levels are the errand's own condition, beside that of its lesson.
    constexpr struct {
        int32_t stage;
        EnumBuildingType building;
        int32_t fromLevel, toLevel, step;  // level 0: there is none
    } errands[] = {{10, MAIN, 1, 1, GuideId::UpgradeHeadquarters},
                   {12, MAIN, 1, 1, GuideId::GoBackToLesson},
                   {13, ASSEMBLY_PLANT, 0, 0, GuideId::VisitAssemblyPlant},
                   {15, TD_TOWER1, 0, 0, GuideId::VisitTowerBase},
                   {18, AUTOMATION_CENTER, 0, 0, GuideId::VisitAutomationCenter},
                   {19, AUTOMATION_CENTER, 0, 0, GuideId::GoBackToLesson},
                   {20, MAIN, 2, 2, GuideId::LookAtTasks},
                   {25, TD_TOWER1, 1, INT32_MAX, GuideId::GainStars}};

    for (const auto& errand : errands) {
        if (errand.stage != stage || !GuideManager::CheckAndSaveGuideKeyByStage(stage, /*needSave=*/false)) continue;
        Ptr<BuildingModel> building = HighestBuilding(errand.building);
        // A missing building counts as level 0. So the errand of stage 13 needs the plant to be
        // absent, while that of stage 25 needs its building at level 1 or more.
        const int32_t level = building ? building->Level : 0;
        if (level >= errand.fromLevel && level <= errand.toLevel && TowerLessonOfStage(stage + 1))
            return SendHome(errand.step);
    }
    return false;
}

}  // namespace TD
