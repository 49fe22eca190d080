#include "foundation/basic/TweenerKiller.h"

#include <algorithm>

namespace {
void Require(Ptr<Tween> item) {
    if (item == nullptr) throw std::invalid_argument("item");
}
}  // namespace

void TweenerKiller::Add(Ptr<Tween> item) {
    Require(item);
    mTweenerList.push_back(item);
}

bool TweenerKiller::Remove(Ptr<Tween> item) {
    Require(item);
    auto found = std::find(mTweenerList.begin(), mTweenerList.end(), item.Raw());
    if (found == mTweenerList.end()) return false;
    mTweenerList.erase(found);
    return true;
}

bool TweenerKiller::Contains(Ptr<Tween> item) const {
    Require(item);
    return std::count(mTweenerList.begin(), mTweenerList.end(), item.Raw()) != 0;
}

void TweenerKiller::Kill() {
    // A kill may run code that comes back here.
    for (const Ref<Tween>& tween : std::exchange(mTweenerList, {})) tween->Kill();
}
