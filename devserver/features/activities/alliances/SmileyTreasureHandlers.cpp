// The smiley treasure. An alliance calls the smiley once and strikes it for some minutes; then its treasures are sold.
// A bid is paid at once, and comes back when somebody bids more.

#include "config/types/ItemIds.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "devserver/features/worldmap/DevTeams.h"

namespace {
namespace Smileys {

// Carries an alliance from calling the smiley through the fight to the sale of its treasures, next
// to an auction for the whole kingdom. The stage isn't stored: StatusOf derives it from the moment
// of the call, kept in the alliance's state, and from the event's end. Strikes add damage and
// reports to the player's own state, from which RankPlayers takes his score. For a bid, LotOf
// reads the lot with its highest bid, coins change hands, SetBid stores the new bid, and the
// delayed "smiley.sold" lets Sell mail the treasure.
constexpr int32_t smileyId = 57250;
// It is also the request that SetTeam answers. Under another text, teams that are already saved
// wouldn't be found.
constexpr const char* teamCommand = "smiling.face.set.troop";  // his team is kept under its name
// Sent to the client as "status", so the numbers have to stay as they are.
enum Status { Ready = 1, Fighting, Over, Auction };

DevValue& State(DevPlayer& player) { return ActivityState(player, smileyId); }
const DevValue& Rules(DevPlayer& player) { return std::as_const(player.Kingdom())["smiley"]; }

// ---- its stages ----

int64_t BossStart(DevPlayer& player) {
    // 0 means that nobody has called the smiley yet, or that he has no alliance. Other functions
    // use it as a yes or no.
    return DevAlliances::Of(player) ? AllianceActivityState(player, smileyId)["boss"].Long() : 0;
}
int64_t LastDay(DevPlayer& player) { return RunningActivity(player, smileyId)["endTime"].Long() - DayMs; }
int64_t BossEnd(DevPlayer& player) {
    // A late call gets a shorter fight, since it is cut off where the last day begins. This is a
    // real time only after a call: before it, BossStart is 0 and the result is just the length of
    // a fight.
    return std::min(BossStart(player) + Rules(player)["bossMs"].Long(), LastDay(player));
}

// The auction begins after the fight, and on the last day in any case.
int64_t AuctionStart(DevPlayer& player) {
    const int64_t latest = LastDay(player);
    // With a fight of 10 minutes and a pause of 5, a call at 10:00 opens the auction at 10:15.
    // Without a call it opens with the last day.
    return BossStart(player) ? std::min(BossEnd(player) + Rules(player)["pauseMs"].Long(), latest) : latest;
}
// The kingdom's auction lasts as long as the event, and the client knows that; the alliance's is over an hour before.
int64_t AuctionEnd(DevPlayer& player, bool ofKingdom) {
    return RunningActivity(player, smileyId)["endTime"].Long() - (ofKingdom ? 0 : HourMs);
}

int32_t StatusOf(DevPlayer& player) {
    // This has to be asked first: on the last day the auction is open even if nobody has called
    // the smiley. Over is the pause between the fight and the auction.
    if (player.Now() >= AuctionStart(player)) return Auction;
    if (!BossStart(player)) return Ready;
    return player.Now() < BossEnd(player) ? Fighting : Over;
}
void CheckStatus(DevPlayer& player, Status status) {
    if (StatusOf(player) != status) throw DevError("server_smiley_not_now");
}

// If he may not call the smiley, an officer does so a minute after he has come to the page.
DevValue TellPanel(DevPlayer& player, const SFSObject&) {
    const DevValue &rules = Rules(player), &state = State(player);
    // Several visits schedule several calls. AnOfficerCalls acts only while the status is Ready,
    // so those after the first do nothing.
    if (StatusOf(player) == Ready && DevAlliances::Of(player) && !IsAllianceOfficer(player))
        player.Later(SecondsToOfficer, "smiley.called");
    DevValue panel{{"status", StatusOf(player)},
                   {"bidding_start", AuctionStart(player)},
                   {"boss_start", BossStart(player)},
                   {"boss_end", BossEnd(player)},
                   {"damage_rate", rules["hits"]},
                   {"rank_num", rules["rankRewards"].Size()},
                   {"coin_id", std::to_string(ItemIds::SmileyCoin)},
                   {"att_total", state["damage"].Int()},
                   {"next_att", state["next"].Long()},
                   {"task_ra", DevTasks::HasReward(player, smileyId)}};
    // The key is left out until he has saved a team.
    if (player.Kept["teams"].Has(teamCommand)) panel["troops"] = EventTeam(player, teamCommand);
    return panel;
}

// ---- the fight ----

void Appear(DevPlayer& player) {
    // This one value moves the whole alliance from Ready to Fighting. Callers must have checked
    // for Ready, or the fight would start over.
    AllianceActivityState(player, smileyId)["boss"] = player.Now();
    for (DevPlayer* member : DevAlliances::Players(player.Server, DevAlliances::Own(player)))
        member->Push("push.smiling.face.boss.open", DevValue::Object());
}

DevValue CallSmiley(DevPlayer& player, const SFSObject&) {
    CheckStatus(player, Ready);
    // A player without an alliance also has the status Ready. The rank has to be checked before
    // Appear, which writes to the alliance's state.
    if (!IsAllianceOfficer(player)) throw DevError("server_smiley_not_now");
    Appear(player);
    return DevValue::Object();
}

void AnOfficerCalls(DevPlayer& player, const DevValue&) {
    // StatusOf needs the running event, so that is asked first. If something has changed within
    // the minute, nothing happens and nobody gets an error.
    if (IsActivityRunning(player, smileyId) && DevAlliances::Of(player) && StatusOf(player) == Ready) Appear(player);
}

DevValue SetTeam(DevPlayer& player, const SFSObject& body) {
    const DevValue troops = DevValue(body)["troops"];
    // Checked before it is saved, and again at each strike, since his troops may have changed in
    // between.
    DevTeams::Check(player, {troops});
    player.Kept["teams"][teamCommand] = troops;
    return DevValue::Object();
}

DevValue Strike(DevPlayer& player, const SFSObject&) {
    DevValue& state = State(player);
    const DevValue& rules = Rules(player);
    const DevValue own = player.Kept["teams"][teamCommand];
    CheckStatus(player, Fighting);
    if (player.Now() < state["next"].Long()) throw DevError("server_smiley_not_now");
    DevTeams::Check(player, {own});
    // Tells in which third of the fight he strikes: 250 seconds into one of 600 is 250 * 3 / 600 =
    // 1, the second. The status Fighting guarantees that the result is 0 to 2 and that the divisor
    // isn't 0, so "hits" needs three entries.
    const int64_t third = (player.Now() - BossStart(player)) * 3 / (BossEnd(player) - BossStart(player));
    const int32_t damage =
        static_cast<int32_t>(DevTeams::BlowOf({player, own}) * rules["hits"].At(static_cast<int32_t>(third)).Long());
    state["damage"] += damage;
    // The next strike is refused until then. The client gets the same time as "next_att".
    state["next"] = player.Now() + rules["waitMs"].Long();
    state["reports"].Add({{"uid", player.NewUuid()},
                          {"type", Mail::EnumMailType::MAIL_SMILE_BATTLE},
                          {"createTime", player.Now()},
                          {"smile_damage", damage},
                          {"smile_armynum", static_cast<int32_t>(DevTeams::SizeOf(own))}});
    player.Raise("deed", {{"kind", "smiley"}, {"count", 1}});
    return {{"next_att", state["next"].Long()}, {"damage", damage}};
}

// The damage to the alliance's boss. His allies strike it together with him.
int64_t DamageOf(DevPlayer& player, DevPlayer& asking) {
    constexpr int64_t strengthPerPoint = 2000;
    // "player" is the lord who is rated, "asking" the one who sees the ranking. Only neighbours
    // have made-up damage.
    if (!player.IsNeighbour()) return ActivityRecord(player, smileyId)["damage"].Long();
    if (!DevMarches::AreAllies(player, asking)) return NeighbourScore(player, smileyId, strengthPerPoint);
    // An allied neighbour can't have hurt a smiley that wasn't called. His damage therefore grows
    // within the time of the asking player's fight, and is 0 without one.
    const bool isCalled = IsActivityRunning(asking, smileyId) && BossStart(asking) > 0;
    return isCalled
               ? EarnedSoFar(player, {BossStart(asking), BossEnd(asking)}, NeighbourRating(player, strengthPerPoint))
               : 0;
}

DevValue RankPlayers(DevPlayer& player) {
    // DamageOf reads the times of the running event through BossEnd, so it needs the event to look
    // as if it still ran.
    return AsIfRunning(player, smileyId, [&] {  // it is also asked for at its end
        const auto damageOf = [&](DevPlayer& each) { return DamageOf(each, player); };
        return DevRankings::WithRewards(RankingOf(player, damageOf), Rules(player)["rankRewards"]);
    });
}

DevValue TellRanks(DevPlayer& player, const SFSObject&) {
    const DevValue ranking = RankPlayers(player);
    DevValue reply{{"totalRankReward", ranking}};
    // "mine" is missing if he isn't in the ranking.
    for (const DevValue& row : ranking)
        if (row["user_info"]["uid"] == player.GameUid) reply["mine"] = row;
    return reply;
}

// ---- the auctions ----

// Bids in the kingdom's auction are kept in his own record: it is also open to lords without an alliance.
DevValue& BidOn(DevPlayer& player, const DevValue& lot) {
    // The lot needs just "world" and "uuid" for this, which is why the delayed events carry these
    // two.
    DevValue& state = lot["world"].Bool() ? State(player) : AllianceActivityState(player, smileyId);
    return state["bids"][lot["uuid"].Text()];
}

// He may have left his alliance since.
bool IsInAuction(DevPlayer& player, const DevValue& lot) { return lot["world"].Bool() || DevAlliances::Of(player); }

// A treasure with its highest bid: "price", and the bidder's "uid" and "name". Bids begin at "or_price"; "one_price"
// buys it at once. The treasures of the kingdom's auction have "world".
DevValue AsSent(DevPlayer& player, const DevValue& lot) {
    // The later values replace the earlier ones: without a bid the price is the opening price,
    // with one it is the bid. The marks "sold" and "rival" stay on the server.
    return lot.Only({"uuid", "or_price", "one_price", "ra", "world"})
        .With({{"price", lot["or_price"]}, {"uid", ""}, {"name", ""}})
        .With(BidOn(player, lot).Only({"price", "uid", "name"}));
}

DevValue TellLots(DevPlayer& player, bool ofKingdom) {
    DevValue lots = DevValue::List();
    for (const DevValue& lot : Rules(player)["lots"])
        if (lot["world"].Bool() == ofKingdom && !BidOn(player, lot)["sold"].Bool()) lots.Add(AsSent(player, lot));
    return lots;
}

DevValue TellAuction(DevPlayer& player, bool ofKingdom) {
    // Before the auction the list is empty, but its end is told already.
    return {{"status", StatusOf(player)},
            {"add_rate", Rules(player)["add_rate"]},
            {"bidding_end", AuctionEnd(player, ofKingdom)},
            {"list", StatusOf(player) == Auction ? TellLots(player, ofKingdom) : DevValue::List()}};
}

DevValue LotOf(DevPlayer& player, const std::string& uuid) {
    DevValue lots = Rules(player)["lots"];
    const DevValue& lot = lots.Get("uuid", uuid);
    // Treasures that are sold and auctions that are over are refused here, for bids and for direct
    // purchases alike.
    if (BidOn(player, lot)["sold"].Bool() || player.Now() >= AuctionEnd(player, lot["world"].Bool()))
        throw DevError("server_smiley_not_now");
    // The lot carries the highest bid as it is now. Bid and Buy need it to pay back the earlier
    // one.
    return AsSent(player, lot);
}

void GiveBack(DevPlayer& player, const DevValue& lot) {
    // Coins come back only if the highest bid is his own. A neighbour's bid has cost nobody any
    // coins. Lots from AsSent and stored bids both work here, as both have "uid" and "price".
    if (lot["uid"] != player.GameUid) return;
    player.Give({DevReward::Goods(ItemIds::SmileyCoin, lot["price"].Long())});
    player.PushItem(ItemIds::SmileyCoin);
}

int64_t RaisedPrice(DevPlayer& player, const DevValue& lot) {
    // The step is a percentage of the opening price, rounded up by the 99, so it doesn't grow with
    // the bids. For an opening price of 50 and a rate of 5 it is (250 + 99) / 100 = 3: bids go 53,
    // 56, 59.
    return lot["price"].Long() + (lot["or_price"].Long() * Rules(player)["add_rate"].Long() + 99) / 100;
}

void SetBid(DevPlayer& player, const DevValue& lot, DevPlayer& bidder, int64_t price) {
    DevValue& bid = BidOn(player, lot);
    // Merging leaves "rival" in place, so the neighbour's single bid isn't forgotten.
    bid.Merge({{"uid", bidder.GameUid}, {"name", bidder["user"]["name"]}, {"price", static_cast<int32_t>(price)}});
    player.Push("push.smiling.face.bidding.change", lot.With(bid.Only({"uid", "name", "price"})));
}

DevValue AuctionReply(DevPlayer& player) {
    return {{"status", 0},
            {"list", DevAlliances::Of(player) ? TellLots(player, /*ofKingdom=*/false) : DevValue::List()},
            {"coin", static_cast<int32_t>(player.Count(EnumRewardType::R_GOODS, ItemIds::SmileyCoin))}};
}

DevValue Bid(DevPlayer& player, const SFSObject& body) {
    CheckStatus(player, Auction);
    const DevValue lot = LotOf(player, body.EnsureGetUtfString("uuid"));
    // The client sends the price that it has seen. If somebody has bid since, the prices differ
    // and nothing is taken. A raise beyond "one_price" is refused in the same way.
    const int64_t price = RaisedPrice(player, lot);
    // Not a Status: 1 says that his bid wasn't accepted.
    if (lot["price"].Int() != body.EnsureGetInt("price") || price > lot["one_price"].Long()) return {{"status", 1}};
    // The whole new price is taken before his earlier bid comes back. Going from 53 to 56 costs 3
    // in the end, but he needs 56 in his bag.
    player.Take({DevReward::Goods(ItemIds::SmileyCoin, price)});
    GiveBack(player, lot);
    SetBid(player, lot, player, price);
    const int64_t end = AuctionEnd(player, lot["world"].Bool());
    // Each of his bids schedules a sale for the same moment. The first one that finds him in the
    // lead marks the treasure as sold, and the others do nothing.
    player.LaterAt(end, "smiley.sold", lot.Only({"uuid", "world"}));
    if (!BidOn(player, lot)["rival"].Bool())
        DevNeighbours::Act(player, smileyId, "smiley.outbid", {.after = 15}, lot.Only({"uuid", "world"}));
    return AuctionReply(player);
}

// For each treasure a neighbour outbids him once, and gives up at the next bid.
void OutbidHim(DevPlayer& player, const DevValue& bid) {
    // He may have left or bought the treasure while the neighbour waited. This comes before LotOf,
    // which throws for a sold one.
    if (!IsInAuction(player, bid) || BidOn(player, bid)["sold"].Bool()) return;
    const DevValue lot = LotOf(player, bid["uuid"].Text());
    const int64_t price = RaisedPrice(player, lot);
    // The neighbour gives way if the player is no longer in the lead, or if the raise would exceed
    // the price for buying at once.
    if (lot["uid"] != player.GameUid || price > lot["one_price"].Long()) return;
    BidOn(player, lot)["rival"] = true;
    // "lot" still names him and his price, so his coins come back although the stored bid is
    // replaced next.
    GiveBack(player, lot);
    SetBid(player, lot, player.Server.Player(bid["by"].Text()), price);
}

void Sell(DevPlayer& player, const DevValue& sold) {
    DevValue& bid = BidOn(player, sold);
    // An event from an earlier bid ends here if the treasure is already sold or somebody else
    // leads.
    if (bid["sold"].Bool() || bid["uid"] != player.GameUid) return;
    bid["sold"] = true;
    // The reward is looked up in the rules, because the event has only "uuid" and "world".
    DevValue lots = Rules(player)["lots"];
    MailRewards(player, "activity_name_250",  // "Smiley Treasure"
                "smiley_treasure_won", lots.Get("uuid", sold["uuid"])["ra"]);
}

DevValue Buy(DevPlayer& player, const SFSObject& body) {
    CheckStatus(player, Auction);
    const DevValue lot = LotOf(player, body.EnsureGetUtfString("uuid"));
    // As with a bid, the full price is taken first: at 200, with an own bid of 53, he pays 147 in
    // the end but needs 200.
    player.Take({DevReward::Goods(ItemIds::SmileyCoin, lot["one_price"].Long())});
    GiveBack(player, lot);
    // Sell accepts only the highest bidder, so he has to become that first.
    BidOn(player, lot)["uid"] = player.GameUid;
    Sell(player, lot);
    player.Push("push.smiling.face.bidding.delete", lot.Only({"uuid"}));
    return AuctionReply(player);
}

// Gives back what he has bid in the auction of the alliance that he left: he can't win there any more.
void TakeBidsBack(DevPlayer& player, const DevValue& alliance) {
    // He has left, so his present alliance no longer leads to these bids. The path is built from
    // the uid of the one that he left. His bids in the kingdom's auction are kept elsewhere and
    // stay.
    DevValue& bids = player.Kingdom()["allianceActivities"][alliance["uid"].Text()][std::to_string(smileyId)]["bids"];
    // Walks through the keys, as entries are removed on the way.
    for (const std::string& lot : bids.Keys()) {
        if (bids[lot]["sold"].Bool() || bids[lot]["uid"] != player.GameUid) continue;
        GiveBack(player, bids[lot]);
        // Without its entry the treasure is back at its opening price, and a neighbour may outbid
        // somebody on it again.
        bids.Remove(lot);
    }
}

}  // namespace Smileys
}  // namespace

