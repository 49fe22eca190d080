/*
 * Shows short texts on the Tips layer or below a caller's node and takes them away again by tween.
 * A passing tip is taken from a pool, played through a sequence and handed back by RecycleAfter.
 * The unique tip stays out of the pool once it is taken and flies again with each new text. Pool,
 * container and unique tip live together in one Tips, which EnsureTips makes on first need and
 * ReleaseTipsPool drops.
 */
#include "ui/windows/UITips.h"

#include "engine/anim/Tween.h"
#include "engine/core/Slot.h"
#include "engine/time/Timer.h"
#include "engine/ui/text/Text.h"
#include "foundation/basic/pools/ObjectPool.h"
#include "ui/core/UIManager.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/effects/ImageExtension.h"

namespace {

// Limits the idle tips that are kept, not those on the screen: of twelve shown at once, ten stay
// for later.
constexpr int32_t poolCapacity = 10;
constexpr float fadeDuration = 0.68f, uniqueFadeDuration = 0.5f;
constexpr float uniqueShare = 0.62f;  // the unique tip flies in during this share of the caller's duration
constexpr Vector2 flyInFrom{600, 60}, flyInTo{300, 60};
// The three steps of a HUD tip, 1.8 seconds together.
constexpr float growDuration = 0.3f, stillDuration = 0.5f, sinkDuration = 1;

Ptr<Node> TipsLayer() { return UIManager::GetRectTransformOfLayer(ViewLayer::Tips); }

// The pool's last callback holds this, so a Tips must stay where it was made; the slot therefore
// keeps a pointer to it.
struct Tips {
    Ref<Node> container = Node::CreateRect("TipsContainer", TipsLayer());  // idle tips are kept below it
    ObjectManagement::ObjectPool<UITips> pool{poolCapacity,
                                              Function<Ref<UITips>>([] { return UIItem::Create<UITips>(); }),
                                              Callback<Ref<UITips>>([](const Ref<UITips>& tip) { tip->Destroy(); }),
                                              Callback<Ref<UITips>>([](const Ref<UITips>& tip) { tip->Show(); }),
                                              Callback<Ref<UITips>>([this](const Ref<UITips>& tip) {
                                                  tip->Hide();
                                                  tip->SetParent(container);
                                              })};
    Ref<UITips> unique;
};
// Empty until the first tip and again after ReleaseTipsPool.
Slot<std::unique_ptr<Tips>> tips;

// Of a tip that moves first and then fades; all in seconds.
float AlphaAt(float time, float moveDuration, float fadeoutDuration) {
    // With a move of 1 and a fade of 0.5, the time 1.25 gives 0.5. If both are zero the tip is
    // invisible at once, and no division by zero happens.
    if (time <= moveDuration && moveDuration > 0) return 1;
    return fadeoutDuration > 0 ? 1 - (time - moveDuration) / fadeoutDuration : 0;
}

Tips& EnsureTips() {
    // The container can be destroyed along with its layer; then pool and unique tip are made anew
    // too.
    if (!*tips || !(*tips)->container) *tips = std::make_unique<Tips>();
    return **tips;
}

}  // namespace

void UITips::OnBind(Binder& node) {
    node("Image", mBackground);
    node("Text", mText);
}

// ---- looks ----

void UITips::SetText(const std::string& text) {
    mText->SetText(text);
    PreferredSize();
}

void UITips::SetText(const std::string& text, int fontSize) {
    // The size comes first because SetText measures the label.
    mText->SetFontSize(fontSize);
    SetText(text);
}

void UITips::PreferredSize() {
    Ptr<Node> label = mText->GetNode();
    // The height is asked for after the width is set, so that it is measured at the new width.
    label->SetWidth(mText->PreferredWidth());
    label->SetHeight(mText->PreferredHeight());
    // A label of 80 by 30 gets a background of 180 by 48. A hidden background keeps its old size
    // until this runs again while it is shown.
    if (mBackground->GetNode()->IsActive()) mBackground->GetNode()->SetSize(label->Size() + TIP_BG_PADDING_SIZE);
}

void UITips::SetBGActive(bool active) { mBackground->SetActive(active); }
void UITips::SetFont(Ptr<Font> font) { mText->SetFont(font); }
void UITips::SetTextColor(const Color& color) { mText->SetColor(color); }
void UITips::SetBGColor(const Color& color) { mBackground->SetColor(color); }

void UITips::SetAlpha(float alpha) {
    if (mBackground->GetNode()->IsActive()) ImageExtension::SetAlpha(mBackground, alpha);
    mText->SetDrawnAlpha(alpha);
}

// ---- the pool ----

Ref<UITips> UITips::GetTip() {
    Ref<UITips> tip = EnsureTips().pool.Get();
    // A pooled tip can come from a HUD, without background and in another colour, so these are put
    // back. The background must be active before a text is set, or it wouldn't be sized to it.
    tip->SetBGActive(true);
    tip->SetParent(TipsLayer());
    tip->Root()->SetLocalScale(Vector3::One);
    tip->SetTextColor({1, 1, 1, 1});
    return tip;
}

Ref<UITips> UITips::GetTip(const std::string& text, int fontSize) {
    Ref<UITips> tip = GetTip();
    tip->SetText(text, fontSize);
    return tip;
}

void UITips::RecycleTip(const Ref<UITips>& tip) {
    // A tip whose node was destroyed with its parent is dropped here and not pooled.
    if (tip && tip->Root()) EnsureTips().pool.Recycle(tip);
}

