#include "ui/display/RenderTextureImageHandle.h"

#include "app/KelSystemManager.h"
#include "assets/content/AssetDownloader.h"
#include "engine/ui/Image.h"
#include "foundation/basic/Agent.h"
#include "foundation/utils/scene/SceneHelper.h"
#include "ui/controls/ControlBizRegister.h"

namespace {
Ptr<DisplayCaseSystem> Cases() { return HasSystems() ? Systems().DisplayCase() : nullptr; }
}  // namespace

RenderTextureImageHandle::~RenderTextureImageHandle() {
    Guard("giving back a display case", [&] { Dispose(); });
}

// ---- loading ----

int32_t RenderTextureImageHandle::LoadRender(Ptr<Node> parentGO, const AssetBundleLocator& assetBundleLocator,
                                             const std::string& assetName, const Callback<Ref<Node>>& callback) {
    ReturnCase();
    DisposeLoad();
    if (!AssetBundleLoader::IsSupportedAssetBundle(EnumLoaderType::Scene, assetBundleLocator)) return 0;
    bool isRemote = AssetDownloader::NeedDownload(EnumLoaderType::Scene, assetBundleLocator);
    uint32_t request = mRequest;
    if (isRemote)
        if (Ptr<IUIHotImageBiz> images = ControlBizRegister::HotImageBiz(); images != nullptr)
            mDownloadingIndicatorDisposable = images->CreateDownloadingIndicator(parentGO);
    Disposable load = AssetDownloader::LoadRemotePrefab(
        EnumLoaderType::Scene, assetBundleLocator, assetName,
        Callback<Ptr<Template>>(this, [=, this](Ptr<Template> model) { OnModelLoaded(request, model, callback); }),
        Callback<>(this, [=, this] { OnModelLoaded(request, nullptr, callback); }));
    if (request == mRequest) mLoad = std::move(load);  // else the callback began another one
    return isRemote ? 2 : 1;
}

void RenderTextureImageHandle::OnModelLoaded(uint32_t request, Ptr<Template> model,
                                             const Callback<Ref<Node>>& callback) {
    if (request != mRequest) return;
    mDownloadingIndicatorDisposable.Dispose();
    if (model) mModel = model->Clone();
    callback(mModel);
}

void RenderTextureImageHandle::DisposeLoad() {
    ++mRequest;
    mDownloadingIndicatorDisposable.Dispose();
    mLoad.Dispose();
    Destroy(std::exchange(mModel, nullptr));
}

// ---- the case ----

void RenderTextureImageHandle::SetRenderData(Ptr<Graphic> graphic, Ptr<Node> renderGO, EnumRTViewType enumRTViewType,
                                             int32_t rtWidth, int32_t rtHeight) {
    ReturnCase();
    mRenderGO = renderGO;
    mGraphic = graphic;
    mEnumRtViewType = enumRTViewType;
    mRtWidth = rtWidth;
    mRtHeight = rtHeight;
    if (mGraphic) BorrowCase();  // GetSprite has none, and borrows one itself
}

void RenderTextureImageHandle::BorrowCase() {
    Ptr<DisplayCaseSystem> cases = Cases();
    if (!mRenderGO || !cases) return;
    mRTDisplayCase = cases->GetDisplayCase(mEnumRtViewType);
    if (!mRTDisplayCase) return;
    mRtCameraPos = GetRtCameraPos();
    mRenderGO->SetParent(mRTDisplayCase->RootGo);
    mGoLayer = mRenderGO->Layer();
    int layer = DisplayCaseSystem::GetLayer();
    if (mGoLayer != layer) mRenderGO->SetLayerDeep(layer);
}

void RenderTextureImageHandle::ReturnCase() {
    if (mRTDisplayCase) {
        // Removes the model first, or the next one would appear beside it.
        if (mRenderGO) {
            if (mRenderGO->Layer() != mGoLayer) mRenderGO->SetLayerDeep(mGoLayer);
            mRenderGO->SetParent(Agent::rendercaches());
        }
        MoveRtCamera(mRtCameraPos);
        if (Ptr<DisplayCaseSystem> cases = Cases())
            cases->RecycleDisplayCase(mRTDisplayCase);
        else
            mRTDisplayCase->Destroy();
        mRTDisplayCase = nullptr;
    }
    DropLivePicture();
    DropSnapshot();
    mGraphic = nullptr;
    mRenderGO = nullptr;
}

void RenderTextureImageHandle::Dispose() {
    ReturnCase();
    DisposeLoad();
}

// ---- pictures ----

void RenderTextureImageHandle::Show(Ptr<Texture> texture) {
    Ptr<RawImage> image = Cast<RawImage>(mGraphic);
    if (!image) return;
    image->SetTexture(texture);
    image->SetColor({1, 1, 1, 1});
}

void RenderTextureImageHandle::SetRenderTexture() {
    DropLivePicture();
    if (!mRTDisplayCase || !mRTDisplayCase->RtCamera) return;
    mRT = RenderTextureHelper::GenerateCameraRenderTexture(mRTDisplayCase->RtCamera, mRtWidth, mRtHeight);
    Show(mRT);
}

void RenderTextureImageHandle::MakeSnapshot() {
    DropSnapshot();
    if (!mRTDisplayCase || !mRTDisplayCase->RtCamera) return;
    mT2d = RenderTextureHelper::GenerateCameraTexture2D(mRTDisplayCase->RtCamera, mRtWidth, mRtHeight);
}

void RenderTextureImageHandle::SetTexture2D() {
    MakeSnapshot();
    if (mT2d) Show(mT2d);
}

void RenderTextureImageHandle::SetSprite() {
    MakeSnapshot();
    if (!mT2d) return;
    mSp = Sprite::Create(mT2d, Vector2{0, 0});
    Ptr<Image> image = Cast<Image>(mGraphic);
    if (!image) return;
    image->SetSprite(mSp);
    image->SetColor({1, 1, 1, 1});
}

Ref<Sprite> RenderTextureImageHandle::GetSprite(Ptr<Node> renderGO, EnumRTViewType enumRTViewType, int32_t rtWidth,
                                                int32_t rtHeight) {
    SetRenderData(nullptr, renderGO, enumRTViewType, rtWidth, rtHeight);
    BorrowCase();
    SetSprite();
    return mSp;
}

void RenderTextureImageHandle::DropLivePicture() { Destroy(std::exchange(mRT, nullptr)); }

void RenderTextureImageHandle::DropSnapshot() {
    Destroy(std::exchange(mSp, nullptr));
    Destroy(std::exchange(mT2d, nullptr));
}

void RenderTextureImageHandle::MoveRtCamera(const Vector3& moveTo) {
    if (mRTDisplayCase && mRTDisplayCase->RtCamera) mRTDisplayCase->RtCamera->GetNode()->SetLocalPosition(moveTo);
}

Vector3 RenderTextureImageHandle::GetRtCameraPos() const {
    return mRTDisplayCase && mRTDisplayCase->RtCamera ? mRTDisplayCase->RtCamera->GetNode()->LocalPosition()
                                                      : Vector3();
}
