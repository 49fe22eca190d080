/*
 * Keeps the player's list of pilots and makes it agree with the planes' pilot slots, as the server
 * may tell of seats in the pilots' data, in the planes' data or in both. At the login ParseOnInit
 * only fills the list, and SeatAll joins it with the planes afterwards; later, UpdatePilots and
 * FollowSeats settle the seats at once. A seat is stored twice, in the pilot (CurPlane, Pos) and
 * in the plane's slot, so a change has to write both, as Seat does.
 */
#include "airforce/core/fittings/Pilots.h"

#include "airforce/core/AirforceSystem.h"
#include "app/localization/Lang.h"
#include "engine/core/Sort.h"
#include "net/Command.h"

PilotInfo::PilotInfo(int32_t specId) : SpecId(specId), Config(PilotConfig::GetDataById(specId)) {
    // An unknown kind keeps its SpecId and, unlike a component, still enters the list;
    // IsHavePilotByConfigId passes over it.
    if (!Config) return;
    Category = EnumItemPresenterCategory::AirplanePilot;
    RewardType = EnumRewardType::R_AirplanePilot;
    Id = specId;
    SetIcon(std::string(Config->Icon));
    Count.SetValue(1);
}

// Live servers may call his kind "id" and his seat "s"; ours says "spec_id" and "idx".
PilotInfo::PilotInfo(const SFSObject& data)
    : PilotInfo(data.EnsureGetInt(data.ContainsKey("spec_id") ? "spec_id" : "id")) {
    data.Take("uuid", Uuid).Take("plane_id", CurPlane);
    data.Take("idx", Pos).Take("s", Pos);
}

std::string PilotInfo::Name() const { return Config ? Lang::GetString(Config->Name) : ""; }
std::string PilotInfo::Desc() const { return Config ? Lang::GetString(Config->Desc) : ""; }

void PilotInfo::SetSeat(EnumPlaneType plane, int32_t pos) {
    CurPlane.SetValue(plane);
    Pos.SetValue(pos);
}

// ---- from the server ----

bool AirforcePilotControl::ParseOnInit(const SFSObject& data) {
    if (!data.ContainsKey("pilots")) return mHasInitData;
    // Must run before the flag is set: while that is false, UpdatePilots fills the list and leaves
    // the seats alone.
    UpdatePilots(data);
    mHasInitData = true;
    return true;
}

void AirforcePilotControl::UpdatePilots(const SFSObject& data) {
    if (!data.ContainsKey("pilots")) return;
    // New objects replace the old ones, so the slots hold outdated pilots until one of the two
    // ways below has dealt with them.
    Pilots.Clear();
    const std::vector<SFSObject> records = data.GetSFSArray("pilots").Objects();
    for (const SFSObject& each : records) HandleNewPilot(each);
    if (!mHasInitData) return;  // at the login, SeatAll follows
    const RefList<AirplaneInfo>& planes = mParentSystem.AirplaneCtl().GetAirplanes();
    const auto tellsSeat = [](const SFSObject& pilot) { return pilot.ContainsKey("plane_id"); };
    // none_of is true for an empty list as well. Without the first test, a list that has become
    // empty would leave the old pilots in their seats instead of clearing them.
    if (!records.empty() && std::ranges::none_of(records, tellsSeat)) {  // then the planes' own data do
        for (const Ref<AirplaneInfo>& plane : planes) SeatListedPilots(*plane);
        return;
    }
    // The seats follow this list, as a plane's own data don't say who has left it.
    for (const Ref<AirplaneInfo>& plane : planes)
        for (const auto& slot : plane->GetPilotSlotInfoList()) {
            const auto pos = static_cast<int32_t>(slot->Pos);
            plane->UpdatePilotSlotDict(pos, GetPilotInfo(plane->Config.PlaneType, pos));
        }
}

Ref<PilotInfo> AirforcePilotControl::HandleNewPilot(const SFSObject& data) {
    const Ref<PilotInfo> pilot = Make<PilotInfo>(data);
    // A repeated uuid gives the object already listed, and its new data are ignored.
    if (Ref<PilotInfo> known = GetPilotByUuid(pilot->Uuid)) return known;
    Pilots.Add(pilot);
    return pilot;
}

void AirforcePilotControl::SeatListedPilots(AirplaneInfo& plane) {
    for (const auto& slot : plane.GetPilotSlotInfoList()) {
        const Ref<PilotInfo> seated = slot->Info.Value();
        const Ref<PilotInfo> listed = seated ? GetPilotByUuid(seated->Uuid) : nullptr;
        // A pilot who isn't in the list stays in his slot as he is.
        if (!listed || listed == seated) continue;
        listed->SetSeat(plane.Config.PlaneType, static_cast<int32_t>(slot->Pos));
        plane.UpdatePilotSlotDict(listed->Pos.Value(), listed);
    }
}

