#pragma once
// Serves downloadable files over HTTP on loopback, from threads of its own, and simulates the faults that a client must
// handle: any status, a body that is cut or stops coming, a redirect.

#include <atomic>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

class ContentServer {
public:
    struct Answer {
        std::string body;
        int status = 200;
        std::string header;               // further lines, each with its "\r\n"
        size_t sent = std::string::npos;  // bytes of the body to send before it stops
        bool stalls = false;              // then: keeps the client waiting, or hangs up
    };

    static std::atomic<bool> HoldsBack;  // requests wait until it is false again: downloads take real time

    explicit ContentServer(int port = 0);  // 0: a free one
    ~ContentServer();
    ContentServer(const ContentServer&) = delete;

    std::string Url() const { return "http://127.0.0.1:" + std::to_string(mPort); }
    void Set(const std::string& path, Answer answer);  // path: "/a/b"
    void ServeFolder(const std::string& folder);       // for all other paths; missing files are 404
    // Requests for the path so far, with the header lines of the last one.
    int Requests(const std::string& path) const;
    std::string LastHeader(const std::string& path) const;

private:
    struct Asked {
        int count = 0;
        std::string header;
    };
    void Serve();
    void Reply(int connection);
    Answer AnswerTo(const std::string& path, const std::string& header);

    int mListener, mPort;
    std::atomic<bool> mStopping = false;
    mutable std::mutex mMutex;  // guards the fields below
    std::string mFolder;
    std::map<std::string, Answer> mAnswers;
    std::map<std::string, Asked> mAsked;
    std::vector<std::thread> mThreads;
};
