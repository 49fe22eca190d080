/*
 * Lists the level rewards and lets the player claim one or go to the building. The page keeps no
 * levels itself: it asks the activity for them when it opens, and each reply comes back through
 * RefreshModel to ShowLevels, which filters, sorts and shows the rows. A claim makes the activity
 * ask again, so the list is rebuilt by the same path.
 */
#include "activities/tasks/maincityupgrade/ActivityMainCityUpgradeView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/maincityupgrade/MainCityUpgradeActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"

namespace MainCityUpgrade {

ActivityMainCityUpgradeView::ActivityMainCityUpgradeView() : mActivity(GetActivity<MainCityUpgradeActivity>()) {}

void ActivityMainCityUpgradeView::OnBind(Binder& node) {
    // "Upgrade your Command Centre, and claim a reward for each level..."
    node("Top/mBtnTip", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("commander_upgrade2")); });
    node("m_table", mTasks);
}

void ActivityMainCityUpgradeView::OnInitializeComponent() {
    mTasks->SetUp(*mActivity, ClaimOrGo<MainCityUpgradeRewardItemModel>(
                                  {mActivity, &MainCityUpgradeActivity::SendActivityMainCityUpgradeRwdCommand}));
    // Subscribed before the request is sent, because the activity doesn't keep the model: a reply
    // without a subscriber would be lost to the page.
    mActivity->RefreshModel.Subscribe({this, &ActivityMainCityUpgradeView::ShowLevels}).AddTo(Disposables());
    mActivity->SendActivityMainCityUpgradeInfoCommand();
}

void ActivityMainCityUpgradeView::ShowLevels(const ActivityMainCityUpgradeModel& model) {
    using Row = MainCityUpgradeRewardItemModel;
    // A copy, so that filtering and sorting leave the model alone. The activity still checks its
    // full list, with the paid rewards, for the end of the event.
    RefList<Row> rows = model.RewardItemList;
    using enum Row::ActivityMainCityUpgradeStates;
    std::erase_if(rows, [](const Ref<Row>& row) { return row->State >= UnPay; });
    // ClaimableFirst would move the levels that he has: until the event begins, their buttons can't be pressed.
    SortByKey(rows, [](const Ref<Row>& row) {
        // False sorts before true, so claimable rows come first, then open ones, then received
        // ones, each group by level. Level 5 received, 10 claimable and 17 not reached give 10,
        // 17, 5.
        return std::tuple(row->State != CanReceive, row->State == Received, row->NeedLevel);
    });
    mTasks->ShowTasks(rows);
}

}  // namespace MainCityUpgrade
