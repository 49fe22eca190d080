#include "devserver/DevHandlers.h"
#include "engine/time/Clock.h"

// The client's clock stays right while the server is late (DevMood::LateMs).
void AddSessionHandlers(DevServer& server) {
    server.Handle("client.heartbeat",
                  [](DevPlayer&, const SFSObject&) -> DevValue { return {{"server_time", Clock::UtcMs()}}; });
}
