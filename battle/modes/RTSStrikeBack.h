#pragma once
// The heroes that are lent for strike-backs: RTSStrikeBackContainer of the campaign's layer. None without that layer.

#include "engine/core/Unbuilt.h"
#include "heroes/core/HeroCardInfo.h"

class AbsHeroBehaviorDataProvider;
class UIActionBarBaseView;

// As CommonHeroChangeView, for those who are lent.
struct RTSJointHelpHeroChangeView {
    static void Open(UIActionBarBaseView& view, AbsHeroBehaviorDataProvider& provider, Ptr<ItemPresenterInfo> seated,
                     Callback<Ref<HeroCardInfo>, Ref<HeroCardInfo>> onConfirm, Callback<Ref<HeroCardInfo>> onDemount) {
        Unbuilt();
    }
};

namespace RTSStrikeBack {
inline Ptr<HeroCardInfo> GetHeroCardInfoHelp(const std::string& uuid, bool needInHelpTime) { return Unbuilt(); }
inline HeroCards GetAllHeroHelp() { return Unbuilt(); }
inline bool IsUpHero(int32_t specId) { return Unbuilt(); }
inline void EnsureUpHeroes() { Unbuilt(); }  // asks the server for them, unless they are known
inline RefList<ItemPresenterInfo> GameLevelRewards(int32_t pos) { return Unbuilt(); }  // of the level at that place
inline void SetWon() { Unbuilt(); }                                                    // StrikeBackAttackContext.Win
inline bool EnterView() { return Unbuilt(); }
inline void ShowStrikeBackTab(int32_t tab) { Unbuilt(); }  // in its event's view
inline void ShowRequestTab() { Unbuilt(); }                // if RTSStrikeBackMainView is open
}  // namespace RTSStrikeBack
