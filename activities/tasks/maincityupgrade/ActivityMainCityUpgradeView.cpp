#include "activities/tasks/maincityupgrade/ActivityMainCityUpgradeView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/maincityupgrade/MainCityUpgradeActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"

namespace MainCityUpgrade {

ActivityMainCityUpgradeView::ActivityMainCityUpgradeView() : mActivity(GetActivity<MainCityUpgradeActivity>()) {}

void ActivityMainCityUpgradeView::OnBind(Binder& node) {
    // "Raise your Command Center, and claim a reward for each level of..."
    node("Top/mBtnTip", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("commander_upgrade2")); });
    node("m_table", mTasks);
}

void ActivityMainCityUpgradeView::OnInitializeComponent() {
    mTasks->SetUp(*mActivity, ClaimOrGo<MainCityUpgradeRewardItemModel>(
                                  {mActivity, &MainCityUpgradeActivity::SendActivityMainCityUpgradeRwdCommand}));
    mActivity->RefreshModel.Subscribe({this, &ActivityMainCityUpgradeView::OnResponseMainCityUpgradeInfo})
        .AddTo(Disposables());
    mActivity->SendActivityMainCityUpgradeInfoCommand();
}

void ActivityMainCityUpgradeView::OnResponseMainCityUpgradeInfo(const ActivityMainCityUpgradeModel& model) {
    using Row = MainCityUpgradeRewardItemModel;
    RefList<Row> rows = model.RewardItemList;
    std::erase_if(rows, [](const Ref<Row>& row) { return row->State >= Row::ActivityMainCityUpgradeStates::UnPay; });
    // The rows' buttons can't decide: until the event begins, those of the levels that he has can't be pressed.
    SortByKey(rows, [](const Ref<Row>& row) {
        using enum Row::ActivityMainCityUpgradeStates;
        return std::tuple(row->State != CanReceive, row->State != CanReceive && row->State != CantReceive,
                          row->NeedLevel);
    });
    mTasks->ShowTasks(rows);
}

}  // namespace MainCityUpgrade
