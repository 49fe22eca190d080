#pragma once
#include "activities/framework/views/ActivityRewardItem.h"

namespace MainCityUpgrade {

class MainCityUpgradeActivity;
struct ActivityMainCityUpgradeModel;

class ActivityMainCityUpgradeView : public UIItem {
public:
    ActivityMainCityUpgradeView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnResponseMainCityUpgradeInfo(const ActivityMainCityUpgradeModel& model);

    const Ref<MainCityUpgradeActivity> mActivity;
    Ref<ActivityTaskList> mTasks;
};

}  // namespace MainCityUpgrade
