#pragma once
// For randomized tests: how the game server answers any command. It lasts until the program ends.
//
//   DevMood::Now().Answer = [](const std::string& command) { return DevAnswer{.delay = 3}; };

#include <functional>

#include "devserver/DevFaults.h"
#include "net/data/SFSObject.h"

struct DevMood {
    std::function<DevAnswer(const std::string& name)> Answer;  // where DevServer::Answer has planned nothing
    std::function<SFSObject(const std::string& name, const SFSObject& data)> Say;  // may change a reply or push

    static DevMood& Now();  // the one that holds in this program
    SFSObject Said(const std::string& name, const SFSObject& data) const { return Say ? Say(name, data) : data; }
};

// How the way between clients and this server differs from that to others.
struct DevLine {
    // The delay in seconds of everything that clients send (--late; KEL_LATENESS in tests of features). A planned delay
    // covers it.
    double Lateness = 0;
    int OnTheWay = 0;              // requests that haven't arrived yet
    bool SendsOtherLists = false;  // DevValue::WithOtherLists

    static DevLine& Now();
    SFSObject AsSent(const SFSObject& data) const;
    double DelayLeft(const DevAnswer& how) const;  // once the request has arrived
};
