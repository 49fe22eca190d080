#pragma once
// What the game downloads in the background for later: once in each run, when nothing else is downloaded.

#include "assets/content/DownloadBatch.h"

class StaticBackgroundDownloadJobs final : public AbsDownloadJobProvider {
public:
    static StaticBackgroundDownloadJobs& Instance();

    // Downloads these pictures, too, with those that the job's lists name.
    void DownloadHotImage(const std::vector<std::string>& pictures, int32_t priority);
    void TransferToBackground();

protected:
    void OnInitialized(DownloadJobBatch& batch) override;
};
