#pragma once
// The game's lines in the log, each with the local time before it. Plain lines and warnings are written by debug builds
// only, errors always.

#include "engine/core/Log.h"

// Takes the lines instead of the console, in releases also the plain ones and warnings. Nobody installs one.
class ILogger : public Counted {
public:
    virtual void Log(const std::string& line, const std::string& stack, LogKind kind) = 0;
};

namespace QNLogger {

struct State {
    State();
    bool useLog = true;       // to the console; else to the logger
    bool infoLevelLog;        // whether this is a debug build
    std::string threadStack;  // of the last exception that was logged
    Ref<ILogger> logger;
};
State& GetState();

void InitDebug();  // by the application's root: a release's console shows errors only
std::string GetLogFormat(std::string_view log);

void Log(std::string_view log);  // never fails
void LogWarning(std::string_view log);
void LogError(std::string_view log);
void LogException(const std::exception& error);

template <class... Args>
    requires(sizeof...(Args) > 0)
void LogWarning(std::string_view format, const Args&... args) {
    LogWarning(Format(format, args...));
}
template <class... Args>
    requires(sizeof...(Args) > 0)
void LogError(std::string_view format, const Args&... args) {
    LogError(Format(format, args...));
}

void LogExceptionLine(std::string_view line);
template <class... Args>
std::string FormatException(std::string_view format, const std::exception& error, const Args&... args) {
    return GetLogFormat(Format("{0}:{1}", Format(format, args...), error.what()));
}
template <class... Args>
void LogException(std::string_view format, const std::exception& error, const Args&... args) {
    LogExceptionLine(FormatException(format, error, args...));
}

}  // namespace QNLogger
