#pragma once
// The files that the game downloads in advance: once in each run, while nothing else is downloaded.

#include "assets/content/DownloadBatch.h"

class StaticBackgroundDownloadJobs final : public AbsDownloadJobProvider {
public:
    static StaticBackgroundDownloadJobs& Instance();

    // Adds these pictures, and starts all downloads that haven't begun.
    void DownloadHotImage(const std::vector<std::string>& pictures, int32_t priority);
    void TransferToBackground();

protected:
    void OnInitialized(DownloadJobBatch& batch) override;
};
