/*
 * Shows a 3D hero before a background picture, both filmed in a display case onto a RawImage.
 * LoadImage cleans up the last hero, borrows a case if it has none, sets the background and makes
 * the live texture, and then loads the model, which joins the case in OnHero3DLoaded. The case is
 * kept from one load to the next, so Clean resets what a load changed in it, and Dispose gives it
 * back. A load number tells an outer load that its callback has begun another one.
 */
#include "ui/display/UIHero3DDLCWrapper.h"

#include "app/KelSystemManager.h"
#include "assets/content/AssetDownloader.h"
#include "engine/ui/layout/Layout.h"
#include "foundation/utils/scene/SceneHelper.h"
#include "ui/controls/UIHotImage.h"

namespace {

constexpr const char* picture = "Canvas/Image";  // of a case, behind the model

struct HeroPicture {
    int32_t width, height;  // in pixels
    float beyond, scale;    // these widen the case's square picture, so that it fills the view
};
constexpr HeroPicture bigPicture{1280, 1280, 120, 1.3f}, smallPicture{1280, 768, 60, 3};

Ptr<DisplayCaseSystem> HeroCases() { return HasSystems() ? Systems().DisplayCase() : nullptr; }

void ShowLights(RTDisplayCase& lent, bool areNew) {
    if (lent.New3DLights) lent.New3DLights->SetActive(areNew);
    if (lent.Old3DLights) lent.Old3DLights->SetActive(!areNew);
}

// Stretches the node over its parent and lets it stand out on both sides: with a beyond of 60 it
// is 120 units wider than the parent, before any scaling.
void Stretch(Ptr<Node> node, float beyond) {
    node->SetAnchors({0, 0}, {1, 1});
    node->SetOffsets({-beyond, 0}, {beyond, 0});
}

}  // namespace

bool UIHero3DDLCWrapper::NeedDownload(const AssetBundleLocator& locator) {
    return AssetDownloader::NeedDownload(EnumLoaderType::Scene, locator);
}
bool UIHero3DDLCWrapper::IsUnDefined(const AssetBundleLocator& locator) {
    return !AssetBundleLoader::IsSupportedAssetBundle(EnumLoaderType::Scene, locator);
}

void UIHero3DDLCWrapper::LoadImage(bool isBig, const AssetBundleLocator& hero3D, const std::string& bgHotImageUrl,
                                   Callback<> onLoadHeroOK) {
    LoadBackgroundImage(isBig, bgHotImageUrl);
    mOnLoaded = std::move(onLoadHeroOK);
    // The background is already set up at this point, so an unknown hero still leaves a picture.
    // The callback isn't called.
    if (hero3D.IsEmpty() || IsUnDefined(hero3D)) return Log::Info("There is no such 3D hero to load");
    // Read after LoadBackgroundImage, because Clean raises the number there; an earlier value
    // would not match below.
    const uint32_t load = mLoads;
    Disposable running = AssetDownloader::LoadRemotePrefab(EnumLoaderType::Scene, hero3D, "Director",
                                                           {this, &UIHero3DDLCWrapper::OnHero3DLoaded});
    // If the callback has called LoadImage again, mLoading already holds the newer load and must
    // not be replaced by this one.
    if (load == mLoads) mLoading = std::move(running);  // else the callback began another one
}

void UIHero3DDLCWrapper::LoadBackgroundImage(bool isBig, const std::string& bgHotImageUrl) {
    Clean();
    BorrowCase();
    if (!mCase) return;
    ChoosePixels(isBig);
    ShowBackground(isBig, bgHotImageUrl);
    Render();
}

void UIHero3DDLCWrapper::Clean() {
    ++mLoads;
    mLoading.Dispose();
    mOnLoaded = nullptr;
    // OnHero3DLoaded may have set the camera to ViewSize. The case stays borrowed, so the next
    // hero would otherwise inherit that size.
    if (mCase && mCase->RtCamera) mCase->RtCamera->Size = mOldCameraSize;
    Destroy(std::exchange(mTexture, nullptr));
    Destroy(std::exchange(mModel, nullptr));
    if (Ref<UIEffectProperty> effect = std::exchange(mHeroEffect, nullptr)) effect->DestroyTarget();
}

void UIHero3DDLCWrapper::BorrowCase() {
    Ptr<DisplayCaseSystem> cases = HeroCases();
    // A case that is already held is kept, so the camera size is remembered just once, before a
    // hero can change it.
    if (cases == nullptr || mCase) return;
    mCase = cases->GetDisplayCase(EnumRTViewType::UI_HERO);
    if (mCase && mCase->RtCamera) mOldCameraSize = mCase->RtCamera->Size;
}

