/*
 * Draws the window for downloads from top to bottom, once a frame: an optional measurement, the
 * limits, the state of the service and then the running transfers. The limits are not stored here;
 * each frame reads them from DownloadService, and a control that was touched writes its value
 * straight back. The measurement is the exception: its list of files and its last result stay in
 * mTest between frames. The functions draw where the cursor stands, so the order of the calls is
 * the layout.
 */
#include "settings/debug/DownloadWindow.h"

#include <imgui/imgui.h>

#include <filesystem>

#include "app/KelSystemManager.h"
#include "assets/content/DownloadContentSystem.h"
#include "assets/content/HotImageDownloader.h"
#include "assets/content/PlayerHeadDownloader.h"
#include "assets/download/DownloadJobSink.h"
#include "assets/download/DownloadService.h"
#include "assets/download/DownloaderManager.h"
#include "assets/download/SizeSpec.h"
#include "config/general/HotTextureConfig.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"
#include "engine/ui/ToolGui.h"
#include "settings/debug/DebugTools.h"

namespace {

const char* TextOf(bool value) { return value ? "True" : "False"; }
// The fraction of a byte is cut off, which matters for speeds, since these come from a division.
std::string SizeText(double bytes) { return SizeSpec::GetSizeDesc(static_cast<int64_t>(bytes), "f1"); }

constexpr float sliderWidth = 180;

// Returns whether the slider was moved. `text` shows its value.
bool Slide(const std::string& label, int32_t& value, int32_t min, int32_t max, const std::string& text) {
    // The slider's own label is empty, so its identity comes from this one. Without it, the
    // sliders would share one identity and dragging one could move another.
    ImGui::PushID(label.c_str());
    const float left = ImGui::GetCursorPosX();
    ToolGui::Label(label);
    // Counted from where this row began, so the slider stays 150 units to the right of its label's
    // start even when a checkbox stands before it.
    ImGui::SameLine(left + 150);
    ImGui::SetNextItemWidth(sliderWidth);
    // The empty format keeps the slider from printing its raw number, such as a count of bytes;
    // the text beside it shows the value in a readable unit.
    const bool isMoved = ImGui::SliderInt("", &value, min, max, "");
    ImGui::SameLine();
    ToolGui::Label(text);
    ImGui::PopID();
    return isMoved;
}

// No value means no limit, and then the box is clear and just the name is shown. Ticking the box
// starts with 512 KB, clearing it removes the limit.
void ShowSpeedLimit(EnumGroupPriority group) {
    constexpr int32_t first = SizeSpec::FromKiloByte(512);
    const std::string name = Format("限速({0})", EnumText(group));  // "Speed limit"
    std::optional<int32_t> limit = DownloadService::GetDownloadSpeedLimit(group);
    bool isLimited = limit.has_value();
    ImGui::PushID(name.c_str());
    if (ImGui::Checkbox("", &isLimited))
        DownloadService::SetDownloadSpeedLimit(group, isLimited ? std::optional(first) : std::nullopt);
    ImGui::PopID();
    ImGui::SameLine();
    if (!isLimited) return ToolGui::Label(name);
    // In the frame in which the box is ticked, the limit was read before it was set and is still
    // missing, so the starting value stands in for it.
    int32_t bytes = limit.value_or(first);
    // The text is made before the slider changes the value, so a new value is written out from the
    // next frame on. The shift turns bytes into whole kilobytes: 524288 >> 10 is 512.
    if (Slide(name, bytes, SizeSpec::FromKiloByte(1), SizeSpec::FromKiloByte(10000),
              std::to_string(bytes >> 10) + "KB"))
        DownloadService::SetDownloadSpeedLimit(group, bytes);
}

void ShowDownloadLimits() {
    for (const EnumGroupPriority group : EnumValues<EnumGroupPriority>()) ShowSpeedLimit(group);
    for (const EnumGroupPriority group : EnumValues<EnumGroupPriority>()) {
        // A local copy for the slider to change; the service gets it back after a move, always
        // between 1 and 5.
        int32_t count = DownloadService::GetMaxDownloaderCount(group);
        // "Most jobs at a time"
        if (Slide(Format("最大任务数({0})", EnumText(group)), count, 1, 5, std::to_string(count)))
            DownloadService::SetMaxDownloaderCount(group, count);
    }
    // The slider works on 32-bit integers. Its upper end, 1 << 20, is 1048576 MB, so the value
    // fits.
    auto reserve = static_cast<int32_t>(DownloadService::RequiredDiskFreeSpaceInMegaByte());
    if (Slide("预留磁盘空间", reserve, 1, 1 << 20, Format("{0}MB", reserve)))  // "Space to leave free"
        DownloadService::SetRequiredDiskFreeSpaceInMegaByte(reserve);
    ToolGui::Row("是否满足预留", TextOf(DownloadService::HaveEnoughFreeDiskSpace()));       // "Enough space is left"
    ToolGui::Row("实际剩余", Format("{0}MB", DownloadService::DiskFreeSpaceInMegaByte()));  // "Free space"
}

const char* TextOf(EnumDownloadRequiredNetwork network) {
    switch (network) {
        case EnumDownloadRequiredNetwork::All: return "All";
        case EnumDownloadRequiredNetwork::Carrier: return "Carrier";
        // Covers every value other than the two above.
        default: return "LocalArea";
    }
}

std::string PauseReasons() {
    std::string reasons;
    for (const auto reason : EnumValues<EnumDownloadServicePauseReason>())
        if (DownloadService::State().HasPauseReason(reason))
            reasons += (reasons.empty() ? "" : ", ") + EnumText(reason);
    return reasons.empty() ? EnumText(EnumDownloadServicePauseReason::None) : reasons;
}

void ShowDownloadState() {
    // Picked by the number of the enum's value, so the names must stay in the enum's order and
    // cover all of its values; a new value needs a new name here.
    constexpr const char* networks[] = {"NotReachable", "ReachableViaCarrierDataNetwork",
                                        "ReachableViaLocalAreaNetwork"};
    ToolGui::Row("运行中", TextOf(DownloadService::State().IsRunning()));  // "Running"
    ToolGui::Row("停止原因", PauseReasons());                              // "Why it is stopped"
    ToolGui::Row("网络状态", networks[static_cast<int>(DownloadService::NetworkReachability())]);  // "Network"
    ToolGui::Row("需求网络类型", TextOf(DownloadService::RequiredNetwork()));                      // "Network needed"
    const DownloadedFileStateChecker& checker = DownloadService::GetDownloadedFileStateChecker();
    // "Files checked"
    ToolGui::Row("文件预检查", Format("{0}/{1}", checker.FileCountChecked(), checker.FileCountToCheck()));
    ToolGui::Row("文件预检查存在", std::to_string(checker.FileCountCheckedAsExisting()));  // "Files found"

    std::string running, waiting;
    // Written out from the lowest priority to the highest, because the labels below name them in
    // that order.
    for (const auto group : {EnumGroupPriority::Background, EnumGroupPriority::Present, EnumGroupPriority::PresentHigh,
                             EnumGroupPriority::Blocked}) {
        // Taken before anything is added, so both lists get the same separator. Four groups with
        // 0, 2, 1 and 0 running jobs give "0/2/1/0".
        const char* between = running.empty() ? "" : "/";
        running += between + std::to_string(DownloadService::GetRunningJobCount(group));
        waiting += between + std::to_string(DownloadService::GetSink(group).GetJobCount());
    }
    ToolGui::Row("运行中任务(低/中/高/顶)", running, 180);                              // "Running jobs, by priority"
    ToolGui::Row("等待任务(低/中/高/顶)", waiting, 180);                                // "Waiting jobs, by priority"
    ToolGui::Row("成功任务数", std::to_string(DownloadService::GetSucceedJobCount()));  // "Finished jobs"
    ToolGui::Row("失败任务数", std::to_string(DownloadService::GetFailedJobCount()));   // "Failed jobs"
}

void ShowTransfer(const IDownloadJobProgress& transfer) {
    const double done = transfer.ProgressDownloadedSize(), total = transfer.ProgressTotalSize();
    // The speed is the average over the whole time of the transfer, not the speed at this moment.
    const double seconds = transfer.CurrentTotalTimeUseInSec();
    const std::filesystem::path path = transfer.JobDescriptor()->LocalPath;
    // The folder's name with the file's in brackets: ".../HotImageCache/a.png" is shown as
    // "HotImageCache(a.png)".
    ToolGui::Label(path.parent_path().filename().string() + "(" + path.filename().string() + ")");
    // A transfer of unknown size counts as 0%, and one that has taken no time as speed 0, so
    // neither divides by zero. With 512 of 2048 bytes done it shows 25.0%.
    ToolGui::Label(Format("{0}/{1} {2:F1}% {3}/sec", SizeText(done), SizeText(total),
                          total > 0 ? done / total * 100 : 0.0, SizeText(seconds > 0 ? done / seconds : 0)));
    ImGui::Dummy({0, 20});
}

}  // namespace

