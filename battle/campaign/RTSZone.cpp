/*
 * Answers questions about the campaign from other scenes and passes their wishes on to its layer.
 * Most functions look the layer up anew through RTSZoneLayer::Find and, if there is none, return
 * an empty value or do nothing, so callers can ask at any time. The answers come from the layer's
 * containers, which hold the server's data outside the campaign's scene, too. A wish such as
 * JumperType is stored in the layer and takes effect when the map is entered. The robot's buff is
 * the exception: it is calculated from the battle's layer.
 */
#include "battle/campaign/RTSZone.h"

#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/campaign/GameLevelContainers.h"
#include "battle/campaign/RTSResGameLevelsContainer.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/campaign/map/ZoneEventEntities.h"
#include "battle/combat/BattleBuffContainer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/modes/BattleModes.h"
#include "battle/modes/ZoneModes.h"
#include "city/buildings/hud/BSDetector.h"
#include "engine/reactive/MessageBroker.h"
#include "login/session/AwayRefusals.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "scene/core/SceneSystem.h"
#include "ui/core/UIManager.h"

using Layer = Ptr<RTSZoneLayer>;

bool RTSZone::Exists() { return bool(RTSZoneLayer::Find()); }

Ptr<RTSZoneProvider> RTSZone::Provider() {
    Layer zone = RTSZoneLayer::Find();
    return zone ? Ptr<RTSZoneProvider>(zone->Provider) : nullptr;
}

// ---- the login and the scenes ----

// After a short loss of the line, with which replies and pushes may have been lost, the map is asked for anew. At a
// full login the city does so, and after a battle the map itself.
void RTSZone::ParsePushInit(const SFSObject& data) {
    const Layer zone = RTSZoneLayer::Find();
    if (!zone) return;
    // The refresh container's session gets the data in every scene, also where no new request
    // follows.
    zone->RefreshGameLevelsContainer->RTSUser.ParsePushInit(data);
    const SceneType scene = Scenes().CurrentSceneType();
    if (scene != SceneType::Login && scene != SceneType::RTSBattle) zone->SendClimbTowerGetInfo();
}
void RTSZone::SendClimbTowerGetInfo() {
    if (Layer zone = RTSZoneLayer::Find()) zone->SendClimbTowerGetInfo();
}
void RTSZone::MoveZoneCamera() {
    if (Layer zone = RTSZoneLayer::Find()) zone->MoveZoneCamera();
}

// ---- the city and jumpers ----

bool RTSZone::IsShowBubble(RtsBuildingBubbleType type, bool ignoreClick) {
    using enum RtsBuildingBubbleType;
    Layer zone = RTSZoneLayer::Find();
    if (!zone) return false;
    switch (type) {
        case FirstWin: return zone->Provider->FirstWinFlag.Value();
        case ResAttacked: return zone->ResGameLevelsContainer->AttackedFlag;
        case ResReward: return zone->ResGameLevelsContainer->HasRewardForGetAll();
        case Joint: return zone->StrikeBackContainer->IsShowBubble();
        // ignoreClick reaches this container alone; the other types give the same answer with or
        // without it.
        case GVE: return zone->GVEGameLevelsContainer->IsShowBubble(ignoreClick);
        case BossComming: return zone->BossGameLevelsContainer->IsShowBubble();
        case NormalLevels: return zone->GameLevelsContainer->IsShowBubble();
        default: return false;
    }
}

bool RTSZone::IsCounterattackUnlocked() { return CounterattackActivityEntity::IsUnlock(); }

void RTSZone::ClearAttackedFlag() {
    if (Layer zone = RTSZoneLayer::Find()) zone->ResGameLevelsContainer->AttackedFlag = false;
}
void RTSZone::SetJumperType(EnumRTSJumperType type) {
    if (Layer zone = RTSZoneLayer::Find()) zone->JumperType = type;
}
void RTSZone::SetIsJumpeInActivity() {
    if (Layer zone = RTSZoneLayer::Find()) zone->IsJumpeInActivity = true;
}

// The campaign's panel uses it: at once if he is there, else when he arrives.
void RTSZone::UseRefreshGoods() {
    const Layer zone = RTSZoneLayer::Find();
    if (!zone) return;
    if (zone->SceneContext.CurrentSceneType() == SceneType::RTSZone) {
        // The windows are closed before the message goes out, so that he sees the map when it
        // takes effect.
        UIManager::BackToUIMain();
        return MessageBroker::Publish(RTSRefreshUseMessage());
    }
    if (IsRefusedInSinglePVP()) return;  // from there no button leads back into the match
    zone->SceneContext.SceneSystem.TrySwitchScene(SceneType::RTSZone);
    // In another scene the message would come too early, so the wish is left as a flag in the
    // container for the coming visit.
    zone->RefreshGameLevelsContainer->IsUseRefreshGoods = true;
}

