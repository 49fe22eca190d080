#pragma once
// Sends critical exceptions to the crash tracker. A crash leaves a file, which the next start reports.

#include <exception>
#include <string>

#include "engine/core/Callback.h"
#include "engine/core/Log.h"

namespace GameExceptionHandler {

// Sets what sends a crash event to the game's tracker. Without it reports are only logged.
void SetCrashTracker(Callback<std::string> trackCrash);

void ReportExceptionOnline(const std::string& message, const std::exception& error);
// An error that nobody caught: its kind is kept in a file, which the next start finds and sends.
void HandleException(const std::string& condition, const std::string& stackTrace, LogKind type);
void ReportException();
void NativeLog(const std::string& tag, const std::string& log);  // the phone's own log

}  // namespace GameExceptionHandler
