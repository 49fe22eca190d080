#pragma once
// The heroes that are lent for strike-backs: RTSStrikeBackContainer of the campaign's layer. None without that layer.

#include "engine/core/Unbuilt.h"
#include "heroes/core/HeroCardInfo.h"

namespace RTSStrikeBack {
inline Ptr<HeroCardInfo> GetHeroCardInfoHelp(const std::string& uuid, bool needInHelpTime) { return Unbuilt(); }
inline HeroCards GetAllHeroHelp() { return Unbuilt(); }
inline bool IsUpHero(int32_t specId) { return Unbuilt(); }
inline bool EnterView() { return Unbuilt(); }
inline void ShowRequestTab() { Unbuilt(); }  // if RTSStrikeBackMainView is open
}  // namespace RTSStrikeBack
