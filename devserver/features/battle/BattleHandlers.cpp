// Real-time battles: who defends a level, and what happens after a fight. The client decides the fight; here a win is
// recorded and paid, and the lasting state of the modes is kept: the places of the player's own buildings, and what is
// left of an alliance's base.

#include "battle/flow/BattleGameTypes.h"
#include "battle/flow/CurrentBattle.h"
#include "battle/flow/RTSCommandString.h"
#include "devserver/DevServer.h"
#include "devserver/features/battle/CampaignModes.h"
#include "devserver/features/battle/DevBattles.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"

namespace {

constexpr int32_t levelOffset = 100;  // results and starts count levels from there
constexpr auto largestType = static_cast<int32_t>(EnumRTSGameLevelValue::RTS_Maze_Type);

DevValue& Battles(DevPlayer& player) { return player.Kept["battles"]; }

EnumRTSGameLevelValue TypeOf(const SFSObject& body) {
    if (!body.ContainsKey("type")) return EnumRTSGameLevelValue::None;
    const int32_t type = body.EnsureGetInt("type");
    if (type > largestType) throw DevError("rts_battle_unknown_type");
    return static_cast<EnumRTSGameLevelValue>(type);
}

std::string MapName(int32_t level) { return DevBattles::IsGveBase(level) ? "gve" : std::to_string(level); }

// The files write a unit as "type x z level", and a hero with his troops as "hero kind x z level star rank".
struct Unit {
    int32_t ID;  // its place in the list
    bool IsHero;
    int32_t Kind, X, Z;
    std::vector<int32_t> Strength;  // its level; of a hero also his star and rank

