/*
 * Sends copies of an icon from one middle to a target and reports their starts and arrivals.
 * OnStart fills a pool, Play stores the order and takes icons from the front of the pool, Send
 * gives each its own tween sequence, and OnArrived counts them against the order. A Play before
 * OnStart leaves its order in mOrder, where OnStart picks it up. Reset leads back to rest, from
 * Play as well as from OnDestroy.
 */
#include "ui/animations/ResourceCollectionEffect.h"

#include <cmath>

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/math/Rotation.h"
#include "engine/ui/Graphic.h"

namespace {

constexpr float swollenScale = 1.5f;
constexpr double swellSeconds = 0.15;  // and as long to vanish

void Fade(const Ref<Node>& item, float alpha) {
    for (const Ref<Graphic>& graphic : item->GetAllBelow<Graphic>(/*inactiveToo=*/true))
        graphic->SetColor(graphic->GetColor().WithAlpha(alpha));
}

// Spread evenly over a ring.
Vector2 RandomPlace(float minRadius, float maxRadius) {
    const float angle = Random::Range(0.0f, 360.0f) * DegreesToRadians;
    // The root makes equal areas equally likely: between 200 and 300 the middle of the squares,
    // 65000, gives a radius of about 255 instead of 250, as the outer half of the ring has more
    // room.
    const float radius = std::sqrt(Random::Range(minRadius * minRadius, maxRadius * maxRadius));
    return {std::sin(angle) * radius, std::cos(angle) * radius};
}

}  // namespace

void ResourceCollectionEffect::OnStart() {
    if (!ResourceItem) return Log::Error("What flies needs an icon");
    for (int32_t i = 0; i < Precount; ++i) {
        mPool.push_back(ResourceItem->Clone(GetNode()));
        mPool.back()->SetActive(false);
    }
    mIsReady = true;
    // Play takes its arguments by value, so they outlive the Reset there that empties mOrder.
    if (mOrder.count > 0) Play(mOrder.count, mOrder.onItemBegin, mOrder.onItemComplete, mOrder.onComplete);
}

void ResourceCollectionEffect::Play(int32_t collectionCount, Callback<> onItemBegin, Callback<int32_t> onItemComplete,
                                    Callback<> onComplete) {
    Reset();
    mOrder = {collectionCount, std::move(onItemBegin), std::move(onItemComplete), std::move(onComplete)};
    if (!mIsReady && collectionCount > 0) return;  // it begins with the component
    const auto available = static_cast<int32_t>(mPool.size());
    if (available < collectionCount) Log::Error("Too few icons are prepared: {0} of {1}", available, collectionCount);
    // OnArrived compares with this count, so it has to be the number of icons really sent;
    // otherwise the last arrival wouldn't be recognised when more are ordered than pooled.
    mOrder.count = std::min(collectionCount, available);
    // The order is taken out of mOrder before the call, so onComplete may itself begin a new Play.
    if (mOrder.count < 1) return std::exchange(mOrder, {}).onComplete();
    for (int32_t i = 0; i < mOrder.count; ++i) Send(i, mPool[i], RandomPlace(MinRadius, MaxRadius));
}

void ResourceCollectionEffect::Send(int32_t index, const Ref<Node>& item, Vector2 splash) {
    item->SetActive(true);
    item->SetAnchoredPosition({});
    item->SetLocalScale(Vector3::One);
    Fade(item, 0);
    Ref<TweenSequence> steps = Tween::Sequence();
    // By default icon 2 starts after 0.1 seconds and arrives 1.5 seconds later: 0.3 splash, 0.3
    // pause, 0.6 flight and twice 0.15 to swell and vanish.
    steps->AppendInterval(index * StartInterval);
    steps->AppendCallback({this, [this] { mOrder.onItemBegin(); }});
    steps->Append(Tween::MoveAnchored(item, splash, SplashDuration)->SetEase(SplashEase));
    steps->Join(Tween::Value<float>(item, 0, 1, SplashDuration, [item](float alpha) {
                    Fade(item, alpha);
                })->SetEase(SplashEase));
    steps->AppendInterval(PauseInterval);
    // The target's place is read now, while the sequence is built. Without a target the icon
    // swells and vanishes where it splashed to.
    if (TargetTransform)
        steps->Append(Tween::Move(item, TargetTransform->Position(), CollectionDuration)->SetEase(CollectionEase));
    steps->Append(Tween::Scale(item, Vector3::One * swollenScale, swellSeconds));
    steps->Append(Tween::Scale(item, {}, swellSeconds));
    steps->EndWith(item)->OnComplete({this, [this, item] { OnArrived(item); }});
    mRunning.push_back(steps);
}

void ResourceCollectionEffect::OnArrived(const Ref<Node>& item) {
    item->SetActive(false);
    // The number and isLast are fixed before the callbacks, since a Play inside onItemComplete
    // sets mArrived back to 0 and replaces mOrder.
    const int32_t arrivedBefore = mArrived;
    ++mArrived;
    const bool isLast = mArrived == mOrder.count;
    const Callback<> onComplete = mOrder.onComplete;  // a listener may begin the next collection
    mOrder.onItemComplete(arrivedBefore);
    if (isLast) onComplete();
}

// Reaches the pooled copies, not ResourceItem, so before OnStart it changes nothing.
void ResourceCollectionEffect::SetItem(const Callback<Ptr<Node>>& show) {
    for (const Ref<Node>& item : mPool) show(item);
}

void ResourceCollectionEffect::Reset() {
    for (const Ref<Tween>& each : std::exchange(mRunning, {})) each->Kill();
    for (const Ref<Node>& item : mPool) item->SetActive(false);
    mOrder = {};
    mArrived = 0;
}

void ResourceCollectionEffect::OnDestroy() { Reset(); }

void ResourceCollectionEffect::ListFields(Fields& f) {
    f("resourceItem", ResourceItem)("targetTransform", TargetTransform)("precount", Precount);
    f("minRadius", MinRadius)("maxRadius", MaxRadius)("startInterval", StartInterval)("splashDuration", SplashDuration);
    f("pauseInterval", PauseInterval)("collectionDuration", CollectionDuration)("splashEase", SplashEase);
    f("collectionEase", CollectionEase);
}
