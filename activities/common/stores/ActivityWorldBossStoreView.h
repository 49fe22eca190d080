#pragma once
// The page of such a store: what he has of the coin, and the goods under their rows' headings.

#include "activities/common/stores/ActivityStoreModels.h"
#include "ui/core/UIObject.h"

class ActivityWorldBossStoreView : public UIItem {
public:
    ActivityWorldBossStoreView() { SetAsset("activity"); }

    // Follows the model; `ask` brings the store anew after a purchase.
    void SetData(const Ref<ActivityStoreBaseViewModel>& model, Callback<> ask);

private:
    void OnBind(Binder& node) override;
    void ShowGoods();

    Ref<AdvancedImage> mCostTypeSprite;
    Ref<StyledText> mLblNum;
    Ref<Node> mDetailButton;
    Ref<TableView> mListView;
    Ref<ActivityStoreBaseViewModel> mModel;
    Callback<> mAsk;
    SerialDisposable mCoins, mChanges;
};
