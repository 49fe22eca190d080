#pragma once
// What developers switch on for themselves.

namespace DebugToggles {

// The login first asks for a server and a player. To switch it on, change it here. Off in debug builds, too, as nobody
// could answer in tests.
inline bool LoginTest = false;
inline bool IsEnableDebugWindow = false;  // DebugTools.h

}  // namespace DebugToggles
