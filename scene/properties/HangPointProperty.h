#pragma once
// An object with a model in it whose named nodes are found once and then known by their slots: where bars, names and
// effects hang, and what the model consists of.
//
//   const HangPointStruct layout{"Attachments", "Body",
//                                {{"Head", Attachment::Head}, {"Foot", Attachment::Foot}},
//                                {HangPointIndex::BoxCollider()}};
//   auto body = Make<RenderNodesProperty>("city");
//   body->LoadResource(locator, "City", layout);
//   hud->Follow(body->GetAttachmentNode(Attachment::Head));

#include "scene/properties/AssetBundleProperty.h"
#include "scene/properties/ColliderProperty.h"

// A value of any enumeration that numbers slots from 0.
struct NodeSlot {
    template <class E, class = std::enable_if_t<std::is_enum_v<E>>>
    NodeSlot(E slot) : number(static_cast<int32_t>(slot)) {}
    int32_t number;
};

enum class HangPointIndexType { Widget = 0, BoxCollider = 1 };

struct HangPointIndex {
    HangPointIndex(std::string name, NodeSlot slot) : NodeName(std::move(name)), NodePos(slot.number) {}
    // The model's box becomes the collider of the property.
    static HangPointIndex BoxCollider() { return {}; }

    HangPointIndexType NodeFindType = HangPointIndexType::Widget;
    std::string NodeName;  // in any case
    int32_t NodePos = -1;

private:
    HangPointIndex() : NodeFindType(HangPointIndexType::BoxCollider) {}
};

struct HangPointStruct {
    std::string AttachmentRootName, BodyRootName;  // empty: none is looked for
    std::vector<HangPointIndex> AttachmentIndex, BodyIndex;
};

class HangPointProperty : public GameObjectProperty {
public:
    explicit HangPointProperty(std::string name = "None") : GameObjectProperty(std::move(name)) {}
    void OnMade() override { CreateTarget(); }

    // Forgets what it knew of another model.
    void SyncAttachmentAndBody(Ptr<Node> model, const HangPointStruct& layout);
    Ptr<Node> AttachmentParent() const { return attachments.root; }
    Ptr<Node> BodyParent() const { return body.root; }
    Ptr<Node> GetAttachmentNode(NodeSlot slot) const { return attachments.At(slot); }
    Ptr<Node> GetBodyNode(NodeSlot slot) const { return body.At(slot); }

    void DestroyTarget() override;

    ColliderProperty Collider;

private:
    struct Nodes {
        Ref<Node> root;
        RefList<Node> slots;
        Ptr<Node> At(NodeSlot slot) const;
    };
    void Find(Nodes& nodes, Node& below, const std::vector<HangPointIndex>& index);

    Nodes attachments, body;
};

class RenderNodesProperty : public HangPointProperty {
public:
    using HangPointProperty::HangPointProperty;

    // At once, or not at all.
    bool LoadResource(const AssetBundleLocator& locator, const std::string& assetName, const HangPointStruct& layout);
    // After its download, if it needs one. A later load or the end of the object withdraws the callback.
    void LoadRemoteResource(const AssetBundleLocator& locator, const std::string& assetName, HangPointStruct layout,
                            Callback<bool> loaded);
    bool HasModel() const { return bool(model->Target()); }
    void DestroyRenderResource() { model->DestroyTarget(); }
    void DestroyTarget() override;

    void SetBodyActive(bool active);
    void PlayAnim(const std::string& state);
    // What turns in place of the whole object.
    Ptr<Node> SetForwardOperationBase(NodeSlot bodySlot);
    Ptr<Node> SetColliderNode(NodeSlot bodySlot, std::optional<Vector3> extents = {});
    // Another object on one of the model's points, with which it goes.
    Ref<Node> LoadAssetAndAttachToNode(const AssetBundleLocator& locator, const std::string& assetName, NodeSlot slot,
                                       bool worldPositionStays = true);

    void SetPosition(const Vector3& position) override;
    void SetForward(const Vector3& forward) override;
    void RotateAround(const Vector3& ownAxis, float angle) override;

private:
    void Forget();

    Ref<AssetBundleGameObjectProperty> model = Make<AssetBundleGameObjectProperty>("model");
    DisposableGroup attached;
    Ref<Node> forwardBase;
    Ref<class Animator> animator;
};
