#pragma once
// The time that a host takes to answer. Echo requests need rights that a player's program hasn't, so it is the time that a
// line to the host needs to open. A host that opens none is never done.

#include "engine/net/ByteLine.h"
#include "engine/time/Clock.h"

class Ping {
public:
    explicit Ping(const std::string& host, int port = 80)
        : start(Clock::RealTime()), line(ByteLines::Open(host, port)) {}

    bool IsDone() {
        if (line) line->Receive();
        if (line && line->GetState() == ByteLine::State::Open) {
            milliseconds = static_cast<int>((Clock::RealTime() - start) * 1000);
            line = nullptr;
        }
        return !line;
    }
    int Milliseconds() const { return milliseconds; }  // once done

private:
    double start;
    std::unique_ptr<ByteLine> line;
    int milliseconds = 0;
};
