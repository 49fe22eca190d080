#pragma once
// Tells the game server who logs in.

#include "net/SFSCommand.h"

class LoginCommand : public SFSCommand {
public:
    explicit LoginCommand(std::string gameUid) : SFSCommand("login"), GameUid(std::move(gameUid)) {}
    void OnConstructBody(SFSObject& body) override;
    void Send() override;  // connects first, when there is no line

    const std::string GameUid;
};
