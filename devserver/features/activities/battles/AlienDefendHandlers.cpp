// The alien defence. Near his city stands a base of nine tiles. The parts of its wall share one health, and hurt those
// who attack them. Once the wall is down, the crate in the middle can be taken, and another base comes.

#include "devserver/features/activities/battles/AlienDefendHandlers.h"

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/social/ReportHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {
namespace Aliens {

// Keeps a base of aliens near the player's city and settles the marches that reach it.
// ShowFirstBase puts one up at login or when the page is opened, unless one still stands.
// StrikeWall lowers the one health that the wall has, and StrikeCenter does nothing to the middle
// until that health is zero. Both end in EndAttack, which turns damage into score, gives the
// rewards and sends the team home. The lord's score, attacks and claimed stages are in his
// activity state, while the health is in the map's tiles.
constexpr int32_t alienId = 57129, attacksOfAnItem = 5;

const DevValue& RulesOfAliens(DevPlayer& player) { return std::as_const(player.Kingdom())["aliens"]; }
DevValue& StateOfAliens(DevPlayer& player) { return ActivityState(player, alienId); }

int64_t AlienScore(DevPlayer& player) { return ScoreIn(player, alienId, "score", 20'000); }

// ---- the base ----

// The client knows each part's picture, and its way to the main wall, by the type
// (WorldMapSpec::GetAlienDefendRealWallLocationId).
constexpr struct {
    // Must run from 1 in the order of the list, as PutBase finds the main wall at parts[mainWall -
    // 1], here parts[5] at (1, 0).
    int32_t Type;
    RapidVector2Int Place;  // beside the middle
} parts[] = {{1, {1, 1}}, {2, {0, 1}},  {3, {0, 0}},  {4, {-1, 0}}, {5, {0, -1}},
             {6, {1, 0}}, {7, {-1, 1}}, {8, {1, -1}}, {9, {-1, -1}}};
constexpr int32_t centralPart = 3, mainWall = 6;  // the latter's health is that of the whole wall

// Each part has the main wall's point in "wall", the middle and the main wall too, so any of them
// leads to the shared health.
DevValue WallOf(const DevWorld& world, const DevValue& part) { return world.TileAt(part["wall"].Long()); }

// Preferably with nothing else next to its wall.
RapidVector2Int PlaceOfBase(DevPlayer& player) {
    // With the middle at x = 10 the wall reaches x = 11. A tile at x = 13 is too near and one at x
    // = 14 is not, which leaves two columns free between them.
    constexpr int32_t nearest = 4, farthest = 20, apart = 3, partsOnASide = 3;
    const DevWorld world = DevCrossings::HomeWorld(player);
    const RapidVector2Int home = WorldMapSpec::LocationIdToLogicPosition(DevCrossings::HomePointOf(player));
    std::vector<RapidVector2Int> occupied;
    // Looks 3 tiles beyond the farthest middle, as a tile out there can still be too near to a
    // base at the edge.
    for (const DevValue& tile : world.TilesAround(home, farthest + apart))
        if (EnumTileType{tile["t"].Int()} != EnumTileType::Empty)
            occupied.push_back(WorldMapSpec::LocationIdToLogicPosition(tile["i"].Long()));
    const auto standsAlone = [&](RapidVector2Int middle) {
        // Near means near in both directions: a tile 2 away in x but 9 away in y doesn't count.
        const auto isNear = [&](RapidVector2Int other) {
            return std::abs(other.x - middle.x) <= apart && std::abs(other.y - middle.y) <= apart;
        };
        return std::ranges::none_of(occupied, isNear) && world.IsFree(DevWorld::PointOf(middle), partsOnASide);
    };
    if (const auto place = DevHunt::NearestPlace(home, nearest, farthest, standsAlone)) return *place;
    return WorldMapSpec::LocationIdToLogicPosition(DevHunt::FreePlaceNear(player, 1, nearest));
}

void PutBase(DevPlayer& player, RapidVector2Int middle) {
    // A base lasts until the event ends, however late it was put up.
    const int64_t until = RunningActivity(player, alienId)["endTime"].Long();
    const DevValue& rules = RulesOfAliens(player);
    DevWorld world = DevCrossings::HomeWorld(player);
    for (const auto& [type, place] : parts) {
        const bool isCenter = type == centralPart;
        // The eight parts of the wall start with the same health, but StrikeWall changes only the
        // main one. The "mchp" of the others stays at its first value, so read the wall's health
        // through WallOf.
        const DevValue& health = rules[isCenter ? "centerHealth" : "wallHealth"];
        const DevValue part{{"t", isCenter ? EnumTileType::AlienDefendCenter : EnumTileType::AlienDefendWall},
                            {"t1", std::to_string(type)},
                            {"i", DevWorld::PointOf(middle + place)},
                            {"wall", DevWorld::PointOf(middle + parts[mainWall - 1].Place)},
                            {"mchp", health},
                            {"mmhp", health},
                            {"stamina", isCenter ? rules["stamina"] : DevValue(0)}};
        world.Put(part.With(DevHunt::LastingUntil(until)));
    }
    // Each base sets its own timer, with its middle as the only thing HideBase needs to find the
    // nine tiles.
    player.LaterAt(until, "aliens.gone", {{"i", DevWorld::PointOf(middle)}});
}

// An open map doesn't see by itself that the time of a base has passed.
void HideBase(DevPlayer& player, const DevValue& base) {
    const RapidVector2Int middle = WorldMapSpec::LocationIdToLogicPosition(base["i"].Long());
    DevWorld world = DevCrossings::HomeWorld(player);
    for (const auto& part : parts) world.PushTile(DevWorld::PointOf(middle + part.Place));
}

void ShowFirstBase(DevPlayer& player) {
    // The middle stands for the whole base, as it is there even when the wall is down. One whose
    // time has passed, as from an earlier run, doesn't count.
    for (const DevValue& tile : std::as_const(player.Kingdom())["tiles"])
        if (EnumTileType{tile["t"].Int()} == EnumTileType::AlienDefendCenter && tile["until"].Long() > player.Now())
            return;
    PutBase(player, PlaceOfBase(player));
}

// Takes the tile in the middle, not one of the wall, because the places of the parts are measured
// from there.
void RemoveBase(DevWorld& world, const DevValue& center) {
    const RapidVector2Int middle = WorldMapSpec::LocationIdToLogicPosition(center["i"].Long());
    for (const auto& part : parts) world.Remove(DevWorld::PointOf(middle + part.Place));
}

DevValue TellPart(DevPlayer& player, const SFSObject& body) {
    const DevWorld world = DevCrossings::HomeWorld(player);
    return DevAliens::Tell(player, world.TileAt(body.EnsureGetInt("point_id")));
}

bool HasNoAttackLeft(DevPlayer& lord) {
    const DevValue& state = std::as_const(StateOfAliens(lord));
    // Marches still on their way count as well, as "attacks" grows only when one arrives. With 10
    // allowed, 8 made and 2 under way, another is refused. Attacks on the middle aren't counted.
    return state["attacks"].Int() + DevMarches::CountUnderWay(lord, EnumTileType::AlienDefendWall) >=
           state["most"].Int();
}

// ---- a march has arrived ----

// The client offers no rally against a base, so a team is a single march.
int32_t HealthAfter(const DevHunt::Team& team, const DevValue& part) {
    constexpr int64_t damageOfASoldier = 20;
    // 1,000 soldiers do 20,000 damage, so a health of 50,000 falls to 30,000 and one of 15,000 to
    // 0. The reckoning is in 64 bits, as a big army's damage may not fit into 32.
    return static_cast<int32_t>(
        std::max<int64_t>(part["mchp"].Long() - DevMarches::SoldiersOf(*team[0]) * damageOfASoldier, 0));
}

// The part must be passed as it was before the strike, because the damage is its old health less
// what is left.
void EndAttack(DevPlayer& lord, const DevHunt::Team& team, const DevValue& part, int32_t healthLeft,
               const DevRewards& won) {
    constexpr int64_t damageOfAPoint = 10;
    DevValue& state = StateOfAliens(lord);
    const int64_t before = state["score"].Long(), hit = part["mchp"].Long() - healthLeft;
    // 20,000 damage brings 2,000 points, and a remainder below 10 is dropped. Damage beyond the
    // health that was left brings nothing, as that health stops at zero.
    state["score"] = std::min(before + hit / damageOfAPoint, RulesOfAliens(lord)["mostScore"].Long());
    // Only stages crossed by this very strike are announced. From 900 to 2,100 points, stages at
    // 1,000 and 2,000 give one push each, and the next strike doesn't repeat them.
    for (const DevValue& stage : RulesOfAliens(lord)["stages"])
        if (stage["point"].Long() > before && stage["point"].Long() <= state["score"].Long())
            lord.Push("push.alien.defend.blub", DevValue::Object());
    // The rewards are handed out right here, while the report is put together, so this must run
    // just once for a strike.
    DevReports::TellHunt(lord, *team[0], part, hit, {{"goods", lord.Give(won)}});
    DevHunt::GoHome(lord, team, {{"mchp", healthLeft}});
}

// ---- the page ----

DevValue TellRewards(DevPlayer& player, const SFSObject&) {
    ShowFirstBase(player);  // he may have been there since before the event
    const DevValue& rules = RulesOfAliens(player);
    // The client reads the "hurt_rate" as a text here, and as a number on the map.
    return {{"score", StateOfAliens(player)["score"]}, {"max_score", rules["mostScore"]},
            {"item_id", rules["item"].Text()},         {"hurt_rate", rules["hurtRate"].Text()},
            {"kill_reward", rules["killReward"]},      {"alien_reward", rules["centerReward"]}};
}

DevValue TellStages(DevPlayer& player, const SFSObject&) {
    const DevValue& state = StateOfAliens(player);
    DevValue stages = DevValue::List();
    for (const DevValue& stage : RulesOfAliens(player)["stages"])  // the client reads a stage's "point" as a text
        stages.Add(
            stage.With({{"point", stage["point"].Text()}, {"is_rev", state["claimed"].Contains(stage["id"]) ? 1 : 0}}));
    return {{"score", state["score"]}, {"name", "activity_name_129"}, {"phases", stages}};  // "Alien Defence"
}

// An unknown stage, one without enough points and one already claimed are all refused with the
// same error.
DevValue ClaimStage(DevPlayer& player, const SFSObject& body) {
    DevValue& state = StateOfAliens(player);
    const DevValue* stage = RulesOfAliens(player)["stages"].Find("id", body.EnsureGetInt("id"));
    if (!stage || (*stage)["point"].Long() > state["score"].Long() || state["claimed"].Contains((*stage)["id"]))
        throw DevError("quest_not_complete");
    // The claim is what stops a second reward, here as well as in LeftStages.
    state["claimed"].Add((*stage)["id"]);
    return {{"reward", player.Give(FromRecords((*stage)["reward"]))}};
}

// Has to agree with the test in ClaimStage, as it decides both what is mailed and whether the
// login shows the bulb. It marks nothing as claimed.
DevRewards LeftStages(DevPlayer& player) {
    const DevValue& state = StateOfAliens(player);
    return RewardsOf(RulesOfAliens(player)["stages"], "reward", [&](const DevValue& stage) {
        return stage["point"].Long() <= state["score"].Long() && !state["claimed"].Contains(stage["id"]);
    });
}

DevValue RankAlliances(DevPlayer& player) {
    return DevRankings::WithRewards(AllianceRankingOf(player, AlienScore), RulesOfAliens(player)["rankRewards"]);
}

}  // namespace Aliens
}  // namespace

// "is_out" is about the viewer's attacks, not about the base. The health is that of the tile
// given, so for the wall's it should be the main wall.
DevValue DevAliens::Tell(DevPlayer& viewer, const DevValue& part) {
    using namespace Aliens;
    const DevValue& rules = RulesOfAliens(viewer);
    const DevValue common{{"hp", part["mchp"]}, {"max_hp", part["mmhp"]}, {"is_out", HasNoAttackLeft(viewer)}};
    if (EnumTileType{part["t"].Int()} == EnumTileType::AlienDefendCenter)
        return common.With({{"stamina", rules["stamina"]}, {"reward", rules["centerReward"]}});
    return common.With({{"item_id", rules["item"].Text()},
                        {"count", 1},
                        {"hurt_rate", rules["hurtRate"]},
                        {"heros", rules["heroes"]}});
}

void DevAliens::CheckAttacks(DevPlayer& lord, const DevValue&) {
    if (Aliens::HasNoAttackLeft(lord)) throw DevError("alien_defend17");  // "You have no attacks..."
}

// Whichever part was attacked, the main wall's tile is read, struck and written back.
void DevAliens::StrikeWall(DevPlayer& lord, const DevHunt::Team& team, const DevValue& part) {
    using namespace Aliens;
    DevWorld world(lord);
    DevValue& state = StateOfAliens(lord);
    const DevValue& rules = RulesOfAliens(lord);
    const DevValue wall = WallOf(world, part);
    // Another march may have brought the wall down while this one was under way. It then goes home
    // unhurt, and the attack isn't counted.
    if (wall["mchp"].Int() < 1) return DevHunt::GoHome(lord, team);
    state["attacks"] += 1;
    // Reckoned before the wounds below, so that the soldiers who arrived do the damage, not those
    // who are left.
    const int32_t healthLeft = HealthAfter(team, wall);
    world.Put(wall.With({{"mchp", healthLeft}}));
    for (DevValue* march : team) DevMarches::Wound(lord, *march, rules["hurtRate"].Int());
    // Each strike that does hit the wall brings one item, and the one that ends its health brings
    // the reward for that on top.
    DevRewards rewards{DevReward::Goods(rules["item"].Int(), 1)};
    if (healthLeft == 0) Append(rewards, FromRecords(rules["killReward"]));
    EndAttack(lord, team, wall, healthLeft, rewards);
}

// Unlike at the wall, no soldiers are wounded and no attack is used up. The middle keeps its
// health between strikes, so several marches can share the work.
void DevAliens::StrikeCenter(DevPlayer& lord, const DevHunt::Team& team, const DevValue& center) {
    using namespace Aliens;
    DevWorld world(lord);
    // While the wall has health, the team turns back without damage, score or report.
    if (WallOf(world, center)["mchp"].Int() > 0) return DevHunt::GoHome(lord, team);
    const int32_t health = HealthAfter(team, center);
    const DevValue struck = center;  // it may be gone then
    if (health > 0) {
        world.Put(center.With({{"mchp", health}}));
    } else {
        const RapidVector2Int newBase = PlaceOfBase(lord);  // elsewhere, as the old one still stands
        RemoveBase(world, struck);
        // The new base has its full health again, so its wall must fall before its middle can be
        // struck.
        PutBase(lord, newBase);
    }
    EndAttack(lord, team, struck, health, health > 0 ? DevRewards() : FromRecords(RulesOfAliens(lord)["centerReward"]));
}

// The check runs at once, but the five attacks are added only when the returned function is
// called. That function refers to the player, so it mustn't outlive him.
std::function<DevValue()> DevAliens::AllowanceOfAttacks(DevPlayer& player) {
    using namespace Aliens;
    // Called only for its refusal when the event isn't running; the result isn't needed.
    RunningActivity(player, alienId);
    return [&player] {
        StateOfAliens(player)["most"] += attacksOfAnItem;
        return DevValue();
    };
}

void AddAlienDefendHandlers(DevServer& server) {
    using namespace Aliens;
    server.Handle("get.alien.defend.point", TellPart);
    server.Handle("get.user.alien.defend", TellRewards);
    server.Handle("get.alien.defend.phase", TellStages);
    server.Handle("get.user.alien.defend.reward", ClaimStage);
    // The same list serves the mail for unclaimed stages and the bulb at login.
    MailWhatIsLeft(server, alienId, LeftStages);
    server.On("aliens.gone", HideBase);
    DevRankings::RankAlliances(server, alienId, "get.alien.defend.rank", RankAlliances);
    OnActivityLogin(server, alienId, [](DevPlayer& player, DevValue& element, DevValue&) {
        // Puts up a base at each login that finds none, so he needn't open the page first.
        ShowFirstBase(player);
        element["bulb"] = !LeftStages(player).empty();
    });
}
