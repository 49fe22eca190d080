#include "devserver/features/activities/ActivityHandlers.h"

#include "config/general/EventTables.h"
#include "devserver/features/alliance/AllianceHandlers.h"

namespace {

constexpr int64_t rotaMs = 28 * DayMs;

bool HasEnded(DevPlayer& player, const DevValue& element) {
    const ActivityRun run = RunOf(element);
    return run.end > run.start && run.end <= player.Now();  // without an end it never does
}

bool IsOver(DevPlayer& player, const DevValue& element) {
    return HasEnded(player, element) && std::as_const(player.Kept)["late"] != element["id"];
}

// The moment from which the times in its file count, for the run that he is sent: also one that begins within a day.
// None: he isn't sent the event now.
std::optional<int64_t> MomentOf(DevPlayer& player, const std::string& id, const DevValue& activity, int64_t readAt) {
    const DevServer& server = player.Server;
    if (!activity.Has("rota") || server.Activities.contains(DevValue(id).Int())) return player.Now();
    if (!server.FollowsRota) return activity["tests"].Bool() ? std::optional(player.Now()) : std::nullopt;
    if (player.Kind == "veteran" && !activity["alone"].Bool()) {
        // Those that count days begin at midnight, too. In the others, such as battles, he comes just in time.
        const bool countsDays = (readAt - RunOf(activity["element"]).start) % DayMs == 0;
        return countsDays ? readAt - readAt % DayMs : readAt;
    }
    for (const ActivityRun& run : RotaOf(player, id))
        if (run.end > player.Now() && run.start <= player.Now() + DayMs)
            return readAt + run.start - RunOf(activity["element"]).start;
    return {};
}

// Puts the building that leads to events into his city while one of them runs.
void PlaceBuilding(DevPlayer& player, const DevValue& type) {
    constexpr int32_t noSeat = 0;
    const std::string uuid = "event-" + type.Text();
    player["building"].RemoveWhere("uuid", uuid);
    player["building"].Add({{"uuid", uuid}, {"itemId", type.Text()}, {"pos", noSeat}, {"level", 1}});
}

void EndActivity(DevPlayer& player, const DevValue& id) {
    const DevValue* element = player["activity"].Find("id", id);
    if (!element || !HasEnded(player, *element)) return;
    DevValue& lastPaid = player.Kept["paidEnds"][id.Text()];
    if (std::exchange(lastPaid, RunOf(*element).end) != RunOf(*element).end)
        player.Raise("activity.over", {{"id", id}});
}

void Await(DevPlayer& player, const DevValue& element, int64_t time, const std::string& event) {
    DevValue& awaited = player.Kept["awaited"][event][element["id"].Text()];
    if (time <= player.Now() || awaited == time) return;
    awaited = time;
    // A millisecond later: what events have put off until then comes first.
    player.LaterAt(time + 1, event, element.Only({"id"}));
}

void AwaitStartsAndEnds(DevPlayer& player) {
    for (const DevValue& element : player["activity"]) {
        Await(player, element, RunOf(element).start, "activity.begins");
        Await(player, element, RunOf(element).end, "activity.ends");
    }
}

// The element of a run that he meets for the first time.
DevValue BeginActivity(DevPlayer& player, const std::string& id, const DevValue& file) {
    DevValue element = file["element"].With({{"id", id}});
    if (const int64_t days = file["days"].Long())
        element["endTime"] = std::max(element["endTime"].Long(), player.NextMidnight() + (days - 1) * DayMs);
    return element;
}

// The campaign's map, to which those without a rota belong, tells the present run's times each time that it opens.
void BeginAtOnceAgain(DevPlayer& player, const DevValue& id) {
    DevValue* element = player["activity"].Find("id", id);
    const DevValue file = player.Server.Read({"activities", id.Text()}, player.Kind, player.Now());
    if (!element || !HasEnded(player, *element) || file.IsNone() || file.Has("rota")) return;
    *element = BeginActivity(player, id.Text(), file);
    player.Kept["activities"][id.Text()] = file["kept"];
    AwaitStartsAndEnds(player);
}

void RememberLasting(DevPlayer& player, const std::string& id, const DevValue& keys) {
    const DevValue& records = std::as_const(player.Kept)["activities"];
    if (!records.Has(id)) return;
    for (const DevValue& key : keys) player.Kept["lasting"][id][key.Text()] = records[id][key.Text()];
}

// What the server keeps of a run that he meets for the first time.
DevValue FirstRecord(DevPlayer& player, const std::string& id, const DevValue& file, bool hasMissedSome) {
    DevValue record = file["kept"];
    if (hasMissedSome) record.Merge(file["soFar"]);
    return record.Merge(std::as_const(player.Kept)["lasting"][id]);
}

// An event as he is sent it, and what the server keeps of him for it.
struct ListedActivity {
    DevValue Element, Record;
};

// None: he isn't sent the event now. Its file was read at `now`.
std::optional<ListedActivity> ActivityNow(DevPlayer& player, const std::string& id, const DevValue& file, int64_t now,
                                          bool isNewHere) {
    const std::optional<int64_t> moment = MomentOf(player, id, file, now);
    const DevValue* present = player["activity"].Find("id", id);
    if (present && !HasEnded(player, *present)) {
        // A run that goes on stays as it is, also if it lasts longer for him than by the rota. But an event without an
        // end would go on for ever if its file has got a rota since.
        const bool outlastsRota = player.Server.FollowsRota && RunOf(*present).end > now;
        if (!moment && !outlastsRota) return {};
        return ListedActivity{*present, player.Kept["activities"][id]};
    }
    if (!moment) return {};
    const DevValue newRun = player.Server.Read({"activities", id}, player.Kind, *moment);
    const bool hasMissedSome = isNewHere && *moment <= now;
    return ListedActivity{BeginActivity(player, id, newRun), FirstRecord(player, id, newRun, hasMissedSome)};
}

void ListActivities(DevPlayer& player) {
    const int64_t now = player.Now();
    const DevValue files = player.Server.Read({"activities"}, player.Kind, now), before = player["activity"];
    for (const DevValue& ended : before) EndActivity(player, ended["id"]);
    const bool isNewHere = std::as_const(player.Kept)["activities"].IsNone();
    for (const std::string& id : files.Keys()) {
        player["building"].RemoveWhere("uuid", "event-" + files[id]["building"].Text());
        RememberLasting(player, id, files[id]["lasting"]);
    }
    DevValue elements = DevValue::List(), records;
    for (const std::string& id : files.Keys()) {
        const std::optional<ListedActivity> listed = ActivityNow(player, id, files[id], now, isNewHere);
        if (!listed) continue;
        elements.Add(listed->Element);
        records[id] = listed->Record;
        const DevValue& building = files[id]["building"];
        if (!building.IsNone() && IsActivityForHim(player, DevValue(id).Int())) PlaceBuilding(player, building);
    }
    player["activity"] = elements;
    player.Kept["activities"] = records;
    AwaitStartsAndEnds(player);
}

// In tests a day ends one day after the login.
void EndDaysAtMidnight(DevPlayer& player, const DevValue&) {
    if (!player.Server.FollowsRota) return;
    player["tomorrow"] = static_cast<int32_t>((player.Now() / DayMs + 1) * DayMs / 1000);
}

}  // namespace

