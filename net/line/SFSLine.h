#pragma once
// One attempt to connect to a game server, and then that connection. Received bytes wait in the system until Update,
// which turns them into events, in order, each handled to its end.

#include <memory>

#include "engine/core/Callback.h"
#include "engine/net/ByteLine.h"
#include "net/data/SFSWire.h"

struct SFSEvent {
    enum class Type {
        Connection,      // the line stands
        ConnectionLost,  // Name: "idle", "kick", "ban" or another word; "errorMessage" and "errorCode" may say more
        Login,           // "data" may hold the reply
        LoginError,      // "errorCode", "errorMessage"
        Logout,
        ExtensionResponse,  // Name: the command or push
        // Rooms, and what happens near him there (SFSWire.h). Live servers may send these three; ours doesn't.
        RoomJoin,
        RoomLeave,
        Surroundings
    };
    Type type;
    std::string Name;
    SFSObject Data;
};

class SFSLine : public Counted {
public:
    SFSLine(const std::string& host, int32_t port);

    void SetListener(Callback<SFSEvent> call) { mListener = std::move(call); }  // none: drops those already received
    void Update();
    // Call it after a time without updates: a connection lost meanwhile then counts as lost even before its events are
    // handled.
    void OnResume() { mIsEnding = mLine && mLine->IsEnding(); }
    bool IsConnected() const { return mConnected && !mIsEnding; }

    void Login(const std::string& userName, const std::string& zone, const SFSObject& data);
    void Logout() { Send(SFSKind::Logout, "", {}); }
    void SendExtensionRequest(const std::string& command, const SFSObject& body) {
        Send(SFSKind::Message, command, body);
    }
    void LeaveRoom() { Send(SFSKind::RoomLeave, "", {}); }
    void Disconnect();  // without an event

private:
    void Send(SFSKind kind, std::string_view name, const SFSObject& data);
    void Receive();
    void CheckFlow(size_t received);
    void Deliver(SFSFrame frame);
    void Tell(SFSEvent::Type type, std::string name = {}, SFSObject data = {});
    void Lose(const std::string& reason, SFSObject data);
    void LoseByError(const std::string& message);

    const std::string mEndpoint;
    std::unique_ptr<ByteLine> mLine;
    SFSWire::Reader mReader;
    Callback<SFSEvent> mListener;
    bool mConnected = false, mIsEnding = false;
    double mLastReceived = 0;  // seconds of Clock::RealTime, like the next one
    double mWindowStart = 0;
    size_t mWindowBytes = 0;  // have come since mWindowStart
};
