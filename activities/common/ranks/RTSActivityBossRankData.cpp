/*
 * Turns a server reply into a ranking. ParseFrom replaces the rows, AddPage appends to them, and
 * his own row, if the page has it, gives SelfModel its rank and rewards. The score must be read
 * before the page is added, since AddPage keeps a positive score and otherwise takes the row's.
 */
#include "activities/common/ranks/RTSActivityBossRankData.h"

#include "app/KelSystemManager.h"
#include "player/models/PlayerModel.h"

Ptr<PlayerRankRewardModel> AddRankedPlayers(const SFSObject& data,
                                            ReactiveCollection<Ref<PlayerRankRewardModel>>& players) {
    Ptr<PlayerRankRewardModel> ownRow;
    RefList<PlayerRankRewardModel> rows = players.Items();
    for (const SFSObject& each : data.GetData("totalRankReward").Elements().Objects()) {
        const Ref<PlayerRankRewardModel>& row = rows.emplace_back(Make<PlayerRankRewardModel>());
        row->ParseFrom(each);
        row->Rank = each.EnsureGetInt("rank");
        // A row without a holder is never returned, so AddPage can use the holder unchecked.
        if (row->Holder() && row->Holder()->Uid == Me().Uid) ownRow = row;
    }
    players.Refill(std::move(rows));
    return ownRow;
}

// The key of his own score differs between events.
void RTSActivityBossRankData::ParseFrom(const SFSObject& data) {
    if (!data) return;
    if (data.ContainsKey("self_score"))
        PlayerScore = data.EnsureGetNumericByCast<int64_t>("self_score", 0);
    else if (data.ContainsKey("sc"))
        data.Take("sc", PlayerScore).Take("r", SelfModel->Rank);
    else
        data.Take("p", PlayerScore);
    FinalPlayerRewards.Clear();
    AddPage(data);
}

void RTSActivityBossRankData::AddPage(const SFSObject& data) {
    if (Ptr<PlayerRankRewardModel> ownRow = AddRankedPlayers(data, FinalPlayerRewards)) {
        SelfModel->Rank = ownRow->Rank;
        SelfModel->Rewards = ownRow->Rewards;
        if (PlayerScore <= 0) PlayerScore = ownRow->Holder()->Score;
    }
    // Depends on the score, so it comes after the row's score may have replaced a missing one.
    SelfModel->RankRewardModel = PlayerRankRewardModel::OfSelf(PlayerScore)->RankRewardModel;
}
