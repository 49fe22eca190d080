/*
 * Builds a score event with points, two rankings and a store on top of the shared ScoreActivity.
 * The constructor hands over the commands and keys in which this event differs, and the models
 * below read the replies. The page asks for points and rankings when it opens and waits for
 * DataChanged. After that EnterType draws what the chosen tabs call for, both when data change and
 * when he changes a tab. The store has a request and a model of its own.
 */
#include "activities/tasks/servicecenter/ServiceCenterActivity.h"

#include "activities/common/ScoreActivityPage.h"
#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/common/stores/ActivityWorldBossStoreView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/kingdom/history/ActivityHistoryController.h"
#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"
#include "ui/bars/UIActionBarBaseView.h"

namespace ServiceCenter {

// ---- models ----

void ActivityServiceCenterInfoModel::ParseFrom(const SFSObject& data) {
    // Tells a model that has been filled from one that still has its defaults, which a score of 0
    // couldn't do.
    IsNotEmpty = true;
    data.Take("score", Score).Take("event", Event).Take("reward", PointsRewardModels);
    data.Take("name", Name).Take("rank", Rank).Take("totalScore", TotalScore);
}

void ActivityServiceCenterRankModel::ParseFrom(const SFSObject& data) {
    data.Take("server_reward", ServerRewards).Take("beginTime", BeginTime).Take("endTime", EndTime);
    // The server's rows get their rank from their position: the first is 1. The list must
    // therefore arrive in the order of the ranking.
    for (size_t i = 0; i < ServerRewards.size(); ++i) ServerRewards[i]->Rank = static_cast<int32_t>(i) + 1;
    // The players' ranking is read from the same reply as the battlefields'.
    RankRewards.ParseFrom(data);
}

// ---- the event ----

ServiceCenterActivity::ServiceCenterActivity(const ActivityContext& context)
    : ScoreActivity(context, &MakeActivityInfo<DefaultActivityInfo>,
                    {.DetailCommand = "get.consumption.info",
                     .EventCommand = "get.consumption.rank.reward",
                     .PhaseKey = nullptr,
                     .CompletePush = "consumption.score.complete",
                     .FinishTitle = "162425",  // "Service Centre"
                     // The server calls the player's own score so.
                     .FinishScoreKey = "alliance_score"}) {}

// If nobody holds the place of his rank yet, he is shown without one. His rank stays: the rows may be those of an
// earlier visit, and new ones on their way.
void ServiceCenterActivity::PrepareSelfData() {
    const RefList<PlayerRankRewardModel>& rows = RankModel.RankRewards.FinalRankRewards.Items();
    const int32_t rank = InfoModel.Rank;
    // Row 0 is rank 1, so rank 3 looks at rows[2]; if nobody holds it, InitSelf gets 0. The two
    // tests of the range come first and guard the index: rank 0, or rank 12 with ten rows, is
    // passed on as it is.
    const bool isVacant = rank >= 1 && rank <= std::ssize(rows) && !rows[rank - 1]->Holder();
    RankModel.RankRewards.InitSelf(isVacant ? 0 : rank, InfoModel.Score);
}

void ServiceCenterActivity::SendGetStoreInfoCommand() {
    // Fills the store's model alone. DataChanged isn't raised here, so the points and rankings
    // aren't drawn again.
    const auto onStore = [this](const SFSObject& reply) { StoreModel->ParseFrom(reply, ActivityType()); };
    Request("get.consumption.store.info").Loading().Send({this, onStore});
}

// ---- its page ----

namespace {

class ActivityServiceCenterView : public ScoreActivityPage {
public:
    ActivityServiceCenterView()
        : ScoreActivityPage(GetActivity<ServiceCenterActivity>(), /*history: none*/ EnumActivityHistoryType{}),
          mActivity(GetActivity<ServiceCenterActivity>()) {}

private:
    // In the order of the titles given to mFirstTab, since SelectedIndex is compared with these
    // values. A new tab must be added in both places.
    enum ActivityServiceCenterType { MyPoints, Rank, Store };
    // Bound to the order of mSecondTab's titles in the same way.
    enum ActivityServiceCenterRankType { Personal, Battlefield };

