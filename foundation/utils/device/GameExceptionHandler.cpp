/*
 * Passes error texts to one tracker callback, either at once or by way of a file that outlives the
 * process. HandleException leaves the kind of an error there, and ReportException takes it up,
 * deletes it and passes it on. SetCrashTracker has to come before ReportException, since the file
 * is used up whether or not a tracker is set.
 */
#include "foundation/utils/device/GameExceptionHandler.h"

#include "engine/core/Slot.h"
#include "engine/device/PhoneBridge.h"
#include "engine/io/Files.h"

namespace {

const std::string logTag = "GMCrashReport";
Slot<Callback<std::string>> crashTracker;

std::string LastCrashFile() { return Files::DataFolder() + "/last_crash"; }

// Null stands for a kind that is no error; HandleException then leaves both the log and the file
// alone.
const char* NameOfError(LogKind type) {
    switch (type) {
        case LogKind::Error: return "Error";
        case LogKind::Assert: return "Assert";
        case LogKind::Exception: return "Exception";
        default: return nullptr;
    }
}

}  // namespace

void GameExceptionHandler::SetCrashTracker(Callback<std::string> trackCrash) { *crashTracker = std::move(trackCrash); }

// The exception itself goes to the crash reporter: see CriticalEvent::TraceException.
void GameExceptionHandler::ReportExceptionOnline(const std::string& message, const std::exception&) {
    Log::Write(LogKind::Log, logTag + ":" + message);
    (*crashTracker)(message);
}

void GameExceptionHandler::HandleException(const std::string&, const std::string&, LogKind type) {
    const char* name = NameOfError(type);
    if (!name) return;
    NativeLog(logTag, name);
    Files::Write(LastCrashFile(), name);
}

void GameExceptionHandler::ReportException() {
    Log::Write(LogKind::Log, logTag + ":checkAppLanuch");
    const auto crash = Files::Read(LastCrashFile());
    if (!crash) return;
    // Removed before the tracker is called, so that a failing report isn't repeated at each start.
    Files::Remove(LastCrashFile());
    Log::Write(LogKind::Log, logTag + " found a UncaughtException:" + *crash);
    (*crashTracker)(*crash);
}

void GameExceptionHandler::NativeLog(const std::string& tag, const std::string& log) {
    PhoneBridge::Call("android.util.Log", "e", {tag, log});
}
