#pragma once
// For tests: how the game server answers any command. It lasts until the program ends.
//
//   DevMood::Current().Answer = [](const std::string& name) { return DevAnswer{.delay = 3}; };

#include <functional>

#include "devserver/DevFaults.h"
#include "net/data/SFSObject.h"

struct DevMood {
    std::function<DevAnswer(const std::string& name)> Answer;  // where DevServer::Answer has planned nothing
    std::function<SFSObject(const std::string& name, const SFSObject& data)> Change;  // may change a reply or push
    int64_t LateMs = 0;  // days, rounds and stages begin so much later than the client's clock says

    static DevMood& Current();  // the one that holds in this program
    SFSObject Changed(const std::string& name, const SFSObject& data) const {
        return Change ? Change(name, data) : data;
    }
};
