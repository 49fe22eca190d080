#pragma once
// The features that the game server handles by more than data. Each has a file of its own; a new one needs its line here.

#include "devserver/DevServer.h"

void AddSessionHandlers(DevServer& server);
void AddWorldHandlers(DevServer& server);

inline void AddDevHandlers(DevServer& server) {
    AddSessionHandlers(server);
    AddWorldHandlers(server);
}
