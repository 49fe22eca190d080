// The maze. The client does the walking, and what it reports about buildings is kept by their place ("index") and kind:
// a won battle leaves a chest at its place, and the client needs both records. Statues are "DiaoXiang", chests
// "BaoXiang".

#include "activities/battles/maze/MazeMapModel.h"
#include "battle/flow/BattleGameTypes.h"
#include "battle/flow/RTSCommandString.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/battle/DevBattles.h"

namespace {
namespace MazeRules {

using Maze::EnumMazeMapBuildType;

// Keeps a player's maze in his activity state and answers the client's requests from it. A start
// sets the level, and requests that need a running maze go through StateInside, which refuses them
// while the level is 0. Reports about buildings end as records in "builds", from which the page
// counts what is done. A fight takes another way: TellBattle names the enemies, and the result
// comes back through the "done" event, where KeepTroops stores the troops, notes the win and puts
// up a chest. That chest then gives one buff through Choose.
constexpr int32_t mazeEvent = 57249;
constexpr int32_t firstBattle = 9000;  // the battle of level 1 is map 9001

DevValue& State(DevPlayer& player) { return ActivityState(player, mazeEvent); }

// Level 0 means that no maze is running: Reset writes it, and "maze.map.start" stores at least 1.
// Handlers come through here before they change anything, so a refused request leaves the state as
// it was.
DevValue& StateInside(DevPlayer& player) {
    DevValue& state = State(player);
    if (state["level"].Int() == 0) throw DevError("maze_not_there");
    return state;
}

// Turns x and y into the "index" under which records are kept. Panel converts the table's rows
// with the same function, so both have to agree with the index that the client sends by itself.
int32_t IndexOf(const SFSObject& body) { return Maze::MazeMapModel::CoodToIndex(body.GetInt("x"), body.GetInt("y")); }

// ---- the page ----

bool IsGone(const DevValue& state, int32_t index, EnumMazeMapBuildType kind) {
    // Place and kind together are the key, as a chest shares its index with the beaten battle.
    // KeepRecord leaves one record for such a pair, so the first match decides. A building without
    // a record counts as still standing.
    for (const DevValue& build : state["builds"])
        if (build["index"] == index && build["type"] == kind)
            return build["s"] == Maze::MazeMapBuildData::BuildStatus::Disappear;
    return false;
}

// Compares the table's rows with the stored records at each call and keeps no counter. After a
// Reset, which empties "builds", the done numbers are therefore 0 again while the totals stay.
DevValue Panel(DevPlayer& player) {
    using enum EnumMazeMapBuildType;
    const DevValue& state = State(player);
    DevValue panel{{"c_m_id", state["map"]}, {"start_map", state["level"].Int() > 0}};
    // Adds one pair of numbers, how many buildings of these kinds are gone and how many the map
    // has. With 3 such statues in the table and Disappear recorded for 2 of them, the pair is 2
    // and 3.
    const auto count = [&](const char* done, const char* all, std::initializer_list<EnumMazeMapBuildType> kinds) {
        int32_t gone = 0, whole = 0;
        for (const Rts_Maze_BuildConfigLine& row : Rts_Maze_BuildConfig::DataList()) {
            const EnumMazeMapBuildType kind{row.Build_Type};
            if (state["map"] != row.Map_Id || std::ranges::count(kinds, kind) == 0) continue;
            ++whole;
            gone += IsGone(state, Maze::MazeMapModel::CoodToIndex(row.X, row.Y), kind);
        }
        panel.Merge({{done, gone}, {all, whole}});
    };
    // The overall progress takes battles and both kinds of statue together, so each statue counts
    // here and again in the pair of its own kind. Chests count in none of the three.
    count("m_c_p", "m_t_p", {RTSBuild, DiaoXiang_1, DiaoXiang_2});
    count("dx1_c_p", "dx1_t_p", {DiaoXiang_1});
    count("dx2_c_p", "dx2_t_p", {DiaoXiang_2});
    return panel;
}

DevValue TellTasks(DevPlayer& player, const SFSObject&) { return {{"task", DevTasks::Goals(player, mazeEvent)}}; }

// He begins the same map again: our tables have only one.
DevValue Reset(DevPlayer& player, const SFSObject&) {
    // Level 0 makes StateInside refuse requests until the next start. "map" is left alone, because
    // Panel picks the table's rows by it.
    State(player).Merge({{"level", 0}, {"index", 0}});
    // The lists must go together: a battle left in "won" would bring no chest the second time, and
    // a chest left in "chosen" would refuse its buffs.
    for (const char* list : {"builds", "troops", "buffs", "won", "chosen"}) State(player)[list] = DevValue::List();
    return Panel(player);
}

// ---- inside ----

DevValue EnterMaze(DevPlayer& player, const SFSObject&) {
    // Hands back place, records, troops and buffs as last kept, so that he can go on where he left
    // off.
    const DevValue& state = StateInside(player);
    return {{"map_id", state["map"]},        {"index", state["index"]},   {"h_l", state["level"].Double()},
            {"build_info", state["builds"]}, {"troops", state["troops"]}, {"buffs", state["buffs"]}};
}

// Replaces instead of only adding, so a repeated report still leaves one record for a place and
// kind. A record of another kind at the same index stays.
void KeepRecord(DevValue& state, const DevValue& build) {
    state["builds"].RemoveIf(
        [&](const DevValue& each) { return each["index"] == build["index"] && each["type"] == build["type"]; });
    state["builds"].Add(build);
}

// Takes over what the client says of one building. Both checks have to run before the record is
// replaced, since they ask what was known until now.
DevValue KeepBuild(DevPlayer& player, const SFSObject& body) {
    using enum EnumMazeMapBuildType;
    DevValue& state = StateInside(player);
    const EnumMazeMapBuildType kind{body.GetInt("type")};
    const int32_t index = body.GetInt("index");
    const bool isGone = body.GetInt("s") == static_cast<int32_t>(Maze::MazeMapBuildData::BuildStatus::Disappear);
    // A battle building can't be reported, whatever its status, until KeepTroops has noted the win
    // at this index.
    if (kind == RTSBuild && !state["won"].Contains(index)) throw DevError("maze_not_won");
    const bool isStatue = kind == DiaoXiang_1 || kind == DiaoXiang_2;
    // Raised only when the statue changes from standing to gone, so a second report of it brings
    // no second deed. After KeepRecord, IsGone would already be true and the deed would be lost.
    if (isStatue && isGone && !IsGone(state, index, kind))
        player.Raise("deed", {{"kind", "maze.statue"}, {"count", 1}});
    KeepRecord(state, DevValue(body).Only({"type", "index", "s", "t"}));
    return DevValue::Object();
}

// The building determines the battle. The client adapts the enemies to the level of the heroes at the start ("h_l").
DevValue TellBattle(DevPlayer& player, const SFSObject& body) {
    const DevValue& state = StateInside(player);
    // Looks for the row at this place on his own map. Its level leads to the battle: Level 12
    // gives 9012, sent as text in "rts_id".
    for (const Rts_Maze_BuildConfigLine& row : Rts_Maze_BuildConfig::DataList())
        if (state["map"] == row.Map_Id && row.X == body.GetInt("x") && row.Y == body.GetInt("y")) {
            const int32_t level = firstBattle + row.Level;
            return {{"rts_id", std::to_string(level)}, {"heros", DevBattles::EnemiesOf(player, level)}};
        }
    throw DevError("maze_not_there");
}

// Works out the offers from the chest's index and the kingdom's list without storing them, so the
// info request and Choose arrive at the same ones. The list wraps round at its end: with 3 offers,
// 10 buffs and chest 28, positions 8, 9 and 0 are offered as "id" 0, 1 and 2.
std::vector<DevValue> Offers(DevPlayer& player, int32_t chest) {
    DevValue& maze = player.Kingdom()["maze"];
    std::vector<DevValue> offers;
    for (int32_t id = 0; id < maze["offers"].Int(); ++id)
        offers.push_back(maze["buffs"].At((chest + id) % maze["buffs"].Size()).With({{"id", id}}));
    return offers;
}

DevValue Choose(DevPlayer& player, const SFSObject& body) {
    DevValue& state = StateInside(player);
    const int32_t chest = IndexOf(body);
    // A chest gives one buff; a second choice is refused until Reset empties "chosen".
    if (state["chosen"].Contains(chest)) throw DevError("maze_chosen");
    // The offers are made anew here, so the request can only pick one by "id" and not bring a buff
    // of its own.
    DevValue offers = DevValue::List(Offers(player, chest));
    const DevValue& buff = offers.Get("id", body.GetInt("id"));
    // Kept apart from "builds": KeepBuild takes a chest's record without a choice, so a vanished
    // chest there doesn't prove that a buff was taken.
    state["chosen"].Add(chest);
    // The client reports it, too, unless it is closed before.
    KeepRecord(state, {{"type", EnumMazeMapBuildType::BaoXiang},
                       {"index", chest},
                       {"s", Maze::MazeMapBuildData::BuildStatus::Disappear},
                       {"t", Maze::MazeMapBuildData::BuildTrigger::Trigger}});
    return state["buffs"].Add(buff);
}

void KeepTroops(DevPlayer& player, const SFSObject& result) {
    if (!IsActivityRunning(player, mazeEvent)) return;  // it ended during the fight
    DevValue& state = StateInside(player);
    // Stored before the win is looked at, so a lost fight changes the troops as well.
    for (const SFSObject& troop : result.GetSFSObject("battle").GetSFSArray("troops").Objects())
        state["troops"].Ensure("uuid", troop.GetUtfString("uuid")) = troop;
    const int32_t index = result.GetInt("pos");
    // A second win at the same place ends here. Otherwise it would raise another deed and set a
    // chest that is already opened back to Appear.
    if (!result.GetBool("win") || state["won"].Contains(index)) return;
    // From now on KeepBuild accepts the client's report of this building.
    state["won"].Add(index);
    // A chest stands there now. The client reports both, too, unless it is closed before.
    using Build = Maze::MazeMapBuildData;
    KeepRecord(state, {{"type", EnumMazeMapBuildType::RTSBuild},
                       {"index", index},
                       {"s", Build::BuildStatus::Disappear},
                       {"t", Build::BuildTrigger::Trigger}});
    KeepRecord(state, {{"type", EnumMazeMapBuildType::BaoXiang},
                       {"index", index},
                       {"s", Build::BuildStatus::Appear},
                       {"t", Build::BuildTrigger::None}});
    player.Raise("deed", {{"kind", "maze.battle"}, {"count", 1}});
}

}  // namespace MazeRules
}  // namespace

