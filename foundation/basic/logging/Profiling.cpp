/*
 * Reports lost time and unpaired samples as lines in the log. AutoPLogger notes time and frame
 * when it is made and logs the difference when it is destroyed, so its scope is what it measures.
 * SmartProfiler remembers a single open sample, shared by all categories, and an empty name means
 * that none is open.
 */
#include "foundation/basic/logging/Profiling.h"

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/math/Round.h"
#include "engine/time/Clock.h"

namespace {
Slot<SmartProfiler> profiler;
}

AutoPLogger::AutoPLogger(std::string name)
    : mName(std::move(name)),
      mStartTime(static_cast<float>(Clock::RealTime())),
      mStartFrame(static_cast<int32_t>(Clock::FrameNumber())) {}

AutoPLogger::~AutoPLogger() {
    const auto frame = static_cast<int32_t>(Clock::FrameNumber());
    // The number in brackets is the frame at the end. The clock counts seconds, so 0.25 is logged
    // as 250ms.
    Log::Info("PLOG:{0}({1}).in {2}ms (in{3}frames)", mName, frame,
              Truncate32((static_cast<float>(Clock::RealTime()) - mStartTime) * 1000), frame - mStartFrame);
}

SmartProfiler& SmartProfiler::Instance() { return *profiler; }

bool SmartProfiler::IsOn(Category category) const {
    const auto bits = static_cast<int32_t>(category);
    // Every bit asked for must be on: with only None (1) on, None and Paint together (3) give 1,
    // which isn't 3.
    return (bits & static_cast<int32_t>(mCategory)) == bits;
}

void SmartProfiler::BeginSample(Category category, const std::string& name) {
    if (!IsOn(category)) return;
    if (!mOpenSample.empty()) Log::Error("BeginSample with wrong last sample name:{0}", mOpenSample);
    // The new sample takes over even after the error; the older one is forgotten.
    mOpenSample = name;
}

void SmartProfiler::EndSample(Category category) {
    // Closes whatever is open, without comparing names.
    if (IsOn(category)) mOpenSample.clear();
}

void SmartProfiler::EndSample(Category category, const std::string& name) {
    if (!IsOn(category)) return;
    // After a mismatch the sample stays open, so its proper end can still close it.
    if (mOpenSample == name)
        mOpenSample.clear();
    else
        Log::Error("EndSample with wrong last sample name:{0}, name:{1} ", mOpenSample, name);
}
