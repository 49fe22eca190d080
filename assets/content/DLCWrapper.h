#pragma once
// Shows one asset at a time, each from a bundle that may have to be downloaded first, such as heroes' photos. The asset
// is kept until the next one is requested.

#include "assets/content/AssetDownloader.h"

template <class T>
class DLCWrapper {
public:
    explicit DLCWrapper(EnumLoaderType loaderType) : mLoaderType(loaderType) {}

    bool NeedDownload(const AssetBundleLocator& locator) const {
        return AssetDownloader::NeedDownload(mLoaderType, locator);
    }
    // Gives the bundle's first asset, or none. Does nothing if the same bundle was requested last, unless its download
    // has failed.
    void Load(const AssetBundleLocator& locator, const Callback<Ptr<T>>& onLoaded) {
        if (locator.IsEmpty() || locator.AssetBundleName() == mBundleName) return;
        mBundleName = locator.AssetBundleName();
        Clean();
        const int32_t number = mLoadNumber;
        Disposable load =
            AssetDownloader::LoadRemoteAsset<T>(mLoaderType, locator, "", onLoaded, [this] { ResetABName(); });
        if (number == mLoadNumber) mLoad = std::move(load);  // else the callback has gone on to another
    }
    void Clean() {
        ++mLoadNumber;
        mLoad = {};
    }
    void ResetABName() { mBundleName.clear(); }  // after Clean, so that the same bundle can load again

private:
    const EnumLoaderType mLoaderType;
    Disposable mLoad;
    std::string mBundleName;
    int32_t mLoadNumber = 0;
};
