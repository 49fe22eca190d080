// What is seen and touched: the caret, the selection, places under a finger.

#include <algorithm>
#include <cmath>

#include "engine/draw/Window.h"
#include "engine/time/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/text/InputCaret.h"
#include "engine/world/Camera.h"

namespace {

constexpr double scrollPause = 0.05, lineScrollPause = 0.1;  // seconds for a letter, and for a line

// The caret's place before a unit; if that isn't shown, behind the last one that is.
struct CaretPlace {
    float x;
    int line;
};
CaretPlace PlaceBefore(const TextLayout& layout, int unit) {
    const std::vector<TextLayout::Unit>& units = layout.Units();
    const int visibleCount = layout.VisibleCount();
    if (unit < visibleCount || visibleCount + 1 == static_cast<int>(units.size())) {
        const TextLayout::Unit& at = units[std::clamp(unit, 0, visibleCount)];
        return {at.Start(), at.line};
    }
    const TextLayout::Unit& last = units[std::max(visibleCount - 1, 0)];
    return {last.End(), last.line};
}

// Between two lines the nearer one counts; none above and below them all.
int LineAt(const TextLayout& layout, float y) {
    const std::vector<TextLayout::Line>& lines = layout.Lines();
    for (size_t i = 0; i < lines.size(); ++i) {
        const float bottomAbove = i > 0 ? lines[i - 1].top - lines[i - 1].height : -INFINITY;
        if (y > lines[i].top) return static_cast<int>(i) - (y > (lines[i].top + bottomAbove) / 2 ? 1 : 0);
        if (y > lines[i].top - lines[i].height) return static_cast<int>(i);
    }
    return static_cast<int>(lines.size());
}

int UnitAt(const TextLayout& layout, Vector2 point, bool isSingleLine) {
    const int line = isSingleLine ? 0 : LineAt(layout, point.y);
    if (line < 0) return 0;
    if (line >= static_cast<int>(layout.Lines().size())) return layout.VisibleCount();
    const int end = layout.LineEnd(line);
    int nearest = layout.Lines()[line].first;
    for (int i = nearest; i <= end; ++i) {
        const TextLayout::Unit& unit = layout.Units()[i];
        if (!unit.isBound && std::abs(unit.Start() - point.x) < std::abs(layout.Units()[nearest].Start() - point.x))
            nearest = i;
    }
    return nearest;
}

// How far the lines must still move up, or down if it is below 0.
float MissingScroll(const TextLayout& layout, int caretLine, const Rect& rect, float scrolled) {
    const TextLayout::Line &caretRow = layout.Lines()[caretLine], &last = layout.Lines().back();
    const float roomBelow = last.top - last.height - rect.y;
    float missing = roomBelow > 0 ? -std::min(roomBelow, scrolled) : 0;
    missing = std::max(missing, rect.y - (caretRow.top - caretRow.height));
    return std::min(missing, rect.YMax() - caretRow.top);
}

// The same for a single line: how far it is then moved to the left, or to the right if it is below 0.
float ScrollOfLine(float lineEnd, float caretX, const Rect& rect, float before) {
    const float right = rect.XMax();
    float scrolled = before;
    if (scrolled > 0 && lineEnd < right) scrolled = std::max(0.0f, scrolled - (right - lineEnd));
    // Below 0: a line that runs to the left has moved to the right.
    if (scrolled < 0 && lineEnd > rect.x) scrolled = std::min(0.0f, scrolled + lineEnd - rect.x);
    const float visibleX = caretX + before - scrolled;
    if (visibleX > right) scrolled += visibleX - right;
    if (visibleX < rect.x) scrolled -= rect.x - visibleX;
    return scrolled;
}

// Characters to choose from are offered beside the caret.
void TellCaretPlace(Ptr<Node> node, const Rect& bar) {
    Ptr<Canvas> canvas = Canvas::Of(node);
    Ptr<Camera> camera = canvas != nullptr ? canvas->Root()->GetCamera() : nullptr;
    auto onScreen = [&](Vector2 point) {
        const Vector3 world = node->WorldPoint(point);
        return camera ? camera->WorldToScreen(world).XY() : world.XY();
    };
    const Vector2 min = onScreen(bar.Min()), max = onScreen(bar.Max());
    Window::PlaceCaret({min.x, min.y, max.x - min.x, max.y - min.y});
}

// What the units from `first` to before `end` take of a line: its left and right edge, the wrong way round if none
// does.
std::pair<float, float> EdgesOf(const TextLayout& layout, int first, int end) {
    float left = INFINITY, right = -INFINITY;
    for (int i = first; i < end; ++i) {
        const TextLayout::Unit& unit = layout.Units()[i];
        left = std::min(left, unit.x);
        right = std::max(right, unit.x + unit.width);
    }
    return {left, right};
}

// On which side of a range something lies: -1 below it, 1 above it, 0 inside.
int SideOfRange(float value, float from, float to) { return value < from ? -1 : value > to ? 1 : 0; }

void CopyPlace(Ptr<Node> from, Ptr<Node> to) {
    if (from->LocalPosition() == to->LocalPosition() && from->LocalRect() == to->LocalRect() &&
        from->LocalScale() == to->LocalScale())
        return;
    to->SetLocalRotation(from->LocalRotation());
    to->SetLocalScale(from->LocalScale());
    to->SetAnchors(from->AnchorMin(), from->AnchorMax());
    to->SetPivot(from->Pivot());
    to->SetSizeDelta(from->SizeDelta());
    to->SetAnchoredPosition(from->AnchoredPosition());
}

}  // namespace

