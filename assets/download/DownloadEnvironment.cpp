/*
 * Creates the download folders and watches the surroundings of downloads by polling: each detector
 * compares a fresh reading with the one it stored and calls its callback when they differ. The
 * stored value is replaced before the callback runs, so a listener that asks the detector gets the
 * new state. The file checker works through a queue instead, a slice in each update.
 */
#include "assets/download/DownloadEnvironment.h"

#include <filesystem>

#include "assets/download/DownloadService.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"

void SetupFileStructure(const std::vector<FolderStructure>& structures) {
    for (const FolderStructure& each : structures)
        Guard("making the folder " + each.Path, [&] {
            std::filesystem::create_directories(each.Path);
            const std::string mark = each.Path + "/.nomedia";
            if (each.NoMedia && !Files::Exists(mark)) Files::Write(mark, "");
        });
}

// ---- network ----

void NetworkStateDetector::Update() {
    const Reachability now = Device::Facts().reachability;
    const Reachability before = std::exchange(mReachability, now);
    // The member already holds a reading from construction, so a plain comparison could stay
    // silent at the start.
    if (std::exchange(mIsFirstUpdate, false))
        OnNetworkStateChanged(now, now);
    else if (now != before)
        OnNetworkStateChanged(before, now);
}

// ---- disk ----

void DiskFreeSpaceDetector::Update() {
    constexpr uint64_t framesBetween = 600;
    const bool isFirst = std::exchange(mIsFirstUpdate, false);
    if (isFirst || Clock::FrameNumber() % framesBetween == 0) Measure(/*tellInAnyCase=*/isFirst);
}

void DiskFreeSpaceDetector::SetRequiredDiskFreeSpaceInMegaByte(int64_t required) {
    if (std::exchange(mRequiredMb, required) != required) Measure(/*tellInAnyCase=*/false);
}

void DiskFreeSpaceDetector::Measure(bool tellInAnyCase) {
    mFreeMb = Device::FreeDiskMb();
    // Strictly more is needed: 500 MB free with 500 required isn't enough.
    const bool enough = mFreeMb > mRequiredMb;
    const bool hasChanged = std::exchange(mHasEnough, enough) != enough;
    if (hasChanged || tellInAnyCase) OnDiskHaveFreeSpaceStateChanged(enough);
}

// ---- files of earlier runs ----

void DownloadedFileStateChecker::RegisterLocalCacheFileCheck(std::string localCachePath) {
    mFilesToCheck.push_back(std::move(localCachePath));
    ++mFileCountToCheck;
}

void DownloadedFileStateChecker::Update(double budgetInSeconds) {
    if (mFilesToCheck.empty()) return;
    const double start = Clock::RealTime();
    double used = 0;
    // The budget is compared after each file, so even a budget of 0 checks at least one file per
    // call.
    while (!mFilesToCheck.empty() && used <= budgetInSeconds) {
        if (DownloadService::IsDownloaded(mFilesToCheck.front())) ++mFileCountCheckedAsExisting;
        ++mFileCountChecked;
        mFilesToCheck.pop_front();
        used = Clock::RealTime() - start;
    }
    mUsedSeconds += used;
    // The totals run on: 3 files and later 2 more are reported as 3, then as 5.
    if (mFilesToCheck.empty())
        OnCheckFinished({CheckingUsedTimeInMilliSec(), mFileCountCheckedAsExisting, mFileCountToCheck});
}
