// How a march sets out, turns back and comes home.

#include <cmath>

#include "city/troops/TroopClass.h"
#include "config/combat/ArmsTables.h"
#include "config/combat/HeroSkillTables.h"
#include "config/combat/HeroTables.h"
#include "config/combat/MonsterTables.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/activities/payments/PrivilegeHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/city/TroopHandlers.h"
#include "devserver/features/heroes/AirforceHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevHunts.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "effects/GameEffectGeneralProvider.h"
#include "heroes/core/HeroDefines.h"
#include "heroes/core/growth/HeroArmband.h"
#include "heroes/core/skills/HeroSkillSpec.h"
#include "login/session/SessionSystem.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/marches/TileMath.h"

namespace {
namespace Ways {

using namespace DevMarches;
using enum EnumMarchMethodType;

// CheckTroops counts against this the marches in the kingdom's list that bear his ouid. One on its
// way back still counts, since it stays in the list until ComeHome removes it.
constexpr int32_t maxMarches = 5;  // his client allows fewer, by his research or the battlefield

// Big beasts are priced by their table row, found through the tile's t1, and other kinds by the
// stamina written in the tile itself. The target that a rally keeps has just t, t1 and l. That is
// enough here, because AimOf hands it on for a LargeMonster alone.
int32_t StaminaFor(const DevValue& tile) {
    const int32_t id = tile["t1"].Int();
    // Takes a row of whichever table is asked. An id without a row costs nothing.
    const auto of = [](const auto& row) { return row ? row->Usepower : 0; };
    switch (EnumTileType{tile["t"].Int()}) {
        case EnumTileType::FieldMonster: return of(Field_Monster_FancyConfig::GetDataById(id));
        case EnumTileType::LargeMonster: return of(Largemoster_MapmailConfig::GetDataById(id));
        case EnumTileType::WorldBoss: return of(World_BossConfig::GetDataById(id));
        case EnumTileType::ChristmasBoss: return of(Christmas_MonsterConfig::GetDataById(id));
        default: return tile["stamina"].Int();
    }
}

// For its price and speed, joining a rally against a giant is a hunt, as his march page says. Any other one is a march
// to the leader's city.
DevValue AimOf(DevPlayer& lord, const DevMarchOrder& order, const DevValue& tile) {
    if (order.Method != MethodUnion) return tile;
    // The target was noted when the rally was called, so price and speed don't depend on the giant
    // still standing there. MarchById throws if the rally is gone.
    const DevValue& target = MarchById(lord, order.Team)["kept"]["target"];
    return EnumTileType{target["t"].Int()} == EnumTileType::LargeMonster ? target : tile;
}

// An explorer goes alone, and only sees what is there when he comes by.
bool IsExplorer(EnumMarchMethodType method) { return method == MethodSinglePVP; }

// Decides three things: IsRightSide demands an ally's city for these methods, CostsShield lets
// them keep the shield, and Send raises no alarm for them.
bool IsFriendly(EnumMarchMethodType method) {
    return method == MethodDeal || method == MethodUnion || method == MethodYuanSolider;
}

// The targets before which his client asks him whether he gives up his shield.
bool CostsShield(DevPlayer& lord, const DevMarchOrder& order, EnumTileType target, bool isHeld) {
    using enum EnumTileType;
    // This must come before the test for friendly methods, as joining is one of them and would
    // never cost a shield. The call repeats itself just once, because the new order is a
    // MethodRally. AddMarch writes a uid when somebody defends the target, so its presence serves
    // as isHeld.
    if (order.Method == MethodUnion) {  // he attacks whom the rally attacks
        const DevValue& rally = MarchById(lord, order.Team);
        return CostsShield(lord, {.Point = rally["dp"].Long(), .Method = MethodRally},
                           EnumTileType{rally["tType"].Int()}, rally.Has("uid"));
    }
    if (IsFriendly(order.Method)) return false;
    switch (target) {
        case City:
        case Camp:
        case Resource: return isHeld;
        case AllianceArea:
        case AllianceWeapon: {
            // With no building on the point the shield stays. Otherwise it goes if he is no holder
            // of the building, or if the owner recorded there has another alliance than his. An
            // owner without an alliance doesn't count as an enemy by the second test.
            const DevValue* building = DevTerritory::At(lord, order.Point);
            if (!building) return false;
            const std::string alliance = lord["user"]["allianceId"].Text(),
                              holder = (*building)["owner"]["allianceId"].Text();  // enemies may be in his own
            return !DevTerritory::IsHolder(lord, *building) || (!holder.empty() && holder != alliance);
        }
        case Throne:
        case SmallThrone:
        case Trebuchet:
        case FOUR_KINGDOMS_STRONGHOLD_NEW:
        case FOUR_KINGDOMS_MINE_NEW:
        case ALLIANCE_ARENA_CENTER:
        case ALLIANCE_ARENA_BASE: return true;
        default: return false;
    }
}

// Friendly marches go to an ally's city, all others to what isn't on his side. Only in forts he may join his own side.
bool IsRightSide(DevPlayer& lord, const DevMarchOrder& order, DevPlayer* other) {
    const DevWorld world(lord);
    const bool isOwnSide = other && AreOnOneSide(lord, *other);
    // AreOnOneSide is also true for the lord himself, so he has to be ruled out apart, or he could
    // send help to his own city.
    if (IsFriendly(order.Method)) return world.LordAt(order.Point) && isOwnSide && other != &lord;
    // Without a defender the target is open to him. His own city and those of his allies are
    // refused, since they are on his side, unless a fort stands on the point.
    return !isOwnSide || DevForts::At(world, order.Point);
}

void CheckEnemy(DevPlayer& enemy, const DevMarchOrder& order, const DevValue& tile) {
    // The shield covers the city alone, so what the same lord holds elsewhere on the map can still
    // be a target. Scouts are turned away from a shielded city too.
    if (EnumTileType{tile["t"].Int()} == EnumTileType::City && HasShield(enemy))
        throw DevError("108623");  // "A shield protects this place."
    // A treaty stops everyone but scouts.
    if (order.Method != MethodScout && DevTerritory::IsUnderTreaty(enemy, tile))
        throw DevError("territory_in_protected");  // "This field is under protection."
}

// Send calls this before it changes anything, so a refusal leaves the lord, his troops and the map
// as they were. Tests that hold for scouts as well stand above the early return for MethodScout,
// those for fighters below it.
void CheckTarget(DevPlayer& lord, const DevMarchOrder& order, const DevValue& tile) {
    if (IsExplorer(order.Method)) return;
    DevPlayer* other = Defender(lord, order.Point);
    if (!IsRightSide(lord, order, other)) throw DevError("server_march_target");
    // Allies that IsRightSide let through, as in a fort, are not asked for shield or treaty.
    if (other && !AreOnOneSide(lord, *other)) CheckEnemy(*other, order, tile);
    // Empty ground takes a plain MethodBattle march and nothing else, and then only while the
    // point is free. Scouting it or calling a rally on it is refused.
    const bool isBareGround = EnumTileType{tile["t"].Int()} == EnumTileType::Empty;
    if (isBareGround && (order.Method != MethodBattle || !DevWorld(lord).IsFree(order.Point)))
        throw DevError("108733");  // "Nobody can camp on this ground."
    // "Join an alliance to start a rally."
    if (order.Method == MethodRally && lord["user"]["allianceId"].Text().empty()) throw DevError("115218");
    if (order.Method == MethodScout) return;
    if (EnumTileType{tile["t"].Int()} == EnumTileType::AllianceBigBoss) DevTerritory::CheckBlow(lord, tile);
    // Not each tile is a hunt, and not each hunt has a check of its own, so both may be null.
    if (const DevHunt* hunt = DevHunt::Of(tile); hunt && hunt->Check) hunt->Check(lord, tile);
}

// Gathers the verdict on soldiers, heroes and plane in one flag and throws one error for them all.
// Send relies on it before it moves anybody, because MoveSoldiers subtracts without asking again.
void CheckTroops(DevPlayer& lord, const DevMarchOrder& order) {
    const auto isHis = [&](const DevValue& march) { return march["ouid"].Text() == lord.GameUid; };
    // "All your marches are out."
    if (std::ranges::count_if(DevWorld(lord).Marches(), isHis) >= maxMarches) throw DevError("M00001");
    // These go without soldiers, all others with some. Whoever goes must be at home.
    const bool goesWithout = order.Method == MethodScout || order.Method == MethodDeal || IsExplorer(order.Method) ||
                             order.Method == MethodLightDarkTouchFieldMonster || IsAtARaindrop(lord, order);
    // Both sides must agree. A scout without soldiers gives true == true and may go. A battle
    // march without soldiers gives true == false, and a scout with soldiers false == true, so both
    // are refused.
    bool canGo = order.Soldiers.empty() == goesWithout;
    // A count of zero or less is refused, as is one above what is free at home. The && ends there,
    // before the arms row is read. The last part makes sure that the arm has a TroopClass, which
    // TroopsOf dereferences without a test.
    for (const auto& [id, count] : order.Soldiers)
        canGo &= count > 0 && count <= TroopRecord(lord, id)["free"].Int() &&
                 TroopClass::Of(ArmyType{ArmsConfig::GetDataById(id)->Arm});
    // The order of the enum's values matters here: whatever lies below Expeditions may go, not
    // Idle alone.
    for (const std::string& uuid : order.Heroes)
        if (const DevValue* hero = DevHeroes::Fighter(lord, uuid))
            canGo &= EnumHeroStatus{(*hero)["status"].Int()} < EnumHeroStatus::Expeditions;
    // MarkEscort sets es when a plane leaves, so one plane can't serve two marches at once.
    if (const DevValue* plane = order.Plane ? PlaneOnMarch(lord, *order.Plane) : nullptr)
        canGo &= !(*plane)["es"].Bool();
    if (!canGo) throw DevError("server_march_troops");
}

// Sets the marks that CheckTroops reads. Send calls it with true and ComeHome with false, so
// heroes and plane are bound for the whole march, the way back included.
void MarkEscort(DevPlayer& lord, const DevValue& march, bool isOut) {
    for (const DevValue& uuid : march["hero"])
        if (DevValue* hero = DevHeroes::Fighter(lord, uuid))
            (*hero)["status"] = isOut ? EnumHeroStatus::Expeditions : EnumHeroStatus::Idle;
    if (DevValue* plane = PlaneWith(lord, march)) (*plane)["es"] = isOut ? 1 : 0;
}

// Moves what the march lists from one count of the troop record to the other. Of 300 free
// soldiers, a march of 100 leaves 200 under "free" and adds 100 under "march", and ComeHome turns
// that round. It goes by the march's list at the time of the call, not by the first order.
void MoveSoldiers(DevPlayer& lord, const DevValue& march, const char* from, const char* to) {
    for (const DevValue& kind : march["kept"]["soldiers"]) {
        DevValue& record = TroopRecord(lord, kind["armyId"].Int());
        record[from] -= kind["count"].Int();
        record[to] = record[to].Int() + kind["count"].Int();
    }
}

// How fast a hero makes a march, as fractions: always, and on hunts.
struct SpeedByHero {
    // Zero means no such skill, which lets the comparisons with std::max start from here.
    double always = 0, onHunts = 0;
};

// Armbands and the festival's privilege raise these skills, as his march page says.
SpeedByHero SpeedBy(DevPlayer& lord, const DevValue& hero) {
    // The row depends on the hero's kind and stars. Without one he adds no speed.
    const auto row =
        Hero_SkillConfig::GetDataById(HeroSkillSpec::GetHeroSkillConfigId(hero["specId"].Int(), hero["star"].Int()));
    if (!row) return {};
    const DevValue& worn = hero["armband"];
    const Ref<HeroArmband> armband = HeroArmbandSpec::GetArmbandInfo(worn["a_c"].Int(), worn["a_lv"].Int());
    // Both raises are percentages and are added before they multiply. An armband of 10 and a
    // privilege of 5 give 1.15.
    const double raised =
        1 + (HeroArmbandSpec::SkillPercent(armband) + PrivilegeOfHero(lord, hero["specId"].Int())) / 100;
    SpeedByHero speed;
    for (const int32_t id : row->Skill_Id) {
        const auto skill = Skill_BaseConfig::GetDataById(id);
        if (!skill) continue;
        // With raised 1.15, a Para1 of 0.2 and a rank effect of 1, the skill gives 0.23, that is
        // 23 percent.
        const double faster =
            raised * skill->Para1 * HeroSkillSpec::GetSkillRankEffect(id, hero["rank"].Int(), hero["rank_exp"].Int());
        // Several skills of one class in the same hero don't add up, the strongest counts.
        if (skill->Skill_Class == SkillClassType::Fast) speed.always = std::max(speed.always, faster);
        if (skill->Skill_Class == SkillClassType::Sweeper) speed.onHunts = std::max(speed.onHunts, faster);
    }
    return speed;
}

// By how much the march's heroes hasten it, as a fraction. Of several heroes with the same skill the best counts.
double SpeedByHeroes(DevPlayer& lord, const DevMarchOrder& order, EnumTileType target) {
    using enum EnumTileType;
    // The target is the aim from AimOf, so whoever joins a rally against a giant has the hunting
    // skill counted, though he marches to a city.
    const bool isHunt =
        target == FieldMonster || target == LargeMonster || target == WorldBoss || target == HeroComeMidBoss;
    SpeedByHero best;
    for (const std::string& uuid : order.Heroes) {
        const DevValue* hero = DevHeroes::Fighter(lord, uuid);
        const SpeedByHero speed = hero ? SpeedBy(lord, *hero) : SpeedByHero();
        // The two maxima are taken apart and may come from different heroes. One with 0.10 always
        // and one with 0.05 always and 0.20 on hunts give 0.10 + 0.20 = 0.30 on a hunt and 0.10
        // elsewhere.
        best = {std::max(best.always, speed.always), std::max(best.onHunts, speed.onHunts)};
    }
    return best.always + (isHunt ? best.onHunts : 0);
}

// Makes the part of the march that says who goes, and how fast. AddMarch merges route and times
// into it. The soldiers are written twice: summed by class under "army", and by kind under "kept",
// from which MoveSoldiers works.
DevValue TroopsOf(DevPlayer& lord, const DevMarchOrder& order, EnumTileType target) {
    DevValue march{{"army", DevValue::List()},
                   {"hero", DevValue::List({order.Heroes.begin(), order.Heroes.end()})},
                   {"kept", {{"soldiers", DevValue::List()}, {"load", AsRecords(order.Load)}}}};
    // The slowest kind sets the speed, and ScoutSpeed is the starting bound. A march without
    // soldiers therefore goes at ScoutSpeed.
    double speed = ScoutSpeed;
    for (const auto& [id, count] : order.Soldiers) {
        const auto row = ArmsConfig::GetDataById(id);
        const TroopClass& troops = *TroopClass::Of(ArmyType{row->Arm});
        // Kinds of the same class share one group, so their counts are summed in its total.
        DevValue& group = march["army"].Ensure("armId", troops.Index());
        group["total"] = group["total"].Int() + count;
        march["kept"]["soldiers"].Add({{"armyId", std::to_string(id)}, {"count", count}});
        // The effect is a percentage for the class: a Speed of 100 with an effect of 10 counts as
        // 110 before the kinds are compared.
        speed = std::min(speed, row->Speed * (1 + EffectOn(lord, troops.MarchSpeed) / 100));
    }
    using enum UserSession::EnumCrossServerState;
    if (UserSession::EnumCrossServerState{lord["user"]["cross_server_status"].Int()} == Arena)
        speed *= 1 + lord["dataConfig"]["cross_arena"]["march_speed_buff"].Double();
    const DevValue* plane = order.Plane ? PlaneOnMarch(lord, *order.Plane) : nullptr;
    const double byPlane = plane ? EffectOfPlane(lord, *plane, GameEffect::ADD_MARCH_SPEED) : 0;
    // These are percentages. The heroes' part is a fraction and has to be multiplied by 100 first.
    const double onTheWay =
        byPlane + DevTerritory::MarchSpeedTo(lord, order.Point) + 100 * SpeedByHeroes(lord, order, target);
    // The extras on the way are taken from the bare speed, not from what PaceOf has raised. With
    // speed 100, 120 from PaceOf and 30 percent on the way, the pace is 120 + 30 = 150, not 156.
    // TradePace is a mark that TravelMs compares with ==, so it must be stored unchanged.
    march["kept"]["pace"] =
        order.Method == MethodDeal ? TradePace : PaceOf(lord, speed, target, order.Method) + speed * onTheWay / 100;
    if (order.Plane) march["plane_id"] = *order.Plane;
    return march;
}

// As his client has offered them for this kind of target (AllianceMassTeamView).
int64_t RallyWaitMs(DevPlayer& lord, const DevMarchOrder& order, EnumTileType target) {
    using enum EnumTileType;
    const bool isHunt = target == LargeMonster || target == NEWYEAR_WISH_MONSTER || target == WEATHER_RAINDROP;
    const DevValue& times = lord["dataConfig"][isHunt ? "pve_world_rally" : "world_rally"];
    // The table holds minutes under k and the index: 5 there gives 300,000 ms. A zero or negative
    // entry still leaves one minute to join.
    return std::max<int64_t>(times["k" + std::to_string(order.WaitIndex)].Long(), 1) * 60'000;
}

// A fifth of his soldiers, of a few kinds, and a hero.
void ChooseTroops(DevPlayer& neighbour, DevMarchOrder& order) {
    constexpr size_t maxKinds = 4;
    // The division drops the rest: 53 free soldiers give 10, and 4 give none. Kinds that give none
    // are left out, because CheckTroops refuses an order with a zero count.
    for (const DevValue& kind : neighbour["army"])
        if (const int32_t aFifth = kind["free"].Int() / 5; aFifth > 0 && order.Soldiers.size() < maxKinds)
            order.Soldiers.emplace_back(kind["id"].Int(), aFifth);
    // Takes the first idle hero, and none if the order names one already.
    for (const DevValue& hero : neighbour["herolist"])
        if (order.Heroes.empty() && EnumHeroStatus{hero["status"].Int()} == EnumHeroStatus::Idle)
            order.Heroes.push_back(hero["uuid"].Text());
}

// The march is in the client's form. `aim` is what counts for its speed, and `other` the lord who holds the target.
DevValue& AddMarch(DevPlayer& lord, const DevMarchOrder& order, const DevValue& tile, EnumTileType aim,
                   DevPlayer* other) {
    // The march joins the list first and is filled in there, so the reference that this returns is
    // the stored march itself and not a copy.
    DevValue& march = DevWorld(lord).Marches().Add(TroopsOf(lord, order, aim));
    const int64_t home = PointOfCity(lord), now = lord.Now();
    const int64_t travelMs = TravelMs(lord, home, order.Point, march["kept"]["pace"].Double());
    const bool isRally = order.Method == MethodRally;
    // A rally starts when its waiting time is over. With 5 minutes of waiting and 90 seconds of
    // road, st is now + 300,000 and et is now + 390,000.
    const int64_t start = now + (isRally ? RallyWaitMs(lord, order, EnumTileType{tile["t"].Int()}) : 0);
    // A rally begins in StateOccupy, which is how OnDue knows that it has yet to set out. The
    // merge has to reach into "kept" and not replace it, as soldiers, load and pace are there
    // already. With IsAtOnce the march arrives after a second, while mt still tells the real
    // length of the road.
    march.Merge({{"uuid", lord.GameUid + "-" + lord.NewUuid()},
                 {"ouid", lord.GameUid},
                 {"o", lord["user"]["name"]},
                 {"ai", lord["user"]["allianceId"]},
                 {"mType", order.Method},
                 {"sType", isRally ? EnumMarchState::StateOccupy : EnumMarchState::StateMarch},
                 {"sp", home},
                 {"dp", order.Point},
                 {"tType", tile["t"]},
                 {"st", start},
                 {"et", start + (order.IsAtOnce ? 1000 : travelMs)},
                 {"mt", travelMs},
                 {"kept",
                  {{"bonuses", order.CaptainBonuses},
                   {"target", tile.Only({"t", "t1", "l"})}}}});  // it may be gone when he arrives
    if (other) march.Merge({{"uid", other->GameUid}, {"tali", (*other)["user"]["allianceId"]}});
    // A rally is its own team. Recall knows the leader's march by team and uuid being equal.
    if (isRally) march.Merge({{"team", march["uuid"]}, {"tct", now}});
    // A joining march takes over the leader's team, through which CountUnderWay finds the rally's
    // target.
    if (order.Method == MethodUnion) march.Merge(MarchById(lord, order.Team).Only({"team", "tct"}));
    return march;
}

// Undoes what Send did at the start: the march leaves the list, soldiers, heroes and plane are
// free again, and the load goes to the lord.
void ComeHome(DevPlayer& lord, DevValue& kept) {
    // The parameter refers into the list from which the march is removed two lines below, so the
    // rest has to work on a copy.
    const DevValue march = kept;
    DevWorld world(lord);
    world.Marches().RemoveWhere("uuid", march["uuid"]);
    MoveSoldiers(lord, march, "march", "free");
    MarkEscort(lord, march, /*isOut=*/false);
    if (march["kept"]["load"].Size() > 0) {
        lord.Give(FromRecords(march["kept"]["load"]));
        lord.PushPurse();
    }
    DevValue message{{"uuid", march["uuid"]},
                     {"soldiers", DevValue::List()},
                     {"heroes", march["hero"]},
                     {"air_force", march.Has("plane_id")},
                     {"plane_id", march["plane_id"]}};
    // Runs after MoveSoldiers, so the client gets the new counts for each kind that came home.
    for (const DevValue& kind : march["kept"]["soldiers"])
        message["soldiers"].Add(TroopRecord(lord, kind["armyId"].Int()).Only({"id", "free", "march"}));
    lord.Push("push.world.march.return", message);
}

}  // namespace Ways
}  // namespace

