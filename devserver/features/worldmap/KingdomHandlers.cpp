// A kingdom's page, its king and his officers.

#include "alliance/core/AllianceAuthorityMgr.h"
#include "config/combat/HeroSkillTables.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/KingdomParts.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"

namespace Kingdoms {

using DevCrossings::KingdomOf;
using DevKingdom::NameOf;

// ---- its people ----

DevValue AllianceOf(DevPlayer& lord) {
    // A lord without an alliance gets an empty object, so callers can read fields such as
    // "alliancename" without checking first.
    const DevValue* alliance = DevAlliances::Of(lord);
    return alliance ? *alliance : DevValue::Object();
}

// Gives the first holder found, or null while the office is vacant. That is enough because an
// office has one holder at a time: Appoint refuses one that is taken, and Crown removes the former
// king before it sets the new one.
DevPlayer* LordInOffice(DevServer& server, int32_t kingdom, const char* office) {
    for (DevPlayer* lord : server.Players(kingdom))
        if ((*lord)["user"]["officer"].Text() == office) return lord;
    return nullptr;
}

// The gate for the king's rights: it throws for everybody else, before anything has changed. Some
// callers need just this check and drop the result; others write to the kingdom through the
// reference.
DevValue& KingdomOfKing(DevPlayer& player) {
    if (player["user"]["officer"].Text() != king) throw DevError(notNow);
    return player.Kingdom();
}

// An unknown uid and a lord of another kingdom are refused alike, so callers can use the reference
// without a check of their own.
DevPlayer& SubjectOf(DevPlayer& player, const std::string& uid) {
    DevPlayer* lord = player.Server.FindPlayer(uid);
    if (!lord || KingdomOf(*lord) != KingdomOf(player)) throw DevError(notNow);
    return *lord;
}

void Proclaim(DevPlayer& lord, const std::string& name, const DevValue& data) {
    // Besides the kingdom's own people, those who watch its world from elsewhere are told, since
    // they see its cities as well.
    const DevWorld world = DevCrossings::HomeWorld(lord);
    lord.Server.Push(name, data,
                     [&](DevPlayer& each) { return KingdomOf(each) == KingdomOf(lord) || world.IsWatchedBy(each); });
}

// A battlefield counts while somebody is there or he looks at it, a kingdom also while all its people are away.
int32_t NamedKingdom(DevPlayer& player, const SFSObject& body) {
    const int32_t kingdom = body.EnsureGetInt("serverId");
    // Zero or a negative number stands for the player's current kingdom, which needs no further
    // check.
    if (kingdom <= 0) return player.KingdomId();
    if (!std::ranges::count(player.Server.KingdomIds(), kingdom) && LordsOn(player.Server, kingdom).empty() &&
        !DevWorld(player.Server, kingdom).IsWatchedBy(player))
        throw DevError("server_not_exist");
    return kingdom;
}

// The kingdom he watches counts only if it is set and differs from KingdomId(); otherwise the
// answer is KingdomOf.
int32_t SeenKingdom(DevPlayer& player) {
    const int32_t watched = std::as_const(player.Kept)["watches"].Int();
    return watched > 0 && watched != player.KingdomId() ? watched : KingdomOf(player);
}

// Puts the new reign at the head of the list and resets what is counted for each reign. The number
// is the count of earlier reigns plus one: after two of them the new one is 3, and the list reads
// 3, 2, 1.
void BeginReign(DevPlayer& ruler) {
    DevValue& kingdom = ruler.Kingdom();
    DevValue reigns = DevValue::List({DevValue{{"kPeriodId", int64_t{kingdom["reigns"].Size() + 1}},
                                               {"kTime", ruler.Now()},
                                               {"kUid", ruler.GameUid},
                                               {"kName", ruler["user"]["name"]},
                                               {"kPicVer", ruler["user"]["picVer"].Int()}}});
    // The earlier reigns are copied before Merge replaces the list that they are read from.
    for (const DevValue& earlier : std::as_const(kingdom)["reigns"]) reigns.Add(earlier);
    // ChangeTotem refuses while "totemChanged" isn't 0, so this gives the new king his one change.
    kingdom.Merge({{"reigns", reigns}, {"totemChanged", 0}});
    for (DevValue& present : kingdom["presents"]) present["usedCount"] = 0;
    kingdom["presentRecords"] = DevValue::List();
    kingdom["treasury"]["given"] = DevValue::List();
}

namespace {

// ---- its page ----

DevValue OfficerRecord(DevPlayer& lord) {
    // "chNameFlag" is 1 for the lord who gave the kingdom its present name, by the same comparison
    // with which Rename refuses him a second time.
    const DevValue& user = lord["user"];
    return {{"uid", lord.GameUid},
            {"positionId", user["officer"]},
            {"name", user["name"]},
            {"abbr", user["abbr"]},
            {"picVer", user["picVer"].Int()},
            {"chNameFlag", lord.Kingdom()["renamedBy"].Text() == lord.GameUid ? 1 : 0},
            {"time", lord.Kingdom()["resourceEnd"].Long()}};  // read only of the king
}

// The numbers in the rules that a king reads: of the war's stages, and of his rights.
DevValue RulesOf(const DevValue& kingdom) {
    const DevValue& treasury = kingdom["treasury"];
    return {{"ct1", stages[0].Hours},          {"ot1", stages[0].MinutesToHold},
            {"ct2", stages[1].Hours},          {"ot2", stages[1].MinutesToHold},
            {"p1", treasury["percent"].Int()}, {"p2", treasury["most"].Int()},
            {"p3", treasury["weight"].Int()},  {"p4", 1}};  // decrees at a time: there is only one
}

DevValue TellKingdom(DevPlayer& player, const SFSObject& body) {
    const int32_t id = NamedKingdom(player, body);
    const DevValue& kingdom = std::as_const(player.Server.Kingdom(id));
    DevPlayer* ruler = LordInOffice(player.Server, id, king);
    DevValue officers = DevValue::List();
    // The king is in this list too, as his office is stored in the same field as the others.
    for (DevPlayer* lord : player.Server.Players(id))
        if (!(*lord)["user"]["officer"].Text().empty()) officers.Add(OfficerRecord(*lord));
    DevValue info = TimesOf(kingdom["throne"]);
    info["announce"] = kingdom["announce"].Text();
    // While there is no king, these three fields are left out.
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
            {"king_rule", RulesOf(kingdom)},
            {"king_score", kingdom["points"].Long()}};
}

// ---- the king's rights ----

void SetOffice(DevPlayer& lord, const std::string& office) {
    // An empty office means that he loses his, and it also selects which push goes out. Nothing is
    // checked here: callers must make sure that the office is free and that he may have it.
    lord["user"]["officer"] = office;
    DevWorld::ShowCity(lord);
    Proclaim(
        lord, office.empty() ? "push.kingdom.officer.cls" : "push.kingdom.officer.add",
        {{"uid", lord.GameUid}, {"o", lord["user"]["name"]}, {"pointId", lord["world"]["point"]}, {"officer", office}});
}

// Refuses with "success" false, not with an error, if the office is unknown or taken, or if the
// lord has one already. To move an officer, the king has to dismiss him first. The king's own
// office can't be given here, as that takes Crown with all that belongs to a new reign.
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
    // The throne can't be vacated this way, not even by the king himself; he goes when Crown sets
    // another.
    if (lord["user"]["officer"].Text() == king) return {{"success", false}};
    SetOffice(lord, "");
    return DevValue::Object();
}

