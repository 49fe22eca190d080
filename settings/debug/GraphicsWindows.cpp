/*
 * Windows that change how the game draws while it runs: a city's head on the map, the grey of
 * pictures, the scaling of huds by the camera, outlines, the resolution and the performance mode.
 * Some sliders write straight into the game's static values, so a move takes effect at once. Other
 * values wait in the window until a button is pressed, which suits typed numbers and costly
 * changes such as the resolution. Text that is no number leaves the old value as it was.
 */
#include "settings/debug/GraphicsWindows.h"

#include <imgui/imgui.h>

#include "app/KelSystemManager.h"
#include "app/PerformenceAdaptor.h"
#include "engine/device/Screen.h"
#include "engine/draw/Material.h"
#include "engine/draw/Window.h"
#include "engine/text/Parse.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ToolGui.h"
#include "foundation/basic/Agent.h"
#include "foundation/toolkit/motion/TransformExt.h"
#include "heroes/views/Hero3DView.h"
#include "scene/camera/CameraEntity.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/input/InputFilter.h"
#include "ui/effects/ImageExtension.h"
#include "ui/main/HudSpec.h"
#include "ui/main/HudView.h"
#include "ui/style/ButtonParts.h"
#include "ui/style/StyleConfigManager.h"
#include "worldmap/scene/BigMapLayer.h"

namespace {

// Whether it was moved.
bool Slide(const char* id, float& value, float min, float max) {
    // The slider has no label of its own, so the id given here is what tells it from the others in
    // the window.
    ImGui::PushID(id);
    ImGui::SetNextItemWidth(-1);
    const bool isMoved = ImGui::SliderFloat("", &value, min, max);
    ImGui::PopID();
    return isMoved;
}

void SetNumber(float& value, const std::string& typed) {
    // Empty or half-typed text cannot be read as a number and changes nothing.
    if (const auto number = ParseNumber<float>(typed)) value = *number;
}

}  // namespace

// ---- a city's head on the map, grey pictures ----

void DebugOtherWindow::OnVisibleChanged() { InputFilterProperty::sDebugForbidInput = Visible(); }

// Goes down from the map to the first city's "head" node, step by step. If a step finds nothing,
// for example because the map is not open, it returns and keeps the city and offset found before.
void DebugOtherWindow::LockCity() {
    const Ptr<BigMapLayer> map = LayerFinderProperty<BigMapLayer>::TryFindLayer();
    const Ptr<Node> tiles = map ? map->TileRoot->Target() : nullptr;
    if (!tiles) return;
    const RefList<Node> cities = TransformExt::FindChildIfContainName(tiles, "City_");
    if (cities.empty()) return;
    const RefList<Node> places = TransformExt::FindChildIfContainName(cities[0], "attachments");
    const Ptr<Node> head = places.empty() ? nullptr : places[0]->Find("head");
    if (!head) return;
    mCityHead = head;
    // The sliders start from where the head is now; otherwise the next draw would make it jump to
    // the old offset.
    mOffset = head->LocalPosition();
}

void DebugOtherWindow::OnRender() {
    RenderWindow::OnRender();
    ToolGui::Label("-----------设置大地图hud偏移------------");  // "Offset of what hangs over cities on the map"
    if (ToolGui::Button("锁定目标主城")) LockCity();             // "Find a city"
    ToolGui::Label(mCityHead ? "已锁定目标主城(head绑点)" : "未找到目标主城");  // "Found a city", "No city yet"
    // Pointers into the offset, so the one loop below edits its three parts in place.
    const std::pair<const char*, float*> axes[] = {{"X", &mOffset.x}, {"Y", &mOffset.y}, {"Z", &mOffset.z}};
    for (const auto& [axis, value] : axes) {
        ToolGui::Label(Format("{0}: {1}", axis, *value));
        Slide(axis, *value, -2, 2);
    }
    // Set in every frame while the window draws, so the sliders' offset wins over a position set
    // elsewhere in between.
    if (mCityHead) mCityHead->SetLocalPosition(mOffset);

    ToolGui::Label("设置颜色RGBA");  // "Colour"
    Slide("grey", mColor, 0, 1);
    // "Set"
    if (ToolGui::Button("设置")) ImageExtension::UIGrayMatV2()->SetColor("_GrayMulColor", {mColor, mColor, mColor, 1});
}

// ---- the camera ----

