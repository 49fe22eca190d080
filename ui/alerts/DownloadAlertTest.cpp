/*
 * Tests the download alert from the question to its end against a content server inside the test.
 * The fixture serves two small groups, Tanks and Lakeside, and updates the download service in
 * every frame, so downloads move on only while a test runs frames. The tests cover refusing and
 * accepting, a city ground that waits for its group, and a failed download.
 */
#include "ui/alerts/DownloadProgressAlert.h"

#include "app/localization/LocalizationService.h"
#include "config/test/TestTables.h"
#include "devserver/DownloadTest.h"
#include "engine/io/Files.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/Text.h"
#include "scene/ground/HomeGroundSpec.h"
#include "ui/core/UITest.h"

namespace {

class DownloadAlertTest : public UITest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        AddContentTypes();
        std::map<std::string, std::string> files{
            {"scene/tank/prefab/tank.template", "tank\n"},
            {"scene/lakeside/res.template", "Bg\n"},
            {"groups.txt",
             "Tanks {\"storage\": \"Scene\", \"priority\": 7, \"bundles\": [\"tank/prefab/*\"]}\n"
             "Lakeside {\"storage\": \"Scene\", \"priority\": 7, \"bundles\": [\"lakeside/*\"]}\n"}};
        ServeDownloads(mServer, PackedContent(PackedContent::WithWindows(files)));
        // Marks each web report as done at once, so that none stays pending.
        SetWebServer([](const std::shared_ptr<WebTransfer>& report) { report->done = true; });
        OpenWindow();
        mUpdate = Timer::EveryFrame(&DownloadService::Update);
        LocalizationService::Instance().SetText("165236", "{0} must be downloaded.");
    }
    void TearDown() override {
        // Ends the updates first, so that no frame runs them while the rest is taken down.
        mUpdate = {};
        ConfigDb::Reset({});
        UITest::TearDown();
    }
    const std::vector<AssetBundleGroupLocator> mTanks{{EnumLoaderType::Scene, "Tanks"}, {EnumLoaderType::Scene, ""}};
    ContentServer mServer;
    Disposable mUpdate;
};

TEST_F(DownloadAlertTest, AFeatureOpensWhenItsFilesAreHere) {
    EXPECT_TRUE(DownloadProgressAlert::CheckNeedDownload({{EnumLoaderType::Scene, ""}}));
    EXPECT_FALSE(DownloadProgressAlert::CheckNeedDownload(mTanks));
    int opened = 0;
    Ref<DownloadProgressAlert> body = DownloadProgressAlert::CreateAlertIfNeedDownload([&] { ++opened; }, mTanks);
    ASSERT_TRUE(body);
    Frames(3);
    Picture("download_ask");
    Tap(body->Root()->Find("Btns/NotNowBtn"));
    // The reference turns false once the alert is gone, which the tests also use to wait for the
    // end of a download.
    EXPECT_FALSE(body);
    body = DownloadProgressAlert::CreateAlertIfNeedDownload([&] { ++opened; }, mTanks);
    body->Root()->Find("Btns/DownloadBtn")->Get<Button>()->OnPointerClick(nullptr);
    EXPECT_TRUE(body->Root()->Find("Progress")->IsActive());
    Frame();
    Picture("download");
    RunUntil([&] { return !body; });
    // One call, not two: the alert closed with NotNowBtn had a callback as well, and it never ran.
    EXPECT_EQ(opened, 1);
    EXPECT_FALSE(DownloadProgressAlert::CreateAlertIfNeedDownload([&] { ++opened; }, mTanks));
}

TEST_F(DownloadAlertTest, ACityWaitsForItsDecoration) {
    // Pic_2 names the Lakeside group from SetUp, which ties ground 7 to a download.
    UseTables({{"IndividuationConfig", R"([{"Id": 7, "Type": 8, "Pic_2": "Lakeside"}])"}});
    // With false the answer is still no, but no alert opens; with true, below, it asks and calls
    // back when the files are here.
    EXPECT_FALSE(HomeGroundSpec::EnsureAssetsReady(7, false));
    EXPECT_TRUE(UIManager::AlertViewManager().GetTopView() == nullptr);
    bool here = false;
    EXPECT_FALSE(HomeGroundSpec::EnsureAssetsReady(7, true, [&] { here = true; }));
    Frames(3);
    Tap(UIManager::AlertViewManager().GetTopView()->Root()->FindDeep("DownloadBtn"));
    RunUntil([&] { return here; });
    EXPECT_TRUE(HomeGroundSpec::EnsureAssetsReady(7, true));
}

TEST_F(DownloadAlertTest, AFailureIsTold) {
    // Takes the files away after SetUp, so the download starts and then fails. The callback can be
    // null, as only a finished download calls it.
    mServer.ServeFolder("/nowhere");
    Ref<DownloadProgressAlert> body = DownloadProgressAlert::CreateAlertIfNeedDownload(nullptr, mTanks);
    body->Root()->Find("Btns/DownloadBtn")->Get<Button>()->OnPointerClick(nullptr);
    RunUntil([&] { return !body; });
    EXPECT_EQ(UIManager::AlertViewManager().GetTopView()->Root()->Name(), "UIYesNoAlert");
}

}  // namespace
