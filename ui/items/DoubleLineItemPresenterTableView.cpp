/*
 * Splits a flat list into columns of two cards and keeps track of which are picked. A tap goes
 * from the card through the cell's callback to the table, which changes the selection if the mode
 * allows it, redraws and then tells its listener. A pick is stored twice, as a flag in the model
 * and as an entry in mSelected, and the two must change together.
 */
#include "ui/items/DoubleLineItemPresenterTableView.h"

#include "heroes/core/HeroCardInfo.h"
#include "heroes/views/HeroCardSmall.h"

// ---- a column ----

DoubleLineItemPresenterTableViewCell::DoubleLineItemPresenterTableViewCell() {
    SetName("DoubleLineItemPresenterTableViewCell");
}

void DoubleLineItemPresenterTableViewCell::OnBind(Binder& node) {
    node("CardPos1/Card", mPresenters[0]);
    node("CardPos2/Card", mPresenters[1]);
}

void DoubleLineItemPresenterTableViewCell::Binding(const Column& column, int) {
    // Kept for the tap listeners below, which look up their model when the tap comes.
    mColumn = column;
    for (size_t slot = 0; slot < column.size(); ++slot) {
        ItemPresenter& presenter = *mPresenters[slot];
        const Model& model = column[slot];  // none behind the last of an odd number: no taps there
        presenter.SetSize({124, 124});
        presenter.SetContext(model ? model->Info : nullptr, EnumPresenterStyle::NormalStyle);
        presenter.SetClickListener({this, [this, slot](Ptr<ItemPresenter>) { OnCellClicked(mColumn[slot]); }});
        // What is passed is whether the card is picked now, not whether it may be.
        presenter.SetSelectAble(model && model->Selected);
        if (Ptr<HeroCardSmall> hero = presenter.GetItemView<HeroCardSmall>()) hero->SetRecommend(model->IsRecommend);
    }
}

// ---- the table ----

DoubleLineItemPresenterTableView::DoubleLineItemPresenterTableView() { SetName("DoubleLineItemPresenterTableView"); }

void DoubleLineItemPresenterTableView::OnInitializeComponent() {
    UIItem::OnInitializeComponent();
    mAdapter = Make<Adapter>(this);
    const auto beforeBinding = [this](auto, auto, Ptr<Cell> cell, int) {
        cell->OnCellClicked = {this, &DoubleLineItemPresenterTableView::OnItemCellClicked};
    };
    // Hooked up before the table gets the adapter, so that the first cells to be bound can already
    // report taps.
    mAdapter->OnPreItemBinding = {this, beforeBinding};
    mCards->SetAdapter(mAdapter);
}

// The count goes through the setter, which turns 0 or less into 1. Picks already made stay, even
// if they exceed the new limit.
void DoubleLineItemPresenterTableView::SetOperationMode(OperationMode mode, int32_t selectableCount) {
    mMode = mode;
    SetSelectableCount(selectableCount);
}

void DoubleLineItemPresenterTableView::SetDatalist(const ItemPresenterInfoList& list,
                                                   const std::vector<std::string>& recommendUUIDs) {
    // Rounded up: five items need (5 + 1) / 2 = 3 columns. The item at index 4 goes to column 2,
    // slot 0, and slot 1 there stays null. An empty list gives no columns.
    std::vector<Cell::Column> columns((list.size() + 1) / 2);
    for (size_t i = 0; i < list.size(); ++i) {
        Cell::Model model = columns[i / 2][i % 2] = Make<DoubleLineItemPresenterTableViewCellModel>();
        model->Info = list[i];
        const Ptr<HeroCardInfo> hero = Cast<HeroCardInfo>(list[i]);
        model->IsRecommend = hero && std::ranges::count(recommendUUIDs, hero->UUID) > 0;
    }
    // The new models start unpicked, so entries left from the old list would no longer match a
    // card.
    mSelected.clear();
    mAdapter->SetDatas(std::move(columns));
}

ItemPresenterInfoList DoubleLineItemPresenterTableView::GetSelectedItemPresenterInfos() const {
    ItemPresenterInfoList infos;
    for (const Cell::Model& model : mSelected) infos.push_back(model->Info);
    return infos;
}

void DoubleLineItemPresenterTableView::SetCellSize(Vector2 size) {
    if (size == Vector2{}) return mAdapter->SetDefaultSize();
    mAdapter->SetItemSize(size);
}

void DoubleLineItemPresenterTableView::OnItemCellClicked(Cell::Model model) {
    if (CanToggle(*model)) {
        // Only the two modes that drop the oldest get here when full. With a limit of 2 and A, B
        // picked, a tap on C takes out A and leaves B, C. The list can't be empty here, as the
        // limit is at least 1.
        if (!model->Selected && IsFull()) Toggle(Cell::Model(mSelected.front()));  // a copy, as it leaves the list
        Toggle(model);
        mCards->RefreshDisplay();
    }
    onItemClicked(model->Info);
}

bool DoubleLineItemPresenterTableView::CanToggle(const DoubleLineItemPresenterTableViewCellModel& model) const {
    switch (mMode) {
        case OperationMode::Click: return false;
        case OperationMode::Select: return model.Selected || !IsFull();
        case OperationMode::LoopSelect: return true;
        case OperationMode::IrreversibleSelect: return !model.Selected;
    }
    return false;
}

void DoubleLineItemPresenterTableView::Toggle(const Cell::Model& model) {
    model->Selected = !model->Selected;
    if (model->Selected) return mSelected.push_back(model);
    // Erasing keeps the order of the rest, so the front is still the oldest pick.
    std::erase(mSelected, model);
}
