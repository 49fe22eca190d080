// Alliances: finding, founding, joining, managing and leaving them, and friendships. Neighbours answer with a delay.

#include "devserver/features/alliance/AllianceHandlers.h"

#include <cmath>

#include "alliance/core/AllianceEventDataProvider.h"
#include "alliance/core/AllianceSettingManager.h"
#include "config/general/AllianceTables.h"
#include "config/types/GameEffect.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"
#include "engine/time/DateTime.h"

namespace DevAlliances {
namespace {

using Right = EnumAllianceAuthority;
constexpr int32_t leaderRank = AllianceLeaderRank, pageSize = 10;
constexpr const char* rankTooLow = "115272";  // "Your rank may not do that."
constexpr const char* rankKeys[] = {"rankone", "ranktwo", "rankthree", "rankfour", "rankfive"};

DevValue& AlliancesAround(DevPlayer& player) { return player.Kingdom()["alliances"]; }
// Keys of "alliance_cost": prices in gold, and two levels.
constexpr const char *renaming = "k1", *newTag = "k2", *newFlag = "k3", *founding = "k5", *levelToFoundForFree = "k6",
                     *levelToFound = "k8";
int32_t Cost(DevPlayer& player, const char* key) { return player["dataConfig"]["alliance_cost"][key].Int(); }
bool Mentions(const DevValue& text, const std::string& key) {
    return LowerAscii(text.Text()).find(LowerAscii(key)) != std::string::npos;
}

DevValue& AllianceIn(DevPlayer& player, const SFSObject& body, const char* key = "allianceId") {
    DevValue* alliance = Find(player.Server, body.EnsureGetUtfString(key));
    if (!alliance) throw DevError("alliance_error_gone");
    return *alliance;
}

DevValue PageOf(const std::vector<DevValue>& all, const SFSObject& body, int32_t size = pageSize) {
    const int32_t page = std::max(body.EnsureGetInt("page"), 1);
    DevValue list = DevValue::List();
    for (size_t i = size_t(page - 1) * size; i < all.size() && list.Size() < size; ++i) list.Add(all[i]);
    // "max": the client asks for no more than so many of them. Here it may see all.
    return {{"list", list}, {"page", page}, {"total", std::ssize(all)}, {"max", std::ssize(all)}};
}

int32_t MostMembers(DevServer& server, const DevValue& alliance) {
    constexpr int32_t withoutResearch = 50;
    return withoutResearch + ResearchedEffect(server, alliance, GameEffect::ALLIANCE_MEMBER_MAX_FACTOR);
}

// ---- data for the client ----

DevValue PlayerInList(DevPlayer& player) {
    return PublicInfo(player)
        .Only({"name", "pic", "picVer", "power", "profession", "pointId", "armyKill", "online", "offLineTime"})
        .With({{"uid", player.GameUid}, {"mainCityLv", player.MainLevel()}});
}

// Of the Command Center: about the one that players of this power have.
int32_t LevelThatFits(int64_t power) { return static_cast<int32_t>(1 + std::cbrt(static_cast<double>(power)) / 4); }

DevValue MemberInList(DevServer& server, const DevValue& member) {
    DevPlayer* player = server.FindPlayer(member["uid"].Text());
    if (!player) return member.With({{"mainCityLv", LevelThatFits(member["power"].Long())}});
    DevValue record = PlayerInList(*player).With(member);
    for (const char* timeKey : {"jointime", "applyTime"})  // he was there
        record["offLineTime"] = std::max(record["offLineTime"].Long(), member[timeKey].Long());
    return record;
}

int32_t KingdomOf(DevServer& server, const DevValue& alliance) {
    for (int32_t id : server.KingdomIds())
        if (server.Kingdom(id)["alliances"].Find("uid", alliance["uid"])) return id;
    return 0;
}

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
        const DevValue member = MemberInList(server, entry);
        power += member["power"].Long();
        if (member["rank"].Int() == leaderRank)
            record.Merge({{"learderUid", member["uid"]}, {"learderName", member["name"]}});
    }
    return record.With({{"curMember", alliance["members"].Size()}, {"fightpower", power}});
}

// ---- rights ----

DevValue RanksThatHave(const DevValue& alliance, const Rank_NewConfigLine& right) {
    if (const DevValue& changed = alliance["rights"][std::to_string(right.Id)]; !changed.IsNone()) return changed;
    DevValue ranks = DevValue::List();
    for (std::string_view pair : {right.R1, right.R2, right.R3, right.R4, right.L})
        ranks.Add(int32_t{pair.ends_with('1')});  // "0|1": the second says whether he has it
    return ranks;
}

DevValue RightsOf(DevPlayer& player) {
    DevValue rights = DevValue::List();
    if (const DevValue* alliance = Of(player))
        for (const Rank_NewConfigLine& right : Rank_NewConfig::DataList())
            if (RanksThatHave(*alliance, right).At(Membership(player)["rank"].Int() - 1).Bool())
                rights.Add(std::to_string(right.Id));
    return rights;
}

