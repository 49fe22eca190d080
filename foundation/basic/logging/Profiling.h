#pragma once
// Two small helpers for whoever looks for lost time. Only tests use them.

#include <string>

#include "engine/core/Enum.h"

// Logs how long it lived, in milliseconds and frames.
class AutoPLogger {
public:
    explicit AutoPLogger(std::string name);
    ~AutoPLogger();
    AutoPLogger(const AutoPLogger&) = delete;

private:
    std::string mName;
    float mStartTime;
    int32_t mStartFrame;
};

// Checks that the begin and end calls of samples pair up, for the categories that are switched on.
class SmartProfiler {
public:
    enum class Category : int32_t {
        None = 1,  // a bit of its own, and the one that is on
        Paint = 2,
        Network = 4,
        Update = 8,
        Event = 16,
        Timer = 32,
        UserInput = 64,
        Module = 128,
        Battle = 256,
        Sync = 512,
        AbilitySystem = 1024,
        AIPlayer = 2048,
        Basic = 4096,
        UI = 8192,
        Collision = 16384,
        All = -1
    };
    static SmartProfiler& Instance();

    void BeginSample(Category category, const std::string& name);
    void EndSample(Category category);
    void EndSample(Category category, const std::string& name);

private:
    bool IsOn(Category category) const;

    std::string mOpenSample;
    Category mCategory = Category::None;  // to check others, name them here
};