void AddSmileyTreasureHandlers(DevServer& server) {
    using namespace Smileys;
    server.Handle("smiling.face.main.panel", TellPanel);
    server.Handle("smiling.face.open.boss", CallSmiley);
    server.Handle(teamCommand, SetTeam);
    server.Handle("smiling.face.att.boss", Strike);
    server.Handle("smiling.face.att.report", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"monster", State(player)["reports"]}};
    });
    server.Handle("smiling.face.att.rank", TellRanks);
    // The same function ranks for the page and for the payment, so both show the same places.
    DevRankings::PayRanks(server, smileyId, RankPlayers);
    server.Handle("smiling.face.task.panel", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"task", DevTasks::Goals(player, smileyId)}};
    });
    DevTasks::HandleClaims(server, smileyId, "smiling.face.task.reward", "ra");
    server.Handle("smiling.face.al.bidding",
                  [](DevPlayer& player, const SFSObject&) { return TellAuction(player, /*ofKingdom=*/false); });
    server.Handle("smiling.face.world.bidding",
                  [](DevPlayer& player, const SFSObject&) { return TellAuction(player, /*ofKingdom=*/true); });
    server.Handle("smiling.face.add.price", Bid);
    server.Handle("smiling.face.direct.buy", Buy);
    server.On("alliance.left", TakeBidsBack);
    server.On("smiley.called", AnOfficerCalls);
    server.On("smiley.outbid", OutbidHim);
    server.On("smiley.sold", [](DevPlayer& player, const DevValue& sold) {
        // Who has left got his coins back from TakeBidsBack, and without an alliance there is no
        // state to look the bid up in.
        if (!IsInAuction(player, sold)) return;
        AsIfRunning(player, smileyId, [&] {  // he may only come back after its end
            Sell(player, sold);
        });
    });
    DevTasks::PushWhenDone(server, smileyId, "push.smiling.face.task.ra");
}
