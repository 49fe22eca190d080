#pragma once
// The transfers that run: one for each local path, however many ask for it. Each priority group has a limit of running
// ones and a speed that they share.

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

// Downloads one file beside its place, checks it, and moves it there.
class Downloader final : public Counted, public IDownloadJobProgress {
public:
    explicit Downloader(Ref<DownloadJobDescriptor> job);
    ~Downloader() override { Dispose(); }

    DownloadJob JobDescriptor() const override { return mJob; }
    double ProgressDownloadedSize() const override { return mProgressDownloadedSize; }
    double ProgressTotalSize() const override { return mProgressTotalSize; }
    float CurrentTotalTimeUseInSec() const override;

    Callback<> OnDownloadSucceed;
    Callback<DownloadFailedEventArg> OnDownloadFailed;

    void Start();
    int32_t SpeedLimit() const;
    void SetSpeedLimit(int32_t limit);
    void Dispose();  // what came of an unfinished file goes

private:
    void OnHttpResponse(const HttpResponse& response);

    const Ref<DownloadJobDescriptor> mJob;
    const std::string mTempLocalFilePath;
    Ref<HttpFileDownloader> mInternalDownloader;
    double mProgressDownloadedSize = 0, mProgressTotalSize = 0;
    double mDownloadStartTime = 0;
};

class DownloaderPriorityGroup {
public:
    int32_t MaxDownloaderCount = 1;  // a lower one stops nothing that runs

    bool HasFreeDownloader() const { return static_cast<int32_t>(mRunningDownloaders.size()) < MaxDownloaderCount; }
    const RefList<Downloader>& RunningDownloaders() const { return mRunningDownloaders; }
    void AddDownloader(Ref<Downloader> downloader);
    void RemoveDownloader(const Ref<Downloader>& downloader);

    // Bytes a second, shared by the priorities of the jobs; none is no limit.
    std::optional<int32_t> DownloadSpeedLimit() const { return mDownloadSpeedLimit; }
    void SetDownloadSpeedLimit(std::optional<int32_t> limit);

private:
    void ResignSpeedLimit();

    RefList<Downloader> mRunningDownloaders;
    std::optional<int32_t> mDownloadSpeedLimit;
};

class DownloaderManager final : public Counted {
public:
    Callback<DownloadFailedEventArg, EnumRetryAction> DownloadFailed;  // hears of each failed attempt

    // Starts the job's transfer, or lets its callbacks wait for the one that runs. A path that was given up fails at once.
    void StartJobWithCallbackSet(const Ref<DownloadJobDescriptor>& job, const DownloadCallbackSet& callbacks,
                                 EnumGroupPriority group);
    void CancelJobCallback(DownloadJob job, const DownloadCallback& success, const DownloadCallback& failure);

    DownloaderPriorityGroup& GetGroup(EnumGroupPriority group) { return mGroups.at(static_cast<size_t>(group)); }
    DownloadJobResultManager& Results() { return mResults; }
    double GetCurrentDownloadSpeed() const;  // bytes a second
    void DisposeAllDownloaders();            // nobody is told; their paths can be asked for anew

private:
    void OnBeginDownload(const Ref<DownloadJobDescriptor>& job, EnumGroupPriority group);
    void OnDownloadSuccess(DownloadJob job);
    void OnDownloadFailed(const DownloadFailedEventArg& failure, EnumGroupPriority group);
    void TellCallbacks(DownloadJob job, bool success);

    DownloadJobResultManager mResults;
    std::array<DownloaderPriorityGroup, downloadGroupCount> mGroups;
    std::unordered_map<std::string, DownloadCallbackSet> mCallbacks;  // by local path
};
