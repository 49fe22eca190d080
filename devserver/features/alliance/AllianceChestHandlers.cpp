// Treasure chests. A member carries home what his alliance has found; another must help him before it opens.

#include "config/types/ItemIds.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "engine/time/DateTime.h"

namespace DevAlliances {
namespace {

// Keeps two separate sets of chests. His own live in what is kept of the player: CarryHome moves
// one from "offers" to "own" and starts its clock, AskForHelp brings a helper a little later, and
// OpenOwn pays it out. Those of other members live in the alliance's "chests": CallPlayer adds
// them, HelpOther claims one and starts its clock, SpeedUp may end the wait, and TakeReward pays
// the thanks. IsOpen is the rule for both: a helper, and a clock that has run out. Day limits are
// renewed inside ChestsOf, so they must be read through it.
constexpr int64_t renewal = 4 * DateTime::Hour, freePause = DateTime::Hour;
constexpr int32_t carriesADay = 3, helpsADay = 3, refreshPrice = 20, carryPrice = 50;
constexpr int32_t unlockLevel = 5;  // of the command centre

// Refusals, as the client numbers them.
constexpr const char *chestIsGone = "ATH00001", *helpsWithAnother = "ATH00002", *othersHelp = "ATH00003";

// What he has of it himself: "offers" until "af", how many "finds" there were, his "own"; for today "lt" carries and
// "helps". Until "ft" a carry costs gold.
DevValue& ChestsOf(DevPlayer& player) {
    DevValue& chests = player.Kept["allianceChests"];
    // Renews the day's counts on first use after midnight. Merge touches these three fields alone,
    // so offers, carried chests and the pause in "ft" outlast the day.
    if (chests["until"].Long() <= player.Now())
        chests.Merge({{"until", player.NextMidnight()}, {"lt", carriesADay}, {"helps", helpsADay}});
    return chests;
}

DevRewards ContentsOf(const DevValue& chest) {
    static constexpr int32_t items[] = {ItemIds::SpeedUp5Minutes, ItemIds::SpeedUp1Hour, ItemIds::SpeedUp8Hours};
    // Kept within 1 to 3, as it indexes the three items. Kind 3 gives three 8-hour speed-ups and
    // six of the wood item.
    const int32_t kind = std::clamp(chest["bid"].Int(), 1, 3);
    return {DevReward::Goods(items[kind - 1], kind), DevReward::Goods(ItemIds::Wood10K, 2 * kind)};
}

// What he gets for helping another member with a chest.
DevRewards ThanksFor(const DevValue& chest) { return {DevReward::Goods(ItemIds::SpeedUp5Minutes, chest["bid"].Int())}; }

DevValue NewChest(DevPlayer& player, int32_t kind) {
    // "cd" is in seconds: kind 3 takes 5400, an hour and a half. There is no "dt" yet; StartClock
    // adds it when the wait begins.
    const DevValue chest{{"rid", player.NewUuid()}, {"bid", kind}, {"cd", 1800 * kind}};
    // "rd" is for display. What is paid out is worked out anew from the kind, so ContentsOf must
    // give the same both times.
    return chest.With({{"rd", AsShortRecords(ContentsOf(chest))}});
}

// Finds other chests than last time, as he may have paid for that.
void FindChests(DevPlayer& player) {
    // Each row is one set of five kinds. Neighbouring rows differ, and so do the last and the
    // first, so the next set is never the same as the one before.
    static constexpr int32_t finds[][5] = {{3, 3, 2, 1, 1}, {3, 3, 3, 2, 1}, {2, 2, 2, 2, 1}, {3, 2, 2, 1, 1}};
    DevValue& chests = ChestsOf(player);
    DevValue offers = DevValue::List();
    // As unsigned, even a negative count gives a valid row: -1 becomes 4294967295, and that modulo
    // 4 is 3.
    const auto find = static_cast<uint32_t>(chests["finds"].Int());  // read from disk, so it can have any value
    for (int32_t kind : finds[find % std::size(finds)]) offers.Add(NewChest(player, kind));
    chests["finds"] += 1;
    // Replaces the whole list; chests that he hasn't carried home by then are gone.
    chests["offers"] = offers;
}

// "st": how many seconds a new member must wait for his first chest; here none.
DevValue TellOffers(DevPlayer& player) {
    DevValue& chests = ChestsOf(player);
    // The four hours run from the moment he looks, not from when the old offers ended, so missed
    // renewals don't add up. Without an "af" the first look finds chests at once.
    if (chests["af"].Long() <= player.Now()) {
        FindChests(player);
        chests["af"] = player.Now() + renewal;
    }
    return DevValue{{"blist", chests["offers"]}, {"st", 0}, {"fc", refreshPrice}, {"tc", carryPrice}}
        .With(chests.Only({"af", "lt"}))
        .With({{"ft", chests["ft"].Long()}, {"gold", player.Gold()}});
}

// The result of Own isn't used; it is called so that a player without an alliance is refused
// before he pays. "af" stays as it was, so a paid refresh doesn't delay the free one.
DevValue RefreshOffers(DevPlayer& player, const SFSObject&) {
    Own(player);
    // Paid before the search, so that if the payment is refused the old offers remain.
    player.Take({{EnumRewardType::R_GOLD, refreshPrice}});
    FindChests(player);
    return TellOffers(player);
}

// "cd" is in seconds and "dt" in milliseconds: 3600 becomes 3,600,000 after now.
void StartClock(DevPlayer& player, DevValue& chest) { chest["dt"] = player.Now() + chest["cd"].Long() * 1000; }

DevValue CarryHome(DevPlayer& player, const SFSObject& body) {
    Own(player);
    DevValue& chests = ChestsOf(player);
    const std::string uuid = body.EnsureGetUtfString("uuid");
    const DevValue* found = chests["offers"].Find("rid", uuid);
    // Both checks come before any gold is taken.
    if (!found || chests["lt"].Int() < 1) throw DevError(chestIsGone);
    // A free carry starts a pause of an hour. A carry during the pause costs gold and doesn't
    // lengthen it.
    if (chests["ft"].Long() > player.Now())
        player.Take({{EnumRewardType::R_GOLD, carryPrice}});
    else
        chests["ft"] = player.NowForCountdown() + freePause;
    // A copy, because "found" points into the offers and RemoveWhere below takes that entry away.
    DevValue chest = *found;
    StartClock(player, chest);
    chests["offers"].RemoveWhere("rid", uuid);
    chests["own"].Add(chest);
    chests["lt"] -= 1;
    return TellOffers(player);
}

DevValue AskForHelp(DevPlayer& player, const SFSObject& body) {
    Own(player);
    const std::string uuid = body.EnsureGetUtfString("uuid");
    // The chest must have been carried home already; an offer can't get help.
    if (!ChestsOf(player)["own"].Find("rid", uuid)) throw DevError(chestIsGone);
    // The helper comes through this event, which LetMemberHelp handles. Asking twice does no harm,
    // as the second event finds a helper and stops.
    player.Later(20, "alliance.chest.helped", {{"rid", uuid}});
    return PublicInfo(player).Only({"name", "pic", "picVer"}).With({{"uuid", uuid}, {"uid", player.GameUid}});
}

void LetMemberHelp(DevPlayer& player, const DevValue& data) {
    // Looked up again by its id, since he may have opened the chest or left the alliance after
    // asking.
    DevValue* chest = ChestsOf(player)["own"].Find("rid", data["rid"]);
    if (!chest || !Of(player) || chest->Has("helperUid")) return;
    // The first member other than himself becomes the helper. If he is alone in the alliance, the
    // chest stays without one and can't be opened.
    for (DevValue& member : Own(player)["members"]) {
        if (member["uid"].Text() == player.GameUid) continue;
        NoteDeed(player.Server, member);
        DevPlayer* helper = player.Server.FindPlayer(member["uid"].Text());
        // The name comes from the player if the server finds one for that uid, else from the
        // member's record.
        chest->Merge(
            {{"helperUid", member["uid"]}, {"helperName", helper ? (*helper)["user"]["name"] : member["name"]}});
        return;
    }
}

bool IsOpen(DevPlayer& player, const DevValue& chest) {
    // For his own chest the clock starts at the carry, so help may come before or after it runs
    // out; the later of the two opens it. At the exact moment of "dt" it counts as open.
    return chest.Has("helperUid") && chest["dt"].Long() <= player.Now();
}

DevValue OpenOwn(DevPlayer& player, const SFSObject& body) {
    DevValue& ownChests = ChestsOf(player)["own"];
    const std::string uuid = body.EnsureGetUtfString("uuid");
    // A copy, as the entry is removed before its contents are given.
    const DevValue chest = ownChests.Get("rid", uuid);
    if (!IsOpen(player, chest)) throw DevError(chestIsGone);
    ownChests.RemoveWhere("rid", uuid);
    return {{"reward", player.Give(ContentsOf(chest))}};
}

// ---- those of other members ----

DevValue TellCalls(DevPlayer& player) {
    // Leaves out his own chests and those that somebody else already helps with. Without an
    // alliance the list is empty. "lt" means the helps left here, but the carries left in
    // TellOffers.
    DevValue chests = DevValue::List();
    if (Of(player))
        for (const DevValue& chest : Own(player)["chests"])
            if (chest["uid"].Text() != player.GameUid &&
                (!chest.Has("helperUid") || chest["helperUid"].Text() == player.GameUid))
                chests.Add(chest);
    return {{"hlist", chests}, {"lt", ChestsOf(player)["helps"]}};
}

// Renames "rid" to "uuid" and "bid" to "id"; the push and the login data use this form, while
// TellCalls sends the full records.
DevValue ShortRecordOf(const DevValue& chest) {
    return chest.Only({"uid", "name", "pic", "picVer", "time"}).With({{"uuid", chest["rid"]}, {"id", chest["bid"]}});
}

// Two members need help: soon after he joined, and on each further day.
void CallPlayer(DevPlayer& player, const DevValue& data) {
    DevValue* alliance = Of(player);
    // The event may arrive after he has left or changed alliance, so its uid must still match.
    if (!alliance || (*alliance)["uid"] != data["uid"]) return;
    (*alliance)["chests"].RemoveIf([](const DevValue& chest) { return !chest.Has("helperUid"); });  // of earlier days
    int32_t kind = 2;  // theirs are of the second and the third
    for (DevValue& member : (*alliance)["members"]) {
        if (member["uid"].Text() == player.GameUid) continue;
        // Kinds 2 and 3 are handed out, then it stops. A small alliance yields one call, or none.
        if (kind > 3) return;
        NoteDeed(player.Server, member);
        DevPlayer* owner = player.Server.FindPlayer(member["uid"].Text());
        const DevValue ownerInfo = owner ? PublicInfo(*owner) : member;
        DevValue chest = NewChest(player, kind)
                             .With(ownerInfo.Only({"name", "pic", "picVer"}))
                             .With({{"uid", member["uid"]}, {"time", player.Now()}});
        // NewChest filled "rd" with what the owner finds inside. The helper gets something else,
        // so it is replaced: for kind 2, two 5-minute speed-ups.
        chest["rd"] = AsShortRecords(ThanksFor(chest));
        (*alliance)["chests"].Add(chest);
        player.Push("push.alliance.treasure.help", ShortRecordOf(chest));
        ++kind;
    }
}

DevValue HelpOther(DevPlayer& player, const SFSObject& body) {
    DevValue* chest = Own(player)["chests"].Find("rid", body.EnsureGetUtfString("uuid"));
    if (!chest || ChestsOf(player)["helps"].Int() < 1) throw DevError(chestIsGone);
    if (chest->Has("helperUid")) throw DevError(othersHelp);
    // He can help with one chest at a time. One that is open but not yet collected doesn't stop
    // him from taking the next.
    for (const DevValue& other : Own(player)["chests"])
        if (other["helperUid"].Text() == player.GameUid && !IsOpen(player, other)) throw DevError(helpsWithAnother);
    (*chest)["helperUid"] = player.GameUid;
    // Unlike for his own chests, the wait begins only when he agrees to help.
    StartClock(player, *chest);
    ChestsOf(player)["helps"] -= 1;
    return TellCalls(player);
}

// The member's chest that he helps with.
DevValue& HelpedChest(DevPlayer& player, const SFSObject& body) {
    // Refers to the alliance's own record, so that SpeedUp can change its clock.
    DevValue& chest = Own(player)["chests"].Get("rid", body.EnsureGetUtfString("uuid"));
    if (chest["helperUid"].Text() != player.GameUid) throw DevError(othersHelp);
    return chest;
}

DevValue SpeedUp(DevPlayer& player, const SFSObject& body) {
    DevValue& chest = HelpedChest(player, body);
    // Whole seconds, rounded down: with 900 milliseconds left it is 0 and costs nothing. From one
    // second on the price is at least 1 gold.
    const auto secondsLeft = static_cast<int32_t>((chest["dt"].Long() - player.Now()) / 1000);
    if (secondsLeft > 0) player.Take({{EnumRewardType::R_GOLD, std::max(GoldForTime(player, secondsLeft), 1)}});
    // IsOpen accepts a "dt" equal to now, so the chest can be collected immediately.
    chest["dt"] = player.Now();
    return TellCalls(player).With({{"gold", player.Gold()}});
}

DevValue TakeReward(DevPlayer& player, const SFSObject& body) {
    // Copied, unlike in SpeedUp, because its id and kind are still needed once the entry is
    // removed.
    const DevValue chest = HelpedChest(player, body);
    if (!IsOpen(player, chest)) throw DevError(chestIsGone);
    Own(player)["chests"].RemoveWhere("rid", chest["rid"]);
    const DevValue reward = player.Give(ThanksFor(chest));
    return TellCalls(player).With({{"reward", reward}});
}

DevValue TellTips(DevPlayer& player, const SFSObject&) {
    DevValue& chests = ChestsOf(player);
    int32_t ownOpen = 0, helpedOpen = 0;
    for (const DevValue& chest : chests["own"]) ownOpen += IsOpen(player, chest);
    // Kept in a variable so that the list inside it lives as long as the loop.
    const DevValue calls = TellCalls(player);
    // The list also has chests that wait for help, but IsOpen is false without a helper, so those
    // that he helped with are what is counted.
    for (const DevValue& chest : calls["hlist"]) helpedOpen += IsOpen(player, chest);
    return {{"ft", chests["ft"].Long()}, {"af", chests["af"].Long()}, {"lt", chests["lt"]}, {"orn", ownOpen},
            {"hrn", helpedOpen},         {"ul", unlockLevel}};
}

void TellCallsAtLogin(DevPlayer& player, const DevValue&) {
    DevValue calls = DevValue::List();
    const DevValue listed = TellCalls(player);
    for (const DevValue& chest : listed["hlist"]) calls.Add(ShortRecordOf(chest));
    player["alliance_treasure_help"] = calls;
}

}  // namespace
}  // namespace DevAlliances

