/*
 * Answers the world map's questions about the player, his alliance and his shield by reading other
 * systems at the moment of the call. Nothing is kept here, so an answer may change between two
 * calls. The pointers to the session and to the player's world info lead into the systems that own
 * them, and several of the other answers are built on these two. A second class opens views of
 * those systems for the map.
 */
#include "worldmap/core/WorldMapDataRefController.h"

#include "alliance/core/AllianceSystem.h"
#include "city/buildings/BuildingSystem.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "effects/status/BuffSystem.h"
#include "effects/status/BuffSystemDataController.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "progression/vip/VipSystem.h"
#include "worldmap/kingdom/WorldMapCrossArenaController.h"

namespace {
// Both bounds are inclusive: level 6 may cross and level 5 may not, and rank 3 may invite while
// rank 2 may not.
constexpr int32_t firstLevelWithCrossing = 6, lowestInvitingRank = 3;
}

// The pointer leads to the session system's own user, not to a copy, so it should be fetched again
// rather than stored.
Ptr<UserSession> WorldMapDataRefController::CurrentUserSession() const {
    Ptr<SessionSystem> session = Systems().Session();
    return session != nullptr ? &session->User() : nullptr;
}

// Callers write through this pointer as well: SetSelfLocationId does, and the navigation changes
// WorldMapCityState by it.
Ptr<CurPlayerWorldInfo> WorldMapDataRefController::CurrentPlayerWorldInfo() const {
    Ptr<PlayerSystem> player = Systems().Player();
    return player != nullptr ? &player->WorldInfoDataProvider.WorldInfo : nullptr;
}

// On a kingdom's own map 0 can't be mistaken for a place, as LogicPositionToLocationId sets the
// room number 1 above the coordinates.
int64_t WorldMapDataRefController::SelfLocationId() const {
    Ptr<CurPlayerWorldInfo> info = CurrentPlayerWorldInfo();
    return info ? info->SelfLocationId : 0;
}

// Without a player system the new id is dropped silently, and SelfLocationId goes on returning 0.
void WorldMapDataRefController::SetSelfLocationId(int64_t locationId) {
    if (Ptr<CurPlayerWorldInfo> info = CurrentPlayerWorldInfo()) info->SelfLocationId = locationId;
}

bool WorldMapDataRefController::WorldGetSwitch() const {
    Ptr<PlayerSystem> player = Systems().Player();
    return player != nullptr && player->DataConfig.Switch.ClientSwitches.WorldGetSwitch;
}

// ---- the player ----

CurrentPlayerModel& WorldMapDataRefController::PlayerModel() const { return Me(); }
std::string WorldMapDataRefController::MyName() const { return PlayerModel().Name.Value(); }
std::string WorldMapDataRefController::MyUid() const { return PlayerModel().Uid; }
int32_t WorldMapDataRefController::MainCityLvl() const { return BaseLevel(); }

int32_t WorldMapDataRefController::WatchTowerLevel() const {
    return City().GetMaxLvOfBuildByType(EnumBuildingType::WATCH_TOWER);
}

bool WorldMapDataRefController::IsGiftMonsterChangeOpen() const { return Tuning().Switch.ItemSwitch.GiftMonsterChange; }

// The level limits below are checked against this number, not against MainCityLvl.
int32_t WorldMapDataRefController::GetMainCityLevel() const {
    return City().GetMaxLvOfBuildByType(EnumBuildingType::MAIN);
}

// The bound is inclusive: with FirstLevelWithWorld at 4, level 4 opens the map and level 3
// doesn't.
bool WorldMapDataRefController::IsSelfPassGoToWorldMapLimit() const {
    return GetMainCityLevel() >= FirstLevelWithWorld;
}

bool WorldMapDataRefController::IsSelfPassCrossServerLevelLimit() const {
    return GetMainCityLevel() >= firstLevelWithCrossing;
}

bool WorldMapDataRefController::IsCrossServer() const { return !CurrentUserSession()->IsInSelfServer(); }

