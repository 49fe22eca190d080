#pragma once
// The shop's page that sells gold.

#include "ui/core/UIObject.h"

class GoldExchangeItem;

class GoldRechargeSubView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void InitView();
    static void OnBuyClicked(const Ref<GoldExchangeItem>& item);

    Ref<UIHotImage> mSprPoster;
    Ref<Node> mSprPosterLang;  // for Chinese words over the poster; the included template has none
    Ref<TableView> mNodeTableView;
};
