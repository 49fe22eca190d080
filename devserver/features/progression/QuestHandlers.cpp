// Quests, chapters, the day's quests and achievements. DevTasks.h describes their goals.

#include "config/general/QuestTables.h"
#include "config/types/BuildingType.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "engine/text/Parse.h"

namespace {
namespace Quests {

using enum DevTasks::State;
using DevTasks::State;

DevValue& QuestRules(DevPlayer& player) { return player.Kingdom()["quests"]; }
// Main quests and achievements note their claims in the same "taken" list, so their ids must not
// overlap.
DevValue& QuestsOf(DevPlayer& player) { return player.Kept["quests"]; }
bool IsTaken(DevPlayer& player, int32_t id) { return QuestsOf(player)["taken"].Contains(id); }

DevValue ProgressRecord(DevPlayer& player, int32_t id, const DevValue& rule, int32_t goal) {
    // Capped while it still has 64 bits, so that a huge count can't overflow the 32 bits sent.
    // With a goal of 10, a measure of 37 becomes 10 and the task is complete. A task whose reward
    // was taken keeps showing its full goal, even if the measure has dropped since.
    const auto count =
        static_cast<int32_t>(std::min<int64_t>(DevTasks::Measure(player, rule, QuestsOf(player)["deeds"]), goal));
    State state = count == goal ? Complete : Running;
    if (IsTaken(player, id)) state = Taken;
    return {{"id", std::to_string(id)}, {"num", state == Taken ? goal : count}, {"state", state}};
}

// Stores what he is sent, and returns the part that is new.
DevValue ChangesIn(DevValue& lastTold, const DevValue& present) {
    DevValue changes = DevValue::List();
    for (const DevValue& each : present) {
        // Only "num" and "state" are compared, so a changed reward alone isn't news, and neither
        // is a record that has vanished. The old list must stay in place until the loop ends, as
        // lastRecord points into it.
        const DevValue* lastRecord = lastTold.Find("id", each["id"]);
        if (!lastRecord || (*lastRecord)["num"] != each["num"] || (*lastRecord)["state"] != each["state"])
            changes.Add(each);
    }
    lastTold = present;
    return changes;
}

// ---- main quests and chapters ----

std::vector<int32_t> TasksOfChapter(DevPlayer& player) {
    // Behind the last chapter there is no row; the empty list then means that no chapter is open.
    const auto row = Quest_Chapter_NewmonsterConfig::GetDataById(QuestsOf(player)["chapter"].Int());
    return row ? ParseNumbers(row->Quest, ';') : std::vector<int32_t>();
}

DevValue TaskRecord(DevPlayer& player, const DevValue& rule) {
    return ProgressRecord(player, rule["id"].Int(), rule, rule["goal"].Int())
        .With({{"p2", rule["goal"]}, {"reward", rule["reward"]}});
}

// True for a task that was added later, before some whose reward he has already taken.
bool HasTakenNext(DevPlayer& player, int32_t id) {
    const DevValue* nextQuest = QuestRules(player)["main"].Find("after", id);
    return nextQuest && IsTaken(player, (*nextQuest)["id"].Int());
}

// The tasks of the present chapter; and of the tasks outside of chapters those whose predecessor's reward was taken.
DevValue CurrentTasks(DevPlayer& player) {
    const std::vector<int32_t> ofChapter = TasksOfChapter(player);
    DevValue tasks = DevValue::List();
    for (const DevValue& rule : QuestRules(player)["main"]) {
        const int32_t id = rule["id"].Int();
        // Tasks of a chapter are due all at once. Others form chains: one without "after" is due
        // from the start, the rest once the reward of the one before was taken.
        const bool isDue = rule["inChapter"].Bool() ? std::ranges::count(ofChapter, id) > 0
                                                    : !rule.Has("after") || IsTaken(player, rule["after"].Int());
        if (isDue && !IsTaken(player, id) && !HasTakenNext(player, id)) tasks.Add(TaskRecord(player, rule));
    }
    return tasks;
}

DevValue ChapterRecord(DevPlayer& player) {
    const int32_t id = QuestsOf(player)["chapter"].Int();
    const auto row = Quest_Chapter_NewmonsterConfig::GetDataById(id);
    DevValue claimedTasks = DevValue::List();
    // CurrentTasks leaves out what was claimed, so the chapter's claimed tasks are gathered here.
    for (int32_t task : TasksOfChapter(player))
        if (IsTaken(player, task)) claimedTasks.Add(TaskRecord(player, QuestRules(player)["main"].Get("id", task)));
    return {{"qcid", id},
            {"ulv", row ? row->Unlock_Lv : 0},
            {"qcMax", Quest_Chapter_NewmonsterConfig::DataCount()},
            {"qcRewardGot", false},  // the next chapter begins as soon as the reward is taken
            {"qcRewardTask", claimedTasks},
            {"qcReward", row ? QuestRules(player)["chapters"].Get("id", id)["reward"] : DevValue::List()}};
}

DevValue TakeReward(DevPlayer& player, const DevValue& task) {
    // The state must come from a freshly made record, as from CurrentTasks or CurrentAchievements,
    // never from the client. The id is noted before the reward is given, so whatever Give sets off
    // already finds the task taken.
    if (task["state"].Int() != Complete) throw DevError("quest_not_complete");
    QuestsOf(player)["taken"].Add(task["id"].Int());
    return player.Give(FromRecords(task["reward"]));
}

DevValue ClaimTask(DevPlayer& player, const SFSObject& body) {
    // Searches only tasks that are due and unclaimed, so an id can't be claimed twice.
    return {{"reward", TakeReward(player, CurrentTasks(player).Get("id", body.GetUtfString("id")))}};
}

// Also pays the unclaimed rewards of the chapter's tasks.
DevValue ClaimChapter(DevPlayer& player, const SFSObject& body) {
    const std::vector<int32_t> ids = TasksOfChapter(player);
    // The number must be that of the present chapter. Since it moves on with the claim, the same
    // request sent again is refused.
    if (ids.empty() || body.GetInt("qcid") != QuestsOf(player)["chapter"].Int()) throw DevError("quest_not_complete");
    DevValue tasks = CurrentTasks(player), rewards = DevValue::List();
    // What remains are the chapter's tasks whose rewards still wait for him. The check for running
    // ones comes before the first payment, so that a refusal leaves everything as it was.
    tasks.RemoveIf([&](const DevValue& task) { return !std::ranges::count(ids, task["id"].Int()); });
    if (tasks.Find("state", Running)) throw DevError("quest_not_complete");
    for (DevValue& task : tasks) {
        rewards.Add(TakeReward(player, task));
        task["state"] = Taken;
    }
    // Must come before the chapter's number is raised, as ChapterRecord reads that number:
    // afterwards it would pay the next chapter's reward.
    rewards.Add(player.Give(FromRecords(ChapterRecord(player)["qcReward"])));
    QuestsOf(player)["chapter"] += 1;
    // Adds the new chapter's tasks to the answer and stores them as told, so that TellNews doesn't
    // push them once more. The record returned below is already that of the new chapter.
    for (const DevValue& task : ChangesIn(player["task"], CurrentTasks(player))) tasks.Add(task);
    return ChapterRecord(player).With({{"task", tasks}, {"rewards", rewards}});
}

// ---- the day's quests ----

DevValue& Today(DevPlayer& player) { return DevTasks::Today(player, QuestsOf(player)); }

// How often he has done it today, not counting the first `before` times.
int32_t DoneToday(DevPlayer& player, const DevValue& rule, int32_t before = 0) {
    // Below the quest's level nothing is shown as done, but the deeds themselves stay counted and
    // show up once he reaches it.
    if (player.MainLevel() < New_Daily_QuestConfig::GetDataById(rule["task_id"].Int())->Accept1) return 0;
    // The first times are subtracted before the cap: 7 deeds, 1 of them left out, and a target of
    // 5 give min(6, 5) = 5.
    return std::min(Today(player)["deeds"][rule["of"].Text()].Int() - before, rule["target_num"].Int());
}

// The quest to win new stages of the tower defence, of which there are "stages", would stay open for good once too few
// are left.
bool CanBeDone(DevPlayer& player, const DevValue& rule) {
    if (!rule.Has("stages")) return true;
    const int32_t stagesLeft = rule["stages"].Int() - player["td_info"]["m_l"].Int();
    // Stages won today have already lowered stagesLeft, so they are added again. With a target of
    // 3, one win today and two stages left, 2 + 1 is enough and the quest stays listed.
    return stagesLeft + Today(player)["deeds"][rule["of"].Text()].Int() >= rule["target_num"].Int();
}

DevValue DailyBoxes(DevPlayer& player) {
    return player.Server.Read({"kingdom", "quests"}, player.Kind)["boxes"];  // his neighbours may have others
}

DevValue TellDay(DevPlayer& player) {
    DevValue tasks = DevValue::List();
    int32_t points = 0;
    for (const DevValue& rule : QuestRules(player)["daily"]) {
        if (!CanBeDone(player, rule)) continue;
        const int32_t done = DoneToday(player, rule), times = rule["times"].Int();
        // The order of these whole-number divisions matters, as the first one drops unfinished
        // parts. With a target of 10 in 2 parts for 20 points, 7 done give 7 * 2 / 10 = 1 part,
        // and 1 * 20 / 2 = 10 points.
        points += done * times / rule["target_num"].Int() * rule["point"].Int() / times;  // in `times` equal parts
        tasks.Add(rule.Only({"task_id", "target_num", "times", "point"}).With({{"cur_num", done}}));
    }
    const DevValue day{{"u_point", points}, {"task_info", tasks}, {"reward_array", DailyBoxes(player)}};
    // Only the last opened box is kept. It is left out of the answer until there is one.
    const std::string lastBox = Today(player)["box"].Text();
    return lastBox.empty() ? day : day.With({{"u_recieve_id", lastBox}});
}

// Opens the boxes before the chosen one, too.
DevValue OpenBox(DevPlayer& player, const SFSObject& body) {
    DevValue boxes = DailyBoxes(player);
    const DevValue* lastBox = boxes.Find("id", Today(player)["box"]);
    const int32_t lastPoints = lastBox ? (*lastBox)["need_point"].Int() : 0;
    const int32_t points = boxes.Get("id", body.GetUtfString("id"))["need_point"].Int();
    // A box at or below the last opened one counts as opened, since OpenBox empties all up to the
    // chosen one. The points are worked out anew rather than taken from the client.
    if (points <= lastPoints || points > TellDay(player)["u_point"].Int()) throw DevError("quest_not_complete");
    Today(player)["box"] = body.GetUtfString("id");
    DevRewards contents;
    // If the last box needed 20 points and he picks the one for 60, those for 40 and 60 are opened
    // and the one for 20 isn't paid again.
    for (const DevValue& box : boxes)
        if (box["need_point"].Int() > lastPoints && box["need_point"].Int() <= points)
            Append(contents, FromRecords(box["info"]));
    return {{"award", player.Give(contents)}};
}

// ---- achievements ----

// Lists from each series the first step that isn't taken, or else the last one.
DevValue CurrentAchievements(DevPlayer& player) {
    constexpr int64_t never = -1;
    DevValue steps = DevValue::List();
    for (const DevValue& rule : QuestRules(player)["achievements"]) {
        const AchievementConfigLine* step = nullptr;
        // A row replaces the step found so far only while that one is taken, so the table must
        // list a series in ascending order. With only the first of three taken, the second
        // replaces it and the third can't replace the second; with all taken, the third remains.
        for (const AchievementConfigLine& row : AchievementConfig::DataList())
            if (row.Series == rule["series"].Int() && (!step || IsTaken(player, step->Id))) step = &row;
        if (!step) continue;
        const DevValue reward = AsRecords({{EnumRewardType::R_GOLD, step->Reward}});
        steps.Add(ProgressRecord(player, step->Id, rule, step->Para1)
                      .With({{"series", step->Series}, {"end", never}, {"reward", reward}}));
    }
    return steps;
}

DevValue ClaimAchievement(DevPlayer& player, const SFSObject& body) {
    // A copy, because its series is still needed after the lists have been made anew.
    const DevValue step = CurrentAchievements(player).Get("id", body.GetUtfString("id"));
    const DevValue reward = TakeReward(player, step);
    // Stores the following step as told, since the answer brings it as "next" and TellNews would
    // otherwise push it too. At the end of a series the last step stays listed as taken, so Get
    // still finds a record.
    QuestsOf(player)["told"] = CurrentAchievements(player);
    return {{"reward", reward}, {"next", QuestsOf(player)["told"].Get("series", step["series"])}};
}

// ---- actions ----

void TellNews(DevPlayer& player) {
    // After ClaimTask, the task that follows in a chain reaches the client this way, as a record
    // that the stored list doesn't have yet.
    if (const DevValue news = ChangesIn(player["task"], CurrentTasks(player)); news.Size() > 0)
        player.Push("push.task.complete", {{"task", news}});
    if (const DevValue news = ChangesIn(QuestsOf(player)["told"], CurrentAchievements(player)); news.Size() > 0)
        player.Push("push.achieve.complete", {{"achieve", news}});
}

void OnCounted(DevPlayer& player, const DevValue& deed) {
    if (const DevValue* rule = QuestRules(player)["daily"].Find("of", deed["kind"])) {
        const int32_t done = DoneToday(player, *rule);
        const DevValue progress = {{"t", (*rule)["task_id"]}, {"cn", done}, {"tn", (*rule)["target_num"]}};
        constexpr double aMoment = 0.05;  // his command's own answer comes first
        // Compares with the count before this deed, so nothing is pushed when the deed changes
        // nothing: with a target of 3, the fourth deed gives 3 both times. The same holds below
        // the quest's level, where both are 0.
        if (done != DoneToday(player, *rule, deed["count"].Int()))
            player.Server.After(aMoment, [&player, progress] {
                // The points are those at the time of the push, while the progress was fixed when
                // the deed was counted.
                player.Push("daily.task.process", TellDay(player).Only({"u_point"}).With(progress));
            });
    }
    TellNews(player);
}

void TellAtLogin(DevPlayer& player, const DevValue&) {
    const DevValue chapter = ChapterRecord(player);
    // The client expects the chapter's fields beside the player's other data, so they are copied
    // one by one instead of as a record.
    for (const std::string& key : chapter.Keys()) player[key] = chapter[key];
    // This and the next line store the lists he starts with; TellNews later pushes only what
    // differs from them.
    player["task"] = CurrentTasks(player);
    QuestsOf(player)["told"] = CurrentAchievements(player);
}

}  // namespace Quests
}  // namespace

