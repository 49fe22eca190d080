#pragma once
// The developers' window for downloads: their limits and their state.

#include "ui/tools/RenderWindow.h"

class DownloadServiceWindow : public RenderWindow {
protected:
    void OnRender() override;

private:
    void ShowTest();
    int32_t CountFilesOfTest() const;

    // Measures which is the faster way to find out which pictures were downloaded: listing their folder, or asking for
    // each file.
    struct {
        bool IsEnabled = false, ListsFolder = true;
        std::vector<std::string> FilesToCheck;
        int32_t ExistingFileCount = 0;
        int64_t ElapsedMilliseconds = 0;
    } mTest;
};