void AddMazeHandlers(DevServer& server) {
    using namespace MazeRules;
    server.Handle("maze.activity.info", [](DevPlayer& player, const SFSObject&) { return Panel(player); });
    server.Handle("maze.activity.task.info", TellTasks);
    DevTasks::HandleClaims(server, mazeEvent, "maze.activity.task.reward", "ra");
    server.Handle("maze.map.start", [](DevPlayer& player, const SFSObject& body) {
        // At least 1, since 0 would shut him out again at once. EnterMaze sends the value back as
        // "h_l".
        State(player)["level"] = std::max(body.GetInt("h_l"), 1);
        return DevValue::Object();
    });
    server.Handle("maze.map.reset", Reset);
    server.Handle("maze.map.enter", EnterMaze);
    server.Handle("maze.map.current.position", [](DevPlayer& player, const SFSObject& body) {
        StateInside(player)["index"] = body.GetInt("index");
        return DevValue::Object();
    });
    server.Handle("maze.map.build.status", KeepBuild);
    // The client reports what he has touched, for statistics that this server doesn't keep.
    server.Handle("maze.map.build.log", [](DevPlayer&, const SFSObject&) { return DevValue::Object(); });
    server.Handle("maze.map.build.blood", [](DevPlayer& player, const SFSObject&) {
        StateInside(player)["troops"] = DevValue::List();  // a spring has healed all
        return DevValue::Object();
    });
    server.Handle("rts.maze.gamelevel.info", TellBattle);
    server.Handle("rts.maze.baoxiang.info", [](DevPlayer& player, const SFSObject& body) {
        // Called for its check alone; the offers don't depend on the state.
        StateInside(player);
        return DevValue{{"buffs", DevValue::List(Offers(player, IndexOf(body)))}};
    });
    server.Handle("rts.maze.baoxiang.choose", Choose);

    server.On("done", [](DevPlayer& player, const DevValue& done) {
        // Two filters stand before KeepTroops: the command must be this fight result, and its
        // "type" must be the maze's.
        if (done["command"].Text() != RTSCommandString::RTS_FIGHT_RESULT_CLIMBTOWER) return;
        const SFSObject body = done["body"].ToObject();
        if (body.EnsureGetInt("type") == static_cast<int32_t>(EnumRTSGameLevelValue::RTS_Maze_Type))
            KeepTroops(player, body);
    });
    // The bulb follows the tasks alone; a chest that waits in the maze doesn't light it.
    KeepBulb(server, mazeEvent, [](DevPlayer& player) { return DevTasks::HasReward(player, mazeEvent); });
    DevTasks::PushWhenDone(server, mazeEvent, "push.secret.exploration.reward");
}
