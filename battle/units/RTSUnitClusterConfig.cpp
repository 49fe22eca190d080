/*
 * Finds a troop's data by id, 0 being the hero, and tells whether the group has fallen; without
 * soldiers the hero alone decides.
 */
#include "battle/units/RTSUnitClusterConfig.h"

#include <algorithm>

RTSAttackTroopData RTSUnitClusterConfig::GetTroopDataById(int32_t id) const {
    if (id == 0) return TroopsData.HeroData;
    for (const RTSAttackTroopData& soldier : TroopsData.SoldierDatas)
        if (soldier.id == id) return soldier;
    return {};
}

bool RTSUnitClusterConfig::IsAllDead() const {
    return TroopsData.HeroData.Death && std::all_of(TroopsData.SoldierDatas.begin(), TroopsData.SoldierDatas.end(),
                                                    [](const RTSAttackTroopData& soldier) { return soldier.Death; });
}
