#pragma once
// The plain layout of an object with one model: a body, and marks for its head and its foot that stand where the model
// has them. Nobody uses it yet.

#include "scene/properties/AssetBundleProperty.h"

class RenderAttachmentsProperty final : public GameObjectProperty {
public:
    using GameObjectProperty::GameObjectProperty;
    void CreateTarget() override;

    Ref<GameObjectProperty> Head, Foot;
    void SyncTransforms(Ptr<Node> body);  // a mark that the model lacks is hidden

private:
    void SyncTransform(Ptr<Node> attachmentRoot, const char* attachmentName, GameObjectProperty& mark);
};

class RenderRootProperty final : public GameObjectProperty {
public:
    explicit RenderRootProperty(std::string name = "") : GameObjectProperty(std::move(name)) {}
    void CreateTarget() override;
    void DestroyTarget() override;

    Ref<RenderAttachmentsProperty> Attachments;
    Ref<GameObjectProperty> Body;
    bool CreateBodyContent(const AssetBundleLocator& locator, const std::string& assetName);
    void DestroyBodyContent() { bodyContent->DestroyTarget(); }

private:
    const Ref<AssetBundleRenderProperty> bodyContent = Make<AssetBundleRenderProperty>();
};
