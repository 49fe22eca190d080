#pragma once
// The tower shop: a card for each pool, with its price or the time until a free draw.

#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/items/ItemPresenterInfo.h"

class TDShopView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mPools;
};

// The crate that he has drawn shakes and bursts, and a list shows what was in it. That takes less than the second after
// which a press beside a window counts. If all windows close meanwhile, no list follows.
class TDCrateAlert : public UIAlertBody {
public:
    static void Open(const std::string& picture, const ItemPresenterInfoList& won);

private:
    void OnBind(Binder& node) override;
    void Burst();
    void ShowWon();

    Ref<UIHotImage> mCrate;
    Ref<Node> mRays;
    ItemPresenterInfoList mWon;
};
