/*
 * Drives the states of line, login and room from the events of an SFSLine and from timers. Connect
 * starts an attempt; once the state is Connected, Login sends its request, and the server's
 * consent starts the heartbeat. A lost line is tried again after two seconds until MayReconnect
 * refuses, and then the login state falls to None. The Set...State methods tell the listeners,
 * while a direct assignment to a state field is a change they don't hear of. Reports wait in a
 * list outside the client, so they outlive it.
 */
#include "net/line/SFSClient.h"

#include "engine/core/Slot.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/GameServerInfo.h"
#include "login/LoginCommand.h"
#include "login/LoginSystem.h"
#include "login/session/SessionSystem.h"
#include "net/NetworkHelper.h"
#include "net/line/ConnectionCommands.h"

namespace {

// In seconds.
constexpr double SFS_TICK_IDLE = 10, SFS_TICK_IDLE_TIMEOUT = 10, SFS_CONNECT_TIMEOUT = 10;
constexpr double loginTimeout = 30, reconnectDelay = 2;

constexpr int32_t MAX_AUTO_RECONNECT_COUNT = 3, maxReconnectsThroughProxy = 6;
constexpr std::string_view Network_is_Unreachable = "Network is unreachable";

struct Shared {  // stays when a new client replaces the old one
    bool enableHeartbeat = true;
    RefList<SFSDebugConnectCommand> reports;
};
Slot<Shared> shared;

void TraceClient(std::string_view text) { CriticalEvent::Trace(CriticalEventType::SFSClient, text); }

LoginSession* CurrentSession() {
    return HasSystems() && Systems().Session() ? &Systems().Session()->LoginSessioner() : nullptr;
}
void SetLoginError(EnumSFSErrorCode code, std::string_view message) {
    if (LoginSession* session = CurrentSession()) session->LoginError = KELLoginError(code, message);
}

// Such a line says nothing against its endpoint.
bool WasClosedOnPurpose(const std::string& reason) {
    return reason == "manual" || reason == "idle" || reason == "kick" || reason == "ban";
}

}  // namespace

// Ends the timers as well as the line: one left running could start a new attempt or send a
// command after the end. mLine stays set, so a second call, as from the destructor after
// Disconnect, just disconnects it again.
void SFSClient::Dispose() {
    mHeartbeat.Dispose();
    mAnswerTimeout.Dispose();
    mReconnectTimer.Dispose();
    if (mLine) mLine->Disconnect();
}

void SFSClient::Update() {
    if (mLine) mLine->Update();
}

void SFSClient::OnResume() {
    if (mLine) mLine->OnResume();
}

// ---- states ----

void SFSClient::SetNetClientState(NetworkClientState state) {
    // The new state is stored before the listeners hear of it: the agent logs in from within this
    // call, and Login sends nothing unless IsConnected already sees Connected.
    const NetworkClientState old = std::exchange(mNetClientState, state);
    if (old != state || state == NetworkClientState::None) NetworkClientStateChanged(old, state);
}
void SFSClient::SetLoginState(UserLoginState state) {
    const UserLoginState old = std::exchange(mLoginState, state);
    if (old != state || state == UserLoginState::None) LoginStateChanged(old, state);
}
// None to None isn't reported here, unlike above. The room is set to None on each lost line, also
// when a retry fails outside a room, and the agent takes this event for a disconnection.
void SFSClient::SetRoomState(RoomState state) {
    const RoomState old = std::exchange(mRoomState, state);
    if (old != state) RoomStateChanged(old, state);
}

// ---- connecting ----

void SFSClient::Connect(const GameServerInfo& server) {
    LoadingEvent::Trace("Connect.InitStrategy(" + server.ToString() + ")");
    // A call during a running attempt still renews the strategy and the count. That attempt goes
    // on to the old address, and its retries use the new strategy.
    mConnectContext.InitStrategy(server);
    mReconnectCount = 0;
    if (mNetClientState != NetworkClientState::None) return;  // a login that is tried again waits for this attempt
    if (mConnectContext.CurrentStrategy.HostAddress.empty()) {
        TraceClient("Connect.NoEndpoint");
        SetLoginError(EnumSFSErrorCode::NET_WORK_ERROR, "the server has no address");
        // Reported even if the state is None already, so listeners learn that no attempt was
        // begun.
        return SetLoginState(UserLoginState::None);
    }
    StartAttempt();
    SetNetClientState(NetworkClientState::Connecting);
}

