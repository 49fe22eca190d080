#include "assets/bundles/AssetBundleDatabase.h"

#include "engine/core/Log.h"
#include "engine/io/Bytes.h"
#include "engine/text/Parse.h"

const AssetBundleConfig AssetBundleConfig::Default{EnumAssetBundleCachePolicy::None};

// ---- the file: five maps one after the other ----

namespace {

struct ShortForm {
    std::string_view text, stored;
};
constexpr ShortForm shortForms[] = {{".assetbundle", "{p}"}, {"/prefab/", "{q}"}};

std::string ReadText(ByteReader& from) { return AssertsStringFormatter::FormatterUnCompress(std::string(from.Text())); }
void WriteText(ByteWriter& to, const std::string& text) { to.Text(AssertsStringFormatter::FormatterCompress(text)); }

void Read(ByteReader& from, std::string& text) { text = ReadText(from); }
void Read(ByteReader& from, int32_t& number) { number = from.Read<int32_t>(); }
void Read(ByteReader& from, std::vector<std::string>& list) {
    list.resize(from.Count(1));
    for (std::string& text : list) text = ReadText(from);
}
void Read(ByteReader& from, AssetBundleGroupConfig& group) {
    group.Name = ReadText(from);
    group.Location = static_cast<EnumAssetBundleLocation>(from.Read<uint8_t>());
    group.Priority = from.Read<int32_t>();
    for (size_t left = from.Count(1); left; --left) group.AddAssetBundleName(ReadText(from));
}

void Write(ByteWriter& to, const std::string& text) { WriteText(to, text); }
void Write(ByteWriter& to, int32_t number) { to.Write(number); }
void Write(ByteWriter& to, const std::vector<std::string>& list) {
    to.Write(static_cast<int32_t>(list.size()));
    for (const std::string& text : list) WriteText(to, text);
}
void Write(ByteWriter& to, const AssetBundleGroupConfig& group) {
    WriteText(to, group.Name);
    to.Write(static_cast<uint8_t>(group.Location));
    to.Write(group.Priority);
    Write(to, group.AssetBundleNames());
}

// After an error, the next section is read from where this one stopped.
template <class T>
void ReadSection(ByteReader& from, const char* name, OrderedMap<std::string, T>& map) {
    try {
        OrderedMap<std::string, T> fresh;
        for (size_t left = from.Count(2); left; --left) {  // a key and a value: a byte each, or more
            std::string key = ReadText(from);
            T value{};
            Read(from, value);
            fresh.Set(key, std::move(value));
        }
        map = std::move(fresh);
    } catch (const BytesError& error) {
        Log::Error("Cannot deserialize {0}:{1}", name, error.what());
    }
}

template <class T>
void WriteSection(ByteWriter& to, const OrderedMap<std::string, T>& map) {
    to.Write(static_cast<int32_t>(map.Count()));
    for (const auto& [key, value] : map) {
        WriteText(to, key);
        Write(to, value);
    }
}

}  // namespace

std::string AssertsStringFormatter::FormatterCompress(std::string text) {
    for (const ShortForm& form : shortForms) text = Replaced(std::move(text), form.text, form.stored);
    return text;
}

std::string AssertsStringFormatter::FormatterUnCompress(std::string text) {
    for (const ShortForm& form : shortForms) text = Replaced(std::move(text), form.stored, form.text);
    return text;
}

void AssetBundleDatabase::LoadFromStream(Ptr<Stream> stream) {
    std::string bytes = stream->ReadToEnd();
    ByteReader from(bytes);
    mGroupByBundle.Clear();  // it points into the groups
    ReadSection(from, "mGroupConfigs", mGroupConfigs);
    ReadSection(from, "mDigest2AssetBundleNameMapping", mBundleByDigest);
    ReadSection(from, "mAssetBundleName2DirectDependencies", mDirectDependencies);
    ReadSection(from, "mAssetBundleName2AllDependencies", mAllDependencies);
    ReadSection(from, "mAssetBundleName2SizeMapping", mSizeByBundle);
    DeriveNames();
}

std::string AssetBundleDatabase::Save() const {
    ByteWriter to;
    WriteSection(to, mGroupConfigs);
    WriteSection(to, mBundleByDigest);
    WriteSection(to, mDirectDependencies);
    WriteSection(to, mAllDependencies);
    WriteSection(to, mSizeByBundle);
    return std::move(to.bytes);
}

