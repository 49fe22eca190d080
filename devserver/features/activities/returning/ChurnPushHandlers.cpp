// "Welcome Back": missions that bring a player back, one of them for days on which he logs in.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

constexpr int32_t churnPushId = 57201;

// Counts a day once: at his login, or at midnight if he plays on.
void CountChurnDay(DevPlayer& player) {
    DevValue& state = ActivityState(player, churnPushId);
    if (std::exchange(state["reported"], player.NextMidnight()) != player.NextMidnight()) state["deeds"]["login"] += 1;
}

}  // namespace

void AddChurnPushHandlers(DevServer& server) {
    server.Handle("back.flow.panel",
                  [](DevPlayer& player, const SFSObject&) { return DevTasks::Missions(player, churnPushId); });
    DevTasks::HandleClaims(server, churnPushId, "back.flow.mission.reward", "ra");
    AtEachMidnight(server, "churnPush", [](DevPlayer& player) {
        if (IsActivityRunning(player, churnPushId)) CountChurnDay(player);
    });
    OnActivityLogin(server, churnPushId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        CountChurnDay(player);
        element["is_first"] = !state["welcomed"].Bool();
    });
    // Only a login shows the welcome, not the beginning of the event while he is online.
    server.On("login", [](DevPlayer& player, const DevValue&) {
        if (IsActivityRunning(player, churnPushId)) ActivityState(player, churnPushId)["welcomed"] = true;
    });
}
