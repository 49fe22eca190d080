/*
 * Shows the tasks and the ranking of the event for lost battles on two tabs of one page. The two
 * are filled apart: the tasks arrive through the activity's model and its ModelChanged, the
 * ranking through a request that is handed to the rank view. Both are asked for once, when the
 * page is set up, and changing tabs merely switches which page is visible.
 */
#include "activities/battles/battlelose/ActivityBattleLose.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "ui/ViewParts.h"

namespace BattleLose {

std::string ActivityBattleLose::GetTipStr() { return Lang::GetString("battle_lose_des"); }

namespace {

// A tab for the tasks, and one for the ranking.
class ActivityBattleLoseView : public UIItem {
public:
    ActivityBattleLoseView() : mActivity(GetActivity<ActivityBattleLose>()) {}

private:
    enum Tab { TasksTab, RanksTab };

    void OnBind(Binder& node) override {
        node("mNodeTime", mTime)("mNodeTabBtn", mTabs);
        node("mContent1", mTaskPage)("mContent1/m_tableNode", mTasks)("mContent2", mRankPage);
    }

    void OnInitializeComponent() override {
        using Task = DailyWelfare::ActivityEveryDayWelfareRewardItemData;
        mTime->SetGameActivity(mActivity);
        mTabs->InitTabs({Lang::GetString("battle_lose_3"), Lang::GetString("battle_lose_4")});  // "Tasks", "Losses"
        mTabs->onTabChanged.AddListener({this, &ActivityBattleLoseView::ShowTab});
        mTasks->SetUp(*mActivity, ClaimOrGo<Task>({mActivity, &ActivityBattleLose::SendReward}));
        // Subscribed before SendGetData below, so that no reply can come unheard. The subscription
        // is tied to the view's Disposables, as the activity may outlive the page.
        mActivity->ModelChanged.Subscribe({this, &ActivityBattleLoseView::ShowTasks}).AddTo(Disposables());
        // Called by hand once, so that one page is hidden from the start and not just after the
        // first change of tabs.
        ShowTab(TasksTab);
        mActivity->SendGetData();
        AskRanks();
    }

    void ShowTab(int32_t tab) {
        mTaskPage->SetActive(tab == TasksTab);
        mRankPage->SetActive(tab == RanksTab);
    }

    void ShowTasks() { mTasks->ShowTasks(mActivity->Model->ShownTasks()); }

    // Adds a new rank view at each call, so it must be called once per page; a second call would
    // put another list into the same node. The labels in Look are set before the request goes out,
    // so that they are there when the rows are drawn.
    void AskRanks() {
        mPlayerRankView = AddSubitemToNode<ActivityRankRewardPlayerView>(mRankPage);
        mPlayerRankView->Look.CellScoreTitle = Lang::GetString(133101);  // "Troops lost"
        mPlayerRankView->Look.ScorePicName = "icon_fighting_power";
        mPlayerRankView->AskRanks(mActivity->Request("battle.loss.rank.list"));
    }

    const Ref<ActivityBattleLose> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<ActivityTaskList> mTasks;
    Ref<ActivityRankRewardPlayerView> mPlayerRankView;
    Ref<Node> mTaskPage, mRankPage;
};

}  // namespace

ACTIVITY_MAKER(ActivityBattleLose, ActivityBattleLoseView)

}  // namespace BattleLose