void AirforcePilotControl::SeatAll() {
    // The planes' slots come first and the pilots' own records second. If two records name the
    // same seat, the later in the list gets it, as Seat frees the earlier.
    for (const Ref<AirplaneInfo>& plane : mParentSystem.AirplaneCtl().GetAirplanes()) SeatListedPilots(*plane);
    for (const Ref<PilotInfo>& pilot : Pilots)
        if (pilot->CurPlane.Value() != EnumPlaneType::None) Seat(pilot, pilot->CurPlane.Value(), pilot->Pos.Value());
}

void AirforcePilotControl::FollowSeats(AirplaneInfo& plane) {
    // Needed first: the test below compares objects, and a slot still holding the plane's own copy
    // of a pilot would make him look absent and free him.
    SeatListedPilots(plane);
    for (const Ref<PilotInfo>& pilot : GetPilotsOnPlane(plane.Config.PlaneType))
        if (std::ranges::none_of(plane.GetPilotSlotInfoList(),
                                 [&](const auto& slot) { return slot->Info.Value() == pilot; }))
            pilot->SetSeat(EnumPlaneType::None, -1);
}

void AirforcePilotControl::Seat(const Ref<PilotInfo>& pilot, EnumPlaneType plane, int32_t pos) {
    // Looked up before the pilot moves, since afterwards GetPilotInfo could find him instead of
    // the one he replaces.
    if (const Ref<PilotInfo> before = GetPilotInfo(plane, pos); before && before != pilot)
        before->SetSeat(EnumPlaneType::None, -1);
    if (pilot) pilot->SetSeat(plane, pos);
    if (const auto info = mParentSystem.AirplaneCtl().EnsureAirplaneInfo(static_cast<int32_t>(plane)))
        info->UpdatePilotSlotDict(pos, pilot);
}

void AirforcePilotControl::SendSetPilot(const std::string& pilotUuid, EnumPlaneType plane, int32_t pos,
                                        Callback<RefList<PilotInfo>> callback) {
    const auto onReply = [=, this](const SFSObject& reply) {
        if (pilotUuid == Nobody) Seat(nullptr, plane, pos);
        // The reply may seat several pilots. To swap A in seat 0 with B in seat 1, seating A in 1
        // frees B, and then B gets seat 0, which A has left.
        if (const SFSObject changedPlane = reply.GetSFSObject("p"))
            for (const SFSObject& each : changedPlane.GetSFSArray("pilots").Objects())
                if (const Ref<PilotInfo> pilot = GetPilotByUuid(each.EnsureGetUtfString("uuid")))
                    Seat(pilot, plane, each.EnsureGetInt("idx"));
        callback(GetPilotsOnPlane(plane));
    };
    Command("set.plane.pilot")
        .PutUtfString("plane_id", std::to_string(static_cast<int32_t>(plane)))
        .PutUtfString("pilot_id", pilotUuid)
        .PutInt("idx", pos)
        .Waiting()
        .Send({this, onReply});
}

// ---- questions ----

Ref<PilotInfo> AirforcePilotControl::GetPilotByUuid(const std::string& uuid) const {
    const auto found = std::ranges::find(Pilots.Items(), uuid, &PilotInfo::Uuid);
    return found == Pilots.Items().end() ? nullptr : *found;
}

Ref<PilotInfo> AirforcePilotControl::GetPilotInfo(EnumPlaneType plane, int32_t pos) const {
    for (const Ref<PilotInfo>& pilot : Pilots.Items())
        if (pilot->CurPlane.Value() == plane && pilot->Pos.Value() == pos) return pilot;
    return nullptr;
}

RefList<PilotInfo> AirforcePilotControl::GetPilotsOnPlane(EnumPlaneType plane) const {
    // A copy, so sorting it leaves the order of the shared list alone.
    RefList<PilotInfo> crew = Pilots.Items();
    std::erase_if(crew, [&](const Ref<PilotInfo>& pilot) { return pilot->CurPlane.Value() != plane; });
    SortByKey(crew, [](const Ref<PilotInfo>& pilot) { return pilot->Pos.Value(); });
    return crew;
}

RefList<PilotInfo> AirforcePilotControl::GetFreePilots() const {
    RefList<PilotInfo> pilots = Pilots.Items();
    std::erase_if(pilots, [](const Ref<PilotInfo>& pilot) { return !pilot->IsFree(); });
    return pilots;
}

bool AirforcePilotControl::IsHavePilotByConfigId(int32_t configId) const {
    return std::ranges::any_of(Pilots.Items(),
                               [&](const Ref<PilotInfo>& pilot) { return pilot->Config && pilot->SpecId == configId; });
}
