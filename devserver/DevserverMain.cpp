// devserver [GAME PORT [WEB PORT]]: the game server on its own, until it is stopped.

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <thread>

#include "app/ConfigFiles.h"
#include "devserver/DevServer.h"
#include "engine/Engine.h"

int main(int count, char** arguments) {
    // atoi gives 0 for an argument that is no number, and that is passed on as the port.
    const int gamePort = count > 1 ? std::atoi(arguments[1]) : 9933,
              webPort = count > 2 ? std::atoi(arguments[2]) : 8082;
    constexpr int contentPort = 8091;
    Engine::Start();
    try {
        OpenConfigTables();
        const auto server = Make<DevServer>();
        server->FollowsRota = true;
        server->Remember();
        server->Listen(gamePort, webPort);
        server->ServeContent(contentPort);
        std::printf("Game server on port %d, server list on port %d\n", server->GamePort(), server->WebPort());
        // The loop below has no end of its own, so without this the line could stay in the buffer
        // when the output goes to a file or a pipe.
        std::fflush(stdout);
        while (true) {
            Engine::RunFrame();
            server->Update();
            // Keeps an idle server from taking a whole core, at no more than a hundred rounds a
            // second.
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
