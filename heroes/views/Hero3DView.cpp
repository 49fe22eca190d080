/*
 * Shows a hero as a photo, a turnable 3D model, or the photo until the model has loaded. Show
 * makes that choice and starts the load, at once or two frames later; OnLoad3dOK then hides the
 * photo and resets the yaw. The touch handlers share mYaw and mYawAtTouch: a press notes the yaw,
 * a drag changes it, and a release compares the two to recognise a tap.
 */
#include "heroes/views/Hero3DView.h"

#include "engine/device/Input.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/HeroPhotoItem.h"
#include "ui/controls/input/UIEventPointer.h"
#include "ui/display/UIHero3DDLCWrapper.h"

// Members are initialised in the order of their declaration, and the fallback for mPhotoFrame
// reads mPhoto, so mPhoto must stay declared before it.
Hero3DView::Hero3DView(Ptr<RawImage> image3D, Ptr<Image> image2D, Ptr<Node> photoFrame, bool isHeroCardLarge,
                       float viewSize, float heroOffsetY)
    : mModelPicture(image3D),
      mPhoto(image2D->GetNode()),
      mPhotoFrame(photoFrame ? photoFrame : mPhoto->Parent()),
      mPhotoItem(Make<HeroPhotoItem>(image2D, /*isFull=*/true)),
      mModelLoader(Make<UIHero3DDLCWrapper>(image3D)) {
    // The photo follows its box, which has no size before the first layout.
    mPhoto->SetAnchors({0, 0}, {1, 1});
    mPhoto->SetOffsets({}, {});
    image2D->SetKeepsAspect(true);
    mModelLoader->IsHero3DCardLarge = isHeroCardLarge;
    mModelLoader->ViewSize = viewSize;
    mModelLoader->HeroOffsetY = heroOffsetY;
}

void Hero3DView::OnMade() {
    mModelPicture->SetColor({1, 1, 1, 0});  // invisible until the background is there
    const Ptr<UGUIEventDrag> finger = UGUIEvents::GetDrag(mModelPicture->GetNode());
    finger->onPointerDown = {this, [this](PointerEvent*) { mYawAtTouch = mYaw; }};
    finger->onPointerUp = {this, [this](PointerEvent*) { OnUp(); }};
    finger->onDrag = {this, [this](PointerEvent* event) { Turn(event->Movement.x); }};
}

void Hero3DView::Show(const HeroCardInfo& info, EnumHeroLargeCardLayout layout, const std::string& bgName,
                      bool isShowHeroEffect) {
    mShowsEffect = isShowHeroEffect;
    // A load still waiting from an earlier Show would otherwise run after this one and bring the
    // earlier hero back.
    mDelayedLoad.Dispose();
    const AssetBundleLocator model = HeroCardHelper::GetHero3DModelURL(info.Icon3D);
    const bool hasModel = info.Has3DPhoto() && !UIHero3DDLCWrapper::IsUnDefined(model);
    const bool showsPhoto = !hasModel || UIHero3DDLCWrapper::NeedDownload(model);
    mPhoto->SetActive(showsPhoto);
    if (showsPhoto) mPhotoItem->Load(info.Icon(), /*isGray=*/false, info.Name());

    // The lambda copies all it needs and the background's name is worked out now, because it may
    // run two frames later, when `info` and `bgName` may be gone.
    const Callback<> load(this, [=, this, bg = GetBgUrl(info.Config, layout, bgName)] {
        if (hasModel)
            mModelLoader->LoadImage(IsBigStyle(layout), model, bg, {this, &Hero3DView::OnLoad3dOK});
        else
            mModelLoader->LoadBackgroundImage(IsBigStyle(layout), bg);
    });
    // The first picture waits for the layout, which gives it its size.
    if (const Vector2 size = mPhotoFrame->Size(); mModelPicture->GetTexture() && size.x > 0 && size.y > 0)
        load();
    else
        mDelayedLoad = Timer::AfterFrames(2, load);
}

std::string Hero3DView::GetBgUrl(const HeroModeConfig& config, EnumHeroLargeCardLayout layout,
                                 const std::string& bgName) {
    if (layout == EnumHeroLargeCardLayout::CustomizeBG) return bgName;
    return IsBigStyle(layout) ? config.GetQualityBigBGCardLarge() : config.GetQualitySmallBGCardLarge();
}

// Reached only after a model load, since the load of a mere background passes no callback.
void Hero3DView::OnLoad3dOK() {
    mYaw = 0;
    mPhoto->SetActive(false);
    if (mShowsEffect) mModelLoader->DoPlayHeroEffect();
}

// Turn ignores vertical movement, so a finger that slides straight up or down still counts as a
// tap.
void Hero3DView::OnUp() {
    if (const Ptr<UI3DHeroDirector> director = mModelLoader->HeroDirector(); director && mYaw == mYawAtTouch)
        director->Switch("in");  // a tap: the hero makes an entrance again
}

// Depends only on how far the finger moves, so that the hero turns equally at any frame rate.
void Hero3DView::Turn(float pixels) {
    // At the default speed of 9.5 this is half a degree, so a movement of 100 pixels from yaw 0
    // gives -50, which is kept as 310.
    const float degreesAPixel = sMovespeednum / 19;
    // With a second finger down the hero stands still, and the yaw doesn't change either.
    if (!mModelLoader->HeroDirector() || Input::Touches().size() > 1) return;
    mYaw = ClampAngle360(mYaw - pixels * degreesAPixel);
    if (const Ptr<Node> body = mModelLoader->ModelBody()) body->SetLocalRotation(Quaternion::Euler({0, mYaw, 0}));
}

// fmod keeps the sign of its first argument, so a negative remainder is lifted by a full turn: -90
// becomes 270, while 725 becomes 5.
float Hero3DView::ClampAngle360(float angle) {
    const float remainder = std::fmod(angle, 360.0f);
    return remainder < 0 ? remainder + 360 : remainder;
}

void Hero3DView::Destroy() {
    // The waiting load goes first, as it would use the loader that is disposed below.
    mDelayedLoad.Dispose();
    mPhotoItem->Dispose();
    mModelLoader->Dispose();
}