void PushRights(DevPlayer& player) { player.Push("user.alliance.permission.push", {{"a", RightsOf(player)}}); }

DevValue ShowRights(DevPlayer& player, const SFSObject&) {
    DevValue all = DevValue::Object();
    for (const Rank_NewConfigLine& right : Rank_NewConfig::DataList())
        all[std::to_string(right.Id)] = RanksThatHave(Own(player), right);
    return {{"a", all}};
}

DevValue SaveRights(DevPlayer& player, const SFSObject& body) {
    DevValue& alliance = OwnWithRight(player, Right::ChangeRankPermission);
    const DevValue changed = body.GetSFSObject("a");
    for (const std::string& right : changed.Keys())
        if (changed[right].Size() != leaderRank) return {{"s", 0}};  // an entry for each rank
    for (const std::string& right : changed.Keys()) alliance["rights"][right] = changed[right];
    for (DevPlayer* member : Players(player.Server, alliance)) PushRights(*member);
    return {{"s", 1}};
}

// ---- finding and founding ----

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

bool IsTaken(DevPlayer& player, const char* key, const std::string& text) {
    if (Trim(text).empty()) return true;  // nobody may have a blank one
    for (const DevValue& alliance : AlliancesAround(player))
        if (SameIgnoringCase(alliance[key].Text(), text)) return true;
    return false;
}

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
    if (Of(player)) throw DevError("alliance_error_member");
    if (player.MainLevel() < Cost(player, levelToFound)) throw DevError("alliance_error_requirements");
    if (name.size() < 3 || IsTaken(player, "alliancename", name)) throw DevError("alliance_error_taken");
    if (player.MainLevel() < Cost(player, levelToFoundForFree))
        player.Take({{EnumRewardType::R_GOLD, Cost(player, founding)}});
    const auto flags = EnumValues<EnumAllianceFlag>();
    const DevValue founded{{"uid", Format("a{0}x{1}", player.GameUid, player.Now())},
                           {"alliancename", name},
                           {"abbr", FreeTag(player, name)},
                           {"icon", EnumText(flags[name.size() % flags.size()])},  // any: he can change it
                           {"intro", body.EnsureGetUtfString("intro")},
                           {"recruit", 0},
                           {"present_level", 1},
                           {"createtime", player.Now()}};
    Join(player, AlliancesAround(player).Add(founded), leaderRank);
    for (double seconds : {20, 60}) player.Later(seconds, "alliance.attracts");
    return {{"alliance", RecordOf(player)}, {"gold", player.Gold()}};
}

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
    if (!alliance || !HasRoom(player.Server, *alliance)) return;
    for (DevPlayer* other : player.Server.Players(DevCrossings::KingdomOf(player))) {
        if (Of(*other) || (*alliance)["applications"].Find("uid", other->GameUid)) continue;
        if (!MeetsRequirements(*other, *alliance)) continue;
        if ((*alliance)["recruit"].Bool()) return Join(*other, *alliance);
        return Apply(*other, *alliance, "Hello! I play every day and like to help.");
    }
}

// ---- joining and leaving ----

void PushApplications(DevServer& server, const DevValue& alliance, const char* push) {
    for (DevPlayer* member : Players(server, alliance)) member->Push(push, {{"num", alliance["applications"].Size()}});
}

void Withdraw(DevServer& server, DevValue& alliance, const std::string& uid) {
    if (!alliance["applications"].Find("uid", uid)) return;
    alliance["applications"].RemoveWhere("uid", uid);
    PushApplications(server, alliance, "push.alliance.apply.handle");
}

void CheckRoomFor(DevPlayer& player, const DevValue& alliance) {
    if (Of(player)) throw DevError("alliance_error_member");
    // "This works only in your own kingdom."
    if (KingdomOf(player.Server, alliance) != DevCrossings::KingdomOf(player)) throw DevError("E17003");
    if (!HasRoom(player.Server, alliance)) throw DevError("alliance_error_full");
}

DevValue AskToJoin(DevPlayer& player, const SFSObject& body) {
    DevValue& alliance = AllianceIn(player, body);
    CheckRoomFor(player, alliance);
    if (alliance["recruit"].Bool()) {
        Join(player, alliance);
        return {{"join", true}, {"alliance", RecordOf(player)}};
    }
    if (!MeetsRequirements(player, alliance)) throw DevError("alliance_error_requirements");
    Apply(player, alliance);
    player.Later(300, "alliance.answers", {{"uid", alliance["uid"]}});
    return {{"join", false}};
}

// Joins an alliance that the server itself has founded ("system"). Live servers may have such, here there are none.
DevValue JoinByName(DevPlayer& player, const SFSObject& body) {
    DevValue& alliance = AlliancesAround(player).Get("alliancename", body.EnsureGetUtfString("name"));
    CheckRoomFor(player, alliance);
    if (!alliance["recruit"].Bool()) throw DevError("alliance_error_requirements");
    Join(player, alliance);
    return {{"alliance", RecordOf(player)}};
}