// Throws instead of returning null, so callers use the result without a test. The reference points
// into the kingdom's list, and a caller that removes the march must copy it first, as ComeHome
// does.
DevValue& DevMarches::MarchById(DevPlayer& lordOfKingdom, const std::string& uuid) {
    DevValue* march = GroundOf(lordOfKingdom)["marches"].Find("uuid", uuid);
    return march ? *march : throw DevError("server_march_gone");
}

DevPlayer& DevMarches::LordOf(DevServer& server, const DevValue& march) { return server.Player(march["ouid"].Text()); }

bool DevMarches::AreAllies(DevPlayer& one, DevPlayer& other) {
    const std::string alliance = one["user"]["allianceId"].Text();
    // Without the first test, two lords who both have no alliance would pass for allies.
    return !alliance.empty() && alliance == other["user"]["allianceId"].Text();
}

// Compares addresses, so a lord is on his own side even without an alliance.
bool DevMarches::AreOnOneSide(DevPlayer& one, DevPlayer& other) { return &one == &other || AreAllies(one, other); }

// Wider than AreAllies: the alliance with which the first lord's own has a friendship counts too.
// The friendship is looked up from the first lord's side alone.
bool DevMarches::AreAtPeace(DevPlayer& one, DevPlayer& other) {
    const std::string friends = DevAlliances::FriendshipOf(one)["uuid"].Text();
    return AreAllies(one, other) || (!friends.empty() && friends == other["user"]["allianceId"].Text());
}

