#pragma once
// Downloaded pictures as sprites, one for each file, with a count of its users. A sprite is removed when its last user
// releases it; small ones stay for a while, and the least recently used are removed first.

#include <list>
#include <set>

#include "engine/core/Disposable.h"
#include "engine/core/OrderedMap.h"
#include "engine/draw/Sprite.h"

class SpriteImageRefCountCache final : public Counted {
public:
    struct CacheItem {
        Ref<Sprite> Payload;
        int32_t RefCount = 1;
    };

    static constexpr uint32_t LargestSide = 4096;  // of a picture: players upload some of any size

    explicit SpriteImageRefCountCache(int32_t lruCapacity) { SetLruCapacity(lruCapacity); }

    // Release each sprite that one of these functions returns, or passes to a callback, with Remove.
    Ref<Sprite> GetOrLoad(const std::string& localCachePath);  // none if the file isn't a valid picture
    bool IsTooLarge(const std::string& localCachePath) const { return mTooLarge.contains(localCachePath); }
    Ref<Sprite> AddNew(const std::string& localCachePath, Ref<Sprite> sprite);
    // Reads the file in the background, at most 30 at a time. Doesn't call back if it isn't a valid picture.
    // Only tests call it.
    void LoadSprite(const std::string& localCachePath, Callback<Ptr<Sprite>> loadCallback, int64_t index);
    void Remove(const std::string& localCachePath);
    // Cancels the load with that index if it is still running; otherwise releases its sprite. Only tests call it.
    void AddRemoveSprite(const std::string& localCachePath, int64_t index);

    int32_t LruCapacity() const { return mLruCapacity; }
    void SetLruCapacity(int32_t capacity) { mLruCapacity = std::max(capacity, 0); }  // counts from the next use on
    int32_t LruCount() const { return static_cast<int32_t>(mLruQueue.size()); }
    int32_t Count() const { return static_cast<int32_t>(mCachedItems.Count()); }
    bool Has(const std::string& localCachePath) const { return mCachedItems.Has(localCachePath); }
    const OrderedMap<std::string, CacheItem>& CachedItems() const { return mCachedItems; }
    int64_t CalcCachedTextureMemory() const;
    std::string GetDebugDesc() const;

private:
    struct QueuedLoad {
        int64_t index;
        std::string path;
        Callback<Ptr<Sprite>> callback;
    };
    Ref<Sprite> Decode(const std::string& path, const std::string& bytes);
    Ref<Sprite> AddDecoded(const std::string& path, const std::string& bytes);
    Ref<Sprite> TakeCached(const std::string& path);  // adds a user
    void NoteUse(const std::string& path, const Sprite& sprite);
    void StartQueuedLoads();
    void OnFileRead(const std::string& path, const std::string& bytes);

    OrderedMap<std::string, CacheItem> mCachedItems;
    std::list<std::string> mLruQueue;  // the least recent first; each counts as a user
    int32_t mLruCapacity = 0;
    std::list<QueuedLoad> mQueuedLoads;
    std::set<std::string> mLoadingPaths;
    std::set<std::string> mTooLarge;  // paths of pictures that it refused for their size
};
