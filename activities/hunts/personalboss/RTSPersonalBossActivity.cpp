/*
 * Reads the personal bosses' data and starts the fights against them. Info carries the counts for
 * the red dot and the tip, while the list of bosses comes only on request: CmdGetPanelData puts
 * each reply into Panel, and whoever subscribed to it redraws. SendRTSPersonalBossCommand passes
 * the chosen boss's rewards and morale to the battle and then opens the attack.
 */
#include "activities/hunts/personalboss/RTSPersonalBossActivity.h"

#include "activities/framework/views/FragmentActivityViewBase.h"
#include "activities/hunts/personalboss/ActivityPersonalBossView.h"
#include "app/localization/Lang.h"
#include "assets/content/AssetDownloader.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapPreparationData.h"
#include "battle/modes/RTSActivityBossContainer.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "scene/home/CrazyRobotAssetMap.h"
#include "ui/alerts/ToastOf.h"

namespace PersonalBoss {

ACTIVITY_MAKER(RTSPersonalBossActivity)

void RTSPersonalBossInfo::ParseFrom(const SFSObject& data) {
    RTSActivityBossActivityInfo::ParseFrom(data);
    data.Take("tt", TotalCount).Take("at", HasAttackCount);
    // With 1 of 3 attacks made the dot is lit, but only until he opens the page; later data then
    // leave it dark.
    Bulb.SetValue(TotalCount > HasAttackCount && !HasFirstOpenView);
}

void PersonalBossPassModel::ParseFrom(const SFSObject& data) {
    data.Take("rts_game_id", PassID).Take("show_boss_id", BossTypeID).Take("boss_name", BossName);
    data.Take("bl", BossGrade).Take("ul", CampLimitGrade).Take("rts_boss_id", BossID).Take("bp", BossHP);
    data.Take("rp", BossMPUnit).Take("dab", AttackBuff).Take("dhb", DefenseBuff).Take("shp", RecommandFightPower);
    data.Take("is_ul", IsUnlock);
    RewardItems = RewardItemFactory::Parse2RewardList(data.GetSFSArray("kr"));
    PraRewardItems = RewardItemFactory::Parse2RewardList(data.GetSFSArray("pra"));
}

void PersonalBossPanelModel::ParseFrom(const SFSObject& data) {
    data.Take("tt", TotalCount).Take("at", HasCount).Take("a_cd", CD).Take("brt", CanAttackTime);
    data.Take("boss_info", Passes);
    // Sent in milliseconds but kept in seconds, unlike CanAttackTime, which stays in milliseconds.
    // Compare each with the clock of its own unit.
    NextAddCountTime = data.EnsureGetLong("cd_add_t") / DateTime::Second;
}

// Measured against the clock at each call, so the answer can change without a new panel. At the
// exact end he may attack again.
bool PersonalBossPanelModel::IsResting() const { return CanAttackTime > TimeHelper::GetWorldTimestampInMilliSec(); }

bool RTSPersonalBossActivity::CanShow() { return Info.IsRunning(); }

std::string RTSPersonalBossActivity::GetTipStr() {
    return Lang::GetString("rts_personal_boss_tips2", Info.TotalCount);  // "Fight robots alone. You have..."
}

Ref<UIItem> RTSPersonalBossActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    SetActivityTitle(container, Lang::GetString(Info.Name));
    return container.AddSubitemToNode<ActivityPersonalBossView>(parent);
}

void RTSPersonalBossActivity::CmdGetPanelData() {
    const auto onPanel = [this](const SFSObject& reply) {
        // Each reply gets a new object, as the page's rows and timer may still hold the old one.
        // It also keeps old values from staying where the reply leaves out a field.
        const auto panel = Make<PersonalBossPanelModel>();
        panel->ParseFrom(reply);
        Panel.SetValue(panel);
    };
    Request("rts.personal.boss.info").Loading().Send({this, onPanel});
}

void RTSPersonalBossActivity::SendRTSPersonalBossCommand(const PersonalBossPassModel& pass) {
    const Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    if (!zone) return;
    const auto robot = CrazyRobotAssetMap::GetAssetBundleName(NumberOrZero(pass.BossTypeID));
    // "The boss is still on his way. Try again in a moment."
    if (!AssetDownloader::EnsureDownload(EnumLoaderType::Scene, robot)) return ToastOf("E100091");
    // The rewards and the morale are put in place before StartAttack, which is given only the
    // boss's PassID and the type of game.
    zone->ActivityBossContainer->PersonalBossPraRewards = pass.PraRewardItems;
    BattleMapPreparationData& battle = RTSBattleLayer::Find()->PreparationData();
    battle.RewardList = pass.RewardItems;
    battle.MoraleAddByPersonalBoss = pass.BossMPUnit;
    zone->StartAttack(EnumRTSClimbAttack_Type::Attack, pass.PassID, /*pos=*/0,
                      EnumRTSGameType::RTS_ACTIVITY_PERSONAL_BOSS);
}

}  // namespace PersonalBoss
