#pragma once
// Downloads bundles from the content servers when they are needed, alone or in groups; also single other files.
//
//   load = AssetDownloader::LoadRemotePrefab(EnumLoaderType::Scene, locator, "Director",
//                                            {this, &HeroCard::OnHero3DLoaded});
//
// If the files exist already, the callback is called before the function returns. Disposing or dropping the handle
// cancels the request and releases what was loaded. A callback that starts the next load may run before its caller has
// stored the first handle: such a caller must check which of the two is the latest.

#include "assets/bundles/AssetBundleLoader.h"
#include "assets/download/DownloadRequest.h"

namespace AssetDownloaderSpec {

Ref<DownloadJobDescriptor> CreateJobDescriptor(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                               std::optional<int32_t> priority = {});
// None if its file is here already, and for a bundle that isn't downloaded.
Ref<DownloadJobDescriptor> CreateJobDescriptorIfNeedDownload(EnumLoaderType loaderType,
                                                             const AssetBundleLocator& locator,
                                                             std::optional<int32_t> priority = {});

}  // namespace AssetDownloaderSpec

template <class T>
class LoadRemoteAssetRequest final : public DownloadRequestWithCallback {
public:
    LoadRemoteAssetRequest(Ref<DownloadJobDescriptor> job, EnumLoaderType loaderType, const AssetBundleLocator& locator,
                           std::string assetName, Callback<Ptr<T>> loaded, Callback<> failed)
        : DownloadRequestWithCallback(std::move(job), EnumGroupPriority::Present),
          mLoaderType(loaderType),
          mLocator(locator),
          mAssetName(std::move(assetName)),
          mLoaded(std::move(loaded)),
          mFailed(std::move(failed)) {}

protected:
    void OnDownloaded(DownloadJob) override {
        mLoadResult = AssetBundleLoader::LoadAssetAsDisposable<T>(mLoaderType, mLocator, mAssetName);
        mLoaded(mLoadResult.LoomEngineAsset());
    }
    void OnDownloadFailed(DownloadJob) override { mFailed(); }
    void OnDisposed() override { mLoadResult = {}; }

private:
    const EnumLoaderType mLoaderType;
    const AssetBundleLocator mLocator;
    const std::string mAssetName;
    const Callback<Ptr<T>> mLoaded;
    const Callback<> mFailed;
    DisposableAsset<T> mLoadResult;
};

namespace AssetDownloader {

bool IsRemoteAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator);
bool NeedDownload(EnumLoaderType loaderType, const AssetBundleLocator& locator);
// True if it exists already; otherwise its download begins.
bool EnsureDownload(EnumLoaderType loaderType, const AssetBundleLocator& locator);
Disposable Download(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                    const Callback<EnumLoaderType, AssetBundleLocator>& downloaded, const Callback<>& failed = nullptr);

// The callback gets none when the bundle has no such asset. Without a name it is the bundle's first.
template <class T>
Disposable LoadRemoteAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator, const std::string& assetName,
                           const Callback<Ptr<T>>& loaded, const Callback<>& failed = nullptr) {
    if (Ref<DownloadJobDescriptor> job = AssetDownloaderSpec::CreateJobDescriptorIfNeedDownload(loaderType, locator))
        return Make<LoadRemoteAssetRequest<T>>(job, loaderType, locator, assetName, loaded, failed)->Send();
    DisposableAsset<T> asset = AssetBundleLoader::LoadAssetAsDisposable<T>(loaderType, locator, assetName);
    loaded(asset.LoomEngineAsset());
    return asset;
}
inline Disposable LoadRemotePrefab(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                   const std::string& assetName, const Callback<Ptr<Template>>& loaded,
                                   const Callback<>& failed = nullptr) {
    return LoadRemoteAsset<Template>(loaderType, locator, assetName, loaded, failed);
}

// ---- groups; one that is unknown or ships with the client needs nothing ----
bool NeedDownloadGroup(EnumLoaderType loaderType, const std::string& groupName);
// True if a remote group is complete; otherwise the missing files are downloaded. False for any other group,
// though that needs nothing; no caller looks at it.
bool EnsureDownloadGroup(EnumLoaderType loaderType, const std::string& groupName, std::optional<int32_t> priority = {});
// Calls back when a remote group is complete, or at the first bundle that fails. For any other group it doesn't call
// back: ask NeedDownloadGroup first.
Disposable DownloadGroup(EnumLoaderType loaderType, const std::string& groupName,
                         const Callback<std::string>& downloaded, std::optional<int32_t> priority = {},
                         const Callback<std::string>& failed = nullptr);

}  // namespace AssetDownloader

namespace ResourceDownloader {

bool EnsureDownload(const Ref<DownloadJobDescriptor>& job);  // true if the file exists; otherwise its download begins
// Doesn't call back if the file exists already: ask DownloadService::IsDownloaded first.
Disposable Download(const Ref<DownloadJobDescriptor>& job, const DownloadCallback& downloaded);

}  // namespace ResourceDownloader
