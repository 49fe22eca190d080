#pragma once
// The page of packs that vouchers make cheaper: a tab for each.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ItemPriceButton;
class PackButton;

namespace VouchersShop {

class VouchersShopActivity;
struct VouchersShopModel;

class VouchersShopView : public UIItem {
public:
    VouchersShopView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshTabs();
    void RefreshView();
    void ShowSale(const VouchersShopModel& pack);  // the button that makes it cheaper
    void ShowPurchase(const VouchersShopModel& pack);
    void OnClickSale();
    Ref<VouchersShopModel> Selected() const;  // null before the packs have come

    const Ref<VouchersShopActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mPackPart, mGoldPart;
    Ref<Node> mBuyPart;  // the place of mBuyButton: hidden with it, so that the other button stands in the middle
    Ref<StyledText> mName, mGold, mDiscountTip, mPurchasesLeft;
    Ref<TableView> mContents;
    Ref<ItemPriceButton> mDiscountButton;
    Ref<PackButton> mBuyButton;
};

}  // namespace VouchersShop
