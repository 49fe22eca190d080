#pragma once
// The fixture of tests that need a running engine: stepped clocks, no window, an empty data folder. Each test starts
// and stops an engine of its own and fails when shared objects outlive it.

#include <gtest/gtest.h>

#include <functional>

#include "engine/Engine.h"
#include "engine/core/LiveObjects.h"
#include "engine/object/Stage.h"
#include "engine/time/Clock.h"

std::string SourcePath(const std::string& path);  // of a file in the tree

class EngineTest : public testing::Test {
protected:
    void SetUp() override;
    void TearDown() override;

    static void Frame() { Engine::RunFrame(); }
    static void Frames(int count);
    static void Run(double seconds);                              // frames of 25 ms
    static void Spend(double seconds) { Clock::Spend(seconds); }  // inside a frame
    static void Suspend(double seconds);                          // the device sleeps between two frames
    // Saves what a player would see now as NAME.png in the folder that KEL_PICTURES names; nothing without one.
    static void Picture(const std::string& name);
    // Plays frames until sockets or workers have delivered; fails after some real seconds.
    static void RunUntil(const std::function<bool()>& condition);

private:
    std::map<std::string, int64_t> before;
};
