// The charge lottery: pay, draw, strike one out, until nothing is left on the board.
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/core/Random.h"

namespace {
namespace ChargeLotteries {

// Runs a board of prizes through a fixed cycle kept in "c": a bought pack allows one draw, after
// the draw he strikes out one place, and then he must pay again. UnlockDraw moves from Pay to
// Draw, and OperateLottery handles the other steps up to the reset that starts a new board. A
// round uses up two places: a board of five ends with a draw, a board of four with a strike.
constexpr int32_t chargeLotteryId = 57134;
// The client sends these same numbers as its operation "o", so changing one changes the protocol
// and the saved states.
enum LotteryPhase : int32_t { Pay = 0, Draw = 1, Strike = 2, UsedUp = 3 };  // his "c"
enum LotteryPlace : int32_t { InPlay = 0, Won = 1, StruckOut = 2 };         // the "s" of each of the "rds"
constexpr int32_t resetGold = 100;                                          // the first one is free

DevValue TellLottery(DevPlayer& player, const SFSObject&) {
    const DevValue& state = ActivityState(player, chargeLotteryId);
    return state.Only({"c", "rds", "id"})
        .With({{"e_id", "charge_lottery"}, {"re_p", state["resets"].Int() == 0 ? 0 : resetGold}});
}

// The pointers lead into the state itself, so marking a place through them changes the board. They
// hold as long as no place is added or removed.
std::vector<DevValue*> PlacesInPlay(DevValue& state) {
    std::vector<DevValue*> open;
    for (DevValue& place : state["rds"])
        if (place["s"].Int() == InPlay) open.push_back(&place);
    return open;
}

DevReward DrawLottery(DevValue& state) {
    const std::vector<DevValue*> open = PlacesInPlay(state);
    DevValue& drawn = *open.at(Random::Range(0, static_cast<int32_t>(open.size())));
    drawn["s"] = Won;
    state["id"] = drawn["id"];
    // The places were counted before this draw: if just one was open, none is left to strike out
    // and the board is finished.
    state["c"] = open.size() > 1 ? Strike : UsedUp;
    return DevReward::ById(drawn["it_id"].Int(), drawn["num"].Int());
}

DevValue OperateLottery(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, chargeLotteryId);
    const int32_t operation = body.EnsureGetInt("o");
    // The operation must match the present phase. Pay is outside the range, since that step is
    // made by a pack and not by a request.
    if (operation < Draw || operation > UsedUp || state["c"].Int() != operation) throw DevError(soldOutForNow);
    if (operation == Draw) {
        // Drawn before TellLottery is called, so the reply shows the new phase and the won place.
        const DevValue rewards = player.Give({DrawLottery(state)});
        return TellLottery(player, {}).With({{"rd", rewards}});
    }
    if (operation == Strike) {
        DevValue& place = state["rds"].Get("id", body.EnsureGetUtfString("id"));
        if (place["s"].Int() != InPlay) throw DevError(soldOutForNow);
        place["s"] = StruckOut;
        state["c"] = PlacesInPlay(state).empty() ? UsedUp : Pay;
    } else {
        // The first reset finds 0 and costs nothing; the later ones take the gold before the board
        // is opened again.
        if (state["resets"].Int() > 0) player.Take({{EnumRewardType::R_GOLD, resetGold}});
        for (DevValue& place : state["rds"]) place["s"] = InPlay;
        state.Merge({{"c", Pay}, {"resets", state["resets"].Int() + 1}});
        player.PushPurse();
    }
    return TellLottery(player, {});
}

// Refuses a used-up board as well: he has to reset it before he can buy another draw.
DevValue OfferDraw(DevPlayer& player, const DevValue&) {
    if (ActivityState(player, chargeLotteryId)["c"].Int() != Pay) throw DevError(soldOutForNow);
    return {};
}

// He has paid for a draw that he hasn't made, so its prize is due to him.
DevRewards CollectUnusedDraw(DevPlayer& player) {
    DevValue& state = ActivityState(player, chargeLotteryId);
    // DrawLottery moves the phase on, so asking again gives nothing.
    return state["c"].Int() == Draw ? DevRewards{DrawLottery(state)} : DevRewards();
}

DevValue UnlockDraw(DevPlayer& player, const DevValue& pack) {
    OfferDraw(player, pack);  // refuses a second one in the same round
    // Must be set before a late pack is mailed, because CollectUnusedDraw draws in this phase
    // alone.
    ActivityState(player, chargeLotteryId)["c"] = Draw;
    // Paid after the event's end: he can't draw any more.
    if (pack["late"].Bool()) MailWhatIsLeft(player, chargeLotteryId, CollectUnusedDraw(player));
    return {};
}

void Add(DevServer& server) {
    server.Handle("link.invest.panel", TellLottery);
    server.Handle("link.invest.draw", OperateLottery);
    MailWhatIsLeft(server, chargeLotteryId, CollectUnusedDraw);
    server.OnPack(chargeLotteryId, {.Offer = OfferDraw, .Deliver = UnlockDraw});
    OnActivityLogin(server, chargeLotteryId,
                    [](DevPlayer&, DevValue& element, DevValue& state) { element["bulb"] = state["c"].Int() != Pay; });
}

}  // namespace ChargeLotteries
}  // namespace

void AddChargeLotteryHandlers(DevServer& server) { ChargeLotteries::Add(server); }
