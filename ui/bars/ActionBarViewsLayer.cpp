#include "ui/bars/ActionBarViewsLayer.h"

#include <cmath>

#include "app/platform/DisplayModeHelper.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/device/Device.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "foundation/utils/time/TimeHelper.h"
#include "ui/core/UIView.h"
#include "ui/style/StyledText.h"

namespace {

constexpr float barHeight = 100;
// The UI's width.
constexpr float insetUnits = 640;
constexpr int viewsOrder = static_cast<int>(ViewLayer::ActionBarView), barOrder = 2000, safeBarOrder = 2001;

const char* SafeBarSprite(EnumSafeBoundStyle style) {
    switch (style) {
        case EnumSafeBoundStyle::None: return nullptr;
        case EnumSafeBoundStyle::NormalActionbarViewTopSafeBar: return "popup_safearea_top";
        case EnumSafeBoundStyle::NormalActionbarViewBottomSafeBar: return "popup_safearea_bottom";
        case EnumSafeBoundStyle::CamouflageTopSafeBar: return "bg_top_new";
        case EnumSafeBoundStyle::CamouflageBottomSafeBar: return "bg_bottom";
    }
    return nullptr;
}

}  // namespace

void ActionBarViewsLayer::OnBind(Binder& node) {
    node("UpSafeBound", up.image)("UpSafeBound", up.height);
    node("UpSafeBound/TopSafeBarLeftRoot/TxtCurrentTime", time);
    node("UpSafeBound/TopSafeBarRightRoot/SliderBattery", battery);
    node("UpSafeBound/TopSafeBarRightRoot/SliderBattery/ImgBatteryCharging", charging);
    node("UI", ui);
    node("UI/ActionBar", actionBar);
    node("UI/Views", views);
    node("UI/Views/BlockScene", blockScene);
    node("DownSafeBound", down.image)("DownSafeBound", down.height);
}

void ActionBarViewsLayer::OnInitializeComponent() {
    // In the next frame, when the phone knows its new insets.
    DisplayModeHelper::OnModeChanged() = {
        this, [this] { Timer::NextFrame({this, &ActionBarViewsLayer::RefreshSafeBound}).AddTo(Disposables()); }};
    Root()->GetOrAdd<Canvas>()->SetSortNumber(viewsOrder);
    views->GetOrAdd<Canvas>()->SetSortNumber(viewsOrder);
    actionBar->GetOrAdd<Canvas>()->SetSortNumber(barOrder);
    for (const SafeBar* bar : {&up, &down}) bar->image->GetNode()->GetOrAdd<Canvas>()->SetSortNumber(safeBarOrder);
    SetNeedBlockScene(false);
    RefreshSafeBound();
    SetMutex(false);
}

void ActionBarViewsLayer::ShowLook(const UIActionProvider::Look& look) {
    SetSafeBoundStyle(up, look.UpSafeBoundStyle);
    SetSafeBoundStyle(down, look.BelowSafeBoundStyle);
    showSafeBound = look.ShowSafeBound;
    RefreshSafeBound();
    SetMutex(look.IsMutex);
    SetNeedBlockScene(look.NeedBlockScene);
}

// ---- the cut-out parts of the screen ----

void ActionBarViewsLayer::SetSafeBoundStyle(SafeBar& bar, EnumSafeBoundStyle style) {
    if (std::exchange(bar.style, style) == style) return;
    const char* name = SafeBarSprite(style);
    Ref<Sprite> sprite = name ? SpriteCollectionManager::GetSprite(name) : nullptr;
    bar.image->SetSprite(sprite);
    bar.image->SetEnabled(sprite != nullptr);
}

void ActionBarViewsLayer::RefreshSafeBound() {
    auto show = [&](SafeBar& bar, EShowSafeBound one, float inset) {
        bool isShown = inset > 0 && std::isfinite(inset) &&
                       (showSafeBound == one || showSafeBound == EShowSafeBound::enDoubleSafeBound);
        bar.image->SetActive(isShown);
        if (isShown) bar.height->SetPreferredSize(1, inset * insetUnits);
        return isShown;
    };
    show(down, EShowSafeBound::enDownSafeBound, DisplayModeHelper::GetSafeInsetBottomHeightRatio());
    status.Dispose();
    if (!show(up, EShowSafeBound::enUpSafeBound, DisplayModeHelper::GetSafeInsetTopHeightRatio())) return;
    ShowStatus();
    status = Timer::Every(1, {this, &ActionBarViewsLayer::ShowStatus});
}

void ActionBarViewsLayer::ShowStatus() {
    battery->SetValue(Device::BatteryLevel());
    charging->SetEnabled(Device::IsBatteryCharging());
    time->SetText(TimeHelper::GetGameSampleTimeHMString(
        TimeHelper::Timestamp2LocalDateTime(TimeHelper::GetWorldTimestampInSec())));
}

// ---- the bar above the views, or over them ----

void ActionBarViewsLayer::SetMutex(bool mutex) {
    ui->SetEnabled(mutex);
    if (mutex) return;
    views->FillParent();
    actionBar->SetAnchors({0, 1}, {1, 1});
    actionBar->SetPivot({0.5f, 1});
    actionBar->SetAnchoredPosition({});
    actionBar->SetSizeDelta({0, barHeight});
}
