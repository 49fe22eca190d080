#pragma once
// Rules about the ranks and stars of heroes. Each rank level but the last has five stages.

#include "heroes/core/HeroDefines.h"

class ItemPresenterInfo;

namespace HeroRankSpec {

int32_t RankLevel2RankStage(int32_t rankLevel, int32_t rankExp);
float RankExpToProgress(int32_t rankLevel, int32_t rankExp);  // levels gained, and the part of the next
constexpr int32_t RankStage2RankLevel(int32_t stage) { return (stage - 1) / HeroConst::MaxStagePerRankLevel + 1; }
constexpr int32_t RankLevelAndInnerStage2RankStage(int32_t rankLevel, int32_t innerStage) {
    return innerStage + (rankLevel - 1) * HeroConst::MaxStagePerRankLevel;
}
int32_t GetUpgradeRankStageNeedExp(int32_t rankStage);
float GetRankUseFactor(int32_t specId);  // above 1 while a festival favours that hero or card as material

bool IsRankUpgradeUnlocked();
bool CheckHaveHeroRankUpgrade(Ptr<HeroCardInfo> info);  // a fresh duplicate is there to raise the hero

}  // namespace HeroRankSpec

namespace HeroStarSpec {

struct Sufficiency {
    bool IsMaterialEnough = true, IsItemEnough = true;
    explicit operator bool() const { return IsMaterialEnough && IsItemEnough; }
};
Sufficiency IsMaterialEnough(const RefList<ItemPresenterInfo>& needMaterialList);
bool CheckHeroCanUpgradeStar(Ptr<HeroCardInfo> hero);

}  // namespace HeroStarSpec
