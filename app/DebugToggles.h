#pragma once
// What developers switch on and off for themselves.

#include "engine/device/Device.h"

namespace DebugToggles {

// The login first asks for a server and a player. To switch it on, change it here. Off in debug builds, too, as nobody
// could answer in tests.
inline bool LoginTest = false;
inline bool IsEnableDebugWindow = false;  // DebugTools.h

// Whether the crash reporter starts, the help desk is there, and the times of replies are logged.
inline bool BuglyEnabled = true, HelpShiftEnabled = true;
inline bool NetDataLogEnabled = Device::IsDebugBuild();

}  // namespace DebugToggles
