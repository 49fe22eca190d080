#include "settings/debug/StateWindows.h"

#include <imgui/imgui.h>

#include <filesystem>

#include "app/KelGame.h"
#include "app/SystemDump.h"
#include "assets/bundles/AssetBundleDiagnostics.h"
#include "assets/content/DownloadContentSystem.h"
#include "assets/content/HotImageDownloader.h"
#include "assets/content/PlayerHeadDownloader.h"
#include "assets/download/DownloadJobSink.h"
#include "assets/download/DownloadService.h"
#include "assets/download/DownloaderManager.h"
#include "assets/download/SizeSpec.h"
#include "config/general/HotTextureConfig.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/io/Files.h"
#include "engine/object/Stage.h"
#include "engine/time/Clock.h"
#include "engine/ui/ToolGui.h"
#include "scene/core/SceneSystem.h"
#include "scene/inspection/InspectionSystem.h"
#include "scene/inspection/SelfInspectionLayer.h"
#include "settings/debug/DebugTools.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/tiles/TileRenderManager.h"
#include "worldmap/tiles/WorldMapTileController.h"

namespace {

const char* TextOf(bool value) { return value ? "True" : "False"; }
std::string SizeText(double bytes) { return SizeSpec::GetSizeDesc(static_cast<int64_t>(bytes), "f1"); }

}  // namespace

// ---- dumps ----

void DebugDumpWindow::OnRender() {
    RenderWindow::OnRender();
    if (ToolGui::Button("Dump(摘要)", {-1, 0})) Dump(EnumSystemDebugReportStyle::Brief);     // "In short"
    if (ToolGui::Button("Dump(详细)", {-1, 0})) Dump(EnumSystemDebugReportStyle::Detailed);  // "In detail"
    if (ToolGui::Button("DumpToErrorLog", {-1, 0}))
        Log::Error("{0}", SystemDumper::DumpAsString(EnumSystemDebugReportStyle::Brief));
    ImGui::Dummy({0, 50});
    for (const auto& [path, size] : mDumps) {
        ImGui::PushID(path.c_str());
        const float left = ImGui::GetCursorPosX();
        ToolGui::Label(std::filesystem::path(path).stem().string() + "(" + SizeText(static_cast<double>(size)) + ")");
        ImGui::SameLine(left + 280);
        if (ToolGui::Button("打开")) OpenLocal(path);  // "Open"
        ImGui::PopID();
    }
}

void DebugDumpWindow::Dump(EnumSystemDebugReportStyle style) {
    std::string path;
    if (const auto size = SystemDumper::DumpAsStreamLog(style, path)) mDumps.emplace_back(path, *size);
}

// ---- downloads ----

namespace {

constexpr float sliderWidth = 180;

// Returns whether the slider was moved. `text` shows its value.
bool Slide(const std::string& label, int32_t& value, int32_t min, int32_t max, const std::string& text) {
    ImGui::PushID(label.c_str());
    const float left = ImGui::GetCursorPosX();
    ToolGui::Label(label);
    ImGui::SameLine(left + 150);
    ImGui::SetNextItemWidth(sliderWidth);
    const bool isMoved = ImGui::SliderInt("", &value, min, max, "");
    ImGui::SameLine();
    ToolGui::Label(text);
    ImGui::PopID();
    return isMoved;
}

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
    int32_t bytes = limit.value_or(first);
    if (Slide(name, bytes, SizeSpec::FromKiloByte(1), SizeSpec::FromKiloByte(10000),
              std::to_string(bytes >> 10) + "KB"))
        DownloadService::SetDownloadSpeedLimit(group, bytes);
}

