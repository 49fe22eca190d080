/*
 * Runs the download code against a local content server and checks what callers hear, which
 * requests are made and which files remain. The fixture publishes a few bundles, pictures and
 * texts; a test then asks for some of them, lets the client run until a condition holds and
 * compares the events collected in a string or a sum. Answers such as 404, or a body that is no
 * picture, stand for trouble on the server. Handles kept in mHandles are released before the
 * client is taken down.
 */
#include <gmock/gmock.h>

#include "app/SystemDebugReport.h"
#include "assets/content/AssetDownloader.h"
#include "assets/content/CleanerManager.h"
#include "assets/content/DLCWrapper.h"
#include "assets/content/DownloadBatch.h"
#include "assets/content/DownloadContentCategorySpec.h"
#include "assets/content/HotImageDownloader.h"
#include "assets/content/PlayerHeadDownloader.h"
#include "assets/content/StaticBackgroundDownloadJobs.h"
#include "assets/download/DownloadJobSink.h"
#include "config/general/HotTextureConfig.h"
#include "devserver/DownloadTest.h"
#include "devserver/ServerTest.h"
#include "engine/io/Md5.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/core/UIManager.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr EnumLoaderType ui = EnumLoaderType::Ui, scene = EnumLoaderType::Scene;

// The pictures differ in size alone, so the tests recognize a loaded sprite by its width.
std::string PictureOf(int width, int height) { return Texture::Create(width, height, {9, 9, 9, 255})->ToPng(); }

// A client with some remote content, its content server, and the system that downloads it.
class DownloadContentTest : public DownloadTest {
protected:
    void SetUp() override {
        DownloadTest::SetUp();
        // The pattern of RtsUnit takes in tank and crew but not home. So the group has two bundles
        // to download, while home loads without waiting.
        Serve({{"scene/tank/prefab/tank.template", "tank\n"},
               {"scene/tank/prefab/crew.template", "crew\n"},
               {"scene/home/prefab/home.template", "home\n"},
               {"hotimages/small.png", PictureOf(100, 50)},
               {"hotimages/large.png", PictureOf(300, 50)},
               {"texts/en/names.txt", "tank Tank\n"},
               {"texts/es/names.txt", "tank Tanque\n"},
               {"groups.txt",
                "RtsUnit {\"storage\": \"Scene\", \"priority\": 7, "
                "\"bundles\": [\"tank/prefab/*\"]}\n"}});
        CDNConfig& cdn = NetConfig::Instance().CDN.CurrentCDN;
        // Both addresses lead to the test server, so a request for a head arrives there whichever
        // of them is used.
        cdn.SetPlayerHeadUrl(mServer.Url());
        cdn.SetPlayerHeadUrlOri(mServer.Url());
    }
    void TearDown() override {
        mHandles.Clear();
        DownloadTest::TearDown();
    }

    static AssetBundleLocator At(const char* name) { return AssetBundleLocator::CreateWithFix(name); }
    // Bundles are requested by digest, not by name, so the digest is looked up to count requests
    // or to replace an answer.
    static std::string BundleUrl(const char* name) {
        return "/qv/de_rered_or/bundles/android/moba_remote/" +
               AssetBundleLoader::GetDigestByAssetBundleName(scene, At(name));
    }
    DownloadContentSystem& System() { return *mManager->DownloadContent(); }
    void EnterHome() {
        // Fires the event that DownloadContentSystem listens to, without loading a scene.
        mManager->Scene()->SceneContext().SceneAction.Invoke(SceneType::Home, SceneStateType::PostEnter,
                                                             SceneType::Home);
    }

    DisposableGroup mHandles;
};

// ---- bundles ----

