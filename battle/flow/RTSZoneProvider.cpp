/*
 * Answers questions about the climbing zone and keeps two flags for each player in the secured
 * preferences. From OnEnter on, a timer follows the camera each frame and publishes the room it
 * shows. The level checks compare the zone's refresh state with two limits, and the lower one
 * decides.
 */
#include "battle/flow/RTSZoneProvider.h"

#include <algorithm>

#include "activities/framework/ActivitySystem.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "config/GoodsTables.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "net/SFSObject.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"

namespace {

constexpr const char *PASS_LVBU_FLAG = "pass_lvbu_flag", *PASS_LVBU_FIRST_FLAG = "pass_lvbu_first_flag";

// The player's id comes first, so that players on the same device don't share flags. It needs a
// loaded player.
std::string OfPlayer(const char* key) { return Systems().Player()->PlayerInfo.Uid + key; }

void Save(const char* key, bool value) {
    UserDefaultSecured::SetBoolForKey(OfPlayer(key), value);
    UserDefaultSecured::DoSave();
}

}  // namespace

void RTSZoneProvider::OnEnter() {
    mUpdate = Timer::EveryFrame({this, [this] {
                                     const EnumClimbRoom room = RTSZone::GetCurrentRoomByCamera();
                                     // Between rooms the last one stays current.
                                     if (room != EnumClimbRoom::None) CurrentRoom.SetValue(room);
                                 }});
}

// He has just opened it: the second stage shows what is in it.
bool RTSZoneProvider::IsAutoOpenBoxView(const SFSObject& box) const {
    return box && RTSZone::BoxStage() == 1 && box.EnsureGetInt("stage") == 2;
}

bool RTSZoneProvider::IsExistRefreshId(int32_t index) const { return RTSZone::HasDynamicLevel(index); }

bool RTSZoneProvider::IsLevelsNumMax() const {
    const int32_t current = RTSZone::RefreshLevels().CurLevels;
    return current >= RTSZone::MaxLevelIdOfFirstRoom() || current >= RTSZone::RefreshLevels().MaxLevels;
}

int32_t RTSZoneProvider::GetLevelsNumByGoods() const {
    const RTSZone::Levels levels = RTSZone::RefreshLevels();
    Ptr<const GoodsConfigLine> item = GoodsConfig::GetDataById(RefreshItem);
    const int32_t brings = item ? item->Para2Num() : 0;
    // The smallest of three: what the item brings and the distance to each limit. If it brings 5,
    // the current level is 38 and the limits are 40 and 50, the answer is min(5, 2, 12) = 2. An
    // unknown item brings 0.
    return std::min({brings, levels.MaxLevels - levels.CurLevels, RTSZone::MaxLevelIdOfFirstRoom() - levels.CurLevels});
}

bool RTSZoneProvider::IsShowFirstRechargeActivity() const {
    return IsActivityOpen(EnumActivityEventType::kEventTypeFirstRecharge);
}

bool RTSZoneProvider::IsPassLvBuGameLevel() { return UserDefaultSecured::GetBoolForKey(OfPlayer(PASS_LVBU_FLAG)); }
void RTSZoneProvider::SavePassLvBuGameLevel() { Save(PASS_LVBU_FLAG, true); }
bool RTSZoneProvider::IsFirstPassLvBu() { return UserDefaultSecured::GetBoolForKey(OfPlayer(PASS_LVBU_FIRST_FLAG)); }
void RTSZoneProvider::SaveFirstPassLvBu(bool flag) { Save(PASS_LVBU_FIRST_FLAG, flag); }