// Both the client's question beforehand and Rename come here, so they judge a name alike. The
// length is counted in UTF-16 units, so a character outside the basic plane counts as two.
bool IsNameFree(DevPlayer& player, const std::string& name) {
    constexpr size_t shortest = 3, longest = 12;
    const size_t length = Utf16Length(name);
    if (length < shortest || length > longest) return false;
    return std::ranges::none_of(player.Server.KingdomIds(), [&](int32_t id) {
        // One that a king has chosen has the kingdom's number behind it.
        const std::string kingdomName = NameOf(player.Server.Kingdom(id));
        // The "#" keeps the comparison to whole names: "Avalon" is refused because of "Avalon#7",
        // but not because of "Avalonia#7".
        return kingdomName == name || kingdomName.starts_with(name + "#");
    });
}

// A king can name his kingdom once. "renamedBy" outlasts his reign, as BeginReign leaves it alone,
// so if he returns he can rename it again only if another king has done so in between. In kingdom
// 7, "Avalon" is stored as "Avalon#7".
DevValue Rename(DevPlayer& player, const std::string& name) {
    DevValue& kingdom = KingdomOfKing(player);
    if (kingdom["renamedBy"].Text() == player.GameUid || !IsNameFree(player, name)) return {{"success", false}};
    kingdom.Merge({{"kingdomName", Format("{0}#{1}", name, KingdomOf(player))}, {"renamedBy", player.GameUid}});
    Proclaim(player, "push.kingdom.name",
             {{"kingName", player["user"]["name"]}, {"name", kingdom["kingdomName"]}, {"serverId", KingdomOf(player)}});
    return DevValue::Object();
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
    // The time belongs to the kingdom and not to the king: BeginReign doesn't reset it, so a new
    // king has to wait until his predecessor's choice has run out. It is kept in milliseconds,
    // like Now().
    if (kingdom["resourceEnd"].Long() > player.Now()) throw DevError(notNow);
    kingdom.Merge({{"resource", resource}, {"resourceEnd", player.Now() + daySeconds * int64_t{1000}}});
    Proclaim(player, "push.kingdom.res", {{"resType", resource}});
    return DevValue::Object();
}

DevValue Announce(DevPlayer& player, const SFSObject& body) {
    // No push goes out; others read the text when they next open the kingdom's page. Crown empties
    // it for a new king.
    KingdomOfKing(player)["announce"] = body.EnsureGetUtfString("announce");
    return DevValue::Object();
}

