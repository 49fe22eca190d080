#pragma once
// The battle is played on the client. These commands load its save from the server and store it there.

#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"
#include "net/data/SFSObject.h"

class TDSystem;
struct SaveCommand;

class TDCommandController : public KelSystemController<TDSystem> {
public:
    using KelSystemController::KelSystemController;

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
    // What the battle counts for the server. Each count is sent only once, even if commands overlap.
    struct Counts {
        int32_t spent = 0, recycled = 0, kills = 0, merges = 0;
        void Add(const Counts& other, int32_t sign);
        bool operator==(const Counts&) const = default;
    };
    struct Answer {
        Callback<SFSObject> action;
        Callback<> refused;
    };
    void SendResult(bool isWin, int32_t stage, const Answer& answer);
    void SendSave(const Ref<SaveCommand>& command, Callback<SFSObject> accepted, Callback<> refused = nullptr);
    Counts Unsent() const;
    void Forget(const Counts& counts);  // those that the server's last answer covers

    OrderedMap<int32_t, Answer> mUnansweredVictories;  // by stage
    Counts mUnderway;
    Counts mUnanswered;  // the part of it that timed out: the server may have booked it, so it isn't sent again
    bool mIsEntering = false;
};
