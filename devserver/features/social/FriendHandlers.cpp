// Friends with their points and market, and masters with their apprentices. Neighbours become friends, masters or
// apprentices a while after they were asked, and each day one asks by himself.
//
// An apprentice has done "f_c" of a task's "g_c", and has claimed its reward if "r" is set. A master has "c_e" of the
// "m_e" experience that his next level takes. Goods of the market cost "n" points, and need a main building of level
// "b_lv".

#include <algorithm>

#include "devserver/DevHandlers.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/social/BlockListHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "engine/text/Utf.h"
#include "engine/time/DateTime.h"

namespace {

DevValue FriendRules(DevPlayer& player) { return player.Server.Read({"friends"}); }
DevValue& FriendState(DevPlayer& player) { return player.Kept["friends"]; }

// A player's data in lists.
DevValue SocialRecord(DevPlayer& other) {
    const DevValue info = PublicInfo(other);
    const DevValue* alliance = DevAlliances::Of(other);
    return {{"uid", other.GameUid},
            {"name", info["name"]},
            {"pic", info["pic"]},
            {"picVer", info["picVer"]},
            {"abbr", info["abbr"].Text()},
            {"icon", alliance ? (*alliance)["icon"].Text() : ""},
            {"sid", DevCrossings::KingdomOf(other)},
            {"p", info["power"].Long()},
            {"lv", other.MainLevel()},
            {"is_o", int32_t{info["online"].Bool()}},
            {"l_t", static_cast<int32_t>(info["offLineTime"].Long() / 1000)}};
}

DevValue SocialRecords(DevPlayer& player, const DevValue& uids) {
    DevValue records = DevValue::List();
    for (const DevValue& uid : uids)
        if (DevPlayer* other = player.Server.FindPlayer(uid.Text())) records.Add(SocialRecord(*other));
    return records;
}

void Forget(DevValue& uids, const std::string& uid) {
    uids.RemoveIf([&](const DevValue& each) { return each.Text() == uid; });
}

DevPlayer& OtherPlayerIn(DevPlayer& player, const SFSObject& body) {
    DevPlayer* other = player.Server.FindPlayer(body.EnsureGetUtfString("uid"));
    if (!other || other == &player) throw DevError("block_list_no_such_player");
    return *other;
}

// ---- friends and their points ----

// Each day friends give anew, and the market is full again.
void BeginFriendDay(DevPlayer& player) {
    DevValue& state = FriendState(player);
    if (state["day"].Long() == player.NextMidnight()) return;
    const bool isFirst = !state.Has("day");
    state.Merge({{"day", player.NextMidnight()}, {"gave", 0}, {"took", 0}});
    state["goods"] = FriendRules(player)["goods"];
    for (DevValue& each : state["list"]) {
        if (!isFirst) each["given"] = 1;  // the first day is as the files say
        each["gave"] = 0;
        each["took"] = 0;
    }
}

bool HasPointToTake(DevPlayer& player) {
    BeginFriendDay(player);
    const DevValue& state = FriendState(player);
    return state["took"].Int() < FriendRules(player)["mostTaken"].Int() &&
           std::ranges::any_of(
               state["list"], [](const DevValue& each) { return each["given"].Bool() && !each["took"].Bool(); });
}

DevValue FriendPanel(DevPlayer& player) {
    BeginFriendDay(player);
    DevValue &state = FriendState(player), friends = DevValue::List();
    const DevValue rules = FriendRules(player);
    // "r_f": 1 when a friend's point waits, 2 once it was taken.
    for (const DevValue& each : state["list"])
        if (DevPlayer* other = player.Server.FindPlayer(each["uid"].Text()))
            friends.Add(SocialRecord(*other).With(
                {{"s_f", each["gave"].Int()}, {"r_f", each["took"].Bool() ? 2 : each["given"].Int()}}));
    std::string kingdoms;
    for (const int32_t id : player.Server.KingdomIds()) kingdoms += (kingdoms.empty() ? "" : "|") + std::to_string(id);
    return {{"r_n", state["points"].Long()},
            {"f_n_m", rules["most"]},
            {"f_n_c", friends.Size()},
            {"f_a", state["requests"].Size()},
            {"p_s_m", rules["mostGiven"]},
            {"p_r_m", rules["mostTaken"]},
            {"p_s_c", state["gave"].Int()},
            {"o_r_c", state["took"].Int()},
            {"param", rules["mostGiven"].Text() + "|" + rules["mostTaken"].Text()},
            {"f_array", friends},
            {"server", kingdoms}};
}

void GivePoint(DevPlayer& player, DevValue& to) {
    BeginFriendDay(player);  // his page may have been open since yesterday
    DevValue& state = FriendState(player);
    if (to["gave"].Bool() || state["gave"].Int() >= FriendRules(player)["mostGiven"].Int()) return;
    to["gave"] = 1;
    state["gave"] += 1;
}

void TakePoint(DevPlayer& player, DevValue& from) {
    BeginFriendDay(player);
    DevValue& state = FriendState(player);
    const bool isThere = from["given"].Bool() && !from["took"].Bool();
    if (!isThere || state["took"].Int() >= FriendRules(player)["mostTaken"].Int()) return;
    from["took"] = 1;
    state["took"] += 1;
    state["points"] += 1;
}

void MakeFriends(DevPlayer& player, const std::string& uid) {
    DevValue& state = FriendState(player);
    Forget(state["requests"], uid);
    if (!state["list"].Find("uid", uid) && state["list"].Size() < FriendRules(player)["most"].Int())
        state["list"].Add({{"uid", uid}, {"given", 1}, {"gave", 0}, {"took", 0}});
}

// Finds players by a part of their names, except those on his black list.
DevValue PlayersCalled(DevPlayer& player, int32_t kingdom, const std::string& name) {
    const DevValue& state = FriendState(player);
    DevValue records = DevValue::List();
    for (DevPlayer* other : player.Server.Players(kingdom)) {
        const std::string searched = LowerAscii(name), playerName = LowerAscii((*other)["user"]["name"].Text());
        if (other != &player && !state["black"].Contains(other->GameUid) &&
            playerName.find(searched) != playerName.npos)
            records.Add(SocialRecord(*other));
    }
    return records;
}

// Whom he could ask to be his friends.
DevValue Strangers(DevPlayer& player, int32_t kingdom, const std::string& name = "") {
    const DevValue& friends = std::as_const(FriendState(player))["list"];
    DevValue found = PlayersCalled(player, kingdom, name);
    found.RemoveIf([&](const DevValue& other) { return friends.Find("uid", other["uid"]) != nullptr; });
    return found;
}

// On each day that he plays, one neighbour asks to be his friend.
void AwaitRequest(DevPlayer& player) {
    constexpr double aWhile = 300;
    DevValue& awaited = FriendState(player)["awaited"];
    if (awaited.Long() == player.NextMidnight()) return;
    awaited = player.NextMidnight();
    player.Later(aWhile, "friend.asked");
}

void OnFriendAsks(DevPlayer& player, const DevValue&) {
    DevValue& requests = FriendState(player)["requests"];
    for (const DevValue& stranger : Strangers(player, DevCrossings::KingdomOf(player))) {
        if (requests.Contains(stranger["uid"])) continue;
        requests.Add(stranger["uid"]);
        return player.Push("push.friend.apply.count", {{"c", requests.Size()}});
    }
}

void OnFriendAccepted(DevPlayer& player, const DevValue& data) {
    DevValue& state = FriendState(player);
    if (state["black"].Contains(data["uid"])) return;  // he thinks otherwise by now
    const bool hadAskedHim = state["requests"].Contains(data["uid"]);
    MakeFriends(player, data["uid"].Text());
    if (hadAskedHim) player.Push("push.friend.apply.count", {{"c", state["requests"].Size()}});
    player.Push("push.friend.point.count", DevValue::Object());  // he begins with a point
}

DevValue AskFriend(DevPlayer& player, const SFSObject& body) {
    player.Later(20, "friend.accepted", {{"uid", OtherPlayerIn(player, body).GameUid}});
    return DevValue::Object();
}

void AcceptFriend(DevPlayer& player, const std::string& uid) {
    const DevValue& state = FriendState(player);
    if (state["list"].Find("uid", uid)) return;  // he had asked him, too, and was accepted meanwhile
    if (!state["requests"].Contains(uid)) throw DevError("server_no_such_thing");
    // "You can't have more friends." Somebody whom he had asked may have taken the last place meanwhile.
    if (state["list"].Size() >= FriendRules(player)["most"].Int()) throw DevError("friend_system_26");
    MakeFriends(player, uid);
}

DevValue TellFriendRequests(DevPlayer& player, const SFSObject&) {
    return {{"f_a", SocialRecords(player, FriendState(player)["requests"])}};
}

DevValue SuggestFriends(DevPlayer& player, const SFSObject&) {
    return {{"r_a", Strangers(player, DevCrossings::KingdomOf(player))}};
}

DevValue SearchFriends(DevPlayer& player, const SFSObject& body) {
    return {{"s_f_a", Strangers(player, body.EnsureGetInt("s"), body.EnsureGetUtfString("name"))}};
}

DevValue GiveFriendPoint(DevPlayer& player, const SFSObject& body) {
    GivePoint(player, FriendState(player)["list"].Get("uid", body.EnsureGetUtfString("uid")));
    return FriendPanel(player).Only({"r_n", "p_s_c"});
}

DevValue TakeFriendPoint(DevPlayer& player, const SFSObject& body) {
    TakePoint(player, FriendState(player)["list"].Get("uid", body.EnsureGetUtfString("uid")));
    return FriendPanel(player).Only({"r_n", "o_r_c"});
}

DevValue GiveAndTakeAllPoints(DevPlayer& player, const SFSObject&) {
    for (DevValue& each : FriendState(player)["list"]) {
        GivePoint(player, each);
        TakePoint(player, each);
    }
    return FriendPanel(player);
}

void PutOnBlackList(DevPlayer& player, const std::string& uid) {
    DevValue& state = FriendState(player);
    if (state["black"].Contains(uid)) return;
    // "Your black list is full."
    if (state["black"].Size() >= FriendRules(player)["mostBlack"].Int()) throw DevError("friend_system_29");
    state["black"].Add(uid);
    state["list"].RemoveWhere("uid", uid);
    Forget(state["requests"], uid);
    BlockInChat(player, uid);
}

DevValue TellBlackList(DevPlayer& player, const SFSObject&) {
    return {{"b_f_a", SocialRecords(player, FriendState(player)["black"])}};
}

DevValue TakeOffBlackList(DevPlayer& player, const SFSObject& body) {
    const std::string uid = body.EnsureGetUtfString("uid");
    Forget(FriendState(player)["black"], uid);
    player["chatShield"].RemoveWhere("other", uid);
    return TellBlackList(player, body);
}

DevValue TellFriendStore(DevPlayer& player, const SFSObject&) {
    BeginFriendDay(player);
    return {{"r_t", static_cast<int32_t>(player.NextMidnight() / 1000)}, {"item_array", FriendState(player)["goods"]}};
}

DevValue BuyGoods(DevPlayer& player, const SFSObject& body) {
    BeginFriendDay(player);
    DevValue& state = FriendState(player);
    DevValue& goods = state["goods"].Get("id", body.EnsureGetUtfString("id"));
    const int32_t count = body.EnsureGetInt("c");
    if (count < 1 || count > goods["c"].Int()) throw DevError("163161");     // "Sold out"
    if (player.MainLevel() < goods["b_lv"].Int()) throw DevError("164902");  // "Your Command Center is too small..."
    const int64_t price = int64_t{goods["n"].Int()} * count;
    if (state["points"].Long() < price) throw DevError("friend_points_lacking");
    state["points"] -= price;
    goods["c"] -= count;
    return {{"c", goods["c"]},
            {"r_n", state["points"].Long()},
            {"rwd", player.Give(Multiplied(FromRecords(goods["item"]), count))}};
}

// ---- masters and apprentices ----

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

void TellFriendsAtLogin(DevPlayer& player, const DevValue&) {
    LetApprenticesWork(player);
    AwaitRequest(player);
    const DevValue rules = FriendRules(player);
    const DevValue& state = FriendState(player);
    player["friend"] = {{"f_n_m", rules["most"]},          {"f_n_c", state["list"].Size()},
                        {"b_n_m", rules["mostBlack"]},     {"b_n_c", state["black"].Size()},
                        {"f_a", state["requests"].Size()}, {"bulb", HasPointToTake(player)}};
}

}  // namespace

