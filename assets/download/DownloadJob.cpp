/*
 * Keeps the last outcome and the number of failed attempts for each local path, and holds the
 * callbacks that wait for a file. The first query of an unknown path looks at the disk; from then
 * on its entry in mResults answers. Failures are counted per content server, and the Forget
 * methods put a file that was given up back to the start, if its error allows it.
 */
#include "assets/download/DownloadJob.h"

#include "assets/download/DownloadErrors.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"

DownloadJobDescriptor::DownloadJobDescriptor(std::string mainUrl, std::string minorUrl, std::string localPath,
                                             std::optional<int32_t> priority)
    : LocalPath(std::move(localPath)),
      Priority(priority.value_or(DefaultPriority)),
      mMainUrl(std::move(mainUrl)),
      mMinorUrl(std::move(minorUrl)) {}

// ---- who waits for a file ----

void DownloadCallbackSet::Add(const DownloadCallback& success, const DownloadCallback& failure) {
    mSuccess.AddListener(success);
    mFailure.AddListener(failure);
}

void DownloadCallbackSet::Remove(const DownloadCallback& success, const DownloadCallback& failure) {
    mSuccess.RemoveListener(success);
    mFailure.RemoveListener(failure);
}

void DownloadCallbackSet::Add(const DownloadCallbackSet& others) {
    mSuccess.AddListeners(others.mSuccess);
    mFailure.AddListeners(others.mFailure);
}

void DownloadCallbackSet::Tell(DownloadJob job, bool success) {
    const DownloadCallbackSet callbacks = std::exchange(*this, {});
    (success ? callbacks.mSuccess : callbacks.mFailure).InvokeGuarded("a download's end", job);
}

// ---- what is known of a local path ----

DownloadJobResult& DownloadJobResultManager::GetDownloadJobResult(const std::string& localPath) {
    const auto found = mResults.find(localPath);
    if (found != mResults.end()) return found->second;
    // Without a file, the next line creates an entry with state None, so the disk isn't asked
    // again for this path. References into mResults stay valid when other paths are added.
    if (Files::Exists(localPath)) MarkAsDownloaded(localPath);
    return mResults[localPath];
}

// Neither creates an entry nor looks at the disk: a path without an entry gives None even if its
// file exists.
EnumDownloaderState DownloadJobResultManager::GetState(const std::string& localPath) const {
    const auto found = mResults.find(localPath);
    return found == mResults.end() ? EnumDownloaderState::None : found->second.State;
}

void DownloadJobResultManager::MarkAsDownloaded(const std::string& localPath) {
    SetState(localPath, EnumDownloaderState::Downloaded);
    mSucceeded.insert(localPath);
    mFailed.erase(localPath);
}

DownloadJobResult& DownloadJobResultManager::MarkAsDownloadFailed(const DownloadJobDescriptor& job,
                                                                  EnumDownloadErrorCode code,
                                                                  const std::string& message) {
    DownloadJobResult& result = mResults[job.LocalPath];
    result.State = EnumDownloaderState::Failed;
    result.LastErrorCode = code;
    result.LastErrorMessage = message;
    result.LastErrorTime = Clock::RealTime();
    // The selector must still name the server that failed. CalcRetry compares these counts with
    // its limits, so they go up before it is asked.
    if (job.UrlSelector == EnumJobUrlSelector::Minor)
        ++result.RetryTimesOnMinorCdn;
    else
        ++result.RetryTimesOnMainCdn;
    mSucceeded.erase(job.LocalPath);
    mFailed.insert(job.LocalPath);
    return result;
}

void DownloadJobResultManager::ForgetNetworkFailures() {
    // ForgetFailure must leave mFailed alone, as erasing the path would invalidate this loop's
    // iterator. A forgotten failure therefore still counts in FailedCount until the file is
    // downloaded.
    for (const std::string& path : mFailed) ForgetNetworkFailure(path);
}

void DownloadJobResultManager::ForgetOldFailure(const std::string& localPath) {
    constexpr double oldAfterSeconds = 10;
    const auto found = mResults.find(localPath);
    // A failure at 100 s can be forgotten from 110 s on. Without any failure the code is None,
    // whose row says Never.
    if (found != mResults.end() &&
        GetErrorCodeDefine(found->second.LastErrorCode).TriedAgain != EnumTriedAgain::Never &&
        Clock::RealTime() - found->second.LastErrorTime >= oldAfterSeconds)
        ForgetFailure(localPath);
}

void DownloadJobResultManager::ForgetNetworkFailure(const std::string& localPath) {
    const auto found = mResults.find(localPath);
    if (found != mResults.end() &&
        GetErrorCodeDefine(found->second.LastErrorCode).TriedAgain == EnumTriedAgain::WithNetwork)
        ForgetFailure(localPath);
}

void DownloadJobResultManager::ForgetFailure(const std::string& localPath) {
    const auto found = mResults.find(localPath);
    // A path in state Failed is still being retried, so it keeps its counts.
    if (found == mResults.end() || found->second.State != EnumDownloaderState::FatalError) return;
    DownloadJobResult& result = found->second;
    result.State = EnumDownloaderState::None;
    // If they stayed at 3 and 1, for example, the next Curl_PARTIAL_FILE would end the download
    // without a retry.
    result.RetryTimesOnMainCdn = result.RetryTimesOnMinorCdn = 0;
}
