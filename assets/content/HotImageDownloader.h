#pragma once
// Pictures that aren't shipped with the client: notices, heroes' backgrounds, events. A catalogue that is shipped knows
// them by their ids.

#include "app/KelBaseSystem.h"
#include "assets/content/SpriteImageRefCountCache.h"
#include "assets/download/DownloadJob.h"
#include "ui/controls/ControlBizRegister.h"

class DownloadContentSystem;
class HotTextureConfig;

namespace StaticHotImageConfig {
// Read at its first use; throws when it can't be, and tries again. Mails, notices and offers add the pictures that the
// server names.
HotTextureConfig& Get();
}  // namespace StaticHotImageConfig

namespace HotImageSpec {

std::string GetLocalCachePathById(const std::string& hotImageId);  // empty for an unknown id
// None for an unknown id.
Ref<DownloadJobDescriptor> CreateJobDescriptorById(const std::string& hotImageId, std::optional<int32_t> priority = {});
// Also none if the picture exists already.
Ref<DownloadJobDescriptor> CreateJobDescriptorByIdIfNeedDownload(const std::string& hotImageId,
                                                                 std::optional<int32_t> priority = {});

}  // namespace HotImageSpec

// The picture controls' interface to the downloads.
class HotImageDownloader final : public KelSystemController<DownloadContentSystem>, public IUIHotImageBiz {
public:
    using KelSystemController::KelSystemController;

    bool IsCached(const std::string& hotImageId) override;
    Disposable AsynLoad(const std::string& hotImageId, const Callback<Ptr<Sprite>>& callbackWhenDownloaded) override;
    Disposable CreateDownloadingIndicator(Ptr<Node> parent) override;
    bool NeedDownload(const std::string& hotImageId) override;
    bool IsInLocal(const std::string& hotImageId) override;
    Ref<Sprite> LoadFromLocal(const std::string& hotImageId) override;

    SpriteImageRefCountCache& SpriteCache() { return *mSpriteCache; }

protected:
    void OnLoaded() override;

private:
    Ref<SpriteImageRefCountCache> mSpriteCache = Make<SpriteImageRefCountCache>(16);
};