void AddFriendHandlers(DevServer& server) {
    server.On("login", TellFriendsAtLogin);
    AtEachMidnight(server, "friends", [](DevPlayer& player) {
        if (HasPointToTake(player)) player.Push("push.friend.point.count", DevValue::Object());
    });
    server.On("friend.accepted", OnFriendAccepted);
    server.On("friend.asked", OnFriendAsks);
    server.On("mentor.accepted", &OnMentorAccepted);

    const auto act = [&server](const char* command, void (*deed)(DevPlayer&, const std::string&)) {
        server.Handle(command, [deed](DevPlayer& player, const SFSObject& body) {
            deed(player, OtherPlayerIn(player, body).GameUid);
            return FriendPanel(player);
        });
    };
    server.Handle("friend.panel.info.get", [](DevPlayer& player, const SFSObject&) { return FriendPanel(player); });
    act("friend.agree", AcceptFriend);
    act("friend.delte",
        [](DevPlayer& player, const std::string& uid) { FriendState(player)["list"].RemoveWhere("uid", uid); });
    act("friend.reject",
        [](DevPlayer& player, const std::string& uid) { Forget(FriendState(player)["requests"], uid); });
    act("friend.pull.black", PutOnBlackList);
    server.Handle("friend.give.friend.point", GiveFriendPoint);
    server.Handle("friend.reveive.friend.point", TakeFriendPoint);
    server.Handle("friend.all.receive.send", GiveAndTakeAllPoints);

    server.Handle("friend.apply", AskFriend);
    server.Handle("friend.apply.list.get", TellFriendRequests);
    server.Handle("friend.recommand", SuggestFriends);
    server.Handle("friend.search", SearchFriends);

    server.Handle("friend.black.list.get", TellBlackList);
    server.Handle("friend.black.list.remove", TakeOffBlackList);

    server.Handle("friend.store.panel.get", TellFriendStore);
    server.Handle("friend.store.item.buy", BuyGoods);

    server.Handle("master.apprentice.panel", [](DevPlayer& player, const SFSObject&) { return MentorPanel(player); });
    server.On("all.done", &TellMentorReward);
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
