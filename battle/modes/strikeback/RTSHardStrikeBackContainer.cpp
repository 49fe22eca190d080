/*
 * Carries one troop through the secret war. The player confirms and picks it in the troops view,
 * SendTroop reports it, and the reply makes the pages refresh. StartBattle then puts the stored
 * troop into the battle layer's preparation data, and CreateAttackerConfigData writes attackers
 * and morale back into the form the server gets. TroopData is what links one fight to the next.
 */
#include "battle/modes/strikeback/RTSHardStrikeBackContainer.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/combat/BattleBuffContainer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSMorale.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "battle/views/RTSTroopsView.h"
#include "config/types/SkillClassType.h"
#include "engine/math/Round.h"
#include "engine/reactive/MessageBroker.h"
#include "heroes/core/HeroSystem.h"
#include "net/Command.h"
#include "ui/core/UIManager.h"

// ---- what is left of the troop ----

void RTSHardStrikeBackTroopData::Parse(const SFSObject& data) {
    // Empty data leaves the troop as it was.
    if (!data) return;
    data.Read("robot", CrazyRobotID).Read("cur_morale", CurMoraleValue).Read("max_morale", MaxMoraleValue);
    RTSWoundedTroops::Parse(data.GetSFSArray("troops"));
}

// ---- choosing it ----

Ptr<RTSHardStrikeBackContainer> RTSHardStrikeBackContainer::OfZone() {
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    return zone ? Ptr<RTSHardStrikeBackContainer>(zone->HardStrikeBackContainer) : nullptr;
}

void RTSHardStrikeBackContainer::OpenTroopsConfigView() {
    RTSBattleLayer::Find()->PreparationData().GameType = EnumRTSGameType::RTS_HARD_STRIKE_BACK;
    const auto open = [this] { RTSTroopsView::Open({this, &RTSHardStrikeBackContainer::SendTroop}); };
    // "Choose your troop well: it goes through the...", "Set out"
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("maze_3"), {this, open}, nullptr, Lang::GetString("maze_5"),
                                           Lang::GetString(113993));  // "Cancel"
}

void RTSHardStrikeBackContainer::SendTroop() {
    // A newly chosen troop hasn't fought yet, so it is sent with full morale and not as a winner.
    Command("rts.war.secret.set.troop")
        .PutSFSObject("battle", CreateAttackerConfigData(/*initMorale=*/true, /*isWin=*/false))
        .Waiting()
        .Send({this, [] { MessageBroker::Publish(StrikeBackRefreshView()); }});
}

void RTSHardStrikeBackContainer::StartBattle(const SFSObject& map, const std::string& eventDescKey) {
    BattleMapArrangement& battle = *RTSBattleLayer::Find()->BattleMapArrangement;
    EventDescKey = eventDescKey;
    battle.PreparationData->ClimbAttackType = EnumRTSClimbAttack_Type::Attack;
    // Normally this command requests the troops from the server; here they are known already.
    const Ref<RTSClimbAttackCmd> command =
        Make<RTSClimbAttackCmd>(map.EnsureGetInt("id"), 0, EnumRTSGameType::RTS_HARD_STRIKE_BACK);
    // If the reply is refused, the attackers stay untouched and no map is prepared.
    if (!battle.OnResponseClimbAttack(map, command)) return;
    // The troop and its robot have to be in place before PrepareMap, which starts from this data.
    Attackers() = TroopData.GetAllBattleTroopConfigs();
    battle.PreparationData->CrazyrobotID = TroopData.CrazyRobotID;
    battle.PrepareMap();
}

// ---- after a fight ----

void RTSHardStrikeBackContainer::ResetAttackerConfigs() { Attackers() = TroopData.TroopConfigs; }

SFSObject RTSHardStrikeBackContainer::CreateAttackerConfigData(bool initMorale, bool isWin) {
    RTSBattleLayer& battle = *RTSBattleLayer::Find();
    int32_t morale = TroopData.CurMoraleValue, maxMorale = TroopData.MaxMoraleValue;
    // At the first report the morale is worked out from the buffs, which must be recalculated
    // before the bonus is read. The bonus loses its fraction, so 12.7 counts as 12, and the troop
    // starts at its maximum. Later reports pass on the stored values: 40 of 100 stays 40 of 100.
    if (initMorale) {
        battle.Buffs->CalculationAllBuffValues();
        const float bonus = battle.Buffs->GetBuffValueBySkillType(SkillAddType::Type_RTS_Morale);
        maxMorale = static_cast<int32_t>(RTSMorale::AtStart(Truncate32(bonus)));
        morale = maxMorale;
    }
    SFSObject data;
    data.PutSFSArray("troops", WriteAttackers(isWin));
    data.PutInt("cur_morale", morale);
    data.PutInt("max_morale", maxMorale);
    data.PutUtfString("robot", battle.PreparationData().CrazyrobotID);
    return data;
}
