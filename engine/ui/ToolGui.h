#pragma once
// Windows for developers, drawn with Dear ImGui: each control is drawn and asked in one call, each frame. They lie over
// everything on the canvas of their node, and take the presses that hit them.
//
//   gui->OnGUI.AddListener({this, &Tools::Draw});     void Tools::Draw() { if (ImGui::Button("Reload")) ... }

#include "engine/ui/Graphic.h"

struct ImDrawList;
struct ImGuiContext;

class ToolGui : public Graphic {
public:
    static constexpr float Width = 480;  // units across the screen, whatever the screen

    SafeAction<> OnGUI;

    static float Height();  // of the screen in those units
    static Vector2 Pointer();

    // Texts may change their colour: "<color=#22ff22>yes</color>".
    static void Label(std::string_view text);
    static bool Button(std::string_view text, Vector2 size = {});  // 0: as large as its text; -1: as its row
    static void Row(std::string_view key, std::string_view value, float keyWidth = 120);
    // A text that can be edited, in several lines when it is given a height. Controls of one window need different ids.
    static void Field(const char* id, std::string& text, Vector2 size = {});
    static std::string WithoutColors(std::string_view text);
    static Color FirstColor(std::string_view text);

    void OnWake() override;
    void OnDestroy() override;
    void OnLateUpdate() override;
    void OnPopulateMesh(MeshBuilder& mesh) override;
    Ptr<Texture> MainTexture() const override { return letters; }
    bool IsHitAt(Vector2 screenPoint, Ptr<Camera> camera) override;
    void ListFields(Fields& f) override;

private:
    void MakeLetters();
    void TakeInput();
    void AddWindow(const ImDrawList& window, MeshBuilder& mesh);

    ImGuiContext* context = nullptr;
    Ref<Texture> letters;
    std::vector<Rect> areas;  // of what was drawn, in its units from the top left
};
