#pragma once
// A unit that is drawn as many equal figures, and the box around them. At present only trial units are
// (actions/TestUnitActions.cpp).

#include "scene/properties/ColliderProperty.h"
#include "scene/properties/TransformRootProperty.h"

class GroupMemberProperty : public Counted {
public:
    ListProperty<Ref<TransformRootProperty>> Members;
    MultipleRenderObjectProperty MultipleRender;
    BoundProperty GroupBound;

    bool HasGroup() const { return Members.Count() > 0; }
    void AddMember(const Ref<TransformRootProperty>& member);
    void Update();  // each frame
    void ClearContainer();

private:
    void OnMemberBound(bool dirty, const Bounds& bound);
    void ResetBound();

    bool mIsBoundStale = false;
};
