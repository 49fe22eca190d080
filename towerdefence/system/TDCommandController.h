#pragma once
// The battle is played on the client. These commands load its save from the server and store it there.

#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"
#include "net/data/SFSObject.h"
#include "towerdefence/system/TDUnbookedCounts.h"

class TDSystem;
struct SaveCommand;

class TDCommandController : public KelSystemController<TDSystem> {
public:
    explicit TDCommandController(TDSystem& system);

    void SendStartTdBattleCommand(Callback<> onDone);
    bool IsEntering() const { return mIsEntering; }  // the server hasn't answered that yet
    void SyncBattleDataToServerCommand();
    // `refused` is called instead of the action after an error, whose message, if any, he has seen. An answer counts
    // however late it comes. It is empty if the line was lost and the data of the new login show that the server has
    // booked the result.
    void SendTdBattleSettlementCommand(bool isWin, Callback<SFSObject> action, Callback<> refused = nullptr);
    // After a short loss of the line. `highestStage`: what the server knows as won.
    void SettleAgain(int32_t highestStage);

private:
    friend struct SaveCommand;
    struct Answer {
        Callback<SFSObject> action;
        Callback<> refused;
    };
    void SendResult(bool isWin, int32_t stage, const Answer& answer);
    void SendSave(const Ref<SaveCommand>& command, Callback<SFSObject> accepted, Callback<> refused = nullptr);

    OrderedMap<int32_t, Answer> mUnansweredVictories;  // by stage
    TDUnbookedCounts mCounts;
    bool mIsEntering = false;
};
