#pragma once
// What a battle uses over and over, by its kind. What came back last goes out first.

#include "engine/core/OrderedMap.h"
#include "engine/core/Ref.h"

template <class Key, class T>
class BattlePool {
public:
    Ref<T> TakeIdle(const Key& key) {  // none: the caller makes one, and says that it is out
        RefList<T>& idle = cached[key];
        if (idle.empty()) return nullptr;
        Ref<T> last = std::move(idle.back());
        idle.pop_back();
        SetOut(last);
        return last;
    }
    void SetOut(const Ref<T>& one) { out.Set(one.Raw(), one); }
    bool IsOut(const T& one) const { return out.Has(&one); }
    // False, and nothing happens, for one that isn't out.
    bool Return(const Key& key, const Ref<T>& one) {
        if (!out.Remove(one.Raw())) return false;
        AddIdle(key, one);
        return true;
    }
    void AddIdle(const Key& key, const Ref<T>& one) { cached[key].push_back(one); }

    size_t OutCount() const { return out.Count(); }
    size_t IdleCount(const Key& key) const {
        const RefList<T>* idle = cached.Find(key);
        return idle ? idle->size() : 0;
    }
    // Takes everything out of the pool: first what is in use, then what is idle.
    RefList<T> Empty() {
        RefList<T> all;
        for (const auto& [raw, one] : std::exchange(out, {})) all.push_back(one);
        for (const auto& [key, idle] : std::exchange(cached, {})) all.insert(all.end(), idle.begin(), idle.end());
        return all;
    }

private:
    OrderedMap<const T*, Ref<T>> out;
    OrderedMap<Key, RefList<T>> cached;
};
