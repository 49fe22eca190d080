// The assistant's actions: each has its rule in assistant.json, and its "rewards" beside them. One without "every"
// comes back at midnight, one with -1 at any time.
//
// An action needs a main building of level "u_lv", and the paid assistant if "p_t" is set; "m_t" lists its choices. For
// the shield he chooses "a" to have one, and "a_g" to buy it with gold.

#include <algorithm>

#include "config/combat/MonsterTables.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/hunts/MonsterCampHandlers.h"
#include "devserver/features/activities/hunts/MonsterHuntHandlers.h"
#include "devserver/features/battle/CampaignModes.h"
#include "devserver/features/city/ItemHandlers.h"
#include "devserver/features/city/StatusHandlers.h"
#include "devserver/features/heroes/AirforceHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevHunts.h"
#include "engine/text/Parse.h"
#include "net/SFSCommand.h"
#include "player/assistant/AssistantHandle.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/popups/MonsterTileView.h"

namespace {

DevValue AssistantRules(DevPlayer& player) { return player.Server.Read({"assistant"}, player.Kind); }
// "event": the action is only there while that runs.
bool IsActionThere(DevPlayer& player, const DevValue& rule) {
    return !rule.Has("event") || IsActivityRunning(player, rule["event"].Int());
}
DevValue& AssistantState(DevPlayer& player) { return player.Kept["assistant"]; }

int32_t InSeconds(int64_t milliseconds) { return static_cast<int32_t>(milliseconds / 1000); }

int32_t NextAssistance(DevPlayer& player, const DevValue& type) {
    const DevValue& draws = player["hero_lottery"];
    switch (EnumAssistantType{type.Int()}) {
        case EnumAssistantType::SINGLE_HERO_LOTTERY:
            return InSeconds(draws["free_one"].Long()) + draws["one_interval"].Int();
        case EnumAssistantType::AIR_FORCE_TACTICS:
            return player.Kept["airforce"]["trainings"].Int() > 0 ? 0 : InSeconds(player["airForceTrainTime"].Long());
        default: return AssistantState(player)["next"][type.Text()].Int();
    }
}

bool IsAssistantPaid(DevPlayer& player) { return player.Now() / 1000 < AssistantState(player)["until"].Long(); }

// The assistant repeats only what the player has won by himself.
DevValue OwnWins(DevPlayer& player, EnumAssistantType type) {
    const DevValue& wins = AssistantState(player)["wins"];
    switch (type) {
        case EnumAssistantType::RTS_ATK: return {{"valid", int32_t{wins["campaign"].Bool()}}};
        case EnumAssistantType::RTS_WAR_GAME: return {{"valid", int32_t{wins["strikeBack"].Bool()}}};
        case EnumAssistantType::RTS_PERSONAL_BOSS:
            return {{"valid", int32_t{wins["boss"].Int() > 0}}, {"h_p", wins["boss"].Int()}};
        case EnumAssistantType::RTS_ROBOT:
            return {{"damage", static_cast<float>(player.Kept["robotBoss"]["lastDamage"].Long())}};
        case EnumAssistantType::RTS_NEW_YEAR_GO_GO: return BrickTowerRecord(player);
        case EnumAssistantType::RTS_ALLIANCE_BOSS: return GiantRecord(player);
        default: return DevValue::Object();
    }
}

void NoteWin(DevPlayer& player, const DevValue& battle) {
    DevValue& wins = AssistantState(player)["wins"];
    const int32_t level = battle["level"].Int();
    if (const DevValue* boss = player.Kingdom()["personalBoss"]["bosses"].Find("rts_game_id", level))
        wins["boss"] = std::max(wins["boss"].Int(), (*boss)["bl"].Int());
    else if (!StrikeBackReward(player, level).IsNone())
        wins["strikeBack"] = true;
    else if (level < mineLevelBase)  // levels above it belong to mines and other modes
        wins["campaign"] = true;
}

DevValue AssistantPanel(DevPlayer& player, const SFSObject&) {
    const DevValue rules = AssistantRules(player), &shield = AssistantState(player)["shield"];
    DevValue actions = DevValue::List();
    for (DevValue action : rules["actions"]) {
        const int32_t nextTime = NextAssistance(player, action["t"]);
        const bool isThere = IsActionThere(player, action);
        for (const char* serverKey : {"every", "stamina", "firstMonster", "event"}) action.Remove(serverKey);
        // "a_s", "g": whether shields are used for him, and gold once he has none.
        DevValue& record = actions
                               .Add(action.With({{"open", int32_t{isThere}},
                                                 {"time", nextTime},
                                                 {"refresh_time", nextTime},
                                                 {"a_s", shield["a"].Int()},
                                                 {"g", shield["a_g"].Int()},
                                                 {"ts", player.Count(EnumRewardType::R_GOODS, rules["shield"].Int())}}))
                               .Merge(OwnWins(player, EnumAssistantType{action["t"].Int()}));
        if (EnumAssistantType{record["t"].Int()} == EnumAssistantType::ATTACK_MONSTER && isThere)
            record["monster"] = TellMonsterCamp(player);
    }
    return {{"a", actions},
            {"l_t", AssistantState(player)["until"].Int()},
            {"e_id", rules["pack"]},
            {"v_t", rules["days"]}};
}

DevValue& OpenAction(DevPlayer& player, DevValue& rules, const SFSObject& body) {
    DevValue& rule = rules["actions"].Get("t", body.EnsureGetInt("type"));
    if (player.MainLevel() < rule["u_lv"].Int()) throw DevError("164902");  // "Your Command Centre is too small for..."
    if (rule["p_t"].Bool() && !IsAssistantPaid(player)) throw DevError("assistant_not_paid");
    if (!IsActionThere(player, rule)) throw DevError("E40047");  // "This event has ended."
    return rule;
}

int32_t OfferedTimes(const DevValue& rule, const SFSObject& body) {
    const int32_t times = body.EnsureGetInt("times");
    const std::vector<int32_t> offered = ParseNumbers(rule["m_t"].Text(), ';');
    if (std::ranges::find(offered, times) == offered.end()) throw DevError("server_no_such_thing");
    return times;
}

DevValue PayForMonsters(DevPlayer& player, int32_t stamina) {
    // Counts what has come back meanwhile.
    TakeStamina(player, 0);
    if (player["world"]["stamina"].Int() < stamina) throw DevError("E100047");  // "You don't have enough stamina."
    return TakeStamina(player, stamina);
}

// What monsters of that level drop on the map, whatever their kind. No experience, as the player doesn't fight himself.
DevRewards DropsOfMonsters(const DevValue& rule, int32_t level, int32_t count) {
    const auto id = static_cast<int32_t>(rule["firstMonster"].Long() + level - 1);
    const auto row = Field_Monster_FancyConfig::GetDataById(id);
    if (!row || row->Level != level) throw DevError("server_no_such_thing");
    DevRewards drops;
    for (const MonsterDrop& drop :
         MonsterDrop::Parse(DevHunt::Monster(EnumTileType::FieldMonster, id)["detail"]["rewardInfo"].Text()))
        if (drop.ItemId != MonsterDrop::Experience) drops.push_back(DevReward::Goods(drop.ItemId, drop.Count * count));
    return drops;
}

struct Assistance {
    DevRewards rewards;
    DevValue reply = DevValue::Object();  // what the action itself adds to it
};

Assistance HuntMonsters(DevPlayer& player, const DevValue& rule, const SFSObject& body) {
    const int32_t times = OfferedTimes(rule, body);
    DevRewards drops = DropsOfMonsters(rule, body.EnsureGetInt("m_lv"), times);
    const DevValue staminaLeft = PayForMonsters(player, times * rule["stamina"].Int());
    Append(drops, DevMonsterHunt::DropsOf(player, times));
    player.Raise("deed", {{"kind", "monster"}, {"count", times}});
    // These monsters count for the box of the day's hunts.
    player.Push("push.world.march.win", {{"curMonTimes", player["monster_box_info"]["curt"]}});
    return {drops, staminaLeft};
}

Assistance DoAction(DevPlayer& player, const DevValue& rule, const SFSObject& body) {
    const DevRewards rewards = FromRecords(AssistantRules(player)["rewards"][rule["t"].Text()]);
    switch (EnumAssistantType{rule["t"].Int()}) {
        case EnumAssistantType::SINGLE_HERO_LOTTERY:
            return {rewards, DevHeroes::DrawFreeHero(player).With(
                                 {{"lottery_count", player["hero_lottery"]["normal_lottery_times"]}})};
        case EnumAssistantType::AIR_FORCE_TACTICS: return {rewards, TrainAirTactics(player)};
        case EnumAssistantType::ATTACK_MONSTER: return {rewards, HitMonsterCamp(player, OfferedTimes(rule, body))};
        case EnumAssistantType::RTS_ALLIANCE_BOSS: return {rewards, SweepGiant(player)};
        case EnumAssistantType::RTS_ROBOT: return {SweepRobot(player)};
        case EnumAssistantType::FIGHT_FIELD_MONSTER: return HuntMonsters(player, rule, body);
        default: return {rewards};
    }
}

// Notes when he can have this action again.
void AwaitNextTime(DevPlayer& player, const DevValue& rule) {
    const int32_t everySeconds = rule["every"].Int();
    if (everySeconds < 0) return;
    const int64_t next = everySeconds > 0 ? player.Now() + everySeconds * int64_t{1000} : player.NextMidnight();
    AssistantState(player)["next"][rule["t"].Text()] = InSeconds(next);
}

// Cargo is told as totals, everything else as rewards.
DevValue GiveAssistance(DevPlayer& player, EnumAssistantType type, const DevRewards& rewards) {
    const DevValue records = player.Give(rewards);
    if (type != EnumAssistantType::CARGO_REWARD) return records;
    DevValue goods = DevValue::List();
    for (const DevReward& reward : rewards)
        goods.Add({{"item_id", std::to_string(reward.Id)}, {"num", player.Count(reward.Type, reward.Id)}});
    return DevValue::List({{{"goods", goods}}});
}

DevValue Assist(DevPlayer& player, const SFSObject& body) {
    DevValue rules = AssistantRules(player);
    const DevValue& rule = OpenAction(player, rules, body);
    const EnumAssistantType type{rule["t"].Int()};
    // "That was swept already today."
    if (player.Now() / 1000 < NextAssistance(player, rule["t"])) throw DevError("assistant_14");

    // He has attacked the boss himself: the client offers to skip the wait for "cg" gold.
    const int32_t wait = InSeconds(player.Kept["robotBoss"]["wait"].Long());
    if (type == EnumAssistantType::RTS_ROBOT && InSeconds(player.Now()) < wait)
        return {{"s", 0}, {"cd", wait}, {"cg", player.Kingdom()["robotBoss"]["cg"]}};

    // The client has told him so already.
    if (type == EnumAssistantType::RTS_NEW_YEAR_GO_GO && BrickTowerRecord(player)["h_p"].Int() == 0)
        throw DevError(SFSCommand::IgnoreErrorCode);

    auto [rewards, reply] = DoAction(player, rule, body);

    // The paid actions are sweeps: tasks count them like the battles that they repeat. The robot boss and the giants
    // aren't among the campaign's.
    if (rule["p_t"].Bool() && type != EnumAssistantType::RTS_ROBOT && type != EnumAssistantType::RTS_ALLIANCE_BOSS)
        player.Raise("deed", {{"kind", "campaign"}, {"count", 1}});

    AwaitNextTime(player, rule);
    const int32_t nextTime = NextAssistance(player, rule["t"]);
    reply.Merge({{"time", nextTime}, {"refresh_time", nextTime}});
    if (!rewards.empty()) reply["rwd"] = GiveAssistance(player, type, rewards);
    return reply;
}

// Not where he is only for a battle, nor around the throne, where no shield holds.
void RaiseShield(DevPlayer& player, const DevValue&) {
    const DevValue& wish = AssistantState(player)["shield"];
    const RapidVector2Int home = DevWorld::PlaceOf(PointOfCity(player));
    if (!wish["a"].Bool() || DevCrossings::IsAway(player) || WorldMapSpec::IsTileInRelic(home)) return;
    const GoodsConfigLine& shield = GoodsRow(AssistantRules(player)["shield"].Int());
    const DevRewards fromBag{DevReward::Goods(shield.Id, 1)}, bought{{EnumRewardType::R_GOLD, shield.mPrice}};
    if (!player.Has(fromBag) && !(wish["a_g"].Bool() && player.Has(bought))) return;
    player.Take(player.Has(fromBag) ? fromBag : bought);
    player.PushItem(shield.Id);
    player.PushPurse();
    player.Push("status.push", BeginStatus(player, *StatusConfig::GetDataById(shield.Status)));
}

DevValue ChooseShield(DevPlayer& player, const SFSObject& body) {
    DevValue rules = AssistantRules(player);
    OpenAction(player, rules, body);
    AssistantState(player)["shield"] = DevValue(body).Only({"a", "a_g"});
    return DevValue::Object();
}

void ExtendAssistant(DevPlayer& player, const DevValue& pack) {
    const DevValue rules = AssistantRules(player);
    if (pack["id"].Text() != rules["pack"].Text()) return;
    DevValue& until = AssistantState(player)["until"];
    until = static_cast<int32_t>(std::max(player.Now() / 1000, until.Long()) + rules["days"].Long() * 86400);
    player.Push("push.game.assistant.pay.vip", DevValue::Object());
}

}  // namespace

void AddAssistantHandlers(DevServer& server) {
    server.On("rts.won", NoteWin);
    server.On("city.threatened", RaiseShield);
    server.Handle("solider.assistant.panel.get", AssistantPanel);
    server.Handle("solider.assistant.action", Assist);
    server.Handle("solider.assistant.action.active", ChooseShield);
    server.On("bought", ExtendAssistant);
}
