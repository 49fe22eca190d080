#pragma once
// Does what a player's client asks, by the features' rules or the data files' replies.

#include <unordered_map>

#include "devserver/DevPlayer.h"
#include "net/data/SFSWire.h"

class DevCommands {
public:
    explicit DevCommands(DevServer& server) : mServer(server) {}

    // Returns the reply's data; throws DevError for a refusal.
    SFSObject Reply(DevPlayer& player, const SFSFrame& frame);
    bool IsGenuine(const std::string& command, SFSObject body) const;  // by its digest

private:
    struct Done {  // a command that was answered a short time ago
        double at;
        SFSObject reply;
    };

    SFSObject Do(DevPlayer& player, const SFSFrame& frame);
    [[noreturn]] void RefuseUnknown(const std::string& request);

    DevServer& mServer;
    std::unordered_map<std::string, Done> mDone;  // by player, command and its content
};