void SFSClient::StartAttempt() {
    if (mLine) mLine->Disconnect();
    const ConnectStrategy& to = mConnectContext.CurrentStrategy;
    LoadingEvent::Trace(Format("Connect:{0} {1} {2}", mConnectContext.Zone, to.HostAddress, to.Port));
    LastConnectTime = Clock::RealTime();
    mLine = Make<SFSLine>(to.HostAddress, to.Port);
    mLine->SetListener({this, &SFSClient::OnEvent});
    mAnswerTimeout = Timer::After(SFS_CONNECT_TIMEOUT, {this, &SFSClient::OnConnectTimeout});
}

void SFSClient::OnConnectTimeout() {
    TraceClient("Connect.Timeout");
    mLine->Disconnect();
    // Changed before the retry, since StartAttempt reads CurrentStrategy. MayReconnect isn't asked
    // here: attempts without an answer go on, though each retry still raises the count that is
    // checked when a line is lost.
    mConnectContext.ChanageStrategy();
    TryReconnect();  // the login tells the player when it takes too long
}

void SFSClient::TryReconnect() {
    if (!IsConnecting()) return;
    mReconnectTimer = Timer::After(reconnectDelay, {this, &SFSClient::Reconnect});
}

void SFSClient::Reconnect() {
    if (!IsConnecting()) return;
    // Login only starts from None, so a login state left from the lost line would keep the new one
    // from logging in. It's set directly, as listeners would take None for a failed login.
    mLoginState = UserLoginState::None;
    ++mReconnectCount;
    StartAttempt();
}

void SFSClient::OnConnected() {
    mAnswerTimeout.Dispose();
    mConnectContext.LockStrategy();
    mReconnectCount = 0;
    SetNetClientState(NetworkClientState::Connected);
}

void SFSClient::OnEvent(const SFSEvent& event) {
    switch (event.type) {
        case SFSEvent::Type::Connection: return OnConnected();
        case SFSEvent::Type::ConnectionLost: return OnConnectionLost(event.Name, event.Data);
        case SFSEvent::Type::Login: return OnLogin(event.Data);
        case SFSEvent::Type::LoginError: return OnLoginError(event.Data);
        case SFSEvent::Type::Logout:
            SetLoginError(EnumSFSErrorCode::USER_IS_ALREADY_LOGOUT, "logout");  // replaces any older error
            SetLoginState(UserLoginState::None);
            return SetRoomState(RoomState::None);
        case SFSEvent::Type::ExtensionResponse: return ExtensionResponseEvent(event.Name, event.Data);
        case SFSEvent::Type::RoomJoin:
            // The count comes first, so that listeners called for Joined read the right UserCount.
            // A second RoomJoin just renews it, without an event.
            mUserCount = event.Data.EnsureGetInt("users");
            return SetRoomState(RoomState::Joined);
        case SFSEvent::Type::RoomLeave: return SetRoomState(RoomState::None);
        case SFSEvent::Type::Surroundings: return OnSurroundings(event.Data);
    }
}

void SFSClient::OnConnectionLost(const std::string& reason, const SFSObject& data) {
    mHeartbeat.Dispose();
    mAnswerTimeout.Dispose();
    ReportLostLine(reason);

    LoginSession* session = CurrentSession();
    if (reason == "kick" && session) session->IsBeKickedByPushUserOff = true;
    // After a deliberate end, such as "idle", a retry goes to the same strategy; other reasons,
    // such as "unanswered login", ask for a change.
    if (!WasClosedOnPurpose(reason)) mConnectContext.ChanageStrategy();
    const bool isKicked = session && session->IsBeKickedByPushUserOff;
    const std::string message = data.ContainsKey("errorMessage") ? data.EnsureGetUtfString("errorMessage") : reason;
    if (data.ContainsKey("errorCode")) TraceClient("errorCode:" + data.EnsureGetUtfString("errorCode"));
    SetLoginError(isKicked ? EnumSFSErrorCode::USER_IS_ALREADY_KICKED : EnumSFSErrorCode::NET_WORK_ERROR, message);

    SetRoomState(RoomState::None);
    if (!isKicked && MayReconnect(message)) {
        // Set without an event, so listeners don't hear of a retry. Connected is reported when it
        // succeeds, and that makes the agent log in again.
        mNetClientState = NetworkClientState::Connecting;
        LoginSystem::LoginReason() = "AutoTryReConnect." + reason;
        TryReconnect();
    } else {
        mNetClientState = NetworkClientState::None;  // the login's state tells of it
        LoginSystem::LoginReason() = "OnLogout." + reason;
        // After a retry, Reconnect has already set None, so it takes the rule in SetLoginState
        // that reports None again to let listeners learn of the final failure.
        SetLoginState(UserLoginState::None);
    }
}

