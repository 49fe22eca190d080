// The quiz about heroes. The time of a game counts when all its answers were right, and only "nums" games a day count
// for the tasks.
#include "config/combat/HeroTables.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/DevTasks.h"
#include "engine/core/Random.h"

namespace {

constexpr int32_t heroGuessId = 57213;

DevValue GuessQuestion(int32_t id, int32_t heroId, std::vector<int32_t> heroes) {
    constexpr size_t wrongAnswers = 3;
    std::erase(heroes, heroId);
    Random::Shuffle(heroes);
    heroes.resize(std::min(heroes.size(), wrongAnswers));
    const int32_t correct = Random::Range(0, static_cast<int32_t>(heroes.size()) + 1);
    heroes.insert(heroes.begin() + correct, heroId);
    std::string names;
    for (int32_t hero : heroes) names += (names.empty() ? "HeroName_" : "|HeroName_") + std::to_string(hero);
    return {{"id", id}, {"hero_id", std::to_string(heroId)}, {"select_info", names}, {"correct", correct}};
}

DevValue StartGuessing(DevPlayer& player, const SFSObject&) {
    constexpr int32_t questions = 5;
    constexpr float curtainSeconds = 6;
    std::vector<int32_t> heroes;
    for (const HeroConfigLine& row : HeroConfig::DataList())
        if (row.Display) heroes.push_back(row.Id);
    Random::Shuffle(heroes);  // so that each question asks for another one
    DevValue& state = ActivityState(player, heroGuessId);
    state["countsForTasks"] =
        DevTasks::Today(player, state)["games"].Int() < RunningActivity(player, heroGuessId)["nums"].Int();
    state["questions"] = DevValue::List();
    state["right"] = 0;
    state["since"] = player.Now();
    for (int32_t id = 1; id <= questions; ++id) state["questions"].Add(GuessQuestion(id, heroes.at(id - 1), heroes));
    return {{"questions", state["questions"]}, {"speed", curtainSeconds}};
}

// Each question counts once; with the last one comes the time. A game counts for the day from its first answer on: he
// has to begin again if the client was still downloading the heroes.
DevValue AnswerGuess(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, heroGuessId);
    const auto count = [&](const char* deed) {
        if (state["countsForTasks"].Bool()) player.Raise("deed", {{"kind", deed}, {"count", 1}});
    };
    const DevValue question = state["questions"].Get("id", body.GetInt("id"));
    state["questions"].RemoveWhere("id", question["id"]);
    if (question["id"] == 1) DevTasks::Today(player, state)["games"] += 1;
    if (question["correct"] == body.GetInt("as")) {
        state["right"] += 1;
        count("guessedRight");
    }
    // Only the last answer has the client's time, and our own counts.
    if (!body.ContainsKey("use")) return DevValue::Object();
    count("guessGame");
    const auto used = static_cast<int32_t>(std::max<int64_t>(player.Now() - state["since"].Long(), 1));
    // The last question's id is how many there were.
    if (state["questions"].Size() == 0 && state["right"].Int() == question["id"].Int() &&
        (state["best"].IsNone() || used < state["best"].Int()))
        state["best"] = used;
    return {{"correct", state["right"]}, {"use", used}};
}

int64_t GuessTime(DevPlayer& player) {
    constexpr int64_t fastest = 20'000, slowest = 90'000;  // milliseconds
    if (player.IsNeighbour()) return NeighbourTime(player, heroGuessId, fastest, slowest);
    return ActivityRecord(player, heroGuessId)["best"].Long();
}

}  // namespace

void AddHeroGuessHandlers(DevServer& server) {
    server.Handle("hero.guess.task.info",
                  [](DevPlayer& player, const SFSObject&) { return DevTasks::Missions(player, heroGuessId); });
    server.Handle("hero.guess.task.reward", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        const DevValue rewards = DevTasks::Claim(player, heroGuessId, body.GetUtfString("id"));
        return DevTasks::Missions(player, heroGuessId).With({{"ra", rewards}});
    });
    server.Handle("hero.guess.start", StartGuessing);
    server.Handle("hero.guess.answer", AsIfRunning(heroGuessId, AnswerGuess));
    DevRankings::RankPlayers(server, heroGuessId, "hero.guess.rank", [](DevPlayer& player) {
        return DevRankings::WithRewards(FastestOf(player, GuessTime), player.Kingdom()["heroGuess"]["rankRewards"]);
    });
}
