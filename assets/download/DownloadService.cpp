/*
 * Answers requests from the disk where it can, and otherwise decides which waiting job is
 * transferred next. Download puts a job into its group's sink, and StartWaitingJobs moves jobs
 * from the sinks to the manager's downloaders, group by group, unless a pause reason is set. The
 * functions share one Service object, whose manager also keeps the results by local path. Update
 * has to run regularly: it resumes after a pause and picks up jobs that were put straight into a
 * sink.
 */
#include "assets/download/DownloadService.h"

#include <deque>
#include <filesystem>

#include "assets/download/DownloadJobSink.h"
#include "assets/download/DownloadReports.h"
#include "assets/download/DownloadRequest.h"
#include "assets/download/DownloaderManager.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/io/Files.h"
#include "net/NetConfig.h"
#include "net/NetworkHelper.h"

namespace {

using Group = EnumGroupPriority;
using PauseReason = EnumDownloadServicePauseReason;

constexpr int maxJobsPerUpdate = 60;  // of a group
constexpr int64_t requiredDiskMb = 100;
constexpr int maxRoundsOfStarts = 100;      // in case callbacks keep adding files
constexpr double fileCheckSeconds = 0.016;  // of a frame

// In the order of the groups' values.
struct GroupConfig {
    EnumSinkContainerType containerType;
    std::optional<int32_t> speedLimit;  // bytes a second
    int32_t downloaders;
};
// This is 524,288 bytes a second for a whole group; its downloaders divide it by the priorities of
// their jobs.
constexpr int32_t usualSpeedLimit = 512 * 1024;
const GroupConfig groupConfigs[downloadGroupCount] = {
    {EnumSinkContainerType::PriorityHeap, {}, 2},               // Blocked
    {EnumSinkContainerType::Stack, usualSpeedLimit, 2},         // PresentHigh
    {EnumSinkContainerType::Stack, usualSpeedLimit, 2},         // Present
    {EnumSinkContainerType::PriorityHeap, usualSpeedLimit, 1},  // Background
};

struct Service {
    Service();

    // The index is the group's value, and GetSink reads it with at(), so a value outside the
    // groups throws.
    std::vector<DownloadJobSink> sinks;  // by group
    Ref<DownloaderManager> manager = Make<DownloaderManager>();
    DownloadServiceState state;
    EnumDownloadRequiredNetwork requiredNetwork = EnumDownloadRequiredNetwork::All;
    NetworkStateDetector network;
    DiskFreeSpaceDetector disk;
    DownloadedFileStateChecker fileStates;
    Callback<Reachability> onNetworkReachabilityChanged;
    Callback<bool> onDiskFreeSpaceStateChanged;
    std::set<std::string> reportedFailures;  // local paths: each is reported once

