/*
 * Prepares the device for downloaded content at the start, and later sets off the downloads that
 * nobody is waiting for. OnLoaded creates the folders, registers the files that earlier runs may
 * have left, listens for a full disk and starts the cleaner. OnAllSystemsLoaded hooks into the
 * home scene, whose first visit outside the tutorial starts a timer that leads to
 * StartSilentDownload. Two flags keep the first visit and the start of these downloads from
 * happening twice.
 */
#include "assets/content/DownloadContentSystem.h"

#include "app/KelSystemManager.h"
#include "app/SystemDebugReport.h"
#include "app/localization/Lang.h"
#include "assets/content/AssetDownloader.h"
#include "assets/content/CleanerManager.h"
#include "assets/content/HotImageDownloader.h"
#include "assets/content/PlayerHeadDownloader.h"
#include "assets/content/StaticBackgroundDownloadJobs.h"
#include "assets/download/DownloadReports.h"
#include "assets/download/DownloadService.h"
#include "assets/resources/SpecialDirectories.h"
#include "config/general/HotTextureConfig.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/core/SceneSystem.h"
#include "ui/core/UIManager.h"

DownloadContentSystem::DownloadContentSystem(KelSystemManager& manager)
    : KelBaseSystem(manager, /*isPermanent=*/true),
      mHotImageDownloader(AddController<HotImageDownloader>(this)),
      mPlayerHeadDownloader(AddController<PlayerHeadDownloader>(this)),
      mCleanerManager(Make<CleanerManager>()) {}

void DownloadContentSystem::OnLoaded() {
    Initialize(nullptr);  // it needs nothing from the server
    const std::string data = Files::DataFolder();
    SetupFileStructure({{data, /*NoMedia=*/true},
                        {data + "/data/Bundles/" + LocalSpecialDirectorySpec::PlatformName},
                        {data + "/HotImageCache"},
                        {data + "/Player/Header"},
                        {data + "/database"}});  // for the chat
    Guard("looking for downloaded files", [this] { RegisterLocalFiles(); });
    DownloadService::SetOnDiskFreeSpaceStateChanged({this, &DownloadContentSystem::OnDiskHaveFreeSpaceStateChanged});
    mCleanerManager->Start();
}

// Each relogin creates a new scene system.
void DownloadContentSystem::OnAllSystemsLoaded() {
    // This object is permanent while the scene system is replaced, so the hook is set again on
    // each call, but mIsFirstVisitHome keeps its value and a relogin starts no second timer.
    Manager().Scene()->AddSceneStateAction(SceneType::Home, SceneStateType::PostEnter,
                                           {this, &DownloadContentSystem::OnHomeEntered});
}

// ---- files of earlier runs ----

namespace {

void RegisterRemoteBundles(DownloadedFileStateChecker& checker, EnumLoaderType loaderType) {
    // Groups at other locations are left out, because their bundles have no file in the cache of
    // remote ones.
    const auto isRemote = [](const AssetBundleGroupConfig& group) {
        return group.Location == EnumAssetBundleLocation::Remote;
    };
    for (const auto& group : AssetBundleLoader::QueryGroupConfigs(loaderType, isRemote))
        for (const std::string& name : group->AssetBundleNames())
            checker.RegisterLocalCacheFileCheck(
                LoaderConfig::GetTheRemoteBundlesCachePath(loaderType, AssetBundleLocator::Create(name)));
}

}  // namespace

