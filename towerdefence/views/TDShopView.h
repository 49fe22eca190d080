#pragma once

#include "ui/bars/UIActionBarBaseView.h"

class TDShopView : public UIActionBarBaseView {
public:
    TDShopView() { SetAsset("tdsystem"); }
    static void Open();
    static void Offer(const char* lackKey);  // says what he lacks, and leads to the shop

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mLayerContents;
};
