#pragma once
// The fixture of tests whose content lies partly on a content server of their own: Serve packs it, and makes the
// systems that load and download it.

#include <gtest/gtest.h>

#include "app/KelSystemManager.h"
#include "app/SystemRegistration.h"
#include "assets/content/DownloadContentSystem.h"
#include "assets/download/DownloadService.h"
#include "devserver/ContentServer.h"
#include "engine/net/Web.h"
#include "engine/test/EngineTest.h"
#include "engine/time/Timer.h"
#include "net/NetConfig.h"
#include "scene/core/SceneSystem.h"
#include "tools/pack/PackedContent.h"

// What isn't in the package is downloaded from there.
inline void ServeDownloads(ContentServer& server, const PackedContent& content) {
    EXPECT_EQ(content.problems, std::vector<std::string>());
    server.ServeFolder(content.folder + "/package-server");
    CDNConfig& cdn = NetConfig::Instance().CDN.CurrentCDN;
    cdn.SetAssertsUrl(server.Url());
    cdn.SetAssertsUrlOri(server.Url());
}

class DownloadTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        mUpdate = Timer::EveryFrame(&DownloadService::Update);
        // Failed downloads are reported by web requests.
        SetWebServer([](const std::shared_ptr<WebTransfer>& report) { report->done = true; });
    }
    void TearDown() override {
        mUpdate = {};
        mManager = nullptr;
        EngineTest::TearDown();
    }

    // By path in content/.
    void Serve(const std::map<std::string, std::string>& files) {
        ServeDownloads(mServer, PackedContent(files));
        mManager = Make<KelSystemManager>(
            std::vector{RegisterSystem<SceneSystem>(100), RegisterSystem<DownloadContentSystem>(100)});
        for (int i = 0; i < 2; ++i) mManager->InstallSystemByIndex(i);
        for (int i = 0; i < 2; ++i) mManager->PreloadSystemByIndex(i);
    }

    ContentServer mServer;
    Ref<KelSystemManager> mManager;

private:
    Disposable mUpdate;
};