void RemoveMember(DevServer& server, DevValue& alliance, const std::string& uid) {
    const DevValue member = alliance["members"].Get("uid", uid), name = MemberInList(server, member)["name"];
    alliance["members"].RemoveWhere("uid", uid);
    if (DevPlayer* player = server.FindPlayer(uid)) {
        player->Kept["honour"] = member["accPoint"];  // he takes it to his next alliance
        (*player)["user"].Merge({{"allianceId", ""}, {"abbr", ""}, {"isfirstJoin", 0}});
        PushRights(*player);
        player->Raise("alliance.left", {{"uid", alliance["uid"]}});
        DevWorld::ShowCity(*player);
    }
    Log(server, alliance, EnumAllianceEvent::Quit, {uid, name});
    PushUpdate(server, alliance);
}

DevValue Leave(DevPlayer& player, const SFSObject&) {
    if (Membership(player)["rank"].Int() == leaderRank)
        throw DevError("115249");  // "Hand the leadership to another..."
    RemoveMember(player.Server, Own(player), player.GameUid);
    return {};
}

// The alliance that was its friend, and the one that waits for its answer, are free to ask another one.
void ForgetFriend(DevServer& server, const DevValue& dissolved) {
    for (int32_t kingdom : server.KingdomIds())
        for (DevValue& other : server.Kingdom(kingdom)["alliances"])
            for (const char* bond : {"uuid", "aa"})
                if (other["friendship"][bond] == dissolved) other.Remove("friendship");
}

DevValue Dismiss(DevPlayer& player, const SFSObject&) {
    DevValue& alliance = OwnWithRight(player, Right::Disband);
    if (alliance["members"].Size() > 1) throw DevError("115249");  // "Hand the leadership to another member before..."
    ForgetFriend(player.Server, alliance["uid"]);
    RemoveMember(player.Server, alliance, player.GameUid);
    player.Raise("alliance.dissolved", {{"uid", alliance["uid"]}});
    player.Server.Kingdom(KingdomOf(player.Server, alliance))["alliances"].RemoveWhere("uid", alliance["uid"]);
    return {};
}

// ---- members ----

DevValue ListMembers(DevPlayer& player, const SFSObject& body) {
    const DevValue& alliance = AllianceIn(player, body);
    DevValue list = DevValue::List(), names = DevValue::Object();
    for (const DevValue& member : alliance["members"]) list.Add(MemberInList(player.Server, member));
    for (int32_t rank = 1; rank <= leaderRank; ++rank) names[std::to_string(rank)] = alliance[rankKeys[rank - 1]];
    return {{"list", list}, {"rankName", names}, {"system", alliance["system"].Bool()}};
}

DevValue ListApplications(DevPlayer& player, const SFSObject& body) {
    std::vector<DevValue> all;
    for (const DevValue& application : OwnWithRight(player, Right::ApproveJoin)["applications"])
        all.push_back(MemberInList(player.Server, application));
    return PageOf(all, body);
}

DevValue Accept(DevPlayer& player, const SFSObject& body) {
    DevValue& alliance = OwnWithRight(player, Right::ApproveJoin);
    DevPlayer* other = player.Server.FindPlayer(body.EnsureGetUtfString("playerId"));
    if (!other || !alliance["applications"].Find("uid", other->GameUid)) throw DevError("alliance_error_player");
    CheckRoomFor(*other, alliance);
    Join(*other, alliance);
    return {};
}

// Sends a mail that shows the sender's alliance.
void Notify(DevPlayer& sender, DevPlayer& receiver, Mail::EnumMailType type, const DevValue& details = {}) {
    const DevValue record = PublicRecord(sender.Server, Own(sender));
    // The mail shows an uploaded picture by its version; "pic" is then only its icon in the list.
    const DevValue &name = sender["user"]["name"], &pictureVersion = sender["user"]["picVer"];
    DevMails::Deliver(receiver, type,
                      record.Only({"alliancename", "abbr", "curMember", "maxMember", "fightpower", "learderName"})
                          .With({{"alliance", record["abbr"]},
                                 {"allianceId", record["uid"]},
                                 {"allianceLang", record["language"]},
                                 {"iconAlliance", record["icon"]},
                                 {"inviterName", name},
                                 {"fromName", name},
                                 {"fromUid", sender.GameUid},
                                 {"pic", pictureVersion.Int() > 0 ? "mail_list_main_icon_invite" : "g044"},
                                 {"picVer", pictureVersion}})
                          .With(details));
}

DevValue Invite(DevPlayer& player, const SFSObject& body) {
    const DevValue& alliance = OwnWithRight(player, Right::SendInviteMember);
    DevPlayer* other = player.Server.FindPlayer(body.EnsureGetUtfString("playerId"));
    if (!other || Of(*other)) throw DevError("alliance_error_player");
    CheckRoomFor(*other, alliance);
    other->Kept["allianceInvitation"] = alliance["uid"];
    Notify(player, *other, Mail::EnumMailType::MAIL_ALLIANCE_INVITE);
    player.Later(10, "alliance.invited", {{"uid", other->GameUid}});
    return {};
}

