#pragma once
// The window of all stores: a tab for each that was open when the window opened, and the goods of the chosen one.

#include "activities/stores/centralizedstore/CentralizedStoreController.h"
#include "ui/bars/UIActionBarBaseView.h"

class CentralizedStoreView : public UIActionBarBaseView {
public:
    void OnResume() override;
    Ptr<Node> PageRoot() const override { return mStorePlace; }
    Callback<> OnPageFailed() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowStore(int32_t index);  // does nothing if it is shown already
    void TryAgain();

    Ref<TableView> mTabs;
    Ref<Node> mStorePlace, mFailed;
    std::vector<CentralizedStoreInfo> mStores;
    int32_t mShownStore = -1;  // its place in mStores
    Ref<UIItem> mStoreView;
};
