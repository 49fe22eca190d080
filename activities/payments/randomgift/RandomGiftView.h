#pragma once
// The page of packs with drawn prices.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace RandomGifts {

class RandomGiftActivity;

class RandomGiftView : public UIItem {
public:
    RandomGiftView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowPacks();

    const Ref<RandomGiftActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<TableView> mPacks;
};

}  // namespace RandomGifts