DevValue AcceptInvitation(DevPlayer& player, const SFSObject& body) {
    DevValue* mail = DevMails::Find(player, body.EnsureGetUtfString("mailId"));
    // Other mails name their alliance, too, and each invitation leads there once.
    if (mail && ((*mail)["type"] != DevValue(Mail::EnumMailType::MAIL_ALLIANCE_INVITE) || (*mail)["deal"].Bool()))
        throw DevError("alliance_error_gone");
    const DevValue invited = mail ? (*mail)["allianceId"] : player.Kept["allianceInvitation"];
    DevValue* alliance = Find(player.Server, invited.Text());
    if (!alliance) throw DevError("alliance_error_gone");
    CheckRoomFor(player, *alliance);
    Join(player, *alliance);
    if (mail) (*mail)["deal"] = 1;
    return {{"allianceInfo", {{"alliance", RecordOf(player)}}}};
}

// Without visitors from other kingdoms. Lists for the king also have members of alliances, and tell who has got his
// present.
DevValue FindPlayers(DevPlayer& player, const SFSObject& body, const char* key, bool alsoMembers) {
    const DevValue& presents = std::as_const(player.Kingdom())["presentRecords"];
    std::vector<DevValue> hits;
    for (DevPlayer* other : player.Server.Players(DevCrossings::KingdomOf(player)))
        if (other != &player && !DevCrossings::IsAway(*other) && (alsoMembers || !Of(*other)) &&
            Mentions((*other)["user"]["name"], body.EnsureGetUtfString(key))) {
            DevValue& hit = hits.emplace_back(PlayerInList(*other));
            const DevValue* present = alsoMembers ? presents.Find("toUserId", other->GameUid) : nullptr;
            if (present) hit["kingPresent"] = (*present)["presentId"];
        }
    return PageOf(hits, body, 2 * pageSize);
}

DevValue& MemberBelow(DevPlayer& player, const SFSObject& body, Right right) {
    DevValue* member = OwnWithRight(player, right)["members"].Find("uid", body.EnsureGetUtfString("playerId"));
    if (!member) throw DevError("alliance_error_player");
    if ((*member)["rank"].Int() >= Membership(player)["rank"].Int()) throw DevError(rankTooLow);
    return *member;
}

void SetRank(DevServer& server, DevValue& member, int32_t rank) {
    member["rank"] = rank;
    if (DevPlayer* player = server.FindPlayer(member["uid"].Text())) {
        player->Push("player.rank", {{"rank", rank}});
        PushRights(*player);
    }
}

DevValue ChangeRank(DevPlayer& player, const SFSObject& body) {
    DevValue& member = MemberBelow(player, body, Right::ChangeMemberRank);
    const int32_t rank = body.EnsureGetInt("rank");
    if (rank < 1 || rank >= Membership(player)["rank"].Int()) throw DevError(rankTooLow);
    SetRank(player.Server, member, rank);
    return {};
}

DevValue Kick(DevPlayer& player, const SFSObject& body) {
    const std::string uid = MemberBelow(player, body, Right::KickMember)["uid"].Text();
    DevPlayer* other = player.Server.FindPlayer(uid);
    if (other) {
        Expel(*other);
        Notify(player, *other, Mail::EnumMailType::MAIL_ALLIANCE_KICKOUT, {{"title", "mail_kicked_title"}});
    } else {
        RemoveMember(player.Server, Own(player), uid);
    }
    return {};
}

void ChangeLeader(DevServer& server, DevValue& alliance, DevValue& heir) {
    DevValue& oldLeader = alliance["members"].Get("rank", leaderRank);
    SetRank(server, oldLeader, leaderRank - 1);
    SetRank(server, heir, leaderRank);
    for (DevPlayer* member : Players(server, alliance))
        member->Push(
            "push.al.leader.trans",
            {{"oldLeaderId", oldLeader["uid"]}, {"oldLeaderRank", oldLeader["rank"]}, {"alliance", RecordOf(*member)}});
}

DevValue HandOver(DevPlayer& player, const SFSObject& body) {
    ChangeLeader(player.Server, Own(player), MemberBelow(player, body, Right::TransferLeader));
    return {{"oldLeaderRank", leaderRank - 1}, {"alliance", RecordOf(player)}};
}

DevValue ReplaceLeader(DevPlayer& player, const SFSObject&) {
    DevValue& alliance = OwnWithRight(player, Right::ChangeLeader);
    const DevValue oldLeader = MemberInList(player.Server, alliance["members"].Get("rank", leaderRank));
    if (player.Now() - oldLeader["offLineTime"].Long() < 7 * DateTime::Day) throw DevError("alliance_error_player");
    player.Take({{EnumRewardType::R_GOLD, Cost(player, founding)}});  // as much as founding one
    ChangeLeader(player.Server, alliance, Membership(player));
    return {{"gold", player.Gold()}};
}

// ---- settings and log ----

