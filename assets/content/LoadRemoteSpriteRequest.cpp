/*
 * Turns a finished download into a sprite and holds it in the shared cache for as long as the
 * request lives. OnDownloaded takes the picture or its thumbnail, notes the path under which it
 * holds it and calls back; OnDisposed releases that same path. A picture that gives no sprite is
 * deleted instead, and the callback isn't run.
 */
#include "assets/content/LoadRemoteSpriteRequest.h"

#include <set>

#include "assets/download/DownloadService.h"
#include "engine/core/Slot.h"
#include "engine/io/Files.h"
#include "engine/time/Workers.h"

namespace {
Slot<std::set<std::string>> fetchedAnew;  // local paths
}

LoadRemoteSpriteRequest::LoadRemoteSpriteRequest(Ref<SpriteImageRefCountCache> cache, Ref<DownloadJobDescriptor> job,
                                                 EnumGroupPriority group, Callback<Ptr<Sprite>> spriteDownloaded,
                                                 std::string localThumbPath)
    : DownloadRequestWithCallback(std::move(job), group),
      mCache(std::move(cache)),
      mThumbnailPath(std::move(localThumbPath)),
      mOnSpriteDownloaded(std::move(spriteDownloaded)) {}

void LoadRemoteSpriteRequest::OnDownloaded(DownloadJob job) {
    const std::string& picturePath = job->LocalPath;
    const bool wantsThumbnail = !mThumbnailPath.empty();
    const Ref<Sprite> sprite = wantsThumbnail ? LoadThumbnail(picturePath) : mCache->GetOrLoad(picturePath);
    if (!sprite) return DeleteDamaged(picturePath);
    // Noted before the callback, so that disposing the request from then on releases the right
    // entry.
    mHeldPath = wantsThumbnail ? mThumbnailPath : picturePath;
    mOnSpriteDownloaded(sprite);
}

// The next request downloads it again, but only once: it may be broken on the server, too. One that is only too large
// would be no smaller.
void LoadRemoteSpriteRequest::DeleteDamaged(const std::string& picturePath) {
    if (!mCache->IsTooLarge(picturePath) && fetchedAnew->insert(picturePath).second)
        DownloadService::DeleteDownloaded(picturePath);
}

void LoadRemoteSpriteRequest::OnDisposed() {
    mOnSpriteDownloaded = nullptr;
    // The exchange clears the path, so a second call can't release another user's count.
    mCache->Remove(std::exchange(mHeldPath, {}));
}

Ref<Sprite> LoadRemoteSpriteRequest::LoadThumbnail(const std::string& picturePath) {
    constexpr int thumbnailSide = 128;
    // The cache is asked first because the file is written in the background and may not exist
    // yet. If a stored thumbnail can't be decoded, it is made again from the picture.
    if (mCache->Has(mThumbnailPath) || Files::Exists(mThumbnailPath))
        if (Ref<Sprite> thumbnail = mCache->GetOrLoad(mThumbnailPath)) return thumbnail;
    const Ref<Sprite> picture = mCache->GetOrLoad(picturePath);
    if (!picture) return nullptr;
    const Ref<Texture> texture = picture->GetTexture()->Scaled(thumbnailSide, thumbnailSide);
    // Releases the user that GetOrLoad added, as only the scaled copy is needed from here on.
    mCache->Remove(picturePath);
    Workers::Run([path = mThumbnailPath, jpeg = texture->ToJpeg()] { Files::Write(path, jpeg); }, nullptr);
    constexpr Vector2 pivot = {0, 0};  // heads don't use it
    return mCache->AddNew(mThumbnailPath, Sprite::Create(texture, pivot));
}
