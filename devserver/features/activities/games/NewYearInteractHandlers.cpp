// Snowballs and cards for other cities. The players he greets greet him back, and others greet him by themselves.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/progression/DevNeighbours.h"

namespace {
namespace Greetings {

constexpr int32_t greetingsId = 57233;
enum Kind { SnowBall, Card };

const DevValue& Rules(DevPlayer& player) { return std::as_const(player.Kingdom())["greetings"]; }

DevValue TellCounts(DevPlayer& player, DevValue& state) {
    const DevValue& rules = Rules(player);
    const int32_t used = DevTasks::Today(player, state)["greetings"].Int();
    return rules.Only({"day_limit", "price", "least_main_lv", "title_max_length", "content_max_length"})
        .With({{"day_remain", std::max(rules["day_limit"].Int() - used, 0)}});
}

DevValue TellPanel(DevPlayer& player, const SFSObject&) {
    return TellCounts(player, ActivityState(player, greetingsId))
        .With({{"tasks", DevTasks::Missions(player, greetingsId)["mission_infos"]}});
}

// The latest first, and no more than a page or two of them.
void AddToHistory(DevPlayer& player, DevValue& history, DevPlayer& other, Kind kind, const DevValue& card) {
    constexpr int32_t maxEntries = 30;
    DevValue gifts = DevValue::List({card.With({{"time", static_cast<int32_t>(player.Now() / 1000)},
                                                {"uname", other["user"]["name"]},
                                                {"alname", other["user"]["abbr"]},
                                                {"type", kind}})});
    for (const DevValue& gift : history) gifts.Add(gift);
    gifts.Truncate(maxEntries);
    history = gifts;
}

DevValue Greet(DevPlayer& player, const SFSObject& body) {
    const DevValue& rules = Rules(player);
    DevValue& state = ActivityState(player, greetingsId);
    DevPlayer* other = player.Server.FindPlayer(body.GetUtfString("toUid"));
    if (!other || other == &player) throw DevError("113182");  // "There is none on the map now. Try again later."
    if (std::min(player.MainLevel(), other->MainLevel()) < rules["least_main_lv"].Int())
        throw DevError("server_greeting_level");
    DevValue& today = DevTasks::Today(player, state);
    if (body.GetBool("buy"))
        player.Take({{EnumRewardType::R_GOLD, rules["price"].Int()}});
    else if (today["greetings"].Int() >= rules["day_limit"].Int())
        throw DevError("server_greeting_free");
    else
        today["greetings"] += 1;

    const Kind kind = body.GetInt("type") == Card ? Card : SnowBall;
    state[kind == Card ? "cards" : "balls"] += 1;
    AddToHistory(player, state["given"], *other, kind,
                 {{"title", body.GetUtfString("title")}, {"content", body.GetUtfString("content")}});
    player.Raise("deed", {{"kind", "greeted"}, {"count", 1}});
    constexpr double secondsToAnswer = 20;
    player.Later(secondsToAnswer, "greeting.comes", {{"by", other->GameUid}, {"kind", kind}});
    return DevValue::Object();
}

void BeGreeted(DevPlayer& player, const DevValue& data) {
    if (!IsActivityRunning(player, greetingsId)) return;
    DevValue& state = ActivityState(player, greetingsId);
    state["turn"] += 1;
    const int32_t greetingNumber = state["turn"].Int();
    const Kind kind = static_cast<Kind>(data.Has("kind") ? data["kind"].Int() : greetingNumber % 2);
    DevValue cards = Rules(player)["cards"];
    AddToHistory(player, state["received"], player.Server.Player(data["by"].Text()), kind,
                 kind == Card ? cards.At(greetingNumber % cards.Size()) : DevValue::Object());
    player.Raise("deed", {{"kind", "wasGreeted"}, {"count", 1}});
}

DevValue RankingBy(DevPlayer& player, const char* count) {
    const auto scoreOf = [count](DevPlayer& each) {
        return ScoreIn(each, greetingsId, count, std::string_view(count) == "cards" ? 900'000 : 500'000);
    };
    return DevRankings::WithRewards(RankingOf(player, scoreOf), Rules(player)["rankRewards"]);
}

DevValue TellRanks(DevPlayer& player, const SFSObject&) {
    const DevValue& state = ActivityState(player, greetingsId);
    return {{"s", {{"self_score", state["balls"].Long()}, {"totalRankReward", RankingBy(player, "balls")}}},
            {"c", {{"self_score", state["cards"].Long()}, {"totalRankReward", RankingBy(player, "cards")}}}};
}

}  // namespace Greetings
}  // namespace

void AddNewYearInteractHandlers(DevServer& server) {
    using namespace Greetings;
    server.Handle("new.year.interaction.panel", TellPanel);
    server.Handle("new.year.interaction.send.gift", Greet);
    server.Handle("new.year.interaction.rank", TellRanks);
    server.Handle("new.year.interaction.gift.record", [](DevPlayer& player, const SFSObject&) -> DevValue {
        const DevValue& state = ActivityState(player, greetingsId);
        return {{"r", state["received"]}, {"s", state["given"]}};
    });
    DevTasks::HandleClaims(server, greetingsId, "new.year.interaction.task.reward", "ra");
    server.On("greeting.comes", BeGreeted);
    DevTasks::PushWhenDone(server, greetingsId, "new.year.interaction.task.complete");
    for (const char* count : {"balls", "cards"})
        DevRankings::PayRanks(server, greetingsId, [count](DevPlayer& player) { return RankingBy(player, count); });
    const auto onLogin = [](DevPlayer& player, DevValue& element, DevValue& state) {
        element.Merge(TellCounts(player, state));
        if (IsActivityRunning(player, greetingsId)) DevNeighbours::KeepBusy(player, greetingsId, "greeting.comes", 600);
    };
    OnActivityLogin(server, greetingsId, onLogin, /*alsoBefore=*/true);
}
