#pragma once
// The ranking of the peak battle: each row has a box instead of its rewards.

#include "activities/common/ranks/ActivityRankRewardView.h"
#include "activities/framework/RankRewardModels.h"
#include "engine/reactive/ReactiveCollection.h"

namespace PeakBattle {

class ActivityPeakBattleRankItem;

class ActivityPeakBattleRankView : public ActivityRankRewardView {
public:
    void ShowView(const Ref<PlayerRankRewardModel>& ownRow,
                  const ReactiveCollection<Ref<PlayerRankRewardModel>>& ranks);

private:
    void OnBind(Binder& node) override;

    Ref<ActivityPeakBattleRankItem> mSelfItem;
};

}  // namespace PeakBattle
