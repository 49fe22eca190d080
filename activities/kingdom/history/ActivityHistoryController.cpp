/*
 * Asks the server for an event's past rounds and turns the reply into dated entries, the newest
 * first. A table maps each type to its request and to the reply keys of its players' and
 * alliances' rankings; sending and parsing both look the type up there, so a type without a row is
 * neither asked for nor parsed. Rounds of players and alliances with the same date text share one
 * entry. The finished list goes out through the subject together with its type.
 */
#include "activities/kingdom/history/ActivityHistoryController.h"

#include <map>

#include "engine/core/Log.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"

namespace {

constexpr const char* dayFormat = "yyyy-MM-dd";

struct HistorySource {
    EnumActivityHistoryType type;
    const char* command;
    // A null key means that the event has no such ranking: RoundsOf then gives an empty list, and
    // that side of the entries stays empty.
    const char *playersKey, *alliancesKey;
    const char* playersFormat = dayFormat;  // rounds of alliances are always listed by day
};

using enum EnumActivityHistoryType;
constexpr HistorySource historySources[] = {
    {IndividualLast, "score.top.history", "list", "alList"},
    {AllianceLast, "al.score.history", nullptr, "list"},
    {WorldBossLord, "boss.lord.history", "list", nullptr},
    {WorldBossAlliance, "boss.all.history", nullptr, "list"},
    {ColosseoLast, "ckf.get.top.info", "list", "alList"},
    {KingLast, "king.score.top.history", "list", "alList"},
    {PeakBattleType, "new.ladder.history", "list", "alList"},
    {NpcComingLord, "npc.coming.history.ranking", "list", nullptr},
    {NpcComingAlliance, "npc.coming.history.ranking", nullptr, "al_list"},
    {ActivityHeil, "hell.score.round.history", "list", "alList", "yyyy-MM-dd HH:mm"},
};

const HistorySource* SourceOf(EnumActivityHistoryType type) {
    const auto found = std::ranges::find(historySources, type, &HistorySource::type);
    return found == std::end(historySources) ? nullptr : found;
}

RefList<HistoryListModel> RoundsOf(const SFSObject& reply, const char* key) {
    RefList<HistoryListModel> rounds;
    if (key) reply.Take(key, rounds);
    return rounds;
}

}  // namespace

// Some events have other keys for the same.
void HistoryListModel::RankListModel::ParseFrom(const SFSObject& data) {
    // Both keys of a pair write to the same field, which needs a Take without its key to leave the
    // field alone: otherwise "serverId" would wipe what "server" gave.
    data.Take("server", Server).Take("serverId", Server).Take("name", Name).Take("rank", Rank);
    data.Take("allianceAbbr", AllianceAbbr).Take("abbr", AllianceAbbr).Take("damage", Damage).Take("group", GroupId);
}

void HistoryListModel::ParseFrom(const SFSObject& data) {
    data.Take("rankList", RankList).Take("roundList", RankList).Take("time", Time).Take("startTime", Time);
}

void ActivityHistoryController::SendGetDataCommand(EnumActivityHistoryType type) {
    const HistorySource* source = SourceOf(type);
    if (!source) return;
    // The type is captured and sent along with the result, so that a listener can tell which
    // request was answered.
    const auto onHistory = [this, type](const SFSObject& reply) {
        HistoryModelListSubject.OnNext(type, MakeHistoryModelList(type, reply));
    };
    Command command(source->command);
    if (type == ColosseoLast) command.PutUtfString("type", "user");
    command.Loading().Send({this, onHistory});
}

// Of two rounds on the same day the later one counts; but where alliances are listed, too, the players' first one.
std::vector<HistoryModel> ActivityHistoryController::MakeHistoryModelList(EnumActivityHistoryType type,
                                                                          const SFSObject& reply) {
    const HistorySource* source = SourceOf(type);
    if (!source) return {};
    // The keys begin with the year, so descending text order is also descending time order:
    // "2024-05-02" comes before "2024-05-01".
    std::map<std::string, HistoryModel, std::greater<>> entries;
    auto entryOf = [&](const HistoryListModel& round, const char* format) -> HistoryModel& {
        const std::string key = TimeHelper::GetGameDayTimeString(static_cast<double>(round.Time / 1000), format);
        // A key that exists keeps its entry, so the alliances' round joins the players' round of
        // that day instead of replacing it.
        return entries.try_emplace(key, HistoryModel{key}).first->second;
    };
    for (const Ref<HistoryListModel>& round : RoundsOf(reply, source->playersKey)) {
        HistoryModel& entry = entryOf(*round, source->playersFormat);
        if (entry.HistoryListModel && source->alliancesKey)
            Log::Error("Two rounds of players at {0}", entry.TimeString);
        else
            entry.HistoryListModel = round;
    }
    // These keys have no time of day. For ActivityHeil, players at "2024-05-01 20:00" and
    // alliances at "2024-05-01" therefore stay two entries, and the longer text comes first.
    for (const Ref<HistoryListModel>& round : RoundsOf(reply, source->alliancesKey))
        entryOf(*round, dayFormat).AllianceHistoryListModel = round;

    std::vector<HistoryModel> newestFirst;
    for (auto& [key, entry] : entries) newestFirst.push_back(std::move(entry));
    return newestFirst;
}
