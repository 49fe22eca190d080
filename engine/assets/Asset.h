#pragma once
// What content/ holds: pictures, sounds, texts, settings, object templates. An asset's class is its kind. It has a name
// and stored fields, and those made from a file of their own kind (a picture, a sound) read its bytes:
//
//   class Texture : public Asset {
//       void ListFields(Fields& f) override { f("smooth", Smooth); }
//       void ReadBytes(std::string_view bytes) override { ... }   throws when they are no picture
//   };
//
// Hold a Ref to an asset while you show it: it is destroyed with the last one, even if its bundle was closed before.

#include "engine/object/Fields.h"

class Asset : public Counted {
public:
    virtual void ListFields(Fields& fields) {}
    virtual void ReadBytes(std::string_view bytes) {}  // comes before the fields
    // The same for bytes from a bundle. The packer has tried to read them, so slow work may be put off.
    virtual void ReadPacked(std::string_view bytes) { ReadBytes(bytes); }
    virtual void OnLoaded() {}  // bytes and fields are there
    virtual void OnDestroyed() {}

    const std::string& Name() const { return name; }
    void SetName(std::string newName) { name = std::move(newName); }

private:
    std::string name;
};

// Whoever still shows it shows nothing from now on.
void Destroy(Ptr<Asset> asset);

// Texts and anything else that only its user understands: .txt .json .csv .bytes
class BytesAsset final : public Asset {
public:
    void ReadBytes(std::string_view bytes) override { Bytes = bytes; }

    std::string Bytes;
};

// An asset class by its name, with the endings of the files that are read as such. Lists are written as tables:
// {ASSET(Texture, "png jpg"), ASSET(Material, ""), ...}.
struct AssetType {
    const char* name;
    const char* endings;
    Ref<Asset> (*make)();
};
#define ASSET(Class, endings)                                         \
    AssetType {                                                       \
        #Class, endings, []() -> Ref<Asset> { return Make<Class>(); } \
    }
namespace AssetTypes {
void Add(std::vector<AssetType> table);
const AssetType* Find(std::string_view name);
const AssetType* FindByEnding(std::string_view ending);  // "png"
}  // namespace AssetTypes
