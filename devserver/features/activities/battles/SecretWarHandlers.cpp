// The secret war: level after level the player chooses one of several ways, with a troop that keeps its wounds. It is
// open once he has won the day's strike-backs, and begins anew with their event.

#include "battle/flow/BattleGameTypes.h"
#include "battle/flow/RTSCommandString.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/battles/StrikeBacks.h"
#include "devserver/features/battle/DevBattles.h"

namespace {
namespace SecretWars {

using namespace DevStrikeBack;

constexpr int32_t noWay = -1;  // he hasn't chosen one
constexpr int32_t lastLevel = 25, maxRecoveries = 5, recoveryPrice = 20;
enum class Way { Random, Battle, Reward, Shop };

// His "level", and the "pos" of the way that he has chosen there; his troop ("battle"); what he has "bought".
DevValue& WarOf(DevPlayer& player) { return player.Kept["secretWar"]; }

// The kinds of ways that he can choose from on his present level. The last level has only a battle.
DevValue WaysOn(DevPlayer& player) {
    const int32_t level = WarOf(player)["level"].Int();
    if (level < 1) return DevValue::List();
    if (level >= lastLevel) return DevValue::List({Way::Battle});
    DevValue ways = Rules(player)["ways"];
    return ways.At((level - 1) % ways.Size());
}

DevValue TellShop(DevPlayer& player) {
    const DevValue& bought = WarOf(player)["bought"];
    DevValue goods = DevValue::List();
    for (const DevValue& each : Rules(player)["store"])
        goods.Add({{"id", each["id"].Text()},
                   {"item_id", each["id"].Text()},
                   {"price", each["price"]},
                   {"t", bought[each["id"].Text()].Int()},
                   {"l", each["max"]}});
    return {{"point", StateOf(player)["coins"]}, {"store", goods}};
}

// What he is in the middle of.
DevValue TellEvent(DevPlayer& player) {
    enum Kind { GivenBattle = 5, Rewards = 6 };  // the shop belongs to the latter
    const DevValue& war = WarOf(player);
    if (war["shop"].Bool()) return {{"t", Rewards}, {"store_info", TellShop(player)}};
    if (!war["fights"].Bool()) return DevValue::Object();
    // All its battles are fought on the same map.
    return {{"t", GivenBattle}, {"m", DevBattles::Enter(player, "101").With({{"id", secretLevel}})}};
}

void GoOn(DevPlayer& player) {
    DevValue& war = WarOf(player);
    war["level"] = war["level"].Int() >= lastLevel ? allWon : war["level"].Int() + 1;
    war.Merge({{"pos", noWay}, {"fights", false}, {"shop", false}});
}

void SetLife(DevPlayer& player, float life) {  // 1: full
    for (DevValue& troop : WarOf(player)["battle"]["troops"])
        for (DevValue& soldier : troop["soldiers"]) soldier["cur"] = life;
}

DevValue ChooseWay(DevPlayer& player, const SFSObject& body) {
    using enum Way;
    DevValue& war = WarOf(player);
    const int32_t pos = body.GetInt("pos");
    const auto branch = static_cast<Way>(WaysOn(player).At(pos).Int());
    if (!war.Has("battle") || war["pos"].Int() != noWay || war["level"].Int() == allWon)
        throw DevError("server_no_such_thing");
    if (branch == Battle || branch == Shop) {
        war.Merge({{"pos", pos}, {"fights", branch == Battle}, {"shop", branch == Shop}});
        return TellSecretWar(player).With({{"desc", "maze_story_fight"}});
    }
    GoOn(player);
    if (branch == Reward)
        return TellSecretWar(player).With(
            {{"desc", "maze_story_reward"}, {"rd", player.Give({{EnumRewardType::R_GOLD, 30}})}});
    // A random event is always a rest. It heals all; the text names the first hero.
    SetLife(player, 1);
    return TellSecretWar(player).With({{"desc", "maze_story_rest"}, {"uuid", war["battle"]["troops"].At(0)["uuid"]}});
}

DevValue HealTroop(DevPlayer& player, const SFSObject& body) {
    DevValue& war = WarOf(player);
    const bool isFree = body.GetInt("t") == 1;
    if (war["recovery_times"].Int() >= maxRecoveries)
        throw DevError("new_goods_201817");  // "Your troop can't be healed any more."
    if (isFree && war["healedFree"].Bool()) throw DevError("secret_war_no_free_heal");
    if (!isFree && StateOf(player)["coins"].Long() < recoveryPrice) throw DevError("server_lacks_items");
    if (isFree)
        war["healedFree"] = true;
    else
        StateOf(player)["coins"] -= recoveryPrice;
    war["recovery_times"] += 1;
    SetLife(player, 1);
    return TellSecretWar(player);
}

DevValue Buy(DevPlayer& player, const SFSObject& body) {
    DevValue& war = WarOf(player);
    if (!war["shop"].Bool()) throw DevError("store_sold_out");
    const DevValue rewards = SellTo(player, body.GetUtfString("id"), body.GetInt("c"), war["bought"]);
    return TellSecretWar(player).With({{"rewards", rewards}});
}

void AfterFight(DevPlayer& player, const SFSObject& body) {
    if (!WarOf(player)["fights"].Bool()) return;  // it was of a war that is over
    WarOf(player)["battle"] = DevValue(body.GetSFSObject("battle"));
    if (body.GetBool("win")) GoOn(player);
}

}  // namespace SecretWars
}  // namespace