namespace {

void SlideRange(const char* minLabel, const char* maxLabel, HudSpec::Range& range, float from, float to) {
    ToolGui::Label(Format(minLabel, range.Min));
    // The label with its {0} still unfilled serves as the id. The filled text changes with the
    // value, and a slider whose id changes during a drag would lose hold of the finger.
    Slide(minLabel, range.Min, from, to);
    ToolGui::Label(Format(maxLabel, range.Max));
    Slide(maxLabel, range.Max, from, to);
}

// From the camera to the ground under a part of the screen.
void ShowDistance(const CameraProperty& camera, Vector2 part, const char* title) {
    // The part is a fraction of the screen counted from the lower edge: {0.5, 1} is the middle of
    // the upper edge, {0.5, 0.5} the centre. A ray that misses the ground, as one towards the
    // horizon can, gives no result, and the line is left out.
    const auto ground = camera.RaycastOnGround(camera.GetScreenPos(part));
    if (ground) ToolGui::Label(Format(title, (*ground - camera.Target()->GetNode()->Position()).Length()));
}

}  // namespace

void CameraDebugWindow::OnRender() {
    RenderWindow::OnRender();
    using Behavior = EnumHudHolderBehavior;
    // The behaviour is a set of bits. Both are read into boxes and the whole value is put together
    // again in each frame, so it holds these two bits and no others after the window has drawn.
    bool byDistance = HudSpec::DefaultHolderBehavior & Behavior::CameraDistance;
    bool byFov = HudSpec::DefaultHolderBehavior & Behavior::Fov;
    ImGui::Checkbox("是否打开距离缩放控制", &byDistance);  // "Scale by distance"
    ImGui::Checkbox("是否打开FOV缩放控制", &byFov);        // "Scale by the field of view"
    HudSpec::DefaultHolderBehavior =
        (byDistance ? Behavior::CameraDistance : Behavior::None) | (byFov ? Behavior::Fov : Behavior::None);

    // "Scale: smallest", "Scale: largest"
    SlideRange("头显缩放：最小值：{0}", "头显缩放：最大值：{0}", HudSpec::CameraDistanceScaleRange, 0.1f, 3);
    // Without a current camera the distances are left out, while the ranges can still be set.
    if (const Ptr<CameraEntity> camera = Scenes().Layer<CameraLayer>()->CurrentCamera()) {
        // "From the camera to the upper edge"
        ShowDistance(*camera->GetCamera(), {0.5f, 1}, "屏幕上部中点到相机距离：{0}");
        ShowDistance(*camera->GetCamera(), {0.5f, 0.5f}, "屏幕中点到相机距离：{0}");  // "From the camera to the centre"
        // "From the camera to the lower edge"
        ShowDistance(*camera->GetCamera(), {0.5f, 0}, "屏幕下部中点到相机距离：{0}");
    }
    // "Distance that scales them: smallest", "Distance that scales them: largest"
    SlideRange("头显缩放距离阈值：最小值：{0}", "头显缩放距离阈值：最大值：{0}", HudSpec::DistanceThreshold, 0.1f,
               1000);
    // "Field of view that scales them: smallest", "Field of view that scales them: largest"
    SlideRange("头显缩放FOV阈值：最小值：{0}", "头显缩放FOV阈值：最大值：{0}", HudSpec::FovScaleRange, 0.1f, 3);
}

// ---- heroes and outlines ----

void DebugStaticDataAdjustWindow::OnInitialized() {
    // The fields begin with the current numbers, so pressing the button after editing just one of
    // them keeps the other.
    mOutlineX = Format("{0}", StyledOutline::Distance.x);
    mOutlineY = Format("{0}", StyledOutline::Distance.y);
}

void DebugStaticDataAdjustWindow::OnRender() {
    RenderWindow::OnRender();
    ToolGui::Label(Format("设置旋转3dHero的数值：{0}", Hero3DView::sMovespeednum));  // "How fast heroes turn"
    ToolGui::Field("rotation", mRotation);
    // What follows ## is not shown but belongs to the button's identity. Both buttons carry the
    // same text, and this tells them apart.
    if (ToolGui::Button("确定设置##rotation")) SetNumber(Hero3DView::sMovespeednum, mRotation);  // "Set"

    // A reference to the shared value itself, so the assignments at the end change the game's
    // outlines, not a copy.
    Vector2& outline = StyledOutline::Distance;
    ToolGui::Label(Format("设置描边大小：{0}, {1}", outline.x, outline.y));  // "Size of outlines"
    ToolGui::Field("x", mOutlineX);
    ToolGui::Field("y", mOutlineY);
    // Leaves the function in frames without a press, so controls added after this line would show
    // in just the one frame of the press.
    if (!ToolGui::Button("确定设置##outline")) return;  // "Set"
    SetNumber(outline.x, mOutlineX);
    SetNumber(outline.y, mOutlineY);
}

// ---- the screen ----

