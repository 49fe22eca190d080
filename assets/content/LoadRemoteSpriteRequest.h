#pragma once
// Downloads a picture and returns its sprite, which stays valid until the request is disposed.

#include "assets/content/SpriteImageRefCountCache.h"
#include "assets/download/DownloadRequest.h"

class LoadRemoteSpriteRequest final : public DownloadRequestWithCallback {
public:
    // With a path for a thumbnail it returns that instead. The thumbnail is made once and stored beside the picture.
    LoadRemoteSpriteRequest(Ref<SpriteImageRefCountCache> cache, Ref<DownloadJobDescriptor> job,
                            EnumGroupPriority group, Callback<Ptr<Sprite>> spriteDownloaded,
                            std::string localThumbPath = {});

protected:
    void OnDownloaded(DownloadJob job) override;
    void OnDisposed() override;

private:
    void DeleteDamaged(const std::string& picturePath);
    Ref<Sprite> LoadThumbnail(const std::string& picturePath);

    const Ref<SpriteImageRefCountCache> mCache;
    const std::string mThumbnailPath;
    Callback<Ptr<Sprite>> mOnSpriteDownloaded;
    std::string mHeldPath;  // of the sprite that it keeps
};
