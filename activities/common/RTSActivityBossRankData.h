#pragma once
// The ranking of players who fight a boss, as the server answers it for many events.

#include "activities/framework/RankRewardModels.h"
#include "engine/reactive/ReactiveCollection.h"

struct RTSActivityBossRankData {
    int64_t PlayerScore = 0;
    Ref<PlayerRankRewardModel> SelfModel = Make<PlayerRankRewardModel>();
    ReactiveCollection<Ref<PlayerRankRewardModel>> FinalPlayerRewards;

    void ParseFrom(const SFSObject& data);
    void AddPage(const SFSObject& data);  // what a further page holds, behind what is there
};
