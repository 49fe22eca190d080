// The robots. Their prices and effects are in the kingdom's "robots", and what he has of them is in his kept "robots".
#include "devserver/features/heroes/CrazyRobotHandlers.h"

#include "activities/heroes/crazyrobot/CrazyRobotDataProvider.h"
#include "config/types/BuildingType.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/progression/VipHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "effects/EffectValue.h"
#include "engine/text/Parse.h"
#include "progression/purchases/IapTypes.h"

namespace {
namespace Robots {

// Runs the robots: requests and gifts raise their levels, skills and weapons, and the effects and
// power follow each step. A request is checked against the kingdom's rule and the kept state
// first, then paid, then applied by RaiseLevel, RaiseWeapon or Learn, and Describe builds the
// reply from the changed state. The kept state has "own" (level, weapon and skills by robot id),
// "shown" (the robot in the city) and "counted" (sums of deeds that conditions ask for). Effects
// and power grow by equal steps, so one level can be added at a time without recalculating the
// rest.
DevValue& RobotsOf(DevPlayer& player) { return player.Kept["robots"]; }
// For reading only; code that changes a robot goes through RobotsOf.
const DevValue& RobotState(DevPlayer& player, const DevValue& id) {
    return std::as_const(RobotsOf(player))["own"][id.Text()];
}
// A kept level below 1 counts as 1, so the first RaiseWeapon stores 2.
int32_t WeaponLevel(const DevValue& own) { return std::max(own["weapon"].Int(), 1); }
const DevValue& Rule(DevPlayer& player, const DevValue& id) { return player.Kingdom()["robots"].Get("id", id); }

// ---- conditions and prices ----

using Condition = CrazyRobot::EnumCrazyRobotActiveConditionType;

// Conditions that ask how much he has done so far.
constexpr struct {
    Condition type;
    // The key in "counted", which is the "kind" of the "counted" event.
    const char* deed;
} countedConditions[] = {
    {Condition::ARMY_ADD, "train"}, {Condition::ARMY_CURE, "cure"}, {Condition::GOLD_COST, "gold"}};

// Deeds come from the kept sums, the other conditions from his present state.
int64_t ValueOfCondition(DevPlayer& player, Condition type) {
    for (const auto& each : countedConditions)
        if (each.type == type) return RobotsOf(player)["counted"][each.deed].Long();
    switch (type) {
        case Condition::MAIN_BUILDING_LEVEL: return player.MainLevel();
        case Condition::VIP_LEVEL: return VipLevelOf(player);
        case Condition::ALLIANCE_BUILDING_LEVEL:  // of the Joint Command
            return DevTasks::Measure(player, {{"of", "level"}, {"building", EnumBuildingType::SMITHY}}, {});
        case Condition::USER_LEVEL: return player["user"]["level"].Int();
        default: return -1;  // this server doesn't count it: only the part itself will do
    }
}

// Only the first pair is checked: the type of the condition and the value that it asks for. A text
// without pairs is never met, so the item has to be paid.
bool IsMet(DevPlayer& player, const std::string& condition) {
    const auto parts = ParsePairs(condition);
    return !parts.empty() && ValueOfCondition(player, Condition{parts[0].first}) >= parts[0].second;
}

// The price of the next level: the parts while he lacks the robot, then the upgrade items times
// the present level. An item with a count of 10 costs 30 at level 3. At the highest level the list
// is empty.
DevValue NeedsOf(DevPlayer& player, const DevValue& rule) {
    const int32_t level = RobotState(player, rule["id"])["level"].Int();
    if (level == 0) return rule["parts"];
    DevValue needs = DevValue::List();
    if (level < rule["maxLevel"].Int())
        for (const DevValue& need : rule["upgrade"])
            needs.Add({{"i", need["i"]}, {"c", need["c"].Int() * level}, {"ac", ""}});
    return needs;
}

// Takes the items and returns what is left of them. An item that he lacks is free once its condition, "ac", is met.
DevValue PayItems(DevPlayer& player, const DevValue& needs) {
    DevRewards price;
    for (const DevValue& need : needs) {
        const DevReward part = DevReward::Goods(need["i"].Int(), need["c"].Long());
        // An item that he has is charged even if its condition is met. One that he lacks stays in
        // the price unless the condition waives it.
        if (player.Has({part}) || !IsMet(player, need["ac"].Text())) price.push_back(part);
    }
    player.Take(price);
    DevValue itemsLeft = DevValue::List();
    // Read after Take, so the counts are what remains. Waived items aren't listed.
    for (const DevReward& cost : price) itemsLeft.Add(player.Item(cost.Id));
    return itemsLeft;
}

// Turns a cost that is written as records into needs without "ac", so that no condition can waive
// an item.
DevValue PayRecords(DevPlayer& player, const DevValue& cost) {
    DevValue needs = DevValue::List();
    for (const DevReward& each : FromRecords(cost)) needs.Add({{"i", each.Id}, {"c", each.Count}});
    return PayItems(player, needs);
}

// ---- data for the client ----

DevValue EffectsAt(const DevValue& rule, int32_t level) {
    DevValue effects = DevValue::List();
    // Describe also asks for level 0 and for the level after the highest; both get an empty list.
    if (level < 1 || level > rule["maxLevel"].Int()) return effects;
    // The value is the total at that level, not the step: 5 per level gives 15 at level 3.
    for (const std::string& id : rule["effects"].Keys())
        effects.Add({{"i", std::stoi(id)}, {"v", static_cast<float>(rule["effects"][id].Int() * level)}});
    return effects;
}

DevValue WeaponAt(const DevValue& weapon, int32_t level) {
    // Describe asks for the next level, too, which doesn't exist once the weapon is at its
    // maximum.
    if (level > weapon["max"].Int()) return {};
    DevValue effects = DevValue::Object();
    for (const std::string& id : weapon["effects"].Keys())
        effects[id] = static_cast<float>(weapon["effects"][id].Int() * level);
    // Power and effects are totals at the level, but the cost is the same for each level.
    return {{"p", weapon["power"].Long() * level}, {"e_v", effects}, {"cost", weapon["cost"]}};
}

DevValue Describe(DevPlayer& player, const DevValue& rule) {
    const DevValue& state = RobotState(player, rule["id"]);
    const DevValue& weapon = rule["weapon"];
    const int32_t level = state["level"].Int(), weaponLevel = WeaponLevel(state);
    std::string learned;
    for (const DevValue& skill : state["skills"]) learned += (learned.empty() ? "" : ",") + skill.Text();
    DevValue skills = DevValue::List(), values = DevValue::Object();
    for (const DevValue& skill : rule["skills"])
        skills.Add({{"rs", skill["id"]}, {"l", skill["level"]}, {"ri", skill["cost"]}});
    // Lists each effect at each weapon level: 20 per level and a maximum of 3 give 20, 40 and 60
    // under "1", "2" and "3".
    for (const std::string& id : weapon["effects"].Keys())
        for (int32_t at = 1; at <= weapon["max"].Int(); ++at)
            values[id][std::to_string(at)] = static_cast<float>(weapon["effects"][id].Int() * at);
    return {{"i", rule["id"].Text()},
            {"l", level},
            {"ia", level > 0},
            {"p", rule["power"].Int() * level},
            {"mlv", rule["mainLevel"]},
            {"rt_mlv", rule["maxLevel"]},
            {"a_r_s_p", rule["mainLevel"]},  // also shows its skills and its weapon
            {"w_p", rule["mainLevel"]},
            {"ef", EffectsAt(rule, level)},
            {"nef", EffectsAt(rule, level + 1)},
            {"ni", NeedsOf(player, rule)},
            {"rsi", skills},
            {"rs", learned},
            {"wl", weaponLevel},
            {"wlm", weapon["max"]},
            {"w_show", values},
            {"cw_info", WeaponAt(weapon, weaponLevel)},
            {"nw_info", WeaponAt(weapon, weaponLevel + 1)}};
}

// Also called at login with an empty body, which gives the full answer.
DevValue TellRobots(DevPlayer& player, const SFSObject& body) {
    DevValue counted = DevValue::Object();
    for (const auto& each : countedConditions)
        counted[std::to_string(static_cast<int32_t>(each.type))] = RobotsOf(player)["counted"][each.deed].Long();
    // With "get_ac" he gets just the sums of his deeds, without the robots.
    if (body.ContainsKey("get_ac")) return {{"ac", counted}};
    // "crdr" stands in his city. Until there is one, "crcs" and "crrs" could choose it by the age of his account.
    const DevValue state{{"ac", counted}, {"crcs", true}, {"crdr", RobotsOf(player)["shown"].Text()}, {"crrs", 0}};
    DevValue robots = DevValue::List();
    for (const DevValue& rule : player.Kingdom()["robots"]) robots.Add(Describe(player, rule));
    return state.With({{"robots", robots}});
}

// ---- actions ----

using Teller = void (*)(DevPlayer& player, int32_t effect, int32_t value, GESourceType source);

// Adds the effects of one more level. The client adds those in a robot's or a weapon's reply by itself.
void AddLevel(DevPlayer& player, const DevValue& effects, Teller tell) {
    // These are the values of a single level. Passing the totals from EffectsAt would add the
    // earlier levels again.
    for (const std::string& id : effects.Keys())
        tell(player, std::stoi(id), effects[id].Int(), GESourceType::CRAZY_ROBOT);
}

void AddRobotPower(DevPlayer& player, int64_t gain) {
    SetPower(player, "playerPower", player["playerInfo"]["playerPower"].Long() + gain);
}

// Raises two deeds, one for robots in general and one for this robot: "robot" and "robot.3" for
// the id 3. Levels and weapons count, skills don't.
void CountGrowth(DevPlayer& player, const DevValue& rule) {
    for (const std::string& kind : {std::string("robot"), "robot." + rule["id"].Text()})
        player.Raise("deed", {{"kind", kind}, {"count", 1}});
}

// The effects of all robots that the files give him.
void CountThePast(DevPlayer& player, const DevValue&) {
    // Adds effects alone; power and deeds stay as they are.
    for (const DevValue& rule : player.Kingdom()["robots"]) {
        const DevValue& state = RobotState(player, rule["id"]);
        for (int32_t level = 1; level <= state["level"].Int(); ++level) AddLevel(player, rule["effects"], &AddEffect);
        // Below the highest level the weapon gives nothing, as in RaiseLevel.
        if (state["level"] != rule["maxLevel"]) continue;
        // Starts at 1 because a weapon's first level counts as soon as the robot is at its
        // highest.
        for (int32_t level = 1; level <= WeaponLevel(state); ++level)
            AddLevel(player, rule["weapon"]["effects"], &AddEffect);
    }
}

// Neither checks nor takes a price: callers must do both first. "tell" is AddEffect where the
// client gets the robot in a reply, and TellEffect where it doesn't. "items" is just passed on to
// the reply.
DevValue RaiseLevel(DevPlayer& player, const DevValue& rule, const DevValue& items, Teller tell) {
    DevValue& state = RobotsOf(player)["own"][rule["id"].Text()];
    state["level"] = state["level"].Int() + 1;
    // His first robot goes into the city by itself; later ones don't replace it here.
    if (RobotsOf(player)["shown"].Text().empty()) RobotsOf(player)["shown"] = rule["id"].Text();
    AddLevel(player, rule["effects"], tell);
    AddRobotPower(player, rule["power"].Long());
    CountGrowth(player, rule);
    // A weapon counts from the robot's highest level on, which the robot's reply doesn't list. Until then it can't
    // grow.
    if (state["level"] == rule["maxLevel"]) {
        // Adds the weapon's level 1, once. RaiseWeapon adds the levels from 2 on, so no level
        // counts twice.
        AddLevel(player, rule["weapon"]["effects"], &TellEffect);
        AddRobotPower(player, rule["weapon"]["power"].Long());
    }
    return {{"item", items}, {"robot", Describe(player, rule)}};
}

// Doesn't check the maximum, so callers ask CanGrow first.
void RaiseWeapon(DevPlayer& player, const DevValue& rule, Teller tell) {
    const DevValue& weapon = rule["weapon"];
    DevValue& state = RobotsOf(player)["own"][rule["id"].Text()];
    // Goes through WeaponLevel so that a weapon without a kept level becomes 2, not 1.
    state["weapon"] = WeaponLevel(state) + 1;
    AddLevel(player, weapon["effects"], tell);
    AddRobotPower(player, weapon["power"].Long());
    CountGrowth(player, rule);
}

DevValue Activate(DevPlayer& player, const SFSObject& body) {
    const DevValue& rule = Rule(player, body.GetUtfString("i"));
    // Refused before anything is paid: he has the robot already, or his main building is too low.
    if (RobotState(player, rule["id"])["level"].Int() > 0 || player.MainLevel() < rule["mainLevel"].Int())
        throw DevError("server_no_such_thing");
    // The payment is an argument, so it's done before RaiseLevel starts. If it throws, the robot
    // is unchanged.
    const DevValue reply = RaiseLevel(player, rule, PayItems(player, rule["parts"]), &AddEffect);
    // Goes to the others; he himself learns of it from the reply.
    player.Server.Push("push.robot.active", {{"n", player["user"]["name"]}, {"id", rule["id"].Text()}},
                       [&](DevPlayer& other) { return &other != &player; });
    return reply;
}

DevValue Upgrade(DevPlayer& player, const SFSObject& body) {
    const DevValue& rule = Rule(player, body.GetUtfString("i"));
    const int32_t level = RobotState(player, rule["id"])["level"].Int();
    if (level < 1 || level >= rule["maxLevel"].Int()) throw DevError("server_no_such_thing");
    // NeedsOf has to see the level before the raise, since the price depends on it.
    return RaiseLevel(player, rule, PayItems(player, NeedsOf(player, rule)), &AddEffect);
}

DevValue Learn(DevPlayer& player, const SFSObject& body) {
    const DevValue& rule = Rule(player, body.GetUtfString("i"));
    // The request names a skill by the robot level that it needs, not by its id.
    const DevValue* skill = rule["skills"].Find("level", body.GetInt("l"));
    DevValue& state = RobotsOf(player)["own"][rule["id"].Text()];
    // The test for null must come first, as the others read the skill. A skill with level 5 needs
    // a robot of level 5 or more and can be learned once.
    if (!skill || state["level"].Int() < (*skill)["level"].Int() || state["skills"].Contains((*skill)["id"]))
        throw DevError("server_no_such_thing");
    const DevValue items = PayRecords(player, (*skill)["cost"]);
    state["skills"].Add((*skill)["id"]);
    return {{"item", items}, {"robot", Describe(player, rule)}};
}

// The weapon grows only once the robot has its highest level.
bool CanGrow(DevPlayer& player, const DevValue& rule, RobotGrowth growth) {
    const DevValue& state = RobotState(player, rule["id"]);
    const bool isGrown = state["level"].Int() >= rule["maxLevel"].Int();
    switch (growth) {
        case RobotGrowth::Level: return state["level"].Int() > 0 && !isGrown;
        // Comparing sizes works because Learn and GrowOnce never add a skill twice. The robot's
        // level only has to be above 0 here, unlike in Learn.
        case RobotGrowth::Skill: return state["level"].Int() > 0 && state["skills"].Size() < rule["skills"].Size();
        case RobotGrowth::Weapon: return isGrown && WeaponLevel(state) < rule["weapon"]["max"].Int();
    }
    return false;
}

DevValue UpgradeWeapon(DevPlayer& player, const SFSObject& body) {
    const DevValue& rule = Rule(player, body.GetUtfString("i"));
    // Checked before PayRecords, so that a refused request costs nothing.
    if (!CanGrow(player, rule, RobotGrowth::Weapon)) throw DevError("server_no_such_thing");
    const DevValue items = PayRecords(player, rule["weapon"]["cost"]);
    RaiseWeapon(player, rule, &AddEffect);
    return {{"item", items}, {"robot", Describe(player, rule)}};
}

DevValue PutInCity(DevPlayer& player, const SFSObject& body) {
    const DevValue& rule = Rule(player, body.GetUtfString("i"));
    // Only a robot that he has can stand in the city. Its effects don't depend on that.
    if (RobotState(player, rule["id"])["level"].Int() < 1) throw DevError("server_no_such_thing");
    RobotsOf(player)["shown"] = rule["id"].Text();
    return DevValue::Object();
}

// ---- what he is given ----

// Replies to gifts have the robot, so that the client adds a level's effects by itself, but not those of a weapon.
void GrowOnce(DevPlayer& player, const DevValue& rule, RobotGrowth growth) {
    // The reply is dropped; GrowRobot describes the robot after the last step.
    if (growth == RobotGrowth::Level) return void(RaiseLevel(player, rule, {}, &AddEffect));
    if (growth == RobotGrowth::Weapon) return RaiseWeapon(player, rule, &TellEffect);
    DevValue& state = RobotsOf(player)["own"][rule["id"].Text()];
    // Adds the first missing skill in the rule's order, one per call, whatever robot level it
    // names.
    for (const DevValue& skill : rule["skills"])
        if (!state["skills"].Contains(skill["id"])) return void(state["skills"].Add(skill["id"]));
}

// Some packs bring a robot, at its first level.
void GiveRobotOfPack(DevPlayer& player, const DevValue& bought) {
    const DevValue* pack = player["exchange"].Find("id", bought["id"]);
    // Runs for each purchase, so packs of other types end here.
    if (!pack || EnumIapType{(*pack)["type"].Int()} != EnumIapType::Robot) return;
    const DevValue& rule = Rule(player, (*pack)["robot_id"]);
    // A robot that he has gains no level from the pack.
    if (RobotState(player, rule["id"])["level"].Int() > 0) return;
    // Set before RaiseLevel, which fills only an empty place. So the bought robot replaces the one
    // in the city.
    RobotsOf(player)["shown"] = rule["id"].Text();
    // No reply with the robot is built from this, hence TellEffect.
    RaiseLevel(player, rule, DevValue::List(), &TellEffect);
}

// Counts the robots' levels, not their weapons. With 2 per level, robots at levels 3 and 4 give
// 14.
int32_t BonusOf(DevPlayer& lord, const std::string& effect) {
    int32_t sum = 0;
    for (const DevValue& rule : std::as_const(lord.Kingdom())["robots"])
        sum += rule["effects"][effect].Int() * RobotState(lord, rule["id"])["level"].Int();
    return sum;
}

// The sum over all members of his alliance, up to its limit.
int32_t AllianceBonus(DevPlayer& player, const std::string& effect) {
    const std::string alliance = player["user"]["allianceId"].Text();
    int32_t sum = 0;
    // He is among the members himself, so his own robots are in the sum. Without an alliance
    // nobody matches and it stays 0.
    for (DevPlayer* member : player.Server.Players(DevCrossings::KingdomOf(player)))
        if (!alliance.empty() && (*member)["user"]["allianceId"].Text() == alliance) sum += BonusOf(*member, effect);
    return std::min(sum, std::as_const(player.Kingdom())["robotLimits"][effect].Int());
}

// Covers the effects that have a limit. Sums of 0 are left out of "e", but "limit" names each
// effect: limits of 100 for 7 and 50 for 8 give "7;100|8;50".
DevValue AllianceBuffs(DevPlayer& player, const SFSObject&) {
    const DevValue& limits = player.Kingdom()["robotLimits"];
    DevValue sums = DevValue::Object();
    std::string limitText;
    for (const std::string& id : limits.Keys()) {
        if (const int32_t sum = AllianceBonus(player, id); sum > 0) sums[id] = static_cast<float>(sum);
        limitText += (limitText.empty() ? "" : "|") + id + ";" + limits[id].Text();
    }
    return {{"e", sums}, {"limit", limitText}};
}

}  // namespace Robots
}  // namespace

