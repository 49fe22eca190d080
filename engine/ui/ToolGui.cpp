/*
 * Shows Dear ImGui windows as the mesh of a graphic. In the late update, the engine's touches,
 * wheel and keys go into the tool's own ImGui context, the listeners of OnGUI build the windows,
 * and the vertices are marked dirty. When the mesh is then filled, ImGui's draw lists become
 * triangles and rectangles that take presses. ImGui's current context is global, so these steps
 * set their own and put the previous one back. ImGui's units count from the top left, Width of
 * them across the screen.
 */
#include "engine/ui/ToolGui.h"

#include <imgui/imgui.h>

#include <algorithm>
#include <charconv>

#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/draw/Font.h"
#include "engine/draw/FontFiles.h"
#include "engine/time/Clock.h"

namespace {

constexpr float letterHeight = 15;
constexpr const char* letterFile = "wqy/wqy-microhei.ttc";
constexpr const char* rarerLetters = "屏崩拟溃聊钮阈渲";  // which developers' windows use beside the common ones

float PixelsInUnit() { return static_cast<float>(Screen::Width()) / ToolGui::Width; }

// With 2 pixels to a unit on a screen 1000 pixels high, the pixel (100, 900) becomes (50, 50).
Vector2 FromPixels(Vector2 point) {  // those count from below
    return Vector2{point.x, static_cast<float>(Screen::Height()) - point.y} * (1 / PixelsInUnit());
}

struct ColoredText {
    Color color;
    std::string text;
};

// Cuts the text at its colour tags. The open colours form a stack, so a closing tag returns to the
// colour around it: a plain a, a red b and a plain c give three parts.
std::vector<ColoredText> SplitByColor(std::string_view text) {
    constexpr std::string_view begin = "<color=#", end = "</color>";
    std::vector<ColoredText> parts;
    std::vector<Color> colors{Color()};
    auto add = [&](std::string_view part) {
        if (!part.empty()) parts.push_back({colors.back(), std::string(part)});
    };
    while (!text.empty()) {
        // Without a further tag both searches give npos, and the rest of the text becomes the last
        // part.
        const size_t tag = std::min(text.find(begin), text.find(end));
        add(text.substr(0, tag));
        if (tag == text.npos) break;
        text.remove_prefix(tag);
        if (text.starts_with(end)) {
            // The default colour at the bottom stays, even after a closing tag too many, since
            // `add` reads the top of the stack.
            if (colors.size() > 1) colors.pop_back();
            text.remove_prefix(end.size());
        } else if (const size_t close = text.find('>'); close != text.npos) {
            // Stays white when no digits can be read.
            uint32_t hex = 0xffffff;
            std::from_chars(text.data() + begin.size(), text.data() + close, hex, 16);
            // Six digits hold no alpha, so it is appended as ff: ff0000 becomes ff0000ff, opaque
            // red.
            colors.push_back(Color::FromHex(hex << 8 | 0xff));
            text.remove_prefix(close + 1);
        } else {
            // An opening tag that doesn't end is shown as it was written.
            add(text);
            break;
        }
    }
    return parts;
}

ImVec4 ToImGui(const Color& color) { return {color.r, color.g, color.b, color.a}; }

}  // namespace

// ---- what is drawn ----

float ToolGui::Height() { return static_cast<float>(Screen::Height()) / PixelsInUnit(); }
Vector2 ToolGui::Pointer() { return FromPixels(Input::PointerPosition()); }

std::string ToolGui::WithoutColors(std::string_view text) {
    std::string plain;
    for (const ColoredText& part : SplitByColor(text)) plain += part.text;
    return plain;
}

Color ToolGui::FirstColor(std::string_view text) {
    const std::vector<ColoredText> parts = SplitByColor(text);
    return parts.empty() ? Color() : parts[0].color;
}

void ToolGui::Label(std::string_view text) {
    const std::vector<ColoredText> parts = SplitByColor(text);
    ImGui::PushTextWrapPos();
    for (size_t i = 0; i < parts.size(); ++i) {
        // Sets the parts side by side without a gap, so that they read as one text.
        if (i > 0) ImGui::SameLine(0, 0);
        ImGui::PushStyleColor(ImGuiCol_Text, ToImGui(parts[i].color));
        ImGui::TextUnformatted(parts[i].text.data(), parts[i].text.data() + parts[i].text.size());
        ImGui::PopStyleColor();
    }
    ImGui::PopTextWrapPos();
}

// The button's text is drawn in one colour, that of its first part. ImGui also derives the
// button's id from the text, so equal texts in one window need different id scopes around them.
bool ToolGui::Button(std::string_view text, Vector2 size) {
    ImGui::PushStyleColor(ImGuiCol_Text, ToImGui(FirstColor(text)));
    const bool pressed = ImGui::Button(WithoutColors(text).c_str(), {size.x, size.y});
    ImGui::PopStyleColor();
    return pressed;
}

void ToolGui::Row(std::string_view key, std::string_view value, float keyWidth) {
    const float left = ImGui::GetCursorPosX();
    Label(key);
    // The offset counts from the window's left edge, so the values of rows with the same start and
    // key width stand below each other.
    ImGui::SameLine(left + keyWidth);
    Label(value);
}

