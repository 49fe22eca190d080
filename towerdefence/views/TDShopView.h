#pragma once
// The tower shop: a card for each pool, with its price or the time until a free draw.

#include "ui/bars/UIActionBarBaseView.h"

class TDShopView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mPools;
};
