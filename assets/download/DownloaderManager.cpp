/*
 * Turns a requested job into a checked file on disk and tells the waiting callbacks how it ended.
 * StartJobWithCallbackSet stores the callbacks by local path, and the path's state in mResults
 * decides whether to start a transfer, wait or answer at once. BeginDownload puts a new Downloader
 * into its priority group, which gives it a share of the speed limit, and starts it. The
 * Downloader judges the response and reports back; a failure leads to another BeginDownload or to
 * giving up.
 */
#include "assets/download/DownloaderManager.h"

#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cmath>
#include <cstdio>
#include <cstring>

#include "assets/download/HttpFileDownloader.h"
#include "engine/math/Round.h"
#include "engine/time/Clock.h"

// ---- one transfer ----

Downloader::Downloader(Ref<DownloadJobDescriptor> job)
    : mJob(std::move(job)), mTemporaryPath(mJob->LocalPath + ".tmp") {
    mTransfer = Make<HttpFileDownloader>(mJob->Url(), mTemporaryPath, mJob->ResultChecker.RequiresMd5());
    // What comes without a digest are players' portraits.
    const int64_t maxUnknownSize = mJob->ResultChecker.RequiresMd5() ? 64 << 20 : 5 << 20;
    constexpr int64_t roomForErrors = 64 << 10;  // the page that comes in place of a small file
    // A job that expects 10,000 bytes still gets a limit of 65,536, so an error page of 30,000
    // bytes arrives whole and is judged by its response instead of being cut off as too long.
    mTransfer->MostBytes = std::max(mJob->ResultChecker.FileSize.value_or(maxUnknownSize), roomForErrors);
}

void Downloader::Start() {
    mStartTime = Clock::RealTime();
    const auto onProgress = [this](double now, double total) {
        mDownloadedSize = now;
        mTotalSize = total;
    };
    mTransfer->OnReportDownloadProgress = {this, onProgress};
    mTransfer->OnResponse = {this, &Downloader::OnHttpResponse};
    mTransfer->Send();
}

void Downloader::OnHttpResponse(const HttpResponse& response) {
    const int64_t size = mTransfer->DownloadedFileSize();
    DownloadFailedEventArg failure = JudgeDownload(mJob, response, size, mTransfer->Md5());
    if (failure.ErrorCode == EnumDownloadErrorCode::None) {
        // The temporary file is in the same directory, so the rename replaces an older file in one
        // step.
        if (std::rename(mTemporaryPath.c_str(), mJob->LocalPath.c_str()) == 0) {
            // Without a transfer Dispose does nothing. Otherwise the destructor would later unlink
            // the temporary path, which a newer download of the same file may be using by then.
            mTransfer = nullptr;
            mDownloadedSize = mTotalSize = static_cast<double>(size);
            return OnDownloadSucceed();
        }
        failure.ErrorCode = EnumDownloadErrorCode::DownloaderError_Unhandled;
        failure.ErrorMessage = Format("{0} can't be moved into place: {1}", mTemporaryPath, std::strerror(errno));
    }
    // Has to come before the callback, which may start a retry with the same temporary path: a
    // later unlink would take away the retry's file.
    Dispose();
    OnDownloadFailed(failure);
}

float Downloader::CurrentTotalTimeUseInSec() const { return static_cast<float>(Clock::RealTime() - mStartTime); }

int32_t Downloader::SpeedLimit() const { return mTransfer ? mTransfer->SpeedLimit() : -1; }

void Downloader::SetSpeedLimit(int32_t limit) {
    if (mTransfer) mTransfer->SetSpeedLimit(limit);
}

void Downloader::Dispose() {
    if (!mTransfer) return;
    std::exchange(mTransfer, nullptr)->Dispose();
    unlink(mTemporaryPath.c_str());
}

// ---- the transfers of a group ----

void DownloaderPriorityGroup::AddDownloader(Ref<Downloader> downloader) {
    mRunningDownloaders.push_back(std::move(downloader));
    ShareSpeedLimit();
}

void DownloaderPriorityGroup::RemoveDownloader(const Ref<Downloader>& downloader) {
    std::erase(mRunningDownloaders, downloader);
    ShareSpeedLimit();
}

void DownloaderPriorityGroup::SetDownloadSpeedLimit(std::optional<int32_t> limit) {
    if (mDownloadSpeedLimit == limit) return;
    mDownloadSpeedLimit = limit;
    ShareSpeedLimit();
}

// Weighs each transfer by its priority. A limit of 100,000 with priorities 3 and 1 gives 75,000
// and 25,000. A limit of 5,000 gives 3,750 and 1,250, but the second is raised to 2,000, so the
// sum can exceed the limit.
void DownloaderPriorityGroup::ShareSpeedLimit() {
    constexpr int32_t slowest = 2000;  // bytes a second; below 1000 a transfer counts as stalled
    constexpr int32_t unlimited = -1;
    // A priority of 0 or less counts as 1, so the sum is above 0 whenever there is something to
    // divide.
    const auto weight = [](const Ref<Downloader>& each) {
        return static_cast<float>(std::max(each->JobDescriptor()->Priority, 1));
    };
    float sum = 0;
    for (const Ref<Downloader>& each : mRunningDownloaders) sum += weight(each);
    for (const Ref<Downloader>& each : mRunningDownloaders) {
        const float share = weight(each) / sum * static_cast<float>(mDownloadSpeedLimit.value_or(0));
        each->SetSpeedLimit(mDownloadSpeedLimit ? std::max(Truncate32(std::ceil(share)), slowest) : unlimited);
    }
}

