/*
 * Fetches remote bundle groups and pictures as one batch and shows its progress in a window. The
 * batch is a single shared object that outlives the window; the window starts it with itself as
 * the listener and redraws when it is told of a start or a stop. In between, a timer refreshes the
 * numbers frame by frame. Leaving by the back key during a download asks first, and unloading the
 * window stops the batch.
 */
#include "settings/DownloadView.h"

#include "assets/bundles/AssetBundleLoader.h"
#include "assets/content/HotImageDownloader.h"
#include "assets/download/SizeSpec.h"
#include "config/general/HotTextureConfig.h"
#include "engine/core/Slot.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"

namespace {

StaticDownloadViewController& Batch() { return StaticDownloadViewController::Instance(); }

// Takes the groups whose location is Remote and gives them one common priority; those with another
// location are skipped.
void AddRemoteGroups(DownloadJobBatch& batch, EnumLoaderType loader, int32_t priority) {
    const auto isRemote = [](const AssetBundleGroupConfig& group) {
        return group.Location == EnumAssetBundleLocation::Remote;
    };
    for (const Ptr<const AssetBundleGroupConfig>& group : AssetBundleLoader::QueryGroupConfigs(loader, isRemote))
        batch.AddBundleGroup(loader, group->Name, priority);
}

}  // namespace

// ---- what there is to fetch ----

// Other downloads of this group have no speed limit.
StaticDownloadViewController::StaticDownloadViewController()
    : AbsBatchDownloadJobManager(EnumGroupPriority::Blocked, /*speedLimitOverride=*/SizeSpec::FromMegaByte(10)) {}

StaticDownloadViewController& StaticDownloadViewController::Instance() {
    static Slot<Ref<StaticDownloadViewController>> instance;
    // The object is stored before Initialize runs, so a call of Instance from within the
    // initialization gets the same one instead of making a second.
    if (!*instance) {
        *instance = Make<StaticDownloadViewController>();
        (*instance)->Initialize();
    }
    return **instance;
}

void StaticDownloadViewController::OnInitialized(DownloadJobBatch& batch) {
    constexpr int32_t windowPriority = 802, scenePriority = 801, picturePriority = 800;  // the greatest comes first
    AddRemoteGroups(batch, EnumLoaderType::Ui, windowPriority);
    AddRemoteGroups(batch, EnumLoaderType::Scene, scenePriority);
    for (const std::string& name : StaticHotImageConfig::Get().ImageName2Config().Keys())
        batch.AddHotImageResource(name, picturePriority);
}

// ---- the window ----

Ref<DownloadView> DownloadView::Open() { return UIManager::CreateActionBarView<DownloadView>(); }

void DownloadView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("download1"));  // "Download"
}

void DownloadView::OnBind(Binder& node) {
    node("Progress", mProgress)("Progress/Title", mProgressTitle)("Progress/ProgressTxt", mProgressText);
    node("Progress/ProgressBar", mProgressBar);
    node("NoRes", mDoneNote)("Download", mPendingNote)("Bottom", mBottom);
    node("Bottom/Btn", mDownloadButton, &DownloadView::OnClickStartOrStop);
}

void DownloadView::OnInitializeComponent() { ShowState(); }

// Passes this window as the listener; the look changes in OnDownloadStarted, not here.
void DownloadView::Download() { Batch().StartDownload(this); }

void DownloadView::OnDownloadStarted() {
    ShowState();
    // OnProgressChanged is left empty, so this timer is what moves the bar while jobs run.
    mProgressUpdate = Timer::EveryFrame({this, &DownloadView::ShowProgress});
}

void DownloadView::OnDownloadStopped() {
    // Ends the timer first; ShowState then draws the progress one last time.
    mProgressUpdate.Dispose();
    ShowState();
}

// Three looks: while downloading, the bar with its title and a button to stop; with something left
// to fetch, the bar, the pending note and a button to start; when all is done, the note of that
// alone. A running batch counts as having more, whatever the progress says.
void DownloadView::ShowState() {
    const bool isDownloading = Batch().IsDownloading();
    const bool hasMore = isDownloading || !Batch().CalcDownloadingProgress().IsDone;
    mProgress->SetActive(hasMore);
    mProgressTitle->SetActive(isDownloading);
    mDoneNote->SetActive(!hasMore);
    mPendingNote->SetActive(hasMore && !isDownloading);
    mBottom->SetActive(hasMore);
    mDownloadButton->SetButtonText(
        Lang::GetString(isDownloading ? "download5" : "download3"));  // "Stop", "Download all"
    ShowProgress();
}

void DownloadView::ShowProgress() {
    const DownloadingProgressCalcResult& progress = Batch().CalcDownloadingProgress();
    // Bytes of jobs still running are kept apart from the progress result. Bar and text both get
    // the same number, so they agree within a frame.
    const int64_t running = Batch().GetRunningJobDownloadedFileSize();
    mProgressBar->SetValue(progress.FileSizeProgressWithAdditionalSize(running));
    mProgressText->SetText(SizeSpec::GetSizeDesc(progress.TotalDownloadedFileSizeWithAdditionalSize(running), "f1") +
                           "/" + SizeSpec::GetSizeDesc(progress.TotalFileSize, "f1"));
}

void DownloadView::OnClickStartOrStop() {
    if (!Batch().IsDownloading()) return Download();
    AskToStop([] { Batch().StopDownload(); });
}

void DownloadView::AskToStop(Callback<> stop) {
    UIManager::CreateConfirmAlert(Lang::GetString("download8"), std::move(stop));  // "The download stops, and what..."
}

bool DownloadView::OnKeyBack() {
    if (!Batch().IsDownloading()) return UIActionBarBaseView::OnKeyBack();
    // The base's handling of the key waits for the confirmation, and true reports the key as dealt
    // with meanwhile. The callback doesn't stop the batch itself; OnUnloaded does.
    AskToStop({this, [this] { UIActionBarBaseView::OnKeyBack(); }});
    return true;
}

void DownloadView::OnUnloaded() {
    // Before the base unloads, because stopping can call OnDownloadStopped, which still works on
    // the window's nodes.
    Batch().StopDownload();
    UIActionBarBaseView::OnUnloaded();
}
