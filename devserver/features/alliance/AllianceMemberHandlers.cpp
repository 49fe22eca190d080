// An alliance's members and settings, as those manage them who have the right.

#include "alliance/core/AllianceAuthorityMgr.h"
#include "app/specs/SmallSpecs.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/AllianceParts.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "engine/text/Utf.h"
#include "engine/time/DateTime.h"

namespace DevAlliances {

using Right = EnumAllianceAuthority;

// ---- members ----

namespace {

// The alliance's fields for its rank names, by rank - 1: rank 1 is "rankone". There must be at
// least AllianceLeaderRank of them, as ListMembers reads one for each rank. They are in lower
// case, which NameRanks relies on.
constexpr const char* rankKeys[] = {"rankone", "ranktwo", "rankthree", "rankfour", "rankfive"};

// The alliance comes from the request, and no right is asked for. Rank names are answered under
// the ranks as text, "1" and up.
DevValue ListMembers(DevPlayer& player, const SFSObject& body) {
    const DevValue& alliance = AllianceIn(player, body);
    DevValue list = DevValue::List(), names = DevValue::Object();
    for (const DevValue& member : alliance["members"]) list.Add(MemberInList(player.Server, member));
    for (int32_t rank = 1; rank <= AllianceLeaderRank; ++rank)
        names[std::to_string(rank)] = alliance[rankKeys[rank - 1]];
    return {{"list", list}, {"rankName", names}, {"system", alliance["system"].Bool()}};
}

DevValue ListApplications(DevPlayer& player, const SFSObject& body) {
    std::vector<DevValue> all;
    // An application is listed like a member. All are collected first, because PageOf cuts the
    // page out of the whole list.
    for (const DevValue& application : OwnWithRight(player, Right::ApproveJoin)["applications"])
        all.push_back(MemberInList(player.Server, application));
    return PageOf(all, body);
}

// The lord must exist and still have an application here, and CheckRoomFor must not refuse. Only
// then does Join change anything.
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
    // Read from the sender's alliance, so he must be in one. The receiver need not be: Kick writes
    // to a lord who is already out. `details` come last and add what only one kind of mail has,
    // such as its title.
    const DevValue record = PublicRecord(sender.Server, Own(sender));
    // The mail shows an uploaded picture by its version; "pic" is then only its icon in the list.
    const DevValue &name = sender["user"]["name"], &pictureVersion = sender["user"]["picVer"];
    const char* const picture = pictureVersion.Int() > 0 ? "mail_list_main_icon_invite" : PlayerHeadSpec::CommonHead;
    DevMails::Deliver(receiver, type,
                      record.Only({"alliancename", "abbr", "curMember", "maxMember", "fightpower", "learderName"})
                          .With({{"alliance", record["abbr"]},
                                 {"allianceId", record["uid"]},
                                 {"allianceLang", record["language"]},
                                 {"iconAlliance", record["icon"]},
                                 {"inviterName", name},
                                 {"fromName", name},
                                 {"fromUid", sender.GameUid},
                                 {"pic", picture},
                                 {"picVer", pictureVersion}})
                          .With(details));
}

DevValue Invite(DevPlayer& player, const SFSObject& body) {
    const DevValue& alliance = OwnWithRight(player, Right::SendInviteMember);
    DevPlayer* other = player.Server.FindPlayer(body.EnsureGetUtfString("playerId"));
    // An unknown lord and one who already has an alliance are refused with the same error.
    if (!other || Of(*other)) throw DevError("alliance_error_player");
    CheckRoomFor(*other, alliance);
    // One invitation is kept for each lord, so a later one takes the place of an earlier one,
    // whichever alliance it came from.
    other->Kept["allianceInvitation"] = alliance["uid"];
    Notify(player, *other, Mail::EnumMailType::MAIL_ALLIANCE_INVITE);
    // A neighbour has no client to answer with, so an event does it for him, 10 seconds later.
    if (other->IsNeighbour()) player.Later(10, "alliance.invited", {{"uid", other->GameUid}});
    return {};
}

// Without visitors from other kingdoms. Lists for the king also have members of alliances, and tell who has got his
// present.
DevValue FindPlayers(DevPlayer& player, const SFSObject& body, const char* key, bool alsoMembers) {
    const DevValue& presents = std::as_const(player.Kingdom())["presentRecords"];
    std::vector<DevValue> hits;
    // Only lords of the player's own kingdom, without himself and without those who are away.
    // Unless `alsoMembers` is set, those who have an alliance are left out too.
    for (DevPlayer* other : player.Server.Players(DevCrossings::KingdomOf(player)))
        if (other != &player && !DevCrossings::IsAway(*other) && (alsoMembers || !Of(*other)) &&
            Mentions((*other)["user"]["name"], body.EnsureGetUtfString(key))) {
            // The reference into `hits` is used up before the next hit is added, as growing the
            // vector may move its elements.
            DevValue& hit = hits.emplace_back(PlayerInList(*other));
            const DevValue* present = alsoMembers ? presents.Find("toUserId", other->GameUid) : nullptr;
            if (present) hit["kingPresent"] = (*present)["presentId"];
        }
    // Pages here are twice as long as usual: 20 hits instead of 10.
    return PageOf(hits, body, 2 * pageSize);
}

// Finds the member that a command is about, for those commands that need a higher rank than his.
// The right is checked first, then whether he is in the alliance, then the rank. Equal ranks are
// refused, so rank 4 may act on rank 3 but not on another 4, and nobody can act on himself.
DevValue& MemberBelow(DevPlayer& player, const SFSObject& body, Right right) {
    DevValue* member = OwnWithRight(player, right)["members"].Find("uid", body.EnsureGetUtfString("playerId"));
    if (!member) throw DevError("alliance_error_player");
    if ((*member)["rank"].Int() >= Membership(player)["rank"].Int()) throw DevError(rankTooLow);
    return *member;
}

// A member who is only listed has no player to tell, so for him just the record changes. The
// rights are pushed after the rank is set, since they depend on it.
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
    // The new rank must also be below the player's own: rank 4 can give 1 to 3. So nobody becomes
    // leader this way; that takes ChangeLeader.
    if (rank < 1 || rank >= Membership(player)["rank"].Int()) throw DevError(rankTooLow);
    SetRank(player.Server, member, rank);
    return {};
}

DevValue Kick(DevPlayer& player, const SFSObject& body) {
    // Copied as text, because the member's record disappears with the removal below while the id
    // is still needed.
    const std::string uid = MemberBelow(player, body, Right::KickMember)["uid"].Text();
    DevPlayer* other = player.Server.FindPlayer(uid);
    if (other) {
        // Expelled first and told afterwards. The mail can still show the alliance, as it takes it
        // from the player and not from the receiver.
        Expel(*other);
        Notify(player, *other, Mail::EnumMailType::MAIL_ALLIANCE_KICKOUT, {{"title", "mail_kicked_title"}});
    } else {
        // A member who is only listed has no player to expel or to write to; it is enough to take
        // him off the list.
        RemoveMember(player.Server, Own(player), uid);
    }
    return {};
}

// Shared by HandOver and ReplaceLeader, which check beforehand whether the change is allowed.
// `alliance` must have a leader, and `heir` must be an entry of its members.
void ChangeLeader(DevServer& server, DevValue& alliance, DevValue& heir) {
    // The old leader is found by his rank, so this has to happen before the heir gets the same
    // one. He steps down by one rank and stays a member.
    DevValue& oldLeader = alliance["members"].Get("rank", AllianceLeaderRank);
    SetRank(server, oldLeader, AllianceLeaderRank - 1);
    SetRank(server, heir, AllianceLeaderRank);
    // Sent after both ranks are set, so that the new record already shows them. The record is made
    // for each member separately.
    for (DevPlayer* member : Players(server, alliance))
        member->Push(
            "push.al.leader.trans",
            {{"oldLeaderId", oldLeader["uid"]}, {"oldLeaderRank", oldLeader["rank"]}, {"alliance", RecordOf(*member)}});
}

DevValue HandOver(DevPlayer& player, const SFSObject& body) {
    // MemberBelow checks the right and the heir before ChangeLeader is entered, so a refused
    // command leaves the ranks as they were.
    ChangeLeader(player.Server, Own(player), MemberBelow(player, body, Right::TransferLeader));
    return {{"oldLeaderRank", AllianceLeaderRank - 1}, {"alliance", RecordOf(player)}};
}

DevValue ReplaceLeader(DevPlayer& player, const SFSObject&) {
    DevValue& alliance = OwnWithRight(player, Right::ChangeLeader);
    // The member's record in the form for lists, since that is where "offLineTime" is read from.
    const DevValue oldLeader = MemberInList(player.Server, alliance["members"].Get("rank", AllianceLeaderRank));
    // The leader must have been away for at least 7 days: after 6 days and 23 hours it is still
    // refused, after exactly 7 days it is not.
    if (player.Now() - oldLeader["offLineTime"].Long() < 7 * DateTime::Day) throw DevError("alliance_error_player");
    // Paid before the ranks change. The answer reads the gold afterwards, so it shows what is
    // left.
    player.Take({{EnumRewardType::R_GOLD, Cost(player, founding)}});  // as much as founding one
    // The player himself is the heir, whatever his rank was, as long as he has the right.
    ChangeLeader(player.Server, alliance, Membership(player));
    return {{"gold", player.Gold()}};
}

DevValue RefuseApplication(DevPlayer& player, const SFSObject& body) {
    const std::string uid = body.EnsureGetUtfString("playerId");
    // OwnWithRight is evaluated before Withdraw runs, so without the right the application stays.
    // The mail goes only to a lord whom the server finds.
    Withdraw(player.Server, OwnWithRight(player, Right::ApproveJoin), uid);
    if (DevPlayer* other = player.Server.FindPlayer(uid))
        Notify(player, *other, Mail::EnumMailType::MAIL_ALLIANCE_REFUSE_APPLY, {{"title", "mail_refused_title"}});
    return {};
}

DevValue InviteToMove(DevPlayer& player, const SFSObject& body) {
    DevPlayer* other = player.Server.FindPlayer(body.EnsureGetUtfString("targetUid"));
    // Of gives the address of a lord's alliance, so equal pointers mean the same alliance. No
    // right is checked here: the command doesn't depend on rank.
    if (!other || Of(*other) != Of(player)) throw DevError("alliance_error_player");
    // "An invitation to move closer"
    Notify(player, *other, Mail::EnumMailType::MAIL_ALLIANCE_INVITE_TELEPORT, {{"title", "115295"}});
    return {};
}

}  // namespace

// ---- settings and log ----

namespace {

// What can be changed, by the command's key for it.
constexpr struct Attribute {
    // Both are needed because the names can differ: the command's "name" is kept as
    // "alliancename".
    const char *key, *kept;  // `kept`: the alliance's own key
    // It also tells which attribute this is: CheckChange and ChangeAttributes know the tag and the
    // name by their rights. Another attribute with one of these two rights would be treated like
    // them.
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
    // Throws without the right, so a request that changes several things needs the right for each
    // of them.
    const DevValue& alliance = OwnWithRight(player, attribute.right);
    const bool isTag = attribute.right == Right::ChangeShortName;
    const bool mustBeUnique = isTag || attribute.right == Right::ChangeName;
    // Looked up under the alliance's own key, while the new text is read under the command's key.
    if (mustBeUnique && IsTaken(player, attribute.kept, body.EnsureGetUtfString(attribute.key)))
        throw DevError("alliance_error_taken");
    // The first change of the tag is free. "abbrRename" remembers that it has been used;
    // ChangeAttributes sets it with each change of the tag.
    const bool isFirstTagChange = isTag && !alliance["abbrRename"].Bool();
    return attribute.price && !isFirstTagChange ? Cost(player, attribute.price) : 0;
}

// Checks and adds up everything first, then takes the gold, then changes the alliance. If one
// attribute is refused, none of the others in the request is changed or paid for.
DevValue ChangeAttributes(DevPlayer& player, const SFSObject& body) {
    DevValue changes = DevValue::Object();
    int64_t gold = 0;
    for (const Attribute& attribute : attributes) {
        if (!body.ContainsKey(attribute.key)) continue;
        // A new name together with the first new tag costs only the price for renaming; with a
        // later tag both prices are added.
        gold += CheckChange(player, body, attribute);
        if (attribute.right == Right::ChangeShortName) changes["abbrRename"] = 1;
        // Kept with the type that the client sent, as GetData passes the value on without reading
        // it as text or number.
        changes[attribute.kept] = body.GetData(attribute.key);
    }
    // One payment for the whole request, also when the sum is 0.
    player.Take({{EnumRewardType::R_GOLD, gold}});
    DevValue& alliance = Own(player).Merge(changes);
    // Each lord's own record holds a copy of the tag, which would otherwise stay the old one. Then
    // what the map shows of him is renewed.
    for (DevPlayer* member : Players(player.Server, alliance)) {
        (*member)["user"]["abbr"] = alliance["abbr"];
        DevWorld::ShowAlliance(*member);
    }
    PushUpdate(player.Server, alliance);
    // The answer has the changes under the alliance's keys, not the command's, and the gold that
    // is left.
    return changes.With({{"gold", player.Gold()}});
}

DevValue NameRanks(DevPlayer& player, const SFSObject& body) {
    // Keys that don't name a rank are skipped, so this command can't write other fields of the
    // alliance. Ranks that the request leaves out keep their names.
    DevValue& alliance = OwnWithRight(player, Right::ChangeRankName);
    // The client writes "rankOne", and reads "rankone".
    for (const SFSValue& name : body)
        if (const std::string key = LowerAscii(std::string(name.Key())); std::ranges::count(rankKeys, key))
            alliance[key] = name;
    PushUpdate(player.Server, alliance);
    return {};
}

DevValue ReadLog(DevPlayer& player, const SFSObject& body) {
    // 0 asks for the first page. For the next one the client sends the time of the last event it
    // has.
    const int64_t before = body.EnsureGetLong("lastEventTime");
    DevValue page = DevValue::List();
    // Takes the first 20 events that fit, in the order of the log. The log must therefore have the
    // newest first, or the first page would show the oldest events and the next pages would skip
    // some.
    for (const DevValue& event : Own(player)["log"])
        if ((before == 0 || event["ct"].Long() < before) && page.Size() < 2 * pageSize) page.Add(event);
    return {{"event", page}};
}

}  // namespace

}  // namespace DevAlliances

void AddAllianceMemberHandlers(DevServer& server) {
    using namespace DevAlliances;
    using Body = const SFSObject&;
    server.Handle("al.rank", ListMembers);
    server.Handle("al.applylist", ListApplications);
    server.Handle("al.acceptapply", Accept);
    server.Handle("al.refuseapply", RefuseApplication);
    server.Handle("al.invite", Invite);
    server.Handle("al.invite.move", InviteToMove);
    // The two searches differ in the key for the text and in whether members of alliances are
    // found: this one is for inviting, the next one for the king.
    server.Handle("al.searchuser",
                  [](DevPlayer& player, Body body) { return FindPlayers(player, body, "key", /*alsoMembers=*/false); });
    server.Handle("world.search.user",
                  [](DevPlayer& player, Body body) { return FindPlayers(player, body, "name", /*alsoMembers=*/true); });
    server.Handle("al.setrank", ChangeRank);
    server.Handle("al.kick", Kick);
    server.Handle("al.leader.trans", HandOver);
    // Unlike the command above, which names an heir, this one makes the sender himself the leader.
    server.Handle("al.leader.replace", ReplaceLeader);
    server.Handle("al.attr", ChangeAttributes);
    server.Handle("al.rankname.set", NameRanks);
    // The ranks for important notices. They are only kept: who may send those is a right (SendImportantMsg).
    server.Handle("alliance.leave.msg.setting", [](DevPlayer& player, Body body) -> DevValue {
        OwnWithRight(player, Right::ChangeRankPermission)["sa"] = body.GetData("sa");
        return {};
    });
    server.Handle("al.event", ReadLog);
    // Every member can read this list; taking an entry off it needs a right.
    server.Handle("al.comment.shield.list",
                  [](DevPlayer& player, Body) -> DevValue { return {{"list", Own(player)["shields"]}}; });
    server.Handle("al.comment.shield.remove", [](DevPlayer& player, Body body) -> DevValue {
        OwnWithRight(player, Right::HideComment)["shields"].RemoveWhere("uuid", body.EnsureGetUtfString("uuid"));
        return {};
    });
}
