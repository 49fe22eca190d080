#pragma once
// The page on which stones buy pieces and items. It fills the node that it is added to.

#include "airforce/core/equipment/EquipLotteries.h"
#include "ui/core/UIObject.h"

class BlackMarketView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void UpdateItemTable();

    Ref<StyledText> mExchangeStoneLabel;
    Ref<TableView> mItemTableView;
    Ref<Node> mBtnIap;
    std::vector<RequipStoreInfo> mStorInfoList;  // requested once
};
