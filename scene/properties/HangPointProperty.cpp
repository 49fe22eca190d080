/*
 * Finds the named parts of a loaded model and files them in slots, so that later calls reach them
 * without a search. A load first drops the old model, then hands the new one to
 * SyncAttachmentAndBody, which walks it for the two roots and, below a root it finds, walks again
 * for the entries of that root's list. The local variant answers at once, the remote one through a
 * callback. The model hangs below the outer object, target, and moves with it.
 */
#include "scene/properties/HangPointProperty.h"

#include <strings.h>

#include "engine/anim/Animator.h"
#include "foundation/utils/extensions/VectorExtension.h"

namespace {

bool IsNamed(const Node& node, const std::string& name) {
    // An empty name matches nothing, so a root left blank in the layout isn't mistaken for a node
    // without a name.
    return !name.empty() && strcasecmp(node.Name().c_str(), name.c_str()) == 0;
}

// The node itself first, without what is switched off below it.
void Walk(Node& node, const std::function<void(Node&)>& visit) {
    // A part that is off while the model is searched gets no slot, nor does what lies below it,
    // even if it is switched on later.
    if (!node.IsActive()) return;
    visit(node);
    node.VisitChildren([&](Node& child) { Walk(child, visit); });
}

}  // namespace

void HangPointProperty::SyncAttachmentAndBody(Ptr<Node> model, const HangPointStruct& layout) {
    ClearNodes();
    if (!model) return Log::Error("There is no model");
    // Two with both names given, one with a single name, zero with none; at zero the walk goes on
    // but compares no more names.
    int missingRoots = !layout.AttachmentRootName.empty() + !layout.BodyRootName.empty();
    Walk(*model, [&](Node& node) {
        if (missingRoots > 0 && TakeRoot(node, layout)) --missingRoots;
    });
}

// False for any other node.
bool HangPointProperty::TakeRoot(Node& node, const HangPointStruct& layout) {
    if (IsNamed(node, layout.AttachmentRootName))
        FindChildNode(attachments, node, layout.AttachmentIndex);
    else if (IsNamed(node, layout.BodyRootName))
        FindChildNode(body, node, layout.BodyIndex);
    else
        return false;
    return true;
}

void HangPointProperty::FindChildNode(Nodes& nodes, Node& below, const std::vector<HangPointIndex>& index) {
    nodes.root = &below;
    // One walk for each entry, and it doesn't end at a match: where two nodes share a name,
    // SetValue is called for both, in the order of the walk.
    for (const HangPointIndex& each : index)
        Walk(below, [&](Node& node) {
            if (each.NodeFindType == HangPointIndexType::BoxCollider) {
                if (Ptr<BoxCollider> box = node.Get<BoxCollider>()) Collider.SetCollider(box);
            } else if (IsNamed(node, each.NodeName)) {
                nodes.slots.SetValue(each.NodePos, &node);
            }
        });
}

// The nodes of a destroyed model stay in the slots until the next one comes, but nobody gets them.
Ptr<Node> HangPointProperty::Nodes::At(EnumValue slot) const {
    Ref<Node> node = slots.GetElement(slot);
    return node ? Ptr<Node>(node) : nullptr;
}

void HangPointProperty::Nodes::Clear() {
    root = nullptr;
    slots.Clear();
}

void HangPointProperty::ClearNodes() {
    attachments.Clear();
    body.Clear();
    Collider.Clear();
}

void HangPointProperty::DestroyTarget() {
    ClearNodes();
    GameObjectProperty::DestroyTarget();
}

// ---- a model that is here ----

void RenderNodesProperty::DestroyRenderResource() {
    forwardBase = nullptr;
    animator = nullptr;
    model->DestroyTarget();
}

bool RenderNodesProperty::LoadResource(const AssetBundleLocator& locator, const std::string& assetName,
                                       const HangPointStruct& layout) {
    // The old model goes before the arguments are looked at, so a failed load leaves no model
    // rather than the former one.
    DestroyRenderResource();
    if (locator.IsEmpty() || assetName.empty()) return false;
    if (!model->ReloadSelfManagedAsset(EnumLoaderType::Scene, locator, assetName)) return false;
    model->SetParent(*this, /*keepWorldPlace=*/false);
    SyncAttachmentAndBody(model->Target(), layout);
    return true;
}

void RenderNodesProperty::DestroyTarget() {
    DestroyRenderResource();
    HangPointProperty::DestroyTarget();
}

void RenderNodesProperty::SetBodyActive(bool active) {
    if (Ptr<Node> parent = BodyParent()) parent->SetActive(active);
}

void RenderNodesProperty::PlayAnim(const std::string& animName) {
    if (!target) return;
    // Searched for at the first animation and kept until the model is dropped; a model without one
    // is searched again at each call.
    if (!animator) animator = target->GetBelow<Animator>();
    if (animator) animator->Play(animName);
}

Ptr<Node> RenderNodesProperty::SetForwardOperationBase(EnumValue bodySlot) {
    // Lost with the model, so it must be set again after each load; an empty slot makes turning do
    // nothing.
    forwardBase = GetBodyNode(bodySlot);
    return forwardBase;
}

Ptr<Node> RenderNodesProperty::SetColliderNode(EnumValue bodySlot, std::optional<Vector3> extents) {
    Collider.SetCollider(GetBodyNode(bodySlot), extents);
    return Collider.ColliderObj();
}

Ref<Node> RenderNodesProperty::LoadAssetAndAttachToNode(const AssetBundleLocator& locator, const std::string& assetName,
                                                        EnumValue slot, bool keepWorldPlace) {
    Ref<Node> node = model->InstantiateAutoDisposeAsset(EnumLoaderType::Scene, locator, assetName);
    // Without a node in the slot the object is still returned, just not attached.
    if (Ptr<Node> parent = GetAttachmentNode(slot); node && parent) node->SetParent(parent, keepWorldPlace);
    return node;
}

void RenderNodesProperty::SetPosition(const Vector3& position) {
    HangPointProperty::SetPosition(position);
    Collider.RefreshBound();
}

void RenderNodesProperty::SetForward(const Vector3& forward) {
    if (forwardBase && !VectorExtension::Equal(forward, Vector3::Zero)) forwardBase->SetForward(forward);
}

void RenderNodesProperty::RotateAround(const Vector3& ownAxis, float angle) {
    if (forwardBase) forwardBase->TurnAbout(ownAxis, angle);
}

// ---- a model that may have to be downloaded ----

void RenderNodesRemoteProperty::LoadResource(const AssetBundleLocator& locator, const std::string& assetName,
                                             HangPointStruct layout, Callback<bool> loaded) {
    DestroyRenderResource();
    if (locator.IsEmpty() || assetName.empty()) return;
    model->ReAsyncloadIndependentAsset(
        EnumLoaderType::Scene, locator, assetName,
        Callback<Ptr<Node>>(this, [this, layout = std::move(layout), loaded](Ptr<Node> node) {
            if (node) {
                node->SetParent(target, /*keepWorldPlace=*/false);
                SyncAttachmentAndBody(node, layout);
            }
            // Called last, when a model is already in place and its slots are filled, so the
            // receiver can ask for them at once.
            loaded(bool(node));
        }));
}

void RenderNodesRemoteProperty::DestroyTarget() {
    DestroyRenderResource();
    HangPointProperty::DestroyTarget();
}