// ---- levels ----

RefList<ItemPresenterInfo> RTSZone::GameLevelRewards(int32_t id) {
    Layer zone = RTSZoneLayer::Find();
    if (!zone) return {};
    Ptr<RTSDynamicGameLevelData> boss = zone->BossGameLevelsContainer->Data;
    // The id alone decides between boss and ordinary level. A boss's id without a current boss
    // gives an empty list and isn't looked up among the ordinary levels.
    if (RTSBossGameLevelsContainer::IsBossGameLevel(id)) return boss ? boss->RewardsInfo : ItemPresenterInfoList();
    return zone->GameLevelsContainer->RewardsOf(id);
}

namespace {

// Null means either that there is no layer or that the container has no level at this place; the
// two functions below treat both alike.
Ptr<RTSResGameLevelData> ResLevelAt(int32_t pos) {
    Layer zone = RTSZoneLayer::Find();
    return zone ? zone->ResGameLevelsContainer->GetResLevelData(pos) : nullptr;
}

}  // namespace

RefList<ItemPresenterInfo> RTSZone::ResLevelRewards(int32_t pos) {
    Ptr<RTSResGameLevelData> level = ResLevelAt(pos);
    return level ? level->GameLevelData->RewardsInfo : ItemPresenterInfoList();
}

RTSZone::ResLevel RTSZone::GetResLevelData(int32_t pos) {
    Ptr<RTSResGameLevelData> level = ResLevelAt(pos);
    // The name comes from the level's data, but the room is worked out from the place.
    return level ? ResLevel{level->GameLevelData->Name, ClimbTowerRoomDataContainer::GetClimbRoomFromResLevelId(pos)}
                 : ResLevel();
}

// ---- heroes ----

float RTSZone::EnemyAttackBuff() {
    Layer zone = RTSZoneLayer::Find();
    return zone ? zone->EnemyBattleContainer->EnemyAttackBuff : 0;
}
float RTSZone::EnemyHpBuff() {
    Layer zone = RTSZoneLayer::Find();
    return zone ? zone->EnemyBattleContainer->EnemyHpBuff : 0;
}

// Calculates the hero's buffs from all sources, then copies those of CRAZY_ROBOT_TYPE into a set
// of their own, so that the totals by type contain nothing from other sources. Without a battle's
// layer the result is 0.
float RTSZone::GetCrazyRobotBuffValue(const HeroCardInfo& hero, SkillAddType type) {
    Ptr<RTSBattleLayer> battle = RTSBattleLayer::Find();
    if (!battle) return 0;
    BattleBuffContainer::Buffs all, ofRobot;
    // The calculation takes a pointer to a non-const hero, hence the cast. It gets the caller's
    // own object, not a copy.
    battle->Buffs->CalculationAllBuffValues(all, const_cast<HeroCardInfo*>(&hero));
    ofRobot[EnumRTSBuffSourceType::CRAZY_ROBOT_TYPE] = all[EnumRTSBuffSourceType::CRAZY_ROBOT_TYPE];
    return BattleBuffContainer::GenerateBuffBuffValues(ofRobot)[type];
}

// ---- the tutorial ----

int64_t RTSZone::RefreshBossCDTime() {
    Layer zone = RTSZoneLayer::Find();
    return zone ? zone->ActivityBossContainer->RefreshBossCDTime : 0;
}

RTSNamedEntity RTSZone::FindNodeEntity(std::string_view name) {
    Layer zone = RTSZoneLayer::Find();
    if (!zone) return {};
    // The search runs over all entities of the layer; those that aren't places of the map fail the
    // cast and are passed over.
    Ptr<BindingPropertyEntity> found = zone->EntityMgr().TryGetEntity([&](BindingPropertyEntity& each) {
        Ptr<RTSZoneNodeEntity> place = Cast<RTSZoneNodeEntity>(Ptr<BindingPropertyEntity>(&each));
        return place && place->Name == name;
    });
    Ptr<RTSZoneNodeEntity> place = Cast<RTSZoneNodeEntity>(found);
    if (!place) return {};
    // The second part binds OnClick to the entity found, so the caller can trigger the click
    // without knowing the entity's type. It holds a raw pointer, so it is meant for use while the
    // map stands.
    return {place->Place(), {place.Raw(), &RTSZoneNodeEntity::OnClick}};
}
