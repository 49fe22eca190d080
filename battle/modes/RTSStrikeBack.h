#pragma once
// What others ask of strike-backs, above all of the heroes that are lent for them. Without the campaign's layer there are none.

#include "heroes/core/HeroCardInfo.h"

class AbsHeroBehaviorDataProvider;
class UIActionBarBaseView;

// Changes one hero for another as CommonHeroChangeView does, among those who are lent.
namespace RTSJointHelpHeroChange {
void Open(UIActionBarBaseView& view, AbsHeroBehaviorDataProvider& provider, Ptr<ItemPresenterInfo> seated,
          Callback<Ref<HeroCardInfo>, Ref<HeroCardInfo>> onConfirm, Callback<Ref<HeroCardInfo>> onDemount);
}

namespace RTSStrikeBack {
Ptr<HeroCardInfo> GetHeroCardInfoHelp(const std::string& uuid, bool needInHelpTime);
HeroCards GetAllHeroHelp();
bool IsUpHero(int32_t specId);
void EnsureUpHeroes();                                     // asks the server for them, unless they are known
RefList<ItemPresenterInfo> GameLevelRewards(int32_t pos);  // of the level at that place
void SetWon();                                             // the floor's attack
bool EnterView();                                          // its page is open
void ShowStrikeBackTab(int32_t tab);                       // in its event's view
void ShowRequestTab();                                     // if that is open
}  // namespace RTSStrikeBack
