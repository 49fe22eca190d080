// The story book. A chapter opens each day; every task counts for the reader's rewards, too.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

constexpr int32_t storyBookId = 57179, storyBookChapters = 7;

int64_t OpeningOfChapter(DevPlayer& player, int32_t page) {
    return RunningActivity(player, storyBookId)["startTime"].Long() + (page - 1) * DayMs;
}

bool IsInOpenChapter(DevPlayer& player, const DevValue& taskId) {
    const DevValue* task = ActivityRecord(player, storyBookId)["tasks"].Find("id", taskId);
    return task && OpeningOfChapter(player, (*task)["page"].Int()) <= player.Now();
}

int32_t FinishedBookTasks(const DevValue& tasks) {
    return static_cast<int32_t>(
        std::ranges::count_if(tasks, [](const DevValue& task) { return task["state"] != DevTasks::Running; }));
}

// The client counts them like this: cells of the privilege count only for players who have it.
DevValue ReaderCells(DevPlayer& player) {
    const DevValue& book = ActivityState(player, storyBookId);
    const int32_t finished = FinishedBookTasks(DevTasks::Of(player, storyBookId));
    DevValue cells = book["cells"];
    for (DevValue& cell : cells)
        cell["can_reward"] =
            finished >= cell["com_count"].Int() && (book["privilege"].Bool() || !cell["need_privilege"].Bool());
    return cells;
}

// A task of an open chapter brings a reward; for readers, tasks of closed chapters count already.
bool HasBookReward(DevPlayer& player) {
    const DevValue tasks = DevTasks::Of(player, storyBookId), cells = ReaderCells(player);
    return std::ranges::any_of(tasks,
                               [&](const DevValue& task) {
                                   return task["state"] == DevTasks::Complete && IsInOpenChapter(player, task["id"]);
                               }) ||
           std::ranges::any_of(
               cells, [](const DevValue& cell) { return cell["can_reward"].Bool() && !cell["al_get"].Bool(); });
}

DevValue OpenStoryBook(DevPlayer& player, const SFSObject&) {
    const DevValue tasks = DevTasks::Of(player, storyBookId);
    DevValue pages = DevValue::List();
    for (int32_t page = 1; page <= storyBookChapters; ++page) {
        DevValue& chapter = pages.Add({{"pn", page},
                                       {"start_time", OpeningOfChapter(player, page)},
                                       {"title", "storybook_title_" + std::to_string(page)},
                                       {"tasks", DevValue::List()}});
        for (const DevValue& task : tasks)
            if (task["page"] == page)
                chapter["tasks"].Add(task.Only({"desc", "reward"})
                                         .With({{"task_id", task["id"]},
                                                {"al_get", task["state"] == DevTasks::Taken},
                                                {"com_status", task["num"]},
                                                {"goal_status", task["goal"]}}));
    }
    return {{"have_privilege", ActivityState(player, storyBookId)["privilege"].Bool()},
            {"exchange_id", "storybook_privilege"},
            {"sum_reward", ReaderCells(player)},
            {"pages", pages}};
}

DevValue ClaimReaderReward(DevPlayer& player, const SFSObject& body) {
    constexpr int32_t all = 2;
    DevRewards rewards;
    for (const DevValue& cell : ReaderCells(player)) {
        const bool isMeant = body.GetInt("type") == all || cell["id"] == body.GetInt("id");
        if (!isMeant || !cell["can_reward"].Bool() || cell["al_get"].Bool()) continue;
        Append(rewards, FromRecords(cell["reward"]));
        ActivityState(player, storyBookId)["cells"].Get("id", cell["id"])["al_get"] = true;
    }
    if (rewards.empty()) throw DevError(claimedAlready);
    return {{"ra", player.Give(rewards)}};
}

DevValue OfferStoryBook(DevPlayer& player, const DevValue&) {
    if (ActivityState(player, storyBookId)["privilege"].Bool()) throw DevError(soldOutForNow);
    return {};
}

DevValue DeliverStoryBook(DevPlayer& player, const DevValue& pack) {
    ActivityState(player, storyBookId)["privilege"] = true;
    if (pack["late"].Bool())  // the others came at the event's end
        MailWhatIsLeft(player, storyBookId, RewardsOf(ReaderCells(player), "reward", [](const DevValue& cell) {
                           return cell["need_privilege"].Bool() && cell["can_reward"].Bool();
                       }));
    return {};
}

}  // namespace

void AddStoryBookHandlers(DevServer& server) {
    server.Handle("comicbook.open.panel", OpenStoryBook);
    server.Handle("comicbook.task.reward", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        if (!IsInOpenChapter(player, body.GetInt("task_id"))) throw DevError("quest_not_complete");
        return {{"ra", DevTasks::Claim(player, storyBookId, body.GetInt("task_id"))}};
    });
    server.Handle("comicbook.sum.reward", ClaimReaderReward);
    MailWhatIsLeft(server, storyBookId, [](DevPlayer& player) {
        return RewardsOf(ReaderCells(player), "reward",
                         [](const DevValue& cell) { return cell["can_reward"].Bool() && !cell["al_get"].Bool(); });
    });
    server.OnPack(storyBookId, {.Offer = OfferStoryBook, .Deliver = DeliverStoryBook});
    server.On("task.complete", [](DevPlayer& player, const DevValue& task) {
        if (task["activity"] == storyBookId && HasBookReward(player))
            player.Push("push.comic.book.have.reward", DevValue::Object());
    });
    OnActivityLogin(server, storyBookId,
                    [](DevPlayer& player, DevValue& element, DevValue&) { element["bulb"] = HasBookReward(player); });
    // A task may have been done before its chapter opens.
    PushAtMidnight(server, storyBookId, "push.comic.book.have.reward",
                   [](DevPlayer& player) { return HasBookReward(player) ? DevValue::Object() : DevValue(); });
}
