#include "devserver/DevHandlers.h"

void AddSessionHandlers(DevServer& server) {
    server.Handle("client.heartbeat",
                  [](DevPlayer& player, const SFSObject&) -> DevValue { return {{"server_time", player.Now()}}; });
}
