/*
 * Performs HTTP requests with libcurl on a worker and reports to the main thread. Send copies the
 * request's settings into an HttpTransfer and queues its Perform, which opens the target, runs the
 * exchange and closes the target. Meanwhile the two threads share the transfer: the worker
 * publishes progress in it, the main thread sets its speed limit and its cancelled flag.
 * OnTransferEnded then reads the response, which the worker has finished writing, and passes it
 * on.
 */
#include "assets/download/HttpRequest.h"

#include <curl/curl.h>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "engine/time/Workers.h"

namespace {

constexpr size_t maxHeaderBytes = 1 << 20;
Slot<int32_t> lastId;

}  // namespace

// ---- on the worker ----

// What libcurl calls back.
struct HttpExchange {
    HttpTransfer& transfer;
    CURL* easy;
    std::string header;  // of the last response: each redirect has its own
    // The limit libcurl was last told; 0 is libcurl's own value for no limit.
    int32_t speedLimit = 0;
    int64_t received = 0;

    static size_t OnHeader(char* bytes, size_t, size_t count, HttpExchange* self) {
        const std::string_view line(bytes, count);
        if (line.starts_with("HTTP/")) self->header.clear();
        // Returning anything but count makes libcurl abort the transfer.
        if (self->header.size() + count > maxHeaderBytes) return 0;
        self->header += line;
        return count;
    }
    static size_t OnBody(char* bytes, size_t, size_t count, HttpExchange* self) {
        // Counted before storing, so the piece that passes the limit is not written. The 0
        // returned for it looks like a write error to libcurl; Exchange checks IsTooLong to tell
        // the two apart.
        self->received += static_cast<int64_t>(count);
        if (self->IsTooLong()) return 0;
        // An exception must not travel through libcurl's C code, so a failure to store becomes a
        // return value here.
        return Guard("storing " + self->transfer.url, [&] { self->transfer.OnHandleResponseBody({bytes, count}); })
                   ? count
                   : 0;
    }
    bool IsTooLong() const { return transfer.mostBytes > 0 && received > transfer.mostBytes; }
    // Comes at least once a second, whatever the server does.
    static int OnProgress(HttpExchange* self, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
        self->transfer.totalSize = static_cast<double>(total);
        self->transfer.downloadedSize = static_cast<double>(now);
        self->ReadTimes();
        self->ApplySpeedLimit();
        // Anything but 0 ends the transfer, which is how Dispose in the main thread stops a
        // running one.
        return self->transfer.cancelled || Workers::AreStopping();
    }
    // A negative limit becomes 0. Starting with -1 therefore changes nothing, and libcurl is told
    // only when the value differs from the last one.
    void ApplySpeedLimit() {
        const int32_t wanted = std::max(transfer.speedLimit.load(), 0);
        if (std::exchange(speedLimit, wanted) != wanted)
            curl_easy_setopt(easy, CURLOPT_MAX_RECV_SPEED_LARGE, static_cast<curl_off_t>(wanted));
    }
    void ReadTimes() {
        double seconds = 0;
        curl_off_t speed = 0;
        curl_easy_getinfo(easy, CURLINFO_TOTAL_TIME, &seconds);
        curl_easy_getinfo(easy, CURLINFO_SPEED_DOWNLOAD_T, &speed);
        transfer.runningTime = seconds;
        transfer.downloadSpeed = static_cast<double>(speed);
    }
};

void HttpTransfer::Perform() {
    // Cancelled while still queued: no file is created.
    if (cancelled) return;
    try {
        // A system_error is also a std::exception, so its handler has to come first to get its own
        // error code.
        Open();
    } catch (const std::system_error& error) {
        response.DownloaderError = EnumDownloaderError::FailedToCreateFile_IOException;
        response.Message = error.what();
        return;
    } catch (const std::exception& error) {
        response.DownloaderError = EnumDownloaderError::FailedToCreateFile_Exception;
        response.Message = error.what();
        return;
    }
    const EnumCurlError error = Exchange();
    // Close, which completes the file, runs only if the whole body came. An HTTP error such as 404
    // counts as complete here, since libcurl returns OK for it.
    if (error != EnumCurlError::OK)
        response.CurlError = error;
    else if (!Guard("storing " + url, [this] { Close(); }))
        response.CurlError = EnumCurlError::WRITE_ERROR;
}

