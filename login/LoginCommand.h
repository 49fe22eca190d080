#pragma once
// Tells the game server who logs in.

#include "net/SFSCommand.h"

class LoginCommand : public SFSCommand {
public:
    explicit LoginCommand(std::string gameUid) : SFSCommand("login"), GameUid(std::move(gameUid)) {}
    void OnConstructBody(SFSObject& body) override;
    void Send() override;  // connects first if there is no connection
    static std::string SecurityCode(int64_t baseTime, const std::string& gameUid);  // the server computes the same

    const std::string GameUid;
};