void AddQuestHandlers(DevServer& server) {
    server.Handle("task.reward.get", Quests::ClaimTask);
    server.Handle("task.chapter.reward", Quests::ClaimChapter);
    server.Handle("task.chapter.choose", [](DevPlayer& player, const SFSObject& body) {
        // Choosing changes nothing: only the present chapter is accepted, and its record is sent
        // again.
        if (body.GetInt("id") != Quests::QuestsOf(player)["chapter"].Int()) throw DevError("quest_not_complete");
        return Quests::ChapterRecord(player);
    });
    server.Handle("get.daily.task", [](DevPlayer& player, const SFSObject&) { return Quests::TellDay(player); });
    server.Handle("get.daily.task.batch.reward", Quests::OpenBox);
    server.Handle("achieve.ls", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"list", Quests::CurrentAchievements(player)}};
    });
    server.Handle("achieve.reward", Quests::ClaimAchievement);

    server.OnGive(EnumRewardType::R_POWER, [](DevPlayer& player, const DevReward& reward) -> DevValue {
        // Adds to the power from quests so far, because SetPower is handed the new total and not
        // the gain.
        SetPower(player, "questpower", player["playerInfo"]["questpower"].Long() + reward.Count);
        return {{"value", static_cast<int32_t>(reward.Count)}};
    });

    server.On("login", Quests::TellAtLogin);
    server.On("counted", Quests::OnCounted);
    server.On("building.done", [](DevPlayer& player, const DevValue& building) {
        // The level may have opened quests of the day, for which he has already done something.
        if (building["itemId"] == EnumBuildingType::MAIN) player.Push("daily.task.process", Quests::TellDay(player));
    });
    // Also catches progress that came without a counted deed. When nothing has changed, TellNews
    // pushes nothing.
    server.On("all.done", [](DevPlayer& player, const DevValue&) { Quests::TellNews(player); });
}
