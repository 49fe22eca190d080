#pragma once
// The shop: gold, the recommended packs, those of a group, and where all packs stand in one store, its limited ones.

#include "progression/purchases/IapTypes.h"
#include "ui/bars/UIActionBarBaseView.h"

class DropdownBox;
class GoldExchangeAdvancedListView;
class GoldExchangeItem;
class GoldRechargeSubView;
class IAPLimitPackageView;
class IAPLimitTimePackageView;

class IAPShopView : public UIActionBarBaseView {
public:
    // The index is a group, a store or a page of the tab.
    static void Open(IAPShopTabEnum shopTab, int32_t index);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnResume() override;
    void FillDropdowns();
    template <class Option>
    void Offer(DropdownBox& box, const std::vector<Option>& options, std::string (*titleOf)(Option),
               IAPShopTabEnum tab);
    void ChooseFirstPage(IAPShopTabEnum shopTab, int32_t index);
    template <class Option>  // false: the box doesn't offer it
    bool ChooseIn(DropdownBox& box, const std::vector<Option>& options, IAPShopTabEnum shopTab, int32_t index);
    void ChoosePage(IAPShopTabEnum shopTab, int32_t index);
    void ShowOnly(Ptr<UIItem> page);
    void ShowHeroShop();
    void ShowOptionalStore();
    void ShowPacks(Function<RefList<GoldExchangeItem>> find);
    void ShowLimited(EnumPageType page);
    void Refresh();
    void ShowRedDots();

    Ref<StyledTabView> mTabs;
    Ref<Node> mRecommendedDot, mLimitedDot, mJapanLaw, mContent, mDropdowns;
    Ref<DropdownBox> mGroupBox, mStoreBox, mLimitedBox;
    // ---- their options ----
    std::vector<EnumIapGroup> mGroups;
    std::vector<IAPShopTab4Enum> mStores;
    std::vector<EnumPageType> mLimitedPages;

    Ref<GoldRechargeSubView> mGoldPage;
    Ref<GoldExchangeAdvancedListView> mPacksPage;
    Ref<IAPLimitPackageView> mLimitedPage;
    Ref<IAPLimitTimePackageView> mTimedPage;
    Ref<UIItem> mOptionalStore;
    Callback<> mRefreshPage;  // null where the page refreshes itself
};
