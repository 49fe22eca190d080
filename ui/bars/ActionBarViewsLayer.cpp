/*
 * Lays out the action bar, the views and the strips along the screen's cut-out edges. OnBind finds
 * the nodes, OnInitializeComponent sets their drawing order and a first state, and ShowLook then
 * applies what a view's provider asks for. The strips depend on the wish in mShowSafeBound and on
 * the insets the device reports, so a change of either leads to ShowSafeBars, which also starts or
 * ends the readings of clock and battery.
 */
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
constexpr float screenWidth = 640;  // in the UI's units
// The strips lie one above the bar, so the bar can't cover them.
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
    // One node gives both the image and the part that takes the height; the lower strip is bound
    // the same way.
    node("UpSafeBound", mUpperSafeBar.image)("UpSafeBound", mUpperSafeBar.height);
    node("UpSafeBound/TopSafeBarLeftRoot/TxtCurrentTime", mTime);
    node("UpSafeBound/TopSafeBarRightRoot/SliderBattery", mBattery);
    node("UpSafeBound/TopSafeBarRightRoot/SliderBattery/ImgBatteryCharging", mCharging);
    node("UI", mUi);
    node("UI/ActionBar", mActionBar);
    node("UI/Views", mViews);
    node("UI/Views/BlockScene", mBlockScene);
    node("DownSafeBound", mLowerSafeBar.image)("DownSafeBound", mLowerSafeBar.height);
}

// The delayed call is tied to Disposables, so it doesn't outlive the layer.
void ActionBarViewsLayer::OnInitializeComponent() {
    // In the next frame, when the phone knows its new insets.
    DisplayModeHelper::OnModeChanged() = {
        this, [this] { Timer::NextFrame({this, &ActionBarViewsLayer::ShowSafeBars}).AddTo(Disposables()); }};
    Root()->GetOrAdd<Canvas>()->SetSortNumber(viewsOrder);
    mViews->GetOrAdd<Canvas>()->SetSortNumber(viewsOrder);
    mActionBar->GetOrAdd<Canvas>()->SetSortNumber(barOrder);
    for (const SafeBar* bar : {&mUpperSafeBar, &mLowerSafeBar})
        bar->image->GetNode()->GetOrAdd<Canvas>()->SetSortNumber(safeBarOrder);
    SetNeedBlockScene(false);
    ShowSafeBars();
    SeparateBar(false);
}

void ActionBarViewsLayer::ShowLook(const UIActionProvider::Look& look) {
    ShowPicture(mUpperSafeBar, look.UpSafeBoundStyle);
    ShowPicture(mLowerSafeBar, look.BelowSafeBoundStyle);
    // Has to be set before ShowSafeBars, as HeightOf reads it.
    mShowSafeBound = look.ShowSafeBound;
    ShowSafeBars();
    SeparateBar(look.IsMutex);
    SetNeedBlockScene(look.NeedBlockScene);
}

// ---- the cut-out parts of the screen ----

void ActionBarViewsLayer::ShowPicture(SafeBar& bar, EnumSafeBoundStyle style) {
    // Stores the new style and compares the old one with it, so an unchanged style doesn't fetch
    // its sprite again.
    if (std::exchange(bar.style, style) == style) return;
    const char* name = SafeBarSprite(style);
    Ref<Sprite> sprite = name ? SpriteCollectionManager::GetSprite(name) : nullptr;
    bar.image->SetSprite(sprite);
    // Turns off the picture alone; whether the strip takes room is decided in ShowHeight.
    bar.image->SetEnabled(sprite != nullptr);
}

// 0 where the screen has no such part, or the view doesn't want its bar.
float ActionBarViewsLayer::HeightOf(EShowSafeBound bar) const {
    const bool isWanted = mShowSafeBound == bar || mShowSafeBound == EShowSafeBound::enDoubleSafeBound;
    const float inset = bar == EShowSafeBound::enUpSafeBound ? DisplayModeHelper::GetSafeInsetTopHeightRatio()
                                                             : DisplayModeHelper::GetSafeInsetBottomHeightRatio();
    // The ratio is applied to the width: 0.05 * 640 = 32 units. NaN fails inset > 0 and infinity
    // fails isfinite, so both give 0 and hide the strip.
    return isWanted && inset > 0 && std::isfinite(inset) ? inset * screenWidth : 0;
}

void ActionBarViewsLayer::ShowHeight(SafeBar& bar, float height) {
    bar.image->SetActive(height > 0);
    if (height > 0) bar.height->SetPreferredSize(1, height);
}

void ActionBarViewsLayer::ShowSafeBars() {
    const float upperHeight = HeightOf(EShowSafeBound::enUpSafeBound);
    ShowHeight(mLowerSafeBar, HeightOf(EShowSafeBound::enDownSafeBound));
    ShowHeight(mUpperSafeBar, upperHeight);
    // The old timer goes first, so repeated calls leave one running at most, and none without the
    // upper strip, which holds the clock and the battery.
    mStatusTimer.Dispose();
    if (upperHeight == 0) return;
    ShowStatus();
    mStatusTimer = Timer::Every(1, {this, &ActionBarViewsLayer::ShowStatus});
}

void ActionBarViewsLayer::ShowStatus() {
    mBattery->SetValue(Device::BatteryLevel());
    mCharging->SetEnabled(Device::IsBatteryCharging());
    mTime->SetText(TimeHelper::GetGameSampleTimeHMString(
        TimeHelper::Timestamp2LocalDateTime(TimeHelper::GetWorldTimestampInSec())));
}

// ---- the bar above the views, or over them ----

void ActionBarViewsLayer::SeparateBar(bool separate) {
    // Enabled, mUi is left to place the bar and the views. Once it is off, the lines below set
    // both by hand: the views fill their parent and the bar lies over them.
    mUi->SetEnabled(separate);
    if (separate) return;
    mViews->FillParent();
    mActionBar->SetAnchors({0, 1}, {1, 1});
    // With the pivot at its top middle and both anchors on the parent's upper edge, the bar hangs
    // down from there; a size delta of 0 across makes it as wide as the parent.
    mActionBar->SetPivot({0.5f, 1});
    mActionBar->SetAnchoredPosition({});
    mActionBar->SetSizeDelta({0, barHeight});
}
