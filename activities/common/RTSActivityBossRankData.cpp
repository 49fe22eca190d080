/*
 * Reads a boss ranking page by page and picks out the player's own row on the way. The first page
 * replaces the list, and further ones are appended.
 */
#include "activities/common/RTSActivityBossRankData.h"

#include "app/KelSystemManager.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"

void RTSActivityBossRankData::ParseFrom(const SFSObject& data) {
    if (!data) return;
    if (data.ContainsKey("self_score"))
        TakeScore(data, "self_score", PlayerScore);
    else
        data.Take("p", PlayerScore);
    FinalPlayerRewards.Clear();
    AddPage(data);
}

void RTSActivityBossRankData::AddPage(const SFSObject& data) {
    // The rows are collected in a copy and put back with one Refill, not added to the collection
    // one by one.
    RefList<PlayerRankRewardModel> rows = FinalPlayerRewards.Items();
    for (const SFSObject& each : data.GetData("totalRankReward").Elements().Objects()) {
        const Ref<PlayerRankRewardModel>& row = rows.emplace_back(Make<PlayerRankRewardModel>());
        row->ParseFrom(each);
        row->Rank = each.EnsureGetInt("rank");
        if (!row->Holder() || row->Holder()->Uid != Systems().Player()->PlayerInfo.Uid) continue;
        SelfModel->Rank = row->Rank;
        SelfModel->Rewards = row->Rewards;
        // The score in the reply goes first; the row's score only fills in when there is none.
        if (PlayerScore <= 0) PlayerScore = row->Holder()->Score;
    }
    FinalPlayerRewards.Refill(std::move(rows));
    SelfModel->RankRewardModel = PlayerRankRewardModel::OfSelf(PlayerScore)->RankRewardModel;
}
