// The growth tasks, in groups with boxes.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

// Joins two levels of rewards: single tasks, claimed through DevTasks, and boxes that open by the
// number of finished tasks in their group. GrowthGroups works out that number at each call, and
// the panel, the opening of a box, the mail at the end and the login light all use it. Only the
// mark of an opened box is written to the state here.
constexpr int32_t cultivateId = 57212;

DevValue GrowthGroups(DevPlayer& player) {
    DevValue groups = ActivityState(player, cultivateId)["groups"];
    for (DevValue& group : groups) group.Merge({{"t_c", 0}, {"t_l", DevValue::List()}});
    for (const DevValue& task : DevTasks::Of(player, cultivateId)) {
        DevValue& group = groups.Get("type", task["group"]);
        // Claimed tasks still count, so a claim never closes a box again: 2 claimed, 1 complete
        // and 4 running make 3.
        group["t_c"] += int32_t{task["state"] != DevTasks::Running};
        group["t_l"].Add(task.Only({"id", "type", "des", "con"})
                             .With({{"g_c", task["goal"]},
                                    {"f_c", task["num"]},
                                    {"r", task["state"] == DevTasks::Taken},
                                    {"ra", task["reward"]}}));
    }
    return groups;
}

bool IsGrowthBoxFull(const DevValue& group, const DevValue& box) {
    // "num" is the number of finished tasks that the box needs. The group has to come from
    // GrowthGroups, which fills in "t_c".
    return !box["r"].Bool() && box["num"].Int() <= group["t_c"].Int();
}

DevValue OpenGrowthBox(DevPlayer& player, const SFSObject& body) {
    const DevValue type = body.GetInt("type"), num = body.GetInt("num");
    const DevValue group = GrowthGroups(player).Get("type", type);
    // The count comes from GrowthGroups above, but the box is taken by reference from the state
    // itself, so that the mark below lasts.
    DevValue& box = ActivityState(player, cultivateId)["groups"].Get("type", type)["a_u_l"].Get("num", num);
    if (!IsGrowthBoxFull(group, box)) throw DevError("quest_not_complete");
    box["r"] = true;
    return {{"ra", player.Give(FromRecords(box["ra"]))}};
}

// Marks nothing as opened, so the login can call it just to see whether a box waits.
DevRewards LeftGrowthBoxes(DevPlayer& player) {
    DevRewards unclaimed;
    for (const DevValue& group : GrowthGroups(player))
        Append(unclaimed,
               RewardsOf(group["a_u_l"], "ra", [&](const DevValue& box) { return IsGrowthBoxFull(group, box); }));
    return unclaimed;
}

}  // namespace

void AddCultivateDragHandlers(DevServer& server) {
    server.Handle("cultivate.drag.panel",
                  [](DevPlayer& player, const SFSObject&) -> DevValue { return {{"all", GrowthGroups(player)}}; });
    DevTasks::HandleClaims(server, cultivateId, "cultivate.drag.task.reward", "ra");
    server.Handle("cultivate.drag.allup.reward", OpenGrowthBox);
    MailWhatIsLeft(server, cultivateId, LeftGrowthBoxes);
    DevTasks::PushWhenDone(server, cultivateId, "push.cultivate.drag.reward");
    OnActivityLogin(server, cultivateId, [](DevPlayer& player, DevValue& element, DevValue&) {
        if (!LeftGrowthBoxes(player).empty()) element["bulb"] = true;  // it may be lit already, for a task
    });
}
