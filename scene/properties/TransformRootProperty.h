#pragma once
// The soldiers of a squad. Each is only a place; the same figure is drawn at all of them:
//
//   auto soldier = Make<TransformRootProperty>(3, Vector3(-3, 0, 0), Vector3(3, 3, 3));
//   squad.SetHostObj(figure);
//   squad.AddMirroredObj(soldier->GUID, soldier);
//   squad.DrawMirroredObjs();                          each frame
//
// A change of its place, size or turn moves the objects that follow a soldier, and the box around it.
// Today's battles have no squads: only the trial units of battle/units/actions/TestUnitActions.cpp are drawn so.

#include "engine/object/Node.h"
#include "scene/properties/collections/KeyValueProperty.h"
#include "scene/properties/collections/ListProperty.h"
#include "scene/properties/values/ValueProperty.h"

class Material;
class Mesh;

class TransformRootProperty : public Counted {
public:
    explicit TransformRootProperty(int32_t guid) : GUID(guid) {}
    TransformRootProperty(int32_t guid, const Vector3& position, const Vector3& scale = Vector3::One);
    void OnMade() override { InitValueAction(); }

    int32_t GUID;
    ValueProperty<Vector3> Position, Scale{Vector3::One};
    ValueProperty<Quaternion> Rotation;
    ValueProperty<Bounds> Bound{{{}, {0.5f, 0.5f, 0.5f}}};
    ListProperty<Ref<Node>> Children;  // those that follow

    const Matrix& GetMatrix() const { return matrix; }  // all 0, so that nothing is drawn, before the first change
    void Copy(const TransformRootProperty& other);      // place, size, turn and box
    void CLear();                                       // nothing follows any more, until this:
    void InitValueAction();

private:
    void OnPosition();
    void OnScale();
    void OnRotation();
    void Place() { matrix = Matrix::Placed(Position.Value(), Rotation.Value(), Scale.Value()); }

    Matrix matrix{{{0}}};
};

class MultipleRenderObjectProperty {
public:
    Ref<Mesh> HostMesh;
    Ref<Material> HostMaterial;
    int32_t HostLayer = 0;
    KeyValueProperty<int32_t, Ref<TransformRootProperty>> MirroredObjs;

    void SetHostObj(Ptr<Node> host);  // parts that it lacks stay unchanged
    void AddMirroredObj(int32_t key, const Ref<TransformRootProperty>& root) { MirroredObjs.Add(key, root); }
    void UpdateMirroredObj(int32_t key, const TransformRootProperty& root);  // only tests call it
    void DrawMirroredObjs() const;                                           // for this frame
    void Clear();
};
