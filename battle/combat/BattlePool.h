#pragma once
// A pool of reusable objects of a battle, by kind. The last one returned is reused first.

#include "engine/core/OrderedMap.h"
#include "engine/core/Ref.h"

template <class Key, class T>
class BattlePool {
public:
    Ref<T> TakeIdle(const Key& key) {  // none: the caller creates one, and registers it as in use
        RefList<T>& idle = mIdle[key];
        if (idle.empty()) return nullptr;
        Ref<T> last = std::move(idle.back());
        idle.pop_back();
        AddInUse(last);
        return last;
    }
    void AddInUse(const Ref<T>& one) { mInUse.Set(one.Raw(), one); }
    // Returns false, and does nothing, if the object isn't in use.
    bool Return(const Key& key, const Ref<T>& one) {
        if (!mInUse.Remove(one.Raw())) return false;
        AddIdle(key, one);
        return true;
    }
    void AddIdle(const Key& key, const Ref<T>& one) { mIdle[key].push_back(one); }

    size_t InUseCount() const { return mInUse.Count(); }
    size_t IdleCount(const Key& key) const {
        const RefList<T>* idle = mIdle.Find(key);
        return idle ? idle->size() : 0;
    }
    // Removes everything from the pool, and returns first the objects in use, then the idle ones.
    RefList<T> Empty() {
        RefList<T> all;
        for (const auto& [raw, one] : std::exchange(mInUse, {})) all.push_back(one);
        for (const auto& [key, idle] : std::exchange(mIdle, {})) all.insert(all.end(), idle.begin(), idle.end());
        return all;
    }

private:
    OrderedMap<const T*, Ref<T>> mInUse;
    OrderedMap<Key, RefList<T>> mIdle;
};
