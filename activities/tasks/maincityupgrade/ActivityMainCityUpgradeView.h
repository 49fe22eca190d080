#pragma once
// The page of "Level Rewards": a row for each level.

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
    void ShowLevels(const ActivityMainCityUpgradeModel& model);

    const Ref<MainCityUpgradeActivity> mActivity;
    Ref<ActivityTaskList> mTasks;
};

}  // namespace MainCityUpgrade
