// Who holds a kingdom's thrones, strongholds and bastions, and what that brings him.

#include <map>

#include "config/general/EventTables.h"
#include "config/types/ItemIds.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "devserver/features/worldmap/KingdomParts.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"

namespace Kingdoms {

using DevCrossings::KingdomOf;
using DevKingdom::NameOf;

// Answers clients that ask about thrones, strongholds and bastions, and follows up when one of
// them changes hands. The request handlers look a fort up by its point and build the reply from
// its record and its holder's data. The listeners to "fort.changed" each look the fort up again
// and leave if it is of another type than theirs. A taken bastion starts a timer that raises
// "bastion.held" and renews itself while that hold lasts; the fort's "since" tells one hold from
// the next, and MayEnterBastion measures the safe time from it.
DevValue RewardsOfStronghold() {
    // The stronghold's page shows this list and RewardHolders mails it when the war ends, so a
    // change here alters both.
    return AsRecords({DevReward::Goods(ItemIds::Gold100, 2), DevReward::Goods(ItemIds::SpeedUp5Minutes, 5),
                      DevReward::Goods(DevKingdom::LetterOfHomage, 2)});
}

namespace {

// ---- thrones ----

// Another kingdom's thrones stand at the same places as his own.
DevWorld SeenWorld(DevPlayer& player) {
    // Only a positive id counts as watching; otherwise he sees the kingdom he is in.
    const int32_t watched = std::as_const(player.Kept)["watches"].Int();
    return {player.Server, watched > 0 ? watched : player.KingdomId()};
}

// Where his city stands in that kingdom, or will stand once he is back.
int64_t CityOf(DevPlayer& holder, const DevWorld& world) {
    const bool isThere = holder.KingdomId() == world.Kingdom()["id"].Int();
    return isThere ? PointOfCity(holder) : DevCrossings::HomePointOf(holder);
}

// A point without a fort gets an empty list, not an error as in TellHolder. The list is made as a
// string array at the start, so its type doesn't depend on a first element.
DevValue TellFights(DevPlayer& player, const SFSObject& body) {
    DevValue fights = DevValue::List({}, SFSType::UtfStringArray);
    const DevValue* throne = DevForts::At(SeenWorld(player), body.EnsureGetInt("pointId"));
    if (throne)
        for (const DevValue& fight : (*throne)["fights"]) fights.Add(fight);
    return {{"result", fights}};
}

DevValue TellHolder(DevPlayer& player, const SFSObject& body) {
    const DevWorld world = SeenWorld(player);
    // The commands that share this handler name the point differently; "pId" goes first if both
    // are there.
    const DevValue* throne = DevForts::At(world, body.EnsureGetInt(body.ContainsKey("pId") ? "pId" : "pointId"));
    if (!throne) throw DevError(notNow);
    DevValue reply{{"kingdomName", NameOf(world.Kingdom())}};
    // Without a holder, or with one whom the server can't find, these keys are left out.
    if (DevPlayer* holder = throne->Has("holder") ? player.Server.FindPlayer((*throne)["holder"].Text()) : nullptr)
        reply.Merge({{"uid", holder->GameUid},
                     {"name", (*holder)["user"]["name"]},
                     {"picVer", (*holder)["user"]["picVer"].Int()},
                     {"pid", CityOf(*holder, world)},
                     {"allianceName", AllianceOf(*holder)["alliancename"]},
                     {"allianceIcon", AllianceOf(*holder)["icon"]}});
    // Effect and reward go together: a fort without an effect gets neither key.
    if (const auto effect = EffectOfStronghold(*throne))
        reply.Merge({{"effect", DevValue::List({DevValue{{"effect_id", effect->id}, {"effect_val", effect->percent}}})},
                     {"reward", RewardsOfStronghold()}});
    return reply;
}

void TellOfThrone(DevPlayer& lord, const DevValue& change) {
    DevWorld world(lord);
    const DevValue* throne = DevForts::At(world, change["point"].Long());
    if (!throne || DevForts::TypeOf(*throne) != EnumTileType::Throne || !throne->Has("holder")) return;
    const DevValue owner{
        {"name", lord["user"]["name"]}, {"allianceName", AllianceOf(lord)["alliancename"]}, {"sid", KingdomOf(lord)}};
    // The war's times are in seconds, but "fightEnd" and Now() in milliseconds. The 64-bit factor
    // matters, because a present-day time in milliseconds doesn't fit into 32 bits.
    int64_t end = WarOf(lord)[War::Ends].Int() * int64_t{1000};
    // Whichever comes first ends the countdown: with three hours of war left and a fight that ends
    // in 40 minutes, the clients get 2,400,000 milliseconds.
    if (DevForts::IsFoughtFor(world, *throne)) end = std::min(end, (*throne)["fightEnd"].Long());
    world.Push("push.kingdom.throne.owner", owner);
    world.Push("push.kingdom.throne.owner.countdown", owner.With({{"countdown", end - lord.Now()}}));
}

// ---- strongholds ----

// The stronghold that each alliance holds, by the alliance's uid.
std::map<std::string, int64_t> PointsOfHeldStrongholds(const DevWorld& world) {
    // If members of one alliance hold two strongholds, the one later in "forts" overwrites the
    // earlier, so there is one point for each alliance.
    std::map<std::string, int64_t> pointsByAlliance;
    for (const DevValue& fort : std::as_const(world.Kingdom())["forts"])
        if (DevPlayer* holder = DevForts::HolderOf(world, fort);
            holder && DevForts::TypeOf(fort) == EnumTileType::SmallThrone)
            pointsByAlliance[(*holder)["user"]["allianceId"].Text()] = DevForts::PointOf(fort);
    return pointsByAlliance;
}

void Announce(DevPlayer& holder, const DevValue& stronghold) {
    const RapidVector2Int place = DevWorld::PlaceOf(DevForts::PointOf(stronghold));
    holder.Push("push.carousel.notice", {{"msgId", "server_stronghold_held"},  // "The stronghold at {0} is yours!"
                                         {"para", DevValue::List({Format("{0}:{1}", place.x, place.y)})}});
}

// A stronghold was taken or left: if it is his alliance's now, each member reads so at once, and gets a mail.
void NoteHeldStronghold(DevPlayer& lordOfKingdom, DevValue& alliance, int64_t heldPoint, const DevValue& changed) {
    // TellOfStronghold compares with this value, so once it is stored, a further event for the
    // same state sends no second mail.
    alliance["pd"] = heldPoint;
    const int32_t name = changed["index"].Int();
    for (DevPlayer* member : DevAlliances::Players(lordOfKingdom.Server, alliance)) {
        member->Push("push.stronghold.owner.change", {{"pointId", heldPoint}});
        // An alliance that has just lost the stronghold comes here with 0 or another point: its
        // members need the push, but no news of a capture.
        if (heldPoint != DevForts::PointOf(changed)) continue;
        Announce(*member, changed);
        DevMails::Deliver(*member, Mail::EnumMailType::MAIL_SYSTEM,
                          {{"title", Format("small_throne_name_{0}", name)},
                           {"serverId", lordOfKingdom.KingdomId()},
                           // "Your alliance has taken {1} at {0}."
                           {"contents", Format("161880|{0}|{1}", heldPoint, name)}});
    }
}

// The members' clients know which stronghold their alliance holds: it may attack no other.
void TellOfStronghold(DevPlayer& lord, const DevValue& change) {
    const DevWorld world(lord);
    const DevValue* stronghold = DevForts::At(world, change["point"].Long());
    if (!stronghold || DevForts::TypeOf(*stronghold) != EnumTileType::SmallThrone) return;
    std::map<std::string, int64_t> heldPoints = PointsOfHeldStrongholds(world);
    // One change can concern two alliances, so all are compared. If a stronghold at 500 passes
    // from one to another, the first goes from 500 to 0 and the second from 0 to 500.
    for (DevValue& alliance : GroundOf(lord)["alliances"]) {
        // The map's operator[] yields 0 for an alliance that holds nothing, which is why the map
        // isn't const.
        const int64_t heldPoint = heldPoints[alliance["uid"].Text()];
        if (alliance["pd"].Long() != heldPoint) NoteHeldStronghold(lord, alliance, heldPoint, *stronghold);
    }
    DevPlayer* holder = DevForts::HolderOf(world, *stronghold);
    // A holder without an alliance isn't among the members told above, so he gets his notice here.
    if (holder && (*holder)["user"]["allianceId"].Text().empty()) Announce(*holder, *stronghold);
    // This runs even if no alliance's point has changed, as when a stronghold passes between two
    // members of one alliance.
    for (DevPlayer* each : lord.Server.Players(lord.KingdomId())) TellGrantedTo(*each);
}

// A stronghold goes with its holder to his next alliance.
void TellOfHisStrongholds(DevPlayer& lord, const DevValue&) {
    const DevWorld world(lord);
    // He may hold thrones or bastions as well; TellOfStronghold drops these by their type. Its
    // comparison then takes the point from his old alliance and gives it to the new one.
    for (const DevValue& fort : std::as_const(world.Kingdom())["forts"])
        if (DevForts::HolderOf(world, fort) == &lord) TellOfStronghold(lord, {{"point", DevForts::PointOf(fort)}});
}

// ---- bastions ----

constexpr int32_t secondsToHoldBastion = hourSeconds, secondsOfSafeBastion = 2 * hourSeconds;
// Milliseconds, to be added to Now(); the two constants above are seconds, as the client and
// Later() get them.
constexpr int64_t hourInBastion = secondsToHoldBastion * int64_t{1000};

DevValue TellBastionInfo(DevPlayer& player, const SFSObject& body) {
    // Here the point comes as text, while TellHolder reads a number.
    const int64_t point = NumberOrZero<int64_t>(body.EnsureGetUtfString("pointId"));
    const DevWorld world(player.Server, NamedKingdom(player, body));
    const DevValue* bastion = DevForts::At(world, point);
    if (!bastion) throw DevError(notNow);
    // "percent" and "as": his alliance and his kingdom get all of his points, too.
    DevValue reply{{"score", ScoreConfig::GetDataById(DevKingdom::HoldsBastion)->Points},
                   {"cd1", secondsToHoldBastion},
                   {"cd2", secondsOfSafeBastion},
                   {"percent", 100},
                   {"as", 100}};
    if (DevPlayer* holder = DevForts::HolderOf(world, *bastion))
        reply.Merge(
            {{"uid", holder->GameUid}, {"picVer", (*holder)["user"]["picVer"].Int()}, {"pid", CityOf(*holder, world)}});
    return reply;
}

void AwaitHourInBastion(DevPlayer& lord, const DevValue& change) {
    const DevWorld world(lord);
    const DevValue* fort = DevForts::At(world, change["point"].Long());
    const bool isBastion = fort && (DevForts::TypeOf(*fort) == EnumTileType::CrossDefend ||
                                    DevForts::TypeOf(*fort) == EnumTileType::AllianceCrossDefend);
    // No earlier timer is cancelled here. The copy of "since" lets EndHourInBastion recognise a
    // timer that belongs to a past hold.
    if (isBastion && fort->Has("holder"))
        lord.Later(secondsToHoldBastion, "bastion.hour",
                   change.With({{"kingdom", world.Kingdom()["id"]},
                                {"since", (*fort)["since"]},
                                {"due", lord.Now() + hourInBastion}}));
}

// An ally may hold it by now: then the hour is his. If nobody has played for hours, the past hours end one after the
// other.
void EndHourInBastion(DevPlayer& lord, const DevValue& data) {
    // The kingdom comes from the timer's data, because the lord himself may be in another one by
    // now.
    const DevWorld world(lord.Server, data["kingdom"].Int());
    const DevValue* bastion = DevForts::At(world, data["point"].Long());
    DevPlayer* holder = bastion ? DevForts::HolderOf(world, *bastion) : nullptr;
    // Another "since" means that a new hold has begun, so this chain of timers ends without
    // raising anything.
    if (!holder || (*bastion)["since"] != data["since"]) return;
    holder->Raise("bastion.held");
    // Games saved by older versions don't say when it was due.
    const int64_t nextHour = (data.Has("due") ? data["due"].Long() : lord.Now()) + hourInBastion;
    // Counted from the last due time, not from now. If the hour due at 10:00 is handled at 13:30,
    // the next ones are due at 11:00, 12:00 and 13:00, all past, and then at 14:00. The timer
    // stays with the lord who set it, even when an ally is the holder.
    lord.LaterAt(nextHour, "bastion.hour", data.With({{"due", nextHour}}));
}

}  // namespace

}  // namespace Kingdoms