    // The first is true while StartWaitingJobs is on the stack; the second tells that running call
    // to make another round.
    bool isStarting = false, isStartAsked = false;
    std::deque<std::pair<Ref<DownloadJobDescriptor>, DownloadCallback>> alreadyDownloaded;  // still to be told
    bool isTellingAlreadyDownloaded = false;
};
Slot<Service> service;

DownloaderPriorityGroup& GroupOf(Group group) { return service->manager->GetGroup(group); }

// ---- network and disk ----

void PauseByNetwork() {
    // Both reasons are computed anew on each call, so the same call that sets one can clear the
    // other. Without a network only the first is set, since None isn't Carrier.
    const Reachability now = service->network.NetworkReachability();
    service->state.SetPauseReason(PauseReason::NetworkUnreachable, now == Reachability::None);
    service->state.SetPauseReason(
        PauseReason::CannotDownloadUnderCarraierNetwork,
        now == Reachability::Carrier && !DownloadService::IsDownloadUnderCararierNetworkEnabled());
}

void OnNetworkStateChanged(Reachability from, Reachability to) {
    // The listener runs before the pause reasons change, so State() still shows the old ones to
    // it.
    service->onNetworkReachabilityChanged(to);
    // Failures are kept by local path and would answer later requests too; with a connection,
    // those that came from the network no longer count.
    if (to != Reachability::None) service->manager->Results().ForgetNetworkFailures();
    PauseByNetwork();
}

void OnDiskHaveFreeSpaceStateChanged(bool haveEnough) {
    service->onDiskFreeSpaceStateChanged(haveEnough);
    service->state.SetPauseReason(PauseReason::DiskSpaceNotEnough, !haveEnough);
}

void OnDownloadFailed(const DownloadFailedEventArg& failure, EnumRetryAction action) {
    // Failures with any other action are neither logged nor reported.
    if (action != EnumRetryAction::FatalErrorWithNoRetry) return;
    const JobDownloadFailedReport& report = JobDownloadFailedReport::CreateFromFailedEventArgs(failure);
    const DownloadJobDescriptor& job = *report.JobDescriptor;
    Log::Warning("{0} can't be downloaded: {1}", job.Url(), report.ErrorMessage);
    // The order of the conditions matters: with the Dev server nothing is inserted. Otherwise
    // insert() yields true just the first time, so a path that fails twice is logged twice but
    // reported once.
    if (NetConfig::Instance().TargetServer() != EnumTargetServer::Dev &&
        service->reportedFailures.insert(job.LocalPath).second)
        NetworkHelper::HTTP_SendDownloadFail(job.Url(), job.LocalPath, report.ErrorMessage, report.DebugInfo);
}

Service::Service() {
    for (const GroupConfig& config : groupConfigs) {
        // The number of sinks so far is the index of this row's group: 0 in the first pass, 1 in
        // the second. The group must therefore be fetched before emplace_back.
        DownloaderPriorityGroup& group = manager->GetGroup(static_cast<Group>(sinks.size()));
        sinks.emplace_back(config.containerType);
        group.SetDownloadSpeedLimit(config.speedLimit);
        group.MaxDownloaderCount = config.downloaders;
    }
    manager->DownloadFailed = &OnDownloadFailed;
    network.OnNetworkStateChanged = &OnNetworkStateChanged;
    disk.SetRequiredDiskFreeSpaceInMegaByte(requiredDiskMb);
    disk.OnDiskHaveFreeSpaceStateChanged = &OnDiskHaveFreeSpaceStateChanged;
}

// ---- files that are there already ----

bool IsAlreadyDownloaded(const DownloadJobDescriptor& job) {
    // The known state is asked first, and the disk only if it says Downloaded. The size alone is
    // compared here, not the digest. With 4 bytes expected, a file of 11 bytes is deleted and the
    // answer is false, so the caller transfers it again.
    if (!DownloadService::IsDownloaded(job.LocalPath)) return false;
    std::error_code error;
    // With the error code, a file that has vanished since leads to the branch below instead of an
    // exception.
    const auto size = std::filesystem::file_size(job.LocalPath, error);
    if (!error && job.ResultChecker.CheckFileSize(static_cast<int64_t>(size))) return true;
    if (error) Log::Error("{0} can't be checked: {1}", job.LocalPath, error.message());
    DownloadService::DeleteDownloaded(job.LocalPath);
    return false;
}

// Works off a queue instead of calling directly: if 10,000 present files each request the next
// from their callback, the nested calls only append, and the stack doesn't grow with the chain.
void TellAlreadyDownloaded(const Ref<DownloadJobDescriptor>& job, const DownloadCallback& success) {
    if (!success) return;
    service->alreadyDownloaded.emplace_back(job, success);
    if (service->isTellingAlreadyDownloaded) return;  // the loop of the outer call handles it
    service->isTellingAlreadyDownloaded = true;
    while (!service->alreadyDownloaded.empty()) {
        // The entry leaves the queue before its callback runs, because that callback may append to
        // the queue.
        const auto [told, callback] = std::move(service->alreadyDownloaded.front());
        service->alreadyDownloaded.pop_front();
        // If an exception left this loop, the flag would stay set and later callbacks would be
        // queued without ever being called.
        Guard("what follows on a downloaded file", [&] { callback(told); });
    }
    service->isTellingAlreadyDownloaded = false;
}

// ---- starting transfers ----

void DispatchJobs(Group group) {
    DownloadJobSink& sink = DownloadService::GetSink(group);
    // The first job isn't counted: an update takes up to 61 of a group.
    for (int count = 0; count <= maxJobsPerUpdate; ++count) {
        // Tested before Pop, so that no job is taken out that can't be started. A job whose file
        // exists also needs a free downloader, since its file is checked only afterwards.
        if (sink.IsEmpty() || !GroupOf(group).HasFreeDownloader()) return;
        DownloadCallbackSet callbacks;
        const Ref<DownloadJobDescriptor> job = sink.Pop(callbacks);
        // Checked again, though Download did so: the file may have arrived while the job waited,
        // for example through another group, and jobs added straight to a sink weren't checked at
        // all.
        if (IsAlreadyDownloaded(*job))
            callbacks.Tell(job, /*success=*/true);
        else
            service->manager->StartJobWithCallbackSet(job, callbacks, group);
    }
}

void StartJobs() {
    // The two detectors come first, because their handlers set the pause reasons that IsRunning
    // reads.
    service->network.Update();
    service->disk.Update();
    if (!service->state.IsRunning()) return;
    for (const Group group : EnumValues<Group>()) {
        DispatchJobs(group);
        // Asked after the dispatch, so transfers started a moment ago hold back the later groups
        // as well. If the group only had files that exist already, the next group gets its turn in
        // the same round.
        if (!GroupOf(group).RunningDownloaders().empty()) return;
    }
}

// Callbacks may request more files: during a start, this only makes the running start continue.
void StartWaitingJobs() {
    service->isStartAsked = true;
    if (service->isStarting) return;
    service->isStarting = true;
    // A callback that requests a failed file again asks for a new round each time. After 100
    // rounds the rest stays in the sinks until the next call.
    for (int i = 0; i < maxRoundsOfStarts && service->isStartAsked; ++i) {
        // Cleared before the round, so that a request made during it is still seen by the loop
        // condition.
        service->isStartAsked = false;
        Guard("downloads", StartJobs);
    }
    service->isStarting = false;
}

}  // namespace