void UIHero3DDLCWrapper::ChoosePixels(bool isBig) {
    const HeroPicture& usual = isBig ? bigPicture : smallPicture;
    mWidth = usual.width;
    mHeight = usual.height;
    if (!IsHero3DCardLarge || !mTargetImage) return;
    // The target is stretched before its size is read, since the pixels follow from the stretched
    // size. A target of 700 by 400 units gives a texture of 1400 by 800.
    const Ptr<Node> target = mTargetImage->GetNode();
    target->SetPivot({0.5f, 0.5f});
    Stretch(target, 0);
    constexpr int32_t pixelsOfAUnit = 2;  // sharp on screens that are wider than the canvas
    mWidth = pixelsOfAUnit * static_cast<int32_t>(target->Size().x);
    mHeight = pixelsOfAUnit * static_cast<int32_t>(target->Size().y);
}

void UIHero3DDLCWrapper::ShowBackground(bool isBig, const std::string& bgHotImageUrl) {
    Ptr<Node> background = mCase->RootGo->Find(picture);
    if (background == nullptr) return;
    const HeroPicture& usual = isBig ? bigPicture : smallPicture;
    background->Parent()->SetActive(true);
    Stretch(background, IsHero3DCardLarge ? 0 : usual.beyond);
    background->SetLocalScale({IsHero3DCardLarge ? 1 : usual.scale, 1, 1});
    // The case is used again and again, so its picture may have the component from an earlier
    // hero.
    Ptr<UIHotImage> image = background->GetOrAdd<UIHotImage>();
    // Set before the id, so that it is in place however soon the picture is loaded.
    image->OnLoadOKCallback = {this, &UIHero3DDLCWrapper::OnBackgroundLoaded};
    image->SetHotImageId(bgHotImageUrl);
}

// At once, before anything is there to see.
void UIHero3DDLCWrapper::Render() {
    if (!mTargetImage || !mCase->RtCamera) return;
    // The camera draws into this texture from now on, so the background and the hero appear in it
    // as they arrive, without another call.
    mTexture = RenderTextureHelper::GenerateCameraRenderTexture(mCase->RtCamera, mWidth, mHeight);
    mTargetImage->SetTexture(mTexture);
}

// Until the background is loaded, Hero3DView keeps the image transparent.
void UIHero3DDLCWrapper::OnBackgroundLoaded() {
    if (mTargetImage) mTargetImage->SetColor({1, 1, 1, 1});
}

void UIHero3DDLCWrapper::OnHero3DLoaded(Ptr<Template> model) {
    if (model == nullptr || !mTargetImage || !mCase) return;
    mModel = model->Clone(mCase->RootGo);
    mModel->SetLayerDeep(DisplayCaseSystem::GetLayer());
    if (Ptr<UI3DHeroDirector> director = HeroDirector(); director != nullptr) {
        // The director decides between the two sets of lights. A model without one keeps those
        // that are on.
        ShowLights(*mCase, director->UseNew3DConfig);
        director->Switch("normal");
    }
    // A ViewSize of -1 leaves the camera as the case has it.
    if (ViewSize != -1 && mCase->RtCamera) mCase->RtCamera->Size = ViewSize;
    mModel->SetPosition(mModel->Position() + Vector3(0, HeroOffsetY, 0));
    // Emptied before the call: the callback may start another load, whose own callback must not be
    // wiped afterwards.
    std::exchange(mOnLoaded, nullptr)();
}

void UIHero3DDLCWrapper::DoPlayHeroEffect() {
    Ptr<Node> background = mCase ? mCase->RootGo->Find(picture) : nullptr;
    if (background == nullptr) return;
    // Made at the first play and then replayed, until Clean destroys it along with its hero.
    if (!mHeroEffect) {
        mHeroEffect = Make<UIEffectProperty>("");
        mHeroEffect->Init(AssetBundleLocator::CreateWithFix("UIEffectTemp/Prefab/E_UI_HeroCardLarge_SwitchStarlv"), "",
                          background);
        mHeroEffect->SetLocalScale(4);
    }
    mHeroEffect->Play();
}

void UIHero3DDLCWrapper::Dispose() {
    // Has to run while mCase is still set, or the camera would go back with this hero's size.
    Clean();
    Ref<RTDisplayCase> lent = std::exchange(mCase, nullptr);
    if (!lent) return;
    ShowLights(*lent, /*areNew=*/false);  // models without a director don't choose theirs
    if (Ptr<Node> background = lent->RootGo->Find(picture); background != nullptr)
        background->Parent()->SetActive(false);
    if (Ptr<DisplayCaseSystem> cases = HeroCases(); cases != nullptr)
        cases->RecycleDisplayCase(lent);
    else
        lent->Destroy();
}