// Sends each right to its own function, which does its own check of the office. There can't be one
// check here for all, because Decree also serves officers whom the table allows to grant a buff.
// The number 5 has no entry in the enum and ends in the default, as unknown numbers do.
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

// The leader of the alliance that has won the throne names another member.
DevValue ChooseKing(DevPlayer& player, const SFSObject& body) {
    DevPlayer& newKing = SubjectOf(player, body.EnsureGetUtfString("uid"));  // members may live in other kingdoms
    // LetAllianceChoose stores the end of the term in seconds, hence the factor of 1000 against
    // Now(). The alliances are compared by address, so both must be members of the very same one.
    if (DevAlliances::Membership(player)["rank"].Int() != AllianceLeaderRank ||
        DevAlliances::Of(newKing) != DevAlliances::Of(player) ||
        player["user"]["relinquishEndTime"].Long() * 1000 <= player.Now())
        throw DevError("115272");  // "Your rank doesn't allow that."
    // The term ends for all members, also those in other kingdoms, so the alliance can choose only
    // once for each victory.
    for (DevPlayer* member : DevAlliances::Players(player.Server, DevAlliances::Own(player)))
        (*member)["user"]["relinquishEndTime"] = int64_t{0};
    DevKingdom::Crown(newKing);
    DevWorld home = DevCrossings::HomeWorld(player);
    // During a war the holder of the throne is left as it is, since the fight for it is still
    // going on.
    if (DevValue* throne = home.Kingdom()["forts"].Find("t", EnumTileType::Throne); throne && !IsAtWar(home)) {
        (*throne)["holder"] = newKing.GameUid;  // until the next war it is the king's
        home.PushTile(DevForts::PointOf(*throne));
    }
    // Read after Crown, because the choice may have changed his own office: he may have chosen
    // himself, or have been the king who was replaced.
    return {{"officer", player["user"]["officer"].Text()}};
}

}  // namespace

}  // namespace Kingdoms

// These are the points that Decree spends and that the page shows as "king_score". The result is
// the new total, not the amount added.
int64_t DevKingdom::Donate(DevPlayer& lord, int64_t points) {
    lord.Kingdom()["points"] += points;
    return std::as_const(lord.Kingdom())["points"].Long();
}

// A name that a king has chosen goes before the one that the kingdom had from the start.
std::string DevKingdom::NameOf(const DevValue& kingdom) {
    return kingdom[kingdom["kingdomName"].Text().empty() ? "name" : "kingdomName"].Text();
}

// Replaces the king in a fixed order: the former one loses his office first, or LordInOffice might
// still find him. Then the new one gets it, the old announcement goes, and a new reign begins. The
// proclamation comes last, when all this is in place.
void DevKingdom::Crown(DevPlayer& lord) {
    using namespace Kingdoms;
    if (DevPlayer* formerKing = LordInOffice(lord.Server, KingdomOf(lord), king)) {
        // If he is king already, his reign goes on: no new entry in the list, no second change of
        // the totem, and his announcement stays.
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

// Opens a term of one day in which ChooseKing is allowed. Members who live in the winner's kingdom
// get it; without an alliance nothing happens, and nothing is proclaimed.
void DevKingdom::LetAllianceChoose(DevPlayer& winner) {
    const DevValue* alliance = DevAlliances::Of(winner);
    if (!alliance) return;
    // In seconds, unlike most times here: with Now() at 5,000,000 ms it is 5,000 plus a day's
    // seconds.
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

// Null while the throne is vacant.
DevPlayer* DevKingdom::KingOf(DevServer& server, int32_t kingdom) {
    return Kingdoms::LordInOffice(server, kingdom, Kingdoms::king);
}

void AddKingdomHandlers(DevServer& server) {
    using namespace Kingdoms;
    server.Handle("kingdom.officers", TellKingdom);
    server.Handle("kingdom.king.exec", UseRight);
    server.Handle("kingdom.king.choose", ChooseKing);
    // Just a question, which reserves nothing; Rename therefore checks the name again.
    server.Handle("kingdom.check.name", [](DevPlayer& player, const SFSObject& body) {
        return IsNameFree(player, body.EnsureGetUtfString("name")) ? DevValue::Object() : DevValue{{"success", false}};
    });
    server.Handle("king.replace.flag", ChangeTotem);
    // GrantedTo finds the alliance's stronghold by the point that the alliance holds, so his buffs
    // must be worked out anew when he joins or leaves.
    for (const char* change : {"alliance.joined", "alliance.left"})  // it may hold a stronghold
        server.On(change, [](DevPlayer& player, const DevValue&) { TellGrantedTo(player); });
    server.On("kingdom.merged", [](DevPlayer& player, const DevValue&) {
        player["wholeWorldBuff"]["king_buff"] = GrantedTo(player);  // at his login, when no push reaches him
        // The merger's effect is one of the lasting buffs in GrantedTo, so the others of the
        // kingdom need a new list as well.
        for (DevPlayer* each : player.Server.Players(player.KingdomId())) TellGrantedTo(*each);
    });
}
