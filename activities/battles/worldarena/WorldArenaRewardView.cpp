/*
 * Shows the arena's rewards on three tabs, one page at a time. Choosing a tab switches the pages
 * and requests that page's data through the activity. The daily tasks and the rank rewards are
 * drawn by RefreshView from the activity's models, once at the start and again whenever
 * RewardsChanged is raised. The ranking has a view of its own, which is made on the first visit
 * and sends its own request.
 */
#include "activities/battles/worldarena/WorldArenaRewardView.h"

#include "activities/battles/worldarena/ActivityWorldArena.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "progression/quests/jumps/ActivityTaskTypes.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace WorldArena {

namespace {

class WorldArenaRewardRankLevelItem : public UIItem {
public:
    void Binding(const Ref<WorldArenaRankLevelRewardItemData>& data) {
        using enum EnumActivityRewardItemStatusType;
        constexpr size_t maxCards = 4;
        const int64_t score = GetActivity<ActivityWorldArena>()->RankLevelRewardModel.CurScore;
        mModel = data;
        // The state is worked out once and kept, so that the button's look and what OnGetBtnClick
        // does agree until the row is bound again.
        mState = data->StateAt(score);
        // "{0:N0} {0:point|points} or more"
        mGoal->SetText(Lang::GetString("worldarena_reward_2", data->Need_Point));
        mRankIcon->SetHotImageId(data->RankIcon);
        mRankName->SetText(Lang::GetString(data->RankIcon));  // a rank's picture and its name have the same key
        // The score is capped at the goal: 1,500 of 1,000 points reads "1,000/1,000". The type is
        // named because the score has 64 bits and the goal 32.
        mProgress->SetText(Format("{0:N0}/{1:N0}", std::min<int64_t>(score, data->Need_Point), data->Need_Point));
        mProgress->SetColorOverride(mState == EnableType ? EnumTextStyleColorOverride::Warning
                                                         : EnumTextStyleColorOverride::Green);
        // Only a claimed reward blocks the button. It stays usable below the goal, where a press
        // leads to the battles instead; yellow marks the rows that can be claimed now.
        mClaimButton->SetInteractable(mState != HasGetType);
        mClaimButton->SetStyle(mState == GetType ? ButtonStyleEnum::SmallTextButtonYellow
                                                 : ButtonStyleEnum::SmallTextButtonBlue);
        mClaimButton->SetButtonText(ActivityRewardItemUtils::DefaultButtonName(mState));
        mRewards->SetRewards(data->RewardInfoList, /*side=*/64, maxCards);
    }

private:
    void OnBind(Binder& node) override {
        node("Rank/rankIcon", mRankIcon)("Rank/rankName", mRankName)("content/m_lblTip", mGoal);
        node("content/reward_list", mRewards)("Right/m_lblComplete", mProgress);
        node("Right/m_btnGet", mClaimButton, &WorldArenaRewardRankLevelItem::OnGetBtnClick);
    }
    void OnGetBtnClick() {
        // A claimed row can't get here by a press, as its button is off. So what is left after
        // this check is a goal not yet reached.
        if (mState == EnumActivityRewardItemStatusType::GetType)
            return GetActivity<ActivityWorldArena>()->GetRankLevelRewardsCmd(mModel->Id);
        GoToTaskOfType(ActivitySevendayTrainGotoType::WORLD_TOURNAMENT_FIGHT);
    }

    Ref<WorldArenaRankLevelRewardItemData> mModel;
    EnumActivityRewardItemStatusType mState{};
    Ref<UIHotImage> mRankIcon;
    Ref<StyledText> mRankName, mGoal, mProgress;
    Ref<StyledButton> mClaimButton;
    Ref<RewardCardRow> mRewards;
};

}  // namespace

WorldArenaRewardView::WorldArenaRewardView() : mActivity(GetActivity<ActivityWorldArena>()) {}

void WorldArenaRewardView::OnBind(Binder& node) {
    node("mTopTab", mTabs)("m_EveryDayNode", mDailyTasks)("m_RankLevelNode", mRankLevels);
    node("m_RankNode", mRankPage);
}

void WorldArenaRewardView::OnInitializeComponent() {
    // The order of the titles must match the enum Tab, since ShowTab compares the index it gets
    // with those values.
    mTabs->InitTabs({Lang::GetString("worldarena_tab_daily"), Lang::GetString("worldarena_tab_ranks"),
                     Lang::GetString(Lang::Ranking)});
    mTabs->onTabChanged.AddListener({this, &WorldArenaRewardView::ShowTab});
    // The list is given its activity and its button action before RefreshView hands it any tasks.
    mDailyTasks->SetUp(*mActivity, ClaimOrGo<GoalTaskModel>({mActivity, &ActivityWorldArena::GetEveryDayRewardsCmd}));
    // The subscription ends with the view, so a later change doesn't call into a destroyed one.
    mActivity->RewardsChanged.Subscribe({this, &WorldArenaRewardView::RefreshView}).AddTo(Disposables());
    // Draws what the activity already knows, so the lists needn't wait for the request that
    // ShowTab sends next.
    RefreshView();
    ShowTab(DailyTab);
}

// Also called directly for the first tab. Data is requested on each call, so returning to a tab
// asks for it again.
void WorldArenaRewardView::ShowTab(int32_t index) {
    mDailyTasks->SetActive(index == DailyTab);
    mRankLevels->SetActive(index == RankLevelTab);
    mRankPage->SetActive(index == RankingTab);
    if (index == DailyTab) mActivity->GetBattleEveryDayRewardsPanelData();
    if (index == RankLevelTab) mActivity->GetBattleRankLevelRewardsPanelCmd();
    if (index == RankingTab) AskRanks();
}

void WorldArenaRewardView::AskRanks() {
    // Made once and kept: without the check, each visit to the tab would add another ranking to
    // the page.
    if (!mRanks) mRanks = AddSubitemToNode<ActivityRankRewardPlayerView>(mRankPage);
    // The look is set before the ranks are requested, so it is in place when their rows are made.
    mRanks->Look.ScorePicName = "worldarena_score_icon";
    mRanks->Look.CellScoreTitle = Lang::GetString(Lang::Score);
    mRanks->AskRanks(mActivity->Request("world.tournament.rank").Loading());
}

void WorldArenaRewardView::RefreshView() {
    const WorldArenaRankLevelRewardModel& levels = mActivity->RankLevelRewardModel;
    // This is a copy of the list, so sorting changes the order on the screen but not in the
    // activity's model. The rows themselves are shared.
    RefList<WorldArenaRankLevelRewardItemData> rows = levels.RankLevelRewardItemDatas;
    // Rows are ordered by their state at the current score, so a row may move when the score
    // changes or its reward is claimed.
    SortByKey(rows,
              [&](const auto& row) { return ActivityRewardItemUtils::PlaceInList(row->StateAt(levels.CurScore)); });
    mDailyTasks->ShowTasks(ClaimableFirst(mActivity->EveryDayRewards));
    ShowRows<WorldArenaRewardRankLevelItem>(mRankLevels, rows);
    // The dots are set on each refresh, whichever tab is open, so they also go out once nothing is
    // left to claim.
    mTabs->SetRedPoint(DailyTab, mActivity->HasEveryDayReward());
    mTabs->SetRedPoint(RankLevelTab, mActivity->HasRankLevelReward());
}

}  // namespace WorldArena
