/*
 * Lends a model a display case, films it there with the case's camera and puts the result on a
 * graphic. LoadRender makes the model, SetRenderData borrows the case and moves the model into it,
 * and then SetRenderTexture, SetTexture2D or SetSprite makes a picture. ReturnCase undoes the
 * borrowing and drops the pictures, and DisposeLoad drops the load and its model. Both run before
 * a new load, and a request number keeps late answers of older loads out.
 */
#include "ui/display/RenderTextureImageHandle.h"

#include "app/KelSystemManager.h"
#include "assets/content/AssetDownloader.h"
#include "engine/ui/Image.h"
#include "foundation/basic/Agent.h"
#include "foundation/utils/scene/SceneHelper.h"
#include "ui/controls/ControlBizRegister.h"

namespace {
// Null once the systems are gone; ReturnCase then destroys its case instead of recycling it.
Ptr<DisplayCaseSystem> Cases() { return HasSystems() ? Systems().DisplayCase() : nullptr; }
}  // namespace

RenderTextureImageHandle::~RenderTextureImageHandle() {
    Guard("giving back a display case", [&] { Dispose(); });
}

// ---- loading ----

int32_t RenderTextureImageHandle::LoadRender(Ptr<Node> parentGO, const AssetBundleLocator& assetBundleLocator,
                                             const std::string& assetName, const Callback<Ref<Node>>& callback) {
    // The case goes back first, while the model still exists: its layer and parent are restored
    // before DisposeLoad destroys it.
    ReturnCase();
    DisposeLoad();
    if (!AssetBundleLoader::IsSupportedAssetBundle(EnumLoaderType::Scene, assetBundleLocator)) return 0;
    const bool isRemote = AssetDownloader::NeedDownload(EnumLoaderType::Scene, assetBundleLocator);
    const Ptr<IUIHotImageBiz> images = ControlBizRegister::HotImageBiz();
    if (isRemote && images) mDownloadingIndicator = images->CreateDownloadingIndicator(parentGO);
    // Taken after DisposeLoad has raised the number, so it belongs to this load.
    const uint32_t request = mRequest;
    const auto onLoaded = [=, this](Ptr<Template> model) { OnModelLoaded(request, model, callback); };
    const auto onFailed = [=, this] { OnModelLoaded(request, nullptr, callback); };
    Disposable load = AssetDownloader::LoadRemotePrefab(EnumLoaderType::Scene, assetBundleLocator, assetName,
                                                        {this, onLoaded}, {this, onFailed});
    // A loaded model can answer inside the call above. If its callback starts another load,
    // request 5 returns when mRequest is already 6, and storing its handle would overwrite that of
    // request 6.
    if (request == mRequest) mLoad = std::move(load);  // else the callback began another one
    return isRemote ? 2 : 1;
}

void RenderTextureImageHandle::OnModelLoaded(uint32_t request, Ptr<Template> model,
                                             const Callback<Ref<Node>>& callback) {
    if (request != mRequest) return;
    mDownloadingIndicator.Dispose();
    if (model) mLoaded = model->Clone();
    // After a failure mLoaded is still null, since DisposeLoad emptied it, and the callback gets
    // that null.
    callback(mLoaded);
}

void RenderTextureImageHandle::DisposeLoad() {
    // Outdates answers that are still on their way, so that OnModelLoaded ignores them even if
    // they come after Dispose.
    ++mRequest;
    mDownloadingIndicator.Dispose();
    mLoad.Dispose();
    Destroy(std::exchange(mLoaded, nullptr));
}

// ---- the case ----

void RenderTextureImageHandle::SetRenderData(Ptr<Graphic> graphic, Ptr<Node> renderGO, EnumRTViewType enumRTViewType,
                                             int32_t rtWidth, int32_t rtHeight) {
    // Must come before the assignments, because it clears mGraphic and mShown and needs the old
    // model to empty the case.
    ReturnCase();
    mShown = renderGO;
    mGraphic = graphic;
    mViewType = enumRTViewType;
    mWidth = rtWidth;
    mHeight = rtHeight;
    if (mGraphic) BorrowCase();  // GetSprite has none, and borrows one itself
}