void ToolGui::Field(const char* id, std::string& text, Vector2 size) {
    // ImGui types straight into the string's own memory. When the text needs another length, this
    // resizes the string and hands back its address, which may have moved.
    constexpr auto grow = [](ImGuiInputTextCallbackData* data) {
        auto& typed = *static_cast<std::string*>(data->UserData);
        typed.resize(static_cast<size_t>(data->BufTextLen));
        data->Buf = typed.data();
        return 0;
    };
    ImGui::PushID(id);
    if (size.y > 0) {
        ImGui::InputTextMultiline("", text.data(), text.capacity() + 1, {size.x, size.y},
                                  ImGuiInputTextFlags_CallbackResize, grow, &text);
    } else {
        // A width of -1 reaches to the right edge, so 0 stands for the whole remaining width.
        ImGui::SetNextItemWidth(size.x == 0 ? -1 : size.x);
        ImGui::InputText("", text.data(), text.capacity() + 1, ImGuiInputTextFlags_CallbackResize, grow, &text);
    }
    ImGui::PopID();
}

// ---- a frame ----

void ToolGui::OnWake() {
    ImGuiContext* previous = ImGui::GetCurrentContext();
    context = ImGui::CreateContext();
    ImGui::SetCurrentContext(context);
    // Keeps ImGui from storing the windows' places in a settings file.
    ImGui::GetIO().IniFilename = nullptr;
    ImGui::StyleColorsDark();
    ImGui::GetStyle().Colors[ImGuiCol_WindowBg].w = 1;
    MakeLetters();
    ImGui::SetCurrentContext(previous);
}

void ToolGui::OnDestroy() { ImGui::DestroyContext(std::exchange(context, nullptr)); }

void ToolGui::MakeLetters() {
    ImGuiIO& io = ImGui::GetIO();
    // On a screen with 2 pixels to a unit the letters are rasterized at 30 and shown at half that
    // size, so they measure 15 units but stay sharp. Below one pixel to a unit they keep their
    // full size.
    const float sharpness = std::max(1.0f, PixelsInUnit());
    io.Fonts->Flags |= ImFontAtlasFlags_NoPowerOfTwoHeight;
    ImFontGlyphRangesBuilder usedLetters;
    usedLetters.AddRanges(io.Fonts->GetGlyphRangesChineseSimplifiedCommon());
    usedLetters.AddText(rarerLetters);
    // ImGui keeps a pointer to these ranges until the atlas is built, so they have to live until
    // GetTexDataAsAlpha8 below.
    ImVector<ImWchar> ranges;
    usedLetters.BuildRanges(&ranges);
    if (const std::string path = FontPath(letterFile); !path.empty())
        io.Fonts->AddFontFromFileTTF(path.c_str(), letterHeight * sharpness, nullptr, ranges.Data);
    // Without the font file the list is still empty here; ImGui then builds its default font,
    // which isn't enlarged and so needs no scaling.
    io.FontGlobalScale = io.Fonts->Fonts.empty() ? 1 : 1 / sharpness;
    unsigned char* pixels;
    int width, height;
    io.Fonts->GetTexDataAsAlpha8(&pixels, &width, &height);
    std::vector<Color32> colors(static_cast<size_t>(width) * height);
    // White with the letter's coverage as alpha, so that the vertex colour alone tints the text.
    for (size_t i = 0; i < colors.size(); ++i) colors[i] = {255, 255, 255, pixels[i]};
    letters = Texture::Create(width, height);
    letters->SetPart({0, 0, static_cast<float>(width), static_cast<float>(height)}, colors);
}

void ToolGui::TakeInput() {
    ImGuiIO& io = ImGui::GetIO();
    io.DisplaySize = {Width, Height()};
    // ImGui wants a time step above zero, which a frame without measured time wouldn't give.
    io.DeltaTime = std::max(0.001f, static_cast<float>(Clock::FrameTime()));
    io.MousePos = {Pointer().x, Pointer().y};
    // Released unless a touch is still down; with several touches, the last in the list decides.
    io.MouseDown[0] = false;
    for (const Touch& touch : Input::Touches())
        io.MouseDown[0] = touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled;
    io.MouseWheel = Input::WheelMovement().y;

    static constexpr std::pair<ImGuiKey_, Key> keys[] = {{ImGuiKey_Backspace, Key::Backspace},
                                                         {ImGuiKey_Delete, Key::Delete},
                                                         {ImGuiKey_LeftArrow, Key::Left},
                                                         {ImGuiKey_RightArrow, Key::Right},
                                                         {ImGuiKey_UpArrow, Key::Up},
                                                         {ImGuiKey_DownArrow, Key::Down},
                                                         {ImGuiKey_Home, Key::Home},
                                                         {ImGuiKey_End, Key::End},
                                                         {ImGuiKey_Enter, Key::Return},
                                                         {ImGuiKey_A, Key::A},
                                                         {ImGuiKey_C, Key::C},
                                                         {ImGuiKey_V, Key::V},
                                                         {ImGuiKey_X, Key::X},
                                                         {ImGuiKey_Z, Key::Z}};
    // KeyMap tells ImGui which entry of KeysDown belongs to its key. The entries are cleared
    // first, so a key is down just in frames that report a press of it.
    for (auto [theirs, ours] : keys) {
        io.KeyMap[theirs] = static_cast<int>(ours);
        io.KeysDown[static_cast<int>(ours)] = false;
    }
    io.KeyCtrl = io.KeyShift = false;
    for (const KeyPress& press : Input::Keys()) {
        io.KeysDown[static_cast<int>(press.key)] = press.key != Key::None;
        io.KeyCtrl |= press.control;
        io.KeyShift |= press.shift;
        // Presses without a key of their own carry typed text.
        if (press.key == Key::None) io.AddInputCharactersUTF8(press.text.c_str());
    }
}

