#pragma once
// Cards in two lines that scroll sideways, to be tapped or picked.

#include "ui/items/ItemPresenter.h"
#include "ui/lists/TableViewAdapter.h"

struct DoubleLineItemPresenterTableViewCellModel : Counted {
    bool IsRecommend = false, Selected = false;
    Ref<ItemPresenterInfo> Info;
};

class DoubleLineItemPresenterTableViewCell : public UIItem {
public:
    using Model = Ref<DoubleLineItemPresenterTableViewCellModel>;
    using Column = std::array<Model, 2>;

    DoubleLineItemPresenterTableViewCell();
    Callback<Model> OnCellClicked;
    void Binding(const Column& column, int dataIndex);

protected:
    void OnBind(Binder& node) override;

private:
    Column mColumn;
    std::array<Ref<ItemPresenter>, 2> mPresenters;
};

class DoubleLineItemPresenterTableView : public UIItem {
public:
    // Click selects nothing. At the limit, Select takes no more; the other two drop the oldest. With the last one, a
    // tap never unselects.
    enum class OperationMode { Click = 0, Select = 1, LoopSelect = 2, IrreversibleSelect = 3 };

    DoubleLineItemPresenterTableView();
    Callback<Ref<ItemPresenterInfo>> onItemClicked;  // at every tap, after the selection has changed
    void SetOperationMode(OperationMode mode, int32_t selectableCount = 1);
    int32_t SelectableCount() const { return mSelectableCount; }
    void SetSelectableCount(int32_t count) { mSelectableCount = std::max(1, count); }
    void SetDatalist(const ItemPresenterInfoList& list, const std::vector<std::string>& recommendUUIDs = {});
    void ClearDatalist() { SetDatalist({}); }
    int32_t SelectedCount() const { return static_cast<int32_t>(mSelected.size()); }
    ItemPresenterInfoList GetSelectedItemPresenterInfos() const;  // in the order in which they were picked
    void SetCellSize(Vector2 size);                               // zero: the template's; nobody calls it yet

protected:
    void OnBind(Binder& node) override { node("", mCards); }
    void OnInitializeComponent() override;

private:
    using Cell = DoubleLineItemPresenterTableViewCell;
    using Adapter = TableViewAdapter<DoubleLineItemPresenterTableView, Cell::Column, Cell>;
    void OnItemCellClicked(Cell::Model model);
    bool IsFull() const { return SelectedCount() >= mSelectableCount; }
    bool CanToggle(const DoubleLineItemPresenterTableViewCellModel& model) const;
    void Toggle(const Cell::Model& model);

    Ref<TableView> mCards;
    Ref<Adapter> mAdapter;
    std::vector<Cell::Model> mSelected;
    int32_t mSelectableCount = 1;
    OperationMode mMode = OperationMode::Click;
};
