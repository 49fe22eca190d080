#pragma once
// For lists that need more than ShowRows (Rows.h). A row is an item with a function Binding; an adapter connects the
// view, the data and the rows:
//
//   class RankCell : public UIItem {
//   public:
//       void Binding(const Ref<RankInfo>& rank, int index) { mTxtName->SetText(rank->Name); }
//   ...
//   using RankAdapter = TableViewAdapter<RankView, Ref<RankInfo>, RankCell>;
//
//   mTable->SetAdapter(Make<RankAdapter>(this, ranks));
//
// The list follows a ReactiveCollection; a plain vector is copied, and SetDatas replaces it. Derive from the adapter to
// connect a row with its view (OnBindingItem) or to give each row its own size.
//
// The rows use the table's template if it names one, otherwise their own. Subscriptions in WhileBound() end by
// themselves; a row that has more to undo overrides ClearBinding.

#include "engine/core/OrderedMap.h"
#include "engine/reactive/ReactiveCollection.h"
#include "engine/time/Timer.h"
#include "ui/core/UIObject.h"
#include "ui/lists/TableView.h"

class Template;

template <class T, class DATA_MODEL>
concept ITableViewItemLogicBinding = requires(T& row, const DATA_MODEL& data) { row.Binding(data, 0); };
template <class T>
concept ITableViewItemLogicClearBinding = requires(T& row) { row.ClearBinding(); };

// The type-independent part of an adapter: which item belongs to which cell.
class TableAdapterCore : public BaseListViewAdapter {
public:
    void ShowView(int index, Ptr<Node> cell) final;
    void HideView(int index, Ptr<Node> cell) final;
    Ref<Node> MakeCell(Ptr<Node> prefab, Ptr<Node> parent, float room) override;
    void DestroyCell(Ptr<Node> cell) override;
    void OnListViewDestroy() override;

protected:
    virtual Ref<UIObject> MakeItem() = 0;
    virtual void BindItem(UIObject& item, int index) = 0;
    virtual void ClearItem(UIObject& item) = 0;  // bound again without having been hidden
    virtual void UnbindItem(UIObject& item) = 0;
    Ptr<UIObject> ItemOf(Ptr<Node> cell) const;
    std::vector<Ref<UIObject>> Items() const;

private:
    struct Item {
        Ref<UIObject> view;
        bool bound = false;
    };
    Ref<UIObject> MakeItemOver(Ptr<Node> prefab, Ptr<Node> parent);

    OrderedMap<int32_t, Item> mItemsByCell;  // by the cell's instance id
    Ref<Template> mUndrawnTemplate;          // for rows without a drawn template
};

template <class LOGIC_CONTEXT, class DATA_MODEL, class ITEM_VIEW>
class TableViewAdapter : public TableAdapterCore {
public:
    TableViewAdapter(Ptr<LOGIC_CONTEXT> context, std::vector<DATA_MODEL> datas = {}) : mContext(context.Raw()) {
        mDatas.Refill(std::move(datas));
    }
    TableViewAdapter(Ptr<LOGIC_CONTEXT> context, const ReactiveCollection<DATA_MODEL>& datas)
        : mContext(context.Raw()), mDatas(datas), mIsLive(true) {}
    void OnMade() override {
        if (mIsLive) Follow();
    }

    Callback<Ptr<LOGIC_CONTEXT>, DATA_MODEL, Ptr<ITEM_VIEW>, int> OnPreItemBinding;

    Ptr<LOGIC_CONTEXT> LogicContext() const { return mContext; }
    const std::vector<DATA_MODEL>& Datas() const { return mDatas.Items(); }
    // Without a rebuild, the number of rows and their sizes must be the same.
    void SetDatas(std::vector<DATA_MODEL> datas, bool rebuild = true) {
        ReactiveCollection<DATA_MODEL> list;
        list.Refill(std::move(datas));
        Replace(list, /*isLive=*/false, rebuild);
    }
    void SetDatas(const ReactiveCollection<DATA_MODEL>& datas, bool rebuild = true) {
        Replace(datas, /*isLive=*/true, rebuild);
    }
    // An empty one for a wrong index.
    const DATA_MODEL& GetDataByIndex(int index) const {
        static const DATA_MODEL none{};
        return index >= 0 && index < mDatas.Count() ? mDatas.Items()[index] : none;
    }
    int GetCount() override { return mDatas.Count(); }

    // Also those that wait to be used again.
    void ForeachItemView(const Callback<Ptr<ITEM_VIEW>>& handler) {
        for (const Ref<UIObject>& item : Items()) handler(&ViewOf(*item));
    }
    Ptr<ITEM_VIEW> GetDisplayedCellByIndex(int index) {
        Ptr<UIObject> item = ItemOf(GetViewByIndex(index));
        return item != nullptr ? &ViewOf(*item) : nullptr;
    }

