#pragma once
// The running transfers: one for each local path, however many have requested it. Each priority group has a maximum
// number of transfers and a shared speed limit.

#include <array>

#include "assets/download/DownloadErrors.h"

class HttpFileDownloader;

// A transfer as progress displays see it.
class IDownloadJobProgress {
public:
    virtual ~IDownloadJobProgress() = default;
    virtual DownloadJob JobDescriptor() const = 0;
    virtual double ProgressDownloadedSize() const = 0;  // bytes
    virtual double ProgressTotalSize() const = 0;
    virtual float CurrentTotalTimeUseInSec() const = 0;
};

// Downloads one file to a temporary place, checks it, and moves it to its path.
class Downloader final : public Counted, public IDownloadJobProgress {
public:
    explicit Downloader(Ref<DownloadJobDescriptor> job);
    ~Downloader() override { Dispose(); }

    DownloadJob JobDescriptor() const override { return mJob; }
    double ProgressDownloadedSize() const override { return mDownloadedSize; }
    double ProgressTotalSize() const override { return mTotalSize; }
    float CurrentTotalTimeUseInSec() const override;

    Callback<> OnDownloadSucceed;
    Callback<DownloadFailedEventArg> OnDownloadFailed;

    void Start();
    int32_t SpeedLimit() const;
    void SetSpeedLimit(int32_t limit);
    void Dispose();  // deletes the partial file

private:
    void OnHttpResponse(const HttpResponse& response);

    const Ref<DownloadJobDescriptor> mJob;
    const std::string mTemporaryPath;
    Ref<HttpFileDownloader> mTransfer;
    double mDownloadedSize = 0, mTotalSize = 0;
    double mStartTime = 0;
};

class DownloaderPriorityGroup {
public:
    int32_t MaxDownloaderCount = 1;  // lowering it doesn't stop running transfers

    bool HasFreeDownloader() const { return static_cast<int32_t>(mRunningDownloaders.size()) < MaxDownloaderCount; }
    const RefList<Downloader>& RunningDownloaders() const { return mRunningDownloaders; }
    void AddDownloader(Ref<Downloader> downloader);
    void RemoveDownloader(const Ref<Downloader>& downloader);

    // Bytes per second, distributed by the jobs' priorities; none: no limit.
    std::optional<int32_t> DownloadSpeedLimit() const { return mDownloadSpeedLimit; }
    void SetDownloadSpeedLimit(std::optional<int32_t> limit);

private:
    void ShareSpeedLimit();

    RefList<Downloader> mRunningDownloaders;
    std::optional<int32_t> mDownloadSpeedLimit;
};

class DownloaderManager final : public Counted {
public:
    Callback<DownloadFailedEventArg, EnumRetryAction> DownloadFailed;  // called for each failed attempt

    // Starts the job's transfer, or adds its callbacks to the running one. A path that was given up fails at
    // once, but is tried again some seconds later if the reason may have passed.
    void StartJobWithCallbackSet(const Ref<DownloadJobDescriptor>& job, const DownloadCallbackSet& callbacks,
                                 EnumGroupPriority group);
    void CancelJobCallback(DownloadJob job, const DownloadCallback& success, const DownloadCallback& failure);

    DownloaderPriorityGroup& GetGroup(EnumGroupPriority group) { return mGroups.at(static_cast<size_t>(group)); }
    DownloadJobResultManager& Results() { return mResults; }
    double GetCurrentDownloadSpeed() const;  // bytes a second
    void DisposeAllDownloaders();            // no callbacks; the paths can be requested again; only tests call it

private:
    void BeginDownload(const Ref<DownloadJobDescriptor>& job, EnumGroupPriority group);
    void OnDownloadSuccess(DownloadJob job);
    void OnDownloadFailed(const DownloadFailedEventArg& failure, EnumGroupPriority group);
    void TellCallbacks(DownloadJob job, bool success);

    DownloadJobResultManager mResults;
    std::array<DownloaderPriorityGroup, downloadGroupCount> mGroups;
    std::unordered_map<std::string, DownloadCallbackSet> mCallbacks;  // by local path
};
