#pragma once
// Short exchanges with web servers. A worker carries them out; the main thread asks whether one is done. Dropping an
// exchange aborts it.
//
//   WebExchange exchange({.url = "http://...", .timeout = 15});
//   while (!exchange.IsDone()) co_await Wait::Frame();
//   const WebReply& reply = exchange.Reply();
//   if (reply.error.empty() && reply.status == 200) ...reply.body...

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

struct WebRequest {
    std::string url;  // http, https or file
    bool post = false;
    std::vector<std::pair<std::string, std::string>> headers;  // sent in this order
    std::string body;                                          // of a post
    std::string method;                                        // in place of GET or POST
    int timeout = 60;                                          // whole seconds
};

struct WebReply {
    int status = 0;     // also of an answer that broke off
    std::string error;  // what went wrong on the way; empty when a whole answer came, whatever its status
    std::string body;
};

struct WebTransfer {
    WebRequest request;
    WebReply reply;                     // only for whoever answers, until it is done
    bool done = false;                  // only for the main thread
    std::atomic<bool> aborted = false;  // nobody waits for the reply any more
};

class WebExchange {
public:
    WebExchange() = default;  // none; never done
    explicit WebExchange(WebRequest request);
    WebExchange(WebExchange&& other) = default;
    WebExchange& operator=(WebExchange&& other) noexcept {
        std::swap(transfer, other.transfer);
        return *this;
    }
    ~WebExchange() {
        if (transfer) transfer->aborted = true;
    }

    bool IsDone() const { return transfer && transfer->done; }
    const WebReply& Reply() const { return transfer->reply; }  // once done

private:
    std::shared_ptr<WebTransfer> transfer;
};

// A form with files: sets body and header of a request.
struct WebPart {
    std::string name, content;
    std::string fileName, type;  // of a file
};
void SetParts(WebRequest& request, const std::vector<WebPart>& parts);

// A server in this program answers all requests in place of the network, until none is set.
void SetWebServer(std::function<void(const std::shared_ptr<WebTransfer>&)> server);
