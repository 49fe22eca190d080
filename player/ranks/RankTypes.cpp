#include "player/ranks/RankTypes.h"

#include <algorithm>

std::span<const RankKind> RankAttrHelper::All() {
    using enum EnumRankType;
    constexpr auto Personal = EnumRankForWho::Personal, Alliance = EnumRankForWho::Alliance;
    constexpr auto Always = EnumRankInWhen::All, Daily = EnumRankInWhen::Daily, Weekly = EnumRankInWhen::Weekly,
                   Monthly = EnumRankInWhen::Monthly;
    constexpr auto OwnServer = EnumRankScope::SelfServer, AllServers = EnumRankScope::AllServer;
    // Some global lists of players come under the alliances' key, too. The daily ones share a command, which is told
    // the number of the type.
    constexpr const char *allianceList = "allianceRanking", *playerList = "serverRanking", *ownPlace = "selfRanking",
                         *dailyCommand = "open.daily.ranking.detail.page", *boatList = "allianceRankReward",
                         *membersHelp = "alliance_ranking_desc";
    static constexpr RankKind kinds[] = {
        {MonthRank1, Personal, Monthly, OwnServer, "month.rank", "score", playerList, "selfScore", ownPlace, "", "type",
         0, "165213"},  // "The best of the month..."
        {MonthRank2, Personal, Monthly, OwnServer, "month.rank", "score", playerList, "selfScore", ownPlace, "", "type",
         1},
        {MonthRank3, Personal, Monthly, OwnServer, "month.rank", "score", playerList, "selfScore", ownPlace, "", "type",
         2},
        {AllianceRank, Alliance, Always, OwnServer, "alliance.rank", "fightpower", allianceList},
        {AllianceKillRank, Alliance, Always, OwnServer, "kill.al.rank", "armyKill", allianceList},
        {AllianceGiftRank, Alliance, Always, OwnServer, "giftlevel.al.rank", "present_level", allianceList},
        {PlayerRank, Personal, Always, OwnServer, "server.rank", "power"},
        {PlayerBuildingRank, Personal, Always, OwnServer, "building.rank", "level"},
        {PlayerKillRank, Personal, Always, OwnServer, "kill.rank", "armyKill"},
        // Live servers may name the leaders in PlayerLevelRank and KillHeroRank; ours doesn't.
        {PlayerLevelRank, Personal, Always, OwnServer},
        {InviteRank, Personal, Always, OwnServer, "invite.rank", "num"},
        {KillHeroRank, Personal, Always, OwnServer},
        {KillMonsterRank, Personal, Always, OwnServer, "kill.monster.rank", "num"},
        {KillHeroComRank, Personal, Always, OwnServer, "kill.heroCom.rank", "num"},
        {KillWorldbossRank, Personal, Always, OwnServer, "kill.worldboss.rank", "num"},
        {RebellionRank, Personal, Always, OwnServer, "rebellion.floor.rank", "num"},
        {GlobalPowerAllRank, Alliance, Always, AllServers, "global.power.all.rank", "num", allianceList},
        {GlobalKillAlRank, Alliance, Always, AllServers, "global.kill.al.rank", "num", allianceList},
        {GlobalPowerRank, Personal, Always, AllServers, "global.power.rank", "num", allianceList},
        {GlobalKillRank, Personal, Always, AllServers, "global.kill.rank", "num", allianceList},
        {CollectResourceRank, Personal, Always, OwnServer, "collect.resource.rank", "num"},
        {LadderRankList, Personal, Always, OwnServer, "ladder.rank", "", playerList, "score", ownPlace, "", "grade", 0,
         "ladder_rank_desc2"},
        // The server names these alliances "n", too; their rows show the "alliancename" beside it.
        {AllianceBoatRaceHpRanking, Alliance, Always, OwnServer, "boat.race.hp.item.rank", "ap", boatList, "ap", "ar",
         "n"},
        {AllianceBoatRaceLuckRanking, Alliance, Always, OwnServer, "boat.race.luck.item.rank", "ap", boatList, "ap",
         "ar", "n"},
        {AllianceBoatRaceSpeedRanking, Alliance, Always, OwnServer, "boat.race.speed.item.rank", "ap", boatList, "ap",
         "ar", "n"},
        {AllianceBattleLeagueRanking, Alliance, Always, AllServers, nullptr, "", "", "", "", "", nullptr, 0,
         "season_pvp_20"},
        {QuestionnaireRanking, Personal, Always, AllServers, "global.rule.transfer.rank", "num", allianceList},
        {ActivePlayerRank, Personal, Always, OwnServer, "national.war.join.info", "power"},
        {TDKillArmyRank, Personal, Daily, OwnServer, dailyCommand, "num", playerList, "selfScore", ownPlace, "",
         "rankIngId", 80028},
        {KillMonsterDailyRank, Personal, Daily, OwnServer, dailyCommand, "num", playerList, "selfScore", ownPlace, "",
         "rankIngId", 80029},
        {CollectResourceDalyRank, Personal, Daily, OwnServer, dailyCommand, "num", playerList, "selfScore", ownPlace,
         "", "rankIngId", 80030},
        {PowerDailyRank, Personal, Daily, OwnServer, dailyCommand, "num", playerList, "selfScore", ownPlace, "",
         "rankIngId", 80031},
        {TDLevelRank, Personal, Always, OwnServer, "tower.top.level.rank", "num"},
        {AllianceDailyActiveRanking, Personal, Daily, OwnServer, "get.alliance.daily.rank", "score", "ra", "score",
         "sr", "n", nullptr, 0, membersHelp},
        {AllianceWeeklyActiveRanking, Personal, Weekly, OwnServer, "get.alliance.weekly.rank", "score", "ra", "score",
         "sr", "n", nullptr, 0, membersHelp},
    };
    return kinds;
}

const RankKind* RankAttrHelper::Find(EnumRankType type) {
    const auto found = std::ranges::find(All(), type, &RankKind::Type);
    return found == All().end() ? nullptr : &*found;
}
