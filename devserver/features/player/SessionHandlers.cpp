#include "devserver/DevHandlers.h"
#include "engine/time/Clock.h"

void AddSessionHandlers(DevServer& server) {
    server.Handle("client.heartbeat",
                  [](DevPlayer&, const SFSObject&) -> DevValue { return {{"server_time", Clock::UtcMs()}}; });
}
