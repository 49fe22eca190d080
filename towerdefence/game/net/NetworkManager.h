#pragma once
// The lobby's and the fight's connection.

#include "engine/core/Unbuilt.h"

namespace TD::NetworkManager {
inline void Init() { Unbuilt(); }  // unknown packets go to PacketHandlerManagerHF
inline void StartNetwork() { Unbuilt(); }
inline void StartFightNetwork() { Unbuilt(); }
inline void Update() { Unbuilt(); }
inline void Destroy() { Unbuilt(); }
}  // namespace TD::NetworkManager