void DownloadServiceWindow::OnRender() {
    RenderWindow::OnRender();
    if (ToolGui::Button("打开下载目录")) OpenLocal(Files::DataFolder());  // "Open the downloads' folder"
    ImGui::Checkbox("性能测试", &mTest.IsEnabled);                        // "Measure"
    if (mTest.IsEnabled) ShowTest();
    ShowDownloadLimits();
    ShowDownloadState();
    for (const Ref<IDownloadJobProgress>& transfer : DownloadService::GetProgresses()) ShowTransfer(*transfer);
    // The system may be absent; the rows about its caches are then left out.
    if (Ptr<DownloadContentSystem> content = Systems().DownloadContent()) {
        ToolGui::Row("HotImageCache", content->GetHotImageDownloader().SpriteCache().GetDebugDesc());
        ToolGui::Row("PlayerHeadCache", content->GetPlayerHeadDownloader().SpriteCache().GetDebugDesc());
    }
}

int32_t DownloadServiceWindow::CountFilesOfTest() const {
    // One question to the file system for each wanted file, against a single listing of the folder
    // below.
    if (!mTest.ListsFolder) return static_cast<int32_t>(std::ranges::count_if(mTest.FilesToCheck, &Files::Exists));
    // A set, so that each file found is looked up without walking through the whole list. Building
    // it belongs to the time measured for listing. The paths are compared as text, so both sides
    // must write them alike.
    const std::set<std::string> wanted(mTest.FilesToCheck.begin(), mTest.FilesToCheck.end());
    const std::vector<Files::Found> found =
        Files::FilesIn(Files::DataFolder() + "/HotImageCache", /*withSubfolders=*/true);
    return static_cast<int32_t>(
        std::ranges::count_if(found, [&](const Files::Found& file) { return wanted.contains(file.path); }));
}

