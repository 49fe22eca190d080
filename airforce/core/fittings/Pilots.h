#pragma once
// Pilots add their points to the plane in which they sit. Each is a single object that the list and his seat share.

#include "airforce/core/AirforceTypes.h"
#include "app/KelBaseSystem.h"
#include "config/combat/PlaneTables.h"
#include "engine/reactive/ReactiveCollection.h"
#include "ui/items/ItemPresenterInfo.h"

class AirforceSystem;
class AirplaneInfo;

class PilotInfo : public ItemPresenterInfo {
public:
    explicit PilotInfo(int32_t specId);
    explicit PilotInfo(const SFSObject& data);

    const int32_t SpecId;
    const Ptr<const PilotConfigLine> Config;  // none for an unknown kind
    std::string Uuid;
    ReactiveProperty<int32_t> Pos{-1};
    ReactiveProperty<EnumPlaneType> CurPlane{EnumPlaneType::None};

    std::string Name() const override;
    std::string Desc() const override;
    bool IsFree() const { return CurPlane.Value() == EnumPlaneType::None && Pos.Value() == -1; }
    void SetSeat(EnumPlaneType plane, int32_t pos);
};

class AirforcePilotControl : public KelSystemController<AirforceSystem> {
public:
    using KelSystemController::KelSystemController;
    static constexpr const char* Nobody = "-1";  // used as a uuid to empty a seat

    ReactiveCollection<Ref<PilotInfo>> Pilots;

    // ---- from the server ----
    bool ParseOnInit(const SFSObject& data);
    void UpdatePilots(const SFSObject& data);  // "pilots" is the complete list
    Ref<PilotInfo> HandleNewPilot(const SFSObject& data);
    void SeatAll();                         // once both the planes and the pilots' list have come
    void FollowSeats(AirplaneInfo& plane);  // once the data of the plane's seats have come
    // The callback gets the plane's pilots after the change.
    void SendSetPilot(const std::string& pilotUuid, EnumPlaneType plane, int32_t pos,
                      Callback<RefList<PilotInfo>> callback = nullptr);

    // ---- questions ----
    Ref<PilotInfo> GetPilotByUuid(const std::string& uuid) const;
    Ref<PilotInfo> GetPilotInfo(EnumPlaneType plane, int32_t pos) const;
    RefList<PilotInfo> GetPilotsOnPlane(EnumPlaneType plane) const;  // by seat
    RefList<PilotInfo> GetFreePilots() const;
    bool IsMyPilot(const Ref<PilotInfo>& pilot) const { return Pilots.Contains(pilot); }
    bool IsHavePilotByConfigId(int32_t configId) const;
    bool IsNonePilot() const { return Pilots.IsEmpty(); }
    bool IsNoChangePilot() const { return GetFreePilots().empty(); }  // none is free

private:
    void OnUnloaded() override { mHasInitData = false; }
    void SeatListedPilots(AirplaneInfo& plane);  // the list's objects replace those that the plane's data have made
    void Seat(const Ref<PilotInfo>& pilot, EnumPlaneType plane, int32_t pos);  // null empties the seat

    bool mHasInitData = false;
};
