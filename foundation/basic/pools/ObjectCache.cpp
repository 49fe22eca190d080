/*
 * Keeps objects for reuse by moving them between a set of those in use and a stack of spare ones.
 * An object finds its way back through a weak reference to its cache, so it doesn't keep the cache
 * alive.
 */
#include "foundation/basic/pools/ObjectCache.h"

bool RecycableObject::SetCache(Ptr<ObjectCache> cache) {
    Ref<ObjectCache> first = mCache.Lock();
    // Once the first cache is gone, another is accepted.
    if (first && !(first == cache)) return false;
    mCache = Ref<ObjectCache>(cache);
    return true;
}

void RecycableObject::Recycle() {
    if (Ref<ObjectCache> cache = mCache.Lock(); cache && !IgnorCache) cache->RecycleInstance(this);
}

Ref<RecycableObject> ObjectCacheSection::CreateOrReuse(ObjectCache* cache, Ref<RecycableObject> (*make)()) {
    Ref<RecycableObject> object;
    if (mRecycledObjects.empty()) {
        object = make();
    } else {
        object = std::move(mRecycledObjects.back());
        mRecycledObjects.pop_back();
    }
    mRunningObjects.insert(object);
    object->Reset();
    object->SetCache(cache);
    return object;
}

bool ObjectCacheSection::Recycle(const Ref<RecycableObject>& obj) {
    // Erasing doubles as the check, so recycling twice can't put an object among the spare ones
    // twice.
    if (!mRunningObjects.erase(obj)) return false;
    obj->OnRecycle();
    mRecycledObjects.push_back(obj);
    return true;
}

void ObjectCacheSection::Clear() {
    mRecycledObjects.clear();
    mRunningObjects.clear();
}