// What can be changed, by the command's key for it.
constexpr struct Attribute {
    const char *key, *kept;  // `kept`: the alliance's own key
    Right right;
    const char* price = nullptr;  // its key for Cost; null: it is free
} attributes[] = {
    {"name", "alliancename", Right::ChangeName, renaming},
    {"abbr", "abbr", Right::ChangeShortName, newTag},
    {"icon", "icon", Right::ChangeFlag, newFlag},
    {"intro", "intro", Right::ChangeAnnouncement},
    {"announce", "announce", Right::ChangeAnnouncement},
    {"language", "language", Right::ChangeLanguage},
    {"recruit", "recruit", Right::ChangeOpenRecruitment},
    {"castleRestriction", "castleRestriction", Right::ChangeOpenRecruitment},
    {"powerRestriction", "powerRestriction", Right::ChangeOpenRecruitment},
};

// What the change costs; refuses it without the right, or for a name that another alliance has.
int32_t CheckChange(DevPlayer& player, const SFSObject& body, const Attribute& attribute) {
    const DevValue& alliance = OwnWithRight(player, attribute.right);
    const bool isTag = attribute.right == Right::ChangeShortName;
    const bool mustBeUnique = isTag || attribute.right == Right::ChangeName;
    if (mustBeUnique && IsTaken(player, attribute.kept, body.EnsureGetUtfString(attribute.key)))
        throw DevError("alliance_error_taken");
    const bool isFirstTagChange = isTag && !alliance["abbrRename"].Bool();
    return attribute.price && !isFirstTagChange ? Cost(player, attribute.price) : 0;
}

DevValue ChangeAttributes(DevPlayer& player, const SFSObject& body) {
    DevValue changes = DevValue::Object();
    int64_t gold = 0;
    for (const Attribute& attribute : attributes) {
        if (!body.ContainsKey(attribute.key)) continue;
        gold += CheckChange(player, body, attribute);
        if (attribute.right == Right::ChangeShortName) changes["abbrRename"] = 1;
        changes[attribute.kept] = body.GetData(attribute.key);
    }
    player.Take({{EnumRewardType::R_GOLD, gold}});
    DevValue& alliance = Own(player).Merge(changes);
    for (DevPlayer* member : Players(player.Server, alliance)) {
        (*member)["user"]["abbr"] = alliance["abbr"];
        DevWorld::ShowCity(*member);
    }
    PushUpdate(player.Server, alliance);
    return changes.With({{"gold", player.Gold()}});
}

DevValue NameRanks(DevPlayer& player, const SFSObject& body) {
    DevValue& alliance = OwnWithRight(player, Right::ChangeRankName);
    // The client writes "rankOne", and reads "rankone".
    for (const SFSValue& name : body)
        if (const std::string key = LowerAscii(std::string(name.Key())); std::ranges::count(rankKeys, key))
            alliance[key] = name;
    PushUpdate(player.Server, alliance);
    return {};
}

DevValue ReadLog(DevPlayer& player, const SFSObject& body) {
    const int64_t before = body.EnsureGetLong("lastEventTime");
    DevValue page = DevValue::List();
    for (const DevValue& event : Own(player)["log"])
        if ((before == 0 || event["ct"].Long() < before) && page.Size() < 2 * pageSize) page.Add(event);
    return {{"event", page}};
}

// ---- friendship: an alliance's "friendship" has its state, and the "records" of its applications ----

// Its friend's kingdom and uid, and the uid of the alliance that it has asked.
DevValue FriendState(const DevValue& alliance) {
    return DevValue{{"s", ""}, {"uuid", ""}, {"aa", ""}}.With(alliance["friendship"].Only({"s", "uuid", "aa"}));
}

DevValue& OwnAsDiplomat(DevPlayer& player) {
    if (Membership(player)["rank"].Int() < player["al_friend"]["r"].Int()) throw DevError(rankTooLow);
    return Own(player);
}

// One side of an application. Its keys end with the side's number: 1 asks, 2 is asked.
DevValue SideOfApplication(DevServer& server, const DevValue& alliance, const std::string& number) {
    DevValue side;
    side["n" + number] = alliance["alliancename"];
    side["u" + number] = alliance["uid"];
    side["j" + number] = alliance["abbr"];
    side["icon" + number] = alliance["icon"];
    side["s" + number] = std::to_string(KingdomOf(server, alliance));
    return side;
}

void ApplyForFriendship(DevPlayer& anyPlayer, DevValue& asking, DevValue& asked) {
    const DevValue record = DevValue{{"time", anyPlayer.Now()}, {"handle", false}}
                                .Merge(SideOfApplication(anyPlayer.Server, asking, "1"))
                                .Merge(SideOfApplication(anyPlayer.Server, asked, "2"));
    for (DevValue* side : {&asking, &asked}) (*side)["friendship"]["records"].Add(record);
    asking["friendship"]["aa"] = asked["uid"];
}

