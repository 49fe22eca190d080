/*
 * Turns pointer events into the look and the value of buttons, toggles and sliders. The press and
 * hover hooks set flags, from which RefreshState derives one state; OnStateChanged hears of it
 * when it differs from the last. Clicks and drags end in the same SetChecked and SetValue that
 * code calls: they drop a value that is already there, store a new one, show it and then announce
 * it. Toggles join their group while they are enabled, and the group unchecks the others through
 * SetChecked, so these announce their change too.
 */
#include "engine/ui/controls/Selectable.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

// ---- selectable ----

bool Selectable::IsInteractable() const {
    // A control that has been destroyed may have no node.
    return interactable && GetNode() != nullptr && AlphaGroup::IsInteractable(GetNode());
}

void Selectable::SetInteractable(bool allow) {
    interactable = allow;
    RefreshState();
}

void Selectable::SetTargetGraphic(Ptr<Graphic> graphic) { targetGraphic = graphic; }

void Selectable::ListFields(Fields& f) {
    f("interactable", interactable)("targetGraphic", targetGraphic)("tints", tints);
}

void Selectable::OnWake() {
    if (!targetGraphic) targetGraphic = Get<Graphic>();
}

void Selectable::OnEnable() { RefreshState(); }

// Without this, a control switched off under a finger would come back pressed. The state itself is
// worked out again in OnEnable.
void Selectable::OnDisable() { pressed = hovered = false; }

void Selectable::OnPointerDown(PointerEvent* event) {
    pressed = true;
    RefreshState();
}

void Selectable::OnPointerUp(PointerEvent*) {
    pressed = false;
    RefreshState();
}

void Selectable::OnPointerEnter(PointerEvent*) {
    hovered = true;
    RefreshState();
}

void Selectable::OnPointerExit(PointerEvent*) {
    hovered = false;
    RefreshState();
}

// The order is the precedence: a held control stays Pressed when the finger leaves it, until
// OnPointerUp.
ControlState Selectable::StateNow() const {
    if (!IsInteractable()) return ControlState::Disabled;
    if (pressed) return ControlState::Pressed;
    return hovered ? ControlState::Highlighted : ControlState::Normal;
}

void Selectable::RefreshState() {
    const ControlState now = StateNow();
    if (now == state) return;
    state = now;
    OnStateChanged(now);
}

void Selectable::OnStateChanged(ControlState now) {
    // Tints are found by the enum's number, so a short list covers the first states: with two
    // tints, Pressed (2) leaves the colour as it is.
    if (targetGraphic && tints.size() > static_cast<size_t>(now))
        targetGraphic->SetColor(tints[static_cast<size_t>(now)]);
}

// ---- button ----

void Button::OnPointerClick(PointerEvent* event) {
    if (!IsOn() || !IsInteractable()) return;
    Clicked.Invoke();
}

void Button::ListFields(Fields& f) {
    Selectable::ListFields(f);
    f("clicked", Clicked);
}

// ---- toggle ----

void Toggle::SetChecked(bool check) {
    // A group that doesn't allow none refuses to uncheck its last one, so a click on it does
    // nothing.
    if (check == checked || (!check && group && group->IsLastChecked(*this))) return;
    // Stored before the group is told: OnChecked unchecks the others, and IsLastChecked lets them
    // go because this one already counts as checked.
    checked = check;
    ShowMark();
    if (checked && group) group->OnChecked(this);
    Changed.Invoke(checked);
}

void Toggle::SetGroup(Ptr<ToggleGroup> newGroup) {
    if (group) group->Remove(this);
    group = newGroup;
    // A toggle that is off joins later, in OnEnable.
    if (group && IsOn()) group->Add(this);
}

void Toggle::OnPointerClick(PointerEvent* event) {
    if (!IsOn() || !IsInteractable()) return;
    SetChecked(!checked);
}

void Toggle::OnEnable() {
    Selectable::OnEnable();
    if (group) group->Add(this);
    ShowMark();
}

void Toggle::OnDisable() {
    if (group) group->Remove(this);
    Selectable::OnDisable();
}

void Toggle::ListFields(Fields& f) {
    Selectable::ListFields(f);
    f("checked", checked)("group", group)("mark", mark)("changed", Changed);
}

void Toggle::ShowMark() {
    if (mark) mark->SetEnabled(checked);
}

void ToggleGroup::Add(Ptr<Toggle> toggle) {
    // SetGroup and OnEnable may both add the same toggle, so it is looked up first.
    if (!std::count(toggles.begin(), toggles.end(), Ref<Toggle>(toggle))) toggles.push_back(toggle);
    if (toggle->IsChecked()) OnChecked(toggle);
}

void ToggleGroup::Remove(Ptr<Toggle> toggle) { std::erase(toggles, Ref<Toggle>(toggle)); }