bool DevMarches::IsAtARaindrop(DevPlayer& lord, const DevMarchOrder& order) {
    // A joining march has the leader's city as its point, so the kind of target must come from the
    // rally. CheckTroops uses the answer to demand a march without soldiers.
    const DevValue target =
        order.Team.empty() ? DevWorld(lord).TileAt(order.Point)["t"] : MarchById(lord, order.Team)["tType"];
    return EnumTileType{target.Int()} == EnumTileType::WEATHER_RAINDROP;
}

bool DevMarches::HasShield(DevPlayer& lord) {
    const RapidVector2Int home = DevWorld::PlaceOf(PointOfCity(lord));
    // pt is in seconds and Now in milliseconds. In the relic a city counts as unshielded even
    // while its time still runs.
    return !WorldMapSpec::IsTileInRelic(home) && DevWorld::CityOf(lord)["pt"].Long() * 1000 > lord.Now();
}

// Send calls this when a march costs the shield. The city is shown again last, once the effects
// are gone.
void DevMarches::EndShield(DevPlayer& lord) {
    using Shields = GameEffectGeneralProvider;
    // The loop relies on the ids from the first to the sixth following one another without a gap.
    for (int32_t id = Shields::PLAYER_PROTECTED_TIME1; id <= Shields::PLAYER_PROTECTED_TIME6; ++id)
        lord["effectState"].Remove(std::to_string(id));
    const std::string ofBeginners = std::to_string(Shields::NEW_PLAYER_PROTECTED);  // the march's push doesn't end it
    lord["effectState"].Remove(ofBeginners);
    lord.Push("status.push", {{"effectState", {{ofBeginners, int64_t{0}}}}});
    DevWorld::ShowCity(lord);
}