DevValue DevKingdom::TellBastion(const DevWorld& world, const DevValue&) {
    using namespace Kingdoms;
    DevPlayer* ruler = LordInOffice(world.Server(), world.Kingdom()["id"].Int(), king);
    // The time shown ends when the war begins, which is also when MayEnterBastion opens a bastion
    // without a holder. Without a king, the alliance's name is empty.
    return {{"end_time", world.Kingdom()["throne"][War::Begins].Int()},
            {"ab", ruler ? AllianceOf(*ruler)["alliancename"] : DevValue("")}};
}

// Before the war, clients show a free bastion as protected, but a taken one as fought for. Whoever has held it long
// enough is safe there for a while.
bool DevKingdom::MayEnterBastion(DevPlayer& lord, const DevValue& bastion) {
    using namespace Kingdoms;
    const DevWorld world(lord);
    DevPlayer* holder = DevForts::HolderOf(world, bastion);
    // A free bastion is closed again once the war is over. A taken one skips this test, so it can
    // be entered in peace, too.
    if (!holder) return IsAtWar(world);
    // Taken at 12:00, a bastion is open to all until 13:00, safe from 13:00 on, and open again at
    // 15:00 sharp. The safe time comes once in a hold, since later hours don't change "since".
    const int64_t secondsHeld = (lord.Now() - bastion["since"].Long()) / 1000;
    const bool isSafe =
        secondsHeld >= secondsToHoldBastion && secondsHeld < secondsToHoldBastion + secondsOfSafeBastion;
    // During the safe time, the holder's own side may still enter, for example to reinforce him.
    return !isSafe || DevMarches::AreOnOneSide(lord, *holder);
}

void AddStrongholdHandlers(DevServer& server) {
    using namespace Kingdoms;
    server.Handle("kingdom.fight.bulletin", TellFights);
    server.Handle("small.throne.bulletin", TellFights);
    for (const char* command : {"alliance.arena.build.info.get", "small.throne.info", "kingdom.throne.info"})
        server.Handle(command, TellHolder);
    server.Handle("activity.defend.build.info", TellBastionInfo);

    server.On("fort.changed", TellOfThrone);
    server.On("fort.changed", TellOfStronghold);
    server.On("fort.changed", AwaitHourInBastion);
    for (const char* change : {"alliance.joined", "alliance.left"}) server.On(change, TellOfHisStrongholds);
    server.On("bastion.hour", EndHourInBastion);
}
