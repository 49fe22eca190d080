#pragma once
// The page of a PlayerMarket: the offers of all with their filters, and his shelves.
//
//   mMarket = activity/prefab/playermarketpanel h*          in the template
//   node("mMarket", mMarket);
//   mMarket->Show(mActivity->Market);                       when he comes to it: asks for the page, without a filter

#include "activities/common/stores/PlayerMarket.h"
#include "ui/core/UIObject.h"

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
