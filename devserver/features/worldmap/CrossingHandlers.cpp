// How cities move to other kingdoms, permanently or for a while.

#include "config/types/ItemIds.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/activities/battles/FourKingHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "engine/text/Format.h"
#include "engine/time/DateTime.h"
#include "login/session/SessionSystem.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {
namespace Crossings {

using namespace DevCrossings;

// Marks the end of a raid for the client. LeaveIfOver also compares with it to tell a raid from a
// battlefield.
constexpr const char* raidOver = "push.leave.cksf";

// All kingdoms share one local address and differ only by the zone: kingdom 3 is "ZQV3".
DevValue AddressOf(int32_t kingdom) {
    return {{"serverInfo", {{"pub_ip", "127.0.0.1"}, {"ip", "127.0.0.1"}, {"zone", Format("ZQV{0}", kingdom)}}}};
}

// Searches the kingdom where his city stands now. Troops on their way back count, too, as long as
// their march is listed.
bool IsMarching(DevPlayer& player) {
    return std::as_const(GroundOf(player))["marches"].Find("ouid", player.GameUid) != nullptr;
}

// Moves the city only; callers must already have checked that he may leave, and noted what they
// need of the old place. The old kingdom is read before "serverId" changes, because its tile can
// be removed only there. Guests are sent home while the city still stands at its old point. A city
// in ruins has neither guests nor a tile, so both steps are left out.
DevValue MoveToKingdom(DevPlayer& player, int32_t kingdom, int64_t point) {
    const int64_t oldPoint = PointOfCity(player);  // 0: his city lies in ruins
    const int32_t oldKingdom = player.KingdomId();
    if (oldPoint > 0) DevMarches::SendGuestsHome(player);
    player["world"]["point"] = point;
    player["user"]["serverId"] = kingdom;
    if (oldPoint > 0) DevWorld(player.Server, oldKingdom).Remove(oldPoint);
    DevWorld(player).PushTile(point);
    return AddressOf(kingdom);
}

// A place that he has chosen in a kingdom.
bool IsClear(DevPlayer& player, int32_t kingdom, int64_t point) {
    const std::vector<int32_t> kingdoms = player.Server.KingdomIds();
    // An unknown kingdom is refused here with a code of its own, before its world is looked at. A
    // place that is merely taken gives false, and the caller decides what to answer.
    if (!std::ranges::count(kingdoms, kingdom)) throw DevError("server_not_exist");
    const DevWorld world(player.Server, kingdom);
    return world.IsClear(point, WorldMapSpec::MAIN_CITY_TILE_SIZE) &&
           !DevTerritory::IsDisturbed(world, player, point, WorldMapSpec::MAIN_CITY_TILE_SIZE);
}

// His office, the thrones that he holds and his right to name a king stay behind.
void LeaveForGood(DevPlayer& lord) {
    lord["user"].Merge({{"officer", ""}, {"relinquishEndTime", int64_t{0}}});
    // This searches the ground where his city stands, so it has to run before MoveToKingdom.
    // Afterwards it would look through the forts of the new kingdom.
    for (DevValue& fort : GroundOf(lord)["forts"])
        if (std::as_const(fort)["holder"].Text() == lord.GameUid) DevForts::SetHolder(lord, fort, /*isTaken=*/false);
}

// One command for three ways: home, on from one foreign kingdom to the next, or out from his own.
// All the checks here come before the item is taken, so that a refusal by them costs him nothing.
DevValue Raid(DevPlayer& player, const SFSObject& body) {
    const int32_t kingdom = body.EnsureGetInt("server");
    const int64_t point = body.EnsureGetLong("point");
    if (!IsClear(player, kingdom, point)) throw DevError("server_no_place");
    if (IsMarching(player)) throw DevError("108744");  // "Your city can't move while your troops are out."
    const DevValue* item = std::as_const(player.Data)["items"].Find("uuid", body.EnsureGetUtfString("itemUUid"));
    // An uuid that isn't among his items gives 0 and is refused below like an item of the wrong
    // kind.
    const int32_t relocator = item ? (*item)["itemId"].Int() : 0;
    // The way home needs one, too. "You don't have enough of this item."
    if (relocator != ItemIds::RaidersRelocator && relocator != ItemIds::WarRelocator) throw DevError("102198");
    player.Take({DevReward::Goods(relocator, 1)});
    // Has to come before the shield is ended, since going home doesn't cost him his shield. At
    // home HomeOf is 0, which is no kingdom that he could have chosen.
    if (kingdom == HomeOf(player)) return GoHome(player, point);
    if (DevMarches::HasShield(player)) DevMarches::EndShield(player);  // his client has warned him
    // Only the city moves. His home, the place to which he returns and the end of the visit stay
    // as Cross noted them when he first left.
    if (IsAway(player)) return MoveToKingdom(player, kingdom, point);  // his time goes on
    // During the war of the event the visit lasts until its end; otherwise it lasts three hours
    // from now.
    const int64_t endOfWar = DevFourKings::EndOfVisit(player.Server);
    return Cross(
        player,
        {.Kingdom = kingdom, .Until = endOfWar > 0 ? endOfWar : player.Now() + 3 * DateTime::Hour, .Point = point});
}

// He stays until his troops are back.
void LeaveIfOver(DevPlayer& player, const DevValue&) {
    constexpr double secondsToRetry = 5;
    // An event can come for a visit that is over or has been replaced: EndVisit, for example,
    // leaves the one that Cross planned. Such an event finds him at home, or his time not yet up,
    // and does nothing.
    if (!IsAway(player) || player["user"]["cross_return_time"].Long() > player.Now()) return;
    for (DevValue& march : GroundOf(player)["marches"])
        if (march["ouid"].Text() == player.GameUid && DevMarches::StateOf(march) != EnumMarchState::StateReturn)
            DevMarches::Recall(player, march);
    // Kept as a copy, because GoHome removes "visit" and the last line still needs the push and
    // its text.
    const DevValue over = std::as_const(player.Kept)["visit"]["over"];
    if (IsMarching(player)) {
        DevValue& isTold = player.Kept["visit"]["told"];
        // This function runs again every few seconds while troops are out, but a raider is told
        // only the first time: the exchange returns the old mark and sets it. On a battlefield the
        // comparison fails first, so the mark isn't touched.
        if (over["push"].Text() == raidOver && !std::exchange(isTold, true).Bool())
            player.Push("push.leave.cksf.start", DevValue::Object());
        return void(player.Later(secondsToRetry, "visit.over"));
    }
    // The client gets the new address together with the text that explains why he was taken home.
    player.Push(over["push"].Text(), GoHome(player).With(over.Only({"msg"})));
}

}  // namespace Crossings
}  // namespace

