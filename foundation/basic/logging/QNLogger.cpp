/*
 * Stamps lines with the local time and sends them to the engine's log or to an installed logger,
 * as useLog in the shared state decides; with useLog off and no logger they are dropped. Plain
 * lines, warnings and errors go through Write, while exceptions take their own path because their
 * stack is also kept in the state.
 */
#include "foundation/basic/logging/QNLogger.h"

#include "engine/core/Slot.h"
#include "engine/device/Device.h"
#include "engine/time/DateTime.h"
#include "foundation/basic/logging/CriticalEvent.h"

namespace {

Slot<QNLogger::State> state;

// A plain line reaches the logger with an empty stack, so a trace is taken just for the other
// kinds.
void Write(LogKind kind, const std::string& line) {
    if (state->useLog)
        Log::Write(kind, line);
    else if (state->logger)
        state->logger->Log(line, kind == LogKind::Log ? "" : Log::StackTrace(), kind);
}

}  // namespace

QNLogger::State::State() : infoLevelLog(Device::IsDebugBuild()) {}
QNLogger::State& QNLogger::GetState() { return *state; }

void QNLogger::InitDebug() {
    if (!state->infoLevelLog) ::Log::SetFilter(LogKind::Assert);
    SetBadFormatListener([](std::string_view format, const std::exception& error) {
        CriticalEvent::TraceException("Lang.Format:" + std::string(format), error);
    });
}

std::string QNLogger::GetLogFormat(std::string_view log) {
    return "[" + DateTime::LocalNow().Text("yyyy-MM-dd HH:mm:ss:fff") + "]=>" + std::string(log);
}

void QNLogger::Log(std::string_view log) {
    if (state->useLog && !state->infoLevelLog) return;
    try {
        Write(LogKind::Log, GetLogFormat(log));
    } catch (const std::exception&) {  // a plain line is never worth a failure
    }
}

void QNLogger::LogWarning(std::string_view log) {
    if (!state->useLog || state->infoLevelLog) Write(LogKind::Warning, GetLogFormat(log));
}

void QNLogger::LogError(std::string_view log) { Write(LogKind::Error, GetLogFormat(log)); }

void QNLogger::LogException(const std::exception& error) { LogExceptionLine(GetLogFormat(error.what())); }

void QNLogger::LogExceptionLine(std::string_view line) {
    // Taken before the branch, so the state has the stack even when the line goes to the console,
    // which isn't given it.
    state->threadStack = ::Log::StackTrace();
    if (state->useLog)
        ::Log::Write(LogKind::Error, line);
    else if (state->logger)
        state->logger->Log(std::string(line), state->threadStack, LogKind::Exception);
}
