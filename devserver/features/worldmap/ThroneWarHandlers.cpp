// The war for a kingdom's throne: its times, its end, and neighbours who challenge the player.

#include <array>
#include <map>
#include <ranges>

#include "devserver/features/player/AccountHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "devserver/features/worldmap/DevTeams.h"
#include "devserver/features/worldmap/KingdomParts.h"
#include "engine/text/Format.h"

namespace Kingdoms {

using DevCrossings::KingdomOf;

constexpr int32_t secondsToPrepare = 600, secondsOfPeace = 2 * daySeconds;

bool IsAtWar(const DevWorld& world) {
    const DevValue& war = std::as_const(world.Kingdom())["throne"];
    const int64_t now = world.Server().Now() / 1000;
    return now >= war[War::Begins].Int() && now < war[War::Ends].Int();
}

// The king may choose when the next war begins: as planned, or four or eight hours later.
DevValue OfferedWarTimes(const DevValue& war, int32_t now) {
    DevValue offers = DevValue::List();
    const int32_t preparation = war[War::Prepares].Int(), start = war[War::Begins].Int();
    for (int32_t i = 0; i < 3; ++i) offers.Add({{"id", std::to_string(i + 1)}, {"t", start + i * 4 * hourSeconds}});
    return {{"set_time", war["chosen"].Bool() || preparation <= now},
            {"e_t", preparation},
            {"d_t", start},
            {"t_a", offers}};
}

namespace {

// ---- the thrones on its map ----

void ShowThrones(DevPlayer& lordOfKingdom) {
    DevWorld world(lordOfKingdom);
    for (const DevValue& fort : std::as_const(GroundOf(lordOfKingdom))["forts"])
        world.PushTile(DevForts::PointOf(fort));
}

DevValue SmallThronesFor(DevPlayer& player) {
    std::vector<DevValue> places, ids;
    for (const DevValue& fort : std::as_const(GroundOf(player))["forts"]) {
        if (DevForts::TypeOf(fort) != EnumTileType::SmallThrone) continue;
        places.push_back(DevForts::PointOf(fort));
        ids.push_back(fort["index"].Int());
    }
    return {{"sids", DevValue::List(places, SFSType::LongArray)},
            {"i_id", DevValue::List(ids, SFSType::IntArray)},
            {"range", GroundOf(player)["throneRange"].Int()},
            {"lastMoveCityTime", player["small_throne"]["lastMoveCityTime"].Long()}};
}

// 0: there is none.
int64_t NearestSmallThrone(DevPlayer& lord) {
    const RapidVector2Int home = DevWorld::PlaceOf(PointOfCity(lord));
    int64_t nearest = 0;
    int32_t shortest = INT32_MAX;
    for (const DevValue& fort : std::as_const(GroundOf(lord))["forts"]) {
        const int32_t distance = (DevForts::PlaceOf(fort) - home).sqrMagnitude();
        if (DevForts::TypeOf(fort) != EnumTileType::SmallThrone || distance >= shortest) continue;
        shortest = distance;
        nearest = DevForts::PointOf(fort);
    }
    return nearest;
}

// ---- its times ----

// In a kingdom's war a turret (Trebuchet) brings its holder nothing; in the arena it brings points.
bool IsThrone(const DevValue& fort) {
    using enum EnumTileType;
    return std::ranges::count(std::array{Throne, Trebuchet, SmallThrone}, DevForts::TypeOf(fort)) > 0;
}

DevValue* MainThrone(DevPlayer& lordOfKingdom) {
    return GroundOf(lordOfKingdom)["forts"].Find("t", EnumTileType::Throne);
}

void TellTimes(DevPlayer& lordOfKingdom) {
    DevWorld(lordOfKingdom).Push("push.act.time", TimesOf(WarOf(lordOfKingdom)));
    ShowThrones(lordOfKingdom);
}

void SetWar(DevPlayer& lordOfKingdom, int32_t preparation) {
    const int32_t start = preparation + secondsToPrepare, lastStage = start + stages[0].Hours * hourSeconds;
    WarOf(lordOfKingdom)
        .Merge({{War::Prepares, preparation},
                {War::Begins, start},
                {War::LastStage, lastStage},
                {War::Ends, lastStage + stages[1].Hours * hourSeconds}});
    WarOf(lordOfKingdom).Remove("prize");
}

// The event that tells of a new king is about the next war: it begins then, and its winner gets what the event
// promises.
void FollowEvent(DevPlayer& lordOfKingdom) {
    constexpr int32_t newKingId = 57037;
    DevPlayer& player = lordOfKingdom.Server.Player();
    const DevValue* event = player["activity"].Find("id", newKingId);
    const auto start = static_cast<int32_t>(event ? (*event)["startTime"].Long() / 1000 : 0);
    DevValue& war = WarOf(lordOfKingdom);
    const int32_t now = NowInSec(lordOfKingdom);
    if (start <= now || war[War::Prepares].Int() <= now || KingdomOf(player) != lordOfKingdom.KingdomId()) return;
    SetWar(lordOfKingdom, start - secondsToPrepare);
    war.Merge({{"chosen", true}, {"prize", (*event)["sra"]}});
}

// Thrones and turrets keep their holders, and need no guards until the next war.
void SendGarrisonsHome(DevPlayer& lordOfKingdom) {
    const DevWorld world(lordOfKingdom);
    for (DevValue& march : world.Kingdom()["marches"]) {
        const DevValue* fort = DevForts::At(world, march["dp"].Long());
        const bool isInside =
            DevMarches::StateOf(march) == EnumMarchState::StateOccupy && march["st"].Long() <= lordOfKingdom.Now();
        if (fort && isInside && IsThrone(*fort))
            DevMarches::TurnBack(DevMarches::LordOf(lordOfKingdom.Server, march), march, "push.world.march.retreat");
    }
}

// The event of a new king has promised its prize for one war only.
void RewardKing(DevPlayer& ruler) {
    const DevValue& prize = std::as_const(ruler.Kingdom())["throne"]["prize"];
    if (ruler.IsNeighbour() || prize.IsNone()) return;
    DevMails::Deliver(ruler, Mail::EnumMailType::MAIL_SYSTEM,
                      {{"title", "activity_name_37"}, {"contents", "first_king_mail"}, {"ra", prize}});
}

// Who holds a stronghold when the war ends gets what its page promises.
void RewardHolders(DevPlayer& lordOfKingdom) {
    const DevWorld world(lordOfKingdom);
    for (const DevValue& fort : std::as_const(world.Kingdom())["forts"]) {
        DevPlayer* holder = DevForts::HolderOf(world, fort);
        if (!holder || DevForts::TypeOf(fort) != EnumTileType::SmallThrone) continue;
        DevMails::Deliver(*holder, Mail::EnumMailType::MAIL_SYSTEM,
                          {{"title", Format("small_throne_name_{0}", fort["index"].Int())},
                           {"contents", "stronghold_mail"},
                           {"ra", RewardsOfStronghold()}});
    }
}

void EndWar(DevPlayer& lordOfKingdom) {
    DevValue* throne = MainThrone(lordOfKingdom);
    DevPlayer* winner = throne ? lordOfKingdom.Server.FindPlayer((*throne)["holder"].Text()) : nullptr;
    if (winner && KingdomOf(*winner) != lordOfKingdom.KingdomId()) {  // a raider can't rule here: the old king stays
        throne->Remove("holder");
        winner = nullptr;
    }
    if (winner) {
        DevForts::NoteVictory(*winner, *throne);
        const bool hasKeptIt = (*winner)["user"]["officer"].Text() == king;
        if (hasKeptIt)
            BeginReign(*winner);
        else
            DevKingdom::Crown(*winner);
        RewardKing(*winner);
        DevKingdom::LetAllianceChoose(*winner);
    }
    RewardHolders(lordOfKingdom);
    SendGarrisonsHome(lordOfKingdom);
    SetWar(lordOfKingdom, NowInSec(lordOfKingdom) + secondsOfPeace);
    WarOf(lordOfKingdom)["chosen"] = false;
    FollowEvent(lordOfKingdom);
    TellTimes(lordOfKingdom);
}

// Neighbours attack each throne that the player holds.
void AwaitChallenge(const DevWorld& world, DevValue& throne, double seconds = 120) {
    for (DevPlayer* game : GamesOfDevice(world.Server()))  // he may have had it before an ally
        game->CancelLater(std::as_const(throne)["challenge"].Text());
    throne.Remove("challenge");
    DevPlayer* holder = DevForts::HolderOf(world, throne);
    if (holder && !holder->IsNeighbour())
        throne["challenge"] = holder->Later(seconds, "throne.challenged",
                                            {{"kingdom", world.Kingdom()["id"]}, {"point", DevForts::PointOf(throne)}});
}

// His simplest troops at home: their kind, and how many.
std::pair<int32_t, int32_t> SimplestTroopsOf(DevPlayer& lord) {
    std::pair<int32_t, int32_t> simplest;
    for (const DevValue& kind : lord["army"]) {
        const int32_t id = kind["id"].Int(), count = kind["free"].Int();
        if (count > 0 && (simplest.second == 0 || id < simplest.first)) simplest = {id, count};
    }
    return simplest;
}

// When a war begins, the player must defend again what he has kept since the last one. A neighbour who holds the throne
// guards it: with his simplest troops, so that a young commander can win it, too.
void GuardThrones(DevPlayer& lordOfKingdom) {
    DevWorld world(lordOfKingdom);
    DevValue &war = WarOf(lordOfKingdom), *throne = MainThrone(lordOfKingdom);
    if (!throne || !IsAtWar(world) || war["guarded"] == war[War::Prepares]) return;
    war["guarded"] = war[War::Prepares];
    for (DevValue& fort : world.Kingdom()["forts"])
        if (IsThrone(fort)) AwaitChallenge(world, fort);
    DevPlayer* holder = DevForts::HolderOf(world, *throne);
    if (!holder || !holder->IsNeighbour()) return;
    const std::pair<int32_t, int32_t> guards = SimplestTroopsOf(*holder);
    if (guards.second > 0)
        DevMarches::SendNeighbour(*holder,
                                  {.Point = DevForts::PointOf(*throne), .Soldiers = {guards}, .IsAtOnce = true});
}

void PrepareThrone(DevPlayer& lordOfKingdom, DevValue& throne) {
    const bool isLastStage = WarOf(lordOfKingdom)[War::LastStage].Int() <= NowInSec(lordOfKingdom);
    throne["fight"] = stages[isLastStage ? 1 : 0].MinutesToHold * 60;
    // Between the wars it is the king's.
    DevPlayer* ruler = LordInOffice(lordOfKingdom.Server, lordOfKingdom.KingdomId(), king);
    if (ruler && !throne.Has("holder") && !IsAtWar(DevWorld(lordOfKingdom))) throne["holder"] = ruler->GameUid;
}

void AwaitNextStage(DevPlayer& player) {
    DevValue& war = WarOf(player);
    const int32_t now = NowInSec(player);
    for (const char* change : {War::Prepares, War::Begins, War::LastStage, War::Ends}) {
        if (war[change].Int() <= now) continue;
        war["timer"] = player.Later(war[change].Int() - now + 0.1, "throne.time");  // surely not early
        return;
    }
}

// Wars also end while nobody is online; the result is settled at the next login.
void FollowWar(DevPlayer& player, const DevValue&) {
    DevValue& war = WarOf(player);
    if (!war.Has("chosen")) return;  // the war of an arena makes nobody king
    if (war[War::Ends].Int() <= NowInSec(player)) EndWar(player);
    FollowEvent(player);
    for (DevPlayer* lord : LordsOn(player.Server, player.KingdomId()))  // another one may have the timer
        lord->CancelLater(war["timer"].Text());
    if (DevValue* throne = MainThrone(player)) PrepareThrone(player, *throne);
    GuardThrones(player);
    AwaitNextStage(player);
}

// ---- challenges ----

int64_t StrengthOfGuards(DevWorld& world, int64_t point) {
    int64_t strength = 0;
    for (const DevValue* march : DevMarches::GarrisonOf(world, point))
        for (const DevValue& kind : (*march)["kept"]["soldiers"])
            strength += DevTeams::FighterOf(DevMarches::LordOf(world.Server(), *march), kind["armyId"].Int(),
                                            kind["count"].Long())
                            .Strength;
    return strength;
}

// How strong the troops are that a neighbour sends: a fifth of his soldiers.
int64_t StrengthOfMarch(DevPlayer& neighbour) {
    int64_t strength = 0;
    for (const DevValue& kind : neighbour["army"])
        strength += DevTeams::FighterOf(neighbour, kind["id"].Int(), kind["free"].Long()).Strength / 5;
    return strength;
}

// A player who holds a throne during the war must defend it now and then, against the strongest neighbour who is still
// weaker than its guards. If all are stronger, the weakest one attacks. His city may be elsewhere meanwhile.
void Challenge(DevPlayer& holder, const DevValue& data) {
    constexpr double untilNext = 480;
    // Games saved by older versions don't name the kingdom.
    const int32_t kingdom = data.Has("kingdom") ? data["kingdom"].Int() : holder.KingdomId();
    DevWorld world(holder.Server, kingdom);
    const int64_t point = data["point"].Long();
    DevValue* throne = DevForts::At(world, point);
    if (!throne || std::as_const(*throne)["holder"].Text() != holder.GameUid || !IsAtWar(world)) return;
    std::map<int64_t, DevPlayer*> rivals;
    for (DevPlayer* lord : LordsOn(holder.Server, kingdom))
        if (lord->IsNeighbour() && !DevMarches::AreAtPeace(*lord, holder)) rivals.emplace(StrengthOfMarch(*lord), lord);
    auto rival = rivals.lower_bound(StrengthOfGuards(world, point));
    if (rival != rivals.begin()) --rival;
    if (rival != rivals.end()) DevMarches::SendNeighbour(*rival->second, {.Point = point});
    AwaitChallenge(world, *throne, untilNext);
}

// ---- events and requests ----

// Who has held the throne long enough wins the war at once.
void EndWarEarly(DevPlayer& lord, const DevValue& fort) {
    const DevValue* throne = MainThrone(lord);
    DevValue& war = WarOf(lord);
    if (!throne || !war.Has("chosen") || DevForts::PointOf(*throne) != fort["point"].Long()) return;
    if (!IsAtWar(DevWorld(lord))) return;  // it has ended meanwhile, and he was crowned
    war[War::Ends] = std::min(war[War::Ends].Int(), NowInSec(lord));
    FollowWar(lord, {});
}

void TellAtLogin(DevPlayer& player, const DevValue&) {
    for (int32_t id : player.Server.KingdomIds())
        for (DevPlayer* lord : LordsOn(player.Server, id) | std::views::take(1)) FollowWar(*lord, {});
    player["small_throne"] = SmallThronesFor(player);
    player["wholeWorldBuff"]["king_buff"] = GrantedTo(player);
}

void OnTimeOfWar(DevPlayer& player, const DevValue& data) {
    FollowWar(player, data);
    ShowThrones(player);
    const DevValue& war = std::as_const(GroundOf(player))["throne"];
    const bool isPreparation =
        war[War::Prepares].Int() <= NowInSec(player) && NowInSec(player) < war[War::Begins].Int();
    if (!isPreparation) return;
    for (DevPlayer* lord : LordsOn(player.Server, player.KingdomId()))
        if (const int64_t point = NearestSmallThrone(*lord))
            lord->Push("push.small.throne.fight.coming", {{"pid", point}});
}

DevValue ChooseWar(DevPlayer& player, const SFSObject& body) {
    DevValue& war = KingdomOfKing(player)["throne"];
    const DevValue offers = OfferedWarTimes(war, NowInSec(player));
    const DevValue* offer = std::as_const(offers)["t_a"].Find("id", body.EnsureGetUtfString("id"));
    if (!offer || offers["set_time"].Bool()) throw DevError(notNow);
    SetWar(player, (*offer)["t"].Int() - secondsToPrepare);
    war["chosen"] = true;
    TellTimes(player);
    return war.Only({War::Prepares, War::Begins});
}

}  // namespace

}  // namespace Kingdoms

