/*
 * Carries bytes between two ends, over TCP sockets set not to block or through buffers in memory.
 * The owner drives a socket line by calling Receive, which moves the opening on, sends what waits
 * and reads what has come. Failures on a line close it and leave their text in Error, while a
 * listener that can't bind throws. Open asks the replaceable opener first, and a listener hands
 * out lines that are open from the start.
 */
#include "engine/net/ByteLine.h"

#include <fcntl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <system_error>

#include "engine/core/Slot.h"
#include "engine/net/NameLookup.h"

namespace {

constexpr size_t maxUnsent = 64 << 20;

Slot<std::function<std::unique_ptr<ByteLine>(const std::string&, int)>> opener;

// Calls on it return at once, and small pieces are sent without waiting for more.
void MakeUnblocked(int socket) {
    // F_SETFL replaces the flags, so the present ones are read first and kept.
    fcntl(socket, F_SETFL, fcntl(socket, F_GETFL) | O_NONBLOCK);
    const int on = 1;
    setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
}

// Starts as Opening with a lookup, or as Open with an accepted socket and no lookup; GoOnOpening
// may therefore run in the first case only. Closed is final, and a socket of -1 means that none is
// owned.
class SocketLine final : public ByteLine {
public:
    SocketLine(const std::string& host, int port) : lookup(std::make_unique<NameLookup>(host, port)) {}
    explicit SocketLine(int accepted) : socket(accepted), state(State::Open) { MakeUnblocked(socket); }
    ~SocketLine() override { Close(""); }

    std::string Receive() override {
        // A line that opens here goes straight on to send what was queued meanwhile.
        if (state == State::Opening) GoOnOpening();
        if (state != State::Open) return "";
        Flush();
        return Read();
    }
    void Send(std::string_view bytes) override {
        if (state == State::Closed) return;
        unsent += bytes;
        // Counted before anything is sent, so a single piece above 64 MiB closes the line too.
        if (unsent.size() > maxUnsent) return Close("the other end reads nothing");
        if (state == State::Open) Flush();
    }
    State GetState() const override { return state; }
    bool IsEnding() const override {
        // The hang-up shows even while bytes are unread, so this can be true before Receive has
        // given out the rest.
        pollfd query{socket, POLLRDHUP, 0};
        return state == State::Closed || (state == State::Open && poll(&query, 1, 0) > 0);
    }
    std::string Error() const override { return error; }

private:
    void Close(const std::string& why) {
        if (socket >= 0) close(socket);
        // Keeps a second Close, such as the destructor's, from closing a number that the system
        // has since given to another file.
        socket = -1;
        state = State::Closed;
        error = why;
    }

    // The host's addresses are tried one after another.
    void GoOnOpening() {
        if (!lookup->IsDone()) return;
        // No socket yet means the lookup has just ended; its error becomes the reason if it found
        // no address.
        if (socket < 0) return TryNextAddress(lookup->Error());
        pollfd query{socket, POLLOUT, 0};
        if (poll(&query, 1, 0) == 0) return;
        // A socket becomes writable when connecting has ended, well or badly; SO_ERROR tells
        // which.
        int failure = 0;
        socklen_t size = sizeof failure;
        getsockopt(socket, SOL_SOCKET, SO_ERROR, &failure, &size);
        if (failure) return TryNextAddress(std::strerror(failure));
        state = State::Open;
    }
    // Calls itself on an immediate failure until one attempt is under way or the addresses run
    // out. The last failure is the one reported.
    void TryNextAddress(const std::string& failure) {
        if (socket >= 0) close(std::exchange(socket, -1));
        if (tried == lookup->Addresses().size()) return Close(failure);
        const HostAddress& address = lookup->Addresses()[tried];
        ++tried;
        socket = ::socket(address.bytes.ss_family, SOCK_STREAM | SOCK_CLOEXEC, 0);
        if (socket < 0) return TryNextAddress(std::strerror(errno));
        MakeUnblocked(socket);
        // Even a connect that succeeds at once stays Opening until GoOnOpening finds the socket
        // writable.
        if (connect(socket, reinterpret_cast<const sockaddr*>(&address.bytes), address.size) != 0 &&
            errno != EINPROGRESS)
            TryNextAddress(std::strerror(errno));
    }

