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
    Ref<Node> mNodeTips, mRedTips3, mNodeJapanLaw, mNodeContent, mDropdowns;
    Ref<DropdownBox> mDropBox1, mDropBox2, mDropBox3;
    std::vector<EnumIapGroup> mTabMapping;      // the options of the first one
    std::vector<IAPShopTab4Enum> mTab4Mapping;  // of the second
    std::vector<EnumPageType> mTab3Mapping;     // of the third
    Ref<GoldRechargeSubView> mGoldRechargeView;
    Ref<GoldExchangeAdvancedListView> mAdvancedListView;
    Ref<IAPLimitPackageView> mIAPLimitPackageView;
    Ref<IAPLimitTimePackageView> mIAPLimitTimePackageView;
    Ref<UIItem> mOptionalStoreView;
    Callback<> mRefreshPage;
};
