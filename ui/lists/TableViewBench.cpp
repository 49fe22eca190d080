// A list scrolls by a row a frame: with 100 rows, with 100,000, and beside them Dear ImGui with its clipper.

#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/Engine.h"
#include "engine/assets/Template.h"
#include "engine/device/Screen.h"
#include "engine/test/ImGuiPeer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "ui/lists/TableViewAdapter.h"

namespace {

constexpr Vector2 screen{640, 1280};
constexpr float rowHeight = 80;

struct Row : UIItem {
    Ref<Text> name, score;
    void OnBind(Binder& node) override { node("name", name)("score", score); }
    void Binding(int data, int index) {
        name->SetText("player " + std::to_string(data));
        score->SetText(std::to_string(data * 10));
    }
};

constexpr const char* drawnList = R"(list {"size": [640, 1280]}
    + TableView {"content": "Content", "prefab": "Cell", "horizontal": false}
    Cell {"size": [640, 80]}
        name {"size": [300, 40]}
            + Text {"fontSize": 24}
        score {"size": [300, 40]}
            + Text {"fontSize": 24}
    Content
)";

class OurList {
public:
    explicit OurList(int rows) : rows(rows) {
        Screen::SetSize(static_cast<int>(screen.x), static_cast<int>(screen.y));
        Engine::Start();
        ComponentTypes::Add({COMPONENT(TableView)});
        Ref<Node> canvas = Node::Create("canvas");
        canvas->Add<Canvas>()->SetUnits(screen);
        std::vector<int> numbers(rows);
        for (int i = 0; i < rows; ++i) numbers[i] = i;
        table = Template::FromText(drawnList)->Clone(canvas)->Get<TableView>();
        table->SetAdapter(Make<TableViewAdapter<Node, int, Row>>(canvas, numbers));
        Run();
    }
    ~OurList() {
        table = nullptr;
        Engine::Stop();
    }
    void Run() {
        at = (at + 1) % (rows - 20);
        table->ScrollToCellIndex(at);
        table->OnLateUpdate();
        Canvas::UpdateAll();
        Canvas::PlaceAll(nullptr);
    }

private:
    Ref<TableView> table;
    int rows, at = 0;
};

class ImGuiList {
public:
    explicit ImGuiList(int rows) : rows(rows) { Run(); }
    void Run() {
        at = (at + 1) % (rows - 20);
        peer.Frame([&] {
            ImGui::SetScrollY(static_cast<float>(at) * rowHeight);
            ImGuiListClipper clipper;
            clipper.Begin(rows, rowHeight);
            while (clipper.Step())
                for (int i = clipper.DisplayStart; i < clipper.DisplayEnd; ++i) {
                    ImGui::SetCursorPosY(static_cast<float>(i) * rowHeight);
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
        state.counters["rows_100_us"] = MicrosOfAFrame<OurList>(100);
        state.counters["rows_100000_us"] = MicrosOfAFrame<OurList>(100'000);
        state.counters["imgui_100000_us"] = MicrosOfAFrame<ImGuiList>(100'000);
    }
}
BENCHMARK(ARowAFrame)->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace
