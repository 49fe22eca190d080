/*
 * Passes an adapter's questions and notices on to the list that shows it. The list is held weakly,
 * so each forwarding call locks it first. Before one is registered, or once it is gone, the
 * getters give null or a default Vector2 and the notices do nothing.
 */
#include "ui/lists/ListViewAdapter.h"

Ref<Node> BaseListViewAdapter::MakeCell(Ptr<Node> prefab, Ptr<Node> parent, float room) {
    return prefab ? prefab->Clone(parent) : nullptr;
}

// Both flags are needed: UseDynamicSize makes the list ask for sizes, and mCustomItemSize makes
// the default GetViewSizeForIndex answer with this one.
void BaseListViewAdapter::SetItemSize(Vector2 size) {
    mItemSize = size;
    mCustomItemSize = UseDynamicSize = true;
}

// Clears UseDynamicSize even if a derived adapter had set it for itself.
void BaseListViewAdapter::SetDefaultSize() {
    mItemSize = {};
    mCustomItemSize = UseDynamicSize = false;
}

Ptr<Node> BaseListViewAdapter::GetItemViewPrefab() {
    Ref<IListViewDataObserver> list = mObserver.Lock();
    return list ? list->GetPrefab() : nullptr;
}

Vector2 BaseListViewAdapter::GetItemViewDefaultSize() {
    Ref<IListViewDataObserver> list = mObserver.Lock();
    return list ? list->GetPrefabDefaultSize() : Vector2();
}

Ptr<Node> BaseListViewAdapter::GetViewByIndex(int index) {
    Ref<IListViewDataObserver> list = mObserver.Lock();
    return list ? list->GetCellByIndex(index) : nullptr;
}

Vector2 BaseListViewAdapter::GetScrollVelocity() {
    Ref<IListViewDataObserver> list = mObserver.Lock();
    return list ? list->GetScrollVelocity() : Vector2();
}

void BaseListViewAdapter::NotifyRebuild() {
    if (Ref<IListViewDataObserver> list = mObserver.Lock()) list->Rebuild();
}

void BaseListViewAdapter::NotifyRebuildSize() {
    if (Ref<IListViewDataObserver> list = mObserver.Lock()) list->RebuildSize();
}

void BaseListViewAdapter::NotifyDataChanged() {
    if (Ref<IListViewDataObserver> list = mObserver.Lock()) list->OnDataChanged();
}

void BaseListViewAdapter::NotifyLater() {
    if (Ref<IListViewDataObserver> list = mObserver.Lock()) list->RebuildLater();
}
