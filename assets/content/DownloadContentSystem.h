#pragma once
// Owns the game's own downloads: pictures and players' heads with their caches, files in the background, and the
// clean-up. To download bundles use AssetDownloader.h.

#include "app/KelBaseSystem.h"

class CleanerManager;
class HotImageDownloader;
class PlayerHeadDownloader;
enum class SceneType;

class DownloadContentSystem final : public KelBaseSystem {
public:
    explicit DownloadContentSystem(KelSystemManager& manager);

    HotImageDownloader& GetHotImageDownloader() { return *mHotImageDownloader; }
    PlayerHeadDownloader& GetPlayerHeadDownloader() { return *mPlayerHeadDownloader; }
    // Once in a run: some seconds after the player first came home, or at the end of the newcomer's tutorial.
    void StartSilentDownload();

    void OnLoaded() override;
    void OnAllSystemsLoaded() override;
    void OnQueryDebugReport(SystemDebugReport& report) override;

private:
    void RegisterLocalFiles();
    void OnHomeEntered();
    void OnDiskHaveFreeSpaceStateChanged(bool hasEnoughDiskSpace);

    const Ref<HotImageDownloader> mHotImageDownloader;
    const Ref<PlayerHeadDownloader> mPlayerHeadDownloader;
    const Ref<CleanerManager> mCleanerManager;
    bool mIsFirstVisitHome = true;  // he hasn't been home since the program started
    bool mHasStartedDownloads = false;
};
