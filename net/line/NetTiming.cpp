/*
 * Measures how long named steps take and reports some of them to the game server. Start notes the
 * time, End turns it into a duration, sends a report where one is due and keeps the result for
 * GetLastDuration. All callers share one set of timings, so a type can run only once at a time.
 */
#include "net/line/NetTiming.h"

#include <map>

#include "engine/core/Slot.h"
#include "engine/time/Clock.h"
#include "foundation/basic/logging/QNLogger.h"
#include "login/PreLoginChecks.h"
#include "net/line/ConnectionCommands.h"

namespace {

struct Timings {
    std::map<EnumNetTimingType, double> startedAt;  // seconds of Clock::RealTime
    std::map<EnumNetTimingType, int64_t> lastMs;    // how long it took
};
Slot<Timings> timings;

// Leaves the report as it is when the step has no finished measurement.
void PutLast(SFSObject& report, const char* key, EnumNetTimingType timingType) {
    int64_t duration;
    if (NetTiming::GetLastDuration(timingType, duration)) report.PutLong(key, duration);
}

void OnHandleTimingEnd(EnumNetTimingType timingType, int64_t duration) {
    const auto command = Make<ClientReportCommand>("client.debug");
    if (timingType == EnumNetTimingType::CrossServerTotal) {
        command->Report.PutLong("cross.cost", duration);
    } else if (timingType == EnumNetTimingType::PushInitExtTail) {
        command->Report.PutLong("init.ext.cost", duration);
        PutLast(command->Report, "gsl.cost", EnumNetTimingType::GetServerList);
        PutLast(command->Report, "login.cost", EnumNetTimingType::Login);
        // Stays at -1 unless PushInit has ended since its last start.
        command->Report.PutLong("init.cost", -1);  // this one is always sent
        PutLast(command->Report, "init.cost", EnumNetTimingType::PushInit);
        command->Report.PutUtfString("tag", DBConfigLoader::DumpPreLoadInfo());
    } else {
        return;
    }
    command->Send();
}

}  // namespace

void NetTiming::Start(EnumNetTimingType timingType) {
    Clear(timingType);
    timings->startedAt[timingType] = Clock::RealTime();
}

bool NetTiming::End(EnumNetTimingType timingType) {
    const auto started = timings->startedAt.find(timingType);
    if (started == timings->startedAt.end()) {
        // A second End without a new Start lands here as well, because the first one removes the
        // start.
        QNLogger::LogError("NetTiming.OnHandleMissingPairTiming[{0}]", EnumText(timingType));
        return false;
    }
    // Fractions of a millisecond are cut off: 0.0129 seconds give 12.
    const auto duration = static_cast<int64_t>((Clock::RealTime() - started->second) * 1000);
    timings->startedAt.erase(started);
    // Runs before the duration is stored, so a report has to take its own type's value from the
    // argument and not from GetLastDuration.
    OnHandleTimingEnd(timingType, duration);
    timings->lastMs[timingType] = duration;
    return true;
}

bool NetTiming::IsStarted(EnumNetTimingType timingType) { return timings->startedAt.count(timingType) > 0; }

void NetTiming::Clear(EnumNetTimingType timingType) {
    timings->startedAt.erase(timingType);
    timings->lastMs.erase(timingType);
}

bool NetTiming::GetLastDuration(EnumNetTimingType timingType, int64_t& durationInMilliSec) {
    const auto found = timings->lastMs.find(timingType);
    durationInMilliSec = found == timings->lastMs.end() ? -1 : found->second;
    return found != timings->lastMs.end();
}
