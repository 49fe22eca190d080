// The jigsaw. The server measures the time of each game. Players who have solved all pictures are ranked by the sum.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

constexpr int32_t jigsawId = 57200, jigsawPictures = 3;

const DevValue& JigsawRules(DevPlayer& player) { return player.Kingdom()["jigsaw"]; }

DevValue JigsawPanel(DevPlayer& player) {
    const DevValue& state = ActivityState(player, jigsawId);
    return {{"my_times", state["plays"]}, {"limit_times", JigsawRules(player)["plays"]}, {"details", state["records"]}};
}

DevValue StartJigsaw(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, jigsawId);
    const int32_t picture = body.GetInt("id");
    if (picture < 0 || picture >= jigsawPictures || state["plays"].Int() >= JigsawRules(player)["plays"].Int())
        throw DevError(claimedAlready);
    state["plays"] += 1;
    state["game"] = {{"id", picture}, {"since", player.Now()}};
    return JigsawPanel(player);
}

DevValue EndJigsaw(DevPlayer& player, const SFSObject& body) {
    constexpr int32_t fastSeconds = 600;
    DevValue& state = ActivityState(player, jigsawId);
    const DevValue game = std::exchange(state["game"], {});
    if (game.IsNone() || game["id"] != body.GetInt("id")) throw DevError(claimedAlready);
    const auto used = static_cast<int32_t>(std::max<int64_t>((player.Now() - game["since"].Long()) / 1000, 1));
    DevValue& record = state["records"].Ensure("id", game["id"]);
    const bool isRecord = record["use"].IsNone() || used < record["use"].Int();
    if (isRecord) record["use"] = used;
    player.Raise("deed", {{"kind", "jigsaw"}, {"count", 1}});
    if (used <= fastSeconds) player.Raise("deed", {{"kind", "jigsawFast"}, {"count", 1}});
    return JigsawPanel(player).With({{"use", used},
                                     {"broken", int32_t{isRecord}},
                                     {"ra", player.Give(FromRecords(JigsawRules(player)["rewards"]))}});
}

int64_t JigsawTime(DevPlayer& player) {
    constexpr int64_t fastest = 500, slowest = 3000;  // seconds
    if (player.IsNeighbour()) return NeighbourTime(player, jigsawId, fastest, slowest);
    const DevValue& records = ActivityRecord(player, jigsawId)["records"];
    int64_t sum = 0;
    for (const DevValue& record : records) sum += record["use"].Long();
    return records.Size() == jigsawPictures ? sum : 0;
}

}  // namespace

void AddJigsawHandlers(DevServer& server) {
    server.Handle("jigsaw.puzzle.panel", [](DevPlayer& player, const SFSObject&) { return JigsawPanel(player); });
    server.Handle("jigsaw.puzzle.start", StartJigsaw);
    server.Handle("jigsaw.puzzle.end", AsIfRunning(jigsawId, EndJigsaw));
    server.Handle("jigsaw.puzzle.mission.info",
                  [](DevPlayer& player, const SFSObject&) { return DevTasks::Missions(player, jigsawId); });
    server.Handle("jigsaw.puzzle.mission.reward", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        const DevValue rewards = DevTasks::Claim(player, jigsawId, body.GetUtfString("id"));
        return DevTasks::Missions(player, jigsawId).With({{"ra", rewards}});
    });
    OnActivityLogin(server, jigsawId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        if (state["plays"].Int() < JigsawRules(player)["plays"].Int()) element["bulb"] = true;
    });
    DevRankings::RankPlayers(server, jigsawId, "jigsaw.puzzle.rank", [](DevPlayer& player) {
        return DevRankings::WithRewards(FastestOf(player, JigsawTime), JigsawRules(player)["rankRewards"]);
    });
}