EnumCurlError HttpTransfer::Exchange() {
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> easy(curl_easy_init(), curl_easy_cleanup);
    if (!easy) return EnumCurlError::FAILED_INIT;
    curl_slist* lines = nullptr;
    for (const std::string& line : header) lines = curl_slist_append(lines, line.c_str());
    // libcurl doesn't copy the list, so it has to live until curl_easy_perform has returned.
    const std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> ownedLines(lines, curl_slist_free_all);
    HttpExchange exchange{*this, easy.get()};

    // curl_easy_setopt takes variadic arguments and can't convert them: numbers must be passed as
    // long or curl_off_t, hence the L suffixes and casts.
    auto set = [&](CURLoption option, auto value) { curl_easy_setopt(easy.get(), option, value); };
    set(CURLOPT_URL, url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_SSL_VERIFYHOST, 2L);
    set(CURLOPT_SSL_VERIFYPEER, 1L);
    set(CURLOPT_CUSTOMREQUEST, method.c_str());
    set(CURLOPT_HTTPHEADER, lines);
    set(CURLOPT_HEADERFUNCTION, &HttpExchange::OnHeader);
    set(CURLOPT_HEADERDATA, &exchange);
    set(CURLOPT_WRITEFUNCTION, &HttpExchange::OnBody);
    set(CURLOPT_WRITEDATA, &exchange);
    set(CURLOPT_XFERINFOFUNCTION, &HttpExchange::OnProgress);
    set(CURLOPT_XFERINFODATA, &exchange);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(connectionTimeout));
    set(CURLOPT_TIMEOUT_MS, static_cast<long>(timeout));
    set(CURLOPT_LOW_SPEED_LIMIT, 1000L);                                 // bytes a second,
    set(CURLOPT_LOW_SPEED_TIME, 20L);                                    // for so many seconds: it has stalled
    set(CURLOPT_MAXFILESIZE_LARGE, static_cast<curl_off_t>(mostBytes));  // works only if the server sends the length
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_TCP_KEEPALIVE, 1L);
    set(CURLOPT_TCP_KEEPIDLE, 120L);
    set(CURLOPT_TCP_KEEPINTVL, 60L);
    exchange.ApplySpeedLimit();

    const CURLcode result = curl_easy_perform(easy.get());
    exchange.ReadTimes();
    // Has to be checked before the result, which would be a plain write error for a body that
    // OnBody cut off.
    if (exchange.IsTooLong()) return EnumCurlError::FILESIZE_EXCEEDED;
    if (result == CURLE_OK) response = HttpResponse::FromHeaderText(exchange.header);
    // Relies on EnumCurlError having the same numbers as CURLcode.
    return static_cast<EnumCurlError>(result);
}

// ---- in the main thread ----

AbsHttpRequest::AbsHttpRequest(std::string uri) : Uri(std::move(uri)), Id(++*lastId) {}

void AbsHttpRequest::Send() {
    // A request can be sent once; after Dispose it can't be sent at all.
    if (mTransfer || mDisposed) return;
    mTransfer = OnPreSend();
    mTransfer->url = Uri;
    mTransfer->method = Method;
    mTransfer->connectionTimeout = ConnectionTimeoutInMilliSec;
    mTransfer->timeout = TimeoutInMilliSec;
    for (const auto& [name, content] : mHeader) mTransfer->header.push_back(name + ":" + content);
    if (!mHeader.Has("Content-Type")) mTransfer->header.push_back("Content-Type:" + ContentType);

    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);  // before any worker needs it
    static_cast<void>(ready);
    if (OnReportDownloadProgress) mProgressReports = Timer::EveryFrame({this, &AbsHttpRequest::ReportProgress});
    // The lambda holds its own reference, so the transfer outlives a request that is dropped while
    // the worker runs.
    Workers::Run([running = mTransfer] { running->Perform(); }, {this, &AbsHttpRequest::OnTransferEnded});
}

void AbsHttpRequest::ReportProgress() {
    const double now = mTransfer->downloadedSize, total = mTransfer->totalSize;
    // The total is 0 until the server has told the length, and stays so if it never does; then
    // nothing is reported.
    if (total <= 0 || now == mReportedSize) return;
    mReportedSize = now;
    OnReportDownloadProgress(now, total);
}

void AbsHttpRequest::OnTransferEnded() {
    if (mDisposed) return;
    const HttpResponse& response = mTransfer->response;
    // Comes before OnResponse, so that its handler finds the results of the transfer ready. The
    // HTTP status isn't considered here.
    if (response.CurlError == EnumCurlError::OK && response.DownloaderError == EnumDownloaderError::None)
        OnEndReceive();
    // Guarded so that Dispose still runs if the handler throws.
    Guard("the response to " + Uri, [&] { OnResponse(response); });
    Dispose();
}

// Doesn't wait for the worker, which notices the flag at its next progress call. A response that
// arrives after this is dropped by OnTransferEnded.
void AbsHttpRequest::Dispose() {
    mDisposed = true;
    mProgressReports.Dispose();
    if (mTransfer) mTransfer->cancelled = true;
}

// ---- responses ----

HttpResponse HttpResponse::FromHeaderText(std::string_view text) {
    const std::vector<std::string_view> lines = Lines(text);
    if (lines.empty()) return {};
    // In "HTTP/1.1 404 Not Found" the spaces are at 8 and 12, which gives the version "HTTP/1.1",
    // the state 404 and the message "Not Found".
    const size_t first = lines[0].find(' '), second = lines[0].find(' ', first + 1);
    if (first == text.npos || second == text.npos) return {};

    HttpResponse response;
    response.HttpVersion = lines[0].substr(0, first);
    response.State = NumberOrZero(lines[0].substr(first + 1, second - first - 1));
    response.Message = lines[0].substr(second + 1);
    // Header lines are kept for HTTP errors only; otherwise Header stays empty.
    if (!response.HasHttpError()) return response;
    for (size_t i = 1; i < lines.size() && !lines[i].empty(); ++i) {
        // The first colon separates name and value, so a value may contain more of them.
        const size_t colon = lines[i].find(':');
        if (colon == lines[i].npos) return {};
        response.Header.Set(std::string(Trim(lines[i].substr(0, colon))),
                            std::string(Trim(lines[i].substr(colon + 1))));
    }
    return response;
}

std::string HttpResponse::ErrorMessage() const {
    return Format("Downloader: {0} Curl: {1} Http:{2} Msg:{3}", EnumText(DownloaderError), EnumText(CurlError), State,
                  Message);
}

std::string HttpResponse::HeaderAsString() const {
    std::string text = Message.empty() ? "" : "Message:" + Message + "\n";
    for (const auto& [name, value] : Header) text += name + ":" + value + "\n";
    return text;
}
