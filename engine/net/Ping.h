#pragma once
// The time that a host takes to answer. Measured by opening a line to the host, as echo requests need special rights.
// If the host opens none, this is never done.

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