TEST_F(DownloadContentTest, ARemoteBundleIsDownloadedOnceAndThenLoadsAtOnce) {
    std::string shown;
    const Callback<Ptr<Template>> show = [&](Ptr<Template> model) { shown += model ? model->Name() + " " : "none "; };
    Disposable first = AssetDownloader::LoadRemotePrefab(scene, At("tank/prefab/tank"), "", show);
    Disposable dropped = AssetDownloader::LoadRemotePrefab(scene, At("tank/prefab/tank"), "", show);
    // Giving up one request must not cancel the download that the other still waits for, and must
    // silence just its own callback.
    dropped.Dispose();
    EXPECT_EQ(shown, "");
    RunUntil([&] { return !shown.empty(); });
    EXPECT_EQ(shown, "tank ");
    EXPECT_EQ(AssetBundleLoader::LoadedInstances().size(), 1u);
    first.Dispose();
    // The handle was the last user of the bundle, so releasing it unloads the bundle. The file
    // stays on disk, as the next loads show.
    EXPECT_EQ(AssetBundleLoader::LoadedInstances().size(), 0u);

    // The callbacks run inside the calls, before the returned handles are disposed. Otherwise
    // these loads would add nothing to the string. A name that doesn't exist is answered with
    // null, noted as "none".
    AssetDownloader::LoadRemotePrefab(scene, At("tank/prefab/tank"), "", show).Dispose();
    AssetDownloader::LoadRemotePrefab(scene, At("home/prefab/home"), "", show).Dispose();
    AssetDownloader::LoadRemotePrefab(scene, At("nowhere"), "", show).Dispose();
    EXPECT_EQ(shown, "tank tank home none ");
    // One request has served the three loads of this bundle that were answered, and the one that
    // was dropped.
    EXPECT_EQ(mServer.Requests(BundleUrl("tank/prefab/tank")), 1);
}

TEST_F(DownloadContentTest, AWrapperShowsTheLatest) {
    DLCWrapper<Template> wrapper(scene);
    std::string shown;
    const Callback<Ptr<Template>> show = [&](Ptr<Template> model) { shown += model->Name() + " "; };
    wrapper.Load(At("tank/prefab/tank"), show);
    // Crew replaces tank before either has arrived, so tank's callback must stay silent. The
    // repeated request for crew must not lead to a second call.
    wrapper.Load(At("tank/prefab/crew"), show);
    wrapper.Load(At("tank/prefab/crew"), show);
    RunUntil([&] { return !shown.empty(); });
    // Tank is downloaded to the end although the wrapper no longer wants it. Waiting for both
    // makes sure that a late call for tank would have been noticed.
    RunUntil([] { return DownloadService::GetSucceedJobCount() == 2; });
    EXPECT_EQ(shown, "crew ");
    // Both are here now: the first calls back before its caller holds it.
    wrapper.Load(At("tank/prefab/tank"), [&] { wrapper.Load(At("home/prefab/home"), show); });
    EXPECT_EQ(shown, "crew home ");
    // The nested load wins. When the outer one returns, it must not put tank in the place of home,
    // nor leave tank loaded.
    ASSERT_EQ(AssetBundleLoader::LoadedInstances().size(), 1u);
    EXPECT_EQ(AssetBundleLoader::LoadedInstances()[0]->GetAssetBundleLocator(), At("home/prefab/home"));
}

TEST_F(DownloadContentTest, AWrapperLoadsAgainWhatHadFailed) {
    const AssetBundleLocator tank = At("tank/prefab/tank");
    const std::string url = BundleUrl("tank/prefab/tank"),
                      path = LoaderConfig::GetTheRemoteBundlesCachePath(scene, tank);
    AssetDownloader::EnsureDownload(scene, tank);
    RunUntil([&] { return DownloadService::IsDownloaded(path); });
    // The real bundle is fetched once to get its bytes, which are served again further down.
    // Deleting the file then forces the wrapper to download.
    const std::string bundle = Files::Read(path).value();
    DownloadService::DeleteDownloaded(path);

    DLCWrapper<Template> wrapper(scene);
    std::string shown;
    const Callback<Ptr<Template>> show = [&](Ptr<Template> model) { shown += model->Name() + " "; };
    mServer.Set(url, {.status = 404});
    wrapper.Load(tank, show);
    RunUntil([&] { return DownloadService::GetDownloadResult(path).State == EnumDownloaderState::FatalError; });
    mServer.Set(url, {.body = bundle});
    // The service remembers the failure, so it has to be forgotten before the same path is tried
    // again.
    DownloadService::ForgetFailure(path);
    // This is the same locator as in the failed load. The wrapper must not take it for one that it
    // already has or still waits for.
    wrapper.Load(tank, show);
    RunUntil([&] { return !shown.empty(); });
    EXPECT_EQ(shown, "tank ");
}

