#pragma once
// Additional state of the campaign's map, and what is stored about the first try: a level with a lent hero,
// whom names call LvBu.

#include <limits>

#include "battle/campaign/ZoneContainer.h"
#include "config/types/ItemIds.h"
#include "engine/core/Disposable.h"
#include "engine/math/Vector.h"
#include "engine/reactive/ReactiveProperty.h"

class SFSObject;

enum class EnumClimbRoom { None = 0, ClimbRoom_1, ClimbRoom_2, ClimbRoom_3, Max };

class RTSZoneProvider : public ZoneContainer {
public:
    // Items that win levels without a fight: any, and those up to a level.
    static constexpr int32_t RTS_LEVELS_SWEEP = ItemIds::GoldenSweepTicket,
                             RTS_LEVELS_SWEEP_1 = ItemIds::GreenSweepTicket,
                             RTS_LEVELS_SWEEP_2 = ItemIds::BlueSweepTicket,
                             RTS_LEVELS_SWEEP_3 = ItemIds::PurpleSweepTicket,
                             RTS_LEVELS_SWEEP_4 = ItemIds::OrangeSweepTicket;
    static constexpr int32_t RefreshItem = ItemIds::SignalBeacon;  // brings new levels

    // The last level that the item wins; 0: it isn't one of these.
    static constexpr int32_t SweptUpTo(int32_t item) {
        switch (item) {
            case RTS_LEVELS_SWEEP: return std::numeric_limits<int32_t>::max();
            case RTS_LEVELS_SWEEP_1: return 20;
            case RTS_LEVELS_SWEEP_2: return 40;
            case RTS_LEVELS_SWEEP_3: return 60;
            case RTS_LEVELS_SWEEP_4: return 80;
            default: return 0;
        }
    }

    ReactiveProperty<bool> FirstWinFlag{false};   // the day's first win still brings a reward, or just did
    ReactiveProperty<bool> StageViewFlag{false};  // the server has sent the rooms' progress
    ReactiveProperty<EnumClimbRoom> CurrentRoom{EnumClimbRoom::ClimbRoom_1};
    ReactiveProperty<bool> BoxViewFlag{false}, AutoOpenBoxFlag{false};  // there is a reward box; it opens by itself
    ReactiveProperty<bool> IsRefreshLevel{false};                       // he can get new levels
    ReactiveProperty<bool> BattleRecordRed{false};                      // a resource level was attacked
    std::string FreeSweepInfo;  // the main building's levels that bring more free sweeps: "8|12"
    int32_t FreeSweepNum = 0;
    Vector3 CameraLastPos;  // where the camera returns to

    void OnEnter();  // updates the current room from the camera's position
    void OnExit() { mUpdate.Dispose(); }
    void ClearOnLeave() override {
        OnExit();  // a relogin can come while he is still entering the map
        ZoneContainer::ClearOnLeave();
    }

    bool IsAutoOpenBoxView(const SFSObject& box) const;  // compares it with the known one
    bool IsExistRefreshId(int32_t index) const;          // a new level stands at this place of the map
    bool IsLevelsNumMax() const { return LevelsLeft() <= 0; }
    int32_t GetLevelsNumByGoods() const;  // how many new levels the item would bring now
    bool IsShowFirstRechargeActivity() const;

    // ---- of this player, on this device ----
    static bool IsPassLvBuGameLevel();  // he has won the first try
    static void SavePassLvBuGameLevel();
    static bool IsFirstPassLvBu();  // and hasn't seen the map since; nothing depends on it
    static void SaveFirstPassLvBu(bool flag);

private:
    int32_t LevelsLeft() const;

    SerialDisposable mUpdate;
};