    void OnInitializeComponent() override {
        ScoreActivityPage::OnInitializeComponent();
        mFirstTab->InitTabs(
            {Lang::GetString("activity_my_points"), Lang::GetString(Lang::Rank), Lang::GetString("event_store")});
        mSecondTab->InitTabs({Lang::GetString(Lang::Personal), Lang::GetString("event_rank_servers")});
        // Both rows of tabs lead to the same method, which reads the whole selection again, so it
        // doesn't matter which one changed.
        mFirstTab->onTabChanged.AddListener({this, &ActivityServiceCenterView::EnterType});
        mSecondTab->onTabChanged.AddListener({this, &ActivityServiceCenterView::EnterType});
        ShowHelp(Lang::GetString(162466));  // "Spend gold to earn points and Service Coins..."
        ShowWaiting();
        // Listens before the two requests go out, so that neither reply can be missed.
        mActivity->DataChanged.Subscribe({this, &ActivityServiceCenterView::RefreshView}).AddTo(Disposables());
        mActivity->SendGetActivityDetailCommand();
        mActivity->SendActivityEventCommand();
    }

    // The choice between players and battlefields matters to the rankings alone; points and store
    // have no second row.
    bool HasSecondTab() const override { return mFirstTab->SelectedIndex() == Rank; }

    void RefreshView() {
        mIsLoaded = true;
        EnterType();
        // EndTime is read at each tick, so a later reply with another end corrects the countdown.
        EverySecond({this, [this] { ShowTimeTo(0, mActivity->RankModel.EndTime); }});
    }

    void EnterType() {
        // He can change tabs while the page still waits. Nothing is drawn then, and the first
        // RefreshView shows the tab that he has chosen by that time.
        if (!mIsLoaded) return;
        const ActivityServiceCenterInfoModel& points = mActivity->InfoModel;
        switch (mFirstTab->SelectedIndex()) {
            case Rank: return EnterRank();
            case Store: return EnterStore();
            // "Each stage that your points reach brings its...", "This is what earns points."
            default: ShowLadder({points.PointsRewardModels, points.Score, points.Event, 162463, 162464});
        }
    }

    void EnterRank() {
        const PlayerRankModels& ranks = mActivity->RankModel.RankRewards;
        // Both rankings come from one reply, so switching between them sends no request. The
        // players' list also gets his own row, which PrepareSelfData has set up; the battlefields'
        // list has none.
        if (mSecondTab->SelectedIndex() == Battlefield) {
            ShowRanking(mServerRankView, /*withHistory=*/false).ShowView(mActivity->RankModel.ServerRewards);
            mServerRankView->SetTitleVisible(false);
        } else {
            ShowRanking(mPlayerRankView, /*withHistory=*/false).ShowView(ranks.SelfModel, ranks.FinalRankRewards);
            mPlayerRankView->SetTitleVisible(false);
        }
    }

    // The store takes the place of a ranking.
    void EnterStore() {
        ShowRanking(mStoreView, /*withHistory=*/false)
            .SetData(mActivity->StoreModel, {mActivity, &ServiceCenterActivity::SendGetStoreInfoCommand});
        mActivity->SetSafeBound(EShowSafeBound::enUpSafeBound);
        // Asked for at each entry, since the store's data don't come with the page's two requests.
        // RefreshView leads here too while the store is chosen.
        mActivity->SendGetStoreInfoCommand();
    }

    // The same event that the base was given, but with its full type, which is needed to reach the
    // models of this event.
    const Ref<ServiceCenterActivity> mActivity;
    Ref<ActivityRankRewardPlayerView> mPlayerRankView;
    Ref<ActivityRankRewardWithoutPlayerView> mServerRankView;
    Ref<ActivityWorldBossStoreView> mStoreView;
    bool mIsLoaded = false;
};

}  // namespace

// Stands below the page because it names that class, which exists only in the unnamed namespace
// above.
ACTIVITY_MAKER(ServiceCenterActivity, ActivityServiceCenterView)

}  // namespace ServiceCenter
