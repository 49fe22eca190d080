/*
 * Answers the client's heartbeat with the server's present time, as server_time.
 */
#include "devserver/DevHandlers.h"

void AddSessionHandlers(DevServer& server) {
    server.Handle("client.heartbeat", [&server](DevPlayer&, const SFSObject&) {
        SFSObject reply;
        reply.PutLong("server_time", server.Now());
        return reply;
    });
}
