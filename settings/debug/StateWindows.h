#pragma once
// Developers' windows that show how the client is: dumps, nodes, the map, the device, bundles, buildings.

#include "engine/object/Node.h"
#include "ui/tools/RenderWindow.h"

enum class EnumSystemDebugReportStyle;

// Writes reports on the client's state, and opens them.
class DebugDumpWindow : public RenderWindow {
protected:
    void OnRender() override;

private:
    void Dump(EnumSystemDebugReportStyle style);
    std::vector<std::pair<std::string, int64_t>> mDumps;  // path and bytes
};

// Walks the tree of nodes.
class SceneViewerWindow : public RenderWindow {
protected:
    void OnInitialized() override;
    void OnRender() override;

private:
    void ShowChild(const Ref<Node>& child);

    Ref<Node> mShownNode;
    std::string mTypedName = "场景";
};

class WorldMapDebugWindow : public RenderWindow {
protected:
    void OnRender() override;
};

class DevicesInfoWindow : public RenderWindow {
protected:
    void OnRender() override;
};

// Counts who holds which bundle.
class DebugABTrackerConsoleWindow : public RenderWindow {
protected:
    void OnRender() override;
};

// How long each building took to load, the slowest first.
class TestBuildingLoadInfoWindow : public RenderWindow {
protected:
    void OnRender() override;

private:
    int32_t mPage = 0;
};
