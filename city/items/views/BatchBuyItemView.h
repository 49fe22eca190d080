#pragma once
// Sells an item that he lacks, in batches, for gold.

#include "ui/bars/UIActionBarBaseView.h"

class ItemInfo;

class BatchBuyItemView : public UIActionBarBaseView {
public:
    void ShowView(const Ref<ItemInfo>& needItem, int64_t needCount);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;

    Ref<StyledText> mName;
    Ref<TableView> mBatches;
};
