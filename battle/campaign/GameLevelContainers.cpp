/*
 * Keeps the levels that can be fought now: the campaign's own and the server's in two lists, and
 * the boss apart from both. A parse throws away what it replaces, and lookups walk a list until
 * the first match. The refresh data depends on the list of dynamic levels, whose size it copies,
 * so that list has to be filled first. Using the refresh item changes the bag's count when the
 * reply comes and then has the zone layer refresh its views. Two checks decide whether the city
 * shows a bubble for new levels or for the boss.
 */
#include "battle/campaign/GameLevelContainers.h"

#include <algorithm>

#include "app/KelSystemManager.h"
#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/flow/BattleCommands.h"
#include "city/buildings/hud/BSDetector.h"
#include "city/items/bag/BagItemMgr.h"
#include "ui/alerts/ToastOf.h"

namespace {

template <class LEVEL>
void ParseLevels(const SFSArray& source, RefList<LEVEL>& levels) {
    levels.clear();
    for (const SFSObject& each : source.Objects()) levels.emplace_back(Make<LEVEL>())->Parse(each);
}

// Compares the member that the caller points to, so one search serves both Id and Index. OWNER is
// a parameter of its own because Id belongs to the base class, while LEVEL is the derived type.
// With duplicates the first in the list wins; without a match the result is null.
template <class LEVEL, class OWNER>
Ptr<LEVEL> FindLevel(const RefList<LEVEL>& levels, int32_t OWNER::* field, int32_t value) {
    for (const Ref<LEVEL>& level : levels)
        if ((*level).*field == value) return level;
    return nullptr;
}

}  // namespace

// ---- levels ----

void GameLevelDataContainer::Parse(EnumRtsGameLevelType type, const SFSArray& levels) {
    if (type == EnumRtsGameLevelType::Mainline) ParseLevels(levels, MainlineGameLevelDataList);
    if (type == EnumRtsGameLevelType::Dynamic) ParseLevels(levels, DynamicGameLevelDataList);
    // Remembers which list came last: TryGetGameLevelDataById needs it when both lists contain the
    // same id.
    mLatest = type;
}

EnumRtsGameLevelType GameLevelDataContainer::TryGetGameLevelDataById(int32_t id, Ref<IRTSGameLevelData>& data) const {
    const Ref<IRTSGameLevelData> mainline = GetMainlineGameLevelDataById(id),
                                 dynamic = FindLevel(DynamicGameLevelDataList, &IRTSGameLevelData::Id, id);
    // The order of arrival matters only if both lists have the id. Say 105 is in both: after a
    // mainline parse the mainline level is returned, after a dynamic parse the dynamic one. If
    // just one list has it, that one is returned whatever came last.
    const bool isMainline = mainline && (!dynamic || mLatest == EnumRtsGameLevelType::Mainline);
    data = isMainline ? mainline : dynamic;
    // With no match in either list, isMainline is false and data takes the null dynamic result, so
    // the caller gets None and a null level.
    if (!data) return EnumRtsGameLevelType::None;
    return isMainline ? EnumRtsGameLevelType::Mainline : EnumRtsGameLevelType::Dynamic;
}

Ptr<RTSMainlineGameLevelData> GameLevelDataContainer::GetMainlineGameLevelDataById(int32_t id) const {
    return FindLevel(MainlineGameLevelDataList, &IRTSGameLevelData::Id, id);
}

Ptr<RTSDynamicGameLevelData> GameLevelDataContainer::GetDynamicGameLevelDataByIndex(int32_t index) const {
    return FindLevel(DynamicGameLevelDataList, &RTSDynamicGameLevelData::Index, index);
}

ItemPresenterInfoList GameLevelDataContainer::RewardsOf(int32_t id) const {
    Ref<IRTSGameLevelData> level;
    // The returned type says which class the level really has, so each cast must stay with its own
    // case. An unknown id gives an empty list.
    switch (TryGetGameLevelDataById(id, level)) {
        case EnumRtsGameLevelType::Mainline: return Cast<RTSMainlineGameLevelData>(level)->Rewards;
        case EnumRtsGameLevelType::Dynamic: return Cast<RTSDynamicGameLevelData>(level)->RewardsInfo;
        default: return {};
    }
}