void DevCrossings::CheckIsHome(DevPlayer& lord) {
    if (IsAway(lord)) throw DevError("E17003");  // "This works only in your own kingdom."
}

bool DevCrossings::CanCross(DevPlayer& lord) { return !IsAway(lord) && !Crossings::IsMarching(lord); }

DevValue DevCrossings::Cross(DevPlayer& lord, const DevVisit& visit) {
    constexpr auto raid = static_cast<int32_t>(UserSession::EnumCrossServerState::CrossFight);
    // Must come before CheckIsHome, which would refuse him. A lord who is away in any other
    // kingdom is refused there.
    if (IsAway(lord) && lord.KingdomId() == visit.Kingdom) return GoHome(lord);
    CheckIsHome(lord);
    if (Crossings::IsMarching(lord)) throw DevError("108744");  // "Your city can't move while your troops are out."
    const DevWorld world(lord.Server, visit.Kingdom);
    const DevValue& field = std::as_const(world.Kingdom());
    int64_t point = visit.Point;
    if (point == 0) {
        // Sides count from 1 and the list from 0, so side 2 arrives at the second camp. Only
        // kingdoms with camps can be entered without a point.
        const DevValue camp = field["camps"].At(visit.Side - 1);
        point = world.FreeNear({camp["x"].Int(), camp["y"].Int()}, WorldMapSpec::MAIN_CITY_TILE_SIZE);
    }
    // A "status" marks a battlefield, which brings its own push and farewell. Any other kingdom is
    // entered as a raid.
    const DevValue over = field.Has("status") ? DevValue{{"push", field["over"]}, {"msg", field["farewell"]}}
                                              : DevValue{{"push", Crossings::raidOver}, {"msg", "raid_over"}};
    // The old point and, below, the old kingdom have to be noted before MoveToKingdom overwrites
    // them. Without them he couldn't find his way back.
    lord.Kept["visit"] = {{"from", lord["world"]["point"]}, {"side", visit.Side}, {"over", over}};
    lord["user"].Merge({{"src_server_id", lord.KingdomId()},
                        {"cross_server_status", field.Has("status") ? field["status"].Int() : raid},
                        {"cross_return_time", visit.Until},
                        {"planetId", 1}});  // with which all location ids begin
    lord.LaterAt(visit.Until, "visit.over");
    return Crossings::MoveToKingdom(lord, visit.Kingdom, point);
}

