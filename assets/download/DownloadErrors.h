#pragma once
// What can go wrong with a download, and what is done about it. Transfers fail with a code, never with an exception.

#include "assets/download/DownloadJob.h"
#include "assets/download/HttpRequest.h"

NAMED_ENUM(EnumDownloadErrorCode, None = 0, DownloaderError_PreCheck_CreateTargetFileFailed_IO_997,
           DownloaderError_PreCheck_CreateTargetFileFailed_IOException,
           DownloaderError_PreCheck_CreateTargetFileFailed_Exception, DownloaderError_PostCheck_FileSizeMissMatch,
           DownloaderError_PostCheck_Md5MissMatch, DownloaderError_Unhandled, HttpState_302, HttpState_307,
           HttpState_403, HttpState_404, HttpState_451, HttpState_503, HttpState_504, HttpState_Unhandled,
           Curl_COULDNT_CONNECT, Curl_OPERATION_TIMEDOUT, Curl_RECV_ERROR, Curl_GOT_NOTHING, Curl_COULDNT_RESOLVE_HOST,
           Curl_UNSUPPORTED_PROTOCOL, Curl_PARTIAL_FILE, Curl_SEND_ERROR, Curl_Unhandled, Unknown)

enum class EnumDownloadErrorCategory { None = 0, Downloader = 1, Curl = 2, Http = 3, Unknown = 4 };

// Whether a file that was given up is tried again when it is next asked for. Later: after a while, as the server may
// have been busy, or a network's sign-in page have come. WithNetwork: also once there is a network again.
enum class EnumTriedAgain { Never, Later, WithNetwork };

// How many attempts may fail on the main content server, and then on the other one, before the download is given up.
// Only CalcRetry reads these numbers.
struct DownloadErrorDefine {
    EnumDownloadErrorCode Code;
    EnumDownloadErrorCategory Category;
    int32_t MaxRetryTimesOnMainCdn, MaxRetryTimesOnMinorCdn;
    EnumTriedAgain TriedAgain;
};
const DownloadErrorDefine& GetErrorCodeDefine(EnumDownloadErrorCode code);

enum class EnumRetryAction { None = 0, MainCdn = 1, MinorCdn = 2, FatalErrorWithNoRetry = 3 };
EnumRetryAction CalcRetry(const DownloadJobResult& result);

struct DownloadFailedEventArg {
    Ref<DownloadJobDescriptor> JobDescriptor;
    EnumDownloadErrorCode ErrorCode = EnumDownloadErrorCode::None;
    std::string ErrorMessage, DebugInfo;
};
// Evaluates a finished transfer by the size and digest of its data. Code None: the file is good.
DownloadFailedEventArg JudgeDownload(Ref<DownloadJobDescriptor> job, const HttpResponse& response, int64_t size,
                                     const std::string& md5);
