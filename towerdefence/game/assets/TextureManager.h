#pragma once
// Pictures from bundles of their own, which reach their image a frame after they were asked for.
// Nobody uses them yet.

#include "engine/draw/Sprite.h"
#include "engine/ui/Image.h"

namespace TD {

namespace TexturePathName {
constexpr const char *tower_pop = "texture_set/tower_pop.jpg", *keji = "texture_set/keji.jpg",
                     *tower_main = "texture_set/tower_main.jpg", *battle_common = "texture_set/battle_common.jpg",
                     *bag = "texture_set/bag.jpg", *build = "texture_set/build.jpg";
constexpr const char *item = "texture/item/", *texture_stage = "texture/stage/";  // folders
}  // namespace TexturePathName

struct SetImageSpriteParam {
    std::string abName, assetName;
    Ref<Graphic> img;           // an Image takes a sprite, a RawImage a texture
    Callback<Ref<Asset>> call;  // when it is shown
};

namespace TextureManager {

// Returns an id, or 0 if a name is empty. A picture that is given back before it is loaded is never shown.
int64_t SetImageSprite(const SetImageSpriteParam& param, bool useBlank);
void ReturnImageSprite(int64_t id);
void Destory();

}  // namespace TextureManager

class TextureDelayLoader : public Component {
public:
    Ref<Graphic> m_Image;
    std::string m_ABName, m_AssetName;
    float m_DelayTime = 0;

    void OnUpdate() override;
    void OnDestroy() override { TextureManager::ReturnImageSprite(std::exchange(mId, 0)); }
    void ListFields(Fields& f) override {
        f("image", m_Image)("abName", m_ABName)("assetName", m_AssetName)("delayTime", m_DelayTime);
    }

private:
    bool mWasRequested = false;
    double mPassedSeconds = 0;
    int64_t mId = 0;
};

// Sprites of one texture, by name.
class UIAtals : public Asset {
public:
    Ref<Texture> mainTexture;
    RefList<Sprite> spriteLists;

    Ptr<Sprite> GetSprite(const std::string& spritename) const;  // none, after an error in the log
    void SetSprite(Ptr<Image> image, const std::string& spritename) const;
    void ListFields(Fields& f) override { f("mainTexture", mainTexture)("spriteLists", spriteLists); }
};

}  // namespace TD
