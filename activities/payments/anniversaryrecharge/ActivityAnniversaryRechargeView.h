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
    Ref<UIHotImage> top_bg;
    Ref<CountdownLabel> m_lblStage;
    Ref<DiscountIcon> DiscountNode;
    Ref<TableView> m_tableNode;
    Ref<StyledText> m_lblTip;
    Ref<UIRedPointDigital> m_sprTip;
};

}  // namespace AnniversaryRecharge
