#include "assets/download/HttpRequest.h"

#include <curl/curl.h>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "engine/time/Workers.h"

namespace {

constexpr size_t mostHeaderBytes = 1 << 20;
Slot<int32_t> lastId;

size_t OnHeader(char* bytes, size_t, size_t count, void* data) {
    std::string& header = static_cast<HttpTransfer*>(data)->responseHeader;
    const std::string_view line(bytes, count);
    if (line.starts_with("HTTP/")) header.clear();
    if (header.size() + count > mostHeaderBytes) return 0;
    header += line;
    return count;
}

size_t OnBody(char* bytes, size_t, size_t count, void* data) {
    auto& transfer = *static_cast<HttpTransfer*>(data);
    bool kept = false;
    Guard("storing what was downloaded", [&] { kept = transfer.TakeBody({bytes, count}); });
    return kept ? count : 0;
}

// Called at least once a second, whatever the server does.
struct Progress {
    HttpTransfer& transfer;
    CURL* easy;
    int32_t speedLimit = 0;

    void ApplySpeedLimit() {
        const int32_t wanted = std::max(transfer.speedLimit.load(), 0);
        if (wanted == speedLimit) return;
        speedLimit = wanted;
        curl_easy_setopt(easy, CURLOPT_MAX_RECV_SPEED_LARGE, static_cast<curl_off_t>(wanted));
    }
    static int Report(void* data, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
        auto& self = *static_cast<Progress*>(data);
        self.transfer.totalSize = static_cast<double>(total);
        self.transfer.downloadedSize = static_cast<double>(now);
        self.ReadTimes();
        self.ApplySpeedLimit();
        return self.transfer.cancelled || Workers::AreStopping();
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

}  // namespace

// ---- on the worker ----

void HttpTransfer::Perform() {
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> easy(curl_easy_init(), curl_easy_cleanup);
    if (!easy) {
        outcome = EnumCurlError::FAILED_INIT;
        return;
    }
    curl_slist* lines = nullptr;
    for (const std::string& line : header) lines = curl_slist_append(lines, line.c_str());
    const std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> freed(lines, curl_slist_free_all);
    Progress progress{*this, easy.get()};

    auto set = [&](CURLoption option, auto value) { curl_easy_setopt(easy.get(), option, value); };
    set(CURLOPT_URL, url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_SSL_VERIFYHOST, 2L);
    set(CURLOPT_SSL_VERIFYPEER, 1L);
    set(CURLOPT_CUSTOMREQUEST, method.c_str());
    set(CURLOPT_HTTPHEADER, lines);
    set(CURLOPT_HEADERFUNCTION, &OnHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_WRITEFUNCTION, &OnBody);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_XFERINFOFUNCTION, &Progress::Report);
    set(CURLOPT_XFERINFODATA, &progress);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(connectionTimeout));
    set(CURLOPT_TIMEOUT_MS, static_cast<long>(timeout));
    set(CURLOPT_LOW_SPEED_LIMIT, 1000L);  // bytes a second,
    set(CURLOPT_LOW_SPEED_TIME, 20L);     // for so many seconds: it has stalled
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_TCP_KEEPALIVE, 1L);
    set(CURLOPT_TCP_KEEPIDLE, 120L);
    set(CURLOPT_TCP_KEEPINTVL, 60L);
    progress.ApplySpeedLimit();

    outcome = static_cast<EnumCurlError>(curl_easy_perform(easy.get()));
    progress.ReadTimes();
    if (outcome == EnumCurlError::OK && !Finish()) outcome = EnumCurlError::WRITE_ERROR;
}

// ---- in the main thread ----

AbsHttpRequest::AbsHttpRequest(std::string uri) : Uri(std::move(uri)), Id(++*lastId) {}

void AbsHttpRequest::Send() {
    if (mDisposed || std::exchange(mSent, true)) return;
    const Ref<AbsHttpRequest> held(this);  // a target that can't be made ends it here and now
    std::shared_ptr<HttpTransfer> transfer = OnPreSend();
    if (!transfer || mDisposed) return;

    transfer->url = Uri;
    transfer->method = Method;
    transfer->connectionTimeout = ConnectionTimeoutInMilliSec;
    transfer->timeout = TimeoutInMilliSec;
    for (const auto& [name, content] : mHeader) transfer->header.push_back(name + ":" + content);
    if (!mHeader.Has("Content-Type")) transfer->header.push_back("Content-Type:" + ContentType);

    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);  // before any worker needs it
    static_cast<void>(ready);
    mTransfer = std::move(transfer);
    if (OnReportDownloadProgress) mProgressReports = Timer::EveryFrame({this, &AbsHttpRequest::ReportProgress});
    Workers::Run([running = mTransfer] { running->Perform(); }, {this, &AbsHttpRequest::HandleCurlResponse});
}

void AbsHttpRequest::ReportProgress() {
    const double now = mTransfer->downloadedSize, total = mTransfer->totalSize;
    if (total <= 0 || now == mReportedSize) return;
    mReportedSize = now;
    OnReportDownloadProgress(now, total);
}

void AbsHttpRequest::HandleCurlResponse() {
    if (mDisposed) return;
    HttpResponse response;
    if (mTransfer->outcome == EnumCurlError::OK) {
        OnEndReceive();
        response = HttpResponse::FromHeaderText(mTransfer->responseHeader);
    } else {
        response.CurlError = mTransfer->outcome;
    }
    Guard("the response to " + Uri, [&] { OnResponse(response); });
    Dispose();
}

void AbsHttpRequest::Dispose() {
    mDisposed = true;
    mProgressReports.Dispose();
    if (mTransfer) mTransfer->cancelled = true;
}

// ---- responses ----

HttpResponse HttpResponse::FromHeaderText(std::string_view text) {
    const std::vector<std::string_view> lines = Lines(text);
    if (lines.empty()) return {};
    const size_t first = lines[0].find(' '), second = lines[0].find(' ', first + 1);
    if (first == text.npos || second == text.npos) return {};

    HttpResponse response;
    response.HttpVersion = lines[0].substr(0, first);
    response.State = ParseNumber<int32_t>(lines[0].substr(first + 1, second - first - 1)).value_or(0);
    response.Message = lines[0].substr(second + 1);
    if (!response.HasHttpError()) return response;
    for (size_t i = 1; i < lines.size() && !lines[i].empty(); ++i) {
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
