#pragma once
// What downloads depend on: folders, the network, free disk space, and the files of earlier runs.

#include <deque>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/device/Device.h"

struct FolderStructure {
    std::string Path;
    bool NoMedia = false;  // adds a file that hides the folder from the phone's picture gallery
};
// Makes the folders that are missing.
void SetupFileStructure(const std::vector<FolderStructure>& structures);

class NetworkStateDetector {
public:
    Callback<Reachability, Reachability> OnNetworkStateChanged;  // from, to; the same twice at the first update

    Reachability NetworkReachability() const { return mReachability; }
    void Update();

private:
    Reachability mReachability = Device::Facts().reachability;
    bool mIsFirstUpdate = true;
};

class DiskFreeSpaceDetector {
public:
    Callback<bool> OnDiskHaveFreeSpaceStateChanged;  // also told at the first update

    bool HaveEnoughFreeDiskSpace() const { return mHasEnough; }
    int64_t DiskFreeSpaceInMegaByte() const { return mFreeMb; }
    int64_t RequiredDiskFreeSpaceInMegaByte() const { return mRequiredMb; }
    void SetRequiredDiskFreeSpaceInMegaByte(int64_t required);
    void Update();

private:
    void Measure(bool tellInAnyCase);

    int64_t mRequiredMb = 0, mFreeMb = 0;
    bool mHasEnough = true, mIsFirstUpdate = true;
};

struct DownloadedFileStateCheckFinishEventArgs {
    int64_t UsedTimeInMilliSec = 0;
    int32_t DownloadedFileCount = 0, FileCountToCheck = 0;
};

// Checks in advance whether registered files exist, some in each frame, so that nobody has to wait for it later.
class DownloadedFileStateChecker {
public:
    Callback<DownloadedFileStateCheckFinishEventArgs> OnCheckFinished;  // each time all files have been checked

    void RegisterLocalCacheFileCheck(std::string localCachePath);
    void Update(double budgetInSeconds);

    int32_t FileCountToCheck() const { return mFileCountToCheck; }
    int32_t FileCountChecked() const { return mFileCountChecked; }
    int32_t FileCountCheckedAsExisting() const { return mFileCountCheckedAsExisting; }
    int64_t CheckingUsedTimeInMilliSec() const { return static_cast<int64_t>(mUsedSeconds * 1000); }
    bool IsFinished() const { return mFileCountChecked == mFileCountToCheck; }

private:
    std::deque<std::string> mFilesToCheck;
    int32_t mFileCountToCheck = 0, mFileCountChecked = 0, mFileCountCheckedAsExisting = 0;
    double mUsedSeconds = 0;
};
