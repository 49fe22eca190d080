#pragma once
// What developers switch on for themselves.

namespace DebugToggles {

// A login first asks where and as whom. Off in debug builds, too: tests log in with nobody there to answer.
inline bool LoginTest = false;
inline bool IsEnableDebugWindow = false;  // DebugTools.h

}  // namespace DebugToggles