// ---- the pointer ----

bool InputField::MayDrag() const { return IsOn() && IsInteractable() && label && !keyboard; }

int InputField::PlaceAt(Vector2 screenPoint) const {
    Vector2 point;
    if (!Canvas::LocalPoint(label->GetNode(), screenPoint, point)) return focus;
    return WithinText(TextPlace(UnitAt(label->GetLayout(), point, !multiLine())));
}

// Where all is replaced, the first press only begins the edit; later ones place the caret.
void InputField::OnPointerDown(PointerEvent* event) {
    if (!MayDrag()) return;
    const bool wasFocused = focused;
    if (Ptr<EventSystem> events = EventSystem::Current()) events->Select(GetNode());
    Selectable::OnPointerDown(event);
    if (TouchKeyboard::IsSupported()) return ActivateInputField();
    if (!wasFocused) {
        ActivateInputField();
        if (shouldFocus) Focus();
    }
    if (event && focused && (wasFocused || !IsReplaced())) MoveTo(PlaceAt(event->Position), /*shift=*/false);
}

void InputField::OnPointerClick(PointerEvent* event) { ActivateInputField(); }

void InputField::OnDragBegin(PointerEvent* event) { dragging = focused && MayDrag(); }

void InputField::OnDrag(PointerEvent* event) {
    if (!event || !dragging || !MayDrag()) return;
    MoveTo(PlaceAt(event->Position), /*shift=*/true);
    fingerPosition = event->Position;
}

void InputField::OnDragEnd(PointerEvent* event) { dragging = false; }

// A finger that is held outside the field extends the selection.
void InputField::ScrollDrag() {
    Vector2 point;
    if (!dragging || !label || !Canvas::LocalPoint(label->GetNode(), fingerPosition, point)) return;
    const Rect rect = label->GetNode()->LocalRect();
    if (rect.Contains(point) || Clock::RealTime() < nextScrollTime) return;
    nextScrollTime = Clock::RealTime() + (multiLine() ? lineScrollPause : scrollPause);
    const int right = SideOfRange(point.x, rect.x, rect.XMax()), up = SideOfRange(point.y, rect.y, rect.YMax());
    if (multiLine() && up != 0) MoveByLine(-up, /*shift=*/true);
    if (!multiLine() && right != 0) MoveSideways(right, /*shift=*/true, /*byWords=*/false);
}

// ---- the caret ----

Color InputField::caretColor() const { return hasCaretColor || !label ? ownCaretColor : label->GetColor(); }

void InputField::SetCaretColor(const Color& color) {
    ownCaretColor = color;
    RedrawCaret();
}

void InputField::SetCustomCaretColor(bool custom) {
    hasCaretColor = custom;
    RedrawCaret();
}

void InputField::SetSelectionColor(const Color& color) {
    selectionColor = color;
    RedrawCaret();
}

