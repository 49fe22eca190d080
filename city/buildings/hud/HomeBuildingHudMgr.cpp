/*
 * Creates, shows, hides and destroys the displays that hang on one city building, such as its
 * bubble, progress bar, name and menu. ShowHud is the main way in: it checks the scene and the
 * model, then TryGetHud finds or creates the display, with its anchor and drawing order taken from
 * hudPlaces. Created displays are kept in mHuds, at most one for each type, and the other methods
 * work on what is kept there. The view or the anchor can be missing, so creating may give null and
 * callers test for it.
 */
#include "city/buildings/hud/HomeBuildingHudMgr.h"

#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/ui/Canvas.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/cells/GuideHand.h"
#include "ui/main/HudBuildingItems.h"

namespace {

// One row of the table below: where a display hangs and in which order it is drawn.
struct HudPlace {
    // A pointer to a member, so the table can name a node without having a building.
    // GetBindingTransform applies it to the renderer at hand.
    Ref<Node> HomeRenderer::* Anchor;
    EnumHudLayerOrder Order = EnumHudLayerOrder::Normal;
    float Height = 0;  // height above the anchor, in world units
    int32_t Behavior = EnumHudHolderBehavior::None;
};

// The place of each type of display.
const HudPlace hudPlaces[] = {
    {&HomeRenderer::Head},                              // Head_Clickable_Bubble
    {&HomeRenderer::Body, EnumHudLayerOrder::Top, -1},  // Body_ProgressBar
    {&HomeRenderer::Foot},                              // Foot_Name
    {&HomeRenderer::Head},                              // Head_Name
    {&HomeRenderer::Foot},                              // Foot_Level
    // Body_Menu
    {&HomeRenderer::Body, EnumHudLayerOrder::TopMost, 0, EnumHudHolderBehavior::ScaleWithGameCameraScale},
    {&HomeRenderer::Center},                            // Body_Unlock
    {&HomeRenderer::Head},                              // Body_Rest
    {&HomeRenderer::Body, EnumHudLayerOrder::TopMost},  // Guide_Build
};

// The table is indexed with the value of the type, so its rows must keep the order of the enum.
// This checks only their number.
static_assert(std::size(hudPlaces) == static_cast<size_t>(HomeBuildingHudType::Guide_Build) + 1);

// Gives null while the layer doesn't exist; callers then create or destroy nothing.
Ptr<HudView> GetHudView() {
    Ptr<UIViewLayer> layer = LayerFinderProperty<UIViewLayer>::TryFindLayer();
    return layer ? layer->HudView() : nullptr;
}

// Someone else's city counts too. Without a scene system the scene is None and the answer is
// false.
bool IsCityShown() {
    Ptr<SceneSystem> scenes = Systems().Scene();
    const SceneType scene = scenes ? scenes->SceneContext().CurrentSceneType() : SceneType::None;
    return scene == SceneType::Home || scene == SceneType::Visit;
}

}  // namespace

HomeBuildingHudMgr::HomeBuildingHudMgr(BuildingLogic& target) : Target(target) {}

// ---- making ----

Ptr<Node> HomeBuildingHudMgr::GetBindingTransform(HomeBuildingHudType type) const {
    // Tries the node meant for this type first, then the root of the renderer. Only if neither
    // exists is a trace written and null returned.
    if (Ptr<HomeRenderer> renderer = Target.BuildingRenderer()) {
        if (const Ref<Node>& anchor = (*renderer).*hudPlaces[static_cast<size_t>(type)].Anchor) return anchor;
        if (renderer->Root) return renderer->Root;
    }
    CriticalEvent::Trace(CriticalEventType::Debug, Format("{0} BuildingRenderer.Root is null",
                                                          Target.BModel() ? Target.BModel()->ToString() : ""));
    return nullptr;
}

// Only creates: the caller has to keep the result. TryGetHud puts it into mHuds.
template <class T>
Ref<T> HomeBuildingHudMgr::CreateHud(HomeBuildingHudType type) const {
    const Ptr<HudView> view = GetHudView();
    // The view is checked first, so a missing view doesn't lead to a trace about a missing root.
    const Ptr<Node> anchor = view ? GetBindingTransform(type) : nullptr;
    if (!anchor) return nullptr;
    const HudPlace& place = hudPlaces[static_cast<size_t>(type)];
    // The name of the GameBox hangs 1 unit above its anchor; everything else takes its height from
    // the table.
    const bool isRaised = std::is_same_v<T, HudBuildingName> && Target.BuildingType == EnumBuildingType::GameBox;
    return view->CreateHud<T>(anchor, {0, isRaised ? 1 : place.Height, 0}, place.Order, place.Behavior);
}

// Gives the kept display or makes it now. The result is null if it couldn't be created, and also
// if the kept one isn't a T, so a type must always be asked for with the same class.
template <class T>
Ptr<T> HomeBuildingHudMgr::TryGetHud(HomeBuildingHudType type) {
    if (!GetHud(type))
        if (Ref<T> item = CreateHud<T>(type)) mHuds.Set(type, item);
    return Cast<T>(GetHud(type));
}

Ptr<UIItem> HomeBuildingHudMgr::GetHud(HomeBuildingHudType type) const {
    const Ref<UIItem>* item = mHuds.Find(type);
    // Both a missing entry and an entry that holds null count as no display.
    return item && *item ? Ptr<UIItem>(*item) : nullptr;
}

