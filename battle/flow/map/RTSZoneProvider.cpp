/*
 * Answers questions about the campaign's map from the zone layer's containers, and keeps two flags
 * in the device's preferences. Between OnEnter and OnExit a timer derives the current room from
 * the camera in every frame. The room left for new levels is worked out in one method, on which
 * both the limit check and the item's yield rest.
 */
#include "battle/flow/map/RTSZoneProvider.h"

#include <algorithm>

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/campaign/GameLevelContainers.h"
#include "battle/campaign/RTSBoxContainers.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/map/ClimbTowerMap.h"
#include "config/general/GoodsTables.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "net/data/SFSObject.h"
#include "player/models/PlayerModel.h"

namespace {

constexpr const char *PASS_LVBU_FLAG = "pass_lvbu_flag", *PASS_LVBU_FIRST_FLAG = "pass_lvbu_first_flag";

// The uid comes first so that players sharing a device keep separate flags: uid 42 gives
// "42pass_lvbu_flag".
std::string OfPlayer(const char* key) { return Me().Uid + key; }

void Save(const char* key, bool value) {
    UserDefaultSecured::SetBoolForKey(OfPlayer(key), value);
    UserDefaultSecured::DoSave();
}

}  // namespace

void RTSZoneProvider::OnEnter() {
    // Assigning to the serial disposable ends an earlier timer, so entering twice doesn't leave
    // two running.
    mUpdate = Timer::EveryFrame({this, [this] { CurrentRoom.SetValue(mZoneLayer->Map->GetCurrentRoomByCamera()); }});
}

// True if he has just emptied the first box: the second one then opens automatically.
bool RTSZoneProvider::IsAutoOpenBoxView(const SFSObject& box) const {
    // Has to be asked before BoxData parses the new box, or the old stage is lost. A null box
    // gives false.
    return box && mZoneLayer->BoxContainer->BoxData.Stage == RTSBoxData::First &&
           box.EnsureGetInt("stage") == RTSBoxData::Second;
}

bool RTSZoneProvider::IsExistRefreshId(int32_t index) const {
    return bool(mZoneLayer->GameLevelsContainer->GetDynamicGameLevelDataByIndex(index));
}

// How many more new levels can appear: they use only the places of the first room.
int32_t RTSZoneProvider::LevelsLeft() const {
    const RTSRefreshContainer& levels = *mZoneLayer->RefreshGameLevelsContainer;
    const int32_t places = ClimbTowerRoomDataContainer::GetRoomModelByRoomId(EnumClimbRoom::ClimbRoom_1).MaxLevelId;
    // With MaxLevels 12, 10 places and 7 current levels, 3 are left. It falls below zero when
    // there are more levels than places, hence the `<= 0` in IsLevelsNumMax.
    return std::min(levels.MaxLevels, places) - levels.CurLevels;
}

int32_t RTSZoneProvider::GetLevelsNumByGoods() const {
    Ptr<const GoodsConfigLine> item = GoodsConfig::GetDataById(RefreshItem);
    // An item worth 5 levels brings 3 if only 3 are left; an item without a configuration counts
    // as 0.
    return std::min(item ? item->Para2Num() : 0, LevelsLeft());
}

bool RTSZoneProvider::IsShowFirstRechargeActivity() const {
    return IsActivityOpen(EnumActivityEventType::kEventTypeFirstRecharge);
}

bool RTSZoneProvider::IsPassLvBuGameLevel() { return UserDefaultSecured::GetBoolForKey(OfPlayer(PASS_LVBU_FLAG)); }
void RTSZoneProvider::SavePassLvBuGameLevel() { Save(PASS_LVBU_FLAG, true); }
bool RTSZoneProvider::IsFirstPassLvBu() { return UserDefaultSecured::GetBoolForKey(OfPlayer(PASS_LVBU_FIRST_FLAG)); }
void RTSZoneProvider::SaveFirstPassLvBu(bool flag) { Save(PASS_LVBU_FIRST_FLAG, flag); }
