#pragma once
// The alliance on the map: its leader marks a place for all, and its members move their cities together.

#include "app/KelBaseSystem.h"
#include "net/data/SFSObject.h"

class AllianceSystem;
enum class EnumGoToWorldType;

class AllianceWorldMapCtrl : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    EnumGoToWorldType GoToWorldType{};  // how the next move to the alliance is paid

    void RequestMarkLineOnMap(int64_t locationId);  // members are told by a push
    void RequestRemoveMarkLineOnMap() { RequestMarkLineOnMap(0); }
    void HandleRallyPointPush(int64_t leaderPoint, int64_t rallyPoint);
    // Moves his city near any member of the alliance, or near its leader. No page offers the latter.
    enum PointToFind : int32_t { NearAnybody = 0, NearLeader = 1 };
    void SendAlliancePointFindCommand(int32_t op);  // a PointToFind

private:
    void OnPointFound(const SFSObject& reply, int32_t op);
};
