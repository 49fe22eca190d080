// A frame of the developers' log with 20,000 lines, of which the plain ones are hidden, beside Dear ImGui with its
// clipper over the same texts.

#include <benchmark/benchmark.h>

#include "engine/test/Beside.h"
#include "engine/test/ImGuiPeer.h"
#include "settings/debug/LogWindows.h"

namespace {

void FrameOfTheLog(benchmark::State& state) {
    constexpr Vector2 screen{480, 640};
    std::vector<std::string> shown;
    for (size_t i = 0; i < LogWindow::MAX_LOG_COUNT; ++i) {
        const std::string text = "line " + std::to_string(i);
        LogWindow::ListenLog(text, "", i % 2 ? LogKind::Warning : LogKind::Log);
        if (i % 2) shown.push_back(text);
    }
    ImGuiPeer peer(screen);
    const Ref<LogWindow> log = Make<LogWindow>();
    log->ShowKind(LogKind::Log, false);
    Beside(
        state, [&] { peer.Frame([&] { log->DrawLines(); }); },
        [&] {
            peer.Frame([&] {
                ImGuiListClipper clipper;
                clipper.Begin(static_cast<int>(shown.size()), ImGui::GetTextLineHeightWithSpacing());
                while (clipper.Step())
                    for (int i = clipper.DisplayStart; i < clipper.DisplayEnd; ++i)
                        ImGui::TextUnformatted(shown[static_cast<size_t>(i)].c_str());
            });
        });
}
BENCHMARK(FrameOfTheLog);

}  // namespace
