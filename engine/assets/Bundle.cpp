/*
 * Reads and writes bundles, files that hold many assets behind one header. Opening one reads and
 * checks the header alone; an asset is made when it is first asked for, together with what it
 * refers to, and is then kept in its entry. Open bundles are listed by name so that references can
 * lead from one to another, which needs the other one to be open by then. Packing puts the header
 * together last, since names and outside references turn up only while the assets are packed.
 */
#include "engine/assets/Bundle.h"

#include <algorithm>

#include "engine/assets/PackedTree.h"
#include "engine/assets/Template.h"
#include "engine/core/LiveObjects.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"

namespace {

// The file: magic, length of the header, header, then each asset's fields and bytes at its offset behind the header.
constexpr uint32_t magic = 0x324E424B;  // "KBN2"
// Magic and length take four bytes each.
constexpr uint32_t headerPlace = 8;
constexpr uint32_t longestHeader = 1 << 20;
constexpr size_t longestName = 200;  // each node copies that of its tag
// The fewest bytes of an entry in each list: a text has at least one.
constexpr size_t leastOfName = 1, leastOfOutside = 3, leastOfEntry = 3 + 3 * sizeof(uint32_t);

// Not owned: a bundle's constructor puts it in and its destructor takes it out.
Slot<std::unordered_map<std::string, Bundle*>> openBundles;

// Each asset is made while the one that refers to it is: too many within one another would overflow the stack.
class Nesting {
public:
    // Throws before it counts, since no destructor runs for an object whose constructor threw.
    // With 100 assets within one another, the next is refused.
    Nesting() {
        if (depth == deepest) throw BytesError("assets that hold one another too deep");
        ++depth;
    }
    Nesting(const Nesting&) = delete;
    ~Nesting() { --depth; }

private:
    static constexpr int deepest = 100;
    // One count for all bundles, because references lead from one to another.
    static inline int depth = 0;
};

std::string HeaderOf(Stream& file) {
    std::string start(headerPlace, '\0');
    if (file.ReadFully(start.data(), start.size()) != start.size()) throw BytesError("a bundle without a header");
    ByteReader reader(start);
    if (reader.Read<uint32_t>() != magic) throw BytesError("this is no bundle");
    const uint32_t length = reader.Read<uint32_t>();
    // Checked before the memory is taken, so that a wrong length can't ask for gigabytes.
    if (length > longestHeader || length > file.Length()) throw BytesError("a bundle's header that is too long");
    std::string header(length, '\0');
    if (file.ReadFully(header.data(), length) != length) throw BytesError("a bundle's header that is cut off");
    return header;
}

}  // namespace

// ---- reading ----

Bundle::Bundle(Ref<Stream> file, std::string knownAs) : file(std::move(file)), name(std::move(knownAs)) {
    // If this throws, the bundle isn't listed yet, and no pointer to it stays behind.
    ReadHeader();
    // A later bundle of the same name takes the place of the earlier one.
    openBundles.Get()[name] = this;
}

Bundle::~Bundle() {
    if (!openBundles.IsFilled()) return;
    auto entry = openBundles->find(name);
    // Another of this name may have been opened since.
    if (entry != openBundles->end() && entry->second == this) openBundles->erase(entry);
}

void Bundle::ReadHeader() {
    const std::string header = HeaderOf(*file);
    const uint32_t dataPlace = headerPlace + static_cast<uint32_t>(header.size());
    ByteReader in(header);
    in.Text();  // the name that it was packed under
    names.resize(in.Count(leastOfName));
    for (std::string& each : names) {
        each = in.Text();
        if (each.size() > longestName) throw BytesError("a bundle with a name that is too long");
    }
    outside.resize(in.Count(leastOfOutside));
    for (Outside& each : outside) {
        each.bundle = in.Text();
        each.asset = in.Text();
        each.type = in.Text();
    }
    entries.resize(in.Count(leastOfEntry));
    int64_t size = dataPlace;  // no two share bytes: a small file would fill all memory
    for (Entry& entry : entries) {
        entry.name = in.Text();
        entry.file = in.Text();
        // Null for a class that this program lacks: the bundle still opens, and the entry fails
        // only when it is loaded.
        entry.type = AssetTypes::Find(in.Text());
        entry.offset = in.Read<uint32_t>();
        entry.fieldsLength = in.Read<uint32_t>();
        entry.bytesLength = in.Read<uint32_t>();
        // In 64 bits, as the sum of two 32-bit lengths could wrap round to a small one.
        const int64_t length = int64_t{entry.fieldsLength} + entry.bytesLength;
        size += length;
        if (size > file->Length() || int64_t{dataPlace} + entry.offset + length > file->Length())
            throw BytesError("a bundle that is cut off");
        // From here on it counts from the file's start: with a header of 100 bytes, offset 20
        // becomes 128.
        entry.offset += dataPlace;
    }
}

