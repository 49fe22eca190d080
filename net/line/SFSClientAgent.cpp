/*
 * Stands between the commands and the SFSClient: it sends commands, matches replies with them,
 * hands other messages to push handlers, and ends what waits too long. join keeps the login
 * command, and whenever the client reports Connected, also after a retry of its own, that command
 * logs in. A sent command stays in mPending until its reply, a clearing or a later login takes it
 * out, while Update looks for time-outs. Entries about delays gather in mTelemetry and leave with
 * the next command. Callbacks may send, clear or disconnect, so loops run over copies of the
 * pending list.
 */
#include "net/line/SFSClientAgent.h"

#include "app/AppBase.h"
#include "app/DebugToggles.h"
#include "app/platform/GMTracker.h"
#include "app/platform/PlatformHelper.h"
#include "engine/core/Slot.h"
#include "engine/device/Device.h"
#include "engine/text/Utf.h"
#include "engine/time/Clock.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/basic/logging/FileStreamLogger.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/LoginCommand.h"
#include "net/line/ConnectionCommands.h"

namespace {

// In seconds.
constexpr double SendCommand_TimeOut_CheckTime = 2, slowAfter = 5;
constexpr double frameTimeToPing = 1;  // each slow check adds its frame's time

constexpr int32_t MAX_ReSend_Count = 1, maxSlowCommands = 3;
constexpr int64_t maxAgeToRepeatMs = 50'000;  // after a minute, the server has forgotten the first one
constexpr const char* PUSH_INIT_CMD = "init";

Slot<Function<bool, Ref<SFSCommand>>> hookCommand;

// Whether the server would still recognize the command if it got it the first time, and not do it twice.
bool MayBeSentAgain(const SFSCommand& command) {
    // A command is repeated once at most. Its age counts from CmdbaseTime: at 20 seconds it may
    // still be repeated, at 50 it may not.
    return command.TimeoutBehavior == EnumTimeoutBehavior::ReSend && command.RetryCount < MAX_ReSend_Count &&
           TimeHelper::GetWorldTimestampInMilliSec() - command.CmdbaseTime < maxAgeToRepeatMs;
}

int32_t MsSince(double start) { return static_cast<int32_t>((Clock::RealTime() - start) * 1000); }

// ---- telemetry that rides along with the next command. Sizes count keys, times are in ms ----

SFSObject SFSCmdDelay(const std::string& name, int32_t recvSize, int32_t delayTime) {
    SFSObject entry;
    entry.PutUtfString("c", name);
    entry.PutInt("d", delayTime);
    entry.PutInt("s1", 0);  // size sent; nothing fills this and "t", but the server expects them
    entry.PutInt("s2", recvSize);
    entry.PutLong("t", 0);  // sent at
    return entry;
}

SFSObject SFSCmdDelayDebug(const SFSCommand& command, int32_t recvSize, int32_t delayTime, int32_t handleTime,
                           int32_t remainPendingCmd) {
    SFSObject entry;
    entry.PutUtfString("c", (command.IsTimeOut() ? "TimeOut." : "") + command.CommandName);
    entry.PutInt("d", delayTime);  // until its reply
    entry.PutInt("s1", command.CmdSendSize);
    entry.PutInt("s2", recvSize);
    entry.PutLong("st", command.CmdbaseTime);           // sent at, by the server's clock
    entry.PutLong("ct", command.TimeSendInMilliSec());  // the same by this device's
    entry.PutInt("ht", handleTime);                     // what handling the reply took
    entry.PutInt("r", remainPendingCmd);
    entry.PutUtfString("net", PlatformHelper::GetNetWorkName());
    entry.PutUtfString("m", PlatformHelper::GetMemoryInfo());
    entry.PutInt("fps", AppBase::FPS());
    return entry;
}

SFSObject SFSCmdPushRet(const std::string& name, int64_t pushTime) {
    SFSObject entry;
    entry.PutUtfString("p", name);
    entry.PutLong("st", pushTime);                                   // sent at
    entry.PutLong("ct", TimeHelper::GetWorldTimestampInMilliSec());  // received at
    return entry;
}

void InvokeTraced(const SafeAction<>& action, const char* text) {
    CriticalEvent::Begin(CriticalEventType::SFSNetwork, text);
    action.Invoke();
    CriticalEvent::End(CriticalEventType::SFSNetwork, text);
}

// Command names are compared without regard to case.
std::string ReplyKey(const std::string& name, const std::string& commandId) {
    // For the name "Build" and the id "17" the key is "17 build". A command that was never sent
    // has no id yet, so several may share the key " build"; mByReply therefore has to allow equal
    // keys.
    return LowerAscii(commandId + " " + name);
}

}  // namespace

