#pragma once
// What the handlers of all events share. An event is listed by its element of "activity", in its own file of content/server/.

#include "devserver/DevHandlers.h"

// Its element; the command is refused while the event doesn't run.
DevValue& RunningActivity(DevPlayer& player, int32_t activityId);

// His kingdom's players who have a score, the best first: "i" and "user_info" of each.
DevValue RankingOf(DevPlayer& player, const std::function<int64_t(DevPlayer&)>& scoreOf);
// Their alliances, by the sums of their members' scores: "i" and "ainfo" of each.
DevValue AllianceRankingOf(DevPlayer& player, const std::function<int64_t(DevPlayer&)>& scoreOf);
