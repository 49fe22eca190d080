/*
 * Holds the fixed table of ranking kinds and looks one up by its type. Each row tells whom a
 * ranking ranks, over which time and servers, and by which command and reply keys its list is
 * fetched. Rows that share a command or a set of keys come from small constexpr builders, and what
 * a row leaves out takes the defaults of RankKind. Find walks the table and gives out a pointer
 * into it, which stays valid for the whole run.
 */
#include "player/ranks/RankTypes.h"

#include <algorithm>

namespace {

// ---- rankings that share a command or its keys ----

constexpr RankKind RankingOfMonth(EnumRankType type, int32_t number) {
    // The monthly rankings share one command and differ only in "type", which counts from 0 and
    // isn't the enumerator's own number: MonthRank2 has 1, not 80001. The initializers must keep
    // the order of RankKind's fields, or this doesn't compile.
    return {.Type = type,
            .Who = EnumRankForWho::Personal,
            .When = EnumRankInWhen::Monthly,
            .Scope = EnumRankScope::SelfServer,
            .Command = "month.rank",
            .ScoreKey = "score",
            .OwnScoreKey = "selfScore",
            .ParamKey = "type",
            .Param = number};
}

// Here the enumerator's own value tells the rankings apart, so KillMonsterDailyRank goes out as
// 80029. An enumerator put in before these four without a fixed value would shift the numbers that
// the server gets.
constexpr RankKind RankingOfDay(EnumRankType type) {
    return {.Type = type,
            .Who = EnumRankForWho::Personal,
            .When = EnumRankInWhen::Daily,
            .Scope = EnumRankScope::SelfServer,
            .Command = "open.daily.ranking.detail.page",
            .ScoreKey = "num",
            .OwnScoreKey = "selfScore",
            .ParamKey = "rankIngId",
            .Param = static_cast<int32_t>(type)};
}

// The server names these alliances "n", too; their rows show the "alliancename" beside it.
constexpr RankKind RankingOfBoats(EnumRankType type, const char* command) {
    // "ap" stands twice without a clash: ScoreKey is looked up in an entry of the list,
    // OwnScoreKey in the reply around it. With no ParamKey, the command alone tells the three boat
    // rankings apart.
    return {.Type = type,
            .Who = EnumRankForWho::Alliance,
            .When = EnumRankInWhen::All,
            .Scope = EnumRankScope::SelfServer,
            .Command = command,
            .ScoreKey = "ap",
            .ArrayKey = "allianceRankReward",
            .OwnScoreKey = "ap",
            .OwnRankKey = "ar",
            .NameKey = "n"};
}

// Day and week have the same reply keys, so only the period and the command are passed in. The
// place in the reply is "sr" here, not the usual "selfRanking".
constexpr RankKind RankingOfMembers(EnumRankType type, EnumRankInWhen when, const char* command) {
    return {.Type = type,
            .Who = EnumRankForWho::Personal,
            .When = when,
            .Scope = EnumRankScope::SelfServer,
            .Command = command,
            .ScoreKey = "score",
            .ArrayKey = "ra",
            .OwnScoreKey = "score",
            .OwnRankKey = "sr",
            .NameKey = "n",
            .HelpText = "alliance_ranking_desc"};
}

// Works on its own copy, so a row can be built in the common way and then differ in its help text
// alone, without spelling out the fields before it.
constexpr RankKind WithHelpText(RankKind kind, const char* text) {
    kind.HelpText = text;
    return kind;
}

}  // namespace

std::span<const RankKind> RankAttrHelper::All() {
    using enum EnumRankType;
    constexpr auto Personal = EnumRankForWho::Personal, Alliance = EnumRankForWho::Alliance;
    constexpr auto Always = EnumRankInWhen::All;
    constexpr auto OwnServer = EnumRankScope::SelfServer, AllServers = EnumRankScope::AllServer;
    constexpr const char* allianceList = "allianceRanking";  // some global lists of players come under this key, too
    // Rows without field names fill RankKind in its order: type, who, when, scope, command, score
    // key, array key. One that stops after the scope has a null Command and so can't be asked for.
    // The array must stay static, because the returned span only points to it and would dangle
    // otherwise.
    static constexpr RankKind kinds[] = {
        WithHelpText(RankingOfMonth(MonthRank1, 0), "165213"),  // "The best of the month..."
        RankingOfMonth(MonthRank2, 1),
        RankingOfMonth(MonthRank3, 2),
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
        {.Type = LadderRankList,
         .Who = Personal,
         .When = Always,
         .Scope = OwnServer,
         .Command = "ladder.rank",
         .OwnScoreKey = "score",
         .ParamKey = "grade",
         .HelpText = "ladder_rank_desc2"},
        RankingOfBoats(AllianceBoatRaceHpRanking, "boat.race.hp.item.rank"),
        RankingOfBoats(AllianceBoatRaceLuckRanking, "boat.race.luck.item.rank"),
        RankingOfBoats(AllianceBoatRaceSpeedRanking, "boat.race.speed.item.rank"),
        WithHelpText({AllianceBattleLeagueRanking, Alliance, Always, AllServers}, "season_pvp_20"),
        {QuestionnaireRanking, Personal, Always, AllServers, "global.rule.transfer.rank", "num", allianceList},
        {ActivePlayerRank, Personal, Always, OwnServer, "national.war.join.info", "power"},
        RankingOfDay(TDKillArmyRank),
        RankingOfDay(KillMonsterDailyRank),
        RankingOfDay(CollectResourceDalyRank),
        RankingOfDay(PowerDailyRank),
        {TDLevelRank, Personal, Always, OwnServer, "tower.top.level.rank", "num"},
        RankingOfMembers(AllianceDailyActiveRanking, EnumRankInWhen::Daily, "get.alliance.daily.rank"),
        RankingOfMembers(AllianceWeeklyActiveRanking, EnumRankInWhen::Weekly, "get.alliance.weekly.rank"),
    };
    return kinds;
}

const RankKind* RankAttrHelper::Find(EnumRankType type) {
    // Two calls of All() may be compared here because both spans cover the same static array. The
    // first row with the type wins, so a second row for it would never be found.
    const auto found = std::ranges::find(All(), type, &RankKind::Type);
    return found == All().end() ? nullptr : &*found;
}
