#pragma once
// A model in a flat image. It is bound over a `model` of a template, and gives its camera back with its view or its
// row:
//
//   node("Preview/mTrain", mTrain);                     Ref<ModelImage> mTrain;
//   mTrain->ShowModel(ModelImage::InOwnBundle("Portrait1"));

#include "app/display/DisplayCaseSystem.h"
#include "ui/core/UIObject.h"

class RawImage;
class RenderTextureImageHandle;

class ModelImage : public UIItem {
public:
    struct Model {
        AssetBundleLocator Bundle;
        std::string Asset;
    };
    struct Pose {
        float Scale = 1, Lift = 0;  // of the model's own; upwards
    };
    static Model InOwnBundle(std::string_view name);

    ModelImage();

    EnumRTViewType ViewType = EnumRTViewType::SUPERMINE;  // the display case: that for things on the map
    Vector2 Pixels;                                       // of the picture; none: the size of its node
    Callback<Ptr<Node>> OnModelMade;                      // before it is shown

    // Replaces the last model. Nothing is shown until the new one is loaded.
    void ShowModel(const Model& model, Pose pose);
    void ShowModel(const Model& model) { ShowModel(model, Pose()); }
    void SetGray(bool gray);
    void Clear();
    void EndBinding() override { Clear(); }

private:
    void OnBind(Binder& node) override;
    void OnDestroy() override;
    void OnLoadOk(Ptr<Node> model, Pose pose);

    Ref<RawImage> mImage;
    Ref<RenderTextureImageHandle> mHandle;
};
