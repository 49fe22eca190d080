// The battlefield of the toy soldiers' headquarters. It consists of points: a march goes from one to the next, and
// attacks whoever stands there. The loser goes home, and nobody is wounded. Rivals come with the player, and follow
// him.
//
// A building on the map has "t_s_h_b": its "index", and in "ad" those of its neighbours.

#include "devserver/features/activities/alliances/ToySoldierHandlers.h"

#include "devserver/features/activities/alliances/ToyWars.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevTeams.h"

namespace {
namespace ToyWar {

using namespace DevMarches;
using namespace DevToyWar;

// Being on the battlefield is a matter of the kingdom he is in now. A lord may be here without a
// march, so code that needs his troops also asks MarchOf.
bool IsThere(const DevPlayer& lord) { return lord.KingdomId() == toyFieldId; }

// ---- the battlefield ----

DevValue Ranking(DevServer& server) {
    DevValue ranking = DevValue::List();
    for (DevPlayer* lord : LordsOn(server, toyFieldId))
        if (PointsOf(*lord) > 0)
            ranking.Add({{"name", (*lord)["user"]["name"]},
                         {"sid", DevCrossings::KingdomOf(*lord)},
                         {"abbr", (*lord)["user"]["abbr"]},
                         {"score", PointsOf(*lord)}});
    return ranking;
}

// The alliance's sum covers the lord himself and those allies who are on the field now; allies
// elsewhere count neither in points nor in members. With 30 points of his own, an ally's 20 and a
// rival's 50, he gets a "my_score" of 30, an "al_score" of 50 and an "al_m_c" of 2.
DevValue Scores(DevPlayer& lord) {
    int64_t points = 0;
    int32_t members = 0;
    for (DevPlayer* other : LordsOn(lord.Server, toyFieldId)) {
        if (other != &lord && !AreAllies(lord, *other)) continue;
        points += PointsOf(*other);
        ++members;
    }
    return {{"my_score", static_cast<int32_t>(PointsOf(lord))},
            {"al_score", static_cast<int32_t>(points)},
            {"al_m_c", members},
            {"rank", Ranking(lord.Server)}};
}

// Until this time the points are under shields.
int64_t ReadyTime(DevServer& server) {
    // "fight" is in milliseconds and the rule in seconds: with a fight at 1,000,000 and
    // "readySeconds" of 60, the shields last until 1,060,000. CrossField writes "fight".
    return std::as_const(WarOf(server))["fight"].Long() + Rules(server)["readySeconds"].Long() * 1000;
}

DevValue TellField(DevPlayer& lord) {
    const DevWorld world(lord);
    const DevValue &field = std::as_const(world.Kingdom()), &war = field["war"];
    return Scores(lord).With({{"start_time", war["fight"]},
                              {"ready_time", ReadyTime(lord.Server)},
                              {"end_time", lord["user"]["cross_return_time"]},
                              {"march_t", field["marchSeconds"]},
                              {"m_s", world.LastTile()},
                              {"b_line", field["roads"]}});
}

// Those who came with him earlier may still be there.
void CallRivals(DevPlayer& lord, int64_t end) {
    constexpr size_t rivals = 2;
    size_t came = 0;
    for (DevPlayer* other : lord.Server.Players()) {
        if (came == rivals) return;
        if (!other->IsNeighbour()) continue;
        // A rival has to be from another kingdom than the player and outside his alliance, or they
        // couldn't fight each other.
        if (DevCrossings::KingdomOf(*other) == DevCrossings::KingdomOf(lord) || AreAllies(lord, *other)) continue;
        if (!IsThere(*other) && !DevCrossings::CanCross(*other)) continue;
        // Whoever is there already counts towards the two but isn't moved again. The others get
        // the player's own end time, and the other side.
        if (!IsThere(*other)) DevCrossings::Cross(*other, {.Kingdom = toyFieldId, .Until = end, .Side = 2});
        ++came;
    }
}

// The same request leads both ways: a lord who is on the field goes home, without a look at times
// or declarations.
DevValue CrossField(DevPlayer& player, const SFSObject&) {
    if (IsThere(player)) return DevCrossings::GoHome(player);
    const Times times = TimesOf(player);
    if (!HasDeclared(player)) throw DevError("toy_soldier_not_declared");
    // The start belongs to the fight and the end doesn't: he can enter at exactly times.Fight, but
    // no longer at times.End.
    if (player.Now() < times.Fight || player.Now() >= times.End) throw DevError("toy_soldier_not_now");
    const DevValue address = DevCrossings::Cross(player, {.Kingdom = toyFieldId, .Until = times.End, .Side = 1});
    WarOf(player.Server)["fight"] = times.Fight;
    // Only a real player calls rivals; a neighbour who crosses by this request brings nobody
    // along.
    if (!player.IsNeighbour()) CallRivals(player, times.End);
    return address;
}

// ---- lords on the points ----

std::vector<DevValue*> MarchesAt(DevServer& server, int64_t point) {
    // These point to the kingdom's own marches rather than to copies. Troops still on their way to
    // the point are left out, as only StateOccupy counts.
    std::vector<DevValue*> there;
    for (DevValue& march : server.Kingdom(toyFieldId)["marches"])
        if (march["dp"].Long() == point && StateOf(march) == EnumMarchState::StateOccupy) there.push_back(&march);
    return there;
}

// Gives his first march in whatever state, or null if he has none, so callers check the state
// before they treat him as standing on a point.
DevValue* MarchOf(DevPlayer& lord) {
    for (DevValue& march : lord.Server.Kingdom(toyFieldId)["marches"])
        if (march["ouid"].Text() == lord.GameUid) return &march;
    return nullptr;
}

// As DevTeams reads them.
DevValue TroopsOf(const DevValue& march) {
    // Turns the march's list of kinds into an object with the kinds as keys: an entry with
    // "armyId" 7 and "count" 50 becomes "7": 50. Should a kind be listed twice, the later count
    // stays.
    DevValue soldiers = DevValue::Object();
    for (const DevValue& kind : march["kept"]["soldiers"]) soldiers[kind["armyId"].Text()] = kind["count"];
    return {{"heroes", march["hero"]}, {"soldiers", soldiers}};
}

int64_t PowerOfTroop(DevServer& server, const DevValue& march) {
    DevPlayer& lord = LordOf(server, march);
    return DevTeams::AsClientReads({lord, TroopsOf(march)}, lord)["power"].Long();
}

// Whoever has won a fight isn't attacked until then.
int64_t TruceOf(const DevValue& march) { return march["kept"]["truce"].Long(); }

DevValue OccupantOf(DevServer& server, const DevValue& march) {
    DevPlayer& lord = LordOf(server, march);
    const DevValue& user = lord["user"];
    return {{"uid", lord.GameUid},
            {"sid", DevCrossings::KingdomOf(lord)},
            {"name", user["name"]},
            {"picVer", user["picVer"]},
            {"abbr", user["abbr"]},
            {"aid", user["allianceId"]},
            {"power", PowerOfTroop(server, march)},
            {"et", march["st"]},
            {"pt", TruceOf(march)}};
}

// The reply to a request, the push and the part merged into a lord's world all take this one
// shape. If nobody stands there, the list is empty rather than absent.
DevValue OccupantsAt(DevServer& server, int64_t point) {
    DevValue occupants = DevValue::List();
    for (const DevValue* march : MarchesAt(server, point)) occupants.Add(OccupantOf(server, *march));
    return {{"tshq_oc_info", occupants}};
}

// The map's replies to the player contain this, too.
void TellOccupants(DevServer& server, int64_t point) {
    const DevValue occupants = OccupantsAt(server, point);
    for (const DevValue* march : MarchesAt(server, point)) {
        DevPlayer& lord = LordOf(server, *march);
        lord["world"].Merge(occupants);
        lord.Push("push.tshq.oc.info", occupants);
    }
}

void SendHome(DevPlayer& lord, DevValue& march) {
    // The point is read before the recall, so that the news below goes to the place he left,
    // whatever the recall does to the march.
    const int64_t point = march["dp"].Long();
    // TellOccupants reaches only those who still stand on the point, so the list of the one who
    // leaves is emptied here.
    lord["world"]["tshq_oc_info"] = DevValue::List();
    Recall(lord, march);
    TellOccupants(lord.Server, point);
}

DevValue ReturnTroop(DevPlayer& player, const SFSObject&) {
    DevValue* march = MarchOf(player);
    if (!march || StateOf(*march) != EnumMarchState::StateOccupy) throw DevError("server_march_gone");
    SendHome(player, *march);
    return DevValue::Object();
}

DevValue TellTroop(DevPlayer& player, const SFSObject& body) {
    // "muid" is compared with the march's owner, so it names a lord and not a march. He must stand
    // on the very point that "pid" gives.
    for (const DevValue* march : MarchesAt(player.Server, body.EnsureGetLong("pid")))
        if ((*march)["ouid"].Text() == body.EnsureGetUtfString("muid"))
            return OccupantOf(player.Server, *march).With({{"army", TroopOf(player.Server, *march)}});
    throw DevError("server_march_gone");
}

// ---- fights ----

void TellScores(DevServer& server) {
    for (DevPlayer* lord : LordsOn(server, toyFieldId)) lord->Push("push.toy.soldier.hq.rank", Scores(*lord));
}

// The first march attacks and the second defends, and HasWon is the attacker's result. Both must
// stand on the same point, which callers check with DoMeet.
void Fight(DevPlayer& lord, DevValue& march, DevValue& enemyMarch) {
    DevServer& server = lord.Server;
    const DevValue& rules = Rules(server);
    const DevValue troops = TroopsOf(march), enemyTroops = TroopsOf(enemyMarch);
    DevReports::Battle battle =
        DevTeams::Fight({LordOf(server, march), troops}, {LordOf(server, enemyMarch), enemyTroops});
    battle.March = march;
    DevReports::Tell(battle);
    DevValue &winner = battle.HasWon ? march : enemyMarch, &loser = battle.HasWon ? enemyMarch : march;
    DevPlayer &victor = LordOf(server, winner), &beaten = LordOf(server, loser);
    // Points come from the loser's power, rounded down but at least 1: with "perPower" of 1000, a
    // power of 2500 brings 2 points and one of 300 brings 1. The rule must not be zero. It is
    // worked out before SendHome, while the loser's march is still as it fought.
    const int64_t points = std::max<int64_t>(PowerOfTroop(server, loser) / rules["perPower"].Long(), 1);
    WarOf(server)["points"][victor.GameUid] = PointsOf(victor) + points;
    // The truce is kept in the winner's march, in milliseconds, and protects only those troops. It
    // doesn't keep them from attacking others.
    winner["kept"]["truce"] = lord.Now() + rules["truceSeconds"].Long() * 1000;
    beaten.Push("push.tshq.occupy.crash", DevValue::Object());
    SendHome(beaten, loser);
    // Comes after the points are written, since Scores reads them anew for each lord on the field.
    TellScores(server);
}

// Takes null for a lord without a march and answers false. The states are checked first, so the
// points are compared only when both marches exist; the same march twice is refused, so nobody
// fights himself.
bool DoMeet(const DevValue* ownMarch, const DevValue* otherMarch) {
    const auto isThere = [](const DevValue* march) { return march && StateOf(*march) == EnumMarchState::StateOccupy; };
    return isThere(ownMarch) && isThere(otherMarch) && ownMarch != otherMarch &&
           (*ownMarch)["dp"] == (*otherMarch)["dp"];
}

DevValue Attack(DevPlayer& player, const SFSObject& body) {
    DevPlayer* enemy = player.Server.FindPlayer(body.EnsureGetUtfString("f_uid"));
    DevValue *march = MarchOf(player), *enemyMarch = enemy ? MarchOf(*enemy) : nullptr;
    // The order matters: for an unknown "f_uid" both enemy and enemyMarch are null, and DoMeet
    // stops the condition before either is dereferenced. A truce that ends exactly now no longer
    // protects.
    if (!DoMeet(march, enemyMarch) || AreAllies(player, *enemy) || TruceOf(*enemyMarch) > player.Now())
        throw DevError("server_march_target");
    Fight(player, *march, *enemyMarch);
    return DevValue::Object();
}

// A rival comes to where the player stands, and strikes if he is still there a while later.
void FollowPlayer(DevPlayer& lord, const DevValue& data) {
    constexpr double secondsToStrike = 180;
    DevPlayer& rival = lord.Server.Player(data["by"].Text());
    const DevValue *march = MarchOf(lord), *rivalMarch = MarchOf(rival);
    // Nothing is tried again here: if the player has moved on, or the rival has left or has a
    // march already, this visit is dropped. The player's next stop on a point can arrange another.
    if (!march || StateOf(*march) != EnumMarchState::StateOccupy || rivalMarch || !IsThere(rival)) return;
    // He goes to where the player stands now, which may not be the point where he stood when the
    // visit was arranged.
    SendNeighbour(rival, {.Point = (*march)["dp"].Long(), .Method = EnumMarchMethodType::MethodToySoldierHq});
    // The wait runs from the rival's departure, not his arrival. The same data goes along, so that
    // StrikePlayer finds the same rival.
    lord.Later(secondsToStrike, "toy.rival.strikes", data);
}

void StrikePlayer(DevPlayer& lord, const DevValue& data) {
    DevPlayer& rival = lord.Server.Player(data["by"].Text());
    DevValue *march = MarchOf(lord), *rivalMarch = MarchOf(rival);
    if (!DoMeet(march, rivalMarch)) return;
    // During the player's truce the strike is put off to its end, and then DoMeet is asked again,
    // as either may have left by then. Otherwise the rival is the attacker.
    if (TruceOf(*march) > lord.Now())
        lord.LaterAt(TruceOf(*march), "toy.rival.strikes", data);
    else
        Fight(rival, *rivalMarch, *march);
}

}  // namespace ToyWar
}  // namespace

