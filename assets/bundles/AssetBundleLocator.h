#pragma once
// Names of bundles and of their groups. A bundle's name is a relative path in lower case that ends in ".assetbundle":
// "mailsystem/prefab/mailreadview.assetbundle" holds an object template, "hudview/res.assetbundle" what several share.

#include <string>
#include <string_view>

#include "engine/core/Enum.h"

// Each bundle belongs to one of two storages: the UI's, or the one for scenes, battles and sounds.
enum class EnumLoaderType { Ui = 0, Scene = 1 };
ENUM_NAMES(EnumLoaderType, Ui, Scene)

class AssetBundleLocator {
public:
    AssetBundleLocator() = default;
    static AssetBundleLocator Create(std::string name) { return AssetBundleLocator(std::move(name)); }
    // From "UI/Foo" to "ui/foo.assetbundle".
    static AssetBundleLocator CreateWithFix(std::string_view name) { return AssetBundleLocator(Fix(name)); }
    static std::string Fix(std::string_view name);

    const std::string& AssetBundleName() const { return mAssetBundleName; }
    const std::string& ToString() const { return mAssetBundleName; }
    operator std::string_view() const { return mAssetBundleName; }
    bool IsEmpty() const { return mAssetBundleName.empty(); }
    bool operator==(const AssetBundleLocator&) const = default;

private:
    explicit AssetBundleLocator(std::string name) : mAssetBundleName(std::move(name)) {}
    std::string mAssetBundleName;
};

class AssetBundleGroupLocator {
public:
    AssetBundleGroupLocator() = default;
    AssetBundleGroupLocator(EnumLoaderType loaderType, std::string groupName)
        : mGroupName(std::move(groupName)), mLoaderType(loaderType) {}
    static AssetBundleGroupLocator Create(EnumLoaderType loaderType, std::string groupName) {
        return {loaderType, std::move(groupName)};
    }

    const std::string& GroupName() const { return mGroupName; }
    EnumLoaderType LoaderType() const { return mLoaderType; }
    std::string ToString() const { return mGroupName + ":" + EnumText(mLoaderType); }
    bool IsEmpty() const { return mGroupName.empty(); }
    bool operator==(const AssetBundleGroupLocator&) const = default;

private:
    std::string mGroupName;
    EnumLoaderType mLoaderType = EnumLoaderType::Ui;
};

template <>
struct std::hash<AssetBundleLocator> {
    size_t operator()(const AssetBundleLocator& locator) const {
        return std::hash<std::string>()(locator.AssetBundleName());
    }
};
template <>
struct std::hash<AssetBundleGroupLocator> {
    size_t operator()(const AssetBundleGroupLocator& locator) const {
        return std::hash<std::string>()(locator.GroupName());
    }
};
