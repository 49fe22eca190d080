/*
 * Plays flying resource pictures and rising numbers on the effect layer of the current resource
 * bar. A building's head, the middle of the screen or a battle place is turned into a point on
 * that layer; pictures then go through FlyToBar to their icon, numbers straight to the effect.
 * Where the bar, a needed camera or the converted place is lacking, nothing is played.
 */
#include "ui/cells/FlyCell.h"

#include "app/KelSystemManager.h"
#include "engine/device/Screen.h"
#include "foundation/basic/Agent.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/home/BuildingEntity.h"
#include "ui/cells/FlyEffects.h"
#include "ui/cells/ResourceBar.h"
#include "ui/core/UIManager.h"

namespace {

using Type = EnumWorldResourceType;

// A bar without its effect counts as no bar, so one null check covers both for the callers.
Ptr<GameUI_ResBarItem> BarWithFlyEffect() {
    Ptr<GameUI_ResBarItem> bar = UIManager::ActionBarViewMgr().GetCurGameUI_ResBarItem();
    return bar != nullptr && bar->FlyEffect ? bar : nullptr;
}

// Converts a place that a camera sees to the layer over the bar.
std::optional<Vector3> OnLayer(const GameUI_ResBarItem& bar, Ptr<Camera> camera, const Vector3& worldPlace) {
    Vector3 place;
    // The call fills place, which is handed on only if it reports success; otherwise the callers
    // skip the effect.
    if (!Agent::WorldToRectTransformWorldPosition(bar.FlyEffect->Root(), camera, worldPlace, place)) return {};
    return place;
}

// Where the top of a building is on the layer over the bar.
std::optional<Vector3> HeadOf(const BuildingEntity& building, const GameUI_ResBarItem& bar) {
    Ptr<HomeRenderer> renderer = building.BuildingRenderer();
    Ptr<CameraEntity> camera = building.SceneContext().Layer<CameraLayer>()->CurrentCamera();
    if (!renderer || !renderer->Head || !camera) return {};
    return OnLayer(bar, camera->GetCamera()->Target(), renderer->Head->Position());
}

void FlyToBar(const GameUI_ResBarItem& bar, const Vector3& start, Type type, int32_t idx, Callback<> call = nullptr) {
    // Flights are spread by idx: 0 takes 1 second by way of a point 0.5 to the right, 1 takes 1.2
    // seconds by 0.6 to the left, 2 takes 1.4 seconds by 0.7 to the right.
    const double seconds = 1 + 0.2 * idx;
    const float distanceAside = 0.1f * static_cast<float>(5 + idx);
    const bool fliesRight = idx % 2 == 0;  // right and left in turn
    const Vector3 aside = start + Vector3{fliesRight ? distanceAside : -distanceAside, 0, 0};
    const Vector3 end = FlyCell::GetEndPointWithResType(bar, type);
    bar.FlyEffect->PlayFlyEffect(type, {start, aside, end}, seconds, std::move(call));
}

}  // namespace

Vector3 FlyCell::GetEndPointWithResType(const GameUI_ResBarItem& bar, Type type) {
    switch (type) {
        case Type::Wood: return bar.WoodIconRT->Position();
        case Type::Stone: return bar.StoneIconRT->Position();
        case Type::Iron: return bar.IronIconRT->Position();
        case Type::Food: return bar.FoodIconRT->Position();
        // The bar doesn't show these, so they fly to a place beside the wood.
        case Type::ArmyCrystal: return bar.WoodIconRT->Position() + Vector3(-0.5f, 0, 0);
        default: return {};  // nothing else is collected
    }
}

void FlyCell::FlyResource(const BuildingEntity& building, Type type, int32_t idx) {
    Ptr<GameUI_ResBarItem> bar = BarWithFlyEffect();
    if (bar == nullptr) return;
    if (std::optional<Vector3> start = HeadOf(building, *bar)) FlyToBar(*bar, *start, type, idx);
}

void FlyCell::FlyResource(Type type, int32_t idx) {
    Ptr<GameUI_ResBarItem> bar = BarWithFlyEffect();
    Ptr<Camera> camera = Agent::GetUICamera();
    if (bar == nullptr || camera == nullptr) return;
    // ScreenToWorld needs a depth besides the pixel, so the layer's own is borrowed; with another
    // the start would lie before or behind the layer.
    const Vector3 layer = bar->FlyEffect->Root()->Position();
    const Vector2 middle = Screen::Size() / 2;
    FlyToBar(*bar, camera->ScreenToWorld({middle.x, middle.y, camera->WorldToScreen(layer).z}), type, idx);
}

// The callback travels with the flight to PlayFlyEffect. If there is no bar or the place can't be
// converted, it is not called.
void FlyCell::TDFlyResource(Ptr<Camera> battleCamera, const Vector3& startPos, Type type, int32_t idx,
                            Callback<> call) {
    Ptr<GameUI_ResBarItem> bar = BarWithFlyEffect();
    if (bar == nullptr) return;
    if (std::optional<Vector3> start = OnLayer(*bar, battleCamera, startPos))
        FlyToBar(*bar, *start, type, idx, std::move(call));
}

void FlyCell::FlyOutputText(const BuildingEntity& building, int64_t number, int64_t extraNumber) {
    Ptr<GameUI_ResBarItem> bar = BarWithFlyEffect();
    if (bar == nullptr) return;
    if (std::optional<Vector3> head = HeadOf(building, *bar))
        bar->FlyEffect->PlayOutputNumberUp(*head, number, extraNumber);
}

void FlyCell::FlyOutputTextOnBar(Type type, int64_t number, int64_t extraNumber) {
    // It rises towards the bar, and covers neither that nor the city's power, which stands below all but the wood.
    const bool isOverPower = Scenes().CurrentSceneType() == SceneType::Home && type != Type::Wood;
    // An offset from the resource's end point: iron in the home scene starts 1.5 below it, while
    // wood, or iron in another scene, starts 0.75 below and 0.2 to the left.
    const Vector3 start = isOverPower ? Vector3{0, -1.5f, 0} : Vector3{-0.2f, -0.75f, 0};
    if (Ptr<GameUI_ResBarItem> bar = BarWithFlyEffect(); bar != nullptr)
        bar->FlyEffect->PlayOutputNumberUp(GetEndPointWithResType(*bar, type) + start, number, extraNumber);
}

// Reaches only the effect of the bar that is current at the call.
void FlyCell::Hide() {
    if (Ptr<GameUI_ResBarItem> bar = BarWithFlyEffect(); bar != nullptr) bar->FlyEffect->HideFlights();
}
