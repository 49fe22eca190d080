#include "foundation/basic/TweenerKiller.h"

#include <algorithm>

namespace {
void Require(Ptr<Tween> item) {
    if (item == nullptr) throw std::invalid_argument("item");
}
}  // namespace

void TweenerKiller::Add(Ptr<Tween> item) {
    Require(item);
    m_tweenerList.push_back(item);
}

bool TweenerKiller::Remove(Ptr<Tween> item) {
    Require(item);
    auto found = std::find(m_tweenerList.begin(), m_tweenerList.end(), item.Raw());
    if (found == m_tweenerList.end()) return false;
    m_tweenerList.erase(found);
    return true;
}

bool TweenerKiller::Contains(Ptr<Tween> item) const {
    Require(item);
    return std::count(m_tweenerList.begin(), m_tweenerList.end(), item.Raw()) != 0;
}

void TweenerKiller::Kill() {
    // A kill may run code that comes back here.
    for (const Ref<Tween>& tween : std::exchange(m_tweenerList, {})) tween->Kill();
}
