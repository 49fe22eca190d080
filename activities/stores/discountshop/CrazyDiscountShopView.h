#pragma once
// The page of the crazy discount shop.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace DiscountShop {

class CrazyDiscountShopActivity;

class CrazyDiscountShopView : public UIItem {
public:
    CrazyDiscountShopView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowPoints();

    const Ref<CrazyDiscountShopActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTimeNode;
    Ref<StyledText> mLabelTips, mGearLbl;
    Ref<Node> mTxtTips;
    Ref<TableView> mTableView;
};

}  // namespace DiscountShop