void DownloadService::Update() {
    // It has a Guard of its own, so that an exception here doesn't keep waiting jobs from
    // starting.
    Guard("files of earlier runs", [] { service->fileStates.Update(fileCheckSeconds); });
    StartWaitingJobs();
}

void DownloadService::Download(const Ref<DownloadJobDescriptor>& job, Group group, const DownloadCallback& success,
                               const DownloadCallback& failure) {
    // Such a job never enters a sink, and its failure callback is dropped.
    if (IsAlreadyDownloaded(*job)) return TellAlreadyDownloaded(job, success);
    GetSink(group).AddJob(job, success, failure);
    // Tries to start the job at once rather than in the next frame.
    StartWaitingJobs();
}

Disposable DownloadService::SendDownloadRequest(const Ref<DownloadJobDescriptor>& job, Group group,
                                                const DownloadCallback& success, const DownloadCallback& failure) {
    // Send ends in Download, which checks the file once more, so a request object is made only
    // when there is something to cancel.
    if (!IsAlreadyDownloaded(*job)) return Make<DownloadRequestWithCallback>(job, group, success, failure)->Send();
    TellAlreadyDownloaded(job, success);
    return {};
}

void DownloadService::CancelDownloadCallback(DownloadJob job, Group group, const DownloadCallback& success,
                                             const DownloadCallback& failure) {
    if (!service.IsFilled()) return;  // the program ends
    // The job may still wait in the sink of its group or may have gone on to the manager, so the
    // callbacks are withdrawn in both places. The manager needs no group for this.
    GetSink(group).CancelCallbackForJob(job, success, failure);
    service->manager->CancelJobCallback(job, success, failure);
}

DownloadJobSink& DownloadService::GetSink(Group group) { return service->sinks.at(static_cast<size_t>(group)); }

void DownloadService::ForgetFailure(const std::string& localPath) {
    service->manager->Results().ForgetFailure(localPath);
}

void DownloadService::DeleteDownloaded(const std::string& localPath) {
    Files::Remove(localPath);
    // Needed besides the removal, because IsDownloaded reads this state and not the disk.
    service->manager->Results().SetState(localPath, EnumDownloaderState::None);
}

