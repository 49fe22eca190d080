/*
 * Keeps the bundle catalogue in maps, stores five of them as consecutive sections and answers
 * questions by name, digest, group or template. Loading fills the stored maps first and then
 * derives the reverse lookups from the groups and digests. The lookup from bundle to group holds
 * pointers into the group map, so it has to be emptied before the groups are replaced. Settings
 * live in a map of their own that neither loading nor saving touches.
 */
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
// "mailsystem/prefab/mailreadview.assetbundle" is stored as "mailsystem{q}mailreadview{p}". A name
// must not contain "{p}" or "{q}" itself, because reading would expand it.
constexpr ShortForm shortForms[] = {{".assetbundle", "{p}"}, {"/prefab/", "{q}"}};

std::string ReadText(ByteReader& reader) {
    return AssertsStringFormatter::FormatterUnCompress(std::string(reader.Text()));
}
void WriteText(ByteWriter& writer, const std::string& text) {
    writer.Text(AssertsStringFormatter::FormatterCompress(text));
}

// ReadSection and WriteSection pick one of these overloads by the map's value type. An overload
// for a new type has to stand above the templates, or they won't find it.
void Read(ByteReader& reader, std::string& text) { text = ReadText(reader); }
void Read(ByteReader& reader, int32_t& number) { number = reader.Read<int32_t>(); }
void Read(ByteReader& reader, std::vector<std::string>& list) {
    list.resize(reader.Count(1));
    for (std::string& text : list) text = ReadText(reader);
}
// The order and widths must match the Write for groups below: name, location as one byte,
// priority, then the counted bundle names.
void Read(ByteReader& reader, AssetBundleGroupConfig& group) {
    group.Name = ReadText(reader);
    group.Location = static_cast<EnumAssetBundleLocation>(reader.Read<uint8_t>());
    group.Priority = reader.Read<int32_t>();
    // Names are keys of a map inside the group, so a name that occurs twice in the file is held
    // once.
    for (size_t remaining = reader.Count(1); remaining; --remaining) group.AddAssetBundleName(ReadText(reader));
}

void Write(ByteWriter& writer, const std::string& text) { WriteText(writer, text); }
void Write(ByteWriter& writer, int32_t number) { writer.Write(number); }
void Write(ByteWriter& writer, const std::vector<std::string>& list) {
    writer.Write(static_cast<int32_t>(list.size()));
    for (const std::string& text : list) WriteText(writer, text);
}
void Write(ByteWriter& writer, const AssetBundleGroupConfig& group) {
    WriteText(writer, group.Name);
    writer.Write(static_cast<uint8_t>(group.Location));
    writer.Write(group.Priority);
    Write(writer, group.AssetBundleNames());
}

// After an error, the next section is read from where this one stopped.
template <class T>
void ReadSection(ByteReader& reader, const char* name, OrderedMap<std::string, T>& map) {
    try {
        // Entries collect in a local map and replace the real one only when the whole section was
        // read. After an error halfway through, the map still holds what it had before, not half a
        // section.
        OrderedMap<std::string, T> entries;
        for (size_t remaining = reader.Count(2); remaining; --remaining) {  // a key and a value: a byte each, or more
            std::string key = ReadText(reader);
            T value{};
            Read(reader, value);
            entries.Set(key, std::move(value));
        }
        map = std::move(entries);
    } catch (const BytesError& error) {
        Log::Error("Cannot deserialize {0}:{1}", name, error.what());
    }
}

