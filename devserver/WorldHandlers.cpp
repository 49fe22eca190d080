#include "devserver/DevHandlers.h"

// A client that doesn't know where its city stands asks for the corner of the world, and is told.
void AddWorldHandlers(DevServer& server) {
    auto enter = [](DevPlayer& player, const SFSObject& body) {
        const SFSObject city = player.Data.GetSFSObject("world");
        SFSObject reply;
        reply.PutSFSObject("world", city);
        if (!body.EnsureGetInt("x") && !body.EnsureGetInt("y")) reply.PutLong("pointId", city.GetLong("point"));
        return reply;
    };
    server.Handle("world.enter", enter);
    server.Handle("world.assign", enter);
}
