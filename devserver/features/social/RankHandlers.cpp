// The rankings, from what players have; and the daily quiz.

#include <algorithm>
#include <array>

#include "alliance/core/AllianceAuthorityMgr.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "engine/core/Sort.h"
#include "engine/time/DateTime.h"
#include "player/ranks/RankTypes.h"

namespace {

constexpr int64_t rankedDayMs = 86'400'000, sectionMs = 7 * rankedDayMs;

// The ranking of all times, or of the longest one, that counts the same: nobody does more in a day than in its month.
EnumRankType LongestOf(EnumRankType type) {
    using enum EnumRankType;
    switch (type) {
        case MonthRank3:
        case CollectResourceDalyRank: return CollectResourceRank;
        case PowerDailyRank: return MonthRank1;
        case KillMonsterDailyRank: return KillMonsterRank;
        case AllianceDailyActiveRanking: return AllianceWeeklyActiveRanking;
        default: return type;
    }
}

int64_t PartOfPower(EnumRankInWhen period) {
    switch (period) {
        case EnumRankInWhen::Daily: return 10'000;
        case EnumRankInWhen::Weekly: return 2'000;
        case EnumRankInWhen::Monthly: return 1'000;
        default: return 100;
    }
}

// The score of a player or an alliance. If it isn't counted, it is invented from the power, in another order by kind.
int64_t ScoreIn(const RankKind& kind, const std::string& uid, int64_t power) {
    using enum EnumRankType;
    const auto shareIn = [&uid](EnumRankType type) {
        return static_cast<int64_t>(std::hash<std::string>()(uid + std::to_string(static_cast<int32_t>(type))) % 90 +
                                    10);
    };
    const EnumRankType longest = LongestOf(kind.Type);
    const int64_t share = shareIn(longest);
    if (kind.Type == KillMonsterRank) return share * 40;
    const bool isSmall = std::ranges::count(
        std::array{KillHeroComRank, RebellionRank, TDLevelRank, InviteRank, KillMonsterDailyRank}, kind.Type);
    if (isSmall) return share;
    const int64_t score = power / PartOfPower(kind.When) * share;
    return kind.Type == longest ? score : score * shareIn(kind.Type) / 100;
}

// How much an alliance has of what drives its boat in the boat race. Alliances of neighbours have some, too.
int64_t BoatScore(const RankKind& kind, const DevValue& kingdom, const std::string& uid) {
    const bool isBattery = kind.Type == EnumRankType::AllianceBoatRaceHpRanking;
    const DevValue& boat = kingdom["allianceActivities"][uid]["57128"];  // the race
    if (boat.IsNone()) return ScoreIn(kind, uid, 10'000) / (isBattery ? 1 : 500);
    return boat[isBattery ? "hp" : kind.Type == EnumRankType::AllianceBoatRaceSpeedRanking ? "speed" : "lucky"].Long();
}

bool IsOfBoats(EnumRankType type) {
    return type >= EnumRankType::AllianceBoatRaceHpRanking && type <= EnumRankType::AllianceBoatRaceSpeedRanking;
}

int64_t PlayerScore(const RankKind& kind, const DevValue& info) {
    const std::string uid = info["uid"].Text();
    const int64_t power = info["power"].Long(), kills = info["armyKill"].Long();
    switch (kind.Type) {
        case EnumRankType::PlayerRank:
        case EnumRankType::GlobalPowerRank:
        case EnumRankType::ActivePlayerRank: return power;
        case EnumRankType::PlayerBuildingRank: return info["mainCityLv"].Long();
        case EnumRankType::PlayerKillRank:
        case EnumRankType::GlobalKillRank: return kills;
        case EnumRankType::MonthRank2: return ScoreIn(kind, uid, kills);
        case EnumRankType::QuestionnaireRanking: return info["quizPoints"].Long();
        default: return ScoreIn(kind, uid, power);
    }
}

// ---- what the player of this program has done himself is counted ----

const char* DeedOf(EnumRankType type) {
    using enum EnumRankType;
    switch (type) {
        case KillMonsterRank:
        case KillMonsterDailyRank: return "monster";
        case CollectResourceRank:
        case MonthRank3:
        case CollectResourceDalyRank: return "gathered";
        case AllianceDailyActiveRanking:
        case AllianceWeeklyActiveRanking: return "honor";
        case MonthRank1:
        case PowerDailyRank: return "power";
        default: return nullptr;
    }
}

// What he did in this day, week or month.
DevValue& CountIn(DevPlayer& player, EnumRankInWhen period, const char* deed) {
    const int64_t number = period == EnumRankInWhen::Daily    ? player.Now() / rankedDayMs
                           : period == EnumRankInWhen::Weekly ? player.Now() / sectionMs
                                                              : DateTime{player.Now()}.GetMonth();
    DevValue& record = player.Kept["ranked"][std::to_string(static_cast<int32_t>(period))];
    if (record["number"].Long() != number) record = {{"number", number}, {"power", TotalPower(player)}};
    return record[deed];
}

void CountForRanks(DevPlayer& player, const DevValue& deed) {
    if (player.GameUid != DevServer::OwnUid) return;
    for (const char* kind : {"monster", "gathered", "honor"})
        if (deed["kind"] == kind)
            for (const EnumRankInWhen period : {EnumRankInWhen::Daily, EnumRankInWhen::Weekly, EnumRankInWhen::Monthly})
                CountIn(player, period, kind) += deed["count"].Long();
}

int64_t OwnScore(DevPlayer& player, const RankKind& kind) {
    const std::string deed = DeedOf(kind.Type);
    if (kind.When == EnumRankInWhen::All) return std::as_const(player.Kept)["quests"]["deeds"][deed].Long();
    const int64_t counted = CountIn(player, kind.When, deed.c_str()).Long();
    return deed == "power" ? TotalPower(player) - counted : counted;
}

struct Ranked {
    std::string Uid;
    int64_t Score;
    DevValue Record;
};

std::vector<Ranked> RankPlayers(DevPlayer& asking, const RankKind& kind) {
    const bool isInternal = kind.Type >= EnumRankType::AllianceDailyActiveRanking;  // among his alliance's members
    const int32_t kingdom = isInternal || kind.Scope == EnumRankScope::AllServer ? 0 : asking.KingdomId();
    std::vector<DevValue> infos;
    for (DevPlayer* player :
         isInternal ? DevAlliances::Players(asking.Server, DevAlliances::Own(asking)) : asking.Server.Players(kingdom))
        infos.push_back(PublicInfo(*player).With({{"uid", player->GameUid},
                                                  {"serverId", player->KingdomId()},
                                                  {"mainCityLv", player->MainLevel()},
                                                  {"quizPoints", std::as_const(player->Kept)["quiz"]["total"]}}));
    for (const DevValue& member : DevAlliances::OtherMembers(asking.Server, kingdom))
        if (!isInternal || member["allianceId"] == asking["user"]["allianceId"]) infos.push_back(member);

    std::vector<Ranked> ranked;
    const auto scoreOf = [&](const DevValue& info) {
        const bool isCounted = info["uid"].Text() == DevServer::OwnUid && DeedOf(kind.Type);
        return isCounted ? OwnScore(asking.Server.Player(), kind) : PlayerScore(kind, info);
    };
    for (const DevValue& info : infos)
        if (const int64_t score = scoreOf(info); score > 0)
            ranked.push_back({info["uid"].Text(),
                              score,
                              {{"uid", info["uid"]},
                               {"name", info["name"]},
                               {"n", info["name"]},
                               {"pic", info["pic"]},
                               {"picVer", info["picVer"]},
                               {"abbr", info["abbr"].Text()},
                               {"sid", info["serverId"]}}});
    return ranked;
}

std::vector<Ranked> RankAlliances(DevPlayer& asking, const RankKind& kind) {
    std::vector<Ranked> ranked;
    const bool isGlobal = kind.Scope == EnumRankScope::AllServer;
    for (const int32_t kingdom : asking.Server.KingdomIds()) {
        if (!isGlobal && kingdom != asking.KingdomId()) continue;
        for (const DevValue& alliance : asking.Server.Kingdom(kingdom)["alliances"]) {
            int64_t power = 0, kills = 0;
            std::string leader;
            for (const DevValue& member : alliance["members"]) {
                DevPlayer* player = asking.Server.FindPlayer(member["uid"].Text());
                const DevValue info = player ? PublicInfo(*player) : member;
                power += info["power"].Long();
                kills += info["armyKill"].Long();
                if (member["rank"].Int() == AllianceLeaderRank) leader = info["name"].Text();
            }
            const std::string uid = alliance["uid"].Text();
            const bool isPower =
                kind.Type == EnumRankType::AllianceRank || kind.Type == EnumRankType::GlobalPowerAllRank;
            const bool isKills =
                kind.Type == EnumRankType::AllianceKillRank || kind.Type == EnumRankType::GlobalKillAlRank;
            const bool isLevel = kind.Type == EnumRankType::AllianceGiftRank;
            ranked.push_back({uid,
                              isPower   ? power
                              : isKills ? kills
                              : isLevel ? alliance["present_level"].Long()
                              : IsOfBoats(kind.Type)
                                  ? BoatScore(kind, std::as_const(asking.Server.Kingdom(kingdom)), uid)
                                  : ScoreIn(kind, uid, power),
                              {{"uid", uid},
                               {"allianceId", uid},
                               {"alliancename", alliance["alliancename"]},
                               {"n", alliance["alliancename"]},
                               {"abbr", alliance["abbr"]},
                               {"icon", alliance["icon"]},
                               {"leader", leader},
                               {"sid", kingdom}}});
        }
    }
    return ranked;
}

std::vector<Ranked> Rank(DevPlayer& asking, const RankKind& kind) {
    auto ranked = kind.Who == EnumRankForWho::Alliance ? RankAlliances(asking, kind) : RankPlayers(asking, kind);
    SortByKey(ranked, [](const Ranked& each) { return -each.Score; });
    return ranked;
}

DevValue RankingReply(DevPlayer& player, const RankKind& kind) {
    const DevValue* alliance = DevAlliances::Of(player);
    const std::string own = kind.Who != EnumRankForWho::Alliance ? player.GameUid
                            : alliance                           ? (*alliance)["uid"].Text()
                                                                 : "";
    DevValue reply = DevValue::Object(), entries = DevValue::List();
    int32_t place = 0;
    for (const Ranked& each : Rank(player, kind)) {
        DevValue entry = each.Record;
        entry[*kind.ScoreKey ? kind.ScoreKey : "score"] = each.Score;
        ++place;
        if (kind.When == EnumRankInWhen::Daily && place <= 10)
            entry["reward"] = AsRecords({{EnumRewardType::R_GOLD, 220 - 20 * place}});
        entries.Add(entry);
        if (each.Uid != own) continue;
        reply[kind.OwnRankKey] = place;
        if (*kind.OwnScoreKey) reply[kind.OwnScoreKey] = each.Score;
    }
    reply[kind.ArrayKey] = entries;
    return reply;
}

// One command may serve several kinds, which its parameter tells apart.
DevValue TellRanking(DevPlayer& player, const std::string& command, const SFSObject& body) {
    for (const RankKind& kind : RankAttrHelper::All())
        if (kind.Command && kind.Command == command &&
            (!kind.ParamKey || body.EnsureGetInt(kind.ParamKey) == kind.Param))
            return RankingReply(player, kind);
    throw DevError("no_rank");
}

// These are only requested by their events.
bool IsOfEvent(EnumRankType type) {
    return (type >= EnumRankType::LadderRankList && type <= EnumRankType::AllianceBattleLeagueRanking) ||
           type == EnumRankType::ActivePlayerRank;
}

DevValue TellLeaders(DevPlayer& player, const SFSObject&) {
    DevValue leaders = DevValue::List();
    for (const RankKind& kind : RankAttrHelper::All()) {
        if (!kind.Command || kind.Type >= EnumRankType::AllianceDailyActiveRanking || IsOfEvent(kind.Type)) continue;
        const std::vector<Ranked> ranked = Rank(player, kind);
        if (!ranked.empty())
            leaders.Add(ranked.front().Record.With({{"rankId", kind.Type}, {"score", ranked.front().Score}}));
    }
    return {{"ranking_info", leaders}, {"end_time", player["user"]["month_time"]}};
}

// ---- the league: his place in his group depends on what he has earned since it began ----

void EarnInLeague(DevPlayer& player, const DevValue& earned) {
    if (player.Stored("league.rank.info")["ac"].Text().find(earned["rule"].Text() + ":") == std::string::npos) return;
    player.Kept["league"] = player.Kept["league"].Long() + earned["points"].Long();
}

// A section takes a week, and its last day is the closing phase.
DevValue TellLeague(DevPlayer& player, const SFSObject&) {
    DevValue league = player.Stored("league.rank.info");
    league["ap"] = static_cast<int32_t>(league["ap"].Long() + player.Kept["league"].Long());
    const int64_t end = (player.Now() / sectionMs + 1) * sectionMs;
    league.Merge({{"count_down", end - rankedDayMs}, {"count_down_end", end}});
    DevValue lords = DevValue::List();
    const auto add = [&lords](DevPlayer& lord, const DevValue& score) {
        lords.Add(PublicInfo(lord)
                      .Only({"name", "pic", "picVer", "abbr"})
                      .With({{"uid", lord.GameUid}, {"sid", lord.KingdomId()}, {"score", score}}));
    };
    add(player, league["ap"]);
    for (const DevValue& place : league["totalRankReward"])
        if (const std::string uid = place["user_info"]["uid"].Text(); !uid.empty())
            add(player.Server.Player(uid), place["user_info"]["score"]);
    lords.Sort([](const DevValue& a, const DevValue& b) { return a["score"].Long() > b["score"].Long(); });
    for (DevValue& place : league["totalRankReward"]) {
        const int32_t rank = place["rank"].Int();
        place["user_info"] = lords.At(rank - 1);
        if (place["user_info"]["uid"].Text() == player.GameUid) league["r"] = rank;
    }
    return league;
}

// ---- the quiz: the answers of a day, and the points of all ----

DevValue& QuizOfToday(DevPlayer& player) {
    DevValue& quiz = player.Kept["quiz"];
    if (quiz["day"].Long() != player.NextMidnight()) {
        quiz.Merge({{"day", player.NextMidnight()}, {"points", 0}});
        quiz["answers"] = DevValue::Object();
        quiz["ratings"] = DevValue::Object();
    }
    return quiz;
}

DevValue QuizScores(DevPlayer& player) {
    const DevValue& quiz = QuizOfToday(player);
    return {{"t_g_p", quiz["points"].Int()},
            {"t_g_p_l", player.Server.Read({"quiz"})["most"]},
            {"h_g_p", quiz["total"].Long()}};
}

DevValue TellQuiz(DevPlayer& player, const SFSObject&) {
    const DevValue& quiz = QuizOfToday(player);
    const DevValue rules = player.Server.Read({"quiz"});
    DevValue questions = DevValue::List();
    for (const DevValue& each : rules["questions"]) {
        DevValue question = each.Only({"id", "des", "c", "a"});
        const std::string id = each["id"].Text();
        if (quiz["answers"].Has(id)) question.Merge({{"m_s", quiz["answers"][id].Int()}, {"c_s", each["right"]}});
        question["l"] = quiz["ratings"][id].Int();
        questions.Add(question);
    }
    return QuizScores(player).With({{"q", questions}});
}

DevValue AnswerQuiz(DevPlayer& player, const SFSObject& body) {
    const DevValue rules = player.Server.Read({"quiz"});
    DevValue& quiz = QuizOfToday(player);
    const std::string id = body.EnsureGetUtfString("id");
    DevValue questions = rules["questions"];
    const int32_t right = questions.Get("id", id)["right"].Int(), answer = body.EnsureGetInt("m_s");
    if (!quiz["answers"].Has(id)) {
        quiz["answers"][id] = answer;
        if (answer == right) {
            quiz["points"] += rules["points"].Int();
            quiz["total"] = quiz["total"].Long() + rules["points"].Long();
        }
    }
    return QuizScores(player).With({{"c_s", right}});
}

}  // namespace

void AddRankHandlers(DevServer& server) {
    server.Handle("open.ranking.page", TellLeaders);
    for (const RankKind& kind : RankAttrHelper::All())
        if (kind.Command && kind.Type != EnumRankType::LadderRankList)  // the ladder sends that one
            server.Handle(kind.Command,
                          [command = std::string(kind.Command)](DevPlayer& player, const SFSObject& body) {
                              return TellRanking(player, command, body);
                          });

    server.Handle("league.rank.info", TellLeague);
    server.On("score.earned", EarnInLeague);
    server.On("counted", CountForRanks);
    server.On("login", [](DevPlayer& player, const DevValue&) {
        for (const EnumRankInWhen period : {EnumRankInWhen::Daily, EnumRankInWhen::Monthly})
            CountIn(player, period, "power");  // his power at its beginning
    });

    server.Handle("rule.transfer.panel", TellQuiz);
    server.Handle("rule.transfer.answer", AnswerQuiz);
    server.Handle("rule.transfer.like", [](DevPlayer& player, const SFSObject& body) {
        QuizOfToday(player)["ratings"][body.EnsureGetUtfString("id")] = body.EnsureGetInt("l");
        return DevValue::Object();
    });
}
