#pragma once
// Shows a 3D model inside a flat UI element. A view owns one for each model:
//
//   mHandle->LoadRender(GetNode(), locator, "", {this, &HeroCard::OnModelLoaded});
//   ... in the callback: mHandle->SetRenderData(mRawImage, model, EnumRTViewType::UI_HERO, 640, 640);
//                        mHandle->SetRenderTexture();
//
// It borrows a display case while it shows something. Dispose gives everything back, at any moment.

#include "app/display/DisplayCaseSystem.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Graphic.h"

class RenderTextureImageHandle : public Counted {
public:
    static constexpr int32_t DefaultSize = 1280;

    ~RenderTextureImageHandle() override;

    // 1: loaded, and the callback has run. 2: it is downloaded first, under an indicator in parentGO. 0: there is no
    // such bundle, and no callback. The callback gets none when the model can't be made.
    int32_t LoadRender(Ptr<Node> parentGO, const AssetBundleLocator& assetBundleLocator, const std::string& assetName,
                       const Callback<Ref<Node>>& callback);
    void SetRenderData(Ptr<Graphic> graphic, Ptr<Node> renderGO, EnumRTViewType enumRTViewType,
                       int32_t rtWidth = DefaultSize, int32_t rtHeight = DefaultSize);

    void SetRenderTexture();  // live, on a raw image
    void SetTexture2D();      // once, on a raw image; nobody calls it yet
    void SetSprite();         // once, on an image
    // A still picture, valid until the next one.
    Ref<Sprite> GetSprite(Ptr<Node> renderGO, EnumRTViewType enumRTViewType, int32_t rtWidth = DefaultSize,
                          int32_t rtHeight = DefaultSize);

    void MoveRtCamera(const Vector3& moveTo);
    Vector3 GetRtCameraPos() const;
    void Dispose();

private:
    void OnModelLoaded(uint32_t request, Ptr<Template> model, const Callback<Ref<Node>>& callback);
    void BorrowCase();
    void MakeSnapshot();
    void Show(Ptr<Texture> texture);
    void ReturnCase();
    void DisposeLoad();
    void DropSnapshot();
    void DropLivePicture();

    Ref<Graphic> mGraphic;
    Ref<Node> mShown;
    int32_t mWidth = DefaultSize, mHeight = DefaultSize;
    EnumRTViewType mViewType = EnumRTViewType::UI_HERO;
    Ref<RenderTexture> mLivePicture;
    Ref<Texture> mSnapshot;
    Ref<Sprite> mSprite;
    Ref<RTDisplayCase> mCase;
    Vector3 mCameraPlace;     // of the case
    int32_t mModelLayer = 0;  // the model's own

    Ref<Node> mLoaded;  // that it loaded
    Disposable mLoad, mDownloadingIndicator;
    uint32_t mRequest = 0;  // its number: the models of older requests are dropped
};
