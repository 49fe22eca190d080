/*
 * Decides what the campaign's map shows at its areas, chests and mode places, and what a tap on
 * them does. A launch runs Refresh, which reads the current data and requests models and HUDs; a
 * return before any request makes the object disappear, so the guards at the top of Refresh are
 * what hides it. Most OnClick methods check the data again, since they may have changed after the
 * last launch, and then open a view or tell why they can't. The chest also keeps state of its own:
 * while it opens, its chosen model takes precedence over the data.
 */
#include "battle/campaign/map/ZoneEventEntities.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "app/localization/Lang.h"
#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/campaign/RTSBoxContainers.h"
#include "battle/campaign/views/ClimbTowerBubbles.h"
#include "battle/campaign/views/NodeHuds.h"
#include "battle/combat/ParticleContainer.h"
#include "battle/modes/ZoneModes.h"
#include "battle/modes/plug/RTSPlugSystem.h"
#include "battle/views/UnitViews.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/resources/ResourceModel.h"
#include "config/combat/BattleTables.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneContext.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/GuideHand.h"
#include "ui/controls/BarFill.h"
#include "ui/core/UIManager.h"

using namespace ClimbRoomDefines;

namespace {

int32_t LevelOf(EnumBuildingType type) { return City().GetMaxLvOfBuildByType(type); }

}  // namespace

// ---- an area ----

Ptr<ClimbAreaModel> UnLockTouchViewEntity::Area() const { return Zone().RoomContainer->GetAreaModelByCloudId(Index); }

// A cost of 500 with 300 food in store gives 200; with 800 in store it gives -300, so zero or less
// means that he can pay.
int64_t UnLockTouchViewEntity::UnlockLackFood(int32_t cost) {
    return cost - Resources().GetCurResourceByType(EnumWorldResourceType::Food);
}

void UnLockTouchViewEntity::Refresh() {
    const bool isOpen = Area()->CloudData.IsUnlock;
    // The children are told apart by parts of their names, so renaming them in the map's scene
    // changes what is switched here. Colliders are active while the area is closed, and the
    // defogged parts once it is open, unless the room's own light covers them.
    Place()->VisitChildren([&](Node& child) {
        if (child.Name().find("Collider") != std::string::npos) child.SetActive(!isOpen);
        if (child.Name().find("Defog") != std::string::npos) child.SetActive(isOpen && !IsCovered);
    });
    // Must follow the switching above, because it registers what is active at that moment.
    RegisterColliders();
    // An area without the sign requests no HUD, so one from an earlier launch goes, and its bubble
    // is closed too.
    if (!IsPrompted) return CloseOwnBubble();
    const int32_t needed = ClimbTowerRoomDataContainer::GetRcPlaneLvByUnLockMap(Index);
    const Ref<AreaUnlockHud> hud = Hud<AreaUnlockHud>(Point::Center);
    if (!hud) return;
    // The missing level comes before the price: if 5 is needed, level 4 shows the text about the
    // level and level 5 shows the cost.
    if (LevelOf(EnumBuildingType::RTS_CLIMB) < needed)
        hud->SetLabel(Lang::GetString("climbtower_area_unlock_level", needed));
    else
        hud->SetResConsume(Area()->CloudData.Consume);
}

void UnLockTouchViewEntity::OnClick() {
    if (!IsPrompted) return;
    const int32_t needed = ClimbTowerRoomDataContainer::GetRcPlaneLvByUnLockMap(Index);
    const int32_t level = LevelOf(EnumBuildingType::RTS_CLIMB);
    // If level 5 is needed, level 5 or more opens the bubble, level 4 offers to go and upgrade the
    // building, and level 3 does nothing.
    if (level >= needed) return ClimbTowerUnlockPaopao::Open(Zone(), Place(), Index, Area()->CloudData.Consume);
    if (level == needed - 1)  // if he lacks more levels, the HUD's text is enough
        UIManager::CreateConfirmAlert(
            Lang::GetString("rts_climb_unlock_desc", needed),
            [] { BuildJumper(EnumBuildingType::RTS_CLIMB, EnumQuestType2::UPGRADE).Goto(); },
            Lang::GetString(Lang::GoToWork));
}