    void OnListViewDestroy() override {
        mFollowing.Clear();
        TableAdapterCore::OnListViewDestroy();
        mContext = nullptr;
        mDatas = {};
    }

protected:
    virtual void OnBindingItem(ITEM_VIEW& view, int index) {
        const DATA_MODEL data = GetDataByIndex(index);  // a copy, as the row may change the list
        OnPreItemBinding(mContext, data, &view, index);
        view.Binding(data, index);
    }
    virtual void OnUnbindingItem(ITEM_VIEW& view) { ClearItem(view); }
    virtual void OnDatasChange() {}  // before the list is told

private:
    static ITEM_VIEW& ViewOf(UIObject& item) { return static_cast<ITEM_VIEW&>(item); }
    Ref<UIObject> MakeItem() override {
        static_assert(ITableViewItemLogicBinding<ITEM_VIEW, DATA_MODEL>, "a row needs a Binding(data, index)");
        return Make<ITEM_VIEW>();
    }
    void BindItem(UIObject& item, int index) override { OnBindingItem(ViewOf(item), index); }
    void ClearItem(UIObject& item) override {
        if constexpr (ITableViewItemLogicClearBinding<ITEM_VIEW>) ViewOf(item).ClearBinding();
    }
    void UnbindItem(UIObject& item) override { OnUnbindingItem(ViewOf(item)); }

    void Replace(const ReactiveCollection<DATA_MODEL>& datas, bool isLive, bool rebuild) {
        mDatas = datas;
        mFollowing.Clear();
        if (isLive) Follow();
        OnDatasChange();
        if (rebuild)
            NotifyRebuild();
        else
            NotifyDataChanged();
    }
    void OnListChanged() {
        OnDatasChange();
        this->NotifyLater();
    }
    void Follow() { FollowChanges(mDatas, {this, &TableViewAdapter::OnListChanged}, mFollowing); }

    LOGIC_CONTEXT* mContext;  // owns the table, and so this
    ReactiveCollection<DATA_MODEL> mDatas;
    DisposableGroup mFollowing;
    bool mIsLive = false;  // it follows the caller's collection
};

// A row of a list in which one is selected; it calls OnSelect when it is pressed.
class ISelectablePresenter {
public:
    virtual ~ISelectablePresenter() = default;
    virtual void PresentAsSelected() = 0;
    virtual void PresentAsUnselected() = 0;
    Callback<> OnSelect;
};

// Only an example uses it so far. Its misspelt name stays.
template <class LOGIC_CONTEXT, class DATA_MODEL, class ITEM_VIEW>
class SingleSelectableTableViewAdapte : public TableViewAdapter<LOGIC_CONTEXT, DATA_MODEL, ITEM_VIEW> {
    using Base = TableViewAdapter<LOGIC_CONTEXT, DATA_MODEL, ITEM_VIEW>;

public:
    using Base::Base;

    bool CanCancelSelect = false;                // by selecting it again; the callbacks below don't run then
    Callback<int> OnSelectedDataIndexChanged;    // nobody sets it yet
    Callback<DATA_MODEL> OnSelectedDataChanged;  // only tests set it

    // -1: none. It stays when the data are replaced.
    int SelectedDataIndex() const { return mSelectedIndex; }
    void SetSelectedDataIndex(int index) {
        if (index != mSelectedIndex)
            Select(index);
        else if (CanCancelSelect)
            Cancel();
    }
    void ResetSelectedAll() { SetSelectedDataIndex(-1); }

    void OnListViewDestroy() override {
        Base::OnListViewDestroy();
        mDelayedRebuild.Clear();
    }

protected:
    void OnBindingItem(ITEM_VIEW& view, int index) override {
        Base::OnBindingItem(view, index);
        Present(&view, index == mSelectedIndex);
        view.OnSelect = Callback<>(this, [this, index] { SetSelectedDataIndex(index); });
    }
    void OnUnbindingItem(ITEM_VIEW& view) override {
        Base::OnUnbindingItem(view);
        view.OnSelect = nullptr;
        view.PresentAsUnselected();
    }

private:
    static void Present(Ptr<ITEM_VIEW> view, bool selected) {
        if (view == nullptr) return;
        if (selected)
            view->PresentAsSelected();
        else
            view->PresentAsUnselected();
    }
    void Select(int index) {
        Present(this->GetDisplayedCellByIndex(mSelectedIndex), false);
        mSelectedIndex = index;
        Present(this->GetDisplayedCellByIndex(index), true);
        OnSelectedDataIndexChanged(index);
        if (index >= 0 && index < this->GetCount()) OnSelectedDataChanged(this->GetDataByIndex(index));
        this->NotifyDataChanged();
        if (this->UseDynamicSize)  // a selected row may be larger
            mDelayedRebuild.Add(Timer::NextFrame({this, &BaseListViewAdapter::NotifyRebuildSize}));
    }
    void Cancel() {
        Present(this->GetDisplayedCellByIndex(mSelectedIndex), false);
        mSelectedIndex = -1;
        if (this->UseDynamicSize) this->NotifyRebuildSize();
    }

    int mSelectedIndex = -1;
    DisposableGroup mDelayedRebuild;
};
