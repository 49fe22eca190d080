#pragma once
// The ranking of players who fight a boss, as the server answers it for many events.

#include "activities/framework/RankRewardModels.h"
#include "engine/reactive/ReactiveCollection.h"

// Puts the ranked players of a page behind those who are there. Answers the player's own row, if he is among them.
Ptr<PlayerRankRewardModel> AddRankedPlayers(const SFSObject& data,
                                            ReactiveCollection<Ref<PlayerRankRewardModel>>& players);

struct RTSActivityBossRankData {
    int64_t PlayerScore = 0;
    Ref<PlayerRankRewardModel> SelfModel = Make<PlayerRankRewardModel>();
    ReactiveCollection<Ref<PlayerRankRewardModel>> FinalPlayerRewards;

    void ParseFrom(const SFSObject& data);
    void AddPage(const SFSObject& data);  // what a further page holds, behind what is there
};
