/*
 * Shows things in a grid where he may pick one, and asks for a price with a slider. The grid's
 * window keeps the pick in mSelected; a tap changes it and refreshes the table, whose binder puts
 * the frame on the matching cell. Both windows close before they call back, so that whatever the
 * callback opens comes after the close.
 */
#include "activities/common/stores/MarketDialogs.h"

#include "ui/ViewParts.h"
#include "ui/cells/SlideBars.h"
#include "ui/effects/ImageExtension.h"

void MarketThingCell::OnBind(Binder& node) {
    node("SprSticker", mPicture)("SprSelect", mSelectedFrame)("RedPoint", mCount);
    node("Touch", [this] {
        // The count is read at the tap, so a thing that has run out since it was bound can't be
        // picked. This holds whether or not the number is shown.
        if (mThing->Count.Value() > 0) OnSelectAction();
    });
}

void MarketThingCell::SetData(const Ref<ItemPresenterInfo>& thing, bool showCount) {
    // Without this the thing bound before would go on writing its count into the cell.
    WhileBound().Clear();
    mThing = thing;
    mPicture->SetHotImageId(thing->Icon());
    // Each binding takes the frame off, so SetSelect(true) has to come after SetData, as in the
    // grid's binder.
    SetSelect(false);
    const auto show = [this, showCount](int64_t count) {
        // Hidden counts are passed on as 0, but the gray below still follows the real one.
        mCount->SetDigital(showCount ? static_cast<int32_t>(count) : 0);
        ImageExtension::SetGrayForUI(mPicture, count <= 0);
    };
    thing->Count.Subscribe({this, show}).AddTo(WhileBound());
}

void MarketThingCell::SetSelect(bool isSelected) { mSelectedFrame->SetActive(isSelected); }

void NewYearSelectScreenView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("TableView", mThings)("NodeBottom", mBottom);
    node("NodeBottom/BtnConfirm", &NewYearSelectScreenView::OnClickConfirm);
}

void NewYearSelectScreenView::Open(const std::string& title, const ItemPresenterInfoList& things, bool needCount,
                                   Callback<Ref<ItemPresenterInfo>> onSelect) {
    const auto view = OpenAlert<NewYearSelectScreenView>();
    view->mTitle->SetText(title);
    // Without a callback the grid is only for looking at: the confirm button goes with the bottom,
    // and OnClickConfirm has nothing to call.
    view->mBottom->SetActive(static_cast<bool>(onSelect));
    view->mOnSelect = std::move(onSelect);
    // The pointer is raw because the table belongs to the window: a counted reference in the
    // table's binder would keep the window alive.
    const auto bind = [view = view.Raw(), needCount](MarketThingCell& cell, const Ref<ItemPresenterInfo>& thing) {
        cell.SetData(thing, needCount);
        cell.SetSelect(view->mSelected == thing);
        if (view->mOnSelect) cell.OnSelectAction = {view, [view, thing] { view->Select(thing); }};
    };
    view->ShowRows<MarketThingCell>(view->mThings, things, bind);
}

void NewYearSelectScreenView::Select(const Ref<ItemPresenterInfo>& thing) {
    mSelected = thing;
    mThings->RefreshDisplay();
}

void NewYearSelectScreenView::OnClickConfirm() {
    if (!mSelected) return UIManager::CreateCommonIconToast(Lang::GetString("shelves_unselect"));
    CloseAlert();
    mOnSelect(mSelected);
}

void NewYearSellView::OnBind(Binder& node) {
    node("LblInfo1", mQuestion)("SprSticker", mPicture)("Slider", mSlider)("LblMaxValue", mHighestPrice);
    node("BtnUse", [this] {
        CloseAlert();
        mOnPrice(mSlider->Value());
    });
}

void NewYearSellView::Open(const std::string& question, const ItemPresenterInfo& thing, Callback<int32_t> onPrice) {
    // Our server takes any price, but its players buy nothing that is dearer than their own offers. Live ones may
    // refuse others.
    constexpr int32_t lowest = 10, highest = 2000;
    const auto view = OpenAlert<NewYearSellView>();
    view->mQuestion->SetText(question);
    view->mPicture->SetHotImageId(thing.Icon());
    view->mSlider->SetSliderRange(lowest, highest);
    // The slider starts at the lowest price, so confirming without moving it reports 10.
    view->mSlider->SetValue(lowest);
    view->mHighestPrice->SetText(Format("/{0}", highest));
    view->mOnPrice = std::move(onPrice);
}
