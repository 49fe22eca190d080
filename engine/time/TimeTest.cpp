#include "engine/test/EngineTest.h"
#include "engine/time/Routine.h"
#include "engine/time/Timer.h"

namespace {

class TimeTest : public EngineTest {};

TEST_F(TimeTest, TimersTickExactlyAsOftenAsTheyShould) {
    int each = 0, third = 0, whole = 0, once = 0;
    DisposableGroup group;
    Timer::Every(0, [&] { ++each; }).AddTo(group);
    Timer::Every(0.3, [&] { ++third; }).AddTo(group);
    Timer::Every(1, [&] { ++whole; }).AddTo(group);
    Timer::After(600, [&] { ++once; }).AddTo(group);
    Run(600);
    EXPECT_EQ(each, 24000);
    EXPECT_EQ(third, 2000);
    EXPECT_EQ(whole, 600);
    EXPECT_EQ(once, 1);
}

TEST_F(TimeTest, ATickMayEmptyItsGroupAndNextFrameIsNeverThisOne) {
    DisposableGroup group;
    int ticks = 0, next = 0;
    Timer::Every(0.1, [&] {
        ++ticks;
        group.Clear();
        Timer::NextFrame([&] { ++next; }).AddTo(group);
    }).AddTo(group);
    Run(0.1);
    EXPECT_EQ(ticks, 1);
    EXPECT_EQ(next, 0);
    Run(1);
    EXPECT_EQ(ticks, 1);
    EXPECT_EQ(next, 1);
}

std::string order;

struct Worker : Component {
    Routine own;
    Routine Inner(int frames) {
        for (int i = 0; i < frames; ++i) co_await Wait::Frame();
        order += "inner ";
    }
    Routine Outer() {
        order += "begin ";
        co_await Inner(0);
        co_await Inner(2);
        order += "after@" + std::to_string(Clock::FrameNumber()) + " ";
        co_await Wait::Seconds(0.05);
        order += "end@" + std::to_string(Clock::FrameNumber()) + " ";
    }
    Routine StopsItself() {
        co_await Wait::Frame();
        own.Stop();
        order += "still ";
        co_await Wait::Frame();
        order += "never ";
    }
    Routine Fails() {
        co_await Wait::Frame();
        throw std::runtime_error("x");
    }
    Routine Catches() {
        try {
            co_await Fails();
        } catch (const std::runtime_error&) {
            order += "caught ";
        }
    }
};

class RoutineTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        order.clear();
        worker = Node::Create("worker")->Add<Worker>();
    }
    void TearDown() override {
        worker = nullptr;
        EngineTest::TearDown();
    }
    Ref<Worker> worker;
};

TEST_F(RoutineTest, TheInnersEndResumesTheOuterInTheSameFrame) {
    uint64_t now = Clock::FrameNumber();
    worker->StartRoutine(worker->Outer());
    EXPECT_EQ(order, "begin inner ");
    Run(1);
    EXPECT_EQ(order, "begin inner inner after@" + std::to_string(now + 2) + " end@" + std::to_string(now + 4) + " ");
}

TEST_F(RoutineTest, StopsFromInsideAndWithItsNode) {
    worker->own = worker->StopsItself();
    worker->StartRoutine(worker->own);
    int ended = 0;
    Routine outer = worker->Outer();
    outer.OnEnd([&] { ++ended; });
    worker->StartRoutine(outer, "key");
    Frames(2);
    EXPECT_EQ(order, "begin inner still inner after@" + std::to_string(Clock::FrameNumber()) + " ");
    worker->GetNode()->SetActive(false);
    worker->GetNode()->SetActive(true);
    Run(1);
    EXPECT_FALSE(outer.IsRunning());
    EXPECT_EQ(ended, 0);
    worker->own = {};
}

TEST_F(RoutineTest, AnErrorReachesWhoeverWaits) {
    worker->Catches().Start();
    Frames(2);
    EXPECT_EQ(order, "caught ");
    worker->Fails().Start();  // logged, and nothing else
    Frames(2);
}

}  // namespace
