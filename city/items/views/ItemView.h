#pragma once
// The bag and the item store, each by its tabs. ItemSystem::ShowItemView opens it.

#include <unordered_set>

#include "engine/reactive/ReactiveCollection.h"
#include "ui/bars/UIActionBarBaseView.h"

class DropdownBox;
class GoldNewNode;
class ItemInfo;

class ItemView : public UIActionBarBaseView {
public:
    enum TopTab : int32_t { BagTab = 0, StoreTab = 1 };

    ItemView() { SetAsset("itemview"); }
    void ShowView(int32_t index, int32_t selectedId = 0);  // an item of the bag that is opened, under a hand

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
    void OnDropBoxIdxChange(int32_t index);
    void Follow(const ReactiveCollection<Ref<ItemInfo>>& items);
    void UpdateItemCell();
    void ShowBagRows();
    float DetailHeight() const;  // of the selected item
    void OpenItem(int32_t goodsId);
    void OnItemClick(int index);
    void ResetContentPosOnSelectCell();

    // ---- the store ----
    void ShowStoreGroup(int32_t tabIndex);
    void ShowHotShopExtras(bool isHot);
    void OnPaidRefresh();

    Ref<StyledTabView> mTopTab, mTypeTab;
    Ref<DropdownBox> mDropBox;
    Ref<TableView> mItemTable, mStoreTable;
    Ref<Node> mStoreLayout, mToyCoinRoot, mToyRefreshRoot, mAwaitsOffers;
    Ref<GoldNewNode> mGold;
    Ref<CountdownLabel> mCountDown;
    Ref<StyledText> mToyCoinNumberText;
    Ref<IconNumberButton> mRefreshButton;

    int32_t mCurrentTopTabIndex = BagTab, mCurrentBagItemGroup = 0, mCurrentShopItemGroup = 0;
    bool mIsFirstShow = true;
    std::vector<int32_t> BagPagesType;  // of the drop-box's options
    int32_t BagPagesTypeIdx = -1;       // the one that is shown, if any

    DisposableGroup mItemCompositeDisposable;  // of the list that is shown
    ReactiveCollection<Ref<ItemInfo>> mItems;
    RefList<ItemInfo> mShownItems;  // as the rows have them
    std::unordered_set<const ItemInfo*> mWatchedItems;
    bool mRowsAreStale = false;
    int mSelected = -1;  // in mShownItems
    bool mIsShowHand = false;
};
