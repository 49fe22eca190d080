#pragma once
// Patches the tower defence's files, a step in each frame: copies shipped files, compares versions, gets new ones, and
// then starts the game. Normally it only does that last step; a repair does all of them. Nobody creates one yet: the
// tower defence ships with the rest of the game.

#include "assets/patch/PatchFiles.h"
#include "engine/net/Web.h"
#include "engine/object/Node.h"
#include "towerdefence/game/update/UpdateLanguage.h"

namespace TD {

NAMED_ENUM(UpdateState, Start, CopyRes, CopyResingGetOne, CopyResingOneCopying, DownloadVersionFile,
           DownloadingAppVersionFile, CheckAppVersion, DownloadFileList, DownloadingFileList, CheckFileList, StartGame,
           Error, WaitExitGame, NewApp, StartLoadFile, LoadingFile, LoadedFile, FinishPatch, WaitDialog, WaitGame)

class UpdateManager : public Component {
public:
    struct CopyData {
        std::string fileName;
        int64_t fileSize = 0;  // kilobytes
        void ListFields(Fields& f) { f("fileName", fileName)("fileSize", fileSize); }
    };
    std::vector<CopyData> m_CopyDatas;  // the version file first
    Ref<Node> m_Window, m_GameMain;
    bool m_OpenCopy = true, m_OpenUpdate = false;  // whether it copies shipped files, and asks for new ones
    std::string m_PackagePath;                     // the folder of the shipped files; empty: beside the program

    UpdateState GetState() const { return mState; }
    void ChangeState(UpdateState state);
    void ShowFixClient(UpdateState oldState);  // asks whether to repair; if not, it continues with oldState
    void InitBackDownload();                   // after a patch

    void OnStart() override;
    void OnUpdate() override;
    void ListFields(Fields& f) override;

private:
    struct Answer {
        std::string text;
        Callback<> call;
    };
    Ptr<Node> WindowPart(const std::string& path) const;
    void SetInfo(const std::string& info, const std::string& param = "");
    void SetProgress(float progress);
    void ShowDialog(const std::string& title, const std::string& content, const std::vector<Answer>& answers,
                    const std::string& param = "");
    Callback<> GoTo(UpdateState state);
    void Fail(const std::string& info);
    void ShowError();
    void ShowNewApp();
    void Repair(UpdateState oldState);

    void StartCopy();
    void CopyResingGetOne();
    void CopyResingOneCopying();
    void KeepSameVersion(const std::string& packagedVersionPath);
    void DownloadAppVersionFile();
    void Fetch(const std::string& url, UpdateState waiting, const std::string& info, const std::string& param = "");
    void AwaitFetch(UpdateState next, const std::string& failure);
    void CheckAppVersion();
    void CheckFileList();
    void StartLoadFile();
    void LoadingFile();
    void LoadedFile();
    void FinishPatch();
    Routine StartGame();

    UpdateState mState = UpdateState::Start;
    UpdateLanguage mTexts;
    int32_t mLanguage = 0;  // 0: Chinese, 1: English
    VersionConfig mLocalVersion, mServerVersion;
    FileListInfo mServerFiles;
    std::vector<PatchFileInfo> mFilesToDownload;
    size_t mCopiedCount = 0, mDownloadedCount = 0;
    int32_t mFailedCount = 0;  // of the present file's downloads
    WebExchange mTransfer;
};

}  // namespace TD
