// A push of 2,000 quests, with the quest bar and the badges listening: at most ten times one plain pass over it.

#include "app/KelSystemManager.h"
#include "devserver/GameAtHome.h"
#include "engine/test/Beside.h"
#include "progression/quests/QuestSystem.h"

namespace {

void APushOfManyQuests(benchmark::State& state) {
    constexpr int32_t firstId = 900'000, count = 2'000;
    std::vector<QuestConfigLine> rows(count, QuestConfigLine{.Name = "quest_name_hq", .Type = 1, .Category = 1});
    GameAtHome game;
    QuestSystem& quests = *Systems().Quest();
    SFSArray tasks;
    for (int32_t i = 0; i < count; ++i) {
        rows[i].Id = firstId + i;
        rows[i].Order = rows[i].Order2 = 1 + i * 7919 % count;
        quests.QuestDataController.GetQuestModelFromClientXml(rows[i].Id)->ParseFromClient(rows[i]);
        SFSObject task;
        task.PutUtfString("id", std::to_string(rows[i].Id));
        task.PutInt("state", i >= count - 2);  // the badge has to look to the end
        task.PutInt("num", i % 10);
        task.PutInt("p2", 10);
        tasks.AddSFSObject(task);
    }
    SFSObject push;
    push.PutSFSArray("task", tasks);
    // Without a chapter the bar looks for the recommended quest.
    quests.ChapterQuestController.InitChapterQuest(SFSObject::FromJson(R"({"qcid": 99})"));

    Beside(
        state, [&] { quests.QuestDataController.UpdateTasksOf(push); },
        [&] {
            int64_t sum = 0;
            for (const SFSValue& task : push.GetSFSArray("task"))
                for (const SFSValue& field : task.As<SFSObject>()) sum += field.ToInt();
            benchmark::DoNotOptimize(sum);
        });
    if (quests.QuestDataController.CurrentQuestModels().Count() < count) state.SkipWithError("the quests didn't come");
}
BENCHMARK(APushOfManyQuests);

}  // namespace
