/*
 * Asks the server how far the player has come in the short campaign and which chapters its map
 * has. SendGetInfoCmd and CmdGetPanelData only send a request; the reply fills the public fields
 * and then fires GetInfoSuccess or Changed. Readers should therefore wait for those signals, and
 * subscribe before they ask.
 */
#include "battle/modes/plug/RTSPlugContainers.h"

#include <algorithm>

#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapPreparationData.h"
#include "battle/flow/map/ZoneData.h"
#include "battle/modes/plug/RTSPlugMapView.h"
#include "battle/modes/plug/RTSPlugSystem.h"
#include "net/Command.h"

void RTSPlugGameContainer::SendGetInfoCmd() {
    Command("rts.plug.get.info").Loading().Send({this, &RTSPlugGameContainer::ParseFrom});
}

void RTSPlugGameContainer::ParseFrom(const SFSObject& data) {
    GameLevelData.clear();
    for (const SFSObject& level : data.GetData("plug_levels").Elements().Objects())
        GameLevelData.emplace_back(Make<RTSDynamicGameLevelData>())->Parse(level);
    data.Read("cur_pos", CurPos).Read("chapter", CurChapter).Read("max_pos", MaxPosInChapter);
    // The server counts in milliseconds, the fields in whole seconds: 90500 becomes 90.
    RewardTime = static_cast<int32_t>(data.EnsureGetLong("award_time") / DateTime::Second);
    RefreshGapTime = static_cast<int32_t>(data.EnsureGetLong("settle_rate") / DateTime::Second);
    // CurChapter is the new chapter now: the room no longer has to show the one after it.
    if (Ptr<RTSBattleLayer> battle = RTSBattleLayer::Find()) battle->PreparationData().RTSPLugLastWin = false;
    // Live servers may send the campaign's events here.
    if (const SFSValue events = data.GetData("ext_info"); events && events.Is<SFSObject>())
        ParseEventsOfZone(events.As<SFSObject>());
    // Fired last, so that listeners find the levels, the position and the chapter already up to
    // date.
    GetInfoSuccess.OnNext();
}

Ptr<RTSDynamicGameLevelData> RTSPlugGameContainer::GetGameLevelDataById(int32_t id) const {
    const auto found = std::ranges::find(GameLevelData, id, [](const auto& level) { return level->Id; });
    return found == GameLevelData.end() ? nullptr : Ptr<RTSDynamicGameLevelData>(*found);
}

// Null when no level has that position, as after the last win, when CurPos is PASS_INDEX.
Ptr<RTSDynamicGameLevelData> RTSPlugGameContainer::GetGameLevelDataByCurPos() const {
    const auto found = std::ranges::find(GameLevelData, CurPos, [](const auto& level) { return level->Pos; });
    return found == GameLevelData.end() ? nullptr : Ptr<RTSDynamicGameLevelData>(*found);
}

const char* RTSPlugIconOf(RTSPlugMapStatus status) {
    switch (status) {
        case RTSPlugMapStatus::New: return "rtsplug_icon_black";
        case RTSPlugMapStatus::Ing: return "rtsplug_icon_yellow";
        default: return "rtsplug_icon_green";
    }
}

void RTSPlugMapItemModel::ParseFrom(const SFSObject& data) {
    data.Take("id", ChapterId).Take("status", Status).Take("name", NameKey);
}

void RTSPlugMapContainer::CmdGetPanelData() {
    const auto onReply = [this](const SFSObject& reply) {
        reply.Take("chapter", Models);
        Changed.OnNext();
    };
    Command("rts.plug.map").Loading().Send({this, onReply});
}

// Leaves IsJumpNextChapter set: RTSPlugMapView::SetData still needs it to choose the moving entry,
// and clears it there.
void RTSPlugMapContainer::CheckJumpMap() {
    if (IsJumpNextChapter) RTSPlugMapView::Open();
}