// ---- pending commands ----

void PendingCommands::Add(const Ref<SFSCommand>& command) {
    // Both maps must hold the same commands. One that is still pending has to be removed before
    // it's added again, or its old key would stay behind in mByReply.
    const std::string key = ReplyKey(command->CommandName, command->CommandID);
    mCommands.Set(command, key);
    mByReply.emplace(key, command.Raw());
}

void PendingCommands::Remove(const Ref<SFSCommand>& command) {
    // The key stored by Add is used, not one made anew, so the entry is found even if the
    // CommandID has changed since.
    const std::string* key = mCommands.Find(command);
    if (!key) return;
    auto [first, last] = mByReply.equal_range(*key);
    while (first != last && first->second != command.Raw()) ++first;
    mByReply.erase(first);
    mCommands.Remove(command);
}

Ref<SFSCommand> PendingCommands::Take(const std::string& name, const std::string& commandId) {
    const auto found = mByReply.find(ReplyKey(name, commandId));
    // Without an id nothing is taken: else a push could end a waiting command of the same name
    // that was never sent. As a taken command is gone, a second reply with its id finds none and
    // is treated as a push.
    if (commandId.empty() || found == mByReply.end()) return nullptr;
    const Ref<SFSCommand> command = found->second;
    Remove(command);
    return command;
}

void PendingCommands::Clear() {
    mByReply.clear();
    mCommands.Clear();
}

// ---- the line ----

Function<bool, Ref<SFSCommand>>& SFSClientAgent::HookCommand() { return hookCommand.Get(); }

void SFSClientAgent::ReCreateClient() {
    mNetworkClient = Make<SFSClient>();
    mNetworkClient->NetworkClientStateChanged = {this, &SFSClientAgent::OnClientStateChanged};
    mNetworkClient->LoginStateChanged = {this, &SFSClientAgent::OnLoginStateChanged};
    mNetworkClient->RoomStateChanged = {this, &SFSClientAgent::OnRoomStateChanged};
    mNetworkClient->ExtensionResponseEvent = {this, &SFSClientAgent::OnExtensionResponseEvent};
}

void SFSClientAgent::join(const GameServerInfo& server, const Ref<LoginCommand>& command) {
    mLoginCommand = command;
    if (mNetworkClient->IsConnected())
        login();
    else
        connect(server);
}

void SFSClientAgent::connect(const GameServerInfo& server) {
    IgnoreRequest = false;
    mNetworkClient->Connect(server);
}

void SFSClientAgent::login() {
    CriticalEvent::Trace(CriticalEventType::SFSClient, "login.start");
    mNetworkClient->Login(*mLoginCommand);
    CriticalEvent::Trace(CriticalEventType::SFSClient, "login.end");
}

void SFSClientAgent::disconnect(const std::string& reason) {
    CriticalEvent::Trace(CriticalEventType::SFSClient, "Disconnect.start");
    // The callbacks are cut first, so an end asked for here doesn't reach OnDisconnected. This Ref
    // keeps the old client alive until the method ends, after ReCreateClient has replaced it.
    const Ref<SFSClient> client = mNetworkClient;
    client->NetworkClientStateChanged = nullptr;
    client->LoginStateChanged = nullptr;
    client->RoomStateChanged = nullptr;
    client->ExtensionResponseEvent = nullptr;
    client->Disconnect(reason);
    ClearCommands(/*clearAll=*/true);
    ReCreateClient();
    CriticalEvent::Trace(CriticalEventType::SFSClient, "Disconnect.end");
}

void SFSClientAgent::ClearCommands(bool clearAll) {
    const RefList<SFSCommand> cleared = mPending.All();
    // The lists are emptied before the commands hear of it, so one sent from such a callback isn't
    // wiped out. With clearAll false the commands hear of the clearing but stay pending, and
    // unless disconnect comes first, EndCommandsFromBeforeLogin decides on them at the next login.
    if (clearAll) {
        mPending.Clear();
        mTelemetry.clear();
    }
    for (const Ref<SFSCommand>& each : cleared)
        Guard("clearing " + each->CommandName, [&] { each->ChangeState(EnumCommandState::Clear); });
    for (const Ref<SFSCommand>& each : cleared) mWaitingScreen.OnCleared(*each);
}

