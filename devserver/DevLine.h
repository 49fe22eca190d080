#pragma once
// How the way between clients and this server differs from that to others.

#include "devserver/DevFaults.h"
#include "net/data/SFSObject.h"

struct DevLine {
    // The delay in seconds of everything that clients send (--late; KEL_LATENESS in tests of features). A planned delay
    // covers it.
    double Lateness = 0;
    int OnTheWay = 0;              // requests that haven't arrived yet
    bool SendsOtherLists = false;  // lists go in their other form on the wire (DevValue::WithOtherLists)

    static DevLine& Current();
    SFSObject AsSent(const SFSObject& data) const;  // what the client gets of it (SendsOtherLists)
    double DelayLeft(const DevAnswer& how) const;   // once the request has arrived
};
