/*
 * Moves render items between a list of those that are out and a free list for each element, within
 * one shared instance. An item is in one of the two at a time.
 */
#include "foundation/toolkit/RenderCacheDatas.h"

#include "engine/core/Slot.h"

RenderCacheDatas& RenderCacheDatas::Instance() {
    static Slot<RenderCacheDatas> instance;
    return *instance;
}

Ref<RenderCacheItem> RenderCacheDatas::TakeFree(const Ref<RenderElement>& element) {
    RefList<RenderCacheItem>& free = mFree[element];
    if (free.empty()) return nullptr;
    Ref<RenderCacheItem> item = free.back();
    free.pop_back();
    return item;
}

void RenderCacheDatas::RecycleRenderCacheItem(Ref<RenderCacheItem> item) {
    // Leaving the used list comes first, so an item returned twice can't become free twice.
    if (!std::erase(mUsed, item)) return;
    item->Recycle();
    mFree[item->mElement].push_back(item);
}

void RenderCacheDatas::ClearCache() {
    // The lists are emptied before their items are destroyed; one handed back afterwards is
    // refused.
    for (auto& [element, free] : std::exchange(mFree, {}))
        for (const Ref<RenderCacheItem>& each : free) each->Destroy();
    for (const Ref<RenderCacheItem>& each : std::exchange(mUsed, {})) each->Destroy();
}
