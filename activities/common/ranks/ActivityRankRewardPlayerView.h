#pragma once
// An event's ranking of players, with the rewards of each rank and the player's own row below. As a tab that requests
// it whenever it is opened:
//
//   mRanks->Look.CellScoreTitle = Lang::GetString(133101);
//   mRanks->AskRanks(mActivity->Request("battle.lose.rank").Loading());

#include "activities/common/ranks/ActivityRankRewardView.h"
#include "activities/framework/RankRewardModels.h"
#include "engine/reactive/ReactiveCollection.h"
#include "ui/cells/ActivityRankRewardItemCommon.h"

class Command;

// How the rows of a list show their scores. Empty fields keep the row's own text.
struct ActivityRankRowLook {
    std::string CellScoreTitle;
    std::string CellScoreDesc, CellScoreDesc_zero;  // "{0} waves"; for a score that isn't above 0
    Function<std::string, int64_t> ScoreHandle;     // formats that {0}
    std::string ScorePicName;
    Vector2 ScorePicScale;
    bool IsShowScoreIcon = true, IsGotoVisible = false;
};

class ActivityRankRewardPlayerItem : public UIItem {
public:
    void Binding(const Ref<PlayerRankRewardModel>& data);
    // ---- after the binding ----
    void SetLook(const ActivityRankRowLook& look);
    void SetPlayerInfoVisible(bool visible);  // nobody calls it yet
    ActivityRankRewardItemCommon& Common() { return *mCommon; }

private:
    void OnBind(Binder& node) override;

    Ref<ActivityRankRewardItemCommon> mCommon;
    Ref<UIPlayerHead> mHead;
    Ref<UIHotImage> mTotem;
    int64_t mScore = 0;
};

class ActivityRankRewardPlayerView : public ActivityRankRewardView {
public:
    using Ranks = ReactiveCollection<Ref<PlayerRankRewardModel>>;

    ActivityRankRowLook Look;  // before ShowView, which sets three of these

    void AskRanks(Command request);  // shows the reply with its look, if that is an RTSActivityBossRankData
    // The list updates with the ranks; call this again when the own row changes.
    void ShowView(const Ref<PlayerRankRewardModel>& ownRow, const Ranks& ranks, const std::string& titleName = "",
                  bool iconVisible = true, bool isGotoVisible = false);
    // Called when the list is dragged to its end, once until the next ShowView.
    void SetPullAction(Callback<> action) { mPullAction = std::move(action); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnRanks(const SFSObject& reply);
    void OnEndDrag();

    Ref<ActivityRankRewardPlayerItem> mSelfItem;
    Callback<> mPullAction;
    bool mHasAskedForMore = false;
};
