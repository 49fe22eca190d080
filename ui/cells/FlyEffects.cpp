/*
 * Animates gains: copies of template nodes that carry an icon along a path or a number upwards,
 * and a small view for gained power or experience. Copy makes the flying nodes and records them in
 * mFlying, so that they can be hidden or stopped while their tweens run. A flight that ends by
 * itself destroys its node, and its entry stays behind as an empty reference until the next Copy.
 * Icons and numbers share this list, so code that wants one kind must tell them apart.
 */
#include "ui/cells/FlyEffects.h"

#include "app/audio/UIPlayAudio.h"
#include "engine/anim/Tween.h"
#include "ui/cells/EffectItems.h"
#include "ui/style/StyledText.h"

namespace {

struct Flight {
    EnumWorldResourceType type;
    const char* icon;
    const char* sound;  // on arrival
};
// Sounds call wood paint, stone metal, iron battery and food plastic.
constexpr Flight flightsByType[] = {
    {EnumWorldResourceType::Wood, "WoodIcon", "paint_deposit"},
    {EnumWorldResourceType::Stone, "StoneIcon", "metal_deposit"},
    {EnumWorldResourceType::Iron, "IronIcon", "battery_deposit"},
    {EnumWorldResourceType::Food, "FoodIcon", "plastic_deposit"},
    {EnumWorldResourceType::Gold, "GoldIcon", nullptr},  // none flies so far
    {EnumWorldResourceType::ArmyCrystal, "SprayIcon", "spray_deposit"},
};
// An icon grows and shrinks for 0.2 seconds each, so it ends 0.4 seconds after its path does.
constexpr double halfPulseSeconds = 0.2, riseSeconds = 3;
constexpr float sideOffset = 0.2f, riseFrom = -0.2f, riseTo = 0.2f, numberHeight = 0.4f;

}  // namespace

// ---- resources ----

Ref<Node> FlyResourceEffect::Copy(const char* part, Vector3 point) {
    Ref<Node> item = Root()->Find(part)->Clone(Root());
    item->SetActive(true);
    item->SetPosition(point);
    // Dropped here, as flights don't remove their own entry; otherwise the list would grow as long
    // as the bar lives.
    std::erase_if(mFlying, [](const Ref<Node>& ended) { return !ended; });
    mFlying.push_back(item);
    return item;
}

void FlyResourceEffect::PlayFlyEffect(EnumWorldResourceType resourceType, const std::vector<Vector3>& pathPoints,
                                      double seconds, Callback<> call) {
    const Flight* flight = std::ranges::find(flightsByType, resourceType, &Flight::type);
    // Leaves before anything is copied, so an empty path, too, means that the callback doesn't
    // run.
    if (flight == std::end(flightsByType) || pathPoints.empty()) return;
    Ref<Node> icon = Copy(flight->icon, pathPoints[0]);
    // Read before the pulse, so that its second half returns to the template's own size whatever
    // that is.
    const Vector3 scale = icon->LocalScale();
    Ref<TweenSequence> steps = Tween::Sequence();
    steps->Append(Tween::Path(icon, pathPoints, seconds)->SetEase(Ease::Linear));
    steps->Append(Tween::Scale(icon, scale * 2, halfPulseSeconds));
    steps->Append(Tween::Scale(icon, scale, halfPulseSeconds));
    steps->EndWith(icon)->OnComplete([icon, call, sound = flight->sound] {
        // An icon hidden by HideFlights still gets here: it makes no sound, but the callback runs,
        // so what the caller does on arrival isn't lost.
        if (sound && icon->IsActive()) UIPlayAudio::sDoPlayAudio()(sound);
        ::Destroy(icon);
        call();
    });
}

// Only numbers have a StyledText, so icons stay visible. A number rises by 0.4 in all, which is
// numberHeight: one from the same point is near enough to be hidden for practically its whole way.
void FlyResourceEffect::HideNumbersAt(Vector3 point) {
    for (const Ref<Node>& earlier : mFlying)
        if (earlier && earlier->Get<StyledText>() && Distance(earlier->Position(), point) < numberHeight)
            earlier->SetActive(false);
}

void FlyResourceEffect::PlayOutputNumberUp(Vector3 point, int64_t number, int64_t extraNumber) {
    const Vector3 start = point + Vector3{sideOffset, riseFrom, 0};
    // Must come before Copy, or the new number would find itself in the list at distance 0 and be
    // hidden.
    HideNumbersAt(start);  // it would overlap them
    Ref<Node> item = Copy("OutputText", start);
    // Tested against 1 rather than 0, so a negative extra is treated like none.
    const std::string extra = extraNumber < 1 ? "" : "\n +" + std::to_string(extraNumber);
    item->Get<StyledText>()->SetText(std::to_string(number) + extra);
    // Axis 1 is the height; the sideways offset stays. From a point at height 1 the number goes
    // from 0.8 to 1.2.
    Tween::MoveAxis(item, 1, point.y + riseTo, riseSeconds)->OnComplete([item] { ::Destroy(item); });
}

void FlyResourceEffect::StopFlyEffect() {
    for (const Ref<Node>& item : std::exchange(mFlying, {})) ::Destroy(item);
}

void FlyResourceEffect::HideFlights() {
    for (const Ref<Node>& item : mFlying)
        if (item) item->SetActive(false);
}

void FlyResourceEffect::OnDestroy() {
    UIItem::OnDestroy();
    StopFlyEffect();
}

// ---- power and experience ----

void FlyCBuildView::OnBind(Binder& node) {
    node("Trail", mTrail);
    node("Power", mPower);
    node("Power/PowerValue", mPowerText);
    node("Exp", mExp);
    node("Exp/ExpValue", mExpText);
}

void FlyCBuildView::OnInitializeComponent() {
    AddSubitemToNode<E_zhandoulitisheng_fly>(mTrail);
    mTrail->SetActive(false);
}

// Like ShowExp, it switches both parts, so one view can show either gain after the other.
void FlyCBuildView::ShowPower(int64_t power) {
    mTrail->SetActive(true);
    mPower->SetActive(true);
    mExp->SetActive(false);
    mPowerText->SetText("+" + std::to_string(power));
}

void FlyCBuildView::ShowExp(int64_t exp) {
    mTrail->SetActive(true);
    mPower->SetActive(false);
    mExp->SetActive(true);
    mExpText->SetText("+" + std::to_string(exp));
}
