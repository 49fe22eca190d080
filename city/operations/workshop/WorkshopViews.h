#pragma once
// The workshop's window. Its tabs draw a material, make blueprints and show the bag; each is built when it is first chosen.

#include "ui/bars/UIActionBarBaseView.h"

class BluePrintTab;
class StyledTabView;

class ProduceBluePrintMainView : public UIActionBarBaseView {
public:
    ProduceBluePrintMainView() { SetAsset("produceblueprint"); }
    void SetInitTabType(int32_t tabType);
    void OnCLickedHelpItem() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChange(int32_t idx);

    Ref<StyledTabView> BtnTab;
    Ref<Node> mContent;
    std::array<Ref<BluePrintTab>, 3> mTabs;
};
