#pragma once
// Where the client in this process finds what isn't in its package: on a content server of the game server's own, or
// nowhere.

#include <cstdint>
#include <memory>
#include <string>

#include "engine/net/ByteLine.h"

class ContentServer;

class DevDownloads {
public:
    DevDownloads();
    ~DevDownloads();

    // Serves the packer's downloads, always over real connections. On a free port (0) the client in this process finds
    // it; others look on port 8091.
    void ServeContent(int32_t port = 0);
    void Publish(const std::string& path, std::string bytes);  // one more file among them
    void WithholdContent();                                    // downloads of this program neither come nor fail

private:
    std::unique_ptr<ContentServer> mContentServer;
    std::unique_ptr<LineListener> mSilentListener;
};
