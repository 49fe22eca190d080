/*
 * Carries the health of troops between fights. Parse turns the server's list into troop configs,
 * from which the getters pick those able to fight or compute the health to display. During a fight
 * RTSSavesWounds writes losses straight into the battle layer's attacker configs, and
 * WriteAttackers turns these into a list with the same keys that Parse reads.
 */
#include "battle/modes/RTSWoundedTroops.h"

#include <algorithm>

#include "app/KelSystemManager.h"
#include "battle/combat/BattleContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "heroes/core/HeroListMgr.h"

namespace {

// The entry with id 0 is the hero, all others are soldiers. Death isn't read but follows from the
// health: a `cur` of 0 gives a dead member.
void ReadHealth(RTSAttackTroopsData& troop, const SFSArray& members) {
    constexpr int32_t heroId = 0;
    for (const SFSObject& each : members.Objects()) {
        const float left = each.EnsureGetFloat("cur");
        const RTSAttackTroopData member{each.EnsureGetInt("id"), left <= 0, left};
        if (member.id == heroId)
            troop.HeroData = member;
        else
            troop.SoldierDatas.push_back(member);
    }
}

SFSObject WriteHealth(const RTSUnitClusterConfig& troop) {
    SFSArray soldiers;
    const auto add = [&soldiers](const RTSAttackTroopData& soldier) {
        SFSObject each;
        each.PutInt("id", soldier.id);
        each.PutFloat("cur", soldier.curHp);
        soldiers.AddSFSObject(each);
    };
    // The hero goes into the same list as the soldiers; ReadHealth tells them apart by id, not by
    // order.
    add(troop.TroopsData.HeroData);
    std::ranges::for_each(troop.TroopsData.SoldierDatas, add);
    SFSObject hero;
    hero.PutUtfString("uuid", troop.CfgHeroUid);
    hero.PutSFSArray("soldiers", soldiers);
    return hero;
}

bool IsAnyoneAlive(const RTSAttackTroopsData& troop) {
    return troop.HeroData.curHp > 0 ||
           std::ranges::any_of(troop.SoldierDatas, [](const RTSAttackTroopData& soldier) { return soldier.curHp > 0; });
}

}  // namespace

void RTSWoundedTroops::Parse(const SFSArray& troops) {
    TroopConfigs.clear();
    for (const SFSObject& troop : troops.Objects()) {
        const SFSValue soldiers = troop.GetData("soldiers");
        Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(troop.EnsureGetUtfString("uuid"));
        if (!soldiers || !hero) continue;
        const Ref<RTSUnitClusterConfig>& config = TroopConfigs.emplace_back(RTSUnitClusterConfig::Of(*hero));
        // ReadHealth appends soldiers, so it gets a config that was made just now.
        ReadHealth(config->TroopsData, soldiers.Elements());
    }
}

RefList<RTSUnitClusterConfig> RTSWoundedTroops::GetAllBattleTroopConfigs() const {
    // Removes from a copy of the list, so the dead stay in TroopConfigs and are still displayed.
    // The configs themselves are shared by both lists.
    RefList<RTSUnitClusterConfig> able = TroopConfigs;
    std::erase_if(able, [](const Ref<RTSUnitClusterConfig>& troop) { return troop->IsAllDead(); });
    return able;
}

std::vector<RTSWoundedTroops::HeroData> RTSWoundedTroops::GetAllHeroTroopData() const {
    std::vector<HeroData> heroes;
    for (const Ref<RTSUnitClusterConfig>& troop : TroopConfigs) {
        float sum = troop->TroopsData.HeroData.curHp;
        for (const RTSAttackTroopData& soldier : troop->TroopsData.SoldierDatas) sum += soldier.curHp;
        // The sum of all members' health is divided by the troop's count: a sum of 2 with a count
        // of 4 gives 0.5.
        heroes.push_back({troop->CfgHeroUid, sum / static_cast<float>(troop->GetTroopDataCount())});
    }
    return heroes;
}

// Needs a running battle, as the layer isn't checked. The reference leads to the battle's own
// list, so changes through it take effect there.
RefList<RTSUnitClusterConfig>& RTSSavesWounds::Attackers() {
    return RTSBattleLayer::Find()->UnitConfigs->AttackerConfigs;
}

// As in ReadHealth, id 0 means the hero. An unknown uuid or id changes nothing.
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
    const bool hasSurvivor =
        std::ranges::any_of(troops, [](const auto& troop) { return IsAnyoneAlive(troop->TroopsData); });
    // If all are at 0 after a victory, the first troop's hero gets 0.1, both in the report and in
    // the battle's own config. The check for an empty list must precede front().
    if (isWin && !hasSurvivor && !troops.empty()) troops.front()->TroopsData.HeroData.curHp = barely;
    SFSArray list;
    for (const Ref<RTSUnitClusterConfig>& troop : troops) list.AddSFSObject(WriteHealth(*troop));
    return list;
}
