/*
 * Keeps a list of tweens to be killed in one go, and refuses null at every entry that takes a
 * tween.
 */
#include "foundation/basic/TweenerKiller.h"

#include <algorithm>

namespace {
void Require(Ptr<Tween> item) {
    if (item == nullptr) throw std::invalid_argument("item");
}
}  // namespace

void TweenerKiller::Add(Ptr<Tween> item) {
    Require(item);
    mTweens.push_back(item);
}

// Takes out the first match only, so a tween added twice needs two calls.
bool TweenerKiller::Remove(Ptr<Tween> item) {
    Require(item);
    auto found = std::find(mTweens.begin(), mTweens.end(), item.Raw());
    if (found == mTweens.end()) return false;
    mTweens.erase(found);
    return true;
}

bool TweenerKiller::Contains(Ptr<Tween> item) const {
    Require(item);
    return std::count(mTweens.begin(), mTweens.end(), item.Raw()) != 0;
}

// The exchanged list lives until the loop ends, so tweens added meanwhile go to the emptied
// mTweens and outlive this call.
void TweenerKiller::Kill() {
    // A kill may run code that comes back here.
    for (const Ref<Tween>& tween : std::exchange(mTweens, {})) tween->Kill();
}