    std::string Uuid(const std::string& map) const { return map + "-" + std::to_string(ID); }
};

std::vector<Unit> MapOf(DevPlayer& player, const std::string& name) {
    const DevValue& maps = player.Kingdom()["battles"]["maps"];
    const std::string map = (maps.Has(name) ? maps[name] : maps["other"]).Text();
    std::vector<Unit> units;
    for (const std::string_view unit : Split(map, '|'))
        if (const std::vector<int32_t> numbers = ParseNumbers(unit, ' '); numbers.size() >= 3)
            units.push_back({static_cast<int32_t>(units.size()) + 1,
                             unit.starts_with("hero "),
                             numbers[0],
                             numbers[1],
                             numbers[2],
                             {numbers.begin() + 3, numbers.end()}});
    return units;
}

// As the client reads a unit: its messages have x and z swapped. `strength` are the parameters from "P1" on.
std::string TextOf(const Unit& unit, const std::string& map, const DevValue* moved,
                   const std::vector<int32_t>& strength) {
    const int32_t x = moved ? (*moved)["Y"].Int() : unit.X, z = moved ? (*moved)["X"].Int() : unit.Z;
    std::string text = Format("\"ID\":{0},\"CID\":{1},\"X\":{2},\"Y\":{3}", unit.ID, unit.Kind, z, x);
    if (unit.IsHero) text += ",\"UUID\":\"" + unit.Uuid(map) + "\"";
    for (size_t i = 0; i < strength.size(); ++i)
        text += ",\"P" + std::to_string(i + 1) + "\":" + std::to_string(strength[i]);
    return "{" + text + "}";
}

// `places` are those to which he has moved buildings. A boss is the first unit.
std::string UnitsOf(DevPlayer& player, const std::string& map, const DevValue& places,
                    const std::vector<int32_t>& boss = {}) {
    std::string units;
    for (const Unit& unit : MapOf(player, map)) {
        const bool isBoss = unit.ID == 1 && !boss.empty();
        const std::vector<int32_t> level = {unit.Strength.empty() ? 1 : unit.Strength[0]};
        units += units.empty() ? "" : ",";
        units += TextOf(unit, map, places.Find("ID", unit.ID), isBoss ? boss : level);
    }
    return "[" + units + "]";
}

// The remaining life of a level's buildings; on some levels the whole alliance shares it.
DevValue& LivesOf(DevPlayer& player, int32_t level) {
    DevValue* shared = GiantLives(player, level);
    return shared ? *shared : Battles(player)["lives"][std::to_string(level)];
}

DevValue ClimbAttack(DevPlayer& player, const SFSObject& body) {
    const int32_t level = body.GetInt("id"), pos = body.GetInt("pos");
    const EnumRTSGameLevelValue type = TypeOf(body);
    const DevValue& battles = Battles(player);
    // Who takes his mine from him defends it in his own way.
    const bool isOwn = type == EnumRTSGameLevelValue::RTS_RES_LEVEL_TYPE && IsOwnMine(player, pos);
    // The personal boss is whole again at each attack. A giant that can't be attacked yet is scouted as it will be.
    const bool isWhole = type == EnumRTSGameLevelValue::RTS_ACTIVITY_PERSONALBOSS_TYPE || IsClosedGiant(player, level);
    const int32_t bonus = BrickTowerBonus(player, level);
    return {{"status", 0},
            {"data", UnitsOf(player, MapName(level), isOwn ? battles["places"][std::to_string(pos)] : DevValue())},
            {"damaged", isWhole ? DevValue::List() : LivesOf(player, level)},
            {"buff", {{"defender_attack_buff", bonus}, {"defender_hp_buff", bonus}}}};
}

// He can only fight with his own heroes and the one on trial, except for one who is lent to him for the first try.
DevValue StartFight(DevPlayer& player, const SFSObject& body) {
    constexpr const char* lent = "hero_uuid_lvbu";
    const std::vector<std::string> heroes = body.EnsureGetUtfStringArray("heroes");
    if (heroes.empty()) throw DevError("battle_choose_hero_text");
    for (const std::string& uuid : heroes)
        if (uuid != lent && !DevHeroes::Fighter(player, uuid) && !IsLent(player, uuid))
            throw DevError("rts_battle_unknown_hero");
    player.Raise("rts.begins", {{"level", DevBattles::LevelOf(body)}, {"type", TypeOf(body)}});
    return DevValue::Object();
}

DevValue RewardFor(DevPlayer& player, const SFSObject& result, int32_t level) {
    for (const auto& rewardOf : {BrickTowerReward, GiantReward})
        if (const DevValue own = rewardOf(player, result); !own.IsNone()) return own;
    for (const auto& rewardOf :
         {NewLevelReward, MineReward, GveReward, StrikeBackReward, PlugReward, PersonalBossReward})
        if (const DevValue own = rewardOf(player, level); !own.IsNone()) return own;
    return player.Kingdom()["battles"]["reward"];
}

// They are fought for an event and not on the campaign's map, and each fight counts as won, however it ends.
bool IsAgainstGiant(const SFSObject& result) {
    return TypeOf(result) == EnumRTSGameLevelValue::RTS_ACTIVITY_NEWYEAR_TYPE;
}

DevValue BookWin(DevPlayer& player, const SFSObject& result, int32_t level) {
    const DevValue& rules = player.Kingdom()["battles"];
    DevValue& passed = Battles(player)["passed"];
    const bool isFirst =  // of the day
        !IsAgainstGiant(result) && player.Kept["campaign"]["wonUntil"].Long() <= player.Now();
    DevRewards rewards = FromRecords(RewardFor(player, result, level));
    if (isFirst) rewards.push_back(FromRecords(DevValue::List({rules["first"]})).front());
    if (!passed.Contains(level)) passed.Add(level);
    DevValue records = player.Give(rewards);
    if (isFirst) std::prev(records.end())->Merge({{"firstwinRd", true}});
    return records;
}

// Allies may have hurt it since he saw it, so what he has dealt ("delta") is taken from what is left now.
void Hurt(DevValue& building, const SFSObject& fight) {
    const double lifeLeft = building.Has("cur") ? building["cur"].Double() : 1;
    const bool isDestroyed = fight.EnsureGetFloat("cur") <= 0;  // sums may end just above 0
    building["cur"] = isDestroyed ? 0.0 : std::clamp(lifeLeft + fight.EnsureGetFloat("delta"), 0.0, 1.0);
}

DevValue FightResult(DevPlayer& player, const SFSObject& body) {
    const int32_t level = DevBattles::LevelOf(body);
    const bool hasWon = body.GetBool("win");
    const bool isTooLate = GiantLives(player, level) && DevBattles::LifeLeft(player, level) == 0;  // allies were faster
    if (hasWon && body.ContainsKey("sweep") && !PaySweepOfStrikeBack(player, level))
        PaySweepOfCampaign(player, level, body.EnsureGetUtfStringAsInt("sweep", 0));
    if (body.ContainsKey("damaged")) {
        DevValue& lives = LivesOf(player, level);
        for (const SFSObject& building : body.GetSFSArray("damaged").Objects())
            Hurt(lives.Ensure("id", building.EnsureGetInt("id")), building);
    }
    player.Raise("rts.fought", {{"level", level}});
    if (!hasWon) return DevValue::Object();
    const DevValue rewards = BookWin(player, body, level);
    if (!IsAgainstGiant(body)) player.Raise("rts.won", {{"level", level}});
    return {{"reward_array", rewards}, {"same_boss", isTooLate ? DevValue(1) : DevValue()}};
}

DevValue PlaceBuildings(DevPlayer& player, const SFSObject& body) {
    Battles(player)["places"][std::to_string(body.GetInt("pos"))] = DevValue(body.GetSFSArray("map_info"));
    return DevValue::Object();
}

}  // namespace

