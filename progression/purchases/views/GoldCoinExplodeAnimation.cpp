/*
 * Throws a set of coins from one node to random spots on a flat circle around it. Play puts the
 * coins at their start and launches them, while ResetAnimation sizes and hides them. The instance
 * that started last is kept in a weak slot, from which Current hands it out without the slot
 * keeping it alive.
 */
#include "progression/purchases/views/GoldCoinExplodeAnimation.h"

#include <cmath>
#include <numbers>

#include "engine/anim/Tween.h"
#include "engine/core/Random.h"
#include "engine/core/Slot.h"

namespace {

Slot<Weak<GoldCoinExplodeAnimation>> lastCoins;

Vector3 PointInCircle(float radius) {
    const float angle = Random::Range(0.0f, 2 * std::numbers::pi_v<float>);
    // Without the root the points would crowd at the centre. A draw of 0.25 gives half the radius,
    // and the circle of that size holds just a quarter of the area.
    const float distance = radius * std::sqrt(Random::Range(0.0f, 1.0f));  // even over the whole circle
    return {distance * std::cos(angle), 0, distance * std::sin(angle)};
}

}  // namespace

Ptr<GoldCoinExplodeAnimation> GoldCoinExplodeAnimation::Current() { return lastCoins->Lock(); }

void GoldCoinExplodeAnimation::OnStart() { *lastCoins = this; }

void GoldCoinExplodeAnimation::OnDestroy() {
    // A newer instance may have taken the slot since, and its entry must outlast the end of an
    // older one.
    if (Current().Raw() == this) *lastCoins = {};
}

void GoldCoinExplodeAnimation::Play() {
    constexpr float flightSeconds = 0.5f, maxDelaySeconds = 0.35f;
    for (const Ref<Animator>& coin : mAnimators) {
        const Ptr<Node> node = coin->GetNode();
        const Vector3 target = GetNode()->Position() + PointInCircle(mExplodeRadius);
        node->SetLocalPosition({});
        node->SetActive(true);
        // Height and delay are drawn for each coin, so they neither rise nor start together. With
        // the longest delay a coin lands 0.35 + 0.5 = 0.85 seconds after Play.
        Tween::Jump(node, target, Random::Range(0.0f, 1.0f) * mExplodeHeight, flightSeconds)
            ->SetDelay(Random::Range(0.0f, maxDelaySeconds));
    }
}

void GoldCoinExplodeAnimation::ResetAnimation(float scale) {
    for (const Ref<Animator>& coin : mAnimators) {
        coin->GetNode()->SetLocalScale({scale, scale, scale});
        coin->SetActive(false);
    }
}

void GoldCoinExplodeAnimation::ListFields(Fields& f) {
    f("explodeRadius", mExplodeRadius)("explodeHeight", mExplodeHeight)("animators", mAnimators);
}
