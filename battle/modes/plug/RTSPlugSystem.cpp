/*
 * Ties together the four controllers of the short campaign and answers what the player's progress
 * in it unlocks. The login data sets the chapter and position in GameContainer, and the checks on
 * progress compare those two numbers. Entering the room and starting a real battle both go through
 * the battle layer: the first fills its preparation data and switches the scene, the second hands
 * it a chosen level.
 */
#include "battle/modes/plug/RTSPlugSystem.h"

#include "app/localization/Lang.h"
#include "battle/campaign/RTSGameLevelData.h"
#include "battle/combat/BattleContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleGrounds.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "city/buildings/BuildingDataProvider.h"
#include "config/types/BuildingType.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "scene/core/SceneSystem.h"
#include "ui/core/UIManager.h"

RTSPlugSystem::RTSPlugSystem(KelSystemManager& manager)
    : KelBaseSystem(manager),
      GameContainer(*AddController<RTSPlugGameContainer>(this)),
      AnimationContainer(*AddController<RTSPlugAnimationContainer>(this)),
      RewardContainer(*AddController<RTSPlugRewardContainer>(this)),
      MapContainer(*AddController<RTSPlugMapContainer>(this)) {}

// Without a "rts_plug" object the containers keep the values they had, and the result is still
// true, so the missing data doesn't count as a failure.
bool RTSPlugSystem::OnInitialize(const SFSObject* data) {
    const SFSValue own = data ? data->GetData("rts_plug") : SFSValue();
    if (!own || !own.Is<SFSObject>()) return true;
    const SFSObject plug = own.As<SFSObject>();
    plug.Read("cur_pos", GameContainer.CurPos).Read("chapter", GameContainer.CurChapter);
    AnimationContainer.ParseFrom(plug);
    return true;
}

bool RTSPlugSystem::CheckAnimationScene() {
    Ptr<RTSBattleLayer> battle = RTSBattleLayer::Find();
    return battle && battle->PlaysByItself();
}

// CurPos is the level to be fought next, so a level is won once CurPos is greater. For pos 3 in
// chapter 1, CurPos 3 gives false and 4 gives true; in a chapter other than 1 the position doesn't
// matter.
bool RTSPlugSystem::IsBeyond(int32_t pos) const { return GameContainer.CurChapter != 1 || GameContainer.CurPos > pos; }

bool RTSPlugSystem::IsFirstRechargeGameLevel() const {
    constexpr int32_t FIRST_RECHARGE_POS = 3;
    return GameContainer.CurChapter == 1 && GameContainer.CurPos == FIRST_RECHARGE_POS;
}

// On the shipped ground while the chapter's own hasn't been downloaded.
void RTSPlugSystem::SwitchPlugScene(Callback<> callback) {
    // Without a battle layer nothing is switched, and the callback isn't called either.
    Ptr<RTSBattleLayer> layer = RTSBattleLayer::Find();
    if (!layer) return;
    BattleMapArrangement& battle = *layer->BattleMapArrangement;
    BattleMapPreparationData& data = *battle.PreparationData;
    const EnumRtsBackgroundName ground = battle.GetRtsBackgroundName(EnumRTSGameType::RTS_PLUG_Animation);
    const bool isThere = battle.EnsureRtsAsset(BattleGrounds::Of(ground).assetGroup, /*showAlertView=*/false);
    // The preparation data is complete before the scene switch is requested, so the new scene
    // can't start with the ground or game type of an earlier fight.
    data.UseMapDataBackGroundName = true;
    data.BackgroundName = isThere ? ground : EnumRtsBackgroundName::ShaFa;
    data.ClimbAttackType = EnumRTSClimbAttack_Type::ShowBattle;
    data.GameType = EnumRTSGameType::RTS_PLUG_Animation;
    layer->UnitConfigs->AttackerConfigs.clear();  // of his last fight
    Systems().Scene()->TrySwitchScene(SceneType::RTSBattle, std::move(callback),
                                      /*cameraLookat=*/Vector3(18, 0.15f, 34));
}

void RTSPlugSystem::StartRTSBattle(Ptr<RTSDynamicGameLevelData> level, EnumRTSClimbAttack_Type attackType) {
    constexpr float longestWaitSeconds = 5;
    if (!level) return;
    const int32_t warRoom = City().GetMaxLvOfBuildByType(EnumBuildingType::RTS_CLIMB);
    // An equal level is enough: with UnLockRTSBuildLv 5, a war room of level 4 brings the alert
    // and one of level 5 goes on.
    if (warRoom < level->UnLockRTSBuildLv) {
        UIManager::CreateConfirmAlert(
            Lang::GetString("rts_climb_unlock_desc", level->UnLockRTSBuildLv),
            [] { BuildJumper(EnumBuildingType::RTS_CLIMB, EnumQuestType2::UPGRADE).Goto(); },
            Lang::GetString(Lang::GoToWork));
        return;
    }
    RTSBattleLayer::Find()->BattleMapArrangement->StartClimbAttack(
        attackType, level->Id, level->Pos, EnumRTSGameType::RTS_PLUG_BATTLE,
        [](const Ptr<RTSClimbAttackCmd>&) { UIManager::HideWaitInterface(); });
    UIManager::ShowWaitInterface(longestWaitSeconds);
}
