#pragma once
// Asks before a feature downloads what it shows, and shows the progress. The feature opens in the callback:
//
//   if (!DownloadProgressAlert::CreateAlertIfNeedDownload({this, &TankView::Open}, groups)) Open();

#include "assets/content/DownloadBatch.h"
#include "ui/core/UIObject.h"

class Image;
class Slider;
class StyledText;

class DownloadProgressAlert : public UIItem, public IBatchDownloadControllerListener {
public:
    // In spite of its name, true if nothing is needed, as all of it is here.
    static bool CheckNeedDownload(const std::vector<AssetBundleGroupLocator>& groups);
    // None if everything is here, or while the tutorial runs, which it mustn't delay. The callback isn't called then.
    static Ref<DownloadProgressAlert> CreateAlertIfNeedDownload(Callback<> callback,
                                                                const std::vector<AssetBundleGroupLocator>& groups);

    void SetDownloadJobManager(Ref<BatchGroupAssetDownloadJobManager> downloadJobManager);
    void AlertDownloadedFailedAndQuit();

    void OnProgressChanged(const DownloadingProgressCalcResult& progress) override;
    void OnDownloadStarted() override;
    void OnDownloadStopped() override { mUpdateProgress.Dispose(); }
    void OnDownloadFinished() override;
    void OnDownloadFailed() override { AlertDownloadedFailedAndQuit(); }

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;

private:
    void OnDownload();
    void UpdateProgress() { OnProgressChanged(mJobs->CalcDownloadingProgress()); }

    Ref<Image> mImage;
    Ref<Node> mButtons, mProgress;
    Ref<StyledText> mDetails, mProgressText;
    Ref<Slider> mProgressBar;
    Callback<> mOnFinished;
    Ref<BatchGroupAssetDownloadJobManager> mJobs;
    Disposable mUpdateProgress;  // in each frame
};
