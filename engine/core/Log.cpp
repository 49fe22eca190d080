#include "engine/core/Log.h"

#include <execinfo.h>

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <mutex>

#include "engine/core/LiveObjects.h"

namespace {

std::atomic<LogKind> filter{LogKind::Log};
std::atomic<void (*)(LogKind, std::string_view)> listener{nullptr};
std::mutex writing;

bool Passes(LogKind kind) {
    LogKind most = filter;
    return kind == LogKind::Exception || (most != LogKind::Exception && kind <= most);
}

const char* Mark(LogKind kind) {
    switch (kind) {
        case LogKind::Error: return "error: ";
        case LogKind::Assert: return "assert: ";
        case LogKind::Warning: return "warning: ";
        case LogKind::Log: return "";
        case LogKind::Exception: return "exception: ";
    }
    return "";
}

}  // namespace

void Log::Write(LogKind kind, std::string_view text) {
    if (!Passes(kind)) return;
    {
        std::lock_guard lock(writing);
        std::fprintf(stderr, "%s%.*s\n", Mark(kind), static_cast<int>(text.size()), text.data());
    }
    if (auto* hear = listener.load()) hear(kind, text);
}

void Log::Caught(std::string_view during, const std::exception& error) {
    Write(LogKind::Exception, std::string(during) + ": " + TypeName(typeid(error)) + ": " + error.what());
}

void Log::CaughtUnknown(std::string_view during) {
    Write(LogKind::Exception, std::string(during) + ": an unknown error");
}

void Log::SetFilter(LogKind most) { filter = most; }
void Log::SetListener(void (*hear)(LogKind, std::string_view)) { listener = hear; }

std::string Log::StackTrace() {
    void* frames[64];
    int count = backtrace(frames, 64);
    char** lines = backtrace_symbols(frames, count);
    std::string text;
    for (int i = 1; lines && i < count; ++i) text += std::string(lines[i]) + "\n";
    std::free(lines);
    return text;
}
