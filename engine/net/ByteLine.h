#pragma once
// Byte connections ("lines") to another program, or to another part of this one. Nothing here blocks: the main thread
// asks a line from time to time what it has received.

#include <functional>
#include <memory>
#include <string>
#include <string_view>

class ByteLine {
public:
    enum class State { Opening, Open, Closed };

    virtual ~ByteLine() = default;  // closes it
    // Sends what waits, and returns what has come. A line closed by the other end stays open until all is read.
    virtual std::string Receive() = 0;
    virtual void Send(std::string_view bytes) = 0;  // dropped once the line is closed
    virtual State GetState() const = 0;             // as of the last Receive
    // The other end has closed it, though bytes may still wait to be read.
    virtual bool IsEnding() const { return GetState() == State::Closed; }
    virtual std::string Error() const { return ""; }  // why it closed; empty when the other end did it
};

// Waits for lines that others open.
class LineListener {
public:
    virtual ~LineListener() = default;
    virtual std::unique_ptr<ByteLine> Accept() = 0;  // none when nobody is there
    virtual int Port() const = 0;
};

namespace ByteLines {

std::unique_ptr<ByteLine> Open(const std::string& host, int port);
// On this machine only. Port 0 takes a free one. Throws std::system_error when it can't.
std::unique_ptr<LineListener> Listen(int port);

// Two ends of a line that never leaves the program.
std::pair<std::unique_ptr<ByteLine>, std::unique_ptr<ByteLine>> Pipe();
// From now on lines open to a server in this program; none: to the network again.
void SetOpener(std::function<std::unique_ptr<ByteLine>(const std::string& host, int port)> opener);

}  // namespace ByteLines
