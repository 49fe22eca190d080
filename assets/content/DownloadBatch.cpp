#include "assets/content/DownloadBatch.h"

#include "assets/content/AssetDownloader.h"
#include "assets/content/HotImageDownloader.h"
#include "assets/download/DownloadJobSink.h"
#include "assets/download/DownloadService.h"
#include "assets/download/DownloaderManager.h"
#include "engine/math/Round.h"

// ---- jobs ----

void DownloadJobBatch::AddJob(Ref<DownloadJobDescriptor> job) {
    if (job) mDownloadJobs.Set(job->LocalPath, job);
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
    for (const auto& [path, job] : mDownloadJobs) sink.AddJob(job, success, failure);
}

void AbsDownloadJobProvider::Initialize() {
    if (!std::exchange(mInitialized, true)) OnInitialized(mDownloadJobBatch);
}

// ---- progress ----

double DownloadingProgressCalcResult::JobCountProgress() const {
    return JobCount == 0 ? 1 : static_cast<double>(DownloadedJobCount) / JobCount;
}

double DownloadingProgressCalcResult::FileSizeProgressWithAdditionalSize(int64_t size) const {
    return TotalFileSize == 0
               ? 1
               : static_cast<double>(TotalDownloadedFileSize + size) / static_cast<double>(TotalFileSize);
}

const DownloadingProgressCalcResult& AbsBatchDownloadJobManager::CalcDownloadingProgress() {
    if (!std::exchange(mNeedCalcJobsProgress, false)) return mProgressCalcResult;
    mProgressCalcResult = {};
    mNeedToDownloadJobFileLocalPathSet.clear();
    for (const auto& [path, job] : JobBatch().DownloadJobs()) {
        const int64_t size = job->ResultChecker.FileSize.value_or(0);
        ++mProgressCalcResult.JobCount;
        mProgressCalcResult.TotalFileSize += size;
        mProgressCalcResult.UnknownSizeJobCount += size < 1;
        if (DownloadService::IsDownloaded(path))
            CountAsDownloaded(*job);
        else
            mNeedToDownloadJobFileLocalPathSet.insert(path);
    }
    mProgressCalcResult.IsDone = mProgressCalcResult.TotalDownloadedFileSize == mProgressCalcResult.TotalFileSize;
    return mProgressCalcResult;
}

void AbsBatchDownloadJobManager::CountAsDownloaded(const DownloadJobDescriptor& job) {
    const int64_t size = job.ResultChecker.FileSize.value_or(0);
    ++mProgressCalcResult.DownloadedJobCount;
    mProgressCalcResult.TotalDownloadedFileSize += size;
    mProgressCalcResult.UnknownSizeDownloadedJobCount += size < 1;
    mProgressCalcResult.IsDone = mProgressCalcResult.TotalDownloadedFileSize == mProgressCalcResult.TotalFileSize;
}

int64_t AbsBatchDownloadJobManager::GetRunningJobDownloadedFileSize() const {
    int64_t sum = 0;
    for (const Ref<IDownloadJobProgress>& each : DownloadService::GetProgresses(mTargetJobGroup)) {
        const DownloadJobDescriptor& job = *each->JobDescriptor();
        if (job.ResultChecker.FileSize.value_or(0) > 0 && mNeedToDownloadJobFileLocalPathSet.contains(job.LocalPath))
            sum += Truncate64(each->ProgressDownloadedSize());
    }
    return sum;
}

// ---- downloading ----

void AbsBatchDownloadJobManager::StartDownload(const Ref<IBatchDownloadControllerListener>& listener) {
    if (std::exchange(mIsDownloading, true)) return;
    mDownloadControllerListener = listener;
    mUsualSpeedLimit = DownloadService::GetDownloadSpeedLimit(mTargetJobGroup);
    DownloadService::SetDownloadSpeedLimit(mTargetJobGroup, mDownloadSpeedLimitOverride);
    CalcDownloadingProgress();
    for (const std::string& path : mNeedToDownloadJobFileLocalPathSet) DownloadService::ForgetFailure(path);
    JobBatch().TransferTo(DownloadService::GetSink(mTargetJobGroup),
                          {this, &AbsBatchDownloadJobManager::OnJobDownloaded},
                          {this, &AbsBatchDownloadJobManager::OnJobFailed});
    if (listener) {
        listener->OnDownloadStarted();
        listener->OnProgressChanged(mProgressCalcResult);
    }
    StopIfEnded();
}

void AbsBatchDownloadJobManager::OnJobDownloaded(DownloadJob job) {
    if (mNeedToDownloadJobFileLocalPathSet.erase(job->LocalPath) == 0) return;
    CountAsDownloaded(*JobBatch().DownloadJobs().Get(job->LocalPath));
    if (const auto listener = mDownloadControllerListener.Lock()) listener->OnProgressChanged(mProgressCalcResult);
    StopIfEnded();
}

void AbsBatchDownloadJobManager::OnJobFailed(DownloadJob job) {
    if (mNeedToDownloadJobFileLocalPathSet.erase(job->LocalPath) > 0) StopIfEnded();
}

void AbsBatchDownloadJobManager::StopIfEnded() {
    if (!mIsDownloading || (!IsDone() && !mNeedToDownloadJobFileLocalPathSet.empty())) return;
    if (const auto listener = mDownloadControllerListener.Lock())
        IsDone() ? listener->OnDownloadFinished() : listener->OnDownloadFailed();
    StopDownload();
}

// Jobs that others have requested in the same group stay.
void AbsBatchDownloadJobManager::StopDownload() {
    mNeedCalcJobsProgress = true;
    if (!std::exchange(mIsDownloading, false)) return;
    std::set<const DownloadJobDescriptor*> jobs;
    for (const auto& [path, job] : JobBatch().DownloadJobs()) {
        jobs.insert(job.Raw());
        DownloadService::CancelDownloadCallback(job, mTargetJobGroup,
                                                {this, &AbsBatchDownloadJobManager::OnJobDownloaded},
                                                {this, &AbsBatchDownloadJobManager::OnJobFailed});
    }
    DownloadService::GetSink(mTargetJobGroup).RemoveJobs(jobs);
    DownloadService::SetDownloadSpeedLimit(mTargetJobGroup, mUsualSpeedLimit);
    if (const auto listener = std::exchange(mDownloadControllerListener, {}).Lock()) listener->OnDownloadStopped();
}
