/*
 * Declares a page that shows one price tier at a time. New data and a change of tab both end in
 * ShowTier, which fills the list and remembers the tier.
 */
#pragma once
// The page of "Recharge Days": a tab for each price.

#include "activities/framework/views/ActivityRewardItem.h"

class ActivityCommonTimeNode;

namespace ContinueRecharge {

class ContinueRechargeActivity;

class ContinueRechargeView : public UIItem {
public:
    ContinueRechargeView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;
    void RefreshView();
    void ShowTier(int32_t index);
    void OnClickRow(const ActivityTaskList::Task& row);

    const Ref<ContinueRechargeActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<ActivityTaskList> mTasks;
    // An index into the activity's Tiers. RefreshView clamps it, as new data can bring fewer
    // tiers.
    int32_t mTier = 0;
};

}  // namespace ContinueRecharge
