/*
 * Shows the alien defence in three tabs, each filled by its own request. Choosing a tab only asks
 * the server; the activity stores the reply and raises a subject, and the matching Show method
 * then turns the page over and fills it. The Show methods check the selected tab first, so a reply
 * never pulls him away from the tab he is on. Claims of stage rewards and the search for a wall
 * also start here.
 */
#include "activities/battles/aliendefend/ActivityAlienDefendView.h"

#include "activities/battles/aliendefend/AlienDefendActivity.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/framework/ActivitySystem.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "worldmap/TileType.h"

namespace AlienDefend {

namespace {

// Items refers to a list inside the activity's Rewards, which each reply replaces. A part is
// therefore good for one drawing and must not be kept.
struct RewardPart {
    std::string Title, Description;
    const ItemPresenterInfoList& Items;
};

class ActivityAlienDefendFirstPartItem : public UIItem {
public:
    void Binding(const RewardPart& part) {
        mTitle->SetText(part.Title);
        mDescription->SetText(part.Description);
        mItems->SetRewards(part.Items, /*side=*/80);
    }

private:
    void OnBind(Binder& node) override { node("m_title", mTitle)("m_desc", mDescription)("m_rwdPanel", mItems); }

    Ref<StyledText> mTitle, mDescription;
    Ref<RewardCardRow> mItems;
};

}  // namespace

ActivityAlienDefendView::ActivityAlienDefendView() : mActivity(GetActivity<AlienDefendActivity>()) {}

void ActivityAlienDefendView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mTab", mTabs);
    node("frist_part", mRewardPage)("frist_part/Viewport/Content", mRewardParts);
    // The same node is bound twice: as a page to switch on and off, and as the list that fills it.
    node("snd_part", mStagePage)("snd_part", mStageRows)("rank_part", mRankPage);
    node("m_btnFind", mFindButton, [] { GoToNextWall(); });
}

void ActivityAlienDefendView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    const auto claim = [this](const ActivityTaskList::Task& row) {
        // Taps on rows that are claimed or not yet reached end here. The cast below holds because
        // this list is only ever given the activity's Stages.
        if (row->AdapterStatusType() != EnumActivityRewardItemStatusType::GetType) return;
        mActivity->SendAlienDefendStageRwdGetRewardCommand(Cast<ActivityAlienDefendStageRewardData>(row)->Id);
    };
    mStageRows->SetUp(*mActivity, {this, claim});
    mActivity->RewardsChanged.Subscribe({this, &ActivityAlienDefendView::ShowRewards}).AddTo(Disposables());
    mActivity->StagesChanged.Subscribe({this, &ActivityAlienDefendView::ShowStages}).AddTo(Disposables());
    mActivity->RanksChanged.Subscribe({this, &ActivityAlienDefendView::ShowRanks}).AddTo(Disposables());
    // NoTab is -1 and matches no page, so all pages and the button stay hidden until the first
    // reply.
    ShowPage(NoTab);
    mTabs->InitTabs({Lang::GetString("alien_tab_rewards"), Lang::GetString("alien_tab_stages"),
                     Lang::GetString("alliance_ranking_title")});
    // The dot on the stages tab follows the activity's flag, which OnStages sets at each reply. It
    // needs the tabs made above.
    mActivity->BoolNotify()
        .Subscribe({this, [this](bool canClaim) { mTabs->SetRedPoint(Stages, canClaim); }})
        .AddTo(Disposables());
    mTabs->onTabChanged.AddListener({this, &ActivityAlienDefendView::AskForTab});
    // The listener came after InitTabs, so the first tab's data is asked for by hand.
    AskForTab(Rewards);
}

// The reply switches to the tab's page.
void ActivityAlienDefendView::AskForTab(int32_t index) {
    // Until the reply comes, the former page stays in view under the newly chosen tab.
    if (index == Rewards) mActivity->SendAlienDefendGetRwdInfoCommand();
    if (index == Stages) mActivity->SendAlienDefendGetStageRwdInfoCommand();
    if (index == Ranks) mActivity->SendAlienDefendGetRankInfoCommand();
}

void ActivityAlienDefendView::ShowPage(int32_t index) {
    mRewardPage->SetActive(index == Rewards);
    mStagePage->SetActive(index == Stages);
    mRankPage->SetActive(index == Ranks);
    mFindButton->SetActive(index == Rewards || index == Stages);
}

void ActivityAlienDefendView::ShowRewards() {
    // Drops a reply for a tab he isn't on. This is no rare case: the activity's RefreshPage asks
    // for the rewards and the stages together, and at most one of the two is the selected tab.
    if (mTabs->SelectedIndex() != Rewards) return;
    ShowPage(Rewards);
    const ActivityAlienDefendRwdInfoModel& model = mActivity->Rewards;
    ShowItems<ActivityAlienDefendFirstPartItem>(
        mRewardParts,
        std::vector<RewardPart>{
            // "Each attack on a wall brings this. Your score: {0:N0} of at most {1:N0}"
            {Lang::GetString("gve_attack_reward"), Lang::GetString("alien_defend7", model.Score, model.MaxScore),
             model.AttackRewardList},
            // "For bringing down a wall", "Alien Crate"
            {Lang::GetString("alien_defend8"), Lang::GetString("alien_defend9"), model.KillRewardList},
            {Lang::GetString("alien_defend10"), Lang::GetString("alien_defend11"), model.AlienRewardList}});
}

// Claimed stages come last.
void ActivityAlienDefendView::ShowStages() {
    if (mTabs->SelectedIndex() != Stages) return;
    ShowPage(Stages);
    mStageRows->ShowTasks(ClaimableFirst(mActivity->Stages));
}

void ActivityAlienDefendView::ShowRanks() {
    if (mTabs->SelectedIndex() != Ranks) return;
    ShowPage(Ranks);
    // Made when the first ranking arrives and reused afterwards, so a later reply fills the same
    // view and doesn't add another.
    if (!mAllianceRankView) {
        mAllianceRankView = AddSubitemToNode<ActivityRankRewardAllianceView>(mRankPage);
        mAllianceRankView->ShowHelp();
    }
    mAllianceRankView->ShowView(mActivity->Ranks.SelfModel, mActivity->Ranks.FinalRankRewards);
}

void ActivityAlienDefendView::GoToNextWall() {
    // The page is left before the jump. The method is static and touches nothing of this object,
    // which may be gone by then.
    UIManager::BackToUIMain();
    WorldMapFindTargetJumper({.TileType = EnumTileType::AlienDefendWall}).Goto();
}

}  // namespace AlienDefend
