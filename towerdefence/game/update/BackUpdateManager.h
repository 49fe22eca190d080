#pragma once
// Fetches the files of a patch that can wait, one at a time while the game runs. A failure ends the run; what is
// missing then is fetched at the next one.

#include "assets/patch/PatchFiles.h"
#include "engine/net/Web.h"
#include "engine/object/Component.h"

namespace TD {

std::string PatchFolderOf(const VersionConfig& version);  // on the server

class BackUpdateManager : public Component {
public:
    // Now, if one is ready, and each one from now on. Nobody calls it yet, so these files are never fetched.
    static void StartBackDownload();

    void Init(const VersionConfig& serverVersion, FileListInfo& serverFiles);
    void StartDownload();

private:
    void StartDownloadImp();
    void OnDownloadResult(const PatchFileInfo& file, const WebReply& reply);

    FileListInfo mLocalFiles;
    std::vector<PatchFileInfo> mFilesToDownload;  // the last comes first
    std::string mPatchFolder;
    bool mHasStarted = false;
};

}  // namespace TD
