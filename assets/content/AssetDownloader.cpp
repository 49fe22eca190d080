/*
 * Decides which bundles have to be fetched, describes each fetch as a job and hands it to
 * DownloadService. A bundle needs a job when its location is Remote and its file isn't there; both
 * the single and the group functions build on that one test. The Ensure functions start downloads
 * and report at once whether anything was lacking, while the Download functions return a handle
 * for the request. Several files of a group are tied together by a GroupRequest, which reports
 * their common end once.
 */
#include "assets/content/AssetDownloader.h"

#include "assets/content/DownloadContentCategorySpec.h"
#include "assets/download/DownloadService.h"

namespace {

using Jobs = RefList<DownloadJobDescriptor>;

// A request for several files.
class GroupRequest final : public Counted {
public:
    // Expects at least one job: with an empty list no file could ever arrive to trigger the
    // callback. DownloadGroup handles that case itself.
    GroupRequest(Jobs jobs, Callback<> downloaded, Callback<> failed)
        : mMissing(std::move(jobs)), mDownloaded(std::move(downloaded)), mFailed(std::move(failed)) {}

    // The handle holds a reference to the request, which keeps it alive after the caller's own
    // reference from Make is gone.
    Disposable Send() {
        Disposable handle(Callback<>([request = Ref(this)] { request->Dispose(); }));
        // A copy: a file that has come meanwhile, or that fails at once, changes the list during this loop.
        for (const Ref<DownloadJobDescriptor>& job : Jobs(mMissing))
            DownloadService::Download(job, EnumGroupPriority::Present, {this, &GroupRequest::OnDownloaded},
                                      {this, &GroupRequest::OnFailed});
        return handle;
    }

private:
    void Dispose() {
        // The list is emptied before the first cancellation, so a second Dispose finds nothing to
        // do. The callbacks named here must be the same as those given in Send, as they tell the
        // service whose interest ends.
        for (const Ref<DownloadJobDescriptor>& job : std::exchange(mMissing, {}))
            DownloadService::CancelDownloadCallback(
                job, EnumGroupPriority::Present, {this, &GroupRequest::OnDownloaded}, {this, &GroupRequest::OnFailed});
    }
    // The job may be another caller's, for the same file.
    void OnDownloaded(DownloadJob job) {
        // Compared by path, because the descriptor that arrives needn't be the one this request
        // sent.
        const size_t removed = std::erase_if(
            mMissing, [&](const Ref<DownloadJobDescriptor>& each) { return each->LocalPath == job->LocalPath; });
        // With three files the list shrinks from 3 to 2 to 1 to 0, and the callback runs at the
        // third. Without the test of removed, a file that arrives after a failure or a
        // cancellation would find the list empty and report success.
        if (removed > 0 && mMissing.empty()) mDownloaded();
    }
    void OnFailed(DownloadJob) {
        if (mMissing.empty()) return;  // only the first failure is reported
        // Comes before the callback: the other files are given up and the list is empty by the
        // time the caller hears of the failure and perhaps starts anew.
        Dispose();
        mFailed();
    }

    // The files still awaited. Empty means that the request is over, whether complete, failed or
    // cancelled.
    Jobs mMissing;
    const Callback<> mDownloaded, mFailed;
};

// Gives null both for an unknown group and for one that isn't remote, so callers need a single
// check.
Ptr<const AssetBundleGroupConfig> RemoteGroup(EnumLoaderType loaderType, const std::string& groupName) {
    const auto group = AssetBundleLoader::GetGroupConfigByGroupName(loaderType, groupName);
    return group != nullptr && group->Location == EnumAssetBundleLocation::Remote ? group : nullptr;
}

// Of ten bundles with seven already here, three jobs result. A priority from the caller, even 0,
// replaces the group's own for all of them.
Jobs MissingBundles(EnumLoaderType loaderType, const AssetBundleGroupConfig& group, std::optional<int32_t> priority) {
    Jobs jobs;
    for (const std::string& name : group.AssetBundleNames()) {
        if (Ref<DownloadJobDescriptor> job = AssetDownloaderSpec::CreateJobDescriptorIfNeedDownload(
                loaderType, AssetBundleLocator::Create(name), priority.value_or(group.Priority)))
            jobs.push_back(std::move(job));
    }
    return jobs;
}

}  // namespace

// On the servers a bundle is named by its digest alone.
Ref<DownloadJobDescriptor> AssetDownloaderSpec::CreateJobDescriptor(EnumLoaderType loaderType,
                                                                    const AssetBundleLocator& locator,
                                                                    std::optional<int32_t> priority) {
    // Serves twice: as the file's name on the server and as the MD5 that the received content must
    // have.
    const std::string digest = AssetBundleLoader::GetDigestByAssetBundleName(loaderType, locator);
    const int32_t size = AssetBundleLoader::GetAssetBundleSize(loaderType, locator);
    Ref<DownloadJobDescriptor> job =
        DownloadContentCategorySpec::GetSpec(loaderType)
            .CreateJob(digest, LoaderConfig::GetTheRemoteBundlesCachePath(loaderType, locator), priority);
    job->ResultChecker.EnableMd5Check(digest);
    // A size of 0 or less is taken as not known; then the digest alone decides.
    if (size > 0) job->ResultChecker.EnableSizeCheck(size);
    return job;
}

