/*
 * Turns the server's replies about the throne events into the fields that pages and the controller
 * read. Each ParseFrom overwrites what its reply holds, so a short push can follow a full reply
 * without wiping the rest. The ranks take more work: rewards and holders arrive as separate lists,
 * are joined by position, and the player's and his alliance's own rows are then picked from the
 * result. The reset methods later renew those own rows with a fresh score, so they have to run
 * after the parse that they build on.
 */
#include "activities/battles/throne/KingScoreModels.h"

#include "activities/common/ranks/RankModels.h"
#include "app/KelSystemManager.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"

namespace Throne {

void ActivityModel::ParseFrom(const SFSObject& data) {
    data.Take("reward", Rewards).Take("alReward", AlRewards).Take("event", Event);
    data.Take("id", Id).Take("curPhase", CurPhase).Take("maxPhase", MaxPhase);
    // Times are sent in a finer unit and kept in whole seconds. A key that is absent leaves its
    // time as it was, and a negative time becomes 0.
    for (auto [key, time] : {std::pair{"readyTime", &ReadyTime}, {"beginTime", &BeginTime}, {"endTime", &EndTime}})
        if (SFSValue sent = data.GetData(key)) *time = std::max<int64_t>(sent.ToLong() / DateTime::Second, 0);
}

// The begin counts, the end doesn't: with 100 and 200 it is open at 100 and at 199, but not at
// 200. With both times still 0 it is closed.
bool ActivityModel::IsOpen() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    return BeginTime <= now && now < EndTime;
}

void ActivityThroneModel::ParseFrom(const SFSObject& data) {
    ParseEvents(data);
    data.Take("servers", Servers).Take("buffs", Buffs).Take("group_type", GroupType);
}

// The pointer leads into Servers, so don't keep it across a parse that may replace the list.
const ServersModel* ActivityThroneModel::FindServer(int32_t serverId) const {
    const auto found = std::ranges::find(Servers, serverId, &ServersModel::Id);
    return found == Servers.end() ? nullptr : &*found;
}

int32_t ActivityThroneModel::SelfServer() {
    const UserSession& user = User();
    return user.CrossServerSrcServerId >= 1 ? user.CrossServerSrcServerId : user.SelfServerId;
}

// Only a server that isn't listed gives -1; a listed one without a team in the reply has the
// default 0.
int32_t ActivityThroneModel::SelfTeam() const {
    const ServersModel* ownServer = FindServer(SelfServer());
    return ownServer ? ownServer->Team : -1;
}

void ActivityInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("score", Score)
        .Take("alscore", Alscore)
        .Take("totalScore", TotalScore)
        .Take("alTotalScore", AlTotalScore)
        .Take("userLevel", UserLevel)
        .Take("event", Event);
}

