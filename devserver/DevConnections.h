#pragma once
// The game server's connections to clients: what they send is read, done and answered, and pushes go out.

#include <functional>

#include "devserver/DevCommands.h"
#include "devserver/DevFaults.h"
#include "engine/core/Ref.h"
#include "engine/net/ByteLine.h"

class DevConnections {
public:
    explicit DevConnections(DevServer& server) : mServer(server), mCommands(server) {}

    void Listen(int32_t port);
    bool IsListening() const { return mListener != nullptr; }
    int32_t Port() const { return mListener->Port(); }  // only while it listens
    void Add(std::unique_ptr<ByteLine> line);
    void Update();                            // accepts who has come, and reads
    bool Has(const DevPlayer& player) const;  // he is logged in
    void Push(const std::string& name, const DevValue& data, const std::function<bool(DevPlayer&)>& isChosen);
    void Drop(const std::string& reason);  // ends all

private:
    struct Connection : Counted {
        std::unique_ptr<ByteLine> line;  // none once it has ended
        SFSWire::Reader reader;
        DevPlayer* player = nullptr;  // who is logged in
    };

    void Read(const Ref<Connection>& connection);
    void TakeFrames(const Ref<Connection>& connection);
    void OnFrame(const Ref<Connection>& connection, const SFSFrame& frame);
    void OnLogin(const Ref<Connection>& connection, const SFSFrame& frame);
    void OnCommand(const Ref<Connection>& connection, const SFSFrame& frame);
    std::string LoginError(const DevAnswer& how, const SFSObject& body) const;  // empty: he may come in
    void Send(const Ref<Connection>& connection, const DevAnswer& how, const std::string& bytes);

    DevServer& mServer;
    DevCommands mCommands;
    std::unique_ptr<LineListener> mListener;
    RefList<Connection> mConnections;
};
