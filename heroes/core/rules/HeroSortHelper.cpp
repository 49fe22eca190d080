/*
 * Compares two heroes or two pieces for sorting. The orders of heroes first ask the shared rules
 * about unknown and captured heroes; if these give none, HigherFirst compares tuples, in which the
 * first entry that differs decides. A rule that returns 0 has decided on a tie, which differs from
 * returning none.
 */
#include "heroes/core/rules/HeroSortHelper.h"

#include <optional>
#include <tuple>

#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/stock/HeroStockCards.h"

namespace HeroSortHelper {

namespace {

// These return none if the next rule has to decide.
std::optional<int32_t> ByUnknown(Hero a, Hero b) {
    const bool first = a->Config.Type() == EnumHeroAttrType::Unknown,
               second = b->Config.Type() == EnumHeroAttrType::Unknown;
    // An unknown first hero gives 1 and goes behind. Two unknown ones give 0, so no later rule
    // separates them.
    return first || second ? std::optional(first - second) : std::nullopt;
}

std::optional<int32_t> ByUnknownAndCaptivity(Hero a, Hero b) {
    if (const auto order = ByUnknown(a, b)) return order;
    if (!a->IsCaptured() && !b->IsCaptured()) return {};
    // A free hero scores 0, a captured one 1 and a dead captive 2. Two captives with the same
    // score tie here, whatever their levels.
    return HigherFirst(
        a, b, [](const HeroCardInfo& hero) { return hero.IsCaptured() + (hero.Status == EnumHeroStatus::Death); });
}

}  // namespace

int32_t SortByUseOderHero0(Hero a, Hero b) {
    if (const auto order = ByUnknownAndCaptivity(a, b)) return *order;
    // S against B is 1 - 3 = -2, which puts the S hero in front; 0 passes on to the tuple.
    if (const int32_t order = b->Config.GetSortQ() - a->Config.GetSortQ()) return order;
    return HigherFirst(a, b, [](const HeroCardInfo& hero) {
        // Id stands before the rank, so the rank only decides between heroes of one kind.
        return std::tuple(hero.GetMaxStar(), hero.Star(), hero.Level(), hero.Id, hero.RankLevel());
    });
}

int32_t SortByUseOderHeroRTS(Hero a, Hero b) {
    if (const auto order = ByUnknownAndCaptivity(a, b)) return *order;
    return HigherFirst(a, b, [](const HeroCardInfo& hero) {
        return std::tuple(hero.Level(), hero.RankLevel(), hero.Star(), hero.Id);
    });
}

int32_t SortByHero_Star_Level(Hero a, Hero b) {
    if (const auto order = ByUnknown(a, b)) return *order;
    return HigherFirst(a, b, [](const HeroCardInfo& hero) { return std::tuple(hero.Star(), hero.Level(), hero.Id); });
}

int32_t SortHeroForSpecializedSkills(Hero a, Hero b) {
    if (const auto order = ByUnknown(a, b)) return *order;
    // The swapped arguments turn highest first into lowest first. ByUnknown has them unswapped, so
    // unknown heroes still come last.
    return HigherFirst(b, a, [](const HeroCardInfo& hero) { return std::tuple(hero.Id, hero.Star(), hero.Level()); });
}

int32_t SortHeroPieceCard(const Ref<HeroPieceCardInfo>& a, const Ref<HeroPieceCardInfo>& b) {
    return HigherFirst(a, b,
                       [](const HeroPieceCardInfo& piece) { return std::tuple(piece.Config.GetSortQ(), piece.Id); });
}

}  // namespace HeroSortHelper
