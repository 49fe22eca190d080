/*
 * Loads a model through a RenderTextureImageHandle and shows it live on the RawImage of its node.
 * ShowModel clears the old picture and starts the load, and OnLoadOk then places the model in a
 * display case, applies the pose and makes the picture last.
 */
#include "ui/display/ModelImage.h"

#include "engine/core/Log.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/Layout.h"
#include "ui/display/RenderTextureImageHandle.h"
#include "ui/effects/ImageExtension.h"

namespace {

// A view that was opened just now has no places yet.
Vector2 SizeOf(Ptr<Node> image) {
    const Vector2 size = image->Size();
    return size.x > 0 && size.y > 0 ? size : Vector2(Layout::PreferredSize(image, 0), Layout::PreferredSize(image, 1));
}

}  // namespace

ModelImage::Model ModelImage::InOwnBundle(std::string_view name) {
    return {AssetBundleLocator::CreateWithFix(std::string(name) + "/res"), std::string(name)};
}

ModelImage::ModelImage() : mHandle(Make<RenderTextureImageHandle>()) {}

void ModelImage::OnBind(Binder&) { mImage = Root()->Get<RawImage>(); }

void ModelImage::OnDestroy() {
    mHandle->Dispose();
    mImage = nullptr;
    UIItem::OnDestroy();
}

void ModelImage::Clear() {
    mHandle->Dispose();
    // Fully transparent until the handle sets the colour back to white with the next picture.
    if (mImage) mImage->SetColor({0, 0, 0, 0});
}

void ModelImage::SetGray(bool gray) { ImageExtension::SetGrayForUI(Root(), gray); }

void ModelImage::ShowModel(const Model& model, Pose pose) {
    if (!mImage) return;
    Clear();
    const auto onLoaded = [this, pose](const Ref<Node>& made) { OnLoadOk(made, pose); };
    const int32_t result = mHandle->LoadRender(Root(), model.Bundle, model.Asset, {this, onLoaded});
    // 1 and 2 mean loaded and downloading; 0 means there is no such bundle, and then the callback
    // doesn't come.
    if (result <= 0)
        Log::Warning("ModelImage.ShowModel, error={0}, AssetBundleName={1}", result, model.Bundle.ToString());
}

void ModelImage::OnLoadOk(Ptr<Node> model, Pose pose) {
    if (!model) return;
    // Pixels.x alone decides: with an x of 0 the node's size is used, whatever y is.
    const Vector2 size = Pixels.x > 0 ? Pixels : SizeOf(Root());
    mHandle->SetRenderData(mImage, model, ViewType, static_cast<int32_t>(size.x), static_cast<int32_t>(size.y));
    model->SetLocalScale(model->LocalScale() * pose.Scale);
    model->SetLocalPosition(model->LocalPosition() + Vector3(0, pose.Lift, 0));
    // The model already stands in its case here, so the listener can still change it before the
    // picture is made.
    OnModelMade(model);
    mHandle->SetRenderTexture();
}
