#pragma once
// One request to a content server. A worker carries it out; the main thread gets the result once. Dropping or disposing
// the request ends a running transfer.

#include <atomic>
#include <memory>

#include "engine/core/Disposable.h"
#include "engine/core/Enum.h"
#include "engine/core/OrderedMap.h"

NAMED_ENUM(EnumDownloaderError, None = 0, FailedToCreateFile_IOException_Win32_IO_Returned_997 = 1,
           FailedToCreateFile_IOException = 2, FailedToCreateFile_Exception = 3)

// libcurl's result codes, with its numbers: those that can occur with HTTP.
NAMED_ENUM(EnumCurlError, OK = 0, UNSUPPORTED_PROTOCOL, FAILED_INIT, URL_MALFORMAT, NOT_BUILT_IN, COULDNT_RESOLVE_PROXY,
           COULDNT_RESOLVE_HOST, COULDNT_CONNECT, WEIRD_SERVER_REPLY, HTTP2 = 16, PARTIAL_FILE = 18,
           HTTP_RETURNED_ERROR = 22, WRITE_ERROR, READ_ERROR = 26, OUT_OF_MEMORY, OPERATION_TIMEDOUT, RANGE_ERROR = 33,
           HTTP_POST_ERROR, SSL_CONNECT_ERROR, ABORTED_BY_CALLBACK = 42, BAD_FUNCTION_ARGUMENT, INTERFACE_FAILED = 45,
           TOO_MANY_REDIRECTS = 47, UNKNOWN_OPTION, GOT_NOTHING = 52, SSL_ENGINE_NOTFOUND, SSL_ENGINE_SETFAILED,
           SEND_ERROR, RECV_ERROR, SSL_CERTPROBLEM = 58, SSL_CIPHER, PEER_FAILED_VERIFICATION, BAD_CONTENT_ENCODING,
           FILESIZE_EXCEEDED = 63, USE_SSL_FAILED, SEND_FAIL_REWIND, SSL_ENGINE_INITFAILED, LOGIN_DENIED,
           SSL_CACERT_BADFILE = 77, SSL_SHUTDOWN_FAILED = 80, AGAIN, SSL_CRL_BADFILE, SSL_ISSUER_ERROR,
           CHUNK_FAILED = 88, NO_CONNECTION_AVAILABLE, SSL_PINNEDPUBKEYNOTMATCH, SSL_INVALIDCERTSTATUS, HTTP2_STREAM,
           RECURSIVE_API_CALL)

struct HttpResponse {
    EnumDownloaderError DownloaderError = EnumDownloaderError::None;  // an error before the transfer
    EnumCurlError CurlError = EnumCurlError::OK;
    int32_t State = 0;                            // HTTP status; 0 if there was no response
    std::string HttpVersion, Message;             // nothing reads the version yet
    OrderedMap<std::string, std::string> Header;  // empty for status 200 and 302: only error reports use it

    // An answer that can't be read is an empty response, which counts as an error.
    static HttpResponse FromHeaderText(std::string_view text);

    bool HasHttpError() const { return State != 200 && State != 302; }  // 302: a redirect, which libcurl follows
    bool HasError() const {
        return HasHttpError() || DownloaderError != EnumDownloaderError::None || CurlError != EnumCurlError::OK;
    }
    std::string ErrorMessage() const;
    std::string HeaderAsString() const;
};

// The data that a worker uses during a request, and its response. The main thread may access only the atomic fields
// meanwhile.
class HttpTransfer {
public:
    virtual ~HttpTransfer() = default;
    void Perform();

    std::atomic<bool> cancelled = false;
    std::atomic<int32_t> speedLimit = -1;  // bytes a second; 0 or less: no limit
    std::atomic<double> downloadedSize = 0, totalSize = 0;
    std::atomic<double> runningTime = 0, downloadSpeed = 0;  // seconds; bytes a second on average

    std::string url, method;
    std::vector<std::string> header;
    int32_t connectionTimeout = -1, timeout = -1;  // milliseconds
    int64_t mostBytes = 0;                         // longer bodies are refused; 0: no limit
    HttpResponse response;

protected:
    // On the worker. Whatever they throw ends the transfer.
    virtual void Open() {}  // prepares the target for the body
    virtual void OnHandleResponseBody(std::string_view bytes) = 0;
    virtual void Close() {}  // when all has come

private:
    friend struct HttpExchange;
    EnumCurlError Exchange();
};

class AbsHttpRequest : public Counted {
public:
    explicit AbsHttpRequest(std::string uri);
    ~AbsHttpRequest() override { Dispose(); }

    const std::string Uri;
    const int32_t Id;  // nobody reads it
    std::string Method = "GET", ContentType = "application/text";
    // -1: libcurl's defaults. Only a test changes them.
    int32_t ConnectionTimeoutInMilliSec = -1, TimeoutInMilliSec = -1;
    Callback<HttpResponse> OnResponse;
    Callback<double, double> OnReportDownloadProgress;  // bytes so far, and in all, once that is known

    void SetHeader(const std::string& name, std::string content) { mHeader.Set(name, std::move(content)); }
    void Send();
    void Dispose();
    double RunningTime() const { return mTransfer ? mTransfer->runningTime.load() : 0; }

protected:
    virtual std::shared_ptr<HttpTransfer> OnPreSend() = 0;
    virtual void OnEndReceive() {}  // after a whole transfer, before its response is handed out

private:
    void ReportProgress();
    void OnTransferEnded();

    OrderedMap<std::string, std::string> mHeader;
    std::shared_ptr<HttpTransfer> mTransfer;
    Disposable mProgressReports;
    double mReportedSize = 0;
    bool mDisposed = false;
};
