#pragma once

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
    void SetView();
    void OnRefresh();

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
