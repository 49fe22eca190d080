// The Brick tower: each pass is a battle against heroes, and its best result is kept.

#include "battle/flow/BattleGameTypes.h"
#include "battle/flow/RTSCommandString.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/battle/CampaignModes.h"
#include "devserver/features/battle/DevBattles.h"

namespace {
namespace BrickTowers {

// A pass that isn't open yet is told to the client as -1, which keeps it apart from 0, an open
// pass without a star.
constexpr int32_t eventId = 57165, passes = 8, locked = -1;
constexpr int32_t firstLevel = 9200;  // the battle of pass 1 is 9201

const DevValue& Rules(DevPlayer& player) { return player.Kingdom()["brickTower"]; }
// Goes through ActivityState, so use it only while the event runs. TotalTime, the ranking and
// BrickTowerRecord read ActivityRecord instead.
DevValue& Result(DevPlayer& player, int32_t pass) {
    return ActivityState(player, eventId)["passes"][std::to_string(pass)];
}

// Pass 1 is open from the start, each other one as soon as the pass before it has a star. With
// stars on passes 1 and 2 only, pass 3 gives 0 and passes 4 to 8 give -1.
int32_t StarsOf(DevPlayer& player, int32_t pass) {
    const bool isOpen = pass == 1 || Result(player, pass - 1)["star"].Int() > 0;
    return isOpen ? Result(player, pass)["star"].Int() : locked;
}

// Invented for neighbours. The weak ones don't get through all passes.
int64_t TotalTime(DevPlayer& player) {
    constexpr int64_t fastest = 400, slowest = 900, neededStrength = 500'000;
    // A neighbour whose rating isn't above 0 gets no time at all.
    if (player.IsNeighbour())
        return NeighbourRating(player, neededStrength) > 0 ? NeighbourTime(player, eventId, fastest, slowest) : 0;
    const DevValue& results = ActivityRecord(player, eventId)["passes"];
    // A pass that he hasn't won adds 0, so times of 60 and 75 for the first two passes give 135.
    int64_t seconds = 0;
    for (int32_t pass = 1; pass <= passes; ++pass) seconds += results[std::to_string(pass)]["time"].Long();
    return seconds;
}

DevValue Panel(DevPlayer& player, const SFSObject&) {
    DevValue stars = DevValue::List();
    for (int32_t pass = 1; pass <= passes; ++pass)
        stars.Add({{"id", std::to_string(pass)}, {"st", StarsOf(player, pass)}});
    return {{"a_t", static_cast<int32_t>(TotalTime(player))}, {"ls", stars}};
}

DevValue Detail(DevPlayer& player, const SFSObject& body) {
    const int32_t pass = body.EnsureGetUtfStringAsInt("id", 0);
    if (pass < 1 || pass > passes) throw DevError("rts_battle_unknown_type");
    const DevValue& rules = Rules(player);
    const auto stronger = static_cast<float>(BrickTowerBonus(player, firstLevel + pass));
    // The strategies repeat if there are fewer than passes: with 3 of them, pass 4 takes (4 - 1) %
    // 3 = 0, the first one again.
    DevValue strategies = rules["strategies"];
    return {{"rts_id", std::to_string(firstLevel + pass)},
            {"heros", DevBattles::EnemiesOf(player, firstLevel + pass)},
            {"rwd", rules["stars"]},
            {"s", strategies.At((pass - 1) % strategies.Size())},
            {"e", 20.0f},     // by how many percent the strategy "s" strengthens him
            {"a", stronger},  // the enemies' attack and life, likewise
            {"h", stronger},
            {"des", "brick_tower_strategy"},
            {"time", Result(player, pass)["time"].Int()},
            {"st", StarsOf(player, pass)},
            {"pass_time", rules["seconds"]},
            {"l_n", rules["heroes"]}};
}

// Among those who have won all passes, the fastest ranks first.
DevValue RankTowers(DevPlayer& player) {
    const auto timeOfAll = [](DevPlayer& each) {
        // The star of the last pass stands for all of them. Without this check, a sum over fewer
        // passes would look like a faster climb.
        const bool hasWonAll =
            each.IsNeighbour() || ActivityRecord(each, eventId)["passes"][std::to_string(passes)]["star"].Int() > 0;
        return hasWonAll ? TotalTime(each) : 0;
    };
    return DevRankings::WithRewards(FastestOf(player, timeOfAll), Rules(player)["ranks"]);
}

}  // namespace BrickTowers
}  // namespace

int32_t BrickTowerBonus(DevPlayer& player, int32_t level) {
    using namespace BrickTowers;
    // Levels other than 9201 to 9208 get no bonus, and neither does pass 1. With a
    // "strongerByPass" of 5, pass 3 gives (3 - 1) * 5 = 10.
    const int32_t pass = level - firstLevel;
    return pass >= 1 && pass <= passes ? (pass - 1) * Rules(player)["strongerByPass"].Int() : 0;
}

DevValue BrickTowerRecord(DevPlayer& player) {
    using namespace BrickTowers;
    const DevValue& results = ActivityRecord(player, eventId)["passes"];
    // Counts without a gap from pass 1: stars on passes 1, 2 and 4 give 2.
    int32_t highest = 0;
    while (highest < passes && results[std::to_string(highest + 1)]["star"].Int() > 0) ++highest;
    return {{"h_p", highest}, {"u_t", static_cast<int32_t>(TotalTime(player))}};
}

// Rewards only stars that are new to him.
DevValue BrickTowerReward(DevPlayer& player, const SFSObject& result) {
    using namespace BrickTowers;
    if (result.EnsureGetInt("type") != static_cast<int32_t>(EnumRTSGameLevelValue::RTS_Enemy_Battle_Type)) return {};
    if (!IsActivityRunning(player, eventId)) return DevValue::List();  // it ended during the fight
    const int32_t pass = DevBattles::LevelOf(result) - firstLevel;
    DevValue& best = Result(player, pass);
    DevValue reward = DevValue::List(), stars = Rules(player)["stars"];
    // A victory counts for at least one star, and for no more than there are rows of rewards.
    const int32_t before = best["star"].Int(), won = std::clamp(result.EnsureGetInt("star"), 1, stars.Size());
    // Row 0 belongs to the first star. Going from 1 star to 3 adds rows 1 and 2; a result that is
    // no better than before adds nothing.
    for (int32_t star = before; star < won; ++star)
        for (const DevValue& each : stars.At(star)) reward.Add(each);
    const int32_t time = result.EnsureGetInt("time");
    // Stars and time are improved separately and may come from different fights. The first victory
    // takes its time as it is, because the minimum with an unset time would be 0. Later, 95
    // seconds after 80 leave 80.
    best = {{"star", std::max(before, won)}, {"time", before > 0 ? std::min(best["time"].Int(), time) : time}};
    return reward;
}

void AddBrickTowerHandlers(DevServer& server) {
    server.Handle("rts.new.year.tower.panel.info", BrickTowers::Panel);
    server.Handle("rts.new.year.tower.level.detail", BrickTowers::Detail);
    DevRankings::RankPlayers(server, BrickTowers::eventId, "rts.new.year.tower.personal.rank", BrickTowers::RankTowers);
}
