// Alliances: finding, founding, joining and leaving them. Neighbours answer with a delay.

#include "devserver/features/alliance/AllianceHandlers.h"

#include <cmath>

#include "alliance/core/AllianceEventDataProvider.h"
#include "alliance/core/AllianceSettingManager.h"
#include "config/general/AllianceTables.h"
#include "config/types/GameEffect.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/AllianceParts.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"

namespace DevAlliances {

using Right = EnumAllianceAuthority;

// These aren't only prices: the levels needed for founding are read from the same table.
int32_t Cost(DevPlayer& player, const char* key) { return player["dataConfig"]["alliance_cost"][key].Int(); }

// Upper and lower case are the same for ASCII letters. An empty key is found in any text, so a
// search without one hits every alliance that it looks at.
bool Mentions(const DevValue& text, const std::string& key) {
    return LowerAscii(text.Text()).find(LowerAscii(key)) != std::string::npos;
}

// For commands that name an alliance by its uid under the given key. It may have been dissolved
// since the client saw it, which refuses the command.
DevValue& AllianceIn(DevPlayer& player, const SFSObject& body, const char* key) {
    DevValue* alliance = Find(player.Server, body.EnsureGetUtfString(key));
    if (!alliance) throw DevError("alliance_error_gone");
    return *alliance;
}

// Pages count from 1, and a smaller number is taken as 1. With a size of 20, page 2 starts at
// index 20. A page past the end has an empty list but still the right total.
DevValue PageOf(const std::vector<DevValue>& all, const SFSObject& body, int32_t size) {
    const int32_t page = std::max(body.EnsureGetInt("page"), 1);
    DevValue list = DevValue::List();
    for (size_t i = size_t(page - 1) * size; i < all.size() && list.Size() < size; ++i) list.Add(all[i]);
    // "max": the client asks for no more than so many of them. Here it may see all.
    return {{"list", list}, {"page", page}, {"total", std::ssize(all)}, {"max", std::ssize(all)}};
}

// ---- data for the client ----

namespace {

DevValue& AlliancesAround(DevPlayer& player) { return player.Kingdom()["alliances"]; }

// Not stored, but worked out each time, so finished research makes room at once.
int32_t MostMembers(DevServer& server, const DevValue& alliance) {
    constexpr int32_t withoutResearch = 50;
    return withoutResearch + ResearchedEffect(server, alliance, GameEffect::ALLIANCE_MEMBER_MAX_FACTOR);
}

// Of the Command Centre: about the one that players of this power have.
int32_t LevelThatFits(int64_t power) { return static_cast<int32_t>(1 + std::cbrt(static_cast<double>(power)) / 4); }

}  // namespace

// Only the fields named here get into lists of players. The uid and the level are added from the
// player himself.
DevValue PlayerInList(DevPlayer& player) {
    return PublicInfo(player)
        .Only({"name", "pic", "picVer", "power", "profession", "pointId", "armyKill", "online", "offLineTime"})
        .With({{"uid", player.GameUid}, {"mainCityLv", player.MainLevel()}});
}

// For a player of this server, his live data come first and his entry in "members" or
// "applications" is laid over them. Anybody else consists of the entry alone.
DevValue MemberInList(DevServer& server, const DevValue& member) {
    DevPlayer* player = server.FindPlayer(member["uid"].Text());
    // These have no city to read a level from, so it is derived: a power of 1,200,000 has a cube
    // root of about 106, a quarter of that is 26.6, and with the 1 added it is cut to level 27.
    if (!player) return member.With({{"mainCityLv", LevelThatFits(member["power"].Long())}});
    DevValue record = PlayerInList(*player).With(member);
    for (const char* timeKey : {"jointime", "applyTime"})  // then he was online, too
        record["offLineTime"] = std::max(record["offLineTime"].Long(), member[timeKey].Long());
    return record;
}

// An alliance doesn't store its kingdom, so the kingdoms' lists are searched for its uid. 0 means
// that none of them has it, as after it was dissolved.
int32_t KingdomOf(DevServer& server, const DevValue& alliance) {
    for (int32_t id : server.KingdomIds())
        if (server.Kingdom(id)["alliances"].Find("uid", alliance["uid"])) return id;
    return 0;
}

// Built in layers: defaults first, then the alliance's own values over them, then the internal
// lists are taken out, and at last the values counted from its members are set. A new internal key
// of an alliance must be added to those removed, or everybody gets to see it.
DevValue PublicRecord(DevServer& server, const DevValue& alliance) {
    const int32_t kingdom = KingdomOf(server, alliance);
    DevValue record{{"maxMember", MostMembers(server, alliance)},
                    {"present_level", 1},
                    {"language", "115601"},  // "English"
                    {"announce", ""},
                    {"parts_max", PartsStore},
                    {"serverId", kingdom},
                    {"sid", kingdom}};  // where it was founded: here alliances don't move
    record.Merge(alliance);
    for (const char* kept : {"members", "applications", "log", "rights", "shields", "friendship", "helps", "levels",
                             "chests", "taskPoints", "markedOn"})
        record.Remove(kept);
    int64_t power = 0;
    for (const DevValue& entry : alliance["members"]) {
        // Goes through MemberInList because the entry of a player doesn't hold his current power
        // and name.
        const DevValue member = MemberInList(server, entry);
        power += member["power"].Long();
        if (member["rank"].Int() == AllianceLeaderRank)
            record.Merge({{"learderUid", member["uid"]}, {"learderName", member["name"]}});
    }
    return record.With({{"curMember", alliance["members"].Size()}, {"fightpower", power}});
}

// ---- rights ----

namespace {

// Gives one entry per rank, the lowest first, so rank 4 is at index 3. A right that the alliance
// has changed is taken whole from "rights"; the table's defaults serve for the others.
DevValue RanksThatHave(const DevValue& alliance, const Rank_NewConfigLine& right) {
    if (const DevValue& changed = alliance["rights"][std::to_string(right.Id)]; !changed.IsNone()) return changed;
    DevValue ranks = DevValue::List();
    for (std::string_view pair : {right.R1, right.R2, right.R3, right.R4, right.L})
        ranks.Add(int32_t{pair.ends_with('1')});  // "0|1": the second says whether that rank has it
    return ranks;
}

// The ids are texts, and OwnWithRight looks for them in that form. Without an alliance the list is
// empty, which is how PushRights takes the rights from somebody who has left.
DevValue RightsOf(DevPlayer& player) {
    DevValue rights = DevValue::List();
    if (const DevValue* alliance = Of(player))
        for (const Rank_NewConfigLine& right : Rank_NewConfig::DataList())
            if (RanksThatHave(*alliance, right).At(Membership(player)["rank"].Int() - 1).Bool())
                rights.Add(std::to_string(right.Id));
    return rights;
}

DevValue ShowRights(DevPlayer& player, const SFSObject&) {
    DevValue all = DevValue::Object();
    for (const Rank_NewConfigLine& right : Rank_NewConfig::DataList())
        all[std::to_string(right.Id)] = RanksThatHave(Own(player), right);
    return {{"a", all}};
}

DevValue SaveRights(DevPlayer& player, const SFSObject& body) {
    DevValue& alliance = OwnWithRight(player, Right::ChangeRankPermission);
    const DevValue changed = body.GetSFSObject("a");
    // All entries are checked before the first is stored, so a refused change leaves the rights as
    // they were.
    for (const std::string& right : changed.Keys())
        if (changed[right].Size() != AllianceLeaderRank) return {{"s", 0}};  // an entry for each rank
    for (const std::string& right : changed.Keys()) alliance["rights"][right] = changed[right];
    // Each member gets the rights of his own rank, as the change may have given or taken some.
    for (DevPlayer* member : Players(player.Server, alliance)) PushRights(*member);
    return {{"s", 1}};
}

}  // namespace

void PushRights(DevPlayer& player) { player.Push("user.alliance.permission.push", {{"a", RightsOf(player)}}); }

// ---- finding and founding ----

namespace {

// Tries three things in turn: the alliance named by "a_uid", whichever kingdom it is in, then the
// suggestions, then a search by name or tag among the alliances around the player. An empty
// "a_uid" finds nothing and so leads on to the others.
DevValue Search(DevPlayer& player, const SFSObject& body) {
    const std::string key = body.EnsureGetUtfString("key");
    constexpr int32_t suggested = 2;
    // Rankings name the alliance that they lead to. It may be one of another kingdom.
    if (const DevValue* ranked = Find(player.Server, body.EnsureGetUtfString("a_uid")))
        return PageOf({PublicRecord(player.Server, *ranked)}, body);
    std::vector<DevValue> hits;
    // Without a search, alliances are suggested only to players who have never had one.
    if (body.EnsureGetInt("type") == suggested && !player["user"]["isfirstJoin"].Bool()) return PageOf(hits, body);
    for (const DevValue& alliance : AlliancesAround(player))
        if (Mentions(alliance["alliancename"], key) || Mentions(alliance["abbr"], key))
            hits.push_back(PublicRecord(player.Server, alliance));
    return PageOf(hits, body);
}

// Takes the first three characters that aren't spaces, in capitals, and fills up with X: "Red Fox"
// gives RED, "A B" gives ABX. If RED is taken, it tries R01, R02 and so on, keeping the first
// letter.
std::string FreeTag(DevPlayer& player, const std::string& name) {
    std::string tag;
    for (char letter : name)
        if (letter != ' ' && tag.size() < 3) tag += static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
    tag.resize(3, 'X');
    for (int32_t number = 1; IsTaken(player, "abbr", tag); ++number)
        tag = Format("{0}{1:00}", tag.substr(0, 1), number);
    return tag;
}

DevValue Create(DevPlayer& player, const SFSObject& body) {
    const std::string name = body.EnsureGetUtfString("name");
    // The checks come before the payment, so a refused founding costs nothing.
    if (Of(player)) throw DevError("alliance_error_member");
    if (player.MainLevel() < Cost(player, levelToFound)) throw DevError("alliance_error_requirements");
    if (name.size() < 3 || IsTaken(player, "alliancename", name)) throw DevError("alliance_error_taken");
    // From the second level on, founding is free. Between the two levels it costs gold.
    if (player.MainLevel() < Cost(player, levelToFoundForFree))
        player.Take({{EnumRewardType::R_GOLD, Cost(player, founding)}});
    const auto flags = EnumValues<EnumAllianceFlag>();
    // The player's uid together with the time tells this alliance from others that he has founded
    // earlier.
    const DevValue founded{{"uid", Format("a{0}x{1}", player.GameUid, player.Now())},
                           {"alliancename", name},
                           {"abbr", FreeTag(player, name)},
                           {"icon", EnumText(flags[name.size() % flags.size()])},  // any: he can change it
                           {"intro", body.EnsureGetUtfString("intro")},
                           {"recruit", 0},
                           {"present_level", 1},
                           {"createtime", player.Now()}};
    // Join must get the entry in the kingdom's list, which Add returns. Changes to the local value
    // would be lost.
    Join(player, AlliancesAround(player).Add(founded), AllianceLeaderRank);
    // Each of the two events brings one neighbour at most. As "recruit" starts at 0, he applies
    // and waits for an answer, unless the player has opened the alliance by then.
    for (double seconds : {20, 60}) player.Later(seconds, "alliance.attracts");
    return {{"alliance", RecordOf(player)}, {"gold", player.Gold()}};
}

// Must be asked before Join, which adds a member without looking at the limit.
bool HasRoom(DevServer& server, const DevValue& alliance) {
    return alliance["members"].Size() < MostMembers(server, alliance);
}

// Only players who must apply need to meet these.
bool MeetsRequirements(DevPlayer& player, const DevValue& alliance) {
    return alliance["recruit"].Bool() || (player.MainLevel() >= alliance["castleRestriction"].Int() &&
                                          PublicInfo(player)["power"].Long() >= alliance["powerRestriction"].Long());
}

// A neighbour without an alliance joins the player's.
void Attract(DevPlayer& player, const DevValue&) {
    DevValue* alliance = Of(player);
    // The alliance may have been left or filled up since the event was planned. Then nothing
    // happens.
    if (!alliance || !HasRoom(player.Server, *alliance)) return;
    for (DevPlayer* other : player.Server.Players(DevCrossings::KingdomOf(player))) {
        // Passing over those who have already applied lets a later event bring somebody else.
        if (!other->IsNeighbour() || Of(*other) || (*alliance)["applications"].Find("uid", other->GameUid)) continue;
        if (!MeetsRequirements(*other, *alliance)) continue;
        // Both branches return, so the first suitable neighbour ends the search.
        if ((*alliance)["recruit"].Bool()) return Join(*other, *alliance);
        return Apply(*other, *alliance, "Hello! I play every day and like to help.");
    }
}

}  // namespace

// For names and tags alike, as the key says which is compared. "RED" and "red" count as the same.
// Only the alliances around the player are compared, so another kingdom may have the same name.
bool IsTaken(DevPlayer& player, const char* key, const std::string& text) {
    if (Trim(text).empty()) return true;  // nobody may have a blank one
    for (const DevValue& alliance : AlliancesAround(player))
        if (SameIgnoringCase(alliance[key].Text(), text)) return true;
    return false;
}

// ---- joining and leaving ----

namespace {

// Sends just the new number of applications. It must be called after the list has changed.
void PushApplications(DevServer& server, const DevValue& alliance, const char* push) {
    for (DevPlayer* member : Players(server, alliance)) member->Push(push, {{"num", alliance["applications"].Size()}});
}

// With open recruiting he is a member at once, and the reply has the whole record. Otherwise he
// must meet the requirements, and the reply says only that he hasn't joined yet.
DevValue AskToJoin(DevPlayer& player, const SFSObject& body) {
    DevValue& alliance = AllianceIn(player, body);
    CheckRoomFor(player, alliance);
    if (alliance["recruit"].Bool()) {
        Join(player, alliance);
        return {{"join", true}, {"alliance", RecordOf(player)}};
    }
    if (!MeetsRequirements(player, alliance)) throw DevError("alliance_error_requirements");
    Apply(player, alliance);
    // AnswerApplication takes this up after 300 seconds and looks again at whether he can still
    // join.
    player.Later(300, "alliance.answers", {{"uid", alliance["uid"]}});
    return {{"join", false}};
}

// Joins an alliance that the server itself has founded ("system"). Live servers may have such, here there are none.
DevValue JoinByName(DevPlayer& player, const SFSObject& body) {
    DevValue& alliance = AlliancesAround(player).Get("alliancename", body.EnsureGetUtfString("name"));
    CheckRoomFor(player, alliance);
    // There is no applying by this way: an alliance that doesn't recruit openly refuses him.
    if (!alliance["recruit"].Bool()) throw DevError("alliance_error_requirements");
    Join(player, alliance);
    return {{"alliance", RecordOf(player)}};
}

// The reply itself tells him that he is out. Expel needs a push for that, as there somebody else
// acts.
DevValue Leave(DevPlayer& player, const SFSObject&) {
    if (Membership(player)["rank"].Int() == AllianceLeaderRank)
        throw DevError("115249");  // "Hand the leadership to another..."
    RemoveMember(player.Server, Own(player), player.GameUid);
    return {};
}

// The alliance that was its friend, and the one that waits for its answer, are free to ask another one.
void ForgetFriend(DevServer& server, const DevValue& dissolved) {
    // Goes through all kingdoms, not just that of the dissolved alliance.
    for (int32_t kingdom : server.KingdomIds())
        for (DevValue& other : server.Kingdom(kingdom)["alliances"])
            for (const char* bond : {"uuid", "aa"})
                if (other["friendship"][bond] == dissolved) other.Remove("friendship");
}

DevValue Dismiss(DevPlayer& player, const SFSObject&) {
    DevValue& alliance = OwnWithRight(player, Right::Disband);
    // Only the last member can dissolve it, so nobody else loses his alliance by this.
    if (alliance["members"].Size() > 1) throw DevError("115249");  // "Hand the leadership to another member before..."
    ForgetFriend(player.Server, alliance["uid"]);
    RemoveMember(player.Server, alliance, player.GameUid);
    player.Raise("alliance.dissolved", {{"uid", alliance["uid"]}});
    // This must come last: the reference points into this list, and the steps before still read
    // the uid and write to the log there. KingdomOf, too, finds the alliance only while it is
    // listed.
    player.Server.Kingdom(KingdomOf(player.Server, alliance))["alliances"].RemoveWhere("uid", alliance["uid"]);
    return {};
}

// The invitation comes either from a mail or, if there is no mail with that id, from the one kept
// with the player. Join settles both kinds, so they can't be used again.
DevValue AcceptInvitation(DevPlayer& player, const SFSObject& body) {
    DevValue* mail = DevMails::Find(player, body.EnsureGetUtfString("mailId"));
    // Other mails name their alliance, too, and each invitation leads there once.
    if (mail && ((*mail)["type"] != DevValue(Mail::EnumMailType::MAIL_ALLIANCE_INVITE) || (*mail)["deal"].Bool()))
        throw DevError("alliance_error_gone");
    const DevValue invited = mail ? (*mail)["allianceId"] : player.Kept["allianceInvitation"];
    DevValue* alliance = Find(player.Server, invited.Text());
    // The alliance may have been dissolved since it invited him. If nothing was kept, there is no
    // uid to find either.
    if (!alliance) throw DevError("alliance_error_gone");
    // Throws before anything has changed, so an invitation to a full alliance stays open.
    CheckRoomFor(player, *alliance);
    Join(player, *alliance);
    return {{"allianceInfo", {{"alliance", RecordOf(player)}}}};
}

// Fills the player's own data, which the client gets at login, with the same records that later
// pushes bring up to date.
void TellAtLogin(DevPlayer& player, const DevValue&) {
    player["alliance"] = RecordOf(player);
    for (const char* key : {"alliance_science", "asw_now_num", "asw_max_num", "recharge_limit"})
        player[key] = ScienceOf(player)[key];
    player["al_permission"] = RightsOf(player);
    player["al_friend"].Merge(FriendshipOf(player));
}

void AnswerApplication(DevPlayer& player, const DevValue& data) {
    DevValue* alliance = Find(player.Server, data["uid"].Text());
    const bool hasApplied = alliance && (*alliance)["applications"].Find("uid", player.GameUid);
    // Within the delay he may have withdrawn, joined another alliance, or found this one full or
    // dissolved. In a full alliance his application stays in the list.
    if (hasApplied && !Of(player) && HasRoom(player.Server, *alliance)) Join(player, *alliance);
}

// The event belongs to the player who invited; the guest is named in the data.
void AnswerInvitation(DevPlayer& player, const DevValue& data) {
    DevPlayer& guest = player.Server.Player(data["uid"].Text());
    // He may be in another alliance by now than the one that he invited to.
    if (!Of(player) || Of(guest) || guest.Kept["allianceInvitation"] != Own(player)["uid"] ||
        !HasRoom(player.Server, Own(player)))
        return;
    // The conditions above stop at the first that holds, so Own is asked only after Of has shown
    // that there is an alliance.
    Join(guest, Own(player));
    player.Raise("alliance.guest");
}

// Adds to the list that it is given, so that OtherMembers can gather several kingdoms in one.
// Members who are players of this server are left out.
void AddOtherMembersOf(DevServer& server, int32_t kingdom, DevValue& members) {
    for (const DevValue& alliance : std::as_const(server.Kingdom(kingdom))["alliances"])
        for (const DevValue& member : alliance["members"])
            if (!server.FindPlayer(member["uid"].Text()))
                members.Add(
                    MemberInList(server, member)
                        .With({{"abbr", alliance["abbr"]}, {"allianceId", alliance["uid"]}, {"serverId", kingdom}}));
}

}  // namespace

void Withdraw(DevServer& server, DevValue& alliance, const std::string& uid) {
    // Without an application there is nothing to tell. Join calls this for each alliance around
    // the player, and their members would otherwise all get a push.
    if (!alliance["applications"].Find("uid", uid)) return;
    alliance["applications"].RemoveWhere("uid", uid);
    PushApplications(server, alliance, "push.alliance.apply.handle");
}

// Checks more than the room: he must have no alliance yet, and the alliance must be of his own
// kingdom. It changes nothing and throws a different error for each case, so callers run it before
// they act.
void CheckRoomFor(DevPlayer& player, const DevValue& alliance) {
    if (Of(player)) throw DevError("alliance_error_member");
    // "This works only in your own kingdom."
    if (KingdomOf(player.Server, alliance) != DevCrossings::KingdomOf(player)) throw DevError("E17003");
    if (!HasRoom(player.Server, alliance)) throw DevError("alliance_error_full");
}

void RemoveMember(DevServer& server, DevValue& alliance, const std::string& uid) {
    // Both are copied before the entry goes, as the honour and the name are needed afterwards.
    const DevValue member = alliance["members"].Get("uid", uid), name = MemberInList(server, member)["name"];
    alliance["members"].RemoveWhere("uid", uid);
    if (DevPlayer* player = server.FindPlayer(uid)) {
        player->Kept["honour"] = member["accPoint"];  // he takes it to his next alliance
        (*player)["user"].Merge({{"allianceId", ""}, {"abbr", ""}, {"isfirstJoin", 0}});
        // His "allianceId" is empty by now, so this sends an empty list. Before that it would
        // still send the rights of his old rank.
        PushRights(*player);
        // Other features clear up on this event. It carries the uid because the player himself no
        // longer knows it.
        player->Raise("alliance.left", {{"uid", alliance["uid"]}});
        DevWorld::ShowAlliance(*player);
    }
    // As he is no longer in "members", only those who stay get this event and the update after it.
    Log(server, alliance, EnumAllianceEvent::Quit, {uid, name});
    PushUpdate(server, alliance);
}

// ---- for other features ----

namespace {

// His own power is part of what the alliance's page shows.
void TellNewPower(DevPlayer& player, const DevValue&) {
    if (!Of(player)) return;
    const int64_t power = TotalPower(player);
    // The exchange stores the new power and returns the one told last. Without this comparison,
    // each run of the event would send the whole record again. Only he himself is told, not the
    // other members.
    if (std::exchange(player.Kept["toldPower"], power).Long() == power) return;
    player.Push("push.al.update", {{"alliance", RecordOf(player)}});
}

}  // namespace

DevValue* Find(DevServer& server, const std::string& uid) {
    // Players without an alliance have an empty "allianceId", so this is the usual case for them.
    if (uid.empty()) return nullptr;
    for (int32_t id : server.KingdomIds())
        if (DevValue* alliance = server.Kingdom(id)["alliances"].Find("uid", uid)) return alliance;
    return nullptr;
}

// Looked up anew each time, so it also gives null when the alliance that he names no longer
// exists.
DevValue* Of(DevPlayer& player) { return Find(player.Server, player["user"]["allianceId"].Text()); }

// For commands that make sense only for members. The exception ends the command, so callers can
// use the result without a check.
DevValue& Own(DevPlayer& player) {
    if (DevValue* alliance = Of(player)) return *alliance;
    throw DevError("alliance_error_no_member");
}

DevValue& Membership(DevPlayer& player) { return Own(player)["members"].Get("uid", player.GameUid); }

// Goes by the rights as they are now, including those changed by SaveRights. Check this before
// changing anything, as it throws if his rank lacks the right.
DevValue& OwnWithRight(DevPlayer& player, Right right) {
    DevValue& alliance = Own(player);
    if (!RightsOf(player).Contains(std::to_string(static_cast<int32_t>(right)))) throw DevError(rankTooLow);
    return alliance;
}

// Members who aren't players of this server are passed over: they have no connection to push to.
std::vector<DevPlayer*> Players(DevServer& server, const DevValue& alliance) {
    std::vector<DevPlayer*> players;
    for (const DevValue& member : alliance["members"])
        if (DevPlayer* player = server.FindPlayer(member["uid"].Text())) players.push_back(player);
    return players;
}

DevValue OtherMembers(DevServer& server, int32_t kingdom) {
    DevValue members = DevValue::List();
    for (const int32_t id : server.KingdomIds())
        if (kingdom == 0 || id == kingdom) AddOtherMembersOf(server, id, members);
    return members;
}

// The visit is noted where MemberInList will read it: with the player himself, or else in his
// entry.
void NoteDeed(DevServer& server, DevValue& member) {
    if (DevPlayer* player = server.FindPlayer(member["uid"].Text()))
        NoteVisit(*player, server.Now());
    else
        member["offLineTime"] = server.Now();
}

DevValue PublicRecordOf(DevServer& server, const std::string& uid) {
    const DevValue* alliance = Find(server, uid);
    return alliance ? PublicRecord(server, *alliance) : DevValue();
}

// PublicRecord leaves out the applications and the kingdom of the marks, so these are read from
// the alliance itself. The last layers are the player's own, so two members get different records.
DevValue RecordOf(DevPlayer& player) {
    const DevValue* alliance = Of(player);
    if (!alliance) return {};
    const DevValue& map = (*alliance)["markedOn"];  // none in games saved by older versions: at home
    // Marks are points on the map of one kingdom. With marks in kingdom 2 and the player in
    // kingdom 1, both are sent as 0, or they would show at the same points of the wrong map.
    const bool isMarkElsewhere = (map.IsNone() ? DevCrossings::KingdomOf(player) : map.Int()) != player.KingdomId();
    return PublicRecord(player.Server, *alliance)
        .With(isMarkElsewhere ? DevValue{{"rallyPoint", int64_t{0}}, {"leaderPoint", int64_t{0}}} : DevValue())
        .With({{"accPoint", 0},  // a new member may have none
               {"helpcount", OpenHelps(player)},
               {"militaryNum", DevMarches::CountWars(player, (*alliance)["uid"].Text())},
               {"applyCount", (*alliance)["applications"].Size()}})
        .With(Membership(player).Only({"rank", "jointime", "accPoint"}));
}

// The record is built for each member, as rank, honour and open requests differ.
void PushUpdate(DevServer& server, DevValue& alliance) {
    for (DevPlayer* member : Players(server, alliance))
        member->Push("push.al.update", DevValue{{"alliance", RecordOf(*member)}}.With(ScienceOf(*member)));
}

// Events are identified by their time, so no two may have the same.
void Log(DevServer& server, DevValue& alliance, EnumAllianceEvent type, const std::vector<DevValue>& params) {
    DevValue& log = alliance["log"];
    // The newest event is at index 0. If that has time 5000 and the clock still says 5000, the new
    // one gets 5001. In an empty log the clock alone counts.
    const int64_t time = std::max(server.Now(), log.Size() > 0 ? log.At(0)["ct"].Long() + 1 : 0);
    // A copy, because sorting moves the entries and the push below needs this one.
    const DevValue event = log.Add({{"t", type}, {"ct", time}, {"p", DevValue::List(params)}});
    // Keeps the newest first, which the next call relies on for its time.
    log.Sort([](const DevValue& a, const DevValue& b) { return a["ct"].Long() > b["ct"].Long(); });
    for (DevPlayer* member : Players(server, alliance)) member->Push("push.al.event", event);
}

void Log(DevPlayer& member, EnumAllianceEvent type, const std::vector<DevValue>& params) {
    if (DevValue* alliance = Of(member)) Log(member.Server, *alliance, type, params);
}

// Doesn't check room, kingdom or requirements; that is left to the callers. The order matters: he
// leaves the old alliance, is entered in the new one, and only then are others told.
void Join(DevPlayer& player, DevValue& alliance, int32_t rank) {
    // Before the new entry is made, as RemoveMember keeps his honour, which that entry takes over.
    // It would also clear the new "allianceId" if it came later.
    if (DevValue* before = Of(player)) RemoveMember(player.Server, *before, player.GameUid);
    for (DevValue& any : AlliancesAround(player)) Withdraw(player.Server, any, player.GameUid);
    // Taking the honour out of the kept data means that it isn't handed over twice.
    alliance["members"].Add({{"uid", player.GameUid},
                             {"rank", rank},
                             {"jointime", player.Now()},
                             {"accPoint", std::exchange(player.Kept["honour"], {})}});
    // From here on Of finds the new alliance. The record, the rights and the log entry below
    // depend on it.
    player["user"].Merge({{"allianceId", alliance["uid"]}, {"abbr", alliance["abbr"]}});
    player.Kept.Remove("allianceInvitation");
    for (DevValue& mail : player.Kept["mails"])  // its invitations are answered, however he came in
        if (mail["type"] == DevValue(Mail::EnumMailType::MAIL_ALLIANCE_INVITE) && mail["allianceId"] == alliance["uid"])
            mail["deal"] = 1;
    // Before the push, so that what other features change on this event is already in the record.
    player.Raise("alliance.joined");
    player.Push("push.al.join", {{"alliance", RecordOf(player)}});
    PushRights(player);
    DevWorld::ShowAlliance(player);
    Log(player, EnumAllianceEvent::Join, {player.GameUid, player["user"]["name"]});
    PushUpdate(player.Server, alliance);
}

void Expel(DevPlayer& member) {
    RemoveMember(member.Server, Own(member), member.GameUid);
    // Sent after the removal, so his client hears of it when the server's data already agree.
    member.Push("push.al.leave", DevValue::Object());
}

void Apply(DevPlayer& player, DevValue& alliance, const std::string& message) {
    alliance["applications"].Ensure("uid", player.GameUid).Merge({{"applyTime", player.Now()}, {"message", message}});
    // Applying counts as being there, so the members don't see a long absence beside the
    // application.
    NoteVisit(player, player.Now());
    PushApplications(player.Server, alliance, "push.alliance.apply");
}

}  // namespace DevAlliances

