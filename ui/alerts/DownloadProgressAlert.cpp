/*
 * Asks before a download, then follows it to its end. The groups become one batch, which first
 * tells whether anything is missing and how much, and is then kept by the alert. The download
 * button starts the batch with the alert as its listener, and from then on the batch's calls drive
 * the view: a timer refreshes the progress, success runs the callback, and failure opens another
 * alert. Each of these ends closes the alert, and its destruction stops the batch.
 */
#include "ui/alerts/DownloadProgressAlert.h"

#include "app/localization/Lang.h"
#include "app/platform/PublishHelper.h"
#include "assets/download/SizeSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/text/Format.h"
#include "engine/time/Timer.h"
#include "engine/ui/Image.h"
#include "net/NetworkHelper.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/core/UIManager.h"
#include "ui/style/StyledButton.h"

namespace {

Ref<BatchGroupAssetDownloadJobManager> BatchOf(const std::vector<AssetBundleGroupLocator>& groups) {
    auto jobs = Make<BatchGroupAssetDownloadJobManager>(EnumGroupPriority::Blocked);
    // Empty locators are skipped, so callers can pass a list with blanks in it.
    for (const AssetBundleGroupLocator& group : groups)
        if (!group.IsEmpty()) jobs->AddGroup(group);
    return jobs;
}

}  // namespace

bool DownloadProgressAlert::CheckNeedDownload(const std::vector<AssetBundleGroupLocator>& groups) {
    // The batch serves only for this calculation and is never started.
    return BatchOf(groups)->CalcDownloadingProgress().IsDone;
}

Ref<DownloadProgressAlert> DownloadProgressAlert::CreateAlertIfNeedDownload(
    Callback<> callback, const std::vector<AssetBundleGroupLocator>& groups) {
    // Null tells the caller to open the feature itself, as the callback was not kept. The tutorial
    // is checked first, so it gets null even when files are missing.
    if (UIManager::AutoPopManager().IsInTutorial()) return nullptr;
    Ref<BatchGroupAssetDownloadJobManager> jobs = BatchOf(groups);
    if (jobs->CalcDownloadingProgress().IsDone) return nullptr;
    Ref<DownloadProgressAlert> body = OpenAlert<DownloadProgressAlert>();
    body->mOnFinished = std::move(callback);
    body->SetDownloadJobManager(jobs);
    return body;
}

void DownloadProgressAlert::OnBind(Binder& node) {
    node("Image", mImage);
    node("Details", mDetails);
    node("Btns", mButtons);
    node("Btns/NotNowBtn", &DownloadProgressAlert::CloseContainer);
    node("Btns/DownloadBtn", &DownloadProgressAlert::OnDownload);
    node("Progress", mProgress);
    node("Progress/ProgressTxt", mProgressText);
    node("Progress/ProgressBar", mProgressBar);
}

void DownloadProgressAlert::OnInitializeComponent() {
    if (PublishHelper::IsChinaChannel()) mImage->SetSprite(SpriteCollectionManager::GetSprite("guide_woman_cn"));
}

void DownloadProgressAlert::SetDownloadJobManager(Ref<BatchGroupAssetDownloadJobManager> downloadJobManager) {
    mJobs = std::move(downloadJobManager);
    const DownloadingProgressCalcResult& progress = mJobs->CalcDownloadingProgress();
    // Asks only for the rest: with 12 MB of 30 MB already here, the text says 18 MB.
    const std::string size = SizeSpec::GetSizeDesc(progress.TotalFileSize - progress.TotalDownloadedFileSize, "f1");
    // "You are on mobile data. {0} must be downloaded...", "A download is needed for what comes next. {0}"
    mDetails->SetText(Lang::GetString(NetworkHelper::IsMobileNetwork() ? 165235 : 165236,
                                      Format("<color=#FFF56FFF>{0}</color>", size)));
    mButtons->SetActive(true);
    mProgress->SetActive(false);
}

void DownloadProgressAlert::OnDownload() {
    // With the buttons hidden, the download can't be started a second time or refused from here.
    mButtons->SetActive(false);
    mProgress->SetActive(true);
    mJobs->StartDownload(this);
}

// ---- while it downloads ----

void DownloadProgressAlert::OnDownloadStarted() {
    // Polls in each frame, so the bar also moves while a single file is under way.
    // OnDownloadStopped disposes of the timer.
    mUpdateProgress = Timer::EveryFrame({this, &DownloadProgressAlert::UpdateProgress});
}

void DownloadProgressAlert::OnProgressChanged(const DownloadingProgressCalcResult& progress) {
    // Bytes of running jobs aren't in the downloaded total yet, so they are added to both the bar
    // and the text: 12 MB done and 3 MB running of 30 MB show as 15 of 30.
    const int64_t running = mJobs->GetRunningJobDownloadedFileSize();
    mProgressBar->SetValue(progress.FileSizeProgressWithAdditionalSize(running));
    mProgressText->SetText(
        Format("{0}/{1}", SizeSpec::GetSizeDesc(progress.TotalDownloadedFileSizeWithAdditionalSize(running), "f1"),
               SizeSpec::GetSizeDesc(progress.TotalFileSize, "f1")));
}

void DownloadProgressAlert::OnDownloadFinished() {
    // The feature opens before this alert closes.
    mOnFinished();
    CloseContainer();
}

void DownloadProgressAlert::AlertDownloadedFailedAndQuit() {
    // The message is an alert of its own, so it stays when this one closes. mOnFinished isn't run,
    // and the feature stays shut.
    UIManager::CreateConfirmAlert(Lang::GetString(165272));  // "Some of it could not be downloaded. Please..."
    CloseContainer();
}

// However it is closed, the download stops.
void DownloadProgressAlert::OnDestroy() {
    UIItem::OnDestroy();
    // mJobs is null if the alert goes before SetDownloadJobManager. Otherwise the batch may still
    // hold this alert as its listener, so it is stopped here.
    if (mJobs) mJobs->StopDownload();
}