void ShowDownloadLimits() {
    for (const EnumGroupPriority group : EnumValues<EnumGroupPriority>()) ShowSpeedLimit(group);
    for (const EnumGroupPriority group : EnumValues<EnumGroupPriority>()) {
        int32_t count = DownloadService::GetMaxDownloaderCount(group);
        // "Most jobs at a time"
        if (Slide(Format("最大任务数({0})", EnumText(group)), count, 1, 5, std::to_string(count)))
            DownloadService::SetMaxDownloaderCount(group, count);
    }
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
    for (const auto group : {EnumGroupPriority::Background, EnumGroupPriority::Present, EnumGroupPriority::PresentHigh,
                             EnumGroupPriority::Blocked}) {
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
    const double seconds = transfer.CurrentTotalTimeUseInSec();
    const std::filesystem::path path = transfer.JobDescriptor()->LocalPath;
    ToolGui::Label(path.parent_path().filename().string() + "(" + path.filename().string() + ")");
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
    if (Ptr<DownloadContentSystem> content = Systems().DownloadContent()) {
        ToolGui::Row("HotImageCache", content->GetHotImageDownloader().SpriteCache().GetDebugDesc());
        ToolGui::Row("PlayerHeadCache", content->GetPlayerHeadDownloader().SpriteCache().GetDebugDesc());
    }
}

int32_t DownloadServiceWindow::CountFilesOfTest() const {
    if (!mTest.ListsFolder) return static_cast<int32_t>(std::ranges::count_if(mTest.FilesToCheck, &Files::Exists));
    const std::set<std::string> wanted(mTest.FilesToCheck.begin(), mTest.FilesToCheck.end());
    const std::vector<Files::Found> found =
        Files::FilesIn(Files::DataFolder() + "/HotImageCache", /*withSubfolders=*/true);
    return static_cast<int32_t>(
        std::ranges::count_if(found, [&](const Files::Found& file) { return wanted.contains(file.path); }));
}

void DownloadServiceWindow::ShowTest() {
    if (mTest.FilesToCheck.empty())
        for (const auto& [name, picture] : StaticHotImageConfig::Get().ImageName2Config())
            mTest.FilesToCheck.push_back(HotImageSpec::GetLocalCachePathById(name));
    if (ImGui::RadioButton("DirectoryGetFiles", mTest.ListsFolder)) mTest.ListsFolder = true;
    ImGui::SameLine();
    if (ImGui::RadioButton("FileExist", !mTest.ListsFolder)) mTest.ListsFolder = false;
    if (ToolGui::Button("启动测试")) {  // "Start"
        const double start = Clock::RealTime();
        mTest.ExistingFileCount = CountFilesOfTest();
        mTest.ElapsedMilliseconds = static_cast<int64_t>((Clock::RealTime() - start) * 1000);
    }
    ToolGui::Row("待检查文件数", std::to_string(mTest.FilesToCheck.size()));  // "Files to check"
    ToolGui::Row("本地文件数", std::to_string(mTest.ExistingFileCount));      // "Files here"
    ToolGui::Row("耗时", Format("{0} ms", mTest.ElapsedMilliseconds));        // "Time taken"
}

// ---- nodes ----

void SceneViewerWindow::OnInitialized() { mShownNode = KelGame::Instance()->GetNode(); }

void SceneViewerWindow::OnRender() {
    RenderWindow::OnRender();
    if (!mShownNode) mShownNode = KelGame::Instance()->GetNode();
    ToolGui::Label("直接输入GO名字，设定当前");  // "Type a node's name to go there"
    ToolGui::Field("name", mTypedName, {200, 0});
    ImGui::SameLine();
    if (ToolGui::Button("锁定GO"))  // "Go there"
        if (Ptr<Node> found = Stage::Find(mTypedName)) mShownNode = found;

    const Ref<Node> shown = mShownNode;
    ToolGui::Label(Format("当前:{0} ({1})", shown->Name(), shown->ChildCount()));  // "Current node"
    // "Shown?"
    if (ToolGui::Button(Format("显隐当前?{0}", TextOf(shown->IsActive())))) shown->SetActive(!shown->IsActive());
    if (ToolGui::Button("上一级") && shown->Parent()) mShownNode = shown->Parent();  // "Parent"
    for (const Ref<Node>& child : mShownNode->Children()) ShowChild(child);
}

void SceneViewerWindow::ShowChild(const Ref<Node>& child) {
    ImGui::PushID(child.Raw());
    if (ToolGui::Button(Format("{0}({1})", child->Name(), child->ChildCount()), {200, 0})) mShownNode = child;
    ImGui::SameLine();
    if (ToolGui::Button("删")) Destroy(child);  // "Destroy"
    ImGui::SameLine();
    // "Shown?"
    if (ToolGui::Button(Format("显隐?[{0}]", TextOf(child->IsActive())))) child->SetActive(!child->IsActive());
    ImGui::PopID();
}

// ---- the map, the device, bundles ----

void WorldMapDebugWindow::OnRender() {
    RenderWindow::OnRender();
    const Ptr<WorldMapSystem> map = Systems().WorldMap();
    if (!map) return;
    ToolGui::Row("Model统计", std::to_string(map->Tiles().Count()));  // "Models"
    ToolGui::Row("缓存统计", "Create Rent Return Running");           // "Cache"
    if (const Ptr<TileRenderManager> renders = map->TileController().TileRenderManager)
        for (const auto& [type, counts] : renders->CacheStatistics())
            ToolGui::Row(EnumText(type), Format("{0}/{1}/{2}/{3}", counts.CreateCount, counts.RentCount,
                                                counts.ReturnCount, counts.RentCount - counts.ReturnCount));
    const auto& marches = map->MarchController().RunningMarches;
    ToolGui::Row("所有行军统计", std::to_string(marches.Count()));  // "All marches"
    // "Own marches"
    ToolGui::Row("我的行军统计", std::to_string(std::ranges::count_if(marches.Items(), [](const auto& each) {
                     return each.second->OwnerType == EnumTileOwnerType::PlayerSelf;
                 })));
}

void DevicesInfoWindow::OnRender() {
    RenderWindow::OnRender();
    const DeviceFacts& facts = Device::Facts();
    const std::pair<const char*, std::string> lines[] = {
        {"deviceModel", facts.model},
        {"operatingSystem", facts.operatingSystem},
        {"processorType", facts.processor},
        {"graphicsDeviceName", facts.graphics},
        {"systemMemorySize", std::to_string(facts.memoryMb)},
        {"graphicsMemorySize", std::to_string(facts.graphicsMemoryMb)},
        {"processorCount", std::to_string(facts.processorCount)},
        {"processorFrequency", std::to_string(facts.processorMhz)},
    };
    for (const auto& [key, value] : lines) ToolGui::Label(std::string(key) + " : " + value);
}

void DebugABTrackerConsoleWindow::OnRender() {
    RenderWindow::OnRender();
    // The dump is the next button's, once the scene has changed.
    // "Go to the empty scene"
    if (ToolGui::Button("切到空场景+Dump", {-1, 0})) Systems().Scene()->TrySwitchScene(SceneType::Empty);
    if (!ToolGui::Button("Dump引用计数", {-1, 0})) return;  // "Dump the reference counts"
    AssetBundleLoader::DumpAllAssetBundleLifeCycles();
    AssetBundleLoader::DumpAllAssetBundleLifeCyclesWithCallingStack();
}

// ---- how long buildings load ----

namespace {

// Shows the buildings in the scene for inspecting them, to which it leads first.
void LoadBuildings(EnumTestLoadBuilding type) {
    const Callback<> load([type] { Systems().Inspection()->LoadDefaultBuildings(type); });
    if (Scenes().CurrentSceneType() == SceneType::Inspection) return load();
    Systems().Scene()->TrySwitchScene(SceneType::Inspection, load);
}

}  // namespace

void TestBuildingLoadInfoWindow::OnRender() {
    constexpr int32_t rows = 15;
    RenderWindow::OnRender();
    // "Load the buildings of level 1"
    if (ToolGui::Button("开始加载默认1级建筑", {-1, 0})) LoadBuildings(EnumTestLoadBuilding::LoadDefault1Level);
    // "Load the buildings of all levels that look different"
    if (ToolGui::Button("开始加载所有美术设计等级的建筑", {-1, 0}))
        LoadBuildings(EnumTestLoadBuilding::LoadAllArtLevel);

    const Ptr<SelfInspectionLayer> layer = LayerFinderProperty<SelfInspectionLayer>::TryFindLayer();
    if (!layer) return;
    if (ToolGui::Button("前一页") && mPage > 0) --mPage;  // "Previous page"
    ImGui::SameLine();
    ToolGui::Label(Format("{0}/{1}", mPage, layer->LoadInfoList.size() / rows + 1));
    ImGui::SameLine();
    if (ToolGui::Button("后一页")) ++mPage;  // "Next page"
    for (const BuildingLoadInfo& each : Systems().Inspection()->GetBuildingLoadSpeedInfoList(mPage, rows))
        ToolGui::Row(EnumText(each.BuildingType), Format("Lv{0}  {1}ms", each.Level, each.LoadTime), 240);
}