TEST_F(DownloadContentTest, AGroupIsTheSumOfItsBundles) {
    std::string heard;
    // The pointer is copied into the inner function, because the parameter is gone by the time the
    // callback runs.
    const auto note = [&](const char* what) { return [&heard, what] { heard += what; }; };
    EXPECT_TRUE(AssetDownloader::NeedDownloadGroup(scene, "RtsUnit"));
    // Groups belong to a loader type, so the same name means nothing among the bundles of the user
    // interface.
    EXPECT_FALSE(AssetDownloader::NeedDownloadGroup(ui, "RtsUnit"));
    // Somebody else waits for one of them, and a third one has lost interest.
    EXPECT_FALSE(AssetDownloader::EnsureDownload(scene, At("tank/prefab/crew")));
    AssetDownloader::DownloadGroup(scene, "RtsUnit", note("dropped ")).Dispose();
    AssetDownloader::DownloadGroup(scene, "RtsUnit", note("here ")).AddTo(mHandles);
    RunUntil([&] { return !heard.empty(); });
    EXPECT_FALSE(AssetDownloader::NeedDownloadGroup(scene, "RtsUnit"));
    // Nothing is left to download, so the callback comes during the call and the result can be
    // checked without running the client.
    AssetDownloader::DownloadGroup(scene, "RtsUnit", note("still here ")).AddTo(mHandles);
    EXPECT_EQ(heard, "here still here ");
}

TEST_F(DownloadContentTest, AGroupThatCannotBeHadSaysSo) {
    mServer.Set(BundleUrl("tank/prefab/crew"), {.status = 404});
    mServer.Set(BundleUrl("tank/prefab/tank"), {.status = 404});
    std::string heard;
    const auto ask = [&] {
        AssetDownloader::DownloadGroup(
            scene, "RtsUnit", [&] { heard += "here "; }, {}, [&] { heard += "missing "; })
            .AddTo(mHandles);
    };
    ask();
    // Waiting for the jobs to end as well gives the second bundle time to fail. A second "missing"
    // would then be seen.
    RunUntil([&] { return !heard.empty() && DownloadService::GetRunningJobCount(EnumGroupPriority::Present) == 0; });
    EXPECT_EQ(heard, "missing ");
    // The failures are still remembered, so this request is refused during the call, again with
    // one message for the two bundles.
    ask();
    EXPECT_EQ(heard, "missing missing ") << "once for both";
}

// ---- pictures ----

TEST_F(DownloadContentTest, HotImagesStayWhileSomebodyShowsThemAndSmallOnesLonger) {
    IUIHotImageBiz& biz = *ControlBizRegister::HotImageBiz();
    SpriteImageRefCountCache& cache = System().GetHotImageDownloader().SpriteCache();
    EXPECT_FALSE(biz.NeedDownload("unknown"));
    HotTextureConfig& catalogue = StaticHotImageConfig::Get();  // the server names pictures, too
    catalogue.AddHashMapping("evil", "/../evil", -1);
    EXPECT_FALSE(biz.NeedDownload("evil"));
    // Two ids now share one hash, so "mail" shows the large picture.
    catalogue.AddHashMapping("mail", catalogue.GetHash("large"), -1);
    // There is nothing to wait for with an unknown id, so the handle comes back already disposed.
    EXPECT_TRUE(biz.AsynLoad("unknown", nullptr).IsDisposed());
    int shown = 0;
    for (const char* id : {"small", "mail", "small"}) {
        // Still true for the second "small", since nothing has arrived between the requests.
        EXPECT_TRUE(biz.NeedDownload(id));
        biz.AsynLoad(id, [&](Ptr<Sprite> sprite) { shown += static_cast<int>(sprite->Size().x); }).AddTo(mHandles);
    }
    // The widths add up to 100 + 300 + 100 = 500, so the sum is reached when the three callbacks
    // have come.
    RunUntil([&] { return shown == 500; });
    EXPECT_TRUE(biz.IsCached("small"));
    // Two sprites serve three requests. With 4 bytes for a pixel they take 100*50*4 + 300*50*4 =
    // 80000 bytes, which is 78.1 KB.
    EXPECT_EQ(cache.GetDebugDesc(), "2-1/16(L-LL/LC) 78.1KB");
    mHandles.Clear();
    EXPECT_EQ(cache.Count(), 1);
    // A negative capacity works like none: after one more load and release even the small picture
    // is gone.
    cache.SetLruCapacity(-5);
    biz.AsynLoad("small", nullptr).Dispose();
    EXPECT_EQ(cache.Count(), 0);
}

