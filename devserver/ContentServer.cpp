/*
 * Answers an HTTP request with a prepared answer, a file from a folder or a 404, and then closes
 * the connection. The constructor binds the port and starts threads that share the listener; each
 * accepts a connection, reads its header, looks up the answer and sends it before it takes the
 * next. Answers, folder and the record of requests are shared under mMutex, which is held for the
 * lookup but not while bytes are sent. Waits for a client are cut into short steps that watch
 * mStopping, so the destructor can join the threads soon.
 */
#include "devserver/ContentServer.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>

#include "engine/io/Files.h"
#include "engine/text/Format.h"

namespace {

constexpr int threadCount = 16;  // connections at a time

// Whether the client goes on before the time is up, or the server ends.
bool IsReady(int connection, short event, int patienceMs, const std::atomic<bool>& isStopping) {
    constexpr int stepMs = 50;
    pollfd client{connection, event, 0};
    // Any result of poll but 0 counts as ready, a hang-up or an error included: the recv or send
    // that follows then reports it.
    for (int waitedMs = 0; waitedMs < patienceMs && !isStopping; waitedMs += stepMs)
        if (poll(&client, 1, stepMs) != 0) return true;
    return false;
}

// Reads up to the empty line that ends a header. Returns nothing when the client hangs up first or says no more.
std::string ReadHeader(int connection, const std::atomic<bool>& isStopping) {
    constexpr int patienceMs = 5000;
    std::string header;
    char piece[2048];
    while (header.find("\r\n\r\n") == header.npos) {
        if (!IsReady(connection, POLLIN, patienceMs, isStopping)) return {};
        const ssize_t count = recv(connection, piece, sizeof piece, 0);
        if (count <= 0 || header.size() > 1 << 16) return {};
        header.append(piece, static_cast<size_t>(count));
    }
    return header;
}

void SendAll(int connection, std::string_view bytes, const std::atomic<bool>& isStopping) {
    constexpr int patienceMs = 60'000;  // a slow download takes its next piece after many seconds
    while (!bytes.empty() && IsReady(connection, POLLOUT, patienceMs, isStopping)) {
        // MSG_NOSIGNAL makes a lost client an error, where SIGPIPE would end the process.
        // MSG_DONTWAIT sends just what fits now, so a slow client can't hold the thread inside
        // send, where it wouldn't see isStopping.
        const ssize_t count = send(connection, bytes.data(), bytes.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
        if (count <= 0) return;
        bytes.remove_prefix(static_cast<size_t>(count));
    }
}

}  // namespace

std::atomic<bool> ContentServer::HoldsBack = false;

ContentServer::ContentServer(int wantedPort) : mListener(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    const int on = 1;  // the port of a server that has just ended can be taken at once
    setsockopt(mListener, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<uint16_t>(wantedPort));
    socklen_t size = sizeof address;
    auto* any = reinterpret_cast<sockaddr*>(&address);
    if (bind(mListener, any, size) != 0 || listen(mListener, 64) != 0 || getsockname(mListener, any, &size) != 0)
        throw std::system_error(errno, std::generic_category(), "a server on loopback");
    mPort = ntohs(address.sin_port);
    for (int i = 0; i < threadCount; ++i) mThreads.emplace_back([this] { Serve(); });
}

ContentServer::~ContentServer() {
    mStopping = true;
    // Wakes the threads that wait in accept4, which then see mStopping. The listener is closed
    // only after the joins, as its number could otherwise go to another socket while a thread
    // still uses it.
    shutdown(mListener, SHUT_RDWR);
    for (std::thread& thread : mThreads) thread.join();
    HoldsBack = false;  // a test that failed may have left it on
    close(mListener);
}

void ContentServer::Set(const std::string& path, Answer answer) {
    std::lock_guard lock(mMutex);
    mAnswers[path] = std::move(answer);
}

void ContentServer::ServeFolder(const std::string& served) {
    std::lock_guard lock(mMutex);
    mFolder = served;
}

int ContentServer::Requests(const std::string& path) const {
    std::lock_guard lock(mMutex);
    const auto found = mAsked.find(path);
    return found == mAsked.end() ? 0 : found->second.count;
}

std::string ContentServer::LastHeader(const std::string& path) const {
    std::lock_guard lock(mMutex);
    const auto found = mAsked.find(path);
    return found == mAsked.end() ? "" : found->second.header;
}

void ContentServer::Serve() {
    while (!mStopping) {
        const int connection = accept4(mListener, nullptr, nullptr, SOCK_CLOEXEC);
        if (connection < 0) continue;
        Reply(connection);
        close(connection);
    }
}

ContentServer::Answer ContentServer::AnswerTo(const std::string& path, const std::string& header) {
    std::lock_guard lock(mMutex);
    Asked& now = mAsked[path];
    ++now.count;
    now.header = header;
    if (const auto found = mAnswers.find(path); found != mAnswers.end()) return found->second;
    if (!mFolder.empty() && path.find("..") == path.npos)
        if (std::optional<std::string> file = Files::Read(mFolder + path)) return {.body = std::move(*file)};
    return {.body = "not here", .status = 404};
}

void ContentServer::Reply(int connection) {
    const std::string header = ReadHeader(connection, mStopping);  // "GET /path HTTP/1.1", then a line for each header
    // For "GET /a/b HTTP/1.1" from is 4 and the next space is at 8, which gives "/a/b". An empty
    // header has no space: npos + 1 is 0, and the path is empty.
    const size_t from = header.find(' ') + 1;
    const std::string path = header.substr(from, header.find(' ', from) - from);
    const Answer answer = AnswerTo(path, header);
    pollfd client{connection, POLLIN, 0};  // readable once it hangs up
    while (HoldsBack && !mStopping && poll(&client, 1, 5) == 0) continue;
    // Content-Length is the full size even if less is sent: with a body of 100 bytes and sent =
    // 40, the client is promised 100 and gets 40, so it can tell that the body was cut.
    SendAll(connection,
            Format("HTTP/1.1 {0} Answer\r\nContent-Length: {1}\r\nConnection: close\r\n{2}\r\n", answer.status,
                   answer.body.size(), answer.header),
            mStopping);
    SendAll(connection, std::string_view(answer.body).substr(0, answer.sent), mStopping);
    while (answer.stalls && !mStopping && poll(&client, 1, 50) == 0) continue;
}
