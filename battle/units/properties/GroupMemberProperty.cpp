#include "battle/units/properties/GroupMemberProperty.h"

void GroupMemberProperty::AddMember(const Ref<TransformRootProperty>& member) {
    if (!member) return;
    Members.Add(member);
    MultipleRender.AddMirroredObj(member->GUID, member);
    member->Bound.PostSetValue.AddListener({this, &GroupMemberProperty::CheckBound});
    CheckBound(/*dirty=*/true, member->Bound.Value());
}

void GroupMemberProperty::CheckBound(bool dirty, const Bounds& bound) {
    mBBoundDirty = mBBoundDirty || (dirty && !GroupBound.Contains(bound));
}

void GroupMemberProperty::ResetBound() {
    if (!HasGroup()) return;
    Bounds all = Members[0]->Bound.Value();
    for (const Ref<TransformRootProperty>& each : Members) all.Encapsulate(each->Bound.Value());
    GroupBound.SetBound(all);
}

void GroupMemberProperty::Update() {
    if (std::exchange(mBBoundDirty, false)) ResetBound();
    MultipleRender.DrawMirroredObjs();
}

void GroupMemberProperty::ClearContainer() {
    Members.Clear();
    MultipleRender.Clear();
    mBBoundDirty = false;
}
