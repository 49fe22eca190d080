/*
 * Declares the page as an item that holds the activity and its bound nodes, and redraws from the
 * activity's model.
 */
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
    void ShowPacks();
    void OnClickRefresh();

    // Keeps the activity and not its Model, because a reply puts a new model object in place of
    // the old one.
    const Ref<AnniversaryRechargeActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mPoster;
    Ref<CountdownLabel> mRefreshTimeLeft;
    Ref<DiscountIcon> mDiscountIcon;
    Ref<TableView> mPacks;
    Ref<StyledText> mDrawsLeft;
    Ref<StyledButton> mRefreshButton;
    Ref<UIRedPointDigital> mRedDot;
};

}  // namespace AnniversaryRecharge
