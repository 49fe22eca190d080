// The rankings, from what players have.

#include <algorithm>
#include <ranges>

#include "alliance/core/AllianceAuthorityMgr.h"
#include "config/general/KingdomTables.h"
#include "config/general/PlayerTables.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/city/DecorationHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "engine/core/Sort.h"
#include "engine/text/Format.h"
#include "engine/time/DateTime.h"
#include "player/decorations/views/IndividuationDialogs.h"
#include "player/ranks/RankTypes.h"

namespace {

// What a ranking counts. Day, week, month and all time count the same deeds. None: a standing, as power or a level.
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
        case MonthRank2: return "kills";
        case TDKillArmyRank: return "towerKill";
        case KillHeroComRank: return "campaign";
        case InviteRank: return "guest";
        default: return nullptr;
    }
}

// The first day of the present day, week or month. All days here are counted from 1970.
int64_t FirstDayOf(EnumRankInWhen period, int64_t now) {
    const int64_t today = now / DateTime::Day;
    switch (period) {
        case EnumRankInWhen::Daily: return today;
        case EnumRankInWhen::Weekly: return today / 7 * 7;  // a Thursday, as for the league's sections
        case EnumRankInWhen::Monthly: return today + 1 - DateTime{now}.GetDay();
        default: return 0;
    }
}

// When the month of this day ends.
int64_t EndOfMonth(int64_t day) {
    const int64_t first = FirstDayOf(EnumRankInWhen::Monthly, day * DateTime::Day);
    int64_t end = (day + 1) * DateTime::Day;
    while (FirstDayOf(EnumRankInWhen::Monthly, end) == first) end += DateTime::Day;
    return end;
}

// ---- who plays is counted: what he has done by now, less what he had done when the period began ----

DevValue DoneByNow(DevPlayer& player) {
    return DevValue::Object()
        .Merge(std::as_const(player.Kept)["quests"]["deeds"])
        .With({{"power", TotalPower(player)}, {"kills", player["playerInfo"]["armyKill"].Long()}});
}

// What he had done when his present day, week or month began.
DevValue& StartOf(DevPlayer& player, EnumRankInWhen period) {
    return player.Kept["rankedFrom"][std::to_string(static_cast<int32_t>(period))];
}

// Nothing is known of single days, so his deeds are spread evenly over the time from his registration until today.
DevValue DoneBefore(DevPlayer& player, int64_t time) {
    DevValue done = DoneByNow(player);
    const int64_t came = player["user"]["registerTime"].Long();
    const int64_t served = FirstDayOf(EnumRankInWhen::Daily, player.Now()) * DateTime::Day - came;
    if (served <= 0) return done;
    for (const std::string& deed : done.Keys())
        done[deed] = done[deed].Long() * std::clamp<int64_t>(time - came, 0, served) / served;
    return done;
}

void PayForTheDay(DevPlayer& player, const DevValue& start);
void FrameTheBestOfTheMonth(DevPlayer& player, const DevValue& start);

// Each period begins with the first sign of life in it.
void BeginRankedPeriods(DevPlayer& player, const DevValue& = {}) {
    for (const EnumRankInWhen period : {EnumRankInWhen::Daily, EnumRankInWhen::Weekly, EnumRankInWhen::Monthly}) {
        const int64_t first = FirstDayOf(period, player.Now());
        const DevValue before = StartOf(player, period);
        if (before["day"] == first) continue;
        // At his first login he has done nothing yet today and this week, but his part of the month.
        const bool isInHisPast = before.IsNone() && period == EnumRankInWhen::Monthly;
        StartOf(player, period) = {
            {"day", first}, {"done", isInHisPast ? DoneBefore(player, first * DateTime::Day) : DoneByNow(player)}};
        if (before.IsNone()) continue;
        if (period == EnumRankInWhen::Daily) PayForTheDay(player, before);
        if (period == EnumRankInWhen::Monthly) FrameTheBestOfTheMonth(player, before);
    }
}

int64_t OwnScore(DevPlayer& player, const RankKind& kind) {
    const std::string deed = DeedOf(kind.Type);
    const int64_t all = DoneByNow(player)[deed].Long();
    if (kind.When == EnumRankInWhen::All) return all;
    BeginRankedPeriods(player);
    return all - StartOf(player, kind.When)["done"][deed].Long();
}

// ---- the others do a bit of everything on each day that they play ----