// Home and the old place are read first, because the fields that hold them are cleared before the
// city moves.
DevValue DevCrossings::GoHome(DevPlayer& lord, int64_t point) {
    if (Crossings::IsMarching(lord)) throw DevError("108744");  // "Your city can't move while your troops are out."
    const int32_t home = HomeOf(lord);
    const RapidVector2Int from = DevWorld::PlaceOf(lord.Kept["visit"]["from"].Long());
    // His old place wasn't reserved for him, so if it is taken he gets free ground near it.
    if (point == 0) point = DevWorld(lord.Server, home).FreeNear(from, WorldMapSpec::MAIN_CITY_TILE_SIZE);
    const int32_t oldKingdom = lord.KingdomId();
    lord["user"].Merge({{"src_server_id", 0}, {"cross_server_status", 0}, {"cross_return_time", int64_t{0}}});
    lord.Kept.Remove("visit");
    const DevValue address = Crossings::MoveToKingdom(lord, home, point);
    // Raised last, so that whoever listens finds him at home already. The kingdom that he left is
    // passed along, as he no longer knows it.
    lord.Raise("field.left", {{"kingdom", oldKingdom}});
    return address;
}

void DevCrossings::EndVisit(DevPlayer& lord, double inSeconds) {
    // LeaveIfOver ignores a visit whose end lies ahead, so the end is set to now. His troops are
    // called back only when the event comes.
    lord["user"]["cross_return_time"] = lord.Now();
    lord.Later(inSeconds, "visit.over");
}

bool DevCrossings::HasFieldHospital(DevServer& server, int32_t kingdom) {
    using enum UserSession::EnumCrossServerState;
    const UserSession::EnumCrossServerState field{std::as_const(server.Kingdom(kingdom))["status"].Int()};
    return field == AllianceArena || field == BigSmash || field == BattleLeague || field == ToySoldierHq;
}

DevValue DevCrossings::Migrate(DevPlayer& lord, const SFSObject& body, const DevReward& price) {
    const int32_t kingdom = body.EnsureGetInt("serverId");
    const int64_t point = body.EnsureGetLong("point");
    CheckIsHome(lord);
    // The checks come before the price. A taken place is answered with a value instead of an
    // error, because the client also needs the kingdom's number for its text.
    if (Crossings::IsMarching(lord)) throw DevError("137439");  // for which the client has a text of its own
    // "The place is taken. Look for another one in kingdom {0}?"
    if (!Crossings::IsClear(lord, kingdom, point)) return {{"errorCode", "165147"}, {"sid", kingdom}};
    lord.Take({price});
    lord.PushItem(price.Id);  // his client may keep its bag on the way
    // Before the move, while his old kingdom is still the ground that is searched for his forts.
    Crossings::LeaveForGood(lord);
    return Crossings::MoveToKingdom(lord, kingdom, point);
}

DevValue DevCrossings::Resettle(DevPlayer& lord, int32_t kingdom) {
    CheckIsHome(lord);
    if (Crossings::IsMarching(lord)) throw DevError("137439");
    // He gets the same place in the new kingdom, or free ground near it. It is read before the
    // move changes it, and a lord who resettles pays nothing.
    const RapidVector2Int from = DevWorld::PlaceOf(PointOfCity(lord));
    Crossings::LeaveForGood(lord);
    return Crossings::MoveToKingdom(lord, kingdom,
                                    DevWorld(lord.Server, kingdom).FreeNear(from, WorldMapSpec::MAIN_CITY_TILE_SIZE));
}

void DevCrossings::BringEnemies(const std::vector<DevPlayer*>& enemies, const DevVisit& visit,
                                const std::vector<int64_t>& targets, int64_t opens) {
    // Seconds. If the field opens in 30 seconds, the attacks start after 90, 180 and 270 seconds.
    // If it is open already, they start after 60, 150 and 240.
    constexpr double first = 60, next = 90;
    size_t came = 0;
    for (DevPlayer* enemy : enemies) {
        // An enemy who is skipped doesn't count in `came`, so the targets and the times of attack
        // go without gaps to those who really arrive.
        if (!enemy->IsNeighbour() || !CanCross(*enemy)) continue;
        // Checked before anybody crosses, so no enemy arrives without a target and the index stays
        // within the list.
        if (came == targets.size()) return;
        Cross(*enemy, visit);
        const double untilOpen = static_cast<double>(std::max(opens - enemy->Now(), int64_t{0})) / 1000;
        enemy->Later(untilOpen + first + next * static_cast<double>(came), "march.attack", {{"point", targets[came]}});
        ++came;
    }
}

void AddCrossingHandlers(DevServer& server) {
    using namespace Crossings;
    // Two commands with different rules: the first moves him for good and takes one item of a
    // fixed kind, the second takes the item that the client names and is for a while.
    server.Handle("cross.world.mv", [](DevPlayer& player, const SFSObject& body) {
        return Migrate(player, body, DevReward::Goods(ItemIds::BeginnersRelocator, 1));
    });
    server.Handle("cks.move.city", Raid);
    server.On("visit.over", LeaveIfOver);
}
