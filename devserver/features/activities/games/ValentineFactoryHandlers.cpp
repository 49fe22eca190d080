// The chocolate factory. A neighbour takes the free seat of his team, or he joins one of theirs, whose leader then
// starts the game. In it his partner fills an order now and then.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "social/chat/ChatTypes.h"

namespace {
namespace Factory {

// Runs a game for two in which orders for chocolate are filled before they run out. The player's
// activity state holds it all: his "team", the games "left", totals in "score" and "used", and the
// present "game" with its orders. Join or TakeSeat completes a team; then Start, or the
// "factory.starts" event if he is a guest, leads to StartGame. From there Submit and the delayed
// PartnerWorks both end in FillOrder. Delayed events may arrive after the state has changed, so
// their handlers check it again.
constexpr int32_t factoryId = 57238;
constexpr double secondsOfFirstOrder = 20, secondsOfAnOrder = 25;  // so long his partner works

const DevValue& Rules(DevPlayer& player) { return std::as_const(player.Kingdom())["chocolateFactory"]; }

// ---- teams ----

DevValue TellTeam(DevPlayer& player, const DevValue& team) {
    // The leader comes first and an empty seat is left out, so a player without a team gets an
    // empty list.
    DevValue seats = DevValue::List();
    for (const char* seat : {"leader", "member"})
        if (const std::string uid = team[seat].Text(); !uid.empty())
            seats.Add(player.Server.Player(uid)["user"]
                          .Only({"name", "picVer"})
                          .With({{"uid", uid}, {"is_c", std::string_view(seat) == "leader"}}));
    return seats;
}

// Team changes go through here, so that the stored team and the client's view stay the same. An
// empty object dissolves the team.
void ChangeTeam(DevPlayer& player, const DevValue& team) {
    ActivityState(player, factoryId)["team"] = team;
    player.Push("push.c_f.team.change", {{"m_t", TellTeam(player, team)}});
}

bool HasTeam(const DevValue& state) { return !state["team"]["leader"].Text().empty(); }
// A leader who waits alone has a team but is no guest. This decides who starts a game: he himself,
// or a timer.
bool IsGuest(DevPlayer& player, const DevValue& state) {
    return HasTeam(state) && state["team"]["leader"].Text() != player.GameUid;
}

// These teams are made up for each request and not stored; Join needs only the leader's uid.
DevValue OpenTeams(DevPlayer& player, const SFSObject&) {
    constexpr int32_t maxTeams = 4;
    std::vector<DevPlayer*> neighbours = DevNeighbours::Around(player);
    // Whoever has called in the chat is the first, with a free seat.
    const std::string caller = ActivityState(player, factoryId)["caller"].Text();
    const auto place = std::ranges::find(neighbours, caller, &DevPlayer::GameUid);
    // Moves the caller to the front and keeps the others in order: A, B, C with C as the caller
    // becomes C, A, B.
    if (place != neighbours.end()) std::rotate(neighbours.begin(), place, place + 1);
    DevValue teams = DevValue::List();
    // With six neighbours, the teams of the first four are listed and the third has the sixth as
    // its member. Full teams need more than four neighbours, so that the last one isn't also a
    // listed leader. The caller at index 0 keeps his free seat.
    for (size_t i = 0; i < neighbours.size() && teams.Size() < maxTeams; ++i) {
        DevValue team{{"leader", neighbours[i]->GameUid}};
        if (i % 3 == 2 && std::ssize(neighbours) > maxTeams)
            team["member"] = neighbours.back()->GameUid;  // some are full
        teams.Add(TellTeam(player, team));
    }
    return {{"m_t_l", teams}};
}

// An empty "uid" founds a team of his own, for which a neighbour is sent; any other is the leader
// whose team he joins.
DevValue Join(DevPlayer& player, const SFSObject& body) {
    constexpr double secondsToStart = 6;
    const std::string leader = body.GetUtfString("uid");
    // "You are in a team already."
    if (HasTeam(ActivityState(player, factoryId))) throw DevError("valentine2021_team_desc2");
    if (leader.empty()) {
        ChangeTeam(player, {{"leader", player.GameUid}});
        DevNeighbours::Act(player, factoryId, "factory.joins", {.after = 15});
    } else {
        if (!player.Server.FindPlayer(leader)) throw DevError("valentine2021_no_teams");
        // Only this player's state records the team; the leader's own state isn't touched.
        ChangeTeam(player, {{"leader", leader}, {"member", player.GameUid}});
        // Start refuses anyone but the leader, so a guest's game has to come from this timer.
        player.Later(secondsToStart, "factory.starts");
    }
    return DevValue::Object();
}

void TakeSeat(DevPlayer& player, const DevValue& data) {
    const DevValue team = ActivityState(player, factoryId)["team"];
    // He may have left, joined another team or found a partner since the neighbour set out; then
    // the seat isn't given.
    if (team["leader"].Text() == player.GameUid && team["member"].Text().empty())
        ChangeTeam(player, team.With({{"member", data["by"]}}));
}

// ---- a game ----

std::string MaterialText(const DevValue& used) {
    // Counts of 4, 0 and 2 become "1;4|2;0|3;2".
    return Format("1;{0}|2;{1}|3;{2}", used["1"].Int(), used["2"].Int(), used["3"].Int());
}

// Kinds with a count of 0 are dropped, so "1;4|2;0|3;2" equals "1;4|3;2". Submit relies on this
// when it compares what he sent with a recipe.
std::map<int32_t, int32_t> Pieces(const std::string& materials) {
    std::map<int32_t, int32_t> pieces;
    for (const auto& [kind, count] : ParsePairs(materials))
        if (count > 0) pieces[kind] = count;
    return pieces;
}

// No flag marks the end of a game: it is over once its "end", in milliseconds, has passed, and its
// data stays until the next one replaces it.
bool IsPlaying(DevPlayer& player, const DevValue& state) { return state["game"]["end"].Long() > player.Now(); }

// Takes the sums of this one game, while the panel's "b_i" has those of all games.
DevValue TellTitle(const DevValue& game) {
    return {{"e_t", static_cast<int32_t>(game["end"].Long() / 1000)},
            {"d", MaterialText(game["used"])},
            {"score", game["score"].Int()}};
}

// Filled orders stay in the state and are only left out here. Those that open later are sent along
// with their times.
DevValue TellGame(DevPlayer& player, const DevValue& state) {
    DevValue orders = DevValue::List();
    for (const DevValue& order : state["game"]["orders"])
        if (!order["filled"].Bool()) orders.Add(order);
    return {{"m_t", TellTeam(player, state["team"])}, {"o", orders}, {"t_i", TellTitle(state["game"])}};
}

DevValue TellFactory(DevPlayer& player, const SFSObject&) {
    constexpr double secondsToNextGame = 10;
    const DevValue& state = ActivityState(player, factoryId);
    DevValue panel{{"b_i",
                    {{"m_t", TellTeam(player, state["team"])},
                     {"r", state["left"]},
                     {"max", Rules(player)["games"]},
                     {"score", state["score"]},
                     {"d", MaterialText(state["used"])}}}};
    // Asking for the panel also sets the timer of a guest's next game. Several requests may set
    // several timers, but "factory.starts" does nothing while a game runs.
    if (IsPlaying(player, state))
        panel["g_i"] = TellGame(player, state);
    else if (IsGuest(player, state))
        player.Later(secondsToNextGame, "factory.starts");  // while he is there, his leader goes on
    return panel;
}

// "c" is the recipe of an order, which is open from "c_t" to "v_t".
void StartGame(DevPlayer& player) {
    // Doesn't check whether a game is left or still running; callers must do so first.
    const DevValue& rules = Rules(player);
    DevValue& state = ActivityState(player, factoryId);
    const int32_t now = static_cast<int32_t>(player.Now() / 1000), every = rules["orderEvery"].Int();
    DevValue recipes = rules["orders"], orders = DevValue::List();
    // Needs an "orderEvery" above 0 and at least one recipe. With 60 seconds and an order every
    // 20, i runs from 0 to 2, and the orders open after 0, 0 and 20 seconds.
    for (int32_t i = 0; i * every < rules["seconds"].Int(); ++i) {
        const int32_t start = now + std::max(i - 1, 0) * every;  // two come at once
        // Recipes are used in turn: with three of them, the order with id 4 has the first one
        // again.
        orders.Add(recipes.At(i % recipes.Size())
                       .With({{"id", i + 1}, {"c_t", start}, {"v_t", start + rules["orderLasts"].Int()}}));
    }
    // If the event ends 40 seconds from now, a game of 60 seconds is cut to 40.
    const int64_t eventEnd = RunningActivity(player, factoryId)["endTime"].Long() / 1000;  // then orders are refused
    state["left"] -= 1;
    // The end is a full second, as the client knows no other: it asks for the factory as soon as its game is over.
    state["game"] = {{"end", std::min(now + rules["seconds"].Long(), eventEnd) * 1000}, {"orders", orders}};
    player.Raise("deed", {{"kind", "factoryGame"}, {"count", 1}});
    player.Push("push.c_f.finish.start", {{"g_i", TellGame(player, state)}});
    // The end goes along to identify the game, so that a late timer can't work in the next one.
    player.Later(secondsOfFirstOrder, "factory.partner", {{"game", state["game"]["end"]}});
}

// The order must be a reference into the state's own list, as OpenOrder returns it, or the mark
// would be lost and the order could be filled again.
void FillOrder(DevPlayer& player, DevValue& order) {
    DevValue& state = ActivityState(player, factoryId);
    order["filled"] = true;
    // The totals and the present game are summed alike: a recipe of "1;2|3;1" adds 2 to kind 1 and
    // 1 to kind 3 in both.
    for (DevValue* sums : {&state, &state["game"]}) {
        (*sums)["score"] += order["score"].Int();
        for (const auto& [kind, count] : Pieces(order["c"].Text())) (*sums)["used"][std::to_string(kind)] += count;
    }
    // Sent after the sums, as TellTitle reads the new score from them. Submit's own reply has no
    // figures.
    player.Push("push.c_f.finish.order", {{"info", {{"id", order["id"]}, {"t_i", TellTitle(state["game"])}}}});
    player.Raise("deed", {{"kind", "chocolate"}, {"count", 1}});
}

// The open order that fits; of several the one that runs out first.
DevValue* OpenOrder(DevPlayer& player, const std::function<bool(const DevValue&)>& fits) {
    DevValue& state = ActivityState(player, factoryId);
    const int64_t now = player.Now() / 1000;
    if (!IsPlaying(player, state)) return nullptr;
    // Orders are listed by their start and all last equally long, so the first that fits is also
    // the first to run out. One that opens at 1000 and lasts 30 seconds can be filled from 1000 to
    // 1029.
    for (DevValue& order : state["game"]["orders"])
        if (!order["filled"].Bool() && order["c_t"].Long() <= now && now < order["v_t"].Long() && fits(order))
            return &order;
    return nullptr;
}

DevValue Submit(DevPlayer& player, const SFSObject& body) {
    const std::map<int32_t, int32_t> pieces = Pieces(body.GetUtfString("c"));
    // The pieces must match a recipe exactly, in whatever sequence they were sent. He names no
    // order, and a mismatch is answered with a false "is_r", not an error.
    DevValue* order = OpenOrder(player, [&](const DevValue& each) { return Pieces(each["c"].Text()) == pieces; });
    if (order) FillOrder(player, *order);
    return {{"is_r", order != nullptr}};
}

void PartnerWorks(DevPlayer& player, const DevValue& data) {
    if (!IsActivityRunning(player, factoryId)) return;
    const DevValue& state = ActivityState(player, factoryId);
    // Ends the chain of timers once the game is over or another has begun.
    if (state["game"]["end"] != data["game"] || !IsPlaying(player, state)) return;
    // If no order is open he skips this turn, but the next one is still set. His turns come 20, 45
    // and 70 seconds after the start, as long as the game lasts.
    if (DevValue* order = OpenOrder(player, [](const DevValue&) { return true; })) FillOrder(player, *order);
    player.Later(secondsOfAnOrder, "factory.partner", data);
}

// ---- quests ----

DevValue TellQuests(DevPlayer& player) {
    DevValue quests = DevValue::List();
    for (const DevValue& task : DevTasks::Of(player, factoryId))
        quests.Add({{"id", task["id"].Text()},
                    {"des", task["des"]},
                    {"execution", task["goal"]},
                    {"progress", task["num"]},
                    {"status", task["state"]},
                    {"param", DevValue::List({task["goal"]}, SFSType::IntArray)},
                    {"rwd", task["reward"]}});
    return quests;
}

// Once a day an ally looks for a partner in the chat.
void CallPartners(DevPlayer& player, const DevValue& data) {
    // OpenTeams reads this to list the caller first; a later caller replaces him.
    ActivityState(player, factoryId)["caller"] = data["by"];
    player.Raise("chat.answer", {{"type", Chat::EnumChannelType::Alliance},
                                 {"uid", data["by"]},
                                 {"msg", Rules(player)["call"]},
                                 {"post", Chat::POST_TYPE_VALENTINE2021}});
}

DevValue Start(DevPlayer& player, const SFSObject&) {
    const DevValue& state = ActivityState(player, factoryId);
    // A guest fails here even with a full team, since the leader's uid isn't his.
    if (state["team"]["leader"].Text() != player.GameUid || state["team"]["member"].Text().empty())
        throw DevError("adventure_no_team");
    if (state["left"].Int() < 1 || IsPlaying(player, state)) throw DevError("rts_personal_boss_nocount");
    StartGame(player);
    return DevValue::Object();
}

}  // namespace Factory
}  // namespace

