#pragma once
// What the city and the jumpers ask of the campaign's RTSZoneLayer. Without that layer nothing is offered.

#include "engine/core/Unbuilt.h"

enum class EnumRTSJumperType;
enum class RtsBuildingBubbleType;

namespace RTSZoneEntrances {

inline bool HasZone() { return Unbuilt(); }
// The provider's FirstWinFlag, the resource levels' AttackedFlag and HasRewardForGetAll, the other containers'
// IsShowBubble. Never for Challenge.
inline bool IsShowBubble(RtsBuildingBubbleType type) { return Unbuilt(); }
inline bool IsCounterattackUnlocked() { return Unbuilt(); }
inline void ClearAttackedFlag() { Unbuilt(); }
inline void SetJumperType(EnumRTSJumperType type) { Unbuilt(); }
inline void SetIsJumpeInActivity() { Unbuilt(); }
inline void ShowStrikeBackTab(int32_t tab) { Unbuilt(); }  // in its event's view

}  // namespace RTSZoneEntrances