// The search begins where the last one ended, as loops over all events ask for them in the order of the list.
DevValue* FindActivity(DevPlayer& player, int32_t activityId) {
    static int32_t lastFound = 0;
    DevValue& activities = player["activity"];
    const auto isMeant = [activityId](const DevValue& activity) { return activity["id"] == activityId; };
    const auto first = activities.begin(), behind = activities.end();
    const auto last = std::next(first, std::min(lastFound, activities.Size()));
    auto found = std::find_if(last, behind, isMeant);
    if (found == behind) found = std::find_if(first, last, isMeant);
    if (found == behind || !isMeant(*found)) return nullptr;
    lastFound = static_cast<int32_t>(std::distance(first, found));
    return &*found;
}

ActivityRun RunOf(const DevValue& element) {
    const bool isBattle = !element.Has("startTime");  // those of the campaign's map have their own keys
    return {element[isBattle ? "st" : "startTime"].Long(), element[isBattle ? "et" : "endTime"].Long()};
}

DevValue& RunningActivity(DevPlayer& player, int32_t activityId) {
    DevValue* activity = FindActivity(player, activityId);
    if (!activity || player.Now() < RunOf(*activity).start) throw DevError("blog_activity_not_open");
    if (IsOver(player, *activity)) throw DevError("E40047");  // "This event has ended."
    return *activity;
}

DevValue& ActivityState(DevPlayer& player, int32_t activityId) {
    RunningActivity(player, activityId);
    return KeptOfActivity(player, activityId);
}

DevValue& AllianceActivityState(DevPlayer& player, int32_t activityId) {
    const DevValue start = RunOf(RunningActivity(player, activityId)).start;
    const std::string alliance = DevAlliances::Own(player)["uid"].Text();
    DevValue& state = player.Kingdom()["allianceActivities"][alliance][std::to_string(activityId)];
    if (state["start"] != start) state = DevValue{{"start", start}};
    return state;
}

const DevValue& ActivityRecord(DevPlayer& player, int32_t activityId) {
    return std::as_const(player.Kept)["activities"][std::to_string(activityId)];
}

DevValue& KeptOfActivity(DevPlayer& player, int32_t activityId) {
    return player.Kept["activities"][std::to_string(activityId)];
}

bool IsActivityRunning(DevPlayer& player, int32_t activityId) {
    const DevValue* activity = FindActivity(player, activityId);
    return activity && player.Now() >= RunOf(*activity).start && !IsOver(player, *activity);
}