    void Flush() {
        while (!unsent.empty()) {
            // Without MSG_NOSIGNAL, sending to a closed connection would raise SIGPIPE, which ends
            // the process by default.
            const ssize_t sent = send(socket, unsent.data(), unsent.size(), MSG_NOSIGNAL);
            if (sent <= 0) break;  // the next read tells whether the line is dead
            unsent.erase(0, sent);
        }
    }
    std::string Read() {
        std::string received;
        char piece[65536];
        ssize_t count = 1;
        // The size is checked before each piece, so the result can pass the limit by less than 64
        // KiB.
        while (count > 0 && received.size() < maxAtOnce) {
            count = recv(socket, piece, sizeof piece, 0);
            if (count > 0) received.append(piece, count);
        }
        if (!received.empty()) return received;  // the next call finds out again whether the line has ended
        // 0 means the other end has finished sending. EAGAIN and EINTR only mean nothing was read
        // this time, so the line stays open.
        if (count == 0) Close("");
        if (count < 0 && errno != EAGAIN && errno != EINTR) Close(std::strerror(errno));
        return received;
    }

    static constexpr size_t maxAtOnce = 8 << 20;  // the rest waits in the system until the next frame
    std::unique_ptr<NameLookup> lookup;
    size_t tried = 0;  // addresses so far
    int socket = -1;
    State state = State::Opening;
    std::string unsent, error;
};

class SocketListener final : public LineListener {
public:
    explicit SocketListener(int port) : socket(::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0)) {
        const int on = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(port);
        // Only programs on this machine can connect. Port 0 lets the system choose a port, which
        // Port then reports.
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        if (bind(socket, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0 || listen(socket, 16) != 0) {
            // Saved first, as close may change errno. The destructor doesn't run after a throw
            // here, so the socket is closed by hand.
            const int failure = errno;
            close(socket);
            throw std::system_error(failure, std::generic_category(), "listening on port " + std::to_string(port));
        }
    }
    ~SocketListener() override { close(socket); }

    std::unique_ptr<ByteLine> Accept() override {
        // Null when nobody is waiting, since the listening socket doesn't block.
        const int accepted = accept4(socket, nullptr, nullptr, SOCK_CLOEXEC);
        return accepted < 0 ? nullptr : std::make_unique<SocketLine>(accepted);
    }
    int Port() const override {
        sockaddr_in address{};
        socklen_t size = sizeof address;
        getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
        return ntohs(address.sin_port);
    }

private:
    int socket;
};

// What one end sends lies with the other until it is read.
class PipeLine final : public ByteLine {
public:
    // Shared by both lines, so that either may be destroyed first.
    struct End {
        std::string received;
        bool otherClosed = false;
    };
    PipeLine(std::shared_ptr<End> own, std::shared_ptr<End> other) : own(std::move(own)), other(std::move(other)) {}
    ~PipeLine() override { other->otherClosed = true; }

    std::string Receive() override {
        // The last bytes come out while the state is still Open; the call after them closes the
        // line.
        if (own->otherClosed && own->received.empty()) state = State::Closed;
        return std::exchange(own->received, {});
    }
    void Send(std::string_view bytes) override {
        if (!own->otherClosed) other->received += bytes;
    }
    State GetState() const override { return state; }
    bool IsEnding() const override { return own->otherClosed; }

private:
    std::shared_ptr<End> own, other;
    State state = State::Open;
};

}  // namespace

std::unique_ptr<ByteLine> ByteLines::Open(const std::string& host, int port) {
    if (opener.Get()) return opener.Get()(host, port);
    return std::make_unique<SocketLine>(host, port);
}

std::unique_ptr<LineListener> ByteLines::Listen(int port) { return std::make_unique<SocketListener>(port); }

std::pair<std::unique_ptr<ByteLine>, std::unique_ptr<ByteLine>> ByteLines::Pipe() {
    auto first = std::make_shared<PipeLine::End>(), second = std::make_shared<PipeLine::End>();
    // The ends are crossed: what one line writes to is what the other reads from.
    return {std::make_unique<PipeLine>(first, second), std::make_unique<PipeLine>(second, first)};
}

void ByteLines::SetOpener(std::function<std::unique_ptr<ByteLine>(const std::string&, int)> newOpener) {
    // An empty function brings the sockets back.
    opener.Get() = std::move(newOpener);
}