// ---- a chest ----

void ChestEntity::Refresh() {
    // While it opens, the model chosen by the routine stays, whatever a launch in between finds in
    // the data.
    if (!mModel.empty()) return ShowModel(mModel);
    // Reset before the guards, so that each early return below leaves a chest that ignores taps.
    mChestId = 0;
    if (!AreaUnlock) return;
    Ptr<const Rts_Climb_Unlock_V2ConfigLine> row = Rts_Climb_Unlock_V2Config::GetDataById(Index);
    const RTSChestData* chest = row ? Zone().ChestContainer->TryGetChestDataById(row->Chest_Id) : nullptr;
    if (!chest || chest->Status > 0) return;
    mChestId = chest->ChestId;
    ShowModel("Baoxiang_close");
}

void ChestEntity::OnClick() {
    // The flag is set before the request is sent, so a second tap can't ask for the same reward
    // again while the answer is awaited.
    if (mChestId == 0 || mIsOpening) return;
    mIsOpening = true;
    Zone().ChestContainer->SendGetChestReward(mChestId, {this, &ChestEntity::OnAnswer});
}

void ChestEntity::OnAnswer(bool isGot) {
    // A refusal frees the chest for another tap; after a success the flag stays set until the
    // routine has ended.
    mIsOpening = isGot;
    if (!isGot || !Place()) return;
    mTurnOn = OnTurnOnChest();
    mTurnOn.Start(this);
}

// It is shown for a few seconds, even if the server's data change meanwhile.
Routine ChestEntity::OnTurnOnChest() {
    // The closed chest plays its animation and effect for 1 second, then the open one stands for
    // 3, so it returns to the data 4 seconds after the start.
    constexpr float burstSeconds = 1, openSeconds = 3;
    constexpr const char* effect = "E_baoxiangkaiqi";
    // Set before the first wait, so that a launch during the burst keeps the closed model.
    mModel = "Baoxiang_close";
    PlayAnim("click");
    Zone().Particles->PlayParticle(BundleOf(effect), effect,
                                   {.position = Place()->Position(), .duration = burstSeconds});
    co_await Wait::Seconds{burstSeconds};
    mModel = "Baoxiang_open";
    // Refresh now finds mModel set and swaps the closed model for the open one.
    Launch();
    co_await Wait::Seconds{openSeconds};
    // With the name empty, the launch below goes by the data again, and a chest whose status is
    // above 0 by then requests no model and disappears.
    mModel.clear();
    mIsOpening = false;
    Launch();
}

void ChestEntity::Clear() {
    // Stopped first, or the routine would go on after its wait and launch a chest that has been
    // cleared.
    mTurnOn.Stop();
    mModel.clear();
    RTSZoneNodeEntity::Clear();
}

// ---- an alliance's base ----

void GVEGameLevelEntity::Refresh() {
    const RTSGVEGameLevelsContainer& levels = *Zone().GVEGameLevelsContainer;
    const GVEStatus status = levels.GetGVEStatus();
    if (status == GVEStatus::UnLock) return;  // they aren't for him yet
    if (status == GVEStatus::UnOpen) return ShowModel("GveGameLevelUnPass");
    // A target is looked up only while the status is Open; in the statuses left over it stays
    // null, and the base is shown as beaten.
    Ptr<RTSGVEData> target = status == GVEStatus::Open ? levels.GetGVEDataByPos(Index) : nullptr;
    if (!target || target->CurBlood <= 0) return ShowModel("GveGameLevelPass");
    ShowModel("GveGameLevelUnPass");
    if (Ref<NodeLevelHud> plate = Hud<NodeLevelHud>(Point::Level))
        plate->Show(target->GameLevelData->Level, target->GameLevelData->Name);
    if (Ref<RTSMonsterLifeBar> life = Hud<RTSMonsterLifeBar>(Point::Head))
        life->SetPercentage(static_cast<float>(BarFill::Share(target->CurBlood, target->MaxBlood)));
    // The sign of a running attack lies over the base, so its own taps are passed on to the same
    // OnClick.
    if (target->IsAttacking)
        if (Ref<GameLevelAttackingHud> attack = Hud<GameLevelAttackingHud>(Point::Center))
            attack->OnClickAction = {this, &GVEGameLevelEntity::OnClick};
}

