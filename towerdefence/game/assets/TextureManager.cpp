/*
 * Shows a bundle's picture on an image one frame after it was asked for, and finds sprites of an
 * atlas by name. A request stays under its id until ReturnImageSprite or a teardown drops it, even
 * when its picture has long been shown, so an id is to be given back once. TextureDelayLoader does
 * this for its own image: it asks when its delay has passed and returns the id when it is
 * destroyed.
 */
#include "towerdefence/game/assets/TextureManager.h"

#include <map>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "towerdefence/game/assets/ABLoader.h"

namespace TD {
namespace {

struct HandedPictures {
    std::map<int64_t, ABRequest> requests;
    int64_t lastId = 0;
    int64_t lastBeforeTeardown = 0;  // images that outlive a teardown still return theirs
    Ref<Sprite> blank = Sprite::Create(Texture::Create(1, 1));
};
Slot<HandedPictures> handedPictures;

void ShowPicture(Ptr<Graphic> target, Ptr<Sprite> sprite, Ptr<Texture> texture) {
    if (Ptr<RawImage> raw = Cast<RawImage>(target)) raw->SetTexture(texture);
    if (Ptr<Image> image = Cast<Image>(target)) image->SetSprite(sprite);
}

void LoadPicture(const SetImageSpriteParam& param) {
    // The target decides which type is loaded. One of the two casts below thus gives nothing, and
    // it is the one that ShowPicture doesn't need for this target.
    const Ref<Asset> asset = Cast<RawImage>(param.img)
                                 ? Ref<Asset>(ABLoader::LoadAsset<Texture>(param.abName, param.assetName))
                                 : Ref<Asset>(ABLoader::LoadAsset<Sprite>(param.abName, param.assetName));
    if (!asset) return;
    ShowPicture(param.img, Cast<Sprite>(asset), Cast<Texture>(asset));
    param.call(asset);
}

}  // namespace

int64_t TextureManager::SetImageSprite(const SetImageSpriteParam& param, bool useBlank) {
    if (param.abName.empty() || param.assetName.empty()) return 0;
    if (useBlank) ShowPicture(param.img, handedPictures->blank, handedPictures->blank->GetTexture());
    const int64_t id = ++handedPictures->lastId;
    handedPictures->requests[id] = Timer::NextFrame([param] { LoadPicture(param); });
    return id;
}

void TextureManager::ReturnImageSprite(int64_t id) {
    // After a teardown at id 5, late returns of 1 to 5 pass silently, while 6 must still be in the
    // map. Zero, from a request that was never made, is ignored too.
    if (id > 0 && id > handedPictures->lastBeforeTeardown && !handedPictures->requests.erase(id))
        Log::Error("No picture was handed out under the id {0}", id);
}

void TextureManager::Destory() {
    if (!handedPictures.IsFilled()) return;
    handedPictures->requests.clear();
    handedPictures->lastBeforeTeardown = handedPictures->lastId;
}

void TextureDelayLoader::OnUpdate() {
    if (mWasRequested) return;
    mPassedSeconds += Clock::FrameTime();
    if (mPassedSeconds < m_DelayTime) return;
    // Set before asking, so a missing image or an empty name isn't tried again in each frame.
    mWasRequested = true;
    if (m_Image) mId = TextureManager::SetImageSprite({m_ABName, m_AssetName, m_Image}, /*useBlank=*/true);
}

Ptr<Sprite> UIAtals::GetSprite(const std::string& spritename) const {
    // An empty name matches nothing, not even a sprite without a name. Of two with the same name
    // the first wins.
    for (const Ref<Sprite>& sprite : spriteLists)
        if (sprite && !spritename.empty() && sprite->Name() == spritename) return sprite;
    Log::Error(spritename.empty() ? "GetSprite spritename IsNullOrEmpty" : "GetSprite spritename not find");
    return nullptr;
}

void UIAtals::SetSprite(Ptr<Image> image, const std::string& spritename) const {
    if (!image) return;
    if (Ptr<Sprite> sprite = GetSprite(spritename)) return image->SetOverrideSprite(sprite);
    Log::Info("The atlas has no picture {0}", spritename);
}

}  // namespace TD
