#include "ui/toasts/ToastPlaces.h"

#include <algorithm>
#include <ranges>

#include "activities/framework/views/FragmentActivityViewBase.h"
#include "app/platform/PlatformHelper.h"
#include "foundation/basic/Agent.h"
#include "scene/core/SceneSystem.h"
#include "towerdefence/game/guide/GuideManager.h"
#include "towerdefence/windows/UIManager.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/core/UIManager.h"
#include "ui/main/MainScreenFit.h"
#include "ui/style/TabletScale.h"

namespace {

// Distances from the upper edge.
constexpr float onPage = 0, onTitle = 2;
constexpr float aboveTitle = 1;      // the news line fits between the screen's edge and a page's title
constexpr float belowNews = 30;      // there
constexpr float belowButtons = 91;   // of a page's bar, while there is news
constexpr float belowBar = 104;      // of a scene
constexpr float aboveRoad = 79;      // of the towers, where monsters walk just below their bar
constexpr float aboveBar = 1;        // there on a tablet, where the road comes nearer to it
constexpr float overBuilding = 148;  // where the queues are, which go while a building shows its buttons

constexpr float newsHeight = 28;
constexpr float aboveChat = 177;  // of the news line, from the lower edge: below the chapter and the place on the map

constexpr float betweenButtons = 448;  // the width that a page's bar leaves free
constexpr float overStages = 400;      // that of the towers' stages, with a button at each side

bool HasTitle() {
    const Ptr<UIActionBarBaseView> page = UIManager::GetTopActionBarView();
    return page && page->ActionProvider->GetLook().ActionBarStyle == EActionBarStyle::TITLE_BAR;
}

// Where a bar only has buttons, the page has names of its own beside them. A tablet shows them smaller.
float BelowButtons() {
    const Ptr<UIActionBarBaseView> page = UIManager::GetTopActionBarView();
    const bool hasNames = page && page->ActionProvider->GetLook().ActionBarStyle == EActionBarStyle::NORMAL;
    return hasNames ? belowButtons * page->Root()->LocalScale().y : belowButtons;
}

bool ShowsBarClearly() {  // below an alert it is dim
    const Ptr<UIActionBarBaseView> page = UIManager::GetTopActionBarView();
    return page && page->ActionProvider->GetLook().ActionBarStyle != EActionBarStyle::UNABlE &&
           UIManager::AlertViewManager().IsEmpty();
}

SceneType SceneNow() {
    const Ptr<SceneSystem> scenes = HasSystems() ? Systems().Scene() : nullptr;
    return scenes ? scenes->SceneContext().CurrentSceneType() : SceneType::None;
}

// The towers' own windows aren't on the main game's stacks. One that only shows something as he plays, such as the
// picture of a victory, covers nothing.
const TD::UIAbstract* FrontTowersWindow() {
    using enum TD::WindowLayer;
    for (const TD::WindowLayer layer : {Hold, TDLayer2})
        for (const Ref<TD::UIAbstract>& window : std::views::reverse(TD::UIManager::GetWindowsByLayer(layer)))
            if (window->TakesTouches()) return window.Raw();
    return nullptr;
}

bool IsGuideTalking() { return TD::GuideManager::GetInstance().IsTalking(); }

bool IsOverLand() {
    const SceneType scene = SceneNow();
    return !UIManager::IsShowingPopupView() && (scene == SceneType::Home || scene == SceneType::BigMap);
}

// A notice may cover a title, but neither the tabs below nor the news.
ToastPlaces PlacesOnTitle(bool isAnnouncing) {
    return {.HasNewsLine = isAnnouncing,
            .Top = isAnnouncing ? belowNews : onTitle,
            .Width = betweenButtons,
            .NewsTop = aboveTitle};
}

ToastPlaces PlacesOnPage(bool isAnnouncing) {
    if (HasTitle()) {
        ToastPlaces places = PlacesOnTitle(isAnnouncing);
        places.HideTitle = true;
        return places;
    }
    if (isAnnouncing && ShowsBarClearly()) return {.Top = BelowButtons()};
    return {.HasNewsLine = isAnnouncing, .Top = onPage, .Width = betweenButtons};
}

// Of the strip with the towers' stages, which stands at the same share of each screen's height.
float TopOfStages() { return 0.653f * Agent::windows()->Size().y - 36; }

float LowPartScale() { return PlatformHelper::IsTablet() ? TabletScale : 1; }

float TopAboveChat() { return Agent::windows()->Size().y - aboveChat * LowPartScale() - newsHeight; }

ToastPlaces PlacesOnScene(bool isAnnouncing) {
    // Notices may cover neither the towers nor their road.
    if (SceneNow() == SceneType::TDBattle)
        return {.HasNewsLine = isAnnouncing,
                .Top = TopOfStages(),
                .Width = overStages,
                .NewsTop = PlatformHelper::IsTablet() ? aboveBar : aboveRoad};
    const bool isOverLand = IsOverLand(), isOverBuilding = isOverLand && MainScreenFit::ShowsBuildingMenu();
    return {.IsLow = isOverLand && !isOverBuilding,
            .HasNewsLine = isAnnouncing,
            .Top = isOverBuilding ? overBuilding : belowBar,
            .NewsTop = isOverLand && !isOverBuilding ? TopAboveChat() : 0};
}

}  // namespace

float ToastPlaces::AboveReport() { return 388 * LowPartScale(); }

ToastPlaces ToastPlaces::Now(bool isAnnouncing) {
    if (UIManager::IsShowingPopupView()) return PlacesOnPage(isAnnouncing);
    return FrontTowersWindow() || IsGuideTalking() ? PlacesOnTitle(isAnnouncing) : PlacesOnScene(isAnnouncing);
}

SeenPlace SeenPlace::Now() {
    const Ptr<UIActionBarBaseView> page = UIManager::GetTopActionBarView();
    const Ptr<FragmentActivityViewBase> events = Cast<FragmentActivityViewBase>(page);
    const Ptr<UIView> alert = UIManager::AlertViewManager().VisibleTop();
    return {SceneNow(),
            page ? page->Sequence() : 0,
            events ? events->SubView().Raw() : nullptr,
            alert ? alert->Sequence() : 0,
            FrontTowersWindow(),
            IsGuideTalking(),
            IsOverLand() && !MainScreenFit::ShowsBuildingMenu()};
}