void GVEGameLevelEntity::OnClick() {
    const RTSGVEGameLevelsContainer& levels = *Zone().GVEGameLevelsContainer;
    const GVEStatus status = levels.GetGVEStatus();
    if (status == GVEStatus::Passed) {
        // RefreshTime is in milliseconds: 90,500 ms left become 90 seconds. Less than one second
        // becomes 0 and shows no alert.
        const int64_t secondsLeft = (levels.RefreshTime - TimeHelper::GetWorldTimestampInMilliSec()) / DateTime::Second;
        if (secondsLeft > 0)
            UIManager::CreateCustomTimeAlert(Lang::GetString("artsmonster_unopen_desc6"),  // "These bases are beaten."
                                             Lang::GetString(Lang::TimeLeftBefore), static_cast<int32_t>(secondsLeft));
        return;
    }
    Ptr<RTSGVEData> target = levels.GetGVEDataByPos(Index);
    // The order decides which reason he is told: no enemy here comes first, then a status other
    // than Open ends silently, then a beaten enemy, and last his own lack of attacks.
    if (!target) return ToastOf("artsmonster_unopen_desc5");  // "There is no enemy here."
    if (status != GVEStatus::Open) return;
    if (target->CurBlood < 1) return ToastOf("artsmonster_noblood");
    if (levels.GVE_Attack_Num < 1) return ToastOf("E40025");  // "You have no attacks left."
    RTSGVEAttackView::Open(Index);
}

void GVEGameLevelEntity::LocateByCamera() {
    constexpr float x = 858, z = -50;  // from here all three bases are seen
    Ptr<CameraLayer> cameras = SceneContext().Layer<CameraLayer>();
    if (cameras == nullptr || !cameras->CurrentCamera()) return;
    // The camera keeps its height and moves just in x and z, to one spot that serves whichever
    // base is to be located.
    const float height = cameras->CurrentCamera()->GetCamera()->Position().y;
    cameras->CurrentCamera()->SetCameraPosition({x, height, z}, RTSZoneLayer::MAXCAMERAFOV);
}

// ---- the world boss ----

namespace {

Ptr<ActivityInfo> RobotEvent() { return GetActivityInfoByType(EnumActivityEventType::kEventTypeRTS_World_Boss); }

}  // namespace

void RtsRobotBossEntity::Refresh() {
    Ptr<ActivityInfo> event = RobotEvent();
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // Both ends are excluded: for an event from 100 to 200 the robot stands from 101 to 199.
    if (!event || !IsActivityOpen(event->ActivityType) || now <= event->StartTime || now >= event->EndTime) return;
    ShowRemoteModel(AssetBundleLocator::Create("tuxizhe/res.assetbundle"), "Zone_Boss_TuXiZhe");
    const RTSActivityBossContainer& boss = *Zone().ActivityBossContainer;
    if (Ref<NodeLevelAndCdHud> plate = Hud<NodeLevelAndCdHud>(Point::Level)) {
        plate->Show(boss.Lv, event->DisplayName());
        // The launch handed to the countdown is what removes the robot: from EndTime on, Refresh
        // returns before it requests the model or a HUD.
        plate->CountTo(event->EndTime, Lang::GetString("challenge_attack_time"), {this, &RtsRobotBossEntity::Launch});
    }
    // A beaten boss has no life bar. If MaxHp isn't known and still 0, the bar is drawn full
    // instead of dividing by zero.
    if (boss.Hp > 0)
        if (Ref<RTSMonsterLifeBar> life = Hud<RTSMonsterLifeBar>(Point::Head))
            life->SetPercentage(boss.MaxHp > 0 ? static_cast<float>(boss.Hp) / static_cast<float>(boss.MaxHp) : 1);
}

