#pragma once
// The shop's page that sells gold.

#include "ui/core/UIObject.h"

class GoldExchangeItem;

class GoldRechargeSubView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowPacks();
    static void OnClickBuy(const Ref<GoldExchangeItem>& item);

    Ref<UIHotImage> mPoster;
    Ref<Node> mPosterWords;  // for Chinese words over the poster; the included template has none
    Ref<TableView> mPacks;
};
