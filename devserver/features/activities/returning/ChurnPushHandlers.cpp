// "Welcome Back": missions that bring a player back, one of them for days on which he logs in.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

constexpr int32_t churnPushId = 57201;

}  // namespace

void AddChurnPushHandlers(DevServer& server) {
    server.Handle("back.flow.panel",
                  [](DevPlayer& player, const SFSObject&) { return DevTasks::Missions(player, churnPushId); });
    server.Handle("back.flow.mission.reward", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        return {{"ra", DevTasks::Claim(player, churnPushId, body.GetUtfString("id"))}};
    });
    OnActivityLogin(server, churnPushId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        if (state["reported"].Long() != player.NextMidnight()) state["deeds"]["login"] += 1;
        state["reported"] = player.NextMidnight();
        element["is_first"] = !state["welcomed"].Bool();
    });
    // Only a login shows the welcome, not the beginning of the event while he is online.
    server.On("login", [](DevPlayer& player, const DevValue&) {
        if (IsActivityRunning(player, churnPushId)) ActivityState(player, churnPushId)["welcomed"] = true;
    });
}
