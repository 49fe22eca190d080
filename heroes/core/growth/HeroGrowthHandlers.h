#pragma once
// Raising heroes, making them from pieces, and recycling them. The hero system handles the replies, then tells the
// caller whether it worked. A refusal is shown as a toast.

#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroCommands.h"

// Gives the player what consumed heroes had learnt ("a_s_f"), and shows it.
void ShowReturnedItems(const SFSArray& rewards, Callback<> onConfirm = nullptr);

namespace HeroUpgradeHandler {
// Also cards that the player lacks. A quick selection leaves out those that raise a hero to a fixed level.
ItemPresenterInfoList GetExpCardList_UpLv(const HeroCardInfo& hero, bool isQuickSelect = false);
// Normal ones, up to the cap of the hero's star.
HeroCardCounts QuickSelectedExpCardList_UpLv(const HeroCardInfo& hero);
void DoUpgradeHeroLevel(const std::string& heroUuid, const HeroCardCounts& expCards, Callback<bool> onUpgradeResponse);
}  // namespace HeroUpgradeHandler

namespace HeroUpgradeStarHandler {
bool CanUpgradeStar(const HeroCardInfo& hero);  // shows the reason if not
// Offers to compose what is lacking from lower materials, or to buy it.
void DoUpgradeHeroStar(const HeroCardInfo& hero, Callback<bool> onUpgradeResponse);
}  // namespace HeroUpgradeStarHandler

namespace HeroUpgradeRankHandler {
inline bool CanUpgradeRank(const HeroCardInfo& hero) { return !hero.IsMaxRankLevel(); }
int32_t GetNeedExp_MaxRank(const HeroCardInfo& hero);
// From the start of the hero's rank level to the end of the stage that these points reach.
int32_t GetNeedExp_NextRank(const HeroCardInfo& hero, int32_t addRankExp);
ItemPresenterInfoList GetUpgradeRankMaterialList(const HeroCardInfo& hero);  // cards, heroes, pieces
void DoUpgradeHeroRank(const HeroCardInfo& hero, const HeroCardCounts& rankCards,
                       const std::vector<std::string>& heroUuids, const HeroCardCounts& pieces,
                       Callback<bool> onUpgradeResponse);
}  // namespace HeroUpgradeRankHandler

namespace HeroComposeHandler {
using Response = Callback<bool, Ptr<HeroCardInfo>>;  // with the first new hero
void DoComposeHero(const std::string& pieceUuid, int32_t needPieceCount, int32_t heroSpecId, Response onResponse);
// Makes several heroes at once. They are shown in one list, and not in a window each.
void DoComposeMultiHero(const std::string& pieceUuid, int32_t consumePieceCount, int32_t heroSpecId,
                        int32_t composeCount, Response onResponse);
}  // namespace HeroComposeHandler

namespace HeroDonateHandler {
struct RecycleRate {
    int32_t Min = 5, Max = 30;  // rank points for a hero that gives any
};
const RecycleRate& GetRecycleRate();
void GetDonateHeroEmblemNum(Callback<> onKnown = nullptr);  // asks the server for that rate

HeroCards GetDonateHeroList();  // the idle ones, the least valuable first
int32_t SortHero(const Ref<HeroCardInfo>& hero1, const Ref<HeroCardInfo>& hero2);
int32_t GotRankCardPoint_Recyle(const std::vector<std::string>& uuids);  // how many of them give rank points
inline int32_t GotExpCardCount_Recyle(const std::vector<std::string>& uuids) {
    return static_cast<int32_t>(uuids.size());
}
void DoDonateHero(const std::vector<std::string>& uuids, Callback<bool> onDonateResponse);
}  // namespace HeroDonateHandler
