// Friends with their points and market. Neighbours become friends a while after they were asked, and each day one asks
// by himself. Goods of the market cost "n" points, and need a main building of level "b_lv".

#include <algorithm>

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/social/BlockListHandlers.h"
#include "devserver/features/social/FriendParts.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "engine/text/Join.h"
#include "engine/text/Utf.h"

namespace Friends {

namespace {

DevValue FriendRules(DevPlayer& player) { return player.Server.Read({"friends"}); }
// In an entry of "list", "given" says that the friend has sent a point, "took" that the player has
// taken it, and "gave" that he has sent one himself. The state's own "gave" and "took" count the
// same deeds over all friends for the day, while "points" is his purse.
DevValue& FriendState(DevPlayer& player) { return player.Kept["friends"]; }

}  // namespace

// A player's data in lists.
DevValue SocialRecord(DevPlayer& other) {
    const DevValue info = PublicInfo(other);
    const DevValue* alliance = DevAlliances::Of(other);
    return {{"uid", other.GameUid},
            {"name", info["name"]},
            {"pic", info["pic"]},
            {"picVer", info["picVer"]},
            {"abbr", info["abbr"].Text()},
            {"icon", alliance ? (*alliance)["icon"].Text() : ""},
            {"sid", DevCrossings::KingdomOf(other)},
            {"p", info["power"].Long()},
            {"lv", other.MainLevel()},
            {"is_o", int32_t{info["online"].Bool()}},
            {"l_t", static_cast<int32_t>(info["offLineTime"].Long() / 1000)}};
}

DevValue SocialRecords(DevPlayer& player, const DevValue& uids) {
    DevValue records = DevValue::List();
    // Uids without a player on the server are left out, so the result may be shorter than the
    // list.
    for (const DevValue& uid : uids)
        if (DevPlayer* other = player.Server.FindPlayer(uid.Text())) records.Add(SocialRecord(*other));
    return records;
}

void Forget(DevValue& uids, const std::string& uid) {
    // For lists of bare uids, as "requests" and "black" are. The friends are records and are
    // removed with RemoveWhere. A uid that isn't there changes nothing.
    uids.RemoveIf([&](const DevValue& each) { return each.Text() == uid; });
}

DevPlayer& OtherPlayerIn(DevPlayer& player, const SFSObject& body) {
    DevPlayer* other = player.Server.FindPlayer(body.EnsureGetUtfString("uid"));
    // Excludes the player himself, so nobody can befriend or blacklist himself.
    if (!other || other == &player) throw DevError("block_list_no_such_player");
    return *other;
}

// ---- friends and their points ----

namespace {

// Each day friends give anew, and the market is full again.
void BeginFriendDay(DevPlayer& player) {
    DevValue& state = FriendState(player);
    // "day" is the midnight at which the day ends. Calls on the same day return here, so whoever
    // reads or changes the day's counters can call this first.
    if (state["day"].Long() == player.NextMidnight()) return;
    // Must be asked before the merge, which sets "day".
    const bool isFirst = !state.Has("day");
    state.Merge({{"day", player.NextMidnight()}, {"gave", 0}, {"took", 0}});
    // The goods are taken from the rules anew, because BuyGoods lowers the "c" of this list.
    // "points" isn't touched and lasts beyond the day.
    state["goods"] = FriendRules(player)["goods"];
    for (DevValue& each : state["list"]) {
        if (!isFirst) each["given"] = 1;  // the first day is as the files say
        each["gave"] = 0;
        each["took"] = 0;
    }
}

bool HasPointToTake(DevPlayer& player) {
    BeginFriendDay(player);
    const DevValue& state = FriendState(player);
    // Both are needed: something left of the day's allowance, and a friend whose point waits. Once
    // the allowance is used up, waiting points don't count.
    return state["took"].Int() < FriendRules(player)["mostTaken"].Int() &&
           std::ranges::any_of(
               state["list"], [](const DevValue& each) { return each["given"].Bool() && !each["took"].Bool(); });
}

DevValue FriendPanel(DevPlayer& player) {
    BeginFriendDay(player);
    // Friends without a player on the server aren't shown, and "f_n_c" counts those who are.
    DevValue &state = FriendState(player), friends = DevValue::List();
    const DevValue rules = FriendRules(player);
    // "r_f": 1 when a friend's point waits, 2 once it was taken.
    for (const DevValue& each : state["list"])
        if (DevPlayer* other = player.Server.FindPlayer(each["uid"].Text()))
            friends.Add(SocialRecord(*other).With(
                {{"s_f", each["gave"].Int()}, {"r_f", each["took"].Bool() ? 2 : each["given"].Int()}}));
    const std::string kingdoms = Join(player.Server.KingdomIds(), "|");
    return {{"r_n", state["points"].Long()},
            {"f_n_m", rules["most"]},
            {"f_n_c", friends.Size()},
            {"f_a", state["requests"].Size()},
            {"p_s_m", rules["mostGiven"]},
            {"p_r_m", rules["mostTaken"]},
            {"p_s_c", state["gave"].Int()},
            {"o_r_c", state["took"].Int()},
            {"param", rules["mostGiven"].Text() + "|" + rules["mostTaken"].Text()},
            {"f_array", friends},
            {"server", kingdoms}};
}

void GivePoint(DevPlayer& player, DevValue& to) {
    BeginFriendDay(player);  // his page may have been open since yesterday
    DevValue& state = FriendState(player);
    // Returns silently instead of throwing, so that GiveAndTakeAllPoints can go on through the
    // list when a limit is reached.
    if (to["gave"].Bool() || state["gave"].Int() >= FriendRules(player)["mostGiven"].Int()) return;
    to["gave"] = 1;
    state["gave"] += 1;
}

void TakePoint(DevPlayer& player, DevValue& from) {
    // `from` refers to an entry of the friends' list. Beginning the day may reset the entries but
    // must not replace the list.
    BeginFriendDay(player);
    DevValue& state = FriendState(player);
    const bool isThere = from["given"].Bool() && !from["took"].Bool();
    if (!isThere || state["took"].Int() >= FriendRules(player)["mostTaken"].Int()) return;
    // The three go together: the entry bars a second taking, the day's count keeps the limit, and
    // "points" is what he can spend.
    from["took"] = 1;
    state["took"] += 1;
    state["points"] += 1;
}

void MakeFriends(DevPlayer& player, const std::string& uid) {
    DevValue& state = FriendState(player);
    // The request goes even if he is a friend already or the list is full. AcceptFriend therefore
    // checks for room beforehand, while OnFriendAccepted lets a friendship that finds no place
    // lapse.
    Forget(state["requests"], uid);
    if (!state["list"].Find("uid", uid) && state["list"].Size() < FriendRules(player)["most"].Int())
        state["list"].Add({{"uid", uid}, {"given", 1}, {"gave", 0}, {"took", 0}});
}

// Whom he could ask to be his friends.
DevValue Strangers(DevPlayer& player, int32_t kingdom, const std::string& name = "") {
    const DevValue& friends = std::as_const(FriendState(player))["list"];
    // PlayersCalled leaves out the player himself and his black list, so just the friends remain
    // to be removed. An empty name finds everybody.
    DevValue found = PlayersCalled(player, kingdom, name);
    found.RemoveIf([&](const DevValue& other) { return friends.Find("uid", other["uid"]) != nullptr; });
    return found;
}

// On each day that he plays, one neighbour asks to be his friend.
void AwaitRequest(DevPlayer& player) {
    constexpr double aWhile = 300;
    DevValue& awaited = FriendState(player)["awaited"];
    if (awaited.Long() == player.NextMidnight()) return;
    // Noted when the request is arranged, not when it arrives, so a second login on the same day
    // doesn't arrange another.
    awaited = player.NextMidnight();
    player.Later(aWhile, "friend.asked");
}

void OnFriendAsks(DevPlayer& player, const DevValue&) {
    DevValue& requests = FriendState(player)["requests"];
    for (const DevValue& stranger : Strangers(player, DevCrossings::KingdomOf(player))) {
        // Strangers may contain those who have asked already. The first who hasn't is taken, and
        // the return below ends the search. If there is none, nothing is pushed.
        if (requests.Contains(stranger["uid"])) continue;
        requests.Add(stranger["uid"]);
        return player.Push("push.friend.apply.count", {{"c", requests.Size()}});
    }
}

void OnFriendAccepted(DevPlayer& player, const DevValue& data) {
    DevValue& state = FriendState(player);
    if (state["black"].Contains(data["uid"])) return;  // he thinks otherwise by now
    // Must be read before MakeFriends, which removes the request. The count pushed afterwards is
    // then the lower one.
    const bool hadAskedHim = state["requests"].Contains(data["uid"]);
    MakeFriends(player, data["uid"].Text());
    if (hadAskedHim) player.Push("push.friend.apply.count", {{"c", state["requests"].Size()}});
    player.Push("push.friend.point.count", DevValue::Object());  // he begins with a point
}

DevValue AskFriend(DevPlayer& player, const SFSObject& body) {
    // Nothing is kept for the 20 seconds in between, so OnFriendAccepted has to look at the black
    // list and the room in the list by itself.
    player.Later(20, "friend.accepted", {{"uid", OtherPlayerIn(player, body).GameUid}});
    return DevValue::Object();
}

void AcceptFriend(DevPlayer& player, const std::string& uid) {
    const DevValue& state = FriendState(player);
    // Has to come before the check below: becoming friends has removed the request, and he would
    // get an error.
    if (state["list"].Find("uid", uid)) return;  // he had asked him, too, and was accepted meanwhile
    if (!state["requests"].Contains(uid)) throw DevError("server_no_such_thing");
    // "You can't have more friends." Somebody whom he had asked may have taken the last place meanwhile.
    if (state["list"].Size() >= FriendRules(player)["most"].Int()) throw DevError("friend_system_26");
    MakeFriends(player, uid);
}

DevValue TellFriendRequests(DevPlayer& player, const SFSObject&) {
    return {{"f_a", SocialRecords(player, FriendState(player)["requests"])}};
}

DevValue SuggestFriends(DevPlayer& player, const SFSObject&) {
    return {{"r_a", Strangers(player, DevCrossings::KingdomOf(player))}};
}

DevValue SearchFriends(DevPlayer& player, const SFSObject& body) {
    return {{"s_f_a", Strangers(player, body.EnsureGetInt("s"), body.EnsureGetUtfString("name"))}};
}

DevValue GiveFriendPoint(DevPlayer& player, const SFSObject& body) {
    GivePoint(player, FriendState(player)["list"].Get("uid", body.EnsureGetUtfString("uid")));
    // When the point couldn't be given, the reply simply has the unchanged numbers.
    return FriendPanel(player).Only({"r_n", "p_s_c"});
}

DevValue TakeFriendPoint(DevPlayer& player, const SFSObject& body) {
    TakePoint(player, FriendState(player)["list"].Get("uid", body.EnsureGetUtfString("uid")));
    return FriendPanel(player).Only({"r_n", "o_r_c"});
}

DevValue GiveAndTakeAllPoints(DevPlayer& player, const SFSObject&) {
    for (DevValue& each : FriendState(player)["list"]) {
        // With 8 friends and a "mostGiven" of 5, the first five in the list get a point. Giving
        // and taking have separate limits, so one can go on after the other has stopped.
        GivePoint(player, each);
        TakePoint(player, each);
    }
    return FriendPanel(player);
}

void PutOnBlackList(DevPlayer& player, const std::string& uid) {
    DevValue& state = FriendState(player);
    if (state["black"].Contains(uid)) return;
    // "Your blacklist is full."
    if (state["black"].Size() >= FriendRules(player)["mostBlack"].Int()) throw DevError("friend_system_29");
    // From here on PlayersCalled doesn't find him, and OnFriendAccepted ignores his late answer.
    // So he can't come back as a friend or by a new request while he is on this list.
    state["black"].Add(uid);
    state["list"].RemoveWhere("uid", uid);
    Forget(state["requests"], uid);
    BlockInChat(player, uid);
}

DevValue TellBlackList(DevPlayer& player, const SFSObject&) {
    return {{"b_f_a", SocialRecords(player, FriendState(player)["black"])}};
}

DevValue TakeOffBlackList(DevPlayer& player, const SFSObject& body) {
    const std::string uid = body.EnsureGetUtfString("uid");
    Forget(FriendState(player)["black"], uid);
    // Undoes what BlockInChat did, and also lifts a block that was set in chat before. He doesn't
    // become a friend again.
    player["chatShield"].RemoveWhere("other", uid);
    return TellBlackList(player, body);
}

DevValue TellFriendStore(DevPlayer& player, const SFSObject&) {
    BeginFriendDay(player);
    return {{"r_t", static_cast<int32_t>(player.NextMidnight() / 1000)}, {"item_array", FriendState(player)["goods"]}};
}

DevValue BuyGoods(DevPlayer& player, const SFSObject& body) {
    BeginFriendDay(player);
    DevValue& state = FriendState(player);
    DevValue& goods = state["goods"].Get("id", body.EnsureGetUtfString("id"));
    const int32_t count = body.EnsureGetInt("c");
    // All checks stand before the first change, so a refused purchase costs nothing. A count below
    // 1 must be refused, since a negative price would add points.
    if (count < 1 || count > goods["c"].Int()) throw DevError("163161");     // "Sold out"
    if (player.MainLevel() < goods["b_lv"].Int()) throw DevError("164902");  // "Your Command Centre is too small..."
    // In 64 bits, because 50000 goods at 50000 points would exceed 32 bits. Three goods with an
    // "n" of 30 cost 90.
    const int64_t price = int64_t{goods["n"].Int()} * count;
    if (state["points"].Long() < price) throw DevError("friend_points_lacking");
    state["points"] -= price;
    goods["c"] -= count;
    return {{"c", goods["c"]},
            {"r_n", state["points"].Long()},
            {"rwd", player.Give(Multiplied(FromRecords(goods["item"]), count))}};
}

void TellFriendsAtLogin(DevPlayer& player, const DevValue&) {
    LetApprenticesWork(player);
    AwaitRequest(player);
    const DevValue rules = FriendRules(player);
    const DevValue& state = FriendState(player);
    // HasPointToTake begins the day if that hasn't happened yet. The other values don't depend on
    // the day, so their order doesn't matter.
    player["friend"] = {{"f_n_m", rules["most"]},          {"f_n_c", state["list"].Size()},
                        {"b_n_m", rules["mostBlack"]},     {"b_n_c", state["black"].Size()},
                        {"f_a", state["requests"].Size()}, {"bulb", HasPointToTake(player)}};
}

}  // namespace

// Finds players by a part of their names, except those on his black list.
DevValue PlayersCalled(DevPlayer& player, int32_t kingdom, const std::string& name) {
    const DevValue& state = FriendState(player);
    DevValue records = DevValue::List();
    for (DevPlayer* other : player.Server.Players(kingdom)) {
        // Both are lowered, so the case of ASCII letters doesn't matter; other letters must match
        // exactly. An empty text is found in every name.
        const std::string searched = LowerAscii(name), playerName = LowerAscii((*other)["user"]["name"].Text());
        if (other != &player && !state["black"].Contains(other->GameUid) &&
            playerName.find(searched) != playerName.npos)
            records.Add(SocialRecord(*other));
    }
    return records;
}

}  // namespace Friends

