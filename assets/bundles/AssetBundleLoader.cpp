/*
 * Finds where bundle files lie and hands out handles that keep the bundles open. One shared state
 * holds two storages, each with its own database and folders, and a single manager of instances
 * for both. A load picks the storage by loader type, opens the listed dependencies and then the
 * bundle, and returns a handle whose release takes those counts back. The storage turns a locator
 * into a package or download path and remembers which files it has found. The remaining functions
 * pass questions on to the chosen storage.
 */
#include "assets/bundles/AssetBundleLoader.h"

#include "assets/bundles/AssetBundleDatabaseValidator.h"
#include "assets/download/DownloadService.h"
#include "assets/resources/ResourceLoader.h"
#include "assets/resources/SpecialDirectories.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/io/Files.h"

namespace {

constexpr bool validationEnabled = false;  // true: checks the databases at the start, for developers
constexpr AssetBundleConfig forever{EnumAssetBundleCachePolicy::Forever};

// Marked as permanent, which nothing acts on yet: they close like any other bundle, and new ones needn't be added.
constexpr const char* foreverUiBundles[] = {
    "common_0/res",
    "common_1/res",
    "common_2/res",
    "imperial_0/res",
    "uieffecttemp/res",
    "common_60/res",
    "common_62/res",
    "common_64/res",
    "common_700/res",
    "uicommon/prefab/busyindicatorgreencircle",
    "uicommon/prefab/busyindicatoryellowcircle",
    "uicommon/prefab/commontips",
    "uicommon/prefab/flyicon",
    "uicommon/prefab/imagetabgroupcell",
    "uicommon/prefab/infodetailcell",
    "uicommon/prefab/infodetailsbtnitem",
    "uicommon/prefab/infodetailsspritem",
    "uicommon/prefab/infodetailsstaritem",
    "uicommon/prefab/playerhead",
    "uicommon/prefab/redpointdigital",
    "uicommon/prefab/uicentertableviewctrl",
    "uicommon/prefab/uitips",
    "uicommon/prefab/uiwindow",
    "uicommon/res",
    "uialertviewitems/prefab/uialertview",
    "hudview/prefab/hudbuildingname",
    "hudview/prefab/hudbuildinglock",
    "hudview/prefab/hudbuildingbubble",
    "hudview/res",
    "hudview/prefab/hudview",
    "herosystem/prefab/herocardsmall",
    "itemview/prefab/itemcard",
    "itemview/prefab/itempresenter",
    "itemview/prefab/itemcardwithamount",
    "itemview/prefab/itemcardwithnumber",
    "itemview/prefab/flyrewardanimationalert",
    "itemview/prefab/itemcardwithnumbercentered",
    "scenetransactionview/prefab/cloudanimview",
    "scenetransactionview/res",
};
constexpr const char* foreverSceneBundles[] = {
    "sounds/res",
    "sounds/prefab/soundconfigprefab",
    "shader_tarnwright/res",
};

// The instances keep references to their storage. Members are destroyed in reverse order, so the
// manager has to stay declared after both storages.
struct LoaderState {
    LoaderState() {
        ui.Initialize(validationEnabled);
        scene.Initialize(validationEnabled);
        // The lists leave out the ending, and Fix adds it: "common_0/res" becomes
        // "common_0/res.assetbundle", the form in which bundles are named elsewhere.
        for (const char* name : foreverUiBundles) ui.SetAssetBundleConfig(AssetBundleLocator::Fix(name), forever);
        for (const char* name : foreverSceneBundles) scene.SetAssetBundleConfig(AssetBundleLocator::Fix(name), forever);
    }

    AssetBundleStorage ui{EnumLoaderType::Ui, "ui_database.cfg", "ui"};
    AssetBundleStorage scene{EnumLoaderType::Scene, "moba_database.cfg", "moba"};
    AssetBundleInstanceManager instances;
};
Slot<LoaderState> loader;

}  // namespace

// ---- storage ----

AssetBundleStorage::AssetBundleStorage(EnumLoaderType loaderType, const char* databaseFile, const std::string& folder)
    : mLoaderType(loaderType) {
    std::string root =
        std::string(LocalSpecialDirectorySpec::LocalBundleFolder) + LocalSpecialDirectorySpec::PlatformName + "/";
    mDatabasePath = root + databaseFile;
    // For the folder "ui", packaged bundles lie in "ui/" and downloaded ones in "ui_remote/", both
    // under the platform's root.
    mPackageFolder = root + folder + "/";
    mDownloadFolder = root + folder + "_remote/";
}

