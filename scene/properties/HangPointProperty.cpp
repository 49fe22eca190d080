#include "scene/properties/HangPointProperty.h"

#include <strings.h>

#include "engine/anim/Animator.h"
#include "foundation/utils/extensions/VectorExtension.h"

namespace {

bool IsNamed(const Node& node, const std::string& name) {
    return !name.empty() && strcasecmp(node.Name().c_str(), name.c_str()) == 0;
}

// The node itself first, without what is switched off below it.
void Walk(Node& node, const std::function<void(Node&)>& visit) {
    if (!node.IsActive()) return;
    visit(node);
    node.VisitChildren([&](Node& child) { Walk(child, visit); });
}

}  // namespace

void HangPointProperty::SyncAttachmentAndBody(Ptr<Node> model, const HangPointStruct& layout) {
    attachments = body = {};
    Collider.Clear();
    if (!model) return Log::Error("传入的目标对象=null");
    int left = !layout.AttachmentRootName.empty() + !layout.BodyRootName.empty();
    Walk(*model, [&](Node& node) {
        const bool isAttachments = IsNamed(node, layout.AttachmentRootName);
        if (left == 0 || (!isAttachments && !IsNamed(node, layout.BodyRootName))) return;
        --left;
        if (isAttachments)
            Find(attachments, node, layout.AttachmentIndex);
        else
            Find(body, node, layout.BodyIndex);
    });
}

void HangPointProperty::Find(Nodes& nodes, Node& below, const std::vector<HangPointIndex>& index) {
    nodes.root = &below;
    for (const HangPointIndex& each : index)
        Walk(below, [&](Node& node) {
            if (each.NodeFindType == HangPointIndexType::BoxCollider) {
                if (Ptr<BoxCollider> box = node.Get<BoxCollider>()) Collider.SetCollider(box);
            } else if (each.NodePos >= 0 && IsNamed(node, each.NodeName)) {
                const size_t slot = static_cast<size_t>(each.NodePos);
                if (nodes.slots.size() <= slot) nodes.slots.resize(slot + 1);
                nodes.slots[slot] = &node;
            }
        });
}

Ptr<Node> HangPointProperty::Nodes::At(NodeSlot slot) const {
    const size_t at = static_cast<size_t>(slot.number);
    return at < slots.size() && slots[at] ? Ptr<Node>(slots[at]) : nullptr;
}

void HangPointProperty::DestroyTarget() {
    attachments = body = {};
    Collider.Clear();
    GameObjectProperty::DestroyTarget();
}

// What belongs to the model of before.
void RenderNodesProperty::Forget() {
    model->DestroyTarget();
    attached.Clear();
    forwardBase = nullptr;
    animator = nullptr;
}

bool RenderNodesProperty::LoadResource(const AssetBundleLocator& locator, const std::string& assetName,
                                       const HangPointStruct& layout) {
    Forget();
    if (locator.IsEmpty() || assetName.empty()) return false;
    if (!model->ReloadSelfManagedAsset(EnumLoaderType::Scene, locator, assetName)) return false;
    model->Target()->SetParent(target, false);
    SyncAttachmentAndBody(model->Target(), layout);
    return true;
}

void RenderNodesProperty::LoadRemoteResource(const AssetBundleLocator& locator, const std::string& assetName,
                                             HangPointStruct layout, Callback<bool> loaded) {
    Forget();
    if (locator.IsEmpty() || assetName.empty()) return;
    const int32_t result = model->ReAsyncloadSelfAsset(
        EnumLoaderType::Scene, target, locator, assetName,
        Callback<Ptr<Node>>(this, [this, layout = std::move(layout), loaded](Ptr<Node> node) {
            if (node) SyncAttachmentAndBody(node, layout);
            loaded(bool(node));
        }));
    if (result == UnknownBundle) loaded(false);
}

void RenderNodesProperty::DestroyTarget() {
    Forget();
    HangPointProperty::DestroyTarget();
}

void RenderNodesProperty::SetBodyActive(bool active) {
    if (Ptr<Node> parent = BodyParent()) parent->SetActive(active);
}

void RenderNodesProperty::PlayAnim(const std::string& state) {
    if (!target) return;
    if (!animator) animator = target->GetBelow<Animator>();
    if (animator) animator->Play(state);
}

Ptr<Node> RenderNodesProperty::SetForwardOperationBase(NodeSlot bodySlot) {
    forwardBase = GetBodyNode(bodySlot);
    return forwardBase;
}

Ptr<Node> RenderNodesProperty::SetColliderNode(NodeSlot bodySlot, std::optional<Vector3> extents) {
    Collider.SetCollider(GetBodyNode(bodySlot), extents);
    return Collider.ColliderObj();
}

Ref<Node> RenderNodesProperty::LoadAssetAndAttachToNode(const AssetBundleLocator& locator, const std::string& assetName,
                                                        NodeSlot slot, bool worldPositionStays) {
    auto asset = AssetBundleLoader::LoadPrefabAsDisposable(EnumLoaderType::Scene, locator, assetName);
    attached.Add(asset);
    Ref<Template> made = asset.LoomEngineAsset();
    if (!made) return nullptr;
    Ref<Node> node = made->Clone(nullptr, &made->Name());
    if (Ptr<Node> parent = GetAttachmentNode(slot)) node->SetParent(parent, worldPositionStays);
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
