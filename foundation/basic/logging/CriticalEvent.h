#pragma once
// What the client was doing when something went wrong: one line for each critical step in the crash reporter's log, and
// reports of caught exceptions. Nothing here ever fails towards its caller.

#include <exception>
#include <string>

#include "engine/core/Callback.h"
#include "engine/core/Enum.h"

enum class CriticalEventType : int32_t {
    None = 0,
    UserSession = 2,
    HttpNetwork = 4,
    Module = 8,
    BattleState = 16,
    SFSClient = 32,
    Preload = 64,
    Helpshift = 128,
    SceneSwitch = 256,
    SFSNetwork = 512,
    UI = 1024,
    Command = 2048,
    CommandException = 4096,
    AssetBundle = 8192,
    Downloader = 16384,
    Error = 32768,
    Debug = 65536,
    System = 131072,
    All = -1
};
ENUM_NAMES(CriticalEventType, None, UserSession, HttpNetwork, Module, BattleState, SFSClient, Preload, Helpshift,
           SceneSwitch, SFSNetwork, UI, Command, CommandException, AssetBundle, Downloader, Error, Debug, System, All)

enum class CriticalEventOp : int32_t { None, Begin, End, Trace };

namespace CriticalEvent {

// The categories that are written: all but HttpNetwork, Helpshift, AssetBundle and Downloader.
constexpr CriticalEventType Toggle{0x39F7A};

void Begin(CriticalEventType type, std::string_view log);
void End(CriticalEventType type, std::string_view log);
void Trace(CriticalEventType type, std::string_view log);
void TraceException(std::string_view message, const std::exception& error);

// Set by the application's root; nobody calls it yet.
Callback<std::string, const std::exception&>& DebugAlert();

}  // namespace CriticalEvent

// The most recent steps of loading, for whoever asks why it hangs.
namespace LoadingEvent {

void Trace(std::string_view log);
std::string DumpLoadingLog();

}  // namespace LoadingEvent