// ---- for the campaign's modes ----

// The campaign's map has the same trial, which is no level of the short campaign.
int32_t DevBattles::LevelOf(const SFSObject& body) {
    const int32_t level = body.GetInt("id") + levelOffset;
    const bool isOfPlug = level == CurrentBattle::FIRSTTRY_ID && TypeOf(body) == EnumRTSGameLevelValue::RTS_Plug_Type;
    return isOfPlug ? plugTrialLevel : level;
}

DevValue DevBattles::Enter(DevPlayer& player, const std::string& map, const std::vector<int32_t>& boss) {
    return {{"status", 0}, {"data", UnitsOf(player, map, DevValue(), boss)}};
}

DevValue DevBattles::EnemiesOf(DevPlayer& player, int32_t level) {
    const std::string map = std::to_string(level);
    DevValue heroes = DevValue::List();
    for (const Unit& unit : MapOf(player, map)) {
        if (!unit.IsHero || unit.Strength.size() < 3) continue;
        heroes.Add({{"uuid", unit.Uuid(map)},
                    {"specId", std::to_string(unit.Kind)},
                    {"level", unit.Strength[0]},
                    {"star", unit.Strength[1]},
                    {"rank", unit.Strength[2]}});
    }
    return heroes;
}

int32_t DevBattles::LifeLeft(DevPlayer& player, int32_t level) {
    constexpr int32_t landingField = 305;  // where the attacker's troops land: it is no building of the enemy
    constexpr double percent = 100;
    const DevValue& lives = LivesOf(player, level);
    double lifeLeft = 0;
    int32_t buildings = 0;
    for (const Unit& unit : MapOf(player, MapName(level))) {
        if (unit.Kind == landingField) continue;
        const DevValue* hurt = lives.Find("id", unit.ID);
        lifeLeft += hurt ? (*hurt)["cur"].Double() : 1;
        ++buildings;
    }
    if (lifeLeft <= 0) return 0;
    return std::max(static_cast<int32_t>(percent * lifeLeft / buildings), 1);  // only 0 is a defeat
}

void DevBattles::Rebuild(DevPlayer& player, int32_t level) { Battles(player)["lives"].Remove(std::to_string(level)); }

void AddBattleHandlers(DevServer& server) {
    server.Handle(RTSCommandString::RTS_CLIMB_ATTACK, ClimbAttack);
    server.Handle(RTSCommandString::RTS_START_FIGHT_CLIMBTOWER, StartFight);
    server.Handle(RTSCommandString::RTS_FIGHT_RESULT_CLIMBTOWER, FightResult);
    server.Handle(RTSCommandString::RTSGAMELEVEL_FIGHT_RESULT, FightResult);
    server.Handle(RTSCommandString::RTS_RES_PLACE_BUILDING, PlaceBuildings);
}
