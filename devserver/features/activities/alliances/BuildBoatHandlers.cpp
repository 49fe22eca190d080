// The building of the alliance's boat. Each member has one task at a time; allies help with it, and all work on the
// same bar. The rewards of tasks open cards of a board, among them the great prize that he has chosen.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "social/chat/ChatTypes.h"

namespace {
namespace Building {

constexpr int32_t boatId = 57189;

const DevValue& Rules(DevPlayer& player) { return std::as_const(player.Kingdom())["buildBoat"]; }
DevValue& BoatState(DevPlayer& player) { return ActivityState(player, boatId); }

// The last day is for rewards alone.
int64_t RewardTime(DevPlayer& player) { return RunningActivity(player, boatId)["endTime"].Long() - DayMs; }

DevValue AsHelper(DevPlayer& player) {
    return {{"uid", player.GameUid}, {"name", player["user"]["name"]}, {"picVer", player["user"]["picVer"]}};
}

DevValue AsRequest(DevPlayer& member, int32_t helpersNeeded = 3) {
    return AsHelper(member).With({{"need_help", helpersNeeded}, {"help", DevValue::List()}});
}

// Two members have asked for help before him, and all have built as far as "begun" in the first two hours, by tens as
// tasks do.
DevValue& AllianceBoat(DevPlayer& player) {
    DevValue& boat = AllianceActivityState(player, boatId);
    if (boat.Has("requests")) return boat;
    const int64_t start = RunningActivity(player, boatId)["startTime"].Long();
    boat.Merge({{"score", EarnedSoFar(player, {start, start + 2 * HourMs}, Rules(player)["begun"].Long()) / 10 * 10},
                {"requests", DevValue::List()}});
    for (DevPlayer* member : DevAlliances::Players(player.Server, DevAlliances::Own(player)))
        if (member->IsNeighbour() && boat["requests"].Size() < 2) boat["requests"].Add(AsRequest(*member));
    return boat;
}

// ---- his task ----

void DrawTask(DevPlayer& player) {
    DevValue& state = BoatState(player);
    state["tasks"] = DevValue::List();
    AllianceBoat(player)["requests"].RemoveWhere("uid", player.GameUid);
    if (state["done"].Int() >= Rules(player)["tasks"].Int() || player.Now() >= RewardTime(player)) return;
    const DevValue& pool = Rules(player)["pool"];
    state["drawn"] += 1;
    const DevValue task = pool.At((state["drawn"].Int() - 1) % pool.Size());
    state["tasks"].Add(DevTasks::FromNow(player, boatId, task.With({{"id", state["drawn"].Int()}})));
}

DevValue TellPanel(DevPlayer& player, const SFSObject&) {
    DevValue &state = BoatState(player), &boat = AllianceBoat(player);
    if (!state.Has("drawn")) DrawTask(player);
    const DevValue& rules = Rules(player);
    DevValue panel{{"al_score", boat["score"].Long()},
                   {"al_full_score", rules["goal"].Long()},
                   {"item_id", rules["item"]},
                   {"task_limit", rules["tasks"]},
                   {"task_com_count", state["done"].Int()},
                   {"refresh_count", state["refreshed"].Int()},
                   {"refresh_limit", rules["refreshes"]},
                   {"apply_help_count", state["asked"].Int()},
                   {"apply_help_limit", rules["calls"]},
                   {"reward_time", RewardTime(player)},
                   {"al_ra", AsRecords(FromRecords(rules["reward"]))},
                   {"al_ra_receive", state["paid"].Bool()}};
    if (const DevValue* request = boat["requests"].Find("uid", player.GameUid))
        panel.Merge({{"is_in_help", true}, {"help_count", (*request)["help"].Size()}});
    if (player.Now() >= RewardTime(player)) return panel;  // a complete task is paid by mail at the end
    for (const DevValue& task : DevTasks::Of(player, boatId))
        panel["task"] = task.Only({"id", "type", "des", "score", "level", "need_help"})
                            .With({{"com_status", task["num"]},
                                   {"goal_status", task["goal"]},
                                   {"ra", AsRecords(FromRecords(task["reward"]))}});
    return panel;
}

// With enough helpers his task needn't be complete.
bool IsHelped(const DevValue& panel) { return panel["help_count"].Int() >= panel["task"]["need_help"].Int(); }

bool IsTaskDone(const DevValue& panel) {
    const DevValue& task = panel["task"];
    return !task.IsNone() && (task["com_status"].Long() >= task["goal_status"].Long() || IsHelped(panel));
}

DevValue Refresh(DevPlayer& player, const SFSObject& body) {
    DevValue& state = BoatState(player);
    const DevValue panel = TellPanel(player, body);
    if (IsTaskDone(panel)) throw DevError("boat_claim_first");  // "This task is done. Claim its..."
    // After the launch there is none to replace, and a complete one waits for its mail.
    if (state["refreshed"].Int() >= Rules(player)["refreshes"].Int() || panel["task"].IsNone())
        throw DevError("shengdanshangdian_18");  // "Limit reached"
    DrawTask(player);
    state["refreshed"] += 1;
    return TellPanel(player, body);
}

DevValue Claim(DevPlayer& player, const SFSObject& body) {
    DevValue& state = BoatState(player);
    const DevValue panel = TellPanel(player, body);
    const DevValue& task = panel["task"];
    if (task.IsNone()) throw DevError("quest_not_complete");
    const DevValue rewards =
        IsHelped(panel) ? player.Give(FromRecords(task["ra"])) : DevTasks::Claim(player, boatId, task["id"]);
    state["done"] += 1;
    AllianceBoat(player)["score"] += task["score"].Long();
    DrawTask(player);
    return TellPanel(player, body).With({{"ra", rewards}});
}

// Empty unless it waits for him.
DevRewards TakeAllianceReward(DevPlayer& player) {
    if (!DevAlliances::Of(player) || AllianceBoat(player)["score"].Long() < Rules(player)["goal"].Long() ||
        std::exchange(BoatState(player)["paid"], true).Bool())
        return {};
    return FromRecords(Rules(player)["reward"]);
}

// Complete tasks are paid with those of all events (DevTasks.h); one that his allies have helped with needn't be
// complete.
DevRewards TakeLeft(DevPlayer& player) {
    DevRewards unclaimed = TakeAllianceReward(player);
    if (!DevAlliances::Of(player)) return unclaimed;
    const DevValue* request = AllianceBoat(player)["requests"].Find("uid", player.GameUid);
    if (!request || (*request)["help"].Size() < (*request)["need_help"].Int()) return unclaimed;
    Append(unclaimed, RewardsOf(DevTasks::Of(player, boatId), "reward",
                                [](const DevValue& task) { return task["state"].Int() == DevTasks::Running; }));
    return unclaimed;
}

DevValue ClaimAllianceReward(DevPlayer& player, const SFSObject&) {
    const DevRewards rewards = TakeAllianceReward(player);
    if (rewards.empty()) throw DevError("quest_not_complete");
    return {{"ra", player.Give(rewards)}};
}

// The same as what lights the red dot in the client, for who has seen the page.
bool WaitsForHim(DevPlayer& player) {
    if (!BoatState(player).Has("drawn") || !DevAlliances::Of(player)) return false;
    const DevValue panel = TellPanel(player, {});
    const DevValue& rules = Rules(player);
    return IsTaskDone(panel) ||
           (!panel["al_ra_receive"].Bool() && panel["al_score"].Long() >= panel["al_full_score"].Long()) ||
           player.Count(EnumRewardType::R_GOODS, rules["item"].Int()) >= rules["cut_num"].Int();
}

// ---- help ----

DevValue TellRequests(DevPlayer& player, const SFSObject&) { return {{"wait_help", AllianceBoat(player)["requests"]}}; }

DevValue AskForHelp(DevPlayer& player, const SFSObject& body) {
    DevValue& state = BoatState(player);
    const DevValue panel = TellPanel(player, body);
    if (panel["task"].IsNone() || panel["is_in_help"].Bool() || state["asked"].Int() >= Rules(player)["calls"].Int())
        throw DevError("buildboat_44");  // "You can't ask for more help."
    state["asked"] += 1;
    AllianceBoat(player)["requests"].Add(AsRequest(player, panel["task"]["need_help"].Int()));
    return {};
}

// The reply doesn't name him: his client knows. Some time later another member needs help.
DevValue Help(DevPlayer& player, const SFSObject& body) {
    const DevValue reply = TellRequests(player, body);
    DevValue& request = AllianceBoat(player)["requests"].Get("uid", body.GetUtfString("uid"));
    if (request["uid"].Text() == player.GameUid || request["help"].Size() >= request["need_help"].Int() ||
        request["help"].Find("uid", player.GameUid))
        throw DevError("boat_race_helped");
    request["help"].Add(AsHelper(player));
    DevNeighbours::Act(player, boatId, "build.boat.asked", {.after = 20, .areAllies = true});
    return reply;
}

void AskHim(DevPlayer& player, const DevValue& data) {
    if (!DevAlliances::Of(player) || player.Now() >= RewardTime(player)) return;  // then nobody has a task
    DevValue& requests = AllianceBoat(player)["requests"];
    requests.RemoveWhere("uid", data["by"]);
    requests.Add(AsRequest(player.Server.Player(data["by"].Text())));
    player.Push("push.build.boat.reward", DevValue::Object());
}

void TakeHelp(DevPlayer& player, const DevValue& data) {
    if (!DevAlliances::Of(player)) return;
    DevValue* request = AllianceBoat(player)["requests"].Find("uid", player.GameUid);
    if (!request || (*request)["help"].Size() >= (*request)["need_help"].Int()) return;
    (*request)["help"].Add(AsHelper(player.Server.Player(data["by"].Text())));
    player.Push("push.build.boat.reward", DevValue::Object());
}

// ---- the board ----

// "low" and "high" count what was drawn of each small and each great prize. A new cycle begins without "wanted",
// "opened" and "low".
DevValue& Board(DevPlayer& player) { return BoatState(player)["board"]; }

DevValue Pool(DevPlayer& player, const char* kind) {
    DevValue pool = DevValue::List();
    for (const DevValue& entry : Rules(player)[kind])
        pool.Add(entry.Only({"id", "total"})
                     .With({{"taken", Board(player)[kind][entry["id"].Text()].Int()},
                            {"ra", AsRecords(FromRecords(entry["reward"]))}}));
    return pool;
}

DevValue TellBoard(DevPlayer& player, const SFSObject&) {
    const DevValue& board = Board(player);
    DevValue panel = Rules(player).Only({"cut_num", "min_times"});
    panel.Merge(
        {{"item_id", Rules(player)["item"]}, {"low_lot", Pool(player, "low")}, {"high_lot", Pool(player, "high")}});
    if (board.Has("wanted")) panel["high_ra"] = panel["high_lot"].Get("id", board["wanted"])["ra"];
    for (const DevValue& card : board["opened"]) {
        const DevValue cardRecord = card.Only({"pos", "id", "ra"});
        if (card["isHigh"].Bool())
            panel["high_taken"] = cardRecord;
        else
            panel["low_taken"].Add(cardRecord);
    }
    return panel;
}

DevValue Choose(DevPlayer& player, const SFSObject& body) {
    const DevValue prize = Pool(player, "high").Get("id", body.GetInt("id"));
    if (Board(player).Has("wanted") || prize["taken"].Int() >= prize["total"].Int())
        throw DevError("buildboat_29");  // "Choose your great prize first."
    Board(player)["wanted"] = prize["id"];
    return {};
}

DevValue PrizesToDraw(DevPlayer& player, bool isHigh) {
    if (isHigh) return DevValue::List({Pool(player, "high").Get("id", Board(player)["wanted"])});
    DevValue prizes = Pool(player, "low");
    prizes.RemoveIf([](const DevValue& prize) { return prize["taken"].Int() >= prize["total"].Int(); });
    return prizes;
}

// The great prize is drawn only once he could begin anew.
DevValue OpenCard(DevPlayer& player, const SFSObject& body) {
    constexpr int32_t places = 25;  // for a great prize and all of the low ones
    const DevValue& rules = Rules(player);
    DevValue& board = Board(player);
    const int32_t pos = body.GetInt("pos"), opened = board["opened"].Size();
    if (!board.Has("wanted") || pos < 0 || pos >= places || board["opened"].Find("pos", pos))
        throw DevError("buildboat_29");  // "Choose your great prize first."
    const bool isHigh = opened + 1 == rules["min_times"].Int();
    const DevValue prizes = PrizesToDraw(player, isHigh);
    const DevValue drawn = prizes.At(opened % std::max(prizes.Size(), 1));
    player.Take({DevReward::Goods(rules["item"].Int(), rules["cut_num"].Int())});
    board[isHigh ? "high" : "low"][drawn["id"].Text()] += 1;
    board["opened"].Add({{"pos", pos}, {"id", drawn["id"]}, {"ra", drawn["ra"]}, {"isHigh", isHigh}});
    return {{"is_high", isHigh}, {"id", drawn["id"]}, {"ra", player.Give(FromRecords(drawn["ra"]))}};
}

// Once he has won all great prizes, the new cards bring all of them again: without one to choose he couldn't begin.
DevValue Reset(DevPlayer& player, const SFSObject&) {
    if (Board(player)["opened"].Size() < Rules(player)["min_times"].Int())
        throw DevError("buildboat_29");  // "Choose your great prize first."
    for (const char* key : {"wanted", "opened", "low"}) Board(player).Remove(key);
    const DevValue prizes = Pool(player, "high");
    if (std::ranges::all_of(prizes, [](const DevValue& prize) { return prize["taken"].Int() >= prize["total"].Int(); }))
        Board(player).Remove("high");
    return {};
}

// His allies go on by themselves.
void LetAlliesWork(DevPlayer& player, const DevValue&) {
    constexpr int64_t scoreOfATask = 10;
    if (!DevAlliances::Of(player) || player.Now() >= RewardTime(player)) return;
    DevValue& score = AllianceBoat(player)["score"];
    const int64_t goal = Rules(player)["goal"].Long();
    const bool wasReached = score.Long() >= goal;
    score += scoreOfATask;
    if (!wasReached && score.Long() >= goal) player.Push("push.build.boat.reward", DevValue::Object());
}

}  // namespace Building
}  // namespace

