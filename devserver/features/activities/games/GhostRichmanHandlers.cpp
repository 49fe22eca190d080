// The dice board. Swap offers belong to the kingdom: neighbours make some, and accept his after a while.
//
// "c_t" is the time of a record or an offer, which no two share. A reward takes the things in "c_l", and is claimed
// "b_c" of "l_c" times.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "engine/core/Random.h"

namespace {
namespace DiceBoard {

// Moves a player round a board of cells, where throws bring materials or rewards, and lets him
// spend the materials on rewards or swap them with neighbours. Throws come from finished tasks;
// Throw uses them up, and each gain or loss of a material goes through ChangeMaterial, which also
// writes a record. Materials, limits and records lie in the activity's state, but open offers lie
// in the kingdom, where both sides of a swap find them. An offer takes its material from the
// player at once. It ends in Accept when he acts, or in OnAccepted when a neighbour does.
constexpr int32_t boardId = 57202, cellCount = 19, kinds = 4, pageSize = 10;
constexpr const char *acceptedEvent = "dice.board.accepted", *offersEvent = "dice.board.offers";

// The numbers are stored in the records and sent to the client with them, so existing values must
// keep their meaning. A swap leaves Given and Received with the one who accepts, and Offered and
// later Sold with the one who offered.
enum RecordType { Found = 1, Spent = 2, Received = 3, Offered = 4, TakenBack = 5, Given = 6, Sold = 7 };

int64_t CountOf(DevPlayer& player, const DevValue& material) {
    return ActivityState(player, boardId)["materials"][material.Text()].Long();
}

// Each entry has a unique time, as pages are found by it.
int64_t NewestTime(DevPlayer& player, const DevValue& entries) {
    // If the clock says 5000 and an entry already has 5000, the new one gets 5001. Without this,
    // two changes within one call could share a time.
    int64_t time = player.Now();
    for (const DevValue& entry : entries) time = std::max(time, entry["c_t"].Long() + 1);
    return time;
}

// A record of each change lets him see where his materials went.
void ChangeMaterial(DevPlayer& player, const DevValue& material, int64_t count, RecordType type,
                    const std::string& name = "") {
    DevValue& state = ActivityState(player, boardId);
    // Nothing here stops a count from falling below 0, so callers that take materials must check
    // CountOf first.
    state["materials"][material.Text()] += count;
    // The count is stored without its sign; the type tells whether the material came or went.
    state["records"].Add({{"type", type},
                          {"id", material},
                          {"count", std::abs(count)},
                          {"name", name},
                          {"c_t", NewestTime(player, state["records"])}});
}

// ---- offers ----

DevValue& Offers(DevPlayer& player) {
    // Not part of the activity's state, so the end of the event needs its own step to remove his
    // offers.
    DevValue& offers = player.Kingdom()["diceBoard"]["offers"];
    if (offers.IsNone()) offers = DevValue::List();
    return offers;
}

void MakeOffer(DevPlayer& player, const std::string& uid, const DevValue& gives, const DevValue& wants) {
    DevValue& offers = Offers(player);
    // New offers go to the end of the list. Offer relies on this when it reads back the one that
    // it has just made.
    offers.Add({{"id", player.NewUuid()},
                {"uid", uid},
                {"out_id", gives},
                {"get_id", wants},
                {"c_t", NewestTime(player, offers)}});
}

void MakeNeighboursOffer(DevPlayer& player, const std::string& uid) {
    constexpr int32_t maxOffers = 30;
    // Somebody plays this neighbour: his offers cost him materials, so he makes them himself.
    const bool isPlayed = IsActivityRunning(player.Server.Player(uid), boardId);
    // The cap holds back neighbours' offers, while his own are limited in Offer. Returning before
    // the turn is counted means that no pair is skipped.
    if (isPlayed || Offers(player).Size() >= maxOffers) return;
    DevValue& turn = player.Kingdom()["diceBoard"]["turn"];
    turn += 1;
    // The offers take turns: each material is swapped for each other one.
    const int32_t gives = turn.Int() % kinds, distance = 1 + turn.Int() / kinds % (kinds - 1);
    MakeOffer(player, uid, gives + 1, (gives + distance) % kinds + 1);
}

int32_t OwnOffers(DevPlayer& player) {
    return static_cast<int32_t>(std::ranges::count_if(
        Offers(player), [&](const DevValue& offer) { return offer["uid"] == DevValue(player.GameUid); }));
}

// The newest come first; "last_time" is where the next page begins.
DevValue PageOf(DevValue entries, const char* key, const SFSObject& body) {
    // A time of 0 or less asks for the first page.
    const int64_t before = body.EnsureGetLong("last_time");
    entries.Sort([](const DevValue& a, const DevValue& b) { return a["c_t"].Long() > b["c_t"].Long(); });
    DevValue page = DevValue::List();
    for (const DevValue& entry : entries) {
        if (before > 0 && entry["c_t"].Long() >= before) continue;
        // Reached when an eleventh entry fits, so "last_time" is sent just when more follow. With
        // times 25 to 1, the first page holds 25 to 16 and sends 16, the second ends at 6, and the
        // third holds 5 to 1 without "last_time". Two entries with the same time at such a border
        // would lose one of them.
        if (page.Size() == pageSize) return {{key, page}, {"last_time", page.At(pageSize - 1)["c_t"]}};
        page.Add(entry);
    }
    return {{key, page}};
}

// ---- data for the client ----

DevValue TellStanding(DevPlayer& player) {
    const DevValue& state = ActivityState(player, boardId);
    DevValue standing = state.Only({"m_s", "s_s", "t_step", "dice_c", "req_t", "req_l", "res_t", "res_l", "req_m"});
    standing["req_n"] = OwnOffers(player);
    standing["c_l"] = DevValue::List();
    // Materials that he doesn't have are listed too, with their count as it stands.
    for (int32_t id = 1; id <= kinds; ++id)
        standing["c_l"].Add({{"id", id}, {"c", static_cast<int32_t>(CountOf(player, id))}});
    return standing;
}

DevValue TellBoard(DevPlayer& player, const SFSObject&) {
    DevValue cells = DevValue::List();
    // Cells that hold a material go out without its kind and number; he learns them when he stops
    // there.
    for (const DevValue& cell : ActivityState(player, boardId)["cells"]) cells.Add(cell.Only({"id", "ra"}));
    return TellStanding(player).With({{"r_l", cells}});
}

DevValue TellTasks(DevPlayer& player) {
    DevValue tasks = DevValue::List();
    for (const DevValue& task : DevTasks::Of(player, boardId))
        tasks.Add(task.Only({"id", "type", "dice"})
                      .With({{"g", task["goal"]},
                             {"p", task["num"]},
                             {"is_r", task["state"] == DevValue(DevTasks::Taken)},
                             {"des", task["desc"].Text() + "|" + task["goal"].Text()}}));
    return {{"t_l", tasks}};
}

// ---- a throw: a material at the start, and what lies where he stops ----

// A throw leads him "s_s" to "m_s" steps on.
DevValue Throw(DevPlayer& player, const SFSObject&) {
    DevValue& state = ActivityState(player, boardId);
    if (state["dice_c"].Int() < 1) throw DevError("jika_42");  // "You have no throw left. Tasks bring more."
    // The end of the range is excluded, hence the + 1: with "s_s" 1 and "m_s" 6 he goes 1 to 6
    // steps.
    const int32_t steps = Random::Range(state["s_s"].Int(), state["m_s"].Int() + 1);
    const int32_t from = state["t_step"].Int(), to = from + steps;
    DevValue materials = DevValue::List(), rewards = DevValue::List();
    const auto find = [&](const DevValue& material, int32_t count) {
        ChangeMaterial(player, material, count, Found);
        materials.Add({{"id", material}, {"num", count}});
    };
    state["dice_c"] -= 1;
    // The steps are a running total and aren't wrapped at the end of the board; the place is
    // worked out from them when needed.
    state["t_step"] = to;
    // Compares completed rounds, so the start pays when he passes it or stops on it. From 17, four
    // steps lead to 21: 21 / 19 = 1 is more than 17 / 19 = 0, he gets two of a random material,
    // and then what lies at place 21 % 19 = 2.
    if (to / cellCount > from / cellCount) find(Random::Range(1, kinds + 1), 2);
    if (const int32_t place = to % cellCount; place != 0) {  // 0 is the start, where nothing lies
        // A cell has either "ra" or a material with its number, so one without "ra" must name
        // both.
        const DevValue& cell = state["cells"].Get("id", place);
        if (cell.Has("ra"))
            rewards = player.Give(FromRecords(DevValue::List({cell["ra"]})));
        else
            find(cell["material"], cell["num"].Int());
    }
    return {{"dice_c", state["dice_c"]}, {"step", steps}, {"c_r", materials}, {"ra", rewards}};
}

// ---- tasks and rewards ----

DevValue ClaimThrows(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, boardId);
    // Taking the task comes first, so an exception from it leaves the number of throws unchanged.
    DevTasks::Take(player, boardId, body.GetInt("id"));
    state["dice_c"] += state["tasks"].Get("id", body.GetInt("id"))["dice"].Long();
    return TellStanding(player).Merge(TellTasks(player)).With({{"dice", state["dice_c"]}});
}

DevValue TellRewards(DevPlayer& player, const SFSObject&) {
    return TellStanding(player).With({{"r_l", ActivityState(player, boardId)["rewards"]}});
}

DevValue GetReward(DevPlayer& player, const SFSObject& body) {
    // A reference into the state, since "b_c" is counted up in the stored reward itself.
    DevValue& reward = ActivityState(player, boardId)["rewards"].Get("id", body.GetInt("id"));
    // A limit of 0 means that he can claim it as often as he can pay.
    if (reward["l_c"].Int() > 0 && reward["b_c"].Int() >= reward["l_c"].Int()) throw DevError(soldOutForNow);
    // All costs are checked before the first is taken, so a missing material doesn't leave him
    // having paid for half of it.
    for (const DevValue& cost : reward["c_l"])
        if (CountOf(player, cost["id"]) < cost["num"].Long()) throw DevError("not_enouth");
    for (const DevValue& cost : reward["c_l"]) ChangeMaterial(player, cost["id"], -cost["num"].Long(), Spent);
    reward["b_c"] += 1;
    const DevValue rewards = player.Give(FromRecords(DevValue::List({reward["ra"]})));
    return TellRewards(player, body).With({{"ra", rewards}});
}

// ---- swaps ----

DevValue TellOffers(DevPlayer& player, const SFSObject& body) {
    DevValue page = PageOf(Offers(player), "e_l", body);
    for (DevValue& offer : page["e_l"]) {
        // Name and picture are looked up for each reply and not stored in the offer, so they
        // follow changes of the user.
        const DevValue& user = player.Server.Player(offer["uid"].Text())["user"];
        offer.Merge({{"name", user["name"]},
                     {"pic_ver", user["picVer"].Text()},
                     {"is_self", offer["uid"] == DevValue(player.GameUid)}});
    }
    return TellStanding(player).Merge(page);
}

// "req_t" of "req_l" offers are made, and "req_m" can be open at a time.
DevValue Offer(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, boardId);
    const int32_t gives = body.GetInt("out_id"), wants = body.GetInt("get_id");
    if (gives == wants || wants < 1 || wants > kinds) throw DevError("jika_48");  // "Choose two different materials."
    if (CountOf(player, gives) < 1) throw DevError("jika_21");                    // "You don't have that material."
    // These are separate limits: taking an offer back frees a place under "req_m" but doesn't
    // lower "req_t".
    if (state["req_t"].Int() >= state["req_l"].Int() || OwnOffers(player) >= state["req_m"].Int())
        throw DevError("server_no_such_thing");
    // The material leaves him now and not when the swap happens, so he can't spend it while the
    // offer is open. Accept returns it if he takes the offer back.
    ChangeMaterial(player, gives, -1, Offered);
    state["req_t"] += 1;
    MakeOffer(player, player.GameUid, gives, wants);
    const DevValue offer = *std::prev(Offers(player).end());
    // The offer's id travels with the event, and OnAccepted finds the offer again by it.
    DevNeighbours::Act(player, boardId, acceptedEvent, {.after = 30}, {{"offer", offer["id"]}});
    return TellStanding(player);
}

