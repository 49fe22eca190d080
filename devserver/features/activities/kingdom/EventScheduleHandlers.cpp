// The calendar of events: those of the rota that have a page, or an entry of their own ("calendar"), if he has
// progressed far enough for them.

#include "activities/framework/ActivityInfo.h"
#include "activities/framework/ActivityTypes.h"
#include "config/general/EventTables.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/text/Format.h"
#include "engine/time/DateTime.h"
#include "towerdefence/TDSystem.h"

namespace {

// The rewards of its tasks, as far as there is room: each thing once, with the highest amount that a task gives.
DevValue RewardsOf(const DevValue& activity) {
    constexpr size_t maxRewards = 8;
    DevRewards rewards;
    for (const DevValue& task : activity["kept"]["tasks"])
        for (const DevReward& reward : FromRecords(task["reward"])) {
            const auto listed = std::ranges::find_if(
                rewards, [&](const DevReward& each) { return each.Type == reward.Type && each.Id == reward.Id; });
            if (listed != rewards.end())
                listed->Count = std::max(listed->Count, reward.Count);
            else if (rewards.size() < maxRewards)
                rewards.push_back(reward);
        }
    return AsRecords(rewards);
}

// Entries of their own lead to the city.
bool IsListed(DevPlayer& player, const std::string& id, const DevValue& file) {
    const auto row = Activity_PanelConfig::GetDataById(DevValue(id).Int());
    if (!row || !IsActivityForHim(player, row->Id)) return false;
    if (file.Has("tabOf") && IsActivityRunning(player, file["tabOf"].Int())) return false;
    return file.Has("calendar") ? player["td_info"]["m_l"].Int() >= TDSystem::UNLOCK_HOME_STAGE
                                : row->DisplayGroup() == EnumActivityDisplayGroup::Activity;
}

// Joins runs that follow each other without a pause.
std::vector<ActivityRun> Joined(std::vector<ActivityRun> runs) {
    std::ranges::sort(runs, {}, &ActivityRun::start);
    std::vector<ActivityRun> joined;
    for (const ActivityRun& run : runs)
        if (joined.empty() || run.start > joined.back().end)
            joined.push_back(run);
        else
            joined.back().end = std::max(joined.back().end, run.end);
    return joined;
}

// An event that he has been sent is listed with its own times, which may differ from the rota. One that runs, but not
// for him, is listed with its next run.
std::vector<ActivityRun> RunsOf(DevPlayer& player, const std::string& id) {
    std::vector<ActivityRun> runs = RotaOf(player, id);
    if (runs.empty()) return runs;
    const int64_t now = player.Now();
    const DevValue* element = player["activity"].Find("id", id);
    const ActivityRun present =
        element ? ActivityRun{(*element)["startTime"].Long(), (*element)["endTime"].Long()} : ActivityRun();
    if (present.start <= now && !IsActivityRunning(player, DevValue(id).Int())) {
        std::erase_if(runs, [now](const ActivityRun& run) { return run.start <= now && run.end > now; });
        return runs;
    }
    if (present.end <= present.start) return runs;
    std::erase_if(runs, [&](const ActivityRun& run) { return run.start < present.end && run.end > present.start; });
    runs.push_back(present);
    return runs;
}

// The calendar shows this week. With a later run, an event that is over would look as if it came again soon.
int64_t EndOfTheCalendar(const DevPlayer& player) {
    constexpr int64_t days = 7;
    const DateTime today = DateTime{player.Now()}.Midnight();
    return today.Add((days - today.DayOfWeek()) * DateTime::Day).ms;
}

DevValue TellCalendar(DevPlayer& player, const SFSObject&) {
    constexpr int32_t colors = 3;
    const DevValue files = player.Server.Read({"activities"}, player.Kind);
    DevValue events = DevValue::List();
    for (const std::string& id : files.Keys()) {
        if (!IsListed(player, id, files[id])) continue;
        const auto row = Activity_PanelConfig::GetDataById(DevValue(id).Int());
        const DevValue entryId = files[id]["calendar"];
        DevValue times = DevValue::List();
        for (const ActivityRun& run : Joined(RunsOf(player, id)))
            if (run.start < EndOfTheCalendar(player))
                times.Add({{"id", std::to_string(times.Size())},
                           {"st", run.start},
                           {"et", run.end},
                           {"desc", Format("calendar_{0}", row->Type)},
                           {"sra", RewardsOf(files[id])}});
        if (times.Size() > 0)
            events.Add({{"id", entryId.IsNone() ? id : entryId.Text()},
                        {"col", row->Sort % colors},
                        {"t", 0},  // listed by day and by week
                        {"i", row->Sort},
                        {"sc", times}});
    }
    return {{"events", events}};
}

}  // namespace

void AddEventScheduleHandlers(DevServer& server) { server.Handle("get.activity.calendar.info", TellCalendar); }
