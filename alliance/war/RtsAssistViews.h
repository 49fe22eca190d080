#pragma once
// Where members lend each other heroes for real-time battles.

#include "ui/core/UIObject.h"

// Who asks for some, and how long the player must wait until he may lend again.
class AllianceRtsWarAssistsView : public UIItem {
public:
    AllianceRtsWarAssistsView() { SetAsset("alliancesystem"); }
    void ShowView();  // with what the server knows now

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnHelpAssistLeftTimeChanged(int64_t seconds);

    Ref<TableView> mAssists;
    Ref<Slider> mProgress;
    Ref<StyledText> mLabelTime;
    Ref<Node> mLabelNone;
};