void SFSClientAgent::OnClientStateChanged(NetworkClientState, NetworkClientState now) {
    if (now == NetworkClientState::None) OnDisconnected.Invoke();
    if (now != NetworkClientState::Connected) return;
    OnConnected.Invoke();
    mTelemetry.push_back(SFSCmdDelay("Connect", 0, MsSince(mNetworkClient->LastConnectTime)));
    if (mLoginCommand) login();
}

void SFSClientAgent::OnLoginStateChanged(UserLoginState, UserLoginState now) {
    if (now == UserLoginState::None) OnLoginError.Invoke();
    if (now != UserLoginState::Logined) return;
    EndCommandsFromBeforeLogin();
    OnLogined.Invoke();
    mTelemetry.push_back(SFSCmdDelay("Login", 0, MsSince(mNetworkClient->LastLoginTime)));
}

// None also comes when the line is lost while in a room, before the client decides on a retry, so
// OnDisconnected runs even if the line is soon back.
void SFSClientAgent::OnRoomStateChanged(RoomState, RoomState now) {
    // A player whom the server takes out of its room counts as disconnected.
    if (now == RoomState::None) InvokeTraced(OnDisconnected, "SFS disconnected");
    if (now == RoomState::Joined) InvokeTraced(OnRoomJoined, "SFS joined");
}

void SFSClientAgent::Update() {
    // A callback may call disconnect, which replaces mNetworkClient. This Ref keeps the old client
    // alive until its Update has returned.
    const Ref<SFSClient> client = mNetworkClient;
    client->Update();
    HandleTimeout();
}

void SFSClientAgent::OnResume() {
    mNetworkClient->OnResume();
    for (const Ref<SFSCommand>& each : mPending.All()) each->StartWaiting();
}

// ---- out ----

void SFSClientAgent::SendCommand(const Ref<SFSCommand>& command) {
    // A command that the hook takes, by returning true, is neither sent nor pending here, so it
    // gets no time-out either.
    if (IgnoreRequest || HookCommand()(command)) return;
    CriticalEvent::Begin(CriticalEventType::Command, "Out:" + command->CommandName);
    command->AddDelayCmd(std::exchange(mTelemetry, {}));
    mPending.Remove(command);  // one that is sent again
    if (!mNetworkClient->SendCommand(*command, TimeHelper::GetWorldTimestampInMilliSec(),
                                     TimeHelper::GetLocalTimestampInMilliSec()))
        command->StartWaiting();  // the line is down; else it does so when its body is made
    // Added after the attempt to send, because the key needs the CommandID, which is empty until
    // the first one succeeds. A command that couldn't be sent is added too: it may time out, or be
    // sent by EndCommandsFromBeforeLogin.
    mPending.Add(command);
    mWaitingScreen.OnSent(*command);
    CriticalEvent::End(CriticalEventType::Command, "Out:" + command->CommandName);
}

// ---- in ----

Disposable SFSClientAgent::AddPushCommandHandler(const std::string& commandName, const Callback<SFSObject>& handler) {
    mPushHandlers[commandName].AddListener(handler);
    return Disposable(Callback<>(this, [=, this] { RemovePushCommandHandler(commandName, handler); }));
}
void SFSClientAgent::RemovePushCommandHandler(const std::string& commandName, const Callback<SFSObject>& handler) {
    mPushHandlers[commandName].RemoveListener(handler);
}

Disposable SFSClientAgent::AddPostCommandProcessor(const std::string& commandName,
                                                   const Callback<SFSObject>& processor) {
    mPostProcessors[commandName].AddListener(processor);
    return Disposable(Callback<>(this, [=, this] { RemovePostCommandProcessor(commandName, processor); }));
}
void SFSClientAgent::RemovePostCommandProcessor(const std::string& commandName, const Callback<SFSObject>& processor) {
    mPostProcessors[commandName].RemoveListener(processor);
}

