#include "battle/modes/strikeback/RTSHardStrikeBackContainer.h"

#include <limits>

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/combat/BattleBuffContainer.h"
#include "battle/combat/BattleContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSMorale.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/RTSUnitClusterConfig.h"
#include "battle/views/RTSTroopsView.h"
#include "config/types/SkillClassType.h"
#include "engine/math/Round.h"
#include "engine/reactive/MessageBroker.h"
#include "heroes/core/HeroSystem.h"
#include "net/Command.h"
#include "ui/core/UIManager.h"

static RefList<RTSUnitClusterConfig>& WhoAttacks() { return RTSBattleLayer::Find()->UnitConfigs->AttackerConfigs; }

// ---- what is left of the troop ----

void RTSHardStrikeBackTroopData::Parse(const SFSObject& data) {
    if (!data) return;
    data.Read("robot", CrazyRobotID).Read("cur_morale", CurMoraleValue).Read("max_morale", MaxMoraleValue);
    TroopConfigs.clear();
    for (const SFSObject& troop : data.GetData("troops").Elements().Objects()) {
        const SFSValue soldiers = troop.GetData("soldiers");
        Ptr<HeroCardInfo> hero = Systems().Hero()->HeroListManager.GetHeroByUUID(troop.EnsureGetUtfString("uuid"));
        if (!soldiers || !hero) continue;
        const Ref<RTSUnitClusterConfig>& config = TroopConfigs.emplace_back(RTSUnitClusterConfig::Of(*hero));
        for (const SFSObject& each : soldiers.Elements().Objects()) {
            const float left = each.EnsureGetFloat("cur");
            const RTSAttackTroopData soldier{each.EnsureGetInt("id"), left <= std::numeric_limits<float>::denorm_min(),
                                             left};
            soldier.id == 0 ? void(config->TroopsData.HeroData = soldier)
                            : config->TroopsData.SoldierDatas.push_back(soldier);
        }
    }
}

RefList<RTSUnitClusterConfig> RTSHardStrikeBackTroopData::GetAllBattleTroopConfigs() const {
    RefList<RTSUnitClusterConfig> able = TroopConfigs;
    std::erase_if(able, [](const Ref<RTSUnitClusterConfig>& troop) { return troop->IsAllDead(); });
    return able;
}

std::vector<RTSHardStrikeBackTroopData::HeroTroopData> RTSHardStrikeBackTroopData::GetAllHeroTroopData() const {
    std::vector<HeroTroopData> heroes;
    for (const Ref<RTSUnitClusterConfig>& troop : TroopConfigs) {
        float sum = troop->TroopsData.HeroData.curHp;
        for (const RTSAttackTroopData& soldier : troop->TroopsData.SoldierDatas) sum += soldier.curHp;
        heroes.push_back({troop->CfgHeroUid, sum / static_cast<float>(troop->GetTroopDataCount())});
    }
    return heroes;
}

// ---- choosing it ----

Ptr<RTSHardStrikeBackContainer> RTSHardStrikeBackContainer::OfZone() {
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    return zone ? Ptr<RTSHardStrikeBackContainer>(zone->HardStrikeBackContainer) : nullptr;
}

void RTSHardStrikeBackContainer::OpenTroopsConfigView() {
    RTSBattleLayer::Find()->PreparationData().GameType = EnumRTSGameType::RTS_HARD_STRIKE_BACK;
    const auto open = [this] { RTSTroopsView::Open({this, &RTSHardStrikeBackContainer::SendTroop}); };
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("maze_3"), {this, open}, nullptr, Lang::GetString("maze_5"),
                                           Lang::GetString(113993));
}

void RTSHardStrikeBackContainer::SendTroop() {
    Command("rts.war.secret.set.troop")
        .PutSFSObject("battle", CreateAttackerConfigData(true, false))
        .Waiting()
        .Send({this, [] { MessageBroker::Publish(StrikeBackRefreshView()); }});
}

void RTSHardStrikeBackContainer::StartBattle(const SFSObject& map, const std::string& eventDescKey) {
    BattleMapArrangement& battle = *RTSBattleLayer::Find()->BattleMapArrangement;
    EventDescKey = eventDescKey;
    battle.PreparationData->ClimbAttackType = EnumRTSClimbAttack_Type::Attack;
    // What leads to a fight elsewhere asks for the troops; here they stand.
    const Ref<RTSClimbAttackCmd> command =
        Make<RTSClimbAttackCmd>(map.EnsureGetInt("id"), 0, EnumRTSGameType::RTS_HARD_STRIKE_BACK);
    if (!battle.OnResponseClimbAttack(map, command)) return;
    WhoAttacks() = TroopData.GetAllBattleTroopConfigs();
    battle.PreparationData->CrazyrobotID = TroopData.CrazyRobotID;
    battle.PrepareMap();
}

// ---- after a fight ----

void RTSHardStrikeBackContainer::SetAttackerConfigData(const std::string& heroUuid, int32_t serverId, float curHp) {
    for (const Ref<RTSUnitClusterConfig>& troop : WhoAttacks()) {
        if (troop->CfgHeroUid != heroUuid) continue;
        if (serverId == 0) troop->TroopsData.HeroData.curHp = curHp;
        for (RTSAttackTroopData& soldier : troop->TroopsData.SoldierDatas)
            if (soldier.id == serverId && serverId != 0) soldier.curHp = curHp;
        return;
    }
}

void RTSHardStrikeBackContainer::SetAllTroopsDeath() {
    for (const Ref<RTSUnitClusterConfig>& troop : WhoAttacks()) {
        troop->TroopsData.HeroData.curHp = 0;
        for (RTSAttackTroopData& soldier : troop->TroopsData.SoldierDatas) soldier.curHp = 0;
    }
}

void RTSHardStrikeBackContainer::ResetAttackerConfigs() { WhoAttacks() = TroopData.TroopConfigs; }

// Who has won is never reported with nobody alive.
SFSObject RTSHardStrikeBackContainer::CreateAttackerConfigData(bool initMorale, bool isWin) {
    constexpr float barely = 0.1f;
    const RefList<RTSUnitClusterConfig>& troops = WhoAttacks();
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

    RTSBattleLayer& battle = *RTSBattleLayer::Find();
    int32_t current = TroopData.CurMoraleValue, most = TroopData.MaxMoraleValue;
    if (initMorale) {
        battle.Buffs->CalculationAllBuffValues();
        const float more = battle.Buffs->GetBuffValueBySkillType(SkillAddType::Type_RTS_Morale);
        current = most = static_cast<int32_t>(RTSMorale::AtStart(Truncate32(more)));
    }
    SFSObject data;
    data.PutSFSArray("troops", list);
    data.PutInt("cur_morale", current);
    data.PutInt("max_morale", most);
    data.PutUtfString("robot", battle.PreparationData().CrazyrobotID);
    return data;
}
