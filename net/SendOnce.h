#pragma once
// For what costs more at its next level: a double press would buy that one, too. So a second request for the same thing is
// dropped while the first is under way, however that ends. When that takes more than a second, he sees that he waits.
//
//   SendOnce("plane " + id, Command("level.up.plane").PutUtfString("plane_id", id), {this, onReply});

#include "net/Command.h"

void SendOnce(const std::string& thing, Command& command, Callback<SFSObject> onResponse);