// Picks the effects that fit the target and the method, and adds their percentages before applying
// them once. Effects of 10, 5 and 20 turn a speed of 100 into 135, where multiplying one by one
// would give 138.6.
double DevMarches::PaceOf(DevPlayer& lord, double speed, EnumTileType target, EnumMarchMethodType method) {
    using enum GameEffect;
    // Clients count the third one for every march, whatever its name says.
    std::vector effects{WORLD_MARCH_SPEED, ADD_MARCH_SPEED, MARCH_SPEED_MASS_LargeMonster};
    switch (target) {
        case EnumTileType::City: effects.push_back(MARCH_SPEED_CITY); break;
        case EnumTileType::FieldMonster:
        case EnumTileType::WorldBoss:
            effects.insert(effects.end(), {MARCH_SPEED_FIELD_MONSTER, MARCH_MONSTER_SPEED});
            break;
        case EnumTileType::LargeMonster:
            effects.insert(effects.end(), {LARGE_MONSTER_MARCH_SPEED, MARCH_MONSTER_SPEED});
            break;
        default: break;
    }
    switch (method) {
        case EnumMarchMethodType::MethodRally: effects.push_back(ALLIANCE_MUSTER_ATTACK_SPEED); break;
        case EnumMarchMethodType::MethodUnion: effects.push_back(ALLIANCE_MUSTER_SPEED); break;
        case EnumMarchMethodType::MethodYuanSolider: effects.push_back(WORLD_YUAN_EFFECT); break;
        case EnumMarchMethodType::MethodWorldBoss: effects.push_back(MARCH_SPEED_WORLD_BOSS); break;
        default: break;
    }
    double faster = 0;
    for (const GameEffect effect : effects) faster += EffectOn(lord, effect);
    return speed * (1 + faster / 100);
}

