#pragma once
// The one way to download a file. Jobs wait in four groups; a group starts some only while those before it have no
// transfer running. Everything happens in the main thread.
//
//   DownloadService::Download(job, EnumGroupPriority::Present, {this, &HeroView::OnPicture});
//
// Who asks for a path that is being downloaded waits for the same transfer. A failed one is tried again by the table of
// errors; whoever waits hears only of the end.

#include "assets/download/DownloadEnvironment.h"
#include "assets/download/DownloadJob.h"
#include "engine/core/Disposable.h"

class DownloadJobSink;
class IDownloadJobProgress;

enum class EnumDownloadRequiredNetwork { LocalArea = 1, Carrier = 2, All = -1 };

enum class EnumDownloadServicePauseReason {
    None = 0,
    NetworkUnreachable = 1,
    CannotDownloadUnderCarraierNetwork = 2,
    DiskSpaceNotEnough = 4,
};
ENUM_NAMES(EnumDownloadServicePauseReason, None, NetworkUnreachable, CannotDownloadUnderCarraierNetwork,
           DiskSpaceNotEnough)

// It is paused while there is any reason to be: what runs goes on, and nothing new starts.
class DownloadServiceState {
public:
    bool IsRunning() const { return mPausedReason == 0; }
    bool HasPauseReason(EnumDownloadServicePauseReason reason) const {
        return mPausedReason & static_cast<int>(reason);
    }
    void SetPauseReason(EnumDownloadServicePauseReason reason, bool isSet) {
        mPausedReason = (mPausedReason & ~static_cast<int>(reason)) | (isSet ? static_cast<int>(reason) : 0);
    }

private:
    int mPausedReason = 0;
};

class DownloadService {
public:
    static void Update();  // each frame, after the systems'

    // ---- asking for files ----

    // A file that is there already is told before this returns. When its callback asks for the next such file, that one is
    // told as soon as the callback has returned.
    static void Download(const Ref<DownloadJobDescriptor>& job, EnumGroupPriority group,
                         const DownloadCallback& success = nullptr, const DownloadCallback& failure = nullptr);
    // The same, with a handle that withdraws the callbacks; an empty one when the file is there already.
    static Disposable SendDownloadRequest(const Ref<DownloadJobDescriptor>& job, EnumGroupPriority group,
                                          const DownloadCallback& success, const DownloadCallback& failure = nullptr);
    static void CancelDownloadCallback(DownloadJob job, EnumGroupPriority group, const DownloadCallback& success,
                                       const DownloadCallback& failure);
    static DownloadJobSink& GetSink(EnumGroupPriority group);  // for many jobs at once; the next update starts them
    // A player asks again: what failed for want of a network is tried anew.
    static void ForgetNetworkFailure(const std::string& localPath);

    // A file that turned out to be no good: it goes, and its path can be downloaded anew.
    static void DeleteDownloaded(const std::string& localPath);

    // ---- what is known ----

    static bool IsDownloaded(const std::string& localPath);
    static const DownloadJobResult& GetDownloadResult(const std::string& localPath);
    static size_t GetSucceedJobCount();
    static size_t GetFailedJobCount();
    static const std::set<std::string>& GetFailedJobs();
    static size_t GetRunningJobCount(EnumGroupPriority group);
    static std::vector<Ref<IDownloadJobProgress>> GetProgresses();
    static std::vector<Ref<IDownloadJobProgress>> GetProgresses(EnumGroupPriority group);
    static double GetCurrentDownloadSpeed();  // bytes a second

    // ---- limits ----

    static int32_t GetMaxDownloaderCount(EnumGroupPriority group);
    static void SetMaxDownloaderCount(EnumGroupPriority group, int32_t count);
    static std::optional<int32_t> GetDownloadSpeedLimit(EnumGroupPriority group);  // bytes a second; none is no limit
    static void SetDownloadSpeedLimit(EnumGroupPriority group, std::optional<int32_t> limit);

    // ---- network and disk ----

    static const DownloadServiceState& State();
    static Reachability NetworkReachability();
    static EnumDownloadRequiredNetwork RequiredNetwork();
    static void SetRequiredNetwork(EnumDownloadRequiredNetwork network);
    static bool IsDownloadUnderCararierNetworkEnabled();
    static int64_t RequiredDiskFreeSpaceInMegaByte();
    static void SetRequiredDiskFreeSpaceInMegaByte(int64_t required);
    static int64_t DiskFreeSpaceInMegaByte();
    static bool HaveEnoughFreeDiskSpace();
    // One listener each.
    static void SetOnNetworkReachabilityChanged(Callback<Reachability> listener);
    static void SetOnDiskFreeSpaceStateChanged(Callback<bool> listener);

    static DownloadedFileStateChecker& GetDownloadedFileStateChecker();
};
