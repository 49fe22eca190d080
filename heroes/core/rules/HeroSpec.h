#pragma once
// Small things about heroes that many features need.

#include <algorithm>
#include <string>

#include "config/types/ArmyType.h"
#include "heroes/core/HeroDefines.h"

class SFSArray;

namespace HeroSpec {

HeroCards Parse2HeroList(const SFSArray& heroAry);  // of other players
// True if the hero is on trial; with popupTip a notice says that a hero on trial can't do this.
bool CheckExperienceHero(Ptr<HeroCardInfo> info, bool popupTip);
int32_t GetSortRTSTroopType(ArmyType armyType);  // in lists for battles the highest comes first
std::string GetHeroStatusText(EnumHeroStatus status, EnumHeroDataSource heroDataSource);
void PopupBuySpaceAlert();
bool CheckPack();  // whether there's room for another hero; if not, he may tidy up or buy room

// A long id, as draws and rewards have them: kind * 100000 + star * 1000 + level.
constexpr int32_t GetHeroSpecIdByLotteryId(int32_t id) { return id / 100000; }
constexpr int32_t GetHeroStarByLongId(int32_t id) { return id / 1000 % 10; }
constexpr int32_t GetHeroLevelByLongId(int32_t id) { return id % 1000; }
int32_t GetSafeHeroSpecId(int32_t longOrSpecId);

// How many cards that give `exp` each are chosen for the experience that is needed; at most the stock. mayExceed: the
// last one may give more than is needed.
constexpr int64_t CardsToFill(int64_t need, int64_t exp, int64_t stock, bool mayExceed) {
    const int64_t wanted = (need + (mayExceed ? exp - 1 : 0)) / exp;
    return std::max<int64_t>(std::min(wanted, stock), 0);
}

// Pieces are 300000 + kind, and in pools 3000000 + kind.
constexpr int32_t GetHeroSpecIdByPieceId(int32_t heroPieceId) { return heroPieceId % 10000; }
constexpr int32_t GetHeroPieceIdBySpecId(int32_t heroSpecId) { return heroSpecId + 300000; }

}  // namespace HeroSpec