void DownloadServiceWindow::ShowTest() {
    // Filled when the test is first shown and kept from then on, so building the list is not part
    // of the measured time.
    if (mTest.FilesToCheck.empty())
        for (const auto& [name, picture] : StaticHotImageConfig::Get().ImageName2Config())
            mTest.FilesToCheck.push_back(HotImageSpec::GetLocalCachePathById(name));
    if (ImGui::RadioButton("DirectoryGetFiles", mTest.ListsFolder)) mTest.ListsFolder = true;
    ImGui::SameLine();
    if (ImGui::RadioButton("FileExist", !mTest.ListsFolder)) mTest.ListsFolder = false;
    if (ToolGui::Button("启动测试")) {  // "Start"
        // The count runs inside this frame, so the game stands still until it is done. Seconds
        // become whole milliseconds, cut off: 0.0125 s is shown as 12 ms. The result stays until
        // the next press, even if the other way is chosen meanwhile.
        const double start = Clock::RealTime();
        mTest.ExistingFileCount = CountFilesOfTest();
        mTest.ElapsedMilliseconds = static_cast<int64_t>((Clock::RealTime() - start) * 1000);
    }
    ToolGui::Row("待检查文件数", std::to_string(mTest.FilesToCheck.size()));  // "Files to check"
    ToolGui::Row("本地文件数", std::to_string(mTest.ExistingFileCount));      // "Files here"
    ToolGui::Row("耗时", Format("{0} ms", mTest.ElapsedMilliseconds));        // "Time taken"
}
