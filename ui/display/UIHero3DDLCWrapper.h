#pragma once
// A hero's 3D model before a picture, inside a flat image. The model may have to be downloaded first. Until then,
// the caller shows the hero's portrait.

#include "app/display/DisplayCaseSystem.h"
#include "app/display/UI3DHeroDirector.h"
#include "engine/ui/Image.h"
#include "scene/properties/looks/UIEffectProperty.h"

class UIHero3DDLCWrapper : public Counted {
public:
    explicit UIHero3DDLCWrapper(Ptr<RawImage> targetImage) : mTargetImage(targetImage) {}
    ~UIHero3DDLCWrapper() override {
        Guard("giving back a hero's model", [this] { Dispose(); });
    }

    bool IsHero3DCardLarge = false;  // the picture is as large as the image's parent
    float ViewSize = -1;             // of the camera; -1 keeps it
    float HeroOffsetY = 0;

    // Each load replaces the one before it, whose callback never comes then; nor does that of an unknown model.
    void LoadImage(bool isBig, const AssetBundleLocator& hero3D, const std::string& bgHotImageUrl,
                   Callback<> onLoadHeroOK);
    void LoadBackgroundImage(bool isBig, const std::string& bgHotImageUrl);
    void DoPlayHeroEffect();  // over the picture
    void Dispose();

    static bool NeedDownload(const AssetBundleLocator& locator);
    static bool IsUnDefined(const AssetBundleLocator& locator);

    Ptr<Node> ModelGO() const { return mModel; }
    Ptr<Node> ModelBody() const { return mModel ? mModel->Find("body") : nullptr; }
    Ptr<UI3DHeroDirector> HeroDirector() const { return mModel ? mModel->Get<UI3DHeroDirector>() : nullptr; }

private:
    void Clean();
    void BorrowCase();
    void ChoosePixels(bool isBig);
    void ShowBackground(bool isBig, const std::string& bgHotImageUrl);
    void Render();
    void OnBackgroundLoaded();
    void OnHero3DLoaded(Ptr<Template> model);

    Ref<RawImage> mTargetImage;
    Ref<RTDisplayCase> mCase;
    Disposable mLoading;
    Ref<Node> mModel;
    Ref<RenderTexture> mTexture;
    Ref<UIEffectProperty> mHeroEffect;
    Callback<> mOnLoaded;
    int32_t mWidth = 0, mHeight = 0;  // of the picture, in pixels
    uint32_t mLoads = 0;              // so far
    float mOldCameraSize = 5;
};