TEST_F(DownloadContentTest, APictureThatIsNoneIsDownloadedAnew) {
    // The id and the number 3 form the name "__34_7-x_3". The server uses its MD5, while the local
    // file has the plain name.
    const std::string url = "/qn/img/34_7-x/" + Md5Text("__34_7-x_3") + ".jpg";
    IPlayerHeadBiz& biz = *ControlBizRegister::PlayerHead();
    int shown = 0;
    const auto show = [&](Ptr<Sprite> sprite) { shown = static_cast<int>(sprite->Size().x); };
    mServer.Set(url, {.body = "no picture"});
    biz.AsynLoadHead({"./34_7-x", 3}, show).AddTo(mHandles);
    const std::string path = Files::DataFolder() + "/Player/Header/__34_7-x_3.jpg";
    // The download itself succeeds, as the server did send a body. That it is no picture shows
    // when it is loaded, and the file is then removed.
    RunUntil([&] { return mServer.Requests(url) == 1 && DownloadService::GetSucceedJobCount() == 1; });
    EXPECT_FALSE(Files::Exists(path));

    mServer.Set(url, {.body = PictureOf(512, 512)});
    // With the third value set the head comes as a thumbnail, 128 wide instead of 512, which is
    // also written to a file of its own.
    biz.AsynLoadHead({"./34_7-x", 3, true}, show).AddTo(mHandles);
    RunUntil([&] { return shown == 128; });
    RunUntil([&] { return Files::Exists(Files::DataFolder() + "/Player/Header/__34_7-x_3_thumb.jpg"); });
    EXPECT_EQ(System().GetPlayerHeadDownloader().SpriteCache().Count(), 1) << "the large one isn't kept";
    EXPECT_TRUE(Files::Exists(path));

    const std::string broken = "/qn/img/34_7-x/" + Md5Text("__34_7-x_4") + ".jpg";
    mServer.Set(broken, {.body = "no picture"});
    // Four requests in turn, each after the jobs of the one before have ended, lead to two
    // downloads. After that the broken file isn't asked for again.
    for (int i = 0; i < 4; ++i) {
        biz.AsynLoadHead({"./34_7-x", 4}, show).AddTo(mHandles);
        RunUntil([] { return DownloadService::GetRunningJobCount(EnumGroupPriority::Present) == 0; });
    }
    EXPECT_EQ(mServer.Requests(broken), 2) << "what is broken there, too, isn't fetched for ever";
}

TEST_F(DownloadContentTest, SpritesLoadBesideTheFrames) {
    Ref<SpriteImageRefCountCache> cache = Make<SpriteImageRefCountCache>(0);
    const std::string good = Files::DataFolder() + "/good.png", bad = Files::DataFolder() + "/bad.png";
    Files::Write(good, PictureOf(10, 10));
    Files::Write(bad, "no picture");
    int shown = 0;
    // Of the numbers 0 to 39 the ten with remainder 1 (1, 5, ... 37) get the bad file, the other
    // 30 the good one.
    for (int i = 0; i < 40; ++i) cache->LoadSprite(i % 4 == 1 ? bad : good, [&] { ++shown; }, i);
    // Number 0 is withdrawn before its picture is ready, so 30 - 1 = 29 callbacks remain, and as
    // many references.
    cache->AddRemoveSprite(good, 0);
    RunUntil([&] { return shown == 29; });
    EXPECT_EQ(cache->CachedItems().Find(good)->RefCount, 29);
    // Starts at 1 because number 0 is already gone, and skips the bad ones, which never got a
    // sprite.
    for (int i = 1; i < 40; ++i)
        if (i % 4 != 1) cache->AddRemoveSprite(good, i);
    EXPECT_EQ(cache->Count(), 0);
}

// ---- batches ----