DevValue DevStrikeBack::TellSecretWar(DevPlayer& player) {
    using namespace SecretWars;
    const DevValue& war = WarOf(player);
    return war.Only({"level", "pos", "battle", "recovery_times"})
        .With({{"level_info", WaysOn(player)},
               {"level_event_info", TellEvent(player)},
               {"recovery_limit", maxRecoveries},
               {"free_recover", war["healedFree"].Bool() ? 0 : 1},
               {"recover_cost", recoveryPrice},
               {"point", StateOf(player)["coins"]}});
}

void AddSecretWarHandlers(DevServer& server) {
    using namespace SecretWars;
    server.Handle("rts.war.secret.panel.open",
                  [](DevPlayer& player, const SFSObject&) { return TellSecretWar(player); });
    server.Handle("rts.war.secret.choose", ChooseWay);
    server.Handle("rts.war.secret.forward", [](DevPlayer& player, const SFSObject&) {
        if (WarOf(player)["shop"].Bool()) GoOn(player);
        return TellSecretWar(player);
    });
    server.Handle("rts.war.secret.troop.recovery", HealTroop);
    server.Handle("rts.war.secret.store.buy", Buy);
    server.Handle("rts.war.secret.set.troop", [](DevPlayer& player, const SFSObject& body) {
        if (!AreFloorsWon(player)) throw DevError("server_no_such_thing");
        WarOf(player)["battle"] = DevValue(body.GetSFSObject("battle"));
        return DevValue::Object();
    });
    server.On("done", [](DevPlayer& player, const DevValue& done) {
        if (done["command"].Text() != RTSCommandString::RTS_FIGHT_RESULT_CLIMBTOWER) return;
        const SFSObject body = done["body"].ToObject();
        if (body.EnsureGetInt("type") == static_cast<int32_t>(EnumRTSGameLevelValue::RTS_Hard_StrikeBack_Type))
            AfterFight(player, body);
    });
    server.On("rts.begins", [](DevPlayer& player, const DevValue& battle) {
        if (battle["level"].Int() == secretLevel && !WarOf(player)["fights"].Bool())  // the page is of the last run
            throw DevError("artsmonster_unopen_desc5");                               // "There is no enemy here."
    });
    server.On("activity.over", [](DevPlayer& player, const DevValue& event) {
        if (event["id"] == eventId) WarOf(player) = player.Server.Read({"kept", "secretWar"}, player.Kind);
    });
}
