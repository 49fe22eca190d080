// Friends come back with the code that he hands out, and do their tasks one after the other. A neighbour has sent him a
// code of his own.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "engine/text/Format.h"

namespace {

// Runs two sides of a recall from one activity state. On the first, opening the panel sets a
// neighbour going; "recall.returned" enters him as a friend, and "recall.task" then repeats on a
// timer until his tasks are done and his reward can be claimed. On the other, the player types
// someone's code, which is checked and then bound as his "caller". TellRecall turns that state
// into the panel, and its rows also decide what is left for the mail and the bulb.
constexpr int32_t recallId = 57184;

const DevValue& RecallRules(DevPlayer& player) { return std::as_const(player.Kingdom())["recall"]; }

std::string RecallCodeOf(const std::string& uid) { return "KB" + uid; }

DevValue UserOfRecall(DevPlayer& lord) {
    return lord["user"]
        .Only({"name", "pic", "picVer"})
        .With({{"uid", lord.GameUid}, {"sid", DevCrossings::KingdomOf(lord)}});
}

// A friend has done "c_n" of his "a_n" tasks; "r_s" is 1 once the reward for him is claimed.
DevValue TellRecall(DevPlayer& player) {
    const DevValue &state = ActivityState(player, recallId), &rules = RecallRules(player);
    DevValue friends = DevValue::List();
    for (const DevValue& each : state["friends"])
        friends.Add(each.Only({"uid", "c_n", "r_s"})
                        .With({{"a_n", rules["tasks"]},
                               {"rwd", rules["reward"]},
                               {"user_info", UserOfRecall(player.Server.Player(each["uid"].Text()))}}));
    const std::string caller = state["caller"].Text();
    DevValue bound = {{"e_s", caller.empty() ? 0 : 1}};
    // The caller's code and user are added only when a code is bound, so no player is looked up
    // for an empty id.
    if (!caller.empty())
        bound.Merge({{"code", RecallCodeOf(caller)}, {"user_info", UserOfRecall(player.Server.Player(caller))}});
    return {{"code", RecallCodeOf(player.GameUid)},
            {"f_s", state["shared"].Bool() ? 1 : 0},
            {"s_rwd", rules["shareReward"]},
            {"u_info", friends},
            {"display", 1},
            {"mc", bound}};
}

DevValue OpenRecall(DevPlayer& player, const SFSObject&) {
    DevValue& state = ActivityState(player, recallId);
    // Only the first opening sets the neighbours going; later ones just tell the panel.
    if (!std::exchange(state["called"], true).Bool())
        DevNeighbours::Act(player, recallId, "recall.returned", {.count = 2, .after = 20, .pause = 40});
    return TellRecall(player);
}

DevValue ClaimForFriend(DevPlayer& player, const SFSObject& body) {
    DevValue& each = ActivityState(player, recallId)["friends"].Get("uid", body.GetUtfString("uid"));
    // With 3 tasks, a friend at "c_n" 2 is refused and one at 3 is paid, but only while "r_s"
    // isn't 1.
    if (each["r_s"].Int() == 1 || each["c_n"].Int() < RecallRules(player)["tasks"].Int())
        throw DevError("recall_refused");
    // Marked before TellRecall, so that the answer already shows this friend as claimed.
    each["r_s"] = 1;
    return TellRecall(player).With({{"rwd", player.Give(FromRecords(RecallRules(player)["reward"]))}});
}

// Pays the same reward for each friend who has done all his tasks.
DevRewards LeftForFriends(DevPlayer& player) {
    // Works on the told rows rather than the state, because TellRecall is what adds "a_n" and
    // "rwd" to each friend.
    return RewardsOf(TellRecall(player)["u_info"], "rwd", [](const DevValue& each) {
        return each["r_s"].Int() == 0 && each["c_n"].Int() >= each["a_n"].Int();
    });
}

// Only the first time is rewarded.
DevValue ShareRecall(DevPlayer& player, const SFSObject&) {
    if (std::exchange(ActivityState(player, recallId)["shared"], true).Bool()) throw DevError("recall_refused");
    return {{"rwd", player.Give(FromRecords(RecallRules(player)["shareReward"]))}};
}

// The friend whose code he has typed; none for a wrong code, or his own.
DevPlayer* OwnerOfCode(DevPlayer& player, const SFSObject& body) {
    // Builds each candidate's code and compares it whole: "KB12" finds the player whose id is
    // "12". Only players listed for his own kingdom are tried, so any other code counts as wrong.
    for (DevPlayer* each : player.Server.Players(DevCrossings::KingdomOf(player)))
        if (each != &player && RecallCodeOf(each->GameUid) == body.EnsureGetUtfString("code")) return each;
    return nullptr;
}

// "s": 0 for a friend's code, 1 for his own, 2 for a wrong one.
DevValue CheckRecallCode(DevPlayer& player, const SFSObject& body) {
    // His own code must be tested first, since OwnerOfCode skips him and the answer would be 2.
    if (body.EnsureGetUtfString("code") == RecallCodeOf(player.GameUid)) return {{"s", 1}};
    const DevPlayer* owner = OwnerOfCode(player, body);
    return owner ? DevValue{{"s", 0}, {"name", owner->Data["user"]["name"]}} : DevValue{{"s", 2}};
}

DevValue BindRecallCode(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, recallId);
    const DevPlayer* owner = OwnerOfCode(player, body);
    // Only one code can be bound in an activity state; a second is refused, even if it is the same
    // one.
    if (!owner || !state["caller"].Text().empty()) throw DevError("recall_refused");
    state["caller"] = owner->GameUid;
    return TellRecall(player);
}

