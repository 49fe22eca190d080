/*
 * Puts two HUDs over points of the campaign's map: a countdown to the end of the strike-backs and
 * a clickable sign. Both are made through the HUD view of the zone's scene, and their Follow
 * methods return null when that view can't be reached.
 */
#include "battle/modes/strikeback/CounterattackHuds.h"

#include "app/specs/SmallSpecs.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/modes/strikeback/RTSStrikeBackContainer.h"
#include "scene/core/SceneContext.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/ViewParts.h"
#include "ui/cells/EffectItems.h"

namespace {

Ptr<HudView> HudsOfZone() {
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    Ptr<UIViewLayer> views = zone ? zone->SceneContext.Layer<UIViewLayer>() : nullptr;
    return views != nullptr ? views->HudView() : nullptr;
}

}  // namespace

void ShowStrikeBacksEnd(CountdownLabel& label, const std::string& textWhenOver) {
    // The text is captured by value because the countdown may end long after this call has
    // returned.
    const Callback<> onOver(&label, [&label, textWhenOver] { label.SetText(textWhenOver); });
    label.Pattern = Lang::GetString("challenge_attack_time");
    label.Write = &TimeSpec::SecondsToTimeString;
    // With no time left the countdown isn't started, and the final text appears at once.
    const int32_t left = StrikeBacks()->ActivityTimeLeft();
    if (left > 0)
        label.For(left, onOver);
    else
        onOver();
}

Ref<UIItem> CounterattackNodeLevelHud::Follow(Ptr<Node> point) {
    Ptr<HudView> huds = HudsOfZone();
    const Ref<CounterattackNodeLevelHud> hud = huds ? huds->CreateHud<CounterattackNodeLevelHud>(point) : nullptr;
    // Launch writes to mTimeLeft, which OnBind fills, so it has to wait until the HUD exists.
    if (hud) hud->Launch();
    return hud;
}

void CounterattackNodeLevelHud::OnBind(Binder& node) { node("bg/lblJointLevelTime", mTimeLeft); }

void CounterattackNodeLevelHud::Launch() { ShowStrikeBacksEnd(*mTimeLeft, Lang::GetString(Lang::EventEnded)); }

Ref<UIItem> CounterattackStateHud::Follow(Ptr<Node> point, const Callback<>& onClick) {
    constexpr float below = -5;
    Ptr<HudView> huds = HudsOfZone();
    const Ref<CounterattackStateHud> hud =
        huds ? huds->CreateHud<CounterattackStateHud>(point, {0, 0, below}) : nullptr;
    if (hud) hud->mOnClick = onClick;
    return hud;
}

void CounterattackStateHud::OnBind(Binder& node) {
    // The click reads mOnClick when it happens, so Follow can set it after the binding.
    node("Root", [this] { mOnClick(); })("Root/zhuanguang", mGlow);
}

void CounterattackStateHud::OnInitializeComponent() { AddSubitemToNode<E_HudBuildingBubble_guangquan>(mGlow); }
