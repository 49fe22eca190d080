#pragma once
// Every download goes through this service. Jobs wait in four groups; a group starts its jobs only while no earlier
// group has a running transfer. Everything happens in the main thread.
//
//   DownloadService::Download(job, EnumGroupPriority::Present, {this, &HeroView::OnPicture});
//
// Requests for the same path share one transfer. A failed one is repeated according to the table of errors; callbacks
// are called only at the end.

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

// The service is paused while there is at least one reason: running transfers continue, and no new ones start.
class DownloadServiceState {
public:
    bool IsRunning() const { return mPauseReasons == 0; }
    bool HasPauseReason(EnumDownloadServicePauseReason reason) const {
        return mPauseReasons & static_cast<int>(reason);
    }
    void SetPauseReason(EnumDownloadServicePauseReason reason, bool isSet) {
        mPauseReasons = (mPauseReasons & ~static_cast<int>(reason)) | (isSet ? static_cast<int>(reason) : 0);
    }

private:
    int mPauseReasons = 0;
};

class DownloadService {
public:
    static void Update();  // each frame, after the systems'

    // ---- asking for files ----

    // If the file exists already, the callback is called before this returns. If that callback requests another
    // existing file, its callback is called right after the first one has returned.
    static void Download(const Ref<DownloadJobDescriptor>& job, EnumGroupPriority group,
                         const DownloadCallback& success = nullptr, const DownloadCallback& failure = nullptr);
    // The same, with a handle that cancels the callbacks; the handle is empty if the file exists already.
    static Disposable SendDownloadRequest(const Ref<DownloadJobDescriptor>& job, EnumGroupPriority group,
                                          const DownloadCallback& success, const DownloadCallback& failure = nullptr);
    static void CancelDownloadCallback(DownloadJob job, EnumGroupPriority group, const DownloadCallback& success,
                                       const DownloadCallback& failure);
    static DownloadJobSink& GetSink(EnumGroupPriority group);  // for many jobs at once; the next update starts them
    // For requests by the player: a file that was given up is tried again.
    static void ForgetFailure(const std::string& localPath);

    // For files that turn out to be invalid: deletes the file, so that it can be downloaded again.
    static void DeleteDownloaded(const std::string& localPath);

    // ---- what is known ----

    static bool IsDownloaded(const std::string& localPath);
    static const DownloadJobResult& GetDownloadResult(const std::string& localPath);
    static size_t GetSucceedJobCount();
    static size_t GetFailedJobCount();
    static const std::set<std::string>& GetFailedJobs();  // nobody calls it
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
    static void SetRequiredNetwork(EnumDownloadRequiredNetwork network);  // only tests call it
    static bool IsDownloadUnderCararierNetworkEnabled();
    static int64_t RequiredDiskFreeSpaceInMegaByte();
    static void SetRequiredDiskFreeSpaceInMegaByte(int64_t required);
    static int64_t DiskFreeSpaceInMegaByte();
    static bool HaveEnoughFreeDiskSpace();
    // One listener each.
    static void SetOnNetworkReachabilityChanged(Callback<Reachability> listener);  // nobody calls it
    static void SetOnDiskFreeSpaceStateChanged(Callback<bool> listener);

    static DownloadedFileStateChecker& GetDownloadedFileStateChecker();
};