// Events queued with Later reach their function by name, so "alliance.chest.calls" and
// "alliance.chest.helped" must be spelled the same here as where they are queued.
void AddAllianceChestHandlers(DevServer& server) {
    using namespace DevAlliances;
    using Body = const SFSObject&;
    server.On("login", TellCallsAtLogin);
    server.On("alliance.joined", [](DevPlayer& player, const DevValue&) {
        // Neighbours join alliances, too.
        if (!player.IsNeighbour()) player.Later(40, "alliance.chest.calls", {{"uid", Own(player)["uid"]}});
    });
    // What he has used up of the day stays used up in his next alliance.
    server.On("alliance.left", [](DevPlayer& player, const DevValue&) { ChestsOf(player).Remove("own"); });
    server.On("alliance.chest.calls", CallPlayer);
    // Goes straight to CallPlayer, with the uid of his present alliance to pass its check. Players
    // without an alliance are skipped.
    AtEachMidnight(server, "chests", [](DevPlayer& player) {
        if (const DevValue* alliance = Of(player)) CallPlayer(player, alliance->Only({"uid"}));
    });
    server.On("alliance.chest.helped", LetMemberHelp);

    server.Handle("alliance.treasure.box.tip", TellTips);
    // Without an alliance he gets an empty list, and no offers are made or renewed.
    server.Handle("alliance.treasure.box.list", [](DevPlayer& player, Body) {
        return Of(player) ? TellOffers(player) : DevValue{{"blist", DevValue::List()}};
    });
    server.Handle("alliance.treasure.box.fresh", RefreshOffers);
    server.Handle("alliance.treasure.box.transport", CarryHome);
    server.Handle("alliance.treasure.box.self", [](DevPlayer& player, Body) -> DevValue {
        const DevValue& ownChests = ChestsOf(player)["own"];
        // "own" doesn't exist before his first carry or after he leaves an alliance; the client
        // then still gets a list.
        return {{"mlist", ownChests.IsNone() ? DevValue::List() : ownChests}};
    });
    server.Handle("alliance.treasure.box.sos", AskForHelp);
    server.Handle("alliance.treasure.box.receive", OpenOwn);
    server.Handle("alliance.treasure.box.help.list", [](DevPlayer& player, Body) { return TellCalls(player); });
    server.Handle("alliance.treasure.box.help.helping", HelpOther);
    server.Handle("alliance.treasure.box.help.speed", SpeedUp);
    server.Handle("alliance.treasure.box.receive.help", TakeReward);
}
