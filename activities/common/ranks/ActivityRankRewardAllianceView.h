#pragma once
// Two rankings without players: of alliances, with his own one below; and of ranks alone, with their rewards.

#include "activities/common/ranks/ActivityRankRewardView.h"
#include "activities/framework/RankRewardModels.h"
#include "engine/reactive/ReactiveCollection.h"

class ActivityRankRewardAllianceItem;

class ActivityRankRewardAllianceView : public ActivityRankRewardView {
public:
    using Ranks = ReactiveCollection<Ref<AllianceRankRewardModel>>;

    // The list updates with the ranks; call this again when the own row changes. A detailed score isn't shortened.
    void ShowView(const Ref<AllianceRankRewardModel>& ownRow, const Ranks& ranks, const std::string& titleName = "",
                  bool iconVisible = true, bool isShowDetailScore = false);

private:
    void OnBind(Binder& node) override;

    Ref<ActivityRankRewardAllianceItem> mSelfItem;
};

class ActivityRankRewardWithoutPlayerView : public ActivityRankRewardView {
public:
    void ShowView(const RefList<PlayerRankRewardModel>& ranks);
};
