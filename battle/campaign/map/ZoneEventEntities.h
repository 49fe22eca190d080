#pragma once
// The other objects on the campaign's map: closed areas, chests, and the places of its modes. The tutorial finds them
// by their names, in which areas count from 1 and all others from 0.

#include "battle/campaign/map/RTSZoneNodeEntity.h"
#include "engine/time/Routine.h"

struct ClimbAreaModel;

// An area that is closed under a cloud. The first closed one shows what he needs to open it.
class UnLockTouchViewEntity : public RTSZoneNodeEntity {
public:
    explicit UnLockTouchViewEntity(int32_t index) : RTSZoneNodeEntity(Format("UnLockTouchView{0}", index)) {}
    bool IsCovered = false;                       // by its room's own light, if the whole room is open
    bool IsPrompted = false;                      // has the sign that offers to open it
    static int64_t UnlockLackFood(int32_t cost);  // above 0: the missing amount
    void OnClick() override;

protected:
    void Refresh() override;

private:
    Ptr<ClimbAreaModel> Area() const;
};

class ChestEntity : public RTSZoneNodeEntity {
public:
    explicit ChestEntity(int32_t index) : RTSZoneNodeEntity(Format("ChestEntity_{0}", index - 1)) {}
    bool AreaUnlock = false;
    void OnClick() override;
    void Clear() override;

protected:
    void Refresh() override;

private:
    void OnAnswer(bool isGot);
    Routine OnTurnOnChest();

    int32_t mChestId = 0;     // 0: none to open
    bool mIsOpening = false;  // from the press on, until it is gone or refused
    std::string mModel;       // while it opens
    Routine mTurnOn;
};

// A base that an alliance fights together.
class GVEGameLevelEntity : public RTSZoneNodeEntity {
public:
    explicit GVEGameLevelEntity(int32_t index) : RTSZoneNodeEntity(Format("GVEGameLevelEntity_{0}", index - 1)) {}
    void LocateByCamera() override;
    void OnClick() override;

protected:
    void Refresh() override;
};

// The robot of the world boss's event, while that runs.
class RtsRobotBossEntity : public RTSZoneNodeEntity {
public:
    RtsRobotBossEntity() : RTSZoneNodeEntity("RtsRobotBossEntity") {}
    void OnClick() override;

protected:
    void Refresh() override;
};

// The door to the short campaign.
class PlugRoomEntity : public RTSZoneNodeEntity {
public:
    PlugRoomEntity() : RTSZoneNodeEntity("PlugRoomEntity") {}
    void OnClick() override;

protected:
    void Refresh() override;
};

class CounterattackActivityEntity : public RTSZoneNodeEntity {
public:
    CounterattackActivityEntity() : RTSZoneNodeEntity("CounterattackActivityEntity") {}
    static bool IsUnlock();
    static std::string GetGuideKey();  // stored on the device once the event's page has guided him
    void OnClick() override;

protected:
    void Refresh() override;
};
