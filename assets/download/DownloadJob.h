#pragma once
// A file to download: its source, target and checks; the callbacks that wait for it; and the state of each local path
// since the program started.

#include <optional>
#include <set>
#include <unordered_map>

#include "engine/core/Enum.h"
#include "engine/core/SafeAction.h"

// The queues of the download service: a lower one is served first. The player waits for the files in Blocked.
enum class EnumGroupPriority { Blocked = 0, PresentHigh = 1, Present = 2, Background = 3 };
ENUM_NAMES(EnumGroupPriority, Blocked, PresentHigh, Present, Background)
constexpr int downloadGroupCount = 4;

enum class EnumJobUrlSelector { Main = 0, Minor = 1 };

// Checks of the finished file.
class DownloadJobResultChecker {
public:
    void EnableSizeCheck(int64_t size) { FileSize = size; }
    void EnableMd5Check(std::string md5) { FileMd5 = std::move(md5); }
    bool RequiresSize() const { return FileSize.has_value(); }
    bool RequiresMd5() const { return FileMd5.has_value(); }
    bool CheckFileSize(int64_t size) const { return !FileSize || size == *FileSize; }
    bool CheckMd5(std::string_view md5) const { return !FileMd5 || md5 == *FileMd5; }

    std::optional<int64_t> FileSize;
    std::optional<std::string> FileMd5;  // in lower case
};

class DownloadJobDescriptor final : public Counted {
public:
    static constexpr int32_t DefaultPriority = 1000;
    DownloadJobDescriptor(std::string mainUrl, std::string minorUrl, std::string localPath,
                          std::optional<int32_t> priority = {});

    const std::string& Url() const { return UrlSelector == EnumJobUrlSelector::Minor ? mMinorUrl : mMainUrl; }

    const std::string LocalPath;
    const int32_t Priority;  // greater ones first; also its weight when a speed limit is shared
    EnumJobUrlSelector UrlSelector = EnumJobUrlSelector::Main;
    DownloadJobResultChecker ResultChecker;

private:
    const std::string mMainUrl, mMinorUrl;
};
using DownloadJob = Ptr<DownloadJobDescriptor>;
using DownloadCallback = Callback<DownloadJob>;

// The callbacks that wait for a file.
class DownloadCallbackSet {
public:
    void Add(const DownloadCallback& success, const DownloadCallback& failure);
    void Remove(const DownloadCallback& success, const DownloadCallback& failure);
    void Add(const DownloadCallbackSet& others);
    bool IsEmpty() const { return mSuccess.Count() + mFailure.Count() == 0; }
    // The set is emptied before the first call, so that callbacks can be added again meanwhile.
    void Tell(DownloadJob job, bool success);

private:
    SafeAction<DownloadJob> mSuccess, mFailure;
};

// ---- what is known of a local path ----

// Failed: it is about to be tried again; FatalError: it was given up.
enum class EnumDownloaderState { None = 0, Downloading = 1, Downloaded = 2, Failed = 3, FatalError = 4 };

enum class EnumDownloadErrorCode : int32_t;

struct DownloadJobResult {
    EnumDownloaderState State = EnumDownloaderState::None;
    int32_t RetryTimesOnMainCdn = 0, RetryTimesOnMinorCdn = 0;  // failed attempts, until ForgetFailure
    EnumDownloadErrorCode LastErrorCode{};
    std::string LastErrorMessage;  // nothing reads it yet
    double LastErrorTime = 0;      // Clock::RealTime
};

class DownloadJobResultManager {
public:
    // At the first query, a path counts as downloaded if its file exists.
    DownloadJobResult& GetDownloadJobResult(const std::string& localPath);
    EnumDownloaderState GetState(const std::string& localPath) const;
    void SetState(const std::string& localPath, EnumDownloaderState state) { mResults[localPath].State = state; }
    void MarkAsDownloaded(const std::string& localPath);
    DownloadJobResult& MarkAsDownloadFailed(const DownloadJobDescriptor& job, EnumDownloadErrorCode code,
                                            const std::string& message);

    // Allow new attempts for files that failed only because of the network.
    void ForgetNetworkFailures();
    void ForgetNetworkFailure(const std::string& localPath);
    // Only one that may have passed: devices don't report short interruptions, and servers are busy at times.
    void ForgetOldFailure(const std::string& localPath);
    void ForgetFailure(const std::string& localPath);  // whatever it was

    size_t SucceedCount() const { return mSucceeded.size(); }
    size_t FailedCount() const { return mFailed.size(); }
    const std::set<std::string>& FailedJobs() const { return mFailed; }

private:
    std::unordered_map<std::string, DownloadJobResult> mResults;
    std::set<std::string> mSucceeded, mFailed;  // by their last outcome
};