struct Listener final : Counted, IBatchDownloadControllerListener {
    // The events go into one string, so that a single comparison checks their kinds, their order
    // and that none came twice.
    std::string heard;
    void OnProgressChanged(const DownloadingProgressCalcResult& progress) override {
        heard += std::to_string(progress.DownloadedJobCount) + "/" + std::to_string(progress.JobCount) + " ";
    }
    void OnDownloadStarted() override { heard += "started "; }
    void OnDownloadStopped() override { heard += "stopped"; }
    void OnDownloadFinished() override { heard += "finished "; }
    void OnDownloadFailed() override { heard += "failed "; }
};

TEST_F(DownloadContentTest, ABatchTellsHowFarItIs) {
    // The limit is 10 * 2^20 = 10485760 bytes per second.
    auto batch = Make<BatchGroupAssetDownloadJobManager>(EnumGroupPriority::Blocked, 10 << 20);
    batch->AddGroup({scene, "RtsUnit"});
    batch->JobBatch().AddHotImageResource("small");
    // The repeated picture replaces its own entry and the unknown one adds nothing. With the two
    // bundles of the group that makes three jobs, the 3 in "0/3" below.
    batch->JobBatch().AddHotImageResource("small");
    batch->JobBatch().AddHotImageResource("unknown");
    EXPECT_EQ(batch->CalcDownloadingProgress().FileSizeProgress(), 0);
    auto listener = Make<Listener>();
    batch->StartDownload(listener);
    EXPECT_EQ(DownloadService::GetDownloadSpeedLimit(EnumGroupPriority::Blocked), 10 << 20);
    RunUntil([&] { return !batch->IsDownloading(); });
    EXPECT_EQ(listener->heard, "started 0/3 1/3 2/3 3/3 finished stopped");
    // The group had no limit before the start, and that is what StopDownload restored.
    EXPECT_EQ(DownloadService::GetDownloadSpeedLimit(EnumGroupPriority::Blocked), std::nullopt);
    EXPECT_EQ(batch->CalcDownloadingProgress().JobCountProgress(), 1);

    listener->heard.clear();
    batch->StartDownload(listener);
    // Everything is on disk, so the batch starts, reports and ends within the call.
    EXPECT_EQ(listener->heard, "started 3/3 finished stopped");
}

TEST_F(DownloadContentTest, AStoppedBatchTakesNothingFromOthers) {
    mServer.Set(BundleUrl("tank/prefab/crew"), {.status = 404});
    auto stopped = Make<BatchGroupAssetDownloadJobManager>(EnumGroupPriority::Blocked);
    auto other = Make<BatchGroupAssetDownloadJobManager>(EnumGroupPriority::Blocked);
    auto listener = Make<Listener>();
    // Both batches want the same two files in the same group, but each has made its own job
    // descriptors. That lets StopDownload remove the jobs of one of them.
    for (const auto& batch : {stopped, other}) {
        batch->AddGroup({scene, "RtsUnit"});
        batch->StartDownload(batch == other ? listener : nullptr);
    }
    stopped->StopDownload();
    EXPECT_EQ(DownloadService::GetSink(EnumGroupPriority::Blocked).GetJobCount(), 2u);
    RunUntil([&] { return !other->IsDownloading(); });
    // Tank arrives and crew doesn't. Whichever is settled first, the batch waits for the other, so
    // "1/2" stands before "failed".
    EXPECT_EQ(listener->heard, "started 0/2 1/2 failed stopped");
}

TEST_F(DownloadContentTest, ABatchThatIsStartedAgainTriesWhatFailed) {
    const auto job = Make<DownloadJobDescriptor>(mServer.Url() + "/file", mServer.Url() + "/file",
                                                 Files::DataFolder() + "/cache/file");
    // "good" has 4 bytes. The size must be known: a batch with nothing but unknown sizes counts 0
    // of 0 bytes and would be done at once, even with the busy server.
    job->ResultChecker.EnableSizeCheck(4);
    auto batch = Make<BatchGroupAssetDownloadJobManager>(EnumGroupPriority::Blocked);
    batch->JobBatch().AddJob(job);
    for (const bool isServerBusy : {true, false}) {
        mServer.Set("/file",
                    isServerBusy ? ContentServer::Answer{.status = 503} : ContentServer::Answer{.body = "good"});
        batch->StartDownload(nullptr);
        RunUntil([&] { return !batch->IsDownloading(); });
        // The batch has already stopped here. StopDownload marks the count as stale but leaves it
        // in place, so IsDone still tells how the last run ended.
        EXPECT_EQ(batch->IsDone(), !isServerBusy);
    }
}