int64_t DoneOnAnOrdinaryDay(const std::string& deed, const DevValue& info) {
    const int64_t level = info["mainCityLv"].Long();
    if (deed == "monster") return 2 + level / 2;
    if (deed == "gathered") return 100 * level * level;
    if (deed == "honor") return 100 + 10 * level;
    if (deed == "power") return info["power"].Long() / 500;
    if (deed == "kills") return info["armyKill"].Long() / 500;
    if (deed == "towerKill") return 100 * level;
    if (deed == "campaign") return level / 8;
    return 0;
}

int64_t HashOf(const std::string& text) { return static_cast<int64_t>(std::hash<std::string>()(text) % 100); }

// A ranking of a longer time adds up the same days. Who hasn't been seen today has done nothing today.
int64_t DoneSince(const std::string& deed, const DevValue& info, int64_t firstDay, int64_t now) {
    const int64_t usual = DoneOnAnOrdinaryDay(deed, info), until = std::min(now, info["offLineTime"].Long());
    int64_t sum = 0;
    for (int64_t day = firstDay; day * DateTime::Day < until; ++day) {
        const int64_t amount = usual * (50 + HashOf(info["uid"].Text() + deed + std::to_string(day))) / 100;
        sum += amount * std::min(until - day * DateTime::Day, DateTime::Day) / DateTime::Day;
    }
    return deed == "honor" ? sum / 10 * 10 : sum;  // each help brings ten
}

// Null: his deeds are made up.
DevPlayer* WhoPlays(DevServer& server, const DevValue& info) {
    DevPlayer* player = server.FindPlayer(info["uid"].Text());
    return player && !player->IsNeighbour() ? player : nullptr;
}

// What a player did in a day or month that is over; `start` is where it began for who is paid for it now. Another game
// on his device that has gone on since is no longer known to have done anything in it.
int64_t DoneInPast(DevServer& server, const DevValue& info, EnumRankInWhen period, const std::string& deed,
                   const DevValue& start, int64_t over) {
    DevPlayer* player = WhoPlays(server, info);
    if (!player) return DoneSince(deed, info, start["day"].Long(), over);
    const DevValue& ownStart = StartOf(*player, period);
    return ownStart["day"] == start["day"] ? DoneByNow(*player)[deed].Long() - ownStart["done"][deed].Long() : 0;
}

// The highest stage of the tower defence that he has reached. Neighbours have about what fits their level.
int64_t StageOf(DevServer& server, const DevValue& info) {
    if (DevPlayer* player = WhoPlays(server, info)) return (*player)["td_info"]["m_l"].Long();
    constexpr int64_t lastStage = 48;
    const int64_t level = info["mainCityLv"].Long();
    return std::min(level * 3 / 2, lastStage) - HashOf(info["uid"].Text()) % std::clamp<int64_t>(level, 1, 5);
}

int64_t PlayerScore(DevPlayer& asking, const RankKind& kind, const DevValue& info) {
    if (const char* deed = DeedOf(kind.Type)) {
        if (DevPlayer* player = WhoPlays(asking.Server, info)) return OwnScore(*player, kind);
        const int64_t now = asking.Now(), came = info["registerTime"].Long();
        const int64_t since = came > 0 ? came : asking.Server.Kingdom(info["serverId"].Int())["openTime"].Long();
        return DoneSince(deed, info, std::max(FirstDayOf(kind.When, now), since / DateTime::Day), now);
    }
    switch (kind.Type) {
        case EnumRankType::PlayerRank:
        case EnumRankType::GlobalPowerRank:
        case EnumRankType::ActivePlayerRank: return info["power"].Long();
        case EnumRankType::PlayerBuildingRank: return info["mainCityLv"].Long();
        case EnumRankType::PlayerKillRank:
        case EnumRankType::GlobalKillRank: return info["armyKill"].Long();
        case EnumRankType::QuestionnaireRanking: return info["quizPoints"].Long();
        case EnumRankType::TDLevelRank: return StageOf(asking.Server, info);
        default: return 0;  // nobody can do that here
    }
}

// ---- the boat race: how much an alliance has of what drives its boat. Those of neighbours have some, too ----

