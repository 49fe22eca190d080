#pragma once
// What the handlers of all events share, and which events run. Each event's file in content/server/ says it by its panel id:
//
//   "activities": {"57076": {
//       "rota": 12,                                                     it begins on this day of the rota, 0 to 27, or [3, 17]
//       "element": {"startTime:ms": -86400, "endTime:ms": 172800},      its element of "activity" in his login
//       "kept": {"taken": []},                                          what the server keeps of him while it runs
//       "building": 9990022,                                            what leads to it and stands in his city then
//       "stage": "7daysSignInUnlockLevel"                               the switch that says which tower stage it waits for
//   }}
//
// The times are written for a moment while it runs: here a day after its beginning, of three. In a test they count from
// the login; by the rota they are moved to its day. It comes round every four weeks. Without a "rota" an event always
// runs. "alone" keeps it from a veteran, who otherwise has all at once, until its day: for what opens windows by itself
// or changes the shop for everybody. "tabOf" names an event that has this one as a tab while it runs. Every test meets
// those that always run, and a few with "tests". It asks for its own before the login:
//
//   void BeforeLogin() override { Server->Activities = {57076}; }

#include "devserver/DevHandlers.h"

// An event's element; the command is refused while the event doesn't run.
DevValue& RunningActivity(DevPlayer& player, int32_t activityId);
// Its "kept", which begins anew each time that it runs; the command is refused while it doesn't.
DevValue& ActivityState(DevPlayer& player, int32_t activityId);
// What it keeps of his alliance, likewise; and of one without an alliance the command is refused.
DevValue& AllianceActivityState(DevPlayer& player, int32_t activityId);
bool IsActivityRunning(DevPlayer& player, int32_t activityId);
bool IsActivityForHim(DevPlayer& player, int32_t activityId);  // whenever it runs: he has come far enough
// What he has paid for or begun in time counts after the end, too: up to the next login, `act` finds the event running.
DevValue AsIfRunning(DevPlayer& player, int32_t activityId, const std::function<DevValue()>& act);
DevServer::Handler AsIfRunning(int32_t activityId, DevServer::Handler handle);  // for what ends a game
// Its "kept" also once it is over, to the next login. "activity.over" is raised with its "id" for what is paid at the end: at
// once when he is there, else at that login.
const DevValue& ActivityRecord(DevPlayer& player, int32_t activityId);
// At each login while the event runs: for its red dot and whatever else its element says of him. He is told of it a day
// before its start; `alsoBefore` is for what has something to say by then.
using ActivityTeller = std::function<void(DevPlayer& player, DevValue& element, DevValue& state)>;
void OnActivityLogin(DevServer& server, int32_t activityId, ActivityTeller tell, bool alsoBefore = false);

// For who is there then; who isn't has it done as he comes.
void AtEachMidnight(DevServer& server, const std::string& name, std::function<void(DevPlayer& player)> act);
// At each midnight of the event, who is there is told that it has something new. Nothing is pushed where `tell` answers none.
void PushAtMidnight(DevServer& server, int32_t activityId, const std::string& push,
                    std::function<DevValue(DevPlayer& player)> tell);

struct ActivityRun {
    int64_t start, end;  // milliseconds
};
// By the rota, from the last time that it came round to the next one. None of what always runs.
std::vector<ActivityRun> RotaOf(DevPlayer& player, const std::string& activityId);

// What he had earned of an event and not taken by its end, in one mail; nothing where there is none.
void MailWhatIsLeft(DevPlayer& player, const DevRewards& rewards);

// Gives what a score has reached of a ladder of "score" and "reward", and tells his purse and bag. Answers the stages, from 1.
DevValue PayLadder(DevPlayer& player, const DevValue& stages, int64_t score);

// His kingdom's players, or others, who have a score, the best first: "i" and "user_info" of each.
DevValue RankingOf(DevPlayer& player, const std::function<int64_t(DevPlayer&)>& scoreOf);
DevValue RankingOf(const std::vector<DevPlayer*>& players, const std::function<int64_t(DevPlayer&)>& scoreOf);
// By a time, the shortest first. 0: he has none.
DevValue FastestOf(DevPlayer& player, const std::function<int64_t(DevPlayer&)>& timeOf);
// Of a neighbour in such a game, which he doesn't play: the stronger he is, the faster he was.
int64_t NeighbourTime(DevPlayer& neighbour, int64_t fastest, int64_t slowest);
// Their alliances, by the sums of their members' scores: "i" and "ainfo" of each.
DevValue AllianceRankingOf(DevPlayer& player, const std::function<int64_t(DevPlayer&)>& scoreOf);
// Such rows with a "score" under that key, each then with its place as "i".
DevValue BestFirst(DevValue ranking, const char* infoKey);
