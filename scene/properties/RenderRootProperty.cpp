/*
 * Builds an object of fixed nodes, a body and two marks, and hangs a loaded model below the body.
 * CreateTarget must come first, since CreateBodyContent uses the nodes it makes. Once a model is
 * loaded, the marks are moved to where its attachments are.
 */
#include "scene/properties/RenderRootProperty.h"

namespace {

template <class T>
Ref<T> Child(const char* name, const GameObjectProperty& parent) {
    Ref<T> child = Make<T>(name);
    child->CreateTarget();
    child->SetParent(parent, /*keepWorldPlace=*/false);
    return child;
}

}  // namespace

void RenderAttachmentsProperty::CreateTarget() {
    GameObjectProperty::CreateTarget();
    Head = Child<GameObjectProperty>("head", *this);
    Foot = Child<GameObjectProperty>("foot", *this);
}

void RenderAttachmentsProperty::SyncTransforms(Ptr<Node> body) {
    Ptr<Node> attachments = body ? body->Find("attachments") : nullptr;
    // Without a model or its attachments the marks stay as they were.
    if (!attachments) return;
    SyncTransform(attachments, "foot", *Foot);
    SyncTransform(attachments, "head", *Head);
}

void RenderAttachmentsProperty::SyncTransform(Ptr<Node> attachmentRoot, const char* attachmentName,
                                              GameObjectProperty& mark) {
    Ptr<Node> node = attachmentRoot->Find(attachmentName);
    mark.SetActive(bool(node));
    if (!node || !mark.Target()) return;
    // The node may lie deeper in another branch, so its world position is converted: (5, 4, 0)
    // becomes (0, 4, 0) below marks at (5, 0, 0).
    mark.Target()->SetLocalPosition(target->LocalPoint(node->Position()));
    mark.Target()->SetLocalScale(node->LocalScale());
    mark.Target()->SetLocalRotation(node->LocalRotation());
}

void RenderRootProperty::CreateTarget() {
    GameObjectProperty::CreateTarget();
    Attachments = Child<RenderAttachmentsProperty>("attaches", *this);
    Body = Child<GameObjectProperty>("body", *this);
}

void RenderRootProperty::DestroyTarget() {
    DestroyBodyContent();
    GameObjectProperty::DestroyTarget();
}

bool RenderRootProperty::CreateBodyContent(const AssetBundleLocator& locator, const std::string& assetName) {
    if (!bodyContent->ReloadSelfManagedAsset(EnumLoaderType::Scene, locator, assetName)) return false;
    // Has to precede the sync, which reads world positions.
    bodyContent->SetParent(*Body, /*keepWorldPlace=*/false);
    Attachments->SyncTransforms(bodyContent->Target());
    return true;
}
