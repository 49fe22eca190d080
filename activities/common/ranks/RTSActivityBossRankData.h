#pragma once
// The ranking of players who fight a boss, as the server sends it for many events.

#include "activities/framework/RankRewardModels.h"
#include "engine/reactive/ReactiveCollection.h"

// Appends the ranked players of a page. Returns the player's own row, if he is among them.
Ptr<PlayerRankRewardModel> AddRankedPlayers(const SFSObject& data,
                                            ReactiveCollection<Ref<PlayerRankRewardModel>>& players);

struct RTSActivityBossRankData {
    int64_t PlayerScore = 0;
    Ref<PlayerRankRewardModel> SelfModel = Make<PlayerRankRewardModel>();
    ReactiveCollection<Ref<PlayerRankRewardModel>> FinalPlayerRewards;

    void ParseFrom(const SFSObject& data);
    void AddPage(const SFSObject& data);  // appends a further page
};
