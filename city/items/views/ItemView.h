#pragma once
// The bag and the item store, with their tabs. ItemSystem::ShowItemView opens it.

#include <unordered_set>

#include "engine/reactive/ReactiveCollection.h"
#include "ui/bars/UIActionBarBaseView.h"

class DropdownBox;
class ItemInfo;

class ItemView : public UIActionBarBaseView {
public:
    enum TopTab : int32_t { BagTab = 0, StoreTab = 1 };

    void ShowView(int32_t index, int32_t selectedId = 0);  // `selectedId`: an item to open, with a guide hand

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnUnloaded() override;
    void InitDropBox();
    void OnTopTabChange(int32_t topIndex);
    void OnTypeTabChange(int32_t tabIndex);
    void SetDropBoxHighlight(bool isOn);

    // ---- the bag ----
    void ShowBagGroup(int32_t tabIndex);
    int32_t LastPage() const;
    void SelectPageAt(int32_t index);
    void ShowPageAt(int32_t index);
    void FollowPage();
    void Follow(const ReactiveCollection<Ref<ItemInfo>>& items);
    void ShowFollowed();
    void ShowBagRows();
    float DetailHeight() const;  // of the selected item
    void OpenItem(int32_t goodsId);
    void OnItemClick(int index);
    void ScrollToDetails();

    // ---- the store (ItemViewStore.cpp) ----
    void ShowStoreGroup(int32_t tabIndex);
    void ShowHotShopExtras(bool isHot);
    void ShowToyPointExtras();
    void OnPaidRefresh();

    Ref<StyledTabView> mTopTab, mTypeTab;
    Ref<DropdownBox> mPageBox;
    Ref<TableView> mItemRows, mOfferRows;
    Ref<Node> mStorePart, mVoucherPart, mVoucherRefreshPart, mAwaitsOffers;
    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledText> mVoucherText;
    Ref<IconNumberButton> mRefreshButton;

    int32_t mTopIndex = BagTab, mBagGroup = 0, mShopGroup = 0;
    bool mIsFirstShow = true;
    std::vector<int32_t> mPageNumbers;  // the pages in the drop-box
    int32_t mPageIndex = -1;            // the current one; -1: none

    DisposableGroup mListening;  // subscriptions of the current list
    ReactiveCollection<Ref<ItemInfo>> mItems;
    RefList<ItemInfo> mShownItems;  // the items in the rows
    std::unordered_set<const ItemInfo*> mWatchedItems;
    bool mRowsAreStale = false;
    int mSelected = -1;  // index in mShownItems
    bool mShowsHand = false;
};
