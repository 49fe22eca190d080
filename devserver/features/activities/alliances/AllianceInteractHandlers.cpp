// Members who charge each other's battery. His allies answer each call for help, and once a day one of them calls.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "engine/time/DateTime.h"
#include "social/chat/ChatTypes.h"

namespace {

// Two counters drive everything: the battery's own record counts charges over the whole activity,
// for the achievements, and its daily record counts those of today, for the mission. A charge
// comes in through DoCharge or, when an ally answers a call, through BeHelped; both end in
// ChargeBattery. The panel, the claims, the bulb and the mail at the end then work out each reward
// status afresh through ChargeGoal. No status is stored, only the counts and the marks of what was
// taken, so those must be right.
constexpr int32_t allianceInteractId = 57195;

// These numbers go out as "reward_status", so their order matters: 0 means that the reward can be
// claimed, not that nothing was reached.
enum BatteryReward { BatteryFull, BatteryCharging, BatteryTaken };

DevValue& BatteryRules(DevPlayer& player) { return player.Kingdom()["allianceInteract"]; }
DevValue& Battery(DevPlayer& player) { return ActivityState(player, allianceInteractId); }
DevValue& BatteryToday(DevPlayer& player) { return DevTasks::Today(player, Battery(player)); }

// With a goal of 5, 3 charges give progress 3 and BatteryCharging, while 7 give progress 5 and
// BatteryFull. A taken reward stays BatteryTaken whatever the count.
DevValue ChargeGoal(const DevValue& rule, int32_t charges, bool isTaken) {
    const int32_t goal = rule["accomplish"].Int();
    const BatteryReward reward = charges >= goal ? BatteryFull : BatteryCharging;
    return rule.With({{"progress", std::min(charges, goal)}, {"reward_status", isTaken ? BatteryTaken : reward}});
}

// The day's record is passed in rather than looked up, because LeftInBattery asks about a day that
// is already over.
DevValue MissionOfBattery(DevPlayer& player, const DevValue& today) {
    return ChargeGoal(BatteryRules(player)["mission"], today["charges"].Int(), today["taken"].Bool())
        .With({{"id", "today"}});
}

DevValue BatteryPanel(DevPlayer& player) {
    const DevValue &rules = BatteryRules(player), &battery = Battery(player), &today = BatteryToday(player);
    DevValue achievements = DevValue::List();
    for (const DevValue& rule : rules["achievements"])
        achievements.Add(ChargeGoal(rule, battery["charges"].Int(), battery["taken"].Contains(rule["id"])));
    // Without an alliance the count equals the limit, so HasBatteryNews doesn't light the bulb for
    // charges that he can't make.
    return {{"my_times", DevAlliances::Of(player) ? today["own"] : rules["own"]},  // none without an alliance
            {"my_day_limit", rules["own"]},
            {"other_day_limit", rules["others"]},
            {"rh_max", rules["most"]},
            {"cd", rules["pause"]},
            {"flush_time", static_cast<int32_t>(player.NextMidnight() / 1000)},
            {"mission_info", MissionOfBattery(player, today)},
            {"achievements", achievements},
            {"help_info", today["helpers"].IsNone() ? DevValue::List() : today["helpers"]}};
}

void ChargeBattery(DevPlayer& player) {
    BatteryToday(player)["charges"] += 1;
    Battery(player)["charges"] += 1;
}

DevValue DoCharge(DevPlayer& player, const SFSObject& body) {
    const bool isOwn = body.GetUtfString("uid") == player.GameUid;
    if (!isOwn && !DevAlliances::Own(player)["members"].Find("uid", body.GetUtfString("uid")))
        throw DevError("alliance_interact_left");
    // The day's record and the rules use the same two keys, "own" and "others". This is a
    // reference, so the increment below is kept, and a refused charge counts nothing.
    DevValue& times = BatteryToday(player)[isOwn ? "own" : "others"];
    if (times.Int() >= BatteryRules(player)[isOwn ? "own" : "others"].Int()) throw DevError("alliance_interact_enough");
    times += 1;
    if (isOwn) ChargeBattery(player);  // neighbours have no battery
    return {};
}

DevValue TakeMission(DevPlayer& player, const SFSObject&) {
    const DevValue mission = MissionOfBattery(player, BatteryToday(player));
    if (mission["reward_status"].Int() != BatteryFull) throw DevError("quest_not_complete");
    // Marked before the panel is built for the answer, so that it already shows the mission as
    // taken. The mission above is a copy and keeps its reward.
    BatteryToday(player)["taken"] = true;
    const DevValue rewards = player.Give(FromRecords(mission["reward"]));
    return BatteryPanel(player).With({{"ra", rewards}});
}

DevValue TakeAchievement(DevPlayer& player, const SFSObject& body) {
    // Looked up in the panel, so a claim is judged by the same status that he was shown. A second
    // claim finds BatteryTaken and is refused.
    const DevValue achievement = BatteryPanel(player)["achievements"].Get("id", body.GetUtfString("id"));
    if (achievement["reward_status"].Int() != BatteryFull) throw DevError("quest_not_complete");
    Battery(player)["taken"].Add(achievement["id"]);
    return {{"ra", player.Give(FromRecords(achievement["reward"]))}};
}

void BeHelped(DevPlayer& player, const DevValue& data) {
    DevValue& today = BatteryToday(player);
    // Help beyond the day's limit is dropped without an error: it brings neither a charge nor an
    // entry among the helpers.
    if (today["helped"].Int() >= BatteryRules(player)["most"].Int()) return;
    today["helped"] += 1;
    ChargeBattery(player);
    DevPlayer& helper = player.Server.Player(data["by"].Text());
    // There is one entry for each helper. If he helps three times, "t" is 3, and the name and time
    // are those of his latest help.
    DevValue& entry = today["helpers"].Ensure("uid", helper.GameUid);
    entry["t"] += 1;
    entry.Merge({{"uname", helper["user"]["name"]}, {"time", DateTime{player.Now()}.Text("HH:mm")}});
    player.Push("push.sponsor.daily.point", DevValue::Object());
}

void CallForCharges(DevPlayer& player, const DevValue& data) {
    player.Raise("chat.answer", {{"type", Chat::EnumChannelType::Alliance},
                                 {"uid", data["by"]},
                                 {"msg", BatteryRules(player)["call"]},
                                 {"post", Chat::POST_TYPE_ALLIANCE_INTERACT}});
}

bool IsGoalCharged(const DevValue& goal) { return goal["reward_status"].Int() == BatteryFull; }

// The mission of an earlier day lapses, but not that of the last one.
DevRewards LeftInBattery(DevPlayer& player) {
    const DevValue lastDay = std::as_const(Battery(player))["today"];  // as it was: a new day has begun with the end
    // If he last played on an earlier day, its record ran out before the activity did, and its
    // mission isn't paid.
    const bool wasLastDay = lastDay["until"].Long() >= RunningActivity(player, allianceInteractId)["endTime"].Long();
    // This must come after the last day was copied, as the panel goes through BatteryToday, which
    // may begin a new day.
    DevValue goals = BatteryPanel(player)["achievements"];
    if (wasLastDay) goals.Add(MissionOfBattery(player, lastDay));
    // The filter leaves out what he has already claimed, so nothing is paid twice.
    return RewardsOf(goals, "reward", IsGoalCharged);
}

// He can charge his battery or claim something.
bool HasBatteryNews(DevPlayer& player) {
    const DevValue panel = BatteryPanel(player);
    return panel["my_times"].Int() < panel["my_day_limit"].Int() || IsGoalCharged(panel["mission_info"]) ||
           std::ranges::any_of(panel["achievements"], IsGoalCharged);
}

}  // namespace

