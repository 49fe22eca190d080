/*
 * Writes the lines that pass the filter to stderr, then hands them to the listeners on the same
 * thread. `writing` keeps console lines whole, and `changing` guards the list of listeners.
 * Neither is held while a listener runs, so it may log, or add and remove listeners, without a
 * deadlock.
 */
#include "engine/core/Log.h"

#include <execinfo.h>

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <vector>

#include "engine/core/LiveObjects.h"
#include "engine/core/LogListener.h"

namespace {

std::atomic<LogKind> filter{LogKind::Log};
std::mutex writing;

// They outlive whatever is destroyed at the end of the program, as that may still log.
struct Listeners {
    std::mutex changing;
    std::vector<std::shared_ptr<const Log::Listener::Hear>> all;
};
Listeners& AllListeners() {
    static auto* listeners = new Listeners;
    return *listeners;
}

// Exception has the highest number, so it is tested apart: a limit of Warning (2) passes 0 to 2
// and 4, a limit of Exception passes 4 alone.
bool PassesFilter(LogKind kind) {
    LogKind limit = filter;
    return kind == LogKind::Exception || (limit != LogKind::Exception && kind <= limit);
}

const char* MarkOf(LogKind kind) {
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
    if (!PassesFilter(kind)) return;
    {
        std::lock_guard lock(writing);
        std::fprintf(stderr, "%s%.*s\n", MarkOf(kind), static_cast<int>(text.size()), text.data());
    }
    // The copied pointers keep each function alive through its call, even if its Listener is
    // destroyed meanwhile.
    std::vector<std::shared_ptr<const Listener::Hear>> hearers;
    {
        std::lock_guard lock(AllListeners().changing);
        hearers = AllListeners().all;
    }
    for (const auto& hear : hearers) (*hear)(kind, text);
}

Log::Listener::Listener(Hear hear) : call(std::make_shared<const Hear>(std::move(hear))) {
    std::lock_guard lock(AllListeners().changing);
    AllListeners().all.push_back(call);
}

Log::Listener::~Listener() {
    std::lock_guard lock(AllListeners().changing);
    // Pointers are compared, so each listener removes its own entry, even when two were given the
    // same function.
    std::erase(AllListeners().all, call);
}

void Log::Caught(std::string_view during, const std::exception& error) {
    // typeid of a reference gives the class that was thrown, not std::exception.
    Write(LogKind::Exception, std::string(during) + ": " + TypeName(typeid(error)) + ": " + error.what());
}

void Log::CaughtUnknown(std::string_view during) {
    Write(LogKind::Exception, std::string(during) + ": an unknown error");
}

void Log::SetFilter(LogKind limit) { filter = limit; }

std::string Log::StackTrace() {
    void* frames[64];
    int count = backtrace(frames, 64);
    char** lines = backtrace_symbols(frames, count);
    std::string text;
    // Frame 0 is this function itself; `lines` is null when there was no memory for it.
    for (int i = 1; lines && i < count; ++i) text += std::string(lines[i]) + "\n";
    // One block holds the array and its strings.
    std::free(lines);
    return text;
}
