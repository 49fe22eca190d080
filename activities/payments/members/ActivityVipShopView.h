/*
 * Draws the goods that ActivityVip holds, again after each shop reply, and turns a click into a
 * membership offer or a purchase window.
 */
#pragma once
// The members' shop. Others may look at it.

#include "ui/bars/UIActionBarBaseView.h"

class ItemPresenterInfo;

namespace Members {

class ActivityVip;

class ActivityVipShopView : public UIActionBarBaseView {
public:
    ActivityVipShopView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShop();
    // The position is that of the clicked item's card.
    void OnClickItem(const Ref<ItemPresenterInfo>& item, Vector3 itemWorldPos);

    const Ref<ActivityVip> mActivity;
    Ref<CountdownLabel> mRefreshTimeLeft;
    Ref<TableView> mGoods;
};

}  // namespace Members
