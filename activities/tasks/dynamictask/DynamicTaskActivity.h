#pragma once
// "Order of the Day": one task at a time, to be done within a phase. The reward comes as soon as it is done, and the
// next task follows at once.

#include "activities/framework/GameActivity.h"

namespace DynamicTask {

class DynamicTaskActDataCom : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;  // keeps values that the data lack
    int64_t ClosingTime() const { return Aet; }      // when the event closes for good; 0: unknown
    bool HasRewardsForTheFirst() const { return Fdt != 1; }

    int32_t DTId = 0;  // a row of Dynamic_TaskConfig
    int32_t DTTargetNum = 0, DTCurNum = 0;
    int32_t DTTimePhase = 0;                 // early in phase 0 the rewards are multiplied
    int64_t DTStartTime = 0, DTEndTime = 0;  // start and end of the phase, in world seconds like the other times
    int64_t DTRwdTime = 0;                   // nobody reads it
    int64_t Aet = 0;
    int32_t Fdt = 0;  // 1: no rewards for the first players to finish
};

class DynamicTaskActivity : public GameActivity<DynamicTaskActDataCom> {
public:
    using GameActivity::GameActivity;

    Subject<> DataChanged;

    void SendGetData();

protected:
    EnumActivityState GetCustomizedState() override;  // the server may send no times; what it sends holds

private:
    bool HearsBulbPush() const override { return false; }  // "bulb" in its data switches its dot
    void OnAddPushCommandHandler() override;
    void OnAllSystemInitEnd() override;
    void OnUnlockByMainCityLevel() override { SendGetData(); }
    void OnData(const SFSObject& reply);
    void OnTaskComplete(const SFSObject& push);
};

}  // namespace DynamicTask
