#pragma once
// When the screen that takes his touches shows and hides, while he waits for commands. The connection says here what
// happens to each.

class PendingCommands;
class SFSCommand;

class WaitingScreen {
public:
    explicit WaitingScreen(const PendingCommands& pending) : mPending(pending) {}

    void OnSent(const SFSCommand& command);
    void OnEnded(const SFSCommand& command);   // by its reply, or as its time is up
    void OnCleared(SFSCommand& command);       // with the line
    void OnResultPushed(SFSCommand& command);  // while it is still pending
    void ShowIfLagging();

private:
    void HideUnlessAwaited();

    const PendingCommands& mPending;
};
