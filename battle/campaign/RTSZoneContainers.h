#pragma once
// Who keeps what the server says of the campaign's map (battle/flow/ZoneData.cpp tells when). None without its layer.

#include "engine/core/Unbuilt.h"
#include "net/SFSObject.h"

struct RTSRefreshMapMessage {
    int32_t ViewType;
};

namespace RTSZone {

enum class EnumRtsGameLevelType { None = 0, Mainline = 1, Dynamic = 2 };
// GameLevelsContainer. The levels are in place of all of their type.
inline void SetPassGameLevels(const std::vector<int32_t>& levels) { Unbuilt(); }
inline void SetGameLevels(EnumRtsGameLevelType type, const SFSArray& levels) { Unbuilt(); }

// RoomContainer; either may be none.
inline void ParseCloudDatas(const SFSArray& unlocked, const SFSArray& lockedInfo) { Unbuilt(); }
inline void ParseStageDataFromServer(const SFSArray& stages) { Unbuilt(); }

inline void ParseResLevels(const SFSArray& levels) { Unbuilt(); }
inline void SetAttackedFlag() { Unbuilt(); }                     // of the resource levels
inline void SetBossLevels(const SFSObject& boss) { Unbuilt(); }  // none: there are none any more
inline void ParseGVELevels(const SFSObject& levels) { Unbuilt(); }
inline void ParseStrikeBack(const SFSObject& activity) { Unbuilt(); }
inline void ParseActivityBoss(const SFSObject& activity, const SFSObject& zone) { Unbuilt(); }  // and its lucky rewards
inline void SetActivityBossOpen(bool open) { Unbuilt(); }
inline void ParseChests(const SFSArray& chests) { Unbuilt(); }
inline void ParseBox(const SFSObject& box) { Unbuilt(); }
inline void ParseRefresh(const SFSObject& zone) { Unbuilt(); }
inline void TryParsePreTime(const SFSObject& zone) { Unbuilt(); }  // RTSUserSession

// ---- its views ----
inline bool InitMapView() { return Unbuilt(); }
inline void LocateOnce() { Unbuilt(); }  // brings the camera to where he has come, the first time
inline bool HasView() { return Unbuilt(); }
inline void CheckGveLock() { Unbuilt(); }

}  // namespace RTSZone
