#pragma once
// Sends critical exceptions to the crash tracker.

#include <exception>
#include <string>

#include "engine/core/Callback.h"
#include "engine/core/Log.h"

namespace GameExceptionHandler {

// Sets what sends a crash event to the game's tracker. Without it reports are only logged.
void SetCrashTracker(Callback<std::string> trackCrash);

void ReportExceptionOnline(const std::string& message, const std::exception& error);
// Keeps the kind of an error in a file, which ReportException sends at the next start. Nothing calls these two. On a
// desktop it mustn't listen to the log, as NativeLog writes its errors there.
void HandleException(const std::string& condition, const std::string& stackTrace, LogKind type);
void ReportException();
void NativeLog(const std::string& tag, const std::string& log);  // the phone's own log

}  // namespace GameExceptionHandler