// Splits the road where it meets the relic, times each piece by length and pace, and adds them up.
// The result is in milliseconds but falls on whole seconds.
int64_t DevMarches::TravelMs(DevPlayer& lord, int64_t home, int64_t point, double pace) {
    const DevValue& rates = lord["dataConfig"]["world_marchtime"];
    RapidVector2Int start = DevWorld::PlaceOf(home), end = DevWorld::PlaceOf(point);
    const EnumTileType target{DevWorld(lord).TileAt(point)["t"].Int()};
    WorldMapSpec::CalcClosestMarchPosition(start, end, WorldMapSpec::MAIN_CITY_TILE_SIZE, TileMath::TargetSize(target));
    // A fixed time in the kingdom's data overrides the reckoning altogether, the longest and
    // shortest limits included.
    if (const DevValue& fixedSeconds = std::as_const(GroundOf(lord))["marchSeconds"]; !fixedSeconds.IsNone())
        return fixedSeconds.Long() * 1000;
    const bool isTrade = pace == TradePace;
    const double exponent = rates["k1"].Double(), rate = rates[isTrade ? "k4" : "k2"].Double(),
                 slowdownAtThrone = rates["k5"].Double();
    // The mark is replaced by a real pace here: an effect of 20 gives 1.2. Until then it must not
    // be used as a divisor.
    if (isTrade) pace = 1 + EffectOn(lord, GameEffect::ALLIANCE_TRADE_SPEED_TIME_EFFECT) / 100;
    const TileMath::Road road = TileMath::CalcSegmentsWithRelic(start, end);
    int64_t seconds = 0;
    for (size_t i = 1; i < road.count; ++i) {
        const RapidVector2Int from = road.points[i - 1], to = road.points[i];
        // Half the exponent on the squared length equals the full exponent on the length. For a
        // piece of 30 by 40 the square is 2500. With k1 = 1 and a rate of 2 that gives 2 * 50 =
        // 100, and a pace of 4 makes it 25 seconds.
        const double scaledLength = std::trunc(rate * std::pow((to - from).sqrMagnitude(), exponent / 2));
        // The middle of the piece decides for the whole of it. If k5 were 3, those 25 seconds
        // would become 75.
        const bool isAtThrone = WorldMapSpec::IsTileInRelic((from + to) / 2);
        seconds += static_cast<int64_t>(scaledLength / pace * (isAtThrone ? slowdownAtThrone : 1));
    }
    // A limit of zero or less means that there is none.
    if (const int32_t maxSeconds = LongestMarchSeconds(lord); maxSeconds > 0)
        seconds = std::min<int64_t>(seconds, maxSeconds);
    // Even a road without length takes a second, so et lies after st.
    return std::max<int64_t>(seconds, 1) * 1000;
}

