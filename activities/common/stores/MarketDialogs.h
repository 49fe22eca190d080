#pragma once
// The things of a PlayerMarket in a grid, and the window that asks for a price.

#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemPresenterInfo.h"

class SlideBarWithButton;
class UIRedPointDigital;

// A thing with the number that he has, gray while he has none.
class MarketThingCell : public UIItem {
public:
    void Binding(const Ref<ItemPresenterInfo>& thing) { SetData(thing, /*showCount=*/true); }
    void SetData(const Ref<ItemPresenterInfo>& thing, bool showCount);
    void SetSelect(bool isSelected);
    Callback<> OnSelectAction;  // he has some, and taps it

private:
    void OnBind(Binder& node) override;

    Ref<ItemPresenterInfo> mThing;
    Ref<UIHotImage> mPicture;
    Ref<Node> mSelectedFrame;
    Ref<UIRedPointDigital> mCount;
};

// All things in a grid. With `onSelect` he picks one; if the counts are shown, only one that he has. It serves
// any market, not only the new year's.
class NewYearSelectScreenView : public UIAlertBody {
public:
    static void Open(const std::string& title, const ItemPresenterInfoList& things, bool needCount,
                     Callback<Ref<ItemPresenterInfo>> onSelect = nullptr);

private:
    void OnBind(Binder& node) override;
    void Select(const Ref<ItemPresenterInfo>& thing);
    void OnClickConfirm();

    Ref<StyledText> mTitle;
    Ref<TableView> mThings;
    Ref<Node> mBottom;
    Ref<ItemPresenterInfo> mSelected;
    Callback<Ref<ItemPresenterInfo>> mOnSelect;
};

// Asks for the price at which one thing goes on sale, in any market and not only the new year's.
class NewYearSellView : public UIAlertBody {
public:
    static void Open(const std::string& question, const ItemPresenterInfo& thing, Callback<int32_t> onPrice);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mQuestion, mHighestPrice;
    Ref<UIHotImage> mPicture;
    Ref<SlideBarWithButton> mSlider;
    Callback<int32_t> mOnPrice;
};