void FontDebugWindow::OnRender() {
    RenderWindow::OnRender();
    ToolGui::Row("屏幕大小", Format("{0}*{1}", Screen::Width(), Screen::Height()));  // "Screen size"
    ToolGui::Row("屏幕DPI", Format("{0:F1}", Screen::Dpi()));                        // "Pixels per inch"
    // With no canvas below the windows' node, the row is left out.
    if (const Ptr<Canvas> canvas = Agent::windows()->GetBelow<Canvas>())
        ToolGui::Row("Canvas缩放:", Format("{0:F2}", canvas->PixelScale()));  // "Scale of the canvas"
    const StyleConfigManager& styles = StyleConfigManager::Instance();
    // The style whose enum value is zero stands for the current one.
    const Ptr<const TextStyle> first = styles.GetTextStyle(TextStyleEnum{});
    const Ptr<Font> usual = styles.GetDefaultFontField();
    // A style without a font of its own uses the default font.
    const Ptr<Font> own = first->Font ? Ptr<Font>(first->Font) : usual;
    ToolGui::Row("当前字体", Format("{0}-{1}", own->Name(), first->Size));  // "Current font"
    ToolGui::Row("默认字体", usual->Name());                                // "Default font"
}

// Remembered before any change, since the screen reports the reduced size afterwards.
void QualitySettingWindow::OnInitialized() { mInitScreen = Screen::Size(); }

void QualitySettingWindow::OnRender() {
    constexpr std::pair<const char*, float> scales[] = {{"25%", 0.25f}, {"50%", 0.5f}, {"60%", 0.6f},
                                                        {"75%", 0.75f}, {"80%", 0.8f}, {"100%", 1}};
    RenderWindow::OnRender();
    ToolGui::Label(Format("分辩率设置 {0}", mResolutionScale));  // "Resolution"
    // "The screen's own resolution"
    ToolGui::Label(Format("  原始分辨率 w:{0} h:{1} dpi:{2}", mInitScreen.x, mInitScreen.y, Screen::Dpi()));
    // Moving the slider only picks a scale; the button applies it. The fixed buttons below apply
    // theirs at once. The lower end of 0.1 keeps the size from reaching zero.
    Slide("scale", mResolutionScale, 0.1f, 1);
    if (ToolGui::Button("设置分辩率")) ChangeResolution(mResolutionScale);  // "Set the resolution"
    for (const auto& [text, scale] : scales) {
        if (ToolGui::Button(text)) ChangeResolution(scale);
        ImGui::SameLine();
    }
}

// Always reckons from the first size, so changes do not pile up: at 1920 by 1080, 50% gives 960 by
// 540, and 75% after that gives 1440 by 810, not 720 by 405. Fractions of a pixel are cut off. The
// slider moves along, as the scale is stored.
void QualitySettingWindow::ChangeResolution(float scale) {
    mResolutionScale = scale;
    Window::SetSize(static_cast<int>(mInitScreen.x * scale), static_cast<int>(mInitScreen.y * scale));
}

// ---- how much is drawn ----

namespace {

// One choice sets two things together: how much is drawn, and whether that is fixed by hand or
// automatic.
struct PerformanceMode {
    const char* text;
    PerformenceType type;
    PerformenceOperationType operation;
};
// The selection is an index into this table, and the boxes appear in its order. Automatic carries
// High as the type it sets.
constexpr PerformanceMode performanceModes[] = {
    {"高", PerformenceType::High, PerformenceOperationType::Manual},    // "High"
    {"中", PerformenceType::Medium, PerformenceOperationType::Manual},  // "Medium"
    {"低", PerformenceType::Low, PerformenceOperationType::Manual},     // "Low"
    {"自动", PerformenceType::High, PerformenceOperationType::Auto},    // "Automatic"
};

}  // namespace

void PerformenceWindow::OnRender() {
    RenderWindow::OnRender();
    ImGui::BeginChild("modes", {0, 200}, true);
    ImGui::Dummy({0, 30});
    ToolGui::Label("请选择性能模式");  // "Choose a mode"
    for (int i = 0; i < static_cast<int>(std::size(performanceModes)); ++i) {
        // Each box is derived from the one stored index, so ticking a box clears the others.
        // Unticking the chosen one leaves -1, meaning none.
        bool isOn = mSelected == i;
        if (ImGui::Checkbox(performanceModes[i].text, &isOn)) mSelected = isOn ? i : -1;
    }
    ImGui::EndChild();
    ImGui::Dummy({200, 20});
    ImGui::SetCursorPosX(200);
    if (ToolGui::Button("应用", {60, 30})) ApplySelected();  // "Apply"
}

void PerformenceWindow::ApplySelected() {
    PerformenceAdaptor& adaptor = PerformenceAdaptor::Instance();
    // With none chosen, the adaptor keeps its type and operation and is merely applied again; the
    // check also keeps -1 from being used as an index. Both values are set before Apply, so it
    // never runs with half of a choice.
    if (mSelected >= 0) {
        adaptor.CurrentType = performanceModes[mSelected].type;
        adaptor.OperationType = performanceModes[mSelected].operation;
    }
    adaptor.Apply();
}