int64_t BoatScore(const RankKind& kind, const DevValue& kingdom, const std::string& uid) {
    const bool isBattery = kind.Type == EnumRankType::AllianceBoatRaceHpRanking;
    constexpr const char* boatRaceId = "57128";
    const DevValue& boat = kingdom["allianceActivities"][uid][boatRaceId];
    const int64_t share = 10 + HashOf(uid + std::to_string(static_cast<int32_t>(kind.Type)));
    if (boat.IsNone()) return isBattery ? share * 100 : share / 5;
    if (isBattery) return boat["hp"].Long();
    return boat[kind.Type == EnumRankType::AllianceBoatRaceSpeedRanking ? "speed" : "lucky"].Long();
}

struct Ranked {
    std::string Uid;
    int64_t Score;
    DevValue Record;  // with the name under each key by which a ranking's page reads it
};

// These kinds rank the members of his own alliance.
bool IsOfMembers(const RankKind& kind) { return kind.Type >= EnumRankType::AllianceDailyActiveRanking; }

// Who can be in it: the players of his kingdom or of all, or his alliance's members.
std::vector<DevValue> RankedInfos(DevPlayer& asking, const RankKind& kind) {
    const int32_t kingdom =
        IsOfMembers(kind) || kind.Scope == EnumRankScope::AllServer ? 0 : DevCrossings::KingdomOf(asking);
    std::vector<DevValue> infos;
    for (DevPlayer* player : IsOfMembers(kind) ? DevAlliances::Players(asking.Server, DevAlliances::Own(asking))
                                               : asking.Server.Players(kingdom))
        infos.push_back(PublicInfo(*player).With({{"uid", player->GameUid},
                                                  {"serverId", DevCrossings::KingdomOf(*player)},
                                                  {"mainCityLv", player->MainLevel()},
                                                  {"quizPoints", std::as_const(player->Kept)["quiz"]["total"]}}));
    for (const DevValue& member : DevAlliances::OtherMembers(asking.Server, kingdom))
        if (!IsOfMembers(kind) || member["allianceId"] == asking["user"]["allianceId"]) infos.push_back(member);
    return infos;
}

