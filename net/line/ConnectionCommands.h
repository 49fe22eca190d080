#pragma once
// Commands that the connection itself sends to the game server.

#include "net/SFSCommand.h"

// Sent when nothing else was for a while; the reply sets the world's time.
class IdleTickCommand : public SFSCommand {
public:
    IdleTickCommand();
    void OnConstructBody(SFSObject& body) override { body.PutInt("tick", 1); }
};

// A report on the connection. Waits for the next heartbeat (SFSClient::AddDebugCommand).
class SFSDebugConnectCommand : public SFSCommand {
public:
    // `time` is sent as "idle", even where it is a point in time.
    SFSDebugConnectCommand(std::string key, std::string value, int64_t time, int32_t pendingCommands);
    SFSDebugConnectCommand(std::string reason, int64_t idleMs);  // of a disconnect
    void OnConstructBody(SFSObject& body) override;

private:
    const std::string mKey, mValue;
    const int64_t mIdle, mCreatedAt;  // milliseconds; mIdle isn't sent unless it is above 0
    const int32_t mPendingCommands;
    const std::string mNetworkName, mMemoryInfo;
    const int32_t mFPS;
};

// What a feature has to report; nobody minds when it is lost.
class ClientReportCommand : public SFSCommand {
public:
    explicit ClientReportCommand(const std::string& name, EnumTimeoutBehavior behavior = EnumTimeoutBehavior::Ingore)
        : SFSCommand(name, behavior) {}
    void OnConstructBody(SFSObject& body) override {
        for (const SFSValue& each : Report) body.PutData(each.Key(), each);
    }
    SFSObject Report;
};