DevValue AskFriendship(DevPlayer& player, const SFSObject& body) {
    DevValue &ownAlliance = OwnAsDiplomat(player), &other = AllianceIn(player, body, "uuid");
    if (&ownAlliance == &other) throw DevError("cant_ally_yourself");
    if (!ownAlliance["friendship"]["uuid"].Text().empty()) throw DevError("friend_alliance_find_tips");
    if (!ownAlliance["friendship"]["aa"].Text().empty()) throw DevError("friend_alliance_applying");
    ApplyForFriendship(player, ownAlliance, other);
    player.Later(30, "alliance.befriended", {{"asking", ownAlliance["uid"]}, {"asked", other["uid"]}});
    return FriendState(ownAlliance);
}

// An alliance of another kingdom that hasn't been asked itself applies for friendship with his, if that has no friend.
void AskPlayersAlliance(DevPlayer& player, const DevValue&) {
    DevValue* ownAlliance = Of(player);
    if (!ownAlliance || !(*ownAlliance)["friendship"]["uuid"].Text().empty()) return;
    for (int32_t kingdom : player.Server.KingdomIds())
        for (DevValue& other : player.Server.Kingdom(kingdom)["alliances"])
            if (kingdom != KingdomOf(player.Server, *ownAlliance) && !other.Has("friendship"))
                return ApplyForFriendship(player, other, *ownAlliance);
}

// False when no such application is open.
bool SettleFriendship(DevServer& server, DevValue& asking, DevValue& asked, bool agrees) {
    if (asking["friendship"]["aa"] != asked["uid"]) return false;
    for (const DevValue* side : {&asking, &asked}) agrees = agrees && (*side)["friendship"]["uuid"].Text().empty();
    asking["friendship"]["aa"] = "";
    for (const auto& [side, other] : {std::pair(&asking, &asked), std::pair(&asked, &asking)}) {
        DevValue& friendship = (*side)["friendship"];
        for (DevValue& record : friendship["records"])
            if (record["u1"] == asking["uid"] && record["u2"] == asked["uid"]) record["handle"] = true;
        if (agrees) friendship.Merge({{"uuid", (*other)["uid"]}, {"s", std::to_string(KingdomOf(server, *other))}});
    }
    return true;
}

DevServer::Handler Settling(bool isAsking, bool agrees) {
    return [=](DevPlayer& player, const SFSObject& body) {
        DevValue &ownAlliance = OwnAsDiplomat(player), &other = AllianceIn(player, body, "uuid");
        DevValue &asking = isAsking ? ownAlliance : other, &asked = isAsking ? other : ownAlliance;
        // Another may have agreed meanwhile.
        if (agrees && !ownAlliance["friendship"]["uuid"].Text().empty()) throw DevError("friend_alliance_find_tips");
        if (!SettleFriendship(player.Server, asking, asked, agrees)) throw DevError("alliance_error_answered");
        return FriendState(ownAlliance);
    };
}

DevValue EndFriendship(DevPlayer& player, const SFSObject&) {
    DevValue& ownAlliance = OwnAsDiplomat(player);
    for (DevValue* side : {Find(player.Server, ownAlliance["friendship"]["uuid"].Text()), &ownAlliance})
        if (side) (*side)["friendship"].Merge({{"uuid", ""}, {"s", ""}});
    return FriendState(ownAlliance);
}

DevValue FindFriend(DevPlayer& player, const SFSObject& body) {
    if (!std::ranges::count(player.Server.KingdomIds(), body.EnsureGetInt("s"))) return {};
    for (const DevValue& alliance : player.Server.Kingdom(body.EnsureGetInt("s"))["alliances"])
        if (alliance["uid"].Text() == body.EnsureGetUtfString("uuid") ||
            SameIgnoringCase(alliance["alliancename"].Text(), body.EnsureGetUtfString("n")))
            return {{"alliance", PublicRecord(player.Server, alliance)}};
    return {};
}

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
    if (hasApplied && !Of(player) && HasRoom(player.Server, *alliance)) Join(player, *alliance);
}

void AnswerInvitation(DevPlayer& player, const DevValue& data) {
    DevPlayer& guest = player.Server.Player(data["uid"].Text());
    // He may be in another alliance by now than the one that he invited to.
    if (!Of(player) || Of(guest) || guest.Kept["allianceInvitation"] != Own(player)["uid"] ||
        !HasRoom(player.Server, Own(player)))
        return;
    Join(guest, Own(player));
    player.Raise("alliance.guest");
}

void AddOtherMembersOf(DevServer& server, int32_t kingdom, DevValue& members) {
    for (const DevValue& alliance : std::as_const(server.Kingdom(kingdom))["alliances"])
        for (const DevValue& member : alliance["members"])
            if (!server.FindPlayer(member["uid"].Text()))
                members.Add(
                    MemberInList(server, member)
                        .With({{"abbr", alliance["abbr"]}, {"allianceId", alliance["uid"]}, {"serverId", kingdom}}));
}