void KingScoreRankModel::ParseFrom(const SFSObject& data) {
    data.Take("r", R).Take("s", S).Take("id", Id).Take("gr", Grs);
    Rewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

// ---- ranks ----

namespace {

// Ranges 1-1 and 2-3 become three rows: a new one for rank 2 shares the rewards, and the range's
// own object serves as rank 3. Ranges have to follow each other from 1 without gaps, as the rows
// are later numbered by position.
RefList<PlayerRankRewardModel> RowForEachRank(const RefList<PlayerRankRewardModel>& ranges) {
    RefList<PlayerRankRewardModel> rows;
    for (const Ref<PlayerRankRewardModel>& range : ranges) {
        // The limit counts the rows of all ranges together, and the + 1 leaves room for the last
        // rank added below.
        for (int64_t rank = range->RankMin; rank < range->RankMax && std::ssize(rows) + 1 < MostRanksOfARange; ++rank)
            rows.emplace_back(Make<PlayerRankRewardModel>())->Rewards = range->Rewards;
        rows.push_back(range);  // for its last rank
    }
    return rows;
}

// Writes into the row objects themselves, which the caller's lists share. With three rows and two
// holders, the third row gets its rank and its holder isn't touched; holders beyond the last row
// are dropped.
template <class ROW, class HOLDER>
RefList<ROW> WithHolders(RefList<ROW> rows, const RefList<HOLDER>& holders, Ref<HOLDER> ROW::* holder) {
    for (size_t i = 0; i < rows.size(); ++i) {
        rows[i]->Rank = i + 1;
        if (i < holders.size()) (*rows[i]).*holder = holders[i];
    }
    return rows;
}

// If he isn't among the holders: his own score, and the rewards that the reply gave him for that rank.
template <class ROW, class HOLDER, class INFO>
Ref<ROW> OwnRowAmong(const RefList<ROW>& rows, const RefList<HOLDER>& holders, INFO HOLDER::* info, Ptr<ROW> before,
                     int32_t rank, int64_t score) {
    const Ref<ROW> ownRow = ROW::OfSelf(score);
    const std::string& uid = ownRow->Holder()->Uid;
    // Without the check for an empty uid, a player without an alliance could be matched with a
    // holder whose uid is empty.
    for (size_t i = 0; i < holders.size() && !uid.empty(); ++i)
        if (((*holders[i]).*info).Uid == uid) return OwnRankRow(rows, i + 1, score);
    ownRow->Rank = rank;
    // Rewards belong to a rank, so they carry over only if it is unchanged: from 1 to 0 they are
    // gone.
    if (before && before->Rank == rank) ownRow->Rewards = before->Rewards;
    return ownRow;
}

}  // namespace

void ActivityThroneRankModel::ParseFrom(const SFSObject& data) {
    // Starts from the present rows, so that a reply without these lists keeps them and only joins
    // them with the holders again.
    RefList<PlayerRankRewardModel> players = FinalRankRewards.Items();
    RefList<AllianceRankRewardModel> alliances = FinalAlRewards.Items();
    data.Take("rank", Rank).Take("rankReward", RankRewards).Take("memberRank", RankRewards);
    // The arcade event sends "memberRank" instead, and "member" with the rewards of ranges. That is read twice:
    // `players` gets a row for each rank, and ArcadeFinalRankRewards keeps the ranges.
    data.Take("finalRankReward", players).Take("member", ArcadeFinalRankRewards).Take("member", players);
    data.Take("alRank", AlRank).Take("alRankReward", AlRankRewards).Take("finalAlReward", alliances);
    // Rows kept from before mustn't be expanded again: that of rank 3 may still hold its range 2-3
    // and would yield two rows.
    if (data.ContainsKey("member")) players = RowForEachRank(players);

    FinalRankRewards.Refill(WithHolders(std::move(players), RankRewards, &PlayerRankRewardModel::RankRewardModel));
    FinalAlRewards.Refill(
        WithHolders(std::move(alliances), AlRankRewards, &AllianceRankRewardModel::AlRankRewardModel));
    // Picked last, from the joined rows. The 0 is a score for want of a better one, until a reset
    // method passes the real one.
    SelfModel = OwnRankRow(FinalRankRewards.Items(), Rank, 0);
    SelfSAllianceModel = OwnRankRow(FinalAlRewards.Items(), AlRank, 0);
}

void ActivityThroneRankModel::ResetSelfModel(int64_t rank, int64_t score) {
    SelfModel = OwnRowAmong<PlayerRankRewardModel>(FinalRankRewards.Items(), RankRewards, &RankRewardModel::UserInfo,
                                                   SelfModel, static_cast<int32_t>(rank), score);
    // Follows the row and not the argument: if 3 is passed but he is listed second, both say 2.
    Rank = SelfModel->Rank;
}

void ActivityThroneRankModel::ResetAlSelfModel(int64_t rank, int64_t score) {
    SelfSAllianceModel =
        OwnRowAmong<AllianceRankRewardModel>(FinalAlRewards.Items(), AlRankRewards, &AlRankRewardModel::Ainfo,
                                             SelfSAllianceModel, static_cast<int32_t>(rank), score);
    AlRank = SelfSAllianceModel->Rank;
}

}  // namespace Throne
