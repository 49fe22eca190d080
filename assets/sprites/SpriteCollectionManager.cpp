/*
 * Finds a sprite's collection in a table, loads that collection's bundle at first need and counts
 * the images that use it. GetSprite goes from the table through LoadCollection to LoadSprite.
 * Images report through two callbacks, which raise and lower the count, and the record is removed
 * when it reaches 0. The loaded collections and the table are shared by all functions here and are
 * kept in two separate slots, so a purge of the collections leaves the table in place.
 */
#include "assets/sprites/SpriteCollectionManager.h"

#include "assets/resources/ResourceLoader.h"
#include "assets/resources/SpecialDirectories.h"
#include "engine/core/Missing.h"
#include "engine/core/Slot.h"
#include "engine/io/Bytes.h"
#include "engine/text/Parse.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/basic/logging/QNLogger.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/effects/NeutralPicture.h"

namespace {

// One loaded collection. Removing the record drops its hold on the bundle and on the sprites
// together.
struct SpriteCollectionInfo {
    int32_t users = 0;  // images that show one of its sprites
    AssetBundleLoader::Loaded bundle;
    std::unordered_map<std::string, Ref<Sprite>> sprites;  // only those that were asked for: most are never shown
};

struct Collections {
    Collections();
    OrderedMap<std::string, SpriteCollectionInfo> byName;
};
Slot<Collections> collections;

// From now on images report which sprites they show.
Collections::Collections() {
    // Set by the constructor, so images are counted once a Collections exists. Purge constructs a
    // new one and thereby sets the same callbacks again.
    AdvancedImage::SpriteOnUseCallback() = [](const Ref<Sprite>& sprite) {
        // Not while the program ends: it would load the collection again.
        if (collections.IsFilled()) SpriteCollectionManager::IncreaseSpriteReference(sprite);
    };
    // No check is needed here, as DecreaseSpriteReference makes it itself.
    AdvancedImage::SpriteOnUnUseCallback() = [](const Ref<Sprite>& sprite) {
        SpriteCollectionManager::DecreaseSpriteReference(sprite);
    };
}

Slot<OrderedMap<std::string, std::string>> spriteMapping;

// Our content only has the first. Pictures that are put into the others stay loaded, too.
constexpr const char* residentCollections[] = {"common_0", "common_1", "common_2", "common_60"};

AssetBundleLocator LocatorOf(const std::string& collectionName) {
    // The collection "common_0" gives "common_0/prefab/common_0".
    return AssetBundleLocator::CreateWithFix(collectionName + "/prefab/" + collectionName);
}

// Returns the record, loading the bundle if there is none yet. It doesn't change the count: a new
// record begins with 0 users. The pointer must not be kept, as the record goes away with its last
// user.
SpriteCollectionInfo* LoadCollection(const std::string& collectionName) {
    if (SpriteCollectionInfo* loaded = collections->byName.Find(collectionName)) return loaded;
    AssetBundleLoader::Loaded bundle =
        AssetBundleLoader::LoadAssetBundle(EnumLoaderType::Ui, LocatorOf(collectionName));
    // The record is only added after this test, so a failed collection isn't remembered and the
    // next request tries again.
    if (!bundle.instance->Loaded()) {
        QNLogger::LogError("collection {0} not found", collectionName);
        return nullptr;
    }
    SpriteCollectionInfo& collection = collections->byName[collectionName];
    collection.bundle = std::move(bundle);
    return &collection;
}

Ref<Sprite> LoadSprite(const std::string& collectionName, const std::string& spriteName) {
    SpriteCollectionInfo* collection = LoadCollection(collectionName);
    if (!collection) return nullptr;
    // Creates an empty place for a new name. If the bundle doesn't have the sprite, the place
    // stays empty and the next request asks the bundle again.
    Ref<Sprite>& sprite = collection->sprites[spriteName];
    if (!sprite) sprite = collection->bundle.instance->LoadAsset<Sprite>(spriteName);
    return sprite;
}

std::string WithoutPng(std::string name) { return Replaced(std::move(name), ".png", ""); }

// By exactly this name; none if no collection has it.
Ref<Sprite> SpriteNamed(const std::string& name) {
    const std::string collection = SpritePathHelperGame::GetSpritePathByName(name);
    return collection.empty() ? nullptr : LoadSprite(collection, name);
}

}  // namespace

// ---- sprites ----

Ref<Sprite> SpriteCollectionManager::GetSprite(const std::string& spriteName) {
    if (spriteName.empty()) return nullptr;
    // The exact name goes first, so a sprite that is listed with ".png" keeps it. If "hero.png"
    // isn't listed, "hero" is looked up.
    const std::string name = SpritePathHelperGame::IsInLoacal(spriteName) ? spriteName : WithoutPng(spriteName);
    if (Ref<Sprite> sprite = SpriteNamed(name)) return sprite;
    TellMissing("picture", name);
    // The neutral picture takes the same way through table and bundle, so the result can still be
    // null if it is missing as well.
    return SpriteNamed(NeutralPicture::Name);
}

