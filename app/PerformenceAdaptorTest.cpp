/*
 * Checks who is called in which frame, by collecting what the listeners and tasks receive in a
 * list or a sum. The tests of the adaptor make one of their own instead of using Instance(), so no
 * state passes between them, and they call LateUpdate by hand as the frame. Two tests need no
 * adaptor and use a task manager or a list of handlers alone.
 */
#include "app/PerformenceAdaptor.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(PerformenceAdaptorTest, ThoseWhoListenHearWhatChangedOnceItIsApplied) {
    const Ref<PerformenceAdaptor> adaptor = Make<PerformenceAdaptor>();
    std::vector<std::string> heard;
    const auto hear = [&](const char* state) {
        return [&heard, state](bool isOn) { heard.push_back(std::string(state) + (isOn ? " on" : " off")); };
    };
    adaptor->OnCPUStateChangeHandler.AddHandler(hear("cpu"));
    adaptor->OnMemoryStateChangeHandler.AddHandler(hear("memory"));
    adaptor->OnLogStateChangeHandler.AddHandler(hear("log"));
    adaptor->OnResolutionStateChangeHandler.AddHandler(hear("resolution"));
    adaptor->SetPerformenceTypeChange(
        [&](PerformenceType type) { heard.push_back(std::to_string(static_cast<int>(type))); }, true);
    const auto heardInFrame = [&] {
        adaptor->LateUpdate();
        return std::exchange(heard, {});
    };
    // The first 0 comes from the registration itself, the last from this LateUpdate, which applies
    // without being asked: the states go from 0 to 7, and the type from Init to High.
    EXPECT_THAT(heardInFrame(), ElementsAre("0", "cpu on", "memory on", "log on", "resolution on", "0"));

    adaptor->Apply();
    EXPECT_THAT(heardInFrame(), IsEmpty());

    // Log is 3, so 7 becomes 4, and CPU makes it 5. The listener of CPU hears nothing, as only the
    // states at the time of the comparison count.
    adaptor->SetStateOff(AnalysisState::Log);
    adaptor->SetStateOn(AnalysisState::CPU);
    EXPECT_FALSE(adaptor->HasState(AnalysisState::Log));
    adaptor->CurrentType = PerformenceType::Low;
    EXPECT_THAT(heardInFrame(), IsEmpty());
    adaptor->Apply();
    EXPECT_THAT(heardInFrame(), ElementsAre("memory off", "log off", "2"));

    adaptor->OnBattleStart();
    EXPECT_THAT(heardInFrame(), ElementsAre("0"));
    adaptor->Clear();
    adaptor->CurrentType = PerformenceType::Medium;
    adaptor->Apply();
    EXPECT_THAT(heardInFrame(), IsEmpty());
}

TEST(PerformenceAdaptorTest, ATaskComesAgainAfterItsInterval) {
    PerformenceTaskManager tasks;
    std::vector<int> frames;
    int frame = 10;
    const Ref<PerformenceTask> task = Make<PerformenceTask>(3, [&] { frames.push_back(frame); }, Make<FPSIndicator>());
    task->AddCondition([&] { return frame != 13; });
    tasks.Register(PerformenceTaskType::Fps_Indicator, task);
    tasks.Register(PerformenceTaskType::Fps_Indicator, Make<PerformenceTask>(1, [&] { frames.push_back(-1); }));
    for (; frame < 20; ++frame) tasks.TaskExecute(frame);
    // Due in 10, 13, 16 and 19. In 13 the condition keeps the handler from running, but the run is
    // counted, hence 4 below.
    EXPECT_THAT(frames, ElementsAre(10, 16, 19));
    EXPECT_EQ(task->RunFrame(), 4);

    const Ptr<FPSIndicator> kept = Cast<FPSIndicator>(task->Param);
    kept->StartTime = 5;
    tasks.ResetAll();
    // Frame 20 is only one after 19: without the reset, the interval of 3 would hold the task
    // back.
    tasks.TaskExecute(frame);
    EXPECT_EQ(frames.back(), 20);
    EXPECT_EQ(kept->StartTime, -1);
}

TEST(PerformenceAdaptorTest, ThingsAreHiddenFromADistanceOnThatFitsTheType) {
    const Ref<PerformenceAdaptor> adaptor = Make<PerformenceAdaptor>();
    std::vector<float> distances;
    adaptor->OnHideCollisionItemHandler.AddHandler([&](float distance) { distances.push_back(distance); });
    adaptor->DefaultCPUStateChange(true);
    // The task reads CurrentType in each frame, so no Apply is needed. High yields no distance at
    // all.
    for (auto type : {PerformenceType::High, PerformenceType::Medium, PerformenceType::Low}) {
        adaptor->CurrentType = type;
        adaptor->LateUpdate();
    }
    adaptor->DefaultCPUStateChange(false);
    adaptor->LateUpdate();
    EXPECT_THAT(distances, ElementsAre(20, 15));
}

TEST(PerformenceAdaptorTest, HandlersCanRunOneByOne) {
    PerformenceChangeHandler<int> handlers;
    int sum = 0;
    const Callback<int> add = [&](int number) { sum += number; };
    handlers.AddHandler(add);
    handlers.AddHandler(add);
    // Without Start nothing runs, so this 1 is missing from the sum of 110.
    EXPECT_EQ(handlers.ExecuteNext(1), -1);
    handlers.Start();
    EXPECT_EQ(handlers.ExecuteNext(10), 1);
    EXPECT_EQ(handlers.ExecuteNext(100), -1);
    EXPECT_EQ(sum, 110);
    // Takes out only one of the two equal entries, so 1000 is added once.
    handlers.Remove(add);
    handlers.Execute(1000);
    EXPECT_EQ(sum, 1110);
}

}  // namespace
