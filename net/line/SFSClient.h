#pragma once
// The client's side of its game server's line: connects, tries again and elsewhere, logs in, keeps the line awake. The
// command layer owns one at a time.

#include "engine/core/Disposable.h"
#include "net/line/ConnectContext.h"
#include "net/line/SFSLine.h"

class LoginCommand;
class SFSCommand;
class SFSDebugConnectCommand;

enum class NetworkClientState : int32_t { None, Connecting, Connected, Disconnecting };  // the last is never set
enum class UserLoginState : int32_t { None, LoginPending, Logined, LogoutPending };
enum class RoomState : int32_t { None, Joining, Joined, Leaving };
enum class EntityChangedEventType : int32_t { Added, Removed, Changed };

class SFSClient : public Counted {
public:
    ~SFSClient() override { Dispose(); }
    void Dispose();

    void Connect(const GameServerInfo& server);
    void Login(LoginCommand& command);
    void Logout();
    bool SendCommand(SFSCommand& command, int64_t serverTime, int64_t clientTime);  // false while the line is down
    void Disconnect(const std::string& reason);
    void ForceDisconnectWhenSendTimeOut();
    void Update();

    void OnResume();
    bool IsConnected() const {
        return mNetClientState == NetworkClientState::Connected && mLine && mLine->IsConnected();
    }
    bool IsConnecting() const { return mNetClientState == NetworkClientState::Connecting; }
    bool IsLogined() const { return mLoginState == UserLoginState::Logined; }
    NetworkClientState NetClientState() const { return mNetClientState; }
    UserLoginState LoginState() const { return mLoginState; }
    RoomState GetRoomState() const { return mRoomState; }

    // The server takes the user into a room by itself.
    void joinRoom();   // only tests call it
    void leaveRoom();  // nobody calls it yet
    bool IsInRoom() const { return mRoomState == RoomState::Joined; }
    int32_t UserCount() const { return IsInRoom() ? mUserCount : 0; }

    void AddProxyConnectStrategy(const GameServerInfo& server) { mConnectContext.AddProxyConnectStrategy(server); }
    void EnableClientHeartbeat(bool enabled);  // nobody calls it yet
    void PingTest(int32_t pendingCommands);    // the answer becomes a report
    // Reports wait for the next heartbeat, also that of the next line.
    static void AddDebugCommand(const Ref<SFSDebugConnectCommand>& command);

    // Called with the old and the new state when something begins, succeeds or ends, but not for retries or while an
    // answer is awaited. The first two are also called when an attempt has failed and the state is None as before.
    Callback<NetworkClientState, NetworkClientState> NetworkClientStateChanged;
    Callback<UserLoginState, UserLoginState> LoginStateChanged;
    Callback<RoomState, RoomState> RoomStateChanged;
    Callback<std::string, SFSObject> ExtensionResponseEvent;
    Callback<EntityChangedEventType, SFSObject> UserEvent, ItemEvent;  // near the user

    // In seconds of Clock::RealTime. LastACKTime is when the last command was sent or answered.
    double LastACKTime = 0, LastConnectTime = 0, LastLoginTime = 0;

private:
    void SetNetClientState(NetworkClientState state);
    void SetLoginState(UserLoginState state);
    void SetRoomState(RoomState state);

    void StartAttempt();
    void OnConnectTimeout();
    void TryReconnect();  // after a moment, while the state is Connecting
    void Reconnect();
    void OnEvent(const SFSEvent& event);
    void OnConnected();
    void OnConnectionLost(const std::string& reason, const SFSObject& data);
    void ReportLostLine(const std::string& reason) const;
    bool MayReconnect(const std::string& message) const;
    void OnLogin(const SFSObject& data);
    void OnLoginError(const SFSObject& data);
    void OnSurroundings(const SFSObject& data);
    void StartHeartbeat();
    void OnHeartbeat();
    int64_t MsSinceLastACK() const;

    ConnectContext mConnectContext;
    Ref<SFSLine> mLine;
    NetworkClientState mNetClientState = NetworkClientState::None;
    UserLoginState mLoginState = UserLoginState::None;
    RoomState mRoomState = RoomState::None;
    int32_t mReconnectCount = 0;  // attempts since the last line, or since Connect
    int32_t mUserCount = 0;       // in his room
    Disposable mHeartbeat, mReconnectTimer;
    Disposable mAnswerTimeout;  // of the attempt to connect, and then of the login
};
