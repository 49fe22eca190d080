#include "devserver/DevDownloads.h"

#include "assets/resources/SpecialDirectories.h"
#include "devserver/ContentServer.h"
#include "login/LoginSystem.h"
#include "login/session/SessionSystem.h"
#include "net/NetConfig.h"

namespace {

void DownloadFrom(const std::string& url) {
    CDNConfig& cdn = NetConfig::Instance().CDN.CurrentCDN;
    cdn.SetAssertsUrl(url);
    cdn.SetAssertsUrlOri(url);
    cdn.SetPlayerHeadUrl(url);
    cdn.SetPlayerHeadUrlOri(url);
    // The next login reads them anew, and would find those of an earlier start.
    if (HasSystems() && Systems().Login()) Systems().Login()->Session.ServerInfo->SaveToUserDefault();
}

}  // namespace

DevDownloads::DevDownloads() = default;
DevDownloads::~DevDownloads() = default;

void DevDownloads::ServeContent(int32_t port) {
    mContentServer = std::make_unique<ContentServer>(port);
    mContentServer->ServeFolder(AssetBundleSpec::PackagePath() + "-server");
    if (port == 0) DownloadFrom(mContentServer->Url());
}

void DevDownloads::Publish(const std::string& path, std::string bytes) {
    if (mContentServer) mContentServer->Set(path, {std::move(bytes)});
}

void DevDownloads::WithholdContent() {
    mSilentListener = ByteLines::Listen(0);
    DownloadFrom("http://127.0.0.1:" + std::to_string(mSilentListener->Port()));
}
