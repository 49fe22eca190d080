#pragma once
// The returned players' way to their events: on the main screen while there are any.

#include "ui/main/IMainUIProperty.h"

class FlowbackEnter : public MainEntryItem {
public:
    FlowbackEnter() : MainEntryItem(AtHome()) {}
    void OnMade() override { SetAsset("activity"); }

    bool VisibleCondition() const override;

private:
    void OnInitializeComponent() override;
    void OnTimer();
    void OnPress() override;
};