void AddValentineFactoryHandlers(DevServer& server) {
    using namespace Factory;
    server.Handle("chocolate.factory.panel", TellFactory);
    server.Handle("chocolate.factory.team.list", OpenTeams);
    server.Handle("chocolate.factory.join", Join);
    server.Handle("chocolate.factory.out", [](DevPlayer& player, const SFSObject&) {
        // Only the team is cleared, so a running game keeps its orders. A "factory.starts" still
        // on its way finds no guest and does nothing.
        ChangeTeam(player, DevValue::Object());
        return DevValue::Object();
    });
    server.Handle("chocolate.factory.start", Start);
    server.Handle("chocolate.factory.submit", Submit);
    server.Handle("chocolate.factory.task",
                  [](DevPlayer& player, const SFSObject&) -> DevValue { return {{"task_info", TellQuests(player)}}; });
    server.Handle("chocolate.factory.task.reward", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        // Claimed before the quests are told, so that the reply shows the new status.
        const DevValue rewards = DevTasks::Claim(player, factoryId, DevValue(body.GetUtfString("id")));
        return {{"ra", rewards}, {"task_info", TellQuests(player)}};
    });
    server.On("factory.joins", TakeSeat);
    server.On("factory.calls", CallPartners);
    server.On("factory.partner", PartnerWorks);
    server.On("factory.starts", [](DevPlayer& player, const DevValue&) {
        if (!IsActivityRunning(player, factoryId)) return;
        const DevValue& state = ActivityState(player, factoryId);
        // Tests much the same as Start does, but without an error, since no request waits for an
        // answer.
        if (IsGuest(player, state) && state["left"].Int() > 0 && !IsPlaying(player, state)) StartGame(player);
    });
    // One answer is enough, as a team has a single free seat, which TakeSeat fills.
    DevNeighbours::AnswerCalls(server, factoryId, Chat::POST_TYPE_VALENTINE2021, "factory.joins", {.count = 1});
    DevNeighbours::ActEachDay(server, factoryId, "factory.calls", {.after = 25, .areAllies = true});
}
