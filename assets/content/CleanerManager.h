#pragma once
// Deletes downloaded files that the game doesn't use any more: once for each version of the application, in the
// background, a few files a second.

#include "engine/time/Routine.h"

class CleanerManager final : public Counted {
public:
    void Start();  // nothing when this version has cleaned up before
    bool IsWorking() const { return mWalk.IsRunning(); }
    std::string GetWorkRecordFileInfo() const;  // empty if it has never finished

private:
    Routine ProcessCaches();

    Routine mWalk;
};
