#pragma once
// The window of "First Recharges", and the page of "Festive Recharges".

#include "ui/bars/UIActionBarBaseView.h"

class ActivityCommonTimeNode;
class RechargeOffer;

namespace FirstRecharge {

class ChristmasFirstRechargeActivity;
class FirstRechargeActivity;

class FirstRechargeView : public UIActionBarBaseView {
public:
    FirstRechargeView();
    static void Open();
    void RefreshData();  // asks the server again

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTimeLeft();
    void RefreshView();
    void ShowPrize(int32_t tier);
    void OnClickTryUse();

    const Ref<FirstRechargeActivity> mActivity;
    Ref<Node> mBottom;  // the buttons, once the offer is known
    Ref<RechargeOffer> mOffer;
    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledButton> mTryButton;
};

class ChristmasFirstRechargeView : public UIItem {
public:
    ChristmasFirstRechargeView();
    void RefreshData();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<ChristmasFirstRechargeActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mPoster;
    Ref<RechargeOffer> mOffer;
};

}  // namespace FirstRecharge