std::vector<std::string> Bundle::AssetNames() const {
    std::vector<std::string> assetNames;
    for (const Entry& entry : entries) assetNames.push_back(entry.name);
    return assetNames;
}

std::vector<std::string> Bundle::Classes() const {
    std::vector<std::string> classes;
    for (const std::string& each : names)  // fields and tags have theirs there, too
        if (ComponentTypes::Find(each)) classes.push_back(each);
    // A class comes once for each entry of it, so the list can hold duplicates.
    for (const Entry& entry : entries)
        if (entry.type) classes.emplace_back(entry.type->name);
    return classes;
}

size_t Bundle::FieldsSize() const {
    size_t size = 0;
    for (const Entry& entry : entries) size += entry.fieldsLength;
    return size;
}

Ref<Asset> Bundle::LoadEntry(Entry& entry) {
    // An asset still in the making is returned as it is, which ends circles of references. A
    // failed one is not tried again.
    if (entry.asset != nullptr || entry.failed) return entry.asset;
    entry.failed = !Guard("loading " + entry.name + " from " + name, [&] { entry.asset = MakeAsset(entry); });
    // MakeAsset enters the asset before it is complete, so a failure has to take it out again.
    if (entry.failed) entry.asset = nullptr;
    return entry.asset;
}

Ref<Asset> Bundle::MakeAsset(Entry& entry) {
    if (!entry.type) throw BytesError("this program doesn't have its class");
    const Nesting within;
    // Fields and bytes are read in one go, before any reference is followed: loading another asset
    // moves the file's position.
    std::string data(size_t{entry.fieldsLength} + entry.bytesLength, '\0');
    file->SetPosition(entry.offset);
    if (file->ReadFully(data.data(), data.size()) != data.size()) throw BytesError("it is cut off");

    Ref<Asset> asset = entry.type->make();
    entry.asset = asset;  // what it refers to may refer back
    asset->SetName(entry.name);
    if (entry.bytesLength) asset->ReadPacked(std::string_view(data).substr(entry.fieldsLength));
    ByteReader fields(std::string_view(data).substr(0, entry.fieldsLength));
    auto refer = [this](const PackedReference& to, const FieldType& type, void* member) { Refer(to, type, member); };
    // A template holds a tree of nodes instead of a flat list of fields, so it is unpacked
    // differently. Both ways fill references through refer.
    if (Ptr<Template> made = Cast<Template>(asset); made != nullptr)
        made->SetTree(UnpackTree(names, refer, fields));
    else
        FieldUnpacker(names, refer).Unpack(FieldList(*asset), fields);
    // If A and B refer to each other and A is loaded first, B gets here while the A it holds is
    // still being filled. So OnLoaded can't count on referred assets being complete.
    asset->OnLoaded();
    return asset;
}

// A number beyond its list falls through to the throw, which fails the asset that refers. An asset
// that is there but couldn't be loaded gives null instead, and the one that refers to it still
// loads.
void Bundle::Refer(const PackedReference& to, const FieldType& type, void* member) {
    Ref<Asset> asset;
    if (to.kind == PackedReference::ToAsset && to.number < entries.size())
        asset = LoadEntry(entries[to.number]);
    else if (to.kind == PackedReference::ToOutside && to.number < outside.size())
        asset = FindOutside(outside[to.number]);
    else if (to.kind != PackedReference::None)
        throw BytesError("a reference to an asset that isn't there");
    type.setReference(member, asset.Raw());
}

// Name and class must both match, so assets of different classes can share a name. If the bundle
// isn't open or has no such asset, the reference becomes null with a warning, and loading goes on.
Ref<Asset> Bundle::FindOutside(const Outside& wanted) {
    auto found = openBundles->find(wanted.bundle);
    if (found != openBundles->end())
        for (Entry& entry : found->second->entries)
            if (entry.name == wanted.asset && entry.type && entry.type->name == wanted.type)
                return found->second->LoadEntry(entry);
    Log::Warning("{0} shows {1} from {2}, which isn't open", name, wanted.asset, wanted.bundle);
    return nullptr;
}

