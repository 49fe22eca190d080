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
    void InitDropdowns();
    void InitShop(IAPShopTabEnum shopTab, int32_t index);
    void ChoosePage(IAPShopTabEnum shopTab, int32_t index);
    void ShowHeroShop();
    void ShowPacks(Function<RefList<GoldExchangeItem>> find);
    void ShowLimited(EnumPageType page);
    void Refresh();
    void RefreshRedPoint();

    Ref<StyledTabView> mTabs;
    Ref<Node> mNodeTips, mFreeGiftDot, mNodeJapanLaw, mNodeContent, mDropdowns;
    Ref<DropdownBox> mGroupBox, mStoreBox, mLimitedBox;
    // ---- their options ----
    std::vector<EnumIapGroup> mGroups;
    std::vector<IAPShopTab4Enum> mStores;
    std::vector<EnumPageType> mLimitedPages;

    Ref<GoldRechargeSubView> mGoldRechargeView;
    Ref<GoldExchangeAdvancedListView> mAdvancedListView;
    Ref<IAPLimitPackageView> mIAPLimitPackageView;
    Ref<IAPLimitTimePackageView> mIAPLimitTimePackageView;
    Ref<UIItem> mOptionalStoreView;
    Callback<> mRefreshPage;
};
