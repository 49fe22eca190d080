// A list scrolls by a row a frame: with 100 rows, with 100,000, and beside them Dear ImGui with its clipper.

#include <benchmark/benchmark.h>

#include <chrono>
#include <optional>

#include "engine/Engine.h"
#include "engine/device/Screen.h"
#include "engine/test/ImGuiPeer.h"
#include "ui/lists/test/PlainList.h"

namespace {

constexpr Vector2 screen{640, 1280};

class OurList {
public:
    explicit OurList(int rows) {
        Screen::SetSize(static_cast<int>(screen.x), static_cast<int>(screen.y));
        Engine::Start();
        ComponentTypes::Add({COMPONENT(TableView)});
        Ref<Node> canvas = Node::Create("canvas");
        canvas->Add<Canvas>()->SetUnits(screen);
        // Made only after the engine runs and the component type is known; the optional lets the
        // destructor drop it before Engine::Stop.
        scroll.emplace(MakePlainList(canvas, rows, screen));
        Engine::RunFrame();
    }
    ~OurList() {
        scroll.reset();
        Engine::Stop();
    }
    void Run() { (*scroll)(); }

private:
    std::optional<Scrolling> scroll;
};

class ImGuiList {
public:
    // The first frame is drawn here, so its cost stays out of the measured time.
    explicit ImGuiList(int rows) : rows(rows) { Run(); }
    void Run() {
        // Needs more than 20 rows, or the divisor is zero or less. With 100 rows the position goes
        // from 1 to 79 and then back to 0.
        at = (at + 1) % (rows - 20);
        peer.Frame([&] {
            ImGui::SetScrollY(static_cast<float>(at) * plainRowHeight);
            ImGuiListClipper clipper;
            clipper.Begin(rows, plainRowHeight);
            while (clipper.Step())
                for (int i = clipper.DisplayStart; i < clipper.DisplayEnd; ++i) {
                    ImGui::SetCursorPosY(static_cast<float>(i) * plainRowHeight);
                    ImGui::TextUnformatted(("player " + std::to_string(i)).c_str());
                    ImGui::SameLine(320);
                    ImGui::TextUnformatted(std::to_string(i * 10).c_str());
                }
        });
    }

private:
    ImGuiPeer peer{screen};
    int rows, at = 0;
};

// The list is made before the clock starts, so the result is the mean wall time of a Run alone: 30
// ms for 2000 frames gives 15 microseconds.
template <class List>
double MicrosOfAFrame(int rows) {
    constexpr int frames = 2000;
    List list(rows);
    auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < frames; ++i) list.Run();
    return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count() / frames;
}

void ARowAFrame(benchmark::State& state) {
    for (auto _ : state) {
        // Each iteration overwrites the counters, so the report shows those of the third. The
        // benchmark's own time also covers building the lists; compare the counters instead.
        state.counters["rows_100_us"] = MicrosOfAFrame<OurList>(100);
        state.counters["rows_100000_us"] = MicrosOfAFrame<OurList>(100'000);
        state.counters["imgui_100000_us"] = MicrosOfAFrame<ImGuiList>(100'000);
    }
}
BENCHMARK(ARowAFrame)->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace
