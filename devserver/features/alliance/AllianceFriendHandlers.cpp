// Friendship between two alliances. An alliance's "friendship" has its state, and the "records" of its applications.

#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/AllianceParts.h"
#include "engine/text/Utf.h"

namespace DevAlliances {

namespace {

// Its friend's kingdom and uid, and the uid of the alliance that it has asked.
DevValue FriendState(const DevValue& alliance) {
    // The empty texts come first and are overwritten by what the alliance has, so all three keys
    // are there even without any friendship.
    return DevValue{{"s", ""}, {"uuid", ""}, {"aa", ""}}.With(alliance["friendship"].Only({"s", "uuid", "aa"}));
}

DevValue& OwnAsDiplomat(DevPlayer& player) {
    // A rank equal to the required one is enough; a lower one is refused.
    if (Membership(player)["rank"].Int() < player["al_friend"]["r"].Int()) throw DevError(rankTooLow);
    return Own(player);
}

// One side of an application. Its keys end with the side's number: 1 asks, 2 is asked.
DevValue SideOfApplication(DevServer& server, const DevValue& alliance, const std::string& number) {
    DevValue side;
    // With number "1" the keys are "n1", "u1", "j1", "icon1" and "s1". SettleFriendship finds the
    // record again by "u1" and "u2".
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
    // Both alliances get a record of their own, and settling has to mark both.
    for (DevValue* side : {&asking, &asked}) (*side)["friendship"]["records"].Add(record);
    // This marks the application as open, and just on the asking side. As there is one such field,
    // an alliance can have one open application at a time.
    asking["friendship"]["aa"] = asked["uid"];
}

DevValue AskFriendship(DevPlayer& player, const SFSObject& body) {
    DevValue &ownAlliance = OwnAsDiplomat(player), &other = AllianceIn(player, body, "uuid");
    // Both are references to the stored alliances, so equal addresses mean the same alliance.
    if (&ownAlliance == &other) throw DevError("cant_ally_yourself");
    if (!ownAlliance["friendship"]["uuid"].Text().empty()) throw DevError("friend_alliance_find_tips");
    if (!ownAlliance["friendship"]["aa"].Text().empty()) throw DevError("friend_alliance_applying");
    ApplyForFriendship(player, ownAlliance, other);
    // The other alliance agrees after a while through AnswerFriendship. If the application has
    // been cancelled by then, that does nothing.
    player.Later(30, "alliance.befriended", {{"asking", ownAlliance["uid"]}, {"asked", other["uid"]}});
    return FriendState(ownAlliance);
}

// An alliance of another kingdom that hasn't been asked itself applies for friendship with his, if that has no friend.
void AskPlayersAlliance(DevPlayer& player, const DevValue&) {
    DevValue* ownAlliance = Of(player);
    if (!ownAlliance || !(*ownAlliance)["friendship"]["uuid"].Text().empty()) return;
    // Applying gives the other alliance a "friendship", so Has is true for it from then on and it
    // won't apply this way again. The first match ends the search.
    for (int32_t kingdom : player.Server.KingdomIds())
        for (DevValue& other : player.Server.Kingdom(kingdom)["alliances"])
            if (kingdom != KingdomOf(player.Server, *ownAlliance) && !other.Has("friendship"))
                return ApplyForFriendship(player, other, *ownAlliance);
}

// False when no such application is open.
bool SettleFriendship(DevServer& server, DevValue& asking, DevValue& asked, bool agrees) {
    if (asking["friendship"]["aa"] != asked["uid"]) return false;
    // Consent turns into a refusal if either side has found a friend since the application. It is
    // still settled: the records are marked, but no friendship begins.
    for (const DevValue* side : {&asking, &asked}) agrees = agrees && (*side)["friendship"]["uuid"].Text().empty();
    // Cleared whether or not they agree, so that the asking alliance may apply elsewhere.
    asking["friendship"]["aa"] = "";
    // Runs once for each side, with the other as its counterpart, so that each ends up with the
    // other's uid and kingdom.
    for (const auto& [side, other] : {std::pair(&asking, &asked), std::pair(&asked, &asking)}) {
        DevValue& friendship = (*side)["friendship"];
        for (DevValue& record : friendship["records"])
            if (record["u1"] == asking["uid"] && record["u2"] == asked["uid"]) record["handle"] = true;
        if (agrees) friendship.Merge({{"uuid", (*other)["uid"]}, {"s", std::to_string(KingdomOf(server, *other))}});
    }
    return true;
}

// Makes the handlers for cancelling, refusing and agreeing, which differ just in who asked and in
// the answer. The flags are captured by value, as the handler is used long after this call has
// returned.
DevServer::Handler Settling(bool isAsking, bool agrees) {
    return [=](DevPlayer& player, const SFSObject& body) {
        DevValue &ownAlliance = OwnAsDiplomat(player), &other = AllianceIn(player, body, "uuid");
        DevValue &asking = isAsking ? ownAlliance : other, &asked = isAsking ? other : ownAlliance;
        // Another may have agreed meanwhile.
        if (agrees && !ownAlliance["friendship"]["uuid"].Text().empty()) throw DevError("friend_alliance_find_tips");
        // Also the answer when the other side has settled or withdrawn the application first.
        if (!SettleFriendship(player.Server, asking, asked, agrees)) throw DevError("alliance_error_answered");
        return FriendState(ownAlliance);
    };
}

DevValue EndFriendship(DevPlayer& player, const SFSObject&) {
    DevValue& ownAlliance = OwnAsDiplomat(player);
    // The friend is looked up before the loop clears the uid that leads to it. If there is none,
    // its pointer is null and only his own side is cleared. Records and an open application stay.
    for (DevValue* side : {Find(player.Server, ownAlliance["friendship"]["uuid"].Text()), &ownAlliance})
        if (side) (*side)["friendship"].Merge({{"uuid", ""}, {"s", ""}});
    return FriendState(ownAlliance);
}

DevValue FindFriend(DevPlayer& player, const SFSObject& body) {
    // The kingdom comes from the client, so it is checked against the known ones before it is
    // opened. An unknown kingdom, like a search without a match, gives an empty reply.
    if (!std::ranges::count(player.Server.KingdomIds(), body.EnsureGetInt("s"))) return {};
    for (const DevValue& alliance : player.Server.Kingdom(body.EnsureGetInt("s"))["alliances"])
        if (alliance["uid"].Text() == body.EnsureGetUtfString("uuid") ||
            SameIgnoringCase(alliance["alliancename"].Text(), body.EnsureGetUtfString("n")))
            return {{"alliance", PublicRecord(player.Server, alliance)}};
    return {};
}

void AnswerFriendship(DevPlayer& player, const DevValue& data) {
    // Found again by uid, as either alliance may have gone since the application.
    DevValue *asking = Find(player.Server, data["asking"].Text()), *asked = Find(player.Server, data["asked"].Text());
    // If he has joined the other one meanwhile, its members answer themselves.
    if (asking && asked && asked != Of(player)) SettleFriendship(player.Server, *asking, *asked, /*agrees=*/true);
}

}  // namespace

// A player without an alliance gets the three empty texts.
DevValue FriendshipOf(DevPlayer& player) { return FriendState(Of(player) ? Own(player) : DevValue()); }

}  // namespace DevAlliances

void AddAllianceFriendHandlers(DevServer& server) {
    using namespace DevAlliances;
    using Body = const SFSObject&;
    server.On("alliance.befriended", AnswerFriendship);
    server.On("alliance.joined", [](DevPlayer& player, const DevValue&) {
        // Neighbours join alliances, too.
        if (!player.IsNeighbour()) player.Later(200, "alliance.courted");
    });
    server.On("alliance.courted", AskPlayersAlliance);
    server.Handle("alliance.friend.search", FindFriend);
    server.Handle("alliance.friend.update", [](DevPlayer& player, Body) { return FriendState(Own(player)); });
    // "rank" is the rank that OwnAsDiplomat demands, not the player's own.
    server.Handle("alliance.friend.apply.list", [](DevPlayer& player, Body) -> DevValue {
        return {{"list", Own(player)["friendship"]["records"]}, {"rank", player["al_friend"]["r"]}};
    });
    server.Handle("alliance.friend.apply", AskFriendship);
    // Cancelling is a refusal by the asking side, so it marks the records of both alliances as
    // handled, too.
    server.Handle("alliance.friend.cancel", Settling(/*isAsking=*/true, /*agrees=*/false));
    server.Handle("alliance.friend.refuse", Settling(/*isAsking=*/false, /*agrees=*/false));
    server.Handle("alliance.friend.add", Settling(/*isAsking=*/false, /*agrees=*/true));
    server.Handle("alliance.friend.remove", EndFriendship);
}
