// A frame of 2,000 visible nodes of which 20 change, beside Dear ImGui submitting the same 2,000. Both end with
// triangles in pixels of the screen; drawing them is left out.

#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/Engine.h"
#include "engine/device/Screen.h"
#include "engine/test/ImGuiPeer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/text/Text.h"

namespace {

// A thousand cells with two nodes each make up the 2,000, and twenty columns of 64 by fifty rows
// of 20 fill the 1280 x 1000 screen exactly.
constexpr int cellCount = 1000, columnCount = 20;  // each with a picture and a text
constexpr Vector2 screen{1280, 1000};

// Counts right and down from the top left: cell 45 is column 5 of row 2, so {320, 40}. OurScreen
// negates y because its nodes count upwards from a top anchor.
Vector2 PlaceOf(int cell) {
    return {static_cast<float>(cell % columnCount) * 64, static_cast<float>(cell / columnCount) * 20};
}

struct OurScreen {
    std::vector<Ref<Image>> images;
    std::vector<Ref<Text>> texts;
    int frame = 0;

    OurScreen() {
        Screen::SetSize(static_cast<int>(screen.x), static_cast<int>(screen.y));
        Engine::Start();
        Ref<Node> root = Node::Create("canvas");
        root->Add<Canvas>()->SetUnits(screen);
        for (int cell = 0; cell < cellCount; ++cell) {
            Ref<Node> image = Node::CreateRect("image", root, {16, 16}),
                      text = Node::CreateRect("text", root, {46, 16});
            for (Node* node : {image.Raw(), text.Raw()}) {
                node->SetAnchors({0, 1}, {0, 1});
                node->SetPivot({0, 1});
            }
            image->SetAnchoredPosition({PlaceOf(cell).x, -PlaceOf(cell).y});
            text->SetAnchoredPosition({PlaceOf(cell).x + 18, -PlaceOf(cell).y});
            images.push_back(image->Add<Image>());
            texts.push_back(text->Add<Text>());
            texts.back()->SetFontSize(13);
            texts.back()->SetText(std::to_string(cell));
        }
        // The first frame has to build everything, so it runs here, before SecondsOfAFrame starts
        // its clock.
        Run();
    }
    // The lists let go of their components before the engine stops.
    ~OurScreen() {
        images.clear();
        texts.clear();
        Engine::Stop();
    }
    void Run() {
        ++frame;
        for (int i = 0; i < 10; ++i) {
            // Ten cells a frame, with a text and a picture each, are the 20 changes. Frame 1 takes
            // cells 10 to 19, and frame 100 wraps round to 0 to 9.
            int cell = (frame * 10 + i) % cellCount;
            texts[cell]->SetText(std::to_string(cell + frame));
            // A cell's turn comes every 100 frames, and 100 % 3 is 1, so its shift differs from
            // the last one and the node really moves.
            images[cell]->GetNode()->SetAnchoredPosition(
                {PlaceOf(cell).x, static_cast<float>(frame % 3) - PlaceOf(cell).y});
        }
        Canvas::UpdateAll();
        Canvas::PlaceAll(nullptr);
    }
};

struct ImGuiScreen {
    ImGuiPeer peer{screen};
    int frame = 0;

    ImGuiScreen() { Run(); }
    void Run() {
        ++frame;
        peer.Frame([&] {
            for (int cell = 0; cell < cellCount; ++cell) {
                Vector2 place = PlaceOf(cell);
                ImGui::SetCursorPos({place.x, place.y});
                ImGui::Image(ImGui::GetIO().Fonts->TexID, {16, 16});
                ImGui::SetCursorPos({place.x + 18, place.y});
                ImGui::TextUnformatted(std::to_string(cell + frame).c_str());
            }
        });
    }
};

// Building Shown falls before the clock starts and destroying it after the result is computed, so
// the mean covers calls of Run alone.
template <class Shown>
double SecondsOfAFrame() {
    constexpr int frames = 2000;
    Shown shown;
    auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < frames; ++i) shown.Run();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() / frames;
}

void AFrameBesideImGui(benchmark::State& state) {
    for (auto _ : state) {
        // The engine has started, run and stopped before the peer is built, so the two never share
        // the processor. Each iteration overwrites the counters, which leaves those of the last.
        double ours = SecondsOfAFrame<OurScreen>(), peer = SecondsOfAFrame<ImGuiScreen>();
        state.counters["ours_us"] = ours * 1e6;
        state.counters["imgui_us"] = peer * 1e6;
        state.counters["ratio"] = ours / peer;  // wanted: at most a third
    }
}
BENCHMARK(AFrameBesideImGui)->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace
