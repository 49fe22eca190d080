/*
 * Downloads those files of a patch that the update before the game left out. Init compares the
 * server's list with the saved list of what was fetched, and queues the files that are new or have
 * changed. StartDownloadImp requests one file, and OnDownloadResult records it and calls
 * StartDownloadImp again, so the chain goes on until the queue is empty or a download fails. Init
 * must come before StartDownload, as it sets the queue and the address.
 */
#include "towerdefence/game/update/BackUpdateManager.h"

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/data/Settings.h"
#include "engine/io/Files.h"
#include "engine/text/Utf.h"
#include "towerdefence/game/net/LoomWebReqManager.h"
#include "towerdefence/game/update/MonoTool.h"

namespace TD {
namespace {

constexpr const char* backDownloadSetting = "start_back_download";
Slot<Ref<BackUpdateManager>> readyBackUpdate;

std::string FetchedListPath() {
    return MonoTool::Join(MonoTool::GetPersistentPath() + MonoTool::BackDownloadFlag, MonoTool::BackDownloadFileName);
}

}  // namespace

std::string PatchFolderOf(const VersionConfig& version) {
    return MonoTool::Join(version.m_PatchUrl, std::to_string(version.m_ResVersion)) + "/";
}

// The setting is stored first, so a manager that becomes ready later starts by itself at the end
// of Init. The slot covers the other case, a manager that is ready now.
void BackUpdateManager::StartBackDownload() {
    Settings::SetInt(backDownloadSetting, 1);
    if (*readyBackUpdate) (*readyBackUpdate)->StartDownload();
}

void BackUpdateManager::Init(const VersionConfig& serverVersion, FileListInfo& serverFiles) {
    try {
        mLocalFiles.ReadFileList(Files::Read(FetchedListPath()).value_or(""));
    } catch (const std::exception& error) {
        Log::Warning("The list of downloads can't be read: {0}", error.what());
        // The failed reading may have filled a part of the list. An empty one makes every file
        // that can wait count as not fetched.
        mLocalFiles = {};
    }
    mPatchFolder = PatchFolderOf(serverVersion);
    for (const auto& [name, file] : serverFiles.GetFileList()) {
        const PatchFileInfo* fetched = mLocalFiles.GetFileList().Find(name);
        // A file without a record, or with another hash, is out of date.
        const bool isCurrent = fetched && SameIgnoringCase(fetched->m_FileMd5, file.m_FileMd5);
        if (MonoTool::CanWait(name) && !isCurrent) mFilesToDownload.push_back(file);
    }
    *readyBackUpdate = this;
    if (Settings::GetInt(backDownloadSetting) == 1) StartDownload();
}

void BackUpdateManager::StartDownload() {
    // A second call does nothing, so two chains can't work on the same queue. The mark stays after
    // a failure too, so this object doesn't start again.
    if (!std::exchange(mHasStarted, true)) StartDownloadImp();
}

void BackUpdateManager::StartDownloadImp() {
    while (!mFilesToDownload.empty()) {
        // This has to be a copy: pop_back destroys the element, and the callback needs the file
        // when the reply comes.
        const PatchFileInfo file = mFilesToDownload.back();
        mFilesToDownload.pop_back();
        // An existing file is kept, unless it is known to be older.
        const std::string path = MonoTool::GetPersistentPath() + file.m_FileName;
        if (Files::Exists(path) && !mLocalFiles.GetFileList().Has(file.m_FileName)) continue;
        // The function leaves after one request; the rest of the queue waits for OnDownloadResult.
        return LoomWebReqManager::DownloadFile(
            mPatchFolder + file.m_FileName, path,
            {this, [this, file](const WebReply& reply) { OnDownloadResult(file, reply); }});
    }
    Log::Info("All downloads in the background are done");
}

void BackUpdateManager::OnDownloadResult(const PatchFileInfo& file, const WebReply& reply) {
    // Returning without StartDownloadImp is what ends the chain after a failure.
    if (!ErrorOf(reply).empty()) return Log::Warning("A download in the background failed: {0}", ErrorOf(reply));
    Log::Info("Downloaded in the background: {0}{1} to {2}{1}", mPatchFolder, file.m_FileName,
              MonoTool::GetPersistentPath());
    // The list is saved after each file, so a run that is broken off keeps the record of what it
    // finished. If saving fails, the downloads still go on.
    mLocalFiles.GetFileList().Set(file.m_FileName, file);
    if (!Files::Write(FetchedListPath(), mLocalFiles.WriteFileList()))
        Log::Warning("The list of downloads can't be saved: {0}", FetchedListPath());
    StartDownloadImp();
}

}  // namespace TD
