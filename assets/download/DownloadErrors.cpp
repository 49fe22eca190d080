/*
 * Turns the outcome of a transfer into one error code and decides from it what happens next.
 * JudgeDownload takes the transfer's own error first, and checks size and digest only if there is
 * none. The code selects a row of the table, from which CalcRetry reads how many failures each
 * content server may have; DownloadJobResultManager reads from the same row whether a file that
 * was given up may be tried again. Nothing here keeps state: the counts come with the
 * DownloadJobResult.
 */
#include "assets/download/DownloadErrors.h"

#include <algorithm>

namespace {

using Code = EnumDownloadErrorCode;
using Category = EnumDownloadErrorCategory;
using Again = EnumTriedAgain;

// Each code has a row.
constexpr DownloadErrorDefine defines[] = {
    {Code::None, Category::None, 0, 0, Again::Never},
    {Code::DownloaderError_PreCheck_CreateTargetFileFailed_IO_997, Category::Downloader, 3, 1, Again::Never},
    {Code::DownloaderError_PreCheck_CreateTargetFileFailed_IOException, Category::Downloader, 1, 0, Again::Never},
    {Code::DownloaderError_PreCheck_CreateTargetFileFailed_Exception, Category::Downloader, 1, 0, Again::Never},
    {Code::DownloaderError_PostCheck_FileSizeMissMatch, Category::Downloader, 1, 1, Again::Later},
    {Code::DownloaderError_PostCheck_Md5MissMatch, Category::Downloader, 1, 1, Again::Later},
    {Code::DownloaderError_Unhandled, Category::Downloader, 1, 1, Again::Never},
    {Code::HttpState_302, Category::Http, 3, 1, Again::Later},
    {Code::HttpState_307, Category::Http, 3, 1, Again::Later},
    {Code::HttpState_403, Category::Http, 1, 1, Again::Never},
    {Code::HttpState_404, Category::Http, 1, 1, Again::Never},
    {Code::HttpState_451, Category::Http, 1, 1, Again::Never},
    {Code::HttpState_503, Category::Http, 1, 1, Again::Later},
    {Code::HttpState_504, Category::Http, 1, 1, Again::Later},
    {Code::HttpState_Unhandled, Category::Http, 1, 1, Again::Later},
    {Code::Curl_COULDNT_CONNECT, Category::Curl, 1, 1, Again::WithNetwork},
    {Code::Curl_OPERATION_TIMEDOUT, Category::Curl, 3, 3, Again::WithNetwork},
    {Code::Curl_RECV_ERROR, Category::Curl, 3, 3, Again::WithNetwork},
    {Code::Curl_GOT_NOTHING, Category::Curl, 1, 1, Again::WithNetwork},
    {Code::Curl_COULDNT_RESOLVE_HOST, Category::Curl, 1, 1, Again::WithNetwork},
    {Code::Curl_UNSUPPORTED_PROTOCOL, Category::Curl, 1, 1, Again::WithNetwork},
    {Code::Curl_PARTIAL_FILE, Category::Curl, 3, 1, Again::WithNetwork},
    {Code::Curl_SEND_ERROR, Category::Curl, 3, 1, Again::WithNetwork},
    {Code::Curl_Unhandled, Category::Curl, 3, 1, Again::WithNetwork},
    {Code::Unknown, Category::Unknown, 1, 1, Again::Never},
};

// The switch has no default: a value it doesn't name leaves it and gets the Unhandled code.
Code CodeOf(EnumDownloaderError error) {
    switch (error) {
        case EnumDownloaderError::None: return Code::None;
        case EnumDownloaderError::FailedToCreateFile_IOException_Win32_IO_Returned_997:  // of Windows: never set here
            return Code::DownloaderError_PreCheck_CreateTargetFileFailed_IO_997;
        case EnumDownloaderError::FailedToCreateFile_IOException:
            return Code::DownloaderError_PreCheck_CreateTargetFileFailed_IOException;
        case EnumDownloaderError::FailedToCreateFile_Exception:
            return Code::DownloaderError_PreCheck_CreateTargetFileFailed_Exception;
    }
    return Code::DownloaderError_Unhandled;
}

Code CodeOf(EnumCurlError error) {
    switch (error) {
        case EnumCurlError::OK: return Code::None;
        case EnumCurlError::UNSUPPORTED_PROTOCOL: return Code::Curl_UNSUPPORTED_PROTOCOL;
        case EnumCurlError::COULDNT_RESOLVE_HOST: return Code::Curl_COULDNT_RESOLVE_HOST;
        case EnumCurlError::COULDNT_CONNECT: return Code::Curl_COULDNT_CONNECT;
        case EnumCurlError::PARTIAL_FILE: return Code::Curl_PARTIAL_FILE;
        case EnumCurlError::OPERATION_TIMEDOUT: return Code::Curl_OPERATION_TIMEDOUT;
        // Curl stops with this when a file is larger than the limit set for it. It counts as the
        // same error as a wrong size found after the transfer, with the same retries and the
        // header in the report.
        case EnumCurlError::FILESIZE_EXCEEDED: return Code::DownloaderError_PostCheck_FileSizeMissMatch;
        case EnumCurlError::GOT_NOTHING: return Code::Curl_GOT_NOTHING;
        case EnumCurlError::SEND_ERROR: return Code::Curl_SEND_ERROR;
        case EnumCurlError::RECV_ERROR: return Code::Curl_RECV_ERROR;
        default: return Code::Curl_Unhandled;
    }
}

// 200 and 302 aren't errors, and never get here.
Code CodeOfHttpState(int32_t state) {
    // States without a case of their own share one code: 500, for example, gives
    // HttpState_Unhandled, which allows one failure on each server.
    switch (state) {
        case 307: return Code::HttpState_307;
        case 403: return Code::HttpState_403;
        case 404: return Code::HttpState_404;
        case 451: return Code::HttpState_451;
        case 503: return Code::HttpState_503;
        case 504: return Code::HttpState_504;
        default: return Code::HttpState_Unhandled;
    }
}

Code CodeOf(const HttpResponse& response) {
    if (!response.HasError()) return Code::None;
    // The order matters when several errors are set: trouble with the local file comes before
    // Curl's error, and the HTTP state counts only if neither gives a code.
    if (const Code code = CodeOf(response.DownloaderError); code != Code::None) return code;
    if (const Code code = CodeOf(response.CurlError); code != Code::None) return code;
    return CodeOfHttpState(response.State);
}

// For the report: the header tells what came in place of the file, or where a redirect led.
bool IsExplainedByHeader(Code code) {
    return code == Code::DownloaderError_PostCheck_FileSizeMissMatch ||
           code == Code::DownloaderError_PostCheck_Md5MissMatch || code == Code::HttpState_Unhandled ||
           code == Code::Curl_UNSUPPORTED_PROTOCOL;
}

}  // namespace

