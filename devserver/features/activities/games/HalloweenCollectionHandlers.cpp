// The Halloween collection. Complete pieces score for their tab. Each is shown to him once, one of a tab at a time.
//
// Keys of a reward: "t_s" is its number in the tab, "n_s" the score that it takes, "r" whether he has taken it, and
// "ra" what it contains. Of a piece, "g_c" is the goal, "f_c" how much is done, and "r" whether it has been shown to
// him.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

constexpr int32_t collectionEventId = 57216, collectionTabs = 3;

DevValue CollectionRewardId(int32_t tab, const DevValue& reward) { return tab * 100 + reward["t_s"].Int(); }

int32_t TabScore(DevPlayer& player, int32_t tab) {
    int32_t score = 0;
    for (const DevValue& task : DevTasks::Of(player, collectionEventId))
        if (task["tab"].Int() == tab && task["state"].Int() != DevTasks::Running) score += task["score"].Int();
    return score;
}

DevValue TellCollectionRewards(DevPlayer& player, int32_t tab) {
    DevValue rewards = player.Kingdom()["halloweenCollection"];
    const DevValue& claimed = ActivityState(player, collectionEventId)["taken"];
    for (DevValue& reward : rewards) reward["r"] = claimed.Contains(CollectionRewardId(tab, reward));
    return rewards;
}

DevValue& ShownPieces(DevPlayer& player) { return ActivityState(player, collectionEventId)["settled"]; }

DevValue TellPieces(DevPlayer& player, int32_t tab) {
    const DevValue& shownPieces = ShownPieces(player);
    DevValue pieces = DevValue::List();
    for (const DevValue& task : DevTasks::Of(player, collectionEventId)) {
        if (task["tab"].Int() != tab) continue;
        // "con" is sent though it is empty: without it the client leaves the goal out of the task's text.
        pieces.Add(task.Only({"id", "i", "type", "des", "score"})
                       .With({{"g_c", task["goal"]},
                              {"f_c", task["num"]},
                              {"r", shownPieces.Contains(task["id"])},
                              {"con", DevValue::List()}}));
    }
    return pieces;
}

// The client shows the first complete piece of the tab that "r" doesn't mark yet.
void MarkNextAsShown(DevPlayer& player, int32_t tab) {
    DevValue& shownPieces = ShownPieces(player);
    for (const DevValue& task : DevTasks::Of(player, collectionEventId))
        if (task["tab"].Int() == tab && task["state"].Int() != DevTasks::Running && !shownPieces.Contains(task["id"])) {
            shownPieces.Add(task["id"]);
            return;
        }
}

DevValue CollectionPanel(DevPlayer& player, const SFSObject&) {
    DevValue tabs = DevValue::List();
    for (int32_t tab = 1; tab <= collectionTabs; ++tab) {
        tabs.Add({{"id", tab},
                  {"tab_des", "halloween_tab_" + std::to_string(tab)},
                  {"des", "halloween_tab_des_" + std::to_string(tab)},
                  {"score", TabScore(player, tab)},
                  {"tasks", TellPieces(player, tab)},
                  {"item_score", TellCollectionRewards(player, tab)}});
        MarkNextAsShown(player, tab);
    }
    return {{"tabs", tabs}};
}

bool CanTakeReward(DevPlayer& player, int32_t tab, const DevValue& reward) {
    return !reward["r"].Bool() && TabScore(player, tab) >= reward["n_s"].Int();
}

DevValue ClaimCollectionReward(DevPlayer& player, const SFSObject& body) {
    const int32_t tab = body.GetInt("tab_id");
    const DevValue rewards = TellCollectionRewards(player, tab);
    const DevValue* reward = rewards.Find("t_s", body.GetInt("task_id"));
    if (!reward || !CanTakeReward(player, tab, *reward)) throw DevError("quest_not_complete");
    ActivityState(player, collectionEventId)["taken"].Add(CollectionRewardId(tab, *reward));
    return {{"ra", player.Give(FromRecords((*reward)["ra"]))}};
}

DevRewards LeftCollectionRewards(DevPlayer& player) {
    DevRewards unclaimed;
    for (int32_t tab = 1; tab <= collectionTabs; ++tab)
        Append(unclaimed, RewardsOf(TellCollectionRewards(player, tab), "ra",
                                    [&](const DevValue& reward) { return CanTakeReward(player, tab, reward); }));
    return unclaimed;
}

}  // namespace

void AddHalloweenCollectionHandlers(DevServer& server) {
    server.Handle("halloween.collection.panel", CollectionPanel);
    server.Handle("halloween.collection.score.reward", ClaimCollectionReward);
    MailWhatIsLeft(server, collectionEventId, LeftCollectionRewards);
    OnActivityLogin(server, collectionEventId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element["display"] = !LeftCollectionRewards(player).empty();
    });
}