void SFSClient::ReportLostLine(const std::string& reason) const {
    const std::string report = Format("sfs.{0}.lastACKTime={1}", reason, MsSinceLastACK());
    TraceClient(report);
    AnalyticsHelper::Instance().TriggerFirebase("OnGameServerDisconnected", report);
    AddDebugCommand(Make<SFSDebugConnectCommand>("sfs." + reason, MsSinceLastACK()));
}

// With the limit 3, losses at counts 0, 1 and 2 are retried, and each retry adds one; the loss at
// count 3 is final. So three retries follow the first loss if none of them connects, or six
// through a proxy. Without a network there is no retry at all.
bool SFSClient::MayReconnect(const std::string& message) const {
    return message.find(Network_is_Unreachable) == message.npos &&
           mReconnectCount < (mConnectContext.UsingProxy ? maxReconnectsThroughProxy : MAX_AUTO_RECONNECT_COUNT) &&
           NetworkHelper::IsReachable();
}

// ---- login ----

void SFSClient::Login(LoginCommand& command) {
    if (mLoginState != UserLoginState::None) return;
    if (IsConnected()) {
        LastLoginTime = Clock::RealTime();
        const int64_t now = TimeHelper::GetLocalTimestampInMilliSec();
        SFSObject body = command.ConstructBody(now, now);  // the server's time isn't known yet
        body.PutUtfString("Host", mConnectContext.CurrentStrategy.ToString());
        TraceClient("Send.LoginRequest:" + command.GameUid + " zone:" + mConnectContext.Zone);
        mLine->Login(command.GameUid, mConnectContext.Zone, body);
        // A server that doesn't answer counts as a lost line: the line is closed, the strategy
        // changes, and the usual retry follows if it's allowed.
        const auto onTimeout = [this] {
            mLine->Disconnect();
            OnConnectionLost("unanswered login", {});
        };
        mAnswerTimeout = Timer::After(loginTimeout, {this, onTimeout});
    }
    mLoginState = UserLoginState::LoginPending;  // also if the line has just been lost: OnConnectionLost resets it
}

void SFSClient::OnLogin(const SFSObject& data) {
    mAnswerTimeout.Dispose();
    if (SFSObject reply = data.GetSFSObject("data"); reply && HasSystems() && Systems().Session())
        Systems().Session()->ParseLoginData(reply);
    SetLoginState(UserLoginState::Logined);
    // Counts the idle time from this login, not from the last command on an earlier line.
    LastACKTime = Clock::RealTime();
    StartHeartbeat();
}

void SFSClient::OnLoginError(const SFSObject& data) {
    mAnswerTimeout.Dispose();
    const std::string message = data.EnsureGetUtfString("errorMessage");
    SetLoginError(static_cast<EnumSFSErrorCode>(data.EnsureGetInt("errorCode")), message);
    TraceClient("onGameServerLoginError." + message);
    SetLoginState(UserLoginState::None);
}

void SFSClient::Logout() {
    if (!IsLogined()) return;
    if (IsConnected()) mLine->Logout();
    mLoginState = UserLoginState::LogoutPending;
}

// ---- commands ----

bool SFSClient::SendCommand(SFSCommand& command, int64_t serverTime, int64_t clientTime) {
    if (!mLine) return false;
    if (!mLine->IsConnected()) {
        if (IsLogined() && !IsConnecting()) {  // lost while the game was away (SFSLine::OnResume)
            TraceClient("Send.AutoTryReConnect");
            // The retry is started once: as the state is now Connecting, further commands in the
            // next two seconds don't start more timers. The command itself isn't kept here; false
            // tells the caller to keep it.
            mNetClientState = NetworkClientState::Connecting;
            TryReconnect();
        }
        return false;
    }
    mLine->SendExtensionRequest(command.CommandName, command.ConstructBody(serverTime, clientTime));
    LastACKTime = Clock::RealTime();
    return true;
}

