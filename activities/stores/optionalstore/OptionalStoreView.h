#pragma once
// The page on which he chooses the contents of his pack.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ItemCardWithNumber;
class ItemPresenter;
class ItemPresenterInfo;
class PackButton;

namespace OptionalStores {

class OptionalStoreActivity;
struct OptionalStoreItemsModel;
struct OptionalStoreModel;

class OptionalStoreView : public UIItem {
public:
    OptionalStoreView();
    // The shop's page has no countdown. The server is told on which page he buys.
    static Ref<OptionalStoreView> AddTo(UIContainer& container, Ptr<Node> parent, bool isInShop);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void SetParams(bool isInShop);
    void OnPacks();
    void ResetView();  // forgets his picks
    void RefreshView();
    void ShowTotal(int64_t gold, int32_t limit);  // of his picks
    void RefreshTableView();
    void ShowItem(ItemCardWithNumber& card, const OptionalStoreItemsModel& item);
    bool IsInFilter(const OptionalStoreItemsModel& item) const;
    void OnPick(int32_t id);
    void ShowDetails(const Ref<ItemPresenterInfo>& shown);
    void OnClickContents();
    void OnClickBuy();
    bool TellIfNothingPicked() const;
    Ref<OptionalStoreModel> Selected() const;  // null before the packs have come

    const Ref<OptionalStoreActivity> mActivity;
    bool mIsInShop = false;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs, mFilters;
    Ref<StyledText> mCost, mGold, mName, mCount, mDescription;
    Ref<Slider> mProgress;
    Ref<PackButton> mBuyButton;
    Ref<ItemPresenter> mIcon;
    Ref<Node> mDetails, mEmptyHint;
    Ref<TableView> mItems;
};

}  // namespace OptionalStores
