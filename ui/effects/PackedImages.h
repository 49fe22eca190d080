#pragma once
// Images of sprites from packed atlases, which may have outlines of their own, and tools for them. Nobody uses them
// yet.

#include "engine/world/Collider.h"
#include "engine/world/Mesh.h"
#include "ui/effects/AdvancedImage.h"

// Draws a given mesh, in the mesh's own coordinates and untinted; without one it is a plain image.
class MeshImage : public Image {
public:
    Ptr<Mesh> CustomMesh() const { return mCustomMesh; }
    void SetCustomMesh(Ptr<Mesh> mesh) { mCustomMesh = mesh; }  // shown when the image is next filled anew

    void OnPopulateMesh(MeshBuilder& mesh) override;
    void ListFields(Fields& f) override;

private:
    Ref<Mesh> mCustomMesh;
};

// Takes clicks only inside the outline of the polygon collider on its node; everywhere without one.
class UGUIImagePlus : public AdvancedImage {
public:
    void OnWake() override;
    bool IsHitAt(Vector2 screenPoint, Ptr<Camera> camera) override;

private:
    Ref<PolygonCollider> mImageCollider;
};

enum class EnumForeachReturn { Continue = 0, Break = 1 };

namespace ComponentHelper {

template <class T>
using ForeachComponentHandler = Function<EnumForeachReturn, Ref<T>>;

// Each component of a class on the node and below, inactive ones too, until the handler breaks off. Explicit: only of
// exactly that class.
template <class T>
void EveryComponent(Ptr<Node> target, bool typeExplicit, const ForeachComponentHandler<T>& handler) {
    if (!target || !handler) return;
    for (const Ref<T>& component : target->GetAllBelow<T>(/*inactiveToo=*/true)) {
        const T& exact = *component;
        if (typeExplicit && typeid(exact) != typeid(T)) continue;
        if (handler(component) == EnumForeachReturn::Break) return;
    }
}
template <class T>
void EveryComponent(Ptr<Node> target, const ForeachComponentHandler<T>& handler) {
    EveryComponent<T>(target, /*typeExplicit=*/true, handler);
}

void CopyValues(Component& from, Component& to);  // the stored fields that both have

// Puts a T2 in the place of the node's T1; none when it has no T1.
template <class T1, class T2>
Ptr<T2> ReplaceComponent(Ptr<Node> target, bool copyValues) {
    Ref<T1> old = target->Get<T1>();
    if (!old) return nullptr;
    Destroy(old);  // first, so that the node never draws both; its values can still be read
    Ptr<T2> replacement = target->Add<T2>();
    if (copyValues) CopyValues(*old, *replacement);
    return replacement;
}

}  // namespace ComponentHelper

namespace RefreshAdvancedImageTool {

bool IsImageNeedProcess(Ptr<Image> image);  // a plain image, of no derived class
// An advanced image takes the place of a plain one, also in the controls on its node; false when there was no need.
bool ReplaceImageToAdvancedImage(Ptr<Image> image);
inline Ref<Sprite> GetSpriteByName(const std::string& name) { return nullptr; }  // the tools know none by name

}  // namespace RefreshAdvancedImageTool
