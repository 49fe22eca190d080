#pragma once
// An object with a model in it whose named nodes are found once and then known by their slots: where bars, names and
// effects hang, and what the model consists of.
//
//   const HangPointStruct layout{"Attachments", "Body",
//                                {{"Head", Attachment::Head}, {"Foot", Attachment::Foot}},
//                                {HangPointIndex::BoxCollider()}};
//   auto body = Make<RenderNodesProperty>("city", Attachment::Max, 0);
//   body->LoadResource(locator, "City", layout);
//   hud->Follow(body->GetAttachmentNode(Attachment::Head));

#include "scene/properties/AssetBundleProperty.h"
#include "scene/properties/ColliderProperty.h"
#include "scene/properties/collections/EnumArrayProperty.h"

enum class HangPointIndexType { Widget = 0, BoxCollider = 1 };

struct HangPointIndex {
    HangPointIndex(std::string name, EnumValue slot) : NodeName(std::move(name)), NodePos(slot) {}
    // The model's box becomes the collider of the property.
    static HangPointIndex BoxCollider() { return {}; }

    HangPointIndexType NodeFindType = HangPointIndexType::Widget;
    std::string NodeName;  // ignores case
    EnumValue NodePos = -1;

private:
    HangPointIndex() : NodeFindType(HangPointIndexType::BoxCollider) {}
};

struct HangPointStruct {
    std::string AttachmentRootName, BodyRootName;  // empty: none is looked for
    std::vector<HangPointIndex> AttachmentIndex, BodyIndex;
};

class HangPointProperty : public GameObjectProperty {
public:
    // With so many slots for attachments, and for parts of the body.
    HangPointProperty(std::string name, EnumValue attachmentCapacity, EnumValue bodyCapacity)
        : GameObjectProperty(std::move(name)), attachments(attachmentCapacity), body(bodyCapacity) {}
    void OnMade() override { CreateTarget(); }

    // Forgets what it knew of another model.
    void SyncAttachmentAndBody(Ptr<Node> model, const HangPointStruct& layout);
    Ptr<Node> AttachmentParent() const { return attachments.root; }
    Ptr<Node> BodyParent() const { return body.root; }
    Ptr<Node> GetAttachmentNode(EnumValue slot) const { return attachments.At(slot); }
    Ptr<Node> GetBodyNode(EnumValue slot) const { return body.At(slot); }

    void DestroyTarget() override;

    ColliderProperty Collider;

private:
    struct Nodes {
        explicit Nodes(EnumValue capacity) : slots(capacity) {}
        Ref<Node> root;
        EnumArrayProperty<Ref<Node>> slots;
        Ptr<Node> At(EnumValue slot) const;
        void Clear();
    };
    void ClearNodes();
    bool TakeRoot(Node& node, const HangPointStruct& layout);
    void FindChildNode(Nodes& nodes, Node& below, const std::vector<HangPointIndex>& index);

    Nodes attachments, body;
};

class RenderNodesProperty : public HangPointProperty {
public:
    using HangPointProperty::HangPointProperty;

    // False, and no model, when the bundle must be downloaded first.
    bool LoadResource(const AssetBundleLocator& locator, const std::string& assetName, const HangPointStruct& layout);
    bool HasModel() const { return bool(model->Target()); }
    void DestroyRenderResource();
    void DestroyTarget() override;

    void SetBodyActive(bool active);
    void PlayAnim(const std::string& animName);
    // SetForward and RotateAround turn only this part of the body, and nothing before it is set.
    Ptr<Node> SetForwardOperationBase(EnumValue bodySlot);
    Ptr<Node> SetColliderNode(EnumValue bodySlot, std::optional<Vector3> extents = {});
    Vector3 GetColliderPosition() const { return Collider.GetPosition(); }
    bool TryGetColliderPosition(Vector3& position) const { return Collider.TryGetPosition(position); }
    // Attaches another object to one of the model's points. It is destroyed with the model.
    Ref<Node> LoadAssetAndAttachToNode(const AssetBundleLocator& locator, const std::string& assetName, EnumValue slot,
                                       bool keepWorldPlace = true);

    void SetPosition(const Vector3& position) override;
    void SetForward(const Vector3& forward) override;
    void RotateAround(const Vector3& ownAxis, float angle) override;

private:
    const Ref<AssetBundleRenderProperty> model = Make<AssetBundleRenderProperty>();
    Ref<Node> forwardBase;
    Ref<class Animator> animator;
};

// The same with a model that may have to be downloaded first.
class RenderNodesRemoteProperty : public HangPointProperty {
public:
    using HangPointProperty::HangPointProperty;

    // The callback gets whether there is a model. A later load, or the end of this object, cancels it; without a place
    // or a name it never comes.
    void LoadResource(const AssetBundleLocator& locator, const std::string& assetName, HangPointStruct layout,
                      Callback<bool> loaded);
    void DestroyRenderResource() { model->DestroyTarget(); }
    void DestroyTarget() override;

private:
    const Ref<AssetBundleGameObjectProperty> model = Make<AssetBundleGameObjectProperty>("RemoteResourceLoader");
};
