#pragma once
// Shows one asset after another, each from a bundle that may have to be downloaded first: heroes' photos, for instance. The
// asset stays until the next one is asked for.

#include "assets/content/AssetDownloader.h"

template <class T>
class DLCWrapper {
public:
    explicit DLCWrapper(EnumLoaderType loaderType) : mLoaderType(loaderType) {}

    bool NeedDownload(const AssetBundleLocator& locator) const {
        return AssetDownloader::NeedDownload(mLoaderType, locator);
    }
    // The bundle's first asset, or none when it has none. Does nothing for the bundle that was asked for last.
    void Load(const AssetBundleLocator& locator, const Callback<Ptr<T>>& onLoaded) {
        if (locator.IsEmpty() || locator.AssetBundleName() == mABName) return;
        mABName = locator.AssetBundleName();
        Clean();
        const int32_t number = mLoadNumber;
        Disposable load = AssetDownloader::LoadRemoteAsset<T>(mLoaderType, locator, "", onLoaded);
        if (number == mLoadNumber) mAsynLoadDisposable = std::move(load);  // else the callback has gone on to another
    }
    void Clean() {
        ++mLoadNumber;
        mAsynLoadDisposable = {};
    }
    void ResetABName() { mABName.clear(); }  // the same bundle loads again

private:
    const EnumLoaderType mLoaderType;
    Disposable mAsynLoadDisposable;
    std::string mABName;
    int32_t mLoadNumber = 0;
};
