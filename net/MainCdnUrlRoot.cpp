/*
 * Builds a file kind's main and fallback addresses from its format and the current content hosts,
 * each when first asked for, and keeps them for later calls.
 */
#include "net/MainCdnUrlRoot.h"

#include "net/NetConfig.h"

const std::string& MainCdnUrlRoot::Url() const {
    const CDNConfig& cdn = NetConfig::Instance().CDN.CurrentCDN;
    return Resolve(mUrl, mIsForAssets ? cdn.AssertsUrl() : cdn.PlayerHeadUrl());
}

const std::string& MainCdnUrlRoot::OrigionUrl() const {
    const CDNConfig& cdn = NetConfig::Instance().CDN.CurrentCDN;
    return Resolve(mFallbackUrl, mIsForAssets ? cdn.AssertsUrlOri() : cdn.PlayerHeadUrlOri());
}

const std::string& MainCdnUrlRoot::Resolve(std::string& url, const std::string& host) const {
    // Without a host the address stays empty, so the next call tries again.
    if (url.empty() && !host.empty()) url = NetConfig::Address("http://" + mFormat, host);
    return url;
}
