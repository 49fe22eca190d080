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

struct RewardPart {
    std::string Title, Description;
    const ItemPresenterInfoList& Items;
};

class ActivityAlienDefendFirstPartItem : public UIItem {
public:
    void Binding(const RewardPart& part) {
        m_title->SetText(part.Title);
        m_desc->SetText(part.Description);
        m_rwdPanel->SetRewards(part.Items, 80);
    }

private:
    void OnBind(Binder& node) override { node("m_title", m_title)("m_desc", m_desc)("m_rwdPanel", m_rwdPanel); }

    Ref<StyledText> m_title, m_desc;
    Ref<RewardCardRow> m_rwdPanel;
};

}  // namespace

ActivityAlienDefendView::ActivityAlienDefendView() : Activity(GetActivity<AlienDefendActivity>()) {}

void ActivityAlienDefendView::OnBind(Binder& node) {
    node("mNodeTime", mNodeTime)("mTab", mTabView);
    node("frist_part", mRewards)("frist_part/Viewport/Content", mRewardParts);
    node("snd_part", mStages)("snd_part", mTasks)("rank_part", mRanks);
    node("m_btnFind", mFind, [] { OnClickSearchBtn(); });
}

void ActivityAlienDefendView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(Activity);
    mTasks->SetUp(*Activity, {this, [this](const Ref<IActivityRewardItemDataAdapter>& row) {
                                  if (row->AdapterStatusType() == EnumActivityRewardItemStatusType::GetType)
                                      Activity->SendAlienDefendStageRwdGetRewardCommand(
                                          Cast<ActivityAlienDefendStageRewardData>(row)->Id);
                              }});
    Activity->RewardsChanged.Subscribe({this, &ActivityAlienDefendView::ShowRewards}).AddTo(Disposables());
    Activity->StagesChanged.Subscribe({this, &ActivityAlienDefendView::ShowStages}).AddTo(Disposables());
    Activity->RanksChanged.Subscribe({this, &ActivityAlienDefendView::ShowRanks}).AddTo(Disposables());
    ShowPart(-1);
    mTabView->InitTabs({Lang::GetString("alien_tab_rewards"), Lang::GetString("alien_tab_stages"),
                        Lang::GetString("alliance_ranking_title")});
    Activity->BoolNotify()
        .Subscribe({this, [this](bool canClaim) { mTabView->SetRedPoint(1, canClaim); }})
        .AddTo(Disposables());
    mTabView->onTabChanged.AddListener({this, &ActivityAlienDefendView::OnTabChanged});
    OnTabChanged(0);
}

// The reply switches to the tab's part.
void ActivityAlienDefendView::OnTabChanged(int32_t index) {
    if (index == 0) Activity->SendAlienDefendGetRwdInfoCommand();
    if (index == 1) Activity->SendAlienDefendGetStageRwdInfoCommand();
    if (index == 2) Activity->SendAlienDefendGetRankInfoCommand();
}

void ActivityAlienDefendView::ShowPart(int32_t index) {
    mRewards->SetActive(index == 0);
    mStages->SetActive(index == 1);
    mRanks->SetActive(index == 2);
    mFind->SetActive(index == 0 || index == 1);
}

void ActivityAlienDefendView::ShowRewards() {
    if (mTabView->SelectedIndex() != 0) return;
    ShowPart(0);
    const ActivityAlienDefendRwdInfoModel& model = Activity->Rewards;
    ShowItems<ActivityAlienDefendFirstPartItem>(
        mRewardParts,
        std::vector<RewardPart>{
            // "Each attack on a wall brings this. Your score: {0} of at most {1}"
            {Lang::GetString("gve_attack_reward"), Lang::GetString("alien_defend7", model.Score, model.MaxScore),
             model.AttackRewardList},
            // "For bringing down a wall", "Alien Crate"
            {Lang::GetString("alien_defend8"), Lang::GetString("alien_defend9"), model.KillRewardList},
            {Lang::GetString("alien_defend10"), Lang::GetString("alien_defend11"), model.AlienRewardList}});
}

// Claimed stages come last.
void ActivityAlienDefendView::ShowStages() {
    if (mTabView->SelectedIndex() != 1) return;
    ShowPart(1);
    mTasks->ShowTasks(ClaimableFirst(Activity->Stages));
}

void ActivityAlienDefendView::ShowRanks() {
    if (mTabView->SelectedIndex() != 2) return;
    ShowPart(2);
    if (!mAllianceRankPanel) {
        mAllianceRankPanel = AddSubitemToNode<ActivityRankRewardAllianceView>(mRanks);
        mAllianceRankPanel->ShowHelp();
    }
    mAllianceRankPanel->ShowView(Activity->Ranks.SelfModel, Activity->Ranks.FinalRankRewards);
}

void ActivityAlienDefendView::OnClickSearchBtn() {
    UIManager::BackToUIMain();
    WorldMapFindTargetJumper({.TileType = EnumTileType::AlienDefendWall}).Goto();
}

}  // namespace AlienDefend
