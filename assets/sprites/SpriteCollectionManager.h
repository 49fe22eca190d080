#pragma once
// Sprites by name alone. A table tells which collection holds a sprite; the collection is loaded when one of its sprites
// is first asked for, and given back when the last image that shows one stops doing so.

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/ui/Image.h"

namespace SpriteCollectionManager {

// None for a name that no collection has, also tried without ".png"; then it is logged. Asking counts nothing.
Ref<Sprite> GetSprite(const std::string& spriteName);

// Called by images for the sprite that they begin or cease to show.
void IncreaseSpriteReference(Ptr<Sprite> sprite);
void DecreaseSpriteReference(Ptr<Sprite> sprite);

void AddMemoryResidentCollection();  // loads those that everything uses, for good
void Purge();                        // forgets all of them; they are loaded anew when needed

// Makes the image show a sprite about the sprite's own pivot, at most so large; false when there is no such sprite.
bool ShowWithPivot(Ptr<Image> image, const std::string& spriteName, float maxWidth, float maxHeight);

// The same on a new node of the sprite's name.
template <class AdvancedImage>
Ptr<AdvancedImage> GetAdvancedImageWithPivot(const std::string& name, Ptr<Node> parent, float maxWidth,
                                             float maxHeight) {
    Ref<Node> node = Node::CreateRect(name, parent);
    Ptr<AdvancedImage> image = node->Add<AdvancedImage>();
    if (ShowWithPivot(image, name, maxWidth, maxHeight)) return image;
    Destroy(node);
    return nullptr;
}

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
