#pragma once
// The page of a PlayerMarket: the offers of all with their filters, and his shelves.
//
//   mMarket = activity/prefab/playermarketpanel h*          in the template
//   node("mMarket", mMarket);
//   mMarket->Show(mActivity->Market);                       when he comes to it: asks for the page, without a filter

#include "activities/common/stores/PlayerMarket.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/core/UIObject.h"

class SlideBarWithButton;
class UIRedPointDigital;

class PlayerMarketPanel : public UIItem {
public:
    void Show(const Ref<PlayerMarket>& market, int32_t page = 1);

private:
    void OnBind(Binder& node) override;
    void RefreshView();
    void AskForPage(const PlayerMarket::Query& query);
    void TurnPages(int32_t pages);
    bool PreToggleOnCheck(int32_t index);
    void OnTabChanged(int32_t index);
    void OnClickBuy(const Ref<MarketListing>& listing);
    void OnClickShelf(const Ref<MarketShelf>& shelf);
    void AskToUnlock(const Ref<MarketShelf>& shelf);
    void AskToTakeOff(const Ref<MarketShelf>& shelf);
    void AskToPutOn(const Ref<MarketShelf>& shelf);

    Ref<PlayerMarket> mMarket;
    Ref<StyledTabView> mSortTabs;
    Ref<UIHotImage> mGoldIcon;
    Ref<StyledText> mGold, mPage, mShelfTitle;
    Ref<TableView> mThings;
    Ref<Node> mEmpty, mMyShelves;
};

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
