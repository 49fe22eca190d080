/*
 * Turns critical steps and caught exceptions into calls to the crash reporter over PhoneBridge.
 * Begin, End and Trace all pass through Write, which drops categories that are switched off and
 * copies SFSClient steps into the loading log. TraceException sends a report in several steps and
 * then writes to the ordinary log. Calls that may fail run inside Try, so that one failing step
 * doesn't keep the next from running.
 */
#include "foundation/basic/logging/CriticalEvent.h"

#include <deque>

#include "engine/core/Slot.h"
#include "engine/device/PhoneBridge.h"
#include "engine/time/Clock.h"
#include "engine/time/DateTime.h"
#include "foundation/basic/logging/QNLogger.h"
#include "foundation/utils/device/GameExceptionHandler.h"

namespace {

constexpr size_t MAX_LOADING_LOG = 200;

Slot<Callback<std::string, const std::exception&>> debugAlert;
Slot<std::deque<std::string>> loadingLogs;
bool isReporting = false;

// A step of a report. There is nobody left to whom its own failure could be reported.
template <class Step>
void Try(Step&& step) {
    try {
        step();
    } catch (const std::exception&) {
    }
}

void LogToCrashReporter(const std::string& line) {
    Try([&] { PhoneBridge::Call("CrashReporter", "log", {line}); });
}

void Write(CriticalEventType type, CriticalEventOp op, std::string_view log) {
    // One shared bit is enough: a type of 6 passes because 2 is switched on, although 4 isn't.
    // None has no bits and never passes.
    if (!(static_cast<int32_t>(type) & static_cast<int32_t>(CriticalEvent::Toggle))) return;
    // Loading waits for the connection.
    if (type == CriticalEventType::SFSClient) LoadingEvent::Trace("SFSClient->" + std::string(log));
    // Indexed by CriticalEventOp, so the letters must keep the order of that enum. A value beyond
    // them gives a blank.
    constexpr std::string_view letters = "NBET";
    const size_t letter = static_cast<size_t>(op);
    // The start of "open city" in Module after 12.5 seconds reads "CE(12.5) [Module B open city".
    LogToCrashReporter("CE(" + NumberText(static_cast<float>(Clock::RealTime())) + ") [" + EnumText(type) + " " +
                       (letter < letters.size() ? letters[letter] : ' ') + " " + std::string(log));
}

}  // namespace

void CriticalEvent::Begin(CriticalEventType type, std::string_view log) { Write(type, CriticalEventOp::Begin, log); }
void CriticalEvent::End(CriticalEventType type, std::string_view log) { Write(type, CriticalEventOp::End, log); }
void CriticalEvent::Trace(CriticalEventType type, std::string_view log) { Write(type, CriticalEventOp::Trace, log); }
Callback<std::string, const std::exception&>& CriticalEvent::DebugAlert() { return *debugAlert; }

void CriticalEvent::TraceException(std::string_view text, const std::exception& error) {
    // Taken outside the guard because the log lines at the end need both even when no report is
    // made.
    const std::string message(text), stack = Log::StackTrace();
    // A step below may itself end up here again; the flag then skips the report, which would
    // otherwise call itself without end.
    if (!std::exchange(isReporting, true)) {  // what fails while reporting isn't reported
        LogToCrashReporter("message:" + message);
        Try([&] { GameExceptionHandler::ReportExceptionOnline(message, error); });
        LogToCrashReporter("ex.Message:" + std::string(error.what()));
        LogToCrashReporter("ex.StackTrace:" + stack);
        Try([&] { PhoneBridge::Call("CrashReporter", "reportException", {error.what(), message}); });
        // If this stayed true, no later exception would be reported.
        isReporting = false;
    }
    // Also reached by a nested call, so an exception that isn't reported still leaves its message
    // and stack in the log.
    Log::Write(LogKind::Error, "Exception:" + message);
    Log::Write(LogKind::Error, error.what() + ("\n" + stack));
}

void LoadingEvent::Trace(std::string_view log) {
    const std::string entry = DateTime::LocalNow().Text("HH:mm:ss:fff") + ":" + std::string(log);
    // The size is checked before the push, so the list settles at 201 entries: from then on the
    // oldest goes whenever a new one comes.
    if (loadingLogs->size() > MAX_LOADING_LOG) loadingLogs->pop_front();
    loadingLogs->push_back(entry);
    // The switch governs only the console; the entry is kept for the dump either way.
    if (QNLogger::GetState().infoLevelLog) Log::Info("LoadingLog:{0} {1}", entry, Clock::FrameNumber());
}

std::string LoadingEvent::DumpLoadingLog() {
    std::string dump = DateTime::LocalNow().Text("MM_dd_HH:mm:ss:fff") + ";\n";
    for (const std::string& entry : *loadingLogs) dump += entry + ";\n";
    return dump;
}
