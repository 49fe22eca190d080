#pragma once
// The program's command line.

#include <string>
#include <vector>

struct Options {
    bool headless = false;
    bool map = false;                // from home on to the world map
    bool battle = false;             // or into a real-time battle
    std::string until;               // run the start-up to this stage and end: one of Stages
    std::string server;              // a game server's host; empty: the built-in server
    int port = 0;                    // where it listens
    std::string player = "settled";  // whom the server that comes with the program lets him be
    bool fresh = false;              // what this player has done before is deleted
    double late = 0;                 // seconds that its replies take
    bool tools = false;              // with the developers' windows
    bool help = false;

    // Throws std::invalid_argument with a line for the user.
    static Options Parse(int count, char** arguments);
    static const std::vector<std::string>& Stages();
    static const char* Help();

private:
    void SetServer(const std::string& endpoint);
    void SetLate(const std::string& seconds);
    void CheckNames() const;
};
