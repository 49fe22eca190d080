#pragma once
// A place of a post or an office: its hero with the mark of a seat that can change, a plus, or a lock.

#include "heroes/views/HeroCardSmall.h"

inline void ShowHeroSeat(ItemPresenter& seat, const HeroCards& heroes, int index, bool isOpen = true) {
    seat.SetSize(HeroCardSmall::CardSize);
    if (!isOpen || index >= std::ssize(heroes))
        return seat.SetPresenterStyle(isOpen ? EnumPresenterStyle::AddStyle : EnumPresenterStyle::LockedStyle);
    seat.SetContext(heroes[index], EnumPresenterStyle::NormalStyle);
    seat.GetItemView<HeroCardSmall>()->SetHeroCardSmallState(EnumHeroSmallCardStyle::ReplaceableStyle);
}
