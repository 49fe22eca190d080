// The robots whom he fights alone: a limited number of attacks, which come back one by one, and a pause after each.

#include "battle/flow/BattleGameTypes.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/battle/CampaignModes.h"
#include "devserver/features/battle/DevBattles.h"

namespace {
namespace PersonalBosses {

constexpr int32_t eventId = 58010;

DevValue& State(DevPlayer& player) { return ActivityState(player, eventId); }
const DevValue& Rules(DevPlayer& player) { return player.Kingdom()["personalBoss"]; }

// "refill" is the moment when the next spent attack comes back. It moves on by whole periods from
// that moment, not from now, so time already waited isn't lost. With a period of one hour, three
// used, a refill due at 10:00 and now 11:30, two come back, one stays used, and the next is due at
// 12:00.
void GiveAttacksBack(DevPlayer& player) {
    DevValue& state = State(player);
    const int64_t period = Rules(player)["refill"].Long() * 1000;
    // With nothing used the loop stops and "refill" keeps an old moment. That does no harm, as
    // BeginAttack sets it anew with the first attack spent.
    while (state["used"].Int() > 0 && state["refill"].Long() <= player.Now()) {
        state["used"] -= 1;
        state["refill"] += period;
    }
}

// Gives back what is due before counting, so callers needn't do it first. "at" is the number of
// attacks used, not of those left.
DevValue TellCounts(DevPlayer& player) {
    GiveAttacksBack(player);
    return {{"tt", Rules(player)["attacks"]}, {"at", State(player)["used"]}};
}

DevValue Panel(DevPlayer& player, const SFSObject&) {
    DevValue bosses = Rules(player)["bosses"];
    for (DevValue& boss : bosses) boss["is_ul"] = player.MainLevel() >= boss["ul"].Int();
    // Must come before "used" and "refill" are read below, since it changes both.
    const DevValue counts = TellCounts(player);
    const DevValue& state = State(player);
    return counts.With({{"a_cd", Rules(player)["rest"]},
                        {"brt", state["ready"]},
                        {"cd_add_t", state["used"].Int() > 0 ? state["refill"].Long() : int64_t{0}},
                        {"boss_info", bosses}});
}

void BeginAttack(DevPlayer& player, const DevValue& fight) {
    if (fight["type"] != EnumRTSGameLevelValue::RTS_ACTIVITY_PERSONALBOSS_TYPE) return;
    // All checks come before the first change, so a refused attack costs neither a try nor a rest.
    const DevValue counts = TellCounts(player);
    const DevValue& rules = Rules(player);
    DevValue& state = State(player);
    const DevValue* boss = rules["bosses"].Find("rts_game_id", fight["level"]);
    if (!boss || player.MainLevel() < (*boss)["ul"].Int()) throw DevError("server_no_such_thing");
    if (counts["at"].Int() >= counts["tt"].Int()) throw DevError("rts_personal_boss_nocount");
    if (state["ready"].Long() > player.Now()) throw DevError("personal_boss_rest");
    // Only the first spent attack starts the clock. If later ones did, each would put off the
    // return of those before it.
    if (state["used"].Int() == 0) state["refill"] = player.Now() + rules["refill"].Long() * 1000;
    state["used"] += 1;
    state["ready"] = player.Now() + rules["rest"].Long() * 1000;
}

}  // namespace PersonalBosses
}  // namespace

DevValue PersonalBossOf(DevPlayer& player) {
    using namespace PersonalBosses;
    if (!IsActivityRunning(player, eventId)) return {};
    return TellCounts(player).With(RunningActivity(player, eventId).Only({"st", "et"}));
}

// Adds up "pra" and each entry of "kr". A level that no boss has gives an empty value instead of
// an error.
DevValue PersonalBossReward(DevPlayer& player, int32_t level) {
    const DevValue* boss = PersonalBosses::Rules(player)["bosses"].Find("rts_game_id", level);
    if (!boss) return {};
    DevValue reward = (*boss)["pra"];
    for (const DevValue& each : (*boss)["kr"]) reward.Add(each);
    return reward;
}

void AddPersonalBossHandlers(DevServer& server) {
    server.Handle("rts.personal.boss.info", PersonalBosses::Panel);
    server.On("rts.begins", PersonalBosses::BeginAttack);
    OnActivityLogin(server, PersonalBosses::eventId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element.Merge(PersonalBosses::TellCounts(player));
    });
}
