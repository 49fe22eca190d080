#pragma once
// The player's requests.

#include "net/SFSCommand.h"

// Despite its name it asks how the review of his uploaded head stands.
struct GetPowerInfoCommand : SFSCommand {
    explicit GetPowerInfoCommand(Callback<> callback);
    void OnConstructBody(SFSObject&) override {}
};

// The server pushes a mail. Nobody asks for it yet, and ours doesn't know the request.
struct MailTestCmd : SFSCommand {
    explicit MailTestCmd(std::string uid) : SFSCommand("mail.push.test"), Uid(std::move(uid)) {}
    void OnConstructBody(SFSObject& body) override { body.PutUtfString("uid", Uid); }
    std::string Uid;
};
