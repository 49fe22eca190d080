#pragma once
// For purchases such as levels, where a double press would also buy the next, more expensive one. A second request for
// the same thing is dropped while the first is under way. After a second the waiting screen appears.
//
//   SendOnce("plane " + id, Command("level.up.plane").PutUtfString("plane_id", id), {this, onReply});

#include "net/Command.h"

void SendOnce(const std::string& thing, Command& command, Callback<SFSObject> onResponse);
