/*
 * Keeps the tool windows in one ordered map and draws them with ImGui. RenderWindowMgr::Render
 * draws the button that opens the main window, then calls Render on each visible window in the
 * order of registration. RenderWindow::Render places the ImGui window, reads back where it was
 * dragged to, and calls the three drawing hooks of the derived class. A MessageBox is such a
 * window too, with a fresh id, and removes itself from the map when it is answered. Input is
 * handled while drawing, so windows may open, hide or vanish in the middle of a pass.
 */
#include "ui/tools/RenderWindow.h"

#include <imgui/imgui.h>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/ui/ToolGui.h"

namespace {

Slot<Ref<RenderWindowMgr>> instance;

constexpr Vector2 toolsButton{60, 30}, rowButton{50, 0}, answerButton{80, 30};

// Where the area of the windows begins, from the screen's upper edge.
float HeightAboveDesign() { return ToolGui::Height() - RenderWindow::DESIGN_SIZE.y; }

}  // namespace

// ---- windows ----

void RenderWindow::Initialize(int id, std::string name, int width, int height) {
    mID = id;
    Name = std::move(name);
    // Centred in the design area: a window of 400 x 360 begins at (40, 140).
    const Vector2 size{static_cast<float>(width), static_cast<float>(height)}, at = (DESIGN_SIZE - size) * 0.5f;
    mPlace = {at.x, at.y, size.x, size.y};
    OnInitialized();
}

void RenderWindow::SetVisible(bool visible) {
    // The hook below runs at each call, even if the window was already in that state.
    mVisible = visible;
    OnVisibleChanged();
}

void RenderWindow::Render() {
    const float areaTop = HeightAboveDesign();
    // ImGui keeps the position while the window is dragged, so it is normally set only once. When
    // the area has moved because the screen's height changed, it is forced, or the window would
    // stay at its old distance from the upper edge.
    ImGui::SetNextWindowPos({mPlace.x, mPlace.y + areaTop},
                            areaTop == mShownAreaTop ? ImGuiCond_Once : ImGuiCond_Always);
    ImGui::SetNextWindowSize({mPlace.width, mPlace.height});
    mShownAreaTop = areaTop;

    const Color color = ToolGui::FirstColor(Name);
    ImGui::PushStyleColor(ImGuiCol_Text, {color.r, color.g, color.b, 1});
    // ImGui identifies a window by what follows "###", so the title may change between frames
    // without making it another window.
    ImGui::Begin((ToolGui::WithoutColors(Name) + "###" + std::to_string(mID)).c_str(), nullptr,
                 ImGuiWindowFlags_NoResize | ImGuiWindowFlags_NoCollapse | (mEnabled ? 0 : ImGuiWindowFlags_NoMove));
    ImGui::PopStyleColor();
    const ImVec2 at = ImGui::GetWindowPos();
    // Takes over a drag, in the units of the design area, so that the place still holds when that
    // area moves.
    mPlace.x = at.x;
    mPlace.y = at.y - areaTop;
    mIsMouseHit = mPlace.Contains(ToolGui::Pointer() - Vector2{0, areaTop});

    ImGui::BeginDisabled(!mEnabled);
    // The hooks run within Guard one by one, as ImGui needs the matching End calls below in the
    // same frame.
    Guard("drawing a tool window", [this] { OnPreRender(); });
    ImGui::BeginChild("body");
    Guard("drawing a tool window", [this] { OnRender(); });
    ImGui::EndChild();
    Guard("drawing a tool window", [this] { OnPostRender(); });
    ImGui::EndDisabled();
    ImGui::End();
}

void RenderWindow::OnRender() {
    if (GoBackId > 0) {
        if (ToolGui::Button("返回", rowButton)) {  // "Back"
            RenderWindowMgr::Instance().Show(GoBackId);
            ToggleVisible();
        }
        ImGui::SameLine();
    }
    ImGui::SetCursorPosX(ImGui::GetWindowContentRegionMax().x - rowButton.x);
    if (ToolGui::Button("关闭", rowButton)) ToggleVisible();  // "Close"
}

// ---- prompts ----

Ptr<MessageBox> MessageBox::Open(std::string text, bool asks, Callback<> onOK, Callback<> onCancel) {
    // The empty title doesn't matter, as MessageBox::Render sets the name at each drawing. The
    // temporary mark makes Answer unregister the box; the one registered as PromptId lacks it and
    // stays in the map.
    RenderWindowMgr& windows = RenderWindowMgr::Instance();
    Ptr<MessageBox> box = windows.RegisterWindow<MessageBox>(windows.GenerateWindowID(), "", 400, 300);
    box->Content = std::move(text);
    box->OnConfirm = std::move(onOK);
    box->OnCancel = std::move(onCancel);
    box->mIsConfirm = asks;
    box->mIsTemporary = true;
    box->Show();
    return box;
}