void AddMembership(DevServer& server) {
    using Body = const SFSObject&;
    server.On("login", TellAtLogin);
    server.On("alliance.attracts", Attract);
    server.On("alliance.answers", AnswerApplication);
    server.On("alliance.invited", AnswerInvitation);
    server.Handle("al.search", Search);
    server.Handle("search.alliance", Search);
    server.Handle("al.name", [](DevPlayer& player, Body body) -> DevValue {
        return {{"result", IsTaken(player, "alliancename", body.EnsureGetUtfString("name"))}};
    });
    server.Handle("al.abbr", [](DevPlayer& player, Body body) -> DevValue {
        return {{"result", IsTaken(player, "abbr", body.EnsureGetUtfString("abbr"))}};
    });
    server.Handle("al.create", Create);
    server.Handle("al.apply", AskToJoin);
    server.Handle("al.system.apply", JoinByName);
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
}

DevValue RefuseApplication(DevPlayer& player, const SFSObject& body) {
    const std::string uid = body.EnsureGetUtfString("playerId");
    Withdraw(player.Server, OwnWithRight(player, Right::ApproveJoin), uid);
    if (DevPlayer* other = player.Server.FindPlayer(uid))
        Notify(player, *other, Mail::EnumMailType::MAIL_ALLIANCE_REFUSE_APPLY, {{"title", "mail_refused_title"}});
    return {};
}

DevValue InviteToMove(DevPlayer& player, const SFSObject& body) {
    DevPlayer* other = player.Server.FindPlayer(body.EnsureGetUtfString("targetUid"));
    if (!other || Of(*other) != Of(player)) throw DevError("alliance_error_player");
    // "An invitation to move closer"
    Notify(player, *other, Mail::EnumMailType::MAIL_ALLIANCE_INVITE_TELEPORT, {{"title", "115295"}});
    return {};
}

void AddManagement(DevServer& server) {
    using Body = const SFSObject&;
    server.Handle("al.rank", ListMembers);
    server.Handle("al.applylist", ListApplications);
    server.Handle("al.acceptapply", Accept);
    server.Handle("al.refuseapply", RefuseApplication);
    server.Handle("al.invite", Invite);
    server.Handle("al.invite.move", InviteToMove);
    server.Handle("al.searchuser",
                  [](DevPlayer& player, Body body) { return FindPlayers(player, body, "key", /*alsoMembers=*/false); });
    server.Handle("world.search.user",
                  [](DevPlayer& player, Body body) { return FindPlayers(player, body, "name", /*alsoMembers=*/true); });
    server.Handle("al.setrank", ChangeRank);
    server.Handle("al.kick", Kick);
    server.Handle("al.leader.trans", HandOver);
    server.Handle("al.leader.replace", ReplaceLeader);
    server.Handle("al.attr", ChangeAttributes);
    server.Handle("al.rankname.set", NameRanks);
    // The ranks for important notices. They are only kept: who may send those is a right (SendImportantMsg).
    server.Handle("alliance.leave.msg.setting", [](DevPlayer& player, Body body) -> DevValue {
        OwnWithRight(player, Right::ChangeRankPermission)["sa"] = body.GetData("sa");
        return {};
    });
    server.Handle("alliance.permission.info.show", ShowRights);
    server.Handle("alliance.permission.save", SaveRights);
    server.Handle("al.event", ReadLog);
    server.Handle("al.comment.shield.list",
                  [](DevPlayer& player, Body) -> DevValue { return {{"list", Own(player)["shields"]}}; });
    server.Handle("al.comment.shield.remove", [](DevPlayer& player, Body body) -> DevValue {
        OwnWithRight(player, Right::HideComment)["shields"].RemoveWhere("uuid", body.EnsureGetUtfString("uuid"));
        return {};
    });
}

void AnswerFriendship(DevPlayer& player, const DevValue& data) {
    DevValue *asking = Find(player.Server, data["asking"].Text()), *asked = Find(player.Server, data["asked"].Text());
    // If he has joined the other one meanwhile, its members answer themselves.
    if (asking && asked && asked != Of(player.Server.Player()))
        SettleFriendship(player.Server, *asking, *asked, /*agrees=*/true);
}

void AddFriendship(DevServer& server) {
    using Body = const SFSObject&;
    server.On("alliance.befriended", AnswerFriendship);
    server.On("alliance.joined", [](DevPlayer& player, const DevValue&) {
        // Neighbours join alliances, too.
        if (&player == &player.Server.Player()) player.Later(200, "alliance.courted");
    });
    server.On("alliance.courted", AskPlayersAlliance);
    server.Handle("alliance.friend.search", FindFriend);
    server.Handle("alliance.friend.update", [](DevPlayer& player, Body) { return FriendState(Own(player)); });
    server.Handle("alliance.friend.apply.list", [](DevPlayer& player, Body) -> DevValue {
        return {{"list", Own(player)["friendship"]["records"]}, {"rank", player["al_friend"]["r"]}};
    });
    server.Handle("alliance.friend.apply", AskFriendship);
    server.Handle("alliance.friend.cancel", Settling(/*isAsking=*/true, /*agrees=*/false));
    server.Handle("alliance.friend.refuse", Settling(/*isAsking=*/false, /*agrees=*/false));
    server.Handle("alliance.friend.add", Settling(/*isAsking=*/false, /*agrees=*/true));
    server.Handle("alliance.friend.remove", EndFriendship);
}

}  // namespace

