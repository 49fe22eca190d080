#include "heroes/views/HeroPhotoItem.h"

#include "assets/bundles/AssetBundleDiagnostics.h"
#include "engine/time/Clock.h"
#include "heroes/views/HeroCardHelper.h"
#include "scene/properties/looks/SpriteProperty.h"
#include "ui/controls/ControlBizRegister.h"
#include "ui/effects/ImageExtension.h"

HeroPhotoItem::HeroPhotoItem(Ptr<Image> image, bool isFull, Ptr<Node> fullPhotoPrefferdRect)
    : mHeroImage(image),
      mIsFull(isFull),
      mPrefferdRectTrm(fullPhotoPrefferdRect),
      mDLCHeroPhotoSpriteProperty(Make<SpriteProperty>("HeroPhotoItem")) {}

void HeroPhotoItem::Load(const std::string& heroIconId, bool isGray, const std::string& name, Vector3 smallRect) {
    TTrace::P("HeroPhotoItem.Load", heroIconId, name, Clock::FrameNumber());
    mSmallPhotoRect = smallRect;
    HeroID = name;
    mIsGray = isGray;
    mDLCHeroPhotoSpriteProperty->Name = name + "_" + heroIconId;
    const AssetBundleLocator bundle = AssetBundleLocator::CreateWithFix("hero" + heroIconId + "/res.assetbundle");
    if (mHeroImage && mDLCHero.NeedDownload(bundle)) {
        SetDefaultSprite();
        if (const Ptr<IUIHotImageBiz> biz = ControlBizRegister::HotImageBiz())
            mDownloadingIndicator = biz->CreateDownloadingIndicator(mHeroImage->GetNode());
    }
    mDLCHero.Load(bundle, {this, &HeroPhotoItem::OnLoaded});
}

void HeroPhotoItem::OnLoaded(Ptr<Texture> texture) {
    mDownloadingIndicator.Dispose();
    if (!texture) return Log::Warning("The photo of " + HeroID + " didn't come.");
    const Vector3 cut = mIsFull ? Vector3() : mSmallPhotoRect;
    const auto side = static_cast<int32_t>(cut.z);
    mDLCHeroPhotoSpriteProperty->CreateTarget(texture, static_cast<int32_t>(cut.x), static_cast<int32_t>(cut.y), side,
                                              side);
    SetSprite(mDLCHeroPhotoSpriteProperty->Target());
    SetGray(mIsGray);
}

Ptr<Sprite> HeroPhotoItem::DefaultSprite() const {
    return mIsFull ? HeroCardHelper::GetHeroDefaultPhotoSpriteFull() : HeroCardHelper::GetHeroDefaultPhotoSpriteSmall();
}

void HeroPhotoItem::SetDefaultSprite() {
    ImageExtension::SetGrayForUI(mHeroImage, false);  // the last photo may have been grey
    SetSprite(DefaultSprite());
    Dispose();
}

void HeroPhotoItem::SetSprite(Ptr<Sprite> sprite) {
    if (!mHeroImage) return;
    mHeroImage->SetOverrideSprite(nullptr);  // a reused row of UploadHeroIconView may have one
    mHeroImage->SetSprite(sprite);
    if (mIsFull && mPrefferdRectTrm) ImageExtension::ExpandSizeToHeight(mHeroImage, mPrefferdRectTrm);
}

void HeroPhotoItem::SetNativeSize() {
    if (mHeroImage) mHeroImage->SetNativeSize();
}

void HeroPhotoItem::SetGray(bool isGray) {
    mIsGray = isGray;
    if (mHeroImage && mDLCHeroPhotoSpriteProperty->Target()) ImageExtension::SetGrayForUI(mHeroImage, isGray);
}

void HeroPhotoItem::Dispose() {
    mDLCHero.Clean();
    mDLCHero.ResetABName();
    mDLCHeroPhotoSpriteProperty->DestroyTarget();
    mDownloadingIndicator.Dispose();
}