// Keeps at most one timer per march: the old one is cancelled before a new one is set, and a time
// of zero or less just clears it. The timer carries the uuid alone, so OnDue looks the march up
// afresh and sees its state at that moment.
void DevMarches::DueAt(DevPlayer& lord, DevValue& march, int64_t time) {
    lord.CancelLater(march["kept"]["timer"].Text());
    march["kept"].Remove("timer");
    if (time > 0) march["kept"]["timer"] = lord.LaterAt(time, "march.due", march.Only({"uuid"}));
}

int32_t DevMarches::CountUnderWay(DevPlayer& lord, EnumTileType target) {
    const DevValue& marches = std::as_const(GroundOf(lord))["marches"];
    const auto willAttack = [&](const DevValue& march) {
        // A joining march has the leader's city as its own tType, so the rally tells what it will
        // attack. The rally itself has its own uuid as team and finds itself. Scouts and marches
        // on their way back are not counted.
        const DevValue* rally = march.Has("team") ? marches.Find("uuid", march["team"]) : nullptr;
        return march["ouid"].Text() == lord.GameUid && MethodOf(march) != EnumMarchMethodType::MethodScout &&
               StateOf(march) != EnumMarchState::StateReturn &&
               EnumTileType{(rally ? *rally : march)["tType"].Int()} == target;
    };
    return static_cast<int32_t>(std::ranges::count_if(marches, willAttack));
}