void ToolGui::OnLateUpdate() {
    ImGuiContext* previous = ImGui::GetCurrentContext();
    ImGui::SetCurrentContext(context);
    // NewFrame reads the input, so that has to be there before. Render then leaves the draw data
    // that OnPopulateMesh picks up.
    TakeInput();
    ImGui::NewFrame();
    OnGUI.InvokeGuarded("drawing tools");
    ImGui::Render();
    ImGui::SetCurrentContext(previous);
    SetVerticesDirty();
}

namespace {

// What a command draws, in the tools' units from the top left.
DrawMesh PieceOf(const ImDrawList& list, const ImDrawCmd& command) {
    DrawMesh piece;
    // Copies a vertex for each index, repeating shared ones, so the triangles are simply 0 1 2, 3
    // 4 5 and so on. Both offsets lead into buffers that the list's commands share.
    for (unsigned int n = 0; n < command.ElemCount; ++n) {
        const ImDrawVert& vertex = list.VtxBuffer[static_cast<int>(
            command.VtxOffset + list.IdxBuffer[static_cast<int>(command.IdxOffset + n)])];
        const ImVec4 color = ImGui::ColorConvertU32ToFloat4(vertex.col);
        piece.vertices.push_back(
            {{vertex.pos.x, vertex.pos.y}, {vertex.uv.x, vertex.uv.y}, Color(color.x, color.y, color.z, color.w)});
        piece.indices.push_back(static_cast<int>(n));
    }
    // Left, top, right and bottom. The commands end up in one mesh, which has no clip rectangle
    // for each of them, so the triangles themselves are cut.
    const ImVec4& clip = command.ClipRect;
    piece.CutTo(ConvexArea({{clip.x, clip.y}, {clip.z, clip.y}, {clip.z, clip.w}, {clip.x, clip.w}}));
    return piece;
}

}  // namespace

void ToolGui::OnPopulateMesh(MeshBuilder& mesh) {
    ImGuiContext* previous = ImGui::GetCurrentContext();
    ImGui::SetCurrentContext(context);
    // Null until the first Render, in which case the mesh and the areas stay empty.
    const ImDrawData* drawn = ImGui::GetDrawData();
    areas.clear();
    for (int i = 0; drawn && i < drawn->CmdListsCount; ++i) AddWindow(*drawn->CmdLists[i], mesh);
    ImGui::SetCurrentContext(previous);
}

// Its triangles, and the area that takes presses.
void ToolGui::AddWindow(const ImDrawList& window, MeshBuilder& mesh) {
    const Rect canvas = GetNode()->LocalRect();
    // On a canvas twice as wide as Width, a vertex at (10, 20) lands 20 from the left edge and 40
    // below the top, since y grows upwards here.
    const float scale = canvas.width / Width;
    // The corners start crossed over, so a list that draws nothing leaves them so and adds no
    // area.
    Vector2 low{Width, Height()}, high;
    for (const ImDrawCmd& command : window.CmdBuffer) {
        const DrawMesh piece = PieceOf(window, command);
        // Taken anew for each command, because the indices of a piece start at 0.
        const int first = mesh.VertexCount();
        for (const DrawVertex& vertex : piece.vertices) {
            mesh.AddVertex({canvas.x + vertex.position.x * scale, canvas.YMax() - vertex.position.y * scale, 0},
                           vertex.color, {vertex.uv.x, 1 - vertex.uv.y});
            // These vertices are already cut, so what is clipped away takes no presses.
            low = LowCorner(low, vertex.position);
            high = HighCorner(high, vertex.position);
        }
        for (int index : piece.indices) mesh.indices.push_back(first + index);
    }
    if (high.x > low.x) areas.push_back({low.x, low.y, high.x - low.x, high.y - low.y});
}

// The areas are in the tools' units, hence the conversion. Beside them the press misses this
// graphic, even within its rectangle.
bool ToolGui::IsHitAt(Vector2 screenPoint, Ptr<Camera>) {
    const Vector2 point = FromPixels(screenPoint);
    return std::any_of(areas.begin(), areas.end(), [&](const Rect& area) { return area.Contains(point); });
}

void ToolGui::ListFields(Fields& f) {
    Graphic::ListFields(f);
    f("onGUI", OnGUI);
}
