#pragma once
// Shows a hero's photo in an image: all of it, or the head. A default one stands in while it is downloaded.

#include "assets/content/DLCWrapper.h"
#include "engine/ui/Image.h"

class SpriteProperty;

class HeroPhotoItem : public Counted {
public:
    // A full photo is made as high as the box, if there is one.
    HeroPhotoItem(Ptr<Image> image, bool isFull, Ptr<Node> filledFrame = nullptr);

    std::string HeroID;  // the name of the last load

    // `headRect` is the head: from the left, from the top, and its side. The photo that it shows isn't loaded again.
    void Load(const std::string& heroIconId, bool isGray, const std::string& name, Vector3 headRect = {});
    void ResetABName() { mDownload.ResetABName(); }
    void SetDefaultSprite();  // in place of what it shows or waits for
    void SetSprite(Ptr<Sprite> sprite);
    void SetNativeSize();
    void SetGray(bool isGray);  // never the default photo
    void Dispose();

private:
    Ptr<Sprite> DefaultSprite() const;
    void OnLoaded(Ptr<Texture> texture);

    Ref<Image> mHeroImage;
    const bool mIsFull;
    Ref<Node> mFilledFrame;
    DLCWrapper<Texture> mDownload{EnumLoaderType::Ui};
    Ref<SpriteProperty> mSprite;
    Disposable mDownloadingIndicator;
    bool mIsGray = false;
    Vector3 mHeadRect;
};
