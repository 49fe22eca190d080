#pragma once
// A system's inner state as lines of key and value. SystemDump.h collects those of all systems.
//
//   report.Add("Caches");
//   const auto level = report.EnterSubLevel();
//   report.Add("Sprites", "12");

#include <deque>
#include <string>

class KelBaseSystem;

enum class EnumSystemDebugReportStyle { Brief = 0, Detailed = 1 };

struct SystemDebugReportEntry {
    int32_t Level = 0;
    std::string Key, Value;
};

class SystemDebugReport {
public:
    SystemDebugReport(const KelBaseSystem& system, EnumSystemDebugReportStyle style)
        : System(system), ReportStyle(style) {}

    const KelBaseSystem& System;
    const EnumSystemDebugReportStyle ReportStyle;

    SystemDebugReportEntry& Add(std::string key, std::string value = {}) {
        return mEntries.emplace_back(SystemDebugReportEntry{mCurrentLevel, std::move(key), std::move(value)});
    }
    const std::deque<SystemDebugReportEntry>& Entries() const { return mEntries; }
    bool IsEmpty() const { return mEntries.empty(); }

    // While it exists, new entries are one level deeper.
    class [[nodiscard]] LevelLock {
    public:
        explicit LevelLock(SystemDebugReport& report) : mReport(report), mEnterLevel(report.mCurrentLevel++) {}
        ~LevelLock() { mReport.mCurrentLevel = mEnterLevel; }
        LevelLock(const LevelLock&) = delete;

    private:
        SystemDebugReport& mReport;
        const int32_t mEnterLevel;
    };
    LevelLock EnterSubLevel() { return LevelLock(*this); }

private:
    std::deque<SystemDebugReportEntry> mEntries;  // a deque, so that references to entries stay valid
    int32_t mCurrentLevel = 0;
};
