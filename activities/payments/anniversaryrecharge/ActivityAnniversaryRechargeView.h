#pragma once
// The page of the blessed packs, with a button that draws others.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class DiscountIcon;
class UIRedPointDigital;

namespace AnniversaryRecharge {

class AnniversaryRechargeActivity;

class ActivityAnniversaryRechargeView : public UIItem {
public:
    ActivityAnniversaryRechargeView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnClickRefresh();

    const Ref<AnniversaryRechargeActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTitleTime;
    Ref<UIHotImage> mTopBg;
    Ref<CountdownLabel> mLblStage;
    Ref<DiscountIcon> mDiscountNode;
    Ref<TableView> mTableNode;
    Ref<StyledText> mLblTip;
    Ref<UIRedPointDigital> mSprTip;
};

}  // namespace AnniversaryRecharge
