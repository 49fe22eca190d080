#pragma once
// The base of everything that a player presses. All hooks are virtual: the game derives its own controls from these.

#include "engine/core/SafeAction.h"
#include "engine/ui/Events.h"

class Graphic;

enum class ControlState { Normal, Highlighted, Pressed, Disabled };
ENUM_NAMES(ControlState, Normal, Highlighted, Pressed, Disabled)

class Selectable : public Component, public TakesPress, public TakesHover, public TakesSelection {
public:
    // Its own flag, and the groups above it.
    bool IsInteractable() const;
    virtual void SetInteractable(bool interactable);
    ControlState State() const { return state; }
    Ptr<Graphic> TargetGraphic() const { return targetGraphic; }
    void SetTargetGraphic(Ptr<Graphic> graphic);

    void ListFields(Fields& f) override;
    void OnGrown() override;
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnPointerDown(PointerEvent* event) override;
    void OnPointerUp(PointerEvent* event) override;
    void OnPointerEnter(PointerEvent* event) override;
    void OnPointerExit(PointerEvent* event) override;

protected:
    // Tints the target graphic; a control with other looks replaces it.
    virtual void OnStateChanged(ControlState now);
    void RefreshState();

private:
    ControlState StateNow() const;

    Ref<Graphic> targetGraphic;
    std::vector<Color> tints;  // by ControlState; none: untouched
    ControlState state = ControlState::Normal;
    bool interactable = true, pressed = false, hovered = false;
};

class Button : public Selectable, public TakesClick {
public:
    SafeAction<> Clicked;

    // Code may call it without an event.
    void OnPointerClick(PointerEvent* event) override;
    void OnSubmit() override { OnPointerClick(nullptr); }
    void ListFields(Fields& f) override;
};

class ToggleGroup;

// Each real change is announced once, also if code made it, after the value has been stored.
class Toggle : public Selectable, public TakesClick {
public:
    SafeAction<bool> Changed;

    bool IsChecked() const { return checked; }
    void SetChecked(bool check);
    Ptr<ToggleGroup> Group() const { return group; }
    void SetGroup(Ptr<ToggleGroup> newGroup);  // only tests call it

    void OnPointerClick(PointerEvent* event) override;
    void OnSubmit() override { OnPointerClick(nullptr); }
    void OnEnable() override;
    void OnDisable() override;
    void ListFields(Fields& f) override;
    void OnGrown() override;

private:
    void ShowMark();

    Ref<ToggleGroup> group;
    Ref<Graphic> mark;  // shown while it is checked
    bool checked = false;
};

// Of its toggles at most one is checked; exactly one, unless it may be switched off.
class ToggleGroup : public Component {
public:
    bool AllowsNone = false;
    std::vector<Ref<Toggle>> Toggles() const { return toggles; }
    void ListFields(Fields& f) override { f("allowsNone", AllowsNone); }

private:
    friend class Toggle;
    void Add(Ptr<Toggle> toggle);
    void Remove(Ptr<Toggle> toggle);
    void OnChecked(Ptr<Toggle> toggle);
    bool IsLastChecked(const Toggle& toggle) const;

    std::vector<Ref<Toggle>> toggles;
};

enum class SliderDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };
ENUM_NAMES(SliderDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

// Holds doubles: amounts beyond 16 million keep their last digit. A finger that moves across its direction scrolls the
// list that contains it.
class Slider : public Selectable, public TakesDrag {
public:
    SafeAction<double> Changed;

    double Value() const { return value; }
    void SetValue(double newValue);  // clamped to the range; announced if it changes
    double MinValue() const { return minValue; }
    double MaxValue() const { return maxValue; }
    void SetRange(double min, double max);
    bool IsWhole() const { return whole; }
    void SetWhole(bool wholeNumbers);
    double NormalizedValue() const;
    Ptr<Node> Fill() const { return fill; }
    void SetFill(Ptr<Node> part);  // its length shows the value

    void OnPointerDown(PointerEvent* event) override;
    void OnDragBegin(PointerEvent* event) override;
    void OnDrag(PointerEvent* event) override;
    void OnEnable() override;
    void ListFields(Fields& f) override;
    void OnGrown() override;

private:
    int Axis() const { return direction <= SliderDirection::RightToLeft ? 0 : 1; }
    bool IsReversed() const {
        return direction == SliderDirection::RightToLeft || direction == SliderDirection::TopToBottom;
    }
    void FollowFinger(PointerEvent* event);
    void PlaceParts();

    Ref<Node> fill, handle;  // either may be missing
    double value = 0, minValue = 0, maxValue = 1;
    double valueBeforePress = 0;
    SliderDirection direction = SliderDirection::LeftToRight;
    bool whole = false;
};
