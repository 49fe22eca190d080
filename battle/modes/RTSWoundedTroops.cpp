#include "battle/modes/RTSWoundedTroops.h"

#include <algorithm>

#include "app/KelSystemManager.h"
#include "battle/combat/BattleContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "heroes/core/HeroListMgr.h"

void RTSWoundedTroops::Parse(const SFSArray& troops) {
    TroopConfigs.clear();
    for (const SFSObject& troop : troops.Objects()) {
        const SFSValue soldiers = troop.GetData("soldiers");
        Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(troop.EnsureGetUtfString("uuid"));
        if (!soldiers || !hero) continue;
        const Ref<RTSUnitClusterConfig>& config = TroopConfigs.emplace_back(RTSUnitClusterConfig::Of(*hero));
        for (const SFSObject& each : soldiers.Elements().Objects()) {
            const float left = each.EnsureGetFloat("cur");
            const RTSAttackTroopData soldier{each.EnsureGetInt("id"), left <= 0, left};
            if (soldier.id == 0)  // the hero himself
                config->TroopsData.HeroData = soldier;
            else
                config->TroopsData.SoldierDatas.push_back(soldier);
        }
    }
}

RefList<RTSUnitClusterConfig> RTSWoundedTroops::GetAllBattleTroopConfigs() const {
    RefList<RTSUnitClusterConfig> able = TroopConfigs;
    std::erase_if(able, [](const Ref<RTSUnitClusterConfig>& troop) { return troop->IsAllDead(); });
    return able;
}

std::vector<RTSWoundedTroops::HeroData> RTSWoundedTroops::GetAllHeroTroopData() const {
    std::vector<HeroData> heroes;
    for (const Ref<RTSUnitClusterConfig>& troop : TroopConfigs) {
        float sum = troop->TroopsData.HeroData.curHp;
        for (const RTSAttackTroopData& soldier : troop->TroopsData.SoldierDatas) sum += soldier.curHp;
        heroes.push_back({troop->CfgHeroUid, sum / static_cast<float>(troop->GetTroopDataCount())});
    }
    return heroes;
}

RefList<RTSUnitClusterConfig>& RTSSavesWounds::Attackers() {
    return RTSBattleLayer::Find()->UnitConfigs->AttackerConfigs;
}

void RTSSavesWounds::SetAttackerConfigData(const std::string& heroUuid, int32_t serverId, float curHp) {
    const auto wound = [curHp](RTSAttackTroopData& troop) {
        troop.curHp = curHp;
        troop.Death = curHp <= 0;
    };
    for (const Ref<RTSUnitClusterConfig>& troop : Attackers()) {
        if (troop->CfgHeroUid != heroUuid) continue;
        if (serverId == 0) return wound(troop->TroopsData.HeroData);
        for (RTSAttackTroopData& soldier : troop->TroopsData.SoldierDatas)
            if (soldier.id == serverId) wound(soldier);
        return;
    }
}

void RTSSavesWounds::SetAllTroopsDeath() {
    for (const Ref<RTSUnitClusterConfig>& troop : Attackers()) {
        troop->TroopsData.HeroData.curHp = 0;
        for (RTSAttackTroopData& soldier : troop->TroopsData.SoldierDatas) soldier.curHp = 0;
    }
}

// After a victory at least one survivor is reported.
SFSArray RTSSavesWounds::WriteAttackers(bool isWin) {
    constexpr float barely = 0.1f;
    const RefList<RTSUnitClusterConfig>& troops = Attackers();
    const bool isAnyoneAlive = std::ranges::any_of(troops, [](const Ref<RTSUnitClusterConfig>& troop) {
        return troop->TroopsData.HeroData.curHp > 0 ||
               std::ranges::any_of(troop->TroopsData.SoldierDatas, [](const auto& each) { return each.curHp > 0; });
    });
    if (isWin && !isAnyoneAlive && !troops.empty()) troops.front()->TroopsData.HeroData.curHp = barely;

    SFSArray list;
    for (const Ref<RTSUnitClusterConfig>& troop : troops) {
        SFSArray soldiers;
        const auto add = [&soldiers](const RTSAttackTroopData& soldier) {
            SFSObject each;
            each.PutInt("id", soldier.id);
            each.PutFloat("cur", soldier.curHp);
            soldiers.AddSFSObject(each);
        };
        add(troop->TroopsData.HeroData);
        std::ranges::for_each(troop->TroopsData.SoldierDatas, add);
        SFSObject hero;
        hero.PutUtfString("uuid", troop->CfgHeroUid);
        hero.PutSFSArray("soldiers", soldiers);
        list.AddSFSObject(hero);
    }
    return list;
}
