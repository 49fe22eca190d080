// What items ask of events.
#pragma once

#include <optional>
#include <string>

#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"

class SFSObject;

inline bool IsThanksgivingRechargeSkinned() { return Unbuilt(); }

namespace BattlefieldPass {
struct Progress {
    int32_t Level = 0, MaxLevel = 0, NeedScore = 0;
    int64_t Score = 0;
};
inline std::optional<Progress> CurrentProgress() {  // none until its info has come
    Unbuilt();
    return {};
}
inline void SendBattlefieldPassPanelInfoGetCommand(Callback<> whenLoaded) { Unbuilt(); }
inline void ParseInfo(const SFSObject& data) { Unbuilt(); }
inline void ShowLevelUpDialog(const Progress& before) { Unbuilt(); }  // a tap beside it calls QuicklyPlay
}  // namespace BattlefieldPass
