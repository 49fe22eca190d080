#pragma once
// The page on which stones buy pieces and items. It fills the node that it is added to.

#include "airforce/core/equipment/EquipLotteries.h"
#include "ui/core/UIObject.h"

class BlackMarketView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void UpdateItemTable();

    Ref<StyledText> mStones;
    Ref<TableView> mOfferRows;
    Ref<Node> mPacksButton;
    std::vector<RequipStoreInfo> mOffers;  // requested once
};