Ptr<HudBuildingBubble> HomeBuildingHudMgr::GetBubble() const {
    return Cast<HudBuildingBubble>(GetHud(HomeBuildingHudType::Head_Clickable_Bubble));
}
Ptr<HudBuildingBubble> HomeBuildingHudMgr::TryGetBubble() {
    return TryGetHud<HudBuildingBubble>(HomeBuildingHudType::Head_Clickable_Bubble);
}
Ptr<HudBuildingMenu> HomeBuildingHudMgr::GetMenu() const {
    return Cast<HudBuildingMenu>(GetHud(HomeBuildingHudType::Body_Menu));
}
Ptr<HudBuildingMenu> HomeBuildingHudMgr::TryGetMenu() {
    return TryGetHud<HudBuildingMenu>(HomeBuildingHudType::Body_Menu);
}

// ---- showing ----

void HomeBuildingHudMgr::ShowHud(HomeBuildingHudType type) {
    using enum HomeBuildingHudType;
    if (!IsCityShown()) return;
    // The cases below use the model without a check and rely on the guard that follows. Only the
    // hand and the bubble do without a model.
    const Ptr<BuildingModel> model = Target.BModel();
    // An empty seat can have only a hand and a bubble.
    if (!model && type != Guide_Build && type != Head_Clickable_Bubble) return;
    switch (type) {
        case Head_Clickable_Bubble: TryGetBubble(); break;
        case Body_ProgressBar:
            // Also runs for a bar that exists already, so a repeated call points it at the current
            // queue.
            if (auto bar = TryGetHud<HudBuildingProgressBar>(type)) bar->StartWithQueue(model->QueueUUid);
            break;
        case Foot_Name:
            // The name at the foot appears only in simplified Chinese, except for the StroyBook
            // building, which has it in every language.
            if (LocalizationService::Instance().IsSimpleChinese() || model->Type == EnumBuildingType::StroyBook)
                ShowNameHud(type);
            break;
        case Head_Name: ShowNameHud(type); break;
        case Foot_Level:
            if (auto level = TryGetHud<HudBuildingLevel>(type)) level->Refresh(model->Level);
            break;
        case Body_Unlock:
            // "Opens at Command Centre level {0}"
            if (auto lock = TryGetHud<HudBuildingLock>(type))
                lock->SetUnlockString(Lang::GetString("artsmonster_levels_open_desc5", model->UnlockLevel()));
            break;
        case Guide_Build:
            // The hand is created directly and not kept in mHuds, so hiding, removing and clearing
            // here don't reach it.
            if (Ref<GuideHand> hand = CreateHud<GuideHand>(type))
                hand->ShowWithJumperEvent(QuestJumperPlayerEvent::HomeBuilding_CreateBuild);
            break;
        case Body_Menu:  // TryGetMenu creates it
        case Body_Rest: break;
    }
}

// Needs a model; ShowHud has made sure of it.
void HomeBuildingHudMgr::ShowNameHud(HomeBuildingHudType type) {
    const BuildingModel& model = *Target.BModel();
    const std::string name = model.DisplayName();
    // In a visited city the lock isn't considered, so names there depend only on having a text.
    const bool isLocked = !Systems().Scene()->IsInVisitLayer() && !model.IsUnlock();
    if (isLocked || name.empty()) return;
    Ptr<HudBuildingName> plate = TryGetHud<HudBuildingName>(type);
    if (!plate) return Log::Warning("Can not found HomeBuildingHudType:{0} {1}", static_cast<int>(type), name);
    plate->SetBuildingName(name);
    // The plate may be an old one with its time still showing, so the time is hidden first and
    // shown again below only for the one case that has it.
    plate->HideTime();
    if (type == HomeBuildingHudType::Head_Name)  // he has selected it: draw it above the neighbours' bars
        plate->Root()->GetOrAdd<Canvas>()->SetSortNumber(static_cast<int>(ViewLayer::Hud) + 1);
    if (type == HomeBuildingHudType::Foot_Name && model.Type == EnumBuildingType::StroyBook) plate->ShowTime();
}

// Updates the level only where it is already displayed and creates nothing.
void HomeBuildingHudMgr::Refresh() {
    if (auto level = Cast<HudBuildingLevel>(GetHud(HomeBuildingHudType::Foot_Level)); level && Target.BModel())
        level->Refresh(Target.BModel()->Level);
}

// The hidden display stays in mHuds, so ResumeShowHudByType can bring the same one back.
void HomeBuildingHudMgr::HideHudBuyType(HomeBuildingHudType type) {
    if (Ptr<UIItem> item = GetHud(type)) item->Hide();
}

void HomeBuildingHudMgr::ResumeShowHudByType(HomeBuildingHudType type) {
    if (Ptr<UIItem> item = GetHud(type)) item->Show();
}

// ---- removing ----

void HomeBuildingHudMgr::RemoveHud(HomeBuildingHudType type) {
    // Holds the display before its entry is removed, because it is still needed for DestroyHud. If
    // there was none, the view isn't even looked up.
    const Ref<UIItem> item = GetHud(type);
    mHuds.Remove(type);
    if (Ptr<HudView> view = item ? GetHudView() : nullptr) view->DestroyHud(item, /*needCache=*/false);
}

void HomeBuildingHudMgr::Clear(bool shouldClearInputState) {
    // Goes through RemoveHud so that the displays are destroyed in the view as well and not just
    // forgotten.
    for (HomeBuildingHudType type : mHuds.Keys()) RemoveHud(type);
    // With false the displays go but the input manager isn't told.
    if (shouldClearInputState) Systems().Building()->InputMgr().OnHudClear();
}