// The seller gets the material that he asked for, if he takes part in the event himself.
void Sell(DevPlayer& seller, const DevValue& offer, const std::string& buyer) {
    // The one who offered has already given his material, so all that is left is to credit him
    // with what he asked for.
    if (!IsActivityRunning(seller, boardId)) return;
    ChangeMaterial(seller, offer["get_id"], 1, Sold, buyer);
    seller.Raise("deed", {{"kind", "diceSwap"}, {"count", 1}});
}

// He has accepted "res_t" of "res_l" offers; taking back his own doesn't count.
DevValue Accept(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, boardId);
    // Held by value, as the entry leaves the list at the end while its fields are still needed.
    const DevValue offer = Offers(player).Get("id", body.GetUtfString("id"));
    const DevValue material = {{"id", offer["out_id"]}, {"num", 1}};
    if (offer["uid"] == DevValue(player.GameUid)) {
        ChangeMaterial(player, offer["out_id"], 1, TakenBack);
    } else {
        // Limit and stock are checked before anything changes. If the offer gives 2 for 4, he then
        // loses one 4 and gains one 2, and the seller gains one 4.
        if (state["res_t"].Int() >= state["res_l"].Int()) throw DevError("server_no_such_thing");
        if (CountOf(player, offer["get_id"]) < 1) throw DevError("jika_21");  // "You don't have that material."
        DevPlayer& seller = player.Server.Player(offer["uid"].Text());
        const std::string name = seller["user"]["name"].Text();
        ChangeMaterial(player, offer["get_id"], -1, Given, name);
        ChangeMaterial(player, offer["out_id"], 1, Received, name);
        state["res_t"] += 1;
        Sell(seller, offer, player["user"]["name"].Text());
        player.Raise("deed", {{"kind", "diceSwap"}, {"count", 1}});
    }
    // Both branches end here, so an offer can't be accepted or taken back a second time.
    Offers(player).RemoveWhere("id", offer["id"]);
    return TellStanding(player).With({{"c_r", DevValue::List({material})}});
}