void UITips::ReleaseTipsPool() {
    if (!*tips) return;
    // Moved out first, so the slot is already empty. A tip still on the screen later returns to a
    // new pool.
    std::unique_ptr<Tips> released = std::move(*tips);
    // It isn't in the pool, so Clear wouldn't reach it; it goes even in the middle of its flight.
    if (released->unique) released->unique->Destroy();
    released->pool.Clear();
    ::Destroy(released->container);
}

// ---- tips that come and go ----

// Puts the tip back into the pool once it has played these steps.
void UITips::RecycleAfter(Ptr<Tween> steps) {
    // The steps end with the node, and the Ref keeps the tip until they are done.
    steps->EndWith(Root())->OnComplete([tip = Ref<UITips>(this)] {
        // ShowTip sets no alpha itself and relies on getting an opaque tip from the pool.
        tip->SetAlpha(1);
        RecycleTip(tip);
    });
}

void UITips::PopupTip(const std::string& text, int fontSize, float duration) {
    PopupTip(text, fontSize, TIPS_POPUP_POSITION, TIPS_POPUP_POSITION + TIPS_POPUP_POSITION_INCR, duration);
}

void UITips::PopupTip(const std::string& text, int fontSize, Vector2 from, Vector2 to, float duration, float delay) {
    Ref<UITips> tip = GetTip(text, fontSize);
    // During a delay the tip already stands here, fully visible. Delay, move and fade add up: with
    // a duration of 1 and no delay it leaves after 1.68 seconds.
    tip->SetPosition(from);
    tip->SetAlpha(1);
    Ref<TweenSequence> steps = Tween::Sequence();
    steps->Append(Tween::MoveAnchored(tip->Root(), to, duration)->SetEase(Ease::OutQuart));
    steps->Append(Tween::Value<float>(tip->Root(), 1, 0, fadeDuration, {tip, &UITips::SetAlpha}));
    tip->RecycleAfter(steps->SetDelay(delay));
}

void UITips::ShowTip(const std::string& text, int fontSize, float duration) {
    Ref<UITips> tip = GetTip(text, fontSize);
    tip->SetPosition(TIPS_POPUP_POSITION);
    // No fade: it vanishes when the time is over.
    tip->RecycleAfter(Tween::Sequence()->AppendInterval(duration));
}

void UITips::PopupTipForHUD(Ptr<Node> parent, const std::string& text, int fontSize, const Color& color,
                            Vector2 positionFrom, Vector2 positionTo) {
    // Not through GetTip, which would show the background and put the tip on the Tips layer.
    Ref<UITips> tip = EnsureTips().pool.Get();
    tip->SetBGActive(false);
    tip->SetParent(parent);
    tip->SetTextColor(color);
    tip->SetText(text, fontSize);
    Callback<float> grow(tip, [=, tip = tip.Raw()](float share) {
        tip->SetPosition(Lerp(positionFrom, positionTo, share));
        tip->Root()->SetLocalScale(Vector3::One * share);
    });
    // Runs from 1 to 0, so the tip goes back towards positionFrom while it fades. From {0, 0} to
    // {0, 60}, a share of 0.25 means {0, 15} and an alpha of 0.25.
    Callback<float> sink(tip, [=, tip = tip.Raw()](float share) {
        tip->SetPosition(Lerp(positionFrom, positionTo, share));
        tip->SetAlpha(share);
    });
    // Applied at once, or the tip would stand at its last place and scale until the first step.
    grow(0);
    Ref<TweenSequence> steps = Tween::Sequence();
    steps->Append(Tween::Value<float>(tip->Root(), 0, 1, growDuration, grow)->SetEase(Ease::OutQuart));
    steps->AppendInterval(stillDuration);
    steps->Append(Tween::Value<float>(tip->Root(), 1, 0, sinkDuration, sink));
    tip->RecycleAfter(steps);
}

// ---- the unique tip ----

Ref<Tween> UITips::Popup(const std::string& text, int fontSize, Vector2 from, Vector2 to, float duration,
                         float fadeoutDuration) {
    // Killed before anything is set: vanish, its OnKill handler, makes the tip invisible and
    // clears mFlight, which would undo the new flight.
    if (mFlight) mFlight->Kill();
    SetPosition(from);
    SetAlpha(1);
    SetText(text, fontSize);
    const auto show = [=, this](float time) {
        // Without a duration this goes straight to the end and never divides by it.
        SetPosition(time < duration ? Lerp(from, to, time / duration) : to);
        SetAlpha(AlphaAt(time, duration, fadeoutDuration));
    };
    const auto vanish = [this] {
        SetAlpha(0);
        mFlight = nullptr;
    };
    // The value runs from 0 to total in total seconds, so show receives it as a time.
    const float total = duration + fadeoutDuration;
    mFlight = Tween::Value<float>(Root(), 0, total, total, {this, show});
    mFlight->OnKill({this, vanish});
    return mFlight;
}

void UITips::PopupTipWithUnique(const std::string& text, int fontSize, Vector2 from, Vector2 to, float duration) {
    Ref<UITips>& unique = EnsureTips().unique;
    // Made again if its node was destroyed. It is never recycled; between flights it stays on the
    // layer with an alpha of 0.
    if (!unique || !unique->Root()) unique = GetTip();
    unique->Popup(text, fontSize, from, to, duration, uniqueFadeDuration);
}

void UITips::PopupTipWithUnique(const std::string& text, int fontSize, float duration) {
    // A duration of 1 gives 0.62 seconds of flight, then the fade of 0.5, so 1.12 in all.
    FlyInScreenWithUnique(text, fontSize, duration * uniqueShare);
}

void UITips::FlyInScreenWithUnique(const std::string& text, int fontSize, float duration) {
    PopupTipWithUnique(text, fontSize, flyInFrom, flyInTo, duration);
}
