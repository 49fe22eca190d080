/*
 * Reads the state of the running client and draws it in tool windows, each of which calls
 * RenderWindow::OnRender before it adds its own content. Figures on the map, the device and
 * loading times are fetched again in each frame; between frames the windows keep just the list of
 * dumps, the node shown, a typed name and a page number. The map and the inspection layer may be
 * absent, so they are looked up and checked in each frame. Work that needs another scene is handed
 * to the scene switch as a callback.
 */
#include "settings/debug/StateWindows.h"

#include <imgui/imgui.h>

#include <filesystem>

#include "app/KelGame.h"
#include "app/SystemDump.h"
#include "assets/bundles/AssetBundleDiagnostics.h"
#include "assets/download/SizeSpec.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/object/Stage.h"
#include "engine/ui/ToolGui.h"
#include "scene/core/SceneSystem.h"
#include "scene/inspection/InspectionSystem.h"
#include "scene/inspection/SelfInspectionLayer.h"
#include "settings/debug/DebugTools.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/tiles/TileRenderManager.h"
#include "worldmap/tiles/WorldMapTileController.h"

// ---- dumps ----

void DebugDumpWindow::OnRender() {
    RenderWindow::OnRender();
    if (ToolGui::Button("Dump(摘要)", {-1, 0})) Dump(EnumSystemDebugReportStyle::Brief);     // "In short"
    if (ToolGui::Button("Dump(详细)", {-1, 0})) Dump(EnumSystemDebugReportStyle::Detailed);  // "In detail"
    // The report is passed as an argument and not as the format, so braces in it aren't read as
    // placeholders.
    if (ToolGui::Button("DumpToErrorLog", {-1, 0}))
        Log::Error("{0}", SystemDumper::DumpAsString(EnumSystemDebugReportStyle::Brief));
    ImGui::Dummy({0, 50});
    for (const auto& [path, size] : mDumps) {
        // The buttons to open a dump share one label, so the path has to tell them apart for Dear
        // ImGui.
        ImGui::PushID(path.c_str());
        const float left = ImGui::GetCursorPosX();
        ToolGui::Label(std::filesystem::path(path).stem().string() + "(" + SizeSpec::GetSizeDesc(size, "f1") + ")");
        // Measured from where the label starts, so the buttons form a column however long the
        // names are.
        ImGui::SameLine(left + 280);
        if (ToolGui::Button("打开")) OpenLocal(path);  // "Open"
        ImGui::PopID();
    }
}

void DebugDumpWindow::Dump(EnumSystemDebugReportStyle style) {
    std::string path;
    // The dumper fills in the path and returns the size. Without a size nothing is listed, so no
    // button is offered for a dump that failed.
    if (const auto size = SystemDumper::DumpAsStreamLog(style, path)) mDumps.emplace_back(path, *size);
}

// ---- nodes ----

void SceneViewerWindow::OnInitialized() { mShownNode = KelGame::Instance()->GetNode(); }

void SceneViewerWindow::OnRender() {
    RenderWindow::OnRender();
    // With no node to show, the walk starts again at the game's own node, as the code below uses
    // the node unchecked.
    if (!mShownNode) mShownNode = KelGame::Instance()->GetNode();
    ToolGui::Label("直接输入GO名字，设定当前");  // "Type a node's name to go there"
    ToolGui::Field("name", mTypedName, {200, 0});
    ImGui::SameLine();
    // A name that isn't found leaves the current node as it is.
    if (ToolGui::Button("锁定GO"))  // "Go there"
        if (Ptr<Node> found = Stage::Find(mTypedName)) mShownNode = found;

    // Clicks below may change mShownNode, so a copy keeps the label, the toggle and the step to
    // the parent on one node for this frame.
    const Ref<Node> shown = mShownNode;
    ToolGui::Label(Format("当前:{0} ({1})", shown->Name(), shown->ChildCount()));  // "Current node"
    // "Shown?"
    if (ToolGui::Button(Format("显隐当前?{0}", shown->IsActive()))) shown->SetActive(!shown->IsActive());
    if (ToolGui::Button("上一级") && shown->Parent()) mShownNode = shown->Parent();  // "Parent"
    // Uses mShownNode and not the copy, so after a step to the parent its children are listed in
    // the same frame.
    for (const Ref<Node>& child : mShownNode->Children()) ShowChild(child);
}