void OnAccepted(DevPlayer& player, const DevValue& data) {
    const DevValue* offer = Offers(player).Find("id", data["offer"]);
    // By the time the neighbour answers, the offer may be gone, for example because he took it
    // back. Then nothing may be credited.
    if (!offer) return;
    // The pointer leads into the list, so the sale must be booked before the entry is removed.
    Sell(player, *offer, player.Server.Player(data["by"].Text())["user"]["name"].Text());
    Offers(player).RemoveWhere("id", data["offer"]);
}

void OnLogin(DevPlayer& player, DevValue& element, DevValue& state) {
    constexpr double everySeconds = 120;
    // A red dot that is already set stays, whatever the number of throws.
    element["bulb"] = element["bulb"].Bool() || state["dice_c"].Int() > 0;
    DevNeighbours::KeepBusy(player, boardId, offersEvent, everySeconds);
    // Neighbours fill an empty list at once, with one offer each, so that he needn't wait for the
    // repeated event. A single open offer, even his own, is enough to skip this.
    if (Offers(player).Size() > 0) return;
    for (DevPlayer* neighbour : DevNeighbours::Around(player)) MakeNeighboursOffer(player, neighbour->GameUid);
}

}  // namespace DiceBoard
}  // namespace

void AddGhostRichmanHandlers(DevServer& server) {
    using namespace DiceBoard;
    server.Handle("card.monopoly.panel", TellBoard);
    server.Handle("card.monopoly.go", Throw);
    server.Handle("card.monopoly.task.list", [](DevPlayer& player, const SFSObject&) { return TellTasks(player); });
    server.Handle("card.monopoly.task.receive", ClaimThrows);
    server.Handle("card.monopoly.reward.panel", TellRewards);
    server.Handle("card.monopoly.reward.get", GetReward);
    server.Handle("card.monopoly.exchange.panel", TellOffers);
    server.Handle("card.monopoly.request.exchange", Offer);
    server.Handle("card.monopoly.response.exchange", Accept);
    server.Handle("card.monopoly.record.list", [](DevPlayer& player, const SFSObject& body) {
        return PageOf(ActivityState(player, boardId)["records"], "r_l", body);
    });
    server.On(acceptedEvent, OnAccepted);
    server.On(offersEvent,
              [](DevPlayer& player, const DevValue& data) { MakeNeighboursOffer(player, data["by"].Text()); });
    constexpr const char* throwsPush = "push.card.monopoly.task.complete";
    DevTasks::PushWhenDone(server, boardId, throwsPush);
    server.On("activity.begins", [](DevPlayer& player, const DevValue& event) {  // with throws
        if (event["id"] == boardId) player.Push(throwsPush, DevValue::Object());
    });
    server.On("activity.over", [](DevPlayer& player, const DevValue& event) {  // his materials are gone with it
        // Offers of the neighbours have other ids and stay.
        if (event["id"].Int() == boardId) Offers(player).RemoveWhere("uid", player.GameUid);
    });
    OnActivityLogin(server, boardId, OnLogin);
}