const DownloadErrorDefine& GetErrorCodeDefine(EnumDownloadErrorCode code) {
    // The result of the search is dereferenced at once, so a new code needs its row in the table
    // before it can be passed here.
    return *std::ranges::find(defines, code, &DownloadErrorDefine::Code);
}

// The failure at hand must already be counted in the result. For Curl_PARTIAL_FILE, with limits 3
// and 1, main counts of 1 and 2 lead to the main server again, 3 leads to the other one, and a
// failure there ends it after four attempts. The counts cover all errors of the path, while the
// limits are those of the last one: after two timeouts, a 404 goes straight to the other server.
EnumRetryAction CalcRetry(const DownloadJobResult& result) {
    if (result.LastErrorCode == Code::None) return EnumRetryAction::None;
    const DownloadErrorDefine& define = GetErrorCodeDefine(result.LastErrorCode);
    if (result.RetryTimesOnMainCdn < define.MaxRetryTimesOnMainCdn) return EnumRetryAction::MainCdn;
    if (result.RetryTimesOnMinorCdn < define.MaxRetryTimesOnMinorCdn) return EnumRetryAction::MinorCdn;
    return EnumRetryAction::FatalErrorWithNoRetry;
}

DownloadFailedEventArg JudgeDownload(Ref<DownloadJobDescriptor> job, const HttpResponse& response, int64_t size,
                                     const std::string& md5) {
    const DownloadJobResultChecker& checker = job->ResultChecker;
    DownloadFailedEventArg failure{job, CodeOf(response), response.ErrorMessage(), ""};
    // Size comes first, so a file that was cut short is reported by its length and not by its
    // digest. CheckFileSize can fail only if a size was set, which is why FileSize can be
    // dereferenced; the same holds for the digest below.
    if (failure.ErrorCode == Code::None && !checker.CheckFileSize(size)) {
        failure.ErrorCode = Code::DownloaderError_PostCheck_FileSizeMissMatch;
        failure.ErrorMessage = Format("Require file size {0}, downloaded as {1}", *checker.FileSize, size);
    } else if (failure.ErrorCode == Code::None && !checker.CheckMd5(md5)) {
        failure.ErrorCode = Code::DownloaderError_PostCheck_Md5MissMatch;
        failure.ErrorMessage = "Require md5 " + *checker.FileMd5 + ", calculated as " + md5;
    }
    if (IsExplainedByHeader(failure.ErrorCode)) failure.DebugInfo = response.HeaderAsString();
    return failure;
}