Ref<DownloadJobDescriptor> AssetDownloaderSpec::CreateJobDescriptorIfNeedDownload(EnumLoaderType loaderType,
                                                                                  const AssetBundleLocator& locator,
                                                                                  std::optional<int32_t> priority) {
    if (!AssetDownloader::NeedDownload(loaderType, locator)) return nullptr;
    return CreateJobDescriptor(loaderType, locator, priority);
}

// ---- bundles ----

bool AssetDownloader::IsRemoteAsset(EnumLoaderType loaderType, const AssetBundleLocator& locator) {
    // Any other location, Undefined included, counts as not remote, so nothing is requested for
    // it.
    return AssetBundleLoader::GetAssetBundleLocation(loaderType, locator) == EnumAssetBundleLocation::Remote;
}

bool AssetDownloader::NeedDownload(EnumLoaderType loaderType, const AssetBundleLocator& locator) {
    // The file is looked for only if the bundle is remote.
    return IsRemoteAsset(loaderType, locator) && !AssetBundleLoader::IsAssetBundleExist(loaderType, locator);
}

bool AssetDownloader::EnsureDownload(EnumLoaderType loaderType, const AssetBundleLocator& locator) {
    const Ref<DownloadJobDescriptor> job = AssetDownloaderSpec::CreateJobDescriptorIfNeedDownload(loaderType, locator);
    if (job) DownloadService::Download(job, EnumGroupPriority::Present);
    // No job also results for a bundle that isn't remote, so that gives true as well.
    return !job;
}

Disposable AssetDownloader::Download(EnumLoaderType loaderType, const AssetBundleLocator& locator,
                                     const Callback<EnumLoaderType, AssetBundleLocator>& downloaded,
                                     const Callback<>& failed) {
    // The lambdas copy the locator and the callbacks, since the request outlives this call and the
    // caller's arguments.
    if (Ref<DownloadJobDescriptor> job = AssetDownloaderSpec::CreateJobDescriptorIfNeedDownload(loaderType, locator))
        return DownloadService::SendDownloadRequest(
            job, EnumGroupPriority::Present, [=] { downloaded(loaderType, locator); }, [=] { failed(); });
    downloaded(loaderType, locator);
    return {};
}

// ---- groups ----

bool AssetDownloader::NeedDownloadGroup(EnumLoaderType loaderType, const std::string& groupName) {
    const auto group = RemoteGroup(loaderType, groupName);
    // Builds the jobs merely to see whether there are any, so the cost grows with the number of
    // bundles in the group.
    return group != nullptr && !MissingBundles(loaderType, *group, {}).empty();
}

bool AssetDownloader::EnsureDownloadGroup(EnumLoaderType loaderType, const std::string& groupName,
                                          std::optional<int32_t> priority) {
    const auto group = RemoteGroup(loaderType, groupName);
    if (group == nullptr) return false;
    // Collected before any download starts, so the result tells what was lacking at the time of
    // the call.
    const Jobs missing = MissingBundles(loaderType, *group, priority);
    for (const Ref<DownloadJobDescriptor>& job : missing) DownloadService::Download(job, EnumGroupPriority::Present);
    return missing.empty();
}

Disposable AssetDownloader::DownloadGroup(EnumLoaderType loaderType, const std::string& groupName,
                                          const Callback<std::string>& downloaded, std::optional<int32_t> priority,
                                          const Callback<std::string>& failed) {
    const auto group = RemoteGroup(loaderType, groupName);
    if (group == nullptr) return {};
    Jobs missing = MissingBundles(loaderType, *group, priority);
    if (!missing.empty())
        return Make<GroupRequest>(
                   std::move(missing), [=] { downloaded(groupName); }, [=] { failed(groupName); })
            ->Send();
    // Nothing is lacking, so the caller hears of it before it has the handle, which is empty.
    downloaded(groupName);
    return {};
}

// ---- other files ----

bool ResourceDownloader::EnsureDownload(const Ref<DownloadJobDescriptor>& job) {
    // Asks by path, not by bundle: these files are described by their job alone.
    if (DownloadService::IsDownloaded(job->LocalPath)) return true;
    DownloadService::Download(job, EnumGroupPriority::Present);
    return false;
}

Disposable ResourceDownloader::Download(const Ref<DownloadJobDescriptor>& job, const DownloadCallback& downloaded) {
    if (DownloadService::IsDownloaded(job->LocalPath)) return {};
    return DownloadService::SendDownloadRequest(job, EnumGroupPriority::Present, downloaded);
}
