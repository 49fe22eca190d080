/*
 * Gathers download jobs by local path, hands them to the download service as one unit and tells a
 * listener how far they are. StartDownload counts what is on disk, remembers the missing paths and
 * passes the jobs to the group's sink; OnJobDownloaded and OnJobFailed then strike paths off that
 * set. Once the known bytes are complete or no path is missing, StopIfEnded announces the result,
 * and StopDownload withdraws the callbacks and jobs and restores the group's earlier speed limit.
 */
#include "assets/content/DownloadBatch.h"

#include "assets/content/AssetDownloader.h"
#include "assets/content/HotImageDownloader.h"
#include "assets/download/DownloadJobSink.h"
#include "assets/download/DownloadService.h"
#include "assets/download/DownloaderManager.h"
#include "engine/math/Round.h"

// ---- jobs ----

void DownloadJobBatch::AddJob(Ref<DownloadJobDescriptor> job) {
    if (job) mJobs.Set(job->LocalPath, job);
}

void DownloadJobBatch::AddBundleResource(EnumLoaderType loaderType, const std::string& assetBundleName,
                                         std::optional<int32_t> priority) {
    AddJob(AssetDownloaderSpec::CreateJobDescriptorIfNeedDownload(
        loaderType, AssetBundleLocator::Create(assetBundleName), priority));
}

void DownloadJobBatch::AddHotImageResource(const std::string& hotImageId, std::optional<int32_t> priority) {
    AddJob(HotImageSpec::CreateJobDescriptorByIdIfNeedDownload(hotImageId, priority));
}

void DownloadJobBatch::AddBundleGroup(EnumLoaderType loaderType, const std::string& groupName,
                                      std::optional<int32_t> priority) {
    const auto group = AssetBundleLoader::GetGroupConfigByGroupName(loaderType, groupName);
    if (group == nullptr) return;
    for (const std::string& name : group->AssetBundleNames())
        AddBundleResource(loaderType, name, priority.value_or(group->Priority));
}

void DownloadJobBatch::TransferTo(DownloadJobSink& sink, const DownloadCallback& success,
                                  const DownloadCallback& failure) const {
    for (const auto& [path, job] : mJobs) sink.AddJob(job, success, failure);
}

void AbsDownloadJobProvider::Initialize() {
    // The flag is set before the call, so a nested Initialize from OnInitialized does nothing.
    if (!std::exchange(mInitialized, true)) OnInitialized(mBatch);
}

// ---- progress ----

double DownloadingProgressCalcResult::JobCountProgress() const {
    // An empty batch counts as complete. Without the cast 1 of 4 jobs would give 0 instead of
    // 0.25.
    return JobCount == 0 ? 1 : static_cast<double>(DownloadedJobCount) / JobCount;
}

double DownloadingProgressCalcResult::FileSizeProgressWithAdditionalSize(int64_t size) const {
    return TotalFileSize == 0
               ? 1
               : static_cast<double>(TotalDownloadedFileSize + size) / static_cast<double>(TotalFileSize);
}

const DownloadingProgressCalcResult& AbsBatchDownloadJobManager::CalcDownloadingProgress() {
    // While a download runs, the callbacks keep mProgress up to date. Jobs added after a count
    // aren't in it until StopDownload marks it stale.
    if (!std::exchange(mIsProgressStale, false)) return mProgress;
    mProgress = {};
    mMissingPaths.clear();
    for (const auto& [path, job] : JobBatch().DownloadJobs()) {
        const int64_t size = job->ResultChecker.FileSize.value_or(0);
        ++mProgress.JobCount;
        mProgress.TotalFileSize += size;
        if (size < 1) ++mProgress.UnknownSizeJobCount;
        if (DownloadService::IsDownloaded(path))
            CountAsDownloaded(*job);
        else
            mMissingPaths.insert(path);
    }
    // Needed although CountAsDownloaded compares, too: it sees totals that still grow. 100 bytes
    // of 100 look done until a missing file of 50 makes it 100 of 150. An empty batch is done,
    // with 0 of 0.
    mProgress.IsDone = mProgress.TotalDownloadedFileSize == mProgress.TotalFileSize;
    return mProgress;
}

