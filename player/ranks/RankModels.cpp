/*
 * Reads an entry from the server's data and derives the texts that depend on its kind of ranking.
 */
#include "player/ranks/RankModels.h"

#include "city/buildings/BuildingUtils.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "player/config/DataConfigModel.h"

void RankingInfoModel::ParseFrom(const SFSObject& outer) {
    outer.Take("rank", Ranking);
    // Rankings of alliances in events keep all but the place in an object of its own.
    const SFSObject inner = outer.GetSFSObject("ainfo");
    const SFSObject& data = inner ? inner : outer;
    data.Take("allianceId", AllianceId).Take("uid", Uid).Take("name", Name).Take("alliancename", AllianceName);
    data.Take("pic", Pic).Take("abbr", Abbr).Take("picVer", PicVer).Take("icon", AllianceIcon).Take("leader", Leader);
    // Both keys fill the same field; if both are present, "sid" wins, being read last.
    data.Take("serverId", ServerId).Take("sid", ServerId).Take("score", Score);
    const EnumRankType type{data.EnsureGetInt("rankId")};
    // An unknown or missing id leaves the kind as it was, so the lookups by kind don't meet a
    // value they have no entry for.
    if (RankAttrHelper::Find(type)) RankType = type;
    if (SFSArray rewards = data.GetSFSArray("reward")) Rewards = RewardItemFactory::Parse2RewardList(rewards);
}

bool RankingInfoModel::IsAllianceInternal() const {
    return RankType == EnumRankType::AllianceDailyActiveRanking ||
           RankType == EnumRankType::AllianceWeeklyActiveRanking;
}

std::string RankingInfoModel::ServerPrefix() const {
    // An entry without a server keeps -1 and gets no prefix, even in a global ranking.
    return IsGlobal() && ServerId > 0 ? Format("K{0}-", ServerId) : "";
}

std::string RankingInfoModel::ScoreText(const char* format) const {
    // For a level the caller's format is ignored.
    const bool isLevel = RankType == EnumRankType::PlayerBuildingRank && Tuning().Switch.ItemSwitch.BuildingExpand;
    return isLevel ? BuildingUtils::GetExpandShowLv(Truncate32(Score)) : Format(format, Score);
}