bool GameLevelDataContainer::IsPassByGameLevelId(int32_t index) const {
    return std::find(PassGameLevels.begin(), PassGameLevels.end(), index) != PassGameLevels.end();
}

bool GameLevelDataContainer::IsShowBubble() const {
    // No building has this bubble, nor that of the boss (DetectorRows.cpp).
    if (RTSBubbleChecker::GetClickBubbleStatus(RtsBuildingBubbleType::NormalLevels)) return false;
    // Either reason is enough: a dynamic level is waiting, or an area can be opened. Without a
    // zone layer only the first counts.
    return !DynamicGameLevelDataList.empty() || (mZoneLayer && mZoneLayer->RoomContainer->HasCloudCanUnlock());
}

void GameLevelDataContainer::ClearOnLeave() {
    ZoneContainer::ClearOnLeave();
    MainlineGameLevelDataList.clear();
    DynamicGameLevelDataList.clear();
}

// ---- new ones ----

void RTSUserSession::ParsePushInit(const SFSObject& data) {
    const SFSValue times = data.GetData("rts_time");
    // Without a proper "rts_time" object, both times keep their earlier values.
    if (!times || !times.Is<SFSObject>()) return;
    TryParsePreTime(times.As<SFSObject>());
    times.As<SFSObject>().Take("gap", GapTime);
}

void RTSUserSession::TryParsePreTime(const SFSObject& data) {
    // Divides while the number is still 64 bits wide and narrows it afterwards, since an undivided
    // timestamp may not fit into 32 bits.
    if (data.ContainsKey("pre")) PreTime = static_cast<int32_t>(data.EnsureGetLong("pre") / DateTime::Second);
}

void RTSRefreshContainer::Parse(const SFSObject& zone) {
    if (!zone) return;
    zone.Read("rp", RefreshP).Read("maxlevels", MaxLevels);
    // The same reply has brought the levels: ZoneData.cpp reads them first.
    CurLevels = static_cast<int32_t>(mZoneLayer->GameLevelsContainer->DynamicGameLevelDataList.size());
}

void RTSRefreshContainer::SendRefreshGameLevels() {
    // The reply handler holds this reference too, so the count that it lowers is that of the same
    // item whose UUID was sent. The amount in the command and the 1 taken off there must stay
    // equal.
    const Ref<ItemInfo> item = Bag().EnsureGetItemById(RTSZoneProvider::RefreshItem);
    const auto onReply = [this, item](const SFSObject&) {
        ToastOf("rts_climb_refresh_desc6");             // "New levels have come!"
        item->Count.SetValue(item->Count.Value() - 1);  // the reply doesn't name it
        if (mZoneLayer) mZoneLayer->RefreshAllView();
    };
    RTSItemRefreshCmd(item->UUID, 1, /*view=*/"StoreBagView").Waiting().OnError(&ToastError).Send({this, onReply});
}

// ---- the boss ----

void RTSBossGameLevelsContainer::Parse(const SFSObject& boss) {
    // Cleared before the check, because an empty object means that there is no boss. A new object
    // is made for the next one: the level's Parse keeps missing fields and never resets
    // IsRewardsHasHero, so reuse would carry over the old boss's values.
    Data = nullptr;
    if (!boss) return;
    Data = Make<RTSDynamicGameLevelData>();
    Data->Parse(boss);
}

bool RTSBossGameLevelsContainer::IsShowBubble() const {
    if (RTSBubbleChecker::GetClickBubbleFlag(RtsBuildingBubbleType::BossComming)) return false;
    Ptr<ClimbAreaModel> area = mZoneLayer ? mZoneLayer->RoomContainer->GetAreaModelByCloudId(BOSS_ROOM_ID) : nullptr;
    // Only an area that is known and still locked holds the bubble back. If there is no zone layer
    // or no such area, the bubble is shown.
    return !area || area->CloudData.IsUnlock;
}

void RTSBossGameLevelsContainer::ClearOnLeave() {
    ZoneContainer::ClearOnLeave();
    Data = nullptr;
}
