#pragma once
// The cards of the air force's bags and pickers. Bind it over a list or a grid. It marks what a plane wears:
//
//   ItemTableView = gridlist columns=5              node("ItemTableView", mGrid);
//   mGrid->OnClickAction = {this, &BagView::Tell};  mGrid->SetCards(pieces, 100);

#include "ui/items/ItemPresenter.h"

class AfCardGrid : public UIItem {
public:
    using Card = Ref<ItemPresenterInfo>;

    Callback<Ptr<ItemPresenter>> OnClickAction, OnLongPressAction;  // without them, a card opens its own alert
    Function<bool, Card> IsSelected;

    // Adds empty places until there are `places`.
    template <class Cards>
    void SetCards(const Cards& cards, size_t places = 0) {
        Fill({cards.begin(), cards.end()}, places);
    }
    void Refresh();  // after a change of the selection

private:
    void OnBind(Binder& node) override;
    void Fill(ItemPresenterInfoList cards, size_t places);

    Ref<TableView> mCards;
};

// An item of a price, and whether he has enough of it.
class NeedItemPresenter : public UIItem {
public:
    void SetData(const Ref<ItemPresenterInfo>& itemInfo, int32_t needCount);
    bool IsFull() const { return mIsFull; }

private:
    void OnBind(Binder& node) override;

    Ref<ItemPresenter> mItemPresenter;
    Ref<StyledText> mCount;
    bool mIsFull = false;
};
