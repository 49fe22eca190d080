/*
 * Describes the state of the download service in short texts, one for each segment, and keeps a
 * report of the last failed download. GetSegmentContent asks the service anew at each call, except
 * for the failure segments, which come from lastErrorReport. CreateFromFailedEventArgs joins the
 * segments into a snapshot and only then replaces lastErrorReport, so the failure segments inside
 * a report tell of the failure before it.
 */
#include "assets/download/DownloadReports.h"

#include "assets/download/DownloadJobSink.h"
#include "assets/download/DownloadService.h"
#include "assets/download/DownloaderManager.h"
#include "assets/download/SizeSpec.h"
#include "engine/core/Slot.h"
#include "engine/math/Round.h"

namespace {

using Group = EnumGroupPriority;
using Segment = EnumDownloadServiceReportSegment;

Slot<JobDownloadFailedReport> lastErrorReport;

std::string SizeText(double bytes) { return SizeSpec::GetSizeDesc(Truncate64(bytes), "f1"); }

std::string ServiceState() {
    const DownloadServiceState& state = DownloadService::State();
    if (state.IsRunning()) return "Running";
    std::string reasons;
    // Several reasons can hold at once; each but the first gets a comma in front.
    for (const auto reason : EnumValues<EnumDownloadServicePauseReason>())
        if (state.HasPauseReason(reason)) reasons += (reasons.empty() ? "" : ", ") + EnumText(reason);
    return "Paused(" + reasons + ")";
}

std::string NetworkText() {
    switch (DownloadService::NetworkReachability()) {
        case Reachability::None: return "NotReachable";
        case Reachability::Carrier: return "ReachableViaCarrierDataNetwork";
        case Reachability::LocalNetwork: return "ReachableViaLocalAreaNetwork";
    }
    return {};
}

std::string LocalFileState() {
    const DownloadedFileStateChecker& checker = DownloadService::GetDownloadedFileStateChecker();
    // With 3 files found among 10 checked of 40, in 1500 ms, this gives 3-10/40(E-C/A)[1.5]. Done
    // appears before the last bracket once all are checked, also when none was registered. The
    // cast keeps the fraction of the seconds.
    return Format("{0}-{1}/{2}(E-C/A){3}[{4:f1}]", checker.FileCountCheckedAsExisting(), checker.FileCountChecked(),
                  checker.FileCountToCheck(), checker.IsFinished() ? "Done" : "",
                  static_cast<double>(checker.CheckingUsedTimeInMilliSec()) / 1000);
}

std::string JobDispatch() {
    std::string text;
    // The order must match the legend at the end. With 2 running and 30 pending in Background, 0
    // and 1 in PresentHigh, 1 and 4 in Present and none in Blocked, the text is
    // 2/30-0/1-1/4-0/0(B-H-P-T)(R/P).
    for (const Group group : {Group::Background, Group::PresentHigh, Group::Present})
        text += Format("{0}/{1}-", DownloadService::GetRunningJobCount(group),
                       DownloadService::GetSink(group).GetJobCount());
    // Running and pending jobs (R/P) of the groups Background, PresentHigh, Present and, as "T", Blocked.
    return text + Format("{0}-{1}(B-H-P-T)(R/P)", DownloadService::GetRunningJobCount(Group::Blocked),
                         DownloadService::GetSink(Group::Blocked).GetJobCount());
}

std::string RunningJobs(Group group) {
    std::string text;
    for (const Ref<IDownloadJobProgress>& each : DownloadService::GetProgresses(group)) {
        text += each->JobDescriptor()->Url() + "[";
        // The speed is an average over the job's time so far: 3,000,000 bytes in 2 s make
        // 1,500,000 a second. At 0 seconds it is left out, which avoids a division by zero, and
        // its brackets stay empty.
        if (const float seconds = each->CurrentTotalTimeUseInSec(); seconds > 0)
            text += SizeText(each->ProgressDownloadedSize() / seconds) + "/s";
        text += Format("][{0}/{1}](U[S][D/T])", SizeText(each->ProgressDownloadedSize()),
                       SizeText(each->ProgressTotalSize()));
    }
    return text;
}

}  // namespace

std::string DownloadServiceReportSpec::GetSegmentContent(Segment segment) {
    const JobDownloadFailedReport& failure = *lastErrorReport;
    switch (segment) {
        case Segment::DownloadServiceState: return ServiceState();
        case Segment::NetworkReachability: return NetworkText();
        case Segment::FreeDisk: return Format("{0}MB", DownloadService::DiskFreeSpaceInMegaByte());
        case Segment::LocalFileState: return LocalFileState();
        case Segment::JobDispatch: return JobDispatch();
        case Segment::JobState:
            return Format("{0}-{1}(S-F)", DownloadService::GetSucceedJobCount(), DownloadService::GetFailedJobCount());
        // Url() asks the job itself, so it follows the job's present UrlSelector, which may have
        // changed since the failure.
        case Segment::LastFailedJobUrl: return failure.JobDescriptor ? failure.JobDescriptor->Url() : "";
        case Segment::LastFailedJobLocalPath: return failure.JobDescriptor ? failure.JobDescriptor->LocalPath : "";
        case Segment::LastFailedJobErrorMessage: return failure.ErrorMessage;
        case Segment::CurJobsInBlockGroup: return RunningJobs(Group::Blocked);
        case Segment::CurJobsInPresentGroup: return RunningJobs(Group::Present);
        case Segment::CurJobsInPresentHighGroup: return RunningJobs(Group::PresentHigh);
        case Segment::CurJobsInBackgroundGroup: return RunningJobs(Group::Background);
        case Segment::CurrentDownloadSpeed: return SizeText(DownloadService::GetCurrentDownloadSpeed());
        case Segment::LastFailedJobErrorDebugInfo: return failure.DebugInfo;
    }
    return {};
}

void DownloadServiceReportSpec::ForeachSegments(bool filterOutDetails,
                                                const std::function<void(Segment, const std::string& content)>& visit) {
    for (const Segment segment : EnumValues<Segment>())
        if (!filterOutDetails || segment != Segment::LastFailedJobErrorDebugInfo)
            visit(segment, GetSegmentContent(segment));
}

const JobDownloadFailedReport& JobDownloadFailedReport::LastErrorReport() { return *lastErrorReport; }

const JobDownloadFailedReport& JobDownloadFailedReport::CreateFromFailedEventArgs(
    const DownloadFailedEventArg& failure) {
    JobDownloadFailedReport report{failure.JobDescriptor,
                                   "[" + EnumText(failure.ErrorCode) + "]" + failure.ErrorMessage, ""};
    DownloadServiceReportSpec::ForeachSegments(/*filterOutDetails=*/true,
                                               [&](Segment segment, const std::string& content) {
                                                   report.DebugInfo += EnumText(segment) + ":" + content + "\n";
                                               });
    if (!failure.DebugInfo.empty()) report.DebugInfo += "Extra:" + failure.DebugInfo + "\n";
    // The returned reference is to the stored report, whose contents the next failure replaces:
    // copy what must last longer.
    return *lastErrorReport = std::move(report);
}
