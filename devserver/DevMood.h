#pragma once
// For tests that nobody can plan: how the game server answers whatever it is asked. It lasts until the program ends.
//
//   DevMood::Now().Answer = [](const std::string& command) { return DevAnswer{.delay = 3}; };

#include "devserver/DevServer.h"

struct DevMood {
    std::function<DevAnswer(const std::string& name)> Answer;  // where DevServer::Answer has planned nothing
    std::function<SFSObject(const std::string& name, const SFSObject& data)> Say;  // what becomes of a reply or push

    static DevMood& Now();
    SFSObject Said(const std::string& name, const SFSObject& data) const { return Say ? Say(name, data) : data; }
};
