/*
 * Turns packs into rows that are shrunk to fit the viewport, or shows a hint if there are none.
 * Presses on a cell's buy part come back to OnClickBuy.
 */
#pragma once
// Packs in large cells, and the way to each.

#include "progression/purchases/payment/IAPShopHandler.h"
#include "ui/core/UIObject.h"

class GoldExchangeAdvancedListView : public UIItem {
public:
    void SetDatalist(const RefList<GoldExchangeItem>& packs);
    void ResetListPosition();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    float GetScale() const;
    void OnClickBuy(const Ref<GoldExchangeItem>& pack);

    Ref<TableView> mPacks;
    Ref<Node> mEmptyHint;
};
