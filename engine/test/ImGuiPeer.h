#pragma once
// For benchmarks of what the UI shows: Dear ImGui with one window over the whole screen, up to its triangles.

#include <benchmark/benchmark.h>
#include <imgui/imgui.h>

#include "engine/math/Vector.h"

class ImGuiPeer {
public:
    explicit ImGuiPeer(Vector2 screen) {
        ImGui::CreateContext();
        // Nobody needs the pixels, but no frame begins before the font is built.
        unsigned char* pixels;
        int width, height;
        ImGui::GetIO().Fonts->GetTexDataAsRGBA32(&pixels, &width, &height);
        ImGui::GetIO().DisplaySize = {screen.x, screen.y};
        ImGui::GetIO().IniFilename = nullptr;
    }
    ~ImGuiPeer() { ImGui::DestroyContext(); }
    ImGuiPeer(const ImGuiPeer&) = delete;

    template <class Content>
    void Frame(Content&& submit) {
        ImGui::NewFrame();
        ImGui::SetNextWindowPos({0, 0});
        ImGui::SetNextWindowSize(ImGui::GetIO().DisplaySize);
        ImGui::Begin("screen", nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoBackground);
        submit();
        ImGui::End();
        ImGui::Render();
        benchmark::DoNotOptimize(ImGui::GetDrawData()->TotalVtxCount);
    }
};
