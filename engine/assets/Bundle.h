#pragma once
// A file of packed assets. Each is created when it is first requested, and lives while the bundle is open or anybody
// has a Ref to it. An asset may refer to assets in other bundles: those must be open by then.
//
//   Ref<Bundle> bundle = Make<Bundle>(stream, "common/res");
//   Ref<Sprite> sprite = bundle->Load<Sprite>("icon_gold");

#include "engine/assets/Asset.h"
#include "engine/assets/PackedFields.h"
#include "engine/io/Stream.h"
#include "engine/text/Utf.h"

class Bundle final : public Counted {
public:
    // Others refer to its assets by the name that it is known as, whatever its file says. Throws BytesError when it is
    // no bundle.
    Bundle(Ref<Stream> file, std::string knownAs);
    ~Bundle() override;

    const std::string& Name() const { return name; }
    std::vector<std::string> AssetNames() const;
    // The classes of all that it holds itself: of the components that its templates name, and of each asset.
    std::vector<std::string> Classes() const;
    size_t FieldsSize() const;  // in bytes, of all assets: without pictures, sounds and the like

    // The first one of this class and name, in upper or lower case. None when there is none, or, after a line in the
    // log, when it is damaged.
    template <class T>
    Ref<T> Load(std::string_view assetName) {
        for (Entry& entry : entries)
            if (SameIgnoringCase(entry.name, assetName))
                if (Ptr<T> asset = Cast<T>(LoadEntry(entry)); asset != nullptr) return asset;
        return nullptr;
    }
    // All of a class that were made from the file of this name: the sprites of a picture.
    template <class T>
    std::vector<Ref<T>> LoadParts(std::string_view fileName) {
        std::vector<Ref<T>> parts;
        for (Entry& entry : entries)
            if (entry.file == fileName)
                if (Ptr<T> asset = Cast<T>(LoadEntry(entry)); asset != nullptr) parts.push_back(asset);
        return parts;
    }

private:
    struct Entry {
        std::string name, file;
        const AssetType* type;  // none: a class that this program doesn't have
        uint32_t offset, fieldsLength, bytesLength;
        Ref<Asset> asset;
        bool failed = false;
    };
    struct Outside {
        std::string bundle, asset, type;
    };

    void ReadHeader();
    Ref<Asset> LoadEntry(Entry& entry);
    Ref<Asset> MakeAsset(Entry& entry);
    void Refer(const PackedReference& to, const FieldType& type, void* member);
    Ref<Asset> FindOutside(const Outside& wanted);

    Ref<Stream> file;
    std::string name;
    std::vector<std::string> names;
    std::vector<Outside> outside;
    std::vector<Entry> entries;
};

// What the packer puts into a bundle.
struct PackedAsset {
    Ref<Asset> asset;
    std::string name;   // in this bundle
    std::string file;   // without folder and ending
    std::string bytes;  // of the file it is made from, if it is a picture, a sound or the like
};
// Finds the bundle of an asset that isn't in this one.
using FindBundleOf = std::function<std::string(const Asset& asset)>;
// Adds to `needed` the other bundles that its assets refer to.
std::string PackBundle(const std::string& name, const std::vector<PackedAsset>& assets, const FindBundleOf& bundleOf,
                       std::vector<std::string>& needed);
