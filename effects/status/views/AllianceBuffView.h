#pragma once
// What the alliance gives the player, and how it gets what it doesn't give yet.

#include "ui/core/UIObject.h"

class AllianceBuffView : public UIItem {
public:
    AllianceBuffView() { SetAsset("buffsystem"); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void UpdateView();

    Ref<TableView> mTableView;
    Ref<Node> mLblNoBuff;
};