void AssetBundleStorage::Initialize(bool validate) {
    // The flag is set before the database is read, so a second call does nothing, even if the
    // first one failed to read it.
    if (std::exchange(mInitialized, true)) return;
    try {
        LoadFromStream(ResourceLoader::OpenInternalResourceStream(mDatabasePath));
    } catch (const std::exception& error) {
        // A database that can't be read is logged, and the start goes on.
        Log::Error("AssetBundleLoader.LoadDatabase:ex{0}", error.what());
    }
    if (validate && !AssetBundleDatabaseValidatorRunner().Run(*this))
        Log::Error("{0} database validate failed", EnumText(mLoaderType));
}

// The digest is part of the file name, so a bundle whose digest changes gets a new path, and an
// older download isn't taken for it. With the digest "abc", "hudview/res.assetbundle" is stored as
// "hudview/res.assetbundle_abc" in the download folder.
std::string AssetBundleStorage::RemoteResourcePath(const AssetBundleLocator& locator) const {
    return mDownloadFolder + locator.ToString() + "_" + GetDigestByAssetBundleName(locator);
}

std::string AssetBundleStorage::GetResourcePath(const AssetBundleLocator& locator) const {
    switch (GetLocation(locator)) {
        case EnumAssetBundleLocation::Local: return mPackageFolder + locator.ToString();
        case EnumAssetBundleLocation::Remote: return RemoteResourcePath(locator);
        case EnumAssetBundleLocation::Undefined: break;
    }
    return "";
}

// Asks for the file itself each time, without mFoundBundles. An undefined location has an empty
// path and counts as not there.
bool AssetBundleStorage::IsFileThere(const AssetBundleLocator& locator) const {
    std::string path = GetResourcePath(locator);
    if (path.empty()) return false;
    return GetLocation(locator) == EnumAssetBundleLocation::Remote ? ResourceLoader::IsExternalResourceExist(path)
                                                                   : ResourceLoader::IsInternalResourceExist(path);
}

bool AssetBundleStorage::IsAssetBundleExist(const AssetBundleLocator& locator) const {
    // Only files that were found are remembered. A missing one is looked for again at each call,
    // since a download may have brought it by then.
    if (mFoundBundles.contains(locator)) return true;
    if (!IsFileThere(locator)) return false;
    mFoundBundles.insert(locator);
    return true;
}

Ref<Stream> AssetBundleStorage::OpenAssetBundle(const AssetBundleLocator& locator) const {
    // Doesn't rely on the remembered answer, because the file may have gone since it was found.
    if (!IsFileThere(locator)) return nullptr;
    std::string path = GetResourcePath(locator);
    return GetLocation(locator) == EnumAssetBundleLocation::Remote ? ResourceLoader::OpenExternalResourceStream(path)
                                                                   : ResourceLoader::OpenInternalResourceStream(path);
}

void AssetBundleStorage::DeleteDamaged(const AssetBundleLocator& locator) const {
    // Only a downloaded file can be fetched again; one that came with the package is left alone.
    if (GetLocation(locator) != EnumAssetBundleLocation::Remote) return;
    // GetResourcePath is relative to the data folder, but the deletion takes the full path, the
    // same one that GetTheRemoteBundlesCachePath builds.
    DownloadService::DeleteDownloaded(Files::DataFolder() + "/" + GetResourcePath(locator));
    // Otherwise IsAssetBundleExist would go on reporting the deleted file as there.
    mFoundBundles.erase(locator);
}

// ---- loading ----

void AssetBundleLoader::PreLoad() { loader.Get(); }

// The pointers lead into the shared state, so callers don't own them. Null is returned only for a
// value outside the enum.
Ptr<AssetBundleStorage> AssetBundleLoader::GetStorage(EnumLoaderType loaderType) {
    switch (loaderType) {
        case EnumLoaderType::Ui: return &loader->ui;
        case EnumLoaderType::Scene: return &loader->scene;
    }
    return nullptr;
}

