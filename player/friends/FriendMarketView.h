#pragma once
// What friends' points buy.

#include "ui/bars/UIActionBarBaseView.h"

// The goods. Other shops show them as a page.
class FriendScoreMarketComponent : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void Load();
    void ShowPoints();
    void ShowGoods();

    Ref<StyledText> mPoints;
    Ref<TableView> mOffers;
    SerialDisposable mRefreshTimer;
};

class FriendScoreMarket : public UIActionBarBaseView {
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnCLickedHelpItem() override;

    Ref<FriendScoreMarketComponent> mContent;
};
