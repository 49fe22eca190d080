#pragma once
// The page of "Top-Up Gifts": his points, and the boxes that they open.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace ExchangeGift {

class ActivityExchangeGift;

class ActivityExchangeGiftView : public UIItem {
public:
    ActivityExchangeGiftView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void RefreshTopNode();

    const Ref<ActivityExchangeGift> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledText> mGrades, mScore;
    Ref<TableView> mGifts;
};

}  // namespace ExchangeGift
