/*
 * Tests timers, routines, workers, values made ahead, and dates. The expected counts rest on
 * frames of 0.025 s. The routine tests write words and frame numbers into one global string, so
 * that a single comparison shows what ran, in which order and when. The calendar tests need no
 * engine and use plain TEST.
 */
#include <atomic>
#include <memory>
#include <thread>

#include "engine/core/LogListener.h"
#include "engine/test/EngineTest.h"
#include "engine/time/Ahead.h"
#include "engine/time/DateTime.h"
#include "engine/time/Routine.h"
#include "engine/time/Timer.h"
#include "engine/time/Workers.h"
#include "engine/time/Zone.h"

namespace {

class TimeTest : public EngineTest {};

// 600 s are 24000 frames of 0.025 s, and an interval of 0 ticks in each. 0.3 s are 12 frames, so
// 24000 / 12 = 2000 ticks; a timer that lost a little at each tick would miss that over so long a
// run.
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

// The tick clears the group that holds its own timer and then adds a new one to it. The new one
// must survive the clearing, yet not run before the next frame.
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
        // With 0 frames it ends inside its first step and never suspends.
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
        // The step goes on after the stop, so "still" is written; the next co_await is where it
        // ends.
        own.Stop();
        order += "still ";
        co_await Inner(0);  // doesn't begin any more
        order += "never ";
    }
    Routine Fails() {
        co_await Wait::Frame();
        throw std::runtime_error("x");
    }
    Routine WaitsFor(Routine other) { co_await other; }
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
        // The reference is given up before the engine is torn down, the reverse of SetUp.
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
    // Inner(2) ends in the second frame after the start, and the outer one goes on at once: now +
    // 2. The 0.05 s are two more frames: now + 4.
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
    // Switching the node off ends the routine for good: it doesn't go on when the node is active
    // again, and its end listener stays silent.
    worker->SetActive(false);
    worker->SetActive(true);
    Run(1);
    EXPECT_FALSE(outer.IsRunning());
    EXPECT_EQ(ended, 0);
    worker->own = {};
}

TEST_F(RoutineTest, AnErrorReachesWhoeverWaits) {
    worker->Catches().Start();
    Frames(2);
    EXPECT_EQ(order, "caught ");
    int lines = 0;
    const Log::Listener hears([&](LogKind, std::string_view) { ++lines; });
    worker->Fails().Start();  // logged, and nothing else
    Frames(2);
    EXPECT_EQ(lines, 1);
    // Here the waited-for routine is started by itself, so stopping the waiting one leaves it
    // running. Its error then finds only a stopped waiter and goes to the log, as the second line.
    const Routine fails = worker->Fails(), waits = worker->WaitsFor(fails);
    fails.Start();
    waits.Start();
    waits.Stop();
    Frames(2);
    EXPECT_EQ(lines, 2) << "nobody waits for it any more";
}

TEST_F(TimeTest, WorkersRunBesideOneAnotherAndTheMainThreadHearsOfTheirEnd) {
    constexpr int jobs = 20;
    // No job ends before all 20 have begun, so this would hang if the workers ran fewer at once.
    auto meeting = std::make_shared<std::atomic<int>>(0);  // each job waits for all others
    int heard = 0;
    for (int i = 0; i < jobs; ++i)
        Workers::Run(
            [meeting] {
                ++*meeting;
                while (*meeting < jobs) std::this_thread::yield();
            },
            [&, here = std::this_thread::get_id()] { heard += here == std::this_thread::get_id(); });
    // The end is reported for a job that throws, too, which makes the count 20 + 1. The counter
    // can be a plain int because the ends are heard on the main thread.
    Workers::Run([] { throw std::runtime_error("a fault in a job"); }, [&] { ++heard; });
    RunUntil([&] { return heard == jobs + 1; });
    Workers::Run(
        [] {
            while (!Workers::AreStopping()) std::this_thread::yield();
        },
        nullptr);  // ends with the engine
}

TEST_F(TimeTest, WhatCantBeMadeIsEmptyAndSaysSoOnce) {
    int lines = 0;
    const Log::Listener hears([&](LogKind, std::string_view) { ++lines; });
    Ahead<std::string> text("making a text", []() -> std::string { throw std::runtime_error("a fault"); });
    // The first use runs the function and logs its error; the later ones find it done and get the
    // same empty string.
    for (int use = 0; use < 3; ++use) EXPECT_EQ(text.Get(), "");
    EXPECT_EQ(lines, 1);
}

TEST(Calendar, DatesAndTheirTexts) {
    const DateTime leapDay = DateTime::Of(2024, 2, 29, 13, 5, 9).Add(42);
    EXPECT_EQ(leapDay.Text("yyyy-MM-dd HH:mm:ss:fff"), "2024-02-29 13:05:09:042");
    // The escaped h is copied, while the one before it is the hour: 13 becomes 1.
    EXPECT_EQ(leapDay.Text("d.M.yy h\\h"), "29.2.24 1h");
    // 31 days of January and 29 of February.
    EXPECT_EQ(leapDay.DayOfYear(), 60);
    EXPECT_EQ(leapDay.DayOfWeek(), 4);
    // Half a second before 1970 is -500 ms: second -1 with 500 thousandths, not second 0 with a
    // negative rest.
    EXPECT_EQ(DateTime::FromSeconds(-0.5).Text("yyyy HH:mm:ss:fff"), "1969 23:59:59:500");
    EXPECT_EQ(DateTime::FromSeconds(-0.5).Seconds(), -1);
}

TEST(Calendar, AZoneKnowsTheOffsetOfEachDate) {
    const auto at = [](int month) { return static_cast<int64_t>(DateTime::Of(2024, month, 1).Seconds()); };
    // In this POSIX notation the sign counts westwards, so -1 is an hour ahead of UTC. Summer time
    // lasts from the last Sunday in March to the last in October, so July has 7200 s but a
    // standard offset of 3600.
    Zone::Set("CET-1CEST,M3.5.0,M10.5.0/3");
    EXPECT_EQ(Zone::OffsetAt(at(1)), 3600);
    EXPECT_EQ(Zone::OffsetAt(at(7)), 7200);
    EXPECT_EQ(Zone::StandardOffsetAt(at(7)), 3600);
    EXPECT_TRUE(Zone::IsDaylightAt(at(7)));
    Zone::Set(nullptr);
}

}  // namespace
