// The short campaign: five levels to a chapter, and a chest that fills with the time.

#include "battle/flow/BattleGameTypes.h"
#include "battle/flow/RTSCommandString.h"
#include "devserver/DevServer.h"
#include "devserver/features/battle/CampaignModes.h"

namespace {

// Runs a side campaign from two fields, "chapter" and "cur_pos", which name the next level to win.
// CheckPlugLevel refuses a battle that lies behind them and PassPlugLevel moves them on after a
// win, while the info and map replies are worked out from them. A level's id is 8000 + chapter *
// 10 + position, so 8032 is the second level of chapter 3. The chest stands apart from this: it
// pays by the time since it was last emptied.
constexpr int32_t plugLevels = 5, plugChapters = 11, firstPlugLevel = 8000;
constexpr int32_t allPlugsWon = -1;  // in place of the level that he plays

DevValue& PlugState(DevPlayer& player) { return player["rts_plug"]; }

DevValue PlugInfo(DevPlayer& player, const SFSObject&) {
    const DevValue& state = PlugState(player);
    const int32_t chapter = state["chapter"].Int();
    DevValue levels = DevValue::List();
    // "l" counts on through the chapters: chapter 3, position 2 gives (3 - 1) * 5 + 2 = 12.
    for (int32_t pos = 1; pos <= plugLevels; ++pos)
        levels.Add({{"id", firstPlugLevel + chapter * 10 + pos},
                    {"pos", pos},
                    {"l", (chapter - 1) * plugLevels + pos},
                    {"plan_level", 1},
                    {"ra", player.Kingdom()["plug"]["rewards"]}});
    return {{"cur_pos", state["cur_pos"]}, {"chapter", chapter}, {"max_pos", plugLevels}, {"plug_levels", levels}};
}

int32_t StatusOfPlugChapter(DevPlayer& player, int32_t id) {
    constexpr int32_t closed = 1, current = 2, passed = 3;
    const int32_t chapter = PlugState(player)["chapter"].Int();
    // The last chapter stays the current number after the end, so the second test is what shows it
    // as passed.
    if (id < chapter || PlugState(player)["cur_pos"].Int() == allPlugsWon) return passed;
    return id == chapter ? current : closed;
}

DevValue PlugMap(DevPlayer& player, const SFSObject&) {
    DevValue chapters = DevValue::List();
    for (int32_t id = 1; id <= plugChapters; ++id)
        chapters.Add({{"id", id},
                      {"status", StatusOfPlugChapter(player, id)},
                      {"name", "rtsplug_chapter_" + std::to_string(id)}});
    return {{"chapter", chapters}};
}

DevValue PlugChest(DevPlayer& player) {
    const DevValue& rules = player.Kingdom()["plug"];
    const int64_t since = player.Kept["plug"]["taken"].Long();
    // "type": the page shows what comes in an hour.
    return {{"type", "2"},
            {"max_time", rules["maxTime"]},
            {"reward_time", since},
            {"r_next_time", int64_t{0}},
            {"c_ra", DevValue::List(
                         {{{"award_time", since}, {"settle_rate", rules["pace"].Long()}, {"ra", rules["perUnit"]}}})}};
}

DevValue EmptyPlugChest(DevPlayer& player, const SFSObject&) {
    const DevValue& rules = player.Kingdom()["plug"];
    // "maxTime" is in seconds, "pace" in milliseconds.
    const int64_t passed = std::min(player.Now() - player.Kept["plug"]["taken"].Long(), rules["maxTime"].Long() * 1000);
    // Whole units count: with a pace of 60000, 150 seconds give 150000 / 60000 = 2. The pace must
    // not be zero.
    const int64_t units = passed / rules["pace"].Long();
    if (units < 1) throw DevError("Hang_up_5");  // "Nothing has been gathered yet."
    // The clock starts again from now, so the half unit left over in that example is dropped. This
    // comes before PlugChest, whose reply carries the new time.
    player.Kept["plug"]["taken"] = player.Now();
    return PlugChest(player).With({{"ra", player.Give(Multiplied(FromRecords(rules["perUnit"]), units))}});
}

// The client offers no levels beyond the next one.
void CheckPlugLevel(DevPlayer& player, const DevValue& battle) {
    const DevValue& state = PlugState(player);
    const int32_t level = battle["level"].Int(), pos = state["cur_pos"].Int();
    // With everything won, position 6 of chapter 11 makes 8116 the next level, so that even 8115
    // is behind it.
    const int32_t nextPos = pos == allPlugsWon ? plugLevels + 1 : pos;
    const int32_t nextLevel = firstPlugLevel + state["chapter"].Int() * 10 + nextPos;
    // PlugReward is None for levels outside this campaign, which pass unchecked here.
    if (!PlugReward(player, level).IsNone() && level < nextLevel)
        throw DevError("artsmonster_unopen_desc5");  // "There is no enemy here."
}

void PassPlugLevel(DevPlayer& player, const DevValue& battle) {
    DevValue& state = PlugState(player);
    const int32_t level = battle["level"].Int() - firstPlugLevel, chapter = state["chapter"].Int(),
                  pos = state["cur_pos"].Int();
    // Wins of other campaigns, or of another level than the next, change nothing.
    if (level != chapter * 10 + pos) return;
    if (pos < plugLevels)
        state["cur_pos"] = pos + 1;
    else if (chapter < plugChapters)
        state.Merge({{"chapter", chapter + 1}, {"cur_pos", 1}});
    else
        state["cur_pos"] = allPlugsWon;
}

}  // namespace

DevValue PlugReward(DevPlayer& player, int32_t level) {
    // 8000 + 12 * 10 = 8120, just above the last level, 8115.
    constexpr int32_t end = firstPlugLevel + (plugChapters + 1) * 10;
    return level > firstPlugLevel && level < end ? player.Kingdom()["plug"]["rewards"] : DevValue();
}

void AddPlugHandlers(DevServer& server) {
    server.On("rts.begins", CheckPlugLevel);
    server.On("rts.won", PassPlugLevel);
    server.Handle("rts.plug.get.info", PlugInfo);
    server.Handle("rts.plug.map", PlugMap);
    server.Handle("rts.plug.chest.view", [](DevPlayer& player, const SFSObject&) { return PlugChest(player); });
    server.Handle("rts.plug.chest.receive", EmptyPlugChest);
}
