/*
 * Carries out web requests with libcurl on workers, or hands them to a server set within the
 * program. An exchange and its job share one WebTransfer: the worker reads the request and fills
 * the reply, then the job's callback sets done, and only after that may the reply be read. The
 * aborted flag goes the other way, from the exchange's destructor to the progress function.
 */
#include "engine/net/Web.h"

#include <curl/curl.h>

#include "engine/core/Slot.h"
#include "engine/time/Workers.h"

namespace {

constexpr size_t maxBytes = 64 << 20;  // of a reply's body

Slot<std::function<void(const std::shared_ptr<WebTransfer>&)>> localServer;

size_t OnBody(char* bytes, size_t, size_t count, void* data) {
    std::string& body = static_cast<WebTransfer*>(data)->reply.body;
    // Taking fewer bytes than were offered makes curl fail the transfer, so a body may reach
    // 67,108,864 bytes but not pass that.
    if (body.size() + count > maxBytes) return 0;
    body.append(bytes, count);
    return count;
}

// Called at least once a second, whatever the server does.
int OnProgress(void* data, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    // Anything but 0 makes curl abort, so a dropped exchange doesn't hold its worker until the
    // timeout.
    return static_cast<WebTransfer*>(data)->aborted || Workers::AreStopping();
}

// curl copies neither the posted body nor the header list, so both must outlive the transfer. The
// casts matter too: curl reads each value as the exact type that its option expects.
void SetOptions(CURL* easy, WebTransfer& transfer, curl_slist* headerLines) {
    const WebRequest& request = transfer.request;
    auto set = [&](CURLoption option, auto value) { curl_easy_setopt(easy, option, value); };
    set(CURLOPT_URL, request.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https,file");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_HTTPHEADER, headerLines);
    // The size is given because a body may contain zero bytes, where curl would otherwise stop
    // counting.
    if (request.post) {
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        set(CURLOPT_POSTFIELDS, request.body.c_str());
    }
    if (!request.method.empty()) set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
    set(CURLOPT_WRITEFUNCTION, &OnBody);
    set(CURLOPT_WRITEDATA, &transfer);
    set(CURLOPT_XFERINFOFUNCTION, &OnProgress);
    set(CURLOPT_XFERINFODATA, &transfer);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_TIMEOUT, static_cast<long>(request.timeout));
    set(CURLOPT_NOSIGNAL, 1L);
}

void Perform(WebTransfer& transfer) {
    const WebRequest& request = transfer.request;
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> easy(curl_easy_init(), curl_easy_cleanup);
    curl_slist* lines = nullptr;
    // curl copies each line, so the temporary string may go at once.
    for (const auto& [name, value] : request.headers) lines = curl_slist_append(lines, (name + ": " + value).c_str());
    const std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> freed(lines, curl_slist_free_all);
    SetOptions(easy.get(), transfer, lines);

    const CURLcode outcome = curl_easy_perform(easy.get());
    long status = 0;
    curl_easy_getinfo(easy.get(), CURLINFO_RESPONSE_CODE, &status);
    transfer.reply.status = static_cast<int>(status);
    if (outcome != CURLE_OK)
        transfer.reply.error = curl_easy_strerror(outcome);
    else if (request.url.starts_with("file:"))
        transfer.reply.status = 200;  // files have none, and callers ask for it
}

}  // namespace

WebExchange::WebExchange(WebRequest request) : transfer(std::make_shared<WebTransfer>()) {
    transfer->request = std::move(request);
    if (localServer.Get()) {
        // No job runs on this path, so whoever answers must set done as well as the reply.
        localServer.Get()(transfer);
        return;
    }
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);  // before any worker needs it
    static_cast<void>(ready);
    // Both lambdas share ownership of the transfer, so it outlives an exchange that is dropped
    // midway.
    Workers::Run([sent = transfer] { Perform(*sent); }, Callback<>([sent = transfer] { sent->done = true; }));
}

// Replaces the body but appends the header, so call it once per request. It leaves the post flag
// alone, and without that flag the body isn't sent.
void SetParts(WebRequest& request, const std::vector<WebPart>& parts) {
    const std::string boundary = "----part-7d1f3a90c25e46b8";
    request.body.clear();
    for (const WebPart& part : parts) {
        request.body += "--" + boundary + "\r\nContent-Disposition: form-data; name=\"" + part.name + "\"";
        if (!part.fileName.empty())
            request.body += "; filename=\"" + part.fileName + "\"\r\nContent-Type: " + part.type;
        // The empty line ends the part's headers; the content follows as it is, unencoded.
        request.body += "\r\n\r\n" + part.content + "\r\n";
    }
    request.body += "--" + boundary + "--\r\n";
    request.headers.emplace_back("Content-Type", "multipart/form-data; boundary=" + boundary);
}

void SetWebServer(std::function<void(const std::shared_ptr<WebTransfer>&)> server) {
    localServer.Get() = std::move(server);
}