void AddAllianceHandlers(DevServer& server) {
    using namespace DevAlliances;
    using Body = const SFSObject&;
    server.On("login", TellAtLogin);
    server.On("alliance.attracts", Attract);
    server.On("alliance.answers", AnswerApplication);
    server.On("alliance.invited", AnswerInvitation);
    server.Handle("al.search", Search);
    server.Handle("search.alliance", Search);
    // True means that the name can't be used: it is taken or blank. The same holds for the tag
    // below.
    server.Handle("al.name", [](DevPlayer& player, Body body) -> DevValue {
        return {{"result", IsTaken(player, "alliancename", body.EnsureGetUtfString("name"))}};
    });
    server.Handle("al.abbr", [](DevPlayer& player, Body body) -> DevValue {
        return {{"result", IsTaken(player, "abbr", body.EnsureGetUtfString("abbr"))}};
    });
    server.Handle("al.create", Create);
    server.Handle("al.apply", AskToJoin);
    server.Handle("al.system.apply", JoinByName);
    // Changes the text of an application that he has already made. It neither makes a new one nor
    // renews its time.
    server.Handle("al.apply.message", [](DevPlayer& player, Body body) -> DevValue {
        AllianceIn(player, body)["applications"].Get("uid", player.GameUid)["message"] =
            body.EnsureGetUtfString("message");
        return {};
    });
    server.Handle("al.cancelapply", [](DevPlayer& player, Body body) -> DevValue {
        Withdraw(player.Server, AllianceIn(player, body), player.GameUid);
        return {};
    });
    server.Handle("al.acceptinvite", AcceptInvitation);
    server.Handle("al.leave.v2", Leave);
    server.Handle("al.dismiss", Dismiss);
    server.Handle("alliance.permission.info.show", ShowRights);
    server.Handle("alliance.permission.save", SaveRights);
    // Power can change through many commands, so it is compared at this one event instead of in
    // each of them.
    server.On("all.done", TellNewPower);
}
