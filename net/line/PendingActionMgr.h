#pragma once
// Runs what features have to do once the player is in the game, a little apart from each other, so that they don't all
// ask the server at once.

#include "app/KelBaseSystem.h"

class NetSystem;

class PendingActionMgr : public KelSystemController<NetSystem> {
public:
    using KelSystemController::KelSystemController;

    // Until all systems are initialized, the action is queued, and only once. After that it just runs after its delay,
    // in seconds.
    void PendingActionInQueue(const Callback<>& action, float delayTimeAfterLogin);
    void PostSendCommands();  // all systems are initialized

private:
    struct Pending {
        Callback<> action;
        double delay;
    };
    void RunAfter(double delay, const Callback<>& action);

    std::vector<Pending> mPendingActions;
    double mLastDelay = 0;   // of the queue, without what its action asks for
    bool mIsInGame = false;  // for good: a normal relogin makes a new object, a quick one keeps most systems
};
