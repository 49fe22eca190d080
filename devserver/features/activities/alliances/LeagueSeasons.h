#pragma once
// A season of the battle league, as its page and its battlefield share it.

#include "activities/alliances/battleleague/BattleLeagueModels.h"
#include "devserver/DevPlayer.h"

namespace DevBattleLeague {

using Stage = BattleLeagues::EnumActivityBattleLeagueStage;
inline constexpr int32_t leagueId = 57199, fieldId = 9199;

// Keeps the "start" of this event and of the "first" one that he has seen, the "members" whom each alliance has signed
// up, and each one's "history". Of the latest battle: when it began ("battle"), and from when on bunkers are open
// ("ready").
DevValue& LeagueOf(DevServer& server);
const DevValue& Rules(DevServer& server);
DevValue& MembersOf(DevPlayer& player);  // whom his alliance has signed up
bool IsSignedUp(DevPlayer& player);      // his alliance is

struct StageTimes {
    Stage Now = Stage::Idle;
    int64_t Start = 0, End = 0;
};

StageTimes StageOf(DevPlayer& player);
int64_t BattleOf(DevServer& server, int64_t start);  // when the battle begins in the season that has this start

const DevValue* OpponentOf(DevServer& server);  // the other alliance; null: there is none
DevValue InfoOf(DevPlayer& player, const DevValue& alliance);

}  // namespace DevBattleLeague
