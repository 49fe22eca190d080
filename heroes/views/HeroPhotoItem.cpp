/*
 * Downloads a hero's photo, cuts a sprite from it and puts that in an image. Load shows the
 * default sprite while the bundle has to be fetched, and OnLoaded swaps in the photo. The name,
 * the head's place and the grey state are kept in fields between the two. Dispose drops the
 * download and the cut sprite but leaves the object fit for another Load.
 */
#include "heroes/views/HeroPhotoItem.h"

#include "assets/bundles/AssetBundleDiagnostics.h"
#include "engine/time/Clock.h"
#include "heroes/views/HeroCardHelper.h"
#include "scene/properties/looks/SpriteProperty.h"
#include "ui/controls/ControlBizRegister.h"
#include "ui/effects/ImageExtension.h"

HeroPhotoItem::HeroPhotoItem(Ptr<Image> image, bool isFull, Ptr<Node> filledFrame)
    : mHeroImage(image), mIsFull(isFull), mFilledFrame(filledFrame), mSprite(Make<SpriteProperty>("HeroPhotoItem")) {}

void HeroPhotoItem::Load(const std::string& heroIconId, bool isGray, const std::string& name, Vector3 headRect) {
    TTrace::P("HeroPhotoItem.Load", heroIconId, name, Clock::FrameNumber());
    mHeadRect = headRect;
    HeroID = name;
    mIsGray = isGray;
    mSprite->Name = name + "_" + heroIconId;
    const AssetBundleLocator bundle = AssetBundleLocator::CreateWithFix("hero" + heroIconId + "/res.assetbundle");
    // SetDefaultSprite disposes of the current download and indicator, so it has to come before
    // the new indicator is made and before mDownload.Load.
    if (mHeroImage && mDownload.NeedDownload(bundle)) {
        SetDefaultSprite();
        if (const Ptr<IUIHotImageBiz> biz = ControlBizRegister::HotImageBiz())
            mDownloadingIndicator = biz->CreateDownloadingIndicator(mHeroImage->GetNode());
    }
    mDownload.Load(bundle, {this, &HeroPhotoItem::OnLoaded});
}

void HeroPhotoItem::OnLoaded(Ptr<Texture> texture) {
    mDownloadingIndicator.Dispose();
    if (!texture) return Log::Warning("The photo of " + HeroID + " didn't come.");
    // The head is a square: {10, 20, 64} cuts 64 by 64 from 10, 20. A full photo passes zeros
    // instead.
    const Vector3 cut = mIsFull ? Vector3() : mHeadRect;
    const auto side = static_cast<int32_t>(cut.z);
    mSprite->CreateTarget(texture, static_cast<int32_t>(cut.x), static_cast<int32_t>(cut.y), side, side);
    SetSprite(mSprite->Target());
    // This must follow CreateTarget, because SetGray leaves the image alone while there is no
    // target.
    SetGray(mIsGray);
}

Ptr<Sprite> HeroPhotoItem::DefaultSprite() const {
    return mIsFull ? HeroCardHelper::GetHeroDefaultPhotoSpriteFull() : HeroCardHelper::GetHeroDefaultPhotoSpriteSmall();
}

void HeroPhotoItem::SetDefaultSprite() {
    ImageExtension::SetGrayForUI(mHeroImage, false);  // the last photo may have been grey
    SetSprite(DefaultSprite());
    // The image already has the default sprite by now, so destroying the target doesn't take away
    // a sprite that is on show.
    Dispose();
}

void HeroPhotoItem::SetSprite(Ptr<Sprite> sprite) {
    if (!mHeroImage) return;
    mHeroImage->SetOverrideSprite(nullptr);  // a reused row of UploadHeroIconView may have one
    mHeroImage->SetSprite(sprite);
    if (mIsFull && mFilledFrame) ImageExtension::ExpandSizeToHeight(mHeroImage, mFilledFrame);
}

void HeroPhotoItem::SetNativeSize() {
    if (mHeroImage) mHeroImage->SetNativeSize();
}

// The state is kept even if there is no photo yet, and OnLoaded applies it.
void HeroPhotoItem::SetGray(bool isGray) {
    mIsGray = isGray;
    if (mHeroImage && mSprite->Target()) ImageExtension::SetGrayForUI(mHeroImage, isGray);
}

void HeroPhotoItem::Dispose() {
    mDownload.Clean();
    mDownload.ResetABName();
    mSprite->DestroyTarget();
    mDownloadingIndicator.Dispose();
}
