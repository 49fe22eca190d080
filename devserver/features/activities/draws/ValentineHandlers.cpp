// The wheel of presents. What he has won stays on it until he has won all.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "engine/core/Random.h"

namespace {

// Runs a wheel from which each present can be won once per round, with draws earned by tasks.
// HandInWheelTask adds the draws of a task, DrawPresent spends one, and WinPresent picks the
// present and records it in "won". A full wheel is emptied by TellPresents when the page is told,
// or by CollectUnclaimedPresents between its draws, but not by DrawPresent.
constexpr int32_t presentsId = 59172;

DevValue& Presents(DevPlayer& player) { return player.Kingdom()["valentine"]; }

DevValue TellPresents(DevPlayer& player, const SFSObject&) {
    DevValue& state = ActivityState(player, presentsId);
    if (state["won"].Size() >= Presents(player).Size()) state["won"] = DevValue::List();
    DevValue prizes = DevValue::List(), tasks = DevValue::List();
    for (const DevValue& prize : Presents(player)) {
        // The id is the place in the rules, counted from 1, and "won" holds these ids. Reordering
        // the presents during a run would mark the wrong ones as won.
        const int32_t id = prizes.Size() + 1;
        prizes.Add({{"id", id}, {"type", state["won"].Contains(id)}, {"rwd", DevValue::List({prize})}});
    }
    for (const DevValue& task : DevTasks::Of(player, presentsId))
        tasks.Add(task.Only({"id", "type"})
                      .With({{"r_num", task["num"]},
                             {"a_num", task["goal"]},
                             {"status", task["state"].Int() == DevTasks::Taken}}));
    return {{"r_num", state["draws"]}, {"rwd", prizes}, {"task", tasks}};
}

DevRewards ContentsOfPresent(DevPlayer& player, int32_t id) {
    return FromRecords(DevValue::List({Presents(player).At(id - 1)}));
}

// Draws a present that the wheel still holds.
int32_t WinPresent(DevPlayer& player, DevValue& wonIds) {
    // Picks among the ids left, rather than rolling until one fits: with five presents and 1 and 3
    // won, it picks from 2, 4 and 5.
    std::vector<int32_t> presentsLeft;
    for (int32_t id = 1; id <= Presents(player).Size(); ++id)
        if (!wonIds.Contains(id)) presentsLeft.push_back(id);
    if (presentsLeft.empty()) throw DevError("valentine_day2020_not_enough");
    return wonIds.Add(presentsLeft[Random::Range(0, static_cast<int32_t>(presentsLeft.size()))]).Int();
}

DevValue DrawPresent(DevPlayer& player, const SFSObject&) {
    DevValue& state = ActivityState(player, presentsId);
    if (state["draws"].Int() < 1) throw DevError("valentine_day2020_not_enough");
    const int32_t id = WinPresent(player, state["won"]);
    // Taken after WinPresent, so that he keeps the draw when that throws because the wheel is
    // full.
    state["draws"] -= 1;
    return {{"id", id}, {"rwd", player.Give(ContentsOfPresent(player, id))}};
}

// Includes the presents of tasks that he has done, but not handed in.
DevRewards CollectUnclaimedPresents(DevPlayer& player) {
    DevValue& state = ActivityState(player, presentsId);
    // Tasks already handed in are left out, as HandInWheelTask has added their draws before.
    for (const DevValue& task : DevTasks::Of(player, presentsId))
        if (task["state"] == DevTasks::Complete) state["draws"] += task["draws"].Int();
    DevRewards presents;
    for (; state["draws"].Int() > 0; state["draws"] -= 1) {
        // Checked before each draw, as one loop may span several rounds. With five presents, four
        // won and three draws, he gets the last one, then two of a new round; without this
        // WinPresent would throw on the second.
        if (state["won"].Size() >= Presents(player).Size()) state["won"] = DevValue::List();
        Append(presents, ContentsOfPresent(player, WinPresent(player, state["won"])));
    }
    return presents;
}

DevValue HandInWheelTask(DevPlayer& player, const SFSObject& body) {
    const DevValue id = DevValue(body.GetUtfString("id")).Int();
    // Comes before the draws are added, so that a claim that throws adds none.
    DevTasks::Claim(player, presentsId, id);
    DevValue& state = ActivityState(player, presentsId);
    state["draws"] += state["tasks"].Get("id", id)["draws"].Int();
    return TellPresents(player, body);
}

}  // namespace

void AddValentineHandlers(DevServer& server) {
    server.Handle("valentine.day.2020.info", TellPresents);
    server.Handle("valentine.day.2020.lottery", DrawPresent);
    server.Handle("valentine.day.2020.task.receive", HandInWheelTask);
    MailWhatIsLeft(server, presentsId, CollectUnclaimedPresents);
    OnActivityLogin(server, presentsId, [](DevPlayer&, DevValue& element, DevValue& state) {
        // Without draws the element is left as it is, rather than set to false.
        if (state["draws"].Int() > 0) element["bulb"] = true;
    });
}