DevValue* Find(DevServer& server, const std::string& uid) {
    if (uid.empty()) return nullptr;
    for (int32_t id : server.KingdomIds())
        if (DevValue* alliance = server.Kingdom(id)["alliances"].Find("uid", uid)) return alliance;
    return nullptr;
}

DevValue* Of(DevPlayer& player) { return Find(player.Server, player["user"]["allianceId"].Text()); }

DevValue& Own(DevPlayer& player) {
    if (DevValue* alliance = Of(player)) return *alliance;
    throw DevError("alliance_error_no_member");
}

DevValue& Membership(DevPlayer& player) { return Own(player)["members"].Get("uid", player.GameUid); }

DevValue& OwnWithRight(DevPlayer& player, Right right) {
    DevValue& alliance = Own(player);
    if (!RightsOf(player).Contains(std::to_string(static_cast<int32_t>(right)))) throw DevError(rankTooLow);
    return alliance;
}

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

DevValue RecordOf(DevPlayer& player) {
    const DevValue* alliance = Of(player);
    if (!alliance) return {};
    const DevValue& map = (*alliance)["markedOn"];  // none in games saved by older versions: at home
    const bool isMarkElsewhere = (map.IsNone() ? DevCrossings::KingdomOf(player) : map.Int()) != player.KingdomId();
    return PublicRecord(player.Server, *alliance)
        .With(isMarkElsewhere ? DevValue{{"rallyPoint", int64_t{0}}, {"leaderPoint", int64_t{0}}} : DevValue())
        .With({{"accPoint", 0},  // a new member may have none
               {"helpcount", OpenHelps(player)},
               {"militaryNum", DevMarches::CountWars(player, (*alliance)["uid"].Text())},
               {"applyCount", (*alliance)["applications"].Size()}})
        .With(Membership(player).Only({"rank", "jointime", "accPoint"}));
}

DevValue FriendshipOf(DevPlayer& player) { return FriendState(Of(player) ? Own(player) : DevValue()); }

void PushUpdate(DevServer& server, DevValue& alliance) {
    for (DevPlayer* member : Players(server, alliance))
        member->Push("push.al.update", DevValue{{"alliance", RecordOf(*member)}}.With(ScienceOf(*member)));
}

namespace {

// His own power is part of what the alliance's page shows.
void TellNewPower(DevPlayer& player, const DevValue&) {
    if (!Of(player)) return;
    const int64_t power = TotalPower(player);
    if (std::exchange(player.Kept["toldPower"], power).Long() == power) return;
    player.Push("push.al.update", {{"alliance", RecordOf(player)}});
}

}  // namespace

// Events are identified by their time, so no two may have the same.
void Log(DevServer& server, DevValue& alliance, EnumAllianceEvent type, const std::vector<DevValue>& params) {
    DevValue& log = alliance["log"];
    const int64_t time = std::max(server.Now(), log.Size() > 0 ? log.At(0)["ct"].Long() + 1 : 0);
    const DevValue event = log.Add({{"t", type}, {"ct", time}, {"p", DevValue::List(params)}});
    log.Sort([](const DevValue& a, const DevValue& b) { return a["ct"].Long() > b["ct"].Long(); });
    for (DevPlayer* member : Players(server, alliance)) member->Push("push.al.event", event);
}

void Log(DevPlayer& member, EnumAllianceEvent type, const std::vector<DevValue>& params) {
    if (DevValue* alliance = Of(member)) Log(member.Server, *alliance, type, params);
}

void Join(DevPlayer& player, DevValue& alliance, int32_t rank) {
    for (DevValue& any : AlliancesAround(player)) Withdraw(player.Server, any, player.GameUid);
    alliance["members"].Add({{"uid", player.GameUid},
                             {"rank", rank},
                             {"jointime", player.Now()},
                             {"accPoint", std::exchange(player.Kept["honour"], {})}});
    player["user"].Merge({{"allianceId", alliance["uid"]}, {"abbr", alliance["abbr"]}});
    player.Kept.Remove("allianceInvitation");
    player.Raise("alliance.joined");
    player.Push("push.al.join", {{"alliance", RecordOf(player)}});
    PushRights(player);
    DevWorld::ShowCity(player);
    Log(player, EnumAllianceEvent::Join, {player.GameUid, player["user"]["name"]});
    PushUpdate(player.Server, alliance);
}

void Expel(DevPlayer& member) {
    RemoveMember(member.Server, Own(member), member.GameUid);
    member.Push("push.al.leave", DevValue::Object());
}

void Apply(DevPlayer& player, DevValue& alliance, const std::string& message) {
    alliance["applications"].Ensure("uid", player.GameUid).Merge({{"applyTime", player.Now()}, {"message", message}});
    PushApplications(player.Server, alliance, "push.alliance.apply");
}

}  // namespace DevAlliances

void AddAllianceHandlers(DevServer& server) {
    DevAlliances::AddMembership(server);
    DevAlliances::AddManagement(server);
    DevAlliances::AddFriendship(server);
    server.On("all.done", &DevAlliances::TellNewPower);
}
