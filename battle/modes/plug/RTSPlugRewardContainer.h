#pragma once
// The rewards that accumulate over time in the short campaign: each row has its own speed; all stop at the same maximum
// time.

#include "app/KelBaseSystem.h"
#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

class RTSPlugSystem;

enum class RTSPlugRateType { Day = 1, Hour = 2, Min = 3, Sec = 4 };

struct RTSPlugRewardItemModel : ISFSModel {
    SFSArray Rewards;             // of one unit
    int64_t LastRecieveTime = 0;  // in milliseconds of the world
    int64_t IntervalTime = 0;     // milliseconds for one unit
    int64_t MaxPlugTimeInMilSec = 0;

    void ParseFrom(const SFSObject& data) override;
    int32_t Num() const;                  // units so far; 0 for a row without a speed
    ItemPresenterInfoList Items() const;  // new objects each time: the caller may change their counts
};

struct RTSPlugRewardModel {
    struct Rate {
        Ref<ItemPresenterInfo> ItemInfo;
        std::string RateText;
    };

    int32_t RateType = 0;         // RTSPlugRateType: how the speeds are shown
    int32_t MaxPlugTime = 0;      // seconds
    int64_t LastRecieveTime = 0;  // in milliseconds of the world
    int64_t NextRefreshTime = 0;  // when to ask the server again, likewise; 0: never
    // Waits for him besides what accumulates. Live servers may send such rewards, and the time above; ours never does.
    ItemPresenterInfoList ExtraRwds;
    RefList<RTSPlugRewardItemModel> RateInfos;

    void ParseFrom(const SFSObject& data);
    bool HasReward() const;
    bool IsMaxTime() const;
    int32_t UnitsInAll() const;
    std::vector<Rate> GetDisplayRateModel() const;
    ItemPresenterInfoList GetRewardInfos() const;  // what he would get now
};

class RTSPlugRewardContainer : public KelSystemController<RTSPlugSystem> {
public:
    using KelSystemController::KelSystemController;

    RTSPlugRewardModel Model;
    Subject<> Changed;  // also when another unit has come

    void CmdGetData();
    void CmdRecieveRwd();

private:
    void OnData(const SFSObject& data);
    void Tick();

    int32_t mLastUnits = 0;
    SerialDisposable mTimer;
    int64_t mAskedAbout = 0;  // the last NextRefreshTime
};
