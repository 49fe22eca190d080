#pragma once
// The kinds of rankings: whom each ranks, over which time and servers, and how the server is asked for it.

#include <cstdint>
#include <span>

enum class EnumRankForWho : int32_t { None = 0, All = -1, Personal = 2, Alliance = 4 };
enum class EnumRankInWhen : int32_t { None = 0, All = -1, Daily = 2, Weekly = 4, Monthly = 8, Yearly = 16 };
enum class EnumRankScope : int32_t { None = 0, All = -1, SelfServer = 2, AllServer = 4 };

enum class EnumRankType : int32_t {
    None = 0,
    MonthRank1 = 80000,  // power gained
    MonthRank2,          // kills
    MonthRank3,          // resources gathered
    AllianceRank,
    AllianceKillRank,
    AllianceGiftRank,
    PlayerRank,
    PlayerBuildingRank,
    PlayerKillRank,
    PlayerLevelRank,
    InviteRank,
    KillHeroRank,
    KillMonsterRank,
    KillHeroComRank,
    KillWorldbossRank,
    RebellionRank,
    GlobalPowerAllRank,
    GlobalKillAlRank,
    GlobalPowerRank,
    GlobalKillRank,
    CollectResourceRank,
    LadderRankList,
    AllianceBoatRaceHpRanking,
    AllianceBoatRaceLuckRanking,
    AllianceBoatRaceSpeedRanking,
    AllianceBattleLeagueRanking,  // its event asks for the list by itself
    QuestionnaireRanking,         // the daily quiz
    ActivePlayerRank,             // who takes part in the national war
    TDKillArmyRank,
    KillMonsterDailyRank,
    CollectResourceDalyRank,
    PowerDailyRank,
    TDLevelRank,
    AllianceDailyActiveRanking = 81000,
    AllianceWeeklyActiveRanking
};

struct RankKind {
    EnumRankType Type;
    EnumRankForWho Who;
    EnumRankInWhen When;
    EnumRankScope Scope;
    const char* Command = nullptr;  // none: its list can't be asked for here
    const char* ScoreKey = "";      // of an entry; empty: the common "score"
    const char* ArrayKey = "serverRanking";
    const char* OwnScoreKey = "";  // of the reply
    const char* OwnRankKey = "selfRanking";
    const char* NameKey = "";  // of an entry; empty: the common "name"
    const char* ParamKey = nullptr;
    int32_t Param = 0;                // the ladder's is the player's own grade instead
    const char* HelpText = "108106";  // "Tap a row to see who it is."
};

namespace RankAttrHelper {

std::span<const RankKind> All();
const RankKind* Find(EnumRankType type);  // null for what is no kind of ranking

inline EnumRankForWho ForWho(EnumRankType type) {
    const RankKind* kind = Find(type);
    return kind ? kind->Who : EnumRankForWho::None;
}
inline EnumRankInWhen InWhen(EnumRankType type) {
    const RankKind* kind = Find(type);
    return kind ? kind->When : EnumRankInWhen::None;
}
inline EnumRankScope Scope(EnumRankType type) {
    const RankKind* kind = Find(type);
    return kind ? kind->Scope : EnumRankScope::None;
}

}  // namespace RankAttrHelper
