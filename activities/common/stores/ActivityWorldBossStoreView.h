#pragma once
// The page of a store as in ActivityStoreModels.h: his coins, and the goods under their rows' headings.

#include "activities/common/stores/ActivityStoreModels.h"
#include "ui/core/UIObject.h"

class ActivityWorldBossStoreView : public UIItem {
public:
    // The page updates with the model; `ask` requests the store again after a purchase.
    void SetData(const Ref<ActivityStoreBaseViewModel>& model, Callback<> ask);

private:
    void OnBind(Binder& node) override;
    void ShowGoods();

    Ref<AdvancedImage> mCoinIcon;
    Ref<StyledText> mCoinCount;
    Ref<Node> mDetailButton;
    Ref<TableView> mRows;
    Ref<ActivityStoreBaseViewModel> mModel;
    Callback<> mAsk;
    SerialDisposable mCoinListener, mChangeListener;
};