void SFSClientAgent::OnExtensionResponseEvent(const std::string& cmd, const SFSObject& response) {
    if (!response) return;
    if (cmd == PUSH_INIT_CMD)
        mTelemetry.push_back(SFSCmdDelay("push.init", response.Size(), MsSince(mNetworkClient->LastLoginTime)));
    CriticalEvent::Begin(CriticalEventType::Command, "In:" + cmd);
    // The first that knows the message takes it: the pending command with its id, else the
    // handlers for its name, else the post processors. These last thus see only messages that
    // nobody else took.
    if (!HandleReply(cmd, response) && !HandleMeragePushCommand(cmd, response))
        if (const auto found = mPostProcessors.find(cmd); found != mPostProcessors.end())
            found->second.InvokeGuarded("Exception HandlePostPush:" + cmd, response);
    if (response.ContainsKey("RET_T"))  // when the server sent it
        mTelemetry.push_back(SFSCmdPushRet(cmd, response.EnsureGetLong("RET_T")));
    CriticalEvent::End(CriticalEventType::Command, "In:" + cmd);
}

bool SFSClientAgent::HandleMeragePushCommand(const std::string& cmd, const SFSObject& response) {
    const auto found = mPushHandlers.find(cmd);
    if (found == mPushHandlers.end()) return false;
    found->second.InvokeGuarded("Exception HandlePush:" + cmd, response);
    return true;
}

bool SFSClientAgent::HandleReply(const std::string& cmd, const SFSObject& response) {
    // Taken out before it's handled, so a handler may send the same command again.
    const Ref<SFSCommand> command = mPending.Take(cmd, response.EnsureGetUtfString("COMMAND_ID"));
    if (!command) return false;
    // Read before the handling, so the two times don't mix: sent at 10.0, received at 10.8 and
    // handled by 10.85 gives a delay of 800 ms and a handling time of 50.
    const double received = Clock::RealTime();
    const auto delay = static_cast<int32_t>(command->SecondsSinceSend() * 1000);
    mNetworkClient->LastACKTime = received;
    // A reply is left unhandled in one case: the command timed out, wasn't sent again, and has
    // LeadsOn. An exception in the handler costs the telemetry entry, but the waiting screen still
    // hears of the end and the reply still counts as taken.
    try {
        // However late, as the server has done what he asked for.
        if (!command->IsTimeOut() || command->RetryCount > 0 || !command->LeadsOn) command->HandleResponse(response);
        if (command->TimeoutBehavior != EnumTimeoutBehavior::Ingore)
            mTelemetry.push_back(
                SFSCmdDelayDebug(*command, response.Size(), delay, MsSince(received), mPending.Count()));
    } catch (const std::exception& error) {
        CriticalEvent::TraceException("Exception HandleResponse:" + cmd, error);
    }
    mWaitingScreen.OnEnded(*command);
    if (DebugToggles::NetDataLogEnabled)
        FileStreamLogger::Instance().LogFormat(LoggerCategory::SFSDataRecieveTime,
                                               "{0} receive in {1}ms, handed in {2}ms", cmd, delay, MsSince(received));
    return true;
}

void SFSClientAgent::StopWaitingFor(const Ref<SFSCommand>& command) {
    // Tells just the waiting screen: the command stays pending, so its reply is still handled when
    // it comes.
    if (mPending.Has(command)) mWaitingScreen.OnResultPushed(*command);
}

// ---- time-outs ----

void SFSClientAgent::HandleTimeout() {
    if (Clock::RealTime() - mLastTimeoutCheck <= SendCommand_TimeOut_CheckTime) return;
    mLastTimeoutCheck = Clock::RealTime();
    const RefList<SFSCommand> timedOut = EndTimedOut();
    PingIfSlow();
    // One such command is enough to give up the line. The pending ones are kept for the next
    // login, and nothing is sent again on a line that is being closed.
    const bool mustLogInAgain = std::ranges::count(timedOut, EnumTimeoutBehavior::Alert, &SFSCommand::TimeoutBehavior);
    if (mustLogInAgain) {
        CriticalEvent::Trace(CriticalEventType::SFSClient, "Timeout2Disconnect");
        ClearCommands(/*clearAll=*/false);
        return mNetworkClient->ForceDisconnectWhenSendTimeOut();
    }
    SendAgain(timedOut);
    mWaitingScreen.ShowIfLagging();
}