TEST(DownloadingProgress, CountsWhatRuns) {
    DownloadingProgressCalcResult progress;
    // No bytes at all count as complete, which also avoids a division by zero.
    EXPECT_EQ(progress.FileSizeProgress(), 1);
    progress.TotalFileSize = 1000;
    progress.TotalDownloadedFileSize = 200;
    // (200 + 50) / 1000 = 0.25.
    EXPECT_EQ(progress.FileSizeProgressWithAdditionalSize(50), 0.25);
}

// ---- clean-up ----

TEST_F(DownloadContentTest, StaleFilesGoOnceForEachVersion) {
    const std::string data = Files::DataFolder(), bundles = data + "/data/Bundles/android/moba_remote/";
    const std::string image = HotImageSpec::GetLocalCachePathById("small");
    const std::string bundle = LoaderConfig::GetTheRemoteBundlesCachePath(scene, At("tank/prefab/tank"));
    // Besides files that the served content names, some others have to survive, such as "plain"
    // and "loose_old".
    const std::vector<std::string> kept = {image,
                                           bundle,
                                           data + "/HotImageCache/iap_icon_5",
                                           data + "/HotImageCache/plain",
                                           bundles + "loose_old",
                                           data + "/data/lang/" + Md5Text("Tanque\n")};
    // One path is that of the current tank bundle with a digit added, so comparing just the
    // beginning of the names would keep it by mistake.
    const std::vector<std::string> stale = {data + "/data/lang/9e107d9d372bb6826bd81d3542a419d6",
                                            data + "/HotImageCache/small_old",
                                            data + "/HotImageCache/unknown_1",
                                            bundle + "0",
                                            bundles + "gone/prefab/gone.assetbundle_1",
                                            bundles + "tank/prefab/crew.assetbundle_1.tmp"};
    for (const std::string& path : kept) Files::Write(path, "x");
    for (const std::string& path : stale) Files::Write(path, "x");
    const std::string head = data + "/Player/Header/1_1.jpg";
    Files::Write(head, "x");
    const int64_t now = Files::FilesIn(data + "/Player/Header")[0].accessedMs;
    // Moves the clock to 29 days after the last access to the head, which is too early to remove
    // it. The LL matters: 29 * 86400000 = 2505600000 is more than a 32-bit integer holds.
    Clock::SetUtcMs(now + 29LL * 86'400'000);

    const std::string record = data + "/cleanWorkRecord";
    // The record appears when the work is done, so the files can be checked after it. It holds the
    // app's version behind a UTF-8 byte order mark.
    RunUntil([&] { return Files::Exists(record); });
    EXPECT_EQ(Files::Read(record), "\xEF\xBB\xBF" + Device::Facts().appVersion);
    for (const std::string& path : kept) EXPECT_TRUE(Files::Exists(path)) << path;
    for (const std::string& path : stale) EXPECT_FALSE(Files::Exists(path)) << path;
    EXPECT_TRUE(Files::Exists(head));

    Ref<CleanerManager> cleaner = Make<CleanerManager>();
    cleaner->Start();
    // The record names the running version, so a new cleaner finds nothing to do.
    EXPECT_FALSE(cleaner->IsWorking());
    EXPECT_THAT(cleaner->GetWorkRecordFileInfo(), HasSubstr(Device::Facts().appVersion + " on 20"));
    // Another version makes the cleaner work again, and after 31 days without access the head is
    // old enough to go.
    Device::Facts().appVersion = "next";
    Clock::SetUtcMs(now + 31LL * 86'400'000);
    cleaner->Start();
    RunUntil([&] { return !cleaner->IsWorking(); });
    EXPECT_FALSE(Files::Exists(head));
}

// ---- the system ----

