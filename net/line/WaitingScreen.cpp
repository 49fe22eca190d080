#include "net/line/WaitingScreen.h"

#include <algorithm>

#include "net/CommandPrompts.h"
#include "net/line/SFSClientAgent.h"

namespace {

constexpr double CommandLagDuration = 1;  // in seconds

// Whether the screen is due for a command that shows it only after a while.
bool IsLagging(const SFSCommand& command) {
    return command.ShowWaitingInterfaceWhenLag && !command.IsTimeOut() &&
           command.SecondsSinceSend() > CommandLagDuration;
}

bool IsAwaited(const SFSCommand& command) { return command.ShowWaitingInterface && !command.IsTimeOut(); }

}  // namespace

void WaitingScreen::OnSent(const SFSCommand& command) {
    if (IsAwaited(command)) CommandPrompts::Instance().ShowWaitInterface.Invoke();
}

void WaitingScreen::ShowIfLagging() {
    const RefList<SFSCommand> pending = mPending.All();
    if (std::ranges::any_of(pending, [](const Ref<SFSCommand>& each) { return IsLagging(*each); }))
        CommandPrompts::Instance().ShowWaitInterface.Invoke();
}

// The screen stays when one of the quiet commands ends: it may be there for something else, such as a payment.
void WaitingScreen::OnEnded(const SFSCommand& command) {
    for (const char* quiet : {"client.heartbeat", "client.debug", "pay.action"})
        if (command.CommandName == quiet && !command.ShowWaitingInterface) return;
    HideUnlessAwaited();
}

void WaitingScreen::OnResultPushed(SFSCommand& command) {
    if (std::exchange(command.ShowWaitingInterface, false)) HideUnlessAwaited();
}

void WaitingScreen::OnCleared(SFSCommand& command) {
    const bool isAwaited = std::exchange(command.ShowWaitingInterface, false);
    const bool isAwaitedWhenLag = std::exchange(command.ShowWaitingInterfaceWhenLag, false);
    if (isAwaited || isAwaitedWhenLag) CommandPrompts::Instance().HideWaitInterface.Invoke();
}

void WaitingScreen::HideUnlessAwaited() {
    for (const Ref<SFSCommand>& each : mPending.All())
        if (IsAwaited(*each) || IsLagging(*each)) return;
    CommandPrompts::Instance().HideWaitInterface.Invoke();
}
