#include "net/MainCdnUrlRoot.h"

#include "net/NetConfig.h"

const std::string& MainCdnUrlRoot::Url() const {
    const CDNConfig& cdn = NetConfig::Instance().CDN.CurrentCDN;
    return Resolve(mCurrentUrl, mIsAsserts ? cdn.AssertsUrl() : cdn.PlayerHeadUrl());
}

const std::string& MainCdnUrlRoot::OrigionUrl() const {
    const CDNConfig& cdn = NetConfig::Instance().CDN.CurrentCDN;
    return Resolve(mOrigionUrl, mIsAsserts ? cdn.AssertsUrlOri() : cdn.PlayerHeadUrlOri());
}

const std::string& MainCdnUrlRoot::Resolve(std::string& url, const std::string& host) const {
    if (url.empty() && !host.empty()) url = NetConfig::Address("http://" + mFormatter, host);
    return url;
}
