/*
 * Brings the game's files up to date and then starts the game, as a state machine that OnUpdate
 * moves by one step per frame. The full path copies the shipped files, fetches the server's
 * version, compares the lists of files, downloads what differs and saves the new version and list.
 * OnStart goes directly to StartGame; the full path begins at Start, which a successful repair
 * sets. The steps share mTransfer, whose reply one state awaits and the next one reads, and the
 * counters of copied and downloaded files. Errors lead to a dialog that offers to quit or to
 * repair.
 */
#include "towerdefence/game/update/UpdateManager.h"

#include <filesystem>

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/io/Files.h"
#include "engine/text/Parse.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/Text.h"
#include "towerdefence/game/net/LoomWebReqManager.h"
#include "towerdefence/game/update/BackUpdateManager.h"
#include "towerdefence/game/update/MonoTool.h"

namespace TD {
namespace {

constexpr const char* versionFile = "versionconfig.json";
// These texts are keys of t_updatelanguage.csv, which contains the English ones.
// "The update failed. Check your connection, or restart the game."
constexpr const char* downloadFailed = "更新资源失败，请检查网络或者重启游戏试试";
constexpr int64_t spareKilobytes = 102400;
constexpr int32_t triesOfAFile = 5;

std::string LocalVersionPath() { return MonoTool::GetPersistentPath() + "local_versionconfig.json"; }
std::string LocalFileListPath() { return MonoTool::GetPersistentPath() + "local_filelist.json"; }
// The name may stand anywhere in the path, so a version file inside a folder is found too, and so
// is the one with the prefix "local_".
bool IsVersionFile(const std::string& name) { return name.find(versionFile) != name.npos; }

bool ReadVersionFile(VersionConfig& version, const std::string& path) {
    // Read gives an error or nothing, so an empty result is the success.
    const std::optional<std::string> error = version.Read(path);
    if (error) Log::Warning("The version can't be read: {0}", *error);
    return !error;
}

// With a warning when it is damaged.
bool ReadPatchList(FileListInfo& list, std::string_view text, const char* warning) {
    try {
        list.ReadFileList(text);
        return true;
    } catch (const std::exception& error) {
        Log::Warning("{0} {1}", error.what(), warning);
        // The failed reading may have left some entries behind; callers get an empty list instead.
        list = {};
        return false;
    }
}

}  // namespace

void UpdateManager::ListFields(Fields& f) {
    f("copyDatas", m_CopyDatas)("window", m_Window)("gameMain", m_GameMain);
    f("openCopy", m_OpenCopy)("openUpdate", m_OpenUpdate)("packagePath", m_PackagePath);
}

// This just notes the state. Its work is done at the next OnUpdate, so a method may still finish
// its own steps after the call.
void UpdateManager::ChangeState(UpdateState state) {
    mState = state;
    Log::Info("The update's state is {0}", EnumText(state));
}

void UpdateManager::OnStart() {
    if (Device::Facts().platform != RuntimePlatform::Desktop) m_OpenCopy = true;  // only desktops can do without
    if (m_PackagePath.empty()) m_PackagePath = MonoTool::GetDataPath();
    mTexts.Init();
    // The row's first column of text holds a number. If the row is missing, get_text returns the
    // key, which is no number, and the language becomes 1, English.
    mLanguage = ParseNumber<int32_t>(mTexts.get_text("语言", 0)).value_or(1);  // the row "language" says which is shown
    if (m_Window) {
        WindowPart("dialog")->SetActive(false);
        // Not over an open question, as nothing would ask that again.
        const auto repair = [this] {
            if (!WindowPart("dialog")->IsActive()) ShowFixClient(mState);
        };
        WindowPart("fix/btnfix")->Get<Button>()->Clicked.SetListener({this, repair});
    }
    ChangeState(UpdateState::StartGame);
}

void UpdateManager::OnUpdate() {
    using State = UpdateState;
    switch (mState) {
        case State::Start: return ChangeState(State::CopyRes);
        case State::CopyRes: return StartCopy();
        case State::CopyResingGetOne: return CopyResingGetOne();
        case State::CopyResingOneCopying: return CopyResingOneCopying();
        case State::DownloadVersionFile: return DownloadAppVersionFile();
        case State::DownloadingAppVersionFile:
            // "The version can't be checked. Are you online?"
            return AwaitFetch(State::CheckAppVersion, "获取版本信息失败，请检查网络是否连通");
        case State::CheckAppVersion: return CheckAppVersion();
        case State::DownloadFileList:
            return Fetch(PatchFolderOf(mServerVersion) + "filelist.json", State::DownloadingFileList,
                         "获取更新列表...");  // "Looking for changes..."
        case State::DownloadingFileList:
            // "The list of changes can't be fetched. If you are online, please..."
            return AwaitFetch(State::CheckFileList,
                              "获取更新列表失败，请检查网络是否连通，如果网络畅通，请联系客服报告异常，谢谢您的支持！");
        case State::CheckFileList: return CheckFileList();
        case State::StartLoadFile: return StartLoadFile();
        case State::LoadingFile: return LoadingFile();
        case State::LoadedFile: return LoadedFile();
        case State::FinishPatch: return FinishPatch();
        // The state changes before the routine starts, or the next frame would start a second one.
        // StartGame also checks for WaitGame after its pause.
        case State::StartGame: mState = State::WaitGame; return StartRoutine(StartGame());
        case State::Error: return ShowError();
        case State::NewApp: return ShowNewApp();
        // Nothing happens in these by itself: a dialog's button or the StartGame routine has to go
        // on.
        case State::WaitExitGame:
        case State::WaitDialog:
        case State::WaitGame: return;
    }
}

// ---- its window ----

Ptr<Node> UpdateManager::WindowPart(const std::string& path) const { return m_Window->Find("WindowContent/" + path); }

// The window gets the translated text with its parameter, the log just the key.
void UpdateManager::SetInfo(const std::string& info, const std::string& param) {
    if (m_Window) WindowPart("info")->Get<Text>()->SetText(mTexts.get_text(info, mLanguage, param));
    Log::Write(LogKind::Log, info);  // not Info, as it may contain "{0}"
}

// The share runs from 0 to 1.
void UpdateManager::SetProgress(float progress) {
    if (m_Window) WindowPart("ProgressBar")->Get<Slider>()->SetValue(progress);
    Log::Info("Progress:{0}", progress);
}

// Takes one or two answers: the first goes to btn0, the second to btn1, which is hidden when there
// is just one. Without a window it does nothing, and no answer is called.
void UpdateManager::ShowDialog(const std::string& title, const std::string& content, const std::vector<Answer>& answers,
                               const std::string& param) {
    if (!m_Window) return;
    WindowPart("dialog/title")->Get<Text>()->SetText(mTexts.get_text(title, mLanguage));
    WindowPart("dialog/content")->Get<Text>()->SetText(mTexts.get_text(content, mLanguage, param));
    WindowPart("dialog/buttons/btn1")->SetActive(answers.size() > 1);
    for (size_t index = 0; index < answers.size(); ++index) {
        const Answer& answer = answers[index];
        Ptr<Node> button = WindowPart(Format("dialog/buttons/btn{0}", index));
        button->Find("Text")->Get<Text>()->SetText(mTexts.get_text(answer.text, mLanguage));
        // The call is copied, because the list of answers is gone by the time a button is pressed.
        const auto onClick = [this, call = answer.call] {
            // The dialog closes before the call, as the call may open the next one. The other way
            // round, the result of Repair would be hidden as soon as it was shown.
            WindowPart("dialog")->SetActive(false);
            call();
        };
        button->Get<Button>()->Clicked.SetListener({this, onClick});
    }
    WindowPart("dialog")->SetActive(true);
}

Callback<> UpdateManager::GoTo(UpdateState state) {
    return {this, [this, state] { ChangeState(state); }};
}

void UpdateManager::Fail(const std::string& info) {
    SetInfo(info);
    ChangeState(UpdateState::Error);
}

// Moving on to WaitExitGame keeps OnUpdate from opening the dialog again in each frame.
// ShowFixClient gets Error as the old state, so that declining the repair brings this dialog back.
void UpdateManager::ShowError() {
    mState = UpdateState::WaitExitGame;
    // "The game can't start. Check your connection, then restart or repair it."
    ShowDialog("错误", "无法进入游戏，请确认网络连接正常，建议重启游戏或者尝试修复",
               {{"退出游戏", &Engine::Quit}, {"我要修复", {this, [this] { ShowFixClient(UpdateState::Error); }}}});
}

// The button opens the page but leaves the state at WaitExitGame, so the old app doesn't go on
// into the game.
void UpdateManager::ShowNewApp() {
    mState = UpdateState::WaitExitGame;
    ShowDialog("新版本", "发现游戏有新版本，请点击确定下载",  // "There is a new version to download."
               {{"点击前往", [url = mServerVersion.m_AppDownloadUrl] { Device::OpenUrl(url); }}});
}

void UpdateManager::ShowFixClient(UpdateState oldState) {
    // The StartGame routine gives up when it finds another state after its pause. Going back to
    // WaitGame could then wait for nothing, so the routine is started anew.
    if (oldState == UpdateState::WaitGame) oldState = UpdateState::StartGame;
    // This halts the update while the question is open. A transfer under way isn't touched; after
    // a refusal the old state simply asks for it again.
    mState = UpdateState::WaitDialog;
    // "A repair fetches the game's files anew. Go on?"
    ShowDialog("警告",
               "修复客户端操作主要用于解决游戏安装、更新资源出现的错误，修复后可能会重新更新资源，确认需要修复？",
               {{"确认", {this, [this, oldState] { Repair(oldState); }}}, {"取消", GoTo(oldState)}});
}

// Deletes everything that was copied or downloaded. Afterwards the update begins from the start,
// so the shipped files are copied again and the patch is fetched again.
void UpdateManager::Repair(UpdateState oldState) {
    const std::string folder = MonoTool::GetPersistentPath();
    std::error_code error;
    const auto removed = std::filesystem::remove_all(folder, error);
    // The error must be checked before the count: on failure remove_all returns the largest value
    // of its type, which would pass for deleted files. A count of 0 means that the folder didn't
    // exist.
    if (error) {
        Log::Warning("{0} can't be mended: {1}", folder, error.message());
        ShowDialog("警告", "修复失败。", {{"确认", GoTo(UpdateState::StartGame)}});  // "The repair failed."
    } else if (removed == 0) {
        ShowDialog("警告", "无需修复，点击确认继续游戏。", {{"确认", GoTo(oldState)}});  // "Nothing needs repair."
    } else {
        Log::Info("Mended by deleting {0}", folder);
        // "The game is repaired."
        ShowDialog("警告", "修复成功，点击确认继续游戏。", {{"确认", GoTo(UpdateState::Start)}});
    }
}

// ---- what ships ----

void UpdateManager::StartCopy() {
    if (m_CopyDatas.empty()) {
        Log::Warning("m_CopyDatas == null || m_CopyDatas.Length == 0");
        return ChangeState(UpdateState::Error);
    }
    int64_t total = 0;
    for (const CopyData& file : m_CopyDatas) total += file.fileSize;
    // With copying switched off, or with sizes that add up to nothing, the shipped files are left
    // where they are.
    if (!m_OpenCopy || total < 1) return ChangeState(UpdateState::DownloadVersionFile);
    // The version should come first, because a different one deletes the whole local folder. Files
    // copied before it would be lost and copied twice.
    if (!IsVersionFile(m_CopyDatas[0].fileName)) Log::Warning("versionconfig.json isn't the first file to copy");

    // The sizes are counted in kilobytes: 50000 to copy and 102400 to spare, with 150000 free,
    // lack 2400. An answer that is no number counts as 0 free. The shortage is only reported; the
    // copying is tried all the same.
    const int64_t lacking = total + spareKilobytes - NumberOrZero<int64_t>(CallPlatform::callFunc("DiskSize"));
    if (lacking > 0)  // "Please free {0} KB on your device."
        SetInfo("当前磁盘空间不足，缺少{0}KB，请适当释放空间后进行游戏", std::to_string(lacking));
    mCopiedCount = 0;
    ChangeState(UpdateState::CopyResingGetOne);
}

// Handles one file per frame, so the window can show the count between them. mCopiedCount is also
// the index of the next file.
void UpdateManager::CopyResingGetOne() {
    if (mCopiedCount == m_CopyDatas.size()) {
        SetInfo("拷贝资源：完毕");  // "All files are copied."
        return ChangeState(UpdateState::DownloadVersionFile);
    }
    SetInfo("拷贝资源：{0}", Format("{0}/{1}", mCopiedCount, m_CopyDatas.size()));  // "Copying {0}"
    const std::string& name = m_CopyDatas[mCopiedCount].fileName;
    if (!StaysBelowRoot(name)) {
        Log::Error("{0} may not be copied", name);
        return ChangeState(UpdateState::Error);
    }
    // Files that exist already are kept, which lets a copying that was broken off continue. The
    // version file goes on regardless, as it has to be compared with the local one. After a
    // skipped file the state stays, and the next frame takes the next one.
    if (IsVersionFile(name) || !Files::Exists(MonoTool::GetPersistentPath() + name))
        ChangeState(UpdateState::CopyResingOneCopying);
    else
        ++mCopiedCount;
}

void UpdateManager::CopyResingOneCopying() {
    const std::string& name = m_CopyDatas[mCopiedCount].fileName;
    // The count goes up before the work, because KeepSameVersion may return to CopyResingGetOne,
    // which must then find the next file.
    ++mCopiedCount;
    if (IsVersionFile(name) && Files::Exists(LocalVersionPath())) return KeepSameVersion(m_PackagePath + name);

    // The version file is stored under its local name; the others keep theirs.
    const std::string target = IsVersionFile(name) ? LocalVersionPath() : MonoTool::GetPersistentPath() + name;
    const std::optional<std::string> bytes = Files::Read(m_PackagePath + name);
    const bool copied = bytes && Files::Write(target, *bytes);
    if (!copied) Log::Warning("{0} can't be copied", m_PackagePath + name);
    ChangeState(copied ? UpdateState::CopyResingGetOne : UpdateState::Error);
}

// The files of another version go, and the copying begins anew.
void UpdateManager::KeepSameVersion(const std::string& packagedVersionPath) {
    VersionConfig packaged, local;
    if (!ReadVersionFile(packaged, packagedVersionPath)) return ChangeState(UpdateState::Error);
    // A local version that can't be read is treated like a different one, so the local files are
    // replaced.
    if (ReadVersionFile(local, LocalVersionPath()) && local.m_AppVersion == packaged.m_AppVersion)
        return ChangeState(UpdateState::CopyResingGetOne);
    Log::Info("Another version: the local assets are deleted");
    Files::Remove(MonoTool::GetPersistentPath());
    // If the version file is still there, the deletion didn't work, and copying again would come
    // back here without end. Otherwise StartCopy sets the count back to 0.
    ChangeState(Files::Exists(LocalVersionPath()) ? UpdateState::Error : UpdateState::CopyRes);
}

// ---- what the server has ----

void UpdateManager::Fetch(const std::string& url, UpdateState waiting, const std::string& info,
                          const std::string& param) {
    // This replaces the previous exchange, so its reply must have been used by now. The new reply
    // stays readable until the next Fetch.
    mTransfer = WebExchange({.url = url});
    SetInfo(info, param);
    ChangeState(waiting);
}

// Asked once per frame, it returns at once while the transfer is running.
void UpdateManager::AwaitFetch(UpdateState next, const std::string& failure) {
    if (!mTransfer.IsDone()) return;
    if (!ErrorOf(mTransfer.Reply()).empty()) return Fail(failure);
    ChangeState(next);
}

void UpdateManager::DownloadAppVersionFile() {
    if (!m_OpenUpdate) {
        SetInfo("开发版非热更模式，不需要更新操作,进入游戏中...");  // "Starting without an update..."
        return ChangeState(UpdateState::StartGame);
    }
    VersionConfig packaged;
    // Both versions have to be readable: the packaged one tells which app is installed, the local
    // one which resources it has.
    if (!ReadVersionFile(packaged, m_PackagePath + versionFile) || !ReadVersionFile(mLocalVersion, LocalVersionPath()))
        return ChangeState(UpdateState::Error);
    if (mLocalVersion.m_AppVersion < packaged.m_AppVersion) packaged.Write(LocalVersionPath());
    mLocalVersion.m_AppVersion = packaged.m_AppVersion;  // m_ResVersion stays: the patched files are still old
    // The address comes from the local version file, not from the packaged one.
    Fetch(mLocalVersion.m_ServerConfigUrl, UpdateState::DownloadingAppVersionFile,
          "检查版本信息...");  // "Checking the version..."
}

void UpdateManager::CheckAppVersion() {
    // The version starts out empty, so nothing of an earlier check remains in it.
    mServerVersion = {};
    if (!Guard("the server's version", [&] { mServerVersion.ReadText(mTransfer.Reply().body); }))
        return ChangeState(UpdateState::Error);
    const VersionConfig &local = mLocalVersion, &server = mServerVersion;
    if (server.m_AppVersion > local.m_AppVersion) {
        SetInfo("发现新版本：{0}", std::to_string(server.m_AppVersion));  // "New version: {0}"
        return ChangeState(UpdateState::NewApp);
    }
    // With app 4 and resources 7 here, a server with 4 and 9 has a patch, and one with app 5 was
    // dealt with above. With 4 and 7, or with an older app 3, the game starts without an update.
    const bool hasPatch = server.m_AppVersion == local.m_AppVersion && server.m_ResVersion > local.m_ResVersion;
    SetProgress(hasPatch ? 0.2f : 1);
    ChangeState(hasPatch ? UpdateState::DownloadFileList : UpdateState::StartGame);
}

void UpdateManager::CheckFileList() {
    FileListInfo local;
    // A missing or damaged local list ends up without entries, so every file of the server that
    // can't wait is fetched.
    ReadPatchList(local, Files::Read(LocalFileListPath()).value_or(""),
                  "so all files of the server's list are downloaded");
    // A damaged list from the server is no error for the player: the game starts with the files it
    // has.
    if (!ReadPatchList(mServerFiles, mTransfer.Reply().body, "in the server's list"))
        return ChangeState(UpdateState::StartGame);

    mFilesToDownload.clear();
    double bytes = 0;
    for (const auto& [name, file] : mServerFiles.GetFileList()) {
        const PatchFileInfo* had = local.GetFileList().Find(name);
        // Files that can wait are left to BackUpdateManager. The loop walks the server's list, so
        // a file known just to the local list is neither fetched nor deleted.
        if (MonoTool::CanWait(name) || (had && had->m_FileMd5 == file.m_FileMd5)) continue;
        mFilesToDownload.push_back(file);
        bytes += static_cast<double>(file.m_FileSize);
    }
    if (mFilesToDownload.empty()) return ChangeState(UpdateState::FinishPatch);

    // Both counts start anew, as StartLoadFile uses the first as its index into the files.
    mDownloadedCount = mFailedCount = 0;
    // A megabyte is 1048576 bytes here, so 1572864 bytes are shown as 1.5000.
    const std::string megabytes = NumberText(bytes / (1 << 20), "F4");
    SetInfo("有文件需要更新,大约：{0}兆", megabytes);  // "An update of about {0} MB is ready."
    SetProgress(0);
    // The download waits for the player's answer; "更新" leads to StartLoadFile.
    ChangeState(UpdateState::WaitDialog);
    // "There is an update of about {0} MB. Best fetch it over WiFi."
    ShowDialog("检测到资源更新", "发现游戏有资源更新，大约{0}兆，建议在WiFi下更新!",
               {{"更新", GoTo(UpdateState::StartLoadFile)}, {"退出游戏", &Engine::Quit}}, megabytes);
}

// mDownloadedCount is both the number of finished files and the index of the next one. The first
// of three files is announced as 0/3.
void UpdateManager::StartLoadFile() {
    if (mDownloadedCount == mFilesToDownload.size()) {
        SetInfo("资源更新完毕");  // "The update is done."
        return ChangeState(UpdateState::FinishPatch);
    }
    // "Updating... {0}"
    Fetch(PatchFolderOf(mServerVersion) + mFilesToDownload[mDownloadedCount].m_FileName, UpdateState::LoadingFile,
          "更新中...{0}", Format("{0}/{1}", mDownloadedCount, mFilesToDownload.size()));
}

void UpdateManager::LoadingFile() {
    if (!mTransfer.IsDone()) return;
    if (ErrorOf(mTransfer.Reply()).empty()) return ChangeState(UpdateState::LoadedFile);
    SetInfo(downloadFailed);
    // The count of finished files doesn't change, so StartLoadFile asks for the same file again.
    // The fifth failure in a row ends in Error.
    ++mFailedCount;
    ChangeState(mFailedCount < triesOfAFile ? UpdateState::StartLoadFile : UpdateState::Error);
}

void UpdateManager::LoadedFile() {
    // The tries are counted for each file, so earlier trouble doesn't use up those of the next
    // one.
    mFailedCount = 0;
    const std::string& name = mFilesToDownload[mDownloadedCount].m_FileName;
    ++mDownloadedCount;
    // A file that can't be written isn't tried again, unlike one that can't be fetched.
    if (!Files::Write(MonoTool::GetPersistentPath() + name, mTransfer.Reply().body)) return Fail(downloadFailed);
    // After three of four files the bar stands at 0.75. The list can't be empty here, as
    // CheckFileList would have gone to FinishPatch.
    SetProgress(static_cast<float>(mDownloadedCount) / static_cast<float>(mFilesToDownload.size()));
    ChangeState(UpdateState::StartLoadFile);
}

void UpdateManager::FinishPatch() {
    // Write returns an error, so a value means failure, whereas Files::Write below returns true on
    // success. The server's version is saved only now, after the last file, so an update that is
    // broken off isn't recorded as done.
    if (mServerVersion.Write(LocalVersionPath()))
        return Fail("保存版本信息失败，请重启游戏试试");  // "The version can't be saved. Please restart..."
    if (!Files::Write(LocalFileListPath(), mServerFiles.WriteFileList()))
        return Fail("保存更新文件列表失败，请重启游戏试试");  // "The list of files can't be saved. ..."
    InitBackDownload();
    ChangeState(UpdateState::StartGame);
}

// This runs while the game is not yet started by StartGame, and just after a finished patch, when
// both the server's version and its list are known.
void UpdateManager::InitBackDownload() {
    if (m_GameMain) m_GameMain->Add<BackUpdateManager>()->Init(mServerVersion, mServerFiles);
}

Routine UpdateManager::StartGame() {
    SetProgress(1);
    SetInfo("更新完毕，进入游戏");  // "Starting..."
    // The pause leaves the last message on display, and the repair button can still be pressed
    // during it.
    co_await Wait::Seconds(1);
    // If he has started a repair meanwhile, this function runs again at its end.
    if (mState != UpdateState::WaitGame) co_return;
    // From here on get_text would return bare keys, so no text may be shown after this.
    mTexts.UnInit();
    if (m_GameMain) m_GameMain->SetActive(true);
    // This comes last, because the lines above still use the members of this object.
    Destroy(Ptr<Component>(this));
}

}  // namespace TD
