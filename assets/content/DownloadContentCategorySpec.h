#pragma once
// The kinds of files that the game downloads, with their locations on this device and on the content servers.

#include "assets/bundles/AssetBundleLocator.h"
#include "assets/download/DownloadJob.h"
#include "net/MainCdnUrlRoot.h"

enum class EnumDownloadContentCategory { HotImage = 0, UiBundle = 1, SceneBundle = 2, PlayerHead = 3 };

class DownloadContentCategorySpec {
public:
    static const DownloadContentCategorySpec& GetSpec(EnumDownloadContentCategory category);
    static const DownloadContentCategorySpec& GetSpec(EnumLoaderType loaderType);  // of its bundles

    DownloadContentCategorySpec(std::string localCacheRoot, std::string cdnPathSchema, bool isAsserts)
        : LocalCacheRoot(std::move(localCacheRoot)), mMainCdnUrlRoot(isAsserts, std::move(cdnPathSchema)) {}

    const std::string LocalCacheRoot;  // ends in "/", as the servers' paths do
    std::string GetLocalCachePath(const std::string& relativePath) const { return LocalCacheRoot + relativePath; }
    std::string GetMainCdnUrl(const std::string& relativePath) const { return mMainCdnUrlRoot.Url() + relativePath; }
    std::string GetMinorCdnUrl(const std::string& relativePath) const {
        return mMainCdnUrlRoot.OrigionUrl() + relativePath;
    }
    Ref<DownloadJobDescriptor> CreateJob(const std::string& serverPath, const std::string& localPath,
                                         std::optional<int32_t> priority = {}) const;

private:
    MainCdnUrlRoot mMainCdnUrlRoot;
};
