/*
 * Fills a list or grid with item cards, and shows an item of a price against the amount needed.
 * The grid's handlers are read while a card is drawn, so they must be set before SetCards.
 */
#include "airforce/equipviews/cards/AfCardGrid.h"

#include "airforce/equipviews/cards/EquipCards.h"
#include "ui/ViewParts.h"

namespace {

class AfItemPresenterCell : public UIItem {
public:
    void ShowCard(const AfCardGrid::Card& info, const AfCardGrid& grid) {
        mCard->SetSize({112, 112});
        mCard->SetContext(info, EnumPresenterStyle::NormalStyle);
        // SetContext comes first, as it decides which view the card holds. Cards of another kind
        // skip the block.
        if (const auto piece = mCard->GetItemView<PresenterAfEquipCell>())
            piece->SetCardStyle(EnumEquipCardStyle::EquipCellShowType_Bag);
        if (const auto component = mCard->GetItemView<ItemPresenterAfComponentCell>())
            component->SetCardStyle(EnumAirplaneTetrisCardStyle::ShowPutOnStyle);
        // An empty place has a null info and never reaches IsSelected.
        mCard->SetSelectAble(info && grid.IsSelected && grid.IsSelected(info));
        mCard->SetClickListener(grid.OnClickAction);
        if (grid.OnLongPressAction)
            mCard->SetLongPressListener(
                [press = grid.OnLongPressAction](Ptr<ItemPresenter> card, PointerEvent*, bool) { press(card); });
    }

private:
    void OnBind(Binder& node) override { node("Card", mCard); }

    Ref<ItemPresenter> mCard;
};

}  // namespace

void AfCardGrid::OnBind(Binder& node) { node("", mCards); }
void AfCardGrid::Refresh() { mCards->RefreshDisplay(); }
void AfCardGrid::Fill(ItemPresenterInfoList cards, size_t places) {
    // Pads with null cards and never cuts: 3 cards with 6 places give 6, and 8 cards stay 8.
    cards.resize(std::max(cards.size(), places));
    ShowRows<AfItemPresenterCell>(mCards, cards,
                                  [this](AfItemPresenterCell& cell, const Card& info) { cell.ShowCard(info, *this); });
}

void NeedItemPresenter::OnBind(Binder& node) { node("NodeItem", mItemPresenter)("LblValue", mCount); }

void NeedItemPresenter::SetData(const Ref<ItemPresenterInfo>& itemInfo, int32_t needCount) {
    ClearDisposable();
    mItemPresenter->SetSize({100, 100});
    mItemPresenter->SetContext(itemInfo, EnumPresenterStyle::BorderIconOnlyStyle);
    const auto showCount = [=, this](int64_t count) {
        // Updated with the count, so IsFull stays current: 2 of 3 shows a white "2/3", 3 of 3 a
        // green "3/3".
        mIsFull = count >= needCount;
        // The label itself is green.
        mCount->SetText(Format(mIsFull ? "{0}/{1}" : "<color=white>{0}/{1}</color>", count, needCount));
    };
    itemInfo->Count.Subscribe({this, showCount}).AddTo(Disposables());
}
