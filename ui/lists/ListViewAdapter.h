#pragma once
// What a list shows, and how: lists know nothing of data, adapters nothing of scrolling. Most lists get
// theirs from ShowRows (Rows.h).

#include "engine/core/Disposable.h"
#include "engine/object/Node.h"

// A list, as its adapter sees it.
class IListViewDataObserver {
public:
    virtual ~IListViewDataObserver() = default;
    virtual Ptr<Node> GetPrefab() = 0;
    virtual Ptr<Node> GetCellByIndex(int index) = 0;  // none while that row is out of view
    virtual Vector2 GetPrefabDefaultSize() = 0;
    virtual void Rebuild() = 0;        // the data were replaced
    virtual void RebuildSize() = 0;    // sizes or the number of rows changed
    virtual void OnDataChanged() = 0;  // the same rows have new contents
    virtual void RebuildLater() = 0;   // before the next drawing, once for many changes
    virtual Vector2 GetScrollVelocity() = 0;
};

class BaseListViewAdapter : public Counted {
public:
    bool UseDynamicSize = false;  // the list asks for each row's size; else all have that of the template

    void RegisterListViewDataObserver(Ptr<IListViewDataObserver> list) { mObserver = Ref<IListViewDataObserver>(list); }
    virtual int GetCount() = 0;
    virtual void ShowView(int index, Ptr<Node> cell) = 0;
    virtual void HideView(int index, Ptr<Node> cell) = 0;
    // Creates a cell, from the list's template if it has one. `room` is the width of a cell without a drawn template.
    virtual Ref<Node> MakeCell(Ptr<Node> prefab, Ptr<Node> parent, float room);
    virtual void DestroyCell(Ptr<Node> cell) { Destroy(cell); }
    virtual Vector2 GetViewSizeForIndex(int index) { return mCustomItemSize ? mItemSize : GetItemViewDefaultSize(); }
    virtual void OnListViewDestroy() {}
    virtual void OnBeginDragList() {}
    virtual void OnScrollValueChange(Vector2 normalizedPosition) {}
    virtual void OnEndDragList() {}

    void SetItemSize(Vector2 size);
    void SetDefaultSize();
    Ptr<Node> GetItemViewPrefab();
    Vector2 GetItemViewDefaultSize();
    Ptr<Node> GetViewByIndex(int index);
    Vector2 GetScrollVelocity();

    void NotifyRebuild();
    void NotifyRebuildSize();
    void NotifyDataChanged();

protected:
    void NotifyLater();

private:
    Weak<IListViewDataObserver> mObserver;
    Vector2 mItemSize;
    bool mCustomItemSize = false;
};

// Calls `changed` when a ReactiveCollection has other items, or the same ones in another order.
template <class COLLECTION>
void FollowChanges(const COLLECTION& items, const Callback<>& changed, DisposableGroup& group) {
    const auto call = [changed] { changed(); };
    items.ObserveCountChanged().Subscribe(call).AddTo(group);
    items.ObserveReplace().Subscribe(call).AddTo(group);
    items.ObserveMove().Subscribe(call).AddTo(group);
}
