/*
 * Shows one entry of GetAllHeroTroopData: the hero's head, grey if the troop is dead, and a bar
 * for its health.
 */
#include "battle/modes/RTSWoundedHeroCell.h"

#include "heroes/core/HeroListMgr.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"

void RTSWoundedHeroCell::OnBind(Binder& node) { node("HeroNode", mHero)("mLife", mLife); }

void RTSWoundedHeroCell::Binding(const RTSWoundedTroops::HeroData& data) {
    constexpr float headSize = 76;
    // For a hero he doesn't own the head isn't set, but the grey state and the bar still are.
    if (Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(data.HeroUuid)) mHero->SetContext(hero);
    mHero->SetContextScaleSize({headSize, headSize});
    mHero->SetGray(data.IsDeath());
    mLife->SetValue(data.hp);
}
