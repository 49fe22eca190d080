#pragma once
// Shows his points, and the packs that they make cheaper.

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
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledText> mScore, mPointRules;
    Ref<Node> mEmptyHint;
    Ref<TableView> mPacks;
};

}  // namespace DiscountShop