// Checks first, then takes the price, then adds the march and binds the troops, and tells the
// clients last. The order matters: the checks throw while nothing has been changed yet, and the
// pushes need the finished march.
DevValue& DevMarches::Send(DevPlayer& lord, const DevMarchOrder& order) {
    using namespace Ways;
    DevWorld world(lord);
    const DevValue tile = world.TileAt(order.Point);
    CheckTarget(lord, order, tile);
    CheckTroops(lord, order);
    if (order.Method == MethodUnion) CheckRoomInRally(lord, order);
    // A scout costs food, any other march what it carries. The load is taken here and kept in the
    // march, and ComeHome gives the lord whatever is still in it.
    const DevRewards costs = order.Method == MethodScout ? DevRewards{{EnumRewardType::R_FOOD, ScoutFood}} : order.Load;
    const DevValue aim = AimOf(lord, order, tile);
    const int32_t stamina = order.Method == MethodLightDarkTouchFieldMonster ? 0 : StaminaFor(aim);
    if (lord.Has(costs)) TakeStamina(lord, stamina);  // else Take refuses, and he keeps it
    lord.Take(costs);

    // For an explorer nobody is noted as defender, so his march gets no uid and raises no alarm.
    DevPlayer* other = IsExplorer(order.Method) ? nullptr : Defender(lord, order.Point);
    const bool isRally = order.Method == MethodRally;
    DevValue& march = AddMarch(lord, order, tile, EnumTileType{aim["t"].Int()}, other);
    // Kept so that GiveBackStamina returns just what was paid, whatever the price would be by
    // then.
    march["kept"]["stamina"] = stamina;
    MoveSoldiers(lord, march, "free", "march");
    MarkEscort(lord, march, /*isOut=*/true);
    // A rally is next due when it sets out, at st, any other march when it arrives, at et.
    DueAt(lord, march, march[isRally ? "st" : "et"].Long());

    // Asks HasShield before EndShield takes the shield away, because the push below still has to
    // say whether it was ended.
    const bool endsShield = CostsShield(lord, order, EnumTileType{tile["t"].Int()}, other) && HasShield(lord);
    if (endsShield) EndShield(lord);
    world.PushMarch("push.world.march", march, endsShield ? DevValue{{"prt", 1}} : DevValue());
    TellOfWar(lord, march);
    if (DevPlayer* defender = other && !IsFriendly(order.Method) ? world.LordAt(order.Point) : nullptr)
        defender->Raise("city.threatened");
    if (isRally) {
        AnnounceRally(lord, march);
        lord.Later(3, "rally.called", march.Only({"uuid"}));
    }
    return march;
}

bool DevMarches::SendNeighbour(DevPlayer& neighbour, DevMarchOrder order) {
    // The order is passed by value, so filling in the troops doesn't touch the caller's. If the
    // neighbour has none to spare, the list stays empty and CheckTroops refuses a march that needs
    // soldiers.
    if (order.Soldiers.empty() && !IsAtARaindrop(neighbour, order)) Ways::ChooseTroops(neighbour, order);
    // A refused order is an ordinary outcome for a neighbour: it becomes false, and no visit is
    // noted.
    try {
        Send(neighbour, order);
        NoteVisit(neighbour, neighbour.Now());
        return true;
    } catch (const DevError&) {
        return false;
    }
}

