/*
 * Keeps the points, reward tiers and ranking of a recharge event, and requests and claims them
 * from the server. An info reply runs through OnData, which sets the scores, then the ranking if
 * the reply has one, then the tiers; a claim reply goes straight to OnTiers and leaves scores and
 * ranking as they were. Both paths end in OnTiers, which updates the notification flag and tells
 * subscribers through ModelChanged.
 */
#include "activities/payments/recharges/ChristmasAccumulateRecharge.h"

#include "activities/payments/recharges/ChristmasAccumulateRechargeView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/specs/ResourceSpec.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Sort.h"
#include "player/models/PlayerModel.h"

namespace AccumulateRecharge {

ACTIVITY_MAKER(ChristmasAccumulateRecharge, ChristmasAccumlateRecargeView)

void ChristmasAccumulateRechargeModel::ParseFrom(const SFSObject& data) {
    Target = data.EnsureGetInt("tp");
    Received = data.EnsureGetBool("rewarded");
    RwdList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

// "Each recharge brings points. Open a box once you have enough of..."
std::string ChristmasAccumulateRecharge::GetTipStr() { return Lang::GetString("chris_toycoin_2"); }

// A target that is met exactly counts: with CurPoint 500, a tier with Target 500 passes and one
// with 501 doesn't. A PlayerScore of 0 blocks them all.
bool ChristmasAccumulateRecharge::CanClaim(const ChristmasAccumulateRechargeModel& tier) const {
    return PlayerScore > 0 && !tier.Received && CurPoint >= tier.Target;
}

void ChristmasAccumulateRecharge::SendGetInfoCmd() {
    Request("get.christmas.accumulate.recharge").Loading().Send({this, &ChristmasAccumulateRecharge::OnData});
}

void ChristmasAccumulateRecharge::SendGetRwdCmd(int32_t target) {
    Request("get.christmas.accumulate.recharge.reward")
        .PutInt("tp", target)
        .Waiting()
        .Send(Rewarding("ra", {this, &ChristmasAccumulateRecharge::OnTiers}));
}

void ChristmasAccumulateRecharge::OnData(const SFSObject& reply) {
    CurPoint = reply.EnsureGetInt("cp");
    PlayerScore = reply.EnsureGetLong("p");
    SelfModel = PlayerRankRewardModel::OfSelf(PlayerScore);
    // This row stands when the reply has no ranking or he isn't in it; otherwise TakeOwnRank
    // replaces it.
    SelfModel->CustomTxt = Lang::GetString("no_rank");
    if (const SFSObject ranks = reply.GetSFSObject("rank")) OnRanks(ranks);
    // Has to come last: it tests the tiers against CurPoint and PlayerScore, and its ModelChanged
    // makes the page read the ranking too.
    OnTiers(reply);
}

namespace {

// "Points: {0:N0}"
std::string PointsText(const std::string& score) { return Lang::GetString(165029, score); }

}  // namespace

void ChristmasAccumulateRecharge::OnRanks(const SFSObject& ranks) {
    RefList<PlayerRankRewardModel> rows;
    for (const SFSObject& each : ranks.GetSFSArray("totalRankReward").Objects()) {
        const auto& row = rows.emplace_back(Make<PlayerRankRewardModel>());
        row->ParseFrom(each);
        row->HideUserHead = true;
        row->Rank = each.EnsureGetInt("rank");
        const UserInfoModel* holder = row->Holder();
        // A row without a holder stays in the list, but gets no score text.
        if (!holder) continue;
        const std::string score = ResourcePresentSpec::GetFormattedResourceString(holder->Score);
        row->CustomTxt = "<color=#B1FFAEFF>" + PointsText("<color=#D1B972FF>" + score + "</color>") + "</color>";
        if (!holder->Uid.empty() && holder->Uid == Me().Uid) TakeOwnRank(*row, holder->Score);
    }
    FinalPlayerRewards.Refill(std::move(rows));
}

void ChristmasAccumulateRecharge::TakeOwnRank(const PlayerRankRewardModel& row, int64_t score) {
    // The ranking's score overrides the "p" of the reply, so CanClaim works with this one.
    PlayerScore = score;
    SelfModel = PlayerRankRewardModel::OfSelf(score);
    SelfModel->Rank = row.Rank;
    SelfModel->Rewards = row.Rewards;
    SelfModel->HideUserHead = true;
    SelfModel->CustomTxt = PointsText(ResourcePresentSpec::GetFormattedResourceString(score));
}

void ChristmasAccumulateRecharge::OnTiers(const SFSObject& reply) {
    reply.Read("ta", Rewards);
    SortByKey(Rewards, [](const auto& tier) { return tier->Target; });
    BoolNotify().SetValue(std::ranges::any_of(Rewards, [this](const auto& tier) { return CanClaim(*tier); }));
    ModelChanged.OnNext();
}

}  // namespace AccumulateRecharge
