#pragma once
// Sends commands, and receives replies and pushes.
//
//   Systems().Net()->SFS().AddPushCommandHandler("push.mail", {this, &MailSystem::OnPushMail}).AddTo(Disposables());

#include <unordered_map>

#include "engine/core/OrderedMap.h"
#include "engine/core/SafeAction.h"
#include "net/SFSCommand.h"
#include "net/line/SFSClient.h"
#include "net/line/WaitingScreen.h"

// The commands that wait for their replies, oldest first.
class PendingCommands {
public:
    void Add(const Ref<SFSCommand>& command);
    void Remove(const Ref<SFSCommand>& command);
    Ref<SFSCommand> Take(const std::string& name, const std::string& commandId);  // the one that a reply answers
    bool Has(const Ref<SFSCommand>& command) const { return mCommands.Has(command); }
    RefList<SFSCommand> All() const { return mCommands.Keys(); }
    int32_t Count() const { return static_cast<int32_t>(mCommands.Count()); }
    void Clear();

private:
    OrderedMap<Ref<SFSCommand>, std::string> mCommands;  // each with the name and id that its reply has
    std::unordered_multimap<std::string, SFSCommand*> mByReply;
};

class SFSClientAgent : public Counted {
public:
    SFSClientAgent() { ReCreateClient(); }

    void SendCommand(const Ref<SFSCommand>& command);     // SFSCommand::Send calls it
    void StopWaitingFor(const Ref<SFSCommand>& command);  // a push has brought the result; the reply may be lost
    RefList<SFSCommand> Awaited() const { return mPending.All(); }
    // Several may listen for one name; each is told whatever the others do.
    Disposable AddPushCommandHandler(const std::string& commandName, const Callback<SFSObject>& handler);
    void RemovePushCommandHandler(const std::string& commandName, const Callback<SFSObject>& handler);
    // For messages that nobody else takes. Nobody calls these two yet.
    Disposable AddPostCommandProcessor(const std::string& commandName, const Callback<SFSObject>& processor);
    void RemovePostCommandProcessor(const std::string& commandName, const Callback<SFSObject>& processor);
    // Tells a push's listeners: of each push, and of those in "push.merge.cmd". False: nobody listens for that name.
    bool HandleMeragePushCommand(const std::string& cmd, const SFSObject& response);

    // ---- the line ----
    void join(const GameServerInfo& server, const Ref<LoginCommand>& command);  // connects when needed, and logs in
    void Logout() { mNetworkClient->Logout(); }
    void disconnect(const std::string& reason);  // runs none of the five actions below
    bool IsConnected() const { return mNetworkClient->IsConnected() && IsLogined(); }
    bool IsLogined() const { return mNetworkClient->IsLogined(); }
    SFSClient& NetworkClient() { return *mNetworkClient; }
    SafeAction<> OnConnected, OnLogined, OnLoginError, OnDisconnected, OnRoomJoined;

    bool IgnoreRequest = false;  // drops every command until the next connect; nobody sets it yet
    // Set by the tutorial: true keeps a command back.
    static Function<bool, Ref<SFSCommand>>& HookCommand();

    // ---- for the network system ----
    void Update();
    void OnResume();  // the time away doesn't count

private:
    using Handlers = std::unordered_map<std::string, SafeAction<SFSObject>>;

    void ReCreateClient();
    void connect(const GameServerInfo& server);
    void login();
    void ClearCommands(bool clearAll);  // false: they are told, but stay until the next login sends or ends them

    void OnExtensionResponseEvent(const std::string& cmd, const SFSObject& response);
    bool HandleReply(const std::string& cmd, const SFSObject& response);
    void HandleTimeout();
    RefList<SFSCommand> EndTimedOut();
    void SendAgain(const RefList<SFSCommand>& timedOut);  // those that may be
    void PingIfSlow();
    void EndCommandsFromBeforeLogin();
    void ReportTimeout(const SFSCommand& command);
    void OnClientStateChanged(NetworkClientState old, NetworkClientState now);
    void OnLoginStateChanged(UserLoginState old, UserLoginState now);
    void OnRoomStateChanged(RoomState old, RoomState now);

    Ref<SFSClient> mNetworkClient;
    Ref<LoginCommand> mLoginCommand;
    PendingCommands mPending;
    WaitingScreen mWaitingScreen{mPending};
    Handlers mPushHandlers, mPostProcessors;
    std::vector<SFSObject> mTelemetry;  // goes out with the next command
    double mLastTimeoutCheck = 0;       // seconds of Clock::RealTime
    double mSlowFrameTime = 0;          // grows while commands wait for long, until the line is measured
};
