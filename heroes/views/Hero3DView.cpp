#include "heroes/views/Hero3DView.h"

#include "engine/device/Input.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/HeroPhotoItem.h"
#include "ui/controls/input/UIEventPointer.h"
#include "ui/display/UIHero3DDLCWrapper.h"

Hero3DView::Hero3DView(Ptr<RawImage> image3D, Ptr<Image> image2D, Ptr<Node> rectTrans2d, bool isHeroCardLarge,
                       float viewSize, float heroOffsetY)
    : mImage3D(image3D),
      mGo2D(image2D->GetNode()),
      mRectTrans2d(rectTrans2d ? rectTrans2d : mGo2D->Parent()),
      mPhotoItem(Make<HeroPhotoItem>(image2D, /*isFull=*/true)),
      mHero3DDownloader(Make<UIHero3DDLCWrapper>(image3D)) {
    // The photo follows its box, which has no size before the first layout.
    mGo2D->SetAnchors({0, 0}, {1, 1});
    mGo2D->SetOffsets({}, {});
    image2D->SetKeepsAspect(true);
    mHero3DDownloader->IsHero3DCardLarge = isHeroCardLarge;
    mHero3DDownloader->ViewSize = viewSize;
    mHero3DDownloader->HeroOffsetY = heroOffsetY;
}

void Hero3DView::OnMade() {
    mImage3D->SetColor({1, 1, 1, 0});  // invisible until the background is there
    const Ptr<UGUIEventDrag> finger = UGUIEvents::GetDrag(mImage3D->GetNode());
    finger->onPointerDown = {this, [this](PointerEvent*) { mSaveYaw = mYaw; }};
    finger->onPointerUp = {this, [this](PointerEvent*) { OnUp(); }};
    finger->onDrag = {this, [this](PointerEvent* event) { Turn(event->Movement.x); }};
}

void Hero3DView::Show(const HeroCardInfo& info, EnumHeroLargeCardLayout layout, const std::string& bgName,
                      bool isShowHeroEffect) {
    mIsShowHeroEffect = isShowHeroEffect;
    mDelay3Disposable.Dispose();
    const AssetBundleLocator model = HeroCardHelper::GetHero3DModelURL(info.Icon3D);
    const bool hasModel = info.Has3DPhoto() && !UIHero3DDLCWrapper::IsUnDefined(model);
    const bool showsPhoto = !hasModel || UIHero3DDLCWrapper::NeedDownload(model);
    mGo2D->SetActive(showsPhoto);
    if (showsPhoto) mPhotoItem->Load(info.Icon(), /*isGray=*/false, info.Name());

    const Callback<> load(this, [=, this, bg = GetBgUrl(info.Config, layout, bgName)] {
        if (hasModel)
            mHero3DDownloader->LoadImage(IsBigStyle(layout), model, bg, {this, &Hero3DView::OnLoad3dOK});
        else
            mHero3DDownloader->LoadBackgroundImage(IsBigStyle(layout), bg);
    });
    // The first picture waits for the layout, which gives it its size.
    if (const Vector2 size = mRectTrans2d->Size(); mImage3D->GetTexture() && size.x > 0 && size.y > 0)
        load();
    else
        mDelay3Disposable = Timer::AfterFrames(2, load);
}

std::string Hero3DView::GetBgUrl(const HeroModeConfig& config, EnumHeroLargeCardLayout layout,
                                 const std::string& bgName) {
    if (layout == EnumHeroLargeCardLayout::CustomizeBG) return bgName;
    return IsBigStyle(layout) ? config.GetQualityBigBGCardLarge() : config.GetQualitySmallBGCardLarge();
}

void Hero3DView::OnLoad3dOK() {
    mYaw = 0;
    mGo2D->SetActive(false);
    if (mIsShowHeroEffect) mHero3DDownloader->DoPlayHeroEffect();
}

void Hero3DView::OnUp() {
    if (const Ptr<UI3DHeroDirector> director = mHero3DDownloader->HeroDirector(); director && mYaw == mSaveYaw)
        director->Switch("in");  // a tap: he makes his entrance again
}

// Depends only on how far the finger moves, so that the hero turns equally at any frame rate.
void Hero3DView::Turn(float pixels) {
    const float degreesAPixel = sMovespeednum / 19;
    if (!mHero3DDownloader->HeroDirector() || Input::Touches().size() > 1) return;
    mYaw = ClampAngle360(mYaw - pixels * degreesAPixel);
    if (const Ptr<Node> body = mHero3DDownloader->ModelBody()) body->SetLocalRotation(Quaternion::Euler({0, mYaw, 0}));
}

float Hero3DView::ClampAngle360(float angle) {
    const float rest = std::fmod(angle, 360.0f);
    return rest < 0 ? rest + 360 : rest;
}

void Hero3DView::Destroy() {
    mDelay3Disposable.Dispose();
    mPhotoItem->Dispose();
    mHero3DDownloader->Dispose();
}
