/*
 * Works out how many of the event's items monsters and fields bring, from the running activity's
 * own record, and gives nothing while it doesn't run.
 */
#include "devserver/features/activities/hunts/MonsterHuntHandlers.h"

#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/text/Parse.h"

namespace {
constexpr int32_t monsterHuntId = 57048;
}

DevRewards DevMonsterHunt::DropsOf(DevPlayer& player, int32_t monsters) {
    if (!IsActivityRunning(player, monsterHuntId)) return {};
    return {DevReward::Goods(RunningActivity(player, monsterHuntId)["show_item"].Int(), monsters)};
}

DevRewards DevMonsterHunt::FindsIn(DevPlayer& player, int64_t field) {
    if (!IsActivityRunning(player, monsterHuntId)) return {};
    // The last digit of a field's place says whether it holds the item.
    const std::vector<int32_t> marks = ParseNumbers(RunningActivity(player, monsterHuntId)["resource_flag"].Text());
    // Place 1234 ends in 4, so it holds one item if the marks contain 4. The same field therefore
    // gives the same answer throughout the event.
    return std::ranges::count(marks, static_cast<int32_t>(field % 10)) > 0 ? DropsOf(player, 1) : DevRewards();
}
