#pragma once
// What the handlers of all events share, and which events run. Each event's file in content/server/ has, by panel id:
//
//   "activities": {"57076": {
//       "rota": 12,                                           it begins on this day of the rota, 0 to 27, or [3, 17]
//       "element": {"startTime:ms": 0, "endTime:ms": 259200}, its element of "activity" in his login
//       "kept": {"taken": []},                                what the server keeps of him while it runs
//       "soFar": {"score": 40},                               on top of it, if he came here during the run
//       "lasting": ["taken"],                                 these of "kept" go on in later runs, as what he owns
//                                                             or has reached is paid once
//       "days": 7,                                            it lasts so many for him, however late he begins
//       "building": 9990022,                                  leads to it, and is in his city while it runs
//       "stage": "7daysSignInUnlockLevel"                     names the value in "clientLogSwitches" of his login that
//                                                             says which stage of the tower defence it requires
//   }}
//
// The times are relative to a moment during the run: here the start of a run of three days. In a test that moment is
// the login. So events with rankings begin a day before it (-86400): by then the neighbours have scores. Otherwise the
// times are moved to the event's day of the rota, which repeats every four weeks. Any day will do for a new event.
// Five days from midnight are "startTime:ms" 0 and "endTime:ms" 432000.
// Without a "rota" an event always runs. One that never ends has a thousand "days": he is told of runs only at his
// login, so if one followed the other, whoever is online then would have none.
// A veteran has all events at once, but those with "alone" only on their day: they open windows by themselves, change
// the shop for everybody, or share their requests. "tabOf" names an event that has this one as a tab while it runs.
// Tests have only the events that always run, and a few with "tests". One that needs others asks for them before the
// login:
//
//   void BeforeLogin() override { Server->Activities = {57076}; }
//
// A reward a day needs this ("next" is 0 in its "kept"). In tests the first midnight is one day after the login:
// BeginNextDay() goes there.
//
//   bool IsCupWaiting(DevPlayer& player) { return ActivityState(player, coffeeId)["next"].Long() <= player.Now(); }
//
//   if (!IsCupWaiting(player)) throw DevError(claimedAlready);        // in the claim
//   ActivityState(player, coffeeId)["next"] = player.NextMidnight();  // once he has got it
//   KeepBulb(server, coffeeId, IsCupWaiting);                         // the red dot; with the event's server.Handle

#include "devserver/DevHandlers.h"
#include "devserver/features/activities/EventRewards.h"
#include "devserver/features/activities/EventScores.h"

// The refusal of a second claim, and of one that comes too early: "You have claimed this already. Come back..."
inline constexpr const char* claimedAlready = "101278";
inline constexpr const char* soldOutForNow = "E100020";  // "This is sold out for now."

inline constexpr int64_t MinuteMs = 60'000, HourMs = 60 * MinuteMs, DayMs = 24 * HourMs;  // as DevPlayer::Now counts

bool IsAllianceOfficer(DevPlayer& player);      // what concerns a whole alliance needs one
inline constexpr double SecondsToOfficer = 60;  // if he is none, another member does it so long after he has looked

DevValue* FindActivity(DevPlayer& player, int32_t activityId);  // its element, also after its end; null: he has none
// The same; the command is refused while the event doesn't run.
DevValue& RunningActivity(DevPlayer& player, int32_t activityId);
// Its "kept", which is reset for each run; the command is refused while it doesn't run.
DevValue& ActivityState(DevPlayer& player, int32_t activityId);
// The same for his alliance; the command is also refused if he has none.
DevValue& AllianceActivityState(DevPlayer& player, int32_t activityId);
bool IsActivityRunning(DevPlayer& player, int32_t activityId);
bool IsActivityAhead(DevPlayer& player, int32_t activityId);   // it begins within a day; some pages open before that
bool IsActivityForHim(DevPlayer& player, int32_t activityId);  // he has progressed far enough; it needn't run now
// Until the next login `act` finds the event running even after its end: for what he has paid for or begun in time.
template <class Act>
auto AsIfRunning(DevPlayer& player, int32_t activityId, const Act& act) {
    struct Late {
        DevPlayer& player;
        ~Late() { player.Kept.Remove("late"); }
    } late{player};
    player.Kept["late"] = activityId;
    return act();
}
DevServer::Handler AsIfRunning(int32_t activityId, DevServer::Handler handle);  // for what ends a game
// Its "kept", also after its end, until the next login. Rewards for the end are paid on "activity.over", which is
// raised with its "id": at the end if he is online, otherwise at that login.
const DevValue& ActivityRecord(DevPlayer& player, int32_t activityId);
// The same, to change it: also before its start, for pages that are open then.
DevValue& KeptOfActivity(DevPlayer& player, int32_t activityId);
// Called at each login while the event runs, to fill in its red dot and his other data in its element, and when it
// begins while he is online. He gets the element a day before the start, and only the red dot again when it begins;
// with `alsoBefore` it is called then, too: for what no request or push tells.
using ActivityTeller = std::function<void(DevPlayer& player, DevValue& element, DevValue& state)>;
void OnActivityLogin(DevServer& server, int32_t activityId, ActivityTeller tell, bool alsoBefore = false);

// Runs for players who are online at midnight, and for the others at their next login.
void AtEachMidnight(DevServer& server, const std::string& name, std::function<void(DevPlayer& player)> act);
// At each midnight of the event, tells online players that it has something new. No push if `tell` returns none.
void PushAtMidnight(DevServer& server, int32_t activityId, const std::string& push,
                    std::function<DevValue(DevPlayer& player)> tell);

// All that the server does for its red dot: at each login, when the event begins, and for online players at midnight.
// Once he has claimed, the client puts it out by itself.
void KeepBulb(DevServer& server, int32_t activityId, std::function<bool(DevPlayer& player)> isLit);

int64_t DayOfRun(DevPlayer& player, int32_t activityId);  // from 1 on; refused while the event doesn't run

ActivityRun RunOf(const DevValue& element);
// Its runs by the rota, from the latest one to the next. None for events that always run.
std::vector<ActivityRun> RotaOf(DevPlayer& player, const std::string& activityId);
