#include "login/LoginCommand.h"

#include "login/LoginSystem.h"
#include "net/NetSystem.h"

void LoginCommand::OnConstructBody(SFSObject& body) {
    const std::string& reason = LoginSystem::LoginReason();
    if (!reason.empty()) body.PutUtfString("loginReason", reason);
    body.PutUtfString("gameUid", GameUid);
}

void LoginCommand::Send() { Systems().Net()->SFS_Join(this); }
