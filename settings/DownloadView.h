#pragma once
// Fetches the rest of the game's content at one go, so that nothing has to be waited for later.

#include "assets/content/DownloadBatch.h"
#include "ui/bars/UIActionBarBaseView.h"

// All that isn't shipped: windows, scenes, pictures. One for the whole run.
class StaticDownloadViewController : public AbsBatchDownloadJobManager {
public:
    StaticDownloadViewController();
    static StaticDownloadViewController& Instance();

protected:
    void OnInitialized(DownloadJobBatch& batch) override;
};

class DownloadView : public UIActionBarBaseView, public IBatchDownloadControllerListener {
public:
    static Ref<DownloadView> Open();
    static void OpenAndDownload() { Open()->Download(); }
    void Download();

    void OnProgressChanged(const DownloadingProgressCalcResult&) override {}
    void OnDownloadStarted() override;
    void OnDownloadStopped() override;
    void OnDownloadFinished() override {}

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    bool OnKeyBack() override;
    void OnUnloaded() override;
    void OnClickStartOrStop();
    void AskToStop(Callback<> stop);
    void ShowState();
    void ShowProgress();

    Ref<Node> mProgress, mProgressTitle, mBottom, mDoneNote, mPendingNote;
    Ref<StyledText> mProgressText;
    Ref<Slider> mProgressBar;
    Ref<StyledButton> mDownloadButton;
    SerialDisposable mProgressUpdate;  // while it downloads
};