// ---- what is known ----

const DownloadJobResult& DownloadService::GetDownloadResult(const std::string& localPath) {
    return service->manager->Results().GetDownloadJobResult(localPath);
}
bool DownloadService::IsDownloaded(const std::string& localPath) {
    return GetDownloadResult(localPath).State == EnumDownloaderState::Downloaded;
}
size_t DownloadService::GetSucceedJobCount() { return service->manager->Results().SucceedCount(); }
size_t DownloadService::GetFailedJobCount() { return service->manager->Results().FailedCount(); }
const std::set<std::string>& DownloadService::GetFailedJobs() { return service->manager->Results().FailedJobs(); }
size_t DownloadService::GetRunningJobCount(Group group) { return GroupOf(group).RunningDownloaders().size(); }
double DownloadService::GetCurrentDownloadSpeed() { return service->manager->GetCurrentDownloadSpeed(); }

std::vector<Ref<IDownloadJobProgress>> DownloadService::GetProgresses(Group group) {
    const RefList<Downloader>& running = GroupOf(group).RunningDownloaders();
    // These are the downloaders themselves in a new list; each Ref keeps its downloader alive even
    // after it has left the group.
    return {running.begin(), running.end()};
}

std::vector<Ref<IDownloadJobProgress>> DownloadService::GetProgresses() {
    std::vector<Ref<IDownloadJobProgress>> all;
    for (const Group group : EnumValues<Group>())
        for (Ref<IDownloadJobProgress>& each : GetProgresses(group)) all.push_back(std::move(each));
    return all;
}

// ---- limits ----

int32_t DownloadService::GetMaxDownloaderCount(Group group) { return GroupOf(group).MaxDownloaderCount; }
void DownloadService::SetMaxDownloaderCount(Group group, int32_t count) { GroupOf(group).MaxDownloaderCount = count; }
std::optional<int32_t> DownloadService::GetDownloadSpeedLimit(Group group) {
    return GroupOf(group).DownloadSpeedLimit();
}
void DownloadService::SetDownloadSpeedLimit(Group group, std::optional<int32_t> limit) {
    GroupOf(group).SetDownloadSpeedLimit(limit);
}

// ---- network and disk ----

const DownloadServiceState& DownloadService::State() { return service->state; }
Reachability DownloadService::NetworkReachability() { return service->network.NetworkReachability(); }
EnumDownloadRequiredNetwork DownloadService::RequiredNetwork() { return service->requiredNetwork; }
void DownloadService::SetRequiredNetwork(EnumDownloadRequiredNetwork network) {
    service->requiredNetwork = network;
    // The network handler runs only when the reachability changes, so a new requirement has to be
    // applied here.
    PauseByNetwork();
}
bool DownloadService::IsDownloadUnderCararierNetworkEnabled() {
    // The values are bit masks: LocalArea gives 1 & 2 = 0, and All gives -1 & 2 = 2, which is
    // true.
    return static_cast<int>(service->requiredNetwork) & static_cast<int>(EnumDownloadRequiredNetwork::Carrier);
}
int64_t DownloadService::RequiredDiskFreeSpaceInMegaByte() { return service->disk.RequiredDiskFreeSpaceInMegaByte(); }
void DownloadService::SetRequiredDiskFreeSpaceInMegaByte(int64_t required) {
    // This compares at once, so the service can be paused before the call returns.
    service->disk.SetRequiredDiskFreeSpaceInMegaByte(required);
}
int64_t DownloadService::DiskFreeSpaceInMegaByte() { return service->disk.DiskFreeSpaceInMegaByte(); }
bool DownloadService::HaveEnoughFreeDiskSpace() { return service->disk.HaveEnoughFreeDiskSpace(); }
void DownloadService::SetOnNetworkReachabilityChanged(Callback<Reachability> listener) {
    service->onNetworkReachabilityChanged = std::move(listener);
}
void DownloadService::SetOnDiskFreeSpaceStateChanged(Callback<bool> listener) {
    service->onDiskFreeSpaceStateChanged = std::move(listener);
}
DownloadedFileStateChecker& DownloadService::GetDownloadedFileStateChecker() { return service->fileStates; }
