#pragma once
// The goods of the shop for honour, for any screen that offers them.

#include "ui/core/UIObject.h"

class AllianceShopSubView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    Ref<StyledText> mHonor;
    Ref<TableView> mGoods;
    Ref<Node> mEmptyHint;
};
