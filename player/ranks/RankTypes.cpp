#include "player/ranks/RankTypes.h"

#include <algorithm>
#include <iterator>

namespace {

using T = EnumRankType;
constexpr auto P = EnumRankForWho::Personal, A = EnumRankForWho::Alliance;
constexpr auto Always = EnumRankInWhen::All, Day = EnumRankInWhen::Daily, Week = EnumRankInWhen::Weekly,
               Month = EnumRankInWhen::Monthly;
constexpr auto Self = EnumRankScope::SelfServer, Global = EnumRankScope::AllServer;

// Some global lists of players come under the alliances' key, too. The daily ones share a command, which is told the
// number of the type.
constexpr const char *alliances = "allianceRanking", *players = "serverRanking", *own = "selfRanking",
                     *daily = "open.daily.ranking.detail.page", *boats = "allianceRankReward",
                     *members = "alliance_ranking_desc";

constexpr RankKind kinds[] = {
    {T::MonthRank1, P, Month, Self, "month.rank", "score", players, "selfScore", own, "", "type", 0,
     "165213"},  // "The best of the month..."
    {T::MonthRank2, P, Month, Self, "month.rank", "score", players, "selfScore", own, "", "type", 1},
    {T::MonthRank3, P, Month, Self, "month.rank", "score", players, "selfScore", own, "", "type", 2},
    {T::AllianceRank, A, Always, Self, "alliance.rank", "fightpower", alliances},
    {T::AllianceKillRank, A, Always, Self, "kill.al.rank", "armyKill", alliances},
    {T::AllianceGiftRank, A, Always, Self, "giftlevel.al.rank", "present_level", alliances},
    {T::PlayerRank, P, Always, Self, "server.rank", "power"},
    {T::PlayerBuildingRank, P, Always, Self, "building.rank", "level"},
    {T::PlayerKillRank, P, Always, Self, "kill.rank", "armyKill"},
    // Live servers may name the leaders in PlayerLevelRank and KillHeroRank; ours doesn't.
    {T::PlayerLevelRank, P, Always, Self},
    {T::InviteRank, P, Always, Self, "invite.rank", "num"},
    {T::KillHeroRank, P, Always, Self},
    {T::KillMonsterRank, P, Always, Self, "kill.monster.rank", "num"},
    {T::KillHeroComRank, P, Always, Self, "kill.heroCom.rank", "num"},
    {T::KillWorldbossRank, P, Always, Self, "kill.worldboss.rank", "num"},
    {T::RebellionRank, P, Always, Self, "rebellion.floor.rank", "num"},
    {T::GlobalPowerAllRank, A, Always, Global, "global.power.all.rank", "num", alliances},
    {T::GlobalKillAlRank, A, Always, Global, "global.kill.al.rank", "num", alliances},
    {T::GlobalPowerRank, P, Always, Global, "global.power.rank", "num", alliances},
    {T::GlobalKillRank, P, Always, Global, "global.kill.rank", "num", alliances},
    {T::CollectResourceRank, P, Always, Self, "collect.resource.rank", "num"},
    {T::LadderRankList, P, Always, Self, "ladder.rank", "", players, "score", own, "", "grade", 0, "ladder_rank_desc2"},
    // The server names these alliances "n", too; their rows show the "alliancename" beside it.
    {T::AllianceBoatRaceHpRanking, A, Always, Self, "boat.race.hp.item.rank", "ap", boats, "ap", "ar", "n"},
    {T::AllianceBoatRaceLuckRanking, A, Always, Self, "boat.race.luck.item.rank", "ap", boats, "ap", "ar", "n"},
    {T::AllianceBoatRaceSpeedRanking, A, Always, Self, "boat.race.speed.item.rank", "ap", boats, "ap", "ar", "n"},
    {T::AllianceBattleLeagueRanking, A, Always, Global, nullptr, "", "", "", "", "", nullptr, 0, "season_pvp_20"},
    {T::QuestionnaireRanking, P, Always, Global, "global.rule.transfer.rank", "num", alliances},
    {T::ActivePlayerRank, P, Always, Self, "national.war.join.info", "power"},
    {T::TDKillArmyRank, P, Day, Self, daily, "num", players, "selfScore", own, "", "rankIngId", 80028},
    {T::KillMonsterDailyRank, P, Day, Self, daily, "num", players, "selfScore", own, "", "rankIngId", 80029},
    {T::CollectResourceDalyRank, P, Day, Self, daily, "num", players, "selfScore", own, "", "rankIngId", 80030},
    {T::PowerDailyRank, P, Day, Self, daily, "num", players, "selfScore", own, "", "rankIngId", 80031},
    {T::TDLevelRank, P, Always, Self, "tower.top.level.rank", "num"},
    {T::AllianceDailyActiveRanking, P, Day, Self, "get.alliance.daily.rank", "score", "ra", "score", "sr", "n", nullptr,
     0, members},
    {T::AllianceWeeklyActiveRanking, P, Week, Self, "get.alliance.weekly.rank", "score", "ra", "score", "sr", "n",
     nullptr, 0, members},
};

}  // namespace

std::span<const RankKind> RankAttrHelper::All() { return kinds; }

const RankKind* RankAttrHelper::Find(EnumRankType type) {
    const RankKind* found = std::ranges::find(kinds, type, &RankKind::Type);
    return found == std::end(kinds) ? nullptr : found;
}