void InputField::SetCaretWidth(int width) {
    caretWidth = width;
    RedrawCaret();
}

void InputField::SetCaretBlinkRate(float rate) {
    if (std::exchange(blinkRate, rate) != rate) ShowCaret();
}

void InputField::PlaceCaret() {
    if (!label) return;
    if (!caret) {
        Ref<Node> node = Node::CreateRect(Name() + " Input Caret", label->GetNode()->Parent());
        node->SetSiblingIndex(0);  // beneath the label
        node->SetLayer(GetNode()->Layer());
        node->Add<LayoutElement>()->SetIgnored(true);
        caret = node->Add<InputCaret>();
        caret->SetHitTarget(false);
        caret->Field = this;
    }
    CopyPlace(label->GetNode(), caret->GetNode());
}

// A text that is longer than its label is moved so that the caret is visible and no room is left at its end.
void InputField::ScrollToCaret() {
    if (!label) return;
    const TextLayout& layout = label->GetLayout();
    const Rect rect = label->GetNode()->LocalRect();
    const CaretPlace caretPlace = PlaceBefore(layout, ShownPlace(selectionFocusPosition()));
    const float before = label->Scrolled();
    label->SetScrolled(multiLine() ? before + MissingScroll(layout, caretPlace.line, rect, before)
                                   : ScrollOfLine(layout.Units().back().x, caretPlace.x, rect, before));
}

void InputField::RedrawCaret() {
    if (caret) caret->SetVerticesDirty();
}

void InputField::ShowCaret() {
    blinkStart = Clock::RealTime();
    caretVisible = true;
    RedrawCaret();
}

void InputField::Blink() {
    const double blinks = (Clock::RealTime() - blinkStart) * blinkRate;
    const bool visible = blinkRate <= 0 || blinks - std::floor(blinks) < 0.5;
    if (std::exchange(caretVisible, visible) != visible) RedrawCaret();
}

void InputField::FillCaret(MeshBuilder& mesh) const {
    if (!focused || !label) return;
    if (!shouldHideMobileInput()) return;  // the phone's keyboard has a line with a caret
    const TextLayout& layout = label->GetLayout();
    if (layout.Lines().empty()) return;
    if (HasSelection())
        FillSelection(mesh, layout);
    else
        FillBar(mesh, layout);
}

void InputField::FillBar(MeshBuilder& mesh, const TextLayout& layout) const {
    const CaretPlace caretPlace = PlaceBefore(layout, ShownPlace(selectionAnchorPosition()));
    const TextLayout::Line& line = layout.Lines()[caretPlace.line];
    const Ptr<Node> node = label->GetNode();
    const Rect rect = node->LocalRect();
    const float x = std::clamp(caretPlace.x, rect.x, std::max(rect.x, rect.XMax() - static_cast<float>(caretWidth)));
    const Rect bar{x, line.top - line.height, static_cast<float>(caretWidth), line.height};
    if (caretVisible) mesh.AddQuad(bar, {}, caretColor());
    TellCaretPlace(node, bar);
}

void InputField::FillSelection(MeshBuilder& mesh, const TextLayout& layout) const {
    int first = ShownPlace(selectionAnchorPosition()), end = ShownPlace(selectionFocusPosition());
    if (first > end) std::swap(first, end);
    end = std::min(end, layout.VisibleCount());
    const Rect rect = label->GetNode()->LocalRect();
    for (size_t i = 0; i < layout.Lines().size(); ++i) {
        const TextLayout::Line& line = layout.Lines()[i];
        const int lineEnd = i + 1 < layout.Lines().size() ? layout.Lines()[i + 1].first : layout.VisibleCount();
        auto [left, right] = EdgesOf(layout, std::max(first, line.first), std::min(end, lineEnd));
        left = std::max(left, rect.x);
        right = std::min(right, rect.XMax());
        float top = line.top, bottom = line.top - line.height;
        if (multiLine()) {
            top = std::min(top, rect.YMax());
            bottom = std::max(bottom, rect.y);
        }
        if (left < right && bottom < top) mesh.AddQuad({left, bottom, right - left, top - bottom}, {}, selectionColor);
    }
}