int64_t SFSClient::MsSinceLastACK() const { return static_cast<int64_t>((Clock::RealTime() - LastACKTime) * 1000); }

void SFSClient::EnableClientHeartbeat(bool enabled) {
    shared->enableHeartbeat = enabled;
    if (!enabled)
        mHeartbeat.Dispose();
    else if (IsConnected())
        StartHeartbeat();
}

void SFSClient::StartHeartbeat() {
    if (shared->enableHeartbeat) mHeartbeat = Timer::Every(SFS_TICK_IDLE, {this, &SFSClient::OnHeartbeat});
}

// Reports go out in place of an idle tick. The list is emptied first, so those added while sending
// wait for the next heartbeat. A command sent 4 seconds before a heartbeat puts the idle tick off
// to the next one, when 14 seconds have passed, so the line may be quiet for nearly 20.
void SFSClient::OnHeartbeat() {
    if (!shared->reports.empty())
        for (const Ref<SFSDebugConnectCommand>& each : std::exchange(shared->reports, {})) each->Send();
    else if (Clock::RealTime() - LastACKTime >= SFS_TICK_IDLE_TIMEOUT)
        Make<IdleTickCommand>()->Send();
}

void SFSClient::AddDebugCommand(const Ref<SFSDebugConnectCommand>& command) { shared->reports.push_back(command); }

void SFSClient::PingTest(int32_t pendingCommands) {
    // The callback holds the number but not the client, so the answer may come after this client
    // is gone.
    NetworkHelper::CreatePing(mConnectContext.CurrentStrategy.HostAddress,
                              [pendingCommands](const std::string& answer) {
                                  AddDebugCommand(Make<SFSDebugConnectCommand>(
                                      "Ping", answer, TimeHelper::GetWorldTimestampInMilliSec(), pendingCommands));
                              });
}

// ---- rooms ----

void SFSClient::joinRoom() {
    // Nothing is sent: the state waits for the server's RoomJoin event.
    if (mRoomState == RoomState::None) mRoomState = RoomState::Joining;
}

void SFSClient::leaveRoom() {
    if (!IsInRoom()) return;
    if (mLine) mLine->LeaveRoom();
    mRoomState = RoomState::Leaving;
}

// Nobody listens to these events yet.
void SFSClient::OnSurroundings(const SFSObject& data) {
    // The order of the rows is the order of the events: removals come before additions, so an
    // entity found in both lists ends as added, and changes come after the arrivals they may refer
    // to.
    const struct {
        const char* key;
        EntityChangedEventType change;
        Callback<EntityChangedEventType, SFSObject>& event;
    } lists[] = {
        {"removedUsers", EntityChangedEventType::Removed, UserEvent},
        {"addedUsers", EntityChangedEventType::Added, UserEvent},
        {"removedItems", EntityChangedEventType::Removed, ItemEvent},
        {"addedItems", EntityChangedEventType::Added, ItemEvent},
        {"changedUsers", EntityChangedEventType::Changed, UserEvent},
        {"changedItems", EntityChangedEventType::Changed, ItemEvent},
    };
    for (const auto& each : lists)
        for (const SFSValue& entity : data.GetSFSArray(each.key)) each.event(each.change, entity.As<SFSObject>());
}

// ---- the end ----

void SFSClient::Disconnect(const std::string& reason) {
    TraceClient("Disconnect." + reason);
    // "c.": the client closed the line. "sfs.", above: it was lost, or the server closed it.
    AddDebugCommand(Make<SFSDebugConnectCommand>("c." + reason, MsSinceLastACK()));
    Dispose();
    // Room and login are reset silently, so the end causes one event, that of the line, and by
    // then all three states are None.
    mRoomState = RoomState::None;
    mLoginState = UserLoginState::None;
    SetNetClientState(NetworkClientState::None);
}

void SFSClient::ForceDisconnectWhenSendTimeOut() {
    // Comes first, so that listeners called by Disconnect find the reason in the session.
    SetLoginError(EnumSFSErrorCode::NET_WORK_ERROR, "CmdSendTimeOut");
    Disconnect("SendTimeOut");
}
