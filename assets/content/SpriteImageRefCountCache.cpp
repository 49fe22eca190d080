/*
 * Decodes picture files into sprites and counts the users of each path. GetOrLoad does so at once,
 * while LoadSprite queues a load whose file a worker reads before OnFileRead decodes it and calls
 * back. Both end in the same map of cached items, where Remove drops an entry when its count
 * reaches 0. The queue of recently used sprites holds a count of its own for each path in it,
 * which keeps small sprites after their last outside user has gone.
 */
#include "assets/content/SpriteImageRefCountCache.h"

#include <algorithm>

#include "assets/download/SizeSpec.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/time/Workers.h"

namespace {

constexpr float MaxWidthOfSpriteToPutInLru = 196;  // pixels
// Counts different paths being read, not queued loads.
constexpr size_t maxLoads = 30;                    // at once

}  // namespace

Ref<Sprite> SpriteImageRefCountCache::Decode(const std::string& path, const std::string& bytes) {
    Ref<Sprite> sprite;
    Guard("the picture " + path, [&] {
        try {
            sprite = Sprite::Create(Texture::FromPicture(bytes, LargestSide));
        } catch (const std::range_error&) {
            // Noted before the exception goes on to Guard, so that GetOrLoad won't read and decode
            // this file again.
            mTooLarge.insert(path);
            throw;
        }
    });
    return sprite;
}

// ---- at once ----

Ref<Sprite> SpriteImageRefCountCache::TakeCached(const std::string& path) {
    CacheItem* item = mCachedItems.Find(path);
    if (!item) return nullptr;
    ++item->RefCount;
    return item->Payload;
}

Ref<Sprite> SpriteImageRefCountCache::AddNew(const std::string& localCachePath, Ref<Sprite> sprite) {
    // A new item starts with a count of 1, which belongs to the caller. An existing one would get
    // no further user, so the callers look the path up first.
    mCachedItems[localCachePath].Payload = sprite;
    return sprite;
}

Ref<Sprite> SpriteImageRefCountCache::GetOrLoad(const std::string& localCachePath) {
    Ref<Sprite> sprite = TakeCached(localCachePath);
    // A file that can't be read goes on as empty bytes and so takes the same way as a broken one.
    if (!sprite && !IsTooLarge(localCachePath))
        sprite = AddDecoded(localCachePath, Files::Read(localCachePath).value_or(""));
    if (sprite) NoteUse(localCachePath, *sprite);
    return sprite;
}

Ref<Sprite> SpriteImageRefCountCache::AddDecoded(const std::string& path, const std::string& bytes) {
    const Ref<Sprite> sprite = Decode(path, bytes);
    return sprite ? AddNew(path, sprite) : nullptr;
}

// A sprite 100 pixels wide has a count of 1 after loading and 2 once it is queued here. The
// caller's Remove brings it back to 1, and leaving the queue to 0.
void SpriteImageRefCountCache::NoteUse(const std::string& path, const Sprite& sprite) {
    if (sprite.Size().x > MaxWidthOfSpriteToPutInLru) return;
    const auto place = std::find(mLruQueue.begin(), mLruQueue.end(), path);
    if (place == mLruQueue.end()) {
        TakeCached(path);
        mLruQueue.push_back(path);
    } else {
        // Moves the entry to the recent end without adding a user, as the queue already holds one.
        mLruQueue.splice(mLruQueue.end(), mLruQueue, place);
    }
    // A loop, as the capacity may have been lowered: from 16 to 4 with a full queue, the next new
    // path releases 13. With a capacity of 0 the new path itself leaves at once, and the caller's
    // count remains.
    while (LruCount() > mLruCapacity) {
        const std::string oldest = std::move(mLruQueue.front());
        mLruQueue.pop_front();
        Remove(oldest);
    }
}

void SpriteImageRefCountCache::Remove(const std::string& localCachePath) {
    CacheItem* item = mCachedItems.Find(localCachePath);
    if (!item) return;
    --item->RefCount;
    if (item->RefCount == 0) mCachedItems.Remove(localCachePath);
}

// ---- beside the frames ----

void SpriteImageRefCountCache::LoadSprite(const std::string& localCachePath, Callback<Ptr<Sprite>> loadCallback,
                                          int64_t index) {
    mQueuedLoads.push_back({index, localCachePath, std::move(loadCallback)});
    StartQueuedLoads();
}

void SpriteImageRefCountCache::StartQueuedLoads() {
    for (const QueuedLoad& each : mQueuedLoads) {
        if (mLoadingPaths.size() == maxLoads) return;
        // Loads of a path that is already being read just wait, since OnFileRead serves them all
        // from that one read.
        if (!mLoadingPaths.insert(each.path).second) continue;
        auto bytes = std::make_shared<std::string>();
        Workers::Run([bytes, path = each.path] { *bytes = Files::Read(path).value_or(""); },
                     {this, [=, this, path = each.path] { OnFileRead(path, *bytes); }});
    }
}

void SpriteImageRefCountCache::OnFileRead(const std::string& path, const std::string& bytes) {
    mLoadingPaths.erase(path);
    const auto nextLoadOfPath = [&] {  // searched anew each time, as a callback may add and cancel loads
        return std::find_if(mQueuedLoads.begin(), mQueuedLoads.end(),
                            [&](const QueuedLoad& each) { return each.path == path; });
    };
    for (auto load = nextLoadOfPath(); load != mQueuedLoads.end(); load = nextLoadOfPath()) {
        const Callback<Ptr<Sprite>> callback = std::move(load->callback);
        // Taken off the list before the callback runs, as that may change the list.
        mQueuedLoads.erase(load);
        // Each load gets a user of its own: three loads of one path decode it once and leave a
        // count of 3.
        Ref<Sprite> sprite = TakeCached(path);
        if (!sprite) sprite = AddDecoded(path, bytes);
        if (sprite) Guard("a loaded picture", [&] { callback(sprite); });
    }
    // A place among the reads is free now, so loads that waited for the limit can start.
    StartQueuedLoads();
}

void SpriteImageRefCountCache::AddRemoveSprite(const std::string& localCachePath, int64_t index) {
    const auto queued = std::find_if(mQueuedLoads.begin(), mQueuedLoads.end(),
                                     [&](const QueuedLoad& each) { return each.index == index; });
    if (queued == mQueuedLoads.end())
        Remove(localCachePath);
    else
        mQueuedLoads.erase(queued);
}

// ---- for the debug windows ----

int64_t SpriteImageRefCountCache::CalcCachedTextureMemory() const {
    // Sprites may share a texture, so each is counted once, at 4 bytes a pixel: 196 by 100 pixels
    // make 78400 bytes.
    std::set<const Texture*> textures;
    for (const auto& [path, item] : mCachedItems) textures.insert(item.Payload->GetTexture().Raw());
    int64_t bytes = 0;
    for (const Texture* each : textures) bytes += int64_t(4) * each->Width() * each->Height();
    return bytes;
}

// All sprites, those kept as recently used, and the most of these.
std::string SpriteImageRefCountCache::GetDebugDesc() const {
    return Format("{0}-{1}/{2}(L-LL/LC) {3}", Count(), LruCount(), LruCapacity(),
                  SizeSpec::GetSizeDesc(CalcCachedTextureMemory(), "f1"));
}