void AddAllianceInteractHandlers(DevServer& server) {
    server.Handle("sponsor.daily.panel", [](DevPlayer& player, const SFSObject&) { return BatteryPanel(player); });
    server.Handle("sponsor.daily.doing", DoCharge);
    server.Handle("sponsor.daily.take.mission", TakeMission);
    server.Handle("sponsor.daily.take.achievement", TakeAchievement);
    MailWhatIsLeft(server, allianceInteractId, LeftInBattery);
    KeepBulb(server, allianceInteractId, HasBatteryNews);
    DevNeighbours::ActEachDay(server, allianceInteractId, "sponsor.calls", {.after = 30, .areAllies = true});
    server.On("sponsor.calls", CallForCharges);
    server.On("sponsor.helped", BeHelped);
    server.On("alliance.joined", [](DevPlayer& player, const DevValue&) {
        if (IsActivityRunning(player, allianceInteractId)) player.Push("push.sponsor.daily.point", DevValue::Object());
    });
    server.On("alliance.left", [](DevPlayer& player, const DevValue&) {  // alone, he can't charge
        if (IsActivityRunning(player, allianceInteractId))
            player.Push("push.bulb", {{std::to_string(allianceInteractId), HasBatteryNews(player)}});
    });
    // The post type must be the one that CallForCharges sends, and the event the one that BeHelped
    // handles.
    DevNeighbours::AnswerCalls(server, allianceInteractId, Chat::POST_TYPE_ALLIANCE_INTERACT, "sponsor.helped",
                               {.count = 3});
}
