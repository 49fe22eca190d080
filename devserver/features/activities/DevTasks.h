#pragma once
// Counts the progress of quests and of events' tasks. Each has a goal for one measure:
//
//   "level", "count"   of a kind of building: {"of": "level", "building": 400000, "goal": 20}
//   "power"            a part of it: {"of": "power", "part": "buildingPower", "goal": 5000}
//   "researched"       percents of a class of research: {"of": "researched", "class": 821002, "goal": 50}
//   "stage"            of the tower defence
//   "alliance"         1 for a member
//   any other          a deed: {"of": "train", "goal": 100}. Deeds are the events in TaskHandlers.cpp, the commands in
//                      "deeds" of a file's "kingdom", and what features raise as "deed", with its "kind" and "count". A
//                      command that has "with" there counts only if it is sent with that key
//
// An event lists its tasks in its file (ActivityHandlers.h), and they count from its beginning; with "daily" from
// midnight, to be claimed each day:
//
//   "kept": {"tasks": [{"id": 1, "of": "train", "goal": 100, "reward": [{"type": 5, "value": 50}]}]}
//
//   for (const DevValue& task : DevTasks::Of(player, activityId)) ...                its handlers
//   DevTasks::HandleClaims(server, activityId, "break.limits.reward", "ra");
//
// A task with "once" isn't paid again in the event's later runs, as for a building's level: its file has "paidOnce"
// among the "lasting" (ActivityHandlers.h).
//
// Complete tasks that are unclaimed at the event's end are paid by mail, unless "lapse" is set beside them, as for
// tasks that open one after the other.
//
// The red dot of the event lights when a task gets complete, unless "ownPush" is set beside them. "task.complete" is
// raised then, with the "activity" and the "id"; PushWhenDone is for events with a push of their own. Neither happens
// for a task with "byMail", which he can't claim: its event sends the reward.

#include "devserver/DevHandlers.h"

namespace DevTasks {

enum State { Running, Complete, Taken };

// The event's tasks as they are kept, with "num", up to the goal, and "state".
DevValue Of(DevPlayer& player, int32_t activityId);
// The same as the client's goals ("g_c", "f_c"), for tasks that state their "type" and "des".
DevValue Goals(DevPlayer& player, int32_t activityId);
// Gives the reward and returns its records; the command is refused unless the task is complete.
DevValue Claim(DevPlayer& player, int32_t activityId, const DevValue& taskId);
// Answers the command that claims the task "id", with the reward under `key`.
void HandleClaims(DevServer& server, int32_t activityId, const std::string& command, const std::string& key);
void PushWhenDone(DevServer& server, int32_t activityId, const std::string& push);
// Claims a task without giving its reward, which then comes by mail.
DevValue Take(DevPlayer& player, int32_t activityId, const DevValue& taskId);
// The same as "mission_infos": what a mission asks for is its "desc", and the way there its "type".
DevValue Missions(DevPlayer& player, int32_t activityId);
// Whether a reward waits to be claimed.
bool HasReward(DevPlayer& player, int32_t activityId);
// Lets a task that is set while the event runs count only what he does from now on.
DevValue FromNow(DevPlayer& player, int32_t activityId, const DevValue& task);
// Tasks that come step by step wait in "later", a list for each step. The next ones are set now, beside the others or
// in their place. False: there are none left.
bool SetNext(DevPlayer& player, int32_t activityId, bool keepsOthers);

// ---- for quests, which keep their own ----
int64_t Measure(DevPlayer& player, const DevValue& rule, const DevValue& deeds);
DevValue& Today(DevPlayer& player, DevValue& record);  // the part of it that is reset at midnight

}  // namespace DevTasks