// Registers the paths where catalogued pictures and remote bundles would be, whether or not they
// were ever downloaded. Players' heads aren't registered, as no catalogue here lists them.
void DownloadContentSystem::RegisterLocalFiles() {
    DownloadedFileStateChecker& checker = DownloadService::GetDownloadedFileStateChecker();
    for (const auto& [id, config] : StaticHotImageConfig::Get().ImageName2Config())
        checker.RegisterLocalCacheFileCheck(HotImageSpec::GetLocalCachePathById(id));
    for (const EnumLoaderType loaderType : EnumValues<EnumLoaderType>()) RegisterRemoteBundles(checker, loaderType);
    // The handler captures nothing, so it doesn't depend on this system's lifetime. The cast keeps
    // the fraction of a second: 1500 ms are logged as 1.5, not 1.
    checker.OnCheckFinished = [](const DownloadedFileStateCheckFinishEventArgs& args) {
        Log::Info("FileStateCheck in {0}s, now:{1}s, file count:{2}/{3}",
                  static_cast<double>(args.UsedTimeInMilliSec) / 1000, Clock::RealTime(), args.DownloadedFileCount,
                  args.FileCountToCheck);
    };
}

// ---- files for later ----

void DownloadContentSystem::OnHomeEntered() {
    constexpr double delaySeconds = 5;
    if (GuideProvider::IsInNewer()) return;  // the end of the tutorial starts the downloads
    // Tested after the tutorial, so that a visit during the tutorial doesn't use up the first one.
    if (!std::exchange(mIsFirstVisitHome, false)) return;
    OnDiskHaveFreeSpaceStateChanged(DownloadService::HaveEnoughFreeDiskSpace());  // nobody listened at the start
    // Visits during the delay don't restart it, since the flag is already cleared. The timer
    // belongs to the system's disposables, so it can't outlive them and call a system that is
    // gone.
    Timer::After(delaySeconds, {this,
                                [this] {
                                    Log::Info("DelayStartSilentDownload");
                                    StartSilentDownload();
                                }})
        .AddTo(Disposables());
}

void DownloadContentSystem::StartSilentDownload() {
    // The timer and the end of the tutorial can both lead here; the flag lets the jobs be
    // transferred once.
    if (!std::exchange(mHasStartedDownloads, true)) StaticBackgroundDownloadJobs::Instance().TransferToBackground();
}

void DownloadContentSystem::OnDiskHaveFreeSpaceStateChanged(bool hasEnoughDiskSpace) {
    // The player hears of a lack of space; the return of free space passes silently.
    if (!hasEnoughDiskSpace) UIManager::CreateConfirmAlert(Lang::GetString("download_no_space"));
}

// ---- for the debug windows ----

namespace {

void ReportSprites(SystemDebugReport& report, const std::string& title, const SpriteImageRefCountCache& cache) {
    report.Add(title, cache.GetDebugDesc());
    if (report.ReportStyle != EnumSystemDebugReportStyle::Detailed) return;
    // Held until the function returns, so that the entries of the sprites stand one level below
    // the title.
    const auto level = report.EnterSubLevel();
    int number = 0;
    for (const auto& [path, item] : cache.CachedItems()) {
        ++number;
        report.Add(Format("{0}[{1}]", title, number),
                   Format("{0}:{1}({2}*{3})", path, item.RefCount, item.Payload->Size().x, item.Payload->Size().y));
    }
}

}  // namespace

void DownloadContentSystem::OnQueryDebugReport(SystemDebugReport& report) {
    // The first argument asks for the short form of the service's report. The sprite caches below
    // make their own choice and list single sprites just in the detailed style.
    DownloadServiceReportSpec::ForeachSegments(
        report.ReportStyle == EnumSystemDebugReportStyle::Brief,
        [&](EnumDownloadServiceReportSegment segment, const std::string& content) {
            report.Add(EnumText(segment), content);
        });
    ReportSprites(report, "Cached hot image sprites", mHotImageDownloader->SpriteCache());
    ReportSprites(report, "Cached player head sprites", mPlayerHeadDownloader->SpriteCache());
    report.Add("CleanManager.IsWorking", mCleanerManager->IsWorking() ? "True" : "False");
    const std::string record = mCleanerManager->GetWorkRecordFileInfo();
    if (!record.empty()) report.Add("CleanManager.recordFileInfo", record);
}