void AbsBatchDownloadJobManager::CountAsDownloaded(const DownloadJobDescriptor& job) {
    const int64_t size = job.ResultChecker.FileSize.value_or(0);
    ++mProgress.DownloadedJobCount;
    mProgress.TotalDownloadedFileSize += size;
    if (size < 1) ++mProgress.UnknownSizeDownloadedJobCount;
    mProgress.IsDone = mProgress.TotalDownloadedFileSize == mProgress.TotalFileSize;
}

int64_t AbsBatchDownloadJobManager::GetRunningJobDownloadedFileSize() const {
    int64_t sum = 0;
    for (const Ref<IDownloadJobProgress>& each : DownloadService::GetProgresses(mGroup)) {
        const DownloadJobDescriptor& job = *each->JobDescriptor();
        // The group may also run jobs of others, and a counted file has left mMissingPaths, so
        // nothing is added twice. Unknown sizes are skipped because TotalFileSize lacks them.
        if (job.ResultChecker.FileSize.value_or(0) > 0 && mMissingPaths.contains(job.LocalPath))
            sum += Truncate64(each->ProgressDownloadedSize());
    }
    return sum;
}

// ---- downloading ----

void AbsBatchDownloadJobManager::StartDownload(const Ref<IBatchDownloadControllerListener>& listener) {
    if (std::exchange(mIsDownloading, true)) return;
    mListener = listener;
    mUsualSpeedLimit = DownloadService::GetDownloadSpeedLimit(mGroup);
    DownloadService::SetDownloadSpeedLimit(mGroup, mSpeedLimit);
    // The missing paths must be known before the jobs are handed over, since both callbacks ignore
    // a path that isn't among them.
    CalcDownloadingProgress();
    for (const std::string& path : mMissingPaths) DownloadService::ForgetFailure(path);
    JobBatch().TransferTo(DownloadService::GetSink(mGroup), {this, &AbsBatchDownloadJobManager::OnJobDownloaded},
                          {this, &AbsBatchDownloadJobManager::OnJobFailed});
    if (listener) {
        listener->OnDownloadStarted();
        listener->OnProgressChanged(mProgress);
    }
    // With an empty batch, or everything on disk, there is nothing to wait for, so the download
    // ends here.
    StopIfEnded();
}

void AbsBatchDownloadJobManager::OnJobDownloaded(DownloadJob job) {
    if (mMissingPaths.erase(job->LocalPath) == 0) return;
    // The size is taken from the batch's own descriptor, which the total was summed from, so the
    // two sums can meet exactly.
    CountAsDownloaded(*JobBatch().DownloadJobs().Get(job->LocalPath));
    if (const auto listener = mListener.Lock()) listener->OnProgressChanged(mProgress);
    StopIfEnded();
}

void AbsBatchDownloadJobManager::OnJobFailed(DownloadJob job) {
    if (mMissingPaths.erase(job->LocalPath) > 0) StopIfEnded();
}

void AbsBatchDownloadJobManager::StopIfEnded() {
    // A failed file doesn't end the download while others are missing and the known bytes are
    // incomplete.
    if (!mIsDownloading || (!IsDone() && !mMissingPaths.empty())) return;
    const auto listener = mListener.Lock();
    if (listener && IsDone())
        listener->OnDownloadFinished();
    else if (listener)
        listener->OnDownloadFailed();
    StopDownload();
}

// Jobs that others have requested in the same group stay.
void AbsBatchDownloadJobManager::StopDownload() {
    mIsProgressStale = true;
    if (!std::exchange(mIsDownloading, false)) return;
    std::set<const DownloadJobDescriptor*> jobs;
    for (const auto& [path, job] : JobBatch().DownloadJobs()) {
        jobs.insert(job.Raw());
        DownloadService::CancelDownloadCallback(job, mGroup, {this, &AbsBatchDownloadJobManager::OnJobDownloaded},
                                                {this, &AbsBatchDownloadJobManager::OnJobFailed});
    }
    DownloadService::GetSink(mGroup).RemoveJobs(jobs);
    DownloadService::SetDownloadSpeedLimit(mGroup, mUsualSpeedLimit);
    // The listener is taken out before it is called, so one that starts a new download from
    // OnDownloadStopped isn't erased afterwards.
    if (const auto listener = std::exchange(mListener, {}).Lock()) listener->OnDownloadStopped();
}
