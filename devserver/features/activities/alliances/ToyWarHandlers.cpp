// The war of the toy soldiers' headquarters: each alliance declares war on a building, whose rewards its members get if
// it wins. How they fight is in ToySoldierHandlers.cpp.

#include "alliance/core/AllianceAuthorityMgr.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/alliances/ToyWars.h"
#include "devserver/features/alliance/AllianceHandlers.h"

namespace {
namespace ToyDeclarations {

using namespace DevToyWar;

constexpr int32_t toyWarId = 57239, toyBuildings = 10;
constexpr int32_t firstOfTier[] = {1, 2, 5};  // buildings, by their ids
constexpr int32_t notDeclared = -1;           // in place of a building

// ---- alliances ----

struct Rival {
    int32_t Kingdom;
    const DevValue* Alliance;
};

std::vector<Rival> Alliances(DevServer& server) {
    std::vector<Rival> all;
    for (int32_t kingdom : server.KingdomIds())
        for (const DevValue& alliance : std::as_const(server.Kingdom(kingdom))["alliances"])
            all.push_back({kingdom, &alliance});
    return all;
}

const DevValue& LeaderOf(const DevValue& alliance) {
    static const DevValue nobody;
    const DevValue* found = alliance["members"].Find("rank", AllianceLeaderRank);
    return found ? *found : nobody;
}

// The building on which it has declared war, or `notDeclared`. Neighbours' alliances declare by themselves, each always
// on the same one.
int32_t DeclaredBy(DevServer& server, const DevValue& alliance) {
    const std::string uid = alliance["uid"].Text();
    if (const DevValue& chosen = std::as_const(WarOf(server))["declared"][uid]; !chosen.IsNone()) return chosen.Int();
    uint32_t sum = 0;
    for (char each : uid) sum = sum * 7 + each;
    const DevPlayer* leader = server.FindPlayer(LeaderOf(alliance)["uid"].Text());
    return leader && !leader->IsNeighbour() ? notDeclared : static_cast<int32_t>(sum % toyBuildings) + 1;
}

int64_t PowerOf(DevServer& server, const DevValue& alliance) {
    return DevAlliances::PublicRecordOf(server, alliance["uid"].Text())["fightpower"].Long();
}

DevValue TellAlliances(DevPlayer& player, const SFSObject& body) {
    DevServer& server = player.Server;
    DevValue listed = DevValue::List();
    for (const auto& [kingdom, alliance] : Alliances(server)) {
        if (DeclaredBy(server, *alliance) != body.EnsureGetInt("id")) continue;
        const DevValue record = DevAlliances::PublicRecordOf(server, (*alliance)["uid"].Text());
        listed.Add({{"i", record["icon"]},
                    {"s_n", record["abbr"]},
                    {"n", record["alliancename"]},
                    {"l_n", record["learderName"]},
                    {"p", record["fightpower"]},
                    {"s", kingdom}});
    }
    return {{"a_l", listed}};
}

// The strongest alliance that declared war on it; the player's own one, if he has earned his share.
DevValue WinnerOf(DevPlayer& player, int32_t building) {
    const DevValue* ownAlliance = DevAlliances::Of(player);
    int64_t best = -1;
    DevValue winner;
    for (const auto& [kingdom, alliance] : Alliances(player.Server)) {
        if (DeclaredBy(player.Server, *alliance) != building) continue;
        const bool isOwn = ownAlliance && (*ownAlliance)["uid"] == (*alliance)["uid"];
        const bool hasEarnedIt = isOwn && PointsOf(player) >= Rules(player.Server)["share"].Long();
        const int64_t power = hasEarnedIt ? std::numeric_limits<int64_t>::max() : PowerOf(player.Server, *alliance);
        if (power <= best) continue;
        best = power;
        // The client reads this "s" as a text, and that of a list of alliances as a number.
        winner = {{"s", std::to_string(kingdom)}, {"n", (*alliance)["alliancename"]}, {"own", isOwn}};
    }
    return winner;
}

// What a building brings, which depends on its size.
const DevValue& RewardsOfBuilding(DevServer& server, int32_t building) {
    const auto behind = std::ranges::upper_bound(firstOfTier, building);
    return *std::next(Rules(server)["tiers"].begin(), std::distance(std::begin(firstOfTier), behind) - 1);
}

// ---- the page ----

DevValue TellPanel(DevPlayer& player, const SFSObject&) {
    const DevValue& rules = Rules(player.Server);
    const Times times = TimesOf(player);
    const DevValue* alliance = DevAlliances::Of(player);
    DevValue buildings = DevValue::List();
    for (int32_t id = 1; id <= toyBuildings; ++id) {
        DevValue& building = buildings.Add(RewardsOfBuilding(player.Server, id));
        const DevValue winner = player.Now() >= times.End ? WinnerOf(player, id) : DevValue();
        if (!winner.IsNone()) building["w"] = winner.Only({"s", "n"});
    }
    return {{"f_t", times.Fight},        {"f_e", times.End},
            {"c_t", times.SignIn},       {"c_b", alliance ? DeclaredBy(player.Server, *alliance) : notDeclared},
            {"score", PointsOf(player)}, {"p_l", rules["power"]},
            {"m_l", rules["members"]},   {"psnp", rules["perPower"]},
            {"os", rules["share"]},      {"m_c", rules["restSeconds"]},
            {"building", buildings},     {"s_r", rules["goals"]}};
}

// The client alone checks that the alliance has the power and the members that the panel names.
DevValue Declare(DevPlayer& player, const SFSObject& body) {
    const int32_t building = body.EnsureGetInt("id");
    const DevValue& alliance = DevAlliances::Own(player);
    if (DevAlliances::Membership(player)["rank"].Int() != AllianceLeaderRank)
        throw DevError("165097");  // "You don't have the right to do this. Ask..."
    if (player.Now() >= TimesOf(player).SignIn) throw DevError("toy_soldier_hq29");  // "The time to declare war is..."
    if (building < 1 || building > toyBuildings || DeclaredBy(player.Server, alliance) != notDeclared)
        throw DevError("toy_soldier_hq5");  // "War is declared"
    WarOf(player.Server)["declared"][alliance["uid"].Text()] = building;
    return DevValue::Object();
}

// ---- its end ----

void PayRewards(DevPlayer& player, const DevValue&) {
    const DevValue& rules = Rules(player.Server);
    const auto deliver = [&](const std::string& contents, const DevValue& records) {
        MailRewards(player, "activity_name_239",  // "Toy Soldiers' Headquarters"
                    contents, records);
    };
    for (const DevValue& goal : rules["goals"])
        if (PointsOf(player) >= goal["g_s"].Long()) deliver("toy_soldier_goal_reached", goal["ra"]);
    const DevValue* alliance = DevAlliances::Of(player);
    const int32_t building = alliance ? DeclaredBy(player.Server, *alliance) : notDeclared;
    if (building == notDeclared || PointsOf(player) < rules["share"].Long() ||
        !WinnerOf(player, building)["own"].Bool())
        return;
    const DevValue& buildingRewards = RewardsOfBuilding(player.Server, building);
    DevValue rewards = buildingRewards["m_r"];
    if (LeaderOf(*alliance)["uid"].Text() == player.GameUid)
        for (const DevValue& each : buildingRewards["l_r"]) rewards.Add(each);
    deliver("toy_soldier_hq17|" + std::to_string(building), rewards);
}

// A new war begins without declarations and points, and pays once.
void OnWarLogin(DevPlayer& player, DevValue& element, DevValue&) {
    DevValue& war = WarOf(player.Server);
    const int64_t start = std::as_const(element)["startTime"].Long();
    if (war["start"].Long() == start) return;
    war = DevValue{{"start", start}};
    player.LaterAt(TimesOf(player).End, "toy.war.over");
}

}  // namespace ToyDeclarations
}  // namespace

