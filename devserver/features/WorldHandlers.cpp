#include "devserver/DevHandlers.h"

// A client that doesn't know where its city stands asks for the corner of the world, and is told.
void AddWorldHandlers(DevServer& server) {
    const auto enter = [](DevPlayer& player, const SFSObject& body) {
        DevValue reply = player.Data.Only({"world"});
        if (!body.EnsureGetInt("x") && !body.EnsureGetInt("y")) reply["pointId"] = player["world"]["point"];
        return reply;
    };
    server.Handle("world.enter", enter);
    server.Handle("world.assign", enter);
}
