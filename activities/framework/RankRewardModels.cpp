/*
 * Turns the server's ranking data into rows for players and alliances, with the rewards for ranks
 * and score stages. A reward row reads its rewards and, if the data names a holder, makes a nested
 * model for him. The player's own rows come from OfSelf, which fills that nested model from local
 * data instead of a reply. Empty data leaves a model unchanged.
 */
#include "activities/framework/RankRewardModels.h"

#include "alliance/core/AllianceModel.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"

void TakeScore(const SFSObject& data, std::string_view key, int64_t& score) {
    const SFSValue value = data.GetData(key);
    // This range check relies on the integer types standing next to each other in SFSType, from
    // Byte up to Long.
    if (value.Type() >= SFSType::Byte && value.Type() <= SFSType::Long) score = value.ToLong();
    if (value.Type() == SFSType::Float || value.Type() == SFSType::Double) score = Truncate64(value.ToDouble());
}

namespace {

ItemPresenterInfoList RewardsOf(const SFSObject& data) {
    const SFSArray records = data.GetSFSArray("reward");
    return records ? RewardItemFactory::Parse2RewardList(records) : ItemPresenterInfoList();
}

}  // namespace

void UserInfoModel::ParseFrom(const SFSObject& data) {
    if (!data) return;
    TakeScore(data, "score", Score);
    data.Take("b_score", BScore).Take("power", Power).Take("uid", Uid).Take("name", Name).Take("pic", Pic);
    data.Take("abbr", Abbr).Take("picVer", PicVer).Take("sid", Sid).Take("pointId", PointId);
    data.Take("totem_icon", ServerTotemIcon);
}

// Also leaves BScore and ServerTotemIcon alone. Without an alliance Abbr is emptied, so that none
// remains from before.
void UserInfoModel::InitSelf(int64_t score) {
    const CurrentPlayerModel& player = Me();
    Score = score;
    Uid = player.Uid;
    Name = player.Name.Value();
    Pic = player.Pic;
    Abbr = player.Alliance ? player.Alliance->Abbr : "";
    PicVer = player.PicVer.Value();
    Sid = User().SelfServerId;
    PointId = static_cast<int32_t>(player.PointId);
    IsSelf = true;
}

void AinfoModel::ParseFrom(const SFSObject& data) {
    if (!data) return;
    TakeScore(data, "score", Score);
    data.Take("uid", Uid).Take("name", Name).Take("icon", Icon).Take("abbr", Abbr);
}

void AinfoModel::InitSelf(int64_t score) {
    Score = score;
    // Set before the return below, so that a player without an alliance still gets a row marked as
    // his own, with his score.
    IsSelf = true;
    const Ptr<AllianceModel> alliance = Me().Alliance;
    if (!alliance) return;
    Uid = alliance->UId;
    Name = alliance->Name;
    Icon = alliance->Icon;
    Abbr = alliance->Abbr;
}

void RankRewardModel::ParseFrom(const SFSObject& data) {
    if (data) data.Take("user_info", UserInfo).Take("i", I);
}
void AlRankRewardModel::ParseFrom(const SFSObject& data) {
    if (data) data.Take("ainfo", Ainfo).Take("i", I);
}

Ref<PlayerRankRewardModel> PlayerRankRewardModel::OfSelf(int64_t score) {
    const auto row = Make<PlayerRankRewardModel>();
    // The leading :: is needed: within this struct the plain name means the member, which hides
    // the type.
    row->RankRewardModel = Make<::RankRewardModel>();
    row->RankRewardModel->UserInfo.InitSelf(score);
    return row;
}

void PlayerRankRewardModel::ParseFrom(const SFSObject& data) {
    if (!data) return;
    Rewards = RewardsOf(data);
    // The nested model is made only when a holder is there, because Holder() tells by its absence
    // that nobody has the rank.
    if (const SFSValue user = data.GetData("user_info"); user.Is<SFSObject>()) {
        RankRewardModel = Make<::RankRewardModel>();
        user.Fill(RankRewardModel->UserInfo);
    }
    data.Take("rank", Rank).Take("min", RankMin).Take("max", RankMax).Take("box_stage", BoxStage);
}

Ref<AllianceRankRewardModel> AllianceRankRewardModel::OfSelf(int64_t score) {
    const auto row = Make<AllianceRankRewardModel>();
    row->AlRankRewardModel = Make<::AlRankRewardModel>();
    row->AlRankRewardModel->Ainfo.InitSelf(score);
    return row;
}

void AllianceRankRewardModel::ParseFrom(const SFSObject& data) {
    if (!data) return;
    Rewards = RewardsOf(data);
    // As for players: without an "ainfo" object the rank has no holder.
    if (const SFSValue alliance = data.GetData("ainfo"); alliance.Is<SFSObject>()) {
        AlRankRewardModel = Make<::AlRankRewardModel>();
        alliance.Fill(AlRankRewardModel->Ainfo);
    }
    data.Take("rank", Rank);
}

void RewardModel::ParseFrom(const SFSObject& data) {
    if (!data) return;
    Rewards = RewardsOf(data);
    data.Take("score", Score);
    // Some events call it "num", and send a number.
    if (SFSValue num = data.GetData("num")) Score = std::to_string(num.ToInt());
}

// Looks at the last stage alone, so the stages must be in rising order: with 100, 500 and 2000 it
// gives 2000.
int32_t MaxScoreOf(const RefList<RewardModel>& stages) {
    return stages.empty() ? 0 : NumberOrZero(stages.back()->Score);
}