void RenderTextureImageHandle::BorrowCase() {
    Ptr<DisplayCaseSystem> cases = Cases();
    if (!mShown || !cases) return;
    mCase = cases->GetDisplayCase(mViewType);
    if (!mCase) return;
    // Remembered so that ReturnCase can undo any MoveRtCamera before somebody else gets the case.
    mCameraPlace = GetRtCameraPos();
    mShown->SetParent(mCase->RootGo);
    // Read before the layer changes. On return the whole tree gets this one layer, the root's own,
    // so children that had a different one don't get it back.
    mModelLayer = mShown->Layer();
    int layer = DisplayCaseSystem::GetLayer();
    if (mModelLayer != layer) mShown->SetLayerDeep(layer);
}

void RenderTextureImageHandle::ReturnCase() {
    if (mCase) {
        // Removes the model first, or the next one would appear beside it.
        if (mShown) {
            if (mShown->Layer() != mModelLayer) mShown->SetLayerDeep(mModelLayer);
            // Parks the model outside the case without destroying it, as it may belong to the
            // caller or be shown again.
            mShown->SetParent(Agent::rendercaches());
        }
        // Needs mCase, so it has to run before the case is recycled and forgotten.
        MoveRtCamera(mCameraPlace);
        if (Ptr<DisplayCaseSystem> cases = Cases())
            cases->RecycleDisplayCase(mCase);
        else
            mCase->Destroy();
        mCase = nullptr;
    }
    DropLivePicture();
    DropSnapshot();
    mGraphic = nullptr;
    mShown = nullptr;
}

void RenderTextureImageHandle::Dispose() {
    ReturnCase();
    DisposeLoad();
}

// ---- pictures ----

void RenderTextureImageHandle::Show(Ptr<Texture> texture) {
    // Any other kind of graphic is left untouched.
    Ptr<RawImage> image = Cast<RawImage>(mGraphic);
    if (!image) return;
    image->SetTexture(texture);
    image->SetColor({1, 1, 1, 1});
}

void RenderTextureImageHandle::SetRenderTexture() {
    DropLivePicture();
    if (!mCase || !mCase->RtCamera) return;
    mLivePicture = RenderTextureHelper::GenerateCameraRenderTexture(mCase->RtCamera, mWidth, mHeight);
    Show(mLivePicture);
}

void RenderTextureImageHandle::MakeSnapshot() {
    DropSnapshot();
    if (!mCase || !mCase->RtCamera) return;
    mSnapshot = RenderTextureHelper::GenerateCameraTexture2D(mCase->RtCamera, mWidth, mHeight);
}

void RenderTextureImageHandle::SetTexture2D() {
    MakeSnapshot();
    if (mSnapshot) Show(mSnapshot);
}

void RenderTextureImageHandle::SetSprite() {
    MakeSnapshot();
    if (!mSnapshot) return;
    mSprite = Sprite::Create(mSnapshot, Vector2{0, 0});
    Ptr<Image> image = Cast<Image>(mGraphic);
    // The sprite is kept even without an image, which is how GetSprite gets its result.
    if (!image) return;
    image->SetSprite(mSprite);
    image->SetColor({1, 1, 1, 1});
}

Ref<Sprite> RenderTextureImageHandle::GetSprite(Ptr<Node> renderGO, EnumRTViewType enumRTViewType, int32_t rtWidth,
                                                int32_t rtHeight) {
    SetRenderData(nullptr, renderGO, enumRTViewType, rtWidth, rtHeight);
    // The case stays borrowed after GetSprite returns, until the next ReturnCase, which also
    // destroys the sprite.
    BorrowCase();
    SetSprite();
    return mSprite;
}

void RenderTextureImageHandle::DropLivePicture() { Destroy(std::exchange(mLivePicture, nullptr)); }

void RenderTextureImageHandle::DropSnapshot() {
    // The sprite goes before the texture it was made from.
    Destroy(std::exchange(mSprite, nullptr));
    Destroy(std::exchange(mSnapshot, nullptr));
}

void RenderTextureImageHandle::MoveRtCamera(const Vector3& moveTo) {
    if (mCase && mCase->RtCamera) mCase->RtCamera->GetNode()->SetLocalPosition(moveTo);
}

Vector3 RenderTextureImageHandle::GetRtCameraPos() const {
    return mCase && mCase->RtCamera ? mCase->RtCamera->GetNode()->LocalPosition() : Vector3();
}
