#pragma once
// Describes the download service as text: for the help desk, when a download has failed for good, and for the debug
// windows.

#include <functional>

#include "assets/download/DownloadErrors.h"

// Reports list them in this order; nothing else depends on the numbers.
NAMED_ENUM(EnumDownloadServiceReportSegment, DownloadServiceState = 1, NetworkReachability = 2, FreeDisk = 4,
           LocalFileState = 8, JobDispatch = 16, JobState = 32, LastFailedJobUrl = 64, LastFailedJobLocalPath = 128,
           LastFailedJobErrorMessage = 256, CurJobsInBlockGroup = 512, CurJobsInPresentGroup = 1024,
           CurJobsInPresentHighGroup = 2048, CurJobsInBackgroundGroup = 4096, CurrentDownloadSpeed = 8192,
           LastFailedJobErrorDebugInfo = 131072)

namespace DownloadServiceReportSpec {

using Segment = EnumDownloadServiceReportSegment;
std::string GetSegmentContent(Segment segment);
void ForeachSegments(bool filterOutDetails, const std::function<void(Segment, const std::string& content)>& visit);

}  // namespace DownloadServiceReportSpec

struct JobDownloadFailedReport {
    Ref<DownloadJobDescriptor> JobDescriptor;
    std::string ErrorMessage, DebugInfo;

    static const JobDownloadFailedReport& CreateFromFailedEventArgs(const DownloadFailedEventArg& failure);
    static const JobDownloadFailedReport& LastErrorReport();  // an empty one at first; only tests call it
};
