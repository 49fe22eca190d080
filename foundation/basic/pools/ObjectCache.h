#pragma once
// Objects that are used again, by their exact class. Each remembers the cache that it came from, and goes back to it
// with Recycle(). Only tests use them.
//
//   Ref<Shot> shot = cache->CreateOrReuse<Shot>();      class Shot : public RecycableObject
//   shot->Recycle();

#include <map>
#include <typeindex>
#include <unordered_set>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/OrderedMap.h"

class ObjectCache;

class RecycableObject : public Counted {
public:
    Ptr<ObjectCache> GetCache() const { return mCache.Lock(); }
    bool SetCache(Ptr<ObjectCache> cache);  // false for another than the first
    virtual void Recycle();
    virtual void OnRecycle() {}
    virtual void Reset() = 0;  // each time it is handed out

    bool IgnorCache = false;  // then Recycle() leaves it in use

private:
    Weak<ObjectCache> mCache;
};

class ObjectCacheSection {
public:
    Ref<RecycableObject> CreateOrReuse(ObjectCache* cache, Ref<RecycableObject> (*make)());
    bool Recycle(const Ref<RecycableObject>& obj);  // false for one that isn't in use here
    void Clear();
    int32_t RunningCount() const { return static_cast<int32_t>(mRunningObjects.size()); }
    int32_t RecycledCount() const { return static_cast<int32_t>(mRecycledObjects.size()); }

private:
    std::vector<Ref<RecycableObject>> mRecycledObjects;
    std::unordered_set<Ref<RecycableObject>> mRunningObjects;
};

class ObjectCache final : public Counted {
public:
    template <class T>
    Ref<T> CreateOrReuse() {
        return Cast<T>(GetCache<T>().CreateOrReuse(this, []() -> Ref<RecycableObject> { return Make<T>(); }));
    }
    template <class T>
    bool Recycle(const Ref<T>& obj) {  // as an object of just this class
        return GetCache<T>().Recycle(obj);
    }
    bool RecycleInstance(const Ref<RecycableObject>& obj) {
        const RecycableObject& object = *obj;
        return mSections[typeid(object)].Recycle(obj);
    }
    // Forgets them all; those in use stay usable, and are refused later.
    template <class T>
    void RecycleAllByType() {
        GetCache<T>().Clear();
    }
    template <class T>
    ObjectCacheSection& GetCache() {
        return mSections[typeid(T)];
    }
    void Clear() { mSections.Clear(); }
    template <class Action>
    void Foreach(Action&& action) {
        for (auto& [type, section] : mSections) action(section);
    }

private:
    OrderedMap<std::type_index, ObjectCacheSection> mSections;
};

// Ascending by key. What leaves it is recycled.
template <class K, class V>
class SortedRecycableDataMap {
public:
    void AddData(const K& key, Ref<V> data) {
        Remove(key);
        mData[key] = std::move(data);
    }
    void Remove(const K& key) {
        if (auto entry = mData.extract(key)) entry.mapped()->Recycle();
    }
    Ref<V> EnsureGetDataByID(ObjectCache& cache, const K& key) {
        auto [entry, isNew] = mData.try_emplace(key);
        if (isNew) entry->second = cache.CreateOrReuse<V>();
        return entry->second;
    }
    Ptr<V> GetDataByID(const K& key) const {
        auto found = mData.find(key);
        return found == mData.end() ? nullptr : Ptr<V>(found->second);
    }
    bool ContainsKey(const K& key) const { return mData.count(key); }
    void Clear() {
        for (auto& [key, data] : std::exchange(mData, {})) data->Recycle();
    }
    int32_t Count() const { return static_cast<int32_t>(mData.size()); }
    auto begin() const { return mData.begin(); }
    auto end() const { return mData.end(); }

private:
    std::map<K, Ref<V>> mData;
};
