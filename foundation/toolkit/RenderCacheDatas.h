#pragma once
// Render items that are used again. Each element has its own free ones; the one that came back last goes out first.
// Only tests use them.

#include <unordered_map>

#include "engine/core/Ref.h"

// What an item shows: derived classes say it.
class RenderElement : public Counted {};

class RenderCacheItem : public Counted {
public:
    virtual void Initialize() = 0;  // once, after it was made
    virtual void Destroy() = 0;     // when the cache is emptied
    virtual void Recycle() = 0;     // it came back
    virtual void Reuse() = 0;       // each time it goes out

    Ptr<RenderElement> Element() const { return mElement; }

private:
    friend class RenderCacheDatas;
    Ref<RenderElement> mElement;
};

class RenderCacheDatas {
public:
    static RenderCacheDatas& Instance();

    // An element's items are all of one class.
    template <class T>
    Ref<T> GetRenderCacheItem(Ref<RenderElement> element) {
        Ref<RenderCacheItem> item = TakeFree(element);
        if (!item) {
            item = Make<T>();
            item->mElement = element;
            item->Initialize();
        }
        mUsed.push_back(item);
        item->Reuse();
        return Cast<T>(item);
    }
    void RecycleRenderCacheItem(Ref<RenderCacheItem> item);  // one that isn't out is refused
    void ClearCache();                                       // ends them all, also those that are out

private:
    Ref<RenderCacheItem> TakeFree(const Ref<RenderElement>& element);

    std::unordered_map<Ref<RenderElement>, RefList<RenderCacheItem>> mFree;
    RefList<RenderCacheItem> mUsed;
};
