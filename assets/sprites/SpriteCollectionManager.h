#pragma once
// Finds sprites by their names alone. A table lists the collection of each sprite. A collection is loaded when one of
// its sprites is first requested, and released when no image shows one any more.

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/draw/Sprite.h"

class AdvancedImage;

namespace SpriteCollectionManager {

// With or without ".png". A neutral one, and a line in the log, if no collection has it. It doesn't count as a use.
Ref<Sprite> GetSprite(const std::string& spriteName);

// Images call these by themselves when they begin or stop to show a sprite.
void IncreaseSpriteReference(Ptr<Sprite> sprite);
void DecreaseSpriteReference(Ptr<Sprite> sprite);

void AddMemoryResidentCollection();  // loads the collections that are used everywhere, and keeps them
void Purge();                        // forgets all of them; they are loaded anew when needed

// Creates an image on a new node with the sprite's name, using the sprite's own pivot. It fills this size as far as
// its shape allows; with a 0 it keeps its own. None if there is no such sprite.
Ptr<AdvancedImage> GetAdvancedImageWithPivot(const std::string& name, Ptr<Node> parent, float maxWidth,
                                             float maxHeight);

}  // namespace SpriteCollectionManager

// The table of sprites and their collections, read at its first use. Throws when it can't be read, and tries again.
namespace SpritePathHelperGame {

void Initialize();
std::string GetSpritePathByName(const std::string& spriteName);              // the collection, or an empty text
bool IsInLoacal(const std::string& spriteName);                              // a collection has it
std::string Write(const OrderedMap<std::string, std::string>& collections);  // the table's file

constexpr const char* File = "SpritesConfig/SpritePathHelper.cfg";  // in the config folder

}  // namespace SpritePathHelperGame

// Loads the style configuration for the style system.
class StyleManagerConfigLoader {
public:
    Ref<Asset> LoadManager();  // none when it is missing
    void Dispose() { mStyleConfig.Dispose(); }

private:
    DisposableAsset<Asset> mStyleConfig;
};
