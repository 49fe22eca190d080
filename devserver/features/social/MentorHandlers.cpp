// Masters with their apprentices. Neighbours become either a while after they were asked.
//
// An apprentice has done "f_c" of a task's "g_c", and has claimed its reward if "r" is set. A master has "c_e" of the
// "m_e" experience that his next level takes.

#include <algorithm>

#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/social/FriendParts.h"
#include "engine/time/DateTime.h"

namespace Friends {

namespace {

DevValue MentorRules(DevPlayer& player) { return player.Server.Read({"mentors"}); }
DevValue& MentorState(DevPlayer& player) { return player.Kept["mentors"]; }
constexpr int32_t masterRole = 1;

// Below, `asMaster` is the role of the other one: he is the player's master, or else his apprentice.
DevValue& RequestsOf(DevPlayer& player, bool asMaster) {
    return MentorState(player)[asMaster ? "asMaster" : "asApprentice"];
}

bool IsBoundTo(DevPlayer& player, const std::string& uid, bool asMaster) {
    const DevValue& state = MentorState(player);
    return asMaster ? state["master"].Text() == uid : state["apprentices"].Contains(uid);
}

DevValue MentorPanel(DevPlayer& player) {
    const DevValue& state = MentorState(player);
    DevPlayer* master = player.Server.FindPlayer(state["master"].Text());
    DevValue panel = MentorRules(player)["rules"];
    panel["master"] = master ? SocialRecord(*master) : DevValue{{"uid", ""}};
    const DevValue fellow = "200009";  // the neighbour who is every master's other apprentice
    // Unless he is the player's own apprentice, or wants to be.
    const bool hasFellow = master && !state["apprentices"].Contains(fellow) && !state["asApprentice"].Contains(fellow);
    panel["fellow_list"] = hasFellow ? SocialRecords(player, DevValue::List({fellow})) : DevValue::List();
    panel["apprentice_list"] = SocialRecords(player, state["apprentices"]);
    return panel;
}

DevValue AsTasks(DevPlayer& player, const DevValue& tasks) {
    DevValue records = DevValue::List();
    for (DevValue task : tasks) {
        const int64_t target = task["g_c"].Long();
        const int64_t done = task.Has("of")
                                 ? DevTasks::Measure(player, task, std::as_const(player.Kept)["quests"]["deeds"])
                                 : MentorState(player)["apprenticesDid"][task["id"].Text()].Long();
        task.Merge({{"f_c", static_cast<int32_t>(std::min(done, target))},
                    {"r", MentorState(player)["claimed"].Contains(task["id"])},
                    {"con", DevValue::List()}});
        records.Add(task);
    }
    return records;
}

DevValue MentorTasks(DevPlayer& player) {
    LetApprenticesWork(player);
    const DevValue rules = MentorRules(player), apprenticeTasks = AsTasks(player, rules["apprenticeTasks"]);
    DevValue &state = MentorState(player), box = rules["box"];
    const auto claimed = std::ranges::count_if(apprenticeTasks, [](const DevValue& task) { return task["r"].Bool(); });
    const int32_t need = rules["levelExp"].Int(), level = state["level"].Int() + 1;
    box.Merge(
        {{"f_c", static_cast<int32_t>(std::min<int64_t>(claimed, box["g_c"].Int()))}, {"r", state["box"].Bool()}});
    return {{"master_task_info",
             {{"master_tasks", AsTasks(player, rules["masterTasks"])},
              {"b_i",
               {{"lv", level},
                {"c_e", std::min(state["exp"].Int(), need)},
                {"m_e", need},
                {"h", "master_level_1"},  // "Instructor"
                {"ra", rules["levelReward"]},
                {"take", false}}}}},  // who claims a level's reward is on the next level at once
            {"apprentice_task_info", {{"apprentice_tasks", apprenticeTasks}, {"big", box}}}};
}

bool CanClaim(const DevValue& task) { return !task["r"].Bool() && task["f_c"].Int() >= task["g_c"].Int(); }

// Tasks only count in a role that he has.
bool HasMentorReward(DevPlayer& player) {
    const DevValue tasks = MentorTasks(player), &state = MentorState(player);
    const DevValue &asMaster = tasks["master_task_info"], &asApprentice = tasks["apprentice_task_info"];
    if (state["apprentices"].Size() > 0) {
        const bool hasRisen = asMaster["b_i"]["c_e"].Int() >= asMaster["b_i"]["m_e"].Int();
        if (hasRisen || std::ranges::any_of(asMaster["master_tasks"], &CanClaim)) return true;
    }
    if (state["master"].Text().empty()) return false;
    return CanClaim(asApprentice["big"]) || std::ranges::any_of(asApprentice["apprentice_tasks"], &CanClaim);
}

// Lights the red dot when a reward begins to wait, whatever has brought it.
void TellMentorReward(DevPlayer& player, const DevValue&) {
    const bool hasReward = HasMentorReward(player);
    DevValue& shownReward = MentorState(player)["toldReward"];
    if (shownReward.Bool() == hasReward) return;
    shownReward = hasReward;
    if (hasReward) player.Push("master.apprentice.push.bulb", DevValue::Object());
}

void OnMentorLogin(DevPlayer& player, const DevValue& none) {
    MentorState(player)["toldReward"] = false;
    TellMentorReward(player, none);
}

DevValue ClaimMasterLevel(DevPlayer& player) {
    DevValue& state = MentorState(player);
    const DevValue rules = MentorRules(player);
    if (state["exp"].Int() < rules["levelExp"].Int()) throw DevError("player_nothing_to_claim");
    state["exp"] -= rules["levelExp"].Int();
    state["level"] += 1;
    return {{"ra", player.Give(FromRecords(rules["levelReward"]))}};
}

DevValue ClaimTask(DevPlayer& player, const SFSObject& body) {
    enum Kind { ApprenticeTask = 1, Box, MasterTask, Level };
    const DevValue panel = MentorTasks(player);
    const int32_t kind = body.EnsureGetInt("type"), id = body.EnsureGetInt("id");
    DevValue& state = MentorState(player);
    const bool isForMasters = kind == MasterTask || kind == Level;
    const bool hasRole = isForMasters ? state["apprentices"].Size() > 0 : !state["master"].Text().empty();
    if (!hasRole) throw DevError("player_nothing_to_claim");
    if (kind == Level) return ClaimMasterLevel(player);
    DevValue tasks = kind == MasterTask ? panel["master_task_info"]["master_tasks"]
                                        : panel["apprentice_task_info"]["apprentice_tasks"];
    const DevValue task = kind == Box ? panel["apprentice_task_info"]["big"] : tasks.Get("id", id);
    if (!CanClaim(task)) throw DevError("player_nothing_to_claim");
    if (kind == Box)
        state["box"] = true;
    else
        state["claimed"].Add(id);
    state["exp"] += task["exp"].Int();
    return {{"ra", player.Give(FromRecords(task["reward"]))}};
}

bool HasRoomFor(DevPlayer& player, bool asMaster) {
    const DevValue& state = MentorState(player);
    return asMaster ? state["master"].Text().empty()
                    : state["apprentices"].Size() < MentorRules(player)["rules"]["mostly_apprentice"].Int();
}

void CheckRoomFor(DevPlayer& player, bool asMaster) {
    // "You can't have more apprentices."
    if (!HasRoomFor(player, asMaster)) throw DevError(asMaster ? "master_exists" : "master_23");
}

void BeginMentorship(DevPlayer& player, const std::string& uid, bool asMaster) {
    LetApprenticesWork(player);
    Forget(RequestsOf(player, asMaster), uid);
    if (IsBoundTo(player, uid, asMaster)) return;
    if (asMaster)
        MentorState(player)["master"] = uid;
    else
        MentorState(player)["apprentices"].Add(uid);
}

// Here each list is named after the player's own role: masters apply to an apprentice.
DevValue TellMentorRequests(DevPlayer& player, const SFSObject&) {
    return {{"apprentice_apply_info", SocialRecords(player, RequestsOf(player, /*asMaster=*/true))},
            {"master_apply_info", SocialRecords(player, RequestsOf(player, /*asMaster=*/false))}};
}

DevValue AnswerMentorRequest(DevPlayer& player, const SFSObject& body) {
    const bool asMaster = body.EnsureGetInt("page_type") == masterRole, accepts = body.EnsureGetInt("type") == 1;
    const std::string uid = OtherPlayerIn(player, body).GameUid;
    if (!accepts) {
        Forget(RequestsOf(player, asMaster), uid);
        return DevValue::Object();
    }
    if (IsBoundTo(player, uid, asMaster))
        return DevValue::Object();  // he had asked him, too, and was accepted meanwhile
    if (!RequestsOf(player, asMaster).Contains(uid)) throw DevError("server_no_such_thing");
    CheckRoomFor(player, asMaster);
    BeginMentorship(player, uid, asMaster);
    return DevValue::Object();
}

DevValue AskMentor(DevPlayer& player, const SFSObject& body) {
    const bool asMaster = body.EnsureGetInt("type") == masterRole;
    const std::string uid = OtherPlayerIn(player, body).GameUid;
    CheckRoomFor(player, asMaster);
    player.Later(20, "mentor.accepted", {{"uid", uid}, {"asMaster", asMaster}});
    return DevValue::Object();
}

// Unless others were faster.
void OnMentorAccepted(DevPlayer& player, const DevValue& data) {
    const bool asMaster = data["asMaster"].Bool();
    if (!HasRoomFor(player, asMaster)) return;
    BeginMentorship(player, data["uid"].Text(), asMaster);
    player.Push("master.apprentice.push.bulb", DevValue::Object());
}

DevValue EndMentorship(DevPlayer& player, const SFSObject& body) {
    DevValue& state = MentorState(player);
    const DevValue rules = MentorRules(player)["rules"], other = SocialRecord(OtherPlayerIn(player, body));
    const bool asMaster = body.EnsureGetInt("type") == masterRole;
    // An apprentice who leaves his master pays the "apprentice_cost", and a master "m_s".
    const int64_t days = rules[asMaster ? "master_leave_days" : "a_l_d"].Long();
    LetApprenticesWork(player);
    const bool wasAway = !other["is_o"].Bool() && player.Now() / 1000 - other["l_t"].Long() > days * 86400;
    // They may have parted already, if the answer to that was lost.
    if (!IsBoundTo(player, other["uid"].Text(), asMaster)) return {{"r_g", player.Gold()}};
    if (!wasAway) player.Take({{EnumRewardType::R_GOLD, rules[asMaster ? "apprentice_cost" : "m_s"].Long()}});
    if (asMaster)
        state["master"] = "";
    else
        Forget(state["apprentices"], other["uid"].Text());
    return {{"r_g", player.Gold()}};
}

// Those who have the level for that role, and are neither his master nor his apprentices. Friends can be.
DevValue SearchMentors(DevPlayer& player, const SFSObject& body) {
    const DevValue &state = MentorState(player), rules = MentorRules(player)["rules"];
    const bool asMaster = body.EnsureGetInt("type") == masterRole;
    const int32_t apart = rules["m_lv_less_a"].Int();
    DevValue found = PlayersCalled(player, 0, body.EnsureGetUtfString("name"));
    found.RemoveIf([&](const DevValue& other) {
        const int32_t level = other["lv"].Int(), above = level - player.MainLevel();
        const bool hasLevel = asMaster ? above >= apart && level >= rules["master_lv_min"].Int()
                                       : above <= -apart && level <= rules["apprentice_lv_max"].Int();
        return !hasLevel || state["master"] == other["uid"] || state["apprentices"].Contains(other["uid"]);
    });
    return {{"info", found}};
}

}  // namespace

// Each apprentice does what a task asks for once in so many "hours".
void LetApprenticesWork(DevPlayer& player) {
    DevValue& state = MentorState(player);
    if (!state.Has("workedUntil")) state["workedUntil"] = player.Now();
    const int64_t hours = (player.Now() - state["workedUntil"].Long()) / DateTime::Hour,
                  before = state["workedHours"].Long();
    state["workedUntil"] += hours * DateTime::Hour;
    state["workedHours"] += hours * state["apprentices"].Size();
    const DevValue rules = MentorRules(player);
    for (const DevValue& task : rules["masterTasks"]) {
        const int64_t each = task["hours"].Long();
        state["apprenticesDid"][task["id"].Text()] += state["workedHours"].Long() / each - before / each;
    }
}

}  // namespace Friends

void AddMentorHandlers(DevServer& server) {
    using namespace Friends;
    server.On("mentor.accepted", OnMentorAccepted);
    server.Handle("master.apprentice.panel", [](DevPlayer& player, const SFSObject&) { return MentorPanel(player); });
    server.On("all.done", TellMentorReward);
    // At the login his client asks only who applies, and takes the red dot from that: so it is told of rewards
    // afterwards.
    server.On("login", [](DevPlayer& player, const DevValue&) { player.Later(8, "mentor.logged_in"); });
    server.On("mentor.logged_in", OnMentorLogin);
    server.Handle("master.apprentice.apply.list.get", TellMentorRequests);
    server.Handle("master.apprentice.task.info",
                  [](DevPlayer& player, const SFSObject&) { return MentorTasks(player); });
    server.Handle("master.apprentice.task.reward", ClaimTask);
    server.Handle("master.apprentice.apply.opt", AnswerMentorRequest);
    server.Handle("master.apprentice.apply.send", AskMentor);
    server.Handle("master.apprentice.relation.remove", EndMentorship);
    server.Handle("master.apprentice.search", SearchMentors);
}
