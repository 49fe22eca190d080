#pragma once
// The battle is played on the client. These commands load its save from the server and store it there.

#include "app/KelBaseSystem.h"
#include "net/data/SFSObject.h"

class TDSystem;
struct SaveCommand;

class TDCommandController : public KelSystemController<TDSystem> {
public:
    using KelSystemController::KelSystemController;

    void SendStartTdBattleCommand(Callback<> callBack);
    bool IsEntering() const { return isEntering; }              // the server hasn't answered that yet
    void SyncBattleDataToServerCommand(bool hasAward = false);  // an award is sent again if no reply comes
    // `refused` is called instead of the action after an error (he has seen its message) or if no reply comes. A victory is
    // sent three times before that.
    void SendTdBattleSettlementCommand(bool isWin, Callback<SFSObject> action, Callback<> refused = nullptr);

private:
    // What the battle counts for the server. Each count is sent only once, even if commands overlap.
    struct Counts {
        int32_t spent = 0, recycled = 0, kills = 0, merges = 0;
        void Add(const Counts& other, int32_t sign);
    };
    void SendSave(Ref<SaveCommand> command, Callback<SFSObject> accepted, Callback<> refused);
    void TrySave(Ref<SaveCommand> command, const Counts& sent, Callback<SFSObject> accepted, Callback<> refused);
    void Forget(const Counts& counts);  // the server's stock, which has come, tells what it made of them

    Counts underway;
    Counts unanswered;  // the part of it that timed out: the server may have booked it, so it isn't sent again
    bool isEntering = false;
};