bool IsAllianceOfficer(DevPlayer& player) {
    return DevAlliances::Membership(player)["rank"].Int() >= DevAlliances::OfficerRank;
}

bool IsActivityAhead(DevPlayer& player, int32_t activityId) {
    const DevValue* activity = FindActivity(player, activityId);
    return activity && player.Now() < RunOf(*activity).start;
}

bool IsActivityForHim(DevPlayer& player, int32_t activityId) {
    const auto row = Activity_PanelConfig::GetDataById(activityId);
    if (row && player.MainLevel() < row->Unlock_Maincity_Lv) return false;
    const DevValue file = player.Server.Read({"activities", std::to_string(activityId)}, player.Kind);
    return !file.Has("stage") ||  // the stage after his highest win: a defeat, which leads back a stage, doesn't count
           player["td_info"]["m_l"].Int() + 1 >= player["clientLogSwitches"][file["stage"].Text()].Int();
}

DevServer::Handler AsIfRunning(int32_t activityId, DevServer::Handler handle) {
    return [=](DevPlayer& player, const SFSObject& body) {
        return AsIfRunning(player, activityId, [&] { return handle(player, body); });
    };
}

void OnActivityLogin(DevServer& server, int32_t activityId, ActivityTeller tell, bool alsoBefore) {
    const auto onLogin = [=](DevPlayer& player, const DevValue&) {
        DevValue* element = FindActivity(player, activityId);
        if (element && (alsoBefore || IsActivityRunning(player, activityId)))
            tell(player, *element, KeptOfActivity(player, activityId));
    };
    server.On("login", onLogin);
    server.On("activity.begins", [=](DevPlayer& player, const DevValue& event) {
        if (event["id"] != activityId || !player.IsOnline()) return;
        onLogin(player, event);
        const DevValue* element = FindActivity(player, activityId);
        if (element && (*element)["bulb"].Bool()) player.Push("push.bulb", {{std::to_string(activityId), true}});
    });
}

void AtEachMidnight(DevServer& server, const std::string& name, std::function<void(DevPlayer& player)> act) {
    const std::string midnight = "midnight." + name;
    const auto awaitMidnight = [midnight](DevPlayer& player, const DevValue&) {
        DevValue& awaited = player.Kept["midnights"][midnight];
        if (std::exchange(awaited, player.NextMidnight()) != player.NextMidnight())
            player.LaterAt(player.NextMidnight(), midnight);
    };
    server.On("login", awaitMidnight);
    server.On(midnight, [=](DevPlayer& player, const DevValue& none) {
        act(player);
        awaitMidnight(player, none);
    });
}

void PushAtMidnight(DevServer& server, int32_t activityId, const std::string& push,
                    std::function<DevValue(DevPlayer& player)> tell) {
    AtEachMidnight(server, std::to_string(activityId), [=](DevPlayer& player) {
        const DevValue data = IsActivityRunning(player, activityId) ? tell(player) : DevValue();
        if (!data.IsNone()) player.Push(push, data);
    });
}

void KeepBulb(DevServer& server, int32_t activityId, std::function<bool(DevPlayer& player)> isLit) {
    OnActivityLogin(server, activityId,
                    [=](DevPlayer& player, DevValue& element, DevValue&) { element["bulb"] = isLit(player); });
    PushAtMidnight(server, activityId, "push.bulb",
                   [=](DevPlayer& player) -> DevValue { return {{std::to_string(activityId), isLit(player)}}; });
}

int64_t DayOfRun(DevPlayer& player, int32_t activityId) {
    return (player.Now() - RunningActivity(player, activityId)["startTime"].Long()) / DayMs + 1;
}

std::vector<ActivityRun> RotaOf(DevPlayer& player, const std::string& activityId) {
    const DevValue activity = player.Server.Read({"activities", activityId}, player.Kind);
    const DevValue& rota = activity["rota"];
    if (rota.IsNone()) return {};
    const DevValue days = rota.IsList() ? rota : DevValue::List({rota});
    const auto [start, end] = RunOf(activity["element"]);
    const int64_t presentRound = player.Now() / rotaMs;
    std::vector<ActivityRun> runs;
    for (int64_t round = presentRound - 1; round <= presentRound + 1; ++round)
        for (const DevValue& day : days) {
            const int64_t begin = round * rotaMs + day.Long() * DayMs;
            runs.push_back({begin, begin + end - start});
        }
    return runs;
}

void AddActivityHandlers(DevServer& server) {
    server.On("made", EndDaysAtMidnight);
    server.On("login", EndDaysAtMidnight);
    server.On("login", [](DevPlayer& player, const DevValue&) { ListActivities(player); });
    server.On("activity.ends", [](DevPlayer& player, const DevValue& event) {
        EndActivity(player, event["id"]);
        BeginAtOnceAgain(player, event["id"]);
    });
}