void SpriteCollectionManager::IncreaseSpriteReference(Ptr<Sprite> sprite) {
    if (!sprite) return;
    // The table or the bundle may fail to load here. The image that reports its sprite then goes
    // on, and the failure is only logged.
    try {
        std::string collection = SpritePathHelperGame::GetSpritePathByName(sprite->Name());
        if (collection.empty()) return;
        // Loads the collection again if it was released or purged since the sprite was fetched.
        if (SpriteCollectionInfo* info = LoadCollection(collection)) ++info->users;
    } catch (const std::exception& error) {
        QNLogger::LogError("Bad picture {0}: {1}", sprite->Name(), error.what());
    }
}

void SpriteCollectionManager::DecreaseSpriteReference(Ptr<Sprite> sprite) {
    if (!sprite || !collections.IsFilled()) return;
    std::string collection = SpritePathHelperGame::GetSpritePathByName(sprite->Name());
    // Only looks the collection up: loading one just to release it would be pointless.
    SpriteCollectionInfo* info = collections->byName.Find(collection);
    if (!info) return;
    --info->users;
    // Going from 2 users to 1 keeps the collection; from 1 to 0 removes it, with the sprites that
    // were fetched but never shown.
    if (info->users == 0) collections->byName.Remove(collection);
}

void SpriteCollectionManager::AddMemoryResidentCollection() {
    for (const char* name : residentCollections) {
        // Asked first because LoadCollection would log an error for each collection that the
        // content lacks.
        if (!AssetBundleLoader::IsAssetBundleExist(EnumLoaderType::Ui, LocatorOf(name)))
            continue;  // it has no pictures
        // Adds a use that no image gives back, so the count doesn't return to 0 when the last
        // image stops showing a sprite.
        if (SpriteCollectionInfo* info = LoadCollection(name)) ++info->users;
    }
}

// Only tests call it. Images that show a sprite meanwhile aren't counted any more.
void SpriteCollectionManager::Purge() { collections.Get() = {}; }

Ptr<AdvancedImage> SpriteCollectionManager::GetAdvancedImageWithPivot(const std::string& name, Ptr<Node> parent,
                                                                      float maxWidth, float maxHeight) {
    Ref<Sprite> sprite = GetSprite(name);
    // GetSprite replaces a missing sprite by the neutral one, which counts as missing here. No
    // node has been created at this point.
    if (!sprite || NeutralPicture::Is(sprite)) return nullptr;
    Ref<Node> node = Node::CreateRect(name, parent);
    Ptr<AdvancedImage> image = node->Add<AdvancedImage>();
    image->SetSprite(sprite);
    image->SetNativeSize();
    Vector2 size = sprite->Size();
    // The sprite's pivot is in the units of its size, the node's is a fraction: {32, 16} in a
    // sprite of 64 by 64 becomes {0.5, 0.25}.
    node->SetPivot({sprite->Pivot().x / size.x, sprite->Pivot().y / size.y});
    if (maxWidth > 0 && maxHeight > 0) {
        // The smaller ratio keeps the shape and fits both limits. A sprite of 200 by 100 in 100 by
        // 100 gets 0.5 and appears as 100 by 50; one of 50 by 50 is enlarged by 2.
        float scale = std::min(maxWidth / size.x, maxHeight / size.y);
        node->SetLocalScale({scale, scale, scale});
    }
    return image;
}

// ---- the table ----

void SpritePathHelperGame::Initialize() {
    if (spriteMapping.IsFilled()) return;
    std::string path = std::string(LocalSpecialDirectorySpec::ConfigFolder) + File;
    std::string bytes = ResourceLoader::OpenInternalResourceStream(path)->ReadToEnd();
    ByteReader from(bytes);
    // Filled apart from the slot and moved there at the end. If reading throws halfway, the slot
    // stays empty and the next call starts over, instead of using half a table.
    OrderedMap<std::string, std::string> mapping;
    for (size_t remaining = from.Count(2); remaining; --remaining) {
        std::string sprite(from.Text());
        // If a sprite is listed twice, its last collection counts.
        mapping[sprite] = from.Text();
    }
    spriteMapping.Get() = std::move(mapping);
}

// The counterpart of Initialize: the count, then sprite and collection in turn. A change of the
// layout must be made in both.
std::string SpritePathHelperGame::Write(const OrderedMap<std::string, std::string>& table) {
    ByteWriter writer;
    writer.Write(static_cast<int32_t>(table.Count()));
    for (const auto& [sprite, collection] : table) {
        writer.Text(sprite);
        writer.Text(collection);
    }
    // A member isn't moved by a plain return, so this spares a copy of the whole table.
    return std::move(writer.bytes);
}

std::string SpritePathHelperGame::GetSpritePathByName(const std::string& spriteName) {
    Initialize();
    return spriteMapping->Get(spriteName);
}

bool SpritePathHelperGame::IsInLoacal(const std::string& spriteName) {
    Initialize();
    return spriteMapping->Has(spriteName);
}

// ---- styles ----

Ref<Asset> StyleManagerConfigLoader::LoadManager() {
    CriticalEvent::Trace(CriticalEventType::Preload, "StyleConfigManager LoadManager.");
    // The member holds on to the loaded asset until Dispose, so this loader should live as long as
    // the configuration is in use.
    mStyleConfig = AssetBundleLoader::LoadAssetAsDisposable<Asset>(
        EnumLoaderType::Ui, AssetBundleLocator::CreateWithFix("uicommon/res"), "StyleConfigManager");
    return mStyleConfig.LoomEngineAsset();
}