std::vector<Ranked> RankPlayers(DevPlayer& asking, const RankKind& kind) {
    std::vector<Ranked> ranked;
    for (const DevValue& info : RankedInfos(asking, kind))
        if (const int64_t score = PlayerScore(asking, kind, info); score > 0)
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

struct AllianceTotals {
    int64_t Power = 0, Kills = 0;
    std::string Leader;  // his name
};

AllianceTotals TotalsOf(DevServer& server, const DevValue& alliance) {
    AllianceTotals totals;
    for (const DevValue& member : alliance["members"]) {
        DevPlayer* player = server.FindPlayer(member["uid"].Text());
        const DevValue info = player ? PublicInfo(*player) : member;
        totals.Power += info["power"].Long();
        totals.Kills += info["armyKill"].Long();
        if (member["rank"].Int() == AllianceLeaderRank) totals.Leader = info["name"].Text();
    }
    return totals;
}

int64_t ScoreOfAlliance(const RankKind& kind, const DevValue& kingdom, const DevValue& alliance,
                        const AllianceTotals& totals) {
    switch (kind.Type) {
        case EnumRankType::AllianceRank:
        case EnumRankType::GlobalPowerAllRank: return totals.Power;
        case EnumRankType::AllianceKillRank:
        case EnumRankType::GlobalKillAlRank: return totals.Kills;
        case EnumRankType::AllianceGiftRank: return alliance["present_level"].Long();
        default: return BoatScore(kind, kingdom, alliance["uid"].Text());
    }
}

std::vector<Ranked> RankAlliances(DevPlayer& asking, const RankKind& kind) {
    std::vector<Ranked> ranked;
    const bool isGlobal = kind.Scope == EnumRankScope::AllServer;
    for (const int32_t id : asking.Server.KingdomIds()) {
        if (!isGlobal && id != DevCrossings::KingdomOf(asking)) continue;
        DevValue& kingdom = asking.Server.Kingdom(id);
        for (const DevValue& alliance : kingdom["alliances"]) {
            const AllianceTotals totals = TotalsOf(asking.Server, alliance);
            const std::string uid = alliance["uid"].Text();
            ranked.push_back({uid,
                              ScoreOfAlliance(kind, kingdom, alliance, totals),
                              {{"uid", uid},
                               {"allianceId", uid},
                               {*kind.NameKey ? kind.NameKey : "alliancename", alliance["alliancename"]},
                               {"abbr", alliance["abbr"]},
                               {"icon", alliance["icon"]},
                               {"leader", totals.Leader},
                               {"sid", id}}});
        }
    }
    return ranked;
}

std::vector<Ranked> Rank(DevPlayer& asking, const RankKind& kind) {
    auto ranked = kind.Who == EnumRankForWho::Alliance ? RankAlliances(asking, kind) : RankPlayers(asking, kind);
    SortByKey(ranked, [](const Ranked& each) { return -each.Score; });
    return ranked;
}

// His alliance is lively, as its tip says, once enough members have earned enough points in a week; then it stays so.
void NoteWhenLively(DevPlayer& player, const DevValue& deed) {
    const EnumRankType weekly = EnumRankType::AllianceWeeklyActiveRanking;
    DevValue* alliance = DevAlliances::Of(player);
    const bool isOwnDeed = !player.IsNeighbour() && deed["kind"].Text() == DeedOf(weekly);
    if (!isOwnDeed || !alliance || (*alliance)["active"].Bool()) return;
    const DevValue needed = player["a_threshold"];
    const auto hasEnough = [&](const Ranked& member) { return member.Score >= needed["p"].Long(); };
    if (std::ranges::count_if(RankPlayers(player, *RankAttrHelper::Find(weekly)), hasEnough) < needed["n"].Int())
        return;
    (*alliance)["active"] = 1;
    DevAlliances::PushUpdate(player.Server, *alliance);
}

constexpr int32_t rewardedPlaces = 10;
DevRewards RewardOfPlace(int32_t place) { return {{EnumRewardType::R_GOLD, 220 - 20 * place}}; }

// The uid of his own entry in a ranking: his, or his alliance's.
std::string OwnUidIn(DevPlayer& player, const RankKind& kind) {
    if (kind.Who != EnumRankForWho::Alliance) return player.GameUid;
    const DevValue* alliance = DevAlliances::Of(player);
    return alliance ? (*alliance)["uid"].Text() : "";
}

DevValue RankingReply(DevPlayer& player, const RankKind& kind) {
    const std::string ownUid = OwnUidIn(player, kind);
    DevValue reply = DevValue::Object(), entries = DevValue::List();
    const int32_t rewarded = kind.When == EnumRankInWhen::Daily && !IsOfMembers(kind) ? rewardedPlaces : 0;
    int32_t place = 0;
    for (const Ranked& each : Rank(player, kind)) {
        DevValue entry = each.Record;
        entry[*kind.ScoreKey ? kind.ScoreKey : "score"] = each.Score;
        ++place;
        if (place <= rewarded) entry["reward"] = AsRecords(RewardOfPlace(place));
        entries.Add(entry);
        if (each.Uid != ownUid) continue;
        reply[kind.OwnRankKey] = place;
        if (*kind.OwnScoreKey) reply[kind.OwnScoreKey] = each.Score;
    }
    // What the free places would bring is shown, too.
    for (int32_t freePlace = place + 1; freePlace <= rewarded; ++freePlace)
        entries.Add({{"uid", ""}, {"reward", AsRecords(RewardOfPlace(freePlace))}});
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

// These rankings are only requested by the pages of their events.
bool IsOfEvent(EnumRankType type) {
    return (type >= EnumRankType::LadderRankList && type <= EnumRankType::AllianceBattleLeagueRanking) ||
           type == EnumRankType::ActivePlayerRank;
}

DevValue TellLeaders(DevPlayer& player, const SFSObject&) {
    DevValue leaders = DevValue::List();
    for (const RankKind& kind : RankAttrHelper::All()) {
        if (!kind.Command || IsOfMembers(kind) || IsOfEvent(kind.Type)) continue;
        const std::vector<Ranked> ranked = Rank(player, kind);
        if (!ranked.empty())
            leaders.Add(ranked.front().Record.With({{"rankId", kind.Type}, {"score", ranked.front().Score}}));
    }
    return {{"ranking_info", leaders}, {"end_time", EndOfMonth(player.Now() / DateTime::Day)}};
}

// ---- the rewards of the daily rankings come by mail, on his next day ----

void PayForTheDay(DevPlayer& player, const DevValue& start) {
    const int64_t over = (start["day"].Long() + 1) * DateTime::Day;
    const DevValue now = DoneByNow(player);
    for (const RankKind& kind : RankAttrHelper::All()) {
        if (kind.When != EnumRankInWhen::Daily || IsOfMembers(kind)) continue;
        const std::string deed = DeedOf(kind.Type);
        const int64_t ownDeeds = now[deed].Long() - start["done"][deed].Long();
        if (ownDeeds <= 0) continue;
        const auto place = 1 + std::ranges::count_if(RankedInfos(player, kind), [&](const DevValue& info) {
                               return info["uid"].Text() != player.GameUid &&
                                      DoneInPast(player.Server, info, kind.When, deed, start, over) > ownDeeds;
                           });
        if (place > rewardedPlaces) continue;
        DevMails::Deliver(player, Mail::EnumMailType::MAIL_SYSTEM,
                          {{"title", "rank_mail_title"},
                           {"contents", Format("rank_mail_place|rank_{0}|{1}", static_cast<int32_t>(kind.Type), place)},
                           {"ra", AsRecords(RewardOfPlace(static_cast<int32_t>(place)))}});
    }
}

// ---- the best of a month speak in the frame that the ranking shows, for the next one ----

// Decorations name the rankings like this: "Kill" is for power gained, "Hell" for kills, and "Help" for what was
// gathered.
IndividuationGetView_JumpType SourceOf(EnumRankType ofAMonth) {
    switch (ofAMonth) {
        case EnumRankType::MonthRank1: return IndividuationGetView_JumpType::MonthRank_Kill;
        case EnumRankType::MonthRank2: return IndividuationGetView_JumpType::MonthRank_Hell;
        default: return IndividuationGetView_JumpType::MonthRank_Help;
    }
}

// The uids of all who did something in the month that began there, the best first.
std::vector<std::string> BestOfTheMonth(DevPlayer& player, const RankKind& kind, const DevValue& start,
                                        int64_t ownDeeds) {
    const std::string deed = DeedOf(kind.Type);
    const int64_t over = EndOfMonth(start["day"].Long());  // he may have been away for longer
    std::vector<std::pair<int64_t, std::string>> best;
    for (const DevValue& info : RankedInfos(player, kind)) {
        const std::string uid = info["uid"].Text();
        const int64_t done =
            uid == player.GameUid ? ownDeeds : DoneInPast(player.Server, info, kind.When, deed, start, over);
        if (done > 0) best.emplace_back(-done, uid);
    }
    std::ranges::sort(best);
    const auto uids = std::views::values(best);
    return {uids.begin(), uids.end()};
}

void GiveFrame(DevPlayer& lord, EnumRankType ofAMonth, std::string_view sprite) {
    const int64_t until = EndOfMonth(lord.Now() / DateTime::Day);
    GiveDecorationsFrom(lord, SourceOf(ofAMonth), until);
    for (const IndividuationConfigLine& frame : IndividuationConfig::DataList())
        if (frame.Pic == sprite) GiveDecoration(lord, frame.Id, /*isWorn=*/true, until);
}

void FrameTheBestOfTheMonth(DevPlayer& player, const DevValue& start) {
    constexpr size_t framedPlaces = 3;
    const DevValue now = DoneByNow(player);
    for (const RankKind& kind : RankAttrHelper::All()) {
        const auto config = Ranking_ListConfig::GetDataById(static_cast<int32_t>(kind.Type));
        if (kind.When != EnumRankInWhen::Monthly || !config) continue;
        const std::string deed = DeedOf(kind.Type);
        const int64_t ownDeeds = now[deed].Long() - start["done"][deed].Long();
        const std::vector<std::string> best = BestOfTheMonth(player, kind, start, ownDeeds);
        for (size_t i = 0; i < std::min(best.size(), framedPlaces); ++i) {
            DevPlayer* lord = player.Server.FindPlayer(best[i]);
            if (lord) GiveFrame(*lord, kind.Type, config->Frame);
            if (lord == &player)
                DevMails::Deliver(
                    player, Mail::EnumMailType::MAIL_SYSTEM,
                    {{"title", "rank_mail_title"},
                     {"contents", Format("rank_mail_frame|rank_{0}|{1}", static_cast<int32_t>(kind.Type), i + 1)}});
        }
    }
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

    server.On("td.counted", [](DevPlayer& player, const DevValue& counted) {
        const DevValue* killed = counted["e_s"].Find("key", "k_s");
        if (killed && (*killed)["value"].Long() > 0)
            player.Raise("deed", {{"kind", "towerKill"}, {"count", (*killed)["value"].Long()}});
    });
    // The login is too early, as his power is still being added up. He may also play on after midnight.
    server.On("all.done", BeginRankedPeriods);
    server.On("deed", NoteWhenLively);
}
