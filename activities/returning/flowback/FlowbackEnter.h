#pragma once
// The button on the main screen that leads returning players to their events, while there are any.

#include "ui/main/IMainUIProperty.h"

class FlowbackEnter : public MainEntryItem {
public:
    FlowbackEnter() : MainEntryItem(AtHome()) {}

    bool VisibleCondition() const override;

private:
    void OnInitializeComponent() override;
    void RefreshEntry();
    void OnPress() override;
};