DevValue DevToyWar::TellPoint(DevPlayer& viewer, const DevValue& point) {
    return ToyWar::OccupantsAt(viewer.Server, point["i"].Long());
}

void DevToyWar::CheckReady(DevPlayer& lord, const DevValue&) {
    if (lord.Now() < ToyWar::ReadyTime(lord.Server))
        throw DevError("guildbattle_14");  // "Your battle has not begun yet."
}

// From home, his troops can only go to a commandos' base. Rivals follow him anywhere.
void DevToyWar::TakePoint(DevPlayer& lord, const DevHunt::Team& team, const DevValue& point) {
    using namespace ToyWar;
    constexpr int32_t commandos = 1;
    constexpr double secondsToFirstRival = 20;
    // A march that starts at his own city comes from home; one that moves on from another point
    // starts elsewhere and may take whatever CheckWay allowed.
    const bool comesFromHome = (*team[0])["sp"] == lord["world"]["point"];
    if (comesFromHome && point["t_s_h_b"]["type"].Int() != commandos && !lord.IsNeighbour())
        return DevHunt::GoHome(lord, team);
    DevHunt::Stay(lord, team);
    // Told once the troops stay, because only marches that stand on the point are listed.
    TellOccupants(lord.Server, point["i"].Long());
    // A neighbour stops here, so a rival's arrival neither starts a rest nor calls a further
    // rival.
    if (lord.IsNeighbour()) return;
    // How long his troops have to rest there: the client shows it with the point.
    DevWorld(lord).Put(point.With({{"tshq_cd", lord.Now() + Rules(lord.Server)["restSeconds"].Long() * 1000}}));
    // Only the first lord who is no ally and has no march is sent, one for each point the player
    // takes.
    for (DevPlayer* rival : LordsOn(lord.Server, toyFieldId)) {
        if (rival == &lord || MarchOf(*rival) || AreAllies(lord, *rival)) continue;
        lord.Later(secondsToFirstRival, "toy.rival.comes", {{"by", rival->GameUid}});
        return;
    }
}

