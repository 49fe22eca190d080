/*
 * Makes neighbours act by means of delayed "neighbour.turn" events. Each carries the activity, the
 * name of the event to raise and its data, and TakeTurn raises that event for the player if the
 * activity still runs. Act plans a fixed number of turns and names the neighbour of each in
 * advance; KeepBusy starts a chain in which each turn picks its neighbour and plans the next.
 * AddNeighbourHandlers has to register TakeTurn, or the planned turns come to nothing.
 */
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "social/chat/ChatTypes.h"

namespace {

std::vector<DevPlayer*> NeighboursAmong(std::vector<DevPlayer*> players) {
    std::erase_if(players, [](DevPlayer* each) { return !each->IsNeighbour(); });
    return players;
}

std::vector<DevPlayer*> NeighboursAlliedTo(DevPlayer& player) {
    const DevValue* alliance = DevAlliances::Of(player);
    return alliance ? NeighboursAmong(DevAlliances::Players(player.Server, *alliance)) : std::vector<DevPlayer*>();
}

// The neighbours take turns.
std::string NextNeighbour(DevPlayer& player, const std::vector<DevPlayer*>& others) {
    // One counter serves all events of the player, and its place in the list is the remainder:
    // turn 4 among three neighbours picks index 1. The list must not be empty, or this would
    // divide by zero.
    DevValue& turns = player.Kept["neighbourTurns"];
    const int32_t turn = turns.Int();
    turns += 1;
    return others[turn % others.size()]->GameUid;
}

void TakeTurn(DevPlayer& player, const DevValue& turn) {
    const int32_t activityId = turn["activity"].Int();
    // Also ends a chain, because the next turn is planned only further down.
    if (!IsActivityRunning(player, activityId)) return;
    const std::string event = turn["event"].Text();
    DevValue data = turn["data"];
    if (const double everySeconds = turn["every"].Double(); everySeconds > 0) {
        const std::vector<DevPlayer*> neighbours = DevNeighbours::Around(player);
        DevValue& busySince = ActivityState(player, activityId)["busy"][event];
        // Each chain carries the time at which KeepBusy started it. A turn with another time than
        // the state's belongs to an older chain and stops here, so that two never run side by
        // side.
        if (busySince != turn["since"]) return;  // the event has begun anew since
        // Planned before the look at the neighbours, so that a turn without any is skipped but
        // doesn't break the chain.
        player.Later(everySeconds, "neighbour.turn", turn);
        if (neighbours.empty()) return;  // he is alone on a battlefield
        data["by"] = NextNeighbour(player, neighbours);
    }
    player.Raise(event, data);
}

}  // namespace

std::vector<DevPlayer*> DevNeighbours::Around(DevPlayer& player) {
    return NeighboursAmong(player.Server.Players(DevCrossings::KingdomOf(player)));
}

void DevNeighbours::Act(DevPlayer& player, int32_t activityId, const std::string& event, const Turns& turns,
                        const DevValue& data) {
    const std::vector<DevPlayer*> others = turns.areAllies ? NeighboursAlliedTo(player) : Around(player);
    // Nobody gets two turns from one call, and without neighbours NextNeighbour isn't reached.
    // With the default times and a count of 3, turns come after 5, 13 and 21 seconds; with only
    // two neighbours the third is dropped.
    for (int32_t i = 0; i < std::min<int32_t>(turns.count, std::ssize(others)); ++i)
        player.Later(turns.after + i * turns.pause, "neighbour.turn",
                     {{"activity", activityId},
                      {"event", event},
                      {"data", DevValue::Object().Merge(data).With({{"by", NextNeighbour(player, others)}})}});
}

void DevNeighbours::AnswerCalls(DevServer& server, int32_t activityId, Chat::EnumPostType call,
                                const std::string& event, Turns turns) {
    // Changes the function's own copy, which the handler then captures: whatever the caller has
    // set, only allies answer.
    turns.areAllies = true;
    server.On("chat.said", [=](DevPlayer& player, const DevValue& message) {
        if (message["post"] == DevValue(call) && IsActivityRunning(player, activityId))
            Act(player, activityId, event, turns);
    });
}

void DevNeighbours::KeepBusy(DevPlayer& player, int32_t activityId, const std::string& event, double everySeconds) {
    DevValue& busySince = ActivityState(player, activityId)["busy"][event];
    // A time that is already there means that a chain was started for this state, so calling this
    // at each login doesn't add another.
    if (!busySince.IsNone()) return;
    busySince = player.Now();
    player.Later(everySeconds, "neighbour.turn",
                 {{"activity", activityId}, {"event", event}, {"every", everySeconds}, {"since", busySince}});
}

void DevNeighbours::ActEachDay(DevServer& server, int32_t activityId, const std::string& event, Turns turns) {
    const auto act = [=](DevPlayer& player) {
        DevValue& today = DevTasks::Today(player, ActivityState(player, activityId));
        // Marks the day and reads the earlier mark in one step. Login and midnight may both come
        // here, but only the first of a day acts. The day counts as used even if no neighbour was
        // around.
        if (!std::exchange(today[event], true).Bool()) Act(player, activityId, event, turns);
    };
    OnActivityLogin(server, activityId, [=](DevPlayer& player, DevValue&, DevValue&) { act(player); });
    AtEachMidnight(server, event, [=](DevPlayer& player) {
        if (IsActivityRunning(player, activityId)) act(player);
    });
}

void AddNeighbourHandlers(DevServer& server) { server.On("neighbour.turn", TakeTurn); }
