#pragma once
// Bundles that lie on the content servers until they are needed, alone or in groups; other files by a job of their own.
//
//   load = AssetDownloader::LoadRemotePrefab(EnumLoaderType::Scene, locator, "Director", {this, &HeroCard::OnHero3DLoaded});
//
// What is here already is told, or loaded, before the call returns. Disposing or dropping the handle withdraws the wish and
// gives back what was loaded. A callback that starts the next load may run before its caller holds the handle of the first:
// such a caller looks whether that one is still the latest.

#include "assets/bundles/AssetBundleLoader.h"
#include "assets/download/DownloadRequest.h"

namespace AssetDownloaderSpec {

Ref<DownloadJobDescriptor> CreateJobDescriptor(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                               std::optional<int32_t> priority = {});
// None when it is here, or nowhere.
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
          mAssetBundleLocator(locator),
          mAssetName(std::move(assetName)),
          mLoaded(std::move(loaded)),
          mFailed(std::move(failed)) {}

protected:
    void OnDownloaded(DownloadJob) override {
        mLoadResult = AssetBundleLoader::LoadAssetAsDisposable<T>(mLoaderType, mAssetBundleLocator, mAssetName);
        mLoaded(mLoadResult.LoomEngineAsset());
    }
    void OnDownloadFailed(DownloadJob) override { mFailed(); }
    void OnDisposed() override { mLoadResult = {}; }

private:
    const EnumLoaderType mLoaderType;
    const AssetBundleLocator mAssetBundleLocator;
    const std::string mAssetName;
    const Callback<Ptr<T>> mLoaded;
    const Callback<> mFailed;
    DisposableAsset<T> mLoadResult;
};

namespace AssetDownloader {

bool IsRemoteAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator);
bool NeedDownload(EnumLoaderType loaderType, const AssetBundleLocator& locator);
// True when it is here; else its download begins.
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
// True when all of a remote group is here; else the downloads of the rest begin. False for any other group.
bool EnsureDownloadGroup(EnumLoaderType loaderType, const std::string& groupName, std::optional<int32_t> priority = {});
// Tells once all of a remote group is here, or at the first bundle that can't be had. Of any other group it tells nothing.
Disposable DownloadGroup(EnumLoaderType loaderType, const std::string& groupName,
                         const Callback<std::string>& downloaded, std::optional<int32_t> priority = {},
                         const Callback<std::string>& failed = nullptr);

}  // namespace AssetDownloader

namespace ResourceDownloader {

bool EnsureDownload(const Ref<DownloadJobDescriptor>& job);  // true when the file is here; else its download begins
// Tells nothing when the file is here.
Disposable Download(const Ref<DownloadJobDescriptor>& job, const DownloadCallback& downloaded);

}  // namespace ResourceDownloader