void AddFriendHandlers(DevServer& server) {
    using namespace Friends;
    server.On("login", TellFriendsAtLogin);
    AtEachMidnight(server, "friends", [](DevPlayer& player) {
        // HasPointToTake begins the new day first, so the points that the friends have just given
        // count already.
        if (HasPointToTake(player)) player.Push("push.friend.point.count", DevValue::Object());
    });
    server.On("friend.accepted", OnFriendAccepted);
    server.On("friend.asked", OnFriendAsks);

    // For commands that name another player and are answered with the whole panel. `deed` is a
    // plain function pointer, so the lambdas passed here can't capture anything.
    const auto act = [&server](const char* command, void (*deed)(DevPlayer&, const std::string&)) {
        server.Handle(command, [deed](DevPlayer& player, const SFSObject& body) {
            deed(player, OtherPlayerIn(player, body).GameUid);
            return FriendPanel(player);
        });
    };
    server.Handle("friend.panel.info.get", [](DevPlayer& player, const SFSObject&) { return FriendPanel(player); });
    act("friend.agree", AcceptFriend);
    act("friend.delte",
        [](DevPlayer& player, const std::string& uid) { FriendState(player)["list"].RemoveWhere("uid", uid); });
    act("friend.reject",
        [](DevPlayer& player, const std::string& uid) { Forget(FriendState(player)["requests"], uid); });
    act("friend.pull.black", PutOnBlackList);
    // These two don't go through `act`, because they need the friend's entry in the list and send
    // back only a part of the panel.
    server.Handle("friend.give.friend.point", GiveFriendPoint);
    server.Handle("friend.reveive.friend.point", TakeFriendPoint);
    server.Handle("friend.all.receive.send", GiveAndTakeAllPoints);

    server.Handle("friend.apply", AskFriend);
    server.Handle("friend.apply.list.get", TellFriendRequests);
    server.Handle("friend.recommand", SuggestFriends);
    server.Handle("friend.search", SearchFriends);

    server.Handle("friend.black.list.get", TellBlackList);
    server.Handle("friend.black.list.remove", TakeOffBlackList);

    server.Handle("friend.store.panel.get", TellFriendStore);
    server.Handle("friend.store.item.buy", BuyGoods);
}