bool CanGrowRobot(DevPlayer& player, const DevValue& id, RobotGrowth growth) {
    return Robots::CanGrow(player, Robots::Rule(player, id), growth);
}

// Gives up to "steps" steps without a price and returns the robot as it is afterwards, even if
// none was possible.
DevValue GrowRobot(DevPlayer& player, const DevValue& id, RobotGrowth growth, int32_t steps) {
    const DevValue& rule = Robots::Rule(player, id);
    // Asked again before each step, so growth stops at the maximum: 5 steps at level 8 of 10 give
    // 2.
    for (int32_t step = 0; step < steps && Robots::CanGrow(player, rule, growth); ++step)
        Robots::GrowOnce(player, rule, growth);
    return Robots::Describe(player, rule);
}

double EffectOfAlliedRobots(DevPlayer& player, GameEffect effect) {
    using enum GameEffect;
    // Just these three effects are shared in the alliance.
    if (effect != ALLIANCE_ADD_ATK && effect != ALLIANCE_ADD_DEF && effect != ALLIANCE_ADD_HP) return 0;
    const std::string id = std::to_string(static_cast<int32_t>(effect));
    // His own share was already added level by level, so it's taken off the capped sum. With a sum
    // of 120, a limit of 100 and 30 of his own, this gives 70. Without an alliance it's minus his
    // own share, which cancels it.
    return Robots::AllianceBonus(player, id) - Robots::BonusOf(player, id);
}

void AddCrazyRobotHandlers(DevServer& server) {
    server.Handle("crazy.robot.list", Robots::TellRobots);
    server.Handle("crazy.robot.active", Robots::Activate);
    server.Handle("crazy.robot.upgrade", Robots::Upgrade);
    server.Handle("crazy.robot.rts.active", Robots::Learn);
    server.Handle("crazy.robot.weapon.upgrade", Robots::UpgradeWeapon);
    server.Handle("crazy.robot.dress", Robots::PutInCity);
    server.Handle("crazy.robot.alliance.common.buff", Robots::AllianceBuffs);

    // The levels in the files were never raised through RaiseLevel, so their effects are added
    // here.
    server.On("made", Robots::CountThePast);
    server.On("login",
              [](DevPlayer& player, const DevValue&) { player.ExtData.Merge(Robots::TellRobots(player, {})); });
    server.On("counted", [](DevPlayer& player, const DevValue& deed) {
        // Sums each kind that is reported, though conditions read only those in countedConditions.
        Robots::RobotsOf(player)["counted"][deed["kind"].Text()] += deed["count"].Long();
    });
    server.On("bought", Robots::GiveRobotOfPack);
}
