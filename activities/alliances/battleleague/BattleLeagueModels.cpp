/*
 * Turns the server's replies about alliances and tasks into models, and these into what the shared
 * ranking table and task rows can show. ParseFrom fills the fields; ToRow and the Adapter methods
 * only read them, so it has to run first.
 */
#include "activities/alliances/battleleague/BattleLeagueModels.h"

#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Format.h"

namespace BattleLeagues {

void ActivityBattleLeagueAllianceRankModel::ParseFrom(const SFSObject& data) {
    // An alliance of the ranking, or the opponent in a past battle.
    for (const char* key : {"ainfo", "e_a_info"})
        if (const SFSObject alliance = data.GetSFSObject(key))
            alliance.Take("name", AllianceName)
                .Take("abbr", AllianceAbbr)
                .Take("icon", AllianceIcon)
                .Take("uid", AllianceUid)
                .Take("sid", AllianceServer);
    data.Take("c", WinCount).Take("a", BattleCount).Take("rank", Rank).Take("is_w", Win);
    // The server sends milliseconds, the field holds seconds: 90,000,500 becomes 90,000.
    BattleTime = static_cast<int32_t>(data.EnsureGetLong("time") / 1000);
    Rwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
}

Ref<AllianceRankRewardModel> ActivityBattleLeagueAllianceRankModel::ToRow() const {
    const Ref<AllianceRankRewardModel> row = Make<AllianceRankRewardModel>();
    // A negative rank means no place, which the row writes as 0.
    row->Rank = std::max(Rank, 0);
    row->Rewards = Rwd;
    // A place that no alliance holds still gives a row with its rank and rewards, just without a
    // holder.
    if (AllianceUid.empty()) return row;
    row->AlRankRewardModel = Make<AlRankRewardModel>();
    row->AlRankRewardModel->Ainfo = {
        .Uid = AllianceUid, .Score = WinCount, .Name = AllianceName, .Icon = AllianceIcon, .Abbr = AllianceAbbr};
    return row;
}

// ---- tasks ----

void ActivityBattleLeagueTaskModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("n", LangId).Take("p", Progress).Take("t", Target).Take("s", Received);
    // Progress beyond the target is cut, so 5 of 3 reads "3/3". CanReceive still holds, as it
    // needs only equality.
    Progress = std::min(Progress, Target);
    Rwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("rwd"));
}

std::string ActivityBattleLeagueTaskModel::AdapterTips() const { return Lang::GetString(LangId); }
std::string ActivityBattleLeagueTaskModel::AdapterProgressValue() const { return Format("{0}/{1}", Progress, Target); }
std::string ActivityBattleLeagueTaskModel::AdapterButtonName() const {
    return Lang::GetString(Received ? "L00005" : "163189");  // "Claimed", "Claim"
}

EnumActivityRewardItemStatusType ActivityBattleLeagueTaskModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    // Such a task has no claim step: once its target is met, it already counts as received.
    if (!IsAchivement) return Progress < Target ? DisableType : HasGetType;
    if (Received) return HasGetType;
    return CanReceive() ? GetType : DisableType;
}

}  // namespace BattleLeagues
