#pragma once
// A unit that is drawn as many equal figures, and the box round them.

#include "engine/core/Disposable.h"
#include "scene/properties/ColliderProperty.h"
#include "scene/properties/TransformRootProperty.h"

class GroupMemberProperty {
public:
    ListProperty<Ref<TransformRootProperty>> Members;
    MultipleRenderObjectProperty MultipleRender;
    BoundProperty GroupBound;

    bool HasGroup() const { return Members.Count() > 0; }
    void AddMember(const Ref<TransformRootProperty>& member);
    void Update();  // each frame
    void ClearContainer();

private:
    void CheckBound(const Bounds& bound);
    void ResetBound();

    bool bBoundDirty = false;
    DisposableGroup listening;
};
