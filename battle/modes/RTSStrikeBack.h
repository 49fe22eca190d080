#pragma once
// Access to the strike-backs for other features, mainly to the heroes lent for them. Without the campaign's layer there
// are none.

#include "heroes/core/HeroCardInfo.h"

class AbsHeroBehaviorDataProvider;
class UIActionBarBaseView;

// Replaces one hero by another, like CommonHeroChangeView, but among the lent heroes.
namespace RTSJointHelpHeroChange {
void Open(UIActionBarBaseView& view, AbsHeroBehaviorDataProvider& provider, Ptr<ItemPresenterInfo> seated,
          Callback<Ref<HeroCardInfo>, Ref<HeroCardInfo>> onConfirm, Callback<Ref<HeroCardInfo>> onDemount);
}

namespace RTSStrikeBack {
Ptr<HeroCardInfo> GetHeroCardInfoHelp(const std::string& uuid, bool needInHelpTime);  // true: not after the hero's loan
HeroCards GetAllHeroHelp();
bool IsUpHero(int32_t specId);                             // this hero has a bonus there, lent or not
void EnsureUpHeroes();                                     // requests them from the server unless they are known
RefList<ItemPresenterInfo> GameLevelRewards(int32_t pos);  // of the level at that place
void SetWon();                                             // he has won the floor
bool EnterView();                                          // its page is open
void ShowStrikeBackTab(int32_t tab);                       // in its event's view
void ShowRequestTab();                                     // if that is open
}  // namespace RTSStrikeBack
