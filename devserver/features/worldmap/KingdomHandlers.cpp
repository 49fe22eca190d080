#include "devserver/features/worldmap/KingdomHandlers.h"

#include <array>
#include <map>
#include <ranges>

#include "alliance/core/AllianceAuthorityMgr.h"
#include "city/items/ItemTypes.h"
#include "config/combat/HeroSkillTables.h"
#include "config/general/EventTables.h"
#include "config/general/KingdomTables.h"
#include "config/types/ItemIds.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "devserver/features/worldmap/DevTeams.h"
#include "effects/status/KingdomManagerBuffInfo.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/kingdom/KindomOfficerModel.h"

namespace {
namespace Kingdoms {

using DevCrossings::KingdomOf;
using DevKingdom::NameOf;

constexpr const char* king = OfficersModel::King;
constexpr const char* notNow = "110094";  // "That can't be done now."
constexpr int32_t hourSeconds = 3'600, daySeconds = 24 * hourSeconds;
constexpr int32_t secondsToPrepare = 600, secondsOfPeace = 2 * daySeconds;
constexpr int32_t secondsToHoldBastion = hourSeconds, secondsOfSafeBastion = 2 * hourSeconds;
constexpr int64_t hourInBastion = secondsToHoldBastion * int64_t{1000};

// Holding the throne for this long wins it at once; otherwise its holder at the end of the last stage has won.
constexpr struct {
    int32_t Hours, MinutesToHold;
} stages[] = {{1, 30}, {1, 15}};

// The times of a kingdom's present or next war, in seconds: these keys of its "throne". Its "opt" says when the throne
// first opened.
namespace War {
constexpr const char *Prepares = "st", *Begins = "ret", *LastStage = "o_t_s", *Ends = "et";
}
DevValue& WarOf(DevPlayer& lordOfKingdom) { return GroundOf(lordOfKingdom)["throne"]; }
DevValue TimesOf(const DevValue& war) {
    return war.Only({"opt", War::Prepares, War::Begins, War::LastStage, War::Ends});
}

int32_t NowInSec(DevPlayer& player) { return static_cast<int32_t>(player.Now() / 1000); }
bool IsAtWar(const DevWorld& world) {
    const DevValue& war = std::as_const(world.Kingdom())["throne"];
    const int64_t now = world.Server().Now() / 1000;
    return now >= war[War::Begins].Int() && now < war[War::Ends].Int();
}
DevValue AllianceOf(DevPlayer& lord) {
    const DevValue* alliance = DevAlliances::Of(lord);
    return alliance ? *alliance : DevValue::Object();
}

DevPlayer* LordInOffice(DevServer& server, int32_t kingdom, const char* office) {
    for (DevPlayer* lord : server.Players(kingdom))
        if ((*lord)["user"]["officer"].Text() == office) return lord;
    return nullptr;
}

DevValue& KingdomOfKing(DevPlayer& player) {  // for what only the king may do: else the command is refused
    if (player["user"]["officer"].Text() != king) throw DevError(notNow);
    return player.Kingdom();
}

DevPlayer& SubjectOf(DevPlayer& player, const std::string& uid) {
    DevPlayer* lord = player.Server.FindPlayer(uid);
    if (!lord || KingdomOf(*lord) != KingdomOf(player)) throw DevError(notNow);
    return *lord;
}

// To everybody of that lord's kingdom, also in their cities, and to those who look at its map from elsewhere.
void Proclaim(DevPlayer& lord, const std::string& name, const DevValue& data) {
    const DevWorld world = DevCrossings::HomeWorld(lord);
    lord.Server.Push(name, data,
                     [&](DevPlayer& each) { return KingdomOf(each) == KingdomOf(lord) || world.IsWatchedBy(each); });
}

DevPlayer& AnyLordOfNamedKingdom(DevPlayer& player, const SFSObject& body) {
    const int32_t server = body.EnsureGetInt("serverId");
    if (server <= 0 || server == player.KingdomId()) return player;
    const std::vector<DevPlayer*> lords = LordsOn(player.Server, server);
    if (lords.empty()) throw DevError("server_not_exist");
    return *lords[0];
}

// Serves requests about a throne that name no kingdom: they mean the one on his map, or else his own.
int32_t SeenKingdom(DevPlayer& player) {
    const int32_t watched = std::as_const(player.Kept)["watches"].Int();
    return watched > 0 && watched != player.KingdomId() ? watched : KingdomOf(player);
}

// ---- its map ----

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

// ---- the war ----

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
    if (ruler.GameUid != DevServer::OwnUid || prize.IsNone()) return;
    DevMails::Deliver(ruler, Mail::EnumMailType::MAIL_SYSTEM,
                      {{"title", "activity_name_37"}, {"contents", "first_king_mail"}, {"ra", prize}});
}

DevValue RewardsOfStronghold() {
    return AsRecords({DevReward::Goods(ItemIds::Gold100, 2), DevReward::Goods(ItemIds::SpeedUp5Minutes, 5),
                      DevReward::Goods(DevKingdom::LetterOfHomage, 2)});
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

// In each reign a king has new presents and resources to hand out, and may change the totem once.
void BeginReign(DevPlayer& ruler) {
    DevValue& kingdom = ruler.Kingdom();
    DevValue reigns = DevValue::List({DevValue{{"kPeriodId", int64_t{kingdom["reigns"].Size() + 1}},
                                               {"kTime", ruler.Now()},
                                               {"kUid", ruler.GameUid},
                                               {"kName", ruler["user"]["name"]},
                                               {"kPicVer", ruler["user"]["picVer"].Int()}}});
    for (const DevValue& earlier : std::as_const(kingdom)["reigns"]) reigns.Add(earlier);
    kingdom.Merge({{"reigns", reigns}, {"totemChanged", 0}});
    for (DevValue& present : kingdom["presents"]) present["usedCount"] = 0;
    kingdom["presentRecords"] = DevValue::List();
    kingdom["treasury"]["given"] = DevValue::List();
}

void EndWar(DevPlayer& lordOfKingdom) {
    DevValue* throne = MainThrone(lordOfKingdom);
    DevPlayer* winner = throne ? lordOfKingdom.Server.FindPlayer((*throne)["holder"].Text()) : nullptr;
    if (winner && KingdomOf(*winner) != lordOfKingdom.KingdomId()) {  // a raider can't rule here: the old king stays
        throne->Remove("holder");
        winner = nullptr;
    }
    if (winner) {
        DevForts::TellOfVictory(*winner, *throne);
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
    DevPlayer& player = world.Server().Player();
    player.CancelLater(std::as_const(throne)["challenge"].Text());  // he may have had it before an ally
    throne.Remove("challenge");
    if (std::as_const(throne)["holder"].Text() == DevServer::OwnUid)
        throne["challenge"] = player.Later(seconds, "throne.challenged",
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
    if (!holder || holder->GameUid == DevServer::OwnUid) return;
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

// ---- as the client reads the kingdom ----

DevValue OfficerRecord(DevPlayer& lord) {
    const DevValue& user = lord["user"];
    return {{"uid", lord.GameUid},
            {"positionId", user["officer"]},
            {"name", user["name"]},
            {"abbr", user["abbr"]},
            {"picVer", user["picVer"].Int()},
            {"chNameFlag", lord.Kingdom()["renamedBy"].Text() == lord.GameUid ? 1 : 0},
            {"time", lord.Kingdom()["resourceEnd"].Long()}};  // read only of the king
}

// The first totem only shows who rules. The others raise the attack of commandos and of helicopters, and hasten
// construction.
constexpr const char* effectsOfTotems[] = {"0", "1013", "1015", "68"};
constexpr int32_t percentOfTotem = 5, percentOfDecree = 10;

DevValue TotemsOf(const DevValue& kingdom, DevPlayer& player) {
    DevValue flags = DevValue::List();
    for (int32_t i = 0; i < std::ssize(effectsOfTotems); ++i)
        flags.Add({{"id", std::to_string(i + 1)},
                   {"icon", Format("totem_king_{0}", i + 1)},
                   {"name", Format("totem_king_name_{0}", i + 1)},
                   {"desc", i ? "totem_king_desc" : "totem_king_sign"},
                   {"e_id", effectsOfTotems[i]},
                   {"ev", percentOfTotem}});
    return {{"id", kingdom["totem"].Text()},
            {"cur_id", std::as_const(player.Kingdom())["totem"].Text()},  // acts on him, also if he looks elsewhere
            {"status", kingdom["totemChanged"].Int()},
            {"flag", flags}};
}

GameEffect EffectOfDecree(int32_t id) {
    switch (id) {
        case 101: return GameEffect::BUILDING_SPD;
        case 102: return GameEffect::SCIENCE_RESEARCH;
        case 201: return GameEffect::FORCE_PRODUCT_SPEED_EFFECT;  // training
        default: return GameEffect::None_Effect;
    }
}

struct StrongholdEffect {
    std::string id;
    int32_t percent;
};
std::optional<StrongholdEffect> EffectOfStronghold(const DevValue& fort) {
    const auto row = Small_ThroneConfig::GetDataById(fort["index"].Int());
    if (!row || DevForts::TypeOf(fort) != EnumTileType::SmallThrone) return {};
    const std::vector<int32_t> effect = ParseNumbers(row->Effect, ';');
    if (effect.size() != 2) return {};
    return StrongholdEffect{std::to_string(effect[0]), effect[1]};
}

// A buff that no table describes, and that lasts as long as what it comes from.
DevValue LastingBuff(DevPlayer& lord, const std::string& effect, int32_t percent) {
    constexpr int64_t year = 365 * int64_t{1000} * daySeconds;
    DevValue value;
    value[effect] = percent;
    return {{"buff_id", 0}, {"end_time", lord.Now() + year}, {"effect", DevValue::List({value})}};
}

// The effects of the totem, of the last server merge and of the strongholds that he or his alliance holds.
DevValue LastingBuffsOf(DevPlayer& lord) {
    const DevValue& kingdom = std::as_const(lord.Kingdom());
    DevValue buffs = DevValue::List();
    if (const int32_t totem = kingdom["totem"].Int(); totem > 1 && totem <= std::ssize(effectsOfTotems))
        buffs.Add(LastingBuff(lord, effectsOfTotems[totem - 1], percentOfTotem));
    if (const DevValue& merged = kingdom["merged"]; !merged.IsNone())
        buffs.Add(LastingBuff(lord, merged["effect"].Text(), merged["value"].Int()));
    const int64_t alliancePoint = AllianceOf(lord)["pd"].Long();
    for (const DevValue& fort : kingdom["forts"]) {
        const bool isHeld = DevForts::PointOf(fort) == alliancePoint || fort["holder"].Text() == lord.GameUid;
        const auto effect = isHeld ? EffectOfStronghold(fort) : std::nullopt;
        if (effect) buffs.Add(LastingBuff(lord, effect->id, effect->percent));
    }
    return buffs;
}

// All learn what runs, but one for a single commander ("uid") has its effect only for him.
DevValue GrantedTo(DevPlayer& lord) {
    DevValue buffs = LastingBuffsOf(lord);
    for (const DevValue& buff : std::as_const(lord.Kingdom())["granted"]) {
        DevValue& record = buffs.Add(buff.Only({"buff_id", "end_time"}));
        if (const std::string uid = buff["uid"].Text(); !uid.empty() && uid != lord.GameUid) continue;
        DevValue effect;
        effect[std::to_string(static_cast<int32_t>(EffectOfDecree(buff["buff_id"].Int())))] = percentOfDecree;
        record["effect"] = DevValue::List({effect});
    }
    return buffs;
}

DevValue BuffsOnOffer(const DevValue& kingdom) {
    DevValue buffs = DevValue::List();
    for (const Kingdom_Thron_BuffConfigLine& row : Kingdom_Thron_BuffConfig::DataList()) {
        if (KingdomManagerBuffInfo::IsResourceBuff(row.Id)) continue;
        const bool isDecree = KingBuffModel::IsDecreeBuff(row.Id);  // for the kingdom's points instead of gold
        constexpr int32_t lasts = 4 * hourSeconds;
        buffs.Add({{"id", std::to_string(row.Id)},
                   {"b", percentOfDecree},
                   {"lm", lasts},
                   {"g", isDecree ? 0 : 500},
                   {"point", isDecree ? 200 : 0},
                   {"cold_t", isDecree ? 2 * lasts : lasts},  // the client offers the others again once they end
                   {"cold_et", kingdom["cooldowns"][std::to_string(row.Id)].Long()}});
    }
    return buffs;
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

DevValue TellKingdom(DevPlayer& player, const SFSObject& body) {
    DevPlayer& local = AnyLordOfNamedKingdom(player, body);
    const DevValue& kingdom = std::as_const(GroundOf(local));
    DevPlayer* ruler = LordInOffice(local.Server, local.KingdomId(), king);
    DevValue officers = DevValue::List();
    for (DevPlayer* lord : local.Server.Players(local.KingdomId()))
        if (!(*lord)["user"]["officer"].Text().empty()) officers.Add(OfficerRecord(*lord));
    DevValue info = TimesOf(kingdom["throne"]);
    info["announce"] = kingdom["announce"].Text();
    if (ruler)
        info.Merge({{"king_point_id", static_cast<int32_t>(DevCrossings::HomePointOf(*ruler))},
                    {"allianceName", AllianceOf(*ruler)["alliancename"]},
                    {"allianceIcon", AllianceOf(*ruler)["icon"]}});
    return {{"throne_info", info},
            {"kingdomName", NameOf(kingdom)},
            {"banner", kingdom["banner"].Text()},
            {"resIndex", kingdom["resource"].Int()},
            {"king_buff", BuffsOnOffer(kingdom)},
            {"list", kingdom["reigns"]},
            {"officers", officers},
            {"king_flag", TotemsOf(kingdom, player)},
            {"k_f_t", OfferedWarTimes(kingdom["throne"], NowInSec(player))},
            {"king_rule",
             {{"ct1", stages[0].Hours},
              {"ot1", stages[0].MinutesToHold},
              {"ct2", stages[1].Hours},
              {"ot2", stages[1].MinutesToHold},
              {"p1", kingdom["treasury"]["percent"].Int()},
              {"p2", kingdom["treasury"]["most"].Int()},
              {"p3", kingdom["treasury"]["weight"].Int()},
              {"p4", 1}}},  // decrees at a time: there is only one
            {"king_score", kingdom["points"].Long()}};
}

// ---- the king's rights ----

void SetOffice(DevPlayer& lord, const std::string& office) {
    lord["user"]["officer"] = office;
    DevWorld::ShowCity(lord);
    Proclaim(
        lord, office.empty() ? "push.kingdom.officer.cls" : "push.kingdom.officer.add",
        {{"uid", lord.GameUid}, {"o", lord["user"]["name"]}, {"pointId", lord["world"]["point"]}, {"officer", office}});
}

DevValue Appoint(DevPlayer& player, const SFSObject& body) {
    KingdomOfKing(player);
    DevPlayer& lord = SubjectOf(player, body.EnsureGetUtfString("uid"));
    const std::string office = body.EnsureGetUtfString("posId");
    const bool isOffice = OfficeConfig::GetDataById(NumberOrZero(office)) && office != king;
    if (!isOffice || LordInOffice(player.Server, KingdomOf(player), office.c_str()) ||
        !lord["user"]["officer"].Text().empty())
        return {{"success", false}};
    SetOffice(lord, office);
    return DevValue::Object();
}

DevValue Dismiss(DevPlayer& player, const SFSObject& body) {
    KingdomOfKing(player);
    DevPlayer& lord = SubjectOf(player, body.EnsureGetUtfString("uid"));
    if (lord["user"]["officer"].Text() == king) return {{"success", false}};
    SetOffice(lord, "");
    return DevValue::Object();
}

bool IsNameFree(DevPlayer& player, const std::string& name) {
    constexpr size_t shortest = 3, longest = 12;
    const size_t length = Utf16Length(name);
    if (length < shortest || length > longest) return false;
    return std::ranges::none_of(player.Server.KingdomIds(), [&](int32_t id) {
        // One that a king has chosen has the kingdom's number behind it.
        const std::string kingdomName = NameOf(player.Server.Kingdom(id));
        return kingdomName == name || kingdomName.starts_with(name + "#");
    });
}

DevValue Rename(DevPlayer& player, const std::string& name) {
    DevValue& kingdom = KingdomOfKing(player);
    if (kingdom["renamedBy"].Text() == player.GameUid || !IsNameFree(player, name)) return {{"success", false}};
    kingdom.Merge({{"kingdomName", Format("{0}#{1}", name, KingdomOf(player))}, {"renamedBy", player.GameUid}});
    Proclaim(player, "push.kingdom.name",
             {{"kingName", player["user"]["name"]}, {"name", kingdom["kingdomName"]}, {"serverId", KingdomOf(player)}});
    return DevValue::Object();
}

void TellGranted(DevPlayer& ruler) {
    const DevValue offers = BuffsOnOffer(ruler.Kingdom());
    for (DevPlayer* lord : ruler.Server.Players(KingdomOf(ruler)))
        lord->Push("push.kingdom.buff", {{"king_buff_config", offers}, {"king_buff", GrantedTo(*lord)}});
}

DevValue Decree(DevPlayer& player, const SFSObject& body) {
    const std::string id = body.EnsureGetUtfString("buff_id");
    const auto row = Kingdom_Thron_BuffConfig::GetDataById(NumberOrZero(id));
    const auto office = ParseNumber<int32_t>(player["user"]["officer"].Text());
    DevValue& kingdom = player.Kingdom();
    if (!row || !office || !row->IsGrantedBy(*office) || kingdom["cooldowns"][id].Long() > NowInSec(player))
        throw DevError(notNow);
    const DevValue offer = BuffsOnOffer(kingdom).Get("id", id);  // or the command is refused: a resource is no decree
    DevPlayer* subject = row->Single > 0 ? &SubjectOf(player, body.EnsureGetUtfString("u")) : nullptr;
    // "The kingdom has too few points for this."
    if (kingdom["points"].Long() < offer["point"].Long()) throw DevError("throneopt_buff_use_tip2");
    if (offer["g"].Int() > 0) player.Take({{EnumRewardType::R_GOLD, offer["g"].Int()}});
    kingdom["points"] = kingdom["points"].Long() - offer["point"].Long();
    // The client reads the end of a cool-down in seconds, and that of a buff in milliseconds.
    kingdom["cooldowns"][id] = int64_t{NowInSec(player)} + offer["cold_t"].Int();
    kingdom["granted"].RemoveWhere("buff_id", row->Id);
    kingdom["granted"].Add({{"buff_id", row->Id},
                            {"end_time", player.Now() + int64_t{offer["lm"].Int()} * 1000},
                            {"uid", subject ? subject->GameUid : ""}});
    TellGranted(player);
    const DevValue& name = player["user"]["name"];
    Proclaim(player, "push.cross.kingdom.buff",
             subject ? DevValue{{"b_i", row->Id}, {"k_n", name}, {"n", (*subject)["user"]["name"]}}
                     : DevValue{{"b_i", row->Id}, {"i", *office}, {"n", name}, {"t", offer["lm"]}});
    player.PushPurse();
    return {{"king_score", kingdom["points"].Long()}};
}

DevValue ChangeBanner(DevPlayer& player, const SFSObject& body) {
    KingdomOfKing(player)["banner"] = body.EnsureGetUtfString("banner");
    Proclaim(player, "push.kingdom.banner", {{"kingName", player["user"]["name"]}});
    return DevValue::Object();
}

// The king can choose one resource each day.
DevValue ChooseResource(DevPlayer& player, const SFSObject& body) {
    DevValue& kingdom = KingdomOfKing(player);
    const int32_t resource = body.EnsureGetInt("resType");
    if (kingdom["resourceEnd"].Long() > player.Now()) throw DevError(notNow);
    kingdom.Merge({{"resource", resource}, {"resourceEnd", player.Now() + daySeconds * int64_t{1000}}});
    Proclaim(player, "push.kingdom.res", {{"resType", resource}});
    return DevValue::Object();
}

DevValue Announce(DevPlayer& player, const SFSObject& body) {
    KingdomOfKing(player)["announce"] = body.EnsureGetUtfString("announce");
    return DevValue::Object();
}

DevValue UseRight(DevPlayer& player, const SFSObject& body) {
    // As the client numbers them (EnumRightsType).
    enum Right { Appointment = 0, Dismissal, Banner, Name, Resource, Buff = 6, Announcement };
    switch (body.EnsureGetInt("type")) {
        case Appointment: return Appoint(player, body);
        case Dismissal: return Dismiss(player, body);
        case Banner: return ChangeBanner(player, body);
        case Name: return Rename(player, body.EnsureGetUtfString("name"));
        case Resource: return ChooseResource(player, body);
        case Buff: return Decree(player, body);
        case Announcement: return Announce(player, body);
        default: throw DevError(notNow);
    }
}

DevValue ChangeTotem(DevPlayer& player, const SFSObject& body) {
    DevValue& kingdom = KingdomOfKing(player);
    if (kingdom["totemChanged"].Int() != 0) throw DevError("totem_7");  // "The totem has been changed already in..."
    const DevValue totem = TotemsOf(kingdom, player)["flag"].Get("id", body.EnsureGetUtfString("id"));
    kingdom.Merge({{"totem", totem["id"]}, {"totemChanged", 1}});
    TellGranted(player);
    return {{"id", kingdom["totem"]}, {"status", 1}};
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

// ---- what he hands out ----

DevValue TellTreasury(DevPlayer& player, const SFSObject&) {
    const DevValue& treasury = std::as_const(player.Server.Kingdom(SeenKingdom(player)))["treasury"];
    const int32_t maxGifts = treasury["most"].Int();
    return {{"p_p", treasury["percent"]}, {"r_p_n", std::max(maxGifts - treasury["given"].Size(), 0)},
            {"r_p_m", maxGifts},          {"u_m_w", treasury["weight"].Long()},
            {"r_a", treasury["stock"]},   {"h_a", treasury["records"]}};
}

// The treasury's part of what is gathered around the throne comes on top: the gatherer loses nothing.
void FillTreasury(DevPlayer& lord, const DevValue& yield) {
    const RapidVector2Int field = DevWorld::PlaceOf(yield["point"].Long());
    if (!WorldMapSpec::IsTileInRelic(field) || !GroundOf(lord).Has("treasury")) return;
    DevValue& treasury = GroundOf(lord)["treasury"];
    const int64_t amount = yield["count"].Long() * treasury["percent"].Long() / 100;
    DevValue* stock = treasury["stock"].Find("i", yield["type"]);
    if (!stock || amount < 1) return;
    (*stock)["n"] += amount;
    const DevValue part{{"i", yield["type"]}, {"n", amount}};
    DevReports::AddNewest(treasury["records"], {{"type", 0}, {"t", NowInSec(lord)}, {"r_r", DevValue::List({part})}});
}

bool MayGetResources(DevPlayer& player, DevPlayer& lord) {
    const DevValue& treasury = std::as_const(player.Kingdom())["treasury"];
    return !treasury["given"].Contains(lord.GameUid) && treasury["given"].Size() < treasury["most"].Int();
}

DevValue GiveResources(DevPlayer& player, const SFSObject& body) {
    DevValue& treasury = KingdomOfKing(player)["treasury"];
    DevPlayer& lord = SubjectOf(player, body.EnsureGetUtfString("u"));
    if (!MayGetResources(player, lord)) throw DevError("throneopt_box_desc3");  // "This player can't get anything..."
    DevRewards gift;
    DevValue giftRecords = DevValue::List();
    int64_t weight = 0;
    for (const SFSObject& part : body.GetSFSArray("r_a").Objects()) {
        const int64_t amount = part.EnsureGetLong("n");
        const DevValue* stock = treasury["stock"].Find("i", part.EnsureGetInt("i"));
        // Each only once, or the parts could be more than the stock. "That can't be done now."
        if (amount < 0 || !stock || (*stock)["n"].Long() < amount || giftRecords.Find("i", (*stock)["i"]))
            throw DevError(notNow);
        const auto type = static_cast<EnumWorldResourceType>(part.EnsureGetInt("i"));
        weight += amount * DevMarches::WeightOf(player, type);
        gift.emplace_back(type, amount);
        giftRecords.Add({{"i", part.EnsureGetInt("i")}, {"n", amount}});
    }
    if (weight > treasury["weight"].Long()) throw DevError(notNow);
    for (const DevValue& part : std::as_const(giftRecords))
        treasury["stock"].Get("i", part["i"])["n"] -= part["n"].Long();
    lord.Give(gift);
    lord.PushPurse();
    treasury["given"].Add(lord.GameUid);
    DevReports::AddNewest(treasury["records"], {{"type", 1},
                                                {"t", NowInSec(player)},
                                                {"m_abbr", player["user"]["abbr"]},
                                                {"m_name", player["user"]["name"]},
                                                {"p_abbr", lord["user"]["abbr"]},
                                                {"p_name", lord["user"]["name"]},
                                                {"r_r", giftRecords}});
    return DevValue::Object();
}

DevValue GivePresent(DevPlayer& player, const SFSObject& body) {
    DevValue& kingdom = KingdomOfKing(player);
    DevPlayer& lord = SubjectOf(player, body.EnsureGetUtfString("toUserId"));
    DevValue& present = kingdom["presents"].Get("presentId", body.EnsureGetInt("presentId"));
    if (present["usedCount"].Int() >= present["total"].Int()) throw DevError("king_gift_wait_next_round");
    for (const DevValue& record : std::as_const(kingdom)["presentRecords"])
        if (record["toUserId"].Text() == lord.GameUid) throw DevError("110117");  // "{0} has got a present already."
    present["usedCount"] += 1;
    lord.Push("push.reward.item",
              {{"rateReward", lord.Give(FromRecords(present["reward"]))}});  // it may be for himself
    kingdom["presentRecords"].Add({{"toUserId", lord.GameUid},
                                   {"toUserName", lord["user"]["name"]},
                                   {"abbr", lord["user"]["abbr"]},
                                   {"pDialogId", present["pDialogId"]},
                                   {"presentId", present["presentId"]},
                                   {"sendTime", player.Now()}});
    return DevValue::Object();
}

DevValue TellPresents(DevPlayer& player, const SFSObject&) {
    return {{"List", player.Server.Kingdom(SeenKingdom(player))["presents"]}};
}

DevValue TellPresentRecords(DevPlayer& player, const SFSObject&) {
    DevPlayer* ruler = LordInOffice(player.Server, SeenKingdom(player), king);
    return {{"kingName", ruler ? (*ruler)["user"]["name"] : DevValue("")},
            {"kingAbbr", ruler ? (*ruler)["user"]["abbr"] : DevValue("")},
            {"list", player.Server.Kingdom(SeenKingdom(player))["presentRecords"]}};
}

// ---- about a throne ----

// Another kingdom's thrones stand at the same places as his own.
DevWorld SeenWorld(DevPlayer& player) {
    const int32_t watched = std::as_const(player.Kept)["watches"].Int();
    return {player.Server, watched > 0 ? watched : player.KingdomId()};
}

// Where his city stands in that kingdom, or will stand once he is back.
int64_t CityOf(DevPlayer& holder, const DevWorld& world) {
    const bool isThere = holder.KingdomId() == world.Kingdom()["id"].Int();
    return isThere ? PointOfCity(holder) : DevCrossings::HomePointOf(holder);
}

DevValue TellFights(DevPlayer& player, const SFSObject& body) {
    DevValue fights = DevValue::List({}, SFSType::UtfStringArray);
    const DevValue* throne = DevForts::At(SeenWorld(player), body.EnsureGetInt("pointId"));
    if (throne)
        for (const DevValue& fight : (*throne)["fights"]) fights.Add(fight);
    return {{"result", fights}};
}

DevValue TellHolder(DevPlayer& player, const SFSObject& body) {
    const DevWorld world = SeenWorld(player);
    const DevValue* throne = DevForts::At(world, body.EnsureGetInt(body.ContainsKey("pId") ? "pId" : "pointId"));
    if (!throne) throw DevError(notNow);
    DevValue reply{{"kingdomName", NameOf(world.Kingdom())}};
    if (DevPlayer* holder = throne->Has("holder") ? player.Server.FindPlayer((*throne)["holder"].Text()) : nullptr)
        reply.Merge({{"uid", holder->GameUid},
                     {"name", (*holder)["user"]["name"]},
                     {"picVer", (*holder)["user"]["picVer"].Int()},
                     {"pid", CityOf(*holder, world)},
                     {"allianceName", AllianceOf(*holder)["alliancename"]},
                     {"allianceIcon", AllianceOf(*holder)["icon"]}});
    if (const auto effect = EffectOfStronghold(*throne))
        reply.Merge({{"effect", DevValue::List({DevValue{{"effect_id", effect->id}, {"effect_val", effect->percent}}})},
                     {"reward", RewardsOfStronghold()}});
    return reply;
}

DevValue TellBastionInfo(DevPlayer& player, const SFSObject& body) {
    const int64_t point = NumberOrZero<int64_t>(body.EnsureGetUtfString("pointId"));
    const DevWorld world(AnyLordOfNamedKingdom(player, body));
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
    if (isBastion && fort->Has("holder"))
        lord.Later(secondsToHoldBastion, "bastion.hour",
                   change.With({{"kingdom", world.Kingdom()["id"]},
                                {"since", (*fort)["since"]},
                                {"due", lord.Now() + hourInBastion}}));
}

// An ally may hold it by now: then the hour is his. If nobody has played for hours, the past hours end one after the
// other.
void EndHourInBastion(DevPlayer& lord, const DevValue& data) {
    const DevWorld world(lord.Server, data["kingdom"].Int());
    const DevValue* bastion = DevForts::At(world, data["point"].Long());
    DevPlayer* holder = bastion ? DevForts::HolderOf(world, *bastion) : nullptr;
    if (!holder || (*bastion)["since"] != data["since"]) return;
    holder->Raise("bastion.held");
    // Games saved by older versions don't say when it was due.
    const int64_t nextHour = (data.Has("due") ? data["due"].Long() : lord.Now()) + hourInBastion;
    lord.LaterAt(nextHour, "bastion.hour", data.With({{"due", nextHour}}));
}

void TellOfThrone(DevPlayer& lord, const DevValue& change) {
    DevWorld world(lord);
    const DevValue* throne = DevForts::At(world, change["point"].Long());
    if (!throne || DevForts::TypeOf(*throne) != EnumTileType::Throne || !throne->Has("holder")) return;
    const DevValue owner{
        {"name", lord["user"]["name"]}, {"allianceName", AllianceOf(lord)["alliancename"]}, {"sid", KingdomOf(lord)}};
    int64_t end = WarOf(lord)[War::Ends].Int() * int64_t{1000};
    if (DevForts::IsFoughtFor(world, *throne)) end = std::min(end, (*throne)["fightEnd"].Long());
    world.Push("push.kingdom.throne.owner", owner);
    world.Push("push.kingdom.throne.owner.countdown", owner.With({{"countdown", end - lord.Now()}}));
}

void TellGrantedTo(DevPlayer& lord) { lord.Push("push.kingdom.buff", {{"king_buff", GrantedTo(lord)}}); }

// The stronghold that each alliance holds, by the alliance's uid.
std::map<std::string, int64_t> PointsOfHeldStrongholds(const DevWorld& world) {
    std::map<std::string, int64_t> pointsByAlliance;
    for (const DevValue& fort : std::as_const(world.Kingdom())["forts"])
        if (DevPlayer* holder = DevForts::HolderOf(world, fort);
            holder && DevForts::TypeOf(fort) == EnumTileType::SmallThrone)
            pointsByAlliance[(*holder)["user"]["allianceId"].Text()] = DevForts::PointOf(fort);
    return pointsByAlliance;
}

// A stronghold was taken or left: each member gets a mail if it is his alliance's now.
void NoteHeldStronghold(DevPlayer& lordOfKingdom, DevValue& alliance, int64_t heldPoint, const DevValue& changed) {
    alliance["pd"] = heldPoint;
    const int32_t name = changed["index"].Int();
    for (DevPlayer* member : DevAlliances::Players(lordOfKingdom.Server, alliance)) {
        member->Push("push.stronghold.owner.change", {{"pointId", heldPoint}});
        if (heldPoint == DevForts::PointOf(changed))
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
    for (DevValue& alliance : GroundOf(lord)["alliances"]) {
        const int64_t heldPoint = heldPoints[alliance["uid"].Text()];
        if (alliance["pd"].Long() != heldPoint) NoteHeldStronghold(lord, alliance, heldPoint, *stronghold);
    }
    for (DevPlayer* each : lord.Server.Players(lord.KingdomId())) TellGrantedTo(*each);
}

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
        if (lord != &holder && !DevMarches::AreAtPeace(*lord, holder)) rivals.emplace(StrengthOfMarch(*lord), lord);
    auto rival = rivals.lower_bound(StrengthOfGuards(world, point));
    if (rival != rivals.begin()) --rival;
    if (rival != rivals.end()) DevMarches::SendNeighbour(*rival->second, {.Point = point});
    AwaitChallenge(world, *throne, untilNext);
}

// The leader of the alliance that has won the throne names another member.
DevValue ChooseKing(DevPlayer& player, const SFSObject& body) {
    DevPlayer& newKing = SubjectOf(player, body.EnsureGetUtfString("uid"));  // members may live in other kingdoms
    if (DevAlliances::Membership(player)["rank"].Int() != AllianceLeaderRank ||
        DevAlliances::Of(newKing) != DevAlliances::Of(player) ||
        player["user"]["relinquishEndTime"].Long() * 1000 <= player.Now())
        throw DevError("115272");  // "Your rank may not do that."
    for (DevPlayer* member : DevAlliances::Players(player.Server, DevAlliances::Own(player)))
        (*member)["user"]["relinquishEndTime"] = int64_t{0};
    DevKingdom::Crown(newKing);
    DevWorld home = DevCrossings::HomeWorld(player);
    if (DevValue* throne = home.Kingdom()["forts"].Find("t", EnumTileType::Throne); throne && !IsAtWar(home)) {
        (*throne)["holder"] = newKing.GameUid;  // until the next war it is the king's
        home.PushTile(DevForts::PointOf(*throne));
    }
    return {{"officer", player["user"]["officer"].Text()}};
}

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

}  // namespace Kingdoms
}  // namespace

int64_t DevKingdom::Donate(DevPlayer& lord, int64_t points) {
    lord.Kingdom()["points"] += points;
    return std::as_const(lord.Kingdom())["points"].Long();
}

std::string DevKingdom::NameOf(const DevValue& kingdom) {
    return kingdom[kingdom["kingdomName"].Text().empty() ? "name" : "kingdomName"].Text();
}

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

double DevKingdom::EffectOfKing(DevPlayer& lord, GameEffect effect) {
    const DevValue granted = Kingdoms::GrantedTo(lord);
    double sum = 0;
    for (const DevValue& buff : granted)
        if (buff["end_time"].Long() > lord.Now())
            for (const DevValue& each : buff["effect"])
                sum += each[std::to_string(static_cast<int32_t>(effect))].Double();
    return sum;
}

bool DevKingdom::MayEnterThrone(DevPlayer& lord, const DevValue&) { return Kingdoms::IsAtWar(DevWorld(lord)); }

DevValue DevKingdom::TellBastion(const DevWorld& world, const DevValue&) {
    using namespace Kingdoms;
    DevPlayer* ruler = LordInOffice(world.Server(), world.Kingdom()["id"].Int(), king);
    return {{"end_time", world.Kingdom()["throne"][War::Begins].Int()},
            {"ab", ruler ? AllianceOf(*ruler)["alliancename"] : DevValue("")}};
}

// Before the war, clients show a free bastion as protected, but a taken one as fought for. Whoever has held it long
// enough is safe there for a while.
bool DevKingdom::MayEnterBastion(DevPlayer& lord, const DevValue& bastion) {
    using namespace Kingdoms;
    const DevWorld world(lord);
    DevPlayer* holder = DevForts::HolderOf(world, bastion);
    if (!holder) return IsAtWar(world);
    const int64_t secondsHeld = (lord.Now() - bastion["since"].Long()) / 1000;
    const bool isSafe =
        secondsHeld >= secondsToHoldBastion && secondsHeld < secondsToHoldBastion + secondsOfSafeBastion;
    return !isSafe || DevMarches::AreOnOneSide(lord, *holder);
}

void DevKingdom::Crown(DevPlayer& lord) {
    using namespace Kingdoms;
    if (DevPlayer* formerKing = LordInOffice(lord.Server, KingdomOf(lord), king)) {
        if (formerKing == &lord) return;
        SetOffice(*formerKing, "");
    }
    DevValue& kingdom = lord.Kingdom();
    SetOffice(lord, king);
    kingdom["announce"] = "";
    BeginReign(lord);
    Proclaim(lord, "push.kingdom.king",
             {{"kingName", lord["user"]["name"]},
              {"allianceName", AllianceOf(lord)["alliancename"]},
              {"kingdomName", NameOf(kingdom)},
              {"serverId", KingdomOf(lord)}});
}

void DevKingdom::LetAllianceChoose(DevPlayer& winner) {
    const DevValue* alliance = DevAlliances::Of(winner);
    if (!alliance) return;
    const int64_t until = winner.Now() / 1000 + Kingdoms::daySeconds;
    for (DevPlayer* member : DevAlliances::Players(winner.Server, *alliance))
        if (DevCrossings::KingdomOf(*member) == DevCrossings::KingdomOf(winner))
            (*member)["user"]["relinquishEndTime"] = until;
    Kingdoms::Proclaim(winner, "push.kingdom.winner",
                       {{"allianceId", (*alliance)["uid"]},
                        {"allianceName", (*alliance)["alliancename"]},
                        {"name", winner["user"]["name"]},
                        {"relinquishEndTime", until}});
}

DevPlayer* DevKingdom::KingOf(DevServer& server, int32_t kingdom) {
    return Kingdoms::LordInOffice(server, kingdom, Kingdoms::king);
}

void AddKingdomHandlers(DevServer& server) {
    using namespace Kingdoms;
    server.Handle("kingdom.officers", TellKingdom);
    server.Handle("kingdom.king.exec", UseRight);
    server.Handle("kingdom.king.choose", ChooseKing);
    server.Handle("kingdom.check.name", [](DevPlayer& player, const SFSObject& body) {
        return IsNameFree(player, body.EnsureGetUtfString("name")) ? DevValue::Object() : DevValue{{"success", false}};
    });
    server.Handle("king.replace.flag", ChangeTotem);
    server.Handle("king.fight.time.choose", ChooseWar);
    server.Handle("king.treasury.panel", TellTreasury);
    server.Handle("alliance.arena.build.info.get", TellHolder);
    server.Handle("king.reward.player.check", [](DevPlayer& player, const SFSObject& body) {
        return DevValue{{"f", MayGetResources(player, SubjectOf(player, body.EnsureGetUtfString("u")))}};
    });
    server.Handle("king.reward.player", GiveResources);
    server.Handle("Get.King.Present.Info", TellPresents);
    server.Handle("Send.King.Present", GivePresent);
    server.Handle("Get.King.Present.Record", TellPresentRecords);
    server.Handle("kingdom.fight.bulletin", TellFights);
    server.Handle("small.throne.bulletin", TellFights);
    server.Handle("small.throne.info", TellHolder);
    server.Handle("kingdom.throne.info", TellHolder);
    server.Handle("activity.defend.build.info", TellBastionInfo);

    server.On("field.gathered", FillTreasury);
    server.On("fort.changed", TellOfThrone);
    server.On("fort.changed", TellOfStronghold);
    server.On("fort.changed", AwaitHourInBastion);
    server.On("bastion.hour", EndHourInBastion);
    for (const char* change : {"alliance.joined", "alliance.left"})  // it may hold a stronghold
        server.On(change, [](DevPlayer& player, const DevValue&) { TellGrantedTo(player); });
    for (const char* change : {"fort.changed", "fort.inherited"})
        server.On(change, [](DevPlayer& lord, const DevValue& fort) {
            const DevWorld world(lord);
            DevValue* throne = DevForts::At(world, fort["point"].Long());
            if (throne && IsThrone(*throne)) AwaitChallenge(world, *throne);
        });
    server.On("throne.challenged", Challenge);
    server.On("kingdom.merged", [](DevPlayer& player, const DevValue&) {
        player["wholeWorldBuff"]["king_buff"] = GrantedTo(player);  // at his login, when no push reaches him
        for (DevPlayer* each : player.Server.Players(player.KingdomId())) TellGrantedTo(*each);
    });
    server.On("fort.held", EndWarEarly);
    server.On("login", TellAtLogin);
    server.On("throne.time", OnTimeOfWar);
}