// ---- writing ----

namespace {

// The constructor packs all assets into separate buffers, and Finish joins these into the file.
// Finish moves only its own buffer out.
class BundlePacker {
public:
    BundlePacker(const std::vector<PackedAsset>& assets, const FindBundleOf& bundleOf, std::vector<std::string>& needed)
        : bundleOf(bundleOf), needed(needed) {
        // All get their numbers before the first is packed, so that an asset can refer to one
        // further down the list.
        for (uint32_t i = 0; i < assets.size(); ++i) places[assets[i].asset.Raw()] = {PackedReference::ToAsset, i};
        for (const PackedAsset& each : assets) Add(each);
    }

    // Writes in the order in which ReadHeader reads: the bundle's name, then names, outside assets
    // and entries, each list behind its count.
    std::string Finish(const std::string& name) {
        ByteWriter header, whole;
        header.Text(name);
        header.Write(static_cast<int32_t>(names.names.size()));
        for (const std::string& each : names.names) header.Text(each);
        header.Write(static_cast<int32_t>(outsideCount));
        header.Put(outside.bytes);
        header.Write(static_cast<int32_t>(entryCount));
        header.Put(entries.bytes);
        whole.Write(magic);
        whole.Write(static_cast<uint32_t>(header.bytes.size()));
        whole.Put(header.bytes);
        whole.Put(data.bytes);
        return std::move(whole.bytes);
    }

private:
    void Add(const PackedAsset& packed) {
        Asset& asset = *packed.asset;
        const AssetType* type = AssetTypes::Find(TypeName(typeid(asset)));
        const auto refer = [this](Counted* object) { return Refer(object); };
        ByteWriter fields;
        if (Ptr<Template> made = Cast<Template>(packed.asset); made != nullptr)
            PackTree(made->Tree(), names, refer, fields);
        else
            FieldPacker(names, refer).Pack(FieldList(asset), FieldList(*type->make()), fields);
        entries.Text(packed.name);
        entries.Text(packed.file);
        entries.Text(type->name);
        // Taken before the two Puts below, so it is where this asset starts: after assets of 30
        // and 50 bytes, the third gets 80. The fields go first, as MakeAsset splits them off the
        // front.
        entries.Write(static_cast<uint32_t>(data.bytes.size()));
        entries.Write(static_cast<uint32_t>(fields.bytes.size()));
        entries.Write(static_cast<uint32_t>(packed.bytes.size()));
        data.Put(fields.bytes);
        data.Put(packed.bytes);
        ++entryCount;
    }

    PackedReference Refer(Counted* object) {
        if (!object) return {};
        // The number is used up only if the object is new; a second reference finds the same place
        // again. The first outside asset gets 0, the next 1.
        const auto [place, isNew] =
            places.try_emplace(object, PackedReference{PackedReference::ToOutside, outsideCount});
        if (isNew) AddOutside(dynamic_cast<const Asset&>(*object));
        return place->second;
    }

    void AddOutside(const Asset& asset) {
        const std::string from = bundleOf(asset);
        // A bundle is named once, however many of its assets are used.
        if (std::find(needed.begin(), needed.end(), from) == needed.end()) needed.push_back(from);
        outside.Text(from);
        outside.Text(asset.Name());
        outside.Text(TypeName(typeid(asset)));
        ++outsideCount;
    }

    const FindBundleOf& bundleOf;
    std::vector<std::string>& needed;
    NameTable names;
    std::unordered_map<const Counted*, PackedReference> places;
    // Kept apart because they grow side by side during packing, while in the file one follows the
    // other.
    ByteWriter outside, entries, data;
    uint32_t outsideCount = 0, entryCount = 0;
};

}  // namespace

// Adds to needed the bundles that have to be open for the outside references to be found; what the
// caller had in it stays.
std::string PackBundle(const std::string& name, const std::vector<PackedAsset>& assets, const FindBundleOf& bundleOf,
                       std::vector<std::string>& needed) {
    return BundlePacker(assets, bundleOf, needed).Finish(name);
}
