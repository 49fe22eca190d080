/*
 * Keeps a march's record in step with the server's data and derives from it what the map shows,
 * such as the line's colour and a rally's stage. Parse runs on the same record for each push,
 * takes the common keys first and then hands the entry to the spec of the target's tile type. A
 * rally's march also reads its team, and through it finds its root and the uuid to speed up.
 */
#include "worldmap/marches/MarchQueueEntry.h"

#include "airforce/core/planes/OfferedPlanes.h"
#include "city/troops/ArmyModel.h"
#include "engine/text/Format.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/marches/TileSpecs.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

void MarchQueueEntry::Parse(EnumMarchDataSource dataSource, const SFSObject& data) {
    data.Take("uuid", Uuid).Take("ouid", Ouid).Take("o", OwnerName).Take("oType", OwnerType);
    data.Take("mType", MarchMethod).Take("sType", MarchState);
    data.Take("sp", SrcLocationId).Take("dp", DstLocationId).Take("tType", DstTileType);
    data.Take("uid", DstUid).Take("tali", DstAllianceId).Take("hero", HeroeIds);
    data.Take("st", StartTime).Take("mt", Expenditure).Take("stealthEndTime", StealthEndTime).Take("et", EndTime);
    // On a wave's way back "st" isn't the start: that is now.
    if (MarchMethod == EnumMarchMethodType::MethodTurkeyComing && MarchState == EnumMarchState::StateReturn)
        StartTime = TimeHelper::GetWorldTimestampInMilliSec();

    if (data.ContainsKey("plane_id"))
        AirPlaneId = AfLimitTimeExperienceCtrl::GetExperienceAirplaneSpecId(data.EnsureGetInt("plane_id"));
    // The server counts the kinds from 0.
    for (const SFSObject& troops : data.GetSFSArray("army").Objects())
        Armys[ArmyModel::GetArmyType(EnumWorldMapArmyType{troops.EnsureGetInt("armId") + 1})] =
            troops.EnsureGetInt("total");

    // The spec comes last, so that it finds the common fields already updated. A tile type without
    // a spec gets no more than those.
    Context = data;
    if (const DefaultTileSpec* spec = TileSpecManager::GetSpecByTileType(DstTileType))
        spec->RefillQueueEntry(dataSource, data, *this);
}

bool MarchQueueEntry::IsElsewhere() const { return IsMine() && System.NavigateController().IsLookingElsewhere(); }

std::string MarchQueueEntry::DstLocationString() const { return Format("{0}, {1}", DstLocation().x, DstLocation().y); }

float MarchQueueEntry::GetLeftTimeRatio(double now) const {
    // At least 1, since it divides below. For a leg from 0 to 10,000, at 4,000 the remaining time
    // is 6,000 and the result 0.4; before the start the clamp makes it 0.
    const double duration = std::max(static_cast<double>(EndTime.Value() - StartTime), 1.0);
    const double remaining = std::clamp(GetLeftTime(now), 0.0, duration);
    return remaining <= 1000 ? -1 : 1 - static_cast<float>(remaining / duration);
}

float MarchQueueEntry::GetEntrySpeed() const {
    const int64_t duration = EndTime.Value() - StartTime;
    // A leg planned for 60,000 that now lasts 30,000 gives 2. Without a positive duration it
    // counts as not sped up.
    return duration > 0 ? static_cast<float>(Expenditure) / static_cast<float>(duration) : 1;
}

// The first rule that fits decides, so their order matters. In the war of single players an ally's
// battle march is a threat, while his other marches go on to the rules for strangers.
Color MarchQueueEntry::GetMarchLineColor() const {
    using enum EnumMarchMethodType;
    constexpr Color green{0, 1, 0, 1}, yellow{1, 235 / 255.0f, 4 / 255.0f, 1}, white{1, 1, 1, 1};
    const Color threat = Tuning().MixedInfo.Colorblind ? Color{0, 0, 1, 1} : Color{1, 0, 0, 1};
    const WorldMapDataRefController& player = System.DataRef();

    if (OwnerType == EnumTileOwnerType::PlayerSelf) return green;
    if (IsFriend() && !player.CurrentUserSession()->IsSinglePVP()) return green;
    if (IsFriend() && MarchMethod == MethodBattle) return threat;  // single players fight allies, too
    if (MarchMethod == MethodScout) return yellow;
    if (MarchMethod == MethodDeal || MarchMethod == MethodUnion || MarchMethod == MethodYuanSolider ||
        MarchMethod == MethodWarehouse)
        return white;
    const bool isAtHisAlliance = !DstAllianceId.empty() && DstAllianceId == player.PlayerModel().AllianceId.Value() &&
                                 DstTileType != EnumTileType::SuperMine;  // mines are never attacked
    // A march that moves towards his own place is a threat; for one that stands, just the
    // alliance's rule can still make it one.
    return isAtHisAlliance || (IsMoving() && DstLocationId == player.SelfLocationId()) ? threat : white;
}

// ---- in a rally ----

void MassMarchQueueEntry::Parse(EnumMarchDataSource dataSource, const SFSObject& data) {
    MarchQueueEntry::Parse(dataSource, data);
    data.Take("tct", AllianceTeamCreateTime).Take("team", Team);
    // Needs the Uuid that the base has just read. A march without a team leads its own, which is
    // what IsRoot tests.
    if (Team.empty()) Team = Uuid;
}

Ptr<MarchQueueEntry> MassMarchQueueEntry::Root() {
    const Ptr<MarchQueueEntry> leader = System.MarchController().GetMarchByUuid(Team);
    // If the leader's march isn't known, this one stands in for it, so callers get a march either
    // way.
    return leader ? leader : this;
}

EnumMassMarchStage MassMarchQueueEntry::GetMassMarchState() const {
    using enum EnumMassMarchStage;
    const bool joins = MarchMethod == EnumMarchMethodType::MethodUnion;
    switch (MarchState) {
        case EnumMarchState::StateReturn: return MarchReturn;
        case EnumMarchState::StateMarch: return joins ? Assembly : March;
        case EnumMarchState::StateOccupy: break;
        default: return March;
    }
    // While a rally gathers, its times are those of its next leg. Once it is at its target, its members' times are 0
    // (ClearTeamMarchStartTimeAndEndTime).
    if (joins) return StartTime != 0 && EndTime.Value() != 0 ? Assembly : MarchOccupy;
    // With a start of 5,000 and an end of 9,000, a rally still gathers at 4,000; from 5,000 on it
    // counts as standing at its target.
    const bool isAhead = TimeHelper::GetWorldTimestampInMilliSec() < std::min(StartTime, EndTime.Value());
    return MarchMethod == EnumMarchMethodType::MethodRally && isAhead ? Assembly : MarchOccupy;
}

std::string MassMarchQueueEntry::GetSpeedUpUuid() const {
    switch (GetMassMarchState()) {
        case EnumMassMarchStage::MarchOccupy: return "";
        case EnumMassMarchStage::March: return Team;
        default: return Uuid;
    }
}
