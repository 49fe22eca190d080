#include "ui/animations/ResourceCollectionEffect.h"

#include <cmath>

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/math/Rotation.h"
#include "engine/ui/Graphic.h"

namespace {

void Fade(const Ref<Node>& item, float alpha) {
    for (const Ref<Graphic>& graphic : item->GetAllBelow<Graphic>(/*inactiveToo=*/true)) {
        Color color = graphic->GetColor();
        color.a = alpha;
        graphic->SetColor(color);
    }
}

// Spread evenly over a ring.
Vector2 RandomPlace(float minRadius, float maxRadius) {
    const float angle = Random::Range(0.0f, 360.0f) * DegreesToRadians;
    const float radius = std::sqrt(Random::Range(minRadius * minRadius, maxRadius * maxRadius));
    return {std::sin(angle) * radius, std::cos(angle) * radius};
}

}  // namespace

void ResourceCollectionEffect::OnStart() {
    if (!ResourceItem) return Log::Error("What flies needs an icon");
    for (int32_t i = 0; i < Precount; ++i) {
        pool.push_back(ResourceItem->Clone(GetNode()));
        pool.back()->SetActive(false);
    }
    isReady = true;
    if (order.count > 0) Play(order.count, order.onItemBegin, order.onItemComplete, order.onComplete);
}

void ResourceCollectionEffect::Play(int32_t collectionCount, Callback<> onItemBegin, Callback<int32_t> onItemComplete,
                                    Callback<> onComplete) {
    Reset();
    order = {collectionCount, std::move(onItemBegin), std::move(onItemComplete), std::move(onComplete)};
    if (!isReady && collectionCount > 0) return;  // it begins with the component
    const auto available = static_cast<int32_t>(pool.size());
    if (available < collectionCount) Log::Error("Too few icons are prepared: {0} of {1}", available, collectionCount);
    order.count = std::min(collectionCount, available);
    if (order.count < 1) return std::exchange(order, {}).onComplete();
    for (int32_t i = 0; i < order.count; ++i) Send(i, pool[i], RandomPlace(MinRadius, MaxRadius));
}

void ResourceCollectionEffect::Send(int32_t index, const Ref<Node>& item, Vector2 splash) {
    item->SetActive(true);
    item->SetAnchoredPosition({});
    item->SetLocalScale(Vector3::One);
    Fade(item, 0);
    Ref<TweenSequence> steps = Tween::Sequence();
    steps->AppendInterval(index * StartInterval);
    steps->AppendCallback({this, [this] { order.onItemBegin(); }});
    steps->Append(Tween::MoveAnchored(item, splash, SplashDuration)->SetEase(SplashEase));
    steps->Join(Tween::Value<float>(item, 0, 1, SplashDuration, [item](float alpha) {
                    Fade(item, alpha);
                })->SetEase(SplashEase));
    steps->AppendInterval(PauseInterval);
    if (TargetTransform)
        steps->Append(Tween::Move(item, TargetTransform->Position(), CollectionDuration)->SetEase(CollectionEase));
    steps->Append(Tween::Scale(item, Vector3::One * 1.5f, 0.15));
    steps->Append(Tween::Scale(item, {}, 0.15));
    steps->EndWith(item)->OnComplete({this, [this, item] { OnArrived(item); }});
    running.push_back(steps);
}

void ResourceCollectionEffect::OnArrived(const Ref<Node>& item) {
    item->SetActive(false);
    const int32_t before = arrived++;
    const bool isLast = arrived == order.count;
    const Callback<> onComplete = order.onComplete;  // a listener may begin the next collection
    order.onItemComplete(before);
    if (isLast) onComplete();
}

void ResourceCollectionEffect::SetItem(const Callback<Ptr<Node>>& show) {
    for (const Ref<Node>& item : pool) show(item);
}

void ResourceCollectionEffect::Reset() {
    for (const Ref<Tween>& each : std::exchange(running, {})) each->Kill();
    for (const Ref<Node>& item : pool) item->SetActive(false);
    order = {};
    arrived = 0;
}

void ResourceCollectionEffect::OnDestroy() { Reset(); }

void ResourceCollectionEffect::ListFields(Fields& f) {
    f("resourceItem", ResourceItem)("targetTransform", TargetTransform)("precount", Precount);
    f("minRadius", MinRadius)("maxRadius", MaxRadius)("startInterval", StartInterval)("splashDuration", SplashDuration);
    f("pauseInterval", PauseInterval)("collectionDuration", CollectionDuration)("splashEase", SplashEase);
    f("collectionEase", CollectionEase);
}
