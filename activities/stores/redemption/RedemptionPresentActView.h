/*
 * Keeps the page's nodes beside the activity whose data they show, and redraws them through
 * RefreshView.
 */
#pragma once
// The page on which he redeems his cards for presents.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace RedemptionPresent {

class RedemptionPresentActivity;

class RedemptionPresentActView : public UIItem {
public:
    RedemptionPresentActView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnClickGo();

    const Ref<RedemptionPresentActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mPoster, mTicketIcon;
    Ref<StyledText> mTickets;
    Ref<TableView> mPresents;
    // Apart from the page's other subscriptions, because RefreshView replaces it each time.
    SerialDisposable mCards;
};

}  // namespace RedemptionPresent
