#pragma once
// The list of all bundles with their groups, digests, dependencies and sizes, read from one file for each loader type.

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Enum.h"
#include "engine/core/OrderedMap.h"
#include "engine/io/Stream.h"

enum class EnumAssetBundleLocation : uint8_t {
    Undefined = 0,
    Local = 1,   // in the application's package
    Remote = 2,  // on the content server
};
ENUM_NAMES(EnumAssetBundleLocation, Undefined, Local, Remote)

enum class EnumAssetBundleCachePolicy { Forever = 0, None = 1 };

struct AssetBundleGroupConfig {
    std::string Name;
    EnumAssetBundleLocation Location = EnumAssetBundleLocation::Undefined;
    int32_t Priority = 0;  // of its downloads

    std::vector<std::string> AssetBundleNames() const { return mNames.Keys(); }
    bool HasAssetBundleName(std::string_view name) const { return mNames.Has(name); }
    void AddAssetBundleName(const std::string& name) { mNames.Set(name, true); }

private:
    OrderedMap<std::string, bool> mNames;
};

// Settings of one bundle while the program runs. Nothing acts on them: every bundle closes with its last user.
struct AssetBundleConfig {
    EnumAssetBundleCachePolicy CachePolicy = EnumAssetBundleCachePolicy::Forever;
    static const AssetBundleConfig Default;  // of a bundle without settings of its own: None
};

class AssetBundleDatabase {
public:
    // A section that can't be read is logged and left out.
    void LoadFromStream(Ptr<Stream> stream);
    std::string Save() const;
    void Clear();  // all but the dependencies and the settings

    // ---- questions; names that aren't known answer none, 0 or an empty text ----
    std::vector<std::string> AssetBundleNames() const { return mGroupByBundle.Keys(); }
    std::vector<std::string> GroupNames() const { return mGroupConfigs.Keys(); }
    size_t DigestCount() const { return mDigestByBundle.Count(); }
    size_t DependencyRecordCount() const { return mAllDependencies.Count(); }
    bool IsAssetBundleExist(std::string_view name) const { return mGroupByBundle.Has(name); }
    Ptr<const AssetBundleGroupConfig> GetGroupConfigByAssetBundleName(std::string_view name) const;
    Ptr<const AssetBundleGroupConfig> GetGroupConfigByGroupName(std::string_view groupName) const;
    EnumAssetBundleLocation GetLocation(std::string_view name) const;
    using GroupPredicate = std::function<bool(const AssetBundleGroupConfig&)>;
    std::vector<Ptr<const AssetBundleGroupConfig>> QueryGroupConfigs(const GroupPredicate& predicate) const;
    std::string GetAssetBundleNameByDigest(std::string_view digest) const;  // only tests call it
    std::string GetDigestByAssetBundleName(std::string_view name) const;
    // By the last part of its name alone: "mailreadview" gives "mailsystem/prefab/mailreadview.assetbundle". No two
    // templates of the UI share it.
    std::string GetAssetBundleNameByTemplate(std::string_view templateName) const;
    // Every bundle that must be loaded before this one.
    const std::vector<std::string>* GetAllDependencies(std::string_view name) const;
    int32_t GetAssetBundleSize(std::string_view name) const;
    int64_t GetGroupSize(std::string_view groupName) const;

    // ---- settings ----
    const AssetBundleConfig& GetAssetBundleConfig(std::string_view name) const;
    using ConfigPredicate = std::function<bool(const AssetBundleConfig&)>;
    std::vector<std::string> QueryAssetBundleNameByConfig(const ConfigPredicate& predicate) const;
    void SetAssetBundleConfig(const std::string& name, const AssetBundleConfig& config);
    void RemoveAssetBundleConfig(std::string_view name) { mConfigByBundle.Remove(name); }

    // ---- building one; a group's bundles count for the questions above after the next load ----
    // A group that exists keeps its location and priority.
    AssetBundleGroupConfig& AddGroupConfig(const std::string& name, EnumAssetBundleLocation location, int32_t priority);
    void AddDigest2AssetNameMapping(const std::string& name, const std::string& digest);
    void AddDirectDependencies(const std::string& name, std::vector<std::string> dependencies);
    void AddAllDependencies(const std::string& name, std::vector<std::string> dependencies);
    void SetAssetBundleSize(const std::string& name, int32_t size) { mSizeByBundle.Set(name, size); }

private:
    using Texts = OrderedMap<std::string, std::string>;
    using TextLists = OrderedMap<std::string, std::vector<std::string>>;

    void DeriveNames();

    OrderedMap<std::string, AssetBundleGroupConfig> mGroupConfigs;
    Texts mBundleByDigest;
    TextLists mDirectDependencies;  // only stored: loading needs all of them
    TextLists mAllDependencies;
    OrderedMap<std::string, int32_t> mSizeByBundle;
    // Worked out from the first two.
    Texts mDigestByBundle;
    OrderedMap<std::string, const AssetBundleGroupConfig*> mGroupByBundle;
    Texts mBundleByTemplate;
    // Not stored.
    OrderedMap<std::string, AssetBundleConfig> mConfigByBundle;
};

// The short forms in which often used parts of names are stored.
namespace AssertsStringFormatter {
std::string FormatterCompress(std::string text);
std::string FormatterUnCompress(std::string text);
}  // namespace AssertsStringFormatter