void SceneViewerWindow::ShowChild(const Ref<Node>& child) {
    // Siblings may have the same name, and the other buttons repeat their labels, so the node's
    // address makes the ids differ.
    ImGui::PushID(child.Raw());
    if (ToolGui::Button(Format("{0}({1})", child->Name(), child->ChildCount()), {200, 0})) mShownNode = child;
    ImGui::SameLine();
    if (ToolGui::Button("删")) Destroy(child);  // "Destroy"
    ImGui::SameLine();
    // "Shown?"
    if (ToolGui::Button(Format("显隐?[{0}]", child->IsActive()))) child->SetActive(!child->IsActive());
    ImGui::PopID();
}

// ---- the map, the device, bundles ----

void WorldMapDebugWindow::OnRender() {
    RenderWindow::OnRender();
    const Ptr<WorldMapSystem> map = Systems().WorldMap();
    // Without a map just the common top row is drawn.
    if (!map) return;
    ToolGui::Row("Model统计", std::to_string(map->Tiles().Count()));  // "Models"
    // Heads the columns of the rows below. The last is what is rented and not yet returned: 12
    // rented and 9 returned give 3 running.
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
        {"deviceName", facts.name},
        {"operatingSystem", facts.operatingSystem},
        {"processorType", facts.processor},
        {"graphicsDeviceName", facts.graphics},
        {"systemMemorySize", std::to_string(facts.memoryMb)},
        {"graphicsMemorySize", std::to_string(facts.graphicsMemoryMb)},
        {"processorCount", std::to_string(facts.processorCount)},
        {"supportedRenderTargetCount", std::to_string(facts.renderTargetCount)},
        {"processorFrequency", std::to_string(facts.processorMhz)},
    };
    // Numbers appear without units: the memory sizes come from fields in Mb, the frequency from
    // one in MHz.
    for (const auto& [key, value] : lines) ToolGui::Label(std::string(key) + " : " + value);
}

void DebugABTrackerConsoleWindow::OnRender() {
    RenderWindow::OnRender();
    // The dump is the next button's, once the scene has changed.
    // "Go to the empty scene"
    if (ToolGui::Button("切到空场景+Dump", {-1, 0})) Systems().Scene()->TrySwitchScene(SceneType::Empty);
    // A frame without a press ends here; one press runs both dumps, one after the other.
    if (!ToolGui::Button("Dump引用计数", {-1, 0})) return;  // "Dump the reference counts"
    AssetBundleLoader::DumpAllAssetBundleLifeCycles();
    AssetBundleLoader::DumpAllAssetBundleLifeCyclesWithCallingStack();
}

// ---- how long buildings load ----

namespace {

// Shows the buildings in the scene for inspecting them, to which it leads first.
void LoadBuildings(EnumTestLoadBuilding type) {
    // The type is captured by value, as the callback may run after this function has returned,
    // once the scene has changed.
    const Callback<> load([type] { Systems().Inspection()->LoadDefaultBuildings(type); });
    // In the inspection scene already, there is no switch to wait for, so loading starts at once.
    if (Scenes().CurrentSceneType() == SceneType::Inspection) return load();
    Systems().Scene()->TrySwitchScene(SceneType::Inspection, load);
}

}  // namespace

void TestBuildingLoadInfoWindow::OnRender() {
    // Used both for the number of pages and for fetching a page, which have to agree.
    constexpr int32_t rows = 15;
    RenderWindow::OnRender();
    // "Load the buildings of level 1"
    if (ToolGui::Button("开始加载默认1级建筑", {-1, 0})) LoadBuildings(EnumTestLoadBuilding::LoadDefault1Level);
    // "Load the buildings of all levels that look different"
    if (ToolGui::Button("开始加载所有美术设计等级的建筑", {-1, 0}))
        LoadBuildings(EnumTestLoadBuilding::LoadAllArtLevel);

    // The list to page through belongs to this layer, so without it just the two load buttons
    // show.
    const Ptr<SelfInspectionLayer> layer = LayerFinderProperty<SelfInspectionLayer>::TryFindLayer();
    if (!layer) return;
    // Pages count from 0 here, unlike in the console. The button stands first in the condition, so
    // it is drawn on page 0, too, where a press does nothing.
    if (ToolGui::Button("前一页") && mPage > 0) --mPage;  // "Previous page"
    ImGui::SameLine();
    ToolGui::Label(Format("{0}/{1}", mPage, layer->LoadInfoList.size() / rows + 1));
    ImGui::SameLine();
    if (ToolGui::Button("后一页")) ++mPage;  // "Next page"
    for (const BuildingLoadInfo& each : Systems().Inspection()->GetBuildingLoadSpeedInfoList(mPage, rows))
        ToolGui::Row(EnumText(each.BuildingType), Format("Lv{0}  {1}ms", each.Level, each.LoadTime), 240);
}