void SendCodeOfNeighbour(DevPlayer& player, DevValue& state) {
    // The flag is set before neighbours are looked for, so this is tried once per activity state,
    // whether or not a letter goes out.
    if (std::exchange(state["written"], true).Bool()) return;
    const std::vector<DevPlayer*> neighbours = DevNeighbours::Around(player);
    if (neighbours.empty()) return;
    const std::string code = RecallCodeOf(neighbours.front()->GameUid);
    DevMails::Deliver(player, Mail::EnumMailType::MAIL_SYSTEM,
                      {{"title", ActivityName(recallId)}, {"contents", "recall_mail|" + code}});
}

// The first task of a friend who has come back begins a moment later, and so does each next one.
void AwaitFriendsTask(DevPlayer& player, const DevValue& uid) {
    constexpr double secondsOfATask = 30;
    // The friend's id travels in "by", from which FriendDoesTask learns whose task it was.
    player.Later(secondsOfATask, "recall.task", {{"by", uid}});
}

void FriendReturns(DevPlayer& player, const DevValue& data) {
    // The event may have ended since this was scheduled, and then nothing is recorded.
    if (!IsActivityRunning(player, recallId)) return;
    // The counts are set to zero even if the friend is already listed, so his tasks begin anew.
    ActivityState(player, recallId)["friends"].Ensure("uid", data["by"].Text()).Merge({{"c_n", 0}, {"r_s", 0}});
    AwaitFriendsTask(player, data["by"]);
}

void FriendDoesTask(DevPlayer& player, const DevValue& data) {
    if (!IsActivityRunning(player, recallId)) return;
    DevValue& each = ActivityState(player, recallId)["friends"].Ensure("uid", data["by"].Text());
    each["c_n"] += 1;
    // With 3 tasks, the first and second each schedule the next, and the third lights the bulb and
    // ends the chain.
    if (each["c_n"].Int() < RecallRules(player)["tasks"].Int())
        AwaitFriendsTask(player, data["by"]);
    else
        player.Push("push.veteran.call.back.bulb", {});
}

}  // namespace

void AddRecallFriendHandlers(DevServer& server) {
    server.Handle("veteran.call.back.panel.get", OpenRecall);
    server.Handle("veteran.call.back.rewarded", ClaimForFriend);
    MailWhatIsLeft(server, recallId, LeftForFriends);
    server.Handle("veteran.call.back.share", ShareRecall);
    server.Handle("come.back.enter.code.check", CheckRecallCode);
    server.Handle("veteran.come.back.code.enter", BindRecallCode);
    server.On("recall.returned", FriendReturns);
    server.On("recall.task", FriendDoesTask);
    OnActivityLogin(server, recallId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        // The bulb is lit while the reward for sharing is open or a friend's finished tasks are
        // unpaid.
        element["bulb"] = !state["shared"].Bool() || !LeftForFriends(player).empty();
        SendCodeOfNeighbour(player, state);
    });
}
