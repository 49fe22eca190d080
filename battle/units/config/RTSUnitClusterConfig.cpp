/*
 * Copies a hero's card into the start data of a battle and answers questions about the troop, in
 * which the hero is kept apart from the list of soldiers.
 */
#include "battle/units/config/RTSUnitClusterConfig.h"

#include <algorithm>

#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/skills/HeroSkill.h"

Ref<RTSUnitClusterConfig> RTSUnitClusterConfig::Of(const HeroCardInfo& hero) {
    const Ref<RTSUnitClusterConfig> troop = Make<RTSUnitClusterConfig>();
    troop->CfgHeroUid = hero.UUID;
    troop->CfgHeroSpecId = hero.Id;
    troop->CfgHeroLevel = hero.Level();
    troop->CfgHeroStar = hero.Star();
    troop->CfgHeroRankLevel = hero.RankLevel();
    troop->CfgHeroRankExp = hero.RankExp();
    // Without a skill the troop stays infantry, the default.
    if (hero.Skill) troop->ArmType = hero.Skill->GetHeroRTSTroopType();
    return troop;
}

RTSAttackTroopData RTSUnitClusterConfig::GetTroopDataById(int32_t id) const {
    if (id == 0) return TroopsData.HeroData;
    for (const RTSAttackTroopData& soldier : TroopsData.SoldierDatas)
        if (soldier.id == id) return soldier;
    return {};
}

bool RTSUnitClusterConfig::IsAllDead() const {
    // Without soldiers all_of is true, so the hero's death alone decides.
    return TroopsData.HeroData.Death && std::all_of(TroopsData.SoldierDatas.begin(), TroopsData.SoldierDatas.end(),
                                                    [](const RTSAttackTroopData& soldier) { return soldier.Death; });
}