// Mirrors ReadSection: a 32-bit count, then each key followed by its value. A change to one needs
// the same change in the other.
template <class T>
void WriteSection(ByteWriter& writer, const OrderedMap<std::string, T>& map) {
    writer.Write(static_cast<int32_t>(map.Count()));
    for (const auto& [key, value] : map) {
        WriteText(writer, key);
        Write(writer, value);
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
    ByteReader reader(bytes);
    mGroupByBundle.Clear();  // it points into the groups
    // Sections carry no marks of their own in the file, so their order here must equal the order
    // in Save. The names passed along are used only for the log.
    ReadSection(reader, "mGroupConfigs", mGroupConfigs);
    ReadSection(reader, "mDigest2AssetBundleNameMapping", mBundleByDigest);
    ReadSection(reader, "mAssetBundleName2DirectDependencies", mDirectDependencies);
    ReadSection(reader, "mAssetBundleName2AllDependencies", mAllDependencies);
    ReadSection(reader, "mAssetBundleName2SizeMapping", mSizeByBundle);
    // Needs both the groups and the digests, so it comes after the sections. It also runs when one
    // of them failed, with whatever the maps hold then.
    DeriveNames();
}

std::string AssetBundleDatabase::Save() const {
    ByteWriter writer;
    WriteSection(writer, mGroupConfigs);
    WriteSection(writer, mBundleByDigest);
    WriteSection(writer, mDirectDependencies);
    WriteSection(writer, mAllDependencies);
    WriteSection(writer, mSizeByBundle);
    // A member of a local object isn't moved on return by itself; without std::move the whole
    // buffer would be copied.
    return std::move(writer.bytes);
}

// A bundle that several groups or digests name belongs to the last of them.
void AssetBundleDatabase::DeriveNames() {
    for (const auto& [groupName, group] : mGroupConfigs)
        for (const std::string& name : group.AssetBundleNames()) {
            // Stores the address of the group inside mGroupConfigs, not a copy, so it's good only
            // as long as that group stays in place.
            mGroupByBundle.Set(name, &group);
            // Without a slash, rfind gives npos, and adding 1 wraps to 0, so the whole name is
            // kept. "mailsystem/prefab/mailreadview.assetbundle" becomes
            // "mailreadview.assetbundle" here and the key "mailreadview" on the next line.
            const std::string fileName = name.substr(name.rfind('/') + 1);
            mBundleByTemplate.Set(fileName.substr(0, fileName.find('.')), name);
        }
    for (const auto& [digest, name] : mBundleByDigest) mDigestByBundle.Set(name, digest);
}

void AssetBundleDatabase::Clear() {
    // The pointers go before the groups they point to.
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
    // A bundle that no group names has no group to ask, so its location is Undefined rather than
    // Local.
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
    // Gives a pointer into the map, not a copy, and null for a bundle without a record. Callers
    // have to tell null from an empty list.
    return mAllDependencies.Find(name);
}

int32_t AssetBundleDatabase::GetAssetBundleSize(std::string_view name) const { return mSizeByBundle.Get(name); }

int64_t AssetBundleDatabase::GetGroupSize(std::string_view groupName) const {
    // Summed in 64 bits because single sizes are 32-bit: two bundles of 1,500,000,000 make
    // 3,000,000,000, more than an int32_t holds. An unknown group gives 0.
    int64_t size = 0;
    if (const AssetBundleGroupConfig* group = mGroupConfigs.Find(groupName))
        for (const std::string& name : group->AssetBundleNames()) size += GetAssetBundleSize(name);
    return size;
}

// ---- settings of bundles ----

const AssetBundleConfig& AssetBundleDatabase::GetAssetBundleConfig(std::string_view name) const {
    // The fallback isn't the same as a newly made AssetBundleConfig: Default has the policy None,
    // a new one has Forever.
    const AssetBundleConfig* config = mConfigByBundle.Find(name);
    return config ? *config : AssetBundleConfig::Default;
}

std::vector<std::string> AssetBundleDatabase::QueryAssetBundleNameByConfig(const ConfigPredicate& predicate) const {
    std::vector<std::string> found;
    // Goes only through bundles that were given settings. Those that fall back to Default are
    // never offered to the predicate, even if Default would match.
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
    // The name is kept in the group as well as in the key, since code that reaches a group through
    // a pointer doesn't see the key.
    AssetBundleGroupConfig& group = mGroupConfigs[name];
    group.Name = name;
    group.Location = location;
    group.Priority = priority;
    return group;
}

void AssetBundleDatabase::AddDigest2AssetNameMapping(const std::string& name, const std::string& digest) {
    // Both directions are set at once, so questions about digests are answered without a new load,
    // unlike those about a group's bundles.
    mBundleByDigest.Set(digest, name);
    mDigestByBundle.Set(name, digest);
}

void AssetBundleDatabase::AddDirectDependencies(const std::string& name, std::vector<std::string> dependencies) {
    mDirectDependencies.Set(name, std::move(dependencies));
}

void AssetBundleDatabase::AddAllDependencies(const std::string& name, std::vector<std::string> dependencies) {
    // Nothing works this list out from the direct dependencies, so the caller has to pass the
    // complete one.
    mAllDependencies.Set(name, std::move(dependencies));
}