// A listener of one that is switched off may check another: then that one stays.
void ToggleGroup::OnChecked(Ptr<Toggle> toggle) {
    // Goes through a copy, as SetChecked calls listeners, and these may enable or disable toggles
    // and so change the list.
    for (const Ref<Toggle>& other : std::vector(toggles))
        if (other != Ref<Toggle>(toggle) && toggle->IsChecked()) other->SetChecked(false);
}

bool ToggleGroup::IsLastChecked(const Toggle& toggle) const {
    if (AllowsNone) return false;
    return std::none_of(toggles.begin(), toggles.end(),
                        [&](const Ref<Toggle>& each) { return each.Raw() != &toggle && each->IsChecked(); });
}

// ---- slider ----

void Slider::SetValue(double newValue) {
    if (whole) newValue = std::round(newValue);
    // std::clamp needs ordered bounds; if the maximum is below the minimum, the range shrinks to
    // the minimum.
    newValue = std::clamp(newValue, minValue, std::max(minValue, maxValue));
    if (newValue == value) return;
    value = newValue;
    PlaceParts();
    Changed.Invoke(value);
}

void Slider::SetRange(double min, double max) {
    minValue = min;
    maxValue = max;
    SetValue(value);
    // SetValue returns early if the value stays, but its share may differ: 5 is half of 0 to 10
    // and a quarter of 0 to 20.
    PlaceParts();
}

void Slider::SetWhole(bool wholeNumbers) {
    whole = wholeNumbers;
    SetValue(value);
}

double Slider::NormalizedValue() const { return maxValue > minValue ? (value - minValue) / (maxValue - minValue) : 0; }

void Slider::SetFill(Ptr<Node> part) {
    fill = part;
    PlaceParts();
}

void Slider::OnPointerDown(PointerEvent* event) {
    Selectable::OnPointerDown(event);
    // Kept before the value jumps to the finger, for OnDragBegin to put back.
    valueBeforePress = value;
    FollowFinger(event);
}

void Slider::OnDragBegin(PointerEvent* event) {
    if (!event) return;
    const Vector2 moved = event->Position - event->PressPosition;
    // Starts at the parent, as the slider itself takes drags and would be found first.
    const Ref<Node> list = EventSystem::FindTaker<TakesDrag>(GetNode()->Parent());
    // On a horizontal slider, a move of (3, 10) goes to the list; (10, 3) and a tie stay here.
    if (!list || std::abs(moved[1 - Axis()]) <= std::abs(moved[Axis()])) return;
    SetValue(valueBeforePress);
    event->Dragged = list;
    EventSystem::Send<TakesDrag>(list, [event](TakesDrag& taker) {
        taker.OnDragPossible(event);
        taker.OnDragBegin(event);
    });
}

void Slider::OnDrag(PointerEvent* event) { FollowFinger(event); }

void Slider::FollowFinger(PointerEvent* event) {
    if (!event || !IsInteractable()) return;
    // The handle's anchors are shares of its parent, so the finger is measured against that same
    // rectangle.
    Ptr<Node> track = handle && handle->Parent() != nullptr ? handle->Parent() : GetNode();
    Vector2 point;
    if (!Canvas::LocalPoint(track, event->Position, point)) return;
    Rect rect = track->LocalRect();
    const int axis = Axis();
    if (rect.Size()[axis] <= 0) return;
    // In a track from -100 to 100, a finger at 50 gives 0.75, or 0.25 if reversed; beyond the ends
    // it stays at 0 or 1.
    double along = std::clamp((point[axis] - rect.Min()[axis]) / rect.Size()[axis], 0.0f, 1.0f);
    if (IsReversed()) along = 1 - along;
    SetValue(minValue + along * (maxValue - minValue));
}

void Slider::OnEnable() {
    Selectable::OnEnable();
    PlaceParts();
}

void Slider::PlaceParts() {
    const int axis = Axis();
    // At a share of 0.3 the fill spans 0 to 0.3; reversed, its lower edge moves instead and it
    // spans 0.7 to 1.
    const float length = static_cast<float>(NormalizedValue()), end = IsReversed() ? 1 - length : length;
    if (fill) {
        Vector2 min{0, 0}, max{1, 1};
        Vector2& movingEdge = IsReversed() ? min : max;
        movingEdge[axis] = end;
        fill->SetAnchors(min, max);
    }
    if (handle) {
        Vector2 min{0, 0}, max{1, 1};
        min[axis] = max[axis] = end;
        handle->SetAnchors(min, max);
    }
}

void Slider::ListFields(Fields& f) {
    Selectable::ListFields(f);
    f("fill", fill)("handle", handle)("direction", direction)("min", minValue)("max", maxValue)("whole", whole);
    f("value", value)("changed", Changed);
}
