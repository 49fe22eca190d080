/*
 * Keeps one box around all members and draws them together. A member whose bound changes only
 * marks the box as stale; Update then rebuilds it once, however many members have moved, and
 * draws.
 */
#include "battle/units/properties/GroupMemberProperty.h"

void GroupMemberProperty::AddMember(const Ref<TransformRootProperty>& member) {
    if (!member) return;
    Members.Add(member);
    MultipleRender.AddMirroredObj(member->GUID, member);
    member->Bound.PostSetValue.AddListener({this, &GroupMemberProperty::OnMemberBound});
    OnMemberBound(/*dirty=*/true, member->Bound.Value());
}

void GroupMemberProperty::OnMemberBound(bool dirty, const Bounds& bound) {
    // A bound that still fits inside the box changes nothing, so the box doesn't shrink until some
    // member leaves it.
    mIsBoundStale = mIsBoundStale || (dirty && !GroupBound.Contains(bound));
}

void GroupMemberProperty::ResetBound() {
    if (!HasGroup()) return;
    Bounds all = Members[0]->Bound.Value();
    for (const Ref<TransformRootProperty>& each : Members) all.Encapsulate(each->Bound.Value());
    GroupBound.SetBound(all);
}

void GroupMemberProperty::Update() {
    if (std::exchange(mIsBoundStale, false)) ResetBound();
    MultipleRender.DrawMirroredObjs();
}

void GroupMemberProperty::ClearContainer() {
    Members.Clear();
    MultipleRender.Clear();
    mIsBoundStale = false;
}