// The callback comes by value, so it doesn't depend on the box, which may lose its last owner when
// it is unregistered. It runs last, when the box is already hidden and out of the map, so it can
// open another prompt.
void MessageBox::Answer(Callback<> call) {
    Hide();
    if (mIsTemporary) RenderWindowMgr::Instance().UnregisterWindow(ID());
    call();
}

void MessageBox::Render() {
    if (!Visible()) return;
    if (RenderWindowMgr::Instance().FrontPrompt().Raw() == this) ImGui::SetNextWindowFocus();
    Name = Format("<color=#{0}>信息提示</color>", mIsConfirm ? "ffff22" : "22ff22");  // "Note"
    RenderWindow::Render();
}

void MessageBox::OnRender() {
    ToolGui::Label(Content);
    constexpr float gap = 20, lowerMargin = 5;
    // For a question this is 2 * 80 + 20 = 180; in a body 400 wide the buttons then begin at 110.
    const float buttonsWidth = mIsConfirm ? 2 * answerButton.x + gap : answerButton.x;
    ImGui::SetCursorPos(
        {(ImGui::GetWindowWidth() - buttonsWidth) * 0.5f, ImGui::GetWindowHeight() - answerButton.y - lowerMargin});
    if (!mIsConfirm) {
        if (ToolGui::Button("<color=#22ff22>确认</color>", answerButton)) Answer(nullptr);  // "OK"
        return;
    }
    // Both buttons are drawn before either answer is handled, so "Cancel" doesn't drop out of the
    // frame in which "OK" is pressed.
    const bool confirmed = ToolGui::Button("<color=#22ff22>确定</color>", answerButton);  // "OK"
    ImGui::SameLine(0, gap);
    const bool canceled = ToolGui::Button("<color=#ff2222>取消</color>", answerButton);  // "Cancel"
    if (confirmed || canceled) Answer(confirmed ? OnConfirm : OnCancel);
}

// ---- all of them ----

RenderWindowMgr& RenderWindowMgr::Instance() {
    if (!*instance) *instance = Make<RenderWindowMgr>();
    return **instance;
}

void RenderWindowMgr::OnMade() { RegisterWindow<MessageBox>(PromptId, "提示信息", 250, 100); }

void RenderWindowMgr::Show(int id) {
    if (Ptr<RenderWindow> window = FindWindow(id)) window->Show();
}

void RenderWindowMgr::Hide(int id) {
    if (Ptr<RenderWindow> window = FindWindow(id)) window->Hide();
}

void RenderWindowMgr::SetWindowEnable(int id, bool enable) {
    if (Ptr<RenderWindow> window = FindWindow(id)) window->Enable(enable);
}

Ptr<RenderWindow> RenderWindowMgr::HitTest() const {
    for (const auto& [id, window] : mWindows)
        if (window->HitTest()) return window;
    return nullptr;
}

Ptr<RenderWindow> RenderWindowMgr::FrontPrompt() const {
    // Later entries overwrite earlier ones, so the visible box that was registered last wins.
    Ptr<RenderWindow> front;
    for (const auto& [id, window] : mWindows)
        if (window->Visible() && Cast<MessageBox>(window) != nullptr) front = window;
    return front;
}

// While the window PromptId is open, the others take no input: it was registered first, so it comes before them. The
// prompts of MessageBox::Show only stay in front.
void RenderWindowMgr::Render() {
    ImGui::SetNextWindowPos({(RenderWindow::DESIGN_SIZE.x - toolsButton.x) * 0.5f, ToolGui::Height() - toolsButton.y});
    ImGui::SetNextWindowSize({toolsButton.x, toolsButton.y});
    ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, ImVec2{0, 0});
    ImGui::Begin("tools", nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove);
    if (ToolGui::Button("工具", toolsButton)) Show(MainId);  // "Tools"
    ImGui::End();
    ImGui::PopStyleVar();

    bool isPromptOpen = false;
    for (const auto& [id, window] : OrderedMap(mWindows)) {  // a copy, as windows may open and remove others
        if (!window->Visible()) continue;
        // Set anew in each pass, so the windows recover by themselves once the prompt has closed.
        // A prompt that is answered while it is drawn already frees the windows after it in the
        // same pass.
        if (id != PromptId) window->Enable(!isPromptOpen);
        window->Render();
        if (id == PromptId) isPromptOpen = window->Visible();
    }
}
