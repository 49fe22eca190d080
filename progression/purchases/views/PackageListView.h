#pragma once
// The packs that a query finds, under a title. The query runs again after each purchase.

#include "ui/bars/UIActionBarBaseView.h"

class GoldExchangeAdvancedListView;
class GoldExchangeItem;

class PackageListView : public UIActionBarBaseView {
public:
    using Query = Function<RefList<GoldExchangeItem>>;

    // An empty title is the name of the first pack.
    static void Open(const std::string& title, const Query& find, bool closeAfterPurchase = false);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void Refresh();

    Ref<GoldExchangeAdvancedListView> mListView;
    Query mFind;
    bool mCloseAfterPurchase = false;
};