DevValue& DevToyWar::WarOf(DevServer& server) { return server.Kingdom(toyFieldId)["war"]; }
const DevValue& DevToyWar::Rules(DevServer& server) { return std::as_const(server.Kingdom(toyFieldId))["toyWar"]; }
int64_t DevToyWar::PointsOf(DevPlayer& lord) {
    return std::as_const(WarOf(lord.Server))["points"][lord.GameUid].Long();
}

DevToyWar::Times DevToyWar::TimesOf(DevPlayer& player) {
    const DevValue& rules = Rules(player.Server);
    const DevValue* element = FindActivity(player, ToyDeclarations::toyWarId);
    if (!element) throw DevError("blog_activity_not_open");
    const int64_t signIn = (*element)["startTime"].Long() + rules["signInSeconds"].Long() * 1000;
    const int64_t fight = signIn + rules["waitSeconds"].Long() * 1000;
    return {signIn, fight, fight + rules["fightSeconds"].Long() * 1000};
}

bool DevToyWar::HasDeclared(DevPlayer& player) {
    using namespace ToyDeclarations;
    const DevValue* alliance = DevAlliances::Of(player);
    return alliance && DeclaredBy(player.Server, *alliance) != notDeclared;
}

void AddToyWarHandlers(DevServer& server) {
    using namespace ToyDeclarations;
    server.Handle("toy.soldier.hq.panel", TellPanel);
    server.Handle("toy.soldier.hq.building.info", TellAlliances);
    server.Handle("toy.soldier.hq.challenge", Declare);
    OnActivityLogin(server, toyWarId, OnWarLogin, /*alsoBefore=*/true);
    server.On("toy.war.over", PayRewards);
}
