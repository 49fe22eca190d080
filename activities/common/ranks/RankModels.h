#pragma once
// A ranking as its list shows it: a row for each rank with rewards, and the own row.

#include "activities/framework/RankRewardModels.h"
#include "engine/reactive/ReactiveCollection.h"

// The player's own row at a rank. If the list has that rank, the row gets its rewards and its holder's score, not the
// given one: both rows show the same.
template <class ROW>
Ref<ROW> OwnRankRow(const RefList<ROW>& rows, int32_t rank, int64_t score) {
    const Ptr<ROW> row = rank >= 1 && rank <= std::ssize(rows) ? rows[rank - 1].Raw() : nullptr;
    const Ref<ROW> own = ROW::OfSelf(row && row->Holder() ? row->Holder()->Score : score);
    own->Rank = rank;
    if (row) own->Rewards = row->Rewards;
    return own;
}

template <class ROW>
struct RankModels {
    explicit RankModels(std::string key) : rankRewardKey(std::move(key)) {}

    // A row's place in the array is its rank.
    void ParseFrom(const SFSObject& data) {
        if (!data.ContainsKey(rankRewardKey)) return;
        RefList<ROW> rows;
        int32_t rank = 0;
        for (const SFSValue& each : data.GetSFSArray(rankRewardKey)) {
            ++rank;
            if (!each.Is<SFSObject>()) continue;
            each.Fill(rows.emplace_back());
            rows.back()->Rank = rank;
        }
        FinalRankRewards.Refill(std::move(rows));
    }
    void InitSelf(int32_t rank, int64_t score) { SelfModel = OwnRankRow(FinalRankRewards.Items(), rank, score); }
    void Reset() {
        FinalRankRewards.Clear();
        SelfModel = nullptr;
    }

    const std::string rankRewardKey;
    ReactiveCollection<Ref<ROW>> FinalRankRewards;
    Ref<ROW> SelfModel;
};

using PlayerRankModels = RankModels<PlayerRankRewardModel>;
using AllianceRankModels = RankModels<AllianceRankRewardModel>;
