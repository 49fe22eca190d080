#pragma once
// Sprites by name alone. A table tells which collection holds a sprite; the collection is loaded when one of its sprites
// is first asked for, and given back when the last image that shows one stops doing so.

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/draw/Sprite.h"

class AdvancedImage;

namespace SpriteCollectionManager {

// None for a name that no collection has, also tried without ".png"; then it is logged. Asking counts nothing.
Ref<Sprite> GetSprite(const std::string& spriteName);

// Images do it themselves for the sprites that they begin and cease to show.
void IncreaseSpriteReference(Ptr<Sprite> sprite);
void DecreaseSpriteReference(Ptr<Sprite> sprite);

void AddMemoryResidentCollection();  // loads those that everything uses, for good
void Purge();                        // forgets all of them; they are loaded anew when needed

// An image on a new node of the sprite's name, about the sprite's own pivot, at most so large (0: as large as it is). None
// when there is no such sprite.
Ptr<AdvancedImage> GetAdvancedImageWithPivot(const std::string& name, Ptr<Node> parent, float maxWidth,
                                             float maxHeight);

}  // namespace SpriteCollectionManager

// The table of sprites and their collections, read at its first use. Throws when it can't be read, and tries again.
namespace SpritePathHelperGame {

void Initialize();
std::string GetSpritePathByName(const std::string& spriteName);  // the collection, or an empty text
bool IsInLoacal(const std::string& spriteName);
std::string Write(const OrderedMap<std::string, std::string>& collections);  // the table's file

constexpr const char* File = "SpritesConfig/SpritePathHelper.cfg";  // in the config folder

}  // namespace SpritePathHelperGame

// Loads the style configuration for the style system.
class StyleManagerConfigLoader {
public:
    Ref<Asset> LoadManager();  // none when it is missing
    void Dispose() { mStyleConfigAssetHolder.Dispose(); }

private:
    DisposableAsset<Asset> mStyleConfigAssetHolder;
};