DevValue DevToyWar::Marks(DevPlayer& viewer) {
    DevValue marks = DevValue::List();
    // Landmarks that are no points of the battlefield are passed over, and the others are gathered
    // by type: two of type 1 and one of type 2 give two entries, with two places and one.
    for (const DevValue& stated : std::as_const(GroundOf(viewer))["landmarks"])
        if (const DevValue& point = stated["t_s_h_b"]; !point.IsNone())
            marks.Ensure("type", point["type"])["point"].Add(DevWorld::PointOf({stated["x"].Int(), stated["y"].Int()}));
    return {{"toy_soldier_hq_building", marks}};
}

void DevToyWar::CheckWay(DevPlayer& lord, const DevValue& march, int64_t point) {
    const DevWorld world(lord);
    const DevValue from = world.TileAt(march["dp"].Long()), to = world.TileAt(point);
    // The semicolons at both ends let only whole indexes match: in neighbours "12;3", which become
    // ";12;3;", a search for ";3;" succeeds and one for ";1;" fails.
    const std::string neighbors = ";" + from["t_s_h_b"]["ad"].Text() + ";";
    const std::string index = ";" + to["t_s_h_b"]["index"].Text() + ";";
    // Without the check for "t_s_h_b", an empty index would give ";;", which is also what an empty
    // list of neighbours gives, and the way would be allowed.
    if (!to.Has("t_s_h_b") || neighbors.find(index) == neighbors.npos) throw DevError("server_march_target");
    // TakePoint put this time on the point in the player's own map, so the rest belongs to the
    // place he leaves, not to the one he heads for.
    if (from["tshq_cd"].Long() > lord.Now()) throw DevError("toy_soldier_hq23");  // "Your troops have to rest..."
}

void AddToySoldierHandlers(DevServer& server) {
    using namespace ToyWar;
    server.Handle("toy.soldier.hq.access", CrossField);
    server.Handle("toy.soldier.hq.fight", Attack);
    server.Handle("toy.soldier.hq.occupy.return", ReturnTroop);
    server.Handle("toy.soldier.hq.occupy.army.info", TellTroop);
    server.Handle("toy.soldier.hq.occupy.info", [](DevPlayer& player, const SFSObject& body) {
        return OccupantsAt(player.Server, body.EnsureGetLong("pid"));
    });
    server.On("login", [](DevPlayer& player, const DevValue&) {
        player["toy_soldier_hq"] = IsThere(player) ? TellField(player) : DevValue();
        // Off the field, the occupants that TellOccupants or SendHome left in his world are
        // cleared.
        if (!IsThere(player)) player["world"]["tshq_oc_info"] = DevValue();
    });
    server.On("toy.rival.comes", FollowPlayer);
    server.On("toy.rival.strikes", StrikePlayer);
}
