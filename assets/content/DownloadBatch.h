#pragma once
// Combines many downloads: the batch is filled from groups, bundles and pictures, and its progress is counted in bytes.

#include "assets/bundles/AssetBundleLocator.h"
#include "assets/download/DownloadJob.h"

class DownloadJobSink;

// Jobs by their local paths; a later one for the same path replaces the earlier one. Existing files are left out.
class DownloadJobBatch {
public:
    void AddBundleResource(EnumLoaderType loaderType, const std::string& assetBundleName,
                           std::optional<int32_t> priority = {});
    void AddHotImageResource(const std::string& hotImageId, std::optional<int32_t> priority = {});
    // By default each bundle has its group's priority. An unknown group adds nothing.
    void AddBundleGroup(EnumLoaderType loaderType, const std::string& groupName, std::optional<int32_t> priority = {});
    void AddBundleGroup(const AssetBundleGroupLocator& group, std::optional<int32_t> priority = {}) {
        AddBundleGroup(group.LoaderType(), group.GroupName(), priority);
    }
    void AddJob(Ref<DownloadJobDescriptor> job);
    void Clear() { mJobs.Clear(); }

    const OrderedMap<std::string, Ref<DownloadJobDescriptor>>& DownloadJobs() const { return mJobs; }
    // The batch keeps its jobs.
    void TransferTo(DownloadJobSink& sink, const DownloadCallback& success = nullptr,
                    const DownloadCallback& failure = nullptr) const;

private:
    OrderedMap<std::string, Ref<DownloadJobDescriptor>> mJobs;
};

// Fills its batch once.
class AbsDownloadJobProvider : public Counted {
public:
    void Initialize();
    DownloadJobBatch& JobBatch() { return mBatch; }

protected:
    virtual void OnInitialized(DownloadJobBatch& batch) {}

private:
    DownloadJobBatch mBatch;
    bool mInitialized = false;
};

struct DownloadingProgressCalcResult {
    // Nothing reads the counts of unknown size yet.
    int32_t JobCount = 0, UnknownSizeJobCount = 0;
    int32_t DownloadedJobCount = 0, UnknownSizeDownloadedJobCount = 0;
    int64_t TotalFileSize = 0, TotalDownloadedFileSize = 0;  // bytes, of the jobs whose size is known
    bool IsDone = false;

    double JobCountProgress() const;  // only tests call it
    double FileSizeProgress() const { return FileSizeProgressWithAdditionalSize(0); }
    // Includes what the running transfers have received so far.
    int64_t TotalDownloadedFileSizeWithAdditionalSize(int64_t size) const { return TotalDownloadedFileSize + size; }
    double FileSizeProgressWithAdditionalSize(int64_t size) const;
};

class IBatchDownloadControllerListener {
public:
    virtual ~IBatchDownloadControllerListener() = default;
    virtual void OnProgressChanged(const DownloadingProgressCalcResult& progress) = 0;
    virtual void OnDownloadStarted() = 0;
    virtual void OnDownloadStopped() = 0;   // in any case, last
    virtual void OnDownloadFinished() = 0;  // everything of known size was downloaded
    virtual void OnDownloadFailed() {}      // some files couldn't be downloaded
};

class AbsBatchDownloadJobManager : public AbsDownloadJobProvider {
public:
    // The speed limit, in bytes per second (none: no limit), applies to the group while this downloads.
    explicit AbsBatchDownloadJobManager(EnumGroupPriority group, std::optional<int32_t> speedLimitOverride = {})
        : mGroup(group), mSpeedLimit(speedLimitOverride) {}

    bool IsDownloading() const { return mIsDownloading; }
    bool IsDone() const { return mProgress.IsDone; }
    void StartDownload(const Ref<IBatchDownloadControllerListener>& listener);  // may be none; isn't kept alive
    void StopDownload();

    const DownloadingProgressCalcResult& CalcDownloadingProgress();  // counted again after a stop
    const DownloadingProgressCalcResult& ProgressCalcResult() const { return mProgress; }
    int64_t GetRunningJobDownloadedFileSize() const;

private:
    void CountAsDownloaded(const DownloadJobDescriptor& job);
    void OnJobDownloaded(DownloadJob job);
    void OnJobFailed(DownloadJob job);
    void StopIfEnded();

    const EnumGroupPriority mGroup;
    const std::optional<int32_t> mSpeedLimit;
    std::optional<int32_t> mUsualSpeedLimit;
    Weak<IBatchDownloadControllerListener> mListener;
    DownloadingProgressCalcResult mProgress;
    std::set<std::string> mMissingPaths;  // neither downloaded nor given up
    bool mIsDownloading = false, mIsProgressStale = true;
};

// Jobs are added to its batch, or by whole groups.
class BatchGroupAssetDownloadJobManager final : public AbsBatchDownloadJobManager {
public:
    using AbsBatchDownloadJobManager::AbsBatchDownloadJobManager;
    void AddGroup(const AssetBundleGroupLocator& group, std::optional<int32_t> priority = {}) {
        JobBatch().AddBundleGroup(group, priority);
    }
};
