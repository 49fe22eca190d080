// Compares opening a bundle and instancing its template, 100 nodes with an image each, with creating the same 100
// objects by plain `new`. The next frame and the destruction aren't measured.

#include <benchmark/benchmark.h>

#include <chrono>

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/Engine.h"
#include "tools/pack/PackedContent.h"

namespace {

// The root counts as one of them, so the loops below start at 1 and add 99 children.
constexpr int nodeCount = 100;

std::string TemplateText() {
    std::string text = "root {\"size\": [640, 1136]}\n    + Image\n";
    for (int i = 1; i < nodeCount; ++i)
        text += "    node" + std::to_string(i) + " {\"size\": [100, " + std::to_string(i) +
                "], \"anchoredPosition\": [3, 4]}\n        + Image {\"color\": \"#ff8000\", \"type\": \"Sliced\"}\n";
    return text;
}

// Gets an allocation and a virtual destructor of its own, so that the plain side also pays for a
// separate object per image.
struct PlainImage {
    virtual ~PlainImage() = default;
    Color color;
    void* sprites[2] = {};
    int type = 1;
    float fillAmount = 1;
};
struct PlainNode {
    std::string name, tag;
    Vector3 position, scale;
    Quaternion rotation;
    Vector2 anchors[2], pivot, anchoredPosition, size;
    std::unique_ptr<PlainImage> image;
    std::vector<std::unique_ptr<PlainNode>> children;
};

std::unique_ptr<PlainNode> MakePlain() {
    std::unique_ptr<PlainNode> root(new PlainNode);
    for (int i = 1; i < nodeCount; ++i) {
        // Owned by nobody until emplace_back below hands it to the root's list, which then deletes
        // it together with the root.
        auto* node = new PlainNode;
        node->name = "node" + std::to_string(i);
        node->size = {100, static_cast<float>(i)};
        node->image.reset(new PlainImage);
        root->children.emplace_back(node);
    }
    return root;
}

template <class Work>
double Seconds(Work&& work) {
    auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void OpenAndInstance100Nodes(benchmark::State& state) {
    Engine::Start();
    // Packed once, before the loop, so that building the template's text and packing it stay out
    // of the measured time.
    PackedContent content({{"ui/bench/prefab/hundred.template", TemplateText()}});
    auto locator = AssetBundleLocator::CreateWithFix("bench/prefab/hundred");
    double ours = 0, plain = 0;
    for (auto _ : state) {
        // Declared outside the timed lambdas: what they hold is released at the end of the
        // iteration, after both clocks have stopped, and the next iteration has to open the bundle
        // again.
        DisposableAsset<Template> handle;
        Ref<Node> view;
        std::unique_ptr<PlainNode> peer;
        double once = Seconds([&] {
            handle = AssetBundleLoader::LoadPrefabAsDisposable(EnumLoaderType::Ui, locator, "");
            view = handle.LoomEngineAsset()->Clone();
        });
        state.SetIterationTime(once);
        ours += once;
        plain += Seconds([&] { peer = MakePlain(); });
        Destroy(view);
        Engine::RunFrame();
    }
    // A ratio of the two sums, not a mean of ratios: 300 microseconds against 20 in total gives
    // 15. The limit is only part of the label; nothing here enforces it.
    state.counters["times plain new (at most 20)"] = ours / plain;
    Engine::Stop();
}
BENCHMARK(OpenAndInstance100Nodes)->UseManualTime()->Unit(benchmark::kMicrosecond);

}  // namespace