// A bundle that several groups or digests name belongs to the last of them.
void AssetBundleDatabase::DeriveNames() {
    for (const auto& [groupName, group] : mGroupConfigs)
        for (const std::string& name : group.AssetBundleNames()) {
            mGroupByBundle.Set(name, &group);
            const std::string last = name.substr(name.rfind('/') + 1);
            mBundleByTemplate.Set(last.substr(0, last.find('.')), name);
        }
    for (const auto& [digest, name] : mBundleByDigest) mDigestByBundle.Set(name, digest);
}

void AssetBundleDatabase::Clear() {
    mGroupByBundle.Clear();
    mBundleByTemplate.Clear();
    mGroupConfigs.Clear();
    mBundleByDigest.Clear();
    mDigestByBundle.Clear();
    mSizeByBundle.Clear();
}

// ---- questions ----

Ptr<const AssetBundleGroupConfig> AssetBundleDatabase::GetGroupConfigByAssetBundleName(std::string_view name) const {
    return mGroupByBundle.Get(name);
}

Ptr<const AssetBundleGroupConfig> AssetBundleDatabase::GetGroupConfigByGroupName(std::string_view groupName) const {
    return mGroupConfigs.Find(groupName);
}

EnumAssetBundleLocation AssetBundleDatabase::GetLocation(std::string_view name) const {
    Ptr<const AssetBundleGroupConfig> group = GetGroupConfigByAssetBundleName(name);
    return group ? group->Location : EnumAssetBundleLocation::Undefined;
}

std::vector<Ptr<const AssetBundleGroupConfig>> AssetBundleDatabase::QueryGroupConfigs(
    const GroupPredicate& predicate) const {
    std::vector<Ptr<const AssetBundleGroupConfig>> found;
    for (const auto& [name, group] : mGroupConfigs)
        if (predicate(group)) found.push_back(&group);
    return found;
}

std::string AssetBundleDatabase::GetAssetBundleNameByDigest(std::string_view digest) const {
    return mBundleByDigest.Get(digest);
}

std::string AssetBundleDatabase::GetDigestByAssetBundleName(std::string_view name) const {
    return mDigestByBundle.Get(name);
}

std::string AssetBundleDatabase::GetAssetBundleNameByTemplate(std::string_view templateName) const {
    return mBundleByTemplate.Get(templateName);
}

const std::vector<std::string>* AssetBundleDatabase::GetAllDependencies(std::string_view name) const {
    return mAllDependencies.Find(name);
}

int32_t AssetBundleDatabase::GetAssetBundleSize(std::string_view name) const { return mSizeByBundle.Get(name); }

int64_t AssetBundleDatabase::GetGroupSize(std::string_view groupName) const {
    int64_t size = 0;
    if (const AssetBundleGroupConfig* group = mGroupConfigs.Find(groupName))
        for (const std::string& name : group->AssetBundleNames()) size += GetAssetBundleSize(name);
    return size;
}

// ---- settings of bundles ----

const AssetBundleConfig& AssetBundleDatabase::GetAssetBundleConfig(std::string_view name) const {
    const AssetBundleConfig* config = mConfigByBundle.Find(name);
    return config ? *config : AssetBundleConfig::Default;
}

std::vector<std::string> AssetBundleDatabase::QueryAssetBundleNameByConfig(const ConfigPredicate& predicate) const {
    std::vector<std::string> found;
    for (const auto& [name, config] : mConfigByBundle)
        if (predicate(config)) found.push_back(name);
    return found;
}

void AssetBundleDatabase::SetAssetBundleConfig(const std::string& name, const AssetBundleConfig& config) {
    mConfigByBundle.Set(name, config);
}

// ---- building ----

AssetBundleGroupConfig& AssetBundleDatabase::AddGroupConfig(const std::string& name, EnumAssetBundleLocation location,
                                                            int32_t priority) {
    if (AssetBundleGroupConfig* existing = mGroupConfigs.Find(name)) return *existing;
    AssetBundleGroupConfig& group = mGroupConfigs[name];
    group.Name = name;
    group.Location = location;
    group.Priority = priority;
    return group;
}

void AssetBundleDatabase::AddDigest2AssetNameMapping(const std::string& name, const std::string& digest) {
    mBundleByDigest.Set(digest, name);
    mDigestByBundle.Set(name, digest);
}

void AssetBundleDatabase::AddDirectDependencies(const std::string& name, std::vector<std::string> dependencies) {
    mDirectDependencies.Set(name, std::move(dependencies));
}

void AssetBundleDatabase::AddAllDependencies(const std::string& name, std::vector<std::string> dependencies) {
    mAllDependencies.Set(name, std::move(dependencies));
}
