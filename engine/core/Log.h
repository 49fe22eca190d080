#pragma once
// The engine's log. Lines go to the console and to whoever listens. Workers may log too.

#include <exception>
#include <string>
#include <string_view>

#include "engine/core/Callback.h"
#include "engine/text/Format.h"

enum class LogKind { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

namespace Log {

void Write(LogKind kind, std::string_view text);
// A caught error: what was going on, and what went wrong.
void Caught(std::string_view during, const std::exception& error);
void CaughtUnknown(std::string_view during);

template <class... Args>
void Error(std::string_view format, const Args&... args) {
    Write(LogKind::Error, Format(format, args...));
}
template <class... Args>
void Warning(std::string_view format, const Args&... args) {
    Write(LogKind::Warning, Format(format, args...));
}
template <class... Args>
void Info(std::string_view format, const Args&... args) {
    Write(LogKind::Log, Format(format, args...));
}

// Writes only kinds up to `limit`, and exceptions always. LogKind::Exception writes nothing else.
void SetFilter(LogKind limit);
// Stack of the caller, a frame a line.
std::string StackTrace();

}  // namespace Log

// An error inside `step` is logged and ends only this step. Returns whether it succeeded.
template <class Step>
bool Guard(std::string_view during, Step&& step) {
    try {
        step();
        return true;
    } catch (const std::exception& error) {
        Log::Caught(during, error);
    } catch (...) {
        Log::CaughtUnknown(during);
    }
    return false;
}