// Sends a march home from its dp by shifting the start of the way back into the past by the part
// that it needn't walk. What it reads from dp, st and et must be read before the merges overwrite
// them.
void DevMarches::TurnBack(DevPlayer& lord, DevValue& march, const std::string& push, const DevValue& details) {
    const int64_t home = PointOfCity(lord), from = march["dp"].Long(), now = lord.Now();
    const int64_t travelMs = TravelMs(lord, home, from, march["kept"]["pace"].Double());
    // A march that is called back has covered only a part of its way.
    const int64_t plannedMs = std::max<int64_t>(march["et"].Long() - march["st"].Long(), 1);
    const bool wasOnItsWay = StateOf(march) == EnumMarchState::StateMarch || march["st"].Long() > now;
    // A march with 100 seconds of road that is called back after 30 has 70 left, so 70 of the 100
    // seconds home are spared and it is back in 30. A rally that hasn't set out has its whole way
    // ahead: the clamp gives plannedMs, all of travelMs is spared, and it is home at once.
    const int64_t sparedMs =
        wasOnItsWay ? travelMs * std::clamp<int64_t>(march["et"].Long() - now, 0, plannedMs) / plannedMs : 0;
    // A march waiting with its leader has st in the future as well, but it has already walked to
    // his city and must walk all the way back.
    const bool waitedAtAlly = MethodOf(march) == EnumMarchMethodType::MethodUnion && march["st"].Long() > now;
    const int64_t start = now - (waitedAtAlly ? 0 : sparedMs);  // from an ally's it is the whole way

    march.Merge({{"sType", EnumMarchState::StateReturn}, {"sp", from}, {"dp", home}, {"mt", travelMs}});
    march.Merge({{"st", start}, {"et", start + travelMs}});
    // When this comes due, OnDue finds StateReturn and calls ComeHome.
    DueAt(lord, march, start + travelMs);
    DevWorld(lord).PushMarch(push, march.With(details));
    TellOfWar(lord, march);
}

// Sends a march on from where it stands to another point, without going home first. It starts at
// the old dp and keeps the pace reckoned when it was sent.
void DevMarches::GoOn(DevPlayer& lord, DevValue& march, int64_t point) {
    DevWorld world(lord);
    const int64_t from = march["dp"].Long(), now = lord.Now();
    const int64_t travelMs = TravelMs(lord, from, point, march["kept"]["pace"].Double());
    march.Merge({{"sType", EnumMarchState::StateMarch}, {"sp", from}, {"dp", point}, {"mt", travelMs}});
    const DevValue tile = world.TileAt(point);
    march.Merge({{"tType", tile["t"]}, {"st", now}, {"et", now + travelMs}});
    // The old target no longer counts, so the note of what stands there is renewed along with
    // tType.
    march["kept"]["target"] = tile.Only({"t", "t1", "l"});
    DueAt(lord, march, now + travelMs);
    world.PushMarch("push.world.march", march);
}

void DevMarches::GiveBackStamina(DevPlayer& lord, DevValue& march) {
    // The exchange empties the note, so a second call for the same march gives nothing back.
    const DevValue stamina = std::exchange(march["kept"]["stamina"], {});
    if (stamina.Int() > 0) lord.Push("push.stamina.rollback", TakeStamina(lord, -stamina.Int()));
}

void DevMarches::Recall(DevPlayer& lord, DevValue& march) {
    if (StateOf(march) == EnumMarchState::StateReturn) throw DevError("server_march_gone");
    DevWorld world(lord);
    // A giant has no alliance. With that of the leader the clients say that the rally against it was called off.
    if (MethodOf(march) == EnumMarchMethodType::MethodRally && !march.Has("tali")) march["tali"] = march["ai"];
    // The leader's recall turns back the whole team, a member's just his own march. The pointers
    // lead into the kingdom's list, so nothing in the loop may remove a march from it.
    for (DevValue* each : march["team"] == march["uuid"] ? TeamOf(world, march) : std::vector{&march}) {
        // Each march goes home to its own lord, whose stamina and city count, not those of the
        // lord who called the recall.
        DevPlayer& member = LordOf(lord.Server, *each);
        GiveBackStamina(member, *each);
        LeaveTile(member, *each);
        // Comes last, because it overwrites dp, st and et and leaves the march in StateReturn.
        TurnBack(member, *each, "push.world.march.retreat");
    }
}

// Runs when a march's timer fires and goes by the state to see what the time meant: home again,
// arrived, a rally ready to set out, or the end of a stay. Return and arrival are tested first, so
// a rally on the road isn't told to set out again.
void DevMarches::OnDue(DevPlayer& lord, const DevValue& due) {
    DevValue& march = MarchById(lord, due["uuid"].Text());
    if (StateOf(march) == EnumMarchState::StateReturn) return Ways::ComeHome(lord, march);
    if (StateOf(march) == EnumMarchState::StateMarch) return Arrive(lord, march);
    if (MethodOf(march) == EnumMarchMethodType::MethodRally) return SetOut(lord, march);
    if (march.Has("sdt")) lord.Raise("deed", {{"kind", "gather"}, {"count", 1}});
    Recall(lord, march);  // it has gathered all that it can, or the festival's tent that it guards is gone
}