DevValue DevKingdom::TellThrone(const DevWorld& world, const DevValue& throne) {
    using namespace Kingdoms;
    const DevValue& war = std::as_const(world.Kingdom())["throne"];
    // "last_time": until when the king can choose the next war. An arena's war has no stages, and nobody chooses it.
    if (DevForts::TypeOf(throne) != EnumTileType::SmallThrone)
        return TimesOf(war).With({{"set_time", war["chosen"].Bool()},
                                  {"last_time", war.Has(War::LastStage) ? war[War::Prepares].Int() : 0}});
    const bool isBattle = IsAtWar(world);
    return {{"index", throne["index"].Int()},
            {"range", world.Kingdom()["throneRange"].Int()},
            {"status", isBattle ? 1 : 0},
            {"end_time", war[isBattle ? War::Ends : War::Begins].Int()}};
}

bool DevKingdom::MayEnterThrone(DevPlayer& lord, const DevValue&) { return Kingdoms::IsAtWar(DevWorld(lord)); }

void AddThroneWarHandlers(DevServer& server) {
    using namespace Kingdoms;
    server.Handle("king.fight.time.choose", ChooseWar);
    for (const char* change : {"fort.changed", "fort.inherited"})
        server.On(change, [](DevPlayer& lord, const DevValue& fort) {
            const DevWorld world(lord);
            DevValue* throne = DevForts::At(world, fort["point"].Long());
            if (throne && IsThrone(*throne)) AwaitChallenge(world, *throne);
        });
    server.On("throne.challenged", Challenge);
    server.On("fort.held", EndWarEarly);
    server.On("login", TellAtLogin);
    server.On("throne.time", OnTimeOfWar);
}