bool WorldMapDataRefController::IsCrossArena() const {
    Ptr<UserSession> session = CurrentUserSession();
    return session && session->IsCrossingArena();
}

bool WorldMapDataRefController::IsCrossArenaServer(int32_t serverId) const {
    return mParentSystem.CrossArenaController().IsCrossArena(serverId);
}

// The level isn't stored anywhere as such: it is the sum of the player's CRUSADE_CONTROL effects,
// narrowed from 64 to 32 bits.
int32_t WorldMapDataRefController::GetCrusadeLevel() const {
    return static_cast<int32_t>(
        Systems().BuffComputation()->SumAllGameEffect(GameEffect::CRUSADE_CONTROL).GetSumValue_Long());
}

// ---- his alliance ----

bool WorldMapDataRefController::IsSelfInAlliance() const { return PlayerModel().IsInAlliance(); }

// Membership is decided by the player's own model. So once that says he is in no alliance, the
// result is null, whatever MyAlliance still holds.
Ptr<AllianceModel> WorldMapDataRefController::CurrentPlayerAllianceModel() const {
    Ptr<AllianceSystem> alliance = Systems().Alliance();
    if (!alliance || !IsSelfInAlliance()) return nullptr;
    return alliance->AllianceMgr.MyAlliance;
}

bool WorldMapDataRefController::IsAllianceLeader() const {
    Ptr<AllianceModel> alliance = CurrentPlayerAllianceModel();
    return alliance && alliance->LearderUid == CurrentUserSession()->GameUid;
}

// Needs an alliance, a rank of at least 3 in it, and a session that is not in a room.
bool WorldMapDataRefController::CanInviteTeleport() const {
    Ptr<AllianceModel> alliance = CurrentPlayerAllianceModel();
    return alliance && alliance->Rank >= lowestInvitingRank && !CurrentUserSession()->IsInRoom();
}

bool WorldMapDataRefController::IsFriend(const std::string& allianceId) const {
    Ptr<AllianceSystem> alliance = Systems().Alliance();
    return alliance && alliance->Friend.IsFriend(allianceId);
}

void WorldMapDataRefController::SyncFriendData(const SFSObject& data) {
    if (Ptr<AllianceSystem> alliance = Systems().Alliance()) alliance->Friend.SyncFriendData(data);
}

// ---- his shield ----

double WorldMapDataRefController::SelfProtectEndTime() const { return GameEffects().GetProtectedStateEndTime(); }

// The comparison is strict: a shield that ends at second 1000 still counts at 999, but no longer
// at 1000.
bool WorldMapDataRefController::IsSelfInProtected() const {
    return SelfProtectEndTime() > TimeHelper::GetWorldTimestampInSec();
}

// The state is ended before the change is announced, so that whoever reads the shield on the
// notice finds it gone.
void WorldMapDataRefController::CancelProtectedShieldBuff() {
    GameEffects().FinishStatus_AllPlayerProtected();
    Systems().Buff()->DataController().NotifyItemStatusTypeDataChanged(EnumItemStatusType::Aegis);
}

// ---- views ----

void WorldMapRefOperator::GoActiveVip() { Systems().Vip()->ShowVIPMainView(0); }

void WorldMapRefOperator::ShowScienceListView(int32_t scienceID) { ScienceListJumper(scienceID).Goto(); }

void WorldMapRefOperator::ShowPlayerProfileView(const std::string& playerUid, const std::string& titleStr) {
    Systems().Player()->ShowPlayerInfoView(titleStr, playerUid);
}

// Opens the same view as ShowPlayerProfileView. The type of the second argument picks the
// overload: a string is a player's uid, a 64-bit number a location id.
void WorldMapRefOperator::ShowPlayerProfileViewByLocationId(int64_t locationId, const std::string& titleStr) {
    Systems().Player()->ShowPlayerInfoView(titleStr, locationId);
}

void WorldMapRefOperator::ShowBuffView() { Systems().Buff()->ShowBuffEntranceView(); }
