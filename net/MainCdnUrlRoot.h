#pragma once
// Where one kind of file lies on the content servers.

#include <string>

// A path on the content servers. The packages of all stores ask there, though the folder is named after only one.
inline std::string PublishedPath(const std::string& path) { return "qv/de_rered_or/" + path; }

class MainCdnUrlRoot {
public:
    // The format stands for the server as {0}: "{0}/qn/img/". Assets and players' heads may have servers of their own.
    MainCdnUrlRoot(bool isAsserts, std::string formatter) : mFormat(std::move(formatter)), mIsForAssets(isAsserts) {}

    // Empty until a server is known; then it stays.
    const std::string& Url() const;
    const std::string& OrigionUrl() const;  // the fallback for files that the first lacks

private:
    const std::string& Resolve(std::string& url, const std::string& host) const;

    std::string mFormat;
    mutable std::string mUrl, mFallbackUrl;
    bool mIsForAssets;
};
