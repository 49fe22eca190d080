/*
 * Holds what the server last sent about the alliance's bases and derives the state of the feature
 * from it. Parse fills the container, GetGVEStatus combines that data with the player's building
 * and alliance, and IsShowBubble builds on that status. Leaving clears the bases and marks the
 * data as unknown until the next Parse.
 */
#include "battle/modes/RTSGVEGameLevelsContainer.h"

#include <algorithm>

#include "app/KelSystemManager.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/flow/BattleCommands.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/hud/BSDetector.h"
#include "config/general/EventTables.h"
#include "player/models/PlayerModel.h"

void RTSGVEGameLevelsContainer::Parse(const SFSObject& levels) {
    constexpr int32_t hour = 3600;
    // Without this data the former state stays, including whether it is known.
    if (!levels) return;
    mIsKnown = true;
    levels.Take("gve_attack_num", GVE_Attack_Num).Take("open", mIsOpen).Take("rt", RefreshTime);
    levels.Take("allianlv", AllianceLevel).Take("level", OpenLevel);
    // The server sends seconds, and the integer division drops a begun hour: 7200 gives 2, 5400
    // gives 1.
    if (const SFSValue seconds = levels.GetData("gaptime")) GapTime = seconds.ToInt() / hour;
    // The list is rebuilt each time, so a base that is no longer sent disappears.
    mBases.clear();
    for (const SFSObject& target : levels.GetData("levels").Elements().Objects())
        mBases.emplace_back(Make<RTSGVEData>())->Parse(target);
}

Ptr<RTSGVEData> RTSGVEGameLevelsContainer::GetGVEDataByPos(int32_t pos) const {
    const auto found = std::ranges::find(mBases, pos, [](const auto& data) { return data->Pos; });
    return found == mBases.end() ? nullptr : Ptr<RTSGVEData>(*found);
}

Ptr<RTSGVEData> RTSGVEGameLevelsContainer::GetGVEDataByLevel(int32_t level) const {
    const auto found = std::ranges::find(mBases, level, [](const auto& data) { return data->Level; });
    return found == mBases.end() ? nullptr : Ptr<RTSGVEData>(*found);
}

int32_t RTSGVEGameLevelsContainer::GetGVELevelCount() const {
    // A difficulty needs both a table row and a base, so the smaller count limits the choice: 10
    // rows and 8 bases give 8.
    return std::min(Gve_Mainlv_NeedConfig::DataCount(), static_cast<int32_t>(mBases.size()));
}

bool RTSGVEGameLevelsContainer::IsUnlockShow() const {
    Ptr<BuildingSystem> buildings = Systems().Building();
    Ptr<const Gve_Mainlv_NeedConfigLine> lowest = Gve_Mainlv_NeedConfig::GetDataById(1);
    return buildings && lowest && buildings->BaseLevel() >= lowest->Needlv;
}

GVEStatus RTSGVEGameLevelsContainer::GetGVEStatus() const {
    // These checks come first, because before the first Parse mIsOpen is false and would pass for
    // UnOpen.
    if (!IsUnlockShow() || !mIsKnown || !Me().IsInAlliance()) return GVEStatus::UnLock;
    if (!mIsOpen) return GVEStatus::UnOpen;
    // Opened, but with no base left, means that all are destroyed.
    return mBases.empty() ? GVEStatus::Passed : GVEStatus::Open;
}

bool RTSGVEGameLevelsContainer::IsShowBubble(bool ignoreClick) const {
    if (!ignoreClick && RTSBubbleChecker::GetClickBubbleFlag(RtsBuildingBubbleType::GVE)) return false;
    return GetGVEStatus() == GVEStatus::Open && GVE_Attack_Num > 0;
}

// The opened bases arrive with the map's next data.
void RTSGVEGameLevelsContainer::SendOpen(int32_t level, Callback<> onOpened) {
    const auto onReply = [this, onOpened] {
        // The layer is checked when the reply comes; onOpened runs with or without it.
        if (mZoneLayer) mZoneLayer->RefreshAllView();
        onOpened();
    };
    RTSAllianceGVEOpenCmd(level).Waiting().Send({this, onReply});
}

void RTSGVEGameLevelsContainer::ClearOnLeave() {
    ZoneContainer::ClearOnLeave();
    mIsKnown = false;
    mBases.clear();
}