void SFSClientAgent::SendAgain(const RefList<SFSCommand>& timedOut) {
    for (const Ref<SFSCommand>& each : timedOut) {
        if (!IsConnected() || !MayBeSentAgain(*each)) continue;
        each->MarkAsResend();
        SendCommand(each);
    }
}

// Returns the commands whose time is up, and which may be sent again. Those that were never sent just end.
RefList<SFSCommand> SFSClientAgent::EndTimedOut() {
    RefList<SFSCommand> timedOut;
    std::string names;
    for (const Ref<SFSCommand>& each : mPending.All()) {
        const bool isStillPending = mPending.Has(each);  // a callback may have cleared them
        if (!isStillPending || !each->CheckTimeoutAndNotify()) continue;
        mWaitingScreen.OnEnded(*each);
        if (each->CommandID.empty()) {  // the line was down: it was never sent
            mPending.Remove(each);
            continue;
        }
        ReportTimeout(*each);
        // Stays in mPending, unlike one that was never sent, since its reply may still come.
        timedOut.push_back(each);
        names += each->CommandName + "&";
    }
    if (!names.empty()) GMTrackerUtils::TrackEvent("CmdTimeOut", names);
    return timedOut;
}

// Measures the line once several commands have waited for long in several checks.
void SFSClientAgent::PingIfSlow() {
    const RefList<SFSCommand> pending = mPending.All();
    const auto isSlow = [](const Ref<SFSCommand>& each) { return each->SecondsSinceSend() > slowAfter; };
    // Needs at least four slow commands. The sum isn't reset when the line recovers, so slow
    // checks need not follow each other: with frames of 0.05 seconds it takes about 21 of them, or
    // at least 40 seconds.
    if (std::ranges::count_if(pending, isSlow) > maxSlowCommands) mSlowFrameTime += Clock::FrameTime();
    if (mSlowFrameTime <= frameTimeToPing) return;
    mSlowFrameTime = 0;
    mNetworkClient->PingTest(mPending.Count());
}

// The replies to these commands were lost with the old line. They end before the new login's data come: what their
// time-outs' callbacks give back to the player is then replaced by these data. Commands such as purchases are sent
// again at once, before he can do anything else: if the server has done them, it repeats an answer that tells his gold
// and items as they were then.
void SFSClientAgent::EndCommandsFromBeforeLogin() {
    const double sinceLogin = Clock::RealTime() - mNetworkClient->LastLoginTime;
    for (const Ref<SFSCommand>& each : mPending.All()) {
        // If the login was sent 3 seconds ago, a command sent 5 seconds ago is from before it, and
        // one sent 1 second ago is left alone. A callback run earlier in this loop may have
        // removed a command, hence the first test.
        if (!mPending.Has(each) || each->SecondsSinceSend() <= sinceLogin) continue;
        const bool hasLeft = !each->CommandID.empty(), isResent = each->TimeoutBehavior == EnumTimeoutBehavior::ReSend;
        // A command that never left is sent now for the first time, so it isn't marked and its age
        // doesn't matter. One that had left must meet the same conditions as after a time-out, and
        // one that has timed out already isn't sent.
        if (isResent && !each->IsTimeOut() && (!hasLeft || MayBeSentAgain(*each))) {
            if (hasLeft) each->MarkAsResend();
            SendCommand(each);
            continue;
        }
        mPending.Remove(each);
        // A limit of 0 makes the check below treat the command as timed out now, so its own
        // callbacks run as for other time-outs.
        each->TimeoutInSec = 0;  // its time is up
        each->CheckTimeoutAndNotify();
        mWaitingScreen.OnEnded(*each);
    }
}

void SFSClientAgent::ReportTimeout(const SFSCommand& command) {
    CriticalEvent::Trace(CriticalEventType::Command,
                         Format("Timeout:{0} timeout limit:{1}, Retry:{2}", command.CommandName, command.TimeoutInSec,
                                command.RetryCount));
    // With Ingore only the trace is written. Otherwise a report waits in SFSClient's list for a
    // heartbeat, so it isn't lost if this line ends first.
    if (command.TimeoutBehavior != EnumTimeoutBehavior::Ingore)
        SFSClient::AddDebugCommand(
            Make<SFSDebugConnectCommand>("CmdTimeOut", command.CommandName, command.CmdbaseTime, mPending.Count()));
}