void RtsRobotBossEntity::OnClick() {
    Ptr<ActivityInfo> event = RobotEvent();
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    if (!event || now <= event->StartTime) return ToastOf("challenge_ready_desc");
    if (now > event->EndTime) return ToastOf("challenge_end_desc");
    const RTSActivityBossContainer& boss = *Zone().ActivityBossContainer;
    // Until the next boss comes, the event's page opens over the bubble.
    if (now < boss.RefreshBossCDTime) Systems().Activity()->ShowActivityView(event->ActivityType);
    constexpr int32_t id = RTSActivityBossContainer::RTS_BOSS_ID_SERVER;
    ClimbTowerAttackBubble::Open(Zone(), GetAttachmentNode(Point::Center),
                                 {id, id, EnumRTSGameType::RTS_WORLD_BOSS_ATTACK, boss.Lv});
}

// ---- the short campaign ----

void PlugRoomEntity::Refresh() {
    const int32_t chapter = Systems().RTSPlug()->GameContainer.CurChapter;
    // Without a current chapter no model is requested, so there is no door to tap.
    if (chapter < 1) return;
    ShowModel("PlugRoom");
    if (Ref<NodeLevelHud> plate = Hud<NodeLevelHud>(Point::Level))
        plate->Show(chapter, Lang::GetString("rtsplug_place"));
}

void PlugRoomEntity::OnClick() { Systems().RTSPlug()->SwitchPlugScene(); }

// ---- strike-back ----

std::string CounterattackActivityEntity::GetGuideKey() { return "RTSJoint_finger_Flag_" + Me().Uid; }

bool CounterattackActivityEntity::IsUnlock() {
    // Being static, it has to find the zone itself, and counts as locked while there is none.
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    return zone && Me().IsInAlliance() && LevelOf(EnumBuildingType::MAIN) >= zone->StrikeBackContainer->UnLockLv &&
           !User().IsInAnyCrossServerState();
}

void CounterattackActivityEntity::Refresh() {
    if (Tuning().Switch.ItemSwitch.RtsWarGame < 1) return;
    const bool isOpen = IsUnlock();
    // The locked model is shown and can be tapped too, so that OnClick can say what is missing.
    ShowModel(isOpen ? "Counterattack" : "CounterattackLock");
    // This HUD isn't made by Hud(), so it must be added to the list by hand for later launches to
    // remove it.
    AddHud(CounterattackNodeLevelHud::Follow(GetAttachmentNode(Point::Level)));
    if (!isOpen || Zone().StrikeBackContainer->Floor == -1) return;
    AddHud(
        CounterattackStateHud::Follow(GetAttachmentNode(Point::Head), {this, &CounterattackActivityEntity::OnClick}));
    if (GuideStrikeBack::Condition() && !UserDefaultSecured::GetBoolForKey(GetGuideKey()))
        Hud<GuideHand>(Point::Head, {0, 0, -8});
}

void CounterattackActivityEntity::OnClick() {
    const RTSStrikeBackContainer& strikeBack = *Zone().StrikeBackContainer;
    // Each condition of IsUnlock is tested singly here, because each has its own message.
    if (User().IsInAnyCrossServerState()) return ToastOf("RTSJoint_Cross_Desc");
    if (LevelOf(EnumBuildingType::MAIN) < strikeBack.UnLockLv)
        return ToastOf("RTSJoint_UnlockDesc", strikeBack.UnLockLv);
    if (!Me().IsInAlliance()) return ToastOf("RTSJoint_NoAlliance_Tips");
    if (strikeBack.ActivityTimeLeft() < 1) return ToastOf(Lang::EventEnded);
    Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeRTS_StrikeBack);
    // Takes the hand away at once instead of at the next launch. The key isn't stored here, so a
    // later launch may show the hand again until it is.
    DropHudOf<GuideHand>();
}
