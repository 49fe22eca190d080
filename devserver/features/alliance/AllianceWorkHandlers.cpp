// What membership brings: honor, what can be bought for it, and thanks for guests. Requests and gifts of neighbours
// begin here, too.

#include "config/general/GoodsTables.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/AllianceParts.h"
#include "devserver/features/city/ItemHandlers.h"

namespace DevAlliances {

using enum EnumRewardType;

// ---- for all files about joint work ----

DevValue Rules(DevPlayer& player, std::string_view name) { return player.Server.Read({"allianceWork"})[name]; }

// The name of the living player comes first, since the one in the member's record may be older.
// The record serves for members whom the server doesn't know as players.
std::string NameOf(DevServer& server, const DevValue& member) {
    DevPlayer* player = server.FindPlayer(member["uid"].Text());
    return player ? (*player)["user"]["name"].Text() : member["name"].Text();
}

// Keeps one timer for each event and player: its id is stored under the event's name, and the old
// timer is cancelled before a new one starts. Otherwise joining a second alliance would leave two
// chains of the same event running.
void AwaitNext(DevPlayer& player, const char* event, double seconds, const DevValue& data) {
    DevValue& waiting = player.Kept["allianceWaits"][event];
    player.CancelLater(waiting.Text());
    waiting = player.Later(seconds, event, data);
}

// The first turns come quickly: turns 0 and 1 wait 5 seconds, from turn 2 on the usual time holds.
// The event gets the number raised by one, so its handler can pass its data on to the next call
// here.
void AwaitNextTurn(DevPlayer& player, const char* event, double usualSeconds, const DevValue& data) {
    const int32_t turn = data["turn"].Int();
    AwaitNext(player, event, turn < 2 ? 5 : usualSeconds, data.With({{"turn", turn + 1}}));
}

void RaiseDeed(DevPlayer& player, const char* kind, int32_t count) {
    if (count > 0) player.Raise("deed", {{"kind", kind}, {"count", count}});
}

// ---- honor, and what belongs to all ----

namespace {

// Builds the function that books a reward, either on the member's own record or on that of the
// alliance. The key is captured as a bare pointer, so it must outlive the server's handlers, as a
// literal does. Without an alliance nothing is booked, though the answer still names the amount.
// With a limit of 100, a stock of 90 and a reward of 20 end at 100, while "value" still says 20.
DevServer::Giver GivesToAlliance(const char* key, bool isOwn, int64_t max = INT64_MAX) {
    return [=](DevPlayer& player, const DevReward& reward) -> DevValue {
        if (!Of(player)) return {{"value", reward.Count}};
        DevValue& stock = (isOwn ? Membership(player) : Own(player))[key];
        stock = std::min(stock.Long() + reward.Count, max);  // the rest is lost
        return {{"value", reward.Count}, {"total", stock}};
    };
}

// What brings him honour counts in his alliance's ranking, too.
DevValue GiveHonor(DevPlayer& player, const DevReward& reward) {
    // Raised on each gift of honor, even if he is in no alliance, and with the full amount.
    player.Raise("deed", {{"kind", "honor"}, {"count", reward.Count}});
    return GivesToAlliance("accPoint", /*isOwn=*/true)(player, reward);
}

// For inviting a player who then joins the alliance.
constexpr int32_t honorForGuest = 200;

// The coming midnight serves as the mark of the day: once it differs from the stored one, "today"
// starts at 0 again. The merge leaves "all" untouched.
DevValue& Guests(DevPlayer& player) {
    DevValue& guests = player.Kept["allianceGuests"];
    if (guests["day"].Long() != player.NextMidnight()) guests.Merge({{"day", player.NextMidnight()}, {"today", 0}});
    return guests;
}

// The honor goes through GiveHonor, so one guest raises two deeds: "honor" with 200 and "guest"
// with 1. The push comes last, as it reads the new total.
void ThankForGuest(DevPlayer& player, const DevValue&) {
    DevValue& guests = Guests(player);
    for (const char* count : {"today", "all"}) guests[count] += honorForGuest;
    player.Give({{R_HONOR, honorForGuest}});
    player.Raise("deed", {{"kind", "guest"}, {"count", 1}});
    PushHonor(player);
}

DevValue TellGuests(DevPlayer& player, const SFSObject&) {
    const DevValue& guests = Guests(player);
    return {{"invite_ap", honorForGuest}, {"ap", guests["today"].Int()}, {"total_ap", guests["all"].Int()}};
}

}  // namespace

// Sends the total from the membership, so call it after the honor has changed.
void PushHonor(DevPlayer& player) { player.Push("push.update.honor", {{"point", Membership(player)["accPoint"]}}); }

// ---- the honor shop ----

namespace {

DevValue BuyForHonor(DevPlayer& player, const SFSObject& body) {
    const int32_t id = body.EnsureGetInt("goodsId"), count = body.EnsureGetInt("num");
    const auto row = GoodsConfig::GetDataById(id);
    DevValue& honor = Membership(player)["accPoint"];
    // Points to what is left for today, or is null for goods without a limit. Each purchase lowers
    // it: of 5 left, buying 3 leaves 2.
    DevValue* limit = DailyLimits(player, "alliance_store_limit").Find("item_id", id);
    const bool isSold = row && row->Price_All > 0, isWithinLimit = !limit || count <= (*limit)["limit"].Int();
    // The test for a known item must stay first, since the price is read from its row. A count
    // below 1 would otherwise add honor instead of taking it. The product is reckoned in 64 bits:
    // 50,000 times 50,000 wouldn't fit into 32.
    if (!isSold || count < 1 || !isWithinLimit || honor.Long() < int64_t{row->Price_All} * count)
        throw DevError("115826");  // "You don't have enough honour."
    honor = honor.Int() - row->Price_All * count;
    if (limit) (*limit)["limit"] -= count;
    player.Give({DevReward::Goods(id, count)});
    DevValue reply{{"point", honor}, {"goods", player.Item(id)}};
    if (limit) reply["limit"] = (*limit)["limit"];
    return reply;
}

}  // namespace

// ---- what neighbours begin ----

namespace {

// Only the player needs this, though neighbours join alliances, too.
void BeginWork(DevPlayer& player) {
    if (!Of(player) || player.IsNeighbour()) return;
    // Turn 0 lets AwaitNextTurn begin with its short waits.
    const DevValue data{{"uid", Own(player)["uid"]}, {"turn", 0}};
    AwaitNext(player, "alliance.asks", 20, data);
    AwaitNext(player, "alliance.gift", 30, data);
}

}  // namespace

}  // namespace DevAlliances

void AddAllianceWorkHandlers(DevServer& server) {
    using namespace DevAlliances;
    // Honor has a function of its own because it also raises a deed. Supplies have no limit, while
    // science parts stop at PartsStore.
    server.OnGive(R_HONOR, GiveHonor);
    server.OnGive(R_AllianceSuppily, GivesToAlliance("supplies", /*isOwn=*/false));
    server.OnGive(R_AllianceScienceParts, GivesToAlliance("science_parts", /*isOwn=*/false, PartsStore));

    server.On("alliance.joined", [](DevPlayer& player, const DevValue&) { BeginWork(player); });
    server.On("alliance.guest", ThankForGuest);
    server.Handle("invite.open.virus", TellGuests);
    server.Handle("al.shop.buy.usr", BuyForHonor);
}
