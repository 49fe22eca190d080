/*
 * Converts rank levels and experience into stages and progress, and tells whether a hero can rise
 * in rank or star. Both conversions rest on WalkRanks, which spends the experience level by level
 * along the rank table. The checks further down ask the city, the owned heroes, the bag and the
 * material stock at the time of the call, so their answers can change between calls.
 */
#include "heroes/core/rules/HeroRankSpec.h"

#include "activities/payments/christmas2020privilege/Christmas2020PrivilegeSpec.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/bag/BagItemMgr.h"
#include "engine/math/Round.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/stock/HeroMaterialMgr.h"

namespace {

// Experience beyond the next level carries over into those above.
struct RankWalk {
    int32_t gained = 0;
    float part = 0;  // of the next level
    bool isPastTheTop = false;
};

// A row's Exp is the cost of reaching that level from the one below. If level 2 costs 100 and
// level 3 costs 200, level 1 with 150 gains one level and 50 / 200 = 0.25 of the next.
RankWalk WalkRanks(int32_t rankLevel, int32_t rankExp) {
    for (int32_t gained = 0;; ++gained) {
        const auto next = Hero_Rank_LevelConfig::GetDataById(rankLevel + gained + 1);
        // No further row means the top, and what experience is left is dropped.
        if (!next) return {gained, 0, true};
        // Experience equal to the cost already reaches the level. The test for 0 keeps negative
        // experience from dividing by a free level's cost.
        if (rankExp < next->Exp)
            return {gained, next->Exp == 0 ? 0 : static_cast<float>(rankExp) / static_cast<float>(next->Exp)};
        rankExp -= next->Exp;
    }
}

}  // namespace

int32_t HeroRankSpec::RankLevel2RankStage(int32_t rankLevel, int32_t rankExp) {
    const RankWalk walk = WalkRanks(rankLevel, rankExp);
    if (walk.isPastTheTop) return HeroConst::MaxRankStage;
    // Level 2 with half of the next level gives 1.5 levels; times 5 stages that is 7.5, cut to 7,
    // plus 1: stage 8, the third of level 2.
    const float levels = walk.part + static_cast<float>(rankLevel + walk.gained - 1);
    return std::min(HeroConst::MaxRankStage, Truncate32(levels * HeroConst::MaxStagePerRankLevel) + 1);
}

float HeroRankSpec::RankExpToProgress(int32_t rankLevel, int32_t rankExp) {
    const RankWalk walk = WalkRanks(rankLevel, rankExp);
    return walk.part + static_cast<float>(std::max(0, walk.gained - walk.isPastTheTop));
}

// Stage 7 lies in level 2, so the cost of level 3 is split among the stages. The division drops
// the remainder, and at the highest level the result is 0.
int32_t HeroRankSpec::GetUpgradeRankStageNeedExp(int32_t rankStage) {
    const auto next = Hero_Rank_LevelConfig::GetDataById(RankStage2RankLevel(rankStage) + 1);
    return next ? next->Exp / HeroConst::MaxStagePerRankLevel : 0;
}

// The effect is in percent: a sum of 20 gives 1.2.
float HeroRankSpec::GetRankUseFactor(int32_t specId) {
    if (!Christmas2020PrivilegeSpec::IsInHeroList(specId)) return 1;
    return 1 +
           Systems().BuffComputation()->SumAllGameEffect(GameEffect::HERO_RANK_USE_RATIO_INCREASED).FloatValue() / 100;
}

bool HeroRankSpec::IsRankUpgradeUnlocked() {
    return City().GetMaxLvOfBuildByType(EnumBuildingType::MAIN) >= HeroConst::HeroRankUpgradeUnlockLv;
}

bool HeroRankSpec::CheckHaveHeroRankUpgrade(Ptr<HeroCardInfo> info) {
    if (!info || info->UUID.empty() || info->Config.IsUnknow || info->IsCaptured() || info->IsMaxRankLevel())
        return false;
    const auto isFreshDuplicate = [&](const Ref<HeroCardInfo>& other) {
        // The UUID has to differ, because a hero at level 1 with one star and rank 1 would
        // otherwise count as the own duplicate.
        return other->IsIdle() && other->Level() == 1 && other->Star() == 1 && other->RankLevel() == 1 &&
               other->UUID != info->UUID;
    };
    return std::ranges::any_of(OwnHeroes().GetHeroesOfKind(info->Id), isFreshDuplicate) && IsRankUpgradeUnlocked();
}

// Goes through the whole list instead of stopping at the first lack, so the caller can tell
// whether materials, items or both are short. An empty list is enough.
HeroStarSpec::Sufficiency HeroStarSpec::IsMaterialEnough(const RefList<ItemPresenterInfo>& needMaterialList) {
    Sufficiency has;
    for (const Ref<ItemPresenterInfo>& need : needMaterialList) {
        if (!need || need->IsEmpty()) continue;
        const int64_t count = need->Count.Value();
        if (const Ptr<HeroMaterialCardInfo> material = Cast<HeroMaterialCardInfo>(need))
            has.IsMaterialEnough &=
                HeroSources::Heroes().HeroMaterialManager.IsEnoughMaterialCount(material->IdKey, count);
        else if (need->Category == EnumItemPresenterCategory::Item)
            has.IsItemEnough &= Bag().IsEnoughItemCount(need->Id, count);
    }
    return has;
}

bool HeroStarSpec::CheckHeroCanUpgradeStar(Ptr<HeroCardInfo> hero) {
    // The list of needs is made anew at each call, so the cheaper tests come before it.
    return hero && !hero->UUID.empty() && hero->Level() >= hero->Config.GetNeedLevelWithNextStar() &&
           hero->Star() < hero->GetMaxStar() && IsMaterialEnough(hero->Config.GetNeedItemForUpgradeStar());
}
