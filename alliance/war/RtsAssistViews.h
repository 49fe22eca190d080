#pragma once
// Where members lend each other heroes for real-time battles.

#include "ui/core/UIObject.h"

// The members who ask for heroes, and the time until the player can lend some again.
class AllianceRtsWarAssistsView : public UIItem {
public:
    void ShowView();  // with what the server knows now

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTimeLeft(int64_t seconds);  // until he can lend heroes again

    Ref<TableView> mAssists;
    Ref<Slider> mProgress;
    Ref<StyledText> mTimeLeft;
    Ref<Node> mTime, mEmptyHint;
};