TEST_F(DownloadContentTest, WhatIsNeededLaterComesAfterTheFirstTimeAtHome) {
    const auto waiting = [] { return DownloadService::GetSink(EnumGroupPriority::Background).GetJobCount(); };
    EnterHome();
    Run(4);
    // A second visit within the delay of 5 seconds must not start the downloads early. Nothing has
    // been requested after 4 seconds; after 4 + 1.1 = 5.1 the delay of the first visit is over.
    EnterHome();
    EXPECT_EQ(mServer.Requests(BundleUrl("tank/prefab/tank")), 0);
    Run(1.1);
    RunUntil([&] { return waiting() == 0 && DownloadService::GetSucceedJobCount() == 2; });
    // The call that the end of the tutorial would make adds no jobs once the timer has made it.
    System().StartSilentDownload();
    EXPECT_EQ(waiting(), 0u);
    EXPECT_EQ(DownloadService::GetFailedJobCount(), 0u);

    // The unknown id is passed over and doesn't keep the picture beside it from being downloaded.
    StaticBackgroundDownloadJobs::Instance().DownloadHotImage({"small", "unknown"}, 5);
    RunUntil([] { return ControlBizRegister::HotImageBiz()->IsCached("small"); });
}

TEST_F(DownloadContentTest, ANewcomerIsTaughtFirst) {
    GuideProvider::BeginGuideInNewer();
    EnterHome();
    // 6 seconds are longer than the delay of 5, so a timer started by this visit would have shown
    // itself.
    Run(6);
    EXPECT_EQ(mServer.Requests(BundleUrl("tank/prefab/tank")), 0);
}

TEST_F(DownloadContentTest, ItDescribesItself) {
    ControlBizRegister::HotImageBiz()->AsynLoad("small", nullptr).AddTo(mHandles);
    RunUntil([] { return ControlBizRegister::HotImageBiz()->IsCached("small"); });
    const SystemDebugReport report = System().QueryDebugReport(EnumSystemDebugReportStyle::Detailed);
    std::string text;
    for (const SystemDebugReportEntry& each : report.Entries())
        text += std::string(each.Level, ' ') + each.Key + "=" + each.Value + "\n";
    EXPECT_THAT(text, HasSubstr("DownloadServiceState=Running\nNetworkReachability=ReachableViaLocalAreaNetwork\n"));
    EXPECT_THAT(text, HasSubstr("JobDispatch=0/0-0/0-0/0-0-0(B-H-P-T)(R/P)\nJobState=1-0(S-F)\n"));
    // Four files were registered at the start, two pictures and the two bundles of RtsUnit, and
    // none of them was there.
    EXPECT_THAT(text, HasSubstr("LocalFileState=0-4/4(E-C/A)Done[0.0]\n"));
    EXPECT_THAT(text, HasSubstr("\n Cached hot image sprites[1]=" + HotImageSpec::GetLocalCachePathById("small") +
                                ":2(100*50)\n"));
    EXPECT_THAT(text, HasSubstr("CleanManager.IsWorking=True\n"));
}

// ---- the whole client, with its own content ----

using ClientTest = ServerTest;

TEST_F(ClientTest, TheContentServerHasWhatTheClientLacks) {
    Server->ServeContent();
    // The systems are all installed before the first is preloaded, so preloading may rely on the
    // others.
    for (int i = 0; i < Systems().GetSupportedSystemCount(); ++i) Systems().InstallSystemByIndex(i);
    for (int i = 0; i < Systems().GetSupportedSystemCount(); ++i) Systems().PreloadSystemByIndex(i);
    bool isShown = false;
    Disposable picture = ControlBizRegister::HotImageBiz()->AsynLoad("troops_view_bg", [&] { isShown = true; });
    Disposable tank = AssetDownloader::DownloadGroup(scene, "RtsUnit", nullptr);
    RunUntil([&] { return isShown && !AssetDownloader::NeedDownloadGroup(scene, "RtsUnit"); });

    // 2^40 megabytes are 2^60 bytes, more than the disk can have free. The service then reports
    // the lack of space to DownloadContentSystem, which opens the alert.
    DownloadService::SetRequiredDiskFreeSpaceInMegaByte(1LL << 40);
    EXPECT_FALSE(UIManager::AlertViewManager().IsEmpty()) << "the player hears of a full disk";
}

}  // namespace
