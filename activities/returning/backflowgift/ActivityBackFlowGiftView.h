#pragma once
// The page of the packs for returning players.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace BackFlowGift {

class BackFlowGiftActivity;

class ActivityBackFlowGiftView : public UIItem {
public:
    ActivityBackFlowGiftView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<BackFlowGiftActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<TableView> mGifts;
    Ref<Node> mEmptyHint;
};

}  // namespace BackFlowGift