// ---- all of them ----

void DownloaderManager::StartJobWithCallbackSet(const Ref<DownloadJobDescriptor>& job,
                                                const DownloadCallbackSet& callbacks, EnumGroupPriority group) {
    // Stored before the state is looked at, as the branches that answer at once take them from
    // mCallbacks too.
    if (!callbacks.IsEmpty()) mCallbacks[job->LocalPath].Add(callbacks);
    mResults.ForgetOldFailure(job->LocalPath);
    switch (mResults.GetState(job->LocalPath)) {
        case EnumDownloaderState::None: return BeginDownload(job, group);
        case EnumDownloaderState::Downloading:
        case EnumDownloaderState::Failed: return;  // the transfer that runs, or is about to start, calls them
        case EnumDownloaderState::Downloaded: return TellCallbacks(job, /*success=*/true);
        case EnumDownloaderState::FatalError: return TellCallbacks(job, /*success=*/false);
    }
}

void DownloaderManager::CancelJobCallback(DownloadJob job, const DownloadCallback& success,
                                          const DownloadCallback& failure) {
    // The transfer goes on even if nobody waits for it any more.
    const auto waiting = mCallbacks.find(job->LocalPath);
    if (waiting != mCallbacks.end()) waiting->second.Remove(success, failure);
}

void DownloaderManager::TellCallbacks(DownloadJob job, bool success) {
    const Ref<DownloadJobDescriptor> held = job;  // callbacks may drop all others' references
    // The set leaves the map before it is called, so a callback that requests the same path again
    // joins a new set and doesn't change the one being run.
    if (auto waiting = mCallbacks.extract(job->LocalPath)) waiting.mapped().Tell(job, success);
}

void DownloaderManager::BeginDownload(const Ref<DownloadJobDescriptor>& job, EnumGroupPriority group) {
    mResults.SetState(job->LocalPath, EnumDownloaderState::Downloading);
    // The lambdas below keep a raw pointer, because a counted one, stored in the downloader's own
    // callbacks, would keep it alive for good.
    const Ref<Downloader> downloader = Make<Downloader>(job);
    // A downloader leaves its group before the callbacks are called, so that a retry can take its place. It lives on
    // until its own callback has returned.
    downloader->OnDownloadSucceed = {this, [=, this, self = downloader.Raw()] {
                                         GetGroup(group).RemoveDownloader(self);
                                         OnDownloadSuccess(self->JobDescriptor());
                                     }};
    downloader->OnDownloadFailed = {this, [=, this, self = downloader.Raw()](const DownloadFailedEventArg& failure) {
                                        GetGroup(group).RemoveDownloader(self);
                                        OnDownloadFailed(failure, group);
                                    }};
    // Comes before Start so that the transfer already has its speed limit when it is sent.
    GetGroup(group).AddDownloader(downloader);
    downloader->Start();
}

void DownloaderManager::OnDownloadSuccess(DownloadJob job) {
    mResults.MarkAsDownloaded(job->LocalPath);
    mResults.ForgetNetworkFailures();  // there is a network again
    TellCallbacks(job, /*success=*/true);
}

void DownloaderManager::OnDownloadFailed(const DownloadFailedEventArg& failure, EnumGroupPriority group) {
    const Ref<DownloadJobDescriptor>& job = failure.JobDescriptor;
    const EnumRetryAction action =
        CalcRetry(mResults.MarkAsDownloadFailed(*job, failure.ErrorCode, failure.ErrorMessage));
    if (action == EnumRetryAction::FatalErrorWithNoRetry) {
        mResults.SetState(job->LocalPath, EnumDownloaderState::FatalError);
        // The waiting callbacks hear of a failure only when no retry follows.
        TellCallbacks(job, /*success=*/false);
    } else {
        // Has to be set before BeginDownload, since the Downloader asks the job for its Url() when
        // it is constructed.
        job->UrlSelector = action == EnumRetryAction::MinorCdn ? EnumJobUrlSelector::Minor : EnumJobUrlSelector::Main;
        BeginDownload(job, group);
    }
    DownloadFailed(failure, action);
}

// Adds up averages since each start, not momentary speeds: 1,000,000 bytes in 4 seconds and
// 300,000 in 2 make 250,000 + 150,000 = 400,000.
double DownloaderManager::GetCurrentDownloadSpeed() const {
    double speed = 0;
    for (const DownloaderPriorityGroup& group : mGroups)
        for (const Ref<Downloader>& each : group.RunningDownloaders())
            if (const float seconds = each->CurrentTotalTimeUseInSec(); seconds > 0)
                speed += each->ProgressDownloadedSize() / seconds;
    return speed;
}

// Goes through a copy of the list, as RemoveDownloader changes the group's own. The copy also
// keeps each transfer alive for the steps after its removal.
void DownloaderManager::DisposeAllDownloaders() {
    for (DownloaderPriorityGroup& group : mGroups)
        for (const Ref<Downloader>& each : RefList<Downloader>(group.RunningDownloaders())) {
            group.RemoveDownloader(each);
            each->Dispose();
            mResults.SetState(each->JobDescriptor()->LocalPath, EnumDownloaderState::None);
        }
}
