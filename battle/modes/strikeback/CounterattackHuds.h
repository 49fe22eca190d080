#pragma once
// The HUDs above the strike-backs' place on the campaign's map.

#include "ui/core/UIObject.h"

// Counts down to the event's end, and says then that it is over.
void ShowStrikeBacksEnd(CountdownLabel& label, const std::string& textWhenOver);

// The event's name, and how long it lasts.
class CounterattackNodeLevelHud : public UIItem {
public:
    static Ref<UIItem> Follow(Ptr<Node> point);

private:
    void OnBind(Binder& node) override;
    void Launch();
    Ref<CountdownLabel> mTimeLeft;
};

// A sign that leads into the event.
class CounterattackStateHud : public UIItem {
public:
    static Ref<UIItem> Follow(Ptr<Node> point, const Callback<>& onClick);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    Ref<Node> mGlow;
    Callback<> mOnClick;
};