void AddBuildBoatHandlers(DevServer& server) {
    using namespace Building;
    server.Handle("build.boat.task.panel", TellPanel);
    server.Handle("build.boat.task.refresh", Refresh);
    server.Handle("build.boat.task.ra", Claim);
    server.Handle("build.boat.al.ra", ClaimAllianceReward);
    MailWhatIsLeft(server, boatId, TakeLeft);
    server.Handle("build.boat.apply.help", AskForHelp);
    server.Handle("build.boat.help.panel", TellRequests);
    server.Handle("build.boat.help", Help);
    server.Handle("build.boat.lottery.panel", TellBoard);
    server.Handle("build.boat.lottery.refresh", Choose);
    server.Handle("build.boat.lottery", OpenCard);
    server.Handle("build.boat.lottery.reset", Reset);

    OnActivityLogin(server, boatId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element["rewardTime"] = RewardTime(player);  // after which nothing counts for his task
        element["bulb"] = WaitsForHim(player);
        DevNeighbours::KeepBusy(player, boatId, "build.boat.works", 300);
    });
    server.On("build.boat.works", LetAlliesWork);
    server.On("build.boat.asked", AskHim);
    server.On("build.boat.helped", TakeHelp);
    DevTasks::PushWhenDone(server, boatId, "push.build.boat.reward");
    DevNeighbours::AnswerCalls(server, boatId, Chat::POST_TYPE_BUILD_BOAT, "build.boat.helped", {.count = 3});
}
