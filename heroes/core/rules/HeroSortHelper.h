#pragma once
// The orders of heroes, for SortBy: below zero puts the first in front. Unknown heroes come last.

#include "heroes/core/HeroDefines.h"

class HeroPieceCardInfo;

namespace HeroSortHelper {

using Hero = const Ref<HeroCardInfo>&;

int32_t SortByUseOderHero0(Hero a, Hero b);            // the dead, the captured, then by quality, stars and level
int32_t SortByUseOderHeroRTS(Hero a, Hero b);          // the dead, the captured, then by level, rank and star
int32_t SortByHero_Star_Level(Hero a, Hero b);         // the strongest first
int32_t SortHeroForSpecializedSkills(Hero a, Hero b);  // by kind, the weakest first
int32_t SortHeroPieceCard(const Ref<HeroPieceCardInfo>& a, const Ref<HeroPieceCardInfo>& b);

// Sorts by the result of `key`, the highest first.
template <class T, class Key>
int32_t HigherFirst(const Ref<T>& a, const Ref<T>& b, Key key) {
    const auto order = key(*b) <=> key(*a);
    return order < 0 ? -1 : order > 0;
}

}  // namespace HeroSortHelper
