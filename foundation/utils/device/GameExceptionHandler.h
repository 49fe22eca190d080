#pragma once
// Critical exceptions on their way to the crash tracker, and the mark that a run leaves for the next one.

#include <exception>
#include <string>

#include "engine/core/Callback.h"
#include "engine/core/Log.h"

namespace GameExceptionHandler {

// Sends a crash event to the game's tracker; set by whoever can. Without it reports end in the log.
void SetCrashTracker(Callback<std::string> trackCrash);

void ReportExceptionOnline(const std::string& message, const std::exception& error);
// An error that nobody caught: its kind is kept in a file, which the next start finds and sends.
void HandleException(const std::string& condition, const std::string& stackTrace, LogKind type);
void ReportException();
void NativeLog(const std::string& tag, const std::string& log);  // the phone's own log

}  // namespace GameExceptionHandler
