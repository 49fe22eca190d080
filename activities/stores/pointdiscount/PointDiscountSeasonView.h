#pragma once
// The page of "Season of Discounts": the points for each purchase, and those that he has.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace PointDiscountSeason {

class PointDiscountSeasonActivity;

class PointDiscountSeasonView : public UIItem {
public:
    PointDiscountSeasonView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    const Ref<PointDiscountSeasonActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledText> mPoints;
    Ref<TableView> mPurchases;
};

}  // namespace PointDiscountSeason