// Dependencies are opened before the bundle and released after it.
AssetBundleLoader::Loaded AssetBundleLoader::LoadAssetBundle(EnumLoaderType loaderType,
                                                             const AssetBundleLocator& locator) {
    Ptr<AssetBundleStorage> storage = GetStorage(loaderType);
    AssetBundleInstanceManager& instances = loader->instances;
    // Weak, so that a handle doesn't keep instances alive after a Clear; until then the manager's
    // map holds them.
    std::vector<Weak<AssetBundleInstance>> dependencies;
    // Dependencies are counted at each load, even if the bundle is already open, because each
    // handle releases them again. Two handles on a bundle with one dependency give a direct count
    // of 2 and an indirect count of 2; dropping one handle leaves 1 and 1.
    if (const std::vector<std::string>* names = storage->GetAllDependencies(locator))
        for (const std::string& name : *names)
            dependencies.push_back(instances.LoadAssetBundle(*storage, AssetBundleLocator::Create(name),
                                                             EnumAssetBundleRefType::Indirect));
    Ref<AssetBundleInstance> instance = instances.LoadAssetBundle(*storage, locator, EnumAssetBundleRefType::Direct);

    // Locking fails for an instance that has gone since a Clear, and its release is then skipped.
    // The handle refers to the instances it loaded, not to their names, so it can't lower the
    // count of a newer instance with the same name.
    auto release = [direct = Weak<AssetBundleInstance>(instance), dependencies = std::move(dependencies)] {
        if (Ref<AssetBundleInstance> bundle = direct.Lock())
            loader->instances.UnLoadAssetBundle(bundle, EnumAssetBundleRefType::Direct);
        for (const Weak<AssetBundleInstance>& each : dependencies)
            if (Ref<AssetBundleInstance> dependency = each.Lock())
                loader->instances.UnLoadAssetBundle(dependency, EnumAssetBundleRefType::Indirect);
    };
    // The instance is returned even if its file couldn't be opened, so the loading templates can
    // use it without a check and get no asset from it.
    return {Disposable(std::move(release)), instance};
}

// Includes instances whose file was missing, since they have users too; Loaded tells them apart.
std::vector<Ref<AssetBundleInstance>> AssetBundleLoader::LoadedInstances() {
    return loader->instances.LoadedInstances();
}

// The found files are forgotten as well, so the next question about a bundle looks at the disk
// again.
void AssetBundleLoader::Clear() {
    loader->instances.Clear();
    loader->ui.ClearRuntime();
    loader->scene.ClearRuntime();
}

// ---- questions ----

EnumAssetBundleLocation AssetBundleLoader::GetAssetBundleLocation(EnumLoaderType loaderType,
                                                                  const AssetBundleLocator& locator) {
    return GetStorage(loaderType)->GetLocation(locator);
}

bool AssetBundleLoader::IsSupportedAssetBundle(EnumLoaderType loaderType, const AssetBundleLocator& locator) {
    // The qualified name picks the database's function, which the storage's own one hides. This
    // asks whether the bundle is listed, and the next function whether its file is there.
    return GetStorage(loaderType)->AssetBundleDatabase::IsAssetBundleExist(locator);
}

bool AssetBundleLoader::IsAssetBundleExist(EnumLoaderType loaderType, const AssetBundleLocator& locator) {
    return GetStorage(loaderType)->IsAssetBundleExist(locator);
}

bool AssetBundleLoader::IsGroupExist(EnumLoaderType loaderType, const std::string& groupName) {
    return GetGroupConfigByGroupName(loaderType, groupName) != nullptr;
}

std::vector<Ptr<const AssetBundleGroupConfig>> AssetBundleLoader::QueryGroupConfigs(
    EnumLoaderType loaderType, const AssetBundleDatabase::GroupPredicate& predicate) {
    return GetStorage(loaderType)->QueryGroupConfigs(predicate);
}

Ptr<const AssetBundleGroupConfig> AssetBundleLoader::GetGroupConfigByGroupName(EnumLoaderType loaderType,
                                                                               const std::string& groupName) {
    return GetStorage(loaderType)->GetGroupConfigByGroupName(groupName);
}

std::string AssetBundleLoader::GetDigestByAssetBundleName(EnumLoaderType loaderType,
                                                          const AssetBundleLocator& locator) {
    return GetStorage(loaderType)->GetDigestByAssetBundleName(locator);
}

int64_t AssetBundleLoader::GetGroupSize(EnumLoaderType loaderType, const std::string& groupName) {
    return GetStorage(loaderType)->GetGroupSize(groupName);
}

int32_t AssetBundleLoader::GetAssetBundleSize(EnumLoaderType loaderType, const AssetBundleLocator& locator) {
    return GetStorage(loaderType)->GetAssetBundleSize(locator);
}

// Doesn't look at the bundle's location, so it gives the download path even before anything is
// there.
std::string LoaderConfig::GetTheRemoteBundlesCachePath(EnumLoaderType loaderType, const AssetBundleLocator& locator) {
    return Files::DataFolder() + "/" + AssetBundleLoader::GetStorage(loaderType)->RemoteResourcePath(locator);
}
